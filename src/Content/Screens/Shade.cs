using Tolerance.Engine;
using Tolerance.Engine.UI;

namespace Tolerance.Content.Screens;

/// <summary>Darkens the room behind the interface towards an edge, so that text reads on it.</summary>
internal static class Shade
{
    private static readonly Sprite Leftwards = Ramp(across: true), Downwards = Ramp(across: false);

    /// <summary>Dark at the left edge, gone at a share of the width.</summary>
    public static Image FromLeft(Transform parent, float share = 0.55f)
    {
        Image shade = Make(parent, Leftwards);
        shade.rectTransform.anchorMax = new(share, 1);
        return shade;
    }
    public static Image FromBottom(Transform parent, float share = 0.34f)
    {
        Image shade = Make(parent, Downwards);
        shade.rectTransform.anchorMax = new(1, share);
        return shade;
    }

    private static Image Make(Transform parent, Sprite ramp)
    {
        Image shade = Widgets.Add<Image>(parent, "Shade").Filling();
        (shade.raycastTarget, shade.sprite, shade.color) = (false, ramp, Style.Ink9);
        return shade;
    }

    private static Sprite Ramp(bool across)
    {
        const int length = 256;
        var picture = new PixelTexture(across ? length : 1, across ? 1 : length);
        for (int i = 0; i < length; i++)
        {
            // Smooth at both ends: no edge is seen where it stops.
            float t = across ? 1 - i / (length - 1f) : i / (length - 1f), alpha = t * t * (3 - 2 * t) * 0.9f;
            picture.Pixels[i] = 0xFFFFFFu | (uint)(alpha * 255 + 0.5f) << 24;
        }
        return new Sprite(picture);
    }
}
