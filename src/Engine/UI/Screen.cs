using System.Numerics;

namespace Tolerance.Engine;

public enum WindowMode { Windowed, Maximized, FullScreen }

/// <summary>What the desktop lets the game do with its window.</summary>
internal interface IWindow
{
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

    internal static IWindow? window { get; set; }

    public static int width { get; private set; } = UsualWidth;
    public static int height { get; private set; } = UsualHeight;
    public static Vector2 size => new(width, height);
    /// <summary>All that the desktop has.</summary>
    public static (int Width, int Height) desktop => window?.desktop ?? (1920, 1080);
    /// <summary>Raised when the player has changed the window.</summary>
    public static event Action? Resized;
    /// <summary>Raised when the window fills the screen or leaves it, whoever asked for that.</summary>
    public static event Action? ModeChanged;

    public static WindowMode mode
    {
        get => window?.mode ?? mode_;
        set
        {
            if (value == mode) return;
            if (value == WindowMode.FullScreen) framed = mode;
            if (window is not null) window.mode = value;
            mode_ = value;
            ModeChanged?.Invoke();
        }
    }

    /// <summary>Each picture waits for the screen's next one, so that none is torn.</summary>
    public static bool verticalSync
    {
        get => window?.verticalSync ?? verticalSync_;
        set { verticalSync_ = value; if (window is not null) window.verticalSync = value; }
    }

    /// <summary>Pictures a second at most; 0 for as many as the machine can.</summary>
    public static int targetFrameRate { get; set; }

    /// <summary>From a window over the whole screen and back to the last one.</summary>
    public static void ToggleFullScreen() => mode = mode == WindowMode.FullScreen ? framed : WindowMode.FullScreen;

    /// <summary>Gives the window another size. One that fills the screen keeps doing so.</summary>
    public static void SetResolution(int newWidth, int newHeight)
    {
        if (mode != WindowMode.Windowed || (newWidth, newHeight) == (width, height)) return;
        if (window is not null) window.SetSize(newWidth, newHeight); else SetSize(newWidth, newHeight);
    }

    /// <summary>Notes how large the window is now.</summary>
    public static void SetSize(int newWidth, int newHeight)
    {
        if (newWidth <= 0 || newHeight <= 0 || (newWidth, newHeight) == (width, height)) return;
        (width, height) = (newWidth, newHeight);
        Resized?.Invoke();
    }

    internal static void Reset()
    {
        Resized = ModeChanged = null;
        (width, height, targetFrameRate) = (UsualWidth, UsualHeight, 0);
        (mode_, framed, verticalSync_) = (WindowMode.Windowed, WindowMode.Windowed, false);
    }
}
