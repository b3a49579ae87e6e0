using System.Collections;

namespace Tolerance.Engine;

/// <summary>Waits for scaled game time. Reusable, since it stores no start time.</summary>
public sealed class WaitSeconds(float seconds) { public float Seconds { get; } = seconds; }
/// <summary>Waits for unscaled time, which keeps running while the game is paused.</summary>
public sealed class WaitRealSeconds(float seconds) { public float Seconds { get; } = seconds; }
/// <summary>Waits until the next physics step is done.</summary>
public sealed class WaitFixedStep { }
/// <summary>Waits until the current frame has been drawn.</summary>
public sealed class WaitEndOfFrame { }
/// <summary>Waits while a custom condition is true, polled once per frame.</summary>
public abstract class CustomWait { public abstract bool KeepWaiting { get; } }
public sealed class WaitWhile(Func<bool> busy) : CustomWait { public override bool KeepWaiting => busy(); }

/// <summary>
/// A coroutine. It stops when its owner is destroyed or the owner's object is deactivated, but not when only the component is disabled. Steps may yield null
/// (next frame), a wait, another routine, a nested enumerator or a task.
/// </summary>
public sealed class Routine
{
    private readonly Component owner;
    private readonly Stack<IEnumerator> steps = new();
    private object? waitingFor;
    private int yieldFrame;
    private double wakeTime;
    private bool stepping;
    /// <summary>The routine waiting for this one; it resumes as soon as this one finishes.</summary>
    private Routine? continuation;

    public bool IsDone { get; private set; }

    private Routine(Component owner, IEnumerator first) { this.owner = owner; steps.Push(first); }

    internal static Routine Start(Component owner, IEnumerator first)
    {
        var routine = new Routine(owner, first);
        (owner.routines ??= []).Add(routine);
        routine.Step();
        if (!routine.IsDone) World.Routines.Add(routine);
        return routine;
    }

    /// <summary>Ends the routine. It may be called from inside the routine's own step.</summary>
    public void Stop()
    {
        if (IsDone) return;
        IsDone = true;
        owner.routines?.Remove(this);
        if (!stepping) Dispose();
    }

    internal enum Phase { Frame, FixedStep, EndOfFrame }

    internal void Resume(Phase phase)
    {
        if (IsDone || stepping) return;
        try { if (!IsDue(phase)) return; } catch (Exception e) { Fail(e); return; }
        Step();
    }

    private bool IsDue(Phase phase)
    {
        if (waitingFor is WaitFixedStep) return phase == Phase.FixedStep;
        if (waitingFor is WaitEndOfFrame) return phase == Phase.EndOfFrame;
        if (phase != Phase.Frame || Time.frameCount <= yieldFrame) return false;
        return waitingFor switch
        {
            WaitSeconds => Time.timeAsDouble >= wakeTime,
            WaitRealSeconds => Time.unscaledTimeAsDouble >= wakeTime,
            CustomWait custom => !custom.KeepWaiting,
            Routine other => other.IsDone,
            Task task => task.IsCompleted,
            _ => true,
        };
    }

    private void Step()
    {
        stepping = true;
        bool finished = false;
        try
        {
            while (!IsDone)
            {
                if (!steps.Peek().MoveNext())
                {
                    (steps.Pop() as IDisposable)?.Dispose();
                    if (steps.Count == 0) { Stop(); finished = true; break; }
                    continue;
                }
                if (IsDone) break;
                object? wait = steps.Peek().Current;
                if (wait is IEnumerator nested) { steps.Push(nested); continue; }
                if (wait is Routine { IsDone: true }) continue;
                WaitFor(wait);
                break;
            }
        }
        catch (Exception e) { Fail(e); }
        stepping = false;
        if (IsDone) Dispose();
        if (finished && continuation is { IsDone: false, stepping: false } next && next.waitingFor == this) next.Step();
    }

    private void Fail(Exception e)
    {
        Log.Failure(owner, "Routine", e);
        Stop();
    }

    private void WaitFor(object? wait)
    {
        waitingFor = wait;
        yieldFrame = Time.frameCount;
        if (wait is Routine other) other.continuation = this;
        if (wait is WaitSeconds game) wakeTime = Time.timeAsDouble + game.Seconds - 1e-6;
        if (wait is WaitRealSeconds real) wakeTime = Time.unscaledTimeAsDouble + real.Seconds - 1e-6;
    }

    private void Dispose()
    {
        while (steps.TryPop(out IEnumerator? step))
            try { (step as IDisposable)?.Dispose(); } catch (Exception e) { Log.Failure(owner, "Routine.Dispose", e); }
    }
}
