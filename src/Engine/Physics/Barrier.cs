using Jitter2.Collision;
using Jitter2.LinearMath;

namespace Tolerance.Engine;

/// <summary>
/// Keeps the middle of every moving body on its side of all that stands. The solver pushes a thing out by the nearest way: once its middle
/// were through a floor, that way would lead down.
/// </summary>
internal sealed class Barrier
{
    /// <summary>How far before a surface the middle stays at most; the solver does the rest.</summary>
    private const float Margin = 0.01f;

    private readonly DynamicTree.RayCastFilterPre stands;
    /// <summary>Only while its way is looked at: whoever is kept here keeps all its meshes.</summary>
    private Body? mover;

    public Barrier() => stands = Stands;

    private bool Stands(IDynamicTreeProxy proxy)
    {
        Collider other = ShapeList.OwnerOf(proxy);
        return !other.isTrigger && !other.Body!.IsDynamic && Physics.MayTouch(mover!.Colliders[0], other);
    }
    private static readonly DynamicTree.RayCastFilterPost FromOutside = static hit => hit.Normal != JVector.Zero;

    /// <param name="from">The middle before the step, in the solver's units.</param>
    public void Hold(Body body, JVector from)
    {
        ref Jitter2.Dynamics.RigidBodyData data = ref body.Solver.Data;
        JVector way = data.Position - from;
        float length = way.Length();
        if (length < 1e-4f || body.Colliders.Count == 0 || body.Colliders[0].isTrigger) return;
        mover = body;
        bool meets = Physics.Simulation.World.DynamicTree.RayCast(from, way * (1 / length), length, stands, FromOutside, out IDynamicTreeProxy? met,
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
