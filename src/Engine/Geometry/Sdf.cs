using System.Numerics;

namespace Tolerance.Engine.Geometry;

/// <summary>
/// Signed distance fields for organic shapes: bodies, clothes, bags. A field gives the distance to the surface, negative inside. Fields blend smoothly, and
/// <see cref="Polygonize"/> turns the result into triangles.
/// </summary>
public static class Sdf
{
    /// <summary>The union of two fields, blended over the given width.</summary>
    public static float SmoothUnion(float a, float b, float width)
    {
        var h = MathF.Max(width - MathF.Abs(a - b), 0) / width;
        return MathF.Min(a, b) - h * h * width * 0.25f;
    }

    /// <summary>The intersection of two fields, with a rounded edge.</summary>
    public static float SmoothIntersection(float a, float b, float width) => -SmoothUnion(-a, -b, width);

    public static float Sphere(Vector3 p, Vector3 center, float radius) => Vector3.Distance(p, center) - radius;

    /// <summary>A box with rounded edges around the origin.</summary>
    public static float Box(Vector3 p, Vector3 half, float round)
    {
        var q = Vector3.Abs(p) - half + new Vector3(round);
        return Vector3.Max(q, Vector3.Zero).Length() + MathF.Min(MathF.Max(q.X, MathF.Max(q.Y, q.Z)), 0) - round;
    }

    /// <summary>A capsule whose ends may differ in radius.</summary>
    public static float Capsule(Vector3 p, Vector3 a, Vector3 b, float radiusA, float radiusB)
    {
        var axis = b - a;
        var t = Math.Clamp(Vector3.Dot(p - a, axis) / axis.LengthSquared(), 0, 1);
        return Vector3.Distance(p, a + axis * t) - float.Lerp(radiusA, radiusB, t);
    }

    public static Vector3 Gradient(Func<Vector3, float> field, Vector3 p, float epsilon)
    {
        // Tetrahedral differences: four samples instead of the six of central differences.
        float a = field(p + new Vector3(epsilon, -epsilon, -epsilon)), b = field(p + new Vector3(-epsilon, -epsilon, epsilon)),
            c = field(p + new Vector3(-epsilon, epsilon, -epsilon)), d = field(p + new Vector3(epsilon, epsilon, epsilon));
        return new Vector3(a - b - c + d, c - a - b + d, b - a - c + d) / (4 * epsilon);
    }

    /// <summary>Surface nets: meshes a field inside the bounds, with cells of the given size.</summary>
    public static SdfMesh Polygonize(Func<Vector3, float> field, Bounds area, float size)
    {
        const int block = 6;
        var blocks = new int[3];
        for (var i = 0; i < 3; i++) blocks[i] = (int)MathF.Ceiling(area.Size[i] / (size * block));
        int nx = blocks[0] * block + 1, ny = blocks[1] * block + 1, nz = blocks[2] * block + 1;
        var values = new float[nx * ny * nz];
        var near = new bool[blocks[0] * blocks[1] * blocks[2]];
        float reach = size * block * 0.87f;
        // Only blocks that the surface may cross are sampled at full resolution.
        Jobs.For(0, near.Length, b =>
        {
            int bx = b % blocks[0], by = b / blocks[0] % blocks[1], bz = b / (blocks[0] * blocks[1]);
            var middle = area.Min + new Vector3(bx + 0.5f, by + 0.5f, bz + 0.5f) * (size * block);
            var there = field(middle);
            near[b] = MathF.Abs(there) < reach * 1.35f + 0.012f;
            for (var z = 0; z < block + (bz == blocks[2] - 1 ? 1 : 0); z++)
                for (var y = 0; y < block + (by == blocks[1] - 1 ? 1 : 0); y++)
                    for (var x = 0; x < block + (bx == blocks[0] - 1 ? 1 : 0); x++)
                    {
                        int ix = bx * block + x, iy = by * block + y, iz = bz * block + z;
                        values[(iz * ny + iy) * nx + ix] = near[b] ? field(area.Min + new Vector3(ix, iy, iz) * size) : there;
                    }
        });

        var cellVertex = new int[values.Length]; // each cell's vertex index plus 1; 0 for none
        var points = new List<Vector3>();
        for (var z = 0; z < nz - 1; z++)
            for (var y = 0; y < ny - 1; y++)
                for (var x = 0; x < nx - 1; x++)
                {
                    var cell = (z * ny + y) * nx + x;
                    if (!Crossed(cell, out var middle)) continue;
                    points.Add(area.Min + (new Vector3(x, y, z) + middle) * size);
                    cellVertex[cell] = points.Count;
                }
        var indices = new List<int>(points.Count * 6);
        for (var z = 1; z < nz - 1; z++)
            for (var y = 1; y < ny - 1; y++)
                for (var x = 1; x < nx - 1; x++)
                {
                    var at = (z * ny + y) * nx + x;
                    var inside = values[at] < 0;
                    if (inside != values[at + 1] < 0) Quad(at, nx, nx * ny, inside);
                    if (inside != values[at + nx] < 0) Quad(at, nx * ny, 1, inside);
                    if (inside != values[at + nx * ny] < 0) Quad(at, 1, nx, inside);
                }

        var positions = points.ToArray();
        var normals = new Vector3[positions.Length];
        Jobs.For(0, positions.Length, i =>
        {
            for (var k = 0; k < 2; k++)
            {
                var gradient = Gradient(field, positions[i], size * 0.3f);
                var correction = gradient * (field(positions[i]) / MathF.Max(gradient.LengthSquared(), 0.2f));
                if (correction.Length() > size * 0.6f) correction *= size * 0.6f / correction.Length();
                positions[i] -= correction;
            }
            normals[i] = Vector3.Normalize(Gradient(field, positions[i], size * 0.35f) + new Vector3(0, 1e-9f, 0));
        });
        return new SdfMesh(positions, normals, [.. indices]);

        bool Crossed(int cell, out Vector3 middle)
        {
            middle = default;
            int count = 0, inside = 0;
            for (var a = 0; a < 8; a++) if (Value(cell, a) < 0) inside++;
            if (inside is 0 or 8) return false; // as in nearly all cells
            for (var a = 0; a < 8; a++)
                for (var axis = 1; axis < 8; axis <<= 1)
                {
                    if ((a & axis) != 0) continue;
                    float p = Value(cell, a), q = Value(cell, a | axis);
                    if (p < 0 == q < 0) continue;
                    var from = new Vector3(a & 1, a >> 1 & 1, a >> 2);
                    var t = p / (p - q);
                    middle += from + new Vector3(axis & 1, axis >> 1 & 1, axis >> 2) * t;
                    count++;
                }
            middle /= count;
            return true;
        }

        float Value(int cell, int a) => values[cell + (a & 1) + (a >> 1 & 1) * nx + (a >> 2) * nx * ny];

        void Quad(int at, int u, int v, bool inside)
        {
            int a = cellVertex[at - u - v], b = cellVertex[at - v], c = cellVertex[at], d = cellVertex[at - u];
            if (a == 0 || b == 0 || c == 0 || d == 0) return;
            if (!inside) (b, d) = (d, b);
            // The shorter diagonal follows folds better.
            if (Vector3.DistanceSquared(points[a - 1], points[c - 1]) <= Vector3.DistanceSquared(points[b - 1], points[d - 1]))
                indices.AddRange([a - 1, b - 1, c - 1, a - 1, c - 1, d - 1]);
            else indices.AddRange([b - 1, c - 1, d - 1, b - 1, d - 1, a - 1]);
        }
    }
}

/// <summary>The triangles of a distance field, clockwise as seen from outside.</summary>
public sealed record SdfMesh(Vector3[] Points, Vector3[] Normals, int[] Indices);
