using System.Numerics;
using Tolerance.Content.Finishes;
using Tolerance.Engine;

namespace Tolerance.Content.Characters;

/// <summary>Renders a gun camouflage pattern as a cloth texture, at a larger scale.</summary>
internal static class CamoTexture
{
    private const int Size = 512;
    private const float Scale = 1.75f;

    /// <returns>The tile size in millimetres, and the texture.</returns>
    public static (float Tile, PixelTexture Picture) Generate(CamoID pattern, uint[] colors)
    {
        var page = PatternCatalogue.Entries[pattern];
        Vector3[] palette = [.. colors.Select(static rgb => new Vector3(rgb >> 16 & 255, rgb >> 8 & 255, rgb & 255) / 255)];
        var texture = new PixelTexture(Size, Size) { filter = TextureFilter.Trilinear, wrap = TextureWrap.Repeat };
        var texel = page.Tile / Size;
        Parallel.For(0, Size, y =>
        {
            for (var x = 0; x < Size; x++)
            {
                var paint = new SurfaceSample();
                page.Evaluate(new PatternPoint((x + 0.5f) * texel, (y + 0.5f) * texel, page.Tile, texel), palette, ref paint);
                texture.Pixels[y * Size + x] = new Color(paint.Color.X, paint.Color.Y, paint.Color.Z).ToRgba32();
            }
        });
        return (page.Tile * Scale, texture);
    }
}
