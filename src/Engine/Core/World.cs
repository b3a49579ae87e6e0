namespace Tolerance.Engine;

/// <summary>A part of the engine that takes its turn in every frame.</summary>
public interface IEngineModule
{
    /// <summary>Back to the state at program start; all objects are gone already.</summary>
    void Reset() { }
    /// <summary>One physics step of <see cref="Time.fixedDeltaTime"/>, then its contacts and triggers.</summary>
    void Step() { }
    void Input() { }
    void Animate() { }
    void Draw() { }
}

/// <summary>All living objects and the fixed order of a frame.</summary>
public static class World
{
    /// <summary>The engine's parts in the order in which they take their turns.</summary>
    private static IEngineModule[] Modules = [];

    private static readonly CallList<Component> Starts = new(), FixedUpdates = new(), Updates = new(), LateUpdates = new();
    private static readonly List<object> Doomed = [];
    private static readonly MainThread Main = new();
    internal static readonly List<SceneObject> Roots = [];
    internal static readonly List<Routine> Routines = [];
    /// <summary>While something is being built, new objects sleep below this one. Each thread builds for itself.</summary>
    [field: ThreadStatic]
    internal static Transform? BuildingRoot { get; private set; }
    /// <summary>What another thread than the game's has destroyed while it builds.</summary>
    [ThreadStatic]
    private static List<object>? doomedAside;
    /// <summary>Whether the present thread builds aside: nothing that it touches is in the game.</summary>
    internal static bool IsAside => doomedAside is not null;

    /// <summary>The top objects of the game, for tools that show or count them.</summary>
    public static IReadOnlyList<SceneObject> Top => Roots;
    /// <summary>Raised when the window gains or loses the player's attention.</summary>
    public static event Action<bool>? FocusChanged;
    /// <summary>Raised once, before the game ends.</summary>
    public static event Action? Quitting;
    public static bool QuitRequested { get; private set; }

    public static void Use(IEngineModule module) { if (!Modules.Contains(module)) Modules = [.. Modules, module]; }

    /// <summary>
    /// One frame: clock, physics steps, input, per-frame calls, routines with tweens and awaited work, animation, late calls,
    /// drawing, end-of-frame waits, destruction.
    /// </summary>
    public static void Frame(float seconds = Time.FrameLength, bool draw = true)
    {
        Main.Enter();
        int steps = Time.Advance(seconds);
        RunStarts();
        for (int step = 0; step < steps; step++)
        {
            for (int i = 0, count = FixedUpdates.Count; i < count; i++) FixedUpdates[i]?.RunFixedUpdate();
            foreach (IEngineModule module in Modules) Guard(module, nameof(module.Step), static m => m.Step());
            ResumeRoutines(Routine.Moment.FixedStep);
        }
        foreach (IEngineModule module in Modules) Guard(module, nameof(module.Input), static m => m.Input());
        RunStarts();
        for (int i = 0, count = Updates.Count; i < count; i++) Updates[i]?.RunUpdate();
        ResumeRoutines(Routine.Moment.Frame);
        Tween.AdvanceAll();
        Wait.CompleteDue();
        Main.Run();
        foreach (IEngineModule module in Modules) Guard(module, nameof(module.Animate), static m => m.Animate());
        RunStarts();
        for (int i = 0, count = LateUpdates.Count; i < count; i++) LateUpdates[i]?.RunLateUpdate();
        if (draw) foreach (IEngineModule module in Modules) Guard(module, nameof(module.Draw), static m => m.Draw());
        ResumeRoutines(Routine.Moment.EndOfFrame);
        Scenes.ReplaceIfAsked();
        Remove(Doomed);
        Preferences.Save(); // at once, since a program can end at any time
        Starts.Tidy(); FixedUpdates.Tidy(); Updates.Tidy(); LateUpdates.Tidy();
    }

    public static void SetFocus(bool focused)
    {
        try { FocusChanged?.Invoke(focused); } catch (Exception e) { Log.Error($"A listener to the window's focus failed: {e}"); }
    }
    public static void Quit() => QuitRequested = true;

    /// <summary>Says goodbye to everything. What it left in the preferences can be saved afterwards.</summary>
    public static void Clear()
    {
        try { Quitting?.Invoke(); } catch (Exception e) { Log.Error($"A listener to the game's end failed: {e}"); }
        Quitting = null;
        FocusChanged = null;
        while (Roots.Count > 0) Roots[^1].Remove();
    }

    /// <summary>Returns to the state at program start. Tests begin with it, the program ends with it.</summary>
    public static void Reset()
    {
        Main.Enter();
        Clear();
        Doomed.Clear();
        foreach (Routine routine in Routines.ToArray()) routine.Stop();
        Routines.Clear();
        Starts.Clear(); FixedUpdates.Clear(); Updates.Clear(); LateUpdates.Clear();
        BuildingRoot = null;
        QuitRequested = false;
        Tween.Reset();
        Wait.Reset();
        Main.Clear();
        Scenes.Reset();
        Crew.Reset();
        Assets.Reset();
        Preferences.Reset();
        Time.Reset();
        Clock.Reset();
        foreach (IEngineModule module in Modules) module.Reset();
    }

    /// <summary>Runs a builder whose objects sleep until it is finished, and hands back what it made.</summary>
    internal static SceneObject[] Build(Action build)
    {
        Transform? outer = BuildingRoot;
        SceneObject workshop = SceneObject.Apart("Building");
        BuildingRoot = workshop.transform;
        try
        {
            build();
            SceneObject[] made = [.. workshop.transform.Children.Select(child => child.sceneObject)];
            return made;
        }
        finally
        {
            BuildingRoot = outer;
            foreach (Transform child in workshop.transform.Children.ToArray()) child.Detach();
            workshop.Remove();
        }
    }

    /// <summary>Makes templates on another thread while the game goes on.</summary>
    internal static Task BuildAside(Action build, bool inSpareTime = false) => Crew.Run(() =>
    {
        doomedAside = [];
        try
        {
            build();
            Remove(doomedAside);
        }
        finally { doomedAside = null; }
    }, inSpareTime);

    internal static void Enter(Component component, ComponentCalls calls)
    {
        if (calls.Start && !component.started) Starts.Add(component); else component.started = true;
        if (calls.Fixed) FixedUpdates.Add(component);
        if (calls.Frame) Updates.Add(component);
        if (calls.Late) LateUpdates.Add(component);
    }

    internal static void Leave(Component component, ComponentCalls calls)
    {
        if (calls.Start && !component.started) Starts.Remove(component);
        if (calls.Fixed) FixedUpdates.Remove(component);
        if (calls.Frame) Updates.Remove(component);
        if (calls.Late) LateUpdates.Remove(component);
    }

    internal static void DestroyLater(object target) => (doomedAside ?? Doomed).Add(target);

    private static void RunStarts()
    {
        // Starts may create more objects, whose starts belong to this same round.
        for (int i = 0; i < Starts.Count; i++) Starts[i]?.RunStart();
        Starts.Clear();
    }

    private static void ResumeRoutines(Routine.Moment moment)
    {
        for (int i = 0, count = Routines.Count; i < count; i++) Routines[i].Resume(moment);
        if (moment != Routine.Moment.FixedStep) Routines.RemoveAll(static routine => routine.IsDone);
    }

    private static void Remove(List<object> doomed)
    {
        for (int i = 0; i < doomed.Count; i++)
            if (doomed[i] is SceneObject target) target.Remove();
            else if (doomed[i] is Component component) component.sceneObject.Remove(component);
        doomed.Clear();
    }

    private static void Guard(IEngineModule module, string turn, Action<IEngineModule> run)
    {
        try { run(module); }
        catch (Exception e) { Log.Error($"{module.GetType().Name}.{turn} failed: {e}"); }
    }
}
