namespace Tolerance.Game;

/// <summary>
/// The modal spinner. It blocks input, so it is reference counted: each wait holds it in a using, and it hides when the last one ends, even by an exception.
/// Popups appear above it and stay usable.
/// </summary>
public sealed class ModalSpinner(SceneObject spinner)
{
    private int waits;

    public bool IsShown => waits > 0;

    public IDisposable Show()
    {
        waits++;
        spinner.SetActive(true);
        return new Wait(this);
    }

    private void End() { if (--waits == 0 && spinner.IsAlive()) spinner.SetActive(false); }

    private sealed class Wait(ModalSpinner spinner) : IDisposable
    {
        private ModalSpinner? ring = spinner;

        public void Dispose()
        {
            ring?.End();
            ring = null;
        }
    }
}
