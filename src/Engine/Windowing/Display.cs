using System.Runtime.InteropServices;

namespace Tolerance.Engine;

/// <summary>What the windowing library doesn't tell: whether a window can open at all (it ends the program where none can), and how large it is at this moment.</summary>
internal static partial class Display
{
    /// <returns>What is missing, in one line, or null.</returns>
    public static string? Missing()
    {
        if (!OperatingSystem.IsLinux()) return null;
        foreach (string library in new[] { "libX11.so.6", "libGL.so.1" })
            if (!NativeLibrary.TryLoad(library, out _)) return $"No window can open: this machine lacks {library}";
        nint display = XOpenDisplay(null);
        if (display == 0) return "No window can open: there is no display. Start the game from a desktop, or set DISPLAY";
        XCloseDisplay(display);
        return null;
    }

    /// <summary>
    /// The size of the open window now, in pixels. Its events tell it a little later: until then a picture of the old size would leave
    /// the new part black.
    /// </summary>
    public static (int Width, int Height) SizeOfWindow()
    {
        const int widthOf = 0x801D, heightOf = 0x801E;
        if (!OperatingSystem.IsLinux() || glXGetCurrentDisplay() is not (not 0 and var display)) return (Screen.width, Screen.height);
        nint window = glXGetCurrentDrawable();
        uint width = 0, height = 0; // a driver that can't tell leaves them so
        glXQueryDrawable(display, window, widthOf, ref width);
        glXQueryDrawable(display, window, heightOf, ref height);
        return width > 0 && height > 0 ? ((int)width, (int)height) : (Screen.width, Screen.height);
    }

    [LibraryImport("libGL.so.1")]
    private static partial nint glXGetCurrentDisplay();
    [LibraryImport("libGL.so.1")]
    private static partial nint glXGetCurrentDrawable();
    [LibraryImport("libGL.so.1")]
    private static partial void glXQueryDrawable(nint display, nint drawable, int attribute, ref uint value);
    [LibraryImport("libX11.so.6", StringMarshalling = StringMarshalling.Utf8)]
    private static partial nint XOpenDisplay(string? name);
    [LibraryImport("libX11.so.6")]
    private static partial int XCloseDisplay(nint display);
}
