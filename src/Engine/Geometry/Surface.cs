using System.Numerics;

namespace Tolerance.Engine.Geometry;

/// <param name="Wear">1 on an exposed edge, 0 on a face.</param>
/// <param name="Light">How much surrounding light reaches the point: 1 open, 0 buried.</param>
public readonly record struct Point(Vector3 At, float Wear = 0, float Light = 1);

/// <summary>A loose bag of triangles while one feature of a part is being made.</summary>
public sealed class Surface
{
    public readonly List<Point> Corners = []; // three to a triangle
    public float[]? Weights;                  // say of each triangle in shared normals; its area unless set

    public void Triangle(Point a, Point b, Point c) { Corners.Add(a); Corners.Add(b); Corners.Add(c); }
    public void Quad(Point a, Point b, Point c, Point d) { Triangle(a, b, c); Triangle(a, c, d); }

    /// <summary>A moved copy, for details that repeat.</summary>
    public Surface Copy(Vector3 by)
    {
        var copy = new Surface();
        copy.Corners.AddRange(Corners);
        copy.Weights = Weights;
        return copy.Map(p => p + by);
    }

    public Surface Map(Func<Vector3, Vector3> rule, bool flip = false)
    {
        for (var i = 0; i < Corners.Count; i++) Corners[i] = Corners[i] with { At = rule(Corners[i].At) };
        if (flip)
            for (var i = 0; i < Corners.Count; i += 3) (Corners[i + 1], Corners[i + 2]) = (Corners[i + 2], Corners[i + 1]);
        return this;
    }

    /// <summary>Splits triangles along the planes y = cut, so that the surface can be folded there.</summary>
    public Surface SliceY(IReadOnlyList<float> cuts, float lowest, float highest)
    {
        var result = new Surface();
        Span<Point> below = new Point[8], above = new Point[8], rest = new Point[8];
        for (var i = 0; i < Corners.Count; i += 3)
        {
            rest[0] = Corners[i]; rest[1] = Corners[i + 1]; rest[2] = Corners[i + 2];
            var count = 3;
            float low = MathF.Min(rest[0].At.Y, MathF.Min(rest[1].At.Y, rest[2].At.Y));
            float high = MathF.Max(rest[0].At.Y, MathF.Max(rest[1].At.Y, rest[2].At.Y));
            foreach (var cut in cuts)
            {
                if (cut <= low + 1e-4f) continue;
                if (cut >= high - 1e-4f) break;
                int b = 0, a = 0;
                for (var k = 0; k < count; k++)
                {
                    Point p = rest[k], q = rest[(k + 1) % count];
                    float dp = p.At.Y - cut, dq = q.At.Y - cut;
                    if (dp <= 1e-4f) below[b++] = p;
                    if (dp >= -1e-4f) above[a++] = p;
                    if ((dp < -1e-4f && dq > 1e-4f) || (dp > 1e-4f && dq < -1e-4f))
                    {
                        // Always cut from the lower end, so that neighbours get the very same point.
                        var (from, to, t) = dp < 0 ? (p, q, dp / (dp - dq)) : (q, p, dq / (dq - dp));
                        var at = Vector3.Lerp(from.At, to.At, t) with { Y = cut };
                        below[b++] = above[a++] = new Point(at, float.Lerp(from.Wear, to.Wear, t), float.Lerp(from.Light, to.Light, t));
                    }
                }
                Emit(below, b);
                above[..a].CopyTo(rest);
                count = a;
            }
            Emit(rest, count);
        }
        return result;

        void Emit(Span<Point> polygon, int count)
        {
            var middle = 0f;
            for (var k = 0; k < count; k++) middle += polygon[k].At.Y / count;
            if (middle < lowest || middle > highest) return;
            for (var k = 2; k < count; k++) result.Triangle(polygon[0], polygon[k - 1], polygon[k]);
        }
    }
}

/// <summary>Finished geometry of one part, ready for the graphics card.</summary>
public sealed class MeshData
{
    public readonly List<Vector3> Positions = [], Normals = [];
    public readonly List<Vector2> WearLight = [];
    public readonly List<Substance> Materials = [];
    public readonly List<int> Indices = [];
    public int Triangles => Indices.Count / 3;

    /// <summary>
    /// Adds a feature. Corners that meet at less than the crease angle share a smooth normal, weighted by area, so
    /// that big faces stay flat and only the bevels between them turn the light.
    /// </summary>
    public void Add(Surface surface, Substance material, float creaseDegrees = 50)
    {
        var corners = surface.Corners;
        var count = corners.Count;
        var faceNormals = new Vector3[count / 3];
        var weights = new float[count / 3];
        var pointOf = new int[count];     // corners at the same place share a point
        var nextCorner = new int[count];  // chains the corners of a point
        var lastCorner = new List<int>(count / 4);
        var points = new Dictionary<long, int>(count / 4);
        for (var i = 0; i < count; i++)
        {
            if (i % 3 == 0)
            {
                var cross = Vector3.Cross(corners[i + 1].At - corners[i].At, corners[i + 2].At - corners[i].At);
                var area = cross.Length();
                if (area > 1e-7f) (faceNormals[i / 3], weights[i / 3]) = (cross / area, surface.Weights?[i / 3] ?? area);
            }
            var p = corners[i].At * 500;
            var key = (long)MathF.Round(p.X) << 42 ^ ((long)MathF.Round(p.Y) & 0x1FFFFF) << 21 ^ (long)MathF.Round(p.Z) & 0x1FFFFF;
            if (!points.TryGetValue(key, out var point))
            {
                points[key] = point = lastCorner.Count;
                lastCorner.Add(-1);
            }
            pointOf[i] = point;
            nextCorner[i] = lastCorner[point];
            lastCorner[point] = i;
        }

        var limit = MathF.Cos(creaseDegrees * MathF.PI / 180);
        var lastVertex = new int[lastCorner.Count]; // chains the finished vertices of a point, counted from 1
        var nextVertex = new List<int>(count / 2);
        var start = Positions.Count;
        for (var i = 0; i < count; i++)
        {
            if (weights[i / 3] == 0) continue;
            var own = faceNormals[i / 3];
            var sum = Vector3.Zero;
            for (var k = lastCorner[pointOf[i]]; k >= 0; k = nextCorner[k])
                if (Vector3.Dot(own, faceNormals[k / 3]) > limit) sum += faceNormals[k / 3] * weights[k / 3];
            var normal = Vector3.Normalize(sum);

            var vertex = lastVertex[pointOf[i]];
            while (vertex > 0 && (Vector3.Dot(Normals[start + vertex - 1], normal) < 0.9995f
                || WearLight[start + vertex - 1].Y != corners[i].Light)) vertex = nextVertex[vertex - 1];
            if (vertex == 0)
            {
                Positions.Add(corners[i].At);
                Normals.Add(normal);
                WearLight.Add(new(corners[i].Wear, corners[i].Light));
                Materials.Add(material);
                nextVertex.Add(lastVertex[pointOf[i]]);
                vertex = lastVertex[pointOf[i]] = nextVertex.Count;
            }
            Indices.Add(start + vertex - 1);
        }
    }
}

/// <summary>What a surface is made of. Baked into the vertices, so a part is one draw call whatever it mixes.</summary>
/// <param name="Grain">Which fine relief the shader adds.</param>
/// <param name="Paintable">Whether camouflage and colours cover it.</param>
public sealed record Substance(uint Rgb, float Metal, float Rough, Grain Grain = Grain.Fine, float Depth = 1, bool Paintable = true);

public enum Grain { None, Fine, Pebble, Checker, Brushed, Wood, Concrete, Holes, Cloth, Brick }
