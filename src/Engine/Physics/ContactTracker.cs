using System.Numerics;
using System.Runtime.InteropServices;
using Jitter2.LinearMath;

namespace Tolerance.Engine;

/// <summary>Tracks contact and trigger pairs across steps and raises their enter, stay and exit events.</summary>
internal sealed class ContactTracker
{
    /// <summary>Resting contacts flicker. A pair may be apart for this many steps without an exit and a new enter.</summary>
    private const int GraceSteps = 3;

    private enum EventKind { CollisionEnter, CollisionExit, TriggerEnter, TriggerStay, TriggerExit }
    private readonly record struct ContactEvent(EventKind Kind, Collider A, Collider B, int GenerationA, int GenerationB,
        Vector3 Point, Vector3 Normal, Vector3 RelativeVelocity);
    private struct Pair { public Collider A, B; public int GenerationA, GenerationB, LastStep; }

    private readonly Dictionary<long, Pair> touching = [], inside = [];
    private readonly List<ContactEvent> events = [];
    private readonly List<long> ended = [];

    public void Clear() { touching.Clear(); inside.Clear(); events.Clear(); }

    /// <param name="at">In solver units.</param>
    /// <param name="normal">Out of A's surface, towards B.</param>
    public void AddContact(Collider a, Collider b, JVector at, Vector3 normal, int step)
    {
        Vector3 point = at.ToMetres();
        a.Body!.LastContactStep = b.Body!.LastContactStep = step;
        if (Track(touching, a, b, step))
            events.Add(new(EventKind.CollisionEnter, a, b, a.Generation, b.Generation, point, normal, VelocityAt(b.Body, point) - VelocityAt(a.Body, point)));
    }

    public void AddOverlap(Collider a, Collider b, int step) =>
        events.Add(new(Track(inside, a, b, step) ? EventKind.TriggerEnter : EventKind.TriggerStay,
            a, b, a.Generation, b.Generation, default, default, default));

    public static Vector3 VelocityAt(PhysicsBody body, Vector3 point) =>
        body.Solver.Data.Velocity.ToMetres() + Vector3.Cross(body.Solver.Data.AngularVelocity, point - body.CenterOfMass);

    /// <returns>Whether the pair is new.</returns>
    private static bool Track(Dictionary<long, Pair> pairs, Collider a, Collider b, int step)
    {
        if (a.Id > b.Id) (a, b) = (b, a);
        ref Pair pair = ref CollectionsMarshal.GetValueRefOrAddDefault(pairs, (long)a.Id << 32 | (uint)b.Id, out bool known);
        bool begins = !known || pair.GenerationA != a.Generation || pair.GenerationB != b.Generation;
        pair = new() { A = a, B = b, GenerationA = a.Generation, GenerationB = b.Generation, LastStep = step };
        return begins;
    }

    /// <summary>Raises the step's events. Handlers may modify or destroy any object.</summary>
    public void Dispatch(int step)
    {
        FindEnded(touching, EventKind.CollisionExit, step);
        FindEnded(inside, EventKind.TriggerExit, step);
        for (int i = 0; i < events.Count; i++)
        {
            ContactEvent m = events[i];
            // An earlier handler may have disabled one of the colliders.
            if (!IsCurrent(m.A, m.GenerationA) || !IsCurrent(m.B, m.GenerationB)) continue;
            Deliver(m, m.A, m.B, m.Normal * -1, m.RelativeVelocity);
            Deliver(m, m.B, m.A, m.Normal, m.RelativeVelocity * -1);
        }
        events.Clear();
    }

    private void FindEnded(Dictionary<long, Pair> pairs, EventKind kind, int step)
    {
        foreach ((long key, Pair pair) in pairs)
        {
            bool here = IsCurrent(pair.A, pair.GenerationA) && IsCurrent(pair.B, pair.GenerationB);
            if (here && (kind == EventKind.CollisionExit ? Lasts(pair, step) : StaysInside(pair, step))) continue;
            ended.Add(key);
            if (here) events.Add(new(kind, pair.A, pair.B, pair.GenerationA, pair.GenerationB, default, default, default));
        }
        foreach (long key in ended) pairs.Remove(key);
        ended.Clear();
    }

    private static bool Lasts(in Pair pair, int step) => step - pair.LastStep <= GraceSteps || !IsAwake(pair.A) && !IsAwake(pair.B);

    /// <summary>The solver skips resting pairs, so their overlap is tested here.</summary>
    private bool StaysInside(in Pair pair, int step)
    {
        if (pair.LastStep == step) return true;
        if (!Simulation.Overlap(pair.A, pair.B)) return false;
        events.Add(new(EventKind.TriggerStay, pair.A, pair.B, pair.GenerationA, pair.GenerationB, default, default, default));
        return true;
    }

    private static bool IsAwake(Collider collider) => collider.Body!.Solver.IsActive;
    private static bool IsCurrent(Collider collider, int generation) => collider.Generation == generation && collider.isActiveAndEnabled;

    private static void Deliver(in ContactEvent m, Collider to, Collider other, Vector3 normal, Vector3 relativeVelocity)
    {
        SceneObject? body = to.attachedRigidbody?.sceneObject;
        DeliverTo(to.sceneObject, m, to, other, normal, relativeVelocity);
        if (body is not null && body != to.sceneObject) DeliverTo(body, m, to, other, normal, relativeVelocity);
    }

    private static void DeliverTo(SceneObject target, in ContactEvent m, Collider to, Collider other, Vector3 normal, Vector3 relativeVelocity)
    {
        for (int i = 0; i < target.Components.Count; i++)
        {
            Component component = target.Components[i];
            if (!component.enabled || !component.IsAlive()) continue;
            try
            {
                switch (m.Kind)
                {
                    case EventKind.CollisionEnter:
                        (component as ICollisionEnter)?.OnCollisionEnter(new(new(m.Point, normal, to, other), relativeVelocity)); break;
                    case EventKind.CollisionExit: (component as ICollisionExit)?.OnCollisionExit(other); break;
                    case EventKind.TriggerEnter: (component as ITriggerEnter)?.OnTriggerEnter(other); goto case EventKind.TriggerStay;
                    case EventKind.TriggerStay: (component as ITriggerStay)?.OnTriggerStay(other); break;
                    case EventKind.TriggerExit: (component as ITriggerExit)?.OnTriggerExit(other); break;
                }
            }
            catch (Exception e) { Log.Failure(component, $"On{m.Kind}", e); }
        }
    }
}
