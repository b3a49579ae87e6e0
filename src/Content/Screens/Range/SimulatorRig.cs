/*
 * Sets up the gun simulator as two separate pieces: a manager template with camera, gun holder and
 * screen, and a scene with the studio room and a paper target. Register must run before either is
 * requested. The pieces meet in the Backdrop layer, which the camera treats as static and the
 * target sheet is put on, and in GunStudio.Distances, which fills the manager's list and places
 * the sheet.
 */
using System.Numerics;
using Tolerance.Content.Rooms;
using Tolerance.Content.Sounds;
using Tolerance.Content.Targets;
using Tolerance.Engine;
using Tolerance.Engine.UI;
using Tolerance.Game;
using Surroundings = Tolerance.Content.Sounds.Synthesis.Surroundings;

namespace Tolerance.Content.Screens.Range;

/// <summary>Builds the simulator's manager, with its camera and gun holder, and its scene.</summary>
internal static class SimulatorRig
{
    public static void Register()
    {
        Assets.RegisterTemplate(nameof(GunSimulatorManager), Build);
        Assets.RegisterTemplate(GunSimulatorManager.HitMarkerAddress, SimulatorScreen.HitMarker);
        // The two loaders name the same assets that BuildRoom puts into the scene, so an asset
        // added there belongs here too.
        Scenes.Register(SceneId.Simulator.GetSceneName(), BuildRoom, static () => RoomContent.Preload(GunStudio.Address),
            static () => Assets.Load<SceneObject>(TargetKit.PaperSheet));
    }

    private static SceneObject Build()
    {
        var simulator = new SceneObject(nameof(GunSimulatorManager)).AddComponent<GunSimulatorManager>();
        Camera eye = simulator.simCam = new SceneObject("Simulator Camera", simulator.transform).AddComponent<Camera>();
        (eye.fieldOfView, eye.depth, eye.nearClip, eye.vignette, eye.msaaQuality) = (30, 1, 0.02f, 0.35f, Quality.High);
        // The value is a bit mask, so the layer's index is shifted into its bit; the index itself
        // would select other layers.
        eye.staticLayers = 1 << GameLayers.Backdrop;
        eye.SetActive(false);
        simulator.simGunHolder = new SceneObject("Gun Holder", simulator.transform).transform;
        simulator.simGunHolder.localRotation = Angles.ToRotation(0, 90, 0);
        simulator.shootingController = new SceneObject("Shooter", simulator.transform).AddComponent<GunSimShootingController>();
        SimulatorScreen.Build(simulator);
        // Only the label is rounded: 7.5 would read "8 m" while the entry keeps 7.5.
        simulator.targetDistances = [.. GunStudio.Distances.Select(static metres =>
            new GunSimulatorManager.DistanceData($"{metres:0} m", metres))];
        simulator.quitGunSimPopup = new PopupData
        {
            popUpHeader = "Leave the simulator?", popupDesc = "Your build is not affected.", popupYesButtonString = "Stay", popupNoButtonString = "Leave",
            noSprite = PopupPlate.Main, noButtonTextColor = Style.OnBone,
        };
        return simulator.sceneObject;
    }

    private static void BuildRoom()
    {
        RoomContent.Put(GunStudio.Address);
        SceneObject sheet = Assets.Instantiate(TargetKit.PaperSheet);
        sheet.SetLayerRecursively(GameLayers.Backdrop);
        // The sheet starts at the first distance, along the x axis, so the list must not be empty.
        sheet.transform.SetPositionAndRotation(new Vector3(GunStudio.Distances[0], 0, 0), Angles.ToRotation(0, 90, 0));
        SceneObject paper = sheet.transform.Find(TargetKit.Body)!.sceneObject;
        // The collider is the paper's own, but the carrier is the root of the sheet, so moving the
        // carrier takes the whole stand along.
        var target = paper.AddComponent<GunSimulatorTargetObj>();
        (target.col, target.carrier) = (paper.GetComponent<BoxCollider>()!, sheet.transform);
        Assets.Load<SoundSet>(SoundSet.Address).Enter(Surroundings.Room).Forget("Loading the ambience");
    }
}
