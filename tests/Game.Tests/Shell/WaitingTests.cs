/*
 * Checks that a WaitingRing stays visible while at least one wait is open and hides after the
 * last.
 */
using Tolerance.Engine;

namespace Tolerance.Game.Tests.Shell;

public sealed class WaitingTests
{
    [Fact]
    public void The_ring_turns_until_the_last_wait_is_over_whatever_became_of_it()
    {
        using var game = new HeadlessGame();
        var ring = new SceneObject("Ring");
        ring.SetActive(false);
        var waiting = new WaitingRing(ring);
        IDisposable first = waiting.Show();
        Assert.Throws<InvalidOperationException>(Fail);
        Assert.True(ring.activeSelf);
        first.Dispose();
        // Disposing twice must count once; a count of -1 would leave the ring hidden at the next
        // Show.
        first.Dispose();
        Assert.False(ring.activeSelf);
        using (waiting.Show()) Assert.True(ring.activeSelf);
        Assert.False(ring.activeSelf);

        void Fail()
        {
            using IDisposable second = waiting.Show();
            throw new InvalidOperationException();
        }
    }
}
