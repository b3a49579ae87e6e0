using Tolerance.Engine;
using Tolerance.Game;
using Tolerance.Game.Guns;

namespace Tolerance.Benchmarks;

/// <summary>The workshop with a gun on the bench: idle cost, and swapping through every part.</summary>
internal static class WorkshopBenchmarks
{
    private const int WarmupFrames = 1500, MovingFrames = 20;

    public static void Run(Report report, GameWindow window)
    {
        using var game = new BenchmarkGame(fixedResolution: true);
        WorkshopManager workshop = WorkshopManager.instance;
        MainMenuManager.instance.SkipTutorial();
        game.Tap("Workshop Button");
        game.Tap("APC Card");
        game.Until(() => !AreaRouter.instance.IsTransitioning);
        double begun = ThreadCpuClock.Seconds;
        game.Tap("Build Button");
        game.Until(() => workshop.basicBuildMode && !AreaRouter.instance.IsTransitioning);
        report.Add("bench.enter", ThreadCpuClock.Seconds - begun, "s", 1);

        // Warm up until the still image has converged and all GPU uploads are done.
        for (int i = 0; i < WarmupFrames; i++) World.Frame(draw: i % 20 == 0);
        report.AddCpuTime("bench.logic", 2, static () => World.Frame(draw: false), 300);
        report.AddFrameTime("bench.frame", () => { World.Frame(); window.Present(); }, 100);
        report.AddGarbage("bench.garbage", 0, static () => World.Frame());

        // Every part twice: the first pass builds and measures it, the second hits the caches.
        GameManager.instance.debugMode = true;
        // Once the gun lies still again, its image is refined over some frames, in which nothing moves. What the player feels are the others.
        Graphics.supersampleStills = false;
        foreach (string round in (string[])["first", "again"])
        {
            double change = 0, worstFrame = 0;
            GunObject gun = workshop.activeGun!;
            for (int kind = 0; kind < gun.partsCategories.Count; kind++)
            {
                workshop.OnGunCategoryButtonClick(kind);
                for (int part = 0; part < gun.partsCategories[kind].gunParts.Count; part++)
                {
                    double start = ThreadCpuClock.Seconds;
                    workshop.ToggleActiveGunPart(kind, part);
                    change = Math.Max(change, ThreadCpuClock.Seconds - start);
                    for (int i = 0; i < MovingFrames; i++)
                    {
                        World.Frame();
                        worstFrame = Math.Max(worstFrame, ThreadCpuClock.Seconds - start);
                        window.Present();
                        start = ThreadCpuClock.Seconds;
                    }
                }
            }
            report.Add($"bench.change.{round}", change * 1000, "ms", round == "first" ? 50 : 10);
            report.Add($"bench.change.{round}.worst-frame", worstFrame * 1000, "ms", round == "first" ? 50 : Report.FrameBudget);
        }
        Graphics.supersampleStills = true;
    }
}
