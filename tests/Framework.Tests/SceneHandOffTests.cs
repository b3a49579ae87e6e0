/*
 * Checks the change from one scene to another behind a fading curtain, and the fades themselves.
 * The manager fades the curtain in, opens the loading scene, and the loader there opens the target
 * scene when its progress is complete. The target is handed over through static state, because the
 * loader is created only with the loading scene.
 */
using Tolerance.Engine;
using VantorFPSRuntime.CoreModules.SceneManagement;
using VantorFPSRuntime.UIModules.UIElements.Animation;

namespace Tolerance.Framework.Tests;

public class SceneHandOffTests
{
    private sealed class Curtain : Transition
    {
        public float Shown;
        /// <summary>
        /// Moves by a share of what is left, so a share of 1 ends exactly at 1 from any starting
        /// value; fading out does the same towards 0.
        /// </summary>
        protected override void OnFadeIn(float smooth) => Shown += smooth * (1 - Shown);
        protected override void OnFadeOut(float smooth) => Shown -= smooth * Shown;
    }

    /// <summary>
    /// The loading time is the inverse of the speed: 0.5 per second takes 2 s, and 2 per second
    /// takes 0.5 s.
    /// </summary>
    [Theory, InlineData(0.5f, 2), InlineData(2, 0.5f)]
    public void The_target_scene_loads_through_the_loading_scene(float progressPerSecond, float seconds)
    {
        using var game = new HeadlessGame();
        SceneLoader loader = null!;
        Scenes.Register("Menu", () => { });
        // Scenes are numbered in the order of registration: Menu 0, Loading 1 and Range 2, which
        // are the numbers used below. The loader is created when this scene is built and is null
        // until then.
        Scenes.Register("Loading", () =>
        {
            loader = new SceneObject("Loader").AddComponent<SceneLoader>();
            loader.SetTimeMultiplier(progressPerSecond);
        });
        Scenes.Register("Range", () => { });
        Assert.Equal(-1, SceneManager.GetTargetScene());
        var manager = new SceneObject("Manager").AddComponent<SceneManager>();
        var curtain = manager.sceneObject.AddComponent<Curtain>();
        curtain.duration = 1;
        manager.SetTransition(curtain);
        manager.loadingScene = 1;
        SceneManager.SetTargetScene(2);
        manager.LoadScene();
        manager.LoadScene(); // already in progress
        game.Advance(0.9f);
        // The curtain needs a full second, so the scene must not change before it is closed.
        Assert.NotEqual("Loading", Scenes.Current);
        Assert.True(game.AdvanceUntil(() => Scenes.Current == "Loading", 0.3f));
        // The target is back at -1 because the loader has taken it, so a later load can't use it
        // by mistake.
        Assert.Equal((1f, -1), (curtain.Shown, SceneManager.GetTargetScene()));
        game.Advance(seconds / 2);
        Assert.Equal(0.5f, loader.GetLoadingProgress(), 0.05f);
        Assert.True(game.AdvanceUntil(() => Scenes.Current == "Range", seconds / 2 + 0.1f));
    }

    [Fact]
    public void A_newer_fade_replaces_the_running_one_which_never_completes()
    {
        using var game = new HeadlessGame();
        var curtain = new SceneObject().AddComponent<Curtain>();
        var told = new List<string>();
        curtain.OnFadeInCompleteCallback += () => told.Add("in");
        curtain.OnFadeOutCompleteCallback += () => told.Add("out");
        Time.timeScale = 0; // fades run while the game is paused
        curtain.FadeOut();
        game.Advance(0.1f);
        // The fade out is still running, so it is replaced and must not report its completion.
        curtain.FadeIn();
        game.Advance(0.5f);
        Assert.Equal(["in"], told);
        Assert.Equal(1, curtain.Shown);
        curtain.sceneObject.SetActive(false);
        // An inactive curtain can't run a fade, so its value stays as it was.
        curtain.FadeOut();
        game.Advance(0.5f);
        Assert.Equal(1, curtain.Shown);
    }
}
