using System.Numerics;
using Tolerance.Engine;
using Tolerance.Engine.Geometry;
using Tolerance.Game;

namespace Tolerance.Content.Rooms;

/// <summary>
/// The gunsmith's wall, far out of focus, behind a displayed gun or crate. It has its own camera and layer, so that it is rendered once and stays still while
/// the object in front turns.
/// </summary>
public static class Backdrops
{
    /// <summary>Behind a gun that is chosen or built: a neutral pool of light.</summary>
    public const string Workshop = "Rooms/Workshop";
    /// <summary>The same in softer light, in which pale and polished finishes keep their colour.</summary>
    public const string Finishes = "Rooms/Finishes";
    /// <summary>Behind crates, offers and rewards: a warm beam from above on a round table.</summary>
    public const string Shop = "Rooms/Shop";

    private static readonly Vector3 Eye = new(0, 0.28f, -1.6f);

    /// <summary>Makes a camera draw over the backdrop instead of clearing to a colour.</summary>
    public static void StandBehind(Camera camera)
    {
        camera.cullingMask &= ~(1 << GameLayers.Backdrop);
        camera.clear = ClearMode.Depth;
    }

    /// <param name="key">The intensity of the key light over the bench.</param>
    /// <param name="fill">The brightness of the softboxes.</param>
    public static SceneObject BuildWorkshop(float key = 34, float fill = 1)
    {
        var room = new SceneObject("Workshop Backdrop") { layer = GameLayers.Backdrop };
        GunsmithWall.AddLamps(room, "#E6DCCB", [1.2f, 3.4f, 3.8f, 2], [0.3f, 0.6f, 0.8f, 0.6f, 0.4f]);
        Lamps.Spot(room, "Pool", "#C6D0D6", 7, new(0.1f, 1.2f, 0), new(0.1f, 0.25f, 1.4f), 60);
        Finish(room, saturation: 0.7f);
        Lamps.Studio(room, 1.4f * fill, fill).followsCamera = true;
        Lamps.Key(room, "#FFEFDC", key, new(-0.5f, 1.5f, -1.6f), Vector3.Zero, 50, 5).lightLayers = 1;
        return room;
    }

    public static SceneObject BuildShop()
    {
        var room = new SceneObject("Shop Backdrop") { layer = GameLayers.Backdrop };
        GunsmithWall.AddLamps(room, Lamps.Shelf, [1, 2.4f, 2.4f, 1], [0.3f, 0.6f, 0.7f, 0.6f, 0.3f]);
        Finish(room, saturation: 0.9f);
        Lamps.Studio(room, 1.1f, 0.5f);
        Lamps.Key(room, Lamps.Warm, 40, new(0.15f, 2.2f, -0.5f), Vector3.Zero, 40, 6);

        // The table is not on the backdrop layer, so that it receives the shadow of what stands on it.
        var part = new Part("table");
        part.At(0, -300, 0, () => part.Lathe(RoomMaterials.Oak, "-40,0 -40,420:6 0,420:6 0,0", 64), turn: 90);
        part.At(0, -300, 0, () => part.Lathe(RoomMaterials.Rubber with { Rough = 1 }, "0,0 0,380:2 3,380:2 3,0", 64), turn: 90);
        var table = new SceneObject("Table", room.transform) { layer = 0 }.AddComponent<MeshRenderer>();
        table.mesh = Mesh.From(part.Pieces[0].Mesh, "table");
        table.sharedMaterial = Props.Plain;
        return room;
    }

    private static void Finish(SceneObject room, float saturation)
    {
        var guns = GunsmithWall.HangGuns(room);
        BakedLighting.Bake([GunsmithWall.Draw(Eye)], room, new Vector3(0.004f, 0.005f, 0.006f), 0.03f, guns).AddTo(room, Props.Room);
        var camera = new SceneObject("Backdrop Camera", room.transform).AddComponent<Camera>();
        camera.transform.localPosition = Eye;
        (camera.depth, camera.cullingMask, camera.fieldOfView, camera.minAspect) = (-10, 1 << GameLayers.Backdrop, 28, 16f / 9);
        (camera.focusDistance, camera.aperture, camera.saturation, camera.vignette) = (1.2f, 0.16f, saturation, 0.6f);
    }
}
