using System.Numerics;
using Tolerance.Content.Proving;
using Tolerance.Engine;
using Tolerance.Game;
using VantorFPSRuntime;
using VantorFPSRuntime.AIModules;
using VantorFPSRuntime.CoreModules;

namespace Tolerance.Benchmarks;

/// <summary>The proving ground while six opponents fight the player at once.</summary>
internal static class OpponentMeasures
{
    private const int Opponents = 6;
    private static List<NavMeshAIController> Foes =>
        SceneObject.FindAll<NavMeshAIController>().FindAll(static one => one.sceneObject.layer == Layers.Find(LNC.AIEnemy));

    public static void Run(Report report, GameWindow window)
    {
        using var game = new PlayedGame();
        double begun = WorkClock.Seconds;
        Roads.instance.Go(Area.ProvingGround).Forget("The proving ground");
        game.Until(static () => !Roads.instance.IsTravelling && SceneObject.FindAll<FPHealth>().Count == 1);
        for (int i = 0; i < 3; i++) World.Frame();
        report.Add("opponents.enter", WorkClock.Seconds - begun, "s", 1);
        SceneObject.FindAll<EnemySpawner>()[0].Call(Opponents);
        // Their meshes are built on worker threads, so real time has to pass.
        while (Foes.Count < Opponents) { World.Frame(draw: false); window.Sleep(0.002); }
        FPHealth player = SceneObject.FindAll<FPHealth>()[0];
        player.health = player.maxHealth = 1e6f;
        List<NavMeshAIController> foes = Foes;
        for (int i = 0; i < foes.Count; i++)
        {
            (float sine, float cosine) = MathF.SinCos((i - 2.5f) * 0.25f);
            foes[i].GetNavMeshAgent().Warp(player.transform.position + new Vector3(sine, 0, cosine) * 12);
            foes[i].transform.rotation = Angles.Look(player.transform.position - foes[i].transform.position, Vector3.UnitY);
        }
        for (int i = 0; i < 900; i++) World.Frame(draw: i % 100 == 0);
        report.AddWork("opponents.logic", 2, static () => World.Frame(draw: false), 300);
        report.AddPicture("opponents.frame", () => { World.Frame(); window.Present(); }, 60, budget: 50);
        report.AddGarbage("opponents.garbage", 1000, static () => World.Frame());
    }
}
