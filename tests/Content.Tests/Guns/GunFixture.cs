/*
 * Sets up a fresh headless game with the gun catalogue before each test that derives from it, and
 * disposes of it afterwards. The constructor registers the content first, then instantiates the
 * gun manager and initialises it; the helpers reach that manager through its static instance, so
 * they work only after this.
 */
using Tolerance.Content.Guns;
using Tolerance.Content.Screens;
using Tolerance.Content.Screens.Range;
using Tolerance.Engine;
using Tolerance.Game;
using Tolerance.Game.Guns;

namespace Tolerance.Content.Tests.Guns;

/// <summary>Test fixture: the gun catalogue in a headless game.</summary>
public abstract class GunFixture : IDisposable
{
    protected readonly HeadlessGame game = new();

    protected GunFixture()
    {
        new Content.Sounds.SoundSet().Register();
        Effects.ShotEffects.Register();
        Effects.ImpactMarks.Register();
        GunCatalogue.Register();
        Assets.Instantiate(GunManager.Address);
        _ = GunManager.instance.Initialize();
    }

    /// <summary>A stock gun in the simulator's hands.</summary>
    protected static (GunObject Gun, GunSimShootingController Shooter) TakeInSimulator(GunID id)
    {
        // The simulator is created on first use only; a second gun in the same test joins the
        // existing one.
        if (!GunSimulatorManager.Exists)
        {
            Icons.Load();
            SimulatorRig.Register();
            Assets.Instantiate(nameof(GunSimulatorManager));
        }
        GunObject gun = Guns.SpawnNewGun(id)!;
        GunSimShootingController shooter = GunSimulatorManager.instance.shootingController;
        shooter.EquipGun(gun);
        // Runs after EquipGun, when the shooter already has the gun.
        gun.simulator.Initialize();
        return (gun, shooter);
    }

    public void Dispose() => game.Dispose();

    protected static GunManager Guns => GunManager.instance;
    protected static GunDisplay NewDisplay(GunID id) => SceneObject.Instantiate(Guns.gunAssets.displays[id]);

    public static TheoryData<GunID> All => [.. GameTables.GunIds];
}
