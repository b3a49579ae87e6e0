/*
 * Times the trip into the proving ground and then into each range and duel scene, twice in a row
 * within one running game. Run hands Visit a pair of delegates for entering and leaving, and Visit
 * steps frames until AreaRouter has settled before it reads the clocks. The "next" visit counts as
 * a second one only because "first" ran just before it in the same game.
 */
using System.Diagnostics;
using Tolerance.Engine;
using Tolerance.Game;
using Tolerance.Game.Guns;

namespace Tolerance.Benchmarks;

/// <summary>
/// Load time of each shooting scene on the first and second visit, as main-thread CPU time and as wall time. The first visit includes the light bake.
/// </summary>
internal static class SceneLoadBenchmarks
{
    private const double FirstWait = 1.8, NextWait = 0.45;
    private static readonly SceneId[] SceneList = [.. RangeBenchmarks.Ranges, .. RangeBenchmarks.Duels];

    public static void Run(Report report)
    {
        using var game = new BenchmarkGame();
        Visit(report, game, "proving", GameArea.ProvingGround, static () => AreaRouter.instance.Go(GameArea.ProvingGround).Forget("The proving ground"),
            static () => AreaRouter.instance.Go(GameArea.Menu).Forget("The menu"));
        GunManager.instance.ChosenBuild = GunBuild.Default(GunID.M249);
        foreach (SceneId scene in SceneList)
            Visit(report, game, scene.ToString().ToLowerInvariant(), GameArea.Range, () => ShootingRangeManager.instance.OnOpenShootingRange(scene),
                static () => ShootingRangeManager.instance.OnQuitShootingRange(null));
    }

    private static void Visit(Report report, BenchmarkGame game, string scene, GameArea area, Action enter, Action leave)
    {
        foreach (string visit in (string[])["first", "next"])
        {
            (double work, long begun) = (ThreadCpuClock.Seconds, Stopwatch.GetTimestamp());
            enter();
            // Waits for the transition to end as well as for the area, so a half-finished change
            // is not reported as loaded.
            game.Until(() => !AreaRouter.instance.IsTransitioning && AreaRouter.instance.Current == area);
            // Still inside the timing, so work put off until the first drawn frames is counted.
            for (int i = 0; i < 3; i++) World.Frame();
            report.Add($"enter.{scene}.{visit}.cpu", ThreadCpuClock.Seconds - work, "s", 1);
            report.Add($"enter.{scene}.{visit}.wall", Stopwatch.GetElapsedTime(begun).TotalSeconds, "s", visit == "first" ? FirstWait : NextWait);
            leave();
            game.Until(() => !AreaRouter.instance.IsTransitioning && AreaRouter.instance.Current != area);
            // Untimed; draws frames 0, 20 and 40 only, and lets work left over from leaving run
            // before the next visit starts its clocks.
            for (int i = 0; i < 60; i++) World.Frame(draw: i % 20 == 0);
        }
    }
}
