/*
 * Measures the workshop bench through the real interface: it taps its way to the build view, lets
 * the picture settle, and then reports logic, whole frames and garbage at rest. After that it goes
 * through the parts of the active gun in two rounds and keeps the worst times of each round. The
 * rounds share one game, so the second finds whatever the first has loaded.
 */
using Tolerance.Engine;
using Tolerance.Game;
using Tolerance.Game.Guns;

namespace Tolerance.Benchmarks;

/// <summary>The workshop with a gun on the bench: idle cost, and swapping through every part.</summary>
internal static class BenchMeasures
{
    /// <summary>
    /// Settling draws one frame in 20, so 75 of the 1,500 are drawn.
    /// </summary>
    private const int Settling = 1500, MovingFrames = 20;

    public static void Run(Report report, GameWindow window)
    {
        using var game = new PlayedGame();
        WorkshopManager workshop = WorkshopManager.instance;
        MainMenuManager.instance.ForgetGuide();
        game.Tap("Workshop Button");
        game.Tap("APC Card");
        game.Until(() => !Roads.instance.IsTravelling);
        // The clock starts after the trip to the workshop has ended, so that only the step to the
        // bench counts.
        double begun = WorkClock.Seconds;
        game.Tap("Build Button");
        game.Until(() => workshop.basicBuildMode && !Roads.instance.IsTravelling);
        report.Add("bench.enter", WorkClock.Seconds - begun, "s", 1);

        // Warm up until the still image has converged and all GPU uploads are done.
        for (int i = 0; i < Settling; i++) World.Frame(draw: i % 20 == 0);
        report.AddWork("bench.logic", 2, static () => World.Frame(draw: false), 300);
        report.AddPicture("bench.frame", () => { World.Frame(); window.Present(); }, 100);
        report.AddGarbage("bench.garbage", 0, static () => World.Frame());

        // Every part twice: the first pass builds and measures it, the second hits the caches.
        GameManager.instance.debugMode = true;
        foreach (string round in (string[])["first", "again"])
        {
            // change is the slowest toggle alone, busiest the slowest frame. The first frame after
            // a toggle still counts from before it: a toggle of 12 ms and a frame of 20 ms give 12
            // and 32.
            double change = 0, busiest = 0;
            GunObject gun = workshop.activeGun!;
            for (int kind = 0; kind < gun.partsCategories.Count; kind++)
            {
                workshop.OnGunCategoryButtonClick(kind);
                for (int part = 0; part < gun.partsCategories[kind].gunParts.Count; part++)
                {
                    double start = WorkClock.Seconds;
                    workshop.ToggleActiveGunPart(kind, part);
                    change = Math.Max(change, WorkClock.Seconds - start);
                    for (int i = 0; i < MovingFrames; i++)
                    {
                        World.Frame();
                        busiest = Math.Max(busiest, WorkClock.Seconds - start);
                        window.Present();
                        // Restarted after Present, so the time spent presenting is in neither
                        // figure.
                        start = WorkClock.Seconds;
                    }
                }
            }
            report.Add($"bench.change.{round}", change * 1000, "ms", round == "first" ? 50 : 10);
            report.Add($"bench.change.{round}.worst-frame", busiest * 1000, "ms", round == "first" ? 50 : Report.FrameBudget);
        }
    }
}
