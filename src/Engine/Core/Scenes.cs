namespace Tolerance.Engine;

/// <summary>Registers and loads scenes. A new scene replaces the old one at the end of a frame; persistent objects are kept.</summary>
public static class Scenes
{
    private sealed record Plan(Action Build, Action[] Prepare);
    private static readonly Dictionary<string, Plan> Plans = [];
    private static string? asked;
    private static TaskCompletionSource? waiting;
    private static Task preparing = Task.CompletedTask;

    /// <summary>The temporary parent of a new scene's roots while they activate.</summary>
    internal static Transform? Waking { get; private set; }
    public static string Current { get; private set; } = "";
    /// <summary>Raised before the old scene's objects are destroyed: the time to reclaim persistent objects parented to them.</summary>
    public static event Action? Leaving;
    /// <summary>Raised when a new scene is fully active, before its first frame.</summary>
    public static event Action<string>? Loaded;

    /// <param name="prepare">Jobs that preload the scene's assets in parallel while the old scene still runs. They must not touch live objects. Headless runs
    /// skip them and build each asset on demand.</param>
    public static void Register(string name, Action build, params Action[] prepare) => Plans[name] = new(build, prepare);
    /// <summary>All scene names, in order of registration.</summary>
    public static IReadOnlyList<string> Names => [.. Plans.Keys];
    public static bool Has(string name) => Plans.ContainsKey(name);

    /// <summary>Requests a scene. The task completes when it is loaded, or faults if it can't be built.</summary>
    public static Task Load(string name)
    {
        if (!Plans.TryGetValue(name, out Plan? plan))
            return Task.FromException(new KeyNotFoundException($"There is no scene \"{name}\""));
        waiting?.TrySetCanceled();
        TaskCompletionSource answer = waiting = new(TaskCreationOptions.RunContinuationsAsynchronously);
        asked = null;
        if (plan.Prepare.Length > 0 && Graphics.isActive)
        {
            preparing = Task.WhenAll(plan.Prepare.Select(static make => World.BuildAside(make)));
            Prepare(preparing).Forget($"Preparing \"{name}\"");
        }
        else asked = name;
        return answer.Task;

        async Task Prepare(Task work)
        {
            try { await work; }
            finally { if (waiting == answer) asked = name; } // a failed preload fails again in the build and is reported there
        }
    }

    /// <summary>Whether a scene is loading, so that background jobs may use all cores.</summary>
    public static bool isPreparing => !preparing.IsCompleted;

    /// <summary>Blocks until preloading is done. For benchmarks, which leave all other jobs running.</summary>
    public static void AwaitPreparing() { if (isPreparing) ((IAsyncResult)preparing).AsyncWaitHandle.WaitOne(); }

    internal static void ReplaceIfAsked()
    {
        if (asked is not { } name || waiting is not { } answer) return;
        (asked, waiting) = (null, null);
        SceneObject[] made;
        try { made = World.Build(Plans[name].Build); }
        catch (Exception e)
        {
            Log.Error($"Scene \"{name}\" could not be built: {e}");
            answer.SetException(e);
            return; // the old scene stays
        }
        try { Leaving?.Invoke(); } catch (Exception e) { Log.Error($"A listener failed while unloading \"{Current}\": {e}"); }
        foreach (SceneObject top in World.Roots.ToArray())
            if (!top.SurvivesSceneLoads) top.Remove();
        Current = name;
        // Activate under one temporary parent, so that every Awake runs before any OnEnable.
        var scene = new SceneObject(name);
        scene.SetActive(false);
        foreach (SceneObject top in made) top.transform.SetParent(scene.transform, keepWorldPose: false);
        Waking = scene.transform;
        scene.SetActive(true);
        Waking = null;
        foreach (SceneObject top in made) if (top.transform.parent == scene.transform) top.transform.SetParent(null);
        scene.Remove();
        try { Loaded?.Invoke(name); } catch (Exception e) { Log.Error($"A listener failed after loading \"{name}\": {e}"); }
        answer.SetResult();
    }

    internal static void Reset()
    {
        Plans.Clear();
        (asked, waiting, Current, Leaving, Loaded) = (null, null, "", null, null);
    }
}
