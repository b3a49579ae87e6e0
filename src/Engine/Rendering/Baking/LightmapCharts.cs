using System.Numerics;
using System.Runtime.CompilerServices;

namespace Tolerance.Engine.Baking;

/// <summary>Lightmap UV unwrapping: connected triangles that face the same axis form a planar chart, and the charts are packed into one atlas.</summary>
internal sealed class LightmapCharts
{
    /// <summary>A chart's projection axis and its rectangle in the atlas.</summary>
    private struct Chart
    {
        public int Axis, X, Y, Width, Height;
        public Vector2 Min, Max;
    }

    private readonly Vertex[] vertices;
    private readonly int[] indices;
    private readonly int[] chartOf; // per triangle
    private readonly Chart[] charts;
    private readonly float texel;

    public int Width { get; private set; }
    public int Height { get; private set; }

    /// <param name="texel">Texel size in metres.</param>
    public LightmapCharts(Vertex[] vertices, int[] indices, float texel)
    {
        (this.vertices, this.indices, this.texel) = (vertices, indices, texel);
        chartOf = Group(out var count);
        charts = new Chart[count];
        Measure();
        Pack();
    }

    /// <summary>The atlas position of a triangle's vertex, in texels.</summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    public Vector2 TexelOf(int triangle, int corner)
    {
        ref readonly var chart = ref charts[chartOf[triangle]];
        var projected = Project(vertices[indices[triangle * 3 + corner]].Position, chart.Axis);
        return new Vector2(chart.X + 1.5f, chart.Y + 1.5f) + (projected - chart.Min) / texel;
    }

    /// <summary>The rectangle of a triangle's chart, padding included.</summary>
    public (int X, int Y, int Width, int Height) RectOf(int triangle)
    {
        ref readonly var chart = ref charts[chartOf[triangle]];
        return (chart.X, chart.Y, chart.Width, chart.Height);
    }

    /// <summary>The triangles of each chart.</summary>
    public List<int>[] Groups()
    {
        var groups = new List<int>[charts.Length];
        for (var t = 0; t < chartOf.Length; t++) (groups[chartOf[t]] ??= []).Add(t);
        return groups;
    }

    /// <summary>The mesh with lightmap UVs. Vertices on chart seams are split.</summary>
    public (Vertex[] Vertices, int[] Indices) Unwrap()
    {
        var unwrapped = new List<Vertex>(vertices.Length * 5 / 4);
        var remap = new Dictionary<(int Vertex, int Chart), int>();
        var newIndices = new int[indices.Length];
        for (var i = 0; i < indices.Length; i++)
        {
            var key = (Vertex: indices[i], Chart: chartOf[i / 3]);
            if (!remap.TryGetValue(key, out var vertex))
            {
                remap[key] = vertex = unwrapped.Count;
                var at = TexelOf(i / 3, i % 3) / new Vector2(Width, Height);
                unwrapped.Add(vertices[indices[i]] with
                {
                    // The detail map is projected along the same axis.
                    Uv = new(charts[key.Chart].Axis, 0), LightmapUv = (uint)(at.X * 65535 + 0.5f) | (uint)(at.Y * 65535 + 0.5f) << 16,
                });
            }
            newIndices[i] = vertex;
        }
        return ([.. unwrapped], newIndices);
    }

    private static Vector2 Project(Vector3 p, int axis) => axis switch { 0 => new(p.Z, p.Y), 1 => new(p.X, p.Z), _ => new(p.X, p.Y) };

    private int[] Group(out int count)
    {
        var triangles = indices.Length / 3;
        var parent = new int[triangles];
        var side = new int[triangles]; // dominant axis and sign, 0 to 5
        var edges = new Dictionary<(Vector3, Vector3, int), int>(triangles * 2);
        for (var t = 0; t < triangles; t++)
        {
            parent[t] = t;
            Vector3 a = At(t, 0), b = At(t, 1), c = At(t, 2), normal = Vector3.Cross(b - a, c - a), size = Vector3.Abs(normal);
            var axis = size.X > size.Y && size.X > size.Z ? 0 : size.Y > size.Z ? 1 : 2;
            side[t] = axis * 2 + (normal[axis] < 0 ? 1 : 0);
            Join(a, b, t);
            Join(b, c, t);
            Join(c, a, t);
        }
        var chartIds = new Dictionary<int, int>();
        var result = new int[triangles];
        for (var t = 0; t < triangles; t++)
        {
            var root = Root(t);
            if (!chartIds.TryGetValue(root, out var id)) chartIds[root] = id = chartIds.Count;
            result[t] = id;
        }
        count = chartIds.Count;
        return result;

        Vector3 At(int triangle, int corner) => vertices[indices[triangle * 3 + corner]].Position;

        void Join(Vector3 a, Vector3 b, int t)
        {
            var key = (Vector3.Min(a, b), Vector3.Max(a, b), side[t]);
            if (edges.TryGetValue(key, out var other)) parent[Root(t)] = Root(other);
            else edges[key] = t;
        }

        int Root(int t)
        {
            while (parent[t] != t) t = parent[t] = parent[parent[t]];
            return t;
        }
    }

    private void Measure()
    {
        for (var i = 0; i < charts.Length; i++) (charts[i].Min, charts[i].Max) = (new(float.MaxValue), new(float.MinValue));
        for (var t = 0; t < chartOf.Length; t++)
        {
            ref var chart = ref charts[chartOf[t]];
            Vector3 a = vertices[indices[t * 3]].Position, b = vertices[indices[t * 3 + 1]].Position, c = vertices[indices[t * 3 + 2]].Position;
            var size = Vector3.Abs(Vector3.Cross(b - a, c - a));
            chart.Axis = size.X > size.Y && size.X > size.Z ? 0 : size.Y > size.Z ? 1 : 2;
        }
        for (var i = 0; i < indices.Length; i++)
        {
            ref var chart = ref charts[chartOf[i / 3]];
            var projected = Project(vertices[indices[i]].Position, chart.Axis);
            (chart.Min, chart.Max) = (Vector2.Min(chart.Min, projected), Vector2.Max(chart.Max, projected));
        }
        for (var i = 0; i < charts.Length; i++)
        {
            var size = (charts[i].Max - charts[i].Min) / texel;
            (charts[i].Width, charts[i].Height) = ((int)MathF.Ceiling(size.X) + 3, (int)MathF.Ceiling(size.Y) + 3);
        }
    }

    /// <summary>Shelf packing, tallest chart first.</summary>
    private void Pack()
    {
        var area = 0;
        var widest = 0;
        foreach (var chart in charts) (area, widest) = (area + chart.Width * chart.Height, Math.Max(widest, chart.Width));
        Width = Math.Max((int)MathF.Sqrt(area * 1.1f), widest);
        int x = 0, y = 0, row = 0;
        foreach (var i in Enumerable.Range(0, charts.Length).OrderByDescending(i => charts[i].Height))
        {
            ref var chart = ref charts[i];
            if (x + chart.Width > Width) (x, y, row) = (0, y + row, 0);
            (chart.X, chart.Y) = (x, y);
            x += chart.Width;
            row = Math.Max(row, chart.Height);
        }
        Height = y + row;
    }
}
