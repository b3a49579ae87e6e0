using System.Numerics;
using static Tolerance.Content.Finishes.Sdf2D;
using static Tolerance.Engine.Interpolation;

namespace Tolerance.Content.Finishes.Patterns;

/// <summary>Organic patterns: plants, animals, fire, water and stone.</summary>
internal static class Nature
{
    public static void Water(in PatternPoint point, Vector3[] colors, ref SurfaceSample paint)
    {
        PatternPoint moving = point.Warped(26, 7, 1);
        float light = 0.75f * MathF.Exp(-moving.Voronoi(30, 3).Edge / 1.9f) + 0.4f * MathF.Exp(-moving.Warped(14, 4, 5).Voronoi(17, 7).Edge / 1.5f);
        paint.Color = Vector3.Lerp(colors[0], colors[1], Math.Clamp(0.25f + 0.5f * point.Noise(60, 9) + 0.4f * light, 0, 1));
        paint.Blend(colors[2], Math.Clamp(light * 1.1f - 0.15f, 0, 1));
        paint.Height = 0.5f * light;
    }

    /// <summary>Drips of glowing paint.</summary>
    public static void Drips(in PatternPoint point, Vector3[] colors, ref SurfaceSample paint)
    {
        const int Columns = 14, Rows = 2;
        float wide = point.Tile / Columns, high = point.Tile / Rows, surface = float.MaxValue;
        int column = (int)(point.X / wide), row = (int)(point.Y / high);
        float down = high * (row + 1) - point.Y;
        for (int i = column - 1; i <= column + 1; i++)
        {
            int wrapped = (i + Columns) % Columns + Columns * row;
            float length = 14 + 76 * PatternPoint.Random(wrapped, 1, 5), radius = 2.2f + 3.6f * PatternPoint.Random(wrapped, 2, 5);
            float offset = point.X - (i + 0.3f + 0.4f * PatternPoint.Random(wrapped, 3, 5)) * wide;
            float width = radius * (0.55f + 0.45f * SmoothStep(0.5f, 1, down / length)) + 4 * MathF.Exp(-down / 7);
            surface = MathF.Min(surface, down < length ? MathF.Abs(offset) - width : new Vector2(offset, down - length).Length() - radius);
        }
        // The drips hang from a solid band at the top of each row.
        surface = MathF.Min(surface, down - 6 - 3 * point.Noise(30, 7));
        surface = MathF.Min(surface, high - down + 1);
        float wet = point.Coverage(surface);
        paint.Color = colors[0] * (0.8f + 0.4f * point.Noise(20, 1));
        paint.Blend(Vector3.Lerp(colors[1], colors[2], SmoothStep(-1, -3.4f, surface)), wet);
        paint.Emission = wet * SmoothStep(2, -3, surface);
        paint.Height = 0.9f * SmoothStep(0.4f, -3.5f, surface);
        paint.Smoothness = float.Lerp(paint.Smoothness * 0.6f, 0.92f, wet);
    }

    /// <summary>Rows of flames that trail back from the muzzle.</summary>
    public static void Flames(in PatternPoint point, Vector3[] colors, ref SurfaceSample paint)
    {
        const int Rows = 14, PerRow = 2;
        float high = point.Tile / Rows, step = point.Tile / PerRow, heat = 0;
        int row = (int)(point.Y / high);
        for (int i = row - 2; i <= row + 2; i++)
        {
            int wrapped = (i + Rows) % Rows;
            float along = (point.X / step + PatternPoint.Random(wrapped, 0, 3)) % PerRow;
            int which = (int)along;
            // t is 0 at the tip and 1 at the widest point; beyond that the flame is rounded off.
            float t = (along - which) * (1.45f + 0.35f * PatternPoint.Random(wrapped, which, 5));
            float bend = high * (0.9f * MathF.Sin(4.4f * t + 6.3f * PatternPoint.Random(wrapped, which, 7)) * MathF.Max(0, 1 - t));
            float width = t < 1 ? MathF.Pow(t, 1.5f) : MathF.Sqrt(MathF.Max(0, 1 - MathF.Pow((t - 1) / 0.28f, 2)));
            heat = MathF.Max(heat, 1.1f * width - MathF.Abs(point.Y - (i + 0.5f) * high - bend) / (high * 0.8f));
        }
        float edge = point.Texel / high;
        paint.Color = colors[0];
        paint.Blend(colors[1] * 0.5f, SmoothStep(0, edge, heat));
        paint.Blend(colors[1], SmoothStep(0.1f, 0.1f + edge, heat));
        paint.Blend(colors[2], SmoothStep(0.16f, 0.62f, heat));
        paint.Blend(new Vector3(1, 0.94f, 0.72f), SmoothStep(0.72f, 1, heat));
    }

    public static void Veins(in PatternPoint point, Vector3[] colors, ref SurfaceSample paint)
    {
        PatternPoint flesh = point.Warped(34, 13, 1).Warped(12, 3, 2);
        // Veins follow Voronoi borders at three scales; noise masks out parts of the finer ones.
        float distance = flesh.Voronoi(58, 3).Edge - 1.5f * point.Noise(40, 4);
        distance = MathF.Min(distance, flesh.Voronoi(27, 5).Edge - 0.2f + 5 * SmoothStep(0.45f, 0.7f, point.Noise(44, 6)));
        distance = MathF.Min(distance, flesh.Voronoi(12, 7).Edge + 0.25f + 5 * SmoothStep(0.35f, 0.55f, point.Noise(30, 8)));
        float vein = SmoothStep(0.9f, 0.1f, distance);
        paint.Color = colors[0] * (0.6f + 0.7f * flesh.Noise(16, 9));
        paint.Blend(colors[1], 0.7f * SmoothStep(4.5f, 0, distance));
        paint.Blend(colors[2], vein);
        paint.Emission = vein;
        paint.Height = 0.8f * SmoothStep(2.2f, -0.6f, distance);
    }

    public static void Scales(in PatternPoint point, Vector3[] colors, ref SurfaceSample paint)
    {
        PatternPoint.Cell scale = point.Voronoi(10, 1, 0, staggered: true, 7.5f);
        float patch = point.Offset(-scale.Offset.X, -scale.Offset.Y).Fbm(44, 5);
        paint.Color = Vector3.Lerp(colors[0], colors[1], SmoothStep(0.42f, 0.6f, patch + 0.16f * (scale.Random - 0.5f)));
        Overlap(scale, colors[2], ref paint);
    }

    public static void Snake(in PatternPoint point, Vector3[] colors, ref SurfaceSample paint)
    {
        PatternPoint.Cell scale = point.Voronoi(5.2f, 1, 0, staggered: true, 4);
        PatternPoint middle = point.Offset(-scale.Offset.X, -scale.Offset.Y).Warped(20, 5, 4);
        PatternPoint.Cell saddle = middle.Voronoi(point.Tile / 4, 6, 0.15f, staggered: true, point.Tile / 5);
        float edge = Disc(saddle.Offset * new Vector2(0.72f, 1.25f), 16 + 3 * saddle.Random);
        paint.Color = edge < -3 ? colors[1] : edge < 1.5f ? colors[2] : colors[0] * 1.15f;
        Overlap(scale, colors[1], ref paint);
    }

    private static void Overlap(in PatternPoint.Cell scale, Vector3 dark, ref SurfaceSample paint)
    {
        float rim = SmoothStep(1.1f, 0.2f, scale.Edge), rise = Math.Clamp(0.5f - scale.Offset.X / 9, 0, 1);
        paint.Shade(0.75f + 0.5f * rise);
        paint.Blend(dark * 0.7f, rim);
        paint.Height = (0.35f + 0.8f * rise) * (1 - rim);
    }

    public static void Jungle(in PatternPoint point, Vector3[] colors, ref SurfaceSample paint)
    {
        paint.Color = colors[3];
        for (int layer = 0; layer < 5; layer++)
        {
            Vector3 green = colors[(layer + 1) % 3] * (0.55f + 0.13f * layer);
            DrawLeaf(point, ref paint, point.Voronoi(62, 5 + 13 * layer, 0.9f), green, 68, 11, 0);
        }
    }

    /// <summary>Tree bark under scattered autumn leaves.</summary>
    public static void Forest(in PatternPoint point, Vector3[] colors, ref SurfaceSample paint)
    {
        float ridges = 0.6f * point.Warped(30, 5, 1).Noise(5, 60, 2) + 0.4f * point.Noise(2.2f, 22, 3);
        paint.Color = Vector3.Lerp(colors[3], colors[0], SmoothStep(0.3f, 0.7f, ridges));
        paint.Height = 0.9f * ridges;
        for (int layer = 0; layer < 3; layer++)
        {
            Vector3 color = layer == 1 ? colors[1] * 1.35f : colors[2] * (layer == 0 ? 0.72f : 1);
            PatternPoint.Cell leaf = point.Voronoi(60, 21 + 13 * layer, 0.8f);
            if (leaf.RandomAt(3) < 0.72f) DrawLeaf(point, ref paint, leaf, color, 46, 12.5f, 3.5f);
        }
    }

    private static void DrawLeaf(in PatternPoint point, ref SurfaceSample paint, in PatternPoint.Cell leaf, Vector3 color, float length, float halfWidth,
        float lobes)
    {
        Vector2 at = leaf.Offset.Rotated(leaf.Random);
        at.Y += 0.006f * at.X * at.X - 2; // bend the leaf
        float edge = Leaf(at, length, halfWidth, lobes);
        float inside = point.Coverage(edge);
        if (inside <= 0)
        {
            paint.Shade(1 - 0.35f * SmoothStep(3.5f, 0, edge)); // drop shadow
            return;
        }
        float rib = MathF.Min(MathF.Abs(at.Y), 0.6f + MathF.Abs(TriangleWave((at.X - MathF.Abs(at.Y) * 0.9f) / 8) * 4));
        paint.Blend(color * (at.Y > 0 ? 1.08f : 0.9f), inside);
        paint.Blend(color * 1.5f, inside * SmoothStep(0.9f, 0.2f, rib) * 0.7f);
        paint.Height = float.Lerp(paint.Height, 0.9f + 0.2f * SmoothStep(0.2f, 1.5f, rib), inside);
    }

    public static void Bone(in PatternPoint point, Vector3[] colors, ref SurfaceSample paint)
    {
        PatternPoint grown = point.Warped(50, 6, 1);
        float growth = 0.6f * grown.Noise(90, 9, 2) + 0.4f * grown.Noise(40, 2.6f, 3);
        paint.Color = Vector3.Lerp(colors[0], colors[1], 0.85f * SmoothStep(0.48f, 0.7f, growth));
        paint.Blend(colors[2], 0.8f * SmoothStep(0.035f, 0.005f, MathF.Abs(grown.Noise(110, 17, 4) - 0.5f)));
        PatternPoint.Cell pore = point.Voronoi(4.2f, 5);
        float pit = pore.Random < 0.45f + 0.5f * (point.Noise(36, 6) - 0.3f)
            ? SmoothStep(0.4f, -0.4f, Disc(pore.Offset * new Vector2(0.6f, 1), 0.35f + 0.7f * pore.RandomAt(1))) : 0;
        paint.Blend(colors[2] * 0.55f, 0.85f * pit);
        paint.Height = -0.5f * pit - 0.15f * growth;
    }

    /// <summary>Clouds of coloured powder. Where they overlap, the densest one shows, dithered by fine noise.</summary>
    public static void Powder(in PatternPoint point, Vector3[] colors, ref SurfaceSample paint)
    {
        PatternPoint blown = point.Warped(22, 12, 5);
        float thickest = 0.43f + 0.1f * point.Noise(1.5f, 1);
        paint.Color = colors[3];
        for (int i = 0; i < 3; i++)
        {
            float cloud = blown.Fbm(60, 61 + i * 9) + 0.14f * (point.Noise(1.3f, 2 + i) - 0.5f);
            if (cloud < thickest) continue;
            (thickest, paint.Color) = (cloud, colors[i] * (0.75f + 0.6f * SmoothStep(0.4f, 0.65f, cloud)));
        }
        for (int i = 0; i < 3; i++)
        {
            PatternPoint.Cell speck = point.Voronoi(8, 90 + i);
            if (speck.Random < 0.2f) paint.Blend(colors[i] * 1.1f, point.Coverage(Disc(speck.Offset, 0.3f + 1.5f * speck.RandomAt(2))));
        }
        paint.Height = 0.12f * point.Noise(1.2f, 3);
    }

    public static void Onyx(in PatternPoint point, Vector3[] colors, ref SurfaceSample paint)
    {
        PatternPoint flowing = point.Warped(64, 34, 1).Warped(24, 7, 3);
        float band = flowing.Noise(76, 5) * 8 + 0.4f * flowing.Noise(9, 7), inBand = band - MathF.Floor(band);
        paint.Color = Vector3.Lerp(colors[0], colors[1], SmoothStep(0.1f, 0.6f, inBand) * SmoothStep(1, 0.72f, inBand));
        paint.Blend(colors[2], 0.9f * SmoothStep(0.07f, 0.02f, MathF.Abs(inBand - 0.72f)));
        paint.Blend(colors[1] * 1.5f, 0.5f * SmoothStep(0.04f, 0.01f, MathF.Abs(inBand - 0.3f)));
    }

    /// <summary>Dark crust with glowing cracks.</summary>
    public static void Lava(in PatternPoint point, Vector3[] colors, ref SurfaceSample paint)
    {
        PatternPoint cracked = point.Warped(16, 4, 1);
        PatternPoint.Cell plate = cracked.Voronoi(34, 3);
        float crack = MathF.Min(plate.Edge, cracked.Voronoi(15, 6).Edge + 1.1f + 3 * cracked.Noise(40, 8));
        float hot = SmoothStep(0.3f, 0.62f, point.Noise(70, 9) + 0.15f), seam = SmoothStep(1.7f, 0.5f, crack) * hot;
        float crust = point.Noise(4, 11);
        paint.Color = Vector3.Lerp(colors[0], colors[1], Math.Clamp(0.8f * crust * plate.Random + 0.7f * SmoothStep(6, 1, crack) * hot, 0, 1));
        paint.Blend(colors[2], seam);
        paint.Blend(new Vector3(1, 0.86f, 0.5f), seam * SmoothStep(0.9f, 0.2f, crack));
        paint.Emission = seam + 0.12f * hot * SmoothStep(6, 1, crack);
        paint.Height = 1.1f * SmoothStep(0.3f, 3, crack) + 0.4f * crust;
    }
}
