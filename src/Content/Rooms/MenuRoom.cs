using System.Numerics;
using Tolerance.Engine;
using Tolerance.Engine.Geometry;

namespace Tolerance.Content.Rooms;

/// <summary>The gunsmith's corner behind the menus: a bench with a mat and two posts, and guns on boards behind it.</summary>
public static class MenuRoom
{
    public const string Address = "Rooms/Menu";

    public static SceneObject Build()
    {
        var room = new SceneObject("Menu Room");
        AddLamps(room);
        MeshRenderer[] guns =
        [
            Hang(room, GunID.SCAR, 0.02f, 0.72f), Hang(room, GunID.MP5, -0.62f, 0.74f), Hang(room, GunID.SVD, 0.95f, 0.70f), Hang(room, GunID.AK, -0.5f, 1.05f),
            Hang(room, GunID.G3, 0.55f, 1.06f), Hang(room, GunID.MCX, -1.5f, 0.72f),
        ];
        Mesh[] meshes = [Mesh.FromRoom(Bench(), "Bench"), Mesh.FromRoom(Wall(), "Wall")];
        RoomLight.Bake(meshes, room, new Vector3(0.004f, 0.005f, 0.006f), 0.025f, guns).AddTo(room, new Material(Shader.lit, "room"));
        foreach (var (x, top) in new[] { (0.02f, 0.24f), (0.60f, 0.33f) }) Post(room, x, top);
        return room;
    }

    private static MeshRenderer Hang(SceneObject room, GunID gun, float x, float y)
    {
        var renderer = Props.Gun(gun, room);
        renderer.transform.localPosition = new(x, y, 1.5f);
        renderer.transform.localRotation = Angles.ToRotation(0, 90, 0);
        return renderer;
    }

    private static void AddLamps(SceneObject room)
    {
        var key = Lamp(room, "Key Lamp", "#FFD9B0", 26, new(-0.7f, 1.9f, -1.1f), new(0.25f, 0.2f, 0), 70, 3.4f);
        key.shadows = true;
        key.baked = false;
        foreach (var x in new[] { -1.6f, -0.5f, 0.6f, 1.7f }) Lamp(room, "Board Lamp", "#FFC98C", 5, new(x, 1.6f, 1.1f), new(x, 0.6f, 1.6f), 110);
        foreach (var x in new[] { -1.1f, 0, 1.1f }) Lamp(room, "Shelf Lamp", "#FFC98C", 1.4f, new(x, 0.62f, 1.2f), new(x, 0.2f, 1.35f), 140);
    }

    private static Light Lamp(SceneObject room, string name, string color, float intensity, Vector3 at, Vector3 towards, float angle, float range = 5)
    {
        var light = new SceneObject(name, room.transform).AddComponent<Light>();
        light.transform.localPosition = at;
        light.transform.localRotation = Angles.Look(towards - at, Vector3.UnitY);
        (light.type, light.color, light.intensity, light.range, light.spotAngle, light.baked, light.softness) = (LightType.Spot, Color.Hex(color), intensity, range, angle, true, 0.8f);
        return light;
    }

    private static void Post(SceneObject room, float x, float top)
    {
        var part = new Part("Post");
        part.Slab(Stuff.BlackSteel, Shape.Rect(-50, -50, 100, 100, 4), 5, 15, 2, Face.Top);
        part.Slab(Stuff.Steel, Shape.Rect(-6, -6, 12, 12, 1), 14, top * 1000, 1, Face.Top);
        var renderer = new SceneObject("Post", room.transform).AddComponent<MeshRenderer>();
        renderer.mesh = Mesh.From(part.Pieces[0].Mesh, "Post");
        renderer.sharedMaterial = Props.Plain;
        renderer.transform.localPosition = new(x, 0, 0);
    }

    private static IEnumerable<MeshData> Bench()
    {
        var part = new Part("bench");
        for (var plank = 0; plank < 4; plank++)
            part.Slab(Stuff.Oak, Shape.Rect(-220, -60 + plank * 25, 440, 24.8f), -6, 0, 0.25f, Face.Top);
        part.Slab(Stuff.Rubber, Shape.Rect(-45, -14, 130, 36, 1.5f), 0, 0.5f, 0.15f, Face.Top);
        return part.Pieces.Select(piece => piece.Mesh);
    }

    private static IEnumerable<MeshData> Wall()
    {
        var part = new Part("wall");
        part.Slab(Stuff.Board, Shape.Rect(-330, -80, 660, 300), -170, -165, 0.2f);
        part.Slab(Stuff.Oak, Shape.Rect(-330, 135, 660, 32), 12, 15, 0.3f, Face.Top);
        part.Slab(Stuff.Oak, Shape.Rect(-330, 7, 660, 8), -138, -135, 0.3f);
        foreach (var x in new[] { -72f, 74f }) part.Slab(Stuff.OakUpright, Shape.Rect(x - 6, 15, 12, 200), -165, -160, 0.3f);
        (float X, float Width, float Height, Substance Stuff)[] boxes =
        [
            (-150, 30, 16, Stuff.Blue), (-112, 24, 22, Stuff.Rust), (-78, 18, 14, Stuff.Green), (-12, 24, 17, Stuff.Blue), (18, 34, 24, Stuff.Rust),
            (64, 26, 14, Stuff.Green), (98, 22, 20, Stuff.Card), (126, 40, 15, Stuff.Blue),
        ];
        foreach (var box in boxes)
        {
            part.Slab(box.Stuff, Shape.Rect(box.X, 15, box.Width, box.Height), -162, -142, 0.5f);
            part.Slab(box.Stuff, Shape.Rect(box.X - 0.6f, 15 + box.Height * 0.72f, box.Width + 1.2f, box.Height * 0.3f), -162.6f, -141.4f, 0.5f);
        }
        return part.Pieces.Select(piece => piece.Mesh);
    }
}
