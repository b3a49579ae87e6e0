/*
 * Turns the recoil pattern into camera movement and shot spread. ExecuteRecoil runs before the
 * shot, sets the spread and starts a kick that CalculateRecoil plays out frame by frame;
 * ResetRecoilChanges removes the spread after the shot. OnAfterShooting reuses the same timer to
 * play the recovery.
 */
using VantorFPSRuntime.SystemModules;
using VantorFPSRuntime.SystemModules.ControllerModules;

namespace VantorFPSRuntime.WeaponModules;

// Recoil is applied to the camera over several frames. After the last shot, part of what was applied without look input is recovered.
public abstract partial class WeaponShootingSystem
{
    /// <summary>
    /// Divides the recorded kick, so a kick of 3 is recovered by 2.
    /// </summary>
    private const float ELAPSED_RECOIL_RATIO = 1.5f;

    [NotCloned] private Vector2 recoilVector, elapsedRecoilVector;
    [NotCloned] private float recoilTime, recoilDuration;
    [NotCloned] private bool recoilReturn;
    [NotCloned] private int recoilIndex, spreadIndex;
    [NotCloned] private Quaternion spread = Quaternion.Identity;

    protected virtual void OnBeforeShooting() => (recoilIndex, spreadIndex, elapsedRecoilVector, recoilReturn) = (0, 0, default, false);
    /// <summary>
    /// The recovery takes as long as the last kick did.
    /// </summary>
    protected virtual void OnAfterShooting() => (recoilReturn, recoilTime, recoilVector) = (true, recoilDuration, default);

    protected virtual void ExecuteRecoil(RecoilPattern pattern)
    {
        RecoilPattern.BulletSpread bulletSpread = pattern.FetchSpread(ref spreadIndex);
        GenerateSpread(bulletSpread.xAxis, bulletSpread.yAxis);
        recoilVector = pattern.FetchRecoil(ref recoilIndex);
        (recoilTime, recoilDuration, recoilReturn) = (pattern.recoilDuration, pattern.recoilDuration, false);
        CameraShaker.Shake(new BounceShake(pattern.shakeSettings));
    }

    protected virtual void GenerateSpread(Vector2 xAxis, Vector2 yAxis)
    {
        spread = Angles.ToRotation(Rng.Range(xAxis.X, xAxis.Y), Rng.Range(yAxis.X, yAxis.Y), 0);
        firePoint.localRotation *= spread;
    }
    protected virtual void ResetRecoilChanges()
    {
        // The conjugate of a unit rotation is its inverse, so the muzzle is back in its pose
        // before the next spread and errors don't pile up.
        firePoint.localRotation *= Quaternion.Conjugate(spread);
        spread = Quaternion.Identity;
    }

    /// <summary>Applies this shot's spread to an aim direction.</summary>
    protected Vector3 ApplySpread(Vector3 direction) => Vector3.Transform(Vector3.UnitZ, Angles.Look(direction, Vector3.UnitY) * spread) * direction.Length();

    protected virtual void CalculateRecoil()
    {
        if (recoilTime <= 0) return;
        // Capped so that the fractions add up to 1: a duration of 0.1 with frames of 0.04 gives
        // 0.4, 0.4 and 0.2.
        float fraction = MathF.Min(Time.deltaTime, recoilTime) / recoilDuration;
        Vector2 step = (recoilReturn ? -elapsedRecoilVector : recoilVector) * fraction;
        // While the player moves the view, the kick isn't recorded, so recovery won't pull against
        // their aim.
        if (!recoilReturn && controller.View.GetControlInput().LengthSquared() < 1e-10f) elapsedRecoilVector += step / ELAPSED_RECOIL_RATIO;
        controller.View.AddRotation(step);
        recoilTime -= Time.deltaTime;
    }
}
