/*
 * Computes how fast and which way the player wants to move, easing each quantity separately.
 * Input, speed, direction and magnitude are smoothed first, and then new targets for direction and
 * speed are set from the smoothed and the normalised input. CanAccelerate gates sprinting for the
 * speed choice, the acceleration curve and the state alike.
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
    /// Share of the gap closed this frame. Rate 5 over 0.02 s gives 0.1, and any frame of 0.2 s or
    /// longer closes it fully.
    /// </summary>
    protected static float LerpFactor(float rate) => Math.Clamp(Time.deltaTime * rate, 0, 1);
    private MoveSpeeds Speeds =>
        new(walkSpeed, runSpeed, sprintSpeed, crouchSpeed, zoomSpeed, crouchZoomSpeed,
            backwardSpeedPercent, sideSpeedPercent, movementType == MovementType.Run);

    protected virtual void SmoothingInputProcessing()
    {
        // Normalising leaves only lengths 0 and 1, so a half-pushed stick (0, 0.5) counts as (0,
        // 1).
        inputVector = inputVector.Length() > 1e-5f ? Vector2.Normalize(inputVector) : default;
        smoothInputVector = Vector2.Lerp(smoothInputVector, inputVector, LerpFactor(smoothInputSpeed));
    }
    protected virtual void SmoothingSpeedProcessing()
    {
        // Both fields get the plain smoothed speed, and the next line may replace the final one.
        // Feeding the curve's result back into smoothCurrentSpeed would distort the following
        // frames.
        finalSmoothCurrentSpeed = smoothCurrentSpeed += (currentSpeed - smoothCurrentSpeed) * LerpFactor(smoothVelocitySpeed);
        if (isSprint && CanAccelerate()) finalSmoothCurrentSpeed = Speeds.Accelerate(currentSpeed, smoothCurrentSpeed, accelerationCurve);
    }
    protected virtual void SmoothingDirectionProcessing() =>
        smoothFinalMoveDirection = Vector3.Lerp(smoothFinalMoveDirection, finalMoveDirection, LerpFactor(smoothFinalDirectionSpeed));
    protected virtual void SmoothingInputMagnitudeProcessing()
    {
        inputVectorMagnitude = inputVector.Length();
        // Eases towards 0 when input ends, which lets DesiredVelocity fade out instead of stopping
        // dead.
        smoothInputVectorMagnitude += (inputVectorMagnitude - smoothInputVectorMagnitude) * LerpFactor(smoothInputMagnitudeSpeed);
    }

    protected virtual void CalculateDirection()
    {
        Vector3 direction = transform.forward * smoothInputVector.Y + transform.right * smoothInputVector.X, slope = groundHitInfo.normal;
        // Projects the direction onto the ground plane without normalising it again, so on a slope
        // it gets shorter: a climb of about 37 degrees leaves 0.8 of the length.
        movementDirection = finalMoveDirection = slope == default ? direction : direction - slope * Vector3.Dot(direction, slope);
    }

    protected virtual void CalculateSpeed() =>
        currentSpeed = Speeds.Select(inputVector, isSprint && CanAccelerate(), isLightWalk, isCrouched, cameraControl.IsZooming());

    protected virtual bool CanAccelerate() =>
        GetVelocity().LengthSquared() >= (movementType == MovementType.Run ? sprintVelocityThreshold : runVelocityThreshold)
            && !isCrouched && !cameraControl.IsZooming()
            && MoveSpeeds.AllowsSprint((ControllerSystems.PlayerController.AccelerationDirection)accelerationDirection, inputVector);

    // Both ControllerState enums use the same bits.
    protected virtual void CalculateControllerState() =>
        controllerState = (ControllerState)Speeds.StateFor((ControllerSystems.ControllerState)controllerState, isGrounded,
            currentSpeed, CanAccelerate(), isCrouched, IsJumped(), cameraControl.IsZooming());
}
