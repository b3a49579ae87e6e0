using System.Collections;
using Tolerance.Engine;
using Tolerance.Game;
using Tolerance.Game.Guns;

namespace Tolerance.Showroom;

/// <summary>Fires a displayed gun for show: muzzle flash and casings, but no bullets.</summary>
public sealed class BenchHands : Component, IGunHolder
{
    private const int RoundsPerReload = 3;
    private const float PullSeconds = 0.12f;

    private GunObject gun = null!;
    private ParticleGroupObject? flash, flashTemplate;
    private int loaded;

    protected override void Awake()
    {
        gun = GetComponent<GunObject>()!;
        gun.simulator.holder = this;
    }

    public void Fire()
    {
        if (AudioManager.Exists) AudioManager.instance.PlayGunFire(gun.itemID);
        ShowFlash();
        StartRoutine(PullTrigger());
        // Bolt, pump and lever actions eject when they are cycled.
        if (gun.gunshotClip is null) StartRoutine(ThrowCaseLater());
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
        ThrowShell();
    }

    public void ThrowShell() => gun.ThrowCases();
    public bool LoadRound() => ++loaded < RoundsPerReload;
    public void FinishReload() => loaded = 0;
}
