using VantorFPSRuntime.CoreModules.InputSystem;

namespace VantorFPSRuntime.SystemModules.ControllerSystems;

public interface IPlayerJump { void Jump(float force); bool IsJumped(); }

/// <summary>A body that jumps and crouches.</summary>
public abstract partial class ActorController : MovableController, IControllerCrouch, IPlayerJump
{
    /// <summary>If the ground is still there after so many seconds, the jump was stopped at once, as by a ceiling.</summary>
    private const float LongestTakeOff = 1, ShortestTakeOff = 0.1f;
    private enum LeftBy { Nothing, Jump, Fall }

    [NotCloned] private bool hasRoofObstacle, isJumped, isGroundedJumped, storedSaveVelocity;
    [NotCloned] private LeftBy becomeInAirState;
    [NotCloned] private int storedJumpCount;
    [NotCloned] private float storedJumpForce, leftGroundAt, jumpedAt;
    [NotCloned] private Vector3 storedJumpDirection;

    public event Action? OnJumpCallback;

    public bool HasRoofObstacle() => hasRoofObstacle;
    public virtual bool IsJumped() => isJumped;
    protected override float AirSteering => airControl ? airControlPercent * 5 : base.AirSteering;

    protected override void OnEnable() => RegisterInputActions();
    protected override void OnDisable() => RemoveInputActions();
    protected override void Start()
    {
        MeasureBounds();
        OnGroundedCallback += () => (storedJumpCount, becomeInAirState) = (0, LeftBy.Nothing);
        OnBecomeAirCallback += () =>
        {
            leftGroundAt = Time.time;
            if (becomeInAirState == LeftBy.Nothing) becomeInAirState = LeftBy.Fall;
        };
    }

    protected override void FixedUpdate()
    {
        base.FixedUpdate();
        Vector3 middle = transform.TransformPoint(currentControllerCenter);
        hasRoofObstacle = CheckRoofObstacle(middle);
        StandUpIfWanted();
    }

    protected override bool CalculateGrounded(Vector3 origin, out RaycastHit hit)
    {
        bool isRealGrounded = base.CalculateGrounded(transform.TransformPoint(currentControllerCenter), out hit);
        float since = Time.time - jumpedAt;
        // Who comes down again onto an edge beside him has landed, though the ground was never out of reach.
        if (!isRealGrounded || since > LongestTakeOff || since > ShortestTakeOff && GetVelocity().Y <= 0) isGroundedJumped = false;
        return isRealGrounded && !isGroundedJumped;
    }

    protected virtual bool CheckRoofObstacle(Vector3 origin) =>
        Physics.CheckSphere(origin + transform.up * currentControllerCenter.Y, roofCheckRadius, roofCullingLayer, TriggerQuery.Ignore);

    protected override void ApplyGravity(ref Vector3 movementVector)
    {
        base.ApplyGravity(ref movementVector);
        if (!isGrounded && hasRoofObstacle) movementVector.Y = -10;
        if (!isJumped) return;
        OnJump(ref movementVector, storedJumpForce, storedJumpDirection, storedSaveVelocity);
        // In the air from this moment, however soon the next step comes.
        (isJumped, isGrounded, isGroundedJumped, jumpedAt) = (false, false, true, Time.time);
        OnJumpCallback?.Invoke();
    }

    protected virtual void OnJump(ref Vector3 movementVector, float force, Vector3 direction, bool saveVelocity)
    {
        if (!saveVelocity) movementVector = default;
        movementVector = new(movementVector.X + direction.X * force, direction.Y * force, movementVector.Z + direction.Z * force);
    }

    public virtual void Jump(float force) => Jump(force, transform.up);
    public void Jump(float force, Vector3 direction) => Jump(force, direction, true);
    /// <summary>Has the next step of the movement begin a jump.</summary>
    public void Jump(float force, Vector3 direction, bool saveVelocity)
    {
        if (becomeInAirState == LeftBy.Nothing) becomeInAirState = LeftBy.Jump;
        (storedJumpForce, storedJumpDirection, storedSaveVelocity, isJumped) = (force, direction, saveVelocity, true);
    }

    private bool MayJump => jumpInAir && storedJumpCount < jumpCount || !jumpInAir && isGrounded
        || becomeInAirState == LeftBy.Fall && jumpIndulgenceTime > 0 && Time.time - leftGroundAt <= jumpIndulgenceTime;

    private void OnJumpAction(InputContext context)
    {
        if (IsCrouched() || isJumped || !MayJump) return;
        Jump(jumpForce);
        storedJumpCount++;
    }

    protected virtual void RegisterInputActions()
    {
        InputReceiver.JumpAction.performed += OnJumpAction;
        InputReceiver.CrouchAction.performed += OnCrouchAction;
        InputReceiver.CrouchAction.canceled += OnCrouchAction;
    }
    protected virtual void RemoveInputActions()
    {
        InputReceiver.JumpAction.performed -= OnJumpAction;
        InputReceiver.CrouchAction.performed -= OnCrouchAction;
        InputReceiver.CrouchAction.canceled -= OnCrouchAction;
    }

    public override void Restore()
    {
        base.Restore();
        (isGroundedJumped, isJumped, becomeInAirState, storedJumpCount) = (false, false, LeftBy.Nothing, 0);
        StandAtOnce();
    }
}
