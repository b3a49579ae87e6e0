using System.Numerics;

namespace Tolerance.Engine;

/// <summary>A queued clip event, with the blend weight of its clip.</summary>
internal readonly record struct PendingEvent(ClipEvent Event, float Weight);

/// <summary>The runtime state of one layer: its current state and any cross-fades in progress.</summary>
internal sealed class LayerPlayer
{
    private const int MaxActiveStates = 4;

    /// <summary>A playing state and the progress of its fade-in.</summary>
    public struct ActiveState
    {
        public StateNode? State;
        /// <summary>Time is in seconds for a clip, and normalised for a blend tree, whose clips differ in length.</summary>
        public float Time, Fade, FadeLength;
        public bool JustEntered;
        public readonly float FadeWeight => FadeLength > 0 ? MathF.Min(Fade / FadeLength, 1) : 1;
    }

    private readonly ActiveState[] states = new ActiveState[MaxActiveStates];
    private int count = 1;
    public readonly LayerNode Node;
    private readonly ParameterValues values;
    public float Weight;
    /// <summary>Incremented each time a state is entered.</summary>
    public int EntryCount { get; private set; }

    public LayerPlayer(LayerNode node, ParameterValues values)
    {
        (Node, Weight, this.values) = (node, node.weight, values);
        states[0] = new() { State = node.States.FirstOrDefault(), JustEntered = true };
    }

    /// <summary>The states still fading out, then the current one. An interrupted fade continues from the blended pose.</summary>
    public ReadOnlySpan<ActiveState> States => states.AsSpan(0, count);
    private ref ActiveState Newest => ref states[count - 1];
    public bool IsFading => count > 1;
    public StateNode? Current => Newest.State;
    public AnimatorStateInfo Info =>
        Newest.State is not { } state ? default
            : new(state.name, LengthOf(state) / Rate(state, stackalloc float[BlendTree.MaxClips]), Newest.Time / MathF.Max(LengthOf(state), 1e-6f));

    private static float LengthOf(StateNode state) => state.blendTree is not null ? 1 : state.clip?.length ?? 0;
    /// <summary>How far a state's time advances per second.</summary>
    /// <param name="weights">Receives the clip weights of a blend tree.</param>
    private float Rate(StateNode state, Span<float> weights)
    {
        if (state.blendTree is not { } tree) return 1;
        tree.ComputeWeights(values, weights);
        return 1 / MathF.Max(tree.Length(weights), 1e-6f);
    }

    public void CrossFade(StateNode state, float seconds, float normalizedTime)
    {
        if (seconds <= 0) count = 0;
        else if (count == MaxActiveStates) DropOldest(1);
        EntryCount++;
        states[count++] = new() { State = state, Time = normalizedTime * LengthOf(state), FadeLength = seconds, JustEntered = true };
    }

    private void DropOldest(int oldest)
    {
        Array.Copy(states, oldest, states, 0, count -= oldest);
        states[0].FadeLength = 0;
    }

    public void Advance(float seconds, Queue<PendingEvent> pendingEvents)
    {
        if (Newest.State is null) return;
        CheckTransitions();
        int complete = 0;
        for (int i = 0; i < count; i++)
        {
            Play(ref states[i], seconds, pendingEvents);
            states[i].Fade += seconds;
            if (states[i].FadeWeight >= 1) complete = i;
        }
        if (complete > 0) DropOldest(complete);
    }

    private void Play(ref ActiveState playing, float seconds, Queue<PendingEvent> pendingEvents)
    {
        StateNode state = playing.State!;
        Span<float> weights = stackalloc float[BlendTree.MaxClips];
        float from = playing.Time, to = playing.Time = from + seconds * Rate(state, weights);
        bool justEntered = playing.JustEntered;
        if (seconds == 0) return;
        playing.JustEntered = false;
        if (state.clip is { length: > 0 } clip) QueueEvents(clip, from, to, justEntered, playing.FadeWeight, pendingEvents);
        if (state.blendTree is not { } tree) return;
        for (int i = 0; i < tree.Count; i++)
            if (weights[i] > 0) QueueEvents(tree[i], from * tree[i].length, to * tree[i].length, justEntered, playing.FadeWeight * weights[i], pendingEvents);
    }

    /// <summary>Queues the clip's events between two times.</summary>
    private static void QueueEvents(AnimationClip clip, float from, float to, bool justEntered, float weight, Queue<PendingEvent> pendingEvents)
    {
        if (clip.Events.Count == 0) return;
        // A looping clip may wrap more than once in a step.
        for (float lap = clip.loop ? MathF.Floor(from / clip.length) * clip.length : 0; lap <= to; lap += clip.length)
        {
            foreach (ClipEvent call in clip.Events)
            {
                float at = lap + MathF.Min(call.time, clip.length);
                if ((at > from || justEntered && at == from) && at <= to) pendingEvents.Enqueue(new(call, weight));
            }
            if (!clip.loop) break;
        }
    }

    /// <summary>The blended root motion of the active states, in local space.</summary>
    public Vector3 RootVelocity()
    {
        Vector3 velocity = default;
        Span<float> weights = stackalloc float[BlendTree.MaxClips];
        foreach (ref readonly ActiveState playing in States)
        {
            Vector3 stateVelocity = playing.State?.clip?.rootVelocity ?? default;
            if (playing.State?.blendTree is { } tree)
            {
                tree.ComputeWeights(values, weights);
                stateVelocity = tree.RootVelocity(weights);
            }
            velocity = Vector3.Lerp(velocity, stateVelocity, playing.FadeWeight);
        }
        return velocity;
    }

    /// <summary>Takes the current state's first transition whose conditions are met.</summary>
    private void CheckTransitions()
    {
        foreach (StateTransition transition in Newest.State!.Transitions)
        {
            if (transition.exitTime >= 0 && Newest.Time < transition.exitTime * LengthOf(Newest.State)) continue;
            if (!values.AreMet(transition.conditions) || Node.Find(transition.Hash) is not { } next) continue;
            values.ConsumeTriggers(transition.conditions);
            CrossFade(next, transition.seconds, 0);
            return;
        }
    }
}
