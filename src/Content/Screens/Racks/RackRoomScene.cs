using Tolerance.Content.Rooms;
using Tolerance.Engine;
using Tolerance.Game;

namespace Tolerance.Content.Screens.Racks;

/// <summary>Builds the rack room scene in the player's room style.</summary>
internal static class RackRoomScene
{
    public static void Register()
    {
        Assets.RegisterTemplate(nameof(GunRackManager), RackScreen.Build);
        Scenes.Register(SceneId.RackRoom.GetSceneName(), Build, static () => RoomContent.Preload(Room));
    }

    private static string Room => GunRackManager.current?.currentLoadedRoomStyle == GunRoomStyleID.CONTINENTAL_ROOMSTYLE
        ? RackRoom.Continental : RackRoom.Basement;

    private static void Build()
    {
        var scene = new SceneObject("Rack Scene").AddComponent<GunRackSceneManager>();
        scene.room = RoomContent.Put(Room, scene.transform);
        if (!Graphics.isActive) for (int i = 0; i < GameTables.Shipped.Racks.Racks.Count; i++) RackRoom.AddRack(scene.room, i);
        scene.activeGunRack = scene.room.GetComponentsInChildren<GunRack>(includeInactive: true);
        Camera camera = scene.gunRackCamera = new SceneObject("Rack Camera", scene.transform).AddComponent<Camera>();
        (camera.fieldOfView, camera.minAspect, camera.vignette) = (RackRoom.FieldOfView, 16f / 9, 0.3f);
        camera.transform.localPosition = RackRoom.CameraPosition(0);
    }
}
