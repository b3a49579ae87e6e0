namespace Tolerance.Engine;

/// <summary>Background jobs: low priority during play, all cores during loading.</summary>
public static class Crew
{
    private static readonly ParallelOptions All = new() { TaskScheduler = TaskScheduler.Default },
        Spare = new() { TaskScheduler = new SpareTime() };
    private static ParallelOptions Shares => Scenes.isPreparing || isAwaited ? All : Spare;
    private static int running;
    private static bool isAwaited;

    /// <summary>A parallel for loop; blocks until it is done.</summary>
    public static void For(int from, int end, Action<int> work) => Parallel.For(from, end, Shares, work);
    /// <summary>Runs actions in parallel and blocks until all are done. Always at normal priority, since the frame waits for them.</summary>
    public static void Together(params Action[] works) => Parallel.Invoke(All, works);

    /// <summary>Runs a job on a worker thread. An await on the main thread resumes in the first frame after it finishes.</summary>
    /// <param name="inSpareTime">For work that nothing is waiting for yet.</param>
    public static Task Run(Action work, bool inSpareTime = false) => Run(() => { work(); return true; }, inSpareTime);

    public static Task<T> Run<T>(Func<T> work, bool inSpareTime = false)
    {
        var answer = new TaskCompletionSource<T>();
        Interlocked.Increment(ref running);
        Task.Factory.StartNew(() =>
        {
            try { answer.SetResult(work()); }
            catch (Exception e) { answer.SetException(e); }
            finally { Interlocked.Decrement(ref running); } // after the continuations have been posted
        }, CancellationToken.None, TaskCreationOptions.DenyChildAttach, (inSpareTime ? Shares : All).TaskScheduler!);
        return answer.Task;
    }

    /// <summary>Blocks until all jobs are done. Called before each frame when the game runs faster than real time.</summary>
    public static void Await()
    {
        isAwaited = true; // no rendering to yield to from now on
        SpinWait.SpinUntil(static () => Volatile.Read(ref running) == 0);
    }
    internal static void Reset() => isAwaited = false;
}
