using System.Collections;
using Tolerance.Engine;
using Tolerance.Game;
using Tolerance.Game.Guns;

namespace Tolerance.Showroom;

/// <summary>Fires a displayed gun for show: muzzle flash and casings, but no bullets.</summary>
public sealed class BenchHands : Component
{
    private const float PullSeconds = 0.12f;

    private GunObject gun = null!;
    private ParticleGroupObject? flash, flashTemplate;

    protected override void Awake() => gun = GetComponent<GunObject>()!;

    public void Fire()
    {
        AudioManager.current?.PlayGunFire(gun.itemID);
        ShowFlash();
        StartRoutine(PullTrigger());
        gun.ThrowShotCases();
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

    /// <summary>Plays a reload. A tube takes one cartridge.</summary>
    public void Reload(bool empty)
    {
        gun.ShowReload(empty);
        gun.gunAnim.SetTrigger("Reload");
        gun.gunAnim.SetTrigger("FinishReload");
    }
}
