namespace Tolerance.Engine;

/// <summary>Long work aside. While the game plays it only gets what the picture leaves over, while the player waits for a place it gets all.</summary>
public static class Crew
{
    private static readonly ParallelOptions All = new() { TaskScheduler = TaskScheduler.Default }, Spare = new() { TaskScheduler = new SpareTime() };
    private static ParallelOptions Shares => Scenes.isPreparing || isAwaited ? All : Spare;
    private static int running;
    private static bool isAwaited;

    /// <summary>Shares work among several threads and waits for all of it.</summary>
    public static void For(int from, int end, Action<int> work) => Parallel.For(from, end, Shares, work);
    /// <summary>Does different things at once, and goes on when all are done: the game itself waits, so the picture has to.</summary>
    public static void Together(params Action[] works) => Parallel.Invoke(All, works);

    /// <summary>Does something on another thread. Who awaits it on the game's thread goes on there in the first frame after it is done.</summary>
    /// <param name="inSpareTime">Nobody waits for it yet.</param>
    public static Task Run(Action work, bool inSpareTime = false) => Run(() => { work(); return true; }, inSpareTime);

    public static Task<T> Run<T>(Func<T> work, bool inSpareTime = false)
    {
        var answer = new TaskCompletionSource<T>();
        Interlocked.Increment(ref running);
        Task.Factory.StartNew(() =>
        {
            try { answer.SetResult(work()); }
            catch (Exception e) { answer.SetException(e); }
            finally { Interlocked.Decrement(ref running); } // by now all who await it have been told
        }, CancellationToken.None, TaskCreationOptions.DenyChildAttach, (inSpareTime ? Shares : All).TaskScheduler!);
        return answer.Task;
    }

    /// <summary>For those who let the game run faster than the clock: holds them before each frame until all that was begun is done.</summary>
    public static void Await()
    {
        isAwaited = true; // from now on no picture has to go first
        SpinWait.SpinUntil(static () => Volatile.Read(ref running) == 0);
    }
    internal static void Reset() => isAwaited = false;
}
