using Jitter2.Collision;
using Jitter2.Collision.Shapes;
using Jitter2.Dynamics;
using Jitter2.LinearMath;

namespace Tolerance.Engine;

/// <summary>
/// Continuous collision for fast bodies such as projectiles. Each is swept along its motion for the step. A hit holds it at the surface while the events are
/// raised; if it is still enabled afterwards, it bounces.
/// </summary>
internal sealed class Flight
{
    /// <summary>The gap left to a surface, so that the next step begins outside.</summary>
    private const float Gap = 0.001f * Units.PerMetre;
    /// <summary>A body that rebounds more slowly than this is left to the solver, to slide or rest.</summary>
    private const float LeavingSpeed = 0.5f * Units.PerMetre;

    private record struct Hit(Body Flyer, Collider Self, Collider Other, int Life,
        int OtherLife, JVector Velocity, JVector Place, JVector Point, JVector Normal);

    private readonly Simulation simulation;
    private readonly List<Hit> hits = [];
    private readonly List<Body> movers = [], flyers = [];
    private readonly List<(Collider trigger, float time)> crossed = [];
    private readonly DynamicTree.SweepCastFilterPre mayHit;
    private readonly DynamicTree.SweepCastFilterPost isSolid;
    private Collider sweeping = null!;

    public Flight(Simulation simulation) => (this.simulation, mayHit, isSolid) = (simulation, MayHit, IsSolid);

    /// <summary>The bodies swept in the last step; some may have returned to the solver since.</summary>
    public List<Body> Flyers => flyers;

    public void Clear() { hits.Clear(); movers.Clear(); flyers.Clear(); }

    /// <summary>Before the step: picks the bodies to sweep and finds the first hit of each.</summary>
    public void LookAhead()
    {
        Clear();
        foreach (Body body in simulation.Bodies) if (Choose(body)) flyers.Add(body);
        if (flyers.Count == 0) return;
        foreach (Body body in simulation.Bodies)
        {
            body.Moving = !body.Flying && body.Solver.Data.Velocity.ToMetres().LengthSquared() + body.Solver.Data.AngularVelocity.LengthSquared() > 0.01f;
            if (body.Moving) movers.Add(body);
        }
        foreach (Body body in flyers) Sweep(body);
    }

    private bool Choose(Body body)
    {
        if (body.Owner is not { collisionDetectionMode: CollisionDetectionMode.Continuous } || !body.IsDynamic) return false;
        float stride = body.Solver.Data.Velocity.Length() * Time.fixedDeltaTime;
        if (stride > body.SmallestHalfWidth * Units.PerMetre && simulation.StepCount - body.LastTouch > 2) body.TakeOff();
        else if (body.Flying) body.Land();
        return body.Flying;
    }

    private void Sweep(Body body)
    {
        ref RigidBodyData data = ref body.Solver.Data;
        JVector velocity = data.Velocity + data.DeltaVelocity, way = velocity * Time.fixedDeltaTime;
        float first = 1;
        Hit hit = default;
        crossed.Clear();
        foreach (Collider collider in body.Colliders)
        {
            if (collider.isTrigger) continue;
            sweeping = collider;
            foreach (RigidBodyShape shape in collider.Shapes!)
            {
                if (simulation.World.DynamicTree.SweepCast(shape, data.Orientation, data.Position, way, first, mayHit, isSolid,
                    out IDynamicTreeProxy? met, out _, out JVector point, out JVector normal, out float time) && time <= first)
                    (first, hit) = (time, Meet(ShapeList.OwnerOf(met!), point, normal));
                foreach (Body mover in movers)
                    foreach (RigidBodyShape other in mover.Solver.Shapes)
                        if (MeetMover(shape, body, velocity, mover, other, out point, out normal, out time) && time <= first && IsSolid(other, time))
                            (first, hit) = (time, Meet(ShapeList.OwnerOf(other), point, normal));
            }
        }
        foreach ((Collider trigger, float time) in crossed)
            if (time <= first) simulation.Contacts.Inside(body.Colliders[0], trigger, simulation.StepCount);
        if (hit.Flyer is null) return;
        if (hit.Normal == JVector.Zero) { body.Land(); return; } // it started inside: let the solver push it out
        float back = MathF.Max(first - Gap / way.Length(), 0);
        hits.Add(hit with { Place = data.Position + way * back });
        simulation.Contacts.Touch(hit.Self, hit.Other, hit.Point, hit.Normal, simulation.StepCount);

        Hit Meet(Collider other, JVector point, JVector normal) =>
            new(body, sweeping, other, sweeping.Life, other.Life, velocity, default, point, normal);
    }

    /// <summary>Sweeps two moving shapes against each other.</summary>
    private static bool MeetMover(RigidBodyShape shape, Body flyer, JVector velocity, Body mover, RigidBodyShape other,
        out JVector point, out JVector normal, out float time)
    {
        const float step = Time.fixedDeltaTime;
        (point, normal, time) = (default, default, 1);
        ref RigidBodyData a = ref flyer.Solver.Data, b = ref mover.Solver.Data;
        JBoundingBox box = other.WorldBoundingBox;
        float reach = b.Velocity.Length() * step + Extent(shape, a) + 0.05f * Units.PerMetre;
        box.Min -= new JVector(reach);
        box.Max += new JVector(reach);
        if (!box.SegmentIntersect(a.Position, velocity * step) || !Physics.MayTouch(ShapeList.OwnerOf(shape), ShapeList.OwnerOf(other))) return false;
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
        return !other.Body!.Moving && Physics.MayTouch(sweeping, other);
    }

    private bool IsSolid(DynamicTree.SweepCastResult result) => IsSolid(result.Entity!, result.Lambda);
    private bool IsSolid(object shape, float time)
    {
        Collider other = ShapeList.OwnerOf(shape);
        if (other.isTrigger) crossed.Add((other, time));
        return !other.isTrigger;
    }

    /// <summary>After the step: moves each body that hit something back to the point of impact.</summary>
    public void Halt()
    {
        foreach (Hit hit in hits)
        {
            hit.Flyer.Solver.Position = hit.Place;
            hit.Flyer.Solver.Velocity = hit.Velocity;
        }
    }

    /// <summary>After the events: applies bounce and friction impulses to both sides of each hit that is still valid.</summary>
    public void Bounce()
    {
        foreach (Hit hit in hits)
        {
            if (!Solid(hit.Self, hit.Life) || !Solid(hit.Other, hit.OtherLife) || !hit.Flyer.IsDynamic) continue;
            (RigidBody a, RigidBody b) = (hit.Flyer.Solver, hit.Other.Body!.Solver);
            JVector normal = hit.Normal, approach = VelocityAt(a, hit.Point) - VelocityAt(b, hit.Point);
            float speed = JVector.Dot(approach, normal);
            if (speed <= 0) continue;
            float bounce = speed < Simulation.SlowestBounce * Units.PerMetre ? 0 : PhysicsMaterial.Bounciness(hit.Self.Surface, hit.Other.Surface);
            float push = (1 + bounce) * speed / (Give(a, hit.Point, normal) + Give(b, hit.Point, normal));
            JVector impulse = normal * -push, slide = approach - normal * speed;
            if (slide.Length() is > 0.001f * Units.PerMetre and var sliding)
            {
                JVector along = slide * (1 / sliding);
                float stop = sliding / (Give(a, hit.Point, along) + Give(b, hit.Point, along));
                impulse -= along * MathF.Min(stop, push * PhysicsMaterial.Friction(hit.Self.Surface, hit.Other.Surface));
            }
            a.ApplyImpulse(impulse, hit.Point);
            b.ApplyImpulse(impulse * -1, hit.Point);
            hit.Flyer.Rouse();
            hit.Other.Body.Rouse();
            if (speed * bounce < LeavingSpeed) hit.Flyer.LastTouch = simulation.StepCount; else hit.Flyer.ForgetTouch();
        }
    }

    private static bool Solid(Collider collider, int life) =>
        collider.Life == life && collider.isActiveAndEnabled && !collider.isTrigger;
    private static JVector VelocityAt(RigidBody body, JVector point) =>
        body.Data.Velocity + JVector.Cross(body.Data.AngularVelocity, point - body.Data.Position);

    /// <summary>The velocity change per unit of impulse at a point, along a direction.</summary>
    private static float Give(RigidBody body, JVector point, JVector along)
    {
        ref RigidBodyData data = ref body.Data;
        JVector arm = point - data.Position, spin = JVector.Transform(JVector.Cross(arm, along), data.InverseInertiaWorld);
        return data.InverseMassVector.X + JVector.Dot(JVector.Cross(spin, arm), along);
    }
}
