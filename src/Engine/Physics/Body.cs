using System.Numerics;
using Jitter2.Collision.Shapes;
using Jitter2.Dynamics;
using Jitter2.LinearMath;

namespace Tolerance.Engine;

/// <summary>
/// The link between an object and the solver. The solver wants the centre of mass as a body's origin, so the two places differ.
/// </summary>
internal sealed class Body
{
    /// <summary>Further than this in one step is a leap, not a movement that others feel.</summary>
    private const float LongestStride = 2;
    /// <summary>
    /// The spin that rolling costs in each step, for something a metre to each side; it grows with the square of smallness. A barrel hardly feels it,
    /// a cartridge case soon lies still.
    /// </summary>
    private const float RollingLoss = 1e-4f;
    /// <summary>Least resistance to a turn, as a share of the greatest: long thin things would spin up by themselves.</summary>
    private const float LeastInertia = 0.1f;

    public readonly Transform Place;
    /// <summary>Null for a collider that stands by itself.</summary>
    public readonly Rigidbody? Owner;
    public readonly RigidBody Solver;
    public readonly List<Collider> Colliders = [];
    private readonly List<Collider> inSolver = [];
    private Vector3 center;
    private int formed;
    private bool stale, placed, removed, hasParts, roused;
    private int seenVersion;
    // Where the object was after the last physics step, and after the one before.
    private Vector3 stepPosition, formerPosition;
    private Quaternion stepRotation, formerRotation;
    private bool inBetween;
    private JVector pace, spin;

    /// <summary>Position in the simulation's list of bodies in play, or -1.</summary>
    public int Index = -1;
    /// <summary>On a fast flight the body has no forms in the solver; <see cref="Flight"/> looks ahead for it.</summary>
    public bool Flying { get; private set; }
    /// <summary>Moved by the solver while others fly: what flies looks out for it apart from all that stands.</summary>
    public bool Moving;
    /// <summary>The last step in which it touched something, by the simulation's count.</summary>
    public int LastTouch;
    public float SmallestHalfWidth { get; private set; }

    /// <summary>What it touched elsewhere, or in an earlier life, doesn't keep it from flying.</summary>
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

    /// <summary>Brings the solver's forms and mass into line with the colliders.</summary>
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
        // First to its place, then into the solver's space, which would otherwise sort every face twice.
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

    /// <summary>Spreads the owner's mass over the forms as if all were of one stuff.</summary>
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

    /// <summary>Leaves the solver's space for a fast flight.</summary>
    public void TakeOff()
    {
        if (Flying) return;
        Flying = true;
        for (int i = inSolver.Count - 1; i >= 0; i--) TakeOut(inSolver[i]);
    }

    /// <summary>Puts the forms into the solver's space, where everything meets them.</summary>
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

    /// <summary>Keeps the body awake, or wakes it, for what just happened to it.</summary>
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
        // A blow can give a small thing any spin. Against a surface that would become speed before the step has ended.
        if (IsDynamic && Solver.Data.AngularVelocity.Length() is var wanted && wanted > Owner!.maxAngularVelocity)
            Solver.Data.AngularVelocity *= Owner.maxAngularVelocity / wanted;
        (pace, spin) = (Solver.Data.Velocity, Solver.Data.AngularVelocity);
    }

    /// <summary>The solver lets go to sleep whoever was to sleep already when it was roused; that one goes on a step later.</summary>
    public void AfterStep()
    {
        if (!roused) return;
        roused = false;
        if (removed || !IsDynamic || Solver.IsActive) return;
        (Solver.Velocity, Solver.AngularVelocity) = (pace, spin);
        Solver.SetActivationState(true);
    }

    public Vector3 CenterOfMass => Solver.Data.Position.ToMetres();

    /// <summary>Follows an object that was moved by the game rather than by the solver.</summary>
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
        (stepPosition, stepRotation, formerPosition, formerRotation) = (at, turn, at, turn); // put there, not moved there
        ForgetTouch();
        Rouse();
    }

    public static bool Exists(Vector3 place) => float.IsFinite(place.LengthSquared());

    /// <summary>What was sent to no place at all would stay lost, and drag along what it touches.</summary>
    private void BringBack()
    {
        Log.Error($"{Place.name} was put to {Place.position}, which is nowhere, and is back at {stepPosition}");
        Place.SetPositionAndRotation(stepPosition, stepRotation == default ? Quaternion.Identity : stepRotation);
        if (IsDynamic) (Solver.Velocity, Solver.AngularVelocity) = (JVector.Zero, JVector.Zero);
        // The last pose may be lost as well, or a parent's: then there is nothing to follow.
        if (Exists(Place.position) && float.IsFinite(Place.rotation.LengthSquared())) Follow();
    }

    /// <summary>Colliders on objects below the body may move on it, or away from it.</summary>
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
            if (Vector3.DistanceSquared(at, part.PlaceOnBody) < 1e-8f && MathF.Abs(Quaternion.Dot(turn, part.TurnOnBody)) > 0.999999f) continue;
            moved = true;
        }
        if (moved) { PlaceForms(); Solver.Position = Solver.Position; }
        Refresh();
    }

    private (Vector3 place, Quaternion turn) OnBody(Collider part)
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

    /// <summary>Makes the solver feel a movement since the last step as one, so that what is in the way gets pushed and bullets meet it.</summary>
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

    /// <summary>Carries what the solver did over to the object, or for a moved object the exact place over to the solver.</summary>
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

    /// <summary>
    /// Shows the object part of the way from one step to the next, since frames and steps don't keep time with each other.
    /// </summary>
    public void ShowBetween(float part)
    {
        if (Owner is not { interpolate: true } || !IsDynamic || !Solver.Data.IsActive && !inBetween) return;
        if (Place.Version != seenVersion) return; // the game has just put it elsewhere
        inBetween = Solver.Data.IsActive;
        if (inBetween) Place.SetPositionAndRotation(Vector3.Lerp(formerPosition, stepPosition, part), Quaternion.Slerp(formerRotation, stepRotation, part));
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
