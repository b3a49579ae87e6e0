using System.Numerics;
using Tolerance.Content.Finishes.Patterns;
using Tolerance.Engine;
using static Tolerance.Engine.Steps;

namespace Tolerance.Content.Finishes;

/// <summary>Finish icons for tiles and the shop: a slightly curved swatch, shaded on the CPU.</summary>
public static class FinishIcons
{
    /// <summary>Width of the area that an icon shows, in millimetres.</summary>
    private const float Width = 84;
    private const float BelowBore = 64;
    private static readonly Vector3 Lamp = Vector3.Normalize(new(-0.4f, 0.7f, 0.8f));

    private static readonly Dictionary<CamoID, Pattern> Living = new()
    {
        [CamoID.THE_SUN] = Stills.Sun, [CamoID.SATURN_WAVE] = Stills.Bands, [CamoID.ONYX_WAVE] = Stills.Bands, [CamoID.GALAXY] = Stills.Galaxy,
        [CamoID.SINGULARITY] = Stills.Hole, [CamoID.PULSE] = Stills.Contours, [CamoID.CHARGER] = Stills.Charge,
        [CamoID.DEFAULT] = Metals.Coat,
    };

    /// <summary>Renders an icon. Safe on any thread.</summary>
    public static PixelTexture Draw(CamoID id, int variant = 0, int size = 128)
    {
        CamoEntry entry = GameTables.Shipped.Camo(id);
        IReadOnlyList<string> colors = entry.Variants is { } sets && variant < sets.Count ? sets[variant].Colors : entry.Colors;
        if (colors.Count == 0) colors = [GameTables.Shipped.Camos.BaseMaterials["metal"].Color];
        Vector3[] palette = [.. colors.Select(FinishMaps.Rgb)];
        PatternBook.Page page = PatternBook.Pages.GetValueOrDefault(id) ?? new(Width, Living[id]);
        float texel = Width / size, left = (page.Tile - Width) / 2, bottom = page.Above == 0 ? left : -page.Above - BelowBore;

        var painted = new Paint[size * size];
        Parallel.For(0, size, row =>
        {
            for (int column = 0; column < size; column++)
            {
                ref Paint paint = ref painted[row * size + column];
                (paint.Metal, paint.Smooth) = (entry.Metallic, entry.Smoothness);
                page.Paint(new Spot(left + (column + 0.5f) * texel, bottom + (size - row - 0.5f) * texel, page.Tile, texel), palette, ref paint);
            }
        });
        var icon = new PixelTexture(size, size);
        for (int row = 0, i = 0; row < size; row++)
            for (int column = 0; column < size; column++, i++)
            {
                float height = painted[i].Height, right = painted[column + 1 < size ? i + 1 : i].Height, above = painted[row > 0 ? i - size : i].Height;
                icon.Pixels[i] = Lit(painted[i], new Vector2(height - right, height - above) / texel, new Vector2(column, row) * 2 / size - Vector2.One);
            }
        return icon;
    }

    private static uint Lit(in Paint paint, Vector2 slope, Vector2 place)
    {
        Vector3 facing = Vector3.Normalize(new(slope.X, slope.Y - 0.5f * place.Y, 1));
        Vector3 half = Vector3.Normalize(Lamp + Vector3.UnitZ), color = paint.Color * paint.Color;
        float rough = 1 - paint.Smooth, a = rough * rough + 0.03f, near = MathF.Pow(MathF.Max(Vector3.Dot(facing, half), 0), 2) * (a * a - 1) + 1;
        float shine = 0.3f * a * a / (near * near);
        // Fake environment reflection: bright above, dark below, blurred by roughness.
        float room = 0.22f + 0.95f * Smooth(-0.35f - a, 0.3f + a, 2 * facing.Y * facing.Z + 0.25f * MathF.Sin(place.X * 2.5f));
        Vector3 mirrored = Vector3.Lerp(new Vector3(0.04f), color, paint.Metal) * (room + shine);
        Vector3 light = color * (1 - paint.Metal) * (0.35f + 0.85f * MathF.Max(Vector3.Dot(facing, Lamp), 0)) + mirrored + color * (0.8f * paint.Glow);
        light = Vector3.SquareRoot(light / (Vector3.One + light * 0.2f));
        return new Color(light.X, light.Y, light.Z).ToRgba32();
    }
}
