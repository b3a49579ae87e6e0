using Tolerance.Engine;
using Tolerance.Game;
using Tolerance.Showroom;

namespace Tolerance.Benchmarks;

/// <summary>The rack room full of fully equipped guns: viewing a rack, and moving to the next.</summary>
internal static class RackMeasures
{
    private const int Settling = 600;

    public static void Run(Report report, GameWindow window)
    {
        using var game = new PlayedGame();
        GunRackManager racks = GunRackManager.instance;
        RichRacks.Hang();
        double begun = WorkClock.Seconds;
        game.Tap("Gun racks Button");
        game.Until(() => racks is { use: RackUse.Browsing, interactableClick: true });
        report.Add("racks.enter", WorkClock.Seconds - begun, "s", 1);

        // Warm up until the still image has converged and all GPU uploads are done.
        for (int i = 0; i < Settling; i++) World.Frame(draw: i % 20 == 0);
        report.AddWork("racks.logic", 2, static () => World.Frame(draw: false), 300);
        report.AddPicture("racks.frame", () => { World.Frame(); window.Present(); }, 100);
        report.AddGarbage("racks.garbage", 0, static () => World.Frame());

        // There and back, twice: the first pass builds the guns of the other racks, the second hits the caches.
        foreach (string visit in (string[])["first", "again"])
        {
            double busiest = 0, longest = 0;
            foreach (KeyCode key in (KeyCode[])[KeyCode.PageDown, KeyCode.PageDown, KeyCode.PageUp, KeyCode.PageUp])
            {
                game.Player.Key(key);
                double asked = Time.time;
                do
                {
                    double start = WorkClock.Seconds;
                    World.Frame();
                    busiest = Math.Max(busiest, WorkClock.Seconds - start);
                    window.Present();
                } while (!racks.interactableClick);
                longest = Math.Max(longest, Time.time - asked);
                for (int i = 0; i < 60; i++) World.Frame(draw: i % 10 == 0);
            }
            report.Add($"racks.next.{visit}", Math.Round(longest, 3), "s", 0.2);
            // The first pass includes GPU uploads.
            report.Add($"racks.next.{visit}.worst-frame", busiest * 1000, "ms", visit == "first" ? 50 : Report.FrameBudget);
        }
    }
}
