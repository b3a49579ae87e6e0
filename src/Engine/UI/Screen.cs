using System.Numerics;

namespace Tolerance.Engine;

public enum WindowMode { Windowed, Maximized, FullScreen }

/// <summary>What the desktop lets the game do with its window.</summary>
internal interface IWindow
{
    int width { get; }
    int height { get; }
    WindowMode mode { get; set; }
    bool verticalSync { get; set; }
    (int Width, int Height) desktop { get; }
    void SetSize(int width, int height);
}

/// <summary>The size of the picture in pixels, and the window it is in. A game without a window only remembers what it is told.</summary>
public static class Screen
{
    private const int UsualWidth = 1280, UsualHeight = 720;
    private static WindowMode mode_;
    /// <summary>What the window was before it filled the screen.</summary>
    private static WindowMode framed;
    private static bool verticalSync_;
    /// <summary>A size chosen in another mode, to be applied on the return to a window.</summary>
    private static (int Width, int Height)? pendingSize;
    private static (int Width, int Height) lastWindowedSize = (UsualWidth, UsualHeight);

    internal static IWindow? window { get; set; }

    public static int width { get; private set; } = UsualWidth;
    public static int height { get; private set; } = UsualHeight;
    public static Vector2 size => new(width, height);
    /// <summary>The size that the window has, or will have when it is no longer maximised or full screen.</summary>
    public static (int Width, int Height) windowedSize => pendingSize ?? lastWindowedSize;
    /// <summary>All that the desktop has.</summary>
    public static (int Width, int Height) desktop => window?.desktop ?? (1920, 1080);
    /// <summary>Raised when the player has changed the window.</summary>
    public static event Action? Resized;
    /// <summary>Raised when the mode has changed, whether the game or the desktop changed it.</summary>
    public static event Action? ModeChanged;

    public static WindowMode mode
    {
        get => window?.mode ?? mode_;
        set
        {
            if (value == mode) return;
            if (value == WindowMode.FullScreen) framed = mode;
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

    /// <summary>Each picture waits for the screen's next one, so that none is torn.</summary>
    public static bool verticalSync
    {
        get => window?.verticalSync ?? verticalSync_;
        set { verticalSync_ = value; if (window is not null) window.verticalSync = value; }
    }

    /// <summary>Pictures a second at most; 0 for one with each logic frame.</summary>
    public static int targetFrameRate { get; set; }

    /// <summary>From a window over the whole screen and back to the last one.</summary>
    public static void ToggleFullScreen() => mode = mode == WindowMode.FullScreen ? framed : WindowMode.FullScreen;

    /// <summary>Gives the window another size. While it is maximised or full screen, the size waits for its return.</summary>
    public static void SetResolution(int newWidth, int newHeight)
    {
        pendingSize = mode == WindowMode.Windowed ? null : (newWidth, newHeight);
        if (pendingSize is not null || (newWidth, newHeight) == (width, height)) return;
        if (window is not null) window.SetSize(newWidth, newHeight); else SetSize(newWidth, newHeight);
    }

    /// <summary>Notes how large the window is now.</summary>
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
        (width, height, targetFrameRate) = (window?.width ?? UsualWidth, window?.height ?? UsualHeight, 0);
        (pendingSize, lastWindowedSize) = (null, (width, height));
        (mode_, framed, verticalSync_) = (WindowMode.Windowed, WindowMode.Windowed, false);
    }
}
