using Tolerance.Engine;
using Tolerance.Engine.UI;

namespace Tolerance.Content.Finishes;

/// <summary>Pictures that are drawn aside and appear in their place when they are ready.</summary>
internal static class LaterPicture
{
    /// <summary>Enough for the colours of a finish, and drawn in no time.</summary>
    private const int RoughSize = 8;

    /// <summary>For long lists.</summary>
    /// <param name="draw">Draws the picture in a size.</param>
    /// <param name="roughFirst">Shows a few soft spots of it at once.</param>
    public static Sprite Of(int size, Func<int, PixelTexture> draw, bool roughFirst = false)
    {
        var picture = new PixelTexture(size, size) { isToCome = true, rough = roughFirst && Graphics.isActive ? draw(RoughSize) : null };
        if (Graphics.isActive) Fill(picture, draw).Forget("Drawing a small picture");
        return new Sprite(picture);
    }

    /// <summary>For a surface, on which nothing is seen until then.</summary>
    public static PixelTexture ForSurface(int size, Func<int, PixelTexture> draw)
    {
        var picture = new PixelTexture(size, size);
        if (Graphics.isActive) Fill(picture, draw).Forget("Drawing a surface's picture");
        return picture;
    }

    private static async Task Fill(PixelTexture picture, Func<int, PixelTexture> draw) => picture.Take(await Task.Run(() => draw(picture.width)));
}
