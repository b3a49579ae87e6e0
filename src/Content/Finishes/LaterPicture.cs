using Tolerance.Engine;
using Tolerance.Engine.UI;

namespace Tolerance.Content.Finishes;

/// <summary>Thumbnails for long lists: each is generated on a worker thread and appears when it is ready.</summary>
internal static class LaterPicture
{
    /// <summary>Placeholder resolution: enough to show a finish's colours, and cheap on the main thread.</summary>
    private const int RoughSize = 8;

    /// <param name="draw">Generates the image at a given size.</param>
    /// <param name="roughFirst">Shows a blurred placeholder until then.</param>
    public static Sprite Of(int size, Func<int, PixelTexture> draw, bool roughFirst = false, bool mipmaps = false)
    {
        var picture = new PixelTexture(size, size)
        {
            isPending = true, placeholder = roughFirst && Graphics.isActive ? draw(RoughSize) : null,
            filter = mipmaps ? TextureFilter.Trilinear : TextureFilter.Bilinear,
        };
        if (Graphics.isActive) Fill(picture, draw).Forget("Generating a thumbnail");
        return new Sprite(picture);
    }

    private static async Task Fill(PixelTexture picture, Func<int, PixelTexture> draw) => picture.Complete(await Crew.Run(() => draw(picture.width)));
}
