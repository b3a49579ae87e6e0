using static Tolerance.Engine.Interpolation;

namespace Tolerance.Engine;

/// <summary>The built-in sprites for particles, trails and decals.</summary>
public enum SpriteShape { Glow, Smoke, SmokeThin, Spark, Flash, Flame, Ring, Dust, Hole, HoleWood, Crack, Scorch, Splinter, Band, Solid, Shadow }

/// <summary>Generates the texture atlas of the built-in sprites: greyscale in RGB, coverage in alpha.</summary>
internal static class SpriteAtlas
{
    public const int Columns = 4;
    private const int Cell = 128;

    public static PixelTexture Generate() =>
        new(Cell * Columns, Cell * Columns, Paint) { name = "sprites", filter = TextureFilter.Trilinear };

    private static PixelTexture Paint()
    {
        var pixels = new uint[Cell * Columns * Cell * Columns];
        Parallel.For(0, Columns * Columns, cell =>
        {
            for (var y = 0; y < Cell; y++)
                for (var x = 0; x < Cell; x++)
                {
                    var (tone, alpha) = Paint((SpriteShape)cell, (x + 0.5f) / Cell * 2 - 1, (y + 0.5f) / Cell * 2 - 1);
                    // Transparent padding keeps neighbours from bleeding into each other in small mip levels.
                    if (Math.Min(Math.Min(x, y), Cell - 1 - Math.Max(x, y)) < 4) alpha = 0;
                    uint t = (uint)(Math.Clamp(tone, 0, 1) * 255), a = (uint)(Math.Clamp(alpha, 0, 1) * 255);
                    pixels[(cell / Columns * Cell + y) * Cell * Columns + cell % Columns * Cell + x] = t | t << 8 | t << 16 | a << 24;
                }
        });
        return new(Cell * Columns, Cell * Columns, pixels);
    }

    private static (float Tone, float Alpha) Paint(SpriteShape shape, float x, float y)
    {
        float r = MathF.Sqrt(x * x + y * y), angle = MathF.Atan2(y, x), soft = MathF.Max(0, 1 - r);
        switch (shape)
        {
            case SpriteShape.Glow: return (1, soft * soft);
            case SpriteShape.Smoke or SpriteShape.SmokeThin or SpriteShape.Dust:
            {
                var seed = (int)shape * 31;
                float cloud = Noise(x * 2.2f, y * 2.2f, seed) * 0.55f + Noise(x * 5, y * 5, seed + 1) * 0.3f + Noise(x * 11, y * 11, seed + 2) * 0.15f;
                var body = shape == SpriteShape.Smoke ? 1.6f : shape == SpriteShape.Dust ? 1.2f : 0.9f;
                return (0.7f + 0.3f * cloud - 0.15f * y, SmoothStep(0, 0.7f, soft * body * 1.2f - (1 - cloud) * 0.75f));
            }
            case SpriteShape.Spark: return (1, MathF.Pow(MathF.Max(0, 1 - MathF.Abs(y) * 3.2f), 2) * MathF.Min(1, (1 - MathF.Abs(x)) * 3));
            case SpriteShape.Flash:
            {
                var torn = Noise(x * 2.6f, y * 2.6f, 5) * 0.6f + Noise(x * 6, y * 6, 6) * 0.4f;
                return (1, SmoothStep(0, 0.85f, soft * 1.5f - (1 - torn) * 0.85f));
            }
            case SpriteShape.Flame: // burns from the left to a ragged tip
            {
                float along = (x + 1) / 2, half = 0.75f * MathF.Sqrt(MathF.Min(1, along * 5)) * (1 - along * 0.75f);
                var torn = Noise(x * 3, y * 3, 15) * 0.6f + Noise(x * 7, y * 8, 16) * 0.4f;
                return (1, SmoothStep(0, 0.7f, 1.25f - MathF.Abs(y) / half - (1 - torn) * (0.3f + along * 0.9f)) * SmoothStep(1, 0.6f, along));
            }
            case SpriteShape.Ring: return (1, MathF.Max(0, 1 - MathF.Abs(r - 0.8f) * 8));
            case SpriteShape.Hole:
            {
                float edge = 0.32f + 0.05f * Noise(angle * 3, 1, 7), lip = SmoothStep(edge + 0.2f, edge, r);
                return (r < edge ? 0.02f : 0.45f + 0.3f * Noise(x * 9, y * 9, 8), r < edge ? 1 : lip * 0.9f);
            }
            case SpriteShape.HoleWood:
            {
                float edge = 0.25f + 0.12f * Noise(angle * 4, 1, 9), tear = edge + 0.45f * Noise(angle * 7, 2, 10) * MathF.Abs(MathF.Cos(angle));
                return (r < edge ? 0.02f : 0.75f, r < edge ? 1 : SmoothStep(tear + 0.05f, tear, r) * 0.8f);
            }
            case SpriteShape.Crack:
            {
                var ray = MathF.Abs(MathF.Sin(angle * 5 + 2 * Noise(r * 4, angle, 11)));
                var web = MathF.Abs(Noise(x * 4, y * 4, 12) - 0.5f) * 8;
                return (r < 0.1f ? 0.05f : 0.9f, r < 0.1f ? 1 : soft * MathF.Max(MathF.Max(0, 1 - ray * r * 30), MathF.Max(0, 0.5f - web)));
            }
            case SpriteShape.Scorch: return (0.06f, SmoothStep(0.1f, 0.9f, soft * (0.7f + 0.8f * Noise(x * 4, y * 4, 13))));
            case SpriteShape.Splinter: return (0.8f, MathF.Abs(y) < 0.25f * (1 - MathF.Abs(x)) * (0.7f + Noise(x * 6, 0, 14)) ? 1 : 0);
            case SpriteShape.Band: return (1, SmoothStep(1, 0.3f, MathF.Abs(y)));
            case SpriteShape.Shadow: return (0, SmoothStep(0, 1, soft));
            default: return (1, 1);
        }
    }

    private static float Noise(float x, float y, int seed) =>
        Math.Clamp((Tolerance.Engine.Noise.Perlin(x + seed * 17.3f, y + seed * 5.7f) - 0.5f) * 1.5f + 0.5f, 0, 1);
}
