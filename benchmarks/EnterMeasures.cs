/*
 * Times the way into each shooting place, twice in a row. Run lists the places with the actions
 * that enter and leave them, and Visit does the trip, reports CPU and wall time, and goes back
 * before the next one. The places share one game, so what an earlier place loaded is already there
 * for later ones.
 */
using System.Diagnostics;
using Tolerance.Engine;
using Tolerance.Game;
using Tolerance.Game.Guns;

namespace Tolerance.Benchmarks;

/// <summary>
/// Load time of each shooting scene on the first and second visit, as main-thread CPU time and as wall time. The first visit includes the light bake.
/// </summary>
internal static class EnterMeasures
{
    /// <summary>
    /// Limits on wall time in seconds. CPU time has a limit of 1 on both visits.
    /// </summary>
    private const double FirstWait = 4, NextWait = 1.5;
    private static readonly Place[] Places = [.. RangeMeasures.Ranges, .. RangeMeasures.Duels];

    public static void Run(Report report)
    {
        using var game = new PlayedGame();
        Visit(report, game, "proving", Area.ProvingGround, static () => Roads.instance.Go(Area.ProvingGround).Forget("The proving ground"),
            static () => Roads.instance.Go(Area.Menu).Forget("The menu"));
        // One fixed build for all the places below, so their times can be compared.
        GunManager.instance.ChosenBuild = GunBuild.AsNew(GunID.M249);
        foreach (Place place in Places)
            Visit(report, game, place.ToString().ToLowerInvariant(), Area.Range, () => ShootingRangeManager.instance.OnOpenShootingRange(place),
                static () => ShootingRangeManager.instance.OnQuitShootingRange(null));
    }

    private static void Visit(Report report, PlayedGame game, string place, Area area, Action enter, Action leave)
    {
        foreach (string visit in (string[])["first", "next"])
        {
            (double work, long begun) = (WorkClock.Seconds, Stopwatch.GetTimestamp());
            enter();
            // Both conditions are needed: until the trip begins, IsTravelling can still be false
            // while Current is the old area.
            game.Until(() => !Roads.instance.IsTravelling && Roads.instance.Current == area);
            // The load counts as finished only after three drawn frames, so work done at the first
            // drawing is included.
            for (int i = 0; i < 3; i++) World.Frame();
            report.Add($"enter.{place}.{visit}.cpu", WorkClock.Seconds - work, "s", 1);
            report.Add($"enter.{place}.{visit}.wall", Stopwatch.GetElapsedTime(begun).TotalSeconds, "s", visit == "first" ? FirstWait : NextWait);
            leave();
            game.Until(() => !Roads.instance.IsTravelling && Roads.instance.Current != area);
            // Runs outside the measured time and lets the game come to rest, with three of the 60
            // frames drawn.
            for (int i = 0; i < 60; i++) World.Frame(draw: i % 20 == 0);
        }
    }
}
