/*
 * Turns a finish's catalogue pattern and palette into the pixels of up to four textures. Generate
 * works in two passes: the first evaluates the pattern at each texel and keeps its height in a
 * shared array, the second turns height differences between neighbours into normals. Rows run in
 * parallel within a pass, which works because a row writes only its own pixels.
 */
using System.Numerics;
using Tolerance.Engine;

namespace Tolerance.Content.Finishes;

/// <summary>The texture set of a finish: base colour, metallic and smoothness, and optional normal and emission maps.</summary>
public sealed record FinishMaps(PixelTexture BaseMap, PixelTexture MetallicMap, PixelTexture? NormalMap, PixelTexture? EmissionMap)
{
    public const int Size = 512;

    /// <summary>Generates the textures. Safe on any thread.</summary>
    /// <param name="variant">Index of the colour variant.</param>
    /// <param name="size">Texture width and height in pixels.</param>
    public static FinishMaps Generate(CamoEntry entry, int variant, int size = Size)
    {
        // A variant at or past the number of sets falls back to the entry's own colours.
        IReadOnlyList<string> colors = entry.Variants is { } sets && variant < sets.Count ? sets[variant].Colors : entry.Colors;
        PatternCatalogue.Entry pattern = PatternCatalogue.Entries[entry.CamoID];
        Vector3[] palette = [.. colors.Select(Rgb)];
        PixelTexture baseMap = NewTexture(size), metallicMap = NewTexture(size), normalMap = NewTexture(size);
        PixelTexture? emissionMap = entry.Emission == null ? null : NewTexture(size);
        uint[] color = baseMap.Pixels, metal = metallicMap.Pixels, normals = normalMap.Pixels;
        var height = new float[size * size];
        bool isFlat = true;
        Vector3 light = entry.Emission == null ? default : Rgb(entry.Emission.Color) * entry.Emission.Strength;
        float texel = pattern.Tile / size;

        Parallel.For(0, size, y =>
        {
            for (int x = 0, i = y * size; x < size; x++, i++)
            {
                var paint = new SurfaceSample { Metallic = entry.Metallic, Smoothness = entry.Smoothness };
                pattern.Evaluate(new PatternPoint((x + 0.5f) * texel, (y + 0.5f) * texel, pattern.Tile, texel), palette, ref paint);
                color[i] = Pack(paint.Color, 1);
                metal[i] = Pack(new Vector3(paint.Metallic), paint.Smoothness);
                // The square root lifts low fractions: an emission of 0.25 is stored as half the
                // light colour.
                if (emissionMap != null) emissionMap.Pixels[i] = Pack(light * MathF.Sqrt(Math.Clamp(paint.Emission, 0, 1)), 1);
                height[i] = paint.Height;
            }
        });
        // Reads heights from the rows above and below, so it can start only once the first pass
        // has filled the array. Indices wrap: row 0 takes the last row as the one below, which
        // keeps normals continuous where the texture repeats.
        Parallel.For(0, size, y =>
        {
            int above = (y + 1) % size * size, below = (y + size - 1) % size * size;
            for (int x = 0, i = y * size; x < size; x++, i++)
            {
                float along = height[y * size + (x + 1) % size] - height[y * size + (x + size - 1) % size], up = height[above + x] - height[below + x];
                // Threads only write false here, and the value is read after the loop has ended,
                // so their order doesn't matter.
                if (along != 0 || up != 0) isFlat = false;
                // Height and texel are both millimetres, so the difference across two texels is a
                // true slope. Level ground packs to (0.5, 0.5, 1).
                Vector3 normal = Vector3.Normalize(new(-along / (2 * texel), -up / (2 * texel), 1));
                normals[i] = Pack(normal / 2 + new Vector3(0.5f), 1);
            }
        });
        return new(baseMap, metallicMap, isFlat ? null : normalMap, emissionMap);
    }

    internal static PixelTexture NewTexture(int size) => new(size, size) { filter = TextureFilter.Trilinear, wrap = TextureWrap.Repeat };

    internal static Vector3 Rgb(string hex)
    {
        Color color = Color.Hex(hex);
        return new(color.r, color.g, color.b);
    }

    private static uint Pack(Vector3 rgb, float alpha) => new Color(rgb.X, rgb.Y, rgb.Z, alpha).ToRgba32();
}
