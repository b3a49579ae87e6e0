using System.Numerics;
using Tolerance.Content.Effects;
using Tolerance.Content.Targets;
using Tolerance.Engine;
using Tolerance.Engine.Geometry;

namespace Tolerance.Content.Rooms;

/// <summary>Set dressing. These props are glossy, so they are rendered separately from the lightmapped room. Positions are in metres.</summary>
internal static class SetDressing
{
    private static readonly Substance Brass = new(0xFFB98A3C, 1, 0.3f, Grain.Fine, 0.4f), Red = new(0xFF9A3326, 0.05f, 0.35f),
    Black = new(0xFF1F2224, 0.05f, 0.5f), Copper = new(0xFFA8603A, 1, 0.32f),
        Bright = new(0xFF8F9496, 1, 0.35f, Grain.Brushed), Olive = new(0xFF4A5138, 0.2f, 0.5f, Grain.Fine, 1.4f),
        Orange = new(0xFFCB5A28, 0.05f, 0.38f, Grain.Fine, 0.8f), Dark = new(0xFF2C3236, 0.3f, 0.45f), Paint = new(0xFFC9A93C, 0, 0.7f),
        Felt = new(0xFF2A2C2E, 0, 0.95f, Grain.Cloth);

    /// <summary>Scattered spent cases.</summary>
    public static void Cases(SceneObject room, float x, float y, float z, float width, float depth, int count, int seed = 1) => Props.Put(room, "Cases", part =>
    {
        for (var i = 0; i < count; i++)
        {
            float right = (i * 0.754878f + seed * 0.31f) % 1 - 0.5f, away = (i * 0.569840f + seed * 0.17f) % 1 - 0.5f;
            part.At((z + away * depth) * 1000, y * 1000 + 4.6f, (x + right * width) * 1000,
                () => part.Lathe(Brass, "-20,0 -20,4.6 -18,4.6 -17,4 -16,4.5 12,4.4 17,3.1 22,3.1 22,2.6 14,0", 8), yaw: i * 137 % 360);
        }
    });

    /// <summary>An open box of cartridges, standing in rows.</summary>
    public static void Cartridges(SceneObject room, float x, float y, float z, float degrees) =>
        AddCollider(ImpactMarks.Metal, Props.Put(room, "Cartridges", part => part.At(z * 1000, y * 1000, x * 1000, () =>
    {
        part.Slab(Felt, Shape.Rect(-40, -60, 80, 120, 3) - Shape.Rect(-36, -56, 72, 112), 0, 34, 1, Face.Top);
        part.Slab(Felt, Shape.Rect(-36, -56, 72, 112), 0, 18, 0, Face.Top);
        for (var i = 0; i < 35; i++)
        {
            if (i % 11 == 7) continue;
            var (metal, profile) = i % 5 < 3 ? (Brass, "0,0 0,5.4 18,5.4 20,4.6 20,0") : (Copper, "0,0 0,5.2 14,5:3 24,1.6:2 25,0");
            part.At(-30 + i % 5 * 15, 18, -48 + i / 5 * 16, () => part.Lathe(metal, profile, 10), turn: 90);
        }
    }, yaw: degrees)));

    public static void EarDefenders(SceneObject room, float x, float y, float z, float degrees) =>
        AddCollider(ImpactMarks.Wood, Props.Put(room, "Ear Protectors", part => part.At(z * 1000, y * 1000, x * 1000, () =>
    {
        foreach (var side in new[] { -1, 1 })
            part.At(0, 42, side * 62, () =>
            {
                part.Lathe(Red, "-4,0 -4,40:4 12,42:6 26,34:10 30,0", 24);
                part.Lathe(Felt, "-18,0 -18,30:5 -14,38:5 -4,38 -4,0", 24);
            }, yaw: side * -90);
        part.At(0, 42, 0, () => part.Rod(Black, 5, "-88,0 -84,60:30 -50,98:30 50,98:30 84,60:30 88,0"), yaw: -90);
    }, yaw: degrees)));

    /// <summary>A steel ammunition can.</summary>
    public static readonly Lazy<Mesh> AmmoCanMesh = new(static () => Props.Draw("Ammunition Can", part =>
    {
        part.Slab(Olive, Shape.Rect(-140, 0, 280, 165, 8), -75, 75, 5);
        part.Slab(Olive, Shape.Rect(-118, 20, 236, 120, 10), -77, 77, 1.5f);
        part.Slab(Olive, Shape.Rect(-145, 163, 290, 20, 5), -80, 80, 4);
        part.Slab(Bright, Shape.Rect(-152, 92, 9, 78, 3), -22, 22, 1.5f); // the latch, towards the player
        part.Slab(Olive, Shape.Rect(-150, 70, 8, 26, 3), -30, 30, 1.5f);
        part.At(0, 184, 0, () => part.Rod(Bright, 3, "-50,0 -46,16:8 46,16:8 50,0"));
        part.At(-146.5f, 0, 0, () => part.Marking(Paint, "RANGE 7", -58, 34, 0.5f, 22), yaw: -90);
        part.Marking(Paint, "840 BALL", -96, 92, 77, 26);
        part.Marking(Paint, "LOT 26", -96, 50, 77, 18);
    }));

    public static void AmmoCan(SceneObject room, float x, float y, float z, float degrees)
    {
        MeshRenderer tin = Props.Put(room, "Tin", AmmoCanMesh.Value, Props.Plain);
        tin.transform.SetLocalPose(new(x, y, z), Angles.ToRotation(0, degrees, 0));
        AddCollider(ImpactMarks.Metal, tin);
    }

    public static void Bottle(SceneObject room, float x, float y, float z) =>
        AddCollider(ImpactMarks.Metal, Props.Put(room, "Flask", part => part.At(z * 1000, y * 1000, x * 1000, () =>
    {
        part.Lathe(Bright, "0,0 0,36:5 170,36:14 196,24:5 206,24 206,0", 24);
        part.Lathe(Black, "204,0 204,26:3 236,26:4 236,0", 20);
    }, turn: 90)));

    /// <summary>A robot arm that stands at the side of a hall and reaches in.</summary>
    public static void Robot(SceneObject room, float x, float y, float z, float degrees, float lower, float upper) =>
        AddCollider(ImpactMarks.Metal, Props.Put(room, "Robot", part => part.At(z * 1000, y * 1000, x * 1000, () =>
    {
        part.At(0, 0, 0, () => part.Lathe(Dark, "0,0 0,230:10 30,230:10 40,170:10 180,150:20 200,150:8 200,0", 32), turn: 90);
        part.At(0, 200, 0, () => part.Lathe(Orange, "0,0 0,150:10 60,150:30 130,120:20 130,0", 32), turn: 90);
        part.Plate(Orange, Shape.Poly("-120,300:30 130,300:30 110,460:60 -70,460:60"), 170, 14);
        part.At(20, 420, 0, () =>
        {
            Joint(105, 250);
            part.Plate(Orange, Shape.Poly("-74,-10:20 74,-10:20 52,640:50 -52,640:50"), 130, 16, new Pocket(Shape.Slot(0, 330, 60, 380), 14, 0));
            part.At(0, 640, 0, () =>
            {
                Joint(84, 220);
                part.Plate(Orange, Shape.Poly("-40,-66:20 120,-66:30 560,-34:12 560,34:12 120,66:30 -90,70:30 -90,-20:20"), 110, 14,
                    new Pocket(Shape.Slot(310, 0, 300, 34), 12, 0));
                part.Rod(Dark, 13, "-70,60 60,130:60 330,110:60 480,50");
                part.At(560, 0, 0, () =>
                {
                    part.Lathe(Dark, "0,0 0,44:4 90,40:6 110,26:4 190,26 190,0", 24);
                    part.Slab(Bright, Shape.Rect(-60, -60, 120, 120, 14), 188, 204, 3, Face.Front);
                    foreach (var side in new[] { -1, 1 }) part.Slab(Dark, Shape.Rect(200, side * 48 - 9, 90, 18, 4), -16, 16, 3);
                });
            }, turn: upper);
        }, turn: lower);

        void Joint(float radius, float width)
        {
            part.Plate(Dark, Shape.Circle(0, 0, radius), width, 10, new Pocket(Shape.Circle(0, 0, radius * 0.6f), 8, 0));
            part.Plate(Bright, Shape.Circle(0, 0, radius * 0.35f), width + 6, 3);
        }
    }, yaw: degrees)));

    /// <summary>Bullet hole decals on a wall that faces the player, densest in the centre.</summary>
    public static void Holes(SceneObject room, SpriteShape texture, string color, float size,
        float x, float y, float z, float width, float height, int count, int seed = 1)
    {
        for (var i = 0; i < count; i++)
        {
            float around = i * 2.399963f + seed, distance = MathF.Pow((i + 0.5f) / count, 0.8f);
            var hole = TargetParts.Node(room, "Hole", x + MathF.Cos(around) * distance * width / 2, y + MathF.Sin(around) * distance * height / 2, z)
                .AddComponent<DecalRenderer>();
            hole.transform.localRotation = Angles.ToRotation(0, 180, i * 53);
            (hole.shape, hole.size, hole.color) = (texture, size * (0.8f + 0.4f * (i * 0.618f % 1)), Color.Hex(color));
        }
    }

    /// <summary>A screen on an arm. Bullets pass through it: from the hip they would hit its edge when the crosshair is already clear of it.</summary>
    public static void Monitor(SceneObject room, string name, TargetArtwork texture, float x, float y, float z, float degrees, float width,
        float brightness = 1.4f)
    {
        var holder = TargetParts.Node(room, name, x, y, z);
        holder.transform.localRotation = Angles.ToRotation(0, degrees, 0);
        float w = width * 1000, h = w * texture.Size.Y / texture.Size.X;
        TargetParts.Make(holder, "Case", part =>
        {
            part.Slab(Black, Shape.Rect(-w / 2 - 12, -h / 2 - 12, w + 24, h + 24, 8), -26, -1, 3);
            part.Slab(Bright, Shape.Rect(-12, -h / 2 - 150, 24, h / 2 + 150, 3), -44, -26, 2);
        });
        Vector3 half = new(width / 2, h / 2000, 0);
        var dull = new Substance(0xFFFFFFFF, 0, 1, Grain.None);
        Vertex At(float right, float up) => new(half * new Vector3(right, up, 0), -Vector3.UnitZ, new(right / 2 + 0.5f, 0.5f - up / 2), dull);
        var gain = MathF.Sqrt(brightness);
        var glowing = new Material(Shader.unlit, name) { mainTexture = texture.Finish(wear: 0), color = new(gain, gain, gain) };
        Props.Put(holder, "Picture", new Mesh(name, [At(-1, 1), At(1, 1), At(1, -1), At(-1, -1)], [0, 1, 2, 0, 2, 3], hasUv: true), glowing)
            .castShadows = false;
    }

    private static void AddCollider(PhysicsMaterial surface, MeshRenderer thing)
    {
        var solid = thing.sceneObject.AddComponent<MeshCollider>();
        (solid.mesh, solid.sharedMaterial) = (new CollisionMesh(thing.mesh!), surface);
    }
}
