namespace Tolerance.Engine.Tests.Core;

public sealed class JobsTests
{
    [Fact]
    public async Task Nested_parallel_jobs_do_not_deadlock()
    {
        int done = 0;
        // Far more jobs than threads, each waiting for its own nested jobs.
        await Task.WhenAll(Enumerable.Range(0, 64)
            .Select(_ => Jobs.Run(() => Jobs.For(0, 4, _ => Jobs.For(0, 8, _ => Interlocked.Increment(ref done))), lowPriority: true)));
        Assert.Equal(64 * 4 * 8, done);
        Jobs.For(0, 100, _ => Interlocked.Increment(ref done));
        Assert.Equal(64 * 4 * 8 + 100, done);
    }

    [Fact]
    public async Task A_failed_job_throws_to_its_awaiter() =>
        await Assert.ThrowsAsync<InvalidOperationException>(() =>
            Jobs.Run(static () => throw new InvalidOperationException("no thread left"), lowPriority: true));
}
