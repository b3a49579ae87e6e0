namespace Tolerance.Engine;

/// <summary>Registers and loads scenes. A new scene replaces the old one at the end of a frame; persistent objects are kept.</summary>
public static class Scenes
{
    private sealed record SceneDefinition(Action Build, Action[] Prepare);
    private static readonly Dictionary<string, SceneDefinition> Definitions = [];
    private static string? requested;
    private static TaskCompletionSource? pendingLoad;
    private static Task preparing = Task.CompletedTask;

    /// <summary>The temporary parent of a new scene's roots while they activate.</summary>
    internal static Transform? ActivationRoot { get; private set; }
    public static string Current { get; private set; } = "";
    /// <summary>Raised before the old scene's objects are destroyed: the time to reclaim persistent objects parented to them.</summary>
    public static event Action? Unloading;
    /// <summary>Raised when a new scene is fully active, before its first frame.</summary>
    public static event Action<string>? Loaded;

    /// <param name="prepare">Jobs that preload the scene's assets in parallel while the old scene still runs. They must not touch live objects. Headless runs
    /// skip them and build each asset on demand.</param>
    public static void Register(string name, Action build, params Action[] prepare) => Definitions[name] = new(build, prepare);
    /// <summary>All scene names, in order of registration.</summary>
    public static IReadOnlyList<string> Names => [.. Definitions.Keys];
    public static bool Has(string name) => Definitions.ContainsKey(name);

    /// <summary>Requests a scene. The task completes when it is loaded, or faults if it can't be built.</summary>
    public static Task Load(string name)
    {
        if (!Definitions.TryGetValue(name, out SceneDefinition? definition))
            return Task.FromException(new KeyNotFoundException($"There is no scene \"{name}\""));
        pendingLoad?.TrySetCanceled();
        TaskCompletionSource completion = pendingLoad = new(TaskCreationOptions.RunContinuationsAsynchronously);
        requested = null;
        if (definition.Prepare.Length > 0 && Graphics.isActive)
        {
            preparing = Task.WhenAll(definition.Prepare.Select(static make => World.BuildOnWorker(make)));
            Prepare(preparing).Forget($"Preparing \"{name}\"");
        }
        else requested = name;
        return completion.Task;

        async Task Prepare(Task work)
        {
            try { await work; }
            finally { if (pendingLoad == completion) requested = name; } // a failed preload fails again in the build and is reported there
        }
    }

    public static bool isLoading => pendingLoad is not null;

    /// <summary>Whether a scene is being preloaded, so that background jobs may use all cores.</summary>
    public static bool isPreparing => !preparing.IsCompleted;

    /// <summary>Blocks until preloading is done. For benchmarks, which leave all other jobs running.</summary>
    public static void WaitUntilPrepared() { if (isPreparing) ((IAsyncResult)preparing).AsyncWaitHandle.WaitOne(); }

    internal static void SwitchIfRequested()
    {
        if (requested is not { } name || pendingLoad is not { } completion) return;
        (requested, pendingLoad) = (null, null);
        SceneObject[] roots;
        try { roots = World.Build(Definitions[name].Build); }
        catch (Exception e)
        {
            Log.Error($"Scene \"{name}\" could not be built: {e}");
            completion.SetException(e);
            return; // the old scene stays
        }
        try { Unloading?.Invoke(); } catch (Exception e) { Log.Error($"A listener failed while unloading \"{Current}\": {e}"); }
        foreach (SceneObject root in World.Roots.ToArray())
            if (!root.SurvivesSceneLoads) root.Remove();
        Current = name;
        // Activate under one temporary parent, so that every Awake runs before any OnEnable.
        var scene = new SceneObject(name);
        scene.SetActive(false);
        foreach (SceneObject root in roots) root.transform.SetParent(scene.transform, keepWorldPose: false);
        ActivationRoot = scene.transform;
        scene.SetActive(true);
        ActivationRoot = null;
        foreach (SceneObject root in roots) if (root.transform.parent == scene.transform) root.transform.SetParent(null);
        scene.Remove();
        try { Loaded?.Invoke(name); } catch (Exception e) { Log.Error($"A listener failed after loading \"{name}\": {e}"); }
        completion.SetResult();
    }

    internal static void Reset()
    {
        Definitions.Clear();
        (requested, pendingLoad, Current, Unloading, Loaded) = (null, null, "", null, null);
    }
}
