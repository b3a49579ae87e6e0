using System.Diagnostics;
using Tolerance.Engine;
using Tolerance.Game;
using Tolerance.Game.Guns;

namespace Tolerance.Benchmarks;

/// <summary>Each range while the player fires a machine gun into it without a pause, with all its smoke, cases and marks.</summary>
internal static class RangeMeasures
{
    private const double FrameBudget = 33.3, Processors = 8;
    private static readonly Place[] Places = [Place.Practice, Place.Destruction, Place.Moving, Place.Aimbot, Place.Melon, Place.Shrink, Place.Pid, Place.Trials];

    public static void Run(Report report, GameWindow window)
    {
        using var game = new PlayedGame();
        foreach (Place place in Places) Measure(report, window, game, place, "range." + place.ToString().ToLowerInvariant());
    }

    private static void Measure(Report report, GameWindow window, PlayedGame game, Place place, string name)
    {
        ShootingRangeManager range = ShootingRangeManager.instance;
        GunDisplay gun = SceneObject.Instantiate(GunManager.instance.gunAssets.displays[GunID.M249], GunManager.instance.cloneGunHolder);
        GunRackManager.instance.highlightedGunDisplay = gun;
        double begun = WorkClock.Seconds;
        range.OnOpenShootingRange(place);
        game.Until(() => range.fpsController.fpsCanvas.enabled);
        for (int i = 0; i < 3; i++) World.Frame();
        report.Add(name + ".enter", WorkClock.Seconds - begun, "s", 1);

        // Until the countdown is over.
        for (int i = 0; i < 420; i++) World.Frame(draw: i % 20 == 0);
        game.Player.Press(default);
        report.AddWork(name + ".logic", 2, () => Fire(draw: false), 200);
        report.AddTime(name + ".picture", FrameBudget, () => { Fire(draw: true); window.Present(); }, 60);
        using var self = Process.GetCurrentProcess();
        TimeSpan before = self.TotalProcessorTime;
        for (int i = 0; i < 20; i++) { Fire(draw: true); window.Present(); }
        self.Refresh();
        report.Add(name + ".processors", (self.TotalProcessorTime - before).TotalMilliseconds / 20, "ms of all processors", FrameBudget * Processors);
        long bytes = GC.GetAllocatedBytesForCurrentThread();
        for (int i = 0; i < 60; i++) Fire(draw: true);
        report.Add(name + ".garbage", (GC.GetAllocatedBytesForCurrentThread() - bytes) / 60.0, "bytes a frame", 1024);
        game.Player.Release(default);

        SceneObject.Destroy(gun.sceneObject);
        range.OnQuitShootingRange(null);
        game.Until(static () => Roads.instance is { Current: not Area.Range, IsTravelling: false });

        void Fire(bool draw)
        {
            // A magazine that never ends.
            range.fpsController.currentBulletCount = Math.Max(range.fpsController.currentBulletCount, 50);
            World.Frame(draw: draw);
        }
    }
}
