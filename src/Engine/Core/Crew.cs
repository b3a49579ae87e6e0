namespace Tolerance.Engine;

/// <summary>Long work aside. While the game plays it only gets what the picture leaves over, while the player waits for a place it gets all.</summary>
public static class Crew
{
    private static readonly ParallelOptions All = new(), Spare = new() { TaskScheduler = new SpareTime() };
    private static ParallelOptions Shares => Scenes.isPreparing ? All : Spare;

    /// <summary>Shares work among several threads and waits for all of it.</summary>
    public static void For(int from, int end, Action<int> work) => Parallel.For(from, end, Shares, work);
    /// <summary>Does different things at once, and goes on when all are done.</summary>
    public static void Together(params Action[] works) => Parallel.Invoke(Shares, works);

    /// <summary>Does something on another thread for which nobody waits yet.</summary>
    public static Task Run(Action work) => Task.Factory.StartNew(work, CancellationToken.None, TaskCreationOptions.DenyChildAttach, Spare.TaskScheduler!);
}
