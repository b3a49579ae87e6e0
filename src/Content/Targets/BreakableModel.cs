using System.Numerics;
using Tolerance.Content.Rooms;
using Tolerance.Engine;
using Tolerance.Engine.Geometry;
using Tolerance.Game;

namespace Tolerance.Content.Targets;

/// <summary>A breakable's model and fracture settings.</summary>
/// <param name="Density">In kilograms per litre.</param>
/// <param name="Count">The fragment count of its largest part; smaller parts get fewer.</param>
internal sealed record BreakableRecipe(PhysicsMaterial Surface, float Density, int Count, Action<Part> Draw)
{
    /// <summary>Splinters along the grain.</summary>
    public bool Wood { get; init; }
    public bool Glass { get; init; }
    /// <summary>Vertex colouring by position.</summary>
    public Func<Vector3, Substance, Substance>? Paint { get; init; }
    /// <summary>Fracture seed points; scattered evenly if null.</summary>
    public Vector3[]? Seeds { get; init; }
    /// <summary>How many of its materials are visible while intact.</summary>
    public int Skins { get; init; } = int.MaxValue;
}

/// <summary>The meshes of a breakable, intact and fractured. Plain data, so any thread may build them.</summary>
internal sealed class BreakableModel
{
    private static readonly Material Clear = new(Shader.lit, "glass") { color = new(1, 1, 1, 0.38f) };

    private readonly string name;
    private readonly BreakableRecipe recipe;
    private readonly Func<Substance, Substance> inside;
    private readonly Mesh whole;
    private readonly (Mesh Mesh, Vector3 Place, float Mass)[] pieces;

    /// <param name="inside">Maps an outer material to that of its fracture faces.</param>
    public BreakableModel(string name, BreakableRecipe recipe, Func<Substance, Substance> inside)
    {
        (this.name, this.recipe, this.inside) = (name, recipe, inside);
        var part = new Part(name);
        recipe.Draw(part);
        MeshData[] parts = [.. part.Pieces.Where(static piece => piece.Mesh.Triangles > 0).Select(InPlace)];
        float largest = parts.Max(static mesh => Volume(Box(mesh)));
        IEnumerable<Fragment> fragments = parts.SelectMany((mesh, i) => Break(mesh, i, MathF.Sqrt(Volume(Box(mesh)) / largest)));
        pieces = [.. fragments.Select(fragment => (
            Finish([fragment.Mesh], fragment.Center),
            Vector3.Transform(fragment.Center, Mesh.ModelToScene) * 0.001f,
            Math.Clamp(fragment.Volume * 1e-6f * recipe.Density, 0.02f, 8)))];
        if (recipe.Skins == 1)
            foreach (MeshData mesh in parts) mesh.Indices.RemoveAll(index => mesh.Materials[index] != mesh.Materials[0]);
        whole = Finish(parts, Vector3.Zero);
    }

    public SceneObject Build()
    {
        var thing = new SceneObject(name);
        // Before the destructible itself: a contact reaches it first.
        var shattering = thing.AddComponent<Shattering>();
        var breakable = shattering.breakable = thing.AddComponent<FractureParent>();
        MeshRenderer form = Put(thing, "Whole", whole);
        var hull = thing.AddComponent<MeshCollider>();
        (hull.mesh, hull.convex, hull.sharedMaterial) = (new CollisionMesh(whole), true, recipe.Surface);
        breakable.col = hull;

        var rests = new SceneObject("Pieces", thing.transform);
        rests.SetActive(false);
        foreach ((Mesh mesh, Vector3 position, float mass) in pieces)
        {
            MeshRenderer piece = Put(rests, "Piece", mesh);
            piece.transform.localPosition = position;
            // Slightly undersized boxes, so that neighbouring fragments don't start out overlapping.
            var box = piece.sceneObject.AddComponent<BoxCollider>();
            (box.center, box.size, box.sharedMaterial) = (mesh.bounds.Center, Vector3.Max(mesh.bounds.Size * 0.8f, new(0.006f)), recipe.Surface);
            var body = piece.sceneObject.AddComponent<Rigidbody>();
            (body.mass, body.isKinematic) = (mass, true);
            var fragment = piece.sceneObject.AddComponent<FractureFragment>();
            fragment.intact = form.sceneObject;
            breakable.fragments.Add(fragment);
        }
        breakable.fragments[0].unfreezeAll = true;
        breakable.fragments[0].onUnfrozen.Bind(shattering, static it => it.Scatter());
        return thing;
    }

    private MeshRenderer Put(SceneObject parent, string part, Mesh mesh) => Props.Put(parent, part, mesh, recipe.Glass ? Clear : Props.Plain);

    private List<Fragment> Break(MeshData mesh, int number, float fraction)
    {
        var (min, max) = Box(mesh);
        Vector3 size = max - min;
        Vector3? fibres = !recipe.Wood ? null : size.X > size.Y && size.X > size.Z ? new(0.22f, 1, 1) : size.Y > size.Z ? new(1, 0.22f, 1) : new(1, 1, 0.22f);
        int count = Math.Max(1, (int)(recipe.Count * fraction + 0.5f));
        return Fracture.Break(mesh, recipe.Seeds ?? Fracture.Scatter(min, max, count, number + 3), inside, fibres, recipe.Skins);
    }

    private Mesh Finish(MeshData[] parts, Vector3 center)
    {
        if (recipe.Paint is { } paint)
            foreach (MeshData mesh in parts)
                for (int i = 0; i < mesh.Materials.Count; i++) mesh.Materials[i] = paint(mesh.Positions[i] + center, mesh.Materials[i]);
        return Mesh.From(parts.Select(static mesh => (mesh, Matrix4x4.Identity)), name);
    }

    private static MeshData InPlace(Piece piece)
    {
        (MeshData mesh, Matrix4x4 position) = (piece.Mesh, piece.PartMatrix());
        for (int i = 0; i < mesh.Positions.Count; i++)
            (mesh.Positions[i], mesh.Normals[i]) = (Vector3.Transform(mesh.Positions[i], position), Vector3.TransformNormal(mesh.Normals[i], position));
        return mesh;
    }

    private static (Vector3 Min, Vector3 Max) Box(MeshData mesh)
    {
        Vector3 min = new(float.MaxValue), max = new(float.MinValue);
        foreach (Vector3 p in mesh.Positions) (min, max) = (Vector3.Min(min, p), Vector3.Max(max, p));
        return (min, max);
    }

    private static float Volume((Vector3 Min, Vector3 Max) box) => (box.Max.X - box.Min.X) * (box.Max.Y - box.Min.Y) * (box.Max.Z - box.Min.Z);
}
