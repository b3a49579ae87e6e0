using System.Collections;
using System.Numerics;
using Tolerance.Game.Guns;
using VantorFPSRuntime.CoreModules;
using VantorFPSRuntime.WeaponModules;

namespace Tolerance.Game;

// Aiming and spawning bullets, pellets, grenades and casings.
public partial class ShootingSystem
{
    private const float MaxAimDistance = 10000;
    /// <summary>The aim ray ignores projectiles, casings and the player's own body.</summary>
    private static readonly int AimMask = LNC.IgnorePlayer & ~(1 << GameLayers.PhysicsShell);

    /// <summary>From the muzzle to where the last shot was aimed.</summary>
    public Vector3 shootDirection { get; private set; }
    /// <summary>The distance to the last aim point, used for damage falloff.</summary>
    public float predictedHitDistance { get; private set; }

    public void SetShootDirection(Vector3 _dir) => shootDirection = _dir;

    private static bool CastAimRay(Vector3 from, Vector3 direction, out RaycastHit hit) =>
        Physics.Raycast(from, direction, MaxAimDistance, out hit, AimMask, TriggerQuery.Ignore);

    /// <summary>The line of sight: through the middle of the view, or along the barrel.</summary>
    private (Vector3 From, Vector3 Direction) AimRay() => viewportCam.IsAlive()
        ? (viewportCam.transform.position, viewportCam.transform.forward) : (firePoint.position, firePoint.forward);

    /// <summary>Aims from the muzzle at what is in the line of sight.</summary>
    /// <returns>The distance along that line, or null if it is free.</returns>
    private float? Aim(float spread)
    {
        (Vector3 eye, Vector3 direction) = AimRay();
        bool blocked = CastAimRay(eye, direction, out RaycastHit hit);
        SetShootDirection(blocked ? hit.point + Rng.InsideUnitSphere * spread - firePoint.position : direction);
        return blocked ? hit.distance : null;
    }

    private void LaunchBullet()
    {
        predictedHitDistance = Aim(viewportCam.IsAlive() ? spreadVector.X : 0) ?? predictedHitDistance;
        if (Launch(shootDirection) is not { } bullet) return;
        equippedGun!.ApplyBulletCamo(bullet);
        OnFireBulletCallback?.Invoke(bullet);
    }

    private PhysicsBullet? Launch(Vector3 direction)
    {
        GunObject gun = equippedGun!;
        Vector3 along = Vector3.Normalize(direction);
        Quaternion rotation = Angles.Look(along, Vector3.UnitY);
        if (poolManager?.CreateOrPop<PhysicsBullet>(gun.bullet, firePoint.position, rotation, poolManager.transform) is not { } bullet) return null;
        (bullet.bulletDamage, bullet.bulletSpeed) = (gun.liveStats.damage, gun.CalculateRangeStatForGameplay());
        (bullet.predictedDistance, bullet.bulletAliveDuration) = (predictedHitDistance, gun.bulletAliveDuration);
        bullet.opensBurst = continuousShotCount <= 1;
        bullet.ApplySpeed(along);
        return bullet;
    }

    /// <summary>The first pellet flies straight; the others get a Gaussian spread.</summary>
    private void LaunchPellets()
    {
        (Vector3 eye, Vector3 direction) = AimRay();
        bool isViewport = viewportCam.IsAlive(), seen = CastAimRay(eye, direction, out RaycastHit hit);
        if (seen) predictedHitDistance = hit.distance;
        // Through a camera the pattern has the same size at any distance; along the barrel it is a cone.
        SetShootDirection(seen && isViewport ? hit.point - firePoint.position : direction);
        for (int i = 0; i < pelletCount; i++)
        {
            Log.Info($"calculation for pelletCount {i}");
            if (Launch(shootDirection + GetRandomPelletDirection(direction, i == 0, isViewport)) is { } pellet) OnFireBulletCallback?.Invoke(pellet);
        }
    }

    private Vector3 GetRandomPelletDirection(Vector3 forwardDirection, bool isFirstPellet, bool isViewport)
    {
        if (isFirstPellet) return forwardDirection;
        Transform axes = isViewport ? viewportCam!.transform : firePoint;
        return Vector3.Normalize(forwardDirection + axes.right * GaussianRandom(0, pelletSpreadRange.X) + axes.up * GaussianRandom(0, pelletSpreadRange.Y));
    }

    private static float GaussianRandom(float mean, float stdDev) =>
        MathF.Sqrt(-2 * MathF.Log(1 - Rng.Value)) * MathF.Sin(MathF.Tau * Rng.Value) * stdDev + mean;

    /// <summary>Ejects a spent casing from each port.</summary>
    public void ThrowShell() { if (equippedGun.IsAlive()) equippedGun.ThrowCases(); }

    /// <summary>Ejects a live round when the action is cycled by hand.</summary>
    public void ThrowUnusedShell()
    {
        if (!equippedGun.IsAlive()) return;
        equippedGun.ToggleBulletAnimObj(false);
        equippedGun.ThrowCartridge();
    }

    /// <summary>Fires the underbarrel launcher, which reloads after each shot.</summary>
    public virtual void OnSecondaryFire()
    {
        if (secondaryFireCorou is { IsDone: false } || isReloading || !equippedGun.IsAlive()) return;
        fireModeCorou ??= StartRoutine(ShootingProcessEnum()); // lets the view recover from the kick
        secondaryFireCorou = StartRoutine(SecondaryFireModeCorou());
    }

    private IEnumerator SecondaryFireModeCorou()
    {
        GunObject gun = equippedGun!;
        if (!lastShootingState)
        {
            BeginBurst();
            spreadIndex = -1;
        }
        DoRecoil();
        Aim(0);
        Vector3 direction = Vector3.Normalize(shootDirection);
        Quaternion rotation = Angles.Look(direction, Vector3.UnitY);
        if (poolManager?.CreateOrPop<PhysicsProjectile>(projectile, firePoint.position, rotation, poolManager.transform) is { } grenade)
        {
            grenade.ApplySpeed(direction);
            OnFireProjectileCallback?.Invoke(grenade);
        }
        OnProjectileShotCallback?.Invoke();
        AudioManager.current?.PlayGrenadeFireSFX();
        PlayParticleEffects();
        firePoint.localRotation = firePointRest;
        isShooting = true;
        if (gun.secondaryReloadClip is not { } load) yield break;
        isReloading = true;
        gun.ShowLauncherReload(load);
        yield return new WaitSeconds(load.length);
        isReloading = false;
    }
}
