using System.Numerics;
using Tolerance.Engine;
using Tolerance.Engine.Geometry;

namespace Tolerance.Content.Rooms.Outdoors;

/// <summary>A reusable static prop: its mesh and, if it collides, its physics material.</summary>
internal sealed record StaticProp(Mesh Mesh, PhysicsMaterial? Surface)
{
    private CollisionMesh? collision;
    public CollisionMesh Collision => collision ??= new(Mesh);

    /// <summary>Modelled in centimetres, y up, its front towards +z.</summary>
    public static StaticProp Draw(string name, PhysicsMaterial? surface, Action<Part> draw)
    {
        var part = new Part(name);
        draw(part);
        return new(Mesh.FromRoom(part), surface);
    }
}

/// <summary>Collects the static geometry of an outdoor level and bakes its lighting, with denser lightmaps near the player.</summary>
internal sealed class LevelBuilder(string name, Daylight day)
{
    private readonly List<(Mesh Form, Matrix4x4 Place)> near = [], far = [], litPerPixel = [];
    private FoliageBuilder? plants;
    private List<Vector3> plantViewpoints = [];

    public SceneObject Root { get; } = new(name);

    /// <param name="yaw">Degrees to the right, seen from above.</param>
    /// <param name="distant">Gets a coarse lightmap.</param>
    public void Put(StaticProp prop, float x = 0, float y = 0, float z = 0, float yaw = 0, float scale = 1, bool distant = false) =>
        Put(prop, Matrix4x4.CreateScale(scale) * Matrix4x4.CreateFromQuaternion(Angles.ToRotation(0, yaw, 0)) * Matrix4x4.CreateTranslation(x, y, z),
            distant);

    public void Put(StaticProp prop, Matrix4x4 matrix, bool distant = false)
    {
        (distant ? far : near).Add((prop.Mesh, matrix));
        if (prop.Surface != null) AddCollider(prop, matrix);
    }

    /// <summary>Places a prop lit per pixel instead of by lightmap: right in front of the camera, or rounded, so that the map's seams would show.</summary>
    public void PutClose(StaticProp prop, float x, float y, float z, float yaw = 0)
    {
        var matrix = Matrix4x4.CreateFromQuaternion(Angles.ToRotation(0, yaw, 0)) * Matrix4x4.CreateTranslation(x, y, z);
        var shown = Show(prop.Mesh, Props.Plain);
        (shown.transform.localPosition, shown.transform.localRotation, shown.castShadows) = (new(x, y, z), Angles.ToRotation(0, yaw, 0), true);
        litPerPixel.Add((prop.Mesh, matrix));
        AddCollider(prop, matrix);
    }

    private void AddCollider(StaticProp prop, Matrix4x4 matrix)
    {
        var solid = new SceneObject(prop.Mesh.name, Root.transform);
        Matrix4x4.Decompose(matrix, out var scale, out var yaw, out var at);
        (solid.transform.localPosition, solid.transform.localRotation, solid.transform.localScale) = (at, yaw, scale);
        var collider = solid.AddComponent<MeshCollider>();
        (collider.mesh, collider.sharedMaterial) = (prop.Collision, prop.Surface);
    }

    /// <summary>An empty marker for a stand, a target, a waypoint or a cover point.</summary>
    public Transform AddMarker(string spot, float x, float y, float z, float yaw = 0, Transform? parent = null)
    {
        var made = new SceneObject(spot, parent ?? Root.transform).transform;
        (made.localPosition, made.localRotation) = (new(x, y, z), Angles.ToRotation(0, yaw, 0));
        return made;
    }

    /// <summary>Adds scenery without lightmap or collider: distant terrain, plants, water.</summary>
    public MeshRenderer Show(Mesh mesh, Material material)
    {
        var renderer = new SceneObject(mesh.name, Root.transform).AddComponent<MeshRenderer>();
        (renderer.mesh, renderer.sharedMaterial, renderer.castShadows) = (mesh, material, false);
        return renderer;
    }

    public void Show(IEnumerable<Mesh> meshes, Material material)
    {
        foreach (var mesh in meshes) Show(mesh, material);
    }

    /// <summary>Adds emissive geometry such as windows and bulbs, in its vertex colours; modelled like a prop.</summary>
    public void AddEmissive(string name, float strength, Action<Part> draw)
    {
        var renderer = Props.Emissive(Root, name, "#FFFFFF", strength, draw);
        renderer.sharedMaterial!.name = name;
    }

    /// <summary>Adds the plants. If the trail's markers already exist, those that can't be seen from the trail are culled.</summary>
    public void Add(FoliageBuilder foliage) => (plants, plantViewpoints) = (foliage, Viewpoints);

    /// <summary>The near shadow casters added so far, plus the given ones.</summary>
    public Occluders Obstacles(params IEnumerable<Mesh> more) => new([Mesh.Combine("Near", [.. near, .. litPerPixel]), .. more]);

    /// <summary>Camera positions along the trail.</summary>
    private List<Vector3> Viewpoints
    {
        get
        {
            const float Step = 4;
            List<Vector3> eyes = [];
            Vector3? last = null;
            for (var i = 1; Root.transform.Find($"Trail {i}") is { } stand; i++)
            {
                var here = stand.localPosition;
                if (last is { } from)
                    for (var (distance, whole) = (Step, Vector3.Distance(from, here)); distance < whole; distance += Step)
                        eyes.Add(Vector3.Lerp(from, here, distance / whole) + new Vector3(0, 1.6f, 0));
                eyes.AddRange([here + new Vector3(-0.2f, 1.5f, 0), here + new Vector3(0.2f, 1.7f, 0)]);
                last = here;
            }
            return eyes;
        }
    }

    /// <summary>All terrain and buildings added so far.</summary>
    public Mesh Occluders
    {
        get
        {
            var land = Root.GetComponentsInChildren<MeshRenderer>(includeInactive: true).Where(static shown => shown.sharedMaterial!.shader == Shader.scenery);
            return Mesh.Combine("Solid", [.. near, .. far, .. land.Select(static shown => (shown.mesh!, Matrix4x4.Identity))]);
        }
    }

    /// <summary>Call last: bakes the lighting of what is visible from the trail.</summary>
    /// <param name="texel">The lightmap texel size in metres near the player; <paramref name="farTexel"/> is that of distant props.</param>
    public SceneObject Finish(float texel, float farTexel = 0.6f)
    {
        day.AddTo(Root);
        List<Mesh> leaves = [];
        void Grow() => leaves = plants?.Build(this, plantViewpoints) ?? [];
        if (Graphics.isActive)
        {
            var eyes = new List<Vector3>();
            for (var i = 1; Root.transform.Find($"Trail {i}") is { } stand; i++)
                eyes.AddRange([stand.localPosition + new Vector3(0, 0.9f, 0), stand.localPosition + new Vector3(0, 2, 0)]);
            Mesh[] close = Split(Mesh.Combine("Near", near), eyes), distant = Split(Mesh.Combine("Far", far), eyes);
            Mesh[] crowns = plants is null ? [] : [plants.Crowns];
            BakedLighting? closeLight = null, distantLight = null;
            // Each group is shadowed by the other, and by the culled back faces.
            Jobs.Invoke(() => closeLight = Bake(close[0], texel, 10, [close[1], .. distant, .. crowns]),
                () => distantLight = far.Count > 0 ? Bake(distant[0], farTexel, 120, [distant[1], .. close, .. crowns]) : null, Grow);
            // The near group first: where both have light probes, the first ones count, and those of the far group stand wide apart.
            closeLight!.AddTo(Root, Props.Room);
            foreach (var renderer in Root.GetComponentsInChildren<MeshRenderer>(includeInactive: true)) renderer.drawsFirst |= renderer.bakedLighting != null;
            distantLight?.AddTo(Root, Props.Room);
        }
        else Grow();
        if (leaves.Count > 0) Show(leaves, FoliageAtlas.Leaves.Value);
        return Root;
    }

    private BakedLighting Bake(Mesh lit, float texel, float square, Mesh[] others) =>
        BakedLighting.Bake(lit.Chunk(square), Root, day.SkyLight, texel, others);

    /// <summary>Splits a mesh into faces that can be seen from the trail and the rest.</summary>
    private static Mesh[] Split(Mesh whole, List<Vector3> eyes)
    {
        var (seen, hidden) = RoomBuilder.SplitByFacing(whole, eyes);
        return [whole.Submesh(seen), whole.Submesh(hidden)];
    }
}
