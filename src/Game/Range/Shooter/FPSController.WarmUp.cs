using System.Collections;
using System.Numerics;
using VantorFPSRuntime.WeaponModules;

namespace Tolerance.Game;

// After each equip, bullets and accessories are used once, so that the first shot on the range costs no more than the others. None of it makes a sound.
public sealed partial class FPSController
{
    private const int WarmUpBullets = 10;
    private const float WarmUpBulletSeconds = 0.1f;

    [NotCloned] private Routine? preGunJobCorou;

    private void DoPreGunJob()
    {
        preGunJobCorou?.Stop();
        if (!isActiveAndEnabled) return;
        CheckForPoolManager();
        preGunJobCorou = StartRoutine(PreGunJobCorou());
    }

    private IEnumerator PreGunJobCorou()
    {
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
    }

    protected override void OnDisable()
    {
        base.OnDisable();
        preGunJobCorou?.Stop();
    }
}
