namespace Tolerance.Engine;

/// <summary>The size of the picture that the player sees, in pixels. Without a window it is the smallest one, until set.</summary>
public static class Screen
{
    public static int width { get; private set; } = GameWindow.MinimumWidth;
    public static int height { get; private set; } = GameWindow.MinimumHeight;

    /// <summary>Raised when the size has changed.</summary>
    public static event Action? Resized;

    public static void SetSize(int newWidth, int newHeight)
    {
        if (newWidth < 1 || newHeight < 1 || (newWidth == width && newHeight == height)) return;
        (width, height) = (newWidth, newHeight);
        Resized?.Invoke();
    }

    internal static void Reset() => (width, height, Resized) = (GameWindow.MinimumWidth, GameWindow.MinimumHeight, null);
}
