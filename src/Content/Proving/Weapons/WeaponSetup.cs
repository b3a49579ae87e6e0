/*
 * Turns a gun's calculated stats into the settings of the runtime's weapon systems. One Apply
 * overload fills the shooting system: bullet, rate, fire modes, recoil, sound and muzzle flash.
 * The other fills the reload system with ammunition counts and clip times, and Refill later tops
 * up from those counts. Only the shooting overload recalculates the stats; the reload overload
 * reads liveStats as it finds them, so they must be up to date by then.
 */
using System.Numerics;
using Tolerance.Engine;
using Tolerance.Game;
using Tolerance.Game.Guns;
using VantorFPSRuntime;
using VantorFPSRuntime.CoreModules;
using VantorFPSRuntime.CoreModules.PhysicsEngine;
using VantorFPSRuntime.SystemModules.ControllerSystems;
using VantorFPSRuntime.WeaponModules;

namespace Tolerance.Content.Proving;

/// <summary>Copies a gun build's stats into its shooting and reload systems.</summary>
internal static class WeaponSetup
{
    private const int SpareMagazines = 3, MaxMagazines = 8;
    /// <summary>For weapons that load a single round.</summary>
    private const int MinSpareRounds = 12, MinMaxRounds = 30;
    private const float DefaultReloadSeconds = 1.5f;
    /// <summary>Recoil multiplier for automatic guns, so that a long burst stays controllable.</summary>
    private const float AutoRecoilScale = 0.42f;

    public static void Apply(GunObject gun, WeaponShootingSystem fire)
    {
        // Comes first, because damage, fire rate and the projectile's speed below are read from
        // the recalculated stats.
        gun.ReCalculateGunStats();
        (BulletItem slug, int bulletLayer) = (gun.bullet!.GetBulletItem()!, gun.bullet.sceneObject.layer);
        GunObject.FiringModeData? shotgun = gun.firingModes.Find(static mode => mode.gunCategory == GUN_CATEGORY.SHOTGUN);
        // A single shotgun mode among the firing modes is enough to make the gun fire pellets in
        // all of them.
        BulletItem round = shotgun is null ? slug : Pellets(slug, shotgun);
        if (fire is WeaponPhysicsShootingSystem thrower) SetUpProjectile(gun, thrower, round);
        if (fire is WeaponRayShootingSystem caster)
        {
            // The damage is written to this item next, so a gun without pellets gets a copy;
            // otherwise the write would change the item that the gun's bullet holds. Pellets has
            // already made a new one for a shotgun.
            caster.bulletItem = shotgun is not null ? round
                : new() { itemName = slug.itemName, impactImpulse = slug.impactImpulse, decalMapping = slug.decalMapping };
            caster.bulletItem.damage = gun.liveStats.damage;
            // Rays are masked by the bullet's own layer, so that hitscan shots follow the same
            // collision matrix as physical ones.
            caster.cullingLayer = PhysicsCollisionMatrix.LoadMaskForLayer(bulletLayer);
        }
        fire.firePoint = gun.firingPoint;

        float rate = MathF.Max(gun.liveStats.fireRate, 1);
        // A gunshot clip of 0.8 seconds caps the rate at 60 / 0.8 = 75 rounds per minute, even if
        // the stats say 300.
        if (gun.gunshotClip is { } worked) rate = MathF.Min(rate, 60 / worked.length); // limited by the bolt, pump or lever cycle
        fire.singleRPM = fire.freeRPM = fire.queueRPM = rate;
        // Mute is the starting value that the modes are added to as flags. If it is still there
        // after the loop, the gun lists no modes and falls back to Single.
        fire.fireMode = FireMode.Mute;
        foreach (GunObject.FiringModeData mode in gun.firingModes)
        {
            fire.fireMode |= Of(mode.firingMode);
            if (mode.firingMode == FIRING_MODE.BURST) fire.queueCount = mode.burstCount;
        }
        if (fire.fireMode == FireMode.Mute) fire.fireMode = FireMode.Single;
        // The first listed mode is the one selected at the start, passed on by its enum name.
        fire.startFireMode = (gun.firingModes.Count > 0 ? Of(gun.firingModes[0].firingMode) : FireMode.Single).ToString();
        fire.recoilMapping = BuildRecoilMapping(gun);
        // A muzzle part's own sound wins over the gun's. If neither exists, the clips stay as they
        // were.
        if ((gun.GetCurrentActiveGunPartData(PART_CATEGORY.MUZZLE)?.customFiringSFX ?? AudioManager.instance.GetGunFireAudio(gun.itemID)) is { } shot)
            fire.fireSounds.clips = [shot];
        if (gun.muzzleParticle is { } flash) fire.particleEffects = [.. SceneObject.Instantiate(flash, gun.firingPoint).particles];
    }

    /// <summary>
    /// Gives the gun a bullet template of its own, carrying this build's damage, speed and
    /// lifetime. The speed multiplier is 1 because the speed is already on the bullet.
    /// </summary>
    private static void SetUpProjectile(GunObject gun, WeaponPhysicsShootingSystem fire, BulletItem round)
    {
        // A separate inactive template: pooled copies of the shared one may still have another build's speed. It is not parented to the gun, whose layer it
        // would inherit.
        var chamber = new SceneObject("Chamber");
        chamber.SetActive(false);
        PhysicsBullet bullet = SceneObject.Instantiate(gun.bullet!, chamber.transform);
        // An ID of its own keeps this build's pooled bullets apart from those of other templates.
        bullet.SetPoolObjectID(VantorExtension.GenerateID(7));
        bullet.SetBulletItem(round);
        (bullet.bulletDamage, bullet.bulletSpeed, bullet.bulletAliveDuration) =
            (gun.liveStats.damage, gun.CalculateRangeStatForGameplay(), gun.bulletAliveDuration);
        (fire.bullet, fire.bulletSpeedMultiplier) = (bullet, 1);
    }

    public static FireMode Of(FIRING_MODE mode) => mode switch { FIRING_MODE.AUTO => FireMode.Free, FIRING_MODE.BURST => FireMode.Queue, _ => FireMode.Single };

    /// <summary>
    /// Builds a new item from the slug's values, so the slug itself stays unchanged.
    /// </summary>
    private static ShotgunBulletItem Pellets(BulletItem slug, GunObject.FiringModeData mode)
    {
        var shot = new ShotgunBulletItem { itemName = slug.itemName, damage = slug.damage,
            impactImpulse = slug.impactImpulse, decalMapping = slug.decalMapping };
        shot.SetBallNumber(mode.pelletCount);
        // Takes the larger side of the range and makes it symmetric: a range of -3 to 5 gives 5 *
        // 0.2 = 1, so pellets vary from -1 to 1.
        float variance = MathF.Max(MathF.Abs(mode.pelletSpreadRange.X), MathF.Abs(mode.pelletSpreadRange.Y)) * 0.2f; // they fill the crosshair's ring
        shot.SetBallVariance(new(-variance, variance));
        return shot;
    }

    public static void Apply(GunObject gun, WeaponReloadSystem load)
    {
        // At least 1, so that a gun without a magazine size can still be loaded. A magazine of 30
        // gives 90 spare rounds and a maximum of 240; a magazine of 1 gets the minimums, 12 and
        // 30.
        int magazine = Math.Max(gun.liveStats.magazine, 1);
        (load.maxAmmoCount, load.ammoCount, load.clipCount, load.maxClipCount) =
            (magazine, magazine, SpareRounds(magazine), Math.Max(magazine * MaxMagazines, MinMaxRounds));
        float filled = gun.reloadClip?.length ?? DefaultReloadSeconds;
        // Length of the reload clip's variant with this suffix, or the plain reload time if the
        // gun has no reload clip or the variant has no positive length.
        float Of(string more) => gun.reloadClip is { } clip && gun.gunAnim.GetClipLength(clip.name + more) is > 0 and var length ? length : filled;
        if (load is WeaponStandardReloadSystem atOnce) (atOnce.reloadClipTime, atOnce.reloadTime) = (filled, Of("_Empty"));
        // The plain clip's time serves as the start, "_Load" as the repeated step and "_Close" as
        // the end. The attack input breaks off the loop.
        if (load is WeaponSequentialReloadSystem byHand)
            (byHand.startTime, byHand.loopTime, byHand.endTime, byHand.breakLoopReloadInputs) = (filled, Of("_Load"), Of("_Close"), ["Player/Attack"]);
    }

    /// <summary>Loads a gun and gives it at least the spare rounds it came with.</summary>
    public static void Refill(WeaponReloadSystem load) =>
        (load.ammoCount, load.clipCount) = (load.maxAmmoCount, Math.Max(load.clipCount, SpareRounds(load.maxAmmoCount)));
    /// <summary>
    /// Also used by Refill, so the starting supply and the refill level can't drift apart.
    /// </summary>
    private static int SpareRounds(int magazine) => Math.Max(magazine * SpareMagazines, MinSpareRounds);

    /// <summary>Recoil and spread per movement state: moving widens the spread; crouching and aiming reduce both.</summary>
    private static RecoilMapping BuildRecoilMapping(GunObject gun)
    {
        var mapping = new RecoilMapping();
        // Without kicks or an FPS pattern to scale, the mapping stays empty.
        if (gun.kicks is not { } kicks || gun.recoilMapping?.GetValue(ControllerState.FPS) is not { } known) return mapping;
        // One automatic mode lowers the recoil of the whole gun, its single shots included, since
        // the patterns aren't kept per fire mode.
        float held = gun.firingModes.Exists(static mode => mode.firingMode == FIRING_MODE.AUTO) ? AutoRecoilScale : 1;
        foreach ((ControllerState state, float movementSpread) in new[]
            {
                (ControllerState.Idle, 1f), (ControllerState.Walking, 1.5f), (ControllerState.Running, 2.2f), (ControllerState.Sprinting, 3f),
                (ControllerState.InAir, 3f)
            })
            foreach ((ControllerState stance, float stanceSpread, float stanceRecoil) in new[]
                {
                    (default, 1f, 1f), (ControllerState.Crouched, 0.7f, 0.8f), (ControllerState.Zooming, 0.1f, 0.75f),
                    (ControllerState.Crouched | ControllerState.Zooming, 0.05f, 0.6f)
                })
            {
                // An aimed gun that is held still shoots where its sight points, as on the ranges.
                bool isExact = state == ControllerState.Idle && stance.HasFlag(ControllerState.Zooming);
                // With a HipSpread of 2, walking while crouched gives 2 * 1.5 * 0.7 = 2.1, and
                // walking while aiming 2 * 1.5 * 0.1 = 0.3. Standing still and aiming gives 0,
                // crouched or not.
                float spread = isExact ? 0 : kicks.HipSpread * movementSpread * stanceSpread;
                // One pattern for each pair of movement and stance, 20 in all. The kicks ignore
                // the movement: an automatic gun that is aimed keeps 0.42 * 0.75 = 0.315 of each.
                mapping.Add(state | stance, new RecoilPattern
                {
                    recoil = [.. known.recoil.Select(kick => kick * held * stanceRecoil)],
                    recoilDuration = gun.CalculateRecoilStatForGameplay(),
                    shakeSettings = known.shakeSettings, spread = [new(new(-spread, spread), new(-spread, spread))],
                });
            }
        return mapping;
    }
}
