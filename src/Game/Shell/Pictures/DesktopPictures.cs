using System.Globalization;
using Tolerance.Engine;

namespace Tolerance.Game;

/// <summary>Takes pictures with a camera of their own, without the interface, and keeps the shared ones beside the player's saved data.</summary>
public sealed class DesktopPictures : IPictureService
{
    private const int Width = 1920, Height = 1080;
    private PixelTexture? last;

    public Task<Texture?> Capture(Camera view)
    {
        if (!Graphics.isActive) return Task.FromResult<Texture?>(null);
        Camera eye = SceneObject.Instantiate(view, view.transform.parent);
        using var film = new RenderTexture(Width, Height);
        eye.targetTexture = film;
        eye.Render();
        SceneObject.Destroy(eye.sceneObject);
        last = film.Read();
        if (last is not null) foreach (ref uint pixel in last.Pixels.AsSpan()) pixel |= 0xFF000000;
        return Task.FromResult<Texture?>(last);
    }

    public Task<string?> Share()
    {
        if (last is null) return Task.FromResult<string?>(null);
        string name = Clock.UtcNow.ToString("yyyy-MM-dd HH-mm-ss", CultureInfo.InvariantCulture);
        string path = Path.Combine(Preferences.Folder, "pictures", $"Tolerance {name}.png");
        return Task.FromResult(last.Save(path) ? path : null);
    }
}
