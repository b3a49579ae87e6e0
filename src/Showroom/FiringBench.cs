using System.Numerics;
using Tolerance.Content.Effects;
using Tolerance.Content.Rooms;
using Tolerance.Content.Targets;
using Tolerance.Engine;
using Tolerance.Engine.Geometry;
using VantorFPSRuntime.SystemModules.ControllerModules;

namespace Tolerance.Showroom;

/// <summary>A short indoor range where a rifle on a mount works its way through plates, crates and a wall.</summary>
public static class FiringBench
{
    public const string Scene = "Firing Bench";
    private const float FarWall = 6.6f;
    private static readonly Substance BackWall = new(0xFFAD9C80, 0, 0.95f, Grain.Fine, 4), Panel = new(0xFF6A7276, 0, 0.95f, Grain.Cloth);

    public static void Register() => Scenes.Register(Scene, Build);

    private static void Build()
    {
        var room = new SceneObject("Range");
        AddLamps(room);
        BakedLighting.Bake([Mesh.FromRoom(Draw())], room, Vector3.Zero, 0.16f).AddTo(room, Props.Room);
        AddSolids(room.transform);
        Transform[] targets = [.. AddPlates(), .. AddCrates()];
        AddGun(targets);
        AddCamera();
    }

    private static void AddLamps(SceneObject room)
    {
        foreach (float z in new[] { 0.6f, 3.2f })
            foreach (float x in new[] { -1.35f, 1.35f })
            {
                Lamps.Point(room, "Ceiling Lamp", Lamps.Ceiling, 6, new(x, 2.7f, z), 0.2f, 9);
                Props.Emissive(room, "Lamp", Lamps.Ceiling, 4,
                    part => part.Slab(RoomMaterials.Glow, Shape.Rect(x * 100 - 45, z * 100 - 8, 90, 16, 1), 292, 295, 0.3f, Face.Top));
            }
        foreach (float x in new[] { -1.5f, 0, 1.5f }) Lamps.Spot(room, "Target Lamp", Lamps.Ceiling, 14, new(x, 2.8f, 2.6f), new(x, 1.1f, 5.4f), 85, 9);
        Lamps.Sun(room, Lamps.Ceiling, 1.6f, new(-1.6f, 3, -1.4f), new(0, 0, 0.4f), 13); // reaches gun and targets alike
        Lamps.Studio(room, 1.1f, 0.4f);
    }

    /// <summary>In centimetres; the lane runs away from the viewer, towards -z.</summary>
    private static Part Draw()
    {
        var part = new Part("firing bench");
        const float far = FarWall * -100;
        part.Slab(RoomMaterials.Concrete, Shape.Rect(-260, -160, 520, 160 - far), -10, 0, 0.2f, Face.Top);
        part.Slab(RoomMaterials.Baffle, Shape.Rect(-260, -160, 520, 160 - far), 300, 310, 0.2f, Face.Top);
        part.Slab(BackWall, Shape.Rect(-260, 0, 520, 300), far - 10, far, 0.2f);
        foreach (int side in new[] { -1, 1 })
        {
            // Acoustic panels with gaps between them.
            part.Slab(RoomMaterials.Baffle, Shape.Rect(side < 0 ? -266 : 258, 0, 8, 300), far, 160, 0.2f);
            for (float z = far + 10; z < 150; z += 122) part.Slab(Panel, Shape.Rect(side < 0 ? -258 : 252, 30, 6, 215), z, z + 116, 1.5f);
            part.Slab(RoomMaterials.BlackSteel, Shape.Rect(side < 0 ? -259 : 249, 12, 10, 8), far, 160, 0.3f);
        }
        part.Slab(RoomMaterials.Oak, Shape.Rect(-130, -35, 260, 80), 92, 97, 0.5f, Face.Top); // the bench
        part.Slab(RoomMaterials.Rubber, Shape.Rect(-40, -28, 110, 60, 2), 97, 97.6f, 0.2f, Face.Top);
        foreach (float x in new[] { -122f, 112f }) part.Slab(RoomMaterials.BlackSteel, Shape.Rect(x, 0, 10, 92), -30, 40, 0.4f);
        // The gallows for the plates.
        foreach (float x in new[] { -205f, 3f }) part.Slab(RoomMaterials.BlackSteel, Shape.Rect(x, 0, 7, 205), -455, -448, 0.4f);
        part.Slab(RoomMaterials.BlackSteel, Shape.Rect(-205, 198, 215, 7), -455, -448, 0.4f);
        return part;
    }

    /// <summary>The room's colliders.</summary>
    private static void AddSolids(Transform room)
    {
        Solid("Floor", new(0, -0.25f, 2), new(5.4f, 0.5f, 10), ImpactMarks.Concrete);
        Solid("Far Wall", new(0, 1.5f, FarWall + 0.25f), new(5.4f, 3, 0.5f), ImpactMarks.Concrete);
        Solid("Left Wall", new(-2.8f, 1.5f, 2), new(0.5f, 3, 10), ImpactMarks.Concrete);
        Solid("Right Wall", new(2.8f, 1.5f, 2), new(0.5f, 3, 10), ImpactMarks.Concrete);
        Solid("Bench", new(0, 0.95f, -0.05f), new(2.6f, 0.05f, 0.8f), ImpactMarks.Wood);

        void Solid(string name, Vector3 center, Vector3 size, PhysicsMaterial surface)
        {
            var solid = new SceneObject(name, room);
            solid.transform.localPosition = center;
            var collider = solid.AddComponent<BoxCollider>();
            (collider.size, collider.sharedMaterial) = (size, surface);
        }
    }

    private static IEnumerable<Transform> AddPlates()
    {
        for (int i = 0; i < 4; i++)
        {
            SceneObject plate = Assets.Instantiate(TargetKit.SteelPlate);
            plate.transform.position = new(-1.75f + i * 0.5f, 1.99f, 4.51f);
            Transform hinge = plate.transform.Find(TargetKit.Hinge)!;
            hinge.sceneObject.AddComponent<SwingingPlate>();
            yield return hinge.Find(TargetKit.Body)!;
        }
    }

    private static IEnumerable<Transform> AddCrates()
    {
        const float size = 0.48f;
        (float x, float y, float turn)[] places = [(0.68f, 0, 4), (1.2f, 0, -3), (1.76f, 0, 9), (0.95f, 1, -6), (1.48f, 1, 3), (1.2f, 2, 14)];
        Mesh form = Props.Draw("Crate", Breakables.DrawCrate);
        foreach ((float x, float y, float turn) in places)
        {
            SceneObject crate = Props.Put(null, "Crate", form, Props.Plain).sceneObject;
            crate.transform.SetPositionAndRotation(new(x, size * y, 4.6f), Angles.ToRotation(0, turn, 0));
            var collider = crate.AddComponent<BoxCollider>();
            (collider.center, collider.size, collider.sharedMaterial) = (new(0, size / 2, 0), new(size), ImpactMarks.Wood);
            var body = crate.AddComponent<Rigidbody>();
            (body.mass, body.interpolate) = (4, true);
            crate.AddComponent<Restack>();
            yield return crate.transform;
        }
    }

    private static void AddGun(Transform[] targets)
    {
        var mount = new SceneObject("Mount");
        mount.transform.position = new(0.15f, 1.2f, 0);
        var gun = Props.Gun(GunID.M4, new SceneObject("Recoil", mount.transform), coarse: false).transform;
        gun.localPosition = new(0, 0, -0.12f); // pivots at the grip
        Props.Put(null, "Post", static part => part.Lathe(RoomMaterials.BlackSteel, "-225,0 -225,60:2 -215,60:3 -208,12:4 -44,12 -44,0", 32))
            .transform.SetPositionAndRotation(mount.transform.position, Angles.ToRotation(-90, 0, 0));
        Props.Put(mount, "Cradle", static part =>
        {
            part.Slab(RoomMaterials.BlackSteel, Shape.Rect(-25, -46, 50, 8, 2), -30, 30, 1);
            foreach (int side in new[] { -1, 1 }) part.Slab(RoomMaterials.BlackSteel, Shape.Rect(-25, -44, 50, 26, 6), side * 28 - 2.5f, side * 28 + 2.5f, 1);
        });
        var bench = mount.AddComponent<BenchGun>();
        (bench.targets, bench.recoilNode, bench.flash) = (targets, gun.parent!, AddFlash(gun.parent!));
    }

    private static ParticleSystem AddFlash(Transform gun)
    {
        SceneObject flash = Assets.Instantiate(ShotEffects.MuzzleFlash, gun);
        flash.transform.localPosition = BenchGun.Muzzle;
        var light = new SceneObject("Light", flash.transform).AddComponent<Light>();
        light.transform.localPosition = new(0, 0.05f, 0.1f);
        (light.type, light.color, light.intensity, light.range) = (LightType.Point, Color.Hex("#FFC27A"), 3, 5);
        light.sceneObject.SetActive(false);
        return flash.GetComponent<ParticleSystem>()!;
    }

    private static void AddCamera()
    {
        var head = new SceneObject("Head");
        head.transform.position = new(0.62f, 1.5f, -0.85f);
        head.transform.LookAt(new(-0.12f, 1.14f, 2));
        var shaken = new SceneObject("Shaker", head.transform);
        shaken.AddComponent<CameraShaker>();
        var camera = new SceneObject("Camera", shaken.transform).AddComponent<Camera>();
        (camera.fieldOfView, camera.exposure) = (52, 1.1f);
    }
}
