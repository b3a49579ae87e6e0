/*
 * Fires weapons from a simulated player and checks hits, fire modes, damage, recoil and both kinds
 * of reload. Arm builds the weapon for each test: an ammunition store, then the firearm, with the
 * caller's settings applied before the object is activated. The tests work the keys through the
 * rig, and count callbacks or read the store. Rounds, fire mode and running reloads carry over
 * between steps, so the steps can't be reordered freely.
 */
using System.Numerics;
using Tolerance.Engine;
using VantorFPSRuntime;
using VantorFPSRuntime.SystemModules.ControllerSystems;
using VantorFPSRuntime.WeaponModules;

namespace Tolerance.Framework.Tests;

public class WeaponTests
{
    /// <summary>Attaches a weapon to the player's camera.</summary>
    internal static T Arm<T>(PlayerRig rig, int rounds, Action<T>? set = null, Action<WeaponReloadSystem>? load = null,
        bool sequential = false) where T : WeaponShootingSystem, new()
    {
        var weapon = new SceneObject("Weapon", rig.View.hinge);
        weapon.SetActive(false);
        WeaponReloadSystem store = sequential ? weapon.AddComponent<WeaponSequentialReloadSystem>() : weapon.AddComponent<WeaponStandardReloadSystem>();
        (store.maxAmmoCount, store.ammoCount, store.clipCount) = (rounds, rounds, 100);
        // Runs after the defaults of a full magazine and 100 spare, so a caller can override them,
        // as the auto reload test does with zeros.
        load?.Invoke(store);
        var firearm = weapon.AddComponent<T>();
        firearm.firePoint = new SceneObject("Muzzle", weapon.transform).transform;
        firearm.firePoint.localPosition = new(0, 0, 0.6f);
        // Settings are made before activation, so that a value needed at start-up, such as
        // startFireMode, is already there.
        set?.Invoke(firearm);
        weapon.SetActive(true);
        return firearm;
    }

    /// <summary>
    /// The wall is 1 high and spans 0.4 to 0.5 ahead of the eye unless away says otherwise. At
    /// height 0 it blocks the view and must be hit, even when the muzzle is already past it at 0.6,
    /// or at x = 0.1 lies beside a wall only 0.06 wide to either side. At height -0.55 its top is
    /// 0.05 below the eye, so the player looks over it and the target counts, although the muzzle
    /// sits 0.12 below the eye.
    /// </summary>
    [Theory, InlineData(0, 0.6f, 3, "Wall"), InlineData(0, 0.6f, 0.12f, "Wall"), InlineData(0, 0.2f, 0.12f, "Wall")]
    [InlineData(-0.55f, 0.6f, 3, "Target"), InlineData(-0.55f, 0.2f, 3, "Target"), InlineData(-0.53f, 0.6f, 3, "Target", 3)]
    public void A_muzzle_in_behind_or_beside_something_hits_what_the_player_sees(float height, float muzzle, float width, string expected, float away = 0.45f)
    {
        using var rig = new PlayerRig();
        Vector3 eye = rig.View.hinge.position;
        FiringRange.Plate(eye + new Vector3(0, height, away), new(width, 1, 0.1f), "Wall");
        FiringRange.Plate(eye + new Vector3(0, 0, 9), new(3, 1, 0.1f), "Target");
        string? struck = null;
        var gun = Arm<WeaponRayShootingSystem>(rig, 30, g => g.bulletItem = new());
        // In the last case the wall's top is 0.03 below the eye at distance 3. A straight line
        // from the muzzle to the target is still about 0.09 below the eye there and would strike
        // the wall, yet the target must be hit.
        gun.firePoint.localPosition = new(0.1f, -0.12f, muzzle);
        gun.OnFireHitCallback += hit => struck = hit.collider.sceneObject.name;
        rig.Hold(KeyCode.F, 0.05f);
        Assert.Equal(expected, struck);
    }

    [Fact]
    public void The_trigger_fires_single_burst_or_full_auto()
    {
        using var rig = new PlayerRig();
        WeaponRayShootingSystem gun = Arm<WeaponRayShootingSystem>(rig, 30, g => (g.fireMode, g.bulletItem) = (FireMode.All, new BulletItem()));
        var ammo = gun.GetComponent<WeaponReloadSystem>()!;
        int shots = 0, clicks = 0;
        gun.OnFireCallback += () => shots++;
        gun.OnDryFireCallback += () => clicks++;

        rig.Hold(KeyCode.F, 1);
        Assert.InRange(shots, 9, 11); // 700 rounds per minute, plus one frame per shot
        int free = shots;
        // B steps to the next fire mode, here from full auto to single; a whole second on the
        // trigger then adds one shot.
        rig.Hold(KeyCode.B, 0.1f);
        rig.Hold(KeyCode.F, 1);
        Assert.Equal(free + 1, shots);
        rig.Hold(KeyCode.B, 0.1f);
        ammo.SetAmmoCount(5);
        for (int press = 0; press < 2; press++) rig.Hold(KeyCode.F, 0.5f);
        // The total is the free shots, one single shot and the five rounds set above, which makes
        // free + 6.
        Assert.Equal((free + 6, 1, 0), (shots, clicks, ammo.GetAmmoCount())); // 3, then 2 and a click
        rig.Hold(KeyCode.B, 0.1f);
        // Holding the trigger on an empty magazine clicks once per pull, not once per missed shot.
        rig.Hold(KeyCode.F, 1);
        Assert.Equal(2, clicks);
    }

    [Theory, InlineData(false), InlineData(true)]
    public void A_target_is_marked_pushed_hurt_and_killed_once(bool flying)
    {
        using var rig = new PlayerRig();
        PhysicsBullet bullet = FiringRange.Bullet(200);
        SceneObject plate = FiringRange.Plate(new(0, 1.65f, 20), new(1, 1, 0.1f));
        // Without gravity the plate stays in the line of fire, and its mass keeps the push from
        // the shots small.
        Rigidbody body = plate.AddComponent<Rigidbody>();
        (body.useGravity, body.mass) = (false, 50);
        var victim = plate.AddComponent<Victim>();
        victim.Health = 25;
        bullet.GetBulletItem()!.damage = 10;
        int hits = 0, kills = 0;
        // Both weapon kinds report through the same counters, so one assertion serves the ray and
        // the flying bullet.
        void Hit(Transform _) => hits++;
        void Kill(Transform _) => kills++;
        if (flying) Arm<WeaponPhysicsShootingSystem>(rig, 30, g =>
        {
            g.bullet = bullet;
            g.OnBulletHealthCollisionCallback += Hit;
            g.OnBulletHealthCollisionKillCallback += Kill;
        });
        else Arm<WeaponRayShootingSystem>(rig, 30, g =>
        {
            g.bulletItem = bullet.GetBulletItem()!;
            g.OnHealthHitCallback += Hit;
            g.OnHealthKillCallback += Kill;
        });
        for (int life = 1; life <= 2; life++)
        {
            rig.Hold(KeyCode.F, 0.35f); // four shots
            // Gives flying bullets time to arrive before the counts are read.
            rig.Game.Advance(0.3f);
            // Damage of 10 takes 25 to 15, 5 and below zero. The first two shots count as hits,
            // the third only as a kill, and the fourth strikes a dead victim and counts as
            // neither.
            Assert.Equal((2 * life, life), (hits, kills));
            victim.Health = 25; // revive it
        }
        // The marks are children of the plate, so they move along when it is pushed.
        Assert.True(plate.GetComponentsInChildren<DecalObject>().Count > 3);
        Assert.True(body.velocity.Z > 0.1f);
    }

    [Fact]
    public void A_shot_has_recoil_and_spread_and_the_view_partly_recovers()
    {
        using var rig = new PlayerRig();
        var pattern = new RecoilPattern { recoil = [new(0, 3)], spread = [new(new(5, 5), default)], recoilDuration = 0.1f };
        var mapping = new RecoilMapping();
        // The player stands still throughout, so the pattern for Idle is the one in use.
        mapping.Add(ControllerState.Idle, pattern);
        Vector3 struck = default;
        Arm<WeaponRayShootingSystem>(rig, 30, g =>
        {
            (g.startFireMode, g.recoilMapping, g.bulletItem) = ("Single", mapping, new BulletItem());
            g.OnFireHitCallback += hit => struck = hit.point;
        });
        FiringRange.Plate(new(0, 0, 20), new(40, 40, 1), "Wall");
        rig.Keys.KeyDown(KeyCode.F);
        rig.Game.Frame();
        // The wall's near face is at 19.5 and the muzzle 0.6 ahead of the hinge, which leaves
        // about 19; the tangent of 5 degrees makes that 1.66 below the eye. The kick of 3 degrees
        // must not bend this shot: it would shift the hit by about 1, far beyond the tolerance.
        Assert.Equal(-MathF.Tan(5 * Angles.ToRadians) * 19, struck.Y - 1.65f, 0.15f); // 5 degrees down
        // F is still down, but single fire allows no second kick, so just 1 of the 3 degrees
        // remains.
        rig.Game.Advance(2);
        Assert.Equal(1, MathF.Asin(rig.View.hinge.forward.Y) * Angles.ToDegrees, 0.1f); // two thirds came back
    }

    /// <summary>
    /// The magazine holds 30. The default type takes only what is missing: 10 left and 100 spare
    /// cost 20 and leave 80. The realistic type gives up the 10 and takes a full 30, leaving 70. If
    /// the spare rounds can't fill a magazine, they join what is left, up to 30, and the reserve
    /// ends at 0: 10 and 15 make 25, 20 and 25 make 30.
    /// </summary>
    [Theory]
    [InlineData(10, 100, false, 30, 80), InlineData(10, 100, true, 30, 70), InlineData(0, 100, false, 30, 70),
        InlineData(20, 25, true, 30, 0), InlineData(10, 15, false, 25, 0), InlineData(10, 15, true, 25, 0)]
    public void A_reload_moves_cartridges(int left, int spare, bool realistic, int loaded, int remaining)
    {
        using var rig = new PlayerRig();
        WeaponStandardReloadSystem store = (WeaponStandardReloadSystem)Arm<WeaponRayShootingSystem>(rig, 30, g => g.bulletItem = new())
            .GetComponent<WeaponReloadSystem>()!;
        (store.ammoCount, store.clipCount, store.reloadType) =
            (left, spare, realistic ? WeaponStandardReloadSystem.ReloadType.Realistic : WeaponStandardReloadSystem.ReloadType.Default);
        rig.Keys.KeyDown(KeyCode.Z);
        rig.Game.Advance(0.2f);
        rig.Hold(KeyCode.R, left == 0 ? 3.9f : 2.9f); // an empty magazine takes a second longer
        // Cartridges move at the end of the reload, so the old count still stands at 2.9 s. Z is
        // still held, which shows that reloading itself ends the zoom.
        Assert.Equal((left, false), (store.GetAmmoCount(), rig.View.IsZooming()));
        rig.Hold(KeyCode.F, 0.05f);
        Assert.Equal(left, store.GetAmmoCount()); // no shot meanwhile
        rig.Game.Advance(0.2f);
        Assert.Equal((loaded, remaining), (store.GetAmmoCount(), store.GetClipCount()));
    }

    [Fact]
    public void Shells_load_one_by_one_until_the_trigger_is_pulled()
    {
        using var rig = new PlayerRig();
        var store = (WeaponSequentialReloadSystem)Arm<WeaponRayShootingSystem>(rig, 6, g => g.bulletItem = new(),
            s => ((WeaponSequentialReloadSystem)s).breakLoopReloadInputs = ["Player/Attack"], sequential: true).GetComponent<WeaponReloadSystem>()!;
        // An earlier pull must not be remembered as a break request, or the full reload below
        // would stop short.
        rig.Hold(KeyCode.F, 0.4f); // the trigger was pulled before
        store.SetAmmoCount(2);
        rig.Hold(KeyCode.R, 0.1f);
        rig.Game.Advance(6);
        // After about 6.1 s the magazine is full but the reload isn't over; a closing phase
        // follows and is done by 7.2 s.
        Assert.Equal((6, true), (store.GetAmmoCount(), store.IsReloading()));
        rig.Game.Advance(1.1f);
        Assert.False(store.IsReloading());
        store.SetAmmoCount(0);
        rig.Hold(KeyCode.R, 0.1f);
        rig.Game.Advance(2.5f);
        // Pulled in mid-loop, the trigger breaks the reload off, which leaves two shells instead
        // of six.
        rig.Hold(KeyCode.F, 0.1f);
        rig.Game.Advance(3);
        Assert.Equal((2, false), (store.GetAmmoCount(), store.IsReloading()));
    }

    [Fact]
    public void Auto_reload_needs_reserve_ammo()
    {
        using var rig = new PlayerRig();
        WeaponReloadSystem store = Arm<WeaponRayShootingSystem>(rig, 6, g => g.bulletItem = new(),
            s => (s.autoReloading, s.ammoCount, s.clipCount) = (true, 0, 0)).GetComponent<WeaponReloadSystem>()!;
        int reloads = 0;
        store.OnStartReloadCallback += () => reloads++;
        // With the magazine and the reserve both empty, no reload may start, however long the
        // wait.
        rig.Game.Advance(6);
        Assert.Equal(0, reloads);
        store.SetClipCount(4);
        rig.Game.Advance(5);
        // The four spare rounds go in with one reload. The magazine is then short of six, but the
        // reserve is used up and no further reload begins.
        Assert.Equal((1, 4), (reloads, store.GetAmmoCount()));
        // With 4 of 6 loaded and no reserve, these calls must be refused: 3 more would make 7,
        // negative amounts aren't accepted and there is no spare round to remove. The chain
        // reaches the last call only if the earlier ones return false.
        Assert.False(store.AddAmmo(3) || store.AddAmmo(-1) || store.RemoveClip(1) || store.RemoveAmmo(-2));
        (store.ammoCount, store.unlimitedClip) = (0, true);
        // An unlimited reserve counts as available even at zero, so the empty magazine fills to
        // its full 6 by itself.
        rig.Game.Advance(5);
        Assert.Equal(6, store.GetAmmoCount());
    }
}
