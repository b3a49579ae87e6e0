using System.Numerics;
using System.Runtime.CompilerServices;
using Tolerance.Engine;
using Tolerance.Engine.Geometry;

namespace Tolerance.Content.Guns;

/// <summary>
/// A part prepared for instantiation, with its meshes merged per moving piece and finish slot. Plain data that can be built on any thread and is shared by all
/// guns that use the part.
/// </summary>
internal sealed class PartBlueprint
{
    /// <param name="Parent">-1 for the part itself.</param>
    public sealed record Node(string Name, int Parent, LocalPose Pose, Travel Travel, List<(string Cover, Mesh Mesh)> Meshes);
    public sealed record Point(string Name, int On, LocalPose Pose, float Run);
    public sealed record Pane(int On, LocalPose Pose, Mesh Mesh, Glass Glass);
    public readonly record struct LocalPose(Vector3 Position, Quaternion Rotation);

    private static readonly ConditionalWeakTable<Part, PartBlueprint> AnimatedCache = [], StaticCache = [];

    /// <summary>Node 0 is the part's root.</summary>
    public readonly List<Node> Nodes = [];
    public readonly List<Point> Points = [];
    public readonly List<Pane> Panes = [];
    public readonly List<(string Socket, bool Optional, PartBlueprint Part)> Companions = [];
    public readonly List<(string Socket, PartBlueprint Part)> Adapters = [];

    /// <param name="moves">Keeps every moving piece as a separate node; otherwise only folding sights, whose pose depends on the build.</param>
    public static PartBlueprint Of(Part part, bool moves) => (moves ? AnimatedCache : StaticCache).GetValue(part, drawn => new PartBlueprint(drawn, moves));

    private PartBlueprint(Part part, bool moves)
    {
        var homes = new Dictionary<Piece, (int Node, Matrix4x4 Place)>();
        var meshes = new List<Dictionary<string, List<(MeshData, Matrix4x4)>>>();
        AddNode("", -1, Matrix4x4.Identity, Travel.None);
        foreach (Piece piece in part.Pieces)
        {
            (int node, Matrix4x4 matrix) = piece.Parent is { } parent ? homes[parent] : (0, Matrix4x4.Identity);
            matrix = piece.LocalMatrix * matrix;
            if (moves ? piece.Name != "" : piece.Name == Moves.SightFold)
                (node, matrix) = (AddNode(piece.Name, node, matrix, piece.Travel), Matrix4x4.Identity);
            homes[piece] = (node, matrix);
            if (piece.Mesh.Triangles == 0) continue;
            if (!meshes[node].TryGetValue(piece.Cover, out var joined)) meshes[node][piece.Cover] = joined = [];
            joined.Add((piece.Mesh, matrix));
        }
        for (int i = 0; i < Nodes.Count; i++)
            foreach (var (cover, joined) in meshes[i]) Nodes[i].Meshes.Add((cover, Mesh.From(joined, $"{part.Name} {Nodes[i].Name}{cover}")));

        foreach (var (name, socket) in part.Sockets)
        {
            (int node, Matrix4x4 matrix) = homes[socket.On];
            Points.Add(new(name, node, ToScene(socket.LocalMatrix * matrix), socket.Run / 1000));
        }
        foreach (Lens lens in part.Lenses)
        {
            (int node, Matrix4x4 matrix) = homes[lens.On];
            Panes.Add(new(node, ToScene(lens.LocalMatrix * matrix), Mesh.From(lens.ToMesh(), part.Name + " glass"), lens.Glass));
        }
        foreach (var (socket, adapter) in part.Adapters) Adapters.Add((socket, Of(adapter, moves)));
        foreach (Companion companion in part.Companions) Companions.Add((companion.Socket, companion.Optional, Of(companion.Part, moves)));

        int AddNode(string name, int parent, Matrix4x4 matrix, Travel travel)
        {
            Nodes.Add(new(name, parent, ToScene(matrix), travel, []));
            meshes.Add([]);
            return Nodes.Count - 1;
        }
    }

    /// <summary>Converts a transform from modelling space (millimetres) to a local scene pose.</summary>
    private static LocalPose ToScene(Matrix4x4 matrix)
    {
        Matrix4x4 turned = Mesh.ModelToScene * matrix * Mesh.ModelToScene;
        return new(turned.Translation / 1000, Quaternion.Normalize(Quaternion.CreateFromRotationMatrix(turned)));
    }
}
