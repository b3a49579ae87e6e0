/*
 * Opens the weekly event page and the duel page, both twice, and splits the time of the frames
 * that follow the tap. The first frames are added up, as the fade covers them; of the later ones
 * only the slowest is kept, since there a single long frame shows. Open leaves its page again, so
 * that the next button can be tapped.
 */
using Tolerance.Engine;

namespace Tolerance.Benchmarks;

/// <summary>The weekly event and duel pages. Their first-time setup must finish during the fade that hides it.</summary>
internal static class EventPageBenchmarks
{
    /// <summary>
    /// Of the 240 measured frames, the first 10 count as fade and the other 230 as visible.
    /// </summary>
    private const int WarmupFrames = 1200, FadeFrames = 10, MeasuredFrames = 240;

    public static void Run(Report report, GameWindow window)
    {
        using var game = new BenchmarkGame();
        for (int i = 0; i < WarmupFrames; i++) { World.Frame(draw: i % 10 == 0); window.Sleep(0.002); }
        foreach (string visit in (string[])["first", "again"])
        {
            Open("week", "Weekly event Button");
            Open("duels", "PVP Button");

            void Open(string name, string button)
            {
                game.Tap(button);
                double duringFade = 0, worstFrame = 0;
                for (int i = 0; i < MeasuredFrames; i++)
                {
                    double begun = ThreadCpuClock.Seconds;
                    World.Frame();
                    // Read before Present, so the time spent presenting is left out.
                    double took = (ThreadCpuClock.Seconds - begun) * 1000;
                    if (i < FadeFrames) duringFade += took; else worstFrame = Math.Max(worstFrame, took);
                    window.Present();
                }
                report.Add($"{name}.{visit}.during-fade", duringFade, "ms", 500);
                report.Add($"{name}.{visit}.worst-frame", worstFrame, "ms", Report.FrameBudget);
                // Goes back from the page, and the frames after it let the change finish before
                // the next tap.
                game.Player.Key(KeyCode.Escape);
                for (int i = 0; i < 60; i++) World.Frame(draw: i % 10 == 0);
            }
        }
    }
}
