/*
 * Follows the router through its areas by recording each callback in the order it comes. Three
 * areas get recording callbacks and two scenes become bare rooms, so the tests see the navigation
 * without the real screens. Go, Visit and Return give back a task that Travel runs to its end; its
 * result tells whether the area was reached. Tests that sign out or start a second trip do so
 * while such a task is still open.
 */
using Tolerance.Engine;
using Tolerance.Engine.UI;

namespace Tolerance.Game.Tests.Shell;

/// <summary>Which areas are shown, hidden and ended as the player navigates.</summary>
public sealed class AreaRouterTests : MenuGame
{
    /// <summary>
    /// "+" marks an area shown, "-" one hidden and "end" one given up. The order matters as much as
    /// the entries.
    /// </summary>
    private readonly List<string> calls = [];

    public AreaRouterTests()
    {
        foreach (GameArea area in (GameArea[])[GameArea.GunSelection, GameArea.GunBuilding, GameArea.GunRacks])
            AreaRouter.instance.Register(area, shown => calls.Add($"{(shown ? "+" : "-")}{area}"), () => calls.Add($"end {area}"));
        foreach (SceneId scene in (SceneId[])[SceneId.Workshop, SceneId.RackRoom]) Scenes.Register(scene.GetSceneName(), () => new SceneObject("Room"));
    }

    private bool Travel(Task<bool> transition) => online.Get(transition);

    [Theory, InlineData(GameArea.GunBuilding, 0), InlineData(GameArea.GunSelection, 1)]
    public void Music_that_is_switched_on_again_plays_as_loud_as_the_area_wants_it(GameArea area, float volume)
    {
        Toggle music = SettingsManager.instance.musicSwitch;
        // Comes from the other area first, so the wanted volume changes while the music is off and
        // can't be left over from before.
        Travel(AreaRouter.instance.Go(area == GameArea.GunBuilding ? GameArea.GunSelection : GameArea.GunBuilding));
        online.Game.Advance(1);
        music.isOn = false;
        Travel(AreaRouter.instance.Go(area));
        music.isOn = true;
        online.Game.Advance(1);
        Assert.Equal(volume, AudioManager.instance.bgmPlayer.volume);
    }

    /// <summary>
    /// After Visit, the area behind is hidden but not ended, so Return can show it again. Go ends
    /// whatever is open: the last step ends both GunBuilding and the visited GunRacks.
    /// </summary>
    [Fact]
    public void Visit_keeps_the_previous_area_and_Go_ends_it()
    {
        AreaRouter router = AreaRouter.instance;
        Travel(router.Go(GameArea.GunSelection));
        Travel(router.Go(GameArea.GunBuilding));
        // The balances are hidden while building a gun and shown in the rack room.
        Assert.False(UIManager.instance.cashGoldCanvas.enabled);
        Travel(router.Visit(GameArea.GunRacks));
        Assert.True(UIManager.instance.cashGoldCanvas.enabled);
        Travel(router.Return());
        Travel(router.Visit(GameArea.GunRacks));
        Travel(router.Go(GameArea.Menu));
        Assert.Equal(
        [
            "+GunSelection", "-GunSelection", "end GunSelection",
            "+GunBuilding", "-GunBuilding", "+GunRacks", "-GunRacks", "end GunRacks",
            "+GunBuilding", "-GunBuilding", "+GunRacks", "-GunRacks", "end GunBuilding", "end GunRacks",
        ], calls);
        Assert.True(MainMenuManager.instance.mainMenuCanvas.enabled);
        Assert.Equal("Game", Scenes.Current);
    }

    [Fact]
    public void A_failed_or_overlapping_transition_does_not_change_the_area()
    {
        // Replaces the bare room with a scene that fails to load; the player must stay in the menu
        // with its canvas on.
        Scenes.Register(SceneId.Workshop.GetSceneName(), () => throw new InvalidOperationException("damaged"));
        Assert.False(Travel(AreaRouter.instance.Go(GameArea.GunBuilding)));
        Assert.Equal((GameArea.Menu, true), (AreaRouter.instance.Current, MainMenuManager.instance.mainMenuCanvas.enabled));
        // The second trip starts while the first is under way. It is refused, not queued, and
        // doesn't disturb the first.
        Task<bool> first = AreaRouter.instance.Go(GameArea.GunRacks), second = AreaRouter.instance.Go(GameArea.GunSelection);
        Assert.False(Travel(second));
        Assert.True(Travel(first));
        Assert.Equal(GameArea.GunRacks, AreaRouter.instance.Current);
    }

    [Fact]
    public void Signing_out_on_the_way_ends_the_area_that_was_opening()
    {
        Task<bool> way = AreaRouter.instance.Go(GameArea.GunRacks);
        // Not awaited, so the sign-out overlaps the trip.
        online.Online.LogOut(null, fromSettings: false).Forget();
        Assert.False(Travel(way));
        // The area was never shown, yet its end callback must run so that it can release what it
        // had begun.
        Assert.Equal(["end GunRacks"], calls);
    }

    /// <summary>
    /// Notes which camera was used and returns no picture.
    /// </summary>
    private sealed class Photographer : IScreenshotService
    {
        public Camera? Seen { get; private set; }
        public Task<Texture?> Capture(Camera view, Bounds? subject)
        {
            Seen = view;
            return Task.FromResult<Texture?>(null);
        }
        public Task<string?> Share() => Task.FromResult<string?>(null);
    }

    [Fact]
    public void A_screenshot_shows_the_simulator_there_and_the_menu_afterwards()
    {
        var photographer = new Photographer();
        ScreenshotController.instance.service = photographer;
        Travel(AreaRouter.instance.Go(GameArea.Simulator));
        ScreenshotController.instance.OnCapture().Forget();
        online.Game.Advance(0.5f);
        Assert.Equal(GunSimulatorManager.instance.simCam, photographer.Seen);
        Travel(AreaRouter.instance.Go(GameArea.Menu));
        Tap("Screenshot Button");
        // The camera has to be chosen anew for each picture, or the simulator's would still be
        // used here.
        Assert.Equal(MenuStage.current!.mainMenuCamera, photographer.Seen);
    }

    [Fact]
    public void Signing_out_aborts_a_transition()
    {
        Task<bool> transition = AreaRouter.instance.Go(GameArea.GunBuilding);
        online.Online.LogOut(null, fromSettings: false).Forget();
        Assert.False(Travel(transition));
        online.Game.Advance(2);
        // The area falls back to the menu, but its canvas stays hidden because nobody is signed
        // in.
        Assert.Equal((GameArea.Menu, false), (AreaRouter.instance.Current, MainMenuManager.instance.mainMenuCanvas.enabled));
        Assert.DoesNotContain("+GunBuilding", calls);
    }
}
