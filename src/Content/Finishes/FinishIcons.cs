using System.Numerics;
using Tolerance.Content.Finishes.Patterns;
using Tolerance.Engine;
using static Tolerance.Engine.Interpolation;

namespace Tolerance.Content.Finishes;

/// <summary>Finish icons for tiles and the shop: a slightly curved swatch, shaded on the CPU.</summary>
public static class FinishIcons
{
    /// <summary>Width of the area that an icon shows, in millimetres.</summary>
    private const float Width = 84;
    private const float BelowBore = 64;
    private static readonly Vector3 LightDirection = Vector3.Normalize(new(-0.4f, 0.7f, 0.8f));

    private static readonly Dictionary<CamoID, Pattern> Animated = new()
    {
        [CamoID.THE_SUN] = AnimatedPreviews.Sun, [CamoID.SATURN_WAVE] = AnimatedPreviews.Bands, [CamoID.ONYX_WAVE] = AnimatedPreviews.Bands,
        [CamoID.GALAXY] = AnimatedPreviews.Galaxy,
        [CamoID.SINGULARITY] = AnimatedPreviews.Hole, [CamoID.PULSE] = AnimatedPreviews.Contours, [CamoID.CHARGER] = AnimatedPreviews.Charge,
        [CamoID.DEFAULT] = Metals.Coat,
    };

    /// <summary>Renders an icon. Safe on any thread.</summary>
    public static PixelTexture Draw(CamoID id, int variant = 0, int size = 128)
    {
        CamoEntry entry = GameTables.Shipped.Camo(id);
        IReadOnlyList<string> colors = entry.Variants is { } sets && variant < sets.Count ? sets[variant].Colors : entry.Colors;
        if (colors.Count == 0) colors = [GameTables.Shipped.Camos.BaseMaterials["metal"].Color];
        Vector3[] palette = [.. colors.Select(FinishMaps.Rgb)];
        PatternCatalogue.Entry pattern = PatternCatalogue.Entries.GetValueOrDefault(id) ?? new(Width, Animated[id]);
        float texel = Width / size, left = (pattern.Tile - Width) / 2, bottom = pattern.OffsetY == 0 ? left : -pattern.OffsetY - BelowBore;

        var painted = new SurfaceSample[size * size];
        Parallel.For(0, size, row =>
        {
            for (int column = 0; column < size; column++)
            {
                ref SurfaceSample paint = ref painted[row * size + column];
                (paint.Metallic, paint.Smoothness) = (entry.Metallic, entry.Smoothness);
                pattern.Evaluate(new PatternPoint(left + (column + 0.5f) * texel, bottom + (size - row - 0.5f) * texel, pattern.Tile, texel), palette,
                    ref paint);
            }
        });
        var icon = new PixelTexture(size, size);
        for (int row = 0, i = 0; row < size; row++)
            for (int column = 0; column < size; column++, i++)
            {
                float height = painted[i].Height, right = painted[column + 1 < size ? i + 1 : i].Height, above = painted[row > 0 ? i - size : i].Height;
                icon.Pixels[i] = Shade(painted[i], new Vector2(height - right, height - above) / texel, new Vector2(column, row) * 2 / size - Vector2.One);
            }
        return icon;
    }

    private static uint Shade(in SurfaceSample paint, Vector2 slope, Vector2 position)
    {
        Vector3 normal = Vector3.Normalize(new(slope.X, slope.Y - 0.5f * position.Y, 1));
        Vector3 half = Vector3.Normalize(LightDirection + Vector3.UnitZ), color = paint.Color * paint.Color;
        float rough = 1 - paint.Smoothness, a = rough * rough + 0.03f, near = MathF.Pow(MathF.Max(Vector3.Dot(normal, half), 0), 2) * (a * a - 1) + 1;
        float specular = 0.3f * a * a / (near * near);
        // Fake environment reflection: bright above, dark below, blurred by roughness.
        float environment = 0.22f + 0.95f * SmoothStep(-0.35f - a, 0.3f + a, 2 * normal.Y * normal.Z + 0.25f * MathF.Sin(position.X * 2.5f));
        Vector3 reflected = Vector3.Lerp(new Vector3(0.04f), color, paint.Metallic) * (environment + specular);
        Vector3 light = color * (1 - paint.Metallic) * (0.35f + 0.85f * MathF.Max(Vector3.Dot(normal, LightDirection), 0)) + reflected
            + color * (0.8f * paint.Emission);
        light = Vector3.SquareRoot(light / (Vector3.One + light * 0.2f));
        return new Color(light.X, light.Y, light.Z).ToRgba32();
    }
}
