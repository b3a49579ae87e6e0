/*
 * Holds the tuning values of the movement step and their accessors. The setters store what they
 * get without checking it, and the step reads the fields anew each time, so a change takes effect
 * at the next step. LerpFactor multiplies a rate by the step time and clamps the product to 0 to
 * 1: at 0.02 seconds, a rate of 25 closes half of the gap per step.
 */
namespace VantorFPSRuntime.SystemModules.ControllerSystems;

// Settings. Smoothing values are rates per second.
public abstract partial class MovableController
{
    public float walkSpeed = 8;
    public int wallCullingLayer = 1;
    /// <summary>
    /// Added to wallCheckRadius to give the length of a single ray, 0.2 with the defaults; the
    /// radius does not make the probe thicker.
    /// </summary>
    public float wallCheckRange = 0.1f;
    public float wallCheckRadius = 0.1f;
    /// <summary>
    /// Scales gravity only while the body is in the air; on the ground stickGroundForce acts
    /// instead.
    /// </summary>
    public float gravityMultiplier = 2.25f;
    /// <summary>Keeps the body grounded on downhill slopes.</summary>
    public float stickGroundForce = 0.75f;
    public bool smoothControlInput = true;
    public float smoothControlInputValue = 25;
    public bool smoothVelocity = true;
    public float smoothVelocityValue = 20;
    /// <summary>
    /// When false, SmoothingSpeed is not called at all, so an override's additions to it are
    /// skipped too.
    /// </summary>
    public bool smoothSpeed = true;
    public float smoothSpeedValue = 20;
    public bool smoothDirection = true;
    public float smoothDirectionValue = 35;
    public bool smoothInputMagnitude = true;
    public float smoothInputMagnitudeValue = 10;

    public float GetWalkSpeed() => walkSpeed;
    public void SetWalkSpeed(float value) => walkSpeed = value;
    public int GetWallCullingLayer() => wallCullingLayer;
    public void SetWallCullingLayer(int value) => wallCullingLayer = value;
    public float GetWallCheckRange() => wallCheckRange;
    public void SetWallCheckRange(float value) => wallCheckRange = value;
    public float GetWallCheckRadius() => wallCheckRadius;
    public void SetWallCheckRadius(float value) => wallCheckRadius = value;
    public float GetGravityMultiplier() => gravityMultiplier;
    public void SetGravityMultiplier(float value) => gravityMultiplier = value;
    public float GetStickGroundForce() => stickGroundForce;
    /// <summary>
    /// A speed added along gravity, not scaled by time. Zero or less turns it off.
    /// </summary>
    public void SetStickGroundForce(float value) => stickGroundForce = value;
    public bool SmoothControlInput() => smoothControlInput;
    public void SmoothControlInput(bool value) => smoothControlInput = value;
    public float GetSmoothControlInputValue() => smoothControlInputValue;
    public void SetSmoothControlInputValue(float value) => smoothControlInputValue = value;
    public bool SmoothVelocity() => smoothVelocity;
    public void SmoothVelocity(bool value) => smoothVelocity = value;
    public float GetSmoothVelocityValue() => smoothVelocityValue;
    public void SetSmoothVelocityValue(float value) => smoothVelocityValue = value;
    public bool SmoothSpeed() => smoothSpeed;
    public void SmoothSpeed(bool value) => smoothSpeed = value;
    public float GetSmoothSpeedValue() => smoothSpeedValue;
    public void SetSmoothSpeedValue(float value) => smoothSpeedValue = value;
    /// <summary>
    /// Reads the smoothDirection field, which governs the smoothing of the direction.
    /// </summary>
    public bool SmoothFinalDirection() => smoothDirection;
    public void SmoothFinalDirection(bool value) => smoothDirection = value;
    public float GetSmoothFinalDirectionValue() => smoothDirectionValue;
    public void SetSmoothFinalDirectionValue(float value) => smoothDirectionValue = value;
    public bool SmoothInputMagnitude() => smoothInputMagnitude;
    public void SmoothInputMagnitude(bool value) => smoothInputMagnitude = value;
    public float GetSmoothInputMagnitudeValue() => smoothInputMagnitudeValue;
    public void SetSmoothInputMagnitudeValue(float value) => smoothInputMagnitudeValue = value;
}
