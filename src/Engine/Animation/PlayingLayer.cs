namespace Tolerance.Engine;

/// <summary>Where a layer is: in a state, or on its way from one to the next.</summary>
internal sealed class PlayingLayer(LayerNode node)
{
    public struct Playing { public StateNode? State; public float Time; public bool Fresh; }

    public readonly LayerNode Node = node;
    public float Weight = node.weight;
    public Playing Now = new() { State = node.States.FirstOrDefault(), Fresh = true }, Before;
    private float fade, fadeLength;

    public bool IsFading => Before.State is not null;
    /// <summary>The share of the present state, as against the one before.</summary>
    public float Blend => IsFading ? fade / fadeLength : 1;
    public AnimatorStateInfo Info => Now.State is not { } state ? default : new(state.name, LengthOf(state), Now.Time / MathF.Max(LengthOf(state), 1e-6f));

    private static float LengthOf(StateNode state) => state.clip?.length ?? 0;

    public void GoTo(StateNode state, float seconds, float normalizedTime)
    {
        Before = seconds > 0 ? Now : default;
        (fade, fadeLength) = (0, seconds);
        Now = new() { State = state, Time = normalizedTime * LengthOf(state), Fresh = true };
    }

    public void Advance(float seconds, ParameterValues values, Queue<ClipEvent> due)
    {
        if (Now.State is null) return;
        TakeWay(values);
        if (IsFading)
        {
            Play(ref Before, seconds, due);
            if ((fade += seconds) >= fadeLength) Before = default;
        }
        Play(ref Now, seconds, due);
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
        if (!TakeOneOf(Node.FromAnywhere, values)) TakeOneOf(Now.State!.Ways, values);
    }

    private bool TakeOneOf(List<StateChange> ways, ParameterValues values)
    {
        foreach (StateChange way in ways)
        {
            if (way.exitTime >= 0 && Now.Time < way.exitTime * LengthOf(Now.State!)) continue;
            if (!values.Hold(way.conditions) || Node.Find(way.Hash) is not { } next) continue;
            values.UseUp(way.conditions);
            GoTo(next, way.seconds, 0);
            return true;
        }
        return false;
    }
}
