using System.Numerics;
using static Tolerance.Content.Finishes.Shapes;
using static Tolerance.Engine.Steps;

namespace Tolerance.Content.Finishes.Patterns;

/// <summary>Patterns aligned to the bore. Their tile is taller than any gun, with the bore at a fixed height in it.</summary>
internal static class Placed
{
    public const float Tile = 320, Bore = 210;

    /// <summary>A shark's hide, with a mouth full of teeth below the bore.</summary>
    public static void Jaws(in Spot spot, Vector3[] colors, ref Paint paint)
    {
        float up = spot.Y - Bore, along = spot.X - Tile / 2;
        float hide = spot.Noise(1.6f, 2);
        paint.Color = Vector3.Lerp(colors[1] * 0.93f, colors[0], Smooth(-52, -34, up + 8 * spot.Noise(50, 1)));
        paint.Shade(0.93f + 0.12f * hide);
        paint.Height = 0.14f * hide;

        // The mouth: an opening between two curves that meet at its corners.
        float t = along / 150, open = MathF.Max(0, 1 - t * t);
        float upper = -12 - 8 * t * t, lower = upper - 30 * MathF.Sqrt(open);
        if (MathF.Abs(t) >= 1) return;
        float inside = MathF.Min(upper - up, up - lower);
        paint.Cover(colors[2], spot.Inside(-inside - 4));
        float tooth = Wave(along / 320 * 16), reach = MathF.Min(15, (upper - lower) * 0.52f) * (1 - tooth * 0.98f);
        float throat = 0.5f * MathF.Min(upper - reach - up, up - lower - MathF.Min(13, (upper - lower) * 0.45f) * tooth);
        paint.Cover(colors[1], spot.Inside(-inside));
        paint.Cover(new Vector3(0.08f, 0.02f, 0.03f), spot.Inside(-throat));
        if (inside > 0) (paint.Smooth, paint.Height) = (0.8f, 0.8f * Smooth(1, -1, throat) - 0.5f);

        // Gills behind, an eye above.
        for (int i = 0; i < 3; i++)
            paint.Cover(colors[0] * 0.35f, spot.Inside(Stroke(new(along, up), new(-118 + i * 9, -3), new(-124 + i * 9, 18), 1.1f)));
    }

    /// <summary>A watermelon slice: rind on top, flesh below.</summary>
    public static void Melon(in Spot spot, Vector3[] colors, ref Paint paint)
    {
        float up = spot.Y - Bore + 32 + 4 * (spot.Noise(46, 1) - 0.5f);
        if (up > 150) up = -1000;
        float stripe = Wave((spot.X + 9 * (spot.Noise(24, 2) - 0.5f) + 3 * (spot.Noise(7, 3) - 0.5f)) / Tile * 14);
        paint.Color = Vector3.Lerp(colors[1], colors[0], Smooth(0.42f, 0.55f, stripe));
        paint.Cover(colors[0] * 0.6f, Smooth(0.86f, 0.95f, stripe));
        paint.Cover(new Vector3(0.93f, 0.96f, 0.82f), Smooth(0.4f, -0.4f, up));
        paint.Cover(colors[2], Smooth(-4, -9, up));
        if (up > -10) return;
        paint.Shade(0.9f + 0.2f * spot.Noise(2.5f, 5));
        Spot.Thing seed = spot.Nearest(17, 6, 0.5f, shifted: true);
        Vector2 at = seed.From.Turned(0.25f + 0.06f * (seed.Chance - 0.5f));
        float edge = Leaf(at, 8, 2.3f);
        paint.Cover(colors[3], spot.Inside(edge));
        paint.Height = 0.4f * Smooth(0.6f, -1.5f, edge);
        paint.Smooth = edge < 0 ? 0.85f : 0.55f;
    }
}
