using System.Numerics;
using Tolerance.Engine;

namespace Tolerance.Content.Finishes;

/// <summary>
/// The pictures of a painted finish, as materials take them: colour, metal with smoothness, relief, and light of its own where it has any.
/// </summary>
public sealed record FinishMaps(PixelTexture BaseMap, PixelTexture MetallicMap, PixelTexture? NormalMap, PixelTexture? EmissionMap)
{
    public const int Size = 512;

    /// <summary>Paints the finish. Plain data, so any thread may do it.</summary>
    public static FinishMaps Paint(CamoEntry entry, IReadOnlyList<string> colors)
    {
        PatternBook.Page page = PatternBook.Pages[entry.CamoID];
        Vector3[] palette = [.. colors.Select(Rgb)];
        PixelTexture baseMap = Picture(), metallicMap = Picture(), normalMap = Picture();
        PixelTexture? emissionMap = entry.Emission == null ? null : Picture();
        uint[] color = baseMap.Pixels, metal = metallicMap.Pixels, relief = normalMap.Pixels;
        var height = new float[Size * Size];
        bool isFlat = true;
        Vector3 light = entry.Emission == null ? default : Rgb(entry.Emission.Color) * entry.Emission.Strength;
        float texel = page.Tile / Size;

        Parallel.For(0, Size, y =>
        {
            for (int x = 0, i = y * Size; x < Size; x++, i++)
            {
                var paint = new Paint { Metal = entry.Metallic, Smooth = entry.Smoothness };
                page.Paint(new Spot((x + 0.5f) * texel, (y + 0.5f) * texel, page.Tile, texel), palette, ref paint);
                color[i] = Bytes(paint.Color, 1);
                metal[i] = Bytes(new Vector3(paint.Metal), paint.Smooth);
                if (emissionMap != null) emissionMap.Pixels[i] = Bytes(light * MathF.Sqrt(Math.Clamp(paint.Glow, 0, 1)), 1);
                height[i] = paint.Height;
            }
        });
        Parallel.For(0, Size, y =>
        {
            int above = (y + 1) % Size * Size, below = (y + Size - 1) % Size * Size;
            for (int x = 0, i = y * Size; x < Size; x++, i++)
            {
                float along = height[y * Size + (x + 1) % Size] - height[y * Size + (x + Size - 1) % Size], up = height[above + x] - height[below + x];
                if (along != 0 || up != 0) isFlat = false;
                Vector3 facing = Vector3.Normalize(new(-along / (2 * texel), -up / (2 * texel), 1));
                relief[i] = Bytes(facing / 2 + new Vector3(0.5f), 1);
            }
        });
        return new(baseMap, metallicMap, isFlat ? null : normalMap, emissionMap);
    }

    private static PixelTexture Picture() => new(Size, Size) { filter = TextureFilter.Mipmaps, wrap = TextureWrap.Repeat };

    internal static Vector3 Rgb(string hex)
    {
        Color color = Color.Hex(hex);
        return new(color.r, color.g, color.b);
    }

    private static uint Bytes(Vector3 rgb, float alpha) => new Color(rgb.X, rgb.Y, rgb.Z, alpha).ToRgba32();
}
