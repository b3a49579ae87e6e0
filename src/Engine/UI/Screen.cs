using System.Numerics;

namespace Tolerance.Engine;

public enum WindowMode { Windowed, Maximized, FullScreen }

/// <summary>The platform window.</summary>
internal interface IWindow
{
    int width { get; }
    int height { get; }
    WindowMode mode { get; set; }
    bool verticalSync { get; set; }
    (int Width, int Height) desktop { get; }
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
            if (value == WindowMode.FullScreen) modeBeforeFullScreen = mode;
            if (window is not null) window.mode = value;
            OnModeChanged(value);
        }
    }

    /// <summary>Notices a mode change made by the desktop, such as a click on the title bar's maximise button.</summary>
    internal static void FollowWindow()
    {
        if (mode != mode_) OnModeChanged(mode);
    }

    private static void OnModeChanged(WindowMode now)
    {
        mode_ = now;
        if (pendingSize is { } size) SetResolution(size.Width, size.Height);
        ModeChanged?.Invoke();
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
    public static void ToggleFullScreen() => mode = mode == WindowMode.FullScreen ? modeBeforeFullScreen : WindowMode.FullScreen;

    /// <summary>Resizes the window. While it is maximised or full screen, the change is deferred until it is windowed again.</summary>
    public static void SetResolution(int newWidth, int newHeight)
    {
        pendingSize = mode == WindowMode.Windowed ? null : (newWidth, newHeight);
        if (pendingSize is not null || (newWidth, newHeight) == (width, height)) return;
        if (window is not null) window.SetSize(newWidth, newHeight); else SetSize(newWidth, newHeight);
    }

    /// <summary>Records the window's current size.</summary>
    public static void SetSize(int newWidth, int newHeight)
    {
        if (newWidth <= 0 || newHeight <= 0 || (newWidth, newHeight) == (width, height)) return;
        (width, height) = (newWidth, newHeight);
        if (mode == WindowMode.Windowed) lastWindowedSize = (width, height);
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
