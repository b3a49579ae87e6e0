using System.Numerics;
using Tolerance.Engine;
using Tolerance.Engine.Geometry;

namespace Tolerance.Content.Rooms;

/// <summary>The wall behind menus, workshop and shop: guns on boards over a shelf of boxes, 1.4 m behind the room's origin.</summary>
internal static class GunsmithWall
{
    /// <summary>The light layer of background objects.</summary>
    public const uint LightLayer = 2;

    private static readonly (GunID Gun, float X, float Y)[] Hung =
    [
        (GunID.MP5, -0.12f, 0.38f), (GunID.SCAR, 0.52f, 0.36f), (GunID.SVD, 1.45f, 0.32f), (GunID.AK, -0.95f, 0.36f),
        (GunID.G3, -0.45f, 0.72f), (GunID.M249, 0.6f, 0.74f), (GunID.MCX, 1.5f, 0.68f),
    ];
    private static readonly (float X, float Width, float Height, Substance Material)[] Boxes =
    [
        (-150, 22, 18, RoomMaterials.Slate), (-124, 26, 22, RoomMaterials.Green), (-92, 24, 25, RoomMaterials.Rust), (-58, 20, 14, RoomMaterials.Card),
        (-8, 18, 20, RoomMaterials.Slate),
        (14, 34, 26, RoomMaterials.Rust),
        (52, 20, 15, RoomMaterials.Green), (100, 26, 23, RoomMaterials.Card), (130, 30, 18, RoomMaterials.Slate),
    ];

    /// <summary>Preloads the gun meshes of the wall and the bench; safe on any thread.</summary>
    public static void PreloadGuns() => Parallel.For(0, Hung.Length + 1, i =>
    {
        if (i < Hung.Length) Props.Assemble(Hung[i].Gun); else Props.PreloadDefaultGun();
    });

    /// <summary>Hangs the guns up, dimly lit.</summary>
    /// <returns>Their mesh in the room's space, for the shadows that they cast on the wall.</returns>
    public static Mesh HangGuns(SceneObject room)
    {
        var dim = room.AddComponent<EnvironmentLight>();
        (dim.boxes, dim.ambient, dim.intensity, dim.lightLayers) = (EnvironmentLight.ProductRig, 0.2f, 0.6f, LightLayer);
        return Mesh.Combine("Guns", Array.ConvertAll(Hung, item =>
        {
            var renderer = Props.Gun(item.Gun, room);
            renderer.lightLayers = LightLayer;
            renderer.transform.localPosition = new(item.X, item.Y, 1.38f);
            renderer.transform.localRotation = Angles.ToRotation(0, 90, 0);
            return (renderer.mesh!, renderer.transform.localToWorld);
        }));
    }

    /// <summary>Warm lamps over the boards and along the shelf; the arrays give their intensities from left to right.</summary>
    public static void AddLamps(SceneObject room, string color, float[] boards, float[] shelf)
    {
        for (var i = 0; i < boards.Length; i++)
        {
            var x = -1.4f + 3f * i / (boards.Length - 1);
            Lamps.Spot(room, "Board Lamp", color, boards[i], new(x, 1.35f, 0.85f), new(x, 0.35f, 1.4f), 100);
        }
        for (var i = 0; i < shelf.Length; i++)
        {
            var x = -1.05f + 2.4f * i / (shelf.Length - 1);
            Lamps.Spot(room, "Shelf Lamp", color, shelf[i], new(x, 0.03f, 0.9f), new(x, -0.1f, 1.2f), 130, 1.2f);
        }
    }

    public static Mesh Draw(Vector3 seenFrom)
    {
        var part = new Part("Wall");
        // Front to back, to reduce overdraw.
        foreach (var box in Boxes)
        {
            part.Slab(box.Material, Shape.Rect(box.X - 0.6f, -4 + box.Height * 0.72f, box.Width + 1.2f, box.Height * 0.3f), -142.6f, -121.4f, 0.5f);
            part.Slab(box.Material, Shape.Rect(box.X, -4, box.Width, box.Height), -142, -122, 0.5f);
        }
        part.Slab(RoomMaterials.Oak, Shape.Rect(-280, -14, 560, 10), -114, -111.5f, 0.3f);
        part.Slab(RoomMaterials.Oak, Shape.Rect(-280, 112, 560, 34), -7, -4, 0.3f, Face.Top);
        foreach (var x in new[] { -62f, 92f }) part.Slab(RoomMaterials.OakUpright, Shape.Rect(x - 6, -4, 12, 170), -145, -141, 0.3f);
        part.Slab(RoomMaterials.Board, Shape.Rect(-280, -80, 560, 240), -150, -145, 0.2f);
        return Mesh.FromRoom(part, seenFrom);
    }
}
