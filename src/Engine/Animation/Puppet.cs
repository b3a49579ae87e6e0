using System.Numerics;

namespace Tolerance.Engine;

/// <summary>Binds an animator's tracks to the nodes that they move, and stores the nodes' rest poses.</summary>
internal sealed class Puppet
{
    private sealed class Joint
    {
        public required Transform Node;
        public required Track Track;
        public Vector3 RestPosition;
        public Quaternion RestRotation;
        /// <summary>The offset from the rest pose that was last written, and the one for this frame.</summary>
        public Vector3 Shown, Wanted;
        /// <summary>The value and accumulated weight of the layer being blended.</summary>
        public Vector3 Value;
        public float Cover;
        public bool Moved;
    }

    private readonly List<Joint> joints = [], moved = [];
    private readonly Dictionary<AnimationClip, (int joint, Track track)[]> parts = [];

    public Puppet(Transform root, AnimatorController controller)
    {
        var known = new Dictionary<(string, TrackKind, object?), int>();
        foreach (AnimationClip clip in controller.animationClips)
        {
            var moved = new List<(int, Track)>();
            foreach (Track track in clip.Tracks)
            {
                if (!known.TryGetValue((track.Path, track.Kind, track.Set), out int joint))
                {
                    joint = -1;
                    if (Find(root, track.Path) is { } node) { joint = joints.Count; joints.Add(NewJoint(node, track)); }
                    known[(track.Path, track.Kind, track.Set)] = joint;
                }
                if (joint >= 0) moved.Add((joint, track));
            }
            parts[clip] = [.. moved];
        }
    }

    /// <summary>Finds a node by path; a single name matches at any depth. Hierarchies differ, so a node may be missing.</summary>
    private static Transform? Find(Transform root, string path) => path == "" ? root : root.Find(path) ?? (path.Contains('/') ? null : root.FindDeep(path));

    private static Joint NewJoint(Transform node, Track track) =>
        new() { Node = node, Track = track, RestPosition = node.localPosition, RestRotation = node.localRotation };

    /// <param name="anew">Writes every node, changed or not, because IK has modified them since.</param>
    public void Pose(PlayingLayer[] layers, ParameterValues values, bool anew)
    {
        foreach (Joint joint in joints) joint.Wanted = Vector3.Zero;
        foreach (PlayingLayer layer in layers)
        {
            if (layer.Weight <= 0) continue;
            foreach (ref readonly PlayingLayer.Playing playing in layer.States) Mix(playing, values);
            foreach (Joint joint in moved)
            {
                joint.Wanted = Vector3.Lerp(joint.Wanted, joint.Value, joint.Cover * layer.Weight);
                (joint.Cover, joint.Moved) = (0, false);
            }
            moved.Clear();
        }
        // Only what changes is written, so that code may move a node while no clip does.
        foreach (Joint joint in joints)
            if ((anew || joint.Wanted != joint.Shown) && joint.Node.IsAlive()) Show(joint);
    }

    /// <summary>Blends a state over the earlier ones. Nodes that both animate are interpolated; the others fade back to rest.</summary>
    private void Mix(in PlayingLayer.Playing playing, ParameterValues values)
    {
        float share = playing.Share;
        foreach (Joint joint in moved) joint.Cover *= 1 - share;
        if (share <= 0) return;
        if (playing.State?.clip is { } clip) Add(clip, playing.Time, share);
        if (playing.State?.mix is not { } mix) return;
        Span<float> shares = stackalloc float[MotionMix.Most];
        mix.Weigh(values, shares);
        for (int i = 0; i < mix.Count; i++) if (shares[i] > 0.001f) Add(mix[i], playing.Time * mix[i].length, share * shares[i]);
    }

    private void Add(AnimationClip clip, float played, float share)
    {
        float time = clip.loop && clip.length > 0 ? played % clip.length : Math.Clamp(played, 0, clip.length);
        foreach ((int index, Track track) in parts[clip])
        {
            Joint joint = joints[index];
            Vector3 value = track.Values is { } curve ? new(curve.Evaluate(time)) : track.Evaluate(time);
            if (!joint.Moved) moved.Add(joint);
            joint.Moved = true;
            joint.Cover += share;
            joint.Value = Vector3.Lerp(joint.Value, value, share / joint.Cover);
        }
    }

    private static void Show(Joint joint)
    {
        Vector3 value = joint.Shown = joint.Wanted;
        switch (joint.Track.Kind)
        {
            case TrackKind.Position: joint.Node.localPosition = joint.RestPosition + value; break;
            case TrackKind.Rotation: joint.Node.localRotation = Quaternion.Normalize(joint.RestRotation * Angles.ToRotation(value)); break;
            case TrackKind.Value: joint.Track.Set!(joint.Node.sceneObject, value.X); break;
        }
    }

    public void Rest()
    {
        foreach (Joint joint in joints)
        {
            joint.Wanted = Vector3.Zero;
            if (joint.Wanted != joint.Shown && joint.Node.IsAlive()) Show(joint);
        }
    }
}
