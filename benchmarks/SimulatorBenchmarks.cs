/*
 * Opens the gun simulator with a default M249 and measures entry, idle garbage and then the cost
 * of continuous fire. Idle garbage has to be taken before the space key goes down, because the key
 * stays held for all later measurements. Those go through Fire, which tops up the ammunition and
 * then steps one frame.
 */
using Tolerance.Engine;
using Tolerance.Game;
using Tolerance.Game.Guns;

namespace Tolerance.Benchmarks;

/// <summary>The simulator with its animated gun mechanism, first idle, then in automatic fire.</summary>
internal static class SimulatorBenchmarks
{
    private const int WarmupFrames = 900;

    public static void Run(Report report, GameWindow window)
    {
        using var game = new BenchmarkGame();
        GunSimulatorManager simulator = GunSimulatorManager.instance;
        GunManager.instance.ChosenBuild = GunBuild.Default(GunID.M249);
        double begun = ThreadCpuClock.Seconds;
        simulator.OpenGunSimulator();
        game.Until(() => simulator.gunSimIsOn && !AreaRouter.instance.IsTransitioning);
        for (int i = 0; i < 3; i++) World.Frame();
        report.Add("simulator.enter", ThreadCpuClock.Seconds - begun, "s", 1);

        for (int i = 0; i < WarmupFrames; i++) World.Frame(draw: i % 20 == 0);
        report.AddGarbage("simulator.idle.garbage", 0, static () => World.Frame());
        game.Player.KeyDown(KeyCode.Space);
        // Warms up a second time, now under fire, and draws only 9 of the 900 frames.
        for (int i = 0; i < WarmupFrames; i++) Fire(draw: i % 100 == 0);
        report.AddCpuTime("simulator.logic", 2, () => Fire(draw: false));
        report.AddFrameTime("simulator.frame", () => { Fire(draw: true); window.Present(); }, 60);
        report.AddGarbage("simulator.garbage", 1000, () => Fire(draw: true));
        game.Player.KeyUp(KeyCode.Space);

        void Fire(bool draw)
        {
            // Keeps at least 20 rounds before each frame so that firing does not stop: 5 becomes
            // 20, while 150 stays 150.
            simulator.shootingController.currentBulletCount = Math.Max(simulator.shootingController.currentBulletCount, 20);
            World.Frame(draw: draw);
        }
    }
}
