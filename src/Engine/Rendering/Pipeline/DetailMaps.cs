using System.Runtime.CompilerServices;
using static Tolerance.Engine.Noise;

namespace Tolerance.Engine.Gpu;

/// <summary>The procedural, tiling detail textures of all surfaces, as one texture array: slope in RG, albedo change in B, roughness change in A.</summary>
internal static class DetailMaps
{
    private const int Size = 512;

    private static Lazy<List<uint[]>> generated = new(Generate);

    /// <summary>Starts generating on worker threads, in parallel with opening the window.</summary>
    public static void StartGenerating() => Jobs.Run(() => _ = generated.Value);

    public static GpuTexture Upload()
    {
        List<uint[]> mips = generated.Value;
        generated = new(Generate); // drop the CPU copy
        return GpuTexture.CreateArray(Size, mips[0].Length / (Size * Size), mips);
    }

    /// <returns>The mip levels.</returns>
    private static List<uint[]> Generate()
    {
        Func<float, float, Texel>[] layers =
        [
            Smudge, Fine, Pebble, Checker, Brushed, Wood, Concrete, Holes, Cloth, Brick, Oiled, Birch, Cloth, Turf, Gravel, Boards, Ribs, Stone, Timber,
        ];
        var pixels = new uint[layers.Length * Size * Size];
        var heights = new Texel[Size * Size];
        for (var layer = 0; layer < layers.Length; layer++)
        {
            var make = layers[layer];
            Parallel.For(0, Size, y =>
            {
                for (var x = 0; x < Size; x++) heights[y * Size + x] = make((x + 0.5f) / Size, (y + 0.5f) / Size);
            });
            var start = layer * Size * Size;
            Parallel.For(0, Size, y =>
            {
                for (var x = 0; x < Size; x++)
                {
                    var here = heights[y * Size + x];
                    float right = heights[y * Size + (x + 1) % Size].Height, below = heights[(y + 1) % Size * Size + x].Height;
                    uint slopes = Byte((right - here.Height) * Size) | Byte((below - here.Height) * Size) << 8;
                    pixels[start + y * Size + x] = slopes | Byte(here.Tone) << 16 | Byte(here.Rough) << 24;
                }
            });
        }
        List<uint[]> mips = [pixels];
        for (var side = Size; side > 1; side /= 2) mips.Add(Mipmaps.Downsample(mips[^1], side, side * layers.Length));
        return mips;
    }

    /// <param name="Height">As a fraction of the tile's width.</param>
    /// <param name="Tone">Albedo change, -0.5 to 0.5.</param>
    private readonly record struct Texel(float Height, float Tone, float Rough);

    // Oil, dust and fingerprints: low-frequency variation. Its slope doubles as noise.
    private static Texel Smudge(float u, float v)
    {
        var slow = Noise(u, v, 6, 1) * 0.5f + Noise(u, v, 14, 2) * 0.3f + Noise(u, v, 40, 3) * 0.2f - 0.5f;
        return new(Noise(u, v, 24, 4) * 0.02f, slow, Noise(u, v, 9, 5) * 0.6f + Noise(u, v, 33, 6) * 0.4f - 0.5f);
    }

    private static Texel Fine(float u, float v)
    {
        var h = Noise(u, v, 90, 1) * 0.6f + Noise(u, v, 45, 2) * 0.4f;
        return new(h * 0.0012f, 0, (h - 0.5f) * 0.1f);
    }

    // Moulded grit: flat-topped specks of many sizes, close together, as on grips and gloves.
    private static Texel Pebble(float u, float v)
    {
        float coarse = Noise(u, v, 46, 31), fine = Noise(u, v, 92, 32);
        var h = Math.Clamp((coarse * 0.6f + fine * 0.4f - 0.4f) * 5, 0, 1);
        return new(h * 0.0032f, (h - 0.6f) * 0.07f, 0.1f * (0.5f - h));
    }

    private static Texel Checker(float u, float v)
    {
        float a = Triangle((u + v) * 11), b = Triangle((u - v) * 11);
        var h = MathF.Min(1, 1.7f * MathF.Min(a, b));
        return new(h * 0.016f, h * 0.44f - 0.38f, 0);
    }

    private static Texel Brushed(float u, float v)
    {
        var h = Noise(u, v, 4, 5, 250) * 0.5f + Noise(u, v, 9, 6, 170) * 0.5f;
        return new(h * 0.0006f, (h - 0.5f) * 0.05f, (h - 0.5f) * 0.12f);
    }

    // Sawn lengthwise: growth rings as long bands, pores as short dark strokes.
    private static Texel Wood(float u, float v)
    {
        var bend = Noise(u, v, 3, 11, 5) * 0.9f + Noise(u, v, 6, 12, 14) * 0.25f;
        var ring = (v * 9 + bend * 3) % 1;
        var band = ring < 0.75f ? ring / 0.75f : (1 - ring) / 0.25f;
        float pores = Noise(u, v, 24, 13, 230), strokes = pores < 0.36f ? (0.36f - pores) * 2.2f : 0, fibre = Noise(u, v, 10, 14, 150) - 0.5f;
        var tone = (band - 0.5f) * 0.2f + fibre * 0.13f - strokes * 0.17f + (Noise(u, v, 2, 15, 4) - 0.5f) * 0.16f;
        return new(-strokes * 0.0014f + fibre * 0.0006f, Math.Clamp(tone, -0.5f, 0.5f), strokes * 0.3f - band * 0.06f);
    }

    // Oiled and polished: pores show as fine dark lines, without height. The shader stretches it along the grain and adds 3D growth rings.
    private static Texel Oiled(float u, float v)
    {
        float pores = Noise(u, v, 22, 33, 200), hairs = MathF.Max(0, 0.3f - pores) * 1.7f;
        float fibre = Noise(u, v, 9, 34, 120) * 0.6f + Noise(u, v, 16, 35, 250) * 0.4f - 0.5f;
        return new(0, Math.Clamp(fibre * 0.17f - hairs * 0.4f, -0.5f, 0.5f), hairs * 0.25f + fibre * 0.06f);
    }

    // Thin sheets of a pale wood, dyed and pressed: short flecks, hardly any pores.
    private static Texel Birch(float u, float v)
    {
        float fleck = MathF.Max(0, Noise(u, v, 40, 36, 130) - 0.72f), fibre = Noise(u, v, 10, 37, 170) - 0.5f;
        return new(0, fibre * 0.1f - fleck * 0.5f, fibre * 0.08f);
    }

    private static Texel Concrete(float u, float v)
    {
        var stain = Noise(u, v, 5, 21) * 0.5f + Noise(u, v, 13, 22) * 0.3f + Noise(u, v, 60, 23) * 0.2f - 0.5f;
        var pit = MathF.Max(0, 0.16f - Noise(u, v, 170, 24)) * 1.6f;
        return new(-pit * 0.001f, stain * 0.3f - pit + (Noise(u, v, 230, 25) - 0.5f) * 0.07f, -stain * 0.2f);
    }

    // Rows of punched holes, four to a side.
    private static Texel Holes(float u, float v)
    {
        float x = u * 4 % 1 - 0.5f, y = v * 4 % 1 - 0.5f, r = MathF.Sqrt(x * x + y * y);
        var hole = Math.Clamp((0.15f - r) * 30, 0, 1);
        return new(-hole * 0.01f, -hole * 0.45f + (Noise(u, v, 60, 26) - 0.5f) * 0.05f, 0);
    }

    private static Texel Cloth(float u, float v)
    {
        float cellsX = MathF.Abs(MathF.Sin(u * 40 * MathF.PI)), cellsY = MathF.Abs(MathF.Sin(v * 40 * MathF.PI));
        var over = ((int)(u * 40) + (int)(v * 40)) % 2 == 0 ? cellsX : cellsY;
        return new(over * 0.004f, (over - 0.6f) * 0.25f + (Noise(u, v, 20, 27) - 0.5f) * 0.1f, 0);
    }

    // Painted over: joints show as shallow grooves, lit from above.
    private static Texel Brick(float u, float v)
    {
        float row = v * 12, x = (u * 4 + ((int)row % 2 == 0 ? 0 : 0.5f)) % 1, y = row % 1;
        float side = MathF.Min(x, 1 - x) * 225, top = (1 - y) * 75, bottom = y * 75;
        var joint = Math.Clamp(1 - MathF.Min(side, MathF.Min(top, bottom)) / 7, 0, 1);
        var shade = -0.22f * joint + (top is > 4 and < 10 ? 0.05f : 0) - (bottom is > 3 and < 9 ? 0.05f : 0);
        var own = (ValueAt((int)(u * 4 + ((int)row % 2 == 0 ? 0 : 0.5f)) % 4, (int)row, 28) - 0.5f) * 0.07f;
        return new(-joint * 0.004f, shade + own + (Noise(u, v, 70, 29) - 0.5f) * 0.08f, (Noise(u, v, 30, 30) - 0.5f) * 0.1f);
    }

    // Short grass with bare spots: light tips over dark gaps.
    private static Texel Turf(float u, float v)
    {
        float clump = Noise(u, v, 7, 31) * 0.4f + Noise(u, v, 19, 32) * 0.35f + Noise(u, v, 47, 33) * 0.25f - 0.5f;
        float blade = Noise(u, v, 110, 34, 60) * 0.5f + Noise(u, v, 60, 35, 128) * 0.5f - 0.5f, speck = Noise(u, v, 250, 36) - 0.5f;
        return new(blade * 0.003f, Math.Clamp(clump * 0.45f + blade * 0.5f + speck * 0.22f, -0.5f, 0.5f), 0);
    }

    // Stones of three sizes, each with its own tone and a shadow below it.
    private static Texel Gravel(float u, float v)
    {
        var tone = (Noise(u, v, 5, 37) - 0.5f) * 0.3f + (Noise(u, v, 16, 38) - 0.5f) * 0.2f + (Noise(u, v, 200, 39) - 0.5f) * 0.25f;
        var height = 0f;
        foreach (var (cells, density, seed) in ((int, float, int)[])[(90, 0.55f, 40), (46, 0.3f, 44), (20, 0.12f, 48)])
        {
            int x = (int)(u * cells), y = (int)(v * cells);
            if (Hash(x, y, cells, seed) > density) continue;
            float dx = u * cells - x - 0.3f - 0.4f * Hash(x, y, cells, seed + 9), dy = v * cells - y - 0.3f - 0.4f * Hash(x, y, cells, seed + 10);
            float size = 0.12f + 0.18f * Hash(x, y, cells, seed + 1), r = MathF.Sqrt(dx * dx * (0.7f + Hash(x, y, cells, seed + 3)) + dy * dy) / size;
            if (r > 1.25f) continue;
            if (r > 1) { tone -= dy > 0 ? 0.22f : 0.05f; continue; }
            tone = (Hash(x, y, cells, seed + 2) - 0.45f) * 0.4f - dy * 0.35f;
            height = 0.12f * size / cells * (1 - r * r);
        }
        return new(height, Math.Clamp(tone, -0.5f, 0.5f), 0);
    }

    // Weathered boards, ten to a tile, with dark joints between them.
    private static Texel Boards(float u, float v)
    {
        float row = u * 10, y = row % 1;
        int board = (int)row;
        float joint = Math.Clamp(1 - MathF.Min(y, 1 - y) * 160 / 5, 0, 1), own = (ValueAt(board, 3, 51) - 0.5f) * 0.3f;
        float fibre = Noise(u, v, 240, 52, 5) * 0.6f + Noise(u, v, 400, 53, 14) * 0.4f - 0.5f, stain = Noise(u, v, 10, 54, 4) - 0.5f;
        return new(-joint * 0.006f, Math.Clamp(own + fibre * 0.3f + stain * 0.18f - joint * 0.45f, -0.5f, 0.5f), fibre * 0.1f);
    }

    // Corrugated sheet, ten waves to a tile, lit from one side and streaked by rain.
    private static Texel Ribs(float u, float v)
    {
        float wave = MathF.Sin(u * 10 * MathF.Tau), slope = MathF.Cos(u * 10 * MathF.Tau + 0.5f);
        float streak = Noise(u, v, 40, 55, 2) - 0.5f, spot = Noise(u, v, 9, 56) - 0.5f;
        return new(wave * 0.006f, Math.Clamp(slope * 0.2f + wave * 0.08f + streak * 0.16f + spot * 0.12f, -0.5f, 0.5f), streak * 0.2f);
    }

    // Timber that has stood outside: straight fibres, cracks along them, a few knots.
    private static Texel Timber(float u, float v)
    {
        float knot = 0, bend = (Noise(u, v, 2, 71, 5) - 0.5f) * 0.02f;
        foreach (var (x, y) in ((float, float)[])[(0.21f, 0.3f), (0.7f, 0.78f), (0.86f, 0.12f)])
        {
            float dx = (u - x) * 3, dy = v - y, r = MathF.Sqrt(dx * dx + dy * dy * 9);
            knot = MathF.Max(knot, 1 - r * 16);
            bend += dy * 0.5f * MathF.Exp(-r * r * 90);
        }
        var cellsX = (v - bend + 1) % 1;
        float fibre = Noise(u, cellsX, 3, 72, 90) * 0.5f + Noise(u, cellsX, 7, 73, 210) * 0.5f - 0.5f, band = Noise(u, cellsX, 1, 74, 17) - 0.5f;
        float crack = MathF.Max(0, 0.2f - Noise(u, cellsX, 5, 75, 64)) * 3.2f;
        var tone = fibre * 0.34f + band * 0.24f - crack * 0.7f - MathF.Max(0, knot) * 0.35f;
        return new(fibre * 0.0016f - crack * 0.004f, Math.Clamp(tone, -0.5f, 0.5f), fibre * 0.1f);
    }

    // Layers of old sand, sawn flat: bands and the marks of the saw.
    private static Texel Stone(float u, float v)
    {
        var bent = (v + (Noise(u, v, 3, 61) - 0.5f) * 0.05f + 1) % 1;
        float bands = (Noise(u, bent, 2, 62, 7) - 0.5f) * 0.2f + (Noise(u, bent, 4, 63, 23) - 0.5f) * 0.14f, saw = (Noise(u, v, 160, 64, 9) - 0.5f) * 0.08f;
        float stain = (Noise(u, v, 6, 65) - 0.5f) * 0.2f + (Noise(u, v, 17, 69) - 0.5f) * 0.16f, grain = (Noise(u, v, 190, 66) - 0.5f) * 0.14f;
        return new(0, Math.Clamp(bands + saw + stain + grain, -0.5f, 0.5f), 0);
    }

    private static uint Byte(float value) => (uint)(Math.Clamp(value + 0.5f, 0, 1) * 255 + 0.5f);
    private static float Triangle(float x) => MathF.Abs((x - MathF.Floor(x)) * 2 - 1);

    /// <summary>Tiling value noise. It runs millions of times at startup, too early for tiered compilation.</summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    private static float Noise(float u, float v, int cellsX, int seed, int cellsY = 0)
    {
        if (cellsY == 0) cellsY = cellsX;
        float x = u * cellsX, y = v * cellsY;
        int ix = (int)MathF.Floor(x), iy = (int)MathF.Floor(y);
        float fx = x - ix, fy = y - iy;
        fx = fx * fx * (3 - 2 * fx);
        fy = fy * fy * (3 - 2 * fy);
        int left = ix % cellsX, right = (ix + 1) % cellsX, top = iy % cellsY, bottom = (iy + 1) % cellsY;
        return float.Lerp(float.Lerp(ValueAt(left, top, seed), ValueAt(right, top, seed), fx),
            float.Lerp(ValueAt(left, bottom, seed), ValueAt(right, bottom, seed), fx), fy);
    }

    private static float Hash(int x, int y, int cells, int seed) => ValueAt((x % cells + cells) % cells, (y % cells + cells) % cells, seed);
}
