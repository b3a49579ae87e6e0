/*
 * Plays the game from its first scene with scripted taps and keys: first login, loading, menu,
 * settings, log out and visits to other scenes. Each test has its own OnlineGame, whose Restart
 * stands for closing and reopening the game, so StartGame has to be called again after it. Until
 * and Tap advance the game until something appears or can be tapped, and fail with a description
 * of the screen. OpenMenu is the shared way to a signed-in player in a menu without dialogs.
 */
using Tolerance.Content.Screens.Shell;
using Tolerance.Engine;
using Tolerance.Engine.UI;
using Tolerance.Game.Tests.Online;

namespace Tolerance.Game.Tests.Shell;

public sealed class StartTests : IDisposable
{
    private readonly OnlineGame online = new();
    private readonly ScriptedInput player = new();

    public void Dispose() => online.Dispose();

    private void StartGame()
    {
        MenuGame.Register();
        Scenes.Load(ShellContent.FirstScene);
    }
    /// <summary>
    /// Arguments are evaluated from left to right, so the description in the message is of the
    /// screen after the wait, not before it.
    /// </summary>
    private void Until(string text) =>
        Assert.True(online.Game.AdvanceUntil(() => ScriptedInput.ShowsText(text), seconds: 60),
            $"\"{text}\" never appeared. On screen:\n{ScriptedInput.Describe()}");
    private void Tap(string element)
    {
        // The flag remembers a tap that worked, so the condition can be asked again without
        // tapping a second time.
        bool tapped = false;
        Assert.True(online.Game.AdvanceUntil(() => tapped = tapped || player.Tap(element)), $"No \"{element}\" to tap in:\n{ScriptedInput.Describe()}");
        online.Game.Advance(0.3f);
    }

    [Fact]
    public void A_new_player_gets_from_the_first_start_to_the_menu_and_is_known_at_the_second()
    {
        StartGame();
        Until("Play as guest");
        Tap("Guest Button");
        Until("Choose your name");
        online.Game.Advance(0.6f);
        player.Type("Quiet Otter");
        Tap("Confirm Name");
        Until("Workshop");
        Assert.True(online.Game.AdvanceUntil(() => ScriptedInput.ShowsText("Quiet Otter")));
        online.Restart();
        StartGame();
        Until("Workshop");
        Until("Quiet Otter");
        Assert.False(ScriptedInput.ShowsText("Play as guest"));
    }

    [Fact]
    public void Behind_the_loading_bar_only_the_menus_room_is_seen()
    {
        StartGame();
        var seen = new HashSet<string>();
        online.Game.AdvanceUntil(() =>
        {
            // Cameras are collected whenever the condition is asked, not just at the end, so one
            // that is on only for a while during loading is caught too.
            seen.UnionWith(SceneObject.FindAll<Camera>().Where(static camera => camera.isActiveAndEnabled).Select(static camera => camera.sceneObject.name));
            return ScriptedInput.ShowsText("Play as guest");
        }, seconds: 60);
        Assert.Equal(["Menu Camera"], seen);
    }

    [Fact]
    public void Twenty_quick_clicks_on_the_version_bring_the_console_into_a_players_build_or_take_it_away()
    {
        bool before = DeveloperScreen.IsEnabled;
        // The flag is static and matters here only while the game starts, so it is put back even
        // if the start fails and does not leak into other tests.
        DeveloperScreen.IsEnabled = false;
        try { StartGame(); Until("Play as guest"); }
        finally { DeveloperScreen.IsEnabled = before; }
        player.Key(KeyCode.Backquote);
        // Nineteen clicks are one short; the twentieth opens the console without a key. Twenty
        // more take it away, and then the key that opens it does nothing.
        Click(19);
        Assert.False(ScriptedInput.ShowsText("Everything unlocked"));
        Click(1);
        Assert.True(ScriptedInput.ShowsText("Everything unlocked"));
        player.Key(KeyCode.Escape);
        Click(20);
        player.Key(KeyCode.Backquote);
        online.Game.Advance(0.5f);
        Assert.False(ScriptedInput.ShowsText("Everything unlocked"));

        void Click(int times)
        {
            for (int i = 0; i < times; i++) UIManager.instance.login.Developers.Press();
            online.Game.Advance(0.5f);
        }
    }

    /// <summary>Signs in as a named player and dismisses the news.</summary>
    private void OpenMenu()
    {
        // LogIn creates the player ahead of the restart, so the game goes straight to the menu
        // without the login screen.
        online.LogIn();
        online.Restart();
        StartGame();
        Until("Workshop");
        online.Game.Advance(1);
        while (ScriptedInput.Find("Close News") is not null) Tap("Close News");
        Tap("Close Daily");
    }

    [Fact]
    public void Keys_alone_reach_everything_in_the_menu_and_the_settings()
    {
        OpenMenu();
        MainMenuManager.instance.ToggleMainMenuEventLockedUI(false);
        // Superset lets further names through: 30 steps have to reach at least these 16.
        Assert.Superset(new HashSet<string> { "Workshop Button", "Gun racks Button", "Shop Button", "Missions Button", "Achievements Button",
            "Weekly event Button", "Build contest Button",
            "PVP Button", "Settings Button", "Screenshot Button", "Daily Button", "News Button", "Profile Button", "Cash Button", "Gold Button",
                "Ticket Button" }, Walk(30));
        Tap("Settings Button");
        Assert.Superset(new HashSet<string> { "General Tab", "Account Tab", "FAQ Tab", "Support Tab", "Music Switch", "Sound Switch",
            "Sensitivity Slider", "Close Settings" }, Walk(20));
        // With the settings open, the focus must stay inside them and not step through to the menu
        // behind.
        Assert.DoesNotContain("Workshop Button", Walk(12));
        player.Key(KeyCode.Escape);
        online.Game.Advance(0.3f);
        Assert.False(SettingsManager.instance.settingCanvas.enabled);
        player.Key(KeyCode.Escape);
        Until("Quit the game?");
        player.Key(KeyCode.Enter);
        online.Game.Advance(0.3f);
        Assert.True(World.QuitRequested);

        HashSet<string> Walk(int steps)
        {
            var reached = new HashSet<string>();
            for (int i = 0; i < steps; i++)
            {
                player.Key(KeyCode.Tab);
                online.Game.Frame();
                reached.Add(Focus.current!.name);
            }
            return reached;
        }
    }

    /// <summary>
    /// One case for each manager that is not in the first scene, named by the address it is loaded
    /// from.
    /// </summary>
    public static TheoryData<string> Parts => [.. Managers.All.Where(static manager => !manager.InFirstScene).Select(static manager => manager.Address)];

    [Theory, MemberData(nameof(Parts))]
    public void A_damaged_part_of_the_game_is_named(string missing)
    {
        MenuGame.Register();
        // Registered after the regular assets and before the first scene, so that loading this
        // address throws.
        Assets.Register(missing, () => throw new InvalidOperationException("damaged"));
        Scenes.Load(ShellContent.FirstScene);
        Assert.True(online.Game.AdvanceUntil(() => ScriptedInput.ShowsText("can't start") && ScriptedInput.ShowsText(missing), seconds: 60),
            ScriptedInput.Describe());
    }

    [Fact]
    public void A_page_that_fails_leaves_the_rest_of_the_game_open()
    {
        online.LogIn();
        online.Restart();
        StartGame();
        Assert.True(online.Game.AdvanceUntil(() => ScreenshotController.Exists));
        // Taking away a button the controller needs makes its set-up fail; the player is told its
        // name and can go on to the menu.
        ScreenshotController.instance.screenshotReviewCloseButton = null!;
        Until("ScreenshotController");
        Tap("Universal Action");
        Until("Workshop");
    }

    [Fact]
    public void A_log_out_ends_the_guide_forgets_the_settings_and_leads_back_to_the_login()
    {
        OpenMenu();
        MainMenuManager menu = MainMenuManager.instance;
        menu.Step1Ftue();
        Assert.False(menu.goToShopButton.interactable);
        SettingsManager settings = SettingsManager.instance;
        // A tuple boxed before the changes is a copy, so it still holds the defaults at the end
        // and is compared by value.
        object defaults = Options();
        Tap("Settings Button");
        Tap("Music Switch");
        settings.sensitivitySlider.value = 0.8f;
        settings.qualityDropdown.value = 0;
        // Quality entry 0 also moves the first detail dropdown to 1 and the engine to Low;
        // switching the music off mutes it.
        Assert.Equal((false, true, 0.8f, 0, 1, Quality.Low), Options());
        Tap("Account Tab");
        Tap("Sign Out");
        Until("Play as guest");
        online.Game.Advance(1);
        Assert.False(SettingsManager.instance.settingCanvas.enabled);
        Tap("Guest Button");
        Until("Workshop");
        Assert.True(menu.goToShopButton.interactable && menu.newsButton.sceneObject.activeSelf);
        Assert.False(Preferences.HasKey("MusicSettings"));
        Assert.Equal(defaults, Options());

        (bool, bool, float, int, int, Quality) Options() => (settings.musicSwitch.isOn, AudioManager.instance.BgmMute, settings.sensitivitySlider.value,
            settings.qualityDropdown.value, settings.qualityDetails[0].dropdown.value, Graphics.quality);
    }

    [Fact]
    public void A_new_login_leaves_alone_what_the_player_is_looking_at()
    {
        OpenMenu();
        Tap("Profile Button");
        LogInAgain();
        Assert.False(MainMenuManager.instance.mainMenuCanvas.enabled);
        Tap("Profile Back Button");
        Tap("News Button");
        Tap("Close News");
        LogInAgain();
        while (ScriptedInput.Find("Close News") is not null) Tap("Close News");
        Assert.False(NewsManager.instance.newsCanvas.enabled);
        Tap("Settings Button");
        Assert.True(SettingsManager.instance.settingCanvas.enabled);

        void LogInAgain()
        {
            online.Online.ReAuthenticatePlayer().Forget();
            online.Game.Advance(4);
        }
    }

    [Fact]
    public void The_players_gun_lies_on_the_bench_again_after_a_visit_elsewhere()
    {
        OpenMenu();
        // The record below finds the gun by rack 0 and slot 0, so the slot has to be filled first.
        GunRackManager.instance.activeGunData[0].gunSlotDatas[0] = GunBuild.Default(GunID.M1911).Save(0);
        MainMenuManager menu = MainMenuManager.instance;
        menu.LoadMainMenuGun("""{ "selectedGun": true, "rackIndex": 0, "rackSlotIndex": 0 }""");
        SceneObject first = menu.menuGunSlotDisplay!.sceneObject;
        Scenes.Register("SR_Practice", () => new SceneObject("Lane"));
        GameManager.instance.LoadScene(SceneId.Practice);
        online.Game.Advance(1);
        Assert.False(first.IsAlive());
        GameManager.instance.LoadScene(SceneId.Menu);
        online.Game.Advance(1);
        // The field is read again: it has to hold a new display, as the first one is gone with the
        // scene.
        Assert.True(menu.menuGunSlotDisplay.IsAlive());
        Assert.False(MenuStage.current!.defaultGun.activeSelf);
        Assert.True(MenuStage.current.mainMenuCamera.enabled);
    }

    [Fact]
    public void The_menu_at_rest_makes_no_garbage()
    {
        OpenMenu();
        List<IOverlay> canvases = [.. SceneObject.FindAll<Canvas>()];
        // The best of up to six rounds of 60 frames counts, and the first with at most one
        // allocating frame ends the search: with 7, 3 and 1, the third is the last.
        int least = int.MaxValue;
        for (int second = 0; second < 6 && least > 1; second++) // tiered compilation may add some to any of them
        {
            int busy = 0;
            for (int i = 0; i < 60; i++)
            {
                // The counter covers this thread alone; the canvases were listed beforehand so
                // that the search for them is not measured.
                long before = GC.GetAllocatedBytesForCurrentThread();
                online.Game.Frame();
                foreach (IOverlay canvas in canvases) canvas.Prepare(1280, 720);
                if (GC.GetAllocatedBytesForCurrentThread() > before) busy++;
            }
            least = Math.Min(least, busy);
        }
        Assert.InRange(least, 0, 1); // the connection check runs once a second
    }
}
