using System.Numerics;

namespace Tolerance.Engine.Gpu;

/// <summary>Where in a picture something is out of focus: the rest needs no blurring.</summary>
internal static class FocusArea
{
    /// <summary>Pixels of blur that nobody sees.</summary>
    private const float Unseen = 0.7f;

    /// <param name="lens">What is sharp, and the blur in pixels far away, as the shaders have it.</param>
    /// <param name="margin">Parts of the picture by which blurred edges may spill.</param>
    public static ViewRect Of(View view, ReadOnlySpan<Renderer> seen, Vector4 lens, Vector2 margin)
    {
        if (lens.W == 0) return ViewRect.Whole; // the background is blurred as well
        Vector2 low = Vector2.One, high = Vector2.Zero;
        foreach (var item in seen)
        {
            if (item is SpriteRenderer) continue; // they are drawn afterwards
            Vector2 itsLow = Vector2.One, itsHigh = Vector2.Zero;
            var farthest = 0f;
            var (min, max) = item.bounds;
            for (var i = 0; i < 8; i++)
            {
                var corner = view.Camera.WorldToViewport(new((i & 1) == 0 ? min.X : max.X, (i & 2) == 0 ? min.Y : max.Y, (i & 4) == 0 ? min.Z : max.Z));
                if (corner.Z < view.Camera.nearClip) return ViewRect.Whole;
                farthest = MathF.Max(farthest, corner.Z);
                (itsLow, itsHigh) = (Vector2.Min(itsLow, new(corner.X, corner.Y)), Vector2.Max(itsHigh, new(corner.X, corner.Y)));
            }
            if ((farthest - lens.X) / farthest * lens.Y > Unseen) (low, high) = (Vector2.Min(low, itsLow), Vector2.Max(high, itsHigh));
        }
        (low, high) = (Vector2.Max(low - margin, Vector2.Zero), Vector2.Min(high + margin, Vector2.One));
        return new(low.X, low.Y, MathF.Max(0, high.X - low.X), MathF.Max(0, high.Y - low.Y));
    }
}
