/*
 * Opens the shop and taps through its tabs, first as two measured rounds and then as repeated
 * visits that check whether the number of transforms grows. WorstFrame taps a button and times the
 * frames that follow, while Leave returns to the menu between rounds. The leak check relies on the
 * measured rounds having run first.
 */
using Tolerance.Engine;
using Tolerance.Game;

namespace Tolerance.Benchmarks;

/// <summary>Browsing the shop: the worst frame of each page, and leaked objects.</summary>
internal static class ShopBenchmarks
{
    private const int Visits = 20;
    private static readonly string[] Tabs = ["Crates Tab", "Customise Tab", "Supply Tab", "Gold Tab", "Cash Tab", "Tickets Tab", "Medals Tab", "Featured Tab"];

    public static void Run(Report report, GameWindow window)
    {
        using var game = new BenchmarkGame();
        MainMenuManager.instance.SkipTutorial();
        // The first visit builds the room, so it gets the budget of a scene load.
        foreach ((string visit, double opening, double tabs) in new[] { ("first", 1000, 500.0), ("again", 66.7, 66.7) })
        {
            report.Add($"shop.open.{visit}", WorstFrame("Shop Button"), "ms", opening);
            // Max calls WorstFrame once per tab in list order, so the figure is the slowest frame
            // over the whole round.
            report.Add($"shop.tabs.{visit}", Tabs.Max(WorstFrame), "ms", tabs);
            Leave();
        }
        // Counted after two complete rounds, so whatever the shop builds once and keeps is in the
        // baseline and does not look like a leak.
        int objects = SceneObject.FindAll<Transform>().Count();
        for (int i = 0; i < Visits; i++)
        {
            game.Tap("Shop Button");
            foreach (string tab in Tabs) game.Tap(tab);
            Leave();
        }
        report.Add("shop.leaked-objects", SceneObject.FindAll<Transform>().Count() - objects, "objects", 0);

        // The longest rendered frame until the page has settled.
        double WorstFrame(string button)
        {
            game.Player.Tap(button);
            double worstFrame = 0;
            for (int i = 0; i < 90; i++)
            {
                double start = ThreadCpuClock.Seconds;
                World.Frame();
                // Read before Present, which keeps the cost of presenting out of the result.
                worstFrame = Math.Max(worstFrame, ThreadCpuClock.Seconds - start);
                window.Present();
            }
            return worstFrame * 1000;
        }

        void Leave()
        {
            game.Tap("Shop Back Button");
            for (int i = 0; i < 60; i++) World.Frame(draw: i % 10 == 0);
        }
    }
}
