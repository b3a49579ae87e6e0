using System.Runtime.InteropServices;
using Jitter2.Collision;
using Jitter2.Collision.Shapes;
using Jitter2.Dynamics;
using Jitter2.LinearMath;

namespace Tolerance.Engine;

/// <summary>
/// Continuous collision for fast bodies such as projectiles. Each is swept along its motion for the step. A hit holds it at the surface while the events are
/// raised; if it is still enabled afterwards, it bounces.
/// </summary>
internal sealed class ContinuousCollision
{
    /// <summary>The gap left to a surface, so that the next step begins outside.</summary>
    private const float Gap = 0.001f * SolverUnits.PerMetre;
    /// <summary>A body that rebounds more slowly than this is left to the solver, to slide or rest.</summary>
    private const float LeavingSpeed = 0.5f * SolverUnits.PerMetre;

    private record struct Hit(PhysicsBody Body, Collider Self, Collider Other, int Generation,
        int OtherGeneration, JVector Velocity, JVector Position, JVector Point, JVector Normal);

    private readonly Simulation simulation;
    private readonly List<Hit> hits = [];
    private readonly List<PhysicsBody> swept = [];
    /// <summary>The shapes that move in this step, each with the box in which it stays.</summary>
    private readonly List<(PhysicsBody Body, RigidBodyShape Shape, JBoundingBox Reach)> movers = [];
    private readonly List<(Collider trigger, float time)> crossed = [];
    private readonly DynamicTree.SweepCastFilterPre mayHit;
    private readonly DynamicTree.SweepCastFilterPost isSolid;
    // The current sweep: a collider, and the bounding sphere of one of its shapes.
    private Collider sweeping = null!;
    private JVector start, way;
    private float extent;

    public ContinuousCollision(Simulation simulation) => (this.simulation, mayHit, isSolid) = (simulation, MayHit, IsSolid);

    /// <summary>The bodies swept in the last step; some may have returned to the solver since.</summary>
    public List<PhysicsBody> SweptBodies => swept;

    public void Clear() { hits.Clear(); movers.Clear(); swept.Clear(); }

    /// <summary>Before the step: picks the bodies to sweep and finds the first hit of each.</summary>
    public void SweepAll()
    {
        Clear();
        foreach (PhysicsBody body in simulation.Tracked) if (UpdateMode(body)) swept.Add(body);
        if (swept.Count == 0) return;
        foreach (PhysicsBody body in simulation.Tracked)
        {
            body.Moving = !body.IsSwept && body.Solver.Data.Velocity.ToMetres().LengthSquared() + body.Solver.Data.AngularVelocity.LengthSquared() > 0.01f;
            if (!body.Moving) continue;
            float reach = body.Solver.Data.Velocity.Length() * Time.fixedDeltaTime + 0.05f * SolverUnits.PerMetre;
            foreach (RigidBodyShape shape in body.Solver.Shapes) movers.Add((body, shape, Grow(shape.WorldBoundingBox, reach)));
        }
        foreach (PhysicsBody body in swept) Sweep(body);
    }

    private static JBoundingBox Grow(JBoundingBox box, float by) => new(box.Min - new JVector(by), box.Max + new JVector(by));

    private bool UpdateMode(PhysicsBody body)
    {
        if (body.Owner is not { collisionDetectionMode: CollisionDetectionMode.Continuous } || !body.IsDynamic) return false;
        float stepDistance = body.Solver.Data.Velocity.Length() * Time.fixedDeltaTime;
        if (stepDistance > body.SmallestHalfWidth * SolverUnits.PerMetre && simulation.StepCount - body.LastContactStep > 2) body.BeginSweeping();
        else if (body.IsSwept) body.EnterBroadPhase();
        return body.IsSwept;
    }

    private void Sweep(PhysicsBody body)
    {
        ref RigidBodyData data = ref body.Solver.Data;
        JVector velocity = data.Velocity + data.DeltaVelocity, motion = velocity * Time.fixedDeltaTime;
        float first = 1;
        Hit hit = default;
        crossed.Clear();
        foreach (Collider collider in body.Colliders)
        {
            if (collider.isTrigger) continue;
            sweeping = collider;
            foreach (RigidBodyShape shape in collider.Shapes!)
            {
                (start, way, extent) = (data.Position, motion, Extent(shape, data));
                if (simulation.World.DynamicTree.SweepCast(shape, data.Orientation, data.Position, motion, first, mayHit, isSolid,
                    out IDynamicTreeProxy? met, out _, out JVector point, out JVector normal, out float time) && time <= first)
                    (first, hit) = (time, MakeHit(ShapeList.OwnerOf(met!), point, normal));
                JBoundingBox box = Grow(new(JVector.Min(start, start + way), JVector.Max(start, start + way)), extent);
                foreach ((PhysicsBody mover, RigidBodyShape other, JBoundingBox reach) in CollectionsMarshal.AsSpan(movers))
                    if (!JBoundingBox.Disjoint(box, reach) && Grow(reach, extent).SegmentIntersect(start, way)
                        && SweepAgainstMover(shape, body, velocity, mover, other, out point, out normal, out time) && time <= first && IsSolid(other, time))
                        (first, hit) = (time, MakeHit(ShapeList.OwnerOf(other), point, normal));
            }
        }
        foreach ((Collider trigger, float time) in crossed)
            if (time <= first) simulation.Contacts.AddOverlap(body.Colliders[0], trigger, simulation.StepCount);
        if (hit.Body is null) return;
        if (hit.Normal == JVector.Zero) { body.EnterBroadPhase(); return; } // it started inside: let the solver push it out
        float back = MathF.Max(first - Gap / motion.Length(), 0);
        hits.Add(hit with { Position = data.Position + motion * back });
        simulation.Contacts.AddContact(hit.Self, hit.Other, hit.Point, hit.Normal, simulation.StepCount);

        Hit MakeHit(Collider other, JVector point, JVector normal) =>
            new(body, sweeping, other, sweeping.Generation, other.Generation, velocity, default, point, normal);
    }

    /// <summary>Sweeps two moving shapes against each other.</summary>
    private static bool SweepAgainstMover(RigidBodyShape shape, PhysicsBody sweptBody, JVector velocity, PhysicsBody mover, RigidBodyShape other,
        out JVector point, out JVector normal, out float time)
    {
        const float step = Time.fixedDeltaTime;
        (point, normal, time) = (default, default, 1);
        ref RigidBodyData a = ref sweptBody.Solver.Data, b = ref mover.Solver.Data;
        if (!Physics.CanCollide(ShapeList.OwnerOf(shape), ShapeList.OwnerOf(other))) return false;
        if (NarrowPhase.Sweep(shape, other, a.Orientation, b.Orientation, a.Position, b.Position, velocity, b.Velocity, JVector.Zero, b.AngularVelocity,
            0, Extent(other, b), step, out _, out point, out normal, out float seconds) != NarrowPhase.SweepStatus.Hit) return false;
        time = seconds / step;
        point += b.Velocity * seconds;
        return true;
    }

    /// <summary>A shape's bounding radius around its body's centre.</summary>
    private static float Extent(RigidBodyShape shape, in RigidBodyData at)
    {
        shape.CalculateBoundingBox(at.Orientation, JVector.Zero, out JBoundingBox box);
        return JVector.Max(JVector.Abs(box.Min), JVector.Abs(box.Max)).Length();
    }

    private bool MayHit(IDynamicTreeProxy proxy)
    {
        Collider other = ShapeList.OwnerOf(proxy);
        return !other.Body!.Moving && Physics.CanCollide(sweeping, other) && (proxy is not TerrainShape ground || ground.IsNear(start, way, extent));
    }

    private bool IsSolid(DynamicTree.SweepCastResult result) => IsSolid(result.Entity!, result.Lambda);
    private bool IsSolid(object shape, float time)
    {
        Collider other = ShapeList.OwnerOf(shape);
        if (other.isTrigger) crossed.Add((other, time));
        return !other.isTrigger;
    }

    /// <summary>After the step: moves each body that hit something back to the point of impact.</summary>
    public void StopAtHits()
    {
        foreach (Hit hit in hits)
        {
            hit.Body.Solver.Position = hit.Position;
            hit.Body.Solver.Velocity = hit.Velocity;
        }
    }

    /// <summary>After the events: applies bounce and friction impulses to both sides of each hit that is still valid.</summary>
    public void ResolveHits()
    {
        foreach (Hit hit in hits)
        {
            if (!IsStillSolid(hit.Self, hit.Generation) || !IsStillSolid(hit.Other, hit.OtherGeneration) || !hit.Body.IsDynamic) continue;
            (RigidBody a, RigidBody b) = (hit.Body.Solver, hit.Other.Body!.Solver);
            JVector normal = hit.Normal, approach = VelocityAt(a, hit.Point) - VelocityAt(b, hit.Point);
            float speed = JVector.Dot(approach, normal);
            if (speed <= 0) continue;
            float bounce = speed < Simulation.MinBounceSpeed * SolverUnits.PerMetre ? 0 : PhysicsMaterial.Bounciness(hit.Self.Surface, hit.Other.Surface);
            float push = (1 + bounce) * speed / (InverseEffectiveMass(a, hit.Point, normal) + InverseEffectiveMass(b, hit.Point, normal));
            JVector impulse = normal * -push, slide = approach - normal * speed;
            if (slide.Length() is > 0.001f * SolverUnits.PerMetre and var sliding)
            {
                JVector along = slide * (1 / sliding);
                float stop = sliding / (InverseEffectiveMass(a, hit.Point, along) + InverseEffectiveMass(b, hit.Point, along));
                impulse -= along * MathF.Min(stop, push * PhysicsMaterial.Friction(hit.Self.Surface, hit.Other.Surface));
            }
            a.ApplyImpulse(impulse, hit.Point);
            b.ApplyImpulse(impulse * -1, hit.Point);
            hit.Body.Wake();
            hit.Other.Body.Wake();
            if (speed * bounce < LeavingSpeed) hit.Body.LastContactStep = simulation.StepCount; else hit.Body.ResetLastContact();
        }
    }

    private static bool IsStillSolid(Collider collider, int generation) =>
        collider.Generation == generation && collider.isActiveAndEnabled && !collider.isTrigger;
    private static JVector VelocityAt(RigidBody body, JVector point) =>
        body.Data.Velocity + JVector.Cross(body.Data.AngularVelocity, point - body.Data.Position);

    /// <summary>The velocity change per unit of impulse at a point, along a direction.</summary>
    private static float InverseEffectiveMass(RigidBody body, JVector point, JVector along)
    {
        ref RigidBodyData data = ref body.Data;
        JVector arm = point - data.Position, spin = JVector.Transform(JVector.Cross(arm, along), data.InverseInertiaWorld);
        return data.InverseMassVector.X + JVector.Dot(JVector.Cross(spin, arm), along);
    }
}
