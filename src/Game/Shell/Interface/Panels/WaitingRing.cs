namespace Tolerance.Game;

/// <summary>
/// The ring that turns over the page while the player has to wait. It takes all input, so each wait holds it in a using: it goes with the
/// last of them, whatever became of the work. Popups stand over it and can be answered.
/// </summary>
public sealed class WaitingRing(SceneObject ring)
{
    private int waits;

    public bool IsShown => waits > 0;

    public IDisposable Show()
    {
        waits++;
        ring.SetActive(true);
        return new Wait(this);
    }

    private void End() { if (--waits == 0 && ring.IsAlive()) ring.SetActive(false); }

    private sealed class Wait(WaitingRing ring) : IDisposable
    {
        private WaitingRing? ring = ring;

        public void Dispose()
        {
            ring?.End();
            ring = null;
        }
    }
}
