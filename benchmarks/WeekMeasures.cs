/*
 * Opens the weekly event page and the duel page twice each and splits the frames after each tap
 * into two figures. The opening frames are summed, because the fade covers them, while the later
 * ones are judged by the slowest. Open closes its page again, so each measurement starts from the
 * same place.
 */
using Tolerance.Engine;

namespace Tolerance.Benchmarks;

/// <summary>The weekly event and duel pages. Their first-time setup must finish during the fade that hides it.</summary>
internal static class WeekMeasures
{
    private const int Settling = 1200, Dark = 10, Watched = 240;

    public static void Run(Report report, GameWindow window)
    {
        using var game = new PlayedGame();
        for (int i = 0; i < Settling; i++) { World.Frame(draw: i % 10 == 0); window.Sleep(0.002); }
        foreach (string visit in (string[])["first", "again"])
        {
            Open("week", "Weekly event Button");
            Open("duels", "PVP Button");

            void Open(string name, string button)
            {
                game.Tap(button);
                double inTheDark = 0, busiest = 0;
                for (int i = 0; i < Watched; i++)
                {
                    double begun = WorkClock.Seconds;
                    World.Frame();
                    double took = (WorkClock.Seconds - begun) * 1000;
                    // Frames 0 to 9 add up, so ten frames of 40 ms give 400 of the 500 ms allowed;
                    // frames 10 to 239 only compete for the maximum.
                    if (i < Dark) inTheDark += took; else busiest = Math.Max(busiest, took);
                    window.Present();
                }
                report.Add($"{name}.{visit}.during-fade", inTheDark, "ms", 500);
                report.Add($"{name}.{visit}.worst-frame", busiest, "ms", Report.FrameBudget);
                game.Player.Key(KeyCode.Escape);
                for (int i = 0; i < 60; i++) World.Frame(draw: i % 10 == 0);
            }
        }
    }
}
