using VantorFPSRuntime.CoreModules.InputSystem;
using VantorFPSRuntime.SystemModules.CameraSystems;

namespace VantorFPSRuntime.SystemModules.ControllerSystems;

public interface IPlayerState { ControllerState GetState(); bool CompareState(ControllerState state); bool HasState(ControllerState state); }

/// <summary>The player on foot: chooses the pace and says what he is doing.</summary>
public abstract partial class PlayerController : ActorController, IPlayerCamera, IPlayerState
{
    [NotCloned] private bool isSprint, isLightWalk;
    [field: NotCloned] public ControllerState controllerState { get; protected set; } = ControllerState.Idle;

    public virtual ControllerState GetState() => controllerState;
    public virtual bool CompareState(ControllerState state) => controllerState == state;
    public virtual bool HasState(ControllerState state) => (controllerState & state) != 0;

    protected override void Update()
    {
        base.Update();
        CalculateState();
    }

    private float Fastest => defaultSpeed == DefaultSpeed.Run ? sprintSpeed : runSpeed;

    protected override float CalculateSpeed()
    {
        if (!HasInput) return 0;
        float pace = defaultSpeed == DefaultSpeed.Walk || isLightWalk ? walkSpeed : runSpeed;
        if (isSprint && CanAccelerate()) pace = Fastest;
        if (IsCrouched()) pace = crouchSpeed;
        if (playerCamera.IsZooming()) pace = IsCrouched() ? crouchZoomSpeed : zoomSpeed;
        if (inputVector.Y < 0) pace *= backwardSpeedPercent;
        return inputVector.X != 0 && inputVector.Y == 0 ? pace * sideSpeedPercent : pace;
    }

    protected virtual bool CanAccelerate()
    {
        float threshold = defaultSpeed == DefaultSpeed.Run ? sprintVelocityThreshold : runVelocityThreshold;
        if (GetVelocity().LengthSquared() < threshold || IsCrouched() || playerCamera.IsZooming()) return false;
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

    protected override void SmoothingSpeed(ref float value, float smoothTime)
    {
        base.SmoothingSpeed(ref value, smoothTime);
        if (!isSprint || !CanAccelerate()) return;
        float reached = speed == Fastest ? 0 : Math.Clamp((value - speed) / (Fastest - speed), 0, 1);
        value = speed + accelerationCurve.Evaluate(reached) * (Fastest - speed);
    }

    protected virtual void CalculateState()
    {
        ControllerState state = controllerState;
        if (!isGrounded) state = ControllerState.InAir;
        else if (speed == 0) state = ControllerState.Idle;
        else
        {
            state &= ~(ControllerState.Idle | ControllerState.InAir);
            Set(ControllerState.Walking, Goes(walkSpeed) || Goes(crouchSpeed) || Goes(zoomSpeed));
            Set(ControllerState.Running, Goes(runSpeed));
            Set(ControllerState.Sprinting, speed == sprintSpeed ? CanAccelerate() : Goes(sprintSpeed));
        }
        Set(ControllerState.Crouched, IsCrouched());
        Set(ControllerState.Jumped, IsJumped());
        Set(ControllerState.Zooming, playerCamera.IsZooming());
        controllerState = state;

        void Set(ControllerState flag, bool on) => state = on ? state | flag : state & ~flag;
        bool Goes(float pace) => speed == pace || speed == pace * backwardSpeedPercent || speed == pace * sideSpeedPercent;
    }

    protected override void RegisterInputActions()
    {
        base.RegisterInputActions();
        InputReceiver.SprintAction.performed += OnSprintAction;
        InputReceiver.SprintAction.canceled += OnSprintAction;
        InputReceiver.LightWalkAction.performed += OnLightWalkAction;
        InputReceiver.LightWalkAction.canceled += OnLightWalkAction;
    }
    protected override void RemoveInputActions()
    {
        base.RemoveInputActions();
        InputReceiver.SprintAction.performed -= OnSprintAction;
        InputReceiver.SprintAction.canceled -= OnSprintAction;
        InputReceiver.LightWalkAction.performed -= OnLightWalkAction;
        InputReceiver.LightWalkAction.canceled -= OnLightWalkAction;
        (isSprint, isLightWalk) = (false, false); // their release isn't heard any more
    }
    private void OnSprintAction(InputContext context)
    {
        isSprint = context.performed;
        if (isSprint) Crouch(false);
    }
    private void OnLightWalkAction(InputContext context) => isLightWalk = context.performed;
}
