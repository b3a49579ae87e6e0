using System.Diagnostics;
using Tolerance.Engine;
using Tolerance.Game;
using Tolerance.Game.Guns;

namespace Tolerance.Benchmarks;

/// <summary>Each range under continuous machine-gun fire, with smoke, casings, decals and characters. In duels the opponent shoots back.</summary>
internal static class RangeBenchmarks
{
    private const double Processors = 8;
    /// <summary>Frames until decals start being recycled and the pools stop growing.</summary>
    private const int WarmupFrames = 1300;
    public static readonly SceneId[]
        Ranges = [SceneId.Practice, SceneId.Destruction, SceneId.Moving, SceneId.Aimbot, SceneId.Melon, SceneId.Shrink, SceneId.Pid, SceneId.Trials],
        Duels = [SceneId.Rooftop, SceneId.Sniper];

    public static void Run(Report report, GameWindow window) => Visit(report, window, Ranges, "range.");
    public static void RunDuels(Report report, GameWindow window) => Visit(report, window, Duels, "duel.");

    private static void Visit(Report report, GameWindow window, SceneId[] scenes, string group)
    {
        using var game = new BenchmarkGame();
        foreach (SceneId scene in scenes) Measure(report, window, game, scene, group + scene.ToString().ToLowerInvariant());
    }

    private static void Measure(Report report, GameWindow window, BenchmarkGame game, SceneId scene, string name)
    {
        ShootingRangeManager range = ShootingRangeManager.instance;
        GunManager.instance.ChosenBuild = GunBuild.Default(GunID.M249);
        range.eventTimeLimit = 1000;
        double begun = ThreadCpuClock.Seconds;
        range.OnOpenShootingRange(scene);
        game.Until(static () => !AreaRouter.instance.IsTransitioning && AreaRouter.instance.Current == GameArea.Range);
        for (int i = 0; i < 3; i++) World.Frame();
        report.Add(name + ".enter", ThreadCpuClock.Seconds - begun, "s", 1);

        // Wait out the countdown. The opponent's mesh is built on a worker thread, so real time has to pass.
        while (Duels.Contains(scene) && range.opponent is null) { World.Frame(draw: false); window.Sleep(0.002); }
        for (int i = 0; i < 420; i++) World.Frame(draw: i % 20 == 0);
        // Aim past the opponent: a kill would start a new round.
        if (range.opponent is not null) range.fpsController.Face(range.fpsController.fpsMainCam.transform.rotation * Angles.ToRotation(0, 30, 0));
        game.Player.Press(default);
        for (int i = 0; i < WarmupFrames; i++) Fire(draw: i % 100 == 0);
        report.AddCpuTime(name + ".logic", 2, () => Fire(draw: false), 200);
        report.AddFrameTime(name + ".frame", () => { Fire(draw: true); window.Present(); }, 60);
        using var self = Process.GetCurrentProcess();
        TimeSpan before = self.TotalProcessorTime;
        for (int i = 0; i < 20; i++) { Fire(draw: true); window.Present(); }
        self.Refresh();
        report.Add(name + ".cpu", (self.TotalProcessorTime - before).TotalMilliseconds / 20, "ms of CPU time, all cores", Report.FrameBudget * Processors);
        report.AddGarbage(name + ".garbage", 1000, () => Fire(draw: true));
        game.Player.Release(default);

        range.OnQuitShootingRange(null);
        game.Until(static () => AreaRouter.instance is { Current: not GameArea.Range, IsTransitioning: false });

        void Fire(bool draw)
        {
            // Infinite ammo and health.
            range.fpsController.currentBulletCount = Math.Max(range.fpsController.currentBulletCount, 50);
            range.fpsController.pvpPlayerData.currentHealth = range.fpsController.pvpPlayerData.maxHealth;
            World.Frame(draw: draw);
        }
    }
}
