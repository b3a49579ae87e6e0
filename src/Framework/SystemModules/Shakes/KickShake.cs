/*
 * Moves the camera from rest to a peak offset and back in two timed phases. Initialize works out
 * the peak, so it must run before the first Update; Update then runs the attack, turns round at
 * the peak and runs the release to zero. The two waypoints hold the ends of the current phase, and
 * Move blends between them along that phase's curve. An instance plays only once, because nothing
 * resets its progress or its finished flag.
 */
namespace VantorFPSRuntime.SystemModules;

using StrengthAttenuationSettings = Attenuator.StrengthAttenuationSettings;

/// <summary>A single kick and return. Used when taking damage.</summary>
public class KickShake : ICameraShake
{
    public class Settings
    {
        private Displacement strength = new(Vector3.Zero, Vector3.One);
        private float attackTime = 0.05f, releaseTime = 0.2f;
        private Curve attackCurve = Curve.EaseInOut(), releaseCurve = Curve.EaseInOut();
        private StrengthAttenuationSettings? attenuation;

        public Settings() { }
        public Settings(Displacement strength, float attackTime, Curve attackCurve, float releaseTime, Curve releaseCurve,
            StrengthAttenuationSettings? attenuation) =>
            (this.strength, this.attackTime, this.attackCurve, this.releaseTime, this.releaseCurve, this.attenuation)
                = (strength, attackTime, attackCurve, releaseTime, releaseCurve, attenuation);

        public Displacement GetStrength() => strength;
        public void SetStrength(Displacement value) => strength = value;
        public float GetAttackTime() => attackTime;
        public void SetAttackTime(float value) => attackTime = value;
        public Curve GetAttackCurve() => attackCurve;
        public void SetAttackCurve(Curve value) => attackCurve = value;
        public float GetReleaseTime() => releaseTime;
        public void SetReleaseTime(float value) => releaseTime = value;
        public Curve GetReleaseCurve() => releaseCurve;
        public void SetReleaseCurve(Curve value) => releaseCurve = value;
        public StrengthAttenuationSettings? GetAttenuation() => attenuation;
        public void SetAttenuation(StrengthAttenuationSettings? value) => attenuation = value;
    }

    private readonly Settings settings;
    private readonly Vector3? sourcePosition;
    private readonly bool attenuateStrength;
    private Displacement direction, prevWaypoint, currentWaypoint, currentDisplacement;
    private bool release, isFinished;
    /// <summary>
    /// Progress through the current phase, not seconds: 0 at its start, 1 or more when it is done.
    /// </summary>
    private float time;

    public KickShake(Settings settings, Vector3 sourcePosition, bool attenuateStrength) =>
        (this.settings, this.sourcePosition, this.attenuateStrength) = (settings, sourcePosition, attenuateStrength);
    /// <summary>
    /// Only the direction counts here, as the settings give the size: angles of (0, 0, 3) and (0,
    /// 0, 1) kick alike. With no source position, Initialize keeps this direction.
    /// </summary>
    public KickShake(Settings settings, Displacement direction) => (this.settings, this.direction) = (settings, direction.Normalized);

    public void Initialize(Vector3 cameraPosition, Quaternion cameraRotation)
    {
        if (sourcePosition is { } source)
        {
            direction = Attenuator.Direction(source, cameraPosition, cameraRotation);
            // Attenuation is worked out once, so moving the camera later doesn't change the kick.
            // The settings must hold an attenuation when attenuateStrength is on.
            if (attenuateStrength) direction *= Attenuator.Strength(settings.GetAttenuation()!, source, cameraPosition);
        }
        currentWaypoint = Displacement.Scale(direction, settings.GetStrength());
    }

    public void Update(float deltaTime, Vector3 cameraPosition, Quaternion cameraRotation)
    {
        if (time < 1)
        {
            if (release) Move(deltaTime, settings.GetReleaseTime(), settings.GetReleaseCurve());
            else Move(deltaTime, settings.GetAttackTime(), settings.GetAttackCurve());
            return;
        }
        // Landing exactly on the waypoint gives the next phase a precise start, whatever the curve
        // returned last. With the default times and steps of 0.025 s, updates 1 and 2 are the
        // attack, 3 holds the peak, 4 to 11 are the release and 12 finishes at zero.
        currentDisplacement = prevWaypoint = currentWaypoint;
        if (release) { isFinished = true; return; }
        (release, time, currentWaypoint) = (true, 0, Displacement.zero);
    }

    private void Move(float deltaTime, float duration, Curve curve)
    {
        // A duration of zero or less completes the phase in one step and avoids a division by
        // zero.
        time = duration <= 0 ? 1 : time + deltaTime / duration;
        currentDisplacement = Displacement.Lerp(prevWaypoint, currentWaypoint, curve.Evaluate(time));
    }

    public bool IsFinished() => isFinished;
    public Displacement GetCurrentDisplacement() => currentDisplacement;
}
