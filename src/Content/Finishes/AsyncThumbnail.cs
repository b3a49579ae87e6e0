using Tolerance.Engine;
using Tolerance.Engine.UI;

namespace Tolerance.Content.Finishes;

/// <summary>Thumbnails for long lists: each is generated on a worker thread and appears when it is ready.</summary>
internal static class AsyncThumbnail
{
    /// <summary>Placeholder resolution: enough to show a finish's colours, and cheap on the main thread.</summary>
    private const int PlaceholderSize = 8;

    /// <param name="draw">Generates the image at a given size.</param>
    /// <param name="withPlaceholder">Shows a blurred placeholder until then.</param>
    public static Sprite Of(int size, Func<int, PixelTexture> draw, bool withPlaceholder = false, bool mipmaps = false)
    {
        var texture = new PixelTexture(size, size)
        {
            isPending = true, placeholder = withPlaceholder && Graphics.isActive ? draw(PlaceholderSize) : null,
            filter = mipmaps ? TextureFilter.Trilinear : TextureFilter.Bilinear,
        };
        if (Graphics.isActive) Fill(texture, draw).Forget("Generating a thumbnail");
        return new Sprite(texture);
    }

    private static async Task Fill(PixelTexture texture, Func<int, PixelTexture> draw) => texture.Complete(await Jobs.Run(() => draw(texture.width)));
}
