namespace VantorFPSRuntime.SystemModules.ControllerModules;

// How fast and where to. Each frame follows, smoothed, what the frame before decided.
public abstract partial class FPController
{
    [NotCloned] protected Vector2 inputVector, smoothInputVector;
    [NotCloned] protected Vector3 finalMoveDirection, smoothFinalMoveDirection, movementDirection, moveVector;
    [NotCloned] protected float currentSpeed, smoothCurrentSpeed, finalSmoothCurrentSpeed, inputVectorMagnitude, smoothInputVectorMagnitude;
    [NotCloned] private bool isLightWalk, isSprint;

    protected bool HasInput => inputVector.LengthSquared() >= 1e-10f;
    protected static float Part(float rate) => Math.Clamp(Time.deltaTime * rate, 0, 1);
    private float Fastest => movementType == MovementType.Run ? sprintSpeed : runSpeed;

    protected virtual void SmoothingInputProcessing()
    {
        inputVector = inputVector.Length() > 1e-5f ? Vector2.Normalize(inputVector) : default;
        smoothInputVector = Vector2.Lerp(smoothInputVector, inputVector, Part(smoothInputSpeed));
    }
    protected virtual void SmoothingSpeedProcessing()
    {
        finalSmoothCurrentSpeed = smoothCurrentSpeed += (currentSpeed - smoothCurrentSpeed) * Part(smoothVelocitySpeed);
        if (!isSprint || !CanAccelerate()) return;
        float reached = currentSpeed == Fastest ? 0 : Math.Clamp((smoothCurrentSpeed - currentSpeed) / (Fastest - currentSpeed), 0, 1);
        finalSmoothCurrentSpeed = currentSpeed + accelerationCurve.Evaluate(reached) * (Fastest - currentSpeed);
    }
    protected virtual void SmoothingDirectionProcessing() => smoothFinalMoveDirection = Vector3.Lerp(smoothFinalMoveDirection, finalMoveDirection, Part(smoothFinalDirectionSpeed));
    protected virtual void SmoothingInputMagnitudeProcessing()
    {
        inputVectorMagnitude = inputVector.Length();
        smoothInputVectorMagnitude += (inputVectorMagnitude - smoothInputVectorMagnitude) * Part(smoothInputMagnitudeSpeed);
    }

    protected virtual void CalculateDirection()
    {
        Vector3 way = transform.forward * smoothInputVector.Y + transform.right * smoothInputVector.X, slope = groundHitInfo.normal;
        movementDirection = finalMoveDirection = slope == default ? way : way - slope * Vector3.Dot(way, slope);
    }

    protected virtual void CalculateSpeed()
    {
        currentSpeed = 0;
        if (!HasInput) return;
        currentSpeed = movementType == MovementType.Walk || isLightWalk ? walkSpeed : runSpeed;
        if (isSprint && CanAccelerate()) currentSpeed = Fastest;
        if (isCrouched) currentSpeed = crouchSpeed;
        if (cameraControl.IsZooming()) currentSpeed = isCrouched ? crouchZoomSpeed : zoomSpeed;
        if (inputVector.Y < 0) currentSpeed *= backwardSpeedPercent;
        if (inputVector.X != 0 && inputVector.Y == 0) currentSpeed *= sideSpeedPercent;
    }

    protected virtual bool CanAccelerate()
    {
        float threshold = movementType == MovementType.Run ? sprintVelocityThreshold : runVelocityThreshold;
        if (GetVelocity().LengthSquared() < threshold || isCrouched || cameraControl.IsZooming()) return false;
        (float x, float y) = (inputVector.X, inputVector.Y);
        return accelerationDirection switch
        {
            AccelerationDirection.All => true,
            AccelerationDirection.Forward => y > 0 && x == 0,
            AccelerationDirection.Backword => y < 0 && x == 0,
            AccelerationDirection.Side => x != 0 && y == 0,
            AccelerationDirection.Forward | AccelerationDirection.Backword => y != 0 && x == 0,
            AccelerationDirection.Side | AccelerationDirection.Backword => y < 0,
            AccelerationDirection.Forward | AccelerationDirection.Side => y > 0,
            _ => false,
        };
    }

    protected virtual void CalculateControllerState()
    {
        ControllerState state = controllerState;
        if (!isGrounded) state = ControllerState.InAir;
        else if (currentSpeed == 0) state = ControllerState.Idle;
        else
        {
            state &= ~(ControllerState.Idle | ControllerState.InAir);
            Set(ControllerState.Walking, Goes(walkSpeed) || Goes(crouchSpeed) || Goes(zoomSpeed));
            Set(ControllerState.Running, Goes(runSpeed));
            Set(ControllerState.Sprinting, currentSpeed == sprintSpeed ? CanAccelerate() : Goes(sprintSpeed));
        }
        Set(ControllerState.Crouched, isCrouched);
        Set(ControllerState.Jumped, isJumped);
        Set(ControllerState.Zooming, cameraControl.IsZooming());
        controllerState = state;

        void Set(ControllerState flag, bool on) => state = on ? state | flag : state & ~flag;
        bool Goes(float pace) => currentSpeed == pace || currentSpeed == pace * backwardSpeedPercent || currentSpeed == pace * sideSpeedPercent;
    }
}
