using System.ComponentModel;
using System.Diagnostics;
using System.Runtime.InteropServices;

namespace Tolerance.Desktop;

/// <summary>Gets a message to the player whether the game was started from a terminal or by a double click.</summary>
internal static partial class Terminal
{
    private const string Title = "Tolerance";
    private const uint ParentProcess = uint.MaxValue, ErrorIcon = 0x10;

    private static bool isPresent;

    /// <summary>Call before any output: on Windows a program without a console window must attach to its parent's.</summary>
    public static void Attach() => isPresent = OperatingSystem.IsWindows() ? AttachConsole(ParentProcess) != 0 : !Console.IsErrorRedirected;

    /// <summary>Reports a fatal error, in a message box too if there is no terminal.</summary>
    public static void ReportFatal(string message)
    {
        Console.Error.WriteLine(message);
        if (isPresent) return;
        if (OperatingSystem.IsWindows()) MessageBoxW(0, message, Title, ErrorIcon);
        else if (OperatingSystem.IsMacOS())
            TryStart("osascript", "-e", "on run argv", "-e", "display alert (item 1 of argv) message (item 2 of argv)", "-e", "end run", Title, message);
        else _ = TryStart("zenity", "--error", "--no-markup", "--title", Title, "--text", message)
            || TryStart("kdialog", "--title", Title, "--error", message)
            || TryStart("xmessage", "-center", $"{Title}: {message}");
    }

    /// <summary>The dialog outlives the game and doesn't hold its output open.</summary>
    private static bool TryStart(string program, params string[] arguments)
    {
        try { Process.Start(new ProcessStartInfo(program, arguments) { RedirectStandardOutput = true, RedirectStandardError = true })?.Dispose(); }
        catch (Win32Exception) { return false; }
        return true;
    }

    [LibraryImport("kernel32.dll")] private static partial int AttachConsole(uint process);
    [LibraryImport("user32.dll", StringMarshalling = StringMarshalling.Utf16)]
    private static partial int MessageBoxW(nint owner, string text, string caption, uint type);
}
