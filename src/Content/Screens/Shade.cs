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
        // Grain hides the steps between the few dark tones that a screen can show.
        const int width = 800, height = 450;
        const float strongest = 0.9f, grain = 3f / 255;
        var picture = new PixelTexture(width, height);
        var dice = new Random(1);
        for (int i = 0; i < picture.Pixels.Length; i++)
        {
            // Smooth at both ends: no edge is seen where it stops.
            float t = across ? 1 - i % width / (width - 1f) : i / width / (height - 1f), alpha = t * t * (3 - 2 * t) * strongest;
            float noise = alpha > 0.01f ? (dice.NextSingle() + dice.NextSingle() - 1) * grain : 0;
            picture.Pixels[i] = 0xFFFFFFu | (uint)(Math.Clamp(alpha + noise, 0, 1) * 255 + 0.5f) << 24;
        }
        return new Sprite(picture);
    }
}
