using System.Numerics;
using static Tolerance.Content.Finishes.Shapes;
using static Tolerance.Engine.Steps;

namespace Tolerance.Content.Finishes.Patterns;

/// <summary>Static versions of the animated finishes, for their icons.</summary>
internal static class Stills
{
    public static void Bands(in Spot spot, Vector3[] colors, ref Paint paint)
    {
        Spot slanted = spot.Moved(-0.3f * spot.Y + 8 * spot.Noise(50, 1), 0);
        paint.Color = Vector3.Lerp(colors[1], colors[0], Smooth(0.3f, 0.65f, slanted.Noise(30, spot.Tile, 2)));
        paint.Cover(colors[2], 0.9f * Smooth(0.7f, 0.78f, slanted.Noise(9, spot.Tile, 3)));
    }

    public static void Sun(in Spot spot, Vector3[] colors, ref Paint paint)
    {
        float flow = spot.Noise(25, 1), cells = spot.Stirred(20, 12, 2).Noise(8, 4), heat = 0.5f * flow + 0.35f * cells + 0.3f * spot.Noise(3, 5);
        float net = Smooth(0.02f, 0.16f, MathF.Abs(cells - 0.5f));
        paint.Color = Vector3.Lerp(colors[0], colors[1], Smooth(0.35f, 0.72f, heat) * (0.3f + 0.7f * net));
        paint.Cover(colors[2], Smooth(0.62f, 0.8f, heat) * net);
        paint.Glow = 1;
    }

    public static void Galaxy(in Spot spot, Vector3[] colors, ref Paint paint)
    {
        float dust = spot.Stirred(30, 14, 1).Cloud(50, 2);
        paint.Color = Vector3.Lerp(colors[0], colors[1], Smooth(0.38f, 0.62f, dust));
        paint.Cover(colors[2], 0.8f * Smooth(0.55f, 0.75f, spot.Cloud(44, 6)));
        for (int depth = 0; depth < 3; depth++)
        {
            Spot.Thing star = spot.Nearest(13 - 3 * depth, 20 + depth);
            if (star.Chance < 0.6f)
                paint.Cover(colors[3], Math.Clamp(MathF.Exp(-star.Distance * star.Distance * (0.9f + depth)) + 0.2f * MathF.Exp(-star.Distance), 0, 1));
        }
        paint.Glow = 1;
    }

    public static void Hole(in Spot spot, Vector3[] colors, ref Paint paint)
    {
        Vector2 at = new(spot.X - spot.Tile / 2, spot.Y - spot.Tile / 2);
        float r = at.Length(), plane = MathF.Exp(-MathF.Abs(at.Y + 0.22f * at.X) * 0.55f) * Smooth(40, 15, r);
        Vector2 swirled = at.Turned(4 / (r + 5)) / MathF.Max(r, 1);
        float swirl = new Spot(swirled.X * 20 + spot.Tile, swirled.Y * 20 + spot.Tile, spot.Tile, spot.Texel).Noise(9, 3);
        paint.Color = Vector3.Lerp(colors[0], colors[2], 0.6f * swirl * Smooth(48, 16, r) * Smooth(13, 15, r));
        paint.Cover(colors[1], Math.Clamp(MathF.Exp(-MathF.Abs(r - 14.5f) * 0.6f) * Smooth(12, 14, r) + plane * Smooth(9, 13, r), 0, 1));
        paint.Glow = 1;
    }

    public static void Contours(in Spot spot, Vector3[] colors, ref Paint paint)
    {
        float hills = spot.Noise(40, 1) * 11 + spot.Noise(25, 2) * 1.6f, line = Smooth(0.1f, 0.04f, 0.5f - MathF.Abs(hills - MathF.Floor(hills) - 0.5f));
        paint.Color = Vector3.Lerp(colors[0], colors[1], line * (0.35f + 0.65f * Wave(spot.X / spot.Tile + 0.37f * MathF.Floor(hills + 0.5f))));
        paint.Glow = line;
    }

    public static void Charge(in Spot spot, Vector3[] colors, ref Paint paint)
    {
        float cell = (spot.X + 0.45f * MathF.Abs(spot.Y - spot.Tile / 2)) / 13, at = cell - MathF.Floor(cell);
        float rib = Smooth(0.14f, 0.22f, at) * Smooth(0.94f, 0.88f, at);
        paint.Color = Vector3.Lerp(colors[0], colors[1], rib * Smooth(0, 7, MathF.Floor(cell)));
        paint.Glow = rib;
    }
}
