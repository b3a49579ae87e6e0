using System.Numerics;

namespace Tolerance.Engine;

/// <summary>A moment in a clip at which a component beside the animator is told to do something.</summary>
public sealed record ClipEvent(float time, Action<Animator> call);

/// <summary>
/// How nodes below an animator move, by their paths. Values are offsets from each node's place at rest, so one clip serves every object that
/// has such nodes. Between keys the motion eases, unless a track is linear.
/// </summary>
public sealed class AnimationClip(string name, float length, bool loop = false) : IAsset
{
    private readonly List<Track> tracks = [];
    private readonly List<ClipEvent> events = [];

    public string name { get; } = name;
    /// <summary>In seconds.</summary>
    public float length { get; } = length;
    public bool loop { get; } = loop;
    /// <summary>How far the whole object comes in a second of it, as it sees the way itself.</summary>
    public Vector3 travel { get; private set; }
    internal List<Track> Tracks => tracks;
    /// <summary>In the order of their times.</summary>
    internal List<ClipEvent> Events => events;

    /// <summary>Says that the ground goes by. Whoever plays the clip can move on as fast.</summary>
    public AnimationClip Travel(Vector3 metresPerSecond) { travel = metresPerSecond; return this; }
    /// <summary>Moves a node by so many metres along its parent's axes.</summary>
    public AnimationClip Move(string path, params (float time, Vector3 offset)[] keys) => Add(new(path, TrackKind.Position, keys, false));
    public AnimationClip MoveLinear(string path, params (float time, Vector3 offset)[] keys) => Add(new(path, TrackKind.Position, keys, true));
    /// <summary>Turns a node by degrees around its own axes. More than 360 is more than one turn.</summary>
    public AnimationClip Turn(string path, params (float time, Vector3 degrees)[] keys) => Add(new(path, TrackKind.Rotation, keys, false));
    public AnimationClip TurnLinear(string path, params (float time, Vector3 degrees)[] keys) => Add(new(path, TrackKind.Rotation, keys, true));
    /// <summary>Drives anything else that is a number, such as a picture's transparency.</summary>
    public AnimationClip Drive(string path, Action<SceneObject, float> set, Curve values) => Add(new(path, set, values));
    /// <summary>Calls an operation of a component that sits beside the animator.</summary>
    /// <param name="needed">Whether its absence is a mistake.</param>
    public AnimationClip Call<T>(float time, Action<T> operation, bool needed = true) where T : Component
    {
        events.Add(new(time, animator =>
        {
            if (animator.GetComponent<T>() is not { } component)
            {
                if (needed) Log.Warning($"{animator.name}: the clip {name} calls a {typeof(T).Name}, and there is none beside the animator");
                return;
            }
            try { operation(component); } catch (Exception e) { Log.Failure(component, name, e); }
        }));
        events.Sort((a, b) => a.time.CompareTo(b.time));
        return this;
    }

    private AnimationClip Add(Track track) { tracks.Add(track); return this; }
}

internal enum TrackKind { Position, Rotation, Value }

/// <summary>One value of one node over time.</summary>
internal sealed class Track
{
    private readonly (float time, Vector3 value)[] keys = [];
    private readonly bool linear;
    public readonly string Path;
    public readonly TrackKind Kind;
    public readonly Action<SceneObject, float>? Set;
    public readonly Curve? Values;

    public Track(string path, TrackKind kind, (float time, Vector3 value)[] keys, bool linear) =>
        (Path, Kind, this.keys, this.linear) = (path, kind, [.. keys.OrderBy(key => key.time)], linear);
    public Track(string path, Action<SceneObject, float> set, Curve values) => (Path, Kind, Set, Values) = (path, TrackKind.Value, set, values);

    public Vector3 Evaluate(float time)
    {
        if (keys.Length == 0) return Vector3.Zero;
        int next = 0;
        while (next < keys.Length && keys[next].time <= time) next++;
        if (next == 0) return keys[0].value;
        if (next == keys.Length) return keys[next - 1].value;
        (float from, Vector3 a) = keys[next - 1];
        (float to, Vector3 b) = keys[next];
        float part = (time - from) / (to - from);
        return Vector3.Lerp(a, b, linear ? part : Steps.Smooth(part));
    }
}
