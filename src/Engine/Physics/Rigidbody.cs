using System.Numerics;
using Jitter2.Dynamics;
using Jitter2.LinearMath;

namespace Tolerance.Engine;

public enum ForceMode
{
    /// <summary>Applied over one physics step.</summary>
    Force,
    /// <summary>Applied instantly.</summary>
    Impulse,
    /// <summary>Like <see cref="Force"/> and <see cref="Impulse"/>, but independent of mass.</summary>
    Acceleration, VelocityChange,
}

[Flags]
public enum RigidbodyConstraints
{
    None = 0, FreezePositionX = 2, FreezePositionY = 4, FreezePositionZ = 8, FreezeRotationX = 16, FreezeRotationY = 32, FreezeRotationZ = 64,
    FreezePosition = 14, FreezeRotation = 112, FreezeAll = 126,
}

/// <summary>Discrete tests only each step's position; Continuous sweeps a fast body along its motion, so that it can't tunnel.</summary>
public enum CollisionDetectionMode { Discrete, Continuous }

/// <summary>Puts an object under physics simulation, with all colliders on it and its descendants.</summary>
public sealed class Rigidbody : Component
{
    private float mass_ = 1, drag_, angularDrag_ = 0.05f;
    private bool kinematic, gravity = true;
    private RigidbodyConstraints constraints_;
    [NotCloned] private PhysicsBody? body;

    public CollisionDetectionMode collisionDetectionMode;
    /// <summary>Interpolates the transform between steps, at the cost of one step of latency. For objects seen up close.</summary>
    public bool interpolate;
    /// <summary>In radians per second.</summary>
    public float maxAngularVelocity = 50;

    /// <summary>A kinematic body is moved by the game and ignores forces.</summary>
    public bool isKinematic
    {
        get => kinematic;
        set
        {
            if (kinematic == value) return;
            kinematic = value;
            ApplyMotion();
            if (awake && !kinematic) Body.ResetInterpolation();
        }
    }
    public bool useGravity { get => gravity; set { gravity = value; if (body is not null) { body.Solver.AffectedByGravity = value; WakeUp(); } } }
    public float mass { get => mass_; set { mass_ = MathF.Max(value, 1e-6f); body?.SetMass(); } }
    /// <summary>The fraction of speed lost per second.</summary>
    public float drag { get => drag_; set { drag_ = value; ApplyDrag(); } }
    public float angularDrag { get => angularDrag_; set { angularDrag_ = value; ApplyDrag(); } }
    public RigidbodyConstraints constraints { get => constraints_; set { constraints_ = value; ApplyConstraints(); } }
    public bool freezeRotation
    {
        get => (constraints_ & RigidbodyConstraints.FreezeRotation) == RigidbodyConstraints.FreezeRotation;
        set => constraints = value ? constraints_ | RigidbodyConstraints.FreezeRotation : constraints_ & ~RigidbodyConstraints.FreezeRotation;
    }

    public Vector3 velocity
    {
        get => body?.Solver.Data.Velocity.ToMetres() ?? Vector3.Zero;
        set { if (Body.IsDynamic && Validate(value)) { Body.Solver.Velocity = value.ToSolver(); Body.Wake(); } }
    }
    /// <summary>The rotation axis scaled by the speed in radians per second.</summary>
    public Vector3 angularVelocity
    {
        get => body?.Solver.Data.AngularVelocity ?? JVector.Zero;
        set { if (Body.IsDynamic && Validate(value)) { Body.Solver.AngularVelocity = value; Body.Wake(); } }
    }
    public Vector3 worldCenterOfMass { get { Body.Refresh(); Body.SyncFromTransform(); return Body.CenterOfMass; } }

    internal PhysicsBody Body
    {
        get
        {
            if (body is not null) return body;
            body = new PhysicsBody(transform, this);
            body.Solver.AffectedByGravity = gravity;
            ApplyDrag();
            ApplyConstraints();
            return body;
        }
    }

    protected override void Awake()
    {
        // Adopt colliders that were added first and have been static until now.
        var below = new List<Collider>();
        sceneObject.GetComponentsInChildren(below);
        foreach (Collider collider in below) if (collider.Body is not null) collider.AttachToBody();
    }
    protected override void OnEnable()
    {
        ApplyMotion();
        Body.ResetLastContact();
        Body.MarkDirty();
    }
    protected override void OnDisable() { ApplyMotion(); Body.MarkDirty(); }
    protected override void OnDestroy()
    {
        if (body is not { } old) return;
        foreach (Collider collider in old.Colliders.ToArray()) collider.AttachToBody();
        old.Remove();
        body = null;
    }

    public void AddForce(Vector3 force, ForceMode mode = ForceMode.Force)
    {
        if (PrepareForForce() && Validate(force)) Body.Solver.ApplyImpulse(ToImpulse(force, mode).ToSolver());
    }
    public void AddForceAtPosition(Vector3 force, Vector3 point, ForceMode mode = ForceMode.Force)
    {
        if (PrepareForForce() && Validate(force)) Body.Solver.ApplyImpulse(ToImpulse(force, mode).ToSolver(), point.ToSolver());
    }
    public void AddTorque(Vector3 torque, ForceMode mode = ForceMode.Force)
    {
        if (!PrepareForForce() || !Validate(torque)) return;
        RigidBody solver = Body.Solver;
        if (mode is ForceMode.Force or ForceMode.Acceleration) torque *= Time.fixedDeltaTime;
        solver.AngularVelocity += mode is ForceMode.Force or ForceMode.Impulse
            ? JVector.Transform(torque.ToSolver() * SolverUnits.PerMetre, solver.Data.InverseInertiaWorld) : (JVector)torque;
    }
    /// <summary>Adds a torque in local space.</summary>
    public void AddRelativeTorque(Vector3 torque, ForceMode mode = ForceMode.Force) => AddTorque(transform.TransformDirection(torque), mode);

    /// <summary>Pushes away from a point, with linear falloff to zero at the radius.</summary>
    /// <param name="upwards">Lowers the apparent origin by this distance, which adds lift.</param>
    public void AddExplosionForce(float force, Vector3 from, float radius, float upwards = 0, ForceMode mode = ForceMode.Force)
    {
        if (!PrepareForForce()) return;
        Vector3 nearest = ClosestPoint(from);
        float distance = Vector3.Distance(nearest, from);
        if (radius > 0 && distance >= radius) return;
        Vector3 direction = nearest - from + Vector3.UnitY * upwards;
        if (direction.LengthSquared() < 1e-8f) direction = worldCenterOfMass - from;
        direction = direction.LengthSquared() < 1e-8f ? Vector3.UnitY : Vector3.Normalize(direction);
        AddForceAtPosition(direction * (radius > 0 ? force * (1 - distance / radius) : force), nearest, mode);
    }
    /// <summary>The closest point on the colliders' bounding boxes.</summary>
    private Vector3 ClosestPoint(Vector3 to)
    {
        Vector3 best = worldCenterOfMass;
        float minDistance = float.MaxValue;
        foreach (Collider collider in Body.Colliders)
        {
            Bounds box = collider.bounds;
            Vector3 point = Vector3.Clamp(to, box.Min, box.Max);
            if (Vector3.DistanceSquared(point, to) is var distance && distance < minDistance) (best, minDistance) = (point, distance);
        }
        return best;
    }

    public bool IsSleeping() => !Body.Solver.IsActive;
    public void WakeUp() => Body.Wake();

    /// <summary>Updates the mass and pose and wakes the body. False if it is not dynamic.</summary>
    private bool PrepareForForce()
    {
        Body.Refresh();
        Body.SyncFromTransform();
        if (!Body.IsDynamic) return false;
        Body.Wake();
        return true;
    }

    private bool Validate(Vector3 push)
    {
        if (PhysicsBody.IsFinite(push)) return true;
        Log.Error($"{name}: ignored the non-finite force or velocity {push}");
        return false;
    }

    private Vector3 ToImpulse(Vector3 force, ForceMode mode) => mode switch
    {
        ForceMode.Force => force * Time.fixedDeltaTime,
        ForceMode.Acceleration => force * (Time.fixedDeltaTime * mass_),
        ForceMode.VelocityChange => force * mass_,
        _ => force,
    };

    private void ApplyMotion()
    {
        if (!awake) return;
        Body.Solver.MotionType = !isActiveAndEnabled ? MotionType.Static : kinematic ? MotionType.Kinematic : MotionType.Dynamic;
        if (Body.IsDynamic) Body.Wake();
    }

    private void ApplyDrag()
    {
        if (body is not null) body.Solver.Damping = (Loss(drag_), Loss(angularDrag_));
        static float Loss(float drag) => Math.Clamp(drag * Time.fixedDeltaTime, 0, 1);
    }
    private void ApplyConstraints()
    {
        // The solver's flags mark the free axes, in the same order, one bit lower.
        if (body is not null) body.Solver.AllowedMotion = MotionAxes.All & ~(MotionAxes)((int)constraints_ >> 1);
    }
}
