using System.Numerics;
using Tolerance.Content.Rooms;
using Tolerance.Engine;
using Tolerance.Engine.Geometry;
using Tolerance.Engine.UI;
using Tolerance.Game;
using Tolerance.Game.Guns;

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
        foreach (GunCrateID crate in Enum.GetValues<GunCrateID>()) Assets.Register(WorkshopManager.CrateImageAddress(crate), () => GunCrate.Thumbnail(crate));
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
        Scenes.Register(SceneId.Workshop.SceneName(), static () => new SceneObject("Bench"));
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
        workshop.selectionScreenCam = AddCamera("Selection Camera", 28);
        workshop.activeGunCam = AddCamera("Bench Camera", 30);
        workshop.activeGunCam.nearClip = 0.02f;
        workshop.selectionStand = new SceneObject("Selection Stand", workshop.transform).AddComponent<FramedSubject>();
        workshop.selectionStand.view = workshop.selectionScreenCam;
        workshop.selectionStand.SetActive(false);
        workshop.activeGunHolder = new SceneObject("Bench Holder", workshop.transform).AddComponent<GunTurntable>();
        workshop.activeGunHolder.SetActive(false);
        workshop.carouselController = new SceneObject("Parts To Choose", workshop.transform).AddComponent<CarouselController>();
        workshop.carouselController.emptyMarker = EmptyMarker(workshop.transform);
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

    /// <summary>The cross that stands for "no part" in a carousel.</summary>
    private static PartModel EmptyMarker(Transform parent)
    {
        var chalk = new Substance(0xFFABB8C0, 0, 0.3f, Grain.None);
        SceneObject cross = Props.Put(parent.sceneObject, "Empty Marker", part => part.Slab(chalk,
            Shape.Poly("-500,-380 -380,-500 0,-120 380,-500 500,-380 120,0 500,380 380,500 0,120 -380,500 -500,380 -120,0"), -40, 40, 10)).sceneObject;
        cross.SetActive(false);
        return cross.AddComponent<PartModel>();
    }

    /// <summary>In each popup the right-hand button confirms and is labelled with the action.</summary>
    private static void ConfirmPopups(WorkshopManager workshop)
    {
        workshop.exitBasicBuildPopup = new()
        {
            popUpHeader = "Leave the bench?", popupDesc = "Your build will be lost unless you save it to a rack.",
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
