using Tolerance.Engine;
using Tolerance.Game;
using Tolerance.Game.Guns;

namespace Tolerance.Content.Tests.Guns;

/// <summary>Operating a gun's parts by hand through its simulator.</summary>
public sealed class RigTests : GunFixture
{
    private (GunSimulator Rig, ShootingSystem Shooter) Take(GunID id)
    {
        GunObject gun = Guns.SpawnNewGun(id)!;
        var shooter = new SceneObject("Shooter").AddComponent<ShootingSystem>();
        shooter.EquipGun(gun);
        gun.simulator.Initialize();
        return (gun.simulator, shooter);
    }

    [Fact]
    public void A_cartridge_stays_in_the_chamber_when_the_magazine_goes()
    {
        (GunSimulator rig, ShootingSystem shooter) = Take(GunID.M4);
        rig.ReleaseMagazine();
        Assert.Equal(1, shooter.currentBulletCount);
        rig.ChargePulledEvent();
        Assert.Equal((0, SIM_GUN_STATE.EMPTY, false), (shooter.currentBulletCount, rig.currentState, rig.isHeldOpen));
        game.Advance(1);
        rig.ReloadEvent();
        Assert.Equal((30, SIM_GUN_STATE.READY), (shooter.currentBulletCount, rig.currentState));
    }

    [Fact]
    public void The_bolt_draws_out_the_chambered_cartridge_while_there_is_one()
    {
        (GunSimulator rig, ShootingSystem shooter) = Take(GunID.AK);
        shooter.currentBulletCount = 1;
        SceneObject cartridge = rig.gun.bulletAnimObj!;
        rig.OnChargeHandleTouch();
        float closed = cartridge.transform.position.Z;
        rig.gun.mechanism.Set(Moves.Bolt, 0.8f);
        Assert.True(cartridge.activeInHierarchy && cartridge.transform.position.Z < closed - 0.05f);
        rig.ChargePulledEvent();
        Assert.False(cartridge.activeSelf);
        rig.OnChargeHandleTouch();
        Assert.False(cartridge.activeSelf);
    }

    [Fact]
    public void The_trigger_returns_by_itself_when_the_magazine_runs_dry()
    {
        (GunSimulator rig, ShootingSystem shooter) = Take(GunID.M4);
        shooter.currentBulletCount = 2;
        rig.OnTriggerDown();
        game.Advance(0.05f);
        Assert.Equal(1, rig.gun.mechanism.Get(Moves.Trigger));
        game.Advance(0.15f);
        Assert.InRange(rig.gun.mechanism.Get(Moves.Trigger), 0.02f, 0.9f);
        game.Advance(0.2f);
        Assert.Equal(0, rig.gun.mechanism.Get(Moves.Trigger));
    }

    [Fact]
    public void An_empty_magazine_holds_the_slide_until_a_full_one_comes()
    {
        (GunSimulator rig, ShootingSystem shooter) = Take(GunID.GLOCK);
        shooter.currentBulletCount = 1;
        rig.ChargePulledEvent();
        Assert.True(rig.isHeldOpen);
        rig.ReleaseMagazine();
        rig.ReloadEvent();
        Assert.Equal((false, 17), (rig.isHeldOpen, shooter.currentBulletCount));
    }

    [Fact]
    public void The_selector_cycles_through_every_fire_mode_and_then_safe()
    {
        (GunSimulator rig, ShootingSystem shooter) = Take(GunID.M4);
        var positions = new List<(FIRING_MODE, bool)>();
        for (int i = 0; i < 4; i++) { rig.OnFiringModeButton(); positions.Add((shooter.currentFiringMode, rig.canFire)); }
        Assert.Equal([(FIRING_MODE.BURST, true), (FIRING_MODE.SEMI, true), (FIRING_MODE.SEMI, false), (FIRING_MODE.AUTO, true)], positions);
    }

    [Fact]
    public void A_revolver_fires_the_chambers_that_were_filled()
    {
        (GunSimulator rig, ShootingSystem shooter) = Take(GunID.GP100);
        var revolver = (GunSimulator_Revolver)rig;
        List<SceneObject> chambers = rig.gun.GetCurrentActiveGunPartData(PART_CATEGORY.CYLINDER)!.bulletChainController!.bullets;
        void Fire() { revolver.BulletHide(); revolver.RotateCylinder(); shooter.RemoveAmmo(1); game.Advance(0.1f); }

        Fire();
        Fire();
        revolver.PushEjector();
        Assert.DoesNotContain(chambers, chamber => chamber.activeSelf);
        for (int i = 0; i < 3; i++) revolver.ReloadEvent();
        Assert.Equal((3, 3), (shooter.currentBulletCount, chambers.Count(chamber => chamber.activeSelf)));
        revolver.Cock();
        Fire();
        Fire();
        Assert.Equal((1, 1), (shooter.currentBulletCount, chambers.Count(chamber => chamber.activeSelf)));
    }
}
