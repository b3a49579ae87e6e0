using System.Collections.Concurrent;
using System.Runtime.InteropServices;

namespace Tolerance.Engine;

/// <summary>Runs tasks on its own low-priority threads, so that they never compete with game logic and rendering.</summary>
internal sealed partial class LowPriorityScheduler : TaskScheduler
{
    private const int Niceness = 10;

    private readonly BlockingCollection<Task> queue = [];

    public LowPriorityScheduler()
    {
        for (int i = 0; i < MaximumConcurrencyLevel; i++) new Thread(Work) { Name = "Low-priority worker", IsBackground = true }.Start();
    }

    public override int MaximumConcurrencyLevel { get; } = Math.Max(1, Environment.ProcessorCount - 1);

    /// <summary>Lowers the calling thread's priority, irreversibly.</summary>
    public static void LowerCurrentThread()
    {
        if (OperatingSystem.IsLinux()) _ = setpriority(0, 0, Niceness); // affects this thread only
        else Thread.CurrentThread.Priority = ThreadPriority.BelowNormal;
    }

    protected override void QueueTask(Task task) => queue.Add(task);

    /// <summary>A waiting thread may run the task inline. It stays queued, but never runs twice.</summary>
    protected override bool TryExecuteTaskInline(Task task, bool taskWasPreviouslyQueued) => TryExecuteTask(task);

    protected override IEnumerable<Task> GetScheduledTasks() => queue;

    private void Work()
    {
        LowerCurrentThread();
        foreach (Task task in queue.GetConsumingEnumerable()) TryExecuteTask(task);
    }

    [LibraryImport("libc")] private static partial int setpriority(int which, int who, int value);
}
