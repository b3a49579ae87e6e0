using System.Collections.Concurrent;
using System.Runtime.InteropServices;

namespace Tolerance.Engine;

/// <summary>Runs tasks on threads of its own, which get only what processors have to spare: the game and its picture go before them.</summary>
internal sealed partial class SpareTime : TaskScheduler
{
    private const int Politeness = 10;

    private readonly BlockingCollection<Task> waiting = [];

    public SpareTime()
    {
        for (int i = 0; i < MaximumConcurrencyLevel; i++) new Thread(Work) { Name = "Spare time", IsBackground = true }.Start();
    }

    public override int MaximumConcurrencyLevel { get; } = Math.Max(1, Environment.ProcessorCount - 1);

    /// <summary>Makes the present thread one that others go before. There is no way back.</summary>
    public static void Enter()
    {
        if (OperatingSystem.IsLinux()) _ = setpriority(0, 0, Politeness); // of this thread alone
        else Thread.CurrentThread.Priority = ThreadPriority.BelowNormal;
    }

    protected override void QueueTask(Task task) => waiting.Add(task);

    /// <summary>Whoever waits for a task may do it himself. It stays in the queue, where nobody does it again.</summary>
    protected override bool TryExecuteTaskInline(Task task, bool taskWasPreviouslyQueued) => TryExecuteTask(task);

    protected override IEnumerable<Task> GetScheduledTasks() => waiting;

    private void Work()
    {
        Enter();
        foreach (Task task in waiting.GetConsumingEnumerable()) TryExecuteTask(task);
    }

    [LibraryImport("libc")] private static partial int setpriority(int which, int who, int value);
}
