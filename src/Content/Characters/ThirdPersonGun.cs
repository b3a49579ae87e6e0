using System.Numerics;
using Tolerance.Content.Guns;
using Tolerance.Content.Rooms;
using Tolerance.Engine;
using Tolerance.Engine.Geometry;
using Tolerance.Game.Guns;

namespace Tolerance.Content.Characters;

/// <summary>A third-person gun and its grip points, in the gun's space: metres, z forward.</summary>
public sealed class ThirdPersonGun : Component
{
    public GunID gun;
    /// <summary>The web of the shooting hand, the sight, the muzzle, the butt, and the support hand under the fore-end.</summary>
    public Vector3 hand, sight, muzzle, butt, fore;
    /// <summary>How far back the support hand goes while the gun is lowered.</summary>
    public Vector3 near;
    /// <summary>The mouth of the magazine well.</summary>
    public Vector3 well;
    public Transform? magazine;
    public bool isShouldered, isPistol, isBlade;

    /// <summary>The magazine's local position when seated.</summary>
    public Vector3 magazineRest;
    public Bounds bounds;

    /// <summary>Builds the stock gun's low-poly model.</summary>
    public static ThirdPersonGun Make(GunID gun, Transform? parent = null)
    {
        GunAssembly assembly = Props.Assemble(gun);
        ThirdPersonGun held = Begin(GunBuild.Default(gun), parent);
        (Mesh body, Mesh? loose) = held.Measure(assembly);
        Show("Gun", body);
        if (loose is not null) held.magazine = Show("Magazine", loose);
        return held;

        Transform Show(string name, Mesh mesh)
        {
            var renderer = new SceneObject(name, held.transform).AddComponent<MeshRenderer>();
            (renderer.mesh, renderer.sharedMaterial) = (mesh, Props.Plain);
            return renderer.transform;
        }
    }

    /// <summary>A gun with the parts and finishes that its owner gave it.</summary>
    public static ThirdPersonGun Make(GunBuild build, Transform? parent = null)
    {
        ThirdPersonGun held = Begin(build, parent);
        (_, Mesh? loose) = held.Measure(Props.Assemble(build));
        GunDisplay model = SceneObject.Instantiate(GunManager.instance.gunAssets.displays[build.Gun], held.transform);
        model.transform.SetLocalPose(Vector3.Zero, Quaternion.Identity);
        model.Show(build);
        model.sceneObject.SetActive(true);
        if (loose is not null && model.gunDisplayParts.Find(static part => part.partCategory == PART_CATEGORY.MAGAZINE)?.activePart is { } magazine)
            (held.magazine, held.magazineRest) = (magazine.mainObj.transform, magazine.mainObj.transform.localPosition);
        return held;
    }

    private static ThirdPersonGun Begin(GunBuild build, Transform? parent)
    {
        var held = new SceneObject(build.Gun.ToString(), parent).AddComponent<ThirdPersonGun>();
        (held.gun, held.build) = (build.Gun, build);
        return held;
    }

    /// <summary>The build that it shows; its muzzle device decides on the flash.</summary>
    public GunBuild build = null!;
    /// <summary>Whether the muzzle flash lights the surroundings.</summary>
    public bool lightsUp = true;
    [NotCloned] private ParticleGroupObject? flash;

    /// <summary>Plays the muzzle flash.</summary>
    public void Flash()
    {
        if (flash is null && Ammunition.FlashOf(build) is { } template)
        {
            flash = SceneObject.Instantiate(template, transform);
            flash.transform.localPosition = muzzle;
            flash.sceneObject.SetLayerRecursively(sceneObject.layer);
            if (!lightsUp) foreach (ParticleSystem system in flash.particles) system.light = null;
        }
        flash?.Play();
    }

    private static float Length(List<(MeshData Data, Matrix4x4 Place)> parts)
    {
        float low = 0, high = 0;
        foreach (var (data, position) in parts)
            foreach (var point in data.Positions)
            {
                var x = Vector3.Transform(point, position).X * 0.001f;
                (low, high) = low == high ? (x, x + 1e-5f) : (MathF.Min(low, x), MathF.Max(high, x));
            }
        return high - low;
    }

    private static bool IsMagazinePiece(Piece? piece) => piece != null && (piece.Name == Moves.Magazine || IsMagazinePiece(piece.Parent));

    /// <returns>The gun's mesh, and its removable magazine if it has one.</returns>
    private (Mesh Body, Mesh? Loose) Measure(GunAssembly assembly)
    {
        List<(MeshData, Matrix4x4)> still = [], apart = [];
        foreach (FittedPart fitted in assembly.Parts)
            foreach (Piece piece in fitted.Part.Pieces) (IsMagazinePiece(piece) ? apart : still).Add((piece.Mesh, fitted.TransformOf(piece)));
        // A tube below the barrel stays where it is.
        if (Length(apart) > 0.22f) { still.AddRange(apart); apart.Clear(); }
        Mesh body = Mesh.From(still, "Gun");
        Mesh? loose = apart.Sum(static part => part.Item1.Triangles) > 0 ? Mesh.From(apart, "Magazine") : null;
        bounds = body.bounds;
        hand = Point("hand", Vector3.Zero);
        muzzle = Point("fire", new(0, 0, body.bounds.Max.Z));
        sight = Point("aim", hand + new Vector3(0, 0.06f, 0));
        butt = new(0, hand.Y + 0.01f, body.bounds.Min.Z);
        isBlade = GunTraits.Of(gun).IsThrown;
        isShouldered = hand.Z - butt.Z > 0.13f;
        isPistol = GunObject.IsPistol(gun, hand.Z - butt.Z, Point("MUZZLE", muzzle).Z - hand.Z);
        well = loose is { } box ? box.bounds.Center with { Y = box.bounds.Max.Y - 0.02f } : hand + new Vector3(0, -0.03f, 0.06f);
        if (isShouldered) butt.Y = Middle(body, butt.Z, 0.03f).Y;

        // The support hand goes as far forward as an arm reaches, but not past the fore-end and not onto the magazine.
        float min = MathF.Max(hand.Z + 0.13f, loose?.bounds.Max.Z + 0.05f ?? 0), max = muzzle.Z - 0.05f;
        for (var z = min; z < max; z += 0.02f)
            if (Section(body, z, 0.012f) is var (low, high) && high - low < 0.024f) { max = z - 0.045f; break; }
        var at = MathF.Max(MathF.Min(MathF.Min(hand.Z + 0.36f, butt.Z + 0.62f), max), min);
        fore = new(0, Section(body, at, 0.02f).Low, at);
        at = MathF.Max(MathF.Min(at, hand.Z + 0.27f), min);
        near = new(0, Section(body, at, 0.02f).Low, at);
        return (body, loose);

        Vector3 Point(string name, Vector3 otherwise) =>
            assembly.Sockets.ContainsKey(name) ? Vector3.Transform(assembly.Point(name), Mesh.ModelToScene) * 0.001f : otherwise;
    }

    private static Vector3 Middle(Mesh mesh, float z, float reach)
    {
        var (low, high) = Section(mesh, z, reach);
        return new(0, (low + high) / 2, z);
    }

    /// <summary>The gun's vertical extent in a slice around z.</summary>
    private static (float Low, float High) Section(Mesh mesh, float z, float reach)
    {
        float low = float.MaxValue, high = float.MinValue;
        var vertices = mesh.Vertices;
        var order = mesh.Indices;
        for (var i = 0; i < order.Length; i += 3)
        {
            Vector3 a = vertices[order[i]].Position, b = vertices[order[i + 1]].Position, c = vertices[order[i + 2]].Position;
            if (MathF.Min(a.Z, MathF.Min(b.Z, c.Z)) > z + reach || MathF.Max(a.Z, MathF.Max(b.Z, c.Z)) < z - reach) continue;
            low = MathF.Min(low, MathF.Min(a.Y, MathF.Min(b.Y, c.Y)));
            high = MathF.Max(high, MathF.Max(a.Y, MathF.Max(b.Y, c.Y)));
        }
        return low > high ? (-0.02f, 0.02f) : (low, high);
    }
}
