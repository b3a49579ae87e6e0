using System.Numerics;
using System.Runtime.InteropServices;
using Tolerance.Engine.Baking;

namespace Tolerance.Engine;

/// <summary>The light of a room's lamps on its walls and furniture, and in its air.</summary>
public sealed class RoomLight : IAsset
{
    /// <summary>The light layer of walls and furniture. Lamps meant for other layers alone leave them as they are, which draws faster.</summary>
    public const uint Layer = 1u << 30;

    internal readonly PixelTexture Picture;
    internal readonly float Brightest;
    internal readonly LightProbes Probes;
    internal readonly Bounds Bounds;

    /// <summary>What was lit, ready to draw, in the order in which it was handed in.</summary>
    public IReadOnlyList<Mesh> meshes { get; }

    internal RoomLight(Mesh[] meshes, PixelTexture picture, float brightest, LightProbes probes, Bounds bounds) =>
        (this.meshes, Picture, Brightest, Probes, Bounds) = (meshes, picture, brightest, probes, bounds);

    /// <summary>
    /// Lights what stands still in a room, all drawn around the room's own origin, with the lamps below an object. Separate meshes
    /// are drawn faster where few of them are in view or in reach of the key light.
    /// </summary>
    /// <param name="sky">Light from where the room is open.</param>
    /// <param name="texel">Metres between two points whose light is worked out.</param>
    /// <param name="shadowsOnly">Things that stand in the light but are drawn by themselves.</param>
    public static RoomLight Bake(IReadOnlyList<Mesh> meshes, SceneObject lamps, Vector3 sky, float texel, params IEnumerable<MeshRenderer> shadowsOnly)
    {
        var blockers = new List<Vector3>();
        foreach (var renderer in shadowsOnly)
        {
            var place = renderer.transform.localToWorld;
            if (renderer.mesh is not { } shape) continue;
            foreach (var index in shape.Indices) blockers.Add(Vector3.Transform(shape.Vertices[index].Position, place));
        }
        var lights = lamps.GetComponentsInChildren<Light>(includeInactive: true).FindAll(static l => l.baked || l.shadows).ConvertAll(BakedLamp.From);
        return new LightBaker(meshes, CollectionsMarshal.AsSpan(blockers), [.. lights], sky, texel).Run();
    }

    /// <summary>Puts the room into the scene.</summary>
    public void AddTo(SceneObject parent, Material material)
    {
        parent.AddComponent<RoomAir>().light = this;
        foreach (var mesh in meshes)
        {
            var renderer = new SceneObject(mesh.name, parent.transform).AddComponent<MeshRenderer>();
            renderer.mesh = mesh;
            renderer.roomLight = this;
            renderer.sharedMaterial = material;
            renderer.castShadows = false; // they are in the picture
            renderer.lightLayers = Layer;
        }
    }
}

/// <summary>Lets what moves through a room be lit by its lamps.</summary>
public sealed class RoomAir : Component
{
    public RoomLight? light;

    protected override void OnEnable() => Stage.Rooms.Add(this);
    protected override void OnDisable() => Stage.Rooms.Remove(this);
}
