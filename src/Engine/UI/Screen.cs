using System.Numerics;

namespace Tolerance.Engine;

/// <summary>The size of the picture in pixels: that of the window, or one that a game without a window pretends to have.</summary>
public static class Screen
{
    public static int width { get; private set; } = 1280;
    public static int height { get; private set; } = 720;
    public static Vector2 size => new(width, height);
    /// <summary>Raised when the player has changed the window.</summary>
    public static event Action? Resized;

    public static void SetSize(int newWidth, int newHeight)
    {
        if (newWidth <= 0 || newHeight <= 0 || (newWidth, newHeight) == (width, height)) return;
        (width, height) = (newWidth, newHeight);
        Resized?.Invoke();
    }

    internal static void Reset()
    {
        Resized = null;
        (width, height) = (1280, 720);
    }
}
