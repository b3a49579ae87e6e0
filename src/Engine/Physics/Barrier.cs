using Jitter2.Collision;
using Jitter2.LinearMath;

namespace Tolerance.Engine;

/// <summary>
/// Stops the centre of a dynamic body from tunnelling through static geometry. The solver resolves penetration along the shortest path, so a body whose centre
/// had crossed a floor would be pushed out below it.
/// </summary>
internal sealed class Barrier
{
    /// <summary>The largest gap left between the centre and the surface; the solver does the rest.</summary>
    private const float Margin = 0.01f;

    private readonly DynamicTree.RayCastFilterPre stands;
    /// <summary>Set only during the ray cast: a lasting reference would keep the body's meshes alive.</summary>
    private Body? mover;

    public Barrier() => stands = Stands;

    private bool Stands(IDynamicTreeProxy proxy)
    {
        Collider other = ShapeList.OwnerOf(proxy);
        return !other.isTrigger && !other.Body!.IsDynamic && Physics.MayTouch(mover!.Colliders[0], other);
    }
    private static readonly DynamicTree.RayCastFilterPost FromOutside = static hit => hit.Normal != JVector.Zero;

    /// <param name="from">The centre before the step, in solver units.</param>
    public void Hold(Body body, JVector from)
    {
        ref Jitter2.Dynamics.RigidBodyData data = ref body.Solver.Data;
        JVector way = data.Position - from;
        float length = way.Length();
        if (length < 1e-4f || body.Colliders.Count == 0 || body.Colliders[0].isTrigger) return;
        mover = body;
        bool meets =
            Physics.Simulation.World.DynamicTree.RayCast(from, way * (1 / length), length, stands, FromOutside, out IDynamicTreeProxy? met,
                out JVector normal, out float distance);
        mover = null;
        if (!meets) return;
        data.Position = from + way * (distance / length) + normal * (MathF.Min(body.SmallestHalfWidth, Margin) * Units.PerMetre);
        float speed = -JVector.Dot(data.Velocity, normal);
        if (speed <= 0) return;
        float back = speed < Simulation.SlowestBounce * Units.PerMetre ? 0
            : PhysicsMaterial.Bounciness(body.Colliders[0].Surface, ShapeList.OwnerOf(met!).Surface);
        data.Velocity += normal * (speed * (1 + back));
    }
}
