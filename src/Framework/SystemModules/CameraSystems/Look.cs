using FMath = VantorFPSRuntime.CoreModules.Mathematics.Math;

namespace VantorFPSRuntime.SystemModules.CameraSystems;

/// <summary>A smoothed look: the body turns by steps that swell and ebb away, the head follows the angle it wants.</summary>
internal struct Look()
{
    private float turn;
    private Quaternion raised = Quaternion.Identity;

    /// <summary>Degrees above the horizon.</summary>
    public float Pitch { get; private set; }

    /// <param name="limits">Lowest and highest, if there are any.</param>
    /// <returns>The hinge's rotation.</returns>
    public Quaternion Raise(float degrees, Vector2? limits, float smoothing)
    {
        Pitch += degrees;
        if (limits is { } range) Pitch = FMath.Clamp(Pitch, range);
        return raised = Quaternion.Slerp(raised, Angles.ToRotation(-Pitch, 0, 0), Math.Clamp(smoothing * Time.deltaTime, 0, 1));
    }

    /// <returns>By how many degrees the body turns in this frame.</returns>
    public float Turn(float degrees, float smoothing) => turn += (degrees - turn) * Math.Clamp(smoothing * Time.deltaTime, 0, 1);
}
