/*
 * Connects the player movement step to a Rigidbody with a capsule, both fetched in Awake. Each
 * physics step probes the ground, runs the movement step, which writes the body's velocity, and
 * then picks the capsule's friction for the current situation. Because the velocity lives in the
 * rigidbody, pushes from other bodies show up in GetVelocity.
 */
namespace VantorFPSRuntime.SystemModules.ControllerSystems;

/// <summary>A player controller that moves a rigidbody capsule in the physics step, so it can be pushed.</summary>
public class PlayerRigidbodyController : PlayerController
{
    [NotCloned] private Rigidbody rigidbody = null!;
    [NotCloned] private CapsuleCollider capsuleCollider = null!;
    [NotCloned] private PhysicsMaterial idlePhysicMaterial = null!, movePhysicMaterial = null!, airPhysicMaterial = null!;

    public Rigidbody GetRigidbody() => rigidbody;
    public CapsuleCollider GetCapsuleCollider() => capsuleCollider;

    protected override void Awake()
    {
        (rigidbody, capsuleCollider) = (GetComponent<Rigidbody>()!, GetComponent<CapsuleCollider>()!);
        // The three materials are created once here and only swapped afterwards, so the physics
        // step allocates none. Override the Copy methods to change their values.
        CopyIdlePhysicMaterial(out idlePhysicMaterial);
        CopyMovePhysicMaterial(out movePhysicMaterial);
        CopyAirPhysicMaterial(out airPhysicMaterial);
    }

    protected override void FixedUpdate()
    {
        // Must run before the material is chosen, which depends on this step's isGrounded.
        base.FixedUpdate();
        UpdatePhysicMaterial();
    }

    public override void Restore()
    {
        base.Restore();
        // The base clears only the controller's own values; without this line the body would keep
        // moving at its last velocity.
        rigidbody.velocity = default;
    }

    public override Vector3 GetVelocity() => rigidbody.velocity;
    public override UpdateMode GetUpdateMode() => UpdateMode.PhysicsStep;
    /// <summary>
    /// No time factor here: the physics engine turns velocity into displacement itself.
    /// </summary>
    protected override void Move(Vector3 velocity) => rigidbody.velocity = velocity;

    public override void CopyBounds(out Vector3 center, out float height) => (center, height) = (capsuleCollider.center, capsuleCollider.height);
    public override void EditBounds(Vector3 center, float height) => (capsuleCollider.center, capsuleCollider.height) = (center, height);

    /// <summary>High friction when idle, so the body doesn't slide; none in the air, so it doesn't stick to walls.</summary>
    protected virtual void UpdatePhysicMaterial() =>
        capsuleCollider.sharedMaterial = !isGrounded ? airPhysicMaterial : HasInput ? movePhysicMaterial : idlePhysicMaterial;
    protected virtual void CopyIdlePhysicMaterial(out PhysicsMaterial material) =>
        material = new("Idle Physic Material") { friction = 1, frictionCombine = SurfaceCombine.Maximum, bounceCombine = SurfaceCombine.Minimum };
    /// <summary>
    /// Friction is multiplied by the other surface's: 0.25 against 0.8 gives 0.2.
    /// </summary>
    protected virtual void CopyMovePhysicMaterial(out PhysicsMaterial material) =>
        material = new("Move Physic Material") { friction = 0.25f, frictionCombine = SurfaceCombine.Multiply, bounceCombine = SurfaceCombine.Minimum };
    protected virtual void CopyAirPhysicMaterial(out PhysicsMaterial material) =>
        material = new("Air Physic Material") { friction = 0, frictionCombine = SurfaceCombine.Minimum, bounceCombine = SurfaceCombine.Minimum };
}
