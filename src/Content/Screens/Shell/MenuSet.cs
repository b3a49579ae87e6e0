/*
 * Builds the menu's stage by hand: the room, a gun with attachments, the studio light, a rim lamp
 * and the camera, with the parts needed later stored in MenuStage. The gun and lights are children
 * of the room, while the camera belongs to the stage.
 */
using System.Numerics;
using Tolerance.Content.Rooms;
using Tolerance.Engine;
using Tolerance.Game;

namespace Tolerance.Content.Screens.Shell;

/// <summary>The scene behind the menu: the gunsmith's corner with a gun on the bench, seen through a long lens.</summary>
internal static class MenuSet
{
    public static void Build()
    {
        var stage = new SceneObject("Menu Stage").AddComponent<MenuStage>();
        // Without graphics an empty object takes the room's place, so the code below still has a
        // parent for the gun and lights, and the room asset is not instantiated.
        SceneObject room = stage.setup = Graphics.isActive ? Assets.Instantiate(MenuRoom.Address, stage.transform) : new SceneObject("Unseen Room", stage.transform);
        stage.gunDisplayTrasform = new SceneObject("Gun Place", room.transform).transform;
        stage.gunDisplayTrasform.localPosition = new(0.36f, 0.36f, 0);
        stage.gunDisplayTrasform.localRotation = Angles.ToRotation(0, 90, 0);
        stage.houseGun = Props.Gun(GunID.M4, stage.gunDisplayTrasform.sceneObject, coarse: false, "TUBE_DOT", "BRAKE", "AFG").sceneObject;
        var studio = new SceneObject("Studio", room.transform).AddComponent<StudioLight>();
        (studio.boxes, studio.ambient, studio.intensity) = (StudioLight.ForGuns(), 0.3f, 0.7f);

        // A cool light from behind draws the gun's upper edges.
        var rim = new SceneObject("Rim Lamp", room.transform).AddComponent<Light>();
        (rim.type, rim.spotAngle, rim.color, rim.intensity, rim.range) = (LightType.Spot, 60, Color.Hex("#BFE0FF"), 10, 5);
        // Set before LookAt, which works out the direction from the lamp's current position.
        rim.transform.localPosition = new(1.3f, 1.3f, 0.9f);
        rim.transform.LookAt(new Vector3(0.4f, 0.35f, 0));

        Camera camera = stage.mainMenuCamera = new SceneObject("Menu Camera", stage.transform).AddComponent<Camera>();
        (camera.fieldOfView, camera.exposure, camera.saturation, camera.vignette, camera.focusDistance, camera.aperture) = (28, 2.4f, 0.85f, 0.35f, 1.6f, 0.06f);
        // The camera is about 1.59 units from the point it looks at (0.285 down, 1.56 forward),
        // which matches the focus distance of 1.6. Change them together, or the gun goes out of
        // focus.
        camera.transform.position = new(0.12f, 0.58f, -1.56f);
        camera.transform.LookAt(new Vector3(0.12f, 0.295f, 0));
    }
}
