/*
 * Renders a copy of the given camera into an off-screen target, so the live camera keeps its own
 * aim and zoom. Capture keeps the picture in memory and Share writes that one to disk, so a
 * capture has to come first.
 */
using System.Globalization;
using System.Numerics;

namespace Tolerance.Game;

/// <summary>Renders screenshots without the UI through a temporary camera, and saves shared ones in the data folder.</summary>
public sealed class DesktopScreenshots : IScreenshotService
{
    private const int Width = 1920, Height = 1080;
    private PixelTexture? last;

    public Task<Texture?> Capture(Camera view, Bounds? subject)
    {
        // Without graphics nothing is rendered, and an earlier picture stays available to Share.
        if (!Graphics.isActive) return Task.FromResult<Texture?>(null);
        Camera camera = SceneObject.Instantiate(view, view.transform.parent);
        if (subject is { } bounds) Frame(camera, bounds);
        using var target = new RenderTexture(Width, Height);
        camera.targetTexture = target;
        camera.Render();
        SceneObject.Destroy(camera.sceneObject);
        last = target.Read();
        // Sets the top byte of each pixel, its alpha, to 255, so the picture has no see-through
        // areas.
        if (last is not null) foreach (ref uint pixel in last.Pixels.AsSpan()) pixel |= 0xFF000000;
        return Task.FromResult<Texture?>(last);
    }

    /// <summary>Aims at the subject and zooms until it fills the image, independent of the window's aspect ratio.</summary>
    private static void Frame(Camera camera, Bounds subject)
    {
        const float widthFilled = 0.8f, heightFilled = 0.62f;
        Vector3 direction = subject.Center - camera.transform.position, half = subject.Size / 2;
        camera.transform.rotation = Angles.Look(direction, Vector3.UnitY);
        float wide = Extent(camera.transform.right) / widthFilled, high = Extent(camera.transform.up) / heightFilled;
        camera.minAspect = 0;
        // The width is converted to a height by the aspect ratio and the larger need wins. Half
        // extents of 0.8 and 0.31 become 1 and 0.5; the width then counts as 0.5625, which at
        // distance 1 gives about 58.7 degrees.
        camera.fieldOfView = 2 * MathF.Atan(MathF.Max(high, wide * Height / Width) / direction.Length()) / Angles.ToRadians;

        // Half the size of the subject's box as seen along a camera axis.
        float Extent(Vector3 direction) => Vector3.Dot(Vector3.Abs(direction), half);
    }

    public Task<string?> Share()
    {
        if (last is null) return Task.FromResult<string?>(null);
        string name = Clock.UtcNow.ToString("yyyy-MM-dd HH-mm-ss", CultureInfo.InvariantCulture);
        string path = Path.Combine(Preferences.Folder, "pictures", $"Tolerance {name}.png");
        return Task.FromResult(last.Save(path) ? path : null);
    }
}
