/*
 * Turns raw movement input into smoothed direction, speed and magnitude, and derives the
 * controller state from them. Update calls the smoothing methods before CalculateDirection and
 * CalculateSpeed, so changing that order changes which frame's targets are followed. The results
 * meet in DesiredVelocity, which multiplies the three smoothed values.
 */
namespace VantorFPSRuntime.SystemModules.ControllerModules;

// Speed and direction. Each frame smooths towards the previous frame's targets.
public abstract partial class FPController
{
    [NotCloned] protected Vector2 inputVector, smoothInputVector;
    [NotCloned] protected Vector3 finalMoveDirection, smoothFinalMoveDirection, movementDirection, moveVector;
    [NotCloned] protected float currentSpeed, smoothCurrentSpeed, finalSmoothCurrentSpeed, inputVectorMagnitude, smoothInputVectorMagnitude;
    [NotCloned] private bool isLightWalk, isSprint;

    protected bool HasInput => inputVector.LengthSquared() >= 1e-10f;
    /// <summary>
    /// At rate 10 and 0.02 s this is 0.2 of the remaining gap; the upper bound stops a long frame
    /// from overshooting.
    /// </summary>
    protected static float Part(float rate) => Math.Clamp(Time.deltaTime * rate, 0, 1);
    private Pace Pace =>
        new(walkSpeed, runSpeed, sprintSpeed, crouchSpeed, zoomSpeed, crouchZoomSpeed,
            backwardSpeedPercent, sideSpeedPercent, movementType == MovementType.Run);

    protected virtual void SmoothingInputProcessing()
    {
        // Makes a diagonal (1, 1) about (0.71, 0.71), so it is no faster than straight ahead. The
        // length check avoids dividing by zero.
        inputVector = inputVector.Length() > 1e-5f ? Vector2.Normalize(inputVector) : default;
        smoothInputVector = Vector2.Lerp(smoothInputVector, inputVector, Part(smoothInputSpeed));
    }
    protected virtual void SmoothingSpeedProcessing()
    {
        finalSmoothCurrentSpeed = smoothCurrentSpeed += (currentSpeed - smoothCurrentSpeed) * Part(smoothVelocitySpeed);
        // Only the final speed takes the curve's value; smoothCurrentSpeed keeps its own course,
        // so normal smoothing resumes from there when sprinting ends.
        if (isSprint && CanAccelerate()) finalSmoothCurrentSpeed = Pace.Hurry(currentSpeed, smoothCurrentSpeed, accelerationCurve);
    }
    protected virtual void SmoothingDirectionProcessing() =>
        smoothFinalMoveDirection = Vector3.Lerp(smoothFinalMoveDirection, finalMoveDirection, Part(smoothFinalDirectionSpeed));
    protected virtual void SmoothingInputMagnitudeProcessing()
    {
        inputVectorMagnitude = inputVector.Length();
        smoothInputVectorMagnitude += (inputVectorMagnitude - smoothInputVectorMagnitude) * Part(smoothInputMagnitudeSpeed);
    }

    protected virtual void CalculateDirection()
    {
        Vector3 way = transform.forward * smoothInputVector.Y + transform.right * smoothInputVector.X, slope = groundHitInfo.normal;
        // Removes the part that points along the ground normal, so the body follows the slope. Way
        // (0, 0, 1) on normal (0, 0.8, -0.6) becomes (0, 0.48, 0.64). A zero normal means no
        // ground was hit.
        movementDirection = finalMoveDirection = slope == default ? way : way - slope * Vector3.Dot(way, slope);
    }

    protected virtual void CalculateSpeed() =>
        currentSpeed = Pace.Choose(inputVector, isSprint && CanAccelerate(), isLightWalk, isCrouched, cameraControl.IsZooming());

    protected virtual bool CanAccelerate() =>
        GetVelocity().LengthSquared() >= (movementType == MovementType.Run ? sprintVelocityThreshold : runVelocityThreshold)
            && !isCrouched && !cameraControl.IsZooming()
            && Pace.Leads((ControllerSystems.PlayerController.AccelerationDirection)accelerationDirection, inputVector);

    // Both ControllerState enums use the same bits.
    protected virtual void CalculateControllerState() =>
        controllerState = (ControllerState)Pace.Name((ControllerSystems.ControllerState)controllerState, isGrounded,
            currentSpeed, CanAccelerate(), isCrouched, IsJumped(), cameraControl.IsZooming());
}
