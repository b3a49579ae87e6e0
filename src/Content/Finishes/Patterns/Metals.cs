using System.Numerics;
using static Tolerance.Content.Finishes.Sdf2D;
using static Tolerance.Engine.Interpolation;

namespace Tolerance.Content.Finishes.Patterns;

/// <summary>Plain coatings and metal finishes, which differ mainly in smoothness and normal detail.</summary>
internal static class Metals
{
    /// <summary>A baked spray coating with a fine grain.</summary>
    public static void Coat(in PatternPoint point, Vector3[] colors, ref SurfaceSample paint)
    {
        // Clamp the albedo: a brighter coat would seem to glow in a lit room.
        paint.Color = colors[0] * MathF.Min(1, 0.64f / MathF.Max(colors[0].X, MathF.Max(colors[0].Y, colors[0].Z)));
        float grain = point.Noise(0.7f, 1);
        paint.Shade(0.97f + 0.06f * grain);
        paint.Height = 0.05f * grain;
    }

    public static void Mirror(in PatternPoint point, Vector3[] colors, ref SurfaceSample paint) => paint.Color = colors[0];

    /// <summary>An airbrushed vertical gradient, light above and dark below.</summary>
    public static void Fade(in PatternPoint point, Vector3[] colors, ref SurfaceSample paint)
    {
        float up = (point.Y - BoreAligned.Bore) / 100;
        float light = SmoothStep(-0.95f, 0.35f, up + 0.05f * (point.Noise(60, 1) - 0.5f));
        paint.Color = Vector3.Lerp(colors[1] * 0.55f, colors[0], light);
        paint.Shade(0.96f + 0.08f * point.Noise(0.9f, 2));
    }

    public static void Brushed(in PatternPoint point, Vector3[] colors, ref SurfaceSample paint)
    {
        float lines = Lines(point);
        paint.Color = Vector3.Lerp(colors[0], colors[1], lines);
        paint.Smoothness *= 0.85f + 0.25f * lines;
        paint.Height = 0.06f * lines;
    }

    /// <summary>Chevrons of bare and of anodised metal, a fine groove between them.</summary>
    public static void Panels(in PatternPoint point, Vector3[] colors, ref SurfaceSample paint)
    {
        float lines = Lines(point), across = (point.X + 26 * TriangleWave(point.Y / point.Tile * 3)) / point.Tile * 6;
        float groove = (0.5f - MathF.Abs(across - MathF.Floor(across) - 0.5f)) * point.Tile / 6;
        bool dyed = ((int)MathF.Floor(across) & 1) != 0;
        paint.Color = colors[dyed ? 1 : 0] * (dyed ? 0.85f + 0.3f * lines : 0.82f + 0.2f * lines);
        paint.Smoothness *= dyed ? 1.05f : 0.86f + 0.16f * lines;
        paint.Blend(new Vector3(0.05f), SmoothStep(1.1f, 0.5f, groove));
        paint.Height = 0.05f * lines + 0.5f * SmoothStep(0.3f, 1.6f, groove);
    }

    /// <summary>Etched Damascus steel: the layers are contour lines of a noise field.</summary>
    public static void Damascus(in PatternPoint point, Vector3[] colors, ref SurfaceSample paint)
    {
        PatternPoint folded = point.Warped(46, 14, 1).Warped(17, 3, 4);
        float hills = folded.Noise(62, 3) * 15 + folded.Noise(27, 6) * 5;
        float layer = SmoothStep(0.2f, 0.75f, TriangleWave(hills));
        paint.Color = Vector3.Lerp(colors[2], Vector3.Lerp(colors[1], colors[0], 0.4f + 0.6f * TriangleWave(hills / 3)), layer);
        paint.Smoothness *= 0.72f + 0.4f * layer;
        paint.Height = 0.25f * layer;
    }

    /// <summary>Hammered metal: shallow round dents with polished rims.</summary>
    public static void Hammered(in PatternPoint point, Vector3[] colors, ref SurfaceSample paint)
    {
        PatternPoint.Cell dent = point.Voronoi(9, 1, 0.8f);
        float depth = MathF.Min(dent.Offset.LengthSquared() / 36, 1.2f), rim = SmoothStep(0.5f, 1.2f, depth);
        paint.Color = 0.9f * Vector3.Lerp(colors[0], colors[1], 0.1f + 0.3f * rim + 0.2f * (point.Noise(40, 5) - 0.5f));
        paint.Color = Vector3.Lerp(paint.Color, new(0.84f, 0.66f, 0.42f), 0.6f); // tint towards warm white, or it looks like brass paint
        paint.Smoothness *= 0.9f + 0.08f * rim + 0.05f * dent.RandomAt(1);
        paint.Height = 0.17f * (depth - 0.5f * rim * depth) + 0.02f * point.Noise(2.4f, 7);
    }

    /// <summary>Colour case-hardening: blue and violet clouds with thin gold borders.</summary>
    public static void CaseHardened(in PatternPoint point, Vector3[] colors, ref SurfaceSample paint)
    {
        PatternPoint flowing = point.Warped(60, 26, 1);
        float heat = flowing.Fbm(74, 3);
        paint.Color = Vector3.Lerp(colors[0] * 0.75f, colors[1], SmoothStep(0.42f, 0.6f, heat));
        paint.Blend(colors[2], 0.85f * SmoothStep(0.44f, 0.36f, heat));
        paint.Blend(colors[3], SmoothStep(0.022f, 0.006f, MathF.Abs(heat - 0.335f)) + 0.9f * SmoothStep(0.02f, 0.004f, MathF.Abs(heat - 0.625f)));
        paint.Blend(new Vector3(0.8f, 0.84f, 0.9f), SmoothStep(0.655f, 0.72f, heat));
        paint.Smoothness *= 0.94f + 0.08f * point.Noise(30, 8);
    }

    /// <summary>Patches of rough green verdigris on brown metal.</summary>
    public static void Patina(in PatternPoint point, Vector3[] colors, ref SurfaceSample paint)
    {
        float lines = Lines(point), age = 0.7f * point.Warped(24, 8, 1).Fbm(58, 3) + 0.3f * point.Noise(14, 46, 6);
        float bloom = SmoothStep(0.45f, 0.56f, age), crust = point.Noise(2.2f, 9);
        paint.Color = colors[0] * (0.85f + 0.5f * lines);
        paint.Blend(colors[0] * 0.45f, SmoothStep(0.4f, 0.46f, age));
        paint.Blend(Vector3.Lerp(colors[1], colors[2], SmoothStep(0.52f, 0.68f, age + 0.12f * crust)), bloom);
        paint.Metallic *= 1 - bloom;
        paint.Smoothness *= float.Lerp(1.35f, 0.4f, bloom);
        paint.Height = bloom * (0.25f + 0.3f * crust);
    }

    private static float Lines(in PatternPoint point) => 0.6f * point.Noise(85, 0.8f, 41) + 0.4f * point.Noise(34, 1.7f, 42);
}
