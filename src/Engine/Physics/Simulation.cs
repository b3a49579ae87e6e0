/*
 * Owns the solver's world and keeps it in line with the scene. Step runs one fixed step: Sync
 * takes in the game's changes, the solver moves the bodies, Settle carries the results out and
 * Contacts reports the touches. While the world steps it calls back into the two Filter methods,
 * which judge pairs and record touches under the current StepCount.
 */
using System.Numerics;
using Jitter2;
using Jitter2.Collision;
using Jitter2.Collision.Shapes;
using Jitter2.Dynamics;
using Jitter2.LinearMath;
using SolverWorld = Jitter2.World;

namespace Tolerance.Engine;

/// <summary>Runs the solver: brings moved objects in, steps, carries the results out and tells everyone who touched whom.</summary>
internal sealed class Simulation : IEngineModule, IBroadPhaseFilter, INarrowPhaseFilter
{
    private readonly TriangleEdgeCollisionFilter edges = new();
    private readonly List<Body> bodies = [];
    /// <summary>
    /// Transform.Moves as it stood after the last Sync or Step; while it is unchanged, Sync need
    /// not ask the bodies to follow.
    /// </summary>
    private int seenMoves = -1;

    public readonly List<Body> Stale = [];
    public readonly Contacts Contacts = new();
    private readonly Flight flight;
    public SolverWorld World { get; private set; } = null!;
    public int StepCount { get; private set; }
    public List<Body> Bodies => bodies;
    public List<Body> Flyers => flight.Flyers;

    public Simulation()
    {
        flight = new Flight(this);
        Renew();
    }

    private void Renew() => World = new SolverWorld { BroadPhaseFilter = this, NarrowPhaseFilter = this };

    public void Reset()
    {
        World.Dispose();
        bodies.Clear();
        Stale.Clear();
        Contacts.Clear();
        flight.Clear();
        (StepCount, seenMoves) = (0, -1);
        Renew();
        Physics.ResetSettings();
    }

    public void Discard(RigidBody body) { if (body.IsValid) World.Remove(body); }

    public void Join(Body body)
    {
        // Index is the place in the list and also the mark of membership: below zero means not in
        // it.
        if (body.Index >= 0) return;
        body.Index = bodies.Count;
        bodies.Add(body);
    }
    public void Quit(Body body)
    {
        if (body.Index < 0) return;
        // The last body fills the gap, so quitting A from A, B, C leaves C, B with C's Index at 0;
        // list order is not kept. If the body is itself the last, the -1 below must overwrite what
        // is set here.
        bodies[^1].Index = body.Index;
        bodies[body.Index] = bodies[^1];
        bodies.RemoveAt(bodies.Count - 1);
        body.Index = -1;
    }

    /// <summary>Takes in what the game made, changed or moved since the last time. Casts begin with it.</summary>
    public void Sync()
    {
        RefreshStale();
        if (Transform.Moves == seenMoves) return;
        for (int i = 0; i < bodies.Count; i++) bodies[i].Follow();
        RefreshStale(); // what moved onto another body
        seenMoves = Transform.Moves;
    }

    private void RefreshStale()
    {
        // Count is read anew on each turn, so a body that a Refresh adds here is still handled
        // before the list is cleared.
        for (int i = 0; i < Stale.Count; i++) Stale[i].Refresh();
        Stale.Clear();
    }

    public void Step()
    {
        Sync();
        StepCount++;
        World.Gravity = Physics.gravity;
        for (int i = 0; i < bodies.Count; i++) bodies[i].Stride(Time.fixedDeltaTime);
        flight.LookAhead();
        World.Step(Time.fixedDeltaTime, multiThread: false);
        flight.Halt();
        for (int i = 0; i < bodies.Count; i++) bodies[i].Settle();
        // Read after Settle, so that the solver's results don't pass for moves by the game at the
        // next Sync, and before Tell, so that moves made by listeners still count.
        seenMoves = Transform.Moves;
        Contacts.Tell(StepCount);
        flight.Bounce();
    }

    public void Animate() { for (int i = 0; i < bodies.Count; i++) bodies[i].ShowBetween(Time.StepProgress); }

    /// <summary>Which forms the solver may test against each other. Triggers are tested here and now, since the solver wants one mover.</summary>
    public bool Filter(IDynamicTreeProxy proxyA, IDynamicTreeProxy proxyB)
    {
        var (shapeA, shapeB) = ((RigidBodyShape)proxyA, (RigidBodyShape)proxyB);
        Collider a = ShapeList.OwnerOf(shapeA), b = ShapeList.OwnerOf(shapeB);
        if (a.isTrigger || b.isTrigger)
        {
            // The costly overlap test comes last, after the cheap reasons to skip the pair.
            if ((a.Body!.Owner is not null || b.Body!.Owner is not null) && Physics.MayTouch(a, b) && Overlap(shapeA, shapeB))
                Contacts.Inside(a, b, StepCount);
            return false;
        }
        return (a.Body!.IsDynamic || b.Body!.IsDynamic) && Physics.MayTouch(a, b);
    }

    private static bool Overlap(RigidBodyShape a, RigidBodyShape b)
    {
        ref RigidBodyData atA = ref a.RigidBody.Data, atB = ref b.RigidBody.Data;
        return NarrowPhase.Overlap(a, b, atA.Orientation, atB.Orientation, atA.Position, atB.Position);
    }

    /// <summary>Hears of every touch that the solver finds.</summary>
    public bool Filter(RigidBodyShape shapeA, RigidBodyShape shapeB, ref JVector pointA, ref JVector pointB, ref JVector normal, ref float penetration)
    {
        // This may alter the touch or reject it, so it runs before anything is recorded.
        if (!edges.Filter(shapeA, shapeB, ref pointA, ref pointB, ref normal, ref penetration)) return false;
        Collider a = ShapeList.OwnerOf(shapeA), b = ShapeList.OwnerOf(shapeB);
        World.GetOrCreateArbiter(shapeA.ShapeId, shapeB.ShapeId, shapeA.RigidBody, shapeB.RigidBody, out Arbiter arbiter);
        arbiter.Handle.Data.Friction = PhysicsMaterial.Friction(a.Surface, b.Surface);
        arbiter.Handle.Data.Restitution = PhysicsMaterial.Bounciness(a.Surface, b.Surface);
        Contacts.Touch(a, b, pointB, normal, StepCount);
        return true;
    }
}
