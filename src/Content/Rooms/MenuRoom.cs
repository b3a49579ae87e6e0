using System.Numerics;
using Tolerance.Engine;
using Tolerance.Engine.Geometry;
using Tolerance.Game;

namespace Tolerance.Content.Rooms;

/// <summary>The gunsmith's corner behind the menus: a bench with a mat and two posts, and guns on boards behind it.</summary>
public static class MenuRoom
{
    public const string Address = "Rooms/Menu";

    /// <summary>The centre of a gun of typical length resting on the posts, muzzle to the right.</summary>
    public static readonly Vector3 GunPosition = new(0.243f, 0.235f, 0);
    private static readonly Vector3 Eye = new(0, 0.4f, -1.595f);

    /// <summary>The camera that shows the bench with room for menus on the left.</summary>
    public static Camera AddCamera(SceneObject parent)
    {
        var camera = new SceneObject("Menu Camera", parent.transform).AddComponent<Camera>();
        camera.transform.localPosition = Eye;
        camera.transform.localRotation = Angles.ToRotation(8.2f, 0, 0);
        (camera.fieldOfView, camera.minAspect, camera.focusDistance, camera.aperture, camera.vignette) = (28, 16f / 9, 1.75f, 0.055f, 0.35f);
        return camera;
    }

    public static SceneObject Build()
    {
        var room = new SceneObject("Menu Room");
        Lamps.Key(room, Lamps.Warm, 30, new(-0.35f, 1.5f, -0.95f), new(0.4f, 0.1f, 0.02f), 52, 3);
        Lamps.Rim(room, 12, new(1.2f, 0.9f, 1.1f), new(0.3f, 0.2f, 0));
        Lamps.Studio(room, 1.25f, 0.7f);
        // Dark to the left, where the menus stand.
        GunsmithWall.AddLamps(room, Lamps.Shelf, [1, 2.6f, 5, 3.6f], [0.2f, 0.45f, 0.7f, 0.7f, 0.5f]);
        var guns = GunsmithWall.HangGuns(room);
        BakedLighting.Bake([Bench(), GunsmithWall.Draw(Eye)], room, new Vector3(0.006f, 0.007f, 0.009f), 0.025f, guns).AddTo(room, Props.Room);
        var stand = room.AddComponent<GunStand>();
        (stand.gunPosition, stand.posts) = (GunPosition, [Props.Post(room, new(0.066f, 0.004f, 0), 0.114f), Props.Post(room, new(0.475f, 0.004f, 0), 0.2f)]);
        return room;
    }

    /// <summary>Two rows of drawers under the top, visible in tall windows.</summary>
    private static void Drawers(Part part)
    {
        const float front = 30, width = 62, gap = 1.4f;
        part.Slab(RoomMaterials.BlackSteel, Shape.Rect(-160, -90, 320, 85), front - 4, front - 2.2f, 0);
        (float Top, float Height)[] rows = [(-7, 17), (-7 - 17 - gap, 30)];
        for (float x = -159; x < 150; x += width + gap)
            foreach ((float top, float height) in rows)
            {
                part.Slab(RoomMaterials.Oak, Shape.Rect(x, top - height, width, height), front - 2.2f, front, 0.25f);
                part.Slab(RoomMaterials.Brass, Shape.Rect(x + width / 2 - 7, top - height * 0.45f, 14, 2.2f, 1), front, front + 1.8f, 0.2f);
            }
        part.Slab(RoomMaterials.OakUpright, Shape.Rect(-160, -90, 320, 90 - 7 - 17 - 30 - gap * 2), front - 2.2f, front - 0.5f, 0.25f);
    }

    private static Mesh Bench()
    {
        var part = new Part("Bench");
        for (var plank = 0; plank < 4; plank++)
            part.Slab(RoomMaterials.Oak, Shape.Rect(-160, -34 + plank * 14.8f, 320, 14.6f), -5, 0, 0.2f, Face.Top);
        part.Slab(RoomMaterials.Rubber, Shape.Rect(-33, -18, 112, 36, 1), 0, 0.4f, 0.12f, Face.Top);
        Drawers(part);
        return Mesh.FromRoom(part, Eye);
    }
}
