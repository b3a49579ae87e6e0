namespace Tolerance.Engine;

/// <summary>Background jobs: low priority during play, all cores during loading.</summary>
public static class Jobs
{
    private static readonly ParallelOptions NormalPriority = new() { TaskScheduler = TaskScheduler.Default },
        LowPriority = new() { TaskScheduler = new LowPriorityScheduler() };
    private static ParallelOptions CurrentOptions => Scenes.isPreparing || isAwaited ? NormalPriority : LowPriority;
    private static int running;
    private static bool isAwaited;

    /// <summary>A parallel for loop; blocks until it is done.</summary>
    public static void For(int from, int end, Action<int> work) => Parallel.For(from, end, CurrentOptions, work);
    /// <summary>Runs actions in parallel and blocks until all are done. Always at normal priority, since the frame waits for them.</summary>
    public static void Invoke(params Action[] actions) => Parallel.Invoke(NormalPriority, actions);

    /// <summary>Runs a job on a worker thread. An await on the main thread resumes in the first frame after it finishes.</summary>
    /// <param name="lowPriority">For work that nothing is waiting for yet.</param>
    public static Task Run(Action work, bool lowPriority = false) => Run(() => { work(); return true; }, lowPriority);

    public static Task<T> Run<T>(Func<T> work, bool lowPriority = false)
    {
        var completion = new TaskCompletionSource<T>();
        Interlocked.Increment(ref running);
        Task.Factory.StartNew(() =>
        {
            try { completion.SetResult(work()); }
            catch (Exception e) { completion.SetException(e); }
            finally { Interlocked.Decrement(ref running); } // after the continuations have been posted
        }, CancellationToken.None, TaskCreationOptions.DenyChildAttach, (lowPriority ? CurrentOptions : NormalPriority).TaskScheduler!);
        return completion.Task;
    }

    /// <summary>Blocks until all jobs are done. Called before each frame when the game runs faster than real time.</summary>
    public static void WaitAll()
    {
        isAwaited = true; // no rendering to yield to from now on
        SpinWait.SpinUntil(static () => Volatile.Read(ref running) == 0);
    }
    internal static void Reset() => isAwaited = false;
}
