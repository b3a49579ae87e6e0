/*
 * Checks that overlapping waits share one spinner, which hides when the last of them is disposed.
 */
using Tolerance.Engine;

namespace Tolerance.Game.Tests.Shell;

public sealed class ModalSpinnerTests
{
    [Fact]
    public void The_spinner_stays_until_the_last_wait_ends_even_by_an_exception()
    {
        using var game = new HeadlessGame();
        var ring = new SceneObject("Ring");
        ring.SetActive(false);
        var waiting = new ModalSpinner(ring);
        IDisposable first = waiting.Show();
        // The exception disposes the second wait through its using declaration; the first still
        // holds the ring.
        Assert.Throws<InvalidOperationException>(Fail);
        Assert.True(ring.activeSelf);
        first.Dispose();
        // Disposing twice must count once, or the next Show would start from a wrong count.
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
