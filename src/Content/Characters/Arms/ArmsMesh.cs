using System.Numerics;
using Tolerance.Engine;
using Tolerance.Engine.Geometry;

namespace Tolerance.Content.Characters.Arms;

/// <summary>Builds the first-person arm mesh of an outfit, in more detail than third-person characters get.</summary>
internal static class ArmsMesh
{
    /// <summary>Bind-pose position of the right arm; the left is mirrored.</summary>
    public static readonly Vector3 Origin = new(0.25f, 0, 0);
    /// <summary>Cover depth for culling: details on sleeves and gloves are only about two millimetres thick.</summary>
    private const float CoverDepth = 0.0016f;
    public const int Bones = (int)ArmBone.Count;

    public static readonly (Vector3 Place, Quaternion Turn)[] BindPose = MakeBindPose();

    private static (Vector3, Quaternion)[] MakeBindPose()
    {
        var rest = new (Vector3, Quaternion)[Bones * 2];
        Put(ArmBone.Upper, new(0, 0, -SleeveSdf.Lower - SleeveSdf.Upper));
        Put(ArmBone.Lower, new(0, 0, -SleeveSdf.Lower));
        Put(ArmBone.Wrist, new(0, 0, -SleeveSdf.Lower / 2));
        Put(ArmBone.Hand, default);
        foreach (var finger in Finger.All)
            for (var i = 0; i < 3; i++) Put(finger.Bone + i, finger.Joints[i]);
        return rest;

        void Put(ArmBone bone, Vector3 at)
        {
            rest[(int)bone] = (Origin + at, Quaternion.Identity);
            rest[(int)bone + Bones] = ((Origin + at) * new Vector3(-1, 1, 1), Quaternion.Identity);
        }
    }

    /// <summary>Ambient occlusion is baked with the hand open; darker than this, a cuff reads as a hole.</summary>
    private const float MinLight = 0.55f;
    /// <summary>Each LOD's error in metres and its edge loop density.</summary>
    private static readonly (float Error, float Density)[] Lods = [(0.0012f, 1.5f), (0.002f, 1), (0.005f, 0.6f)];

    /// <summary>The sculpted mesh with its LODs, each cached on disk.</summary>
    public static Mesh WithLods(Outfit outfit)
    {
        var name = outfit.Name + " Arms";
        Mesh[] levels = [MeshCache.GetOrCreate(name, () => Sculpt(outfit)),
            .. Lods.Select((lod, i) => MeshCache.GetOrCreate($"{name} LOD{i + 1}", () => Retopologize(outfit, lod.Density)))];
        List<Vertex> vertices = [];
        List<int[]> indices = [];
        foreach (var level in levels)
        {
            indices.Add(Array.ConvertAll(level.Indices.ToArray(), index => vertices.Count + index));
            vertices.AddRange(level.Vertices);
        }
        return new Mesh(name, [.. vertices], indices[0]) { Skin = new(BindPose, [.. levels.SelectMany(static level => level.Skin!.Vertices)]) }
            .WithLods(Lods.Select((lod, i) => (indices[i + 1], lod.Error)));
    }

    private static Mesh Retopologize(Outfit outfit, float density)
    {
        var materials = new ArmMaterials(outfit);
        var worn = Garments(materials);
        return Mirror(outfit.Name + " Arms", [ArmLod.Build(materials, density, (p, normal) => GarmentMesher.Occlusion(worn, Origin + p, normal, MinLight))]);
    }

    private static Func<Vector3, float> At(Func<Vector3, float> form) => p => form(p - Origin);
    private static Action<Vector3, BoneWeights> With(Action<Vector3, BoneWeights> skinWeights) => (p, into) => skinWeights(p - Origin, into);

    private static Garment[] Garments(ArmMaterials of)
    {
        static Bounds Box(float x, float low, float high, float back, float front) =>
            new(Origin + new Vector3(-x, low, back), Origin + new Vector3(x, high, front));
        Garment[] worn =
        [
            new("Sleeve", At(SleeveSdf.Sleeve), Box(0.070f, -0.072f, 0.072f, -0.675f, -0.03f), 0.0034f, With(SleeveSdf.SkinWeights),
                (_, _) => of.Sleeve) { Wear = 0.15f, Covers = [At(SleeveSdf.Patch)], CoverDepth = CoverDepth },
            new("Cuff", At(SleeveSdf.Cuff), Box(0.05f, -0.046f, 0.046f, -0.089f, -0.03f), 0.0018f, With(SleeveSdf.SkinWeights),
                (_, _) => of.Sleeve) { Wear = 0.3f, Covers = [At(SleeveSdf.Tab)], CoverDepth = CoverDepth },
            new("Tab", At(SleeveSdf.Tab), Box(0.05f, -0.02f, 0.046f, -0.092f, -0.031f), 0.0016f, With(SleeveSdf.SkinWeights), (_, _) => of.Tab) { Wear = 0.2f },
            new("Patch", At(SleeveSdf.Patch), Box(0.07f, -0.07f, 0.012f, -0.36f, -0.15f), 0.0034f, With(SleeveSdf.SkinWeights), (_, _) => of.Patch)
                { Wear = 0.3f },
            new("Glove", At(GloveSdf.Glove), new(Origin + new Vector3(-0.096f, -0.092f, -0.056f), Origin + new Vector3(0.078f, 0.034f, 0.196f)), 0.00155f,
                With(GloveSdf.SkinWeights), (p, _) => of.GloveAt(p - Origin))
                { Wear = 0.3f, Covers = [At(GloveSdf.Guards), At(GloveSdf.Strap)], CoverDepth = CoverDepth },
            new("Guards", At(GloveSdf.Guards), new(Origin + new Vector3(-0.052f, -0.03f, 0.055f), Origin + new Vector3(0.066f, 0.03f, 0.150f)), 0.0011f,
                With(GloveSdf.SkinWeights), (_, _) => of.Rubber) { Wear = 0.5f },
            new("Strap", At(GloveSdf.Strap), Box(0.044f, -0.036f, 0.036f, -0.034f, -0.004f), 0.0012f, With(GloveSdf.SkinWeights), (_, _) => of.Strap)
                { Wear = 0.2f },
        ];
        return Array.ConvertAll(worn, static garment => garment with { MinLight = MinLight });
    }

    public static Mesh Sculpt(Outfit outfit)
    {
        var materials = new ArmMaterials(outfit);
        Substance thread = materials.Thread, sleeveThread = materials.SleeveThread;
        var right = GarmentMesher.Build(outfit.Name + " Arm", Garments(materials), BindPose, 0.0006f, 0.95f);

        var hand = new Stitches(With(GloveSdf.SkinWeights));
        var down = static (Vector3 _) => -Vector3.UnitY;
        var glove = At(GloveSdf.Glove);
        hand.Sew(glove, thread, Outline(0.0035f), down);
        hand.Sew(glove, thread, Outline(-0.0035f), down);
        var arm = new Stitches(With(SleeveSdf.SkinWeights));
        foreach (var up in new[] { 0.0038f, 0.0080f, 0.0378f, 0.0422f })
            arm.Sew(At(SleeveSdf.Cuff), sleeveThread, Around(SleeveSdf.End - up), static p => -Vector3.Normalize((p - Origin) with { Z = 0 }));
        foreach (var height in new[] { -0.0035f, -0.0150f })
            arm.Sew(At(SleeveSdf.Sleeve), sleeveThread, Along(height), static _ => -Vector3.UnitX);
        return Mirror(outfit.Name + " Arms", [right, hand.Finish(BindPose), arm.Finish(BindPose)]);

        // Around the panel on the back of the hand.
        static IEnumerable<Vector3> Outline(float outside)
        {
            for (var i = 0; i <= 120; i++)
            {
                var (sine, cosine) = MathF.SinCos(i * MathF.Tau / 120);
                var p = new Vector3(0.006f, 0, 0.046f);
                for (var k = 0; k < 30; k++) p += new Vector3(sine, 0, cosine) * (outside - GloveSdf.Frame(p)) * 0.8f;
                yield return Origin + p with { Y = 0.032f };
            }
        }

        static IEnumerable<Vector3> Around(float z) => Enumerable.Range(0, 181).Select(i => i * MathF.Tau / 180)
            .Select(rotation => Origin + new Vector3(MathF.Sin(rotation) * 0.048f, MathF.Cos(rotation) * 0.044f, z));
        static IEnumerable<Vector3> Along(float height) =>
            Enumerable.Range(0, 70).Select(i => Origin + new Vector3(0.07f, height, -0.092f - i * 0.0025f));
    }

    /// <summary>Joins the parts of the right arm and adds their mirror image.</summary>
    private static Mesh Mirror(string name, Mesh[] parts)
    {
        List<Vertex> vertices = [];
        List<VertexSkin> skins = [];
        List<int> indices = [];
        foreach (var part in parts)
        {
            var first = vertices.Count;
            vertices.AddRange(part.Vertices);
            skins.AddRange(part.Skin!.Vertices);
            foreach (var index in part.Indices) indices.Add(first + index);
        }
        int count = vertices.Count, length = indices.Count;
        var other = Mesh.Combine(name, [(new Mesh(name, [.. vertices], []), Matrix4x4.CreateScale(-1, 1, 1))]);
        vertices.AddRange(other.Vertices);
        Span<(int, float)> weights = stackalloc (int, float)[4];
        for (var i = 0; i < count; i++)
        {
            for (var k = 0; k < 4; k++) weights[k] = (skins[i].Bone(k) + Bones, skins[i].Weight(k));
            skins.Add(new(weights));
        }
        for (var i = 0; i < length; i += 3) indices.AddRange([count + indices[i], count + indices[i + 2], count + indices[i + 1]]);
        return new Mesh(name, [.. vertices], [.. indices]) { Skin = new(BindPose, [.. skins]) };
    }
}
