using System.Numerics;
using Tolerance.Backend.Data;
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
            Hang(room, GunID.M4, 0.02f, 0.86f), Hang(room, GunID.M4, -0.62f, 0.9f), Hang(room, GunID.M4, 0.95f, 0.87f), Hang(room, GunID.M4, -0.5f, 1.22f),
            Hang(room, GunID.M4, 0.55f, 1.24f), Hang(room, GunID.M4, -1.5f, 0.88f),
        ];
        var walls = new SceneObject("Walls", room.transform).AddComponent<MeshRenderer>();
        walls.roomLight = RoomLight.Bake(Mesh.FromRoom(Draw(), "menu room"), room, new Vector3(0.004f, 0.005f, 0.006f), 0.025f, guns);
        walls.sharedMaterial = new Material(Shader.lit, "room");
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
        var key = Lamp(room, "Key Lamp", "#FFD9B0", 16, new(-0.7f, 1.9f, -1.1f), new(0.1f, 0.2f, 0));
        key.shadows = true;
        key.baked = false;
        key.spotAngle = 70;
        foreach (var x in new[] { -1.6f, -0.5f, 0.6f, 1.7f }) Lamp(room, "Board Lamp", "#FFC98C", 2.2f, new(x, 1.75f, 1.0f), new(x, 0.7f, 1.6f)).spotAngle = 110;
        foreach (var x in new[] { -1.1f, 0, 1.1f }) Lamp(room, "Shelf Lamp", "#FFC98C", 0.9f, new(x, 0.62f, 1.25f), new(x, 0.2f, 1.3f)).spotAngle = 140;
    }

    private static Light Lamp(SceneObject room, string name, string color, float intensity, Vector3 at, Vector3 towards)
    {
        var light = new SceneObject(name, room.transform).AddComponent<Light>();
        light.transform.localPosition = at;
        light.transform.localRotation = Angles.Look(towards - at, Vector3.UnitY);
        light.type = LightType.Spot;
        light.color = Color.Hex(color);
        (light.intensity, light.range, light.baked, light.softness) = (intensity, 5, true, 0.8f);
        return light;
    }

    private static IEnumerable<MeshData> Draw()
    {
        var part = new Part("menu room");
        part.Slab(Stuff.Oak, Shape.Rect(-220, -60, 440, 100), -6, 0, 0.4f, Face.Top);          // bench
        part.Slab(Stuff.Oak, Shape.Rect(-220, -30, 440, 24), 44, 47, 0.3f);
        part.Slab(Stuff.Rubber, Shape.Rect(-45, -14, 130, 36, 1.5f), 0, 0.5f, 0.15f, Face.Top);   // mat
        foreach (var (x, top) in new[] { (2f, 24f), (60f, 33f) })
        {
            part.Slab(Stuff.BlackSteel, Shape.Rect(x - 5, -5, 10, 10, 0.5f), 0.5f, 1.6f, 0.3f, Face.Top);
            part.Slab(Stuff.Steel, Shape.Rect(x - 0.6f, 1.5f, 1.2f, top - 1.5f), -0.6f, 0.6f, 0.1f);
        }
        part.Slab(Stuff.Board, Shape.Rect(-330, -80, 660, 300), -170, -165, 0.2f);             // back wall
        part.Slab(Stuff.Oak, Shape.Rect(-330, 135, 660, 32), 22, 25, 0.3f, Face.Top);          // shelf
        part.Slab(Stuff.Oak, Shape.Rect(-330, 17, 660, 8), -138, -135, 0.3f);
        foreach (var x in new[] { -72f, 74f }) part.Slab(Stuff.OakUpright, Shape.Rect(x - 6, 25, 12, 200), -165, -160, 0.3f);
        (float X, float Width, float Height, Substance Stuff)[] boxes =
        [
            (-150, 30, 16, Stuff.Blue), (-112, 24, 22, Stuff.Rust), (-78, 18, 14, Stuff.Green), (-12, 24, 17, Stuff.Blue), (18, 34, 24, Stuff.Rust),
            (64, 26, 14, Stuff.Green), (98, 22, 20, Stuff.Card), (126, 40, 15, Stuff.Blue),
        ];
        foreach (var box in boxes)
        {
            part.Slab(box.Stuff, Shape.Rect(box.X, 25, box.Width, box.Height), -162, -142, 0.5f);
            part.Slab(box.Stuff, Shape.Rect(box.X - 0.6f, 25 + box.Height * 0.72f, box.Width + 1.2f, box.Height * 0.3f), -162.6f, -141.4f, 0.5f);
        }
        return part.Pieces.Select(piece => piece.Mesh);
    }
}
