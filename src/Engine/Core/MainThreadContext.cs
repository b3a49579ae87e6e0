using System.Collections.Concurrent;

namespace Tolerance.Engine;

/// <summary>Runs await continuations on the main thread, at a fixed point in the frame.</summary>
internal sealed class MainThreadContext : SynchronizationContext
{
    private readonly ConcurrentQueue<(SendOrPostCallback Run, object? State)> queue = new();

    public override void Post(SendOrPostCallback run, object? state) => queue.Enqueue((run, state));
    public override SynchronizationContext CreateCopy() => this;

    public void Enter() { if (Current != this) SetSynchronizationContext(this); }
    public void Clear() => queue.Clear();

    public void Run()
    {
        // Only what is queued now: work that reposts itself must not stall the frame.
        for (int left = queue.Count; left > 0 && queue.TryDequeue(out var work); left--)
            try { work.Run(work.State); }
            catch (Exception e) { Log.Error($"An await continuation failed: {e}"); }
    }
}

/// <summary>Awaitable waits on the game clock. Check IsAlive on any object used afterwards.</summary>
public static class Wait
{
    private static readonly List<(Func<bool> Done, TaskCompletionSource Source)> Pending = [];

    public static Task Seconds(float seconds)
    {
        double end = Time.timeAsDouble + seconds - 1e-6;
        return Until(() => Time.timeAsDouble >= end);
    }
    public static Task RealSeconds(float seconds)
    {
        double end = Time.unscaledTimeAsDouble + seconds - 1e-6;
        return Until(() => Time.unscaledTimeAsDouble >= end);
    }
    public static Task NextFrame()
    {
        int frame = Time.frameCount;
        return Until(() => Time.frameCount > frame);
    }
    public static Task Until(Func<bool> done)
    {
        var source = new TaskCompletionSource(TaskCreationOptions.RunContinuationsAsynchronously);
        Pending.Add((done, source));
        return source.Task;
    }

    /// <summary>Fire and forget: the task's exception is logged instead of lost.</summary>
    public static void Forget(this Task task, string what = "Background work") => _ = Observe(task, what);
    private static async Task Observe(Task task, string what)
    {
        try { await task; }
        catch (OperationCanceledException) { }
        catch (Exception e) { Log.Error($"{what} failed: {e}"); }
    }

    internal static void CompleteDue()
    {
        // Waits complete in the order in which they began.
        Pending.RemoveAll(static wait =>
        {
            try { if (!wait.Done()) return false; wait.Source.SetResult(); }
            catch (Exception e) { wait.Source.SetException(e); }
            return true;
        });
    }
    internal static void Reset() => Pending.Clear();
}
