using System.Collections;
using System.Numerics;
using Tolerance.Engine.Audio;
using VantorFPSRuntime.WeaponModules;

namespace Tolerance.Game;

// After each equip, bullets and accessories are used once, unheard, so that the first shot on the range costs no more than the others.
public sealed partial class FPSController
{
    private const int WarmUpBullets = 10;
    private const float WarmUpBulletSeconds = 0.1f, MutedSeconds = 1;

    [NotCloned] private Routine? preGunJobCorou;

    private void DoPreGunJob()
    {
        EndPreGunJob();
        if (!isActiveAndEnabled) return;
        CheckForPoolManager();
        preGunJobCorou = StartRoutine(PreGunJobCorou());
    }

    private IEnumerator PreGunJobCorou()
    {
        AudioListener.effectsMuted = true;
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

    /// <summary>Sound effects are heard again as the player has set them, however the warm-up ends.</summary>
    private void EndPreGunJob()
    {
        if (preGunJobCorou is null) return;
        preGunJobCorou.Stop();
        preGunJobCorou = null;
        AudioListener.effectsMuted = AudioManager.instance.SfxMute;
    }

    protected override void OnDisable()
    {
        base.OnDisable();
        EndPreGunJob();
    }
}
