/*
 * Lists the display's sizes with their refresh rates and switches between them, through user32 on
 * Windows and the X11 RandR extension on Linux. Read and Set pick the system and hand over to its
 * nested class; on any other system Read gives an empty list and Set does nothing. Failures aren't
 * reported: GameWindow takes an empty list to mean that only the current mode is known. No state
 * or connection is held between calls.
 */
using System.Runtime.InteropServices;

namespace Tolerance.Engine;

/// <summary>
/// The display's video modes. Raylib knows only the current one, so each system is asked directly; a system that doesn't answer has no other mode.
/// </summary>
internal static unsafe partial class DisplayModes
{
    /// <summary>In the system's order, without duplicates.</summary>
    public static List<Resolution> Read() => OperatingSystem.IsWindows() ? Win32.Read() : OperatingSystem.IsLinux() ? RandR.Read() : [];

    /// <summary>Changes the refresh rate of a display that is already in the given size.</summary>
    public static void Set(Resolution mode)
    {
        // The result isn't returned. A caller that must know whether the rate changed has to read
        // the current mode again.
        if (OperatingSystem.IsWindows()) Win32.Set(mode); else if (OperatingSystem.IsLinux()) RandR.Set(mode);
    }

    private static partial class Win32
    {
        /// <summary>
        /// HasSize joins two flags of Windows, 0x80000 for the width and 0x100000 for the height.
        /// The last value makes the change temporary, so Windows restores the player's own mode
        /// afterwards.
        /// </summary>
        private const uint HasSize = 0x180000, HasRefreshRate = 0x400000, UntilTheProgramEnds = 4;

        /// <summary>
        /// Mirrors the DEVMODEW structure of Windows, naming only the fields used here. The offsets
        /// and the total of 220 bytes are fixed by Windows; the explicit size keeps room for the
        /// unnamed rest, which Windows also writes to.
        /// </summary>
        [StructLayout(LayoutKind.Explicit, Size = 220)]
        private struct DeviceMode
        {
            [FieldOffset(68)] public ushort Size;
            [FieldOffset(72)] public uint Fields;
            [FieldOffset(172)] public int Width;
            [FieldOffset(176)] public int Height;
            [FieldOffset(184)] public int RefreshRate;
        }

        public static List<Resolution> Read()
        {
            List<Resolution> modes = [];
            // Windows requires the structure's own size to be filled in before the call.
            var mode = new DeviceMode { Size = (ushort)sizeof(DeviceMode) };
            // Counts up until Windows reports that there is no mode with this index. Modes may
            // differ only in something that Resolution doesn't hold, such as colour depth, hence
            // the check for duplicates.
            for (int i = 0; EnumDisplaySettingsW(0, i, &mode) != 0; i++)
                if (new Resolution(mode.Width, mode.Height, mode.RefreshRate) is var found && !modes.Contains(found)) modes.Add(found);
            return modes;
        }
        public static void Set(Resolution wanted)
        {
            // Windows heeds only the members flagged in Fields, so everything else about the mode
            // stays as it is.
            var mode = new DeviceMode { Size = (ushort)sizeof(DeviceMode), Fields = HasSize | HasRefreshRate,
                Width = wanted.width, Height = wanted.height, RefreshRate = wanted.refreshRate };
            ChangeDisplaySettingsW(&mode, UntilTheProgramEnds);
        }

        [LibraryImport("user32.dll")] private static partial int EnumDisplaySettingsW(nint device, int index, DeviceMode* mode);
        [LibraryImport("user32.dll")] private static partial int ChangeDisplaySettingsW(DeviceMode* mode, uint flags);
    }

    private static partial class RandR
    {
        /// <summary>
        /// Xrandr's own array is read through this type, so the order and the int type of the four
        /// members must stay.
        /// </summary>
        private readonly record struct ScreenSize(int Width, int Height, int WidthInMillimetres, int HeightInMillimetres);

        public static List<Resolution> Read()
        {
            List<Resolution> modes = [];
            WithConfiguration((_, _, configuration) =>
            {
                foreach ((int _, Resolution mode) in ModesOf(configuration)) if (!modes.Contains(mode)) modes.Add(mode);
            });
            return modes;
        }
        /// <summary>
        /// Needs an exact match of width, height and rate; without one, nothing is changed.
        /// </summary>
        public static void Set(Resolution wanted) => WithConfiguration((display, root, configuration) =>
        {
            // The current rotation is handed back with the request, or a turned screen would lose
            // its orientation.
            XRRConfigCurrentConfiguration(configuration, out ushort rotation);
            foreach ((int size, Resolution mode) in ModesOf(configuration))
                if (mode == wanted) { _ = XRRSetScreenConfigAndRate(display, configuration, root, size, rotation, (short)mode.refreshRate, 0); return; }
        });

        /// <summary>
        /// Pairs each mode with the index of its size, which Xrandr wants in place of pixels. If
        /// size 0 is 1920x1080 with rates 60 and 144, the result is two entries, both with index 0.
        /// A size without rates adds none.
        /// </summary>
        private static List<(int Size, Resolution Mode)> ModesOf(nint configuration)
        {
            List<(int, Resolution)> modes = [];
            // The sizes and rates lie in memory that belongs to the configuration, so they are
            // copied into the list before it is freed.
            ScreenSize* sizes = XRRConfigSizes(configuration, out int count);
            for (int size = 0; size < count; size++)
            {
                short* rates = XRRConfigRates(configuration, size, out int rateCount);
                for (int i = 0; i < rateCount; i++) modes.Add((size, new(sizes[size].Width, sizes[size].Height, rates[i])));
            }
            return modes;
        }

        /// <summary>
        /// Lends a display connection, its root window and the screen configuration to the
        /// callback. They are valid only during the call, so nothing may keep them. If one can't be
        /// had, the callback isn't run: Read then returns an empty list, and Set does nothing.
        /// </summary>
        private static void WithConfiguration(Action<nint, nint, nint> use)
        {
            // Without this check, the first call into a missing library would throw.
            if (!NativeLibrary.TryLoad("libXrandr.so.2", out _)) return;
            nint display = XOpenDisplay(0);
            if (display == 0) return;
            nint root = XDefaultRootWindow(display), configuration = XRRGetScreenInfo(display, root);
            if (configuration != 0)
            {
                use(display, root, configuration);
                XRRFreeScreenConfigInfo(configuration);
            }
            _ = XCloseDisplay(display);
        }

        [LibraryImport("libX11.so.6")] private static partial nint XOpenDisplay(nint name);
        [LibraryImport("libX11.so.6")] private static partial int XCloseDisplay(nint display);
        [LibraryImport("libX11.so.6")] private static partial nint XDefaultRootWindow(nint display);
        [LibraryImport("libXrandr.so.2")] private static partial nint XRRGetScreenInfo(nint display, nint root);
        [LibraryImport("libXrandr.so.2")] private static partial void XRRFreeScreenConfigInfo(nint configuration);
        [LibraryImport("libXrandr.so.2")] private static partial ScreenSize* XRRConfigSizes(nint configuration, out int count);
        [LibraryImport("libXrandr.so.2")] private static partial short* XRRConfigRates(nint configuration, int size, out int count);
        [LibraryImport("libXrandr.so.2")] private static partial ushort XRRConfigCurrentConfiguration(nint configuration, out ushort rotation);
        /// <summary>
        /// The size is an index into XRRConfigSizes, the rate is in hertz, and a time of 0 is X's
        /// CurrentTime.
        /// </summary>
        [LibraryImport("libXrandr.so.2")]
        private static partial int XRRSetScreenConfigAndRate(nint display, nint configuration, nint root, int size, ushort rotation, short rate, nint time);
    }
}
