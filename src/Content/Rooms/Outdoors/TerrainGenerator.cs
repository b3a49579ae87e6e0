using System.Numerics;
using System.Runtime.InteropServices;
using Tolerance.Engine;
using Tolerance.Engine.Geometry;

namespace Tolerance.Content.Rooms.Outdoors;

/// <summary>A level's terrain, from height and colour functions: collidable near the player, scenery in the distance.</summary>
internal sealed class TerrainGenerator(Func<float, float, float> height, Func<float, float, Vector3> tint)
{
    private const int Belts = 3, Sides = 8;
    /// <summary>Metres by which distant terrain sinks under the edge of the near terrain.</summary>
    private const float Sunk = 0.8f;

    public float HeightAt(float x, float z) => height(x, z);

    /// <summary>A rectangle of collidable terrain.</summary>
    /// <param name="step">The vertex spacing in metres.</param>
    public StaticProp Near(string name, PhysicsMaterial surface, Grain grain, float left, float back, float right, float front, float step)
    {
        int columns = (int)MathF.Ceiling((right - left) / step), rows = (int)MathF.Ceiling((front - back) / step);
        var vertices = new Vertex[(columns + 1) * (rows + 1)];
        for (var row = 0; row <= rows; row++)
            for (var column = 0; column <= columns; column++)
            {
                float x = float.Lerp(left, right, (float)column / columns), z = float.Lerp(back, front, (float)row / rows);
                vertices[row * (columns + 1) + column] = new(new(x, height(x, z), z), NormalAt(x, z), default, Tinted(tint(x, z), grain));
            }
        var indices = new List<int>();
        for (var row = 0; row < rows; row++)
            for (var column = 0; column < columns; column++)
            {
                int a = row * (columns + 1) + column, b = a + columns + 1;
                indices.AddRange([a, b, a + 1, b, b + 1, a + 1]);
            }
        return new(new Mesh(name, vertices, [.. indices]), surface);
    }

    /// <summary>
    /// Distant terrain as widening rings around the origin, in chunks that can be culled or simplified separately. Chunks overlap, so that no cracks open
    /// between them.
    /// </summary>
    /// <param name="covered">Where the near terrain lies; the rings end just below it.</param>
    public IEnumerable<Mesh> Far(string name, Daylight day, float from, float to, int rings, int sectors, Func<float, float, bool> covered)
    {
        const float textureSize = 40;
        var vertices = new Vertex[(rings + 1) * (sectors + 1)];
        var hidden = new bool[vertices.Length];
        Parallel.For(0, rings + 1, ring =>
        {
            var radius = from * MathF.Pow(to / from, (float)ring / rings);
            for (var sector = 0; sector <= sectors; sector++)
            {
                var (sine, cosine) = MathF.SinCos(MathF.Tau * (sector % sectors) / sectors);
                float x = radius * sine, z = radius * cosine;
                var under = hidden[ring * (sectors + 1) + sector] = covered(x, z);
                var normal = NormalAt(x, z, radius * 0.02f);
                vertices[ring * (sectors + 1) + sector] = new(new(x, under ? LowestAround(x, z, radius * 0.08f) - Sunk : height(x, z), z), normal,
                    new Vector2(x, z) / textureSize,
                    Tinted(tint(x, z), Grain.None), day.SunOn(normal), 0.6f + 0.4f * normal.Y);
            }
        });
        var whole = new Mesh(name, vertices, [], hasUv: true);
        for (var belt = 0; belt < Belts; belt++)
            for (var side = 0; side < Sides; side++)
            {
                var indices = new List<int>();
                for (var ring = rings * belt / Belts; ring < Math.Min(rings * (belt + 1) / Belts + 1, rings); ring++)
                    for (var sector = sectors * side / Sides; sector <= sectors * (side + 1) / Sides; sector++)
                    {
                        int a = ring * (sectors + 1) + sector % sectors, b = a + sectors + 1;
                        if (!hidden[a] || !hidden[b] || !hidden[a + 1]) indices.AddRange([a, b, a + 1]);
                        if (!hidden[b] || !hidden[b + 1] || !hidden[a + 1]) indices.AddRange([b, b + 1, a + 1]);
                    }
                if (indices.Count > 0) yield return whole.Submesh(CollectionsMarshal.AsSpan(indices));
            }
    }

    /// <summary>Distant terrain is coarse, and between its vertices would poke through dips in the near terrain.</summary>
    private float LowestAround(float x, float z, float reach)
    {
        var lowest = height(x, z);
        for (var i = 0; i < 8; i++)
        {
            var (sine, cosine) = MathF.SinCos(i * MathF.Tau / 8);
            lowest = MathF.Min(lowest, height(x + sine * reach, z + cosine * reach));
        }
        return lowest;
    }

    /// <summary>Clamped so that y dominates: the detail map is projected along one axis per triangle, and must come from above.</summary>
    public Vector3 NormalAt(float x, float z, float reach = 0.3f)
    {
        float right = height(x - reach, z) - height(x + reach, z), ahead = height(x, z - reach) - height(x, z + reach);
        return Vector3.Normalize(new(right, MathF.Max(2 * reach, 1.02f * MathF.Max(MathF.Abs(right), MathF.Abs(ahead))), ahead));
    }

    /// <summary>Packs a display colour with channels from 0 to 1.</summary>
    private static Substance Tinted(Vector3 color, Grain grain)
    {
        var c = Vector3.Clamp(color, Vector3.Zero, Vector3.One) * 255;
        return new(0xFF000000 | (uint)c.X << 16 | (uint)c.Y << 8 | (uint)c.Z, 0, 1, grain);
    }
}
