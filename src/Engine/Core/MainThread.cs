using System.Collections.Concurrent;

namespace Tolerance.Engine;

/// <summary>Brings what follows an await back to the game's thread, in the frame's turn for it.</summary>
internal sealed class MainThread : SynchronizationContext
{
    private readonly ConcurrentQueue<(SendOrPostCallback Run, object? State)> queue = new();

    public override void Post(SendOrPostCallback run, object? state) => queue.Enqueue((run, state));
    public override SynchronizationContext CreateCopy() => this;

    public void Enter() { if (Current != this) SetSynchronizationContext(this); }
    public void Clear() => queue.Clear();

    public void Run()
    {
        // Only what is there now: work that posts itself again must not hold up the frame.
        for (int left = queue.Count; left > 0 && queue.TryDequeue(out var work); left--)
            try { work.Run(work.State); }
            catch (Exception e) { Log.Error($"Work after an await failed: {e}"); }
    }
}

/// <summary>Waits for async methods, on the game's clock. Ask IsAlive of everything you touch afterwards.</summary>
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

    /// <summary>Lets a task run on its own. Its failure is logged, not lost.</summary>
    public static void Forget(this Task task, string what = "Background work") => _ = Observe(task, what);
    private static async Task Observe(Task task, string what)
    {
        try { await task; }
        catch (OperationCanceledException) { }
        catch (Exception e) { Log.Error($"{what} failed: {e}"); }
    }

    internal static void CompleteDue()
    {
        // In the order in which they began: what waited first goes on first.
        Pending.RemoveAll(static wait =>
        {
            try { if (!wait.Done()) return false; wait.Source.SetResult(); }
            catch (Exception e) { wait.Source.SetException(e); }
            return true;
        });
    }
    internal static void Reset() => Pending.Clear();
}
