using System.Numerics;
using Tolerance.Content.Rooms;
using Tolerance.Engine;
using Tolerance.Engine.Geometry;

namespace Tolerance.Content.Targets;

/// <summary>Materials and modelling helpers for targets, in millimetres as the shooter sees them: x right, y up, z towards the shooter.</summary>
internal static class TargetParts
{
    public static readonly Substance
        Plywood = new(0xFF9A7C55, 0, 0.75f, Grain.Wood, 1.57f, Paintable: false),
        Board = new(0xFF7E8284, 0.2f, 0.55f, Grain.Fine, 1.5f, Paintable: false),
        Steel = new(0xFF5C6063, 0.85f, 0.48f, Grain.Fine, 1.5f, Paintable: false),
        DarkSteel = new(0xFF2C3033, 0.6f, 0.5f, Grain.Fine, 1.2f, Paintable: false),
        Yellow = new(0xFFC99A2E, 0.1f, 0.5f, Grain.Fine, 1, Paintable: false);

    /// <summary>A flat cutout with a texture on its front.</summary>
    /// <param name="smoothness">0 is paper, 0.5 is painted steel.</param>
    public static MeshRenderer Cutout(SceneObject parent, string name, TargetArtwork print, Shape outline,
        float thickness, Substance edge, float smoothness = 0.25f, float metal = 0)
    {
        var data = new MeshData();
        data.Add(AsSeen(Solids.Plate(outline, -thickness, 0, 0)), edge);
        var cut = Mesh.From(data, name);
        Vertex[] vertices = cut.Vertices.ToArray();
        foreach (ref Vertex vertex in vertices.AsSpan())
        {
            if (vertex.Normal.Z > -0.9f) continue;
            vertex.Color |= 0xFF000000; // the print covers the front alone
            vertex.Uv = new(0.5f + vertex.Position.X * 1000 / print.Size.X, 1 - vertex.Position.Y * 1000 / print.Size.Y);
        }
        var material = new Material(Shader.lit, name) { mainTexture = print.Finish() };
        material.SetFloat(Material.Smoothness, smoothness);
        material.SetFloat(Material.Metallic, metal);
        return Props.Put(parent, name, new Mesh(name, vertices, cut.Indices.ToArray(), hasUv: true), material);
    }

    /// <summary>Builds untextured geometry as one mesh.</summary>
    public static MeshRenderer Make(SceneObject parent, string name, Action<Part> draw) =>
        Props.Put(parent, name, part => part.At(0, 0, 0, () => draw(part), yaw: -90));

    /// <summary>An empty child at a local position in metres.</summary>
    public static SceneObject Node(SceneObject parent, string name, float x = 0, float y = 0, float z = 0)
    {
        var node = new SceneObject(name, parent.transform);
        node.transform.localPosition = new(x, y, z);
        return node;
    }

    public static BoxCollider Hitbox(SceneObject parent, string name, Vector3 center, Vector3 size, PhysicsMaterial surface)
    {
        var zone = Node(parent, name, center.X, center.Y, center.Z).AddComponent<BoxCollider>();
        (zone.size, zone.sharedMaterial) = (size, surface);
        return zone;
    }

    private static Surface AsSeen(Surface surface) => surface.Map(static p => new(-p.Z, p.Y, p.X));
}
