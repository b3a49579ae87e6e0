using System.Numerics;

namespace Tolerance.Engine.Gpu;

/// <summary>Finds the screen rectangle that contains everything out of focus, so that depth of field can skip the rest.</summary>
internal static class FocusArea
{
    /// <summary>In pixels.</summary>
    private const float MinVisibleBlur = 0.7f;

    /// <param name="focus">See <see cref="DepthOfFieldPass.FocusOf"/>.</param>
    /// <param name="margin">How far blurred edges may spill, in viewport units.</param>
    public static ViewRect Of(CameraView view, ReadOnlySpan<Renderer> visible, Vector4 focus, Vector2 margin)
    {
        if (focus.W == 0) return ViewRect.Whole; // the background is blurred as well
        Vector2 low = Vector2.One, high = Vector2.Zero;
        foreach (var item in visible)
        {
            if (item is SpriteRenderer) continue; // they are drawn afterwards
            Vector2 itemLow = Vector2.One, itemHigh = Vector2.Zero;
            var farthest = 0f;
            var (min, max) = item.bounds;
            for (var i = 0; i < 8; i++)
            {
                var corner = view.Camera.WorldToViewport(new((i & 1) == 0 ? min.X : max.X, (i & 2) == 0 ? min.Y : max.Y, (i & 4) == 0 ? min.Z : max.Z));
                if (corner.Z < view.Camera.nearClip) return ViewRect.Whole;
                farthest = MathF.Max(farthest, corner.Z);
                (itemLow, itemHigh) = (Vector2.Min(itemLow, new(corner.X, corner.Y)), Vector2.Max(itemHigh, new(corner.X, corner.Y)));
            }
            if ((farthest - focus.X) / farthest * focus.Y > MinVisibleBlur) (low, high) = (Vector2.Min(low, itemLow), Vector2.Max(high, itemHigh));
        }
        (low, high) = (Vector2.Max(low - margin, Vector2.Zero), Vector2.Min(high + margin, Vector2.One));
        return new(low.X, low.Y, MathF.Max(0, high.X - low.X), MathF.Max(0, high.Y - low.Y));
    }
}
