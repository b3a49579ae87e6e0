using System.Numerics;
using Jitter2.Collision.Shapes;
using Jitter2.Dynamics;
using Jitter2.LinearMath;

namespace Tolerance.Engine;

/// <summary>Links an object to its body in the solver. The solver's origin is the centre of mass, so the two positions differ.</summary>
internal sealed class Body
{
    /// <summary>A longer move in one step counts as a teleport and pushes nothing.</summary>
    private const float LongestStride = 2;
    /// <summary>
    /// Angular speed lost per step in contact, for a half width of one metre. It scales with the inverse square of the size: a drum hardly slows down, a small
    /// tube soon stops.
    /// </summary>
    private const float RollingLoss = 1e-4f;
    /// <summary>A fraction of the largest moment of inertia, added to all axes: long thin bodies would otherwise spin up by themselves.</summary>
    private const float LeastInertia = 0.1f;

    public readonly Transform Place;
    /// <summary>Null for a static collider.</summary>
    public readonly Rigidbody? Owner;
    public readonly RigidBody Solver;
    public readonly List<Collider> Colliders = [];
    private readonly List<Collider> inSolver = [];
    private Vector3 center;
    private int formed;
    private bool stale, placed, removed, hasParts, roused;
    private int seenVersion;
    // The pose after the last physics step and after the one before.
    private Vector3 stepPosition, formerPosition;
    private Quaternion stepRotation, formerRotation;
    private bool inBetween;
    private JVector pace, spin;

    /// <summary>The index in the simulation's body list, or -1.</summary>
    public int Index = -1;
    /// <summary>A swept body has no shapes in the solver; <see cref="Flight"/> finds its collisions.</summary>
    public bool Flying { get; private set; }
    /// <summary>Whether it moves in this step. Swept bodies test moving bodies separately from stationary ones.</summary>
    public bool Moving;
    /// <summary>The last step in which it had a contact.</summary>
    public int LastTouch;
    public float SmallestHalfWidth { get; private set; }

    /// <summary>Contacts from before a teleport or reactivation must not prevent sweeping.</summary>
    public void ForgetTouch() => LastTouch = int.MinValue / 2;

    public Body(Transform place, Rigidbody? owner)
    {
        (Place, Owner) = (place, owner);
        Solver = Physics.Simulation.World.CreateRigidBody();
        (Solver.MotionType, Solver.Tag) = (MotionType.Static, owner);
        Solver.DeactivationThreshold = (Solver.DeactivationThreshold.angular, Solver.DeactivationThreshold.linear * Units.PerMetre);
        ForgetTouch();
    }

    public bool IsDynamic => Solver.Data.MotionType == MotionType.Dynamic;

    public void MarkStale()
    {
        if (stale || removed) return;
        stale = true;
        Physics.Simulation.Stale.Add(this);
    }

    /// <summary>Rebuilds the solver's shapes and mass from the colliders, if they have changed.</summary>
    public void Refresh()
    {
        if (!stale || removed) return;
        stale = false;
        bool inPlay = Colliders.Count > 0 || Owner is { isActiveAndEnabled: true };
        if (inPlay) Physics.Simulation.Join(this); else { Physics.Simulation.Quit(this); placed = Flying = false; }
        for (int i = inSolver.Count - 1; i >= 0; i--)
            if (inSolver[i].Body != this || inSolver[i].Shapes is null) TakeOut(inSolver[i]);
        if (!inPlay) return;
        int form = 17;
        foreach (Collider collider in Colliders)
        {
            Vector3 scale = collider.transform.lossyScale;
            if (collider.Shapes is null || collider.BuiltScale != scale)
            {
                TakeOut(collider);
                var list = new ShapeList(collider);
                collider.Build(scale * Units.PerMetre, list);
                (collider.Shapes, collider.BuiltScale) = ([.. list.Shapes], scale);
            }
            foreach (RigidBodyShape shape in collider.Shapes) form = HashCode.Combine(form, shape.ShapeId);
        }
        if (form != formed) { formed = form; FindCenter(); }
        // Position it before adding the shapes, or the broad phase would insert every triangle twice.
        if (!placed) Teleport();
        Land();
    }

    private void FindCenter()
    {
        center = Vector3.Zero;
        SmallestHalfWidth = float.MaxValue;
        PlaceForms();
        if (Owner is null || Colliders.Count == 0) return;
        float mass = 0;
        JVector sum = JVector.Zero;
        foreach (Collider collider in Colliders)
        {
            SmallestHalfWidth = MathF.Min(SmallestHalfWidth, collider.SmallestHalfWidth(collider.BuiltScale));
            foreach (RigidBodyShape shape in collider.Shapes!)
            {
                shape.CalculateMassInertia(out _, out JVector at, out float part);
                (sum, mass) = (sum + at * part, mass + part);
            }
        }
        if (mass <= 0) return;
        center = (sum * (1 / mass)).ToMetres();
        PlaceForms();
        SetMass();
        placed = false;
    }

    /// <summary>Computes the inertia from the owner's mass, assuming uniform density.</summary>
    public void SetMass()
    {
        if (Owner is null) return;
        float mass = 0;
        JSymmetricMatrix inertia = JSymmetricMatrix.Zero;
        foreach (Collider collider in Colliders)
            foreach (RigidBodyShape shape in collider.Shapes ?? [])
            {
                shape.CalculateMassInertia(out JSymmetricMatrix part, out _, out float partMass);
                (inertia, mass) = (inertia + part, mass + partMass);
            }
        if (mass <= 0) Solver.SetMassInertia(JSymmetricMatrix.Identity * (Owner.mass * Units.PerMetre * Units.PerMetre), Owner.mass);
        else
        {
            inertia += JSymmetricMatrix.Identity * (LeastInertia * MathF.Max(inertia.M11, MathF.Max(inertia.M22, inertia.M33)));
            Solver.SetMassInertia(inertia * (Owner.mass / mass), Owner.mass);
        }
    }

    private void PlaceForms()
    {
        hasParts = false;
        foreach (Collider collider in Colliders)
        {
            (Vector3 offset, Quaternion turn) = (Vector3.Zero, Quaternion.Identity);
            if (collider.transform != Place)
            {
                hasParts = true;
                (offset, turn) = (collider.PlaceOnBody, collider.TurnOnBody) = OnBody(collider);
            }
            foreach (RigidBodyShape shape in collider.Shapes!)
                if (shape is PlacedShape form)
                {
                    form.Translation = (offset - center).ToSolver() + Vector3.Transform(form.Place, turn);
                    form.Transformation = JMatrix.CreateFromQuaternion(turn * form.Turn);
                }
        }
    }

    private void TakeOut(Collider collider)
    {
        if (!inSolver.Remove(collider)) return;
        for (int i = Solver.Shapes.Count - 1; i >= 0; i--)
            if (ShapeList.OwnerOf(Solver.Shapes[i]) == collider) Solver.RemoveShape(Solver.Shapes[i], MassInertiaUpdateMode.Preserve);
    }

    /// <summary>Removes the shapes from the broad phase while the body is swept.</summary>
    public void TakeOff()
    {
        if (Flying) return;
        Flying = true;
        for (int i = inSolver.Count - 1; i >= 0; i--) TakeOut(inSolver[i]);
    }

    /// <summary>Adds the shapes to the broad phase, ending any sweeping.</summary>
    public void Land()
    {
        Flying = false;
        foreach (Collider collider in Colliders)
        {
            if (inSolver.Contains(collider)) continue;
            inSolver.Add(collider);
            foreach (RigidBodyShape shape in collider.Shapes!) Solver.AddShape(shape, MassInertiaUpdateMode.Preserve);
        }
    }

    /// <summary>Wakes the body, or keeps it awake, after an outside change.</summary>
    public void Rouse()
    {
        Solver.SetActivationState(true);
        if (roused) return;
        roused = true;
        Physics.Simulation.Roused.Add(this);
    }

    public void BeforeStep()
    {
        if (removed) return;
        // An impulse can give a small body a huge spin, which friction would turn into speed within the step.
        if (IsDynamic && Solver.Data.AngularVelocity.Length() is var wanted && wanted > Owner!.maxAngularVelocity)
            Solver.Data.AngularVelocity *= Owner.maxAngularVelocity / wanted;
        (pace, spin) = (Solver.Data.Velocity, Solver.Data.AngularVelocity);
    }

    /// <summary>The solver still puts a body to sleep if it was about to when it was woken: restore its velocity and wake it again.</summary>
    public void AfterStep()
    {
        if (!roused) return;
        roused = false;
        if (removed || !IsDynamic || Solver.IsActive) return;
        (Solver.Velocity, Solver.AngularVelocity) = (pace, spin);
        Solver.SetActivationState(true);
    }

    public Vector3 CenterOfMass => Solver.Data.Position.ToMetres();

    /// <summary>Updates the solver after the game has moved the object.</summary>
    public void Follow()
    {
        if (hasParts) FollowParts();
        if (Place.Version == seenVersion) return;
        seenVersion = Place.Version;
        for (int i = Colliders.Count - 1; i >= 0; i--)
        {
            if (Colliders[i].transform.lossyScale != Colliders[i].BuiltScale) MarkStale();
            if (Owner is null) Colliders[i].Home();
        }
        Refresh();
        (Vector3 at, Quaternion turn) = (Place.position, Place.rotation);
        if (!Exists(at) || !float.IsFinite(turn.LengthSquared())) { BringBack(); return; }
        Solver.Data.Orientation = turn;
        Solver.Position = (at + Vector3.Transform(center, turn)).ToSolver();
        if (!IsDynamic) return;
        (stepPosition, stepRotation, formerPosition, formerRotation) = (at, turn, at, turn); // a teleport: don't interpolate
        ForgetTouch();
        Rouse();
    }

    /// <summary>A body that was moved while it wasn't dynamic must not be shown on the way from where it last was.</summary>
    public void ResetInterpolation() =>
        (stepPosition, stepRotation, formerPosition, formerRotation) = (Place.position, Place.rotation, Place.position, Place.rotation);

    public static bool Exists(Vector3 place) => float.IsFinite(place.LengthSquared());

    /// <summary>Reverts a NaN or infinite pose, which would otherwise spread to every body in contact.</summary>
    private void BringBack()
    {
        Log.Error($"{Place.name} had a non-finite pose at {Place.position} and was reset to {stepPosition}");
        Place.SetPositionAndRotation(stepPosition, stepRotation == default ? Quaternion.Identity : stepRotation);
        if (IsDynamic) (Solver.Velocity, Solver.AngularVelocity) = (JVector.Zero, JVector.Zero);
        // The last pose or a parent's may be non-finite too; then there is nothing to sync.
        if (Exists(Place.position) && float.IsFinite(Place.rotation.LengthSquared())) Follow();
    }

    /// <summary>Colliders on child objects may move relative to the body, or be reparented.</summary>
    private void FollowParts()
    {
        bool moved = false;
        for (int i = Colliders.Count - 1; i >= 0; i--)
        {
            Collider part = Colliders[i];
            if (part.transform == Place || part.transform.Version == part.SeenVersion) continue;
            part.SeenVersion = part.transform.Version;
            part.Home();
            if (part.Body != this) continue;
            (Vector3 at, Quaternion turn) = OnBody(part);
            if (Vector3.DistanceSquared(at, part.PlaceOnBody) < 1e-8f && MathF.Abs(Quaternion.Dot(turn, part.TurnOnBody)) > 0.999999f)
                continue;
            moved = true;
        }
        if (moved) { PlaceForms(); Solver.Position = Solver.Position; }
        Refresh();
    }

    private (Vector3 Position, Quaternion Rotation) OnBody(Collider part)
    {
        Quaternion toBody = Quaternion.Conjugate(Place.rotation);
        return (Vector3.Transform(part.transform.position - Place.position, toBody), toBody * part.transform.rotation);
    }

    private void Teleport()
    {
        placed = true;
        seenVersion = Place.Version - 1;
        Follow();
        (stepPosition, stepRotation) = (Place.position, Place.rotation);
    }

    /// <summary>Turns a transform's move since the last step into a velocity, so that it pushes other bodies and swept bodies hit it.</summary>
    public void Stride(float seconds)
    {
        if (IsDynamic) return;
        (Vector3 from, Quaternion turnedFrom) = (stepPosition, stepRotation);
        (stepPosition, stepRotation) = (Place.position, Place.rotation);
        bool still = from == stepPosition && turnedFrom == stepRotation;
        if (still || Vector3.DistanceSquared(from, stepPosition) > LongestStride * LongestStride)
        {
            if (Solver.Data.MotionType == MotionType.Kinematic && (Solver.Data.Velocity != JVector.Zero || Solver.Data.AngularVelocity != JVector.Zero))
                (Solver.Velocity, Solver.AngularVelocity) = (JVector.Zero, JVector.Zero);
            return;
        }
        if (Solver.Data.MotionType == MotionType.Static) Solver.MotionType = MotionType.Kinematic;
        JVector start = (from + Vector3.Transform(center, turnedFrom)).ToSolver(), end = (stepPosition + Vector3.Transform(center, stepRotation)).ToSolver();
        Solver.Data.Orientation = turnedFrom;
        Solver.Position = start;
        Solver.Velocity = (end - start) * (1 / seconds);
        Solver.AngularVelocity = Turning(turnedFrom, stepRotation) / seconds;
    }

    private static Vector3 Turning(Quaternion from, Quaternion to)
    {
        Quaternion turn = to * Quaternion.Conjugate(from);
        if (turn.W < 0) turn = -turn;
        Vector3 axis = new(turn.X, turn.Y, turn.Z);
        float sine = axis.Length();
        return sine < 1e-6f ? Vector3.Zero : axis * (2 * MathF.Atan2(sine, turn.W) / sine);
    }

    /// <summary>Copies a dynamic body's pose to its transform, or snaps a kinematic body to its exact target.</summary>
    public void Settle(Barrier barrier)
    {
        if (!IsDynamic)
        {
            if (Solver.Data.MotionType != MotionType.Kinematic || Solver.Data.Velocity == JVector.Zero && Solver.Data.AngularVelocity == JVector.Zero) return;
            Solver.Data.Orientation = stepRotation;
            Solver.Data.Position = (stepPosition + Vector3.Transform(center, stepRotation)).ToSolver();
            return;
        }
        if (!Solver.Data.IsActive) return;
        if (!Flying) barrier.Hold(this, (stepPosition + Vector3.Transform(center, stepRotation)).ToSolver());
        if (Solver.Data.AngularVelocity.Length() is > 0 and var spin)
        {
            float kept = MathF.Min(spin, Owner!.maxAngularVelocity);
            if (LastTouch == Physics.Simulation.StepCount) kept = MathF.Max(kept - RollingLoss / (SmallestHalfWidth * SmallestHalfWidth), 0);
            if (kept < spin) Solver.Data.AngularVelocity *= kept / spin;
        }
        Quaternion turn = Solver.Data.Orientation;
        (formerPosition, formerRotation) = (stepPosition, stepRotation);
        (stepPosition, stepRotation) = (CenterOfMass - Vector3.Transform(center, turn), turn);
        Place.SetPositionAndRotation(stepPosition, turn);
        seenVersion = Place.Version;
    }

    /// <summary>Interpolates the transform between the last two steps, since frames and steps run at different rates.</summary>
    public void ShowBetween(float part)
    {
        if (Owner is not { interpolate: true } || !IsDynamic || !Solver.Data.IsActive && !inBetween) return;
        if (Place.Version != seenVersion) return; // the game has just moved it
        inBetween = Solver.Data.IsActive;
        if (inBetween)
            Place.SetPositionAndRotation(Vector3.Lerp(formerPosition, stepPosition, part), Quaternion.Slerp(formerRotation, stepRotation, part));
        else Place.SetPositionAndRotation(stepPosition, stepRotation);
        seenVersion = Place.Version;
    }

    public void Remove()
    {
        (removed, Flying) = (true, false);
        Physics.Simulation.Quit(this);
        Physics.Simulation.Discard(Solver);
    }
}
