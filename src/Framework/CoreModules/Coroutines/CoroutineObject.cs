namespace VantorFPSRuntime.CoreModules.Coroutines;

public interface ICoroutineObjectBase { bool IsProcessing(); }

/// <summary>
/// A handle that runs at most one coroutine of a component at a time. A coroutine killed by its owner's deactivation leaves the handle busy, so owners call
/// Stop in OnDisable.
/// </summary>
public abstract class CoroutineObjectBase(Component owner) : ICoroutineObjectBase
{
    private Component owner = owner;
    private Routine? coroutine;
    // Run ids. A coroutine's first step runs before its handle is known, and may finish, stop or replace it.
    [NotCloned] private int run, lastRun;

    public Component GetOwner() => owner;
    protected void SetOwner(Component value) => owner = value;
    public Routine? GetCoroutine() => coroutine;
    protected void SetCoroutine(Routine? value) => coroutine = value;

    public virtual bool IsProcessing() => run != 0;

    public bool Stop()
    {
        if (run == 0) return false;
        run = 0;
        Routine? held = coroutine;
        coroutine = null;
        held?.Stop();
        return true;
    }

    /// <summary>Whether a new run may start; if so, stops the current one.</summary>
    protected bool Claim(bool force)
    {
        if (run != 0 && !force || !owner.sceneObject.activeInHierarchy) return false;
        Stop();
        return true;
    }

    protected bool Begin(Func<IEnumerator> first)
    {
        int runId = run = ++lastRun;
        Routine? started = owner.StartRoutine(Process(runId, first));
        if (run == runId) coroutine = started; else started?.Stop();
        return true;
    }

    private IEnumerator Process(int runId, Func<IEnumerator> first)
    {
        yield return first();
        if (run == runId) (run, coroutine) = (0, null);
    }
}

public sealed class CoroutineObject(Component owner) : CoroutineObjectBase(owner)
{
    private Func<IEnumerator>? routine;
    public Func<IEnumerator>? GetRoutine() => routine;

    /// <summary>Starts a coroutine, unless one is running and force is off, or the owner's object is inactive.</summary>
    public bool Start(Func<IEnumerator> routine, bool force = false)
    {
        if (!Claim(force)) return false;
        this.routine = routine;
        return Begin(routine);
    }
}

public sealed class CoroutineObject<T>(Component owner) : CoroutineObjectBase(owner)
{
    private Func<T, IEnumerator>? routine;
    public Func<T, IEnumerator>? GetRoutine() => routine;

    public bool Start(Func<T, IEnumerator> routine, T arg, bool force = false)
    {
        if (!Claim(force)) return false;
        this.routine = routine;
        return Begin(() => routine(arg));
    }
}

public sealed class CoroutineObject<T1, T2>(Component owner) : CoroutineObjectBase(owner)
{
    private Func<T1, T2, IEnumerator>? routine;
    public Func<T1, T2, IEnumerator>? GetRoutine() => routine;

    public bool Start(Func<T1, T2, IEnumerator> routine, T1 arg1, T2 arg2, bool force = false)
    {
        if (!Claim(force)) return false;
        this.routine = routine;
        return Begin(() => routine(arg1, arg2));
    }
}

public sealed class CoroutineObject<T1, T2, T3>(Component owner) : CoroutineObjectBase(owner)
{
    private Func<T1, T2, T3, IEnumerator>? routine;
    public Func<T1, T2, T3, IEnumerator>? GetRoutine() => routine;

    public bool Start(Func<T1, T2, T3, IEnumerator> routine, T1 arg1, T2 arg2, T3 arg3, bool force = false)
    {
        if (!Claim(force)) return false;
        this.routine = routine;
        return Begin(() => routine(arg1, arg2, arg3));
    }
}

public sealed class CoroutineObject<T1, T2, T3, T4>(Component owner) : CoroutineObjectBase(owner)
{
    private Func<T1, T2, T3, T4, IEnumerator>? routine;
    public Func<T1, T2, T3, T4, IEnumerator>? GetRoutine() => routine;

    public bool Start(Func<T1, T2, T3, T4, IEnumerator> routine, T1 arg1, T2 arg2, T3 arg3, T4 arg4, bool force = false)
    {
        if (!Claim(force)) return false;
        this.routine = routine;
        return Begin(() => routine(arg1, arg2, arg3, arg4));
    }
}
