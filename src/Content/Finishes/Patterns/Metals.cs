using System.Numerics;
using static Tolerance.Content.Finishes.Shapes;
using static Tolerance.Engine.Steps;

namespace Tolerance.Content.Finishes.Patterns;

/// <summary>Plain coatings and metal finishes, which differ mainly in smoothness and normal detail.</summary>
internal static class Metals
{
    /// <summary>A baked spray coating with a fine grain.</summary>
    public static void Coat(in Spot spot, Vector3[] colors, ref Paint paint)
    {
        // Clamp the albedo: a brighter coat would seem to glow in a lit room.
        paint.Color = colors[0] * MathF.Min(1, 0.64f / MathF.Max(colors[0].X, MathF.Max(colors[0].Y, colors[0].Z)));
        float grain = spot.Noise(0.7f, 1);
        paint.Shade(0.97f + 0.06f * grain);
        paint.Height = 0.05f * grain;
    }

    public static void Mirror(in Spot spot, Vector3[] colors, ref Paint paint) => paint.Color = colors[0];

    /// <summary>An airbrushed vertical gradient, light above and dark below.</summary>
    public static void Fade(in Spot spot, Vector3[] colors, ref Paint paint)
    {
        float up = (spot.Y - Placed.Bore) / 100;
        float light = Smooth(-0.95f, 0.35f, up + 0.05f * (spot.Noise(60, 1) - 0.5f));
        paint.Color = Vector3.Lerp(colors[1] * 0.55f, colors[0], light);
        paint.Shade(0.96f + 0.08f * spot.Noise(0.9f, 2));
    }

    public static void Brushed(in Spot spot, Vector3[] colors, ref Paint paint)
    {
        float lines = Lines(spot);
        paint.Color = Vector3.Lerp(colors[0], colors[1], lines);
        paint.Smooth *= 0.85f + 0.25f * lines;
        paint.Height = 0.06f * lines;
    }

    /// <summary>Chevrons of bare and of anodised metal, a fine groove between them.</summary>
    public static void Panels(in Spot spot, Vector3[] colors, ref Paint paint)
    {
        float lines = Lines(spot), across = (spot.X + 26 * Wave(spot.Y / spot.Tile * 3)) / spot.Tile * 6;
        float groove = (0.5f - MathF.Abs(across - MathF.Floor(across) - 0.5f)) * spot.Tile / 6;
        bool dyed = ((int)MathF.Floor(across) & 1) != 0;
        paint.Color = colors[dyed ? 1 : 0] * (dyed ? 0.85f + 0.3f * lines : 0.82f + 0.2f * lines);
        paint.Smooth *= dyed ? 1.05f : 0.86f + 0.16f * lines;
        paint.Cover(new Vector3(0.05f), Smooth(1.1f, 0.5f, groove));
        paint.Height = 0.05f * lines + 0.5f * Smooth(0.3f, 1.6f, groove);
    }

    /// <summary>Etched Damascus steel: the layers are contour lines of a noise field.</summary>
    public static void Folded(in Spot spot, Vector3[] colors, ref Paint paint)
    {
        Spot folded = spot.Stirred(46, 14, 1).Stirred(17, 3, 4);
        float hills = folded.Noise(62, 3) * 15 + folded.Noise(27, 6) * 5;
        float layer = Smooth(0.2f, 0.75f, Wave(hills));
        paint.Color = Vector3.Lerp(colors[2], Vector3.Lerp(colors[1], colors[0], 0.4f + 0.6f * Wave(hills / 3)), layer);
        paint.Smooth *= 0.72f + 0.4f * layer;
        paint.Height = 0.25f * layer;
    }

    /// <summary>Hammered metal: shallow round dents with polished rims.</summary>
    public static void Hammered(in Spot spot, Vector3[] colors, ref Paint paint)
    {
        Spot.Thing dent = spot.Nearest(9, 1, 0.8f);
        float depth = MathF.Min(dent.From.LengthSquared() / 36, 1.2f), rim = Smooth(0.5f, 1.2f, depth);
        paint.Color = 0.9f * Vector3.Lerp(colors[0], colors[1], 0.1f + 0.3f * rim + 0.2f * (spot.Noise(40, 5) - 0.5f));
        paint.Color = Vector3.Lerp(paint.Color, new(0.84f, 0.66f, 0.42f), 0.6f); // tint towards warm white, or it looks like brass paint
        paint.Smooth *= 0.9f + 0.08f * rim + 0.05f * dent.Other(1);
        paint.Height = 0.17f * (depth - 0.5f * rim * depth) + 0.02f * spot.Noise(2.4f, 7);
    }

    /// <summary>Colour case-hardening: blue and violet clouds with thin gold borders.</summary>
    public static void CaseHardened(in Spot spot, Vector3[] colors, ref Paint paint)
    {
        Spot flowing = spot.Stirred(60, 26, 1);
        float heat = flowing.Cloud(74, 3);
        paint.Color = Vector3.Lerp(colors[0] * 0.75f, colors[1], Smooth(0.42f, 0.6f, heat));
        paint.Cover(colors[2], 0.85f * Smooth(0.44f, 0.36f, heat));
        paint.Cover(colors[3], Smooth(0.022f, 0.006f, MathF.Abs(heat - 0.335f)) + 0.9f * Smooth(0.02f, 0.004f, MathF.Abs(heat - 0.625f)));
        paint.Cover(new Vector3(0.8f, 0.84f, 0.9f), Smooth(0.655f, 0.72f, heat));
        paint.Smooth *= 0.94f + 0.08f * spot.Noise(30, 8);
    }

    /// <summary>Patches of rough green verdigris on brown metal.</summary>
    public static void Patina(in Spot spot, Vector3[] colors, ref Paint paint)
    {
        float lines = Lines(spot), age = 0.7f * spot.Stirred(24, 8, 1).Cloud(58, 3) + 0.3f * spot.Noise(14, 46, 6);
        float bloom = Smooth(0.45f, 0.56f, age), crust = spot.Noise(2.2f, 9);
        paint.Color = colors[0] * (0.85f + 0.5f * lines);
        paint.Cover(colors[0] * 0.45f, Smooth(0.4f, 0.46f, age));
        paint.Cover(Vector3.Lerp(colors[1], colors[2], Smooth(0.52f, 0.68f, age + 0.12f * crust)), bloom);
        paint.Metal *= 1 - bloom;
        paint.Smooth *= float.Lerp(1.35f, 0.4f, bloom);
        paint.Height = bloom * (0.25f + 0.3f * crust);
    }

    private static float Lines(in Spot spot) => 0.6f * spot.Noise(85, 0.8f, 41) + 0.4f * spot.Noise(34, 1.7f, 42);
}
