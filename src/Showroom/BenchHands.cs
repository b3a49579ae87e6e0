using System.Collections;
using System.Numerics;
using Tolerance.Content.Guns;
using Tolerance.Engine;
using Tolerance.Engine.Audio;
using Tolerance.Game;
using Tolerance.Game.Guns;
using VantorFPSRuntime.SystemModules;
using VantorFPSRuntime.WeaponModules;
using PoolSingleton = VantorFPSRuntime.CoreModules.Pattern.Singleton<VantorFPSRuntime.SystemModules.PoolManager>;

namespace Tolerance.Showroom;

/// <summary>Fires the gun on the bench, and does what the clips of guns that are loaded by hand leave to the shooter.</summary>
public sealed class BenchHands : Component
{
    private const int RoundsPerReload = 3;
    private const float TurnSeconds = 0.05f, PullSeconds = 0.12f;

    private GunObject gun = null!;
    private ParticleGroupObject? flash, flashTemplate;
    private int loaded;
    private float chamber;

    protected override void Awake() => gun = GetComponent<GunObject>()!;

    public void Fire()
    {
        if (AudioManager.Exists) AudioManager.instance.PlayGunFire(gun.itemID);
        ShowFlash();
        StartRoutine(PullTrigger());
        // Pumps and levers throw the case out when they come back.
        if (gun.itemID is not (GunID.MB590 or GunID.MARLIN)) StartRoutine(ThrowCaseLater());
    }

    private void ShowFlash()
    {
        if (flashTemplate != gun.muzzleParticle || !flash.IsAlive())
        {
            SceneObject.Destroy(flash.IsAlive() ? flash.sceneObject : null);
            flashTemplate = gun.muzzleParticle;
            flash = flashTemplate is null ? null : SceneObject.Instantiate(flashTemplate, transform);
            flash?.sceneObject.SetLayerRecursively(sceneObject.layer);
        }
        flash?.transform.SetPositionAndRotation(gun.firingPoint.position, gun.firingPoint.rotation);
        flash?.Play();
    }

    private IEnumerator PullTrigger()
    {
        gun.ControlGunAnimLayer(1, 1, 0);
        yield return new WaitSeconds(PullSeconds);
        gun.ControlGunAnimLayer(1, 0, 0);
    }

    private IEnumerator ThrowCaseLater()
    {
        yield return new WaitSeconds(gun.shellEjectDelay);
        OnPumpBack();
    }

    // Called by the clips.
    private void OnPumpBack()
    {
        foreach (ShellEjectData eject in gun.shellUsed)
        {
            Vector3 from = eject.ejectPoint.position, way = Vector3.Normalize(transform.TransformPoint(eject.ejectDir) - from);
            if (PoolSingleton.GetRuntimeInstance()?.CreateOrPop<BulletShell>(eject.shell, from, transform.rotation) is not { } shell) continue;
            shell.sceneObject.SetLayerRecursively(sceneObject.layer);
            shell.Throw(way, Chance.Range(eject.ejectForce.X, eject.ejectForce.Y));
        }
    }

    private void EmptyShotgunReload() => loaded = 1;
    private void EmptyShotgunReloadComplete() => gun.gunAnim.SetTrigger("Reload");
    private void OnShotgunReload() => gun.gunAnim.SetTrigger(++loaded < RoundsPerReload ? "Reload" : "FinishReload");
    private void FinishReload() => loaded = 0;

    private BulletChainController? Chambers => gun.GetCurrentActiveGunPartData(PART_CATEGORY.CYLINDER)?.bulletChainController;
    private void BulletHide() { if (Chambers is { bullets.Count: > 0 } chambers) chambers.VisuallyExpendBullet((int)chamber % chambers.bullets.Count); }
    private void BulletShow() => Chambers?.ToggleAllBullet(true);
    private void PlayRevolverOpenSFX() => Play(sounds => sounds.revolverOpenSFX);
    private void PlayRevolverCloseSFX() => Play(sounds => sounds.revolverCloseSFX);
    private void PlayRevolverShellSFX()
    {
        Play(sounds => sounds.revolverShellSFX);
        for (int i = 0; i < Chambers?.bullets.Count; i++) Chambers.VisuallyExpendBullet(i);
    }
    private static void Play(Func<AudioManager, AudioClip?> sound) { if (AudioManager.Exists) AudioManager.instance.PlaySFX(sound(AudioManager.instance)); }

    private void RotateCylinder() => StartRoutine(TurnCylinder());

    private IEnumerator TurnCylinder()
    {
        float from = chamber++;
        for (float elapsed = 0; elapsed < TurnSeconds;)
        {
            elapsed += Time.deltaTime;
            gun.mechanism.Set(Moves.Cylinder, from + MathF.Min(elapsed / TurnSeconds, 1));
            yield return null;
        }
    }
}
