using System.Numerics;
using Tolerance.Content.Guns;
using Tolerance.Engine;
using Tolerance.Engine.Geometry;

namespace Tolerance.Content.Rooms;

/// <summary>Shared helpers and materials for room props.</summary>
internal static class Props
{
    public static readonly Material Plain = new(Shader.lit, "as made"), Room = new(Shader.lit, "room"), Glass = new(Shader.lens, "glass");

    /// <summary>A gun as one static mesh: its default parts plus the named removable ones.</summary>
    public static MeshRenderer Gun(GunID gun, SceneObject parent, bool coarse = true, params string[] extras)
    {
        var assembly = Assemble(gun, coarse, extras);
        var renderer = Put(parent, gun.ToString(), MeshOf(assembly, gun), Plain);
        if (!coarse) AddLenses(assembly, renderer);
        return renderer;
    }

    private static Mesh MeshOf(GunAssembly assembly, GunID gun) =>
        Mesh.From(assembly.Parts.SelectMany(fitted => fitted.Part.Pieces.Select(piece => (piece.Mesh, fitted.TransformOf(piece)))), gun.ToString());

    private static void AddLenses(GunAssembly assembly, MeshRenderer renderer)
    {
        foreach (var fitted in assembly.Parts)
            foreach (var lens in fitted.Part.Lenses)
                Put(renderer.sceneObject, "Glass", Mesh.From([(lens.ToMesh(), lens.LocalMatrix * fitted.TransformOf(lens.On))], "glass"), Glass);
    }

    /// <summary>Builds a gun's parts and caches them; safe on any thread.</summary>
    public static GunAssembly Assemble(GunID gun, bool coarse = true, params string[] extras)
    {
        var build = new List<(string, string)>();
        foreach (var category in GameTables.Shipped.PartKits[gun].Categories)
        {
            var part = category.GunParts.FirstOrDefault(p => extras.Contains(p.Shared ?? p.Id))
                ?? (category.Removable ? null : category.GunParts[Math.Max(0, category.DefaultActivePartIndex)]);
            if (part != null) build.Add((category.PartCategory.ToString(), part.Shared ?? part.Id));
        }
        return GunKits.All[gun].Assemble(build, coarse);
    }

    /// <summary>The low-poly parts of a player's build.</summary>
    public static GunAssembly Assemble(GunBuild build) => GunKits.All[build.Gun].Assemble(
        from category in GameTables.Shipped.PartKits[build.Gun].Categories
        let part = category.GunParts.ElementAtOrDefault(build[category.PartCategory].Index)
        where part is not null
        select (category.PartCategory.ToString(), part.Shared ?? part.Id), coarse: true);

    /// <summary>The default rifle on the bench, until the player has saved a gun there.</summary>
    public static SceneObject DefaultGun(SceneObject parent)
    {
        var (assembly, mesh) = DefaultRifle.Value;
        var renderer = Put(parent, mesh.name, mesh, Plain);
        AddLenses(assembly, renderer);
        return renderer.sceneObject;
    }
    public static readonly string[] DefaultGunParts = ["STOCK_SKELETON", "BRAKE", "DOT_TUBE", "FORE_ANGLED"];
    private static readonly Lazy<(GunAssembly Assembly, Mesh Mesh)> DefaultRifle = new(static () =>
    {
        var assembly = Assemble(GunID.M4, coarse: false, DefaultGunParts);
        return (assembly, MeshOf(assembly, GunID.M4));
    });
    /// <summary>Builds the default rifle ahead of use; safe on any thread.</summary>
    public static void PreloadDefaultGun() => _ = DefaultRifle.Value;

    /// <summary>An emissive mesh, modelled in centimetres like a room.</summary>
    public static MeshRenderer Emissive(SceneObject parent, string name, string color, float strength, Action<Part> draw)
    {
        var part = new Part(name);
        draw(part);
        var light = Color.Hex(color);
        var gain = MathF.Sqrt(strength); // the shader squares colours
        var material = new Material(Shader.unlit, name) { color = new(light.r * gain, light.g * gain, light.b * gain) };
        var renderer = Put(parent, name, Mesh.FromRoom(part), material);
        renderer.castShadows = false;
        return renderer;
    }

    /// <summary>A square post with a foot, on which a gun can lie.</summary>
    public static MeshRenderer Post(SceneObject parent, Vector3 position, float height)
    {
        MeshRenderer post = Put(parent, "Post", part =>
        {
            part.Slab(RoomMaterials.BlackSteel, Shape.Rect(-38, -38, 76, 76, 3), 0, 8, 1.5f, Face.Top);
            part.Slab(RoomMaterials.Steel, Shape.Rect(-5, -5, 10, 10, 1), 8, height * 1000, 1, Face.Top);
        });
        post.transform.localPosition = position;
        return post;
    }

    /// <summary>Builds one mesh in gun modelling space: x forward, y up, z right, in millimetres.</summary>
    public static Mesh Draw(string name, Action<Part> draw)
    {
        var part = new Part(name);
        draw(part);
        return Mesh.From(part.Pieces.Select(static piece => (piece.Mesh, piece.PartMatrix())), name);
    }

    public static MeshRenderer Put(SceneObject? parent, string name, Action<Part> draw) => Put(parent, name, Draw(name, draw), Plain);

    public static MeshRenderer Put(SceneObject? parent, string name, Mesh mesh, Material material)
    {
        var renderer = new SceneObject(name, parent?.transform).AddComponent<MeshRenderer>();
        (renderer.mesh, renderer.sharedMaterial) = (mesh, material);
        return renderer;
    }
}
