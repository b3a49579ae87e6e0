namespace Tolerance.Engine;

/// <summary>The order in which modules run within a phase: bodies carry the nodes that animators pose, and sounds follow both.</summary>
public enum ModuleOrder { Physics, Animation, Audio, Last }

/// <summary>An engine subsystem that is called in the phases of every frame.</summary>
public interface IEngineModule
{
    ModuleOrder order => ModuleOrder.Last;
    /// <summary>Restores the start-up state; all objects are already destroyed.</summary>
    void Reset() { }
    /// <summary>One physics step of <see cref="Time.fixedDeltaTime"/>, then its contacts and triggers.</summary>
    void Step() { }
    void Input() { }
    void Animate() { }
    void Draw() { }
}

/// <summary>The scene's root objects and the frame loop.</summary>
public static class World
{
    private static readonly Lock ModulesGate = new();
    private static IEngineModule[] Modules = [];

    private static readonly UpdateList<Component> Starts = new(), FixedUpdates = new(), Updates = new(), LateUpdates = new();
    private static readonly List<object> PendingDestroy = [];
    private static readonly MainThreadContext Main = new();
    internal static readonly List<SceneObject> Roots = [];
    internal static readonly List<Routine> Routines = [];
    /// <summary>The inactive parent of new objects during a build. Per thread.</summary>
    [field: ThreadStatic]
    internal static Transform? BuildingRoot { get; private set; }
    /// <summary>Objects destroyed during a build on a worker thread.</summary>
    [ThreadStatic]
    private static List<object>? workerPendingDestroy;
    /// <summary>Whether this is a worker thread building objects that are not in the scene.</summary>
    internal static bool IsWorkerThread => workerPendingDestroy is not null;

    /// <summary>The scene's root objects, for debug tools.</summary>
    public static IReadOnlyList<SceneObject> RootObjects => Roots;
    /// <summary>Raised when the window gains or loses focus.</summary>
    public static event Action<bool>? FocusChanged;
    /// <summary>Raised once, before the game ends.</summary>
    public static event Action? Quitting;
    public static bool QuitRequested { get; private set; }

    /// <summary>Adds a module, once. Static constructors call it, and may run on any thread.</summary>
    public static void AddModule(IEngineModule module)
    {
        lock (ModulesGate) if (!Modules.Contains(module)) Modules = [.. Modules.Append(module).OrderBy(static one => one.order)];
    }

    /// <summary>
    /// Runs one frame: clock, physics steps, input, Update, routines, tweens, await continuations, animation, LateUpdate, destruction, drawing, end-of-frame
    /// waits, scene switch.
    /// </summary>
    public static void Frame(float seconds = Time.FrameLength, bool draw = true)
    {
        Main.Enter();
        int steps = Time.Advance(seconds);
        RunStarts();
        for (int step = 0; step < steps; step++)
        {
            Time.AdvanceStep();
            for (int i = 0, count = FixedUpdates.Count; i < count; i++) FixedUpdates[i]?.RunFixedUpdate();
            foreach (IEngineModule module in Modules) Guard(module, nameof(module.Step), static m => m.Step());
            ResumeRoutines(Routine.Phase.FixedStep);
        }
        foreach (IEngineModule module in Modules) Guard(module, nameof(module.Input), static m => m.Input());
        RunStarts();
        for (int i = 0, count = Updates.Count; i < count; i++) Updates[i]?.RunUpdate();
        ResumeRoutines(Routine.Phase.Frame);
        Tween.AdvanceAll();
        Wait.CompleteDue();
        Main.Run();
        foreach (IEngineModule module in Modules) Guard(module, nameof(module.Animate), static m => m.Animate());
        RunStarts();
        for (int i = 0, count = LateUpdates.Count; i < count; i++) LateUpdates[i]?.RunLateUpdate();
        DestroyPending(PendingDestroy); // or what has gone would be drawn once more, together with what takes its place
        if (draw) foreach (IEngineModule module in Modules) Guard(module, nameof(module.Draw), static m => m.Draw());
        ResumeRoutines(Routine.Phase.EndOfFrame);
        Scenes.SwitchIfRequested();
        DestroyPending(PendingDestroy);
        if (Time.frameCount % 30 == 0) Preferences.Save(); // twice a second, since the process may be killed at any time
        Starts.Compact(); FixedUpdates.Compact(); Updates.Compact(); LateUpdates.Compact();
    }

    public static void SetFocus(bool focused)
    {
        try { FocusChanged?.Invoke(focused); } catch (Exception e) { Log.Error($"A FocusChanged listener failed: {e}"); }
    }
    public static void Quit() => QuitRequested = true;

    /// <summary>Raises Quitting and destroys all objects. Preferences that they wrote can be saved afterwards.</summary>
    public static void Clear()
    {
        try { Quitting?.Invoke(); } catch (Exception e) { Log.Error($"A Quitting listener failed: {e}"); }
        Quitting = null;
        FocusChanged = null;
        while (Roots.Count > 0) Roots[^1].Remove();
    }

    /// <summary>Restores the start-up state. Called before each test and on exit.</summary>
    public static void Reset()
    {
        Main.Enter();
        Clear();
        PendingDestroy.Clear();
        foreach (Routine routine in Routines.ToArray()) routine.Stop();
        Routines.Clear();
        Starts.Clear(); FixedUpdates.Clear(); Updates.Clear(); LateUpdates.Clear();
        BuildingRoot = null;
        QuitRequested = false;
        Tween.Reset();
        Wait.Reset();
        Main.Clear();
        Scenes.Reset();
        Screen.Reset();
        Jobs.Reset();
        Assets.Reset();
        Preferences.Reset();
        Time.Reset();
        Clock.Reset();
        foreach (IEngineModule module in Modules) module.Reset();
    }

    /// <summary>Runs a builder with its objects kept inactive, and returns their roots.</summary>
    internal static SceneObject[] Build(Action build)
    {
        Transform? outer = BuildingRoot;
        SceneObject holder = SceneObject.CreateDetached("Building");
        BuildingRoot = holder.transform;
        try
        {
            build();
            return [.. holder.transform.Children.Select(child => child.sceneObject)];
        }
        finally
        {
            BuildingRoot = outer;
            foreach (Transform child in holder.transform.Children.ToArray()) child.Detach();
            holder.Remove();
        }
    }

    /// <summary>Builds templates on a worker thread while the game runs.</summary>
    internal static Task BuildOnWorker(Action build, bool lowPriority = false) => Jobs.Run(() =>
    {
        workerPendingDestroy = [];
        try
        {
            build();
            DestroyPending(workerPendingDestroy);
        }
        finally { workerPendingDestroy = null; }
    }, lowPriority);

    internal static void Register(Component component, ComponentCalls calls)
    {
        if (calls.Start && !component.started) Starts.Add(component); else component.started = true;
        if (calls.Fixed) FixedUpdates.Add(component);
        if (calls.Frame) Updates.Add(component);
        if (calls.Late) LateUpdates.Add(component);
    }

    internal static void Unregister(Component component, ComponentCalls calls)
    {
        if (calls.Start && !component.started) Starts.Remove(component);
        if (calls.Fixed) FixedUpdates.Remove(component);
        if (calls.Frame) Updates.Remove(component);
        if (calls.Late) LateUpdates.Remove(component);
    }

    internal static void DestroyLater(object target) => (workerPendingDestroy ?? PendingDestroy).Add(target);

    private static void RunStarts()
    {
        // Start may create more objects; those start in this same pass.
        for (int i = 0; i < Starts.Count; i++) Starts[i]?.RunStart();
        Starts.Clear();
    }

    private static void ResumeRoutines(Routine.Phase phase)
    {
        for (int i = 0, count = Routines.Count; i < count; i++) Routines[i].Resume(phase);
        if (phase != Routine.Phase.FixedStep) Routines.RemoveAll(static routine => routine.IsDone);
    }

    private static void DestroyPending(List<object> pending)
    {
        for (int i = 0; i < pending.Count; i++)
            if (pending[i] is SceneObject target) target.Remove();
            else if (pending[i] is Component component) component.sceneObject.Remove(component);
        pending.Clear();
    }

    private static void Guard(IEngineModule module, string phase, Action<IEngineModule> run)
    {
        try { run(module); }
        catch (Exception e) { Log.Error($"{module.GetType().Name}.{phase} failed: {e}"); }
    }
}
