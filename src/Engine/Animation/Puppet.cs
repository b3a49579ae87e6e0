using System.Numerics;

namespace Tolerance.Engine;

/// <summary>The nodes that an animator's clips move, with their places at rest.</summary>
internal sealed class Puppet
{
    private sealed class Joint
    {
        public required Transform Node;
        public required Track Track;
        public Vector3 RestPosition, RestScale, Shown, Wanted;
        public Quaternion RestRotation;
    }

    private readonly List<Joint> joints = [];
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

    /// <summary>By its path; a single name is found at any depth. Objects differ in their parts, so a node may be missing.</summary>
    private static Transform? Find(Transform root, string path) => path == "" ? root : root.Find(path) ?? (path.Contains('/') ? null : root.FindDeep(path));

    private static Joint NewJoint(Transform node, Track track)
    {
        Vector3 rest = track.Kind switch
        {
            TrackKind.Scale => Vector3.One,
            TrackKind.Active => new(node.sceneObject.activeSelf ? 1 : 0),
            _ => Vector3.Zero,
        };
        return new()
        {
            Node = node, Track = track, Shown = rest,
            RestPosition = node.localPosition, RestRotation = node.localRotation, RestScale = track.Kind == TrackKind.Active ? rest : node.localScale,
        };
    }

    private static Vector3 AtRest(Joint joint) => joint.Track.Kind switch
    {
        TrackKind.Scale => Vector3.One,
        TrackKind.Active => joint.RestScale,
        _ => Vector3.Zero,
    };

    public void Pose(PlayingLayer[] layers)
    {
        foreach (Joint joint in joints) joint.Wanted = AtRest(joint);
        for (int i = 0; i < layers.Length; i++)
        {
            PlayingLayer layer = layers[i];
            if (layer.Weight <= 0) continue;
            // What both states move goes straight from one to the other; what only the old one moved sinks back.
            if (layer.IsFading) Mix(layer.Before, layer.Weight, layer.Weight * (1 - layer.Blend), layer.Now.State?.clip);
            Mix(layer.Now, layer.Weight * layer.Blend, 0, null);
        }
        // Only what changes is written, so that code may move a node while no clip does.
        foreach (Joint joint in joints)
            if (joint.Wanted != joint.Shown && joint.Node.IsAlive()) Show(joint);
    }

    private void Mix(in PlayingLayer.Playing playing, float weight, float weightAlone, AnimationClip? next)
    {
        if (playing.State?.clip is not { } clip) return;
        float time = clip.loop && clip.length > 0 ? playing.Time % clip.length : Math.Clamp(playing.Time, 0, clip.length);
        foreach ((int joint, Track track) in parts[clip])
            Blend(joints[joint], track.Values is { } curve ? new(curve.Evaluate(time)) : track.Evaluate(time),
                weightAlone == 0 || Moves(next, joint) ? weight : weightAlone);
    }

    private bool Moves(AnimationClip? clip, int joint)
    {
        if (clip is null) return false;
        foreach ((int other, _) in parts[clip]) if (other == joint) return true;
        return false;
    }

    private static void Blend(Joint joint, Vector3 value, float weight) =>
        joint.Wanted = joint.Track.Kind == TrackKind.Active ? weight >= 0.5f ? value : joint.Wanted : Vector3.Lerp(joint.Wanted, value, weight);

    private static void Show(Joint joint)
    {
        Vector3 value = joint.Shown = joint.Wanted;
        switch (joint.Track.Kind)
        {
            case TrackKind.Position: joint.Node.localPosition = joint.RestPosition + value; break;
            case TrackKind.Rotation: joint.Node.localRotation = Quaternion.Normalize(joint.RestRotation * Angles.ToRotation(value)); break;
            case TrackKind.Scale: joint.Node.localScale = joint.RestScale * value; break;
            case TrackKind.Active: joint.Node.sceneObject.SetActive(value.X > 0.5f); break;
            case TrackKind.Value: joint.Track.Set!(joint.Node.sceneObject, value.X); break;
        }
    }

    public void Rest()
    {
        foreach (Joint joint in joints)
        {
            joint.Wanted = AtRest(joint);
            if (joint.Wanted != joint.Shown && joint.Node.IsAlive()) Show(joint);
        }
    }
}
