using VantorFPSRuntime.CoreModules.Coroutines;

namespace VantorFPSRuntime.SystemModules.ControllerModules;

/// <summary>A self-contained controller that moves a rigidbody capsule in the physics step, so it can be pushed.</summary>
public class FPRigidbodyController : FPController
{
    /// <summary>If the ground probe still hits after this many seconds, the jump was blocked, for example by a ceiling.</summary>
    private const float MaxTakeOffTime = 1;
    /// <summary>
    /// The ground probe is wider than the body, so it also meets what stands beside it. In capsule radii from the axis; further out, even a horizontal edge is
    /// too steep to stand on.
    /// </summary>
    private const float MaxFoothold = 0.9f;

    /// <summary>Shortens the ground probe by this fraction of the capsule's radius.</summary>
    public float groundCheckRatio = 0.87f;
    public float groundStickForce = 1.1f;
    [NotCloned] private Rigidbody rigidbody = null!;
    [NotCloned] private CapsuleCollider capsuleCollider = null!;
    [NotCloned] private bool isGroundedJumped, actualGrounded, isSupported;
    [NotCloned] private float appliedVerticalSpeed;
    [NotCloned] private CoroutineObject breakGroundedJump = null!;
    /// <summary>The horizontal normal of a prop beside the feet, or zero.</summary>
    [NotCloned] private Vector3 sideNormal;
    [NotCloned] private readonly PhysicsMaterial
        frictionPhysics = new("FrictionPhysics") { friction = 0.25f, frictionCombine = SurfaceCombine.Multiply, bounceCombine = SurfaceCombine.Minimum },
        maxFrictionPhysics = new("MaxFrictionPhysics") { friction = 1, frictionCombine = SurfaceCombine.Maximum, bounceCombine = SurfaceCombine.Minimum },
        slippyPhysics = new("SlippyPhysics") { friction = 0, frictionCombine = SurfaceCombine.Minimum, bounceCombine = SurfaceCombine.Minimum };

    public FPRigidbodyController() => groundCheckRadius = 0.3f;

    public CollisionFlags GetCollisionFlags() => CollisionFlags.None;
    public override Vector3 GetVelocity() => rigidbody.velocity;

    protected override (Vector3 Center, float Height) Capsule
    {
        get => (capsuleCollider.center, capsuleCollider.height);
        set => (capsuleCollider.center, capsuleCollider.height) = value;
    }
    protected override float SkinWidth => 0;
    protected override bool HasRoomToStand()
    {
        float width = capsuleCollider.radius * 0.9f;
        return !Physics.SphereCast(transform.TransformPoint(crouchControllerCenter), width, transform.up,
            defaultControllerHeight - width - crouchControllerCenter.Y, out _, roofCullingLayer, TriggerQuery.Ignore);
    }

    protected override void Awake()
    {
        (rigidbody, capsuleCollider, breakGroundedJump) = (GetComponent<Rigidbody>()!, GetComponent<CapsuleCollider>()!, new(this));
        base.Awake();
    }
    protected override void OnEnable()
    {
        base.OnEnable();
        isGroundedJumped = false; // deactivation ends the routine that would release it
    }
    public override void SetLocomotionType(LocomotionType type)
    {
        base.SetLocomotionType(type);
        (rigidbody.velocity, appliedVerticalSpeed, isSupported) = (default, 0, false);
        rigidbody.isKinematic = type != LocomotionType.Movement;
    }

    protected override void FixedUpdate()
    {
        if (locomotionType == LocomotionType.Movement) ApplyMovement(moveVector);
        CheckWallObstacle();
        CheckRoofObstacle();
    }
    private Vector3 WorldCenter => transform.TransformPoint(capsuleCollider.center);
    protected virtual void CheckWallObstacle() => hasWallObstacle = finalMoveDirection != default
        && Physics.Raycast(WorldCenter, finalMoveDirection, wallCheckRange + capsuleCollider.radius, out wallHitInfo, wallCullingLayer, TriggerQuery.Ignore);
    protected virtual void CheckRoofObstacle() =>
        hasRoofObstacle = Physics.CheckSphere(WorldCenter + transform.up * capsuleCollider.center.Y, roofCheckRadius, roofCullingLayer, TriggerQuery.Ignore);
    protected virtual void ApplyMovement(Vector3 velocity)
    {
        // Keep the gravity added since the last step, but drop the fall speed that collisions removed.
        float lost = FallSpeed.Limit(appliedVerticalSpeed, rigidbody.velocity.Y) - appliedVerticalSpeed;
        isSupported = FallSpeed.IsSupported(appliedVerticalSpeed, rigidbody.velocity.Y);
        if (!isGrounded && velocity.Y < 0) moveVector.Y = velocity.Y = MathF.Min(velocity.Y + lost, 0);
        (rigidbody.velocity, appliedVerticalSpeed) = (velocity, velocity.Y);
        RaiseMove(velocity);
    }

    protected override void UpdateProbes() => CheckGrounded();
    protected virtual void CheckGrounded()
    {
        Vector3 center = capsuleCollider.center;
        bool hit = Physics.SphereCast(WorldCenter, groundCheckRadius, -transform.up,
            center.Y - capsuleCollider.radius * groundCheckRatio, out groundHitInfo, groundCullingLayer, TriggerQuery.Ignore);
        sideNormal = default;
        if (hit && ((groundHitInfo.point - transform.position) with { Y = 0 }).Length() > capsuleCollider.radius * MaxFoothold)
        {
            sideNormal = groundHitInfo.normal with { Y = 0 };
            (hit, groundHitInfo) = (false, default);
        }
        actualGrounded = hit || isSupported;
        // Just after a jump the probe still hits the ground; ignore it.
        if (!actualGrounded) isGroundedJumped = false;
        isGrounded = actualGrounded && !isGroundedJumped;
        capsuleCollider.sharedMaterial = !isGrounded || !hit ? slippyPhysics : HasInput ? frictionPhysics : maxFrictionPhysics;
    }

    protected override void CalculateDirection()
    {
        base.CalculateDirection();
        // A prop beside the body blocks only the way into it.
        if (sideNormal == default) return;
        Vector3 side = Vector3.Normalize(sideNormal);
        movementDirection = finalMoveDirection -= side * MathF.Min(Vector3.Dot(finalMoveDirection, side), 0);
    }
    /// <summary>A wall blocks only the part of the movement that goes into it.</summary>
    private Vector3 GroundVelocity =>
        hasWallObstacle ? DesiredVelocity - wallHitInfo.normal * MathF.Min(Vector3.Dot(DesiredVelocity, wallHitInfo.normal), 0) : DesiredVelocity;
    protected override void CalculateMoveVector()
    {
        if (isGrounded) moveVector = GroundVelocity;
        else if (airControl) SteerInAir();
    }
    protected override void ApplyGravity()
    {
        if (!isGrounded)
        {
            moveVector += Physics.gravity * (gravityMultiplier * Time.deltaTime);
            if (hasRoofObstacle) moveVector.Y = ROOF_BREAK_FORCE;
        }
        else moveVector -= transform.up * groundStickForce;
        if (!TryJump()) return;
        (isGroundedJumped, isGrounded) = (true, false);
        breakGroundedJump.Start(BreakGroundedJump, force: true);
    }
    protected virtual IEnumerator BreakGroundedJump()
    {
        yield return new WaitSeconds(MaxTakeOffTime);
        if (actualGrounded) isGroundedJumped = false;
    }
}
