using Tolerance.Engine.Gpu;

namespace Tolerance.Engine;

/// <summary>
/// Where the processor draws, a window shows a picture only when its last pixel is filled, and whoever asked for that waits. Here a thread
/// of its own waits, with a context of its own, while the game goes on to the next picture: its corners are reckoned in that time.
/// </summary>
internal sealed unsafe class Presenter : IDisposable
{
    private readonly SideContext context;
    private readonly SemaphoreSlim given = new(0), shown = new(1);
    private readonly Thread thread;
    private volatile bool ends;

    private Presenter(SideContext context)
    {
        this.context = context;
        thread = new Thread(Run) { Name = "Presenter", IsBackground = true };
        thread.Start();
    }

    /// <summary>Starts it for the context that is current, where the system lets two threads share one window.</summary>
    public static Presenter? TryStart() => SideContext.TryMake(shared: true) is { } context ? new(context) : null;

    /// <summary>Waits until the window's last picture is shown. To call before the next one is drawn into it.</summary>
    public void Await()
    {
        shown.Wait();
        shown.Release();
    }

    /// <summary>Shows what was drawn into the window.</summary>
    public void Show()
    {
        Gl.Flush(); // from here on it is being filled
        shown.Wait();
        given.Release();
    }

    public void Dispose()
    {
        shown.Wait();
        ends = true;
        given.Release();
        thread.Join();
    }

    private void Run()
    {
        context.Enter();
        for (given.Wait(); !ends; given.Wait())
        {
            context.Show();
            shown.Release();
        }
        context.Dispose();
    }
}
