/*
 * Paints one point of a still image per call, from position, seeded noise and the palette alone,
 * with no time input. Each method mixes a ground colour, lays brighter features over it and,
 * except in Bands, sets Emission to say how much of the point glows. Palettes need two to four
 * colours depending on the method, and a shorter one throws.
 */
using System.Numerics;
using static Tolerance.Content.Finishes.Sdf2D;
using static Tolerance.Engine.Interpolation;

namespace Tolerance.Content.Finishes.Patterns;

/// <summary>Static versions of the animated finishes, for their icons.</summary>
internal static class AnimatedPreviews
{
    public static void Bands(in PatternPoint point, Vector3[] colors, ref SurfaceSample paint)
    {
        PatternPoint slanted = point.Offset(-0.3f * point.Y + 8 * point.Noise(50, 1), 0);
        // An upward feature size of a whole tile leaves one noise row, so the value changes only
        // along X and the slant alone tilts the bands: 10 mm up moves them 3 mm.
        paint.Color = Vector3.Lerp(colors[1], colors[0], SmoothStep(0.3f, 0.65f, slanted.Noise(30, point.Tile, 2)));
        paint.Blend(colors[2], 0.9f * SmoothStep(0.7f, 0.78f, slanted.Noise(9, point.Tile, 3)));
    }

    public static void Sun(in PatternPoint point, Vector3[] colors, ref SurfaceSample paint)
    {
        float flow = point.Noise(25, 1), cells = point.Warped(20, 12, 2).Noise(8, 4), heat = 0.5f * flow + 0.35f * cells + 0.3f * point.Noise(3, 5);
        // Zero where the cell noise crosses 0.5, which draws a web of dark lines; there the second
        // colour drops to 30% of its strength and the third vanishes.
        float net = SmoothStep(0.02f, 0.16f, MathF.Abs(cells - 0.5f));
        paint.Color = Vector3.Lerp(colors[0], colors[1], SmoothStep(0.35f, 0.72f, heat) * (0.3f + 0.7f * net));
        paint.Blend(colors[2], SmoothStep(0.62f, 0.8f, heat) * net);
        paint.Emission = 1;
    }

    public static void Galaxy(in PatternPoint point, Vector3[] colors, ref SurfaceSample paint)
    {
        float dust = point.Warped(30, 14, 1).Fbm(50, 2);
        paint.Color = Vector3.Lerp(colors[0], colors[1], SmoothStep(0.38f, 0.62f, dust));
        paint.Blend(colors[2], 0.8f * SmoothStep(0.55f, 0.75f, point.Fbm(44, 6)));
        for (int depth = 0; depth < 3; depth++)
        {
            PatternPoint.Cell star = point.Voronoi(13 - 3 * depth, 20 + depth);
            // About 60% of cells hold a star. Core and halo add up to 1.2 at its centre, hence the
            // clamp.
            if (star.Random < 0.6f)
                paint.Blend(colors[3], Math.Clamp(MathF.Exp(-star.Distance * star.Distance * (0.9f + depth)) + 0.2f * MathF.Exp(-star.Distance), 0, 1));
        }
        paint.Emission = 1;
    }

    public static void Hole(in PatternPoint point, Vector3[] colors, ref SurfaceSample paint)
    {
        Vector2 at = new(point.X - point.Tile / 2, point.Y - point.Tile / 2);
        float r = at.Length(), plane = MathF.Exp(-MathF.Abs(at.Y + 0.22f * at.X) * 0.55f) * SmoothStep(40, 15, r);
        // Beyond 1 mm this is a pure direction, turned further near the centre (0.2 radians at r =
        // 15, 0.5 at r = 3), so the noise forms spiral streaks. The lower bound of 1 avoids
        // dividing by zero.
        Vector2 swirled = at.Rotated(4 / (r + 5)) / MathF.Max(r, 1);
        float swirl = new PatternPoint(swirled.X * 20 + point.Tile, swirled.Y * 20 + point.Tile, point.Tile, point.Texel).Noise(9, 3);
        paint.Color = Vector3.Lerp(colors[0], colors[2], 0.6f * swirl * SmoothStep(48, 16, r) * SmoothStep(13, 15, r));
        paint.Blend(colors[1], Math.Clamp(MathF.Exp(-MathF.Abs(r - 14.5f) * 0.6f) * SmoothStep(12, 14, r) + plane * SmoothStep(9, 13, r), 0, 1));
        paint.Emission = 1;
    }

    public static void Contours(in PatternPoint point, Vector3[] colors, ref SurfaceSample paint)
    {
        // Measures the distance to the nearest whole level: hills of 6.97 and 7.03 both lie 0.03
        // from level 7 and get the full line.
        float hills = point.Noise(40, 1) * 11 + point.Noise(25, 2) * 1.6f, line = SmoothStep(0.1f, 0.04f, 0.5f - MathF.Abs(hills - MathF.Floor(hills) - 0.5f));
        paint.Color = Vector3.Lerp(colors[0], colors[1], line * (0.35f + 0.65f * TriangleWave(point.X / point.Tile + 0.37f * MathF.Floor(hills + 0.5f))));
        paint.Emission = line;
    }

    public static void Charge(in PatternPoint point, Vector3[] colors, ref SurfaceSample paint)
    {
        float cell = (point.X + 0.45f * MathF.Abs(point.Y - point.Tile / 2)) / 13, at = cell - MathF.Floor(cell);
        float rib = SmoothStep(0.14f, 0.22f, at) * SmoothStep(0.94f, 0.88f, at);
        // Ribs brighten with their cell number, from the ground colour in cell 0 to the full
        // second colour from cell 7 on.
        paint.Color = Vector3.Lerp(colors[0], colors[1], rib * SmoothStep(0, 7, MathF.Floor(cell)));
        paint.Emission = rib;
    }
}
