namespace Tolerance.Engine;

/// <summary>Places the game can be in. A new one replaces the old at the end of the frame; objects that asked to be kept go along.</summary>
public static class Scenes
{
    private static readonly Dictionary<string, Action> Builders = [];
    private static string? asked;
    private static TaskCompletionSource? waiting;

    /// <summary>Holds the objects of a new scene while they wake; none of them belongs to it.</summary>
    internal static Transform? Waking { get; private set; }
    public static string Current { get; private set; } = "";
    /// <summary>Raised when the old scene's objects are about to go; what was lent to it is to be taken back.</summary>
    public static event Action? Leaving;
    /// <summary>Raised when all of a new scene is awake, before its first frame.</summary>
    public static event Action<string>? Loaded;

    public static void Register(string name, Action build) => Builders[name] = build;
    /// <summary>All that are known, in the order in which they were registered.</summary>
    public static IReadOnlyList<string> Names => [.. Builders.Keys];
    public static bool Has(string name) => Builders.ContainsKey(name);

    /// <summary>Asks for a scene; the answer completes when it is there, or with its failure.</summary>
    public static Task Load(string name)
    {
        if (!Builders.ContainsKey(name)) return Task.FromException(new KeyNotFoundException($"There is no scene \"{name}\""));
        waiting?.TrySetCanceled();
        asked = name;
        waiting = new(TaskCreationOptions.RunContinuationsAsynchronously);
        return waiting.Task;
    }

    internal static void ReplaceIfAsked()
    {
        if (asked is not { } name || waiting is not { } answer) return;
        (asked, waiting) = (null, null);
        SceneObject[] made;
        try { made = World.Build(Builders[name]); }
        catch (Exception e)
        {
            Log.Error($"Scene \"{name}\" could not be built: {e}");
            answer.SetException(e);
            return; // the old scene stays
        }
        try { Leaving?.Invoke(); } catch (Exception e) { Log.Error($"A listener to the leaving of \"{Current}\" failed: {e}"); }
        foreach (SceneObject top in World.Roots.ToArray())
            if (!top.SurvivesSceneLoads) top.Remove();
        Current = name;
        // Below one parent, so that every creation comes before any enabling, then free.
        var scene = new SceneObject(name);
        scene.SetActive(false);
        foreach (SceneObject top in made) top.transform.SetParent(scene.transform, keepWorldPose: false);
        Waking = scene.transform;
        scene.SetActive(true);
        Waking = null;
        foreach (SceneObject top in made) if (top.transform.parent == scene.transform) top.transform.SetParent(null);
        scene.Remove();
        try { Loaded?.Invoke(name); } catch (Exception e) { Log.Error($"A listener to the loading of \"{name}\" failed: {e}"); }
        answer.SetResult();
    }

    internal static void Reset()
    {
        Builders.Clear();
        (asked, waiting, Current, Leaving, Loaded) = (null, null, "", null, null);
    }
}
