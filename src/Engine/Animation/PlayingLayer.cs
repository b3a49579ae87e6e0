namespace Tolerance.Engine;

/// <summary>Where a layer is: in a state, or on its way from one to the next.</summary>
internal sealed class PlayingLayer
{
    private const int MostAtOnce = 4;

    /// <summary>A state, and how far it has taken over from those before it.</summary>
    public struct Playing
    {
        public StateNode? State;
        public float Time, Fade, FadeLength;
        public bool Fresh;
        public readonly float Share => FadeLength > 0 ? MathF.Min(Fade / FadeLength, 1) : 1;
    }

    private readonly Playing[] states = new Playing[MostAtOnce];
    private int count = 1;
    public readonly LayerNode Node;
    public float Weight;

    public PlayingLayer(LayerNode node)
    {
        (Node, Weight) = (node, node.weight);
        states[0] = new() { State = node.States.FirstOrDefault(), Fresh = true };
    }

    /// <summary>The present state, last, after those that still fade out. Who is called away on his way goes on from where he is.</summary>
    public ReadOnlySpan<Playing> States => states.AsSpan(0, count);
    private ref Playing Now => ref states[count - 1];
    public bool IsFading => count > 1;
    public AnimatorStateInfo Info => Now.State is not { } state ? default : new(state.name, LengthOf(state), Now.Time / MathF.Max(LengthOf(state), 1e-6f));

    private static float LengthOf(StateNode state) => state.clip?.length ?? 0;

    public void GoTo(StateNode state, float seconds, float normalizedTime)
    {
        if (seconds <= 0) count = 0;
        else if (count == MostAtOnce) Forget(1);
        states[count++] = new() { State = state, Time = normalizedTime * LengthOf(state), FadeLength = seconds, Fresh = true };
    }

    private void Forget(int oldest)
    {
        Array.Copy(states, oldest, states, 0, count -= oldest);
        states[0].FadeLength = 0;
    }

    public void Advance(float seconds, ParameterValues values, Queue<ClipEvent> due)
    {
        if (Now.State is null) return;
        TakeWay(values);
        int complete = 0;
        for (int i = 0; i < count; i++)
        {
            Play(ref states[i], seconds, due);
            states[i].Fade += seconds;
            if (states[i].Share >= 1) complete = i;
        }
        if (complete > 0) Forget(complete);
    }

    private static void Play(ref Playing playing, float seconds, Queue<ClipEvent> due)
    {
        StateNode state = playing.State!;
        float from = playing.Time, to = playing.Time = from + seconds * state.speed;
        if (state.clip is not { length: > 0 } clip) return;
        bool fresh = playing.Fresh;
        if (seconds != 0) playing.Fresh = false;
        // A looping clip may come round more than once in a step.
        for (float lap = clip.loop ? MathF.Floor(from / clip.length) * clip.length : 0; lap <= to; lap += clip.length)
        {
            foreach (ClipEvent call in clip.Events)
            {
                float at = lap + MathF.Min(call.time, clip.length);
                if ((at > from || fresh && at == from) && at <= to && seconds != 0) due.Enqueue(call);
            }
            if (!clip.loop) break;
        }
    }

    /// <summary>Takes the first open way out of the present state.</summary>
    private void TakeWay(ParameterValues values)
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
