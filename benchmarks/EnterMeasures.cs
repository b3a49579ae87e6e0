using System.Diagnostics;
using Tolerance.Engine;
using Tolerance.Game;
using Tolerance.Game.Guns;
using VantorFPSRuntime;

namespace Tolerance.Benchmarks;

/// <summary>How long the player waits for each place to shoot in, at the first visit and at the next: what the game's thread does, and the clock on the wall.</summary>
internal static class EnterMeasures
{
    private static readonly Place[] Places = [Place.Practice, Place.Destruction, Place.Moving, Place.Aimbot, Place.Melon, Place.Shrink, Place.Pid, Place.Trials, Place.Rooftop, Place.Sniper];

    public static void Run(Report report, GameWindow window)
    {
        using var game = new PlayedGame();
        string only = Environment.GetEnvironmentVariable("ENTER_ONLY") ?? "";
        ShootingRangeManager range = ShootingRangeManager.instance;
        GunDisplay gun = SceneObject.Instantiate(GunManager.instance.gunAssets.displays[GunID.M249], GunManager.instance.cloneGunHolder);
        range.eventTimeLimit = 1000;
        foreach (Place place in Places)
        {
            string name = place.ToString().ToLowerInvariant();
            if (only != "" && only != name) continue;
            for (int visit = 1; visit <= 2; visit++)
            {
                GunRackManager.instance.highlightedGunDisplay = gun;
                Measure($"{name}.{visit}", () =>
                {
                    range.OnOpenShootingRange(place);
                    game.Until(static () => !Roads.instance.IsTravelling && Roads.instance.Current == Area.Range);
                });
                range.OnQuitShootingRange(null);
                game.Until(static () => Roads.instance is { Current: not Area.Range, IsTravelling: false });
                for (int i = 0; i < 60; i++) World.Frame(draw: i % 20 == 0);
            }
        }
        if (only is "" or "proving")
        for (int visit = 1; visit <= 2; visit++)
        {
            Measure($"proving.{visit}", () =>
            {
                Roads.instance.Go(Area.ProvingGround).Forget("The proving ground");
                game.Until(static () => !Roads.instance.IsTravelling && SceneObject.FindAll<FPHealth>().Count == 1);
            });
            Roads.instance.Go(Area.Menu).Forget("The menu");
            game.Until(static () => Roads.instance is { Current: Area.Menu, IsTravelling: false });
            for (int i = 0; i < 60; i++) World.Frame(draw: i % 20 == 0);
        }

        void Measure(string name, Action enter)
        {
            long wall = Stopwatch.GetTimestamp();
            double begun = WorkClock.Seconds;
            enter();
            double arrived = WorkClock.Seconds;
            for (int i = 0; i < 3; i++) { World.Frame(); }
            long end = Stopwatch.GetTimestamp();
            Console.WriteLine($"TIME {name} {wall / 1e9:0.000000} {end / 1e9:0.000000} arrive {arrived - begun:0.000} frames {WorkClock.Seconds - arrived:0.000}");
            report.Add("enter." + name + ".work", WorkClock.Seconds - begun, "s", 1);
            report.Add("enter." + name + ".wait", (end - wall) / 1e9, "s", 3);
        }
    }
}
