namespace Tolerance.Engine;

/// <summary>Long work on several processors. While the game plays it leaves half of them to the picture, while the player waits for a place it takes all.</summary>
public static class Crew
{
    // One scheduler for all: however many jobs there are, and however they split up, together they keep to their share.
    private static readonly ParallelOptions All = new(),
        Few = new() { TaskScheduler = new ConcurrentExclusiveSchedulerPair(TaskScheduler.Default, Math.Max(1, Environment.ProcessorCount / 2 - 1)).ConcurrentScheduler };

    public static void For(int from, int end, Action<int> work) => Parallel.For(from, end, Shares, work);
    /// <summary>Does different things at once, and goes on when all are done.</summary>
    public static void Together(params Action[] works) => Parallel.Invoke(Shares, works);
    private static ParallelOptions Shares => Scenes.isPreparing ? All : Few;
}
