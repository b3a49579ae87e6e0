using System.Numerics;
using Jitter2.Collision.Shapes;
using Jitter2.Dynamics;
using Jitter2.LinearMath;

namespace Tolerance.Engine;

// Swept bodies are not in the broad phase, so casts test them one by one.
public static partial class Physics
{
    private static readonly List<(Collider owner, RigidBodyShape form)> aloft = [];

    private static void FindAloft()
    {
        aloft.Clear();
        foreach (Body flyer in Simulation.Flyers)
        {
            if (!flyer.Flying) continue;
            foreach (Collider collider in flyer.Colliders)
                if (Wants(collider)) foreach (RigidBodyShape form in collider.Shapes!) aloft.Add((collider, form));
        }
    }

    private static bool MeetsAloft(Collider owner, RigidBodyShape form, Vector3 from, Vector3 direction, float range, out RaycastHit hit)
    {
        ref RigidBodyData at = ref owner.Body!.Solver.Data;
        Quaternion turn = at.Orientation, back = Quaternion.Conjugate(turn);
        bool met = form.LocalRayCast(Vector3.Transform((from - at.Position.ToMetres()) * Units.PerMetre, back), Vector3.Transform(direction, back),
            out JVector normal, out float distance);
        distance /= Units.PerMetre;
        hit = new(from + direction * distance, Vector3.Transform(normal, turn), distance, owner);
        return met && normal != JVector.Zero && distance <= range;
    }
}
