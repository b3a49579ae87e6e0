using System.Numerics;
using Jitter2.Collision;
using Jitter2.Collision.Shapes;
using Jitter2.DataStructures;
using Jitter2.Dynamics;
using Jitter2.LinearMath;

namespace Tolerance.Engine;

public enum TriggerQuery { Global, Ignore, Collide }

/// <summary>What a cast met, and where. The normal points out of the surface.</summary>
public readonly record struct RaycastHit(Vector3 point, Vector3 normal, float distance, Collider collider)
{
    public Rigidbody? rigidbody => collider.attachedRigidbody;
    /// <summary>The hit body, or the collider's own object if it has none.</summary>
    public Transform transform => rigidbody is { } body ? body.transform : collider.transform;
}

// A cast never reports a collider in which it starts.
public static partial class Physics
{
    private const float Farthest = 1e5f;

    private static readonly DynamicTree.RayCastFilterPre Wanted = proxy => Wants(ShapeList.OwnerOf(proxy));
    private static readonly DynamicTree.SweepCastFilterPre WantedBySweep = proxy => Wants(ShapeList.OwnerOf(proxy));
    private static readonly DynamicTree.RayCastFilterPost FromOutside = hit => hit.Normal != JVector.Zero;
    private static readonly DynamicTree.SweepCastFilterPost SweptFromOutside = hit => hit.Normal != JVector.Zero;
    private static readonly DynamicTree.RayCastFilterPost Gather = hit =>
    {
        if (hit.Normal != JVector.Zero) Keep(new(from + along * hit.Lambda, hit.Normal, hit.Lambda, ShapeList.OwnerOf(hit.Entity!)));
        return false; // so that the search goes on behind it
    };

    // The question being answered. Kept here because the solver's filters take no argument and a closure would be garbage.
    private static int mask;
    private static bool triggers;
    private static Vector3 from, along;
    private static RaycastHit[] found = [];
    private static int count;
    private static readonly List<IDynamicTreeProxy> near = [];

    private static void Ask(int layers, TriggerQuery policy)
    {
        Simulation.Sync();
        (mask, triggers) = (layers, policy == TriggerQuery.Global ? queriesHitTriggers : policy == TriggerQuery.Collide);
        FindAloft();
    }
    private static bool Wants(Collider collider) => (mask & 1 << collider.sceneObject.layer) != 0 && (triggers || !collider.isTrigger);

    /// <summary>The first thing on a straight way.</summary>
    public static bool Raycast(Vector3 from, Vector3 direction, float range, out RaycastHit hit, int layers = Layers.All, TriggerQuery policy = TriggerQuery.Global)
    {
        Ask(layers, policy);
        hit = default;
        if (direction == Vector3.Zero) return false;
        direction = Vector3.Normalize(direction);
        range = MathF.Min(range, Farthest);
        bool any = Simulation.World.DynamicTree.RayCast(from, direction, range, Wanted, FromOutside, out IDynamicTreeProxy? met, out JVector normal, out float distance);
        if (any) hit = new(from + direction * distance, normal, distance, ShapeList.OwnerOf(met!));
        foreach ((Collider owner, RigidBodyShape form) in aloft)
            if (MeetsAloft(owner, form, from, direction, any ? hit.distance : range, out RaycastHit nearer)) (any, hit) = (true, nearer);
        return any;
    }
    public static bool Raycast(Vector3 from, Vector3 direction, out RaycastHit hit, int layers = Layers.All, TriggerQuery policy = TriggerQuery.Global) =>
        Raycast(from, direction, Farthest, out hit, layers, policy);

    /// <summary>Everything on a straight way, nearest first; with a full buffer, the nearest. One entry for each collider.</summary>
    /// <returns>How many entries of the buffer were filled.</returns>
    public static int RaycastAll(Vector3 from, Vector3 direction, float range, RaycastHit[] hits, int layers = Layers.All, TriggerQuery policy = TriggerQuery.Global)
    {
        Ask(layers, policy);
        if (direction == Vector3.Zero) return 0;
        (Physics.from, along, found, count) = (from, Vector3.Normalize(direction), hits, 0);
        range = MathF.Min(range, Farthest);
        Simulation.World.DynamicTree.RayCast(from, along, range, Wanted, Gather, out _, out _, out _);
        foreach ((Collider owner, RigidBodyShape form) in aloft) if (MeetsAloft(owner, form, from, along, range, out RaycastHit hit)) Keep(hit);
        found = [];
        return count;
    }

    private static void Keep(RaycastHit hit)
    {
        for (int i = 0; i < count; i++)
            if (found[i].collider == hit.collider)
            {
                if (found[i].distance <= hit.distance) return;
                Array.Copy(found, i + 1, found, i, --count - i);
                break;
            }
        int place = count;
        while (place > 0 && found[place - 1].distance > hit.distance) place--;
        if (place == found.Length) return;
        if (count < found.Length) count++;
        Array.Copy(found, place, found, place + 1, count - 1 - place);
        found[place] = hit;
    }

    /// <summary>Whether anything lies between two points.</summary>
    public static bool Linecast(Vector3 from, Vector3 to, out RaycastHit hit, int layers = Layers.All, TriggerQuery policy = TriggerQuery.Global) =>
        Raycast(from, to - from, Vector3.Distance(from, to), out hit, layers, policy);
    public static bool Linecast(Vector3 from, Vector3 to, int layers = Layers.All, TriggerQuery policy = TriggerQuery.Global) =>
        Linecast(from, to, out _, layers, policy);

    /// <summary>The first thing that a ball meets on its way. The distance is how far the ball gets.</summary>
    public static bool SphereCast(Vector3 from, float radius, Vector3 direction, float range, out RaycastHit hit, int layers = Layers.All, TriggerQuery policy = TriggerQuery.Global)
    {
        Ask(layers, policy);
        hit = default;
        if (direction == Vector3.Zero) return false;
        (direction, range) = (Vector3.Normalize(direction), MathF.Min(range, Farthest));
        bool any = Simulation.World.DynamicTree.SweepCastSphere(radius, from, direction, range, WantedBySweep, SweptFromOutside,
            out IDynamicTreeProxy? met, out _, out JVector point, out JVector normal, out float distance);
        if (any) hit = new(point, -(Vector3)normal, distance, ShapeList.OwnerOf(met!));
        SupportPrimitives.Sphere ball = SupportPrimitives.CreateSphere(radius);
        foreach ((Collider owner, RigidBodyShape form) in aloft)
        {
            ref RigidBodyData at = ref owner.Body!.Solver.Data;
            if (!NarrowPhase.Sweep(ball, form, JQuaternion.Identity, at.Orientation, from, at.Position, direction, JVector.Zero, out _, out point, out normal, out distance)
                || normal == JVector.Zero || distance > (any ? hit.distance : range)) continue;
            (any, hit) = (true, new(point, -(Vector3)normal, distance, owner));
        }
        return any;
    }

    /// <summary>Everything that reaches into a ball.</summary>
    /// <returns>How many entries of the buffer were filled.</returns>
    public static int OverlapSphere(Vector3 center, float radius, Collider[] colliders, int layers = Layers.All, TriggerQuery policy = TriggerQuery.Global)
    {
        Ask(layers, policy);
        near.Clear();
        var sink = new CollectionSink<IDynamicTreeProxy>(near);
        Simulation.World.DynamicTree.Query(ref sink, new JBoundingBox(center - new Vector3(radius), center + new Vector3(radius)));
        foreach ((_, RigidBodyShape form) in aloft) near.Add(form);
        int reached = 0;
        SupportPrimitives.Sphere ball = SupportPrimitives.CreateSphere(radius);
        foreach (IDynamicTreeProxy proxy in near)
        {
            if (reached == colliders.Length) break;
            Collider collider = ShapeList.OwnerOf(proxy);
            if (!Wants(collider) || colliders.AsSpan(0, reached).Contains(collider)) continue;
            ref RigidBodyData at = ref collider.Body!.Solver.Data;
            if (NarrowPhase.Overlap(ball, (RigidBodyShape)proxy, JQuaternion.Identity, at.Orientation, center, at.Position)) colliders[reached++] = collider;
        }
        return reached;
    }
    private static readonly Collider[] one = new Collider[1];
    public static bool CheckSphere(Vector3 center, float radius, int layers = Layers.All, TriggerQuery policy = TriggerQuery.Global) =>
        OverlapSphere(center, radius, one, layers, policy) > 0;
}
