/*
 * Runs the gun simulator in a played game, from opening it through an idle phase to held-down
 * fire, and reports time and garbage along the way. The phases share one simulator and depend on
 * their order, since each starts from the state the last one left. The local Fire steps every
 * frame of the firing phase.
 */
using Tolerance.Engine;
using Tolerance.Game;
using Tolerance.Game.Guns;

namespace Tolerance.Benchmarks;

/// <summary>The simulator with its animated gun mechanism, first idle, then in automatic fire.</summary>
internal static class SimulatorMeasures
{
    /// <summary>
    /// Used twice, once before the idle figure and once after firing begins, so neither includes
    /// start-up work from its phase.
    /// </summary>
    private const int Settling = 900;

    public static void Run(Report report, GameWindow window)
    {
        using var game = new PlayedGame();
        GunSimulatorManager simulator = GunSimulatorManager.instance;
        GunManager.instance.ChosenBuild = GunBuild.AsNew(GunID.M249);
        double begun = WorkClock.Seconds;
        simulator.OpenGunSimulator();
        // The simulator flag and the end of travelling must both hold before the entry time is
        // taken.
        game.Until(() => simulator.gunSimIsOn && !Roads.instance.IsTravelling);
        for (int i = 0; i < 3; i++) World.Frame();
        report.Add("simulator.enter", WorkClock.Seconds - begun, "s", 1);

        for (int i = 0; i < Settling; i++) World.Frame(draw: i % 20 == 0);
        report.AddGarbage("simulator.idle.garbage", 0, static () => World.Frame());
        game.Player.KeyDown(KeyCode.Space);
        for (int i = 0; i < Settling; i++) Fire(draw: i % 100 == 0);
        report.AddWork("simulator.logic", 2, () => Fire(draw: false));
        report.AddPicture("simulator.frame", () => { Fire(draw: true); window.Present(); }, 60);
        report.AddGarbage("simulator.garbage", 1000, () => Fire(draw: true));
        game.Player.KeyUp(KeyCode.Space);

        void Fire(bool draw)
        {
            // Refilled per frame, because an empty gun would turn the firing figures into idle
            // ones.
            simulator.shootingController.currentBulletCount = Math.Max(simulator.shootingController.currentBulletCount, 20);
            World.Frame(draw: draw);
        }
    }
}
