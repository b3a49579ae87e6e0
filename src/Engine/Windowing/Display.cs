using System.Runtime.InteropServices;

namespace Tolerance.Engine;

/// <summary>Finds out whether a window can open at all: the windowing library ends the program where it can't.</summary>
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

    [LibraryImport("libX11.so.6", StringMarshalling = StringMarshalling.Utf8)]
    private static partial nint XOpenDisplay(string? name);
    [LibraryImport("libX11.so.6")]
    private static partial int XCloseDisplay(nint display);
}
