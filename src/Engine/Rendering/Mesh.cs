using System.Numerics;
using Tolerance.Engine.Geometry;
using Tolerance.Engine.Gpu;

namespace Tolerance.Engine;

/// <summary>Triangles with their materials baked in. Plain data until first drawn; make it on any thread.</summary>
public sealed class Mesh : IAsset, IDisposable
{
    private static readonly VertexField[] Fields = Vertex.Fields;

    private Vertex[] vertices;
    private int[] indices;
    private GpuMesh? card;
    private MeshLevel[] levels;
    private Reduced? reduced;

    /// <summary>Triangles below which coarser forms gain nothing.</summary>
    private const int WorthReducing = 200;

    private sealed record Reduced((int[] Indices, MeshLevel[] Levels) Made)
    {
        public int[] Indices => Made.Indices;
        public MeshLevel[] Levels => Made.Levels;
    }

    public string name;

    /// <param name="indices">Three to a triangle, clockwise as seen from outside.</param>
    /// <param name="mapped">The vertices say where on a picture they lie; otherwise pictures are projected from three sides.</param>
    public Mesh(string name, Vertex[] vertices, int[] indices, bool mapped = false)
    {
        (this.name, this.vertices, this.indices, this.mapped) = (name, vertices, indices, mapped);
        bounds = Bounds.Of(vertices);
        levels = [new(0, indices.Length, 0)];
    }

    public bool mapped { get; }
    public Bounds bounds { get; }
    public int triangles => indices.Length / 3;
    public ReadOnlySpan<Vertex> Vertices => vertices;
    public ReadOnlySpan<int> Indices => indices;

    /// <summary>A finished part, turned from the gunsmith's millimetres into the scene's metres.</summary>
    public static Mesh From(MeshData data, string name = "") => From([(data, Matrix4x4.Identity)], name);

    /// <summary>Several parts as one mesh, each put in its place in the gunsmith's frame.</summary>
    public static Mesh From(IEnumerable<(MeshData Data, Matrix4x4 Place)> parts, string name = "") => From(parts, GunToScene, 0.001f, name);

    /// <summary>Walls and furniture, drawn in centimetres with x to the right, y up and z towards the viewer.</summary>
    /// <param name="seenFrom">Leaves away what turns its back on this place, for rooms that are always looked at from one side.</param>
    public static Mesh FromRoom(IEnumerable<MeshData> parts, string name = "", Vector3? seenFrom = null)
    {
        var mesh = From(parts.Select(p => (p, Matrix4x4.Identity)), RoomToScene, 0.01f, name);
        if (seenFrom is not { } eye) return mesh;
        var kept = new List<int>();
        for (var i = 0; i < mesh.indices.Length; i += 3)
        {
            Vector3 a = mesh.vertices[mesh.indices[i]].Position, b = mesh.vertices[mesh.indices[i + 1]].Position, c = mesh.vertices[mesh.indices[i + 2]].Position;
            if (Vector3.Dot(Vector3.Cross(b - a, c - a), eye - a) > 0) kept.AddRange(mesh.indices.AsSpan(i, 3));
        }
        return new Mesh(name, mesh.vertices, [.. kept]) { ToPattern = mesh.ToPattern };
    }

    private static Mesh From(IEnumerable<(MeshData Data, Matrix4x4 Place)> parts, Matrix4x4 axes, float unit, string name)
    {
        var vertices = new List<Vertex>();
        var indices = new List<int>();
        foreach (var (data, place) in parts)
        {
            var first = vertices.Count;
            var turn = place * axes;
            for (var i = 0; i < data.Positions.Count; i++)
                vertices.Add(new(Vector3.Transform(data.Positions[i], turn) * unit, Vector3.TransformNormal(data.Normals[i], turn), default, data.Materials[i],
                    data.WearLight[i].X, data.WearLight[i].Y));
            // The scene is the mirror image of the workbench, so triangles run the other way round.
            for (var i = 0; i < data.Indices.Count; i += 3)
            {
                indices.Add(first + data.Indices[i]);
                indices.Add(first + data.Indices[i + 2]);
                indices.Add(first + data.Indices[i + 1]);
            }
        }
        return new Mesh(name, [.. vertices], [.. indices]) { ToPattern = axes * Matrix4x4.CreateScale(1000) };
    }

    /// <summary>From the gun's axes (to the muzzle, up, to its right) to the scene's (right, up, forward), and back: it is its own inverse.</summary>
    public static readonly Matrix4x4 GunToScene = new(0, 0, 1, 0, 0, 1, 0, 0, 1, 0, 0, 0, 0, 0, 0, 1);
    private static readonly Matrix4x4 RoomToScene = Matrix4x4.CreateScale(1, 1, -1);

    /// <summary>Into the millimetres in which reliefs and patterns lie.</summary>
    internal Matrix4x4 ToPattern { get; init; } = Matrix4x4.CreateScale(1000);

    /// <summary>Its vertices point into a picture of the room's light, which coarser forms would smear.</summary>
    internal bool HoldsLight { get; init; }

    /// <summary>Changes when coarser forms have become ready.</summary>
    internal int Version => Volatile.Read(ref reduced) == null ? 0 : 1;

    /// <summary>Draws the coarsest form that strays no further from the true one than allowed, in metres.</summary>
    internal void Draw(float allowedError)
    {
        if (card == null)
        {
            card = new GpuMesh(Vertex.Size, Fields);
            card.Fill<Vertex>(vertices, indices, once: true);
            if (indices.Length > WorthReducing * 3 && !mapped && !HoldsLight) Reduce();
        }
        if (reduced is { } made && levels.Length == 1)
        {
            levels = made.Levels;
            card.Fill<Vertex>(vertices, made.Indices, once: true);
        }
        var level = levels.Length - 1;
        while (level > 0 && levels[level].Error > allowedError) level--;
        card.Draw(levels[level].First, levels[level].Count);
    }

    private void Reduce() => _ = Task.Run(() => Volatile.Write(ref reduced, new Reduced(MeshReducer.Reduce(vertices, indices, (0.0002f, 0.97f), (0.0006f, 0.94f), (0.002f, 0.8f), (0.006f, 0.5f)))));

    public void Dispose()
    {
        card?.Release();
        (vertices, indices, card) = ([], [], null);
    }
}
