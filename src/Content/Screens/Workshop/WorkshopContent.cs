using System.Numerics;
using Tolerance.Content.Rooms;
using Tolerance.Engine;
using Tolerance.Engine.UI;
using Tolerance.Game;

namespace Tolerance.Content.Screens.Workshop;

/// <summary>Registers the workshop's templates: the manager with all its screens, and the list tiles.</summary>
internal static class WorkshopContent
{
    /// <summary>Content address of the backdrop behind the bench.</summary>
    public const string Scenery = "Workshop Scenery";

    public static void Register()
    {
        Assets.RegisterTemplate(nameof(WorkshopManager), Build);
        // A dimmer key light than the shop's, or pale finishes would wash out in close-ups.
        Assets.RegisterTemplate(Scenery, static () => Backdrops.BuildWorkshop(key: 17));
        for (int i = 0; i < GameTables.Shipped.Texts.GunTutorials.Count; i++)
        {
            int page = i;
            Assets.Register(TutorialImages.Address(i), () => TutorialImages.Render(page));
        }
        Assets.RegisterTemplate(GunSelectionUI.Address, SelectionScreen.Card);
        Assets.RegisterTemplate(BasicBuildCategoryUI.Address, static () => BuildScreen.Category().sceneObject);
        Assets.RegisterTemplate(BasicBuildGunPartUI.Address, static () => BuildScreen.Part().sceneObject);
        Assets.RegisterTemplate(GunPartFloatingUI.Address, static () => BuildScreen.FloatingLabel().sceneObject);
        Assets.RegisterTemplate(BasicBuildCamoUI.Address, static () => FinishScreen.Finish().sceneObject);
        Assets.RegisterTemplate(CamoVariantUI.Address, static () => FinishScreen.Variant().sceneObject);
        Assets.RegisterTemplate(SeperateCamoButton.Address, static () => FinishScreen.Piece().sceneObject);
        Assets.RegisterTemplate(BasicBuildReticleUI.Address, static () => FinishScreen.Reticle().sceneObject);
        Assets.RegisterTemplate(GunTrackItem.Address, static () => TrackScreen.Level().sceneObject);
        Assets.RegisterTemplate(GunTrackReward.Address, static () => TrackScreen.Part().sceneObject);
        // The bench lives on the persistent manager, so this scene is empty and only unloads the previous one.
        Scenes.Register(SceneId.Workshop.GetSceneName(), static () => new SceneObject("Bench"));
    }

    private static SceneObject Build()
    {
        var top = new SceneObject(nameof(WorkshopManager));
        var workshop = top.AddComponent<WorkshopManager>();
        workshop.selectionGunOrder = GameTables.Shipped.Guns.SelectionGunOrder;
        workshop.sceneryAddress = Scenery;
        Stage(workshop);
        SelectionScreen.Build(workshop);
        BuildScreen.Build(workshop);
        FinishScreen.Build(workshop);
        PurchasePopup.Build(workshop);
        TrackScreen.Build(workshop);
        GunTutorial.Build(workshop);
        ConfirmPopups(workshop);
        workshop.selectionStand.frame = workshop.selectionGunFrame;
        foreach (Canvas canvas in (Canvas[])[workshop.selectionCanvas, workshop.buildCanvas, workshop.basicBuildGunPartsCanvas]) canvas.enabled = false;
        return top;
    }

    /// <summary>Creates the cameras, gun holders and lights.</summary>
    private static void Stage(WorkshopManager workshop)
    {
        workshop.selectionScreenCam = AddCamera("Selection Camera", 30);
        workshop.activeGunCam = AddCamera("Bench Camera", 30);
        (workshop.activeGunCam.nearClip, workshop.activeGunCam.aperture) = (0.02f, 0);
        workshop.selectionStand = new SceneObject("Selection Stand", workshop.transform).AddComponent<FramedSubject>();
        workshop.selectionStand.view = workshop.selectionScreenCam;
        workshop.selectionStand.SetActive(false);
        workshop.activeGunHolder = new SceneObject("Bench Holder", workshop.transform).AddComponent<GunTurntable>();
        workshop.activeGunHolder.SetActive(false);
        workshop.carouselController = new SceneObject("Parts To Choose", workshop.transform).AddComponent<CarouselController>();
        SceneObject carousel = workshop.carouselController.sceneObject;
        workshop.carouselController.allCurveConfigs = [Loop(carousel, TypeScroll.horizontal), Loop(carousel, TypeScroll.vertical)];
        workshop.gunselectionLight = new SceneObject("Selection Lamps", workshop.transform);
        workshop.workShopLight = new SceneObject("Bench Lamps", workshop.transform);
        Lamps.Key(workshop.workShopLight, "#BFE0FF", 9, new(0.9f, 0.9f, 1.3f), new(0, 0.28f, 0), 50, 5).lightLayers = 1;

        Camera AddCamera(string name, float fieldOfView)
        {
            var camera = new SceneObject(name, workshop.transform).AddComponent<Camera>();
            camera.transform.localPosition = new Vector3(0, 0.28f, -1.6f);
            (camera.fieldOfView, camera.vignette, camera.msaaQuality, camera.exposure) = (fieldOfView, 0, Quality.Medium, 0.82f);
            Backdrops.StandBehind(camera);
            camera.SetActive(false);
            return camera;
        }
    }

    /// <summary>
    /// A carousel's loop: a row of parts near the camera and one behind it, with the part at 0 in front of all. The rear row lies above a horizontal one and
    /// beside a vertical one, whose parts follow each other downwards.
    /// </summary>
    private static CurveConfig Loop(SceneObject carousel, TypeScroll scroll)
    {
        bool vertical = scroll == TypeScroll.vertical;
        float sign = vertical ? -1 : 1;
        Curve along = new(Key(-1, 0, -2), Key(-0.55f, -0.9f, -2), Key(-0.45f, -0.9f, 2), Key(0.45f, 0.9f, 2), Key(0.55f, 0.9f, -2), Key(1, 0, -2));
        Curve across = new(Key(-1, 1), Key(-0.6f, 1), Key(-0.4f, 0), Key(0.4f, 0), Key(0.6f, 1), Key(1, 1));
        var curve = carousel.AddComponent<CurveConfig>();
        (curve.typeScroll, curve.invertir) = (scroll, vertical);
        (curve.position_x, curve.position_y) = vertical ? (across, along) : (along, across);
        curve.position_z = new(Key(-1, -0.25f), Key(-0.2f, -0.55f), Key(0, -1), Key(0.2f, -0.55f), Key(1, -0.25f));
        return curve;

        CurveKey Key(float position, float value, float slope = 0) =>
            slope == 0 ? new(position, value) : new(position, value * sign, slope * sign, slope * sign);
    }

    /// <summary>In each popup the right-hand button confirms and is labelled with the action.</summary>
    private static void ConfirmPopups(WorkshopManager workshop)
    {
        workshop.exitBasicBuildPopup = new()
        {
            popUpHeader = "Leave the bench?", popupDesc = "Anything not saved to a rack will be lost.",
            popupYesButtonString = "Stay", popupNoButtonString = "Leave", noSprite = PopupPlate.Main,
        };
        PopupEntry cards = GameTables.Shipped.Texts.NoGunCardUpgradePopup;
        workshop.noGunCardUpgradePopup = new()
        {
            popUpHeader = cards.Header, popupDesc = cards.Text, popupYesButtonString = cards.YesButton, popupNoButtonString = cards.NoButton,
            noSprite = PopupPlate.Main,
        };
        workshop.gunTutorials = [.. GameTables.Shipped.Texts.GunTutorials.Select((page, i) =>
            new GunTutorialData(page.HeaderString, page.ButtonString, TutorialImages.Address(i)))];
    }
}
