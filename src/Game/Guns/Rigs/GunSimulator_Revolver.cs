using System.Collections;

namespace Tolerance.Game.Guns;

/// <summary>The cylinder turns by one chamber with each pull of the trigger, and shows which chambers are spent.</summary>
public sealed class GunSimulator_Revolver : GunSimulator
{
    public float rotationDuration = 0.05f;
    /// <summary>How many chambers the cylinder has turned on.</summary>
    private int turned;

    private BulletChainController? Chambers => gun.GetCurrentActiveGunPartData(PART_CATEGORY.CYLINDER)?.bulletChainController;

    public void BulletHide() { if (Chambers is { bullets.Count: > 0 } chambers) chambers.VisuallyExpendBullet(turned % chambers.bullets.Count); }
    public void BulletShow() => Chambers?.ToggleAllBullet(true);
    public void RotateCylinder() => StartRoutine(TurnCylinder());

    private IEnumerator TurnCylinder()
    {
        float from = turned++;
        for (float elapsed = 0; elapsed < rotationDuration;)
        {
            elapsed += Time.deltaTime;
            gun.mechanism.Set(Moves.Cylinder, from + MathF.Min(elapsed / rotationDuration, 1));
            yield return null;
        }
    }

    public void PlayRevolverOpenSFX() { if (AudioManager.Exists) AudioManager.instance.PlaySFX(AudioManager.instance.revolverOpenSFX); }
    public void PlayRevolverCloseSFX() { if (AudioManager.Exists) AudioManager.instance.PlaySFX(AudioManager.instance.revolverCloseSFX); }

    /// <summary>The cases fall out, and the chambers are empty.</summary>
    public void PlayRevolverShellSFX()
    {
        if (AudioManager.Exists) AudioManager.instance.PlaySFX(AudioManager.instance.revolverShellSFX);
        Chambers?.HideAll();
    }
}
