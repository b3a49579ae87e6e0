/*
 * Turns jump and crouch input into movement on top of the base controller. A press is checked and
 * queued in jumpState, and ApplyGravity later carries it out as a change of the movement vector.
 * From then on isGroundedJumped overrides the ground probe until the body has really left the
 * ground or landed again. Start measures the capsule and links the landing events to jumpState,
 * while input is subscribed only between OnEnable and OnDisable.
 */
using VantorFPSRuntime.CoreModules.InputSystem;

namespace VantorFPSRuntime.SystemModules.ControllerSystems;

public interface IPlayerJump { void Jump(float force); bool IsJumped(); }

/// <summary>Adds jumping and crouching.</summary>
public abstract partial class ActorController : MovableController, IControllerCrouch, IPlayerJump
{
    /// <summary>If the ground probe still hits after the maximum, in seconds, the jump was blocked, for example by a ceiling.</summary>
    private const float MaxTakeOffTime = 1, MinTakeOffTime = 0.1f;

    [NotCloned] private bool hasRoofObstacle, isGroundedJumped;
    /// <summary>
    /// Time of the last take-off, from which CalculateGrounded works out how long the probe may be
    /// ignored.
    /// </summary>
    [NotCloned] private float jumpedAt;
    [NotCloned] private readonly JumpState jumpState = new();

    public event Action? OnJumpCallback;

    public bool HasRoofObstacle() => hasRoofObstacle;
    public virtual bool IsJumped() => jumpState.IsPending;
    protected override float AirSteering => airControl ? airControlPercent * 5 : base.AirSteering;

    protected override void OnEnable()
    {
        RegisterInputActions();
        // interrupted by deactivation
        if (crouchCoroutineObject?.IsProcessing() == true) crouchCoroutineObject.Start(CrouchProcessing, isCrouched, force: true);
    }

    protected override void OnDisable() => RemoveInputActions();
    protected override void Start()
    {
        MeasureBounds();
        OnGroundedCallback += jumpState.Land;
        OnBecomeAirCallback += jumpState.LeaveGround;
    }

    protected override void FixedUpdate()
    {
        base.FixedUpdate();
        Vector3 middle = transform.TransformPoint(currentControllerCenter);
        // Probed after the base step and from the capsule's current centre, so that a crouched
        // body looks for a roof just above its lowered head.
        hasRoofObstacle = CheckRoofObstacle(middle);
        StandUpIfWanted();
    }

    protected override bool CalculateGrounded(Vector3 origin, out RaycastHit hit)
    {
        // The probe starts at the capsule's current centre, not at the given origin. A body that
        // is held up counts as grounded even if the probe misses, so a true result does not prove
        // that the hit is filled.
        bool isRealGrounded = base.CalculateGrounded(transform.TransformPoint(currentControllerCenter), out hit)
            || FallSpeed.IsSupported(movementVector.Y, GetVelocity().Y);
        // After a jump at 10 s, a probe hit at 10.05 is ignored, one at 10.3 counts if the body no
        // longer rises, and one after 11 counts in any case.
        float since = Time.time - jumpedAt;
        // Coming down on a nearby ledge is a landing, even though the probe never lost the ground.
        if (!isRealGrounded || since > MaxTakeOffTime || since > MinTakeOffTime && GetVelocity().Y <= 0) isGroundedJumped = false;
        return isRealGrounded && !isGroundedJumped;
    }

    /// <summary>
    /// The origin is the capsule's middle, so adding the centre's height again reaches the top: 0.6
    /// + 0.6 = 1.2 for a crouched capsule of height 1.2.
    /// </summary>
    protected virtual bool CheckRoofObstacle(Vector3 origin) =>
        Physics.CheckSphere(origin + transform.up * currentControllerCenter.Y, roofCheckRadius, roofCullingLayer, TriggerQuery.Ignore);

    protected override void ApplyGravity(ref Vector3 movementVector)
    {
        base.ApplyGravity(ref movementVector);
        // Replaces any remaining upward speed, so the body does not hang under the roof.
        if (!isGrounded && hasRoofObstacle) movementVector.Y = -10;
        // The jump comes after gravity and the roof, so neither alters the take-off velocity in
        // this step.
        if (!jumpState.IsPending) return;
        jumpState.GetPending(out float force, out Vector3 direction, out bool saveVelocity);
        OnJump(ref movementVector, force, direction, saveVelocity);
        // Airborne immediately, without waiting for the next ground probe.
        (isGrounded, isGroundedJumped, jumpedAt) = (false, true, Time.time);
        OnJumpCallback?.Invoke();
        jumpState.Complete();
    }

    protected virtual void OnJump(ref Vector3 movementVector, float force, Vector3 direction, bool saveVelocity) =>
        movementVector = JumpState.TakeOffVelocity(movementVector, force, direction, saveVelocity);

    public virtual void Jump(float force) => Jump(force, transform.up);
    public void Jump(float force, Vector3 direction) => Jump(force, direction, true);
    /// <summary>Queues a jump for the next movement step.</summary>
    public void Jump(float force, Vector3 direction, bool saveVelocity) => jumpState.Request(force, direction, saveVelocity);

    private void OnJumpAction(InputContext context)
    {
        // Only the player's own presses pass this test; calls to Jump from other code skip it and
        // also work while crouched.
        if (IsCrouched() || !jumpState.IsAllowed(isGrounded, jumpInAir, jumpCount, jumpIndulgenceTime)) return;
        Jump(jumpForce);
        jumpState.CountJump();
    }

    protected virtual void RegisterInputActions()
    {
        InputReceiver.JumpAction.performed += OnJumpAction;
        InputReceiver.CrouchAction.performed += OnCrouchAction;
        // Needed for hold mode, where the release makes the body stand up.
        InputReceiver.CrouchAction.canceled += OnCrouchAction;
    }
    protected virtual void RemoveInputActions()
    {
        // Must mirror RegisterInputActions, or a disabled controller keeps reacting to input and a
        // second enable handles each press twice.
        InputReceiver.JumpAction.performed -= OnJumpAction;
        InputReceiver.CrouchAction.performed -= OnCrouchAction;
        InputReceiver.CrouchAction.canceled -= OnCrouchAction;
    }

    public override void Restore()
    {
        base.Restore();
        isGroundedJumped = false;
        jumpState.Reset();
        // Stands up without testing for headroom, so the place of restoring must have room for the
        // full capsule.
        StandImmediately();
    }
}
