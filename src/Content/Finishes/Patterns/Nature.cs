using System.Numerics;
using static Tolerance.Content.Finishes.Shapes;
using static Tolerance.Engine.Steps;

namespace Tolerance.Content.Finishes.Patterns;

/// <summary>Organic patterns: plants, animals, fire, water and stone.</summary>
internal static class Nature
{
    public static void Water(in Spot spot, Vector3[] colors, ref Paint paint)
    {
        Spot moving = spot.Stirred(26, 7, 1);
        float light = 0.75f * MathF.Exp(-moving.Nearest(30, 3).Edge / 1.9f) + 0.4f * MathF.Exp(-moving.Stirred(14, 4, 5).Nearest(17, 7).Edge / 1.5f);
        paint.Color = Vector3.Lerp(colors[0], colors[1], Math.Clamp(0.25f + 0.5f * spot.Noise(60, 9) + 0.4f * light, 0, 1));
        paint.Cover(colors[2], Math.Clamp(light * 1.1f - 0.15f, 0, 1));
        paint.Height = 0.5f * light;
    }

    /// <summary>Drips of glowing paint.</summary>
    public static void Drips(in Spot spot, Vector3[] colors, ref Paint paint)
    {
        const int Columns = 14, Rows = 2;
        float wide = spot.Tile / Columns, high = spot.Tile / Rows, surface = float.MaxValue;
        int column = (int)(spot.X / wide), row = (int)(spot.Y / high);
        float down = high * (row + 1) - spot.Y;
        for (int i = column - 1; i <= column + 1; i++)
        {
            int wrapped = (i + Columns) % Columns + Columns * row;
            float length = 14 + 76 * Spot.Chance(wrapped, 1, 5), radius = 2.2f + 3.6f * Spot.Chance(wrapped, 2, 5);
            float aside = spot.X - (i + 0.3f + 0.4f * Spot.Chance(wrapped, 3, 5)) * wide;
            float width = radius * (0.55f + 0.45f * Smooth(0.5f, 1, down / length)) + 4 * MathF.Exp(-down / 7);
            surface = MathF.Min(surface, down < length ? MathF.Abs(aside) - width : new Vector2(aside, down - length).Length() - radius);
        }
        // The drips hang from a solid band at the top of each row.
        surface = MathF.Min(surface, down - 6 - 3 * spot.Noise(30, 7));
        surface = MathF.Min(surface, high - down + 1);
        float wet = spot.Inside(surface);
        paint.Color = colors[0] * (0.8f + 0.4f * spot.Noise(20, 1));
        paint.Cover(Vector3.Lerp(colors[1], colors[2], Smooth(-1, -3.4f, surface)), wet);
        paint.Glow = wet * Smooth(2, -3, surface);
        paint.Height = 0.9f * Smooth(0.4f, -3.5f, surface);
        paint.Smooth = float.Lerp(paint.Smooth * 0.6f, 0.92f, wet);
    }

    /// <summary>Rows of flames that trail back from the muzzle.</summary>
    public static void Flames(in Spot spot, Vector3[] colors, ref Paint paint)
    {
        const int Rows = 14, PerRow = 2;
        float high = spot.Tile / Rows, step = spot.Tile / PerRow, heat = 0;
        int row = (int)(spot.Y / high);
        for (int i = row - 2; i <= row + 2; i++)
        {
            int wrapped = (i + Rows) % Rows;
            float along = (spot.X / step + Spot.Chance(wrapped, 0, 3)) % PerRow;
            int which = (int)along;
            // t is 0 at the tip and 1 at the widest point; beyond that the flame is rounded off.
            float t = (along - which) * (1.45f + 0.35f * Spot.Chance(wrapped, which, 5));
            float bend = high * (0.9f * MathF.Sin(4.4f * t + 6.3f * Spot.Chance(wrapped, which, 7)) * MathF.Max(0, 1 - t));
            float width = t < 1 ? MathF.Pow(t, 1.5f) : MathF.Sqrt(MathF.Max(0, 1 - MathF.Pow((t - 1) / 0.28f, 2)));
            heat = MathF.Max(heat, 1.1f * width - MathF.Abs(spot.Y - (i + 0.5f) * high - bend) / (high * 0.8f));
        }
        float edge = spot.Texel / high;
        paint.Color = colors[0];
        paint.Cover(colors[1] * 0.5f, Smooth(0, edge, heat));
        paint.Cover(colors[1], Smooth(0.1f, 0.1f + edge, heat));
        paint.Cover(colors[2], Smooth(0.16f, 0.62f, heat));
        paint.Cover(new Vector3(1, 0.94f, 0.72f), Smooth(0.72f, 1, heat));
    }

    public static void Veins(in Spot spot, Vector3[] colors, ref Paint paint)
    {
        Spot flesh = spot.Stirred(34, 13, 1).Stirred(12, 3, 2);
        // Veins follow Voronoi borders at three scales; noise masks out parts of the finer ones.
        float distance = flesh.Nearest(58, 3).Edge - 1.5f * spot.Noise(40, 4);
        distance = MathF.Min(distance, flesh.Nearest(27, 5).Edge - 0.2f + 5 * Smooth(0.45f, 0.7f, spot.Noise(44, 6)));
        distance = MathF.Min(distance, flesh.Nearest(12, 7).Edge + 0.25f + 5 * Smooth(0.35f, 0.55f, spot.Noise(30, 8)));
        float vein = Smooth(0.9f, 0.1f, distance);
        paint.Color = colors[0] * (0.6f + 0.7f * flesh.Noise(16, 9));
        paint.Cover(colors[1], 0.7f * Smooth(4.5f, 0, distance));
        paint.Cover(colors[2], vein);
        paint.Glow = vein;
        paint.Height = 0.8f * Smooth(2.2f, -0.6f, distance);
    }

    public static void Scales(in Spot spot, Vector3[] colors, ref Paint paint)
    {
        Spot.Thing scale = spot.Nearest(10, 1, 0, shifted: true, 7.5f);
        float patch = spot.Moved(-scale.From.X, -scale.From.Y).Cloud(44, 5);
        paint.Color = Vector3.Lerp(colors[0], colors[1], Smooth(0.42f, 0.6f, patch + 0.16f * (scale.Chance - 0.5f)));
        Overlap(scale, colors[2], ref paint);
    }

    public static void Snake(in Spot spot, Vector3[] colors, ref Paint paint)
    {
        Spot.Thing scale = spot.Nearest(5.2f, 1, 0, shifted: true, 4);
        Spot middle = spot.Moved(-scale.From.X, -scale.From.Y).Stirred(20, 5, 4);
        Spot.Thing saddle = middle.Nearest(spot.Tile / 4, 6, 0.15f, shifted: true, spot.Tile / 5);
        float edge = Disc(saddle.From * new Vector2(0.72f, 1.25f), 16 + 3 * saddle.Chance);
        paint.Color = edge < -3 ? colors[1] : edge < 1.5f ? colors[2] : colors[0] * 1.15f;
        Overlap(scale, colors[1], ref paint);
    }

    private static void Overlap(in Spot.Thing scale, Vector3 dark, ref Paint paint)
    {
        float rim = Smooth(1.1f, 0.2f, scale.Edge), rise = Math.Clamp(0.5f - scale.From.X / 9, 0, 1);
        paint.Shade(0.75f + 0.5f * rise);
        paint.Cover(dark * 0.7f, rim);
        paint.Height = (0.35f + 0.8f * rise) * (1 - rim);
    }

    public static void Jungle(in Spot spot, Vector3[] colors, ref Paint paint)
    {
        paint.Color = colors[3];
        for (int layer = 0; layer < 5; layer++)
        {
            Vector3 green = colors[(layer + 1) % 3] * (0.55f + 0.13f * layer);
            DrawLeaf(spot, ref paint, spot.Nearest(62, 5 + 13 * layer, 0.9f), green, 68, 11, 0);
        }
    }

    /// <summary>Tree bark under scattered autumn leaves.</summary>
    public static void Forest(in Spot spot, Vector3[] colors, ref Paint paint)
    {
        float ridges = 0.6f * spot.Stirred(30, 5, 1).Noise(5, 60, 2) + 0.4f * spot.Noise(2.2f, 22, 3);
        paint.Color = Vector3.Lerp(colors[3], colors[0], Smooth(0.3f, 0.7f, ridges));
        paint.Height = 0.9f * ridges;
        for (int layer = 0; layer < 3; layer++)
        {
            Vector3 color = layer == 1 ? colors[1] * 1.35f : colors[2] * (layer == 0 ? 0.72f : 1);
            Spot.Thing leaf = spot.Nearest(60, 21 + 13 * layer, 0.8f);
            if (leaf.Other(3) < 0.72f) DrawLeaf(spot, ref paint, leaf, color, 46, 12.5f, 3.5f);
        }
    }

    private static void DrawLeaf(in Spot spot, ref Paint paint, in Spot.Thing leaf, Vector3 color, float length, float halfWidth, float lobes)
    {
        Vector2 at = leaf.From.Turned(leaf.Chance);
        at.Y += 0.006f * at.X * at.X - 2;      // bend the leaf
        float edge = Leaf(at, length, halfWidth, lobes);
        float inside = spot.Inside(edge);
        if (inside <= 0)
        {
            paint.Shade(1 - 0.35f * Smooth(3.5f, 0, edge));      // drop shadow
            return;
        }
        float rib = MathF.Min(MathF.Abs(at.Y), 0.6f + MathF.Abs(Wave((at.X - MathF.Abs(at.Y) * 0.9f) / 8) * 4));
        paint.Cover(color * (at.Y > 0 ? 1.08f : 0.9f), inside);
        paint.Cover(color * 1.5f, inside * Smooth(0.9f, 0.2f, rib) * 0.7f);
        paint.Height = float.Lerp(paint.Height, 0.9f + 0.2f * Smooth(0.2f, 1.5f, rib), inside);
    }

    public static void Bone(in Spot spot, Vector3[] colors, ref Paint paint)
    {
        Spot grown = spot.Stirred(50, 6, 1);
        float growth = 0.6f * grown.Noise(90, 9, 2) + 0.4f * grown.Noise(40, 2.6f, 3);
        paint.Color = Vector3.Lerp(colors[0], colors[1], 0.85f * Smooth(0.48f, 0.7f, growth));
        paint.Cover(colors[2], 0.8f * Smooth(0.035f, 0.005f, MathF.Abs(grown.Noise(110, 17, 4) - 0.5f)));
        Spot.Thing pore = spot.Nearest(4.2f, 5);
        float pit = pore.Chance < 0.45f + 0.5f * (spot.Noise(36, 6) - 0.3f)
            ? Smooth(0.4f, -0.4f, Disc(pore.From * new Vector2(0.6f, 1), 0.35f + 0.7f * pore.Other(1))) : 0;
        paint.Cover(colors[2] * 0.55f, 0.85f * pit);
        paint.Height = -0.5f * pit - 0.15f * growth;
    }

    /// <summary>Clouds of coloured powder. Where they overlap, the densest one shows, dithered by fine noise.</summary>
    public static void Powder(in Spot spot, Vector3[] colors, ref Paint paint)
    {
        Spot blown = spot.Stirred(22, 12, 5);
        float thickest = 0.43f + 0.1f * spot.Noise(1.5f, 1);
        paint.Color = colors[3];
        for (int i = 0; i < 3; i++)
        {
            float cloud = blown.Cloud(60, 61 + i * 9) + 0.14f * (spot.Noise(1.3f, 2 + i) - 0.5f);
            if (cloud < thickest) continue;
            (thickest, paint.Color) = (cloud, colors[i] * (0.75f + 0.6f * Smooth(0.4f, 0.65f, cloud)));
        }
        for (int i = 0; i < 3; i++)
        {
            Spot.Thing speck = spot.Nearest(8, 90 + i);
            if (speck.Chance < 0.2f) paint.Cover(colors[i] * 1.1f, spot.Inside(Disc(speck.From, 0.3f + 1.5f * speck.Other(2))));
        }
        paint.Height = 0.12f * spot.Noise(1.2f, 3);
    }

    public static void Onyx(in Spot spot, Vector3[] colors, ref Paint paint)
    {
        Spot flowing = spot.Stirred(64, 34, 1).Stirred(24, 7, 3);
        float band = flowing.Noise(76, 5) * 8 + 0.4f * flowing.Noise(9, 7), inBand = band - MathF.Floor(band);
        paint.Color = Vector3.Lerp(colors[0], colors[1], Smooth(0.1f, 0.6f, inBand) * Smooth(1, 0.72f, inBand));
        paint.Cover(colors[2], 0.9f * Smooth(0.07f, 0.02f, MathF.Abs(inBand - 0.72f)));
        paint.Cover(colors[1] * 1.5f, 0.5f * Smooth(0.04f, 0.01f, MathF.Abs(inBand - 0.3f)));
    }

    /// <summary>Dark crust with glowing cracks.</summary>
    public static void Lava(in Spot spot, Vector3[] colors, ref Paint paint)
    {
        Spot cracked = spot.Stirred(16, 4, 1);
        Spot.Thing plate = cracked.Nearest(34, 3);
        float crack = MathF.Min(plate.Edge, cracked.Nearest(15, 6).Edge + 1.1f + 3 * cracked.Noise(40, 8));
        float hot = Smooth(0.3f, 0.62f, spot.Noise(70, 9) + 0.15f), seam = Smooth(1.7f, 0.5f, crack) * hot;
        float crust = spot.Noise(4, 11);
        paint.Color = Vector3.Lerp(colors[0], colors[1], Math.Clamp(0.8f * crust * plate.Chance + 0.7f * Smooth(6, 1, crack) * hot, 0, 1));
        paint.Cover(colors[2], seam);
        paint.Cover(new Vector3(1, 0.86f, 0.5f), seam * Smooth(0.9f, 0.2f, crack));
        paint.Glow = seam + 0.12f * hot * Smooth(6, 1, crack);
        paint.Height = 1.1f * Smooth(0.3f, 3, crack) + 0.4f * crust;
    }
}
