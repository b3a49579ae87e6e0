/*
 * Turns the overlaps reported during a step into component callbacks. Touch and Inside record the
 * pair through See and queue messages; Tell, called afterwards with the same step number, adds the
 * endings and then delivers the whole queue. Contacts and triggers live in separate dictionaries
 * but share one queue, so callbacks run only in Tell. A collider's Life is stored with each pair
 * and message, and a mismatch later marks the entry as stale.
 */
using System.Numerics;
using System.Runtime.InteropServices;
using Jitter2.LinearMath;

namespace Tolerance.Engine;

/// <summary>Tracks contact and trigger pairs across steps and raises their enter, stay and exit events.</summary>
internal sealed class Contacts
{
    /// <summary>Resting contacts flicker. A pair may be apart for this many steps without an exit and a new enter.</summary>
    private const int Patience = 3;

    private enum News { Touch, Part, Enter, Stay, Exit }
    /// <summary>
    /// Point, Normal and Approach are set only for Touch; the other kinds leave them at default.
    /// </summary>
    private readonly record struct Message(News News, Collider A, Collider B, int LifeA, int LifeB,
        Vector3 Point, Vector3 Normal, Vector3 Approach);
    private struct Pair { public Collider A, B; public int LifeA, LifeB, LastStep; }

    private readonly Dictionary<long, Pair> touching = [], inside = [];
    private readonly List<Message> messages = [];
    private readonly List<long> ended = [];

    public void Clear() { touching.Clear(); inside.Clear(); messages.Clear(); }

    /// <param name="at">In solver units.</param>
    /// <param name="normal">Out of A's surface, towards B.</param>
    public void Touch(Collider a, Collider b, JVector at, Vector3 normal, int step)
    {
        Vector3 point = at.ToMetres();
        // Stamped for known pairs too, because Flight.Choose only lets a body take off once its
        // last touch is more than 2 steps old.
        a.Body!.LastTouch = b.Body!.LastTouch = step;
        if (See(touching, a, b, step))
            messages.Add(new(News.Touch, a, b, a.Life, b.Life, point, normal, VelocityAt(b.Body, point) - VelocityAt(a.Body, point)));
    }

    public void Inside(Collider a, Collider b, int step) =>
        messages.Add(new(See(inside, a, b, step) ? News.Enter : News.Stay,
            a, b, a.Life, b.Life, default, default, default));

    /// <summary>
    /// Spin adds its cross product with the arm: 2 rad/s about Y moves a point 1 m out along X at 2
    /// m/s towards -Z.
    /// </summary>
    public static Vector3 VelocityAt(Body body, Vector3 point) =>
        body.Solver.Data.Velocity.ToMetres() + Vector3.Cross(body.Solver.Data.AngularVelocity, point - body.CenterOfMass);

    /// <returns>Whether the pair is new.</returns>
    private static bool See(Dictionary<long, Pair> pairs, Collider a, Collider b, int step)
    {
        // Ordered by id, so that (7, 3) and (3, 7) share one entry.
        if (a.Id > b.Id) (a, b) = (b, a);
        // The lower id fills the upper 32 bits. The cast to uint stops a negative id from
        // sign-extending over them.
        ref Pair pair = ref CollectionsMarshal.GetValueRefOrAddDefault(pairs, (long)a.Id << 32 | (uint)b.Id, out bool known);
        // A changed Life makes a known pair count as new, and its record is overwritten without an
        // exit.
        bool begins = !known || pair.LifeA != a.Life || pair.LifeB != b.Life;
        pair = new() { A = a, B = b, LifeA = a.Life, LifeB = b.Life, LastStep = step };
        return begins;
    }

    /// <summary>Raises the step's events. Handlers may modify or destroy any object.</summary>
    public void Tell(int step)
    {
        // Endings are queued behind the step's touches and enters, so those are delivered first.
        FindEnded(touching, News.Part, step);
        FindEnded(inside, News.Exit, step);
        // Indexed, because a handler that causes a Touch, Inside or Clear changes the list, and a
        // foreach would then throw.
        for (int i = 0; i < messages.Count; i++)
        {
            Message m = messages[i];
            // An earlier handler may have disabled one of the colliders.
            if (!InPlay(m.A, m.LifeA) || !InPlay(m.B, m.LifeB)) continue;
            // Each side receives the normal that points towards itself and the other's velocity
            // relative to its own.
            Deliver(m, m.A, m.B, m.Normal * -1, m.Approach);
            Deliver(m, m.B, m.A, m.Normal, m.Approach * -1);
        }
        messages.Clear();
    }

    private void FindEnded(Dictionary<long, Pair> pairs, News news, int step)
    {
        foreach ((long key, Pair pair) in pairs)
        {
            // A pair with a collider out of play is forgotten without a Part or Exit message.
            bool here = InPlay(pair.A, pair.LifeA) && InPlay(pair.B, pair.LifeB);
            if (here && (news == News.Part ? Lasts(pair, step) : StaysInside(pair, step))) continue;
            ended.Add(key);
            if (here) messages.Add(new(news, pair.A, pair.B, pair.LifeA, pair.LifeB, default, default, default));
        }
        foreach (long key in ended) pairs.Remove(key);
        ended.Clear();
    }

    /// <summary>
    /// A pair last touched in step 10 lasts through step 13 and ends in step 14, unless both bodies
    /// are asleep.
    /// </summary>
    private static bool Lasts(in Pair pair, int step) => step - pair.LastStep <= Patience || !IsAwake(pair.A) && !IsAwake(pair.B);

    /// <summary>The solver skips resting pairs, so their overlap is tested here.</summary>
    private bool StaysInside(in Pair pair, int step)
    {
        // Inside has already queued this step's message, so a second Stay is avoided.
        if (pair.LastStep == step) return true;
        if (!Simulation.Overlap(pair.A, pair.B)) return false;
        messages.Add(new(News.Stay, pair.A, pair.B, pair.LifeA, pair.LifeB, default, default, default));
        return true;
    }

    private static bool IsAwake(Collider collider) => collider.Body!.Solver.IsActive;
    private static bool InPlay(Collider collider, int life) => collider.Life == life && collider.isActiveAndEnabled;

    private static void Deliver(in Message m, Collider to, Collider other, Vector3 normal, Vector3 approach)
    {
        SceneObject? body = to.attachedRigidbody?.sceneObject;
        DeliverTo(to.sceneObject, m, to, other, normal, approach);
        // Components beside the rigidbody hear of hits on child colliders; the comparison prevents
        // a double delivery when both are on one object.
        if (body is not null && body != to.sceneObject) DeliverTo(body, m, to, other, normal, approach);
    }

    private static void DeliverTo(SceneObject target, in Message m, Collider to, Collider other, Vector3 normal, Vector3 approach)
    {
        for (int i = 0; i < target.Components.Count; i++)
        {
            Component component = target.Components[i];
            if (!component.enabled || !component.IsAlive()) continue;
            // Caught per component, so one failing handler does not keep the event from the rest.
            try
            {
                switch (m.News)
                {
                    case News.Touch:
                        (component as ICollisionEnter)?.OnCollisionEnter(new(new(m.Point, normal, to, other), approach)); break;
                    case News.Part: (component as ICollisionExit)?.OnCollisionExit(other); break;
                    // An enter is followed by a stay in the same step.
                    case News.Enter: (component as ITriggerEnter)?.OnTriggerEnter(other); goto case News.Stay;
                    case News.Stay: (component as ITriggerStay)?.OnTriggerStay(other); break;
                    case News.Exit: (component as ITriggerExit)?.OnTriggerExit(other); break;
                }
            }
            catch (Exception e) { Log.Failure(component, $"On{m.News}", e); }
        }
    }
}
