using System.Numerics;
using System.Runtime.InteropServices;
using Tolerance.Engine.Baking;

namespace Tolerance.Engine;

/// <summary>The baked lighting of a room: a lightmap for its static meshes and light probes for dynamic objects.</summary>
public sealed class BakedLighting : IAsset
{
    /// <summary>The light layer of lightmapped meshes. Lights that exclude it keep them on the cheapest shader variant.</summary>
    public const uint Layer = 1u << 30;

    internal readonly PixelTexture Texture;
    internal readonly float Range;
    internal readonly LightProbes Probes;
    internal readonly Bounds Bounds;

    /// <summary>The baked meshes with lightmap UVs, in their original order.</summary>
    public IReadOnlyList<Mesh> meshes { get; }

    internal BakedLighting(Mesh[] meshes, PixelTexture texture, float range, LightProbes probes, Bounds bounds) =>
        (this.meshes, Texture, Range, Probes, Bounds) = (meshes, texture, range, probes, bounds);

    /// <summary>Bakes static meshes, all in the room's local space, with the lights below an object. Separate meshes can be culled separately.</summary>
    /// <param name="sky">Radiance from where the room is open.</param>
    /// <param name="texel">Lightmap texel size in metres.</param>
    /// <param name="shadowsOnly">More meshes in that space, which cast baked shadows but are not lightmapped.</param>
    public static BakedLighting Bake(IReadOnlyList<Mesh> meshes, SceneObject lightRoot, Vector3 sky, float texel, params IEnumerable<Mesh> shadowsOnly)
    {
        var occluders = new List<Vector3>();
        foreach (var mesh in shadowsOnly)
            foreach (var index in mesh.Indices) occluders.Add(mesh.Vertices[index].Position);
        var lights = lightRoot.GetComponentsInChildren<Light>(includeInactive: true).FindAll(static l => l.baked || l.shadows).ConvertAll(BakeLight.From);
        return new LightmapBaker(meshes, CollectionsMarshal.AsSpan(occluders), [.. lights], sky, texel).Run();
    }

    /// <summary>Adds the meshes and the probe volume to the scene.</summary>
    public void AddTo(SceneObject parent, Material material)
    {
        parent.AddComponent<LightProbeVolume>().lighting = this;
        foreach (var mesh in meshes)
        {
            var renderer = new SceneObject(mesh.name, parent.transform).AddComponent<MeshRenderer>();
            renderer.mesh = mesh;
            renderer.bakedLighting = this;
            renderer.sharedMaterial = material;
            renderer.castShadows = false; // their shadows are baked
            renderer.lightLayers = Layer;
        }
    }
}

/// <summary>Makes a room's light probes available to the dynamic objects inside it.</summary>
public sealed class LightProbeVolume : Component
{
    public BakedLighting? lighting;

    protected override void OnEnable() => RenderScene.ProbeVolumes.Add(this);
    protected override void OnDisable() => RenderScene.ProbeVolumes.Remove(this);
}
