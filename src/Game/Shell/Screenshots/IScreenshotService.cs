namespace Tolerance.Game;

/// <summary>Captures and shares screenshots. On desktop, sharing saves the file and copies its path.</summary>
public interface IScreenshotService
{
    /// <summary>Renders a camera's view without the UI, framing the subject if given. Null on failure.</summary>
    Task<Texture?> Capture(Camera view, Bounds? subject);
    /// <summary>Shares the last screenshot. Returns its path, or null on failure.</summary>
    Task<string?> Share();
}
