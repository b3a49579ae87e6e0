/*
 * Paints camouflage in layers: a pattern sets a ground colour, then covers it with further palette
 * colours wherever noise or Voronoi shapes pass a threshold, so later layers hide earlier ones.
 * Most finish with Weave, which must come last because it scales the colour already there and a
 * later blend would cover its grain. Metallic and smoothness keep the finish's defaults. Only
 * Blotches, through Canvas, and ScaledClouds write Height; the rest stay flat and so end up
 * without a normal map.
 */
using System.Numerics;
using static Tolerance.Content.Finishes.Sdf2D;
using static Tolerance.Engine.Interpolation;

namespace Tolerance.Content.Finishes.Patterns;

/// <summary>Camouflage patterns.</summary>
internal static class Camouflages
{
    /// <summary>Broad blots, one colour over the other, with the soft edge of printed cloth.</summary>
    public static void Woodland(in PatternPoint point, Vector3[] colors, ref SurfaceSample paint)
    {
        paint.Color = colors[0];
        // Noise sizes are rounded to fit the tile: on 280 mm, a size of 88 gives 3 cells of about
        // 93 mm.
        Blot(point, ref paint, colors[2], 88, 0.52f, 11);
        Blot(point, ref paint, colors[1], 76, 0.535f, 23);
        PatternPoint stirred = point.Warped(26, 9, 31);
        float twigs = 0.62f * stirred.Noise(96, 46, 37) + 0.38f * stirred.Noise(30, 22, 38);
        paint.Blend(colors[3], SmoothStep(0.595f, 0.61f, twigs));
        Weave(point, ref paint);
    }

    /// <summary>
    /// Warping bends the outline, and the ramp of 0.016 around the threshold gives the soft edge.
    /// Raising the threshold shrinks the blots.
    /// </summary>
    private static void Blot(in PatternPoint point, ref SurfaceSample paint, Vector3 color, float size, float threshold, int seed) =>
        paint.Blend(color, SmoothStep(threshold - 0.008f, threshold + 0.008f, point.Warped(30, 10, seed).Fbm(size, seed + 3)));

    public static void Digital(in PatternPoint point, Vector3[] colors, ref SurfaceSample paint)
    {
        // Each point in a 4 mm square samples the same centre, so colours change only at square
        // edges: X = 9.3 becomes 10. Weave below takes the unsnapped point to keep its grain fine.
        PatternPoint pixel = Pixel(point, 4);
        float blot = 0.5f * pixel.Noise(44, 1) + 0.3f * pixel.Noise(16, 2) + 0.2f * pixel.Noise(4, 3);
        float other = 0.65f * pixel.Noise(44, 5) + 0.35f * pixel.Noise(9, 6);
        paint.Color = blot > 0.54f ? colors[3] : blot > 0.43f ? colors[0] : colors[1];
        if (other > 0.61f) paint.Color = colors[2];
        Weave(point, ref paint);
    }

    /// <summary>Snaps a point to the centre of its grid cell.</summary>
    public static PatternPoint Pixel(in PatternPoint point, float size) =>
        point.Offset((MathF.Floor(point.X / size) + 0.5f) * size - point.X, (MathF.Floor(point.Y / size) + 0.5f) * size - point.Y);

    /// <summary>Torn flecks that lean to the left.</summary>
    public static void Torn(in PatternPoint point, Vector3[] colors, ref SurfaceSample paint)
    {
        // Shifting X by the full height leans shapes by 45 degrees. At the top edge the shift is
        // exactly one tile, so the wrapped noise still meets the lower edge; a fractional slope
        // would break that.
        PatternPoint leaning = point.Offset(point.Y, 0);
        // Moves the noise by up to 0.115 either way, far more than the 0.01 ramps below, which
        // frays the edges.
        float tear = 0.13f * (point.Noise(5, 7) - 0.5f) + 0.1f * (point.Noise(2.4f, 8) - 0.5f);
        paint.Color = colors[0];
        paint.Blend(colors[2], SmoothStep(0.59f, 0.6f, leaning.Noise(21, 58, 1) + tear));
        paint.Blend(colors[1], SmoothStep(0.58f, 0.59f, leaning.Noise(18, 50, 2) + tear));
        paint.Blend(colors[1] * 0.42f, SmoothStep(0.665f, 0.675f, leaning.Noise(15, 42, 3) + tear));
        Weave(point, ref paint);
    }

    /// <summary>Round dots, clustered by a noise mask per colour.</summary>
    public static void Flecks(in PatternPoint point, Vector3[] colors, ref SurfaceSample paint)
    {
        paint.Color = colors[0];
        ReadOnlySpan<int> order = [4, 2, 1, 3];
        for (int i = 0; i < order.Length; i++)
            for (int size = 0; size < 2; size++)
            {
                float spacing = 16 - 6 * size;
                // The threshold climbs from 0.5 to 0.59, so later colours are sparser. Seeds stay
                // within one block of 40 per colour, which gives its large and small dots the same
                // cluster mask in Dots.
                Dots(point, ref paint, colors[order[i]], spacing, spacing * 0.54f, clusterSize: 36, 0.5f + 0.03f * i, 40 * i + 9 * size);
            }
        Weave(point, ref paint);
    }

    public static void Peas(in PatternPoint point, Vector3[] colors, ref SurfaceSample paint)
    {
        paint.Color = colors[0];
        // Seeds 300, 320, 340 and 360 divide by 40 to 7, 8, 8 and 9, so the two middle layers, one
        // of each colour, cluster in the same places.
        for (int layer = 0; layer < 4; layer++)
            Dots(point, ref paint, colors[layer % 2 == 0 ? 2 : 1], 8.5f, 3.6f, clusterSize: 70, 0.47f, 300 + 20 * layer);
        Weave(point, ref paint);
    }

    /// <summary>
    /// Draws at most one dot per Voronoi cell, with a radius from 55% to 100% of the given one.
    /// </summary>
    private static void Dots(in PatternPoint point, ref SurfaceSample paint, Vector3 color, float spacing, float radius, float clusterSize, float threshold,
        int seed)
    {
        PatternPoint.Cell dot = point.Voronoi(spacing, seed, 0.7f);
        float ink = point.Coverage(Disc(dot.Offset, radius * (0.55f + 0.45f * dot.RandomAt(1))));
        // Samples the mask at the dot's centre rather than at this point, so a dot is kept or
        // dropped whole. The dot's random value shifts the result by up to 0.25, which loosens the
        // cluster borders.
        if (ink <= 0 || point.Offset(-dot.Offset.X, -dot.Offset.Y).Noise(clusterSize, seed / 40 + 900) + 0.5f * (dot.Random - 0.5f) < threshold) return;
        paint.Blend(color, ink);
    }

    /// <summary>Dunes with pebbles that cast a black shadow.</summary>
    public static void Desert(in PatternPoint point, Vector3[] colors, ref SurfaceSample paint)
    {
        PatternPoint dune = point.Warped(60, 16, 1);
        float wave = 0.7f * dune.Noise(120, 44, 3) + 0.3f * dune.Noise(46, 26, 4);
        paint.Color = colors[0];
        paint.Blend(colors[1], SmoothStep(0.5f, 0.51f, wave));
        // Uses the same wave as the layer before with a higher threshold, so this colour always
        // lies inside that one.
        paint.Blend(colors[2], SmoothStep(0.615f, 0.625f, wave));
        PatternPoint.Cell pebble = point.Voronoi(27, 8, 0.9f);
        if (pebble.Random < 0.75f)
        {
            float radius = 3.4f + 2.4f * pebble.RandomAt(1);
            var squashed = pebble.Offset * new Vector2(0.8f, 1.15f);
            // The shadow goes down first so that the pebble covers part of it. Undoing the squash,
            // it sits 2 mm further along X and about 1.3 mm lower.
            paint.Blend(colors[4], point.Coverage(Disc(squashed + new Vector2(-1.6f, 1.5f), radius)));
            paint.Blend(colors[3], point.Coverage(Disc(squashed, radius * 0.86f)));
        }
        Weave(point, ref paint);
    }

    /// <summary>Long strokes of a dry brush along the gun.</summary>
    public static void Tiger(in PatternPoint point, Vector3[] colors, ref SurfaceSample paint)
    {
        PatternPoint hand = point.Warped(70, 7, 1);
        // Noise 50 mm long but only 1.3 mm high makes thin streaks; added to the strokes, it
        // splits their edges into bristle marks.
        float bristles = 0.22f * (point.Noise(50, 1.3f, 2) - 0.5f);
        paint.Color = colors[0];
        paint.Blend(colors[1], SmoothStep(0.53f, 0.56f, hand.Noise(120, 11, 3) + bristles));
        paint.Blend(colors[2], SmoothStep(0.58f, 0.6f, 0.8f * hand.Noise(105, 12, 4) + 0.2f * hand.Noise(34, 8, 5) + bristles));
        Weave(point, ref paint);
    }

    public static void Blotches(in PatternPoint point, Vector3[] colors, ref SurfaceSample paint)
    {
        paint.Color = colors[0];
        for (int i = 1; i <= 3; i++)
        {
            PatternPoint.Cell blotch = point.Warped(14, 6, i * 9).Voronoi(58, i * 17, 0.65f);
            float size = 9 + 13 * blotch.Random;
            float edge = Disc(blotch.Offset * new Vector2(0.75f, 1.1f), size);
            // Negative distances are inside, so the reversed limits fill the blotch. The factor
            // 0.96 lets a little of the colour beneath show through.
            paint.Blend(colors[i], SmoothStep(1.2f, -1.2f, edge) * 0.96f);
        }
        Canvas(point, ref paint);
    }

    /// <summary>Brush streaks, broken up by pixelated patches.</summary>
    public static void Recon(in PatternPoint point, Vector3[] colors, ref SurfaceSample paint)
    {
        paint.Color = colors[0];
        float bristles = 0.25f * (point.Noise(40, 1.1f, 2) - 0.5f);
        paint.Blend(colors[1], SmoothStep(0.5f, 0.54f, point.Noise(90, 10, 3) + bristles));
        paint.Blend(colors[2], SmoothStep(0.58f, 0.61f, point.Noise(70, 8, 4) + bristles));
        PatternPoint pixel = Pixel(point, 3.2f);
        float patch = 0.6f * pixel.Noise(34, 6) + 0.4f * pixel.Noise(3.2f, 7);
        // Extreme patch values replace the colour outright with hard square edges; those from 0.3
        // to 0.66 leave the brush streaks visible.
        if (patch > 0.66f) paint.Color = colors[3];
        else if (patch < 0.3f) paint.Color = colors[2];
        Weave(point, ref paint);
    }

    /// <summary>A hexagonal scale pattern that fades in and out over soft clouds.</summary>
    public static void ScaledClouds(in PatternPoint point, Vector3[] colors, ref SurfaceSample paint)
    {
        paint.Color = Vector3.Lerp(colors[2], colors[1], SmoothStep(0.32f, 0.68f, point.Fbm(80, 1)));
        paint.Blend(colors[0], 0.7f * SmoothStep(0.45f, 0.6f, point.Fbm(60, 5)));
        // With no jitter and every second row moved by half a cell, the cells become hexagons. On
        // a 220 mm tile that makes 17 columns and 20 rows.
        PatternPoint.Cell scale = point.Voronoi(13, 9, 0, staggered: true, 11);
        float net = SmoothStep(0.4f, 0.58f, point.Noise(56, 8)), rim = SmoothStep(1.5f, 0.6f, scale.Edge);
        paint.Blend(colors[2] * 0.5f, net * rim);
        paint.Blend(colors[1] * 1.35f, 0.55f * net * (1 - rim) * SmoothStep(-6, 7, scale.Offset.Y));
        // Sinks the borders by up to 0.35 mm, only where the net shows, so the clouds between stay
        // level.
        paint.Height = -0.35f * net * rim;
    }

    /// <summary>Fine brightness noise that suggests fabric.</summary>
    public static void Weave(in PatternPoint point, ref SurfaceSample paint) => paint.Shade(0.95f + 0.1f * point.Noise(1.1f, 77));

    private static void Canvas(in PatternPoint point, ref SurfaceSample paint)
    {
        // A fixed 128 threads per tile, whatever its size, lets the cloth meet itself at the
        // edges; on 230 mm a thread is about 1.8 mm wide.
        float threads = 0.5f * TriangleWave(point.X / (point.Tile / 128)) + 0.5f * TriangleWave(point.Y / (point.Tile / 128));
        paint.Shade(0.88f + 0.18f * threads);
        paint.Height = 0.12f * threads;
    }
}
