using Jitter2.Collision;
using Jitter2.DataStructures;
using Jitter2.Dynamics;
using Jitter2.LinearMath;

namespace Tolerance.Engine;

/// <summary>
/// Stops the centre of a dynamic body from tunnelling through static geometry. The solver resolves penetration along the shortest path, so a body whose centre
/// had crossed a floor would be pushed out below it.
/// </summary>
internal sealed class TunnelGuard
{
    /// <summary>The largest gap left between the centre and the surface; the solver does the rest.</summary>
    private const float Margin = 0.01f;

    private readonly List<IDynamicTreeProxy> near = [];

    /// <param name="from">The centre before the step, in solver units.</param>
    public void Constrain(PhysicsBody body, JVector from)
    {
        ref RigidBodyData data = ref body.Solver.Data;
        JVector motion = data.Position - from;
        float length = motion.Length();
        if (length < 1e-4f || body.Colliders.Count == 0 || body.Colliders[0].isTrigger) return;
        // The motion is so short that its bounding box holds hardly more than a ray would meet, and is much cheaper to look up.
        near.Clear();
        var sink = new CollectionSink<IDynamicTreeProxy>(near);
        Physics.Simulation.World.DynamicTree.Query(ref sink, new JBoundingBox(JVector.Min(from, data.Position), JVector.Max(from, data.Position)));
        JVector direction = motion * (1 / length);
        (float distance, JVector normal, Collider? met) = (length, default, null);
        foreach (IDynamicTreeProxy proxy in near)
        {
            Collider other = ShapeList.OwnerOf(proxy);
            if (other.isTrigger || other.Body!.IsDynamic || !Physics.CanCollide(body.Colliders[0], other)) continue;
            bool hit = proxy is TerrainShape ground ? ground.RayCast(from, direction, length, out JVector surface, out float at)
                : ((IRayCastable)proxy).RayCast(from, direction, out surface, out at);
            if (hit && at <= distance && surface != JVector.Zero) (distance, normal, met) = (at, surface, other);
        }
        near.Clear(); // a lasting reference would keep their meshes alive
        if (met is null) return;
        data.Position = from + direction * distance + normal * (MathF.Min(body.SmallestHalfWidth, Margin) * SolverUnits.PerMetre);
        float speed = -JVector.Dot(data.Velocity, normal);
        if (speed <= 0) return;
        float bounce = speed < Simulation.MinBounceSpeed * SolverUnits.PerMetre ? 0 : PhysicsMaterial.Bounciness(body.Colliders[0].Surface, met.Surface);
        data.Velocity += normal * (speed * (1 + bounce));
    }
}
