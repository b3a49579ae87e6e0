using System.Numerics;
using Tolerance.Engine;
using Tolerance.Engine.Geometry;

namespace Tolerance.Content.Rooms;

/// <summary>The gunsmith's corner behind the menus: a bench with a mat and two posts, and guns on boards behind it.</summary>
public static class MenuRoom
{
    public const string Address = "Rooms/Menu";

    /// <summary>Where a gun of the usual length lies on the posts: the middle of it, its muzzle to the right.</summary>
    public static readonly Vector3 GunPlace = new(0.243f, 0.235f, 0);
    private const uint OnTheWall = 2; // light layer of what must stay in the background
    private static readonly Vector3 Eye = new(0, 0.4f, -1.595f);

    /// <summary>The camera that shows the bench with room for menus on the left.</summary>
    public static Camera AddCamera(SceneObject parent)
    {
        var camera = new SceneObject("Menu Camera", parent.transform).AddComponent<Camera>();
        camera.transform.localPosition = Eye;
        camera.transform.localRotation = Angles.ToRotation(8.2f, 0, 0);
        (camera.fieldOfView, camera.focusDistance, camera.aperture, camera.vignette) = (28, 1.75f, 0.055f, 0.35f);
        return camera;
    }

    public static SceneObject Build()
    {
        var room = new SceneObject("Menu Room");
        Light(room);
        MeshRenderer[] guns =
        [
            Hang(room, GunID.MP5, -0.12f, 0.38f), Hang(room, GunID.SCAR, 0.52f, 0.36f), Hang(room, GunID.SVD, 1.45f, 0.32f), Hang(room, GunID.AK, -0.95f, 0.36f),
            Hang(room, GunID.G3, -0.45f, 0.72f), Hang(room, GunID.M249, 0.6f, 0.74f), Hang(room, GunID.MCX, 1.5f, 0.68f),
        ];
        Mesh[] meshes = [Mesh.FromRoom(Bench(), "Bench", seenFrom: Eye), Mesh.FromRoom(Wall(), "Wall", seenFrom: Eye)];
        RoomLight.Bake(meshes, room, new Vector3(0.006f, 0.007f, 0.009f), 0.025f, guns).AddTo(room, new Material(Shader.lit, "room"));
        Post(room, 0.066f, 0.118f);
        Post(room, 0.475f, 0.205f);
        return room;
    }

    private static void Light(SceneObject room)
    {
        Lamps.Key(room, Lamps.Warm, 30, new(-0.35f, 1.5f, -0.95f), new(0.4f, 0.1f, 0.02f), 52, 3);
        Lamps.Accent(room, "Edge Lamp", Lamps.Cool, 12, new(1.2f, 0.9f, 1.1f), new(0.3f, 0.2f, 0), 1);
        // Dark to the left, where the menus stand.
        foreach (var (x, strength) in new[] { (-1.4f, 1), (-0.3f, 2.6f), (0.6f, 5), (1.6f, 3.6f) })
            Lamps.Spot(room, "Board Lamp", Lamps.Shelf, strength, new(x, 1.35f, 0.85f), new(x, 0.35f, 1.4f), 100);
        foreach (var (x, strength) in new[] { (-1.05f, 0.2f), (-0.5f, 0.45f), (0.1f, 0.7f), (0.75f, 0.7f), (1.35f, 0.5f) })
            Lamps.Spot(room, "Shelf Lamp", Lamps.Shelf, strength, new(x, 0.03f, 0.9f), new(x, -0.1f, 1.2f), 130, 1.2f);
        var studio = room.AddComponent<StudioLight>();
        (studio.boxes, studio.ambient, studio.intensity, studio.lightLayers) = (StudioLight.ForGuns(), 0.7f, 1.25f, 1);
        var dim = room.AddComponent<StudioLight>();
        (dim.boxes, dim.ambient, dim.intensity, dim.lightLayers) = (studio.boxes, 0, 0.25f, OnTheWall);
    }

    private static MeshRenderer Hang(SceneObject room, GunID gun, float x, float y)
    {
        var renderer = Props.Gun(gun, room);
        renderer.lightLayers = OnTheWall;
        renderer.transform.localPosition = new(x, y, 1.38f);
        renderer.transform.localRotation = Angles.ToRotation(0, 90, 0);
        return renderer;
    }

    private static void Post(SceneObject room, float x, float top)
    {
        var part = new Part("Post");
        part.Slab(Stuff.BlackSteel, Shape.Rect(-38, -38, 76, 76, 3), 5, 12, 1.5f, Face.Top);
        part.Slab(Stuff.Steel, Shape.Rect(-5, -5, 10, 10, 1), 12, top * 1000, 1, Face.Top);
        var renderer = new SceneObject("Post", room.transform).AddComponent<MeshRenderer>();
        renderer.mesh = Mesh.From(part.Pieces[0].Mesh, "Post");
        renderer.sharedMaterial = Props.Plain;
        renderer.transform.localPosition = new(x, 0, 0);
    }

    private static IEnumerable<MeshData> Bench()
    {
        var part = new Part("bench");
        for (var plank = 0; plank < 4; plank++)
            part.Slab(Stuff.Oak, Shape.Rect(-160, -34 + plank * 14.8f, 320, 14.6f), -5, 0, 0.2f, Face.Top);
        part.Slab(Stuff.Rubber, Shape.Rect(-33, -18, 112, 36, 1), 0, 0.4f, 0.12f, Face.Top);
        return part.Pieces.Select(piece => piece.Mesh);
    }

    private static IEnumerable<MeshData> Wall()
    {
        var part = new Part("wall");
        part.Slab(Stuff.Board, Shape.Rect(-280, -80, 560, 240), -150, -145, 0.2f);
        part.Slab(Stuff.Oak, Shape.Rect(-280, 112, 560, 34), -7, -4, 0.3f, Face.Top);
        part.Slab(Stuff.Oak, Shape.Rect(-280, -14, 560, 10), -114, -111.5f, 0.3f);
        foreach (var x in new[] { -62f, 92f }) part.Slab(Stuff.OakUpright, Shape.Rect(x - 6, -4, 12, 170), -145, -141, 0.3f);
        (float X, float Width, float Height, Substance Stuff)[] boxes =
        [
            (-150, 22, 18, Stuff.Slate), (-124, 26, 22, Stuff.Green), (-92, 24, 25, Stuff.Rust), (-58, 20, 14, Stuff.Card), (-8, 18, 20, Stuff.Slate), (14, 34, 26, Stuff.Rust),
            (52, 20, 15, Stuff.Green), (100, 26, 23, Stuff.Card), (130, 30, 18, Stuff.Slate),
        ];
        foreach (var box in boxes)
        {
            part.Slab(box.Stuff, Shape.Rect(box.X, -4, box.Width, box.Height), -142, -122, 0.5f);
            part.Slab(box.Stuff, Shape.Rect(box.X - 0.6f, -4 + box.Height * 0.72f, box.Width + 1.2f, box.Height * 0.3f), -142.6f, -121.4f, 0.5f);
        }
        return part.Pieces.Select(piece => piece.Mesh);
    }
}
