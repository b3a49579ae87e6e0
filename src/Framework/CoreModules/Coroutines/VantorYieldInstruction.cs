/*
 * Lets a coroutine wait on an object that other code can pause or end early. The waiting coroutine
 * calls MoveNext, which announces the start on the first step and then asks the subclass's Update
 * whether to go on. Pause, Resume and Terminate only set flags and notify; MoveNext acts on those
 * flags at its next step. In each notification the subclass hook runs before the event.
 */
namespace VantorFPSRuntime.CoreModules.Coroutines;

public interface IVantorYieldInstruction
{
    bool IsExecuting();
    bool IsPaused();
    void Pause();
    void Resume();
    void Terminate();
    event Action<VantorYieldInstruction>? OnStartedCallback;
    event Action<VantorYieldInstruction>? OnPausedCallback;
    event Action<VantorYieldInstruction>? OnTerminatedCallback;
    event Action<VantorYieldInstruction>? OnDoneCallback;
}

/// <summary>A custom yield instruction that can be paused and terminated from outside.</summary>
public abstract class VantorYieldInstruction : IEnumerator, IVantorYieldInstruction
{
    private VantorYieldInstruction? current;
    private bool isExecuting, isPaused, isStopped;

    public virtual event Action<VantorYieldInstruction>? OnStartedCallback;
    public virtual event Action<VantorYieldInstruction>? OnPausedCallback;
    public virtual event Action<VantorYieldInstruction>? OnTerminatedCallback;
    public virtual event Action<VantorYieldInstruction>? OnDoneCallback;

    protected VantorYieldInstruction() { }

    /// <summary>Called once per frame by the waiting coroutine; true keeps it waiting.</summary>
    public virtual bool MoveNext()
    {
        // Tested first, so a terminated wait ends without another Update and without the done
        // notification. Rearm clears the flag once it has been acted on.
        if (isStopped) { Rearm(); return false; }
        if (!isExecuting)
        {
            isExecuting = true;
            OnStarted();
            OnStartedCallback?.Invoke(this);
        }
        // The short circuit keeps Update from running during a pause, so whatever a subclass
        // counts there stands still.
        if (isPaused || Update()) return true;
        OnDone();
        OnDoneCallback?.Invoke(this);
        isStopped = true;
        return false;
    }

    /// <summary>
    /// Null until a subclass supplies a value through SetCurrent.
    /// </summary>
    object? IEnumerator.Current => current;
    /// <summary>
    /// Called through IEnumerator, Reset only clears the flags. The public Reset also terminates
    /// the wait and drops the listeners, so the static type of the reference decides which one
    /// runs.
    /// </summary>
    void IEnumerator.Reset() => Rearm();
    private void Rearm() => (isPaused, isStopped) = (false, false);

    public virtual bool IsExecuting() => isExecuting;
    public virtual bool IsPaused() => isPaused;

    public virtual void Pause()
    {
        // Ignored before the first step and during a pause, so listeners hear of each pause once.
        if (!isExecuting || isPaused) return;
        isPaused = true;
        OnPaused();
        OnPausedCallback?.Invoke(this);
    }
    public virtual void Resume()
    {
        // OnResumed runs on each call, paused or not, and no event is raised.
        isPaused = false;
        OnResumed();
    }
    /// <summary>Ends the wait at its next step.</summary>
    public virtual void Terminate()
    {
        // Before the first step there is nothing to end, so neither hook nor event fires.
        if (!isExecuting) return;
        (isPaused, isStopped) = (false, true);
        OnTerminated();
        OnTerminatedCallback?.Invoke(this);
    }
    /// <summary>Ends the wait and removes all listeners.</summary>
    public void Reset()
    {
        // Terminating comes first so that the listeners still hear of it before they are removed.
        Terminate();
        OnStartedCallback = OnPausedCallback = OnTerminatedCallback = OnDoneCallback = null;
    }

    protected VantorYieldInstruction? GetCurrent() => current;
    protected void SetCurrent(VantorYieldInstruction? value) => current = value;
    protected bool IsStopped() => isStopped;

    protected virtual void OnStarted() { }
    protected virtual void OnPaused() { }
    protected virtual void OnResumed() { }
    protected virtual void OnTerminated() { }
    protected virtual void OnDone() { }
    /// <summary>True to keep waiting.</summary>
    protected abstract bool Update();
}
