using System.Numerics;
using VantorFPSRuntime;
using VantorFPSRuntime.SystemModules;
using VantorFPSRuntime.SystemModules.ControllerModules;
using VantorFPSRuntime.SystemModules.ControllerSystems;
using ControllerState = VantorFPSRuntime.SystemModules.ControllerSystems.ControllerState;

namespace Tolerance.Game;

// Each shot kicks the view and strays; after the last one of a string the view comes back.
public partial class ShootingSystem
{
    private const float LookFollowsPerSecond = 20;

    /// <summary>Strength of the kick in percent, where the gun's own rating has no say.</summary>
    public float inputRecoil = 100;
    /// <summary>Puts the look back to straight ahead after each string.</summary>
    public bool aimRecovery;
    /// <summary>What the kick lifts.</summary>
    public Transform? recoilHinge;
    public CameraShaker? recoilShaker;
    public Vector2 verticalRotationLimits = new(-90, 90);

    /// <summary>The kick of the present shot, and what the string has added up to.</summary>
    protected Vector2 recoilVector, elapsedRecoilVector;
    /// <summary>Seconds left of a kick or of the way back, and how long each of them takes.</summary>
    protected float recoilTime, recoilDuration;
    protected int recoilIndex, spreadIndex;
    protected Vector3 spreadVector;
    /// <summary>Degrees that the kick turns the view by in the next frame.</summary>
    protected Vector2 customRotation;
    /// <summary>Degrees up from straight ahead.</summary>
    protected Vector2 desiredVector;
    private bool recoilReturn;
    private float xSmoothAngle, ySmoothAngle;
    private Quaternion firePointRest = Quaternion.Identity;

    private void BeginString()
    {
        (spreadVector, recoilIndex, recoilReturn, elapsedRecoilVector, lastShootingState) = (default, 0, false, default, true);
        if (currentFiringMode != FIRING_MODE.SEMI) spreadIndex = -1;
    }

    private void BeginReturn() => (recoilReturn, recoilTime, recoilVector, lastShootingState) = (true, recoilDuration, default, false);

    private void EndString()
    {
        (recoilReturn, recoilTime, recoilVector, elapsedRecoilVector, customRotation, lastShootingState, isShooting) =
            (false, 0, default, default, default, false, false);
        firePointRest = firePoint.localRotation;
    }

    protected virtual void DoRecoil()
    {
        if (equippedGun?.recoilMapping?.GetValue(ControllerState.Simulator) is not { } pattern) return;
        Stray(pattern, inputRecoil / 100);
        Vector2 kick = pattern.FetchRecoil(ref recoilIndex);
        Kick(pattern, kick, pattern.recoilDuration, pattern.recoilDuration);
    }

    /// <summary>Turns the muzzle aside for this one shot.</summary>
    protected void Stray(RecoilPattern pattern, float strength)
    {
        RecoilPattern.BulletSpread spread = pattern.FetchSpread(ref spreadIndex);
        spreadVector = new Vector3(Chance.Range(spread.xAxis.X, spread.xAxis.Y), Chance.Range(spread.yAxis.X, spread.yAxis.Y), 0) * strength;
        firePoint.localRotation = Quaternion.Normalize(firePointRest * Angles.ToRotation(spreadVector));
    }

    protected void Kick(RecoilPattern pattern, Vector2 kick, float seconds, float time)
    {
        (recoilVector, recoilDuration, recoilTime) = (kick, seconds, time);
        if (recoilShaker.IsAlive()) recoilShaker.RegisterShake(new BounceShake(pattern.shakeSettings));
    }

    /// <summary>The percentage by which a string's sum stays behind its kicks, so that the way back doesn't lead below the aim.</summary>
    protected virtual float AccumulatedRecoil => inputRecoil;

    protected virtual void CalculateRecoil()
    {
        if (recoilTime > 0)
        {
            float share = Time.deltaTime / recoilDuration;
            Vector2 step = recoilReturn ? -elapsedRecoilVector * share : recoilVector * share;
            if (!recoilReturn) elapsedRecoilVector += step / (1 + AccumulatedRecoil / 100);
            customRotation += step;
            recoilTime -= Time.deltaTime;
            return;
        }
        if (!recoilReturn) return;
        customRotation = elapsedRecoilVector = default;
        if (aimRecovery) desiredVector = default;
    }

    // Without a player who looks around, only the kick moves the view.
    protected override void Update()
    {
        Follow(new(customRotation.X, customRotation.Y));
        if (recoilHinge is not null) recoilHinge.localRotation = Angles.ToRotation(0, 0, ySmoothAngle);
        CalculateRecoil();
    }

    /// <summary>Turns the view by degrees to the right and up; it follows softly.</summary>
    protected void Follow(Vector2 degrees)
    {
        float share = Math.Clamp(Time.deltaTime * LookFollowsPerSecond, 0, 1);
        desiredVector.X = degrees.X;
        xSmoothAngle += (degrees.X - xSmoothAngle) * share;
        transform.Rotate(new(0, xSmoothAngle, 0));
        desiredVector.Y = Math.Clamp(desiredVector.Y + degrees.Y, verticalRotationLimits.X, verticalRotationLimits.Y);
        customRotation = default;
        ySmoothAngle += (desiredVector.Y - ySmoothAngle) * share;
    }

    /// <summary>Turns it at once.</summary>
    protected void Turn(Vector2 degrees)
    {
        transform.Rotate(new(0, degrees.X, 0));
        float before = desiredVector.Y;
        desiredVector.Y = Math.Clamp(before + degrees.Y, verticalRotationLimits.X, verticalRotationLimits.Y);
        ySmoothAngle += desiredVector.Y - before;
    }

    /// <summary>Degrees up that the view has reached.</summary>
    protected float pitch => ySmoothAngle;
    protected void LookStraight() => desiredVector.Y = ySmoothAngle = xSmoothAngle = 0;
}
