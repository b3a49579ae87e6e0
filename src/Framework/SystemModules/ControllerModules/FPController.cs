/*
 * Runs the frame loop shared by the controllers: read input, compute direction and speed, apply
 * gravity and jumps, move the body, then report landing or leaving the ground. Derived classes
 * supply the capsule, the velocity and the steps that write moveVector. Jumps are requested at any
 * time through MakeJump but performed only when a derived class calls TryJump. The steps pass
 * their results on through shared fields, so their order in Update matters.
 */
using VantorFPSRuntime.CoreModules;
using VantorFPSRuntime.CoreModules.InputSystem;

namespace VantorFPSRuntime.SystemModules.ControllerModules;

/// <summary>Base of the two self-contained controllers, which differ in the kind of body they move.</summary>
public abstract partial class FPController : Controller, IPlayerMotor
{
    /// <summary>The gait when no modifier key is held.</summary>
    public enum MovementType { Walk, Run }
    /// <summary>
    /// Vertical speed given to a rising body that meets a roof, so it falls at once instead of
    /// hanging there.
    /// </summary>
    protected const float ROOF_BREAK_FORCE = -10;

    [NotCloned] protected ControllerState controllerState = ControllerState.Idle;
    [NotCloned] protected LocomotionType locomotionType;
    [NotCloned] protected RaycastHit groundHitInfo, wallHitInfo;
    [NotCloned] protected bool isGrounded = true, hasWallObstacle, hasRoofObstacle;
    /// <summary>
    /// Grounded state at the end of the last Update. It starts true, so a body that starts in the
    /// air raises OnBecomeAirCallback, while one that starts on the ground raises nothing.
    /// </summary>
    [NotCloned] private bool previouslyGrounded = true;
    [NotCloned] private readonly JumpState jumpState = new();

    public override event Action<Vector3>? OnMoveCallback;
    public override event Action? OnGroundedCallback, OnJumpCallback, OnBecomeAirCallback, OnEnableCallback, OnDisableCallback;

    public override bool IsMoving() => isGrounded && HasInput && !hasWallObstacle;
    public override Vector3 GetMovementDirection() => movementDirection;
    public override float GetSpeed() => currentSpeed;
    public override bool IsJumped() => jumpState.IsPending;
    public override bool IsGrounded() => isGrounded;
    public override ControllerState GetState() => controllerState;
    /// <summary>
    /// CompareState needs an exact match, whereas HasState below is true as soon as one of the
    /// given flags is set.
    /// </summary>
    public override bool CompareState(ControllerState state) => controllerState == state;
    public override bool HasState(ControllerState state) => (controllerState & state) != 0;
    IAimCamera IPlayerMotor.View => cameraControl;
    Vector2 IPlayerMotor.MoveInput => inputVector;
    void IPlayerMotor.SetSuspended(bool value) => SetLocomotionType(value ? LocomotionType.Custom : LocomotionType.Movement);
    ControllerSystems.ControllerState ControllerSystems.IPlayerState.GetState() => (ControllerSystems.ControllerState)controllerState;
    bool ControllerSystems.IPlayerState.CompareState(ControllerSystems.ControllerState state) => CompareState((ControllerState)state);
    bool ControllerSystems.IPlayerState.HasState(ControllerSystems.ControllerState state) => HasState((ControllerState)state);
    public override Vector2 GetMovementInput() => inputVector;
    public override float GetHorizontalInput() => inputVector.X;
    public override float GetVerticalInput() => inputVector.Y;
    public override bool IsEnabled() => enabled;
    public override void SetEnabled(bool value) => enabled = value;
    /// <summary>
    /// Clearing moveVector stops speed gathered in one mode from returning when movement resumes.
    /// </summary>
    public override void SetLocomotionType(LocomotionType type) => (locomotionType, moveVector) = (type, default);

    protected override void Start()
    {
        cameraControl.Initialize(this);
        // Needs the camera's hinge and the capsule at their standing sizes.
        MeasureStance();
        // Keeps the probes from hitting the player's own body.
        ExcludeCullingLayers([LNC.Player]);
        OnGroundedCallback += jumpState.Land;
        OnBecomeAirCallback += jumpState.LeaveGround;
    }
    /// <summary>
    /// Can run before Start, when crouchCoroutineObject is still null. On a later enable, an
    /// unfinished stance change starts again towards the stance in isCrouched.
    /// </summary>
    protected override void OnEnable()
    {
        RegisterInputActions();
        cameraControl.OnEnable_Internal();
        // interrupted by deactivation
        if (crouchCoroutineObject?.IsProcessing() == true) crouchCoroutineObject.Start(CrouchProcessing, isCrouched, force: true);
        OnEnableCallback?.Invoke();
    }
    protected override void OnDisable()
    {
        RemoveInputActions();
        cameraControl.OnDisable_Internal();
        OnDisableCallback?.Invoke();
    }

    protected override void Update()
    {
        base.Update();
        // Read in every locomotion mode, so MoveInput stays current for whatever has taken over.
        // Only normal movement goes on to normalise it.
        ReadInput();
        UpdateProbes();
        // Frames without elapsed time, as in a paused game, skip movement so that neither
        // smoothing nor displacement runs.
        if (locomotionType == LocomotionType.Movement && Time.deltaTime > 0)
        {
            SmoothingInputProcessing();
            SmoothingSpeedProcessing();
            SmoothingDirectionProcessing();
            SmoothingInputMagnitudeProcessing();
            CalculateDirection();
            CalculateSpeed();
            CalculateMoveVector();
            // Runs before ApplyGravity, while a requested jump is still pending, so the state can
            // include it.
            CalculateControllerState();
            ApplyGravity();
            UpdateMovement();
        }
        // Outside the movement branch, so a waiting stand-up also completes in other modes.
        StandUpIfWanted();
        bool before = previouslyGrounded;
        // Stored before the events are raised, so each change is reported once. A change that
        // reverts between two frames goes unreported.
        previouslyGrounded = isGrounded;
        if (before && !isGrounded) OnBecomeAirCallback?.Invoke();
        if (!before && isGrounded) OnGroundedCallback?.Invoke();
    }

    protected virtual void ReadInput() =>
        inputVector = new(InputReceiver.MovementHorizontalAction.ReadValue(), InputReceiver.MovementVerticalAction.ReadValue());
    /// <summary>Physics probes that run every frame instead of in the physics step.</summary>
    protected virtual void UpdateProbes() { }
    /// <summary>Moves the body, for controllers that do so in Update.</summary>
    protected virtual void UpdateMovement() { }
    protected abstract void CalculateMoveVector();
    protected abstract void ApplyGravity();

    /// <summary>
    /// Each factor eases separately, and any of them at zero stops the body.
    /// </summary>
    protected Vector3 DesiredVelocity => smoothFinalMoveDirection * finalSmoothCurrentSpeed * smoothInputVectorMagnitude;

    protected void SteerInAir()
    {
        // Without input the rate is 0.01, or a factor of 0.0002 at 0.02 s, so a jump keeps nearly
        // all its momentum.
        float t = LerpFactor(HasInput ? airControlPersent : 0.01f);
        (moveVector.X, moveVector.Z) = (float.Lerp(moveVector.X, DesiredVelocity.X, t), float.Lerp(moveVector.Z, DesiredVelocity.Z, t));
    }
    /// <summary>
    /// Skips speeds below about 0.00001 m/s, so a resting body raises no move events.
    /// </summary>
    protected void RaiseMove(Vector3 velocity) { if (velocity.LengthSquared() >= 1e-10f) OnMoveCallback?.Invoke(velocity); }

    /// <summary>
    /// The shorter overloads fill in an upward direction and saveVelocity true, and all of them end
    /// in the request below.
    /// </summary>
    public override void MakeJump(float force) => MakeJump(force, transform.up);
    public override void MakeJump(float force, Vector3 direction) => MakeJump(force, direction, true);
    public override void MakeJump(float force, Vector3 direction, bool saveVelocity) => jumpState.Request(force, direction, saveVelocity);

    /// <summary>Performs the pending jump, if there is one.</summary>
    protected bool TryJump()
    {
        if (!jumpState.IsPending) return false;
        jumpState.GetPending(out float force, out Vector3 direction, out bool saveVelocity);
        moveVector = JumpState.TakeOffVelocity(moveVector, force, direction, saveVelocity);
        // Raised after moveVector holds the take-off velocity and before Complete closes the
        // request.
        OnJumpCallback?.Invoke();
        jumpState.Complete();
        return true;
    }

    /// <summary>Removes these layers from the ground, roof and wall probes.</summary>
    public virtual void ExcludeCullingLayers(IEnumerable<string>? names)
    {
        // A null list counts as empty and changes nothing.
        foreach (string name in names ?? [])
        {
            // An unknown name is logged and skipped, so the remaining names still take effect.
            if (Layers.Find(name) is not (>= 0 and int layer)) { Log.Warning($"There is no layer \"{name}\" to exclude"); continue; }
            groundCullingLayer = VantorExtension.ExcludeLayer(groundCullingLayer, layer);
            roofCullingLayer = VantorExtension.ExcludeLayer(roofCullingLayer, layer);
            wallCullingLayer = VantorExtension.ExcludeLayer(wallCullingLayer, layer);
        }
    }

    public ControllerState GetControllerState() => controllerState;
    public void SetControllerState(ControllerState value) => controllerState = value;
    public LocomotionType GetLocomotionType() => locomotionType;
}
