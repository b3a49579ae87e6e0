using System.Numerics;

namespace Tolerance.Engine;

/// <summary>Full screen is a borderless window over the desktop; exclusive full screen sets the display's own resolution.</summary>
public enum WindowMode { Windowed, Maximized, FullScreen, ExclusiveFullScreen }

/// <summary>A video mode of the display; the refresh rate is in hertz.</summary>
public readonly record struct Resolution(int width, int height, int refreshRate);

/// <summary>The platform window.</summary>
internal interface IWindow
{
    TimeSpan age { get; }
    int width { get; }
    int height { get; }
    WindowMode mode { get; set; }
    bool verticalSync { get; set; }
    (int Width, int Height) desktop { get; }
    IReadOnlyList<Resolution> resolutions { get; }
    Resolution currentResolution { get; set; }
    void SetSize(int width, int height);
}

/// <summary>The screen size in pixels and the window settings. Without a window the settings are only stored.</summary>
public static class Screen
{
    private const int DefaultWidth = 1280, DefaultHeight = 720;
    private static WindowMode mode_;
    /// <summary>The mode to restore when leaving full screen.</summary>
    private static WindowMode modeBeforeFullScreen;
    private static bool verticalSync_;
    /// <summary>A size chosen in another mode, to be applied on the return to a window.</summary>
    private static (int Width, int Height)? pendingSize;
    private static (int Width, int Height) lastWindowedSize = (DefaultWidth, DefaultHeight);

    internal static IWindow? window { get; set; }

    public static int width { get; private set; } = DefaultWidth;
    public static int height { get; private set; } = DefaultHeight;
    public static Vector2 size => new(width, height);
    /// <summary>The size that the window has, or will have when it is no longer maximised or full screen.</summary>
    public static (int Width, int Height) windowedSize => pendingSize ?? lastWindowedSize;
    /// <summary>The desktop resolution.</summary>
    public static (int Width, int Height) desktop => window?.desktop ?? (1920, 1080);
    /// <summary>The display's video modes, in its own order.</summary>
    public static IReadOnlyList<Resolution> resolutions => window?.resolutions ?? [currentResolution];
    public static Resolution currentResolution => window?.currentResolution ?? new(desktop.Width, desktop.Height, 60);
    /// <summary>The display's refresh rate in hertz. Only exclusive full screen can change it.</summary>
    public static int refreshRate
    {
        get => currentResolution.refreshRate;
        set { if (mode == WindowMode.ExclusiveFullScreen && window is not null) window.currentResolution = currentResolution with { refreshRate = value }; }
    }
    /// <summary>How long the player has been looking at the window.</summary>
    public static TimeSpan windowAge => window?.age ?? TimeSpan.Zero;
    /// <summary>Raised when the window's size has changed.</summary>
    public static event Action? Resized;
    /// <summary>Raised when the mode has changed, whether the game or the desktop changed it.</summary>
    public static event Action? ModeChanged;

    public static WindowMode mode
    {
        get => window?.mode ?? mode_;
        set
        {
            if (value == mode) return;
            if (!isFullScreen) modeBeforeFullScreen = mode;
            if (window is not null) window.mode = value;
            if (mode_ != value) OnModeChanged(value);
        }
    }
    public static bool isFullScreen => mode is WindowMode.FullScreen or WindowMode.ExclusiveFullScreen;

    /// <summary>Notices a mode change made by the desktop, such as a click on the title bar's maximise button.</summary>
    internal static void FollowWindow()
    {
        if (mode != mode_) OnModeChanged(mode);
    }

    private static void OnModeChanged(WindowMode now)
    {
        mode_ = now;
        ModeChanged?.Invoke(); // before the size changes: listeners to that rely on the mode
        if (pendingSize is { } size) SetResolution(size.Width, size.Height);
    }

    /// <summary>Syncs frames to the display's refresh, to prevent tearing.</summary>
    public static bool verticalSync
    {
        get => window?.verticalSync ?? verticalSync_;
        set { verticalSync_ = value; if (window is not null) window.verticalSync = value; }
    }

    /// <summary>The frame rate cap; 0 renders once per logic frame.</summary>
    public static int targetFrameRate { get; set; }

    /// <summary>Switches between full screen and the previous mode.</summary>
    public static void ToggleFullScreen() => mode = isFullScreen ? modeBeforeFullScreen : WindowMode.FullScreen;

    /// <summary>
    /// Resizes the window, or the display in exclusive full screen. While the window fills the desktop, the change is deferred until it no longer does.
    /// </summary>
    public static void SetResolution(int newWidth, int newHeight)
    {
        pendingSize = mode is WindowMode.Windowed or WindowMode.ExclusiveFullScreen ? null : (newWidth, newHeight);
        if (pendingSize is not null || (newWidth, newHeight) == (width, height)) return;
        if (window is not null) window.SetSize(newWidth, newHeight); else SetSize(newWidth, newHeight);
    }

    /// <summary>Records the window's current size.</summary>
    public static void SetSize(int newWidth, int newHeight)
    {
        FollowWindow(); // listeners hear of the new mode first
        if (newWidth <= 0 || newHeight <= 0 || (newWidth, newHeight) == (width, height)) return;
        (width, height) = (newWidth, newHeight);
        if (mode is WindowMode.Windowed or WindowMode.ExclusiveFullScreen) lastWindowedSize = (width, height);
        Resized?.Invoke();
    }

    internal static void Reset()
    {
        Resized = ModeChanged = null;
        (width, height, targetFrameRate) = (window?.width ?? DefaultWidth, window?.height ?? DefaultHeight, 0);
        (pendingSize, lastWindowedSize) = (null, (width, height));
        (mode_, modeBeforeFullScreen, verticalSync_) = (WindowMode.Windowed, WindowMode.Windowed, false);
    }
}
