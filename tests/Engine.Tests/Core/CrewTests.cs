namespace Tolerance.Engine.Tests.Core;

public sealed class CrewTests
{
    [Fact]
    public async Task Work_aside_may_share_itself_out_however_much_of_it_there_is()
    {
        int done = 0;
        // Far more jobs than threads, each waiting for its own nested jobs.
        await Task.WhenAll(Enumerable.Range(0, 64)
            .Select(_ => Crew.Run(() => Crew.For(0, 4, _ => Crew.For(0, 8, _ => Interlocked.Increment(ref done))), inSpareTime: true)));
        Assert.Equal(64 * 4 * 8, done);
        Crew.For(0, 100, _ => Interlocked.Increment(ref done));
        Assert.Equal(64 * 4 * 8 + 100, done);
    }

    [Fact]
    public async Task Work_that_fails_tells_whoever_waits() =>
        await Assert.ThrowsAsync<InvalidOperationException>(() =>
            Crew.Run(static () => throw new InvalidOperationException("no thread left"), inSpareTime: true));
}
