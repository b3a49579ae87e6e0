using System.Numerics;
using Jitter2.Collision.Shapes;
using Jitter2.Dynamics;
using Jitter2.LinearMath;

namespace Tolerance.Engine;

// Swept bodies are not in the broad phase, so casts test them one by one.
public static partial class Physics
{
    private static readonly List<(Collider owner, RigidBodyShape form)> sweptShapes = [];

    private static void CollectSweptShapes()
    {
        sweptShapes.Clear();
        foreach (PhysicsBody body in Simulation.SweptBodies)
        {
            if (!body.IsSwept) continue;
            foreach (Collider collider in body.Colliders)
                if (PassesFilter(collider)) foreach (RigidBodyShape shape in collider.Shapes!) sweptShapes.Add((collider, shape));
        }
    }

    private static bool RaycastSweptShape(Collider owner, RigidBodyShape shape, Vector3 from, Vector3 direction, float range, out RaycastHit hit)
    {
        ref RigidBodyData at = ref owner.Body!.Solver.Data;
        Quaternion rotation = at.Orientation, back = Quaternion.Conjugate(rotation);
        bool met = shape.LocalRayCast(Vector3.Transform((from - at.Position.ToMetres()) * SolverUnits.PerMetre, back), Vector3.Transform(direction, back),
            out JVector normal, out float distance);
        distance /= SolverUnits.PerMetre;
        hit = new(from + direction * distance, Vector3.Transform(normal, rotation), distance, owner);
        return met && normal != JVector.Zero && distance <= range;
    }
}
