using Tolerance.Engine.Gpu;

namespace Tolerance.Engine;

/// <summary>
/// Where the processor draws, a window shows a picture only when its last pixel is filled, and whoever asked for that waits. Here a thread
/// of its own waits, with a context of its own, while the game goes on to the next picture: its corners are reckoned in that time.
/// </summary>
internal sealed unsafe class Presenter : IDisposable
{
    private readonly SideContext context;
    private readonly GpuProgram copy = new("full.vs", "copy.fs", ["picture"]);
    private readonly GpuTarget?[] canvases = new GpuTarget?[2]; // one is shown while the other is drawn
    private readonly SemaphoreSlim given = new(0), shown = new(1);
    private readonly Thread thread;
    private int drawn, next;
    private GpuTarget? showing; // null to end

    private Presenter(SideContext context)
    {
        this.context = context;
        thread = new Thread(Run) { Name = "Presenter", IsBackground = true };
        thread.Start();
    }

    /// <summary>Starts it for the context that is current, where the system lets two threads share one window.</summary>
    public static Presenter? TryStart() => SideContext.TryMake(shared: true) is { } context ? new(context) : null;

    /// <summary>What the next picture is drawn into.</summary>
    public GpuTarget Canvas(int width, int height)
    {
        drawn = next;
        ref GpuTarget? canvas = ref canvases[drawn];
        if (canvas?.Width == width && canvas.Height == height) return canvas;
        canvas?.Release();
        return canvas = GpuTarget.Make(PixelKind.Color, width, height);
    }

    /// <summary>Hands the drawn picture on. Waits only for the one before it.</summary>
    public bool Show()
    {
        if (canvases[drawn] is not { } canvas) return false;
        Gl.Flush(); // from here on it is being filled
        shown.Wait();
        showing = canvas;
        next = 1 - drawn;
        given.Release();
        return true;
    }

    public void Dispose()
    {
        shown.Wait();
        showing = null;
        given.Release();
        thread.Join();
    }

    private void Run()
    {
        context.Enter();
        uint nothing;
        Gl.GenVertexArrays(1, &nothing);
        Gl.BindVertexArray(nothing);
        copy.Use();
        while (true)
        {
            given.Wait();
            if (showing is not { } picture) break;
            // The player may have drawn the window's edge since: the picture is stretched until the next one fits.
            var (width, height) = Display.SizeOfWindow();
            Gl.Viewport(0, 0, width, height);
            picture.Color!.BindAnew(0);
            Gl.DrawArrays(Gl.Triangles, 0, 3);
            context.Show();
            shown.Release();
        }
        context.Dispose();
    }
}
