using Tolerance.Engine;
using Tolerance.Game;

namespace Tolerance.Benchmarks;

/// <summary>Browsing the shop: the worst frame of each page, and leaked objects.</summary>
internal static class ShopMeasures
{
    private const int Visits = 20;
    private static readonly string[] Tabs = ["Crates Tab", "Customise Tab", "Supply Tab", "Gold Tab", "Cash Tab", "Tickets Tab", "Medals Tab", "Featured Tab"];

    public static void Run(Report report, GameWindow window)
    {
        using var game = new PlayedGame();
        MainMenuManager.instance.ForgetGuide();
        // The first visit builds the room, so it gets the budget of a scene load.
        foreach ((string visit, double opening, double tabs) in new[] { ("first", 1000, 500.0), ("again", 66.7, 66.7) })
        {
            report.Add($"shop.open.{visit}", Busiest("Shop Button"), "ms", opening);
            report.Add($"shop.tabs.{visit}", Tabs.Max(Busiest), "ms", tabs);
            Leave();
        }
        int objects = SceneObject.FindAll<Transform>().Count();
        for (int i = 0; i < Visits; i++)
        {
            game.Tap("Shop Button");
            foreach (string tab in Tabs) game.Tap(tab);
            Leave();
        }
        report.Add("shop.leaked-objects", SceneObject.FindAll<Transform>().Count() - objects, "objects", 0);

        // The longest rendered frame until the page has settled.
        double Busiest(string button)
        {
            game.Player.Tap(button);
            double busiest = 0;
            for (int i = 0; i < 90; i++)
            {
                double start = WorkClock.Seconds;
                World.Frame();
                busiest = Math.Max(busiest, WorkClock.Seconds - start);
                window.Present();
            }
            return busiest * 1000;
        }

        void Leave()
        {
            game.Tap("Shop Back Button");
            for (int i = 0; i < 60; i++) World.Frame(draw: i % 10 == 0);
        }
    }
}
