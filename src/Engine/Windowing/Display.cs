using System.Runtime.InteropServices;

namespace Tolerance.Engine;

/// <summary>
/// What the windowing library doesn't tell: whether a window can open at all (it crashes where none can), and how large it is at this moment.
/// Hold the connection until the window is open: a display server that its last program has left may start anew, and refuses whoever comes just then.
/// </summary>
internal sealed partial class Display : IDisposable
{
    private readonly nint connection;

    private Display(nint connection) => this.connection = connection;

    /// <param name="problem">What is missing, in one line, or nothing.</param>
    public static Display? TryConnect(out string problem)
    {
        problem = "";
        if (!OperatingSystem.IsLinux()) return null;
        foreach (string library in new[] { "libX11.so.6", "libGL.so.1" })
            if (!NativeLibrary.TryLoad(library, out _)) problem = $"No window can open: this machine lacks {library}";
        if (problem != "") return null;
        nint connection = XOpenDisplay(null);
        if (connection == 0)
        {
            problem = "No window can open: there is no display. Start the game from a desktop, or set DISPLAY";
            return null;
        }
        if (XQueryExtension(connection, "GLX", out _, out _, out _) == 0)
            problem = "No window can open: the display offers no OpenGL (its GLX extension is missing)";
        return new Display(connection);
    }

    public void Dispose() => XCloseDisplay(connection);

    [LibraryImport("libX11.so.6", StringMarshalling = StringMarshalling.Utf8)]
    private static partial nint XOpenDisplay(string? name);
    [LibraryImport("libX11.so.6", StringMarshalling = StringMarshalling.Utf8)]
    private static partial int XQueryExtension(nint display, string name, out int opcode, out int firstEvent, out int firstError);
    [LibraryImport("libX11.so.6")]
    private static partial int XCloseDisplay(nint display);
}
