using System.Numerics;
using static Tolerance.Content.Finishes.Shapes;
using static Tolerance.Engine.Steps;

namespace Tolerance.Content.Finishes.Patterns;

/// <summary>Camouflage patterns.</summary>
internal static class Camouflages
{
    /// <summary>Broad blots, one colour over the other, with the soft edge of printed cloth.</summary>
    public static void Woodland(in Spot spot, Vector3[] colors, ref Paint paint)
    {
        paint.Color = colors[0];
        Blot(spot, ref paint, colors[2], 88, 0.52f, 11);
        Blot(spot, ref paint, colors[1], 76, 0.535f, 23);
        Spot stirred = spot.Stirred(26, 9, 31);
        float twigs = 0.62f * stirred.Noise(96, 46, 37) + 0.38f * stirred.Noise(30, 22, 38);
        paint.Cover(colors[3], Smooth(0.595f, 0.61f, twigs));
        Weave(spot, ref paint);
    }

    private static void Blot(in Spot spot, ref Paint paint, Vector3 color, float size, float above, int seed) =>
        paint.Cover(color, Smooth(above - 0.008f, above + 0.008f, spot.Stirred(30, 10, seed).Cloud(size, seed + 3)));

    public static void Digital(in Spot spot, Vector3[] colors, ref Paint paint)
    {
        Spot pixel = Pixel(spot, 4);
        float blot = 0.5f * pixel.Noise(44, 1) + 0.3f * pixel.Noise(16, 2) + 0.2f * pixel.Noise(4, 3);
        float other = 0.65f * pixel.Noise(44, 5) + 0.35f * pixel.Noise(9, 6);
        paint.Color = blot > 0.54f ? colors[3] : blot > 0.43f ? colors[0] : colors[1];
        if (other > 0.61f) paint.Color = colors[2];
        Weave(spot, ref paint);
    }

    /// <summary>Snaps a point to the centre of its grid cell.</summary>
    public static Spot Pixel(in Spot spot, float size) =>
        spot.Moved((MathF.Floor(spot.X / size) + 0.5f) * size - spot.X, (MathF.Floor(spot.Y / size) + 0.5f) * size - spot.Y);

    /// <summary>Torn flecks that lean to the left.</summary>
    public static void Torn(in Spot spot, Vector3[] colors, ref Paint paint)
    {
        Spot leaning = spot.Moved(spot.Y, 0);
        float tear = 0.13f * (spot.Noise(5, 7) - 0.5f) + 0.1f * (spot.Noise(2.4f, 8) - 0.5f);
        paint.Color = colors[0];
        paint.Cover(colors[2], Smooth(0.59f, 0.6f, leaning.Noise(21, 58, 1) + tear));
        paint.Cover(colors[1], Smooth(0.58f, 0.59f, leaning.Noise(18, 50, 2) + tear));
        paint.Cover(colors[1] * 0.42f, Smooth(0.665f, 0.675f, leaning.Noise(15, 42, 3) + tear));
        Weave(spot, ref paint);
    }

    /// <summary>Round dots, clustered by a noise mask per colour.</summary>
    public static void Flecks(in Spot spot, Vector3[] colors, ref Paint paint)
    {
        paint.Color = colors[0];
        ReadOnlySpan<int> order = [4, 2, 1, 3];
        for (int i = 0; i < order.Length; i++)
            for (int size = 0; size < 2; size++)
            {
                float spacing = 16 - 6 * size;
                Dots(spot, ref paint, colors[order[i]], spacing, spacing * 0.54f, home: 36, 0.5f + 0.03f * i, 40 * i + 9 * size);
            }
        Weave(spot, ref paint);
    }

    public static void Peas(in Spot spot, Vector3[] colors, ref Paint paint)
    {
        paint.Color = colors[0];
        for (int layer = 0; layer < 4; layer++)
            Dots(spot, ref paint, colors[layer % 2 == 0 ? 2 : 1], 8.5f, 3.6f, home: 70, 0.47f, 300 + 20 * layer);
        Weave(spot, ref paint);
    }

    private static void Dots(in Spot spot, ref Paint paint, Vector3 color, float spacing, float radius, float home, float above, int seed)
    {
        Spot.Thing dot = spot.Nearest(spacing, seed, 0.7f);
        float ink = spot.Inside(Disc(dot.From, radius * (0.55f + 0.45f * dot.Other(1))));
        if (ink <= 0 || spot.Moved(-dot.From.X, -dot.From.Y).Noise(home, seed / 40 + 900) + 0.5f * (dot.Chance - 0.5f) < above) return;
        paint.Cover(color, ink);
    }

    /// <summary>Dunes with pebbles that cast a black shadow.</summary>
    public static void Desert(in Spot spot, Vector3[] colors, ref Paint paint)
    {
        Spot dune = spot.Stirred(60, 16, 1);
        float wave = 0.7f * dune.Noise(120, 44, 3) + 0.3f * dune.Noise(46, 26, 4);
        paint.Color = colors[0];
        paint.Cover(colors[1], Smooth(0.5f, 0.51f, wave));
        paint.Cover(colors[2], Smooth(0.615f, 0.625f, wave));
        Spot.Thing pebble = spot.Nearest(27, 8, 0.9f);
        if (pebble.Chance < 0.75f)
        {
            float radius = 3.4f + 2.4f * pebble.Other(1);
            var squashed = pebble.From * new Vector2(0.8f, 1.15f);
            paint.Cover(colors[4], spot.Inside(Disc(squashed + new Vector2(-1.6f, 1.5f), radius)));
            paint.Cover(colors[3], spot.Inside(Disc(squashed, radius * 0.86f)));
        }
        Weave(spot, ref paint);
    }

    /// <summary>Long strokes of a dry brush along the gun.</summary>
    public static void Tiger(in Spot spot, Vector3[] colors, ref Paint paint)
    {
        Spot hand = spot.Stirred(70, 7, 1);
        float bristles = 0.22f * (spot.Noise(50, 1.3f, 2) - 0.5f);
        paint.Color = colors[0];
        paint.Cover(colors[1], Smooth(0.53f, 0.56f, hand.Noise(120, 11, 3) + bristles));
        paint.Cover(colors[2], Smooth(0.58f, 0.6f, 0.8f * hand.Noise(105, 12, 4) + 0.2f * hand.Noise(34, 8, 5) + bristles));
        Weave(spot, ref paint);
    }

    public static void Blotches(in Spot spot, Vector3[] colors, ref Paint paint)
    {
        paint.Color = colors[0];
        for (int i = 1; i <= 3; i++)
        {
            Spot.Thing blotch = spot.Stirred(14, 6, i * 9).Nearest(58, i * 17, 0.65f);
            float size = 9 + 13 * blotch.Chance;
            float edge = Disc(blotch.From * new Vector2(0.75f, 1.1f), size);
            paint.Cover(colors[i], Smooth(1.2f, -1.2f, edge) * 0.96f);
        }
        Canvas(spot, ref paint);
    }

    /// <summary>Brush streaks, broken up by pixelated patches.</summary>
    public static void Recon(in Spot spot, Vector3[] colors, ref Paint paint)
    {
        paint.Color = colors[0];
        float bristles = 0.25f * (spot.Noise(40, 1.1f, 2) - 0.5f);
        paint.Cover(colors[1], Smooth(0.5f, 0.54f, spot.Noise(90, 10, 3) + bristles));
        paint.Cover(colors[2], Smooth(0.58f, 0.61f, spot.Noise(70, 8, 4) + bristles));
        Spot pixel = Pixel(spot, 3.2f);
        float patch = 0.6f * pixel.Noise(34, 6) + 0.4f * pixel.Noise(3.2f, 7);
        if (patch > 0.66f) paint.Color = colors[3];
        else if (patch < 0.3f) paint.Color = colors[2];
        Weave(spot, ref paint);
    }

    /// <summary>A hexagonal scale pattern that fades in and out over soft clouds.</summary>
    public static void ScaledClouds(in Spot spot, Vector3[] colors, ref Paint paint)
    {
        paint.Color = Vector3.Lerp(colors[2], colors[1], Smooth(0.32f, 0.68f, spot.Cloud(80, 1)));
        paint.Cover(colors[0], 0.7f * Smooth(0.45f, 0.6f, spot.Cloud(60, 5)));
        Spot.Thing scale = spot.Nearest(13, 9, 0, shifted: true, 11);
        float net = Smooth(0.4f, 0.58f, spot.Noise(56, 8)), rim = Smooth(1.5f, 0.6f, scale.Edge);
        paint.Cover(colors[2] * 0.5f, net * rim);
        paint.Cover(colors[1] * 1.35f, 0.55f * net * (1 - rim) * Smooth(-6, 7, scale.From.Y));
        paint.Height = -0.35f * net * rim;
    }

    /// <summary>Fine brightness noise that suggests fabric.</summary>
    public static void Weave(in Spot spot, ref Paint paint) => paint.Shade(0.95f + 0.1f * spot.Noise(1.1f, 77));

    private static void Canvas(in Spot spot, ref Paint paint)
    {
        float threads = 0.5f * Wave(spot.X / (spot.Tile / 128)) + 0.5f * Wave(spot.Y / (spot.Tile / 128));
        paint.Shade(0.88f + 0.18f * threads);
        paint.Height = 0.12f * threads;
    }
}
