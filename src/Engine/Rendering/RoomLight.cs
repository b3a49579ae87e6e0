using System.Numerics;
using Tolerance.Engine.Baking;

namespace Tolerance.Engine;

/// <summary>A room's walls and furniture with the light of its lamps in them, and the light in its air.</summary>
public sealed class RoomLight : IAsset
{
    internal readonly PixelTexture Picture;
    internal readonly float Brightest;
    internal readonly LightProbes Probes;

    /// <summary>What was lit, ready to draw.</summary>
    public Mesh mesh { get; }

    internal RoomLight(Vertex[] vertices, int[] indices, PixelTexture picture, float brightest, LightProbes probes, Matrix4x4 toPattern)
    {
        (Picture, Brightest, Probes) = (picture, brightest, probes);
        mesh = new Mesh("room", vertices, indices) { ToPattern = toPattern };
    }

    /// <summary>
    /// Lights a mesh, which must be at the room's own origin, with all baked lamps below an object.
    /// </summary>
    /// <param name="shadowsOnly">Things that stand in the room's light but are drawn by themselves.</param>
    /// <param name="sky">Light from where the room is open.</param>
    /// <param name="texel">Metres between two points whose light is worked out.</param>
    public static RoomLight Bake(Mesh mesh, SceneObject lamps, Vector3 sky, float texel, params IEnumerable<MeshRenderer> shadowsOnly)
    {
        var blockers = new List<Vector3>();
        foreach (var renderer in shadowsOnly)
        {
            var place = renderer.transform.localToWorld;
            if (renderer.mesh is not { } shape) continue;
            foreach (var index in shape.Indices) blockers.Add(Vector3.Transform(shape.Vertices[index].Position, place));
        }
        var lights = lamps.GetComponentsInChildren<Light>(includeInactive: true).FindAll(static l => l.baked || l.shadows).ConvertAll(BakedLamp.From);
        return new LightBaker(mesh.Vertices.ToArray(), mesh.Indices.ToArray(), System.Runtime.InteropServices.CollectionsMarshal.AsSpan(blockers), [.. lights], sky, texel).Run(mesh.ToPattern);
    }
}
