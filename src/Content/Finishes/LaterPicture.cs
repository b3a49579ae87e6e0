using Tolerance.Engine;
using Tolerance.Engine.UI;

namespace Tolerance.Content.Finishes;

/// <summary>Small pictures for long lists: each is drawn aside and appears in its place when it is ready.</summary>
internal static class LaterPicture
{
    /// <summary>Enough for the colours of a finish, and drawn in no time.</summary>
    private const int RoughSize = 8;

    /// <param name="draw">Draws the picture in a size.</param>
    /// <param name="roughFirst">Shows a few soft spots of it at once.</param>
    public static Sprite Of(int size, Func<int, PixelTexture> draw, bool roughFirst = false, bool mipmaps = false)
    {
        var picture = new PixelTexture(size, size)
        {
            isToCome = true, rough = roughFirst && Graphics.isActive ? draw(RoughSize) : null, filter = mipmaps ? TextureFilter.Mipmaps : TextureFilter.Smooth,
        };
        if (Graphics.isActive) Fill(picture, draw).Forget("Drawing a small picture");
        return new Sprite(picture);
    }

    private static async Task Fill(PixelTexture picture, Func<int, PixelTexture> draw) => picture.Take(await Crew.Run(() => draw(picture.width)));
}
