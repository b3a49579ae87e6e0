using System.Numerics;
using static Tolerance.Content.Finishes.Sdf2D;
using static Tolerance.Engine.Interpolation;

namespace Tolerance.Content.Finishes.Patterns;

/// <summary>Patterns aligned to the bore. Their tile is taller than any gun, with the bore at a fixed height in it.</summary>
internal static class BoreAligned
{
    public const float Tile = 320, Bore = 210;

    /// <summary>A shark's hide, with a mouth full of teeth below the bore.</summary>
    public static void Jaws(in PatternPoint point, Vector3[] colors, ref SurfaceSample paint)
    {
        float up = point.Y - Bore, along = point.X - Tile / 2;
        float hide = point.Noise(1.6f, 2);
        paint.Color = Vector3.Lerp(colors[1] * 0.93f, colors[0], SmoothStep(-52, -34, up + 8 * point.Noise(50, 1)));
        paint.Shade(0.93f + 0.12f * hide);
        paint.Height = 0.14f * hide;

        // The mouth: an opening between two curves that meet at its corners.
        float t = along / 150, open = MathF.Max(0, 1 - t * t);
        float upper = -12 - 8 * t * t, lower = upper - 30 * MathF.Sqrt(open);
        if (MathF.Abs(t) >= 1) return;
        float inside = MathF.Min(upper - up, up - lower);
        paint.Blend(colors[2], point.Coverage(-inside - 4));
        float tooth = TriangleWave(along / 320 * 16), reach = MathF.Min(15, (upper - lower) * 0.52f) * (1 - tooth * 0.98f);
        float throat = 0.5f * MathF.Min(upper - reach - up, up - lower - MathF.Min(13, (upper - lower) * 0.45f) * tooth);
        paint.Blend(colors[1], point.Coverage(-inside));
        paint.Blend(new Vector3(0.08f, 0.02f, 0.03f), point.Coverage(-throat));
        if (inside > 0) (paint.Smoothness, paint.Height) = (0.8f, 0.8f * SmoothStep(1, -1, throat) - 0.5f);

        // Gills behind, an eye above.
        for (int i = 0; i < 3; i++)
            paint.Blend(colors[0] * 0.35f, point.Coverage(Stroke(new(along, up), new(-118 + i * 9, -3), new(-124 + i * 9, 18), 1.1f)));
    }

    /// <summary>A watermelon slice: rind on top, flesh below.</summary>
    public static void Melon(in PatternPoint point, Vector3[] colors, ref SurfaceSample paint)
    {
        float up = point.Y - Bore + 32 + 4 * (point.Noise(46, 1) - 0.5f);
        float stripe = TriangleWave((point.X + 9 * (point.Noise(24, 2) - 0.5f) + 3 * (point.Noise(7, 3) - 0.5f)) / Tile * 14);
        paint.Color = Vector3.Lerp(colors[1], colors[0], SmoothStep(0.42f, 0.55f, stripe));
        paint.Blend(colors[0] * 0.6f, SmoothStep(0.86f, 0.95f, stripe));
        paint.Blend(new Vector3(0.93f, 0.96f, 0.82f), SmoothStep(0.4f, -0.4f, up));
        paint.Blend(colors[2], SmoothStep(-4, -9, up));
        if (up > -10) return;
        paint.Shade(0.9f + 0.2f * point.Noise(2.5f, 5));
        PatternPoint.Cell seed = point.Voronoi(17, 6, 0.5f, staggered: true);
        Vector2 at = seed.Offset.Rotated(0.25f + 0.06f * (seed.Random - 0.5f));
        float edge = Leaf(at, 8, 2.3f);
        paint.Blend(colors[3], point.Coverage(edge));
        paint.Height = 0.4f * SmoothStep(0.6f, -1.5f, edge);
        paint.Smoothness = edge < 0 ? 0.85f : 0.55f;
    }
}
