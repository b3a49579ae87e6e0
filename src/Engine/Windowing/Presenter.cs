using System.Runtime.InteropServices;
using Tolerance.Engine.Gpu;

namespace Tolerance.Engine;

/// <summary>
/// Where the processor draws, a window shows a picture only when its last pixel is filled, and whoever asked for that waits. Here a thread
/// of its own waits, with a context of its own, while the game goes on to the next picture: its corners are reckoned in that time.
/// </summary>
internal sealed unsafe partial class Presenter : IDisposable
{
    private readonly nint display, window, context;
    private readonly GpuProgram copy = new("full.vs", "copy.fs", ["picture"]);
    private readonly GpuTarget?[] canvases = new GpuTarget?[2]; // one is shown while the other is drawn
    private readonly SemaphoreSlim given = new(0), shown = new(1);
    private readonly Thread thread;
    private int drawn, next;
    private GpuTarget? showing; // null to end

    private Presenter(nint display, nint window, nint context)
    {
        (this.display, this.window, this.context) = (display, window, context);
        thread = new Thread(Run) { Name = "Presenter", IsBackground = true };
        thread.Start();
    }

    /// <summary>Starts it for the context that is current, where the system lets two threads share one window.</summary>
    public static Presenter? TryStart()
    {
        if (!OperatingSystem.IsLinux() || glXGetCurrentContext() is not (not 0 and var main)) return null;
        nint display = glXGetCurrentDisplay();
        if (glXQueryContext(display, main, ConfigId, out int id) != 0 || glXQueryContext(display, main, ScreenOf, out int screen) != 0) return null;
        int* wanted = stackalloc int[] { ConfigId, id, 0 }, version = stackalloc int[] { MajorVersion, 3, MinorVersion, 3, Profile, CoreProfile, 0 };
        nint* configs = glXChooseFBConfig(display, screen, wanted, out int count);
        if (configs == null) return null;
        nint context = count == 0 ? 0 : glXCreateContextAttribsARB(display, configs[0], main, 1, version);
        XFree(configs);
        return context == 0 ? null : new Presenter(display, glXGetCurrentDrawable(), context);
    }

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
        glXDestroyContext(display, context);
    }

    private void Run()
    {
        glXMakeContextCurrent(display, window, window, context);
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
            picture.Color!.Bind(0);
            Gl.DrawArrays(Gl.Triangles, 0, 3);
            glXSwapBuffers(display, window);
            shown.Release();
        }
        glXMakeContextCurrent(display, 0, 0, 0);
    }

    private const int ConfigId = 0x8013, ScreenOf = 0x800C, MajorVersion = 0x2091, MinorVersion = 0x2092, Profile = 0x9126, CoreProfile = 1;

    [LibraryImport("libGL.so.1")] private static partial nint glXGetCurrentContext();
    [LibraryImport("libGL.so.1")] private static partial nint glXGetCurrentDisplay();
    [LibraryImport("libGL.so.1")] private static partial nint glXGetCurrentDrawable();
    [LibraryImport("libGL.so.1")] private static partial int glXQueryContext(nint display, nint context, int attribute, out int value);
    [LibraryImport("libGL.so.1")] private static partial nint* glXChooseFBConfig(nint display, int screen, int* wanted, out int count);
    [LibraryImport("libGL.so.1")] private static partial nint glXCreateContextAttribsARB(nint display, nint config, nint shared, int direct, int* attributes);
    [LibraryImport("libGL.so.1")] private static partial int glXMakeContextCurrent(nint display, nint draw, nint read, nint context);
    [LibraryImport("libGL.so.1")] private static partial void glXDestroyContext(nint display, nint context);
    [LibraryImport("libGL.so.1")] private static partial void glXSwapBuffers(nint display, nint window);
    [LibraryImport("libX11.so.6")] private static partial int XFree(void* memory);
}
