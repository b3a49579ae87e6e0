using Tolerance.Engine;
using Tolerance.Game;
using Tolerance.Showroom;

namespace Tolerance.Benchmarks;

/// <summary>The rack room full of fully equipped guns: viewing a rack, and moving to the next.</summary>
internal static class RackBenchmarks
{
    private const int WarmupFrames = 600;

    public static void Run(Report report, GameWindow window)
    {
        using var game = new BenchmarkGame(fixedResolution: true);
        GunRackManager racks = GunRackManager.instance;
        RichRacks.Hang();
        double begun = ThreadCpuClock.Seconds;
        game.Tap("Gun racks Button");
        game.Until(() => racks is { mode: RackMode.Browsing, interactableClick: true });
        report.Add("racks.enter", ThreadCpuClock.Seconds - begun, "s", 1);

        // Warm up until the still image has converged and all GPU uploads are done.
        for (int i = 0; i < WarmupFrames; i++) World.Frame(draw: i % 20 == 0);
        report.AddCpuTime("racks.logic", 2, static () => World.Frame(draw: false), 300);
        report.AddFrameTime("racks.frame", () => { World.Frame(); window.Present(); }, 100);
        report.AddGarbage("racks.garbage", 0, static () => World.Frame());

        // There and back, twice: the first pass builds the guns of the other racks, the second hits the caches.
        foreach (string visit in (string[])["first", "again"])
        {
            double worstFrame = 0, longest = 0;
            foreach (KeyCode key in (KeyCode[])[KeyCode.PageDown, KeyCode.PageDown, KeyCode.PageUp, KeyCode.PageUp])
            {
                game.Player.Key(key);
                double asked = Time.time;
                do
                {
                    double start = ThreadCpuClock.Seconds;
                    World.Frame();
                    worstFrame = Math.Max(worstFrame, ThreadCpuClock.Seconds - start);
                    window.Present();
                } while (!racks.interactableClick);
                longest = Math.Max(longest, Time.time - asked);
                for (int i = 0; i < 60; i++) World.Frame(draw: i % 10 == 0);
            }
            report.Add($"racks.next.{visit}", Math.Round(longest, 3), "s", 0.2);
            // The first pass includes GPU uploads.
            report.Add($"racks.next.{visit}.worst-frame", worstFrame * 1000, "ms", visit == "first" ? 50 : Report.FrameBudget);
        }
    }
}
