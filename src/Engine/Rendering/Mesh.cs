using System.Numerics;
using Tolerance.Engine.Geometry;

namespace Tolerance.Engine;

/// <summary>An axis-aligned box.</summary>
public readonly record struct Bounds(Vector3 Min, Vector3 Max)
{
    public Vector3 Center => (Min + Max) / 2;
    public Vector3 Size => Max - Min;

    public static Bounds Of(ReadOnlySpan<Vertex> vertices)
    {
        if (vertices.IsEmpty) return default;
        Vector3 min = vertices[0].Position, max = min;
        foreach (ref readonly var vertex in vertices) (min, max) = (Vector3.Min(min, vertex.Position), Vector3.Max(max, vertex.Position));
        return new(min, max);
    }
}

/// <summary>Triangles with their materials baked in. Plain data until first drawn; make it on any thread.</summary>
public sealed class Mesh : IDisposable
{
    private Vertex[] vertices;
    private int[] indices;

    public string name;

    /// <param name="indices">Three to a triangle, clockwise as seen from outside.</param>
    public Mesh(string name, Vertex[] vertices, int[] indices)
    {
        (this.name, this.vertices, this.indices) = (name, vertices, indices);
        bounds = Bounds.Of(vertices);
    }

    public Bounds bounds { get; }
    public int triangles => indices.Length / 3;

    /// <summary>A finished part, turned from the gunsmith's millimetres into the scene's metres.</summary>
    public static Mesh From(MeshData data, string name = "")
    {
        var vertices = new Vertex[data.Positions.Count];
        for (var i = 0; i < vertices.Length; i++)
            vertices[i] = new(ToScene(data.Positions[i]) / 1000, ToScene(data.Normals[i]), default, data.Materials[i], data.WearLight[i].X, data.WearLight[i].Y);
        var indices = data.Indices.ToArray();
        for (var i = 0; i < indices.Length; i += 3) (indices[i + 1], indices[i + 2]) = (indices[i + 2], indices[i + 1]);
        return new Mesh(name, vertices, indices);
    }

    /// <summary>The gun's axes (to the muzzle, up, to its right) in the scene's (right, up, forward).</summary>
    public static Vector3 ToScene(Vector3 gun) => new(gun.Z, gun.Y, gun.X);

    public void Dispose() => (vertices, indices) = ([], []);
}
