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
    private static List<NavMeshAIController> Foes => SceneObject.FindAll<NavMeshAIController>().FindAll(static one => one.sceneObject.layer == Layers.Find(LNC.AIEnemy));

    public static void Run(Report report)
    {
        using var game = new PlayedGame();
        Scenes.Load(Place.ProvingGround.SceneName()).Forget("The proving ground");
        game.Until(static () => SceneObject.FindAll<FPHealth>().Count == 1);
        Opposition.Summon(SceneObject.Find("Proving Ground")!.transform, Opposition.Usual, Opponents - Opposition.Usual);
        game.Until(static () => Foes.Count == Opponents);
        FPHealth player = SceneObject.FindAll<FPHealth>()[0];
        player.health = player.maxHealth = 1e6f;
        List<NavMeshAIController> foes = Foes;
        for (int i = 0; i < foes.Count; i++)
        {
            (float sine, float cosine) = MathF.SinCos((i - 2.5f) * 0.25f);
            foes[i].GetNavMeshAgent().Warp(player.transform.position + new Vector3(sine, 0, cosine) * 12);
            foes[i].transform.rotation = Angles.Look(player.transform.position - foes[i].transform.position, Vector3.UnitY);
        }
        for (int i = 0; i < 900; i++) World.Frame(draw: false);
        report.AddWork("opponents.logic", 2, static () => World.Frame(draw: false), 300);
    }
}
