using Tolerance.Engine;
using Tolerance.Game;

namespace Tolerance.Content.Rooms;

/// <summary>Builds the set behind the shop, far below the rest of the scene.</summary>
internal static class ShopSet
{
    public static SceneObject Build()
    {
        var stage = new SceneObject(ShopStage.Address).AddComponent<ShopStage>();
        stage.transform.localPosition = new(0, -200, 0);
        (stage.counter, stage.workbench) = (RoomContent.Put(Backdrops.Shop, stage.transform), RoomContent.Put(Backdrops.Finishes, stage.transform));
        (stage.table, stage.tableTop) = (stage.counter.transform.Find("Table"), -0.297f);
        stage.shopCam = new SceneObject("Shop Camera", stage.transform).AddComponent<Camera>();
        (stage.shopCam.fieldOfView, stage.shopCam.vignette) = (28, 0);
        Backdrops.StandBehind(stage.shopCam);
        stage.gunCameraPose = new SceneObject("Beside Gun", stage.transform).transform;
        stage.gunCameraPose.localPosition = new(0, 0.28f, -1.6f);
        stage.tableCameraPose = new SceneObject("Above Table", stage.transform).transform;
        stage.tableCameraPose.SetLocalPose(new(0, 0.42f, -1.6f), Angles.ToRotation(11, 0, 0));
        stage.wallLight = Lamps.Spot(stage.sceneObject, "Wall Lamp", "#000000", 20, new(0, 0.9f, -0.4f), new(0, 0.3f, 1.4f), 120);
        (stage.wallLight.baked, stage.wallLight.lightLayers) = (false, BakedLighting.Layer | GunsmithWall.LightLayer);
        stage.holder = new SceneObject("Holder", stage.transform).AddComponent<FramedSubject>();
        stage.holder.view = stage.shopCam;
        stage.holder.SetActive(false);
        return stage.sceneObject;
    }
}
