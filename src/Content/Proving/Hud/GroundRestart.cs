/*
 * Restarts the proving ground by way of a separate loading scene. Register has to make that scene
 * known before Bind looks up its index; Bind then wires a button to load it after a transition,
 * with the proving ground set as the target. BuildPage fills the loading scene with one
 * SceneLoader and three indicators, a ring, a bar and a number, that all read from it.
 */
using Tolerance.Content.Screens;
using Tolerance.Engine;
using Tolerance.Engine.UI;
using Tolerance.Game;
using VantorFPSRuntime.CoreModules.SceneManagement;
using VantorFPSRuntime.UIModules.UIElements;
using VantorFPSRuntime.UIModules.UIElements.Animation;

namespace Tolerance.Content.Proving;

/// <summary>Reloads the proving ground through a loading screen.</summary>
internal static class GroundRestart
{
    private const string LoadingScene = "Between Two Walks";
    private const float FillSeconds = 0.8f, Width = 560;

    public static void Register() => Scenes.Register(LoadingScene, BuildPage);

    /// <param name="dark">The fade to black that precedes the load.</param>
    public static void Bind(Button button, Transition dark)
    {
        var leaves = button.sceneObject.AddComponent<SceneManager>();
        leaves.loadingScene = SceneIndex(LoadingScene);
        leaves.SetTransition(dark);
        SceneManager.SetTargetScene(SceneIndex(SceneId.ProvingGround.GetSceneName()));
        button.sceneObject.AddComponent<SceneLoadButtonHandler>();
        button.onClick.AddListener(leaves.LoadScene);
    }

    /// <summary>
    /// The index is the position in Scenes.Names at the time of the call, and -1 for a name that
    /// isn't there.
    /// </summary>
    private static int SceneIndex(string scene) => Scenes.Names.ToList().IndexOf(scene);

    private static void BuildPage()
    {
        Canvas canvas = Canvas.Make("Between Canvas", CanvasOrder.Page);
        Widgets.Scrim(canvas.transform, Style.Ink9);
        var loader = canvas.sceneObject.AddComponent<SceneLoader>();
        // The multiplier is the inverse of the wanted time: 0.8 seconds gives 1.25, and a shorter
        // time a larger one.
        loader.SetTimeMultiplier(1 / FillSeconds);
        Image ring = Widgets.Add<Image>(canvas.transform, "Ring").At(Corner.Center, 0, -110, 120, 120);
        (ring.sprite, ring.fillMethod, ring.fillAmount, ring.color) = (new Sprite(PaintedCrosshairs.RingTexture), FillMethod.Vertical, 0, Style.Signal);
        ring.sceneObject.AddComponent<CircleLoadingProgress>().sceneLoader = loader;
        Widgets.Bar(canvas.transform, "Laid").At(Corner.Center, 0, 20, Width, 8).sceneObject.AddComponent<SliderLoadingProgress>().sceneLoader = loader;
        Text percent = Widgets.Label(canvas.transform, "Percent", "0", Style.Value with { align = TextAlign.Center }).At(Corner.Center, 0, 70, Width, 50);
        percent.sceneObject.AddComponent<ValueLoadingProgress>().sceneLoader = loader;
    }
}
