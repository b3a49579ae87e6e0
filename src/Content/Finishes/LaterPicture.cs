using Tolerance.Engine;
using Tolerance.Engine.UI;

namespace Tolerance.Content.Finishes;

/// <summary>Small pictures for long lists: each is drawn aside and appears in its place when it is ready.</summary>
internal static class LaterPicture
{
    public static Sprite Of(int size, Func<PixelTexture> draw)
    {
        var picture = new PixelTexture(size, size);
        if (Graphics.isActive) Fill(picture, draw).Forget("Drawing a small picture");
        return new Sprite(picture);
    }

    private static async Task Fill(PixelTexture picture, Func<PixelTexture> draw)
    {
        PixelTexture drawn = await Task.Run(draw);
        drawn.Pixels.CopyTo(picture.Pixels, 0);
        picture.MarkChanged(0, picture.height);
    }
}
