/*
 * Chooses the player's speed from input, held keys, stance and aiming, and derives the movement
 * state from the result. Input events only record which keys are held; the movement step later
 * asks CalculateSpeed for a target and SmoothingSpeed for the approach to it. Update then computes
 * the state from the new speed. The speed rules themselves are in MoveSpeeds, which is rebuilt
 * from the settings on each use.
 */
using VantorFPSRuntime.CoreModules.InputSystem;
using VantorFPSRuntime.SystemModules.CameraSystems;

namespace VantorFPSRuntime.SystemModules.ControllerSystems;

public interface IPlayerState { ControllerState GetState(); bool CompareState(ControllerState state); bool HasState(ControllerState state); }

/// <summary>Adds speed selection (walk, run, sprint, crouch, aim) and the movement state.</summary>
public abstract partial class PlayerController : ActorController, IPlayerCamera, IPlayerMotor
{
    /// <summary>
    /// These record held keys only; isSprint takes effect just while CanAccelerate also agrees.
    /// </summary>
    [NotCloned] private bool isSprint, isLightWalk;
    [field: NotCloned] public ControllerState controllerState { get; protected set; } = ControllerState.Idle;

    IAimCamera IPlayerMotor.View => playerCamera;
    Vector2 IPlayerMotor.MoveInput => inputVector;
    void IPlayerMotor.SetSuspended(bool value)
    {
        // Runs both on suspending and on resuming, so neither movement nor camera motion carries
        // over.
        Restore();
        playerCamera.Restore();
        IsKinematic(value);
    }
    public virtual ControllerState GetState() => controllerState;
    public virtual bool CompareState(ControllerState state) => controllerState == state;
    /// <summary>
    /// True if at least one bit is shared: Idle with Walking (3) matches either. Asking for
    /// Disabled, which is 0, always gives false; use CompareState for that.
    /// </summary>
    public virtual bool HasState(ControllerState state) => (controllerState & state) != 0;

    protected override void Update()
    {
        // Comes first, so that the state is computed from this frame's input.
        base.Update();
        CalculateState();
    }

    private MoveSpeeds Speeds =>
        new(walkSpeed, runSpeed, sprintSpeed, crouchSpeed, zoomSpeed, crouchZoomSpeed,
            backwardSpeedPercent, sideSpeedPercent, defaultSpeed == DefaultSpeed.Run);

    protected override float CalculateSpeed() => Speeds.Select(inputVector, isSprint && CanAccelerate(), isLightWalk, IsCrouched(), playerCamera.IsZooming());

    protected virtual bool CanAccelerate() =>
        GetVelocity().LengthSquared() >= (defaultSpeed == DefaultSpeed.Run ? sprintVelocityThreshold : runVelocityThreshold)
            && !IsCrouched() && !playerCamera.IsZooming() && MoveSpeeds.AllowsSprint(accelerationDirection, inputVector);

    protected override void SmoothingSpeed(ref float value, float smoothTime)
    {
        base.SmoothingSpeed(ref value, smoothTime);
        // Applied after the normal smoothing, whose result is an input to the curve calculation.
        if (isSprint && CanAccelerate()) value = Speeds.Accelerate(speed, value, accelerationCurve);
    }

    /// <summary>
    /// Passes the current state in, so the new one can depend on it.
    /// </summary>
    protected virtual void CalculateState() =>
        controllerState = Speeds.StateFor(controllerState, isGrounded, speed, CanAccelerate(), IsCrouched(), IsJumped(), playerCamera.IsZooming());

    protected override void RegisterInputActions()
    {
        base.RegisterInputActions();
        // One handler serves press and release, and tells them apart by context.performed.
        InputReceiver.SprintAction.performed += OnSprintAction;
        InputReceiver.SprintAction.canceled += OnSprintAction;
        InputReceiver.LightWalkAction.performed += OnLightWalkAction;
        InputReceiver.LightWalkAction.canceled += OnLightWalkAction;
    }
    protected override void RemoveInputActions()
    {
        // Each subscription made in RegisterInputActions needs its match here, or the handler
        // would still be called after removal.
        base.RemoveInputActions();
        InputReceiver.SprintAction.performed -= OnSprintAction;
        InputReceiver.SprintAction.canceled -= OnSprintAction;
        InputReceiver.LightWalkAction.performed -= OnLightWalkAction;
        InputReceiver.LightWalkAction.canceled -= OnLightWalkAction;
        (isSprint, isLightWalk) = (false, false); // the release events would be missed
    }
    private void OnSprintAction(InputContext context)
    {
        isSprint = context.performed;
        // Pressing sprint stands the player up, since CanAccelerate refuses while crouched.
        if (isSprint) Crouch(false);
    }
    private void OnLightWalkAction(InputContext context) => isLightWalk = context.performed;
}
