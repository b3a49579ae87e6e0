using Tolerance.Engine;
using Tolerance.Game;

namespace Tolerance.Content.Rooms;

/// <summary>Builds the set behind the pages of contest, events and duels, far below all other places.</summary>
internal static class GunStageSet
{
    public static SceneObject Build()
    {
        var stage = new SceneObject(GunStage.Address).AddComponent<GunStage>();
        stage.transform.localPosition = new(0, -300, 0);
        // Lighting a room takes a while: nobody waits for it where nothing is seen.
        if (Graphics.isActive) Assets.Instantiate(Backdrops.Workshop, stage.transform);
        stage.eye = new SceneObject("Gun Stage Camera", stage.transform).AddComponent<Camera>();
        stage.eye.transform.localPosition = new(0, 0.28f, -1.6f);
        (stage.eye.fieldOfView, stage.eye.vignette) = (28, 0);
        Backdrops.StandBehind(stage.eye);
        return stage.sceneObject;
    }
}
