using System.Runtime.InteropServices;

namespace Tolerance.Engine;

/// <summary>
/// The windowing library only tells whether a mouse button is down now. A tap on a touch pad is over before the next look, above all on
/// a slow machine, so on X11 presses are also counted here, on a connection of our own.
/// </summary>
internal sealed unsafe partial class QuickClicks : IDisposable
{
    private const int AllMasterDevices = 1, ButtonPress = 15, ButtonRelease = 16, GenericEvent = 35;
    private const int CookieKind = 36, CookieData = 48, RawButton = 56; // places in the event records
    private readonly nint display;
    private readonly bool[] pressed = new bool[3], released = new bool[3];

    private QuickClicks(nint display) => this.display = display;

    public static QuickClicks? TryStart()
    {
        if (!OperatingSystem.IsLinux() || !Environment.Is64BitProcess || !NativeLibrary.TryLoad("libXi.so.6", out _)) return null;
        nint display = XOpenDisplay(null);
        if (display == 0) return null;
        int major = 2, minor = 1; // before 2.1 a release is told only to the window that has the pointer
        if (XIQueryVersion(display, ref major, ref minor) != 0) { XCloseDisplay(display); return null; }
        int events = 1 << ButtonPress | 1 << ButtonRelease;
        var mask = new EventMask { Device = AllMasterDevices, Length = sizeof(int), Events = &events };
        XISelectEvents(display, XDefaultRootWindow(display), &mask, 1);
        XFlush(display);
        return new QuickClicks(display);
    }

    /// <summary>Notes what has happened. Call it just before the window looks at its own events.</summary>
    public void Read()
    {
        byte* record = stackalloc byte[192];
        while (XPending(display) > 0)
        {
            XNextEvent(display, record);
            if (*(int*)record != GenericEvent || XGetEventData(display, record) == 0) continue;
            byte* data = *(byte**)(record + CookieData);
            int button = *(int*)(data + RawButton) switch { 1 => 0, 3 => 1, 2 => 2, _ => -1 };
            if (button >= 0 && *(int*)(record + CookieKind) == ButtonPress) pressed[button] = true;
            else if (button >= 0 && pressed[button]) released[button] = true;
            XFreeEventData(display, record);
        }
    }

    /// <summary>Whether a button that is up, and was at the last look, went down and up in between.</summary>
    public bool Take(int button)
    {
        bool clicked = pressed[button] && released[button];
        if (clicked) Forget(button);
        return clicked;
    }

    /// <summary>The window saw the button change by itself.</summary>
    public void Forget(int button) => pressed[button] = released[button] = false;

    public void Dispose() => XCloseDisplay(display);

    private struct EventMask { public int Device, Length; public int* Events; }

    [LibraryImport("libX11.so.6", StringMarshalling = StringMarshalling.Utf8)] private static partial nint XOpenDisplay(string? name);
    [LibraryImport("libX11.so.6")] private static partial int XCloseDisplay(nint display);
    [LibraryImport("libX11.so.6")] private static partial nint XDefaultRootWindow(nint display);
    [LibraryImport("libX11.so.6")] private static partial int XFlush(nint display);
    [LibraryImport("libX11.so.6")] private static partial int XPending(nint display);
    [LibraryImport("libX11.so.6")] private static partial int XNextEvent(nint display, byte* record);
    [LibraryImport("libX11.so.6")] private static partial int XGetEventData(nint display, byte* cookie);
    [LibraryImport("libX11.so.6")] private static partial void XFreeEventData(nint display, byte* cookie);
    [LibraryImport("libXi.so.6")] private static partial int XIQueryVersion(nint display, ref int major, ref int minor);
    [LibraryImport("libXi.so.6")] private static partial int XISelectEvents(nint display, nint window, EventMask* masks, int count);
}
