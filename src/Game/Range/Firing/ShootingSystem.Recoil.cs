using System.Numerics;
using VantorFPSRuntime;
using VantorFPSRuntime.SystemModules;
using VantorFPSRuntime.SystemModules.ControllerModules;
using ControllerState = VantorFPSRuntime.SystemModules.ControllerSystems.ControllerState;

namespace Tolerance.Game;

// Recoil and spread. After the last shot of a burst, the view recovers.
public partial class ShootingSystem
{
    private const float LookSmoothing = 20;

    /// <summary>Recoil strength in percent, used where the gun's own stat doesn't apply.</summary>
    public float inputRecoil { get; private set; } = 100;
    /// <summary>Recentres the view after each burst.</summary>
    public bool aimRecovery;
    /// <summary>The transform that recoil pitches up.</summary>
    public Transform? recoilHinge;
    public CameraShaker? recoilShaker;
    public Vector2 verticalRotationLimits = new(-90, 90);

    /// <summary>The current shot's recoil, and the total of the burst.</summary>
    protected Vector2 recoilVector, elapsedRecoilVector;
    /// <summary>Seconds left of the kick or the recovery, and the duration of each.</summary>
    protected float recoilTime, recoilDuration;
    protected int recoilIndex, spreadIndex;
    protected Vector3 spreadVector;
    /// <summary>Degrees of recoil to apply in the next frame.</summary>
    protected Vector2 customRotation;
    /// <summary>The look target; Y is the pitch in degrees.</summary>
    protected Vector2 desiredVector;
    private bool recoilReturn;
    private float xSmoothAngle, ySmoothAngle;
    private Quaternion firePointRest = Quaternion.Identity;

    private void BeginBurst()
    {
        (spreadVector, recoilIndex, recoilReturn, elapsedRecoilVector, lastShootingState) = (default, 0, false, default, true);
        if (currentFiringMode != FIRING_MODE.SEMI) spreadIndex = -1;
    }

    private void BeginRecovery() => (recoilReturn, recoilTime, recoilVector, lastShootingState) = (true, recoilDuration, default, false);

    private void ResetRecoil()
    {
        (recoilReturn, recoilTime, recoilVector, elapsedRecoilVector, customRotation, lastShootingState, isShooting) =
            (false, 0, default, default, default, false, false);
        firePointRest = firePoint.localRotation;
    }

    public void SetRecoil(float _recoil) => inputRecoil = _recoil;

    protected virtual void DoRecoil()
    {
        if (equippedGun?.recoilMapping?.GetValue(ControllerState.Simulator) is not { } pattern) return;
        ApplySpread(pattern, inputRecoil / 100);
        Vector2 kick = pattern.FetchRecoil(ref recoilIndex);
        ApplyRecoil(pattern, kick, pattern.recoilDuration, pattern.recoilDuration);
    }

    /// <summary>Rotates the fire point by a random spread for one shot.</summary>
    protected void ApplySpread(RecoilPattern pattern, float strength)
    {
        RecoilPattern.BulletSpread spread = pattern.FetchSpread(ref spreadIndex);
        spreadVector = new Vector3(Rng.Range(spread.xAxis.X, spread.xAxis.Y), Rng.Range(spread.yAxis.X, spread.yAxis.Y), 0) * strength;
        firePoint.localRotation = Quaternion.Normalize(firePointRest * Angles.ToRotation(spreadVector));
    }

    protected void ApplyRecoil(RecoilPattern pattern, Vector2 kick, float seconds, float time)
    {
        (recoilVector, recoilDuration, recoilTime) = (kick, seconds, time);
        if (recoilShaker.IsAlive()) recoilShaker.RegisterShake(new BounceShake(pattern.shakeSettings));
    }

    /// <summary>The percentage by which recovery falls short of the total recoil, so that it never overshoots below the aim.</summary>
    protected virtual float AccumulatedRecoil => inputRecoil;

    protected virtual void CalculateRecoil()
    {
        if (recoilTime > 0)
        {
            float fraction = Time.deltaTime / recoilDuration;
            Vector2 step = recoilReturn ? -elapsedRecoilVector * fraction : recoilVector * fraction;
            if (!recoilReturn) elapsedRecoilVector += step / (1 + AccumulatedRecoil / 100);
            customRotation += step;
            recoilTime -= Time.deltaTime;
            return;
        }
        if (!recoilReturn) return;
        customRotation = elapsedRecoilVector = default;
        if (aimRecovery) desiredVector = default;
    }

    /// <summary>What the player pulls back by hand needs no recovery: the view would dive below the target after a burst that was held on it.</summary>
    /// <param name="look">The player's own turn in degrees, right and up.</param>
    protected void CounterRecoil(Vector2 look)
    {
        elapsedRecoilVector = new(Left(elapsedRecoilVector.X, look.X), Left(elapsedRecoilVector.Y, look.Y));
        static float Left(float kick, float pull) => kick * pull < 0 ? MathF.CopySign(MathF.Max(MathF.Abs(kick) - MathF.Abs(pull), 0), kick) : kick;
    }

    // Without mouse look, only recoil moves the view.
    protected override void Update()
    {
        TurnSmoothed(new(customRotation.X, customRotation.Y));
        if (recoilHinge is not null) recoilHinge.localRotation = Angles.ToRotation(0, 0, ySmoothAngle);
        CalculateRecoil();
    }

    /// <summary>Turns the view right and up by degrees, with smoothing.</summary>
    protected void TurnSmoothed(Vector2 degrees)
    {
        if (Time.deltaTime == 0) return; // a turn that the pause caught half-way would go on for as long as it lasts
        float fraction = Math.Clamp(Time.deltaTime * LookSmoothing, 0, 1);
        desiredVector.X = degrees.X;
        xSmoothAngle += (degrees.X - xSmoothAngle) * fraction;
        transform.Rotate(new(0, xSmoothAngle, 0));
        desiredVector.Y = Math.Clamp(desiredVector.Y + degrees.Y, verticalRotationLimits.X, verticalRotationLimits.Y);
        customRotation = default;
        ySmoothAngle += (desiredVector.Y - ySmoothAngle) * fraction;
    }

    /// <summary>Turns the view without smoothing.</summary>
    protected void Turn(Vector2 degrees)
    {
        transform.Rotate(new(0, degrees.X, 0));
        float before = desiredVector.Y;
        desiredVector.Y = Math.Clamp(before + degrees.Y, verticalRotationLimits.X, verticalRotationLimits.Y);
        ySmoothAngle += desiredVector.Y - before;
    }

    /// <summary>The view's current pitch in degrees, positive up.</summary>
    protected float pitch => ySmoothAngle;
    protected void LookStraight() => desiredVector.Y = ySmoothAngle = xSmoothAngle = 0;
}
