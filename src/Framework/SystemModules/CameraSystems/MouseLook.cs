using FMath = VantorFPSRuntime.CoreModules.Mathematics.Math;

namespace VantorFPSRuntime.SystemModules.CameraSystems;

/// <summary>Smoothed mouse look: yaw is smoothed as a per-frame delta, pitch as an absolute angle.</summary>
internal struct MouseLook()
{
    private float yawDelta;
    private Quaternion pitchRotation = Quaternion.Identity;

    /// <summary>Degrees above the horizon.</summary>
    public float Pitch { get; private set; }

    /// <param name="limits">Minimum and maximum pitch, if clamped.</param>
    /// <returns>The hinge's rotation.</returns>
    public Quaternion UpdatePitch(float degrees, Vector2? limits, float smoothing)
    {
        Pitch += degrees;
        if (limits is { } range) Pitch = FMath.Clamp(Pitch, range);
        return pitchRotation = Quaternion.Slerp(pitchRotation, Angles.ToRotation(-Pitch, 0, 0), Math.Clamp(smoothing * Time.deltaTime, 0, 1));
    }

    /// <summary>Looks ahead for a moment, then eases back to the pitch.</summary>
    public void Straighten() => (yawDelta, pitchRotation) = (0, Quaternion.Identity);

    /// <returns>The body's yaw change for this frame, in degrees.</returns>
    public float UpdateYaw(float degrees, float smoothing) => yawDelta += (degrees - yawDelta) * Math.Clamp(smoothing * Time.deltaTime, 0, 1);
}
