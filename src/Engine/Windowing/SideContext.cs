/*
 * Gives a second thread a GLX context on the window that the calling thread draws to, on Linux
 * only. TryMake reads display, framebuffer configuration and drawable from the context current on
 * its caller. The other thread then calls Enter, draws, calls Show for each finished picture and
 * ends with Dispose, which is the order in which Presenter's thread uses it.
 */
using System.Runtime.InteropServices;

namespace Tolerance.Engine;

/// <summary>A drawing context for another thread than the game's, like the one that is current when it is made.</summary>
internal sealed unsafe partial class SideContext : IDisposable
{
    private readonly nint display, window, context;

    private SideContext(nint display, nint window, nint context) => (this.display, this.window, this.context) = (display, window, context);

    /// <param name="shared">Whether it sees the other one's textures and programs.</param>
    /// <returns>Null where the system doesn't let two threads share one window.</returns>
    public static SideContext? TryMake(bool shared)
    {
        // A context is current per thread, so this must be called on the thread that holds the
        // main one; without one there is nothing to copy from.
        if (!OperatingSystem.IsLinux() || glXGetCurrentContext() is not (not 0 and var main)) return null;
        nint display = glXGetCurrentDisplay();
        if (glXQueryContext(display, main, ConfigId, out int id) != 0 || glXQueryContext(display, main, ScreenOf, out int screen) != 0) return null;
        // Both lists hold pairs of attribute and value and end with 0. The first admits only the
        // configuration with the main context's own id, since a context must be compatible with
        // the drawable it is used on. The second asks for a 3.3 core context.
        int* wanted = stackalloc int[] { ConfigId, id, 0 }, version = stackalloc int[] { MajorVersion, 3, MinorVersion, 3, Profile, CoreProfile, 0 };
        nint* configs = glXChooseFBConfig(display, screen, wanted, out int count);
        if (configs == null) return null;
        nint context = count == 0 ? 0 : glXCreateContextAttribsARB(display, configs[0], shared ? main : 0, 1, version);
        // Frees only the list that GLX allocated, also when it is empty; the context made from its
        // first entry lives on.
        XFree(configs);
        return context == 0 ? null : new SideContext(display, glXGetCurrentDrawable(), context);
    }

    /// <summary>To call first on the thread that draws with it.</summary>
    public void Enter() => glXMakeContextCurrent(display, window, window, context);

    public void Show() => glXSwapBuffers(display, window);

    /// <summary>To call last on that thread.</summary>
    public void Dispose()
    {
        // GLX puts off destroying a context while it is current on a thread, so it is detached
        // first.
        glXMakeContextCurrent(display, 0, 0, 0);
        glXDestroyContext(display, context);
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
