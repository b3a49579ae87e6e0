using System.Numerics;

namespace Tolerance.Engine;

/// <summary>Binds an animator's tracks to the nodes that they move, and stores the nodes' rest poses.</summary>
internal sealed class AnimationBindings
{
    private sealed class Binding
    {
        public required Transform Node;
        public required AnimationTrack Track;
        public Vector3 RestPosition;
        public Quaternion RestRotation;
        /// <summary>The offset from the rest pose that was last written, and the one for this frame.</summary>
        public Vector3 Applied, Target;
        /// <summary>The value and accumulated weight of the layer being blended.</summary>
        public Vector3 Value;
        public float Weight;
        public bool Moved;
    }

    private readonly List<Binding> bindings = [], moved = [];
    private readonly Dictionary<AnimationClip, (int joint, AnimationTrack track)[]> tracksByClip = [];

    public AnimationBindings(Transform root, AnimatorController controller)
    {
        var known = new Dictionary<(string, TrackKind, object?), int>();
        foreach (AnimationClip clip in controller.animationClips)
        {
            var moved = new List<(int, AnimationTrack)>();
            foreach (AnimationTrack track in clip.Tracks)
            {
                if (!known.TryGetValue((track.Path, track.Kind, track.Set), out int binding))
                {
                    binding = -1;
                    if (Find(root, track.Path) is { } node) { binding = bindings.Count; bindings.Add(NewBinding(node, track)); }
                    known[(track.Path, track.Kind, track.Set)] = binding;
                }
                if (binding >= 0) moved.Add((binding, track));
            }
            tracksByClip[clip] = [.. moved];
        }
    }

    /// <summary>Finds a node by path; a single name matches at any depth. Hierarchies differ, so a node may be missing.</summary>
    private static Transform? Find(Transform root, string path) => path == "" ? root : root.Find(path) ?? (path.Contains('/') ? null : root.FindDeep(path));

    private static Binding NewBinding(Transform node, AnimationTrack track) =>
        new() { Node = node, Track = track, RestPosition = node.localPosition, RestRotation = node.localRotation };

    /// <param name="forceWrite">Writes every node, changed or not, because IK has modified them since.</param>
    public void Pose(LayerPlayer[] layers, ParameterValues values, bool forceWrite)
    {
        foreach (Binding binding in bindings) binding.Target = Vector3.Zero;
        foreach (LayerPlayer layer in layers)
        {
            if (layer.Weight <= 0) continue;
            foreach (ref readonly LayerPlayer.ActiveState playing in layer.States) BlendState(playing, values);
            foreach (Binding binding in moved)
            {
                binding.Target = Vector3.Lerp(binding.Target, binding.Value, binding.Weight * layer.Weight);
                (binding.Weight, binding.Moved) = (0, false);
            }
            moved.Clear();
        }
        // Only what changes is written, so that code may move a node while no clip does.
        foreach (Binding binding in bindings)
            if ((forceWrite || binding.Target != binding.Applied) && binding.Node.IsAlive()) Apply(binding);
    }

    /// <summary>Blends a state over the earlier ones. Nodes that both animate are interpolated; the others fade back to rest.</summary>
    private void BlendState(in LayerPlayer.ActiveState playing, ParameterValues values)
    {
        float weight = playing.FadeWeight;
        foreach (Binding binding in moved) binding.Weight *= 1 - weight;
        if (weight <= 0) return;
        if (playing.State?.clip is { } clip) Add(clip, playing.Time, weight);
        if (playing.State?.blendTree is not { } tree) return;
        Span<float> weights = stackalloc float[BlendTree.MaxClips];
        tree.ComputeWeights(values, weights);
        for (int i = 0; i < tree.Count; i++) if (weights[i] > 0.001f) Add(tree[i], playing.Time * tree[i].length, weight * weights[i]);
    }

    private void Add(AnimationClip clip, float played, float weight)
    {
        float time = clip.loop && clip.length > 0 ? played % clip.length : Math.Clamp(played, 0, clip.length);
        foreach ((int index, AnimationTrack track) in tracksByClip[clip])
        {
            Binding binding = bindings[index];
            Vector3 value = track.Values is { } curve ? new(curve.Evaluate(time)) : track.Evaluate(time);
            if (!binding.Moved) moved.Add(binding);
            binding.Moved = true;
            binding.Weight += weight;
            binding.Value = Vector3.Lerp(binding.Value, value, weight / binding.Weight);
        }
    }

    private static void Apply(Binding binding)
    {
        Vector3 value = binding.Applied = binding.Target;
        switch (binding.Track.Kind)
        {
            case TrackKind.Position: binding.Node.localPosition = binding.RestPosition + value; break;
            case TrackKind.Rotation: binding.Node.localRotation = Quaternion.Normalize(binding.RestRotation * Angles.ToRotation(value)); break;
            case TrackKind.Value: binding.Track.Set!(binding.Node.sceneObject, value.X); break;
        }
    }

    public void ResetToRestPose()
    {
        foreach (Binding binding in bindings)
        {
            binding.Target = Vector3.Zero;
            if (binding.Target != binding.Applied && binding.Node.IsAlive()) Apply(binding);
        }
    }
}
