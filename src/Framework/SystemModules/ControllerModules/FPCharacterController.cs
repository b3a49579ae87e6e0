/*
 * Drives a CharacterController from the movement steps of FPController. FixedUpdate probes ground,
 * wall and roof, and the per-frame steps read those results. CalculateMoveVector sets the
 * horizontal part of moveVector, ApplyGravity sets the vertical part and performs a pending jump,
 * and UpdateMovement then moves the body. Through IClimber another movement mode can take the body
 * over, which disables the CharacterController until normal movement returns.
 */
namespace VantorFPSRuntime.SystemModules.ControllerModules;

/// <summary>A self-contained controller that moves a <see cref="CharacterController"/>.</summary>
public class FPCharacterController : FPController, IControllerColliderHit, IClimber
{
    /// <summary>
    /// Scales velocity into an impulse: hitting a body at 5 m/s pushes it with 0.5.
    /// </summary>
    private const float Push = 0.1f;

    /// <summary>Keeps the body grounded on downhill slopes.</summary>
    public float stickToGroundForce = 0.75f;
    /// <summary>How far below the feet the ground probe reaches.</summary>
    public float groundCheckRange = 0.1f;
    [NotCloned] private CharacterController characterController = null!;
    [NotCloned] private CollisionFlags collisionFlags;

    public override Vector3 GetVelocity() => characterController.velocity;

    CharacterController IClimber.Body => characterController;
    (Vector2 Sensitivity, Vector2 Limits) IClimber.LookSettings
    {
        get => (cameraControl.sensitivity, cameraControl.verticalRotationLimits);
        set => (cameraControl.sensitivity, cameraControl.verticalRotationLimits) = value;
    }
    void IClimber.SetExternalControl(bool toOther) => SetLocomotionType(toOther ? LocomotionType.Custom : LocomotionType.Movement);
    void IClimber.Launch(float force, Vector3 direction) => MakeJump(force, direction, saveVelocity: false);

    protected override (Vector3 Center, float Height) Capsule
    {
        get => (characterController.center, characterController.height);
        set => (characterController.center, characterController.height) = value;
    }
    protected override float SkinWidth => characterController.skinWidth;
    protected override bool HasRoomToStand() => characterController.HasRoom(defaultControllerHeight);

    protected override void Awake()
    {
        // Fetched before the base Awake, since Capsule, SkinWidth and the velocity all read this
        // field.
        characterController = GetComponent<CharacterController>()!;
        base.Awake();
    }
    public override void SetEnabled(bool value)
    {
        base.SetEnabled(value);
        characterController.enabled = value;
    }
    public override void SetLocomotionType(LocomotionType type)
    {
        base.SetLocomotionType(type);
        // Only normal movement keeps the component enabled, so in the other modes it does not
        // compete with whatever places the body.
        characterController.enabled = type == LocomotionType.Movement;
    }

    protected override void FixedUpdate()
    {
        CheckGrounded();
        CheckWallObstacle();
        CheckRoofObstacle();
    }
    private bool IsSupported => FallSpeed.IsSupported(moveVector.Y, characterController.velocity.Y);
    private Vector3 WorldCenter => transform.TransformPoint(characterController.center);
    /// <summary>
    /// With the centre 0.98 above the object's position and a range of 0.1, the sphere's centre
    /// travels 1.08. The hit also supplies the slope normal that CalculateDirection uses. If the
    /// sphere finds nothing, IsSupported can still count the body as grounded.
    /// </summary>
    protected virtual void CheckGrounded() => isGrounded = Physics.SphereCast(WorldCenter, groundCheckRadius, -transform.up,
        groundCheckRange + characterController.center.Y, out groundHitInfo, groundCullingLayer, TriggerQuery.Ignore) || IsSupported;
    /// <summary>
    /// A zero direction gives the ray nowhere to go, so standing still counts as no wall. The
    /// radius is added because the ray starts at the capsule's centre.
    /// </summary>
    protected virtual void CheckWallObstacle() => hasWallObstacle = finalMoveDirection != default
        && Physics.Raycast(WorldCenter, finalMoveDirection, wallCheckRange + characterController.radius,
            out wallHitInfo, wallCullingLayer, TriggerQuery.Ignore);
    /// <summary>
    /// Probes at standing height even while crouched.
    /// </summary>
    protected virtual void CheckRoofObstacle() =>
        hasRoofObstacle = Physics.CheckSphere(transform.position + Vector3.UnitY * defaultControllerHeight,
            roofCheckRadius, roofCullingLayer, TriggerQuery.Ignore);

    protected override void CalculateMoveVector()
    {
        // Leaves Y alone, so falling speed survives from frame to frame. In the air without
        // airControl the horizontal velocity stays as it was at take-off.
        if (characterController.isGrounded || IsSupported) (moveVector.X, moveVector.Z) = (DesiredVelocity.X, DesiredVelocity.Z);
        else if (airControl) SteerInAir();
    }
    protected override void ApplyGravity()
    {
        // The small constant downward speed keeps Move touching the ground; without it the body
        // would lift off when walking downhill. In the air, gravity of -9.81 with multiplier 1
        // adds about -0.2 m/s per 0.02 s frame, and a roof contact replaces the upward speed.
        if (characterController.isGrounded) moveVector.Y = -stickToGroundForce;
        else if (hasRoofObstacle) moveVector.Y = ROOF_BREAK_FORCE;
        else moveVector.Y = FallSpeed.Limit(moveVector.Y, characterController.velocity.Y) + Physics.gravity.Y * gravityMultiplier * Time.deltaTime;
        // Comes last, because the grounded branch above would otherwise overwrite the take-off
        // speed.
        TryJump();
    }
    protected override void UpdateMovement() => ApplyMovement(moveVector);
    protected virtual void ApplyMovement(Vector3 velocity)
    {
        // Move takes a displacement, hence the multiplication by frame time.
        collisionFlags = characterController.Move(velocity * Time.deltaTime);
        RaiseMove(characterController.velocity);
    }

    public virtual void OnControllerColliderHit(ControllerColliderHit hit)
    {
        // Contact with nothing but the ground is skipped, so the body does not shove what it
        // stands on. Kinematic bodies do not react to forces.
        if (collisionFlags != CollisionFlags.Below && hit.rigidbody is { isKinematic: false } body)
            body.AddForceAtPosition(characterController.velocity * Push, hit.point, ForceMode.Impulse);
    }

    public float GetStickToGroundForce() => stickToGroundForce;
    public void SetStickToGroundForce(float value) => stickToGroundForce = value;
    public float GetGroundCheckRange() => groundCheckRange;
    public void SetGroundCheckRange(float value) => groundCheckRange = value;
    public CharacterController GetCharacterController() => characterController;
    public void SetCharacterController(CharacterController value) => characterController = value;
    public CollisionFlags GetCollisionFlags() => collisionFlags;
}
