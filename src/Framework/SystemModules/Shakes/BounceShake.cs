/*
 * Moves a camera displacement through waypoints that swing back and forth and come closer to rest.
 * Initialize must run before the first Update, as it fixes the attenuation and sets the first
 * waypoint. Update eases from previousWaypoint to currentWaypoint, and on arrival picks a new
 * direction and a smaller scale. When the bounces are used up, IsFinished turns true. Settings are
 * held by reference and read during updates, so an edit also reaches running shakes.
 */
namespace VantorFPSRuntime.SystemModules;

using StrengthAttenuationSettings = Attenuator.StrengthAttenuationSettings;

/// <summary>Bounces between random waypoints with decaying amplitude. Used for recoil.</summary>
public class BounceShake : ICameraShake
{
    public class Settings
    {
        private float positionStrength = 0.05f, rotationStrength = 0.1f;
        /// <summary>
        /// By default the camera shifts along x and y and turns about z only.
        /// </summary>
        private Displacement axesMultiplier = new(new(1, 1, 0), new(0, 0, 1));
        private float frequency = 25;
        private int numBounces = 5;
        private float randomness = 0.5f;
        private StrengthAttenuationSettings? attenuation;

        public Settings() { }
        public Settings(float positionStrength, float rotationStrength, float frequency, int numBounces) =>
            (this.positionStrength, this.rotationStrength, this.frequency, this.numBounces) = (positionStrength, rotationStrength, frequency, numBounces);
        public Settings(float positionStrength, float rotationStrength, Displacement axesMultiplier, float frequency, int numBounces, float randomness,
            StrengthAttenuationSettings? attenuation) : this(positionStrength, rotationStrength, frequency, numBounces) =>
            (this.axesMultiplier, this.randomness, this.attenuation) = (axesMultiplier, randomness, attenuation);

        public float GetPositionStrength() => positionStrength;
        public void SetPositionStrength(float value) => positionStrength = value;
        public float GetRotationStrength() => rotationStrength;
        public void SetRotationStrength(float value) => rotationStrength = value;
        public Displacement GetAxesMultiplier() => axesMultiplier;
        public void SetAxesMultiplier(Displacement value) => axesMultiplier = value;
        /// <summary>Bounces per second.</summary>
        public float GetFrequency() => frequency;
        public void SetFrequency(float value) => frequency = value;
        public int GetNumBounces() => numBounces;
        public void SetNumBounces(int value) => numBounces = value;
        public float GetRandomness() => randomness;
        public void SetRandomness(float value) => randomness = value;
        /// <summary>Required if the shake has a source position.</summary>
        public StrengthAttenuationSettings? GetAttenuation() => attenuation;
        public void SetAttenuation(StrengthAttenuationSettings? value) => attenuation = value;
    }

    private static readonly Curve moveCurve = Curve.EaseInOut();
    private readonly Settings settings;
    private readonly Vector3? sourcePosition;
    private float attenuation = 1;
    private Displacement direction, previousWaypoint, currentWaypoint, currentDisplacement;
    private int bounceIndex;
    /// <summary>
    /// Progress of the current move from 0 to 1, not seconds.
    /// </summary>
    private float time;
    private bool isFinished;

    public BounceShake(Settings settings, Vector3? sourcePosition = null) : this(settings, Displacement.InsideUnitSpheres(), sourcePosition) { }
    public BounceShake(Settings settings, Displacement initialDirection, Vector3? sourcePosition = null)
    {
        (this.settings, this.sourcePosition) = (settings, sourcePosition);
        // Normalizing after the axes are scaled keeps unused axes at zero and leaves the size of
        // the shake to the strength settings.
        direction = Displacement.Scale(initialDirection, settings.GetAxesMultiplier()).Normalized;
    }

    public void Initialize(Vector3 cameraPosition, Quaternion cameraRotation)
    {
        // Evaluated once, so a camera that moves away later still feels the same strength.
        attenuation = sourcePosition is { } source ? Attenuator.Strength(settings.GetAttenuation()!, source, cameraPosition) : 1;
        // previousWaypoint is still zero, so the first move leads from rest to full scale.
        currentWaypoint = Waypoint(1);
    }

    private Displacement Waypoint(float scale) =>
        attenuation * scale * direction.ScaledBy(settings.GetPositionStrength(), settings.GetRotationStrength());

    public void Update(float deltaTime, Vector3 cameraPosition, Quaternion cameraRotation)
    {
        if (time < 1)
        {
            // At 25 bounces per second, a frame of 0.02 s advances by 0.5. With a frequency of 0
            // the move would never end, so it jumps to the waypoint.
            time = settings.GetFrequency() == 0 ? 1 : time + settings.GetFrequency() * deltaTime;
            currentDisplacement = Displacement.Lerp(previousWaypoint, currentWaypoint, moveCurve.Evaluate(time));
            return;
        }
        // It stays at a waypoint for the frame in which the next is chosen.
        currentDisplacement = previousWaypoint = currentWaypoint;
        bounceIndex++;
        time = 0;
        // With 5 bounces this ends at index 6, once the last waypoint has been reached. With 0
        // bounces it returns before the division below.
        if (bounceIndex > settings.GetNumBounces()) { isFinished = true; return; }
        Displacement jitter = Displacement.Scale(Displacement.InsideUnitSpheres(), settings.GetAxesMultiplier()).Normalized;
        // Subtracting the old direction swings back the other way: a randomness of 0 gives an
        // exact reversal, and larger values stray further from it.
        direction = (settings.GetRandomness() * jitter - direction).Normalized;
        float left = 1 - (float)bounceIndex / settings.GetNumBounces();
        // The scale is the square of the share left: 0.64, 0.36, 0.16, 0.04 and 0 for 5 bounces,
        // so the last move ends at rest.
        currentWaypoint = Waypoint(left * left);
    }

    public bool IsFinished() => isFinished;
    public Displacement GetCurrentDisplacement() => currentDisplacement;
}
