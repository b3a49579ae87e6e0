namespace Tolerance.Game.Guns;

/// <summary>
/// Guns with a tube magazine: rounds are loaded one at a time, and a pump or lever ejects the spent case. The gun's clips call these operations, which serve
/// the simulator's fire controller and the ranges' alike.
/// </summary>
public abstract class GunSimulator_Tube : GunSimulator
{
    private static IEnumerable<ShootingSystem> Controllers
    {
        get
        {
            if (GunSimulatorManager.Exists) yield return controller;
            if (ShootingRangeManager.Exists) yield return ShootingRangeManager.instance.fpsController;
        }
    }
    private static IEnumerable<ShootingSystem> Armed => Controllers.Where(static shooter => shooter.equippedGun.IsAlive());

    /// <summary>The first cartridge goes into an empty gun.</summary>
    public void EmptyShotgunReload() { foreach (ShootingSystem shooter in Controllers) shooter.LoadRound(); }
    public void EmptyShotgunReloadComplete() { foreach (ShootingSystem shooter in Armed) shooter.equippedGun!.gunAnim.SetTrigger("Reload"); }

    /// <summary>A cartridge went into the tube. The next one follows until it is full.</summary>
    public void OnShotgunReload()
    {
        foreach (ShootingSystem shooter in Armed) shooter.equippedGun!.gunAnim.SetTrigger(shooter.LoadRound() ? "Reload" : "FinishReload");
    }

    public void FinishReload()
    {
        gun.ToggleBulletChainEvent(); // the next shell is on the lifter again
        foreach (ShootingSystem shooter in Controllers) shooter.FinishReload();
    }
    public void OnPumpBack() { foreach (ShootingSystem shooter in Armed) shooter.ThrowShell(); }
}
