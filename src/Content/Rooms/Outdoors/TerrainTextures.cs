using Tolerance.Engine;

namespace Tolerance.Content.Rooms.Outdoors;

/// <summary>Greyscale detail textures for distant terrain, tinted by its vertex colours.</summary>
internal static class TerrainTextures
{
    private const int Size = 256;

    public static readonly Lazy<Material> Meadow = new(() => Make("meadow", 0.5f)), Scree = new(() => Make("scree", 0.9f));

    private static Material Make(string name, float strength)
    {
        var pixels = new uint[Size * Size];
        Parallel.For(0, Size, y =>
        {
            for (var x = 0; x < Size; x++)
            {
                float sum = 0, part = 0.5f;
                for (var cells = 6; cells < 200; cells = cells * 2 + 1, part *= 0.7f) sum += (Tile(x, y, cells) - 0.5f) * part;
                var tone = (uint)(Math.Clamp(0.93f + sum * strength, 0, 1) * 255);
                pixels[y * Size + x] = tone | tone << 8 | tone << 16 | 0xFF000000;
            }
        });
        return new Material(Shader.scenery,
            name) { mainTexture = new PixelTexture(Size, Size, pixels) { name = name, filter = TextureFilter.Trilinear, wrap = TextureWrap.Repeat } };
    }

    /// <summary>Tileable noise.</summary>
    private static float Tile(int x, int y, int cells)
    {
        float u = (float)x / Size, v = (float)y / Size;
        float Here(float a, float b) => Noise.Perlin(a * cells + cells * 3.7f, b * cells + cells * 1.3f);
        return float.Lerp(float.Lerp(Here(u + 1, v + 1), Here(u, v + 1), u), float.Lerp(Here(u + 1, v), Here(u, v), u), v);
    }
}
