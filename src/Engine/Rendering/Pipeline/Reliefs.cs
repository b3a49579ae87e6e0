using System.Runtime.CompilerServices;

namespace Tolerance.Engine.Gpu;

/// <summary>The fine reliefs that surfaces are made of, one layer each: two slopes, a tone and a change of roughness.</summary>
internal static unsafe class Reliefs
{
    private const int Size = 512;

    private static Lazy<uint[]> drawn = new(Draw);

    /// <summary>Begins drawing them aside, so that they are there when the window is.</summary>
    public static void Begin() => Task.Run(() => _ = drawn.Value);

    public static GpuTexture Make()
    {
        uint[] pixels = drawn.Value;
        drawn = new(Draw); // the card has them now
        fixed (uint* first = pixels) return GpuTexture.Layers(Size, pixels.Length / (Size * Size), first);
    }

    private static uint[] Draw()
    {
        Func<float, float, Relief>[] layers = [Smudge, Fine, Pebble, Checker, Brushed, Wood, Concrete, Holes, Cloth, Brick];
        var pixels = new uint[layers.Length * Size * Size];
        var heights = new Relief[Size * Size];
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
                    pixels[start + y * Size + x] = Byte((right - here.Height) * Size) | Byte((below - here.Height) * Size) << 8 | Byte(here.Tone) << 16 | Byte(here.Rough) << 24;
                }
            });
        }
        return pixels;
    }

    /// <param name="Height">In parts of the tile's width.</param>
    /// <param name="Tone">Darker or lighter, -0.5 to 0.5.</param>
    private readonly record struct Relief(float Height, float Tone, float Rough);

    // Oil, dust and touch: slow, flat changes. Its slope serves as a slow noise.
    private static Relief Smudge(float u, float v)
    {
        var slow = Noise(u, v, 6, 1) * 0.5f + Noise(u, v, 14, 2) * 0.3f + Noise(u, v, 40, 3) * 0.2f - 0.5f;
        return new(Noise(u, v, 24, 4) * 0.02f, slow, Noise(u, v, 9, 5) * 0.6f + Noise(u, v, 33, 6) * 0.4f - 0.5f);
    }

    private static Relief Fine(float u, float v)
    {
        var h = Noise(u, v, 90, 1) * 0.6f + Noise(u, v, 45, 2) * 0.4f;
        return new(h * 0.0012f, 0, (h - 0.5f) * 0.1f);
    }

    private static Relief Pebble(float u, float v)
    {
        const int Cells = 22;
        float pebble = 0;
        for (var i = -1; i <= 1; i++)
            for (var k = -1; k <= 1; k++)
            {
                int x = (int)(u * Cells) + i, y = (int)(v * Cells) + k;
                var dx = u * Cells - x - 0.2f - 0.6f * Hash(x, y, Cells, 3);
                var dy = v * Cells - y - 0.2f - 0.6f * Hash(x, y, Cells, 4);
                pebble = MathF.Max(pebble, 1 - (dx * dx + dy * dy) * 2.6f);
            }
        var h = MathF.Sqrt(MathF.Max(pebble, 0));
        return new(h * 0.009f, (h - 0.7f) * 0.15f, 0.12f * (0.5f - h));
    }

    private static Relief Checker(float u, float v)
    {
        float a = Triangle((u + v) * 11), b = Triangle((u - v) * 11);
        var h = MathF.Min(1, 1.7f * MathF.Min(a, b));
        return new(h * 0.016f, h * 0.44f - 0.38f, 0);
    }

    private static Relief Brushed(float u, float v)
    {
        var h = Noise(u, v, 4, 5, 220) * 0.6f + Noise(u, v, 9, 6, 110) * 0.4f;
        return new(h * 0.0015f, (h - 0.5f) * 0.12f, (h - 0.5f) * 0.15f);
    }

    // Sawn lengthwise: growth rings as long bands, pores as short dark strokes.
    private static Relief Wood(float u, float v)
    {
        var bend = Noise(u, v, 3, 11, 5) * 0.9f + Noise(u, v, 6, 12, 14) * 0.25f;
        var ring = (v * 9 + bend * 3) % 1;
        var band = ring < 0.75f ? ring / 0.75f : (1 - ring) / 0.25f;
        float pores = Noise(u, v, 24, 13, 230), strokes = pores < 0.36f ? (0.36f - pores) * 2.2f : 0, fibre = Noise(u, v, 10, 14, 150) - 0.5f;
        var tone = (band - 0.5f) * 0.2f + fibre * 0.13f - strokes * 0.24f + (Noise(u, v, 2, 15, 4) - 0.5f) * 0.16f;
        return new(-strokes * 0.004f + fibre * 0.0008f, Math.Clamp(tone, -0.5f, 0.5f), strokes * 0.3f - band * 0.06f);
    }

    private static Relief Concrete(float u, float v)
    {
        var stain = Noise(u, v, 5, 21) * 0.5f + Noise(u, v, 13, 22) * 0.3f + Noise(u, v, 60, 23) * 0.2f - 0.5f;
        var pit = MathF.Max(0, 0.2f - Noise(u, v, 90, 24)) * 2;
        return new(-pit * 0.001f, stain * 0.3f - pit + (Noise(u, v, 230, 25) - 0.5f) * 0.07f, -stain * 0.2f);
    }

    // Rows of punched holes, four to a side.
    private static Relief Holes(float u, float v)
    {
        float x = u * 4 % 1 - 0.5f, y = v * 4 % 1 - 0.5f, r = MathF.Sqrt(x * x + y * y);
        var hole = Math.Clamp((0.15f - r) * 30, 0, 1);
        return new(-hole * 0.01f, -hole * 0.45f + (Noise(u, v, 60, 26) - 0.5f) * 0.05f, 0);
    }

    private static Relief Cloth(float u, float v)
    {
        float across = MathF.Abs(MathF.Sin(u * 40 * MathF.PI)), down = MathF.Abs(MathF.Sin(v * 40 * MathF.PI));
        var over = ((int)(u * 40) + (int)(v * 40)) % 2 == 0 ? across : down;
        return new(over * 0.004f, (over - 0.6f) * 0.25f + (Noise(u, v, 20, 27) - 0.5f) * 0.1f, 0);
    }

    // Painted over: joints show as shallow grooves, lit from above.
    private static Relief Brick(float u, float v)
    {
        float row = v * 12, x = (u * 4 + ((int)row % 2 == 0 ? 0 : 0.5f)) % 1, y = row % 1;
        float side = MathF.Min(x, 1 - x) * 225, top = (1 - y) * 75, bottom = y * 75;
        var joint = Math.Clamp(1 - MathF.Min(side, MathF.Min(top, bottom)) / 7, 0, 1);
        var shade = -0.22f * joint + (top is > 4 and < 10 ? 0.05f : 0) - (bottom is > 3 and < 9 ? 0.05f : 0);
        var own = (Mix((int)(u * 4 + ((int)row % 2 == 0 ? 0 : 0.5f)) % 4, (int)row, 28) - 0.5f) * 0.07f;
        return new(-joint * 0.004f, shade + own + (Noise(u, v, 70, 29) - 0.5f) * 0.08f, (Noise(u, v, 30, 30) - 0.5f) * 0.1f);
    }

    private static uint Byte(float value) => (uint)(Math.Clamp(value + 0.5f, 0, 1) * 255 + 0.5f);
    private static float Triangle(float x) => MathF.Abs((x - MathF.Floor(x)) * 2 - 1);

    /// <summary>Smooth noise that repeats at the tile's edge. It runs millions of times at the start, before the runtime would come to improve it.</summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    private static float Noise(float u, float v, int across, int seed, int down = 0)
    {
        if (down == 0) down = across;
        float x = u * across, y = v * down;
        int ix = (int)MathF.Floor(x), iy = (int)MathF.Floor(y);
        float fx = x - ix, fy = y - iy;
        fx = fx * fx * (3 - 2 * fx);
        fy = fy * fy * (3 - 2 * fy);
        int left = ix % across, right = (ix + 1) % across, top = iy % down, bottom = (iy + 1) % down;
        return float.Lerp(float.Lerp(Mix(left, top, seed), Mix(right, top, seed), fx), float.Lerp(Mix(left, bottom, seed), Mix(right, bottom, seed), fx), fy);
    }

    private static float Hash(int x, int y, int cells, int seed) => Mix((x % cells + cells) % cells, (y % cells + cells) % cells, seed);

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    private static float Mix(int x, int y, int seed)
    {
        var h = (uint)(x * 374761393 + y * 668265263 + seed * 1442695041);
        h = (h ^ h >> 13) * 1274126177;
        h = (h ^ h >> 15) * 2246822519;
        return (h ^ h >> 16) / (float)uint.MaxValue;
    }
}
