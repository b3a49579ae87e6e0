using System.Numerics;
using Tolerance.Content.Proving;
using Tolerance.Engine;
using Tolerance.Game;
using VantorFPSRuntime;
using VantorFPSRuntime.AIModules;
using VantorFPSRuntime.CoreModules;

namespace Tolerance.Benchmarks;

/// <summary>The proving ground while six opponents fight the player at once.</summary>
internal static class OpponentBenchmarks
{
    private const int Opponents = 6;
    private static List<NavMeshAIController> Enemies =>
        SceneObject.FindAll<NavMeshAIController>().FindAll(static one => one.sceneObject.layer == Layers.Find(LNC.AIEnemy));

    public static void Run(Report report, GameWindow window)
    {
        using var game = new BenchmarkGame();
        double begun = ThreadCpuClock.Seconds;
        AreaRouter.instance.Go(GameArea.ProvingGround).Forget("The proving ground");
        game.Until(static () => !AreaRouter.instance.IsTransitioning && SceneObject.FindAll<FPHealth>().Count == 1);
        for (int i = 0; i < 3; i++) World.Frame();
        // Usually 0.6 to 1: the graphics driver fills up to 180 MB of memory here, unless earlier scenes have left it some, and background work comes in.
        report.Add("opponents.enter", ThreadCpuClock.Seconds - begun, "s", 1.3);
        SceneObject.FindAll<EnemySpawner>()[0].SetCount(Opponents);
        // Their meshes are built on worker threads, so real time has to pass.
        while (Enemies.Count < Opponents) { World.Frame(draw: false); window.Sleep(0.002); }
        FPHealth player = SceneObject.FindAll<FPHealth>()[0];
        player.health = player.maxHealth = 1e6f;
        List<NavMeshAIController> enemies = Enemies;
        for (int i = 0; i < enemies.Count; i++)
        {
            (float sine, float cosine) = MathF.SinCos((i - 2.5f) * 0.25f);
            enemies[i].GetNavMeshAgent().Warp(player.transform.position + new Vector3(sine, 0, cosine) * 12);
            enemies[i].transform.rotation = Angles.Look(player.transform.position - enemies[i].transform.position, Vector3.UnitY);
        }
        for (int i = 0; i < 900; i++) World.Frame(draw: i % 100 == 0);
        report.AddCpuTime("opponents.logic", 1, static () => World.Frame(draw: false), 300);
        report.AddFrameTime("opponents.frame", () => { World.Frame(); window.Present(); }, 60, budget: 50);
        report.AddGarbage("opponents.garbage", 1000, static () => World.Frame());
    }
}
