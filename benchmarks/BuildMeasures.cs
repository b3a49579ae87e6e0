using Tolerance.Engine;
using Tolerance.Game;
using Tolerance.Game.Guns;

namespace Tolerance.Benchmarks;

/// <summary>The bench with a gun on it: at rest, and while its parts change.</summary>
internal static class BuildMeasures
{
    private const int Settling = 600;

    public static void Run(Report report, GameWindow window)
    {
        using var game = new PlayedGame();
        MainMenuManager.instance.ForgetGuide();
        WorkshopManager workshop = WorkshopManager.instance;
        game.Tap("Workshop Button");
        game.Tap("APC Card");
        game.Tap("Build Button");
        game.Until(() => workshop.basicBuildMode && !Roads.instance.IsTravelling);
        GameManager.instance.debugMode = true; // every part may be fitted
        for (int i = 0; i < Settling; i++) World.Frame(draw: i % 20 == 0);
        report.AddTime("build.picture", 33.3, () => { World.Frame(); window.Present(); }, 100);

        // Every part once, so that all are drawn, then the same again: what the player waits for while he compares them.
        List<(int Category, int Part)> parts = [.. workshop.activeGun!.partsCategories.SelectMany((category, i) => category.gunParts.Select((_, part) => (i, part)))];
        foreach (string time in (string[])["first", "again"])
        {
            double busiest = 0;
            foreach ((int category, int part) in parts)
            {
                double start = WorkClock.Seconds;
                workshop.ToggleActiveGunPart(category, part);
                World.Frame();
                busiest = Math.Max(busiest, WorkClock.Seconds - start);
                window.Present();
            }
            // What was never drawn before is made and goes to the card in the first.
            report.Add($"build.part-change.{time}", busiest * 1000, "ms", time == "first" ? 50 : 33.3);
        }
    }
}
