/*
 * Clones the given camera, optionally aims the clone at a subject, renders it into a fixed-size
 * texture and keeps the pixels in last. Share writes that last picture to disk, so Capture must
 * have succeeded before it.
 */
using System.Globalization;
using System.Numerics;

namespace Tolerance.Game;

/// <summary>Renders screenshots without the UI through a temporary camera, and saves shared ones in the data folder.</summary>
public sealed class DesktopPictures : IPictureService
{
    private const int Width = 1920, Height = 1080;
    private PixelTexture? last;

    public Task<Texture?> Capture(Camera view, Bounds? subject)
    {
        if (!Graphics.isActive) return Task.FromResult<Texture?>(null);
        Camera eye = SceneObject.Instantiate(view, view.transform.parent);
        // Frame changes only the clone, so the player's view stays as it is.
        if (subject is { } thing) Frame(eye, thing);
        using var film = new RenderTexture(Width, Height);
        eye.targetTexture = film;
        eye.Render();
        SceneObject.Destroy(eye.sceneObject);
        last = film.Read();
        if (last is not null) foreach (ref uint pixel in last.Pixels.AsSpan()) pixel |= 0xFF000000;
        return Task.FromResult<Texture?>(last);
    }

    /// <summary>Aims at the subject and zooms until it fills the image, independent of the window's aspect ratio.</summary>
    private static void Frame(Camera eye, Bounds thing)
    {
        const float widthFilled = 0.8f, heightFilled = 0.62f;
        Vector3 way = thing.Center - eye.transform.position, half = thing.Size / 2;
        eye.transform.rotation = Angles.Look(way, Vector3.UnitY);
        // Reach gives the box's half extent along a camera axis. Seen straight on from 1.6 away, a
        // box 0.9 wide and 0.3 high gives wide 0.5625 and high 0.242; wide * 1080 / 1920 = 0.316
        // is larger, so width decides and the opening is about 22.4 degrees.
        float wide = Reach(eye.transform.right) / widthFilled, high = Reach(eye.transform.up) / heightFilled;
        eye.minAspect = 0;
        eye.fieldOfView = 2 * MathF.Atan(MathF.Max(high, wide * Height / Width) / way.Length()) / Angles.ToRadians;

        float Reach(Vector3 direction) => Vector3.Dot(Vector3.Abs(direction), half);
    }

    public Task<string?> Share()
    {
        if (last is null) return Task.FromResult<string?>(null);
        // Hyphens separate the time's parts because Windows file names can't contain colons.
        string name = Clock.UtcNow.ToString("yyyy-MM-dd HH-mm-ss", CultureInfo.InvariantCulture);
        string path = Path.Combine(Preferences.Folder, "pictures", $"Tolerance {name}.png");
        return Task.FromResult(last.Save(path) ? path : null);
    }
}
