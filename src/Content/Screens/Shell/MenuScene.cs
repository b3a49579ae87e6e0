/*
 * Builds the menu's stage: the room, its camera and a place for the gun with the default gun in
 * it, all stored in MenuStage.
 */
using Tolerance.Content.Rooms;
using Tolerance.Engine;
using Tolerance.Game;

namespace Tolerance.Content.Screens.Shell;

/// <summary>The scene behind the menu: the gunsmith's corner with a gun on the bench.</summary>
internal static class MenuScene
{
    public static void Build()
    {
        var stage = new SceneObject("Menu Stage").AddComponent<MenuStage>();
        stage.setup = RoomContent.Put(MenuRoom.Address, stage.transform);
        stage.mainMenuCamera = MenuRoom.AddCamera(stage.sceneObject);
        // Needs stage.setup from above: as a child of the room, the gun place takes its position
        // in room coordinates.
        stage.gunDisplayTrasform = new SceneObject("Gun Place", stage.setup.transform).transform;
        stage.gunDisplayTrasform.localPosition = MenuRoom.GunPosition;
        stage.gunDisplayTrasform.localRotation = Angles.ToRotation(0, 90, 0);
        stage.defaultGun = Props.DefaultGun(stage.gunDisplayTrasform.sceneObject);
    }
}
