using System.Runtime.InteropServices;
using Raylib_cs;

namespace Tolerance.Engine;

/// <summary>
/// Catches clicks that begin and end between two polls, such as a touchpad tap or any click during a slow frame. Raylib only reports whether a
/// button is down now and doesn't export its button callback, so each system is asked directly. Buttons are 0 left, 1 right, 2 middle.
/// </summary>
internal abstract unsafe partial class QuickClicks : IDisposable
{
    private const int Buttons = 3;

    private readonly bool[] pressed = new bool[ControlPath.ButtonCount], released = new bool[ControlPath.ButtonCount];

    public static QuickClicks? TryStart() =>
        OperatingSystem.IsWindows() ? new Win32() : OperatingSystem.IsMacOS() ? new Quartz() : X11.TryConnect();

    /// <summary>Call just before the window polls its own events.</summary>
    public virtual void Poll() { }

    /// <summary>Whether a button that was up at the last two polls was clicked in between.</summary>
    public bool Take(int button)
    {
        bool clicked = released[button];
        if (clicked) Forget(button);
        return clicked;
    }

    /// <summary>The window saw this button change by itself.</summary>
    public void Forget(int button) => pressed[button] = released[button] = false;

    public virtual void Dispose() { }

    /// <summary>Subclasses the window procedure, and so sees every button message that the window gets.</summary>
    private sealed partial class Win32 : QuickClicks
    {
        private static readonly uint[] ButtonDownMessages = [0x201, 0x204, 0x207]; // each "up" message is the next number
        private static Win32 current = null!;

        public Win32()
        {
            current = this;
            SetWindowSubclass((nint)Raylib.GetWindowHandle(), &OnMessage, 0, 0);
        }

        [UnmanagedCallersOnly]
        private static nint OnMessage(nint window, uint message, nint wParam, nint lParam, nint id, nint data)
        {
            for (int button = 0; button < Buttons; button++)
                if (message == ButtonDownMessages[button]) current.pressed[button] = true;
                else if (message == ButtonDownMessages[button] + 1) current.released[button] = current.pressed[button];
            return DefSubclassProc(window, message, wParam, lParam);
        }

        [LibraryImport("comctl32.dll")]
        private static partial int SetWindowSubclass(nint window, delegate* unmanaged<nint, uint, nint, nint, nint, nint, nint> procedure, nint id, nint data);
        [LibraryImport("comctl32.dll")] private static partial nint DefSubclassProc(nint window, uint message, nint wParam, nint lParam);
    }

    /// <summary>Watches the session's event counters.</summary>
    private sealed partial class Quartz : QuickClicks
    {
        private static readonly uint[] ButtonDownEvents = [1, 3, 25]; // each "up" event is the next number
        private readonly uint[] downs = [.. ButtonDownEvents.Select(Count)], ups = [.. ButtonDownEvents.Select(static down => Count(down + 1))];

        public override void Poll()
        {
            for (int button = 0; button < Buttons; button++)
            {
                uint down = Count(ButtonDownEvents[button]), up = Count(ButtonDownEvents[button] + 1);
                pressed[button] |= down != downs[button];
                released[button] |= up != ups[button] && pressed[button];
                (downs[button], ups[button]) = (down, up);
            }
        }

        private static uint Count(uint eventType) => CGEventSourceCounterForEventType(0, eventType);

        [LibraryImport("/System/Library/Frameworks/CoreGraphics.framework/CoreGraphics")]
        private static partial uint CGEventSourceCounterForEventType(int state, uint eventType);
    }

    /// <summary>Listens to raw XInput events on a connection of its own.</summary>
    private sealed partial class X11(nint display) : QuickClicks
    {
        private const int AllMasterDevices = 1, ButtonPress = 15, ButtonRelease = 16, GenericEvent = 35;
        private const int CookieType = 36, CookieData = 48, RawButton = 56; // byte offsets in the event structs

        public static X11? TryConnect()
        {
            if (!Environment.Is64BitProcess || !NativeLibrary.TryLoad("libXi.so.6", out _)) return null;
            nint display = XOpenDisplay(0);
            if (display == 0) return null;
            int major = 2, minor = 1; // before 2.1 only the window under the pointer gets the release
            if (XIQueryVersion(display, ref major, ref minor) != 0) { XCloseDisplay(display); return null; }
            int events = 1 << ButtonPress | 1 << ButtonRelease;
            var mask = new EventMask { Device = AllMasterDevices, Length = sizeof(int), Events = &events };
            XISelectEvents(display, XDefaultRootWindow(display), &mask, 1);
            XFlush(display);
            return new X11(display);
        }

        public override void Poll()
        {
            byte* record = stackalloc byte[192], buttonsAsMapped = stackalloc byte[byte.MaxValue];
            while (XPending(display) > 0)
            {
                XNextEvent(display, record);
                if (*(int*)record != GenericEvent || XGetEventData(display, record) == 0) continue;
                byte* data = *(byte**)(record + CookieData);
                // Raw events tell the physical button. Left-handed players may have swapped them.
                XGetPointerMapping(display, buttonsAsMapped, byte.MaxValue);
                int button = buttonsAsMapped[*(int*)(data + RawButton) - 1] switch { 1 => 0, 3 => 1, 2 => 2, _ => -1 };
                if (button >= 0 && *(int*)(record + CookieType) == ButtonPress) pressed[button] = true;
                else if (button >= 0 && pressed[button]) released[button] = true;
                XFreeEventData(display, record);
            }
        }

        public override void Dispose() => XCloseDisplay(display);

        private struct EventMask { public int Device, Length; public int* Events; }

        [LibraryImport("libX11.so.6")] private static partial nint XOpenDisplay(nint name);
        [LibraryImport("libX11.so.6")] private static partial int XCloseDisplay(nint display);
        [LibraryImport("libX11.so.6")] private static partial nint XDefaultRootWindow(nint display);
        [LibraryImport("libX11.so.6")] private static partial int XFlush(nint display);
        [LibraryImport("libX11.so.6")] private static partial int XPending(nint display);
        [LibraryImport("libX11.so.6")] private static partial int XNextEvent(nint display, byte* record);
        [LibraryImport("libX11.so.6")] private static partial int XGetEventData(nint display, byte* cookie);
        [LibraryImport("libX11.so.6")] private static partial void XFreeEventData(nint display, byte* cookie);
        [LibraryImport("libX11.so.6")] private static partial int XGetPointerMapping(nint display, byte* map, int length);
        [LibraryImport("libXi.so.6")] private static partial int XIQueryVersion(nint display, ref int major, ref int minor);
        [LibraryImport("libXi.so.6")] private static partial int XISelectEvents(nint display, nint window, EventMask* masks, int count);
    }
}
