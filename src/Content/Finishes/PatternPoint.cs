using System.Numerics;
using static Tolerance.Engine.Noise;

namespace Tolerance.Content.Finishes;

/// <summary>
/// A sample point of a seamless pattern, with noise functions to evaluate there. Lengths are millimetres on the gun; all noise is seeded and wraps at the
/// tile's edge.
/// </summary>
public readonly struct PatternPoint(float x, float y, float tile, float texel)
{
    /// <summary>Along the barrel and upwards, from the tile's corner.</summary>
    public readonly float X = x, Y = y;
    public readonly float Tile = tile, Texel = texel;

    /// <summary>This point with an offset; used for domain warping.</summary>
    public PatternPoint Offset(float dx, float dy) => new(X + dx, Y + dy, Tile, Texel);

    /// <summary>Antialiased coverage of a shape, from the signed distance to its edge.</summary>
    public float Coverage(float distance) => Math.Clamp(0.5f - distance / Texel, 0, 1);

    /// <summary>Value noise from 0 to 1 with the given feature size.</summary>
    public float Noise(float size, int seed) => Noise(size, size, seed);

    public float Noise(float along, float up, int seed)
    {
        int columns = Count(along), rows = Count(up);
        float x = X / Tile * columns, y = Y / Tile * rows;
        int ix = Floor(x), iy = Floor(y);
        float fx = x - ix, fy = y - iy;
        fx = fx * fx * fx * (fx * (fx * 6 - 15) + 10);
        fy = fy * fy * fy * (fy * (fy * 6 - 15) + 10);
        int left = Wrap(ix, columns), right = left + 1 == columns ? 0 : left + 1, low = Wrap(iy, rows), high = low + 1 == rows ? 0 : low + 1;
        float below = float.Lerp(Random(left, low, seed), Random(right, low, seed), fx);
        return float.Lerp(below, float.Lerp(Random(left, high, seed), Random(right, high, seed), fx), fy);
    }

    /// <summary>Three octaves of value noise.</summary>
    public float Fbm(float size, int seed) => 0.58f * Noise(size, seed) + 0.28f * Noise(size * 0.45f, seed + 101) + 0.14f * Noise(size * 0.2f, seed + 202);

    /// <summary>Domain warp: offsets the point by noise, up to the given distance.</summary>
    public PatternPoint Warped(float size, float distance, int seed) =>
        Offset((Noise(size, seed) - 0.5f) * 2 * distance, (Noise(size, seed + 57) - 0.5f) * 2 * distance);

    /// <summary>A Voronoi cell: the sample's offset from the cell's feature point, and a random value per cell.</summary>
    public readonly record struct Cell(Vector2 Offset, float Random, float Edge)
    {
        public float Distance => Offset.Length();

        /// <summary>A further random value for the same cell.</summary>
        public float RandomAt(int n) => Random * (97 + 31 * n) % 1;
    }

    /// <summary>
    /// Voronoi noise: the cell that contains this point. <see cref="Cell.Edge"/> is the distance to the border with the second nearest cell.
    /// </summary>
    /// <param name="jitter">0 for a regular grid, 1 for fully random feature points.</param>
    /// <param name="staggered">Offsets every second row by half a cell, like brickwork.</param>
    public Cell Voronoi(float spacing, int seed, float jitter = 1, bool staggered = false, float upSpacing = 0)
    {
        int columns = Count(spacing), rows = Count(upSpacing > 0 ? upSpacing : spacing);
        if (staggered) rows += rows & 1;
        float width = Tile / columns, height = Tile / rows;
        int row = Floor(Y / height);
        Vector2 nearest = default, second = default;
        float near = float.MaxValue, next = float.MaxValue, jitterX = jitter * width / 65536, jitterY = jitter * height / 65536;
        uint number = 0;
        for (int iy = row - 1; iy <= row + 1; iy++)
        {
            float shift = staggered && (iy & 1) != 0 ? 0.5f : 0;
            int column = Floor(X / width - shift), wrappedY = Wrap(iy, rows);
            for (int ix = column - 1; ix <= column + 1; ix++)
            {
                int wrappedX = Wrap(ix, columns);
                uint hash = Hash(wrappedX, wrappedY, seed);
                float px = (ix + shift + 0.5f) * width + jitterX * ((hash & 65535) - 32768f);
                float py = (iy + 0.5f) * height + jitterY * ((hash >> 16) - 32768f);
                var from = new Vector2(X - px, Y - py);
                float distance = from.LengthSquared();
                if (distance < near)
                {
                    (next, second) = (near, nearest);
                    (near, nearest, number) = (distance, from, hash);
                }
                else if (distance < next)
                {
                    (next, second) = (distance, from);
                }
            }
        }
        Vector2 between = nearest - second;
        return new(nearest, Unit(number * 2654435761 ^ number >> 7), Vector2.Dot((nearest + second) / -2, between) / MathF.Max(between.Length(), 1e-3f));
    }

    private static int Floor(float x) => (int)x - (x < 0 ? 1 : 0);
    private int Count(float size) => Math.Max(1, (int)(Tile / size + 0.5f));
    private static int Wrap(int i, int count) // i is at most a few tiles out of range, so loops are cheaper than a modulo
    {
        while (i < 0) i += count;
        while (i >= count) i -= count;
        return i;
    }

    /// <summary>A random value from 0 to 1 for a grid cell.</summary>
    public static float Random(int x, int y, int seed) => Unit(Hash(x, y, seed));

    private static float Unit(uint number) => (number >> 8) * (1f / (1 << 24));
}
