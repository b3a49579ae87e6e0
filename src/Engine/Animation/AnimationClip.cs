using System.Numerics;

namespace Tolerance.Engine;

/// <summary>An animation event: calls a component on the animator's object at a given time in the clip.</summary>
public sealed record ClipEvent(float time, Action<Animator> call);

/// <summary>
/// Keyframed tracks for the nodes below an animator, addressed by path. Values are offsets from each node's rest pose, so one clip fits every object with those
/// nodes. Keys are eased unless the track is linear.
/// </summary>
public sealed class AnimationClip(string name, float length, bool loop = false) : IAsset
{
    private readonly List<AnimationTrack> tracks = [];
    private readonly List<ClipEvent> events = [];

    public string name { get; } = name;
    /// <summary>In seconds.</summary>
    public float length { get; } = length;
    public bool loop { get; } = loop;
    /// <summary>Root motion in metres per second, in the object's local space.</summary>
    public Vector3 rootVelocity { get; private set; }
    internal List<AnimationTrack> Tracks => tracks;
    /// <summary>Sorted by time.</summary>
    internal List<ClipEvent> Events => events;

    /// <summary>Sets the root motion: the speed at which the object must move for its feet not to slide.</summary>
    public AnimationClip WithRootVelocity(Vector3 metresPerSecond) { rootVelocity = metresPerSecond; return this; }
    /// <summary>Adds a position track, in metres along the parent's axes.</summary>
    public AnimationClip Move(string path, params (float time, Vector3 offset)[] keys) => Add(new(path, TrackKind.Position, keys, false));
    public AnimationClip MoveLinear(string path, params (float time, Vector3 offset)[] keys) => Add(new(path, TrackKind.Position, keys, true));
    /// <summary>Adds a rotation track, in degrees around the node's own axes. Values may exceed 360.</summary>
    public AnimationClip Rotate(string path, params (float time, Vector3 degrees)[] keys) => Add(new(path, TrackKind.Rotation, keys, false));
    public AnimationClip RotateLinear(string path, params (float time, Vector3 degrees)[] keys) => Add(new(path, TrackKind.Rotation, keys, true));
    /// <summary>Adds a track for any other float, such as an image's alpha.</summary>
    public AnimationClip Drive(string path, Action<SceneObject, float> set, Curve values) => Add(new(path, set, values));
    /// <summary>Adds an event that calls a component on the animator's object.</summary>
    /// <param name="required">Whether to log a warning if the component is missing.</param>
    public AnimationClip Call<T>(float time, Action<T> operation, bool required = true) where T : Component
    {
        events.Add(new(time, animator =>
        {
            if (!animator.IsAlive()) return; // destroyed earlier in this frame
            if (animator.GetComponent<T>() is not { } component)
            {
                if (required) Log.Warning($"{animator.name}: an event of clip {name} needs a {typeof(T).Name} on the animator's object");
                return;
            }
            try { operation(component); } catch (Exception e) { Log.Failure(component, name, e); }
        }));
        events.Sort((a, b) => a.time.CompareTo(b.time));
        return this;
    }

    private AnimationClip Add(AnimationTrack track) { tracks.Add(track); return this; }
}

internal enum TrackKind { Position, Rotation, Value }

/// <summary>The keyframes of one property of one node.</summary>
internal sealed class AnimationTrack
{
    private readonly (float time, Vector3 value)[] keys = [];
    private readonly bool linear;
    public readonly string Path;
    public readonly TrackKind Kind;
    public readonly Action<SceneObject, float>? Set;
    public readonly Curve? Values;

    public AnimationTrack(string path, TrackKind kind, (float time, Vector3 value)[] keys, bool linear) =>
        (Path, Kind, this.keys, this.linear) = (path, kind, [.. keys.OrderBy(key => key.time)], linear);
    public AnimationTrack(string path, Action<SceneObject, float> set, Curve values) => (Path, Kind, Set, Values) = (path, TrackKind.Value, set, values);

    public Vector3 Evaluate(float time)
    {
        if (keys.Length == 0) return Vector3.Zero;
        int next = 0;
        while (next < keys.Length && keys[next].time <= time) next++;
        if (next == 0) return keys[0].value;
        if (next == keys.Length) return keys[next - 1].value;
        (float from, Vector3 a) = keys[next - 1];
        (float to, Vector3 b) = keys[next];
        float t = (time - from) / (to - from);
        return Vector3.Lerp(a, b, linear ? t : Interpolation.SmoothStep(t));
    }
}
