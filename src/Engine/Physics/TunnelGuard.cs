using Jitter2.Collision;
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

    private readonly DynamicTree.RayCastFilterPre obstacleFilter;
    /// <summary>Set only during the ray cast: a lasting reference would keep the body's meshes alive.</summary>
    private PhysicsBody? current;
    private JVector start, way;

    public TunnelGuard() => obstacleFilter = IsObstacle;

    private bool IsObstacle(IDynamicTreeProxy proxy)
    {
        Collider other = ShapeList.OwnerOf(proxy);
        return !other.isTrigger && !other.Body!.IsDynamic && Physics.CanCollide(current!.Colliders[0], other)
            && (proxy is not TerrainShape ground || ground.RayCast(start, way, 1, out _, out _)); // the tree's own ray would search the terrain to its edge
    }
    private static readonly DynamicTree.RayCastFilterPost FromOutside = static hit => hit.Normal != JVector.Zero;

    /// <param name="from">The centre before the step, in solver units.</param>
    public void Constrain(PhysicsBody body, JVector from)
    {
        ref Jitter2.Dynamics.RigidBodyData data = ref body.Solver.Data;
        JVector motion = data.Position - from;
        float length = motion.Length();
        if (length < 1e-4f || body.Colliders.Count == 0 || body.Colliders[0].isTrigger) return;
        (current, start, way) = (body, from, motion);
        bool blocked =
            Physics.Simulation.World.DynamicTree.RayCast(from, motion * (1 / length), length, obstacleFilter, FromOutside, out IDynamicTreeProxy? met,
                out JVector normal, out float distance);
        current = null;
        if (!blocked) return;
        data.Position = from + motion * (distance / length) + normal * (MathF.Min(body.SmallestHalfWidth, Margin) * SolverUnits.PerMetre);
        float speed = -JVector.Dot(data.Velocity, normal);
        if (speed <= 0) return;
        float bounce = speed < Simulation.MinBounceSpeed * SolverUnits.PerMetre ? 0
            : PhysicsMaterial.Bounciness(body.Colliders[0].Surface, ShapeList.OwnerOf(met!).Surface);
        data.Velocity += normal * (speed * (1 + bounce));
    }
}
