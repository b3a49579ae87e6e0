using System.Numerics;
using Tolerance.Engine;
using Tolerance.Game;

namespace Tolerance.Content.Rooms;

/// <summary>Builds the set behind the contest, event and duel screens, far above the rest of the scene and its ground fog.</summary>
internal static class GunStageSet
{
    public static SceneObject Build()
    {
        var stage = new SceneObject(GunStage.Address).AddComponent<GunStage>();
        stage.transform.localPosition = new(0, 300, 0);
        RoomContent.Put(Backdrops.Workshop, stage.transform);
        // Guns also stand far left and right here, where the lamp over the bench hardly reaches.
        foreach (int side in new[] { -1, 1 }) Lamp(stage, Lamps.Warm, 5, new(side * 1.1f, 1.7f, -0.9f), new(side * 0.45f, 0.25f, 0));
        Lamp(stage, Lamps.Cool, 16, new(0.7f, 1.2f, 1.1f), new(0, 0.25f, 0));
        stage.camera = new SceneObject("Gun Stage Camera", stage.transform).AddComponent<Camera>();
        stage.camera.transform.localPosition = new(0, 0.28f, -1.6f);
        (stage.camera.fieldOfView, stage.camera.vignette) = (28, 0);
        Backdrops.StandBehind(stage.camera);
        return stage.sceneObject;
    }

    private static void Lamp(GunStage stage, string color, float intensity, Vector3 at, Vector3 towards)
    {
        Light lamp = Lamps.Spot(stage.sceneObject, "Gun Lamp", color, intensity, at, towards, 100);
        (lamp.baked, lamp.lightLayers) = (false, 1);
    }
}
