using System.Numerics;
using Jitter2.Collision.Shapes;

namespace Tolerance.Engine;

/// <summary>The sides on which a move was blocked.</summary>
[Flags]
public enum CollisionFlags { None = 0, Sides = 1, Above = 2, Below = 4 }

/// <summary>A hit during a move. The normal points towards the character.</summary>
/// <param name="speed">The impact speed along the normal in metres per second, as used for fall damage.</param>
public readonly record struct ControllerColliderHit(CharacterController controller, Collider collider, Vector3 point, Vector3 normal, float speed)
{
    public Rigidbody? rigidbody => collider.attachedRigidbody;
}

/// <summary>For components on a <see cref="CharacterController"/>'s object: called after a move, once for each hit.</summary>
public interface IControllerColliderHit { void OnControllerColliderHit(ControllerColliderHit hit); }

/// <summary>
/// A kinematic character controller: an upright capsule that slides along walls, climbs steps and gentle slopes, rides moving platforms and is pushed aside by
/// moving colliders. It applies no gravity.
/// </summary>
public sealed class CharacterController : Collider
{
    /// <summary>A platform that moves further in one frame has teleported and doesn't carry the character.</summary>
    private const float MaxPlatformMove = 2;
    /// <summary>How many seconds the steepest recent ground normal is remembered.</summary>
    private const float SlopeMemory = 0.15f;

    private Vector3 center_;
    private float radius_ = 0.5f, height_ = 2;

    /// <summary>In degrees.</summary>
    public float slopeLimit = 45;
    /// <summary>The highest step that it can walk up.</summary>
    public float stepOffset = 0.3f;
    /// <summary>The gap kept around the capsule. The object's origin is on the ground when the centre is half the height plus this gap above it.</summary>
    public float skinWidth = 0.02f;

    [NotCloned] private readonly CapsuleMover mover;
    [NotCloned] private float previousNormalAge;
    [NotCloned] private Vector3 groundNormal, previousNormal = Vector3.UnitY, lastPosition, positionOnGround, platformVelocity;
    [NotCloned] private Transform? ground;
    [NotCloned] private Collider? groundCollider;
    [NotCloned] private int groundVersion;

    public CharacterController() => mover = new(this);

    public Vector3 center { get => center_; set { center_ = value; Resize(); } }
    public float radius { get => radius_; set { radius_ = value; Resize(); } }
    /// <summary>The total height, including the caps.</summary>
    public float height { get => height_; set { height_ = value; Resize(); } }

    /// <summary>Whether the last move ended on walkable ground.</summary>
    [field: NotCloned] public bool isGrounded { get; private set; }
    /// <summary>The actual velocity of the last move, excluding platform motion.</summary>
    [field: NotCloned] public Vector3 velocity { get; private set; }
    [field: NotCloned] public CollisionFlags collisionFlags { get; private set; }

    private float ScaledRadius => MathF.Max(radius_ * MathF.Max(MathF.Abs(transform.lossyScale.X), MathF.Abs(transform.lossyScale.Z)), 0.001f);
    private float SegmentLength => MathF.Max(height_ * MathF.Abs(transform.lossyScale.Y) - 2 * ScaledRadius, 0.0005f);

    internal override void Build(Vector3 scale, ShapeList into) =>
        into.Add(new CapsuleShape(ScaledRadius * SolverUnits.PerMetre, SegmentLength * SolverUnits.PerMetre), center_ * scale);

    /// <summary>Resizes the shape in place, so that crouching raises no trigger events.</summary>
    private void Resize()
    {
        if (Shapes is not [PlacedShape { OriginalShape: CapsuleShape capsule } shape] || Body is null) { InvalidateShapes(); return; }
        (capsule.Radius, capsule.Length) = (ScaledRadius * SolverUnits.PerMetre, SegmentLength * SolverUnits.PerMetre);
        shape.Translation = shape.LocalPosition = center_ * BuiltScale * SolverUnits.PerMetre;
    }

    /// <summary>Whether the capsule would fit at another height with its feet in place; check it before standing up.</summary>
    public bool HasRoom(float height)
    {
        Prepare(default);
        mover.Length += (height - height_) * MathF.Abs(transform.lossyScale.Y);
        return mover.IsFree();
    }

    /// <param name="seconds">The duration of the move; defaults to the frame's.</param>
    public CollisionFlags Move(Vector3 motion, float seconds = 0)
    {
        if (!isActiveAndEnabled) return collisionFlags = CollisionFlags.None;
        if (seconds <= 0) seconds = Time.deltaTime;
        // Teleported by the game, or the ground no longer collides with the character, like a crate that it has picked up.
        if (transform.position != lastPosition || groundCollider is not null && !Physics.CanCollide(this, groundCollider))
            (isGrounded, ground, groundCollider, platformVelocity) = (false, null, null, default);
        Vector3 carried = PlatformMotion(seconds);
        Prepare(motion + carried);
        Vector3 start = mover.Foot;
        if (carried != Vector3.Zero) mover.Slide(carried);
        mover.Depenetrate();
        Vector3 begun = mover.Foot;
        mover.Move(motion, isGrounded, groundNormal, previousNormal);
        velocity = seconds > 0 ? (mover.Foot - begun) / seconds : Vector3.Zero;
        if (mover.Foot != start) transform.position += mover.Foot - start;
        lastPosition = transform.position;
        UpdateGround(mover.Ground, seconds);
        return ReportHits(seconds > 0 ? motion / seconds : default);
    }

    /// <summary>How far the platform has moved since the last move; in the air, the momentum inherited from it.</summary>
    private Vector3 PlatformMotion(float seconds)
    {
        if (ground is null) return platformVelocity * seconds;
        platformVelocity *= 0.8f; // decay slowly: a platform moved by physics steps is still in some frames
        if (!ground.sceneObject.IsAlive() || ground.Version == groundVersion) return Vector3.Zero;
        Vector3 carried = ground.TransformPoint(positionOnGround) - lastPosition;
        if (carried.LengthSquared() > MaxPlatformMove * MaxPlatformMove) return Vector3.Zero;
        if (seconds > 0) platformVelocity = carried with { Y = 0 } / seconds;
        return carried;
    }

    private void UpdateGround(CapsuleHit? on, float seconds)
    {
        isGrounded = on is not null;
        groundNormal = on is { } floor && floor.Normal.Y >= mover.MinGroundNormalY ? floor.Normal : Vector3.UnitY;
        previousNormalAge += seconds;
        if (groundNormal.Y <= previousNormal.Y || previousNormalAge > SlopeMemory) (previousNormal, previousNormalAge) = (groundNormal, 0);
        groundCollider = on?.Other;
        if (on is not { } hit) { ground = null; return; }
        ground = hit.Other.attachedRigidbody?.transform ?? hit.Other.transform;
        groundVersion = ground.Version;
        positionOnGround = ground.InverseTransformPoint(lastPosition);
    }

    /// <summary>Sets up the mover and gathers the nearby shapes.</summary>
    private void Prepare(Vector3 motion)
    {
        Physics.Simulation.Sync();
        Vector3 scale = transform.lossyScale, middle = transform.position + Vector3.Transform(center_ * scale, transform.rotation);
        (mover.Radius, mover.Skin, mover.Length) = (ScaledRadius, skinWidth, SegmentLength);
        (mover.MaxStepHeight, mover.MinGroundNormalY) = (stepOffset, MathF.Cos(slopeLimit * Angles.ToRadians) - 1e-4f);
        mover.Begin(middle, motion);
    }

    private CollisionFlags ReportHits(Vector3 desiredVelocity)
    {
        collisionFlags = isGrounded ? CollisionFlags.Below : CollisionFlags.None;
        foreach (CapsuleHit hit in mover.Hits)
            collisionFlags |= hit.IsGround ? CollisionFlags.Below : hit.Normal.Y < -0.7f ? CollisionFlags.Above : CollisionFlags.Sides;
        CollisionFlags flags = collisionFlags;
        Vector3 middle = mover.Origin;
        for (int i = 0; i < mover.Hits.Count; i++) // a listener may move this body again
        {
            CapsuleHit hit = mover.Hits[i];
            for (int c = 0; c < sceneObject.Components.Count && hit.Other.IsAlive(); c++)
            {
                if (sceneObject.Components[c] is not IControllerColliderHit listener || !sceneObject.Components[c].enabled) continue;
                try
                {
                    float into = MathF.Max(-Vector3.Dot(desiredVelocity, hit.Normal), 0);
                    listener.OnControllerColliderHit(new(this, hit.Other, hit.Point + middle, hit.Normal, into));
                }
                catch (Exception e) { Log.Failure(sceneObject.Components[c], nameof(IControllerColliderHit.OnControllerColliderHit), e); }
            }
        }
        return flags;
    }
}
