using System.Numerics;
using Jitter2.Collision;
using Jitter2.Collision.Shapes;
using Jitter2.Dynamics;
using Jitter2.LinearMath;

namespace Tolerance.Engine;

/// <summary>Links an object to its body in the solver. The solver's origin is the centre of mass, so the two positions differ.</summary>
internal sealed class PhysicsBody
{
    /// <summary>A longer move in one step counts as a teleport and pushes nothing.</summary>
    private const float MaxStepDistance = 2;
    /// <summary>
    /// Angular speed lost per step in contact, for a half width of one metre. It scales with the inverse square of the size: a drum hardly slows down, a small
    /// tube soon stops.
    /// </summary>
    private const float RollingResistance = 1e-4f;
    /// <summary>A fraction of the largest moment of inertia, added to all axes: long thin bodies would otherwise spin up by themselves.</summary>
    private const float MinInertiaRatio = 0.1f;

    public readonly Transform Transform;
    /// <summary>Null for a static collider.</summary>
    public readonly Rigidbody? Owner;
    public readonly RigidBody Solver;
    public readonly List<Collider> Colliders = [];
    private readonly List<Collider> inSolver = [];
    private Vector3 center;
    private int shapeHash;
    private bool dirty, placed, removed, hasChildColliders, woken;
    /// <summary>Whether it waits for the next sync, and whether its colliders may belong to another body by now.</summary>
    private bool moved, reparented;
    private int seenVersion;
    // The pose after the last physics step and after the one before.
    private Vector3 stepPosition, previousPosition;
    private Quaternion stepRotation, previousRotation;
    private bool interpolating;
    /// <summary>Where an interpolated object was last shown, which is a little behind its body.</summary>
    private Vector3? shownPosition;
    private JVector savedVelocity, savedAngularVelocity;

    /// <summary>The index in the simulation's body list, or -1.</summary>
    public int Index = -1;
    /// <summary>A swept body has no shapes in the solver; <see cref="ContinuousCollision"/> finds its collisions.</summary>
    public bool IsSwept { get; private set; }
    /// <summary>Whether it moves in this step. Swept bodies test moving bodies separately from stationary ones.</summary>
    public bool Moving;
    /// <summary>The last step in which it had a contact.</summary>
    public int LastContactStep;
    public float SmallestHalfWidth { get; private set; }

    /// <summary>Contacts from before a teleport or reactivation must not prevent sweeping.</summary>
    public void ResetLastContact() => LastContactStep = int.MinValue / 2;

    public PhysicsBody(Transform transform, Rigidbody? owner)
    {
        (Transform, Owner) = (transform, owner);
        Solver = Physics.Simulation.World.CreateRigidBody();
        (Solver.MotionType, Solver.Tag) = (MotionType.Static, owner);
        Solver.DeactivationThreshold = (Solver.DeactivationThreshold.angular, Solver.DeactivationThreshold.linear * SolverUnits.PerMetre);
        ResetLastContact();
        transform.Moved += OnMoved;
    }

    /// <summary>Called when its own transform or that of a collider moves.</summary>
    public void OnMoved(bool reparented)
    {
        this.reparented |= reparented;
        if (moved || Index < 0) return; // out of play it needn't follow: it is placed when it returns
        moved = true;
        Physics.Simulation.Moved.Add(this);
    }

    public bool IsDynamic => Solver.Data.MotionType == MotionType.Dynamic;

    public void MarkDirty()
    {
        if (dirty || removed) return;
        dirty = true;
        Physics.Simulation.Dirty.Add(this);
    }

    /// <summary>Rebuilds the solver's shapes and mass from the colliders, if they have changed.</summary>
    public void Refresh()
    {
        if (!dirty || removed) return;
        dirty = false;
        bool inPlay = Colliders.Count > 0 || Owner is { isActiveAndEnabled: true };
        if (inPlay) Physics.Simulation.Add(this); else { Physics.Simulation.Remove(this); placed = IsSwept = false; }
        for (int i = inSolver.Count - 1; i >= 0; i--)
            if (inSolver[i].Body != this || inSolver[i].Shapes is null) RemoveShapes(inSolver[i]);
        if (!inPlay) return;
        int hash = 17;
        foreach (Collider collider in Colliders)
        {
            Vector3 scale = collider.transform.lossyScale;
            if (collider.Shapes is null || collider.BuiltScale != scale)
            {
                RemoveShapes(collider);
                var list = new ShapeList(collider);
                collider.Build(scale * SolverUnits.PerMetre, list);
                (collider.Shapes, collider.BuiltScale) = ([.. list.Shapes], scale);
            }
            foreach (RigidBodyShape shape in collider.Shapes) hash = HashCode.Combine(hash, shape.ShapeId);
        }
        if (hash != shapeHash) { shapeHash = hash; FindCenter(); }
        // Position it before adding the shapes, or the broad phase would insert every triangle twice.
        if (!placed) Teleport();
        EnterBroadPhase();
    }

    private void FindCenter()
    {
        center = Vector3.Zero;
        SmallestHalfWidth = float.MaxValue;
        PlaceShapes();
        if (Owner is null || Colliders.Count == 0) return;
        float mass = 0;
        JVector sum = JVector.Zero;
        foreach (Collider collider in Colliders)
        {
            SmallestHalfWidth = MathF.Min(SmallestHalfWidth, collider.SmallestHalfWidth(collider.BuiltScale));
            foreach (RigidBodyShape shape in collider.Shapes!)
            {
                shape.CalculateMassInertia(out _, out JVector position, out float part);
                (sum, mass) = (sum + position * part, mass + part);
            }
        }
        if (mass <= 0) return;
        center = (sum * (1 / mass)).ToMetres();
        PlaceShapes();
        SetMass();
        placed = false;
    }

    /// <summary>Computes the inertia from the owner's mass, assuming uniform density.</summary>
    public void SetMass()
    {
        if (Owner is null) return;
        float mass = 0;
        JSymmetricMatrix inertia = JSymmetricMatrix.Zero;
        foreach (Collider collider in Colliders.Where(static collider => !collider.isTrigger))
            foreach (RigidBodyShape shape in collider.Shapes ?? [])
            {
                shape.CalculateMassInertia(out JSymmetricMatrix part, out _, out float partMass);
                (inertia, mass) = (inertia + part, mass + partMass);
            }
        if (mass <= 0) Solver.SetMassInertia(JSymmetricMatrix.Identity * (Owner.mass * SolverUnits.PerMetre * SolverUnits.PerMetre), Owner.mass);
        else
        {
            inertia += JSymmetricMatrix.Identity * (MinInertiaRatio * MathF.Max(inertia.M11, MathF.Max(inertia.M22, inertia.M33)));
            Solver.SetMassInertia(inertia * (Owner.mass / mass), Owner.mass);
        }
    }

    private void PlaceShapes()
    {
        hasChildColliders = false;
        foreach (Collider collider in Colliders)
        {
            (Vector3 offset, Quaternion rotation) = (Vector3.Zero, Quaternion.Identity);
            if (collider.transform != Transform)
            {
                hasChildColliders = true;
                (offset, rotation) = (collider.PositionOnBody, collider.RotationOnBody) = LocalPose(collider);
            }
            foreach (RigidBodyShape shape in collider.Shapes!)
                if (shape is PlacedShape placedShape)
                {
                    placedShape.Translation = (offset - center).ToSolver() + Vector3.Transform(placedShape.LocalPosition, rotation);
                    placedShape.Transformation = JMatrix.CreateFromQuaternion(rotation * placedShape.LocalRotation);
                }
        }
    }

    private void RemoveShapes(Collider collider)
    {
        if (!inSolver.Remove(collider)) return;
        for (int i = Solver.Shapes.Count - 1; i >= 0; i--)
            if (ShapeList.OwnerOf(Solver.Shapes[i]) == collider) Solver.RemoveShape(Solver.Shapes[i], MassInertiaUpdateMode.Preserve);
    }

    /// <summary>Removes the shapes from the broad phase while the body is swept.</summary>
    public void BeginSweeping()
    {
        if (IsSwept) return;
        IsSwept = true;
        for (int i = inSolver.Count - 1; i >= 0; i--) RemoveShapes(inSolver[i]);
    }

    /// <summary>Adds the shapes to the broad phase, ending any sweeping.</summary>
    public void EnterBroadPhase()
    {
        IsSwept = false;
        foreach (Collider collider in Colliders)
        {
            if (inSolver.Contains(collider)) continue;
            inSolver.Add(collider);
            foreach (RigidBodyShape shape in collider.Shapes!) Solver.AddShape(shape, MassInertiaUpdateMode.Preserve);
        }
    }

    /// <summary>Wakes the body, or keeps it awake, after an outside change.</summary>
    public void Wake()
    {
        Solver.SetActivationState(true);
        if (woken) return;
        woken = true;
        Physics.Simulation.Woken.Add(this);
    }

    public void BeforeStep()
    {
        if (removed) return;
        // An impulse can give a small body a huge spin, which friction would turn into speed within the step.
        if (IsDynamic && Solver.Data.AngularVelocity.Length() is var wanted && wanted > Owner!.maxAngularVelocity)
            Solver.Data.AngularVelocity *= Owner.maxAngularVelocity / wanted;
        (savedVelocity, savedAngularVelocity) = (Solver.Data.Velocity, Solver.Data.AngularVelocity);
    }

    /// <summary>The solver still puts a body to sleep if it was about to when it was woken: restore its velocity and wake it again.</summary>
    public void AfterStep()
    {
        if (!woken) return;
        woken = false;
        if (removed || !IsDynamic || Solver.IsActive) return;
        (Solver.Velocity, Solver.AngularVelocity) = (savedVelocity, savedAngularVelocity);
        Solver.SetActivationState(true);
    }

    public Vector3 CenterOfMass => Solver.Data.Position.ToMetres();

    /// <summary>Brings a moved body up to date for a cast.</summary>
    /// <param name="layers">A collider without a rigidbody on any other layer can wait.</param>
    /// <returns>False if it waits.</returns>
    public bool TrySync(int layers)
    {
        if (Index >= 0 && Owner is null && (layers & 1 << Transform.sceneObject.layer) == 0) return false;
        moved = false;
        if (Index >= 0) SyncFromTransform();
        return true;
    }

    /// <summary>Updates the solver after the game has moved the object.</summary>
    public void SyncFromTransform()
    {
        bool mayChangeBody = reparented;
        reparented = false;
        if (hasChildColliders) SyncChildColliders(mayChangeBody);
        if (Transform.Version == seenVersion) return;
        seenVersion = Transform.Version;
        for (int i = Colliders.Count - 1; i >= 0; i--)
        {
            if (Colliders[i].transform.lossyScale != Colliders[i].BuiltScale) MarkDirty();
            if (Owner is not null) continue;
            if (mayChangeBody) Colliders[i].AttachToBody(); else Colliders[i].OnBodyMoved();
        }
        if (Index >= 0) Physics.Simulation.Track(this);
        Refresh();
        (Vector3 position, Quaternion rotation) = (Transform.position, Transform.rotation);
        if (!IsFinite(position) || !float.IsFinite(rotation.LengthSquared())) { RestoreLastPose(); return; }
        bool isOnlyTurned = IsDynamic && position == shownPosition;
        if (isOnlyTurned) position = stepPosition; // or each turn would take the body back to where it is shown
        Place((position + Vector3.Transform(center, rotation)).ToSolver(), rotation);
        shownPosition = null;
        if (!IsDynamic) return;
        (stepRotation, previousRotation) = (rotation, rotation);
        Wake();
        if (isOnlyTurned) { shownPosition = Transform.position; return; }
        (stepPosition, previousPosition) = (position, position); // a teleport: don't interpolate
        ResetLastContact();
    }

    /// <summary>
    /// Moves the solver's body. The broad phase keeps a margin around every shape: one that is still inside needs no new place there, and the many small parts
    /// of an animated character seldom do.
    /// </summary>
    private void Place(JVector position, Quaternion rotation)
    {
        Solver.Data.Orientation = rotation;
        if (Solver.Data.MotionType != MotionType.Kinematic) { Solver.Position = position; return; }
        Solver.Data.Position = position;
        Solver.ClearContactCache();
        Solver.SetActivationState(true);
        DynamicTree tree = Physics.Simulation.World.DynamicTree;
        foreach (RigidBodyShape shape in Solver.Shapes)
        {
            shape.UpdateWorldBoundingBox();
            if (!tree.Nodes[((IDynamicTreeProxy)shape).NodePtr].ExpandedBox.Contains(shape.WorldBoundingBox)) tree.Update(shape);
        }
    }

    /// <summary>A body that was moved while it wasn't dynamic must not be shown on the way from where it last was.</summary>
    public void ResetInterpolation() =>
        (stepPosition, stepRotation, previousPosition, previousRotation) = (Transform.position, Transform.rotation, Transform.position, Transform.rotation);

    public static bool IsFinite(Vector3 transform) => float.IsFinite(transform.LengthSquared());

    /// <summary>Reverts a NaN or infinite pose, which would otherwise spread to every body in contact.</summary>
    private void RestoreLastPose()
    {
        Log.Error($"{Transform.name} had a non-finite pose at {Transform.position} and was reset to {stepPosition}");
        Transform.SetPositionAndRotation(stepPosition, stepRotation == default ? Quaternion.Identity : stepRotation);
        if (IsDynamic) (Solver.Velocity, Solver.AngularVelocity) = (JVector.Zero, JVector.Zero);
        // The last pose or a parent's may be non-finite too; then there is nothing to sync.
        if (IsFinite(Transform.position) && float.IsFinite(Transform.rotation.LengthSquared())) SyncFromTransform();
    }

    /// <summary>Colliders on child objects may move relative to the body, or be reparented.</summary>
    private void SyncChildColliders(bool mayChangeBody)
    {
        bool moved = false;
        for (int i = Colliders.Count - 1; i >= 0; i--)
        {
            Collider part = Colliders[i];
            if (part.transform == Transform || part.transform.Version == part.SeenVersion) continue;
            part.SeenVersion = part.transform.Version;
            if (mayChangeBody) part.AttachToBody();
            if (part.Body != this) continue;
            (Vector3 position, Quaternion rotation) = LocalPose(part);
            if (Vector3.DistanceSquared(position, part.PositionOnBody) < 1e-8f && MathF.Abs(Quaternion.Dot(rotation, part.RotationOnBody)) > 0.999999f)
                continue;
            moved = true;
        }
        if (moved) { PlaceShapes(); Solver.Position = Solver.Position; }
        Refresh();
    }

    private (Vector3 Position, Quaternion Rotation) LocalPose(Collider part)
    {
        Quaternion toBody = Quaternion.Conjugate(Transform.rotation);
        return (Vector3.Transform(part.transform.position - Transform.position, toBody), toBody * part.transform.rotation);
    }

    private void Teleport()
    {
        placed = true;
        seenVersion = Transform.Version - 1;
        SyncFromTransform();
        (stepPosition, stepRotation) = (Transform.position, Transform.rotation);
    }

    /// <summary>Turns a transform's move since the last step into a velocity, so that it pushes other bodies and swept bodies hit it.</summary>
    public void DriveKinematic(float seconds)
    {
        if (IsDynamic) return;
        (Vector3 from, Quaternion fromRotation) = (stepPosition, stepRotation);
        (stepPosition, stepRotation) = (Transform.position, Transform.rotation);
        bool still = from == stepPosition && fromRotation == stepRotation;
        if (still || Vector3.DistanceSquared(from, stepPosition) > MaxStepDistance * MaxStepDistance)
        {
            if (Solver.Data.MotionType == MotionType.Kinematic && (Solver.Data.Velocity != JVector.Zero || Solver.Data.AngularVelocity != JVector.Zero))
                (Solver.Velocity, Solver.AngularVelocity) = (JVector.Zero, JVector.Zero);
            if (!still || Owner is not null) return;
            Moving = false;
            Physics.Simulation.Untrack(this);
            return;
        }
        if (Solver.Data.MotionType == MotionType.Static) Solver.MotionType = MotionType.Kinematic;
        JVector start = (from + Vector3.Transform(center, fromRotation)).ToSolver(), end = (stepPosition + Vector3.Transform(center, stepRotation)).ToSolver();
        Place(start, fromRotation);
        Solver.Velocity = (end - start) * (1 / seconds);
        Solver.AngularVelocity = RotationVector(fromRotation, stepRotation) / seconds;
    }

    private static Vector3 RotationVector(Quaternion from, Quaternion to)
    {
        Quaternion rotation = to * Quaternion.Conjugate(from);
        if (rotation.W < 0) rotation = -rotation;
        Vector3 axis = new(rotation.X, rotation.Y, rotation.Z);
        float sine = axis.Length();
        return sine < 1e-6f ? Vector3.Zero : axis * (2 * MathF.Atan2(sine, rotation.W) / sine);
    }

    /// <summary>Copies a dynamic body's pose to its transform, or snaps a kinematic body to its exact target.</summary>
    public void SyncToTransform(TunnelGuard guard)
    {
        if (!IsDynamic)
        {
            if (Solver.Data.MotionType != MotionType.Kinematic || Solver.Data.Velocity == JVector.Zero && Solver.Data.AngularVelocity == JVector.Zero) return;
            Solver.Data.Orientation = stepRotation;
            Solver.Data.Position = (stepPosition + Vector3.Transform(center, stepRotation)).ToSolver();
            return;
        }
        if (!Solver.Data.IsActive) return;
        if (!IsSwept) guard.Constrain(this, (stepPosition + Vector3.Transform(center, stepRotation)).ToSolver());
        if (Solver.Data.AngularVelocity.Length() is > 0 and var spin)
        {
            float kept = MathF.Min(spin, Owner!.maxAngularVelocity);
            if (LastContactStep == Physics.Simulation.StepCount) kept = MathF.Max(kept - RollingResistance / (SmallestHalfWidth * SmallestHalfWidth), 0);
            if (kept < spin) Solver.Data.AngularVelocity *= kept / spin;
        }
        Quaternion rotation = Solver.Data.Orientation;
        (previousPosition, previousRotation) = (stepPosition, stepRotation);
        (stepPosition, stepRotation) = (CenterOfMass - Vector3.Transform(center, rotation), rotation);
        MoveTransform(stepPosition, rotation);
    }

    /// <summary>Moves the object to where the solver has its body.</summary>
    private void MoveTransform(Vector3 position, Quaternion rotation)
    {
        bool waits = moved;
        moved |= !hasChildColliders; // what the solver knows needn't be synced
        Transform.SetPositionAndRotation(position, rotation);
        (seenVersion, shownPosition) = (Transform.Version, Transform.position);
        moved = waits;
    }

    /// <summary>Interpolates the transform between the last two steps, since frames and steps run at different rates.</summary>
    public void Interpolate(float t)
    {
        if (Owner is not { interpolate: true } || !IsDynamic || !Solver.Data.IsActive && !interpolating) return;
        interpolating = Solver.Data.IsActive;
        if (interpolating) MoveTransform(Vector3.Lerp(previousPosition, stepPosition, t), Quaternion.Slerp(previousRotation, stepRotation, t));
        else MoveTransform(stepPosition, stepRotation);
    }

    public void Remove()
    {
        (removed, IsSwept) = (true, false);
        Transform.Moved -= OnMoved;
        Physics.Simulation.Remove(this);
        Physics.Simulation.Discard(Solver);
    }
}
