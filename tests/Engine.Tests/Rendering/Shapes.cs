/*
 * Builds the simple meshes that other tests draw, simplify or light: a sphere centred on the
 * origin and a flat square. Both use the same grey substance and are wound so that their triangles
 * face outwards or up.
 */
using System.Numerics;
using Tolerance.Engine.Geometry;

namespace Tolerance.Engine.Tests.Rendering;

internal static class Shapes
{
    private static readonly Substance Grey = new(0xFFBBBBBB, 0, 0.5f, Grain.None);

    public static Mesh Sphere(float radius, int rings)
    {
        var vertices = new List<Vertex>();
        var indices = new List<int>();
        for (var i = 0; i <= rings; i++)
            for (var k = 0; k < rings * 2; k++)
            {
                // There are twice as many columns as rings, so around covers a full turn while
                // down runs from pole to pole.
                float down = MathF.PI * i / rings, around = MathF.PI * k / rings;
                var normal = new Vector3(MathF.Sin(down) * MathF.Cos(around), MathF.Cos(down), MathF.Sin(down) * MathF.Sin(around));
                vertices.Add(new(normal * radius, normal, default, Grey));
                if (i == rings) continue;
                // The remainder joins the last column to the first: with 8 rings, column 15 is
                // followed by column 0.
                int a = i * rings * 2 + k, b = i * rings * 2 + (k + 1) % (rings * 2);
                // At the poles a whole row shares one position, so one triangle of each pair there
                // has no area.
                indices.AddRange([a, b, b + rings * 2, a, b + rings * 2, a + rings * 2]);
            }
        return new Mesh("sphere", [.. vertices], [.. indices]);
    }

    /// <summary>A flat square that faces up.</summary>
    public static Mesh Floor(float half, float height)
    {
        Vertex[] vertices = [Corner(-1, -1), Corner(-1, 1), Corner(1, 1), Corner(1, -1)];
        return new Mesh("floor", vertices, [0, 1, 2, 0, 2, 3]);

        Vertex Corner(int x, int z) => new(new(x * half, height, z * half), Vector3.UnitY, default, Grey);
    }
}
