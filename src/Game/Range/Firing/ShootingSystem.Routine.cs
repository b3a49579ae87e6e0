/*
 * Runs the trigger loop as one coroutine that keeps going between presses. Each pass reads the
 * current mode, whose method takes ammo, fires through FireShot and yields the wait until the next
 * shot. FireShot sets isShooting, and a later pass without a shot starts the view's recovery. The
 * mode is read only between these calls, so a burst under way finishes first.
 */
using System.Collections;
using Tolerance.Game.Guns;

namespace Tolerance.Game;

// The firing coroutine for each fire mode.
public partial class ShootingSystem
{
    /// <summary>Whether a shot was fired in this pass of the loop, and whether a burst is in progress.</summary>
    private bool isShooting, lastShootingState;

    /// <summary>Runs from the first trigger press until another gun is equipped.</summary>
    protected IEnumerator ShootingProcessEnum()
    {
        while (true)
        {
            if (!isReloading && equippedGun.IsAlive())
                switch (currentFiringMode)
                {
                    case FIRING_MODE.AUTO when isShootingButtonPressed: yield return FireAuto(); break;
                    case FIRING_MODE.AUTO: ResetContinuousShotProgress(); break;
                    case FIRING_MODE.BURST when isShootingButtonPressed: yield return FireBurst(); break;
                    case FIRING_MODE.SEMI when isShootingButtonPressed: yield return FireOnce(); break;
                }
            if (!isShooting)
            {
                if (lastShootingState) BeginRecovery();
                interval.Restart();
            }
            // Cleared after the check, so a shot from here or from the launcher holds recovery
            // back for one pass.
            isShooting = false;
            yield return null;
        }
    }

    private object? FireAuto()
    {
        if (RemoveAmmo(1))
        {
            FireShot(equippedGun!.category == GUN_CATEGORY.SHOTGUN);
            ThrowShell();
            // fireRate is in seconds: 600 shots a minute give 60 / 600 = 0.1.
            return interval.Wait(fireRate);
        }
        // A held trigger clicks once.
        DryFire();
        isShootingButtonPressed = false;
        return null;
    }

    private IEnumerator FireBurst()
    {
        for (int left = burstCount; left > 0; left--)
        {
            if (RemoveAmmo(1))
            {
                FireShot(withPellets: false);
                ThrowShell();
                yield return interval.Wait(fireRate);
            }
            else { DryFire(); left = 0; }
            // Drops presses made while waiting for the next round, so they don't queue another
            // burst.
            isShootingButtonPressed = false;
        }
        ResetContinuousShotProgress();
        yield return interval.Wait(fireRate);
    }

    private IEnumerator FireOnce()
    {
        GunObject gun = equippedGun!;
        if (RemoveAmmo(1))
        {
            FireShot(gun.category == GUN_CATEGORY.SHOTGUN);
            yield return interval.Wait(shellEjectDelay);
            if (gun.gunshotClip is null) ThrowShell(); // a manual action ejects in its own clip
            if (traits.IsThrown) OnReloadButton();
        }
        else
        {
            DryFire();
            if (traits.CyclesWhenEmpty) RaiseBulletShot();
        }
        isShootingButtonPressed = false;
        ResetContinuousShotProgress();
        // Cuts off what is left of the kick, so the view returns during the wait below and the
        // next shot begins a new burst.
        BeginRecovery();
        yield return interval.Wait(gun.gunshotClip?.length ?? fireRate);
    }

    private void DryFire()
    {
        AudioManager.current?.PlayGunDryFire(equippedGun!.itemID);
        ResetContinuousShotProgress();
    }

    /// <summary>
    /// The order matters. The shot is counted before launch, as a bullet opens a burst when the
    /// count is at most 1. BeginBurst resets the recoil state before DoRecoil uses it. DoRecoil
    /// turns firePoint by the spread, which the launch may read, so firePoint is turned back only
    /// afterwards.
    /// </summary>
    private void FireShot(bool withPellets)
    {
        RegisterContinuousShot();
        if (!lastShootingState) BeginBurst();
        DoRecoil();
        if (withPellets) LaunchPellets(); else LaunchBullet();
        PlayShot();
        RaiseBulletShot();
        PlayParticleEffects();
        firePoint.localRotation = firePointRest;
        isShooting = true;
    }

    private void PlayParticleEffects() => muzzleParticle?.Play();

    private void PlayShot()
    {
        if (customGunFireSound is not null) AudioManager.current?.PlaySFX(customGunFireSound);
        else AudioManager.current?.PlayGunFire(equippedGun!.itemID);
    }
}
