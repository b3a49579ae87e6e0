using System.Numerics;

namespace Tolerance.Engine;

/// <summary>A queued clip event, with the blend weight of its clip.</summary>
internal readonly record struct DueCall(ClipEvent Event, float Weight);

/// <summary>The runtime state of one layer: its current state and any cross-fades in progress.</summary>
internal sealed class PlayingLayer
{
    private const int MostAtOnce = 4;

    /// <summary>A playing state and the progress of its fade-in.</summary>
    public struct Playing
    {
        public StateNode? State;
        /// <summary>Time is in seconds for a clip, and normalised for a blend tree, whose clips differ in length.</summary>
        public float Time, Fade, FadeLength;
        public bool Fresh;
        public readonly float Share => FadeLength > 0 ? MathF.Min(Fade / FadeLength, 1) : 1;
    }

    private readonly Playing[] states = new Playing[MostAtOnce];
    private int count = 1;
    public readonly LayerNode Node;
    private readonly ParameterValues values;
    public float Weight;
    /// <summary>Incremented each time a state is entered.</summary>
    public int Entered { get; private set; }

    public PlayingLayer(LayerNode node, ParameterValues values)
    {
        (Node, Weight, this.values) = (node, node.weight, values);
        states[0] = new() { State = node.States.FirstOrDefault(), Fresh = true };
    }

    /// <summary>The states still fading out, then the current one. An interrupted fade continues from the blended pose.</summary>
    public ReadOnlySpan<Playing> States => states.AsSpan(0, count);
    private ref Playing Now => ref states[count - 1];
    public bool IsFading => count > 1;
    public StateNode? Current => Now.State;
    public AnimatorStateInfo Info =>
        Now.State is not { } state ? default
            : new(state.name, LengthOf(state) / Rate(state, stackalloc float[MotionMix.Most]), Now.Time / MathF.Max(LengthOf(state), 1e-6f));

    private static float LengthOf(StateNode state) => state.mix is not null ? 1 : state.clip?.length ?? 0;
    /// <summary>How far a state's time advances per second.</summary>
    /// <param name="shares">Receives the clip weights of a blend tree.</param>
    private float Rate(StateNode state, Span<float> shares)
    {
        if (state.mix is not { } mix) return 1;
        mix.Weigh(values, shares);
        return 1 / MathF.Max(mix.Length(shares), 1e-6f);
    }

    public void GoTo(StateNode state, float seconds, float normalizedTime)
    {
        if (seconds <= 0) count = 0;
        else if (count == MostAtOnce) Forget(1);
        Entered++;
        states[count++] = new() { State = state, Time = normalizedTime * LengthOf(state), FadeLength = seconds, Fresh = true };
    }

    private void Forget(int oldest)
    {
        Array.Copy(states, oldest, states, 0, count -= oldest);
        states[0].FadeLength = 0;
    }

    public void Advance(float seconds, Queue<DueCall> due)
    {
        if (Now.State is null) return;
        TakeWay();
        int complete = 0;
        for (int i = 0; i < count; i++)
        {
            Play(ref states[i], seconds, due);
            states[i].Fade += seconds;
            if (states[i].Share >= 1) complete = i;
        }
        if (complete > 0) Forget(complete);
    }

    private void Play(ref Playing playing, float seconds, Queue<DueCall> due)
    {
        StateNode state = playing.State!;
        Span<float> shares = stackalloc float[MotionMix.Most];
        float from = playing.Time, to = playing.Time = from + seconds * state.speed * Rate(state, shares);
        bool fresh = playing.Fresh;
        if (seconds == 0) return;
        playing.Fresh = false;
        if (state.clip is { length: > 0 } clip) Ring(clip, from, to, fresh, playing.Share, due);
        if (state.mix is not { } mix) return;
        for (int i = 0; i < mix.Count; i++)
            if (shares[i] > 0) Ring(mix[i], from * mix[i].length, to * mix[i].length, fresh, playing.Share * shares[i], due);
    }

    /// <summary>Queues the clip's events between two times.</summary>
    private static void Ring(AnimationClip clip, float from, float to, bool fresh, float weight, Queue<DueCall> due)
    {
        if (clip.Events.Count == 0) return;
        // A looping clip may wrap more than once in a step.
        for (float lap = clip.loop ? MathF.Floor(from / clip.length) * clip.length : 0; lap <= to; lap += clip.length)
        {
            foreach (ClipEvent call in clip.Events)
            {
                float at = lap + MathF.Min(call.time, clip.length);
                if ((at > from || fresh && at == from) && at <= to) due.Enqueue(new(call, weight));
            }
            if (!clip.loop) break;
        }
    }

    /// <summary>The blended root motion of the active states, in local space.</summary>
    public Vector3 Travel()
    {
        Vector3 way = default;
        Span<float> shares = stackalloc float[MotionMix.Most];
        foreach (ref readonly Playing playing in States)
        {
            Vector3 own = playing.State?.clip?.travel ?? default;
            if (playing.State?.mix is { } mix)
            {
                mix.Weigh(values, shares);
                own = mix.Travel(shares);
            }
            way = Vector3.Lerp(way, own * (playing.State?.speed ?? 1), playing.Share);
        }
        return way;
    }

    /// <summary>Takes the current state's first transition whose conditions are met.</summary>
    private void TakeWay()
    {
        foreach (StateChange way in Now.State!.Ways)
        {
            if (way.exitTime >= 0 && Now.Time < way.exitTime * LengthOf(Now.State)) continue;
            if (!values.Hold(way.conditions) || Node.Find(way.Hash) is not { } next) continue;
            values.UseUp(way.conditions);
            GoTo(next, way.seconds, 0);
            return;
        }
    }
}
