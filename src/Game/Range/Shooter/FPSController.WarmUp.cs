using System.Collections;
using System.Numerics;
using VantorFPSRuntime.WeaponModules;

namespace Tolerance.Game;

// After each equip, bullets and accessories are used once, unheard, so that the first shot on the range costs no more than the others.
public sealed partial class FPSController
{
    private const int WarmUpBullets = 10;
    private const float WarmUpBulletSeconds = 0.1f, MutedSeconds = 1;

    [NotCloned] private Routine? preGunJobCorou;
    private bool wasMuted;

    private void DoPreGunJob()
    {
        EndPreGunJob();
        if (!isActiveAndEnabled) return;
        CheckForPoolManager();
        wasMuted = AudioManager.instance.SfxMute;
        preGunJobCorou = StartRoutine(PreGunJobCorou());
    }

    private IEnumerator PreGunJobCorou()
    {
        AudioManager.instance.SfxMute = true;
        for (int i = 0; i < WarmUpBullets; i++)
        {
            Quaternion back = Angles.Look(-transform.forward, Vector3.UnitY);
            if (poolManager!.CreateOrPop<PhysicsBullet>(equippedGun!.bullet, firePoint.position, back, poolManager.transform) is { } bullet)
            {
                bullet.bulletAliveDuration = WarmUpBulletSeconds;
                bullet.Push();
            }
            yield return null;
        }
        for (int i = 0; i < gunAccessoriesData.Count; i++) ToggleGunAccessory(i, 1, false);
        yield return new WaitEndOfFrame();
        for (int i = 0; i < gunAccessoriesData.Count; i++) ToggleGunAccessory(i, toggleGunAccessoryButtons[i].currentCycleIndex, false);
        yield return new WaitSeconds(MutedSeconds);
        EndPreGunJob();
    }

    /// <summary>Gives the player's own setting back, however the warm-up ends.</summary>
    private void EndPreGunJob()
    {
        if (preGunJobCorou is null) return;
        preGunJobCorou.Stop();
        preGunJobCorou = null;
        AudioManager.instance.SfxMute = wasMuted;
    }

    protected override void OnDisable()
    {
        base.OnDisable();
        EndPreGunJob();
    }
}
