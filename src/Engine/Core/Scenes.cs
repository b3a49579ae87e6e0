namespace Tolerance.Engine;

/// <summary>Places the game can be in. A new one replaces the old at the end of the frame; objects that asked to be kept go along.</summary>
public static class Scenes
{
    private sealed record Plan(Action Build, Action[] Prepare);
    private static readonly Dictionary<string, Plan> Plans = [];
    private static string? asked;
    private static TaskCompletionSource? waiting;
    private static Task preparing = Task.CompletedTask;

    /// <summary>Holds the objects of a new scene while they wake; none of them belongs to it.</summary>
    internal static Transform? Waking { get; private set; }
    public static string Current { get; private set; } = "";
    /// <summary>Raised when the old scene's objects are about to go; what was lent to it is to be taken back.</summary>
    public static event Action? Leaving;
    /// <summary>Raised when all of a new scene is awake, before its first frame.</summary>
    public static event Action<string>? Loaded;

    /// <param name="prepare">
    /// Make what the scene is built of, side by side on other threads, while the old scene still plays. They touch no living object. Without a
    /// window they aren't called: then each thing is made when it is needed.
    /// </param>
    public static void Register(string name, Action build, params Action[] prepare) => Plans[name] = new(build, prepare);
    /// <summary>All that are known, in the order in which they were registered.</summary>
    public static IReadOnlyList<string> Names => [.. Plans.Keys];
    public static bool Has(string name) => Plans.ContainsKey(name);

    /// <summary>Asks for a scene; the answer completes when it is there, or with its failure.</summary>
    public static Task Load(string name)
    {
        if (!Plans.TryGetValue(name, out Plan? plan)) return Task.FromException(new KeyNotFoundException($"There is no scene \"{name}\""));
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
            finally { if (waiting == answer) asked = name; } // what has failed fails again when the scene is built, and is told there
        }
    }

    /// <summary>Whether the player waits for the next scene, so that work aside may take all processors.</summary>
    public static bool isPreparing => !preparing.IsCompleted;

    /// <summary>For measurements, in which all else that is done aside goes on beside the game.</summary>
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
        Plans.Clear();
        (asked, waiting, Current, Leaving, Loaded) = (null, null, "", null, null);
    }
}
