/*
 * Follows a player through login, log-out, lost connections and changes of day, and checks that
 * each path ends in the menu or at a login screen that works. OnlineGame supplies client, server
 * and a screen that records its calls. GuestLogin signs a guest in, Initialize repeats a stored
 * login, and Restart closes the game on the same saved data. SetChangeDisplayNamePanelState True
 * marks a new account, ShowMenuAfterLogin a finished login. Time passes only through Clock.Move
 * and the Advance and Until calls, so expiry and midnight can be reached exactly.
 */
using Tolerance.Backend.Functions;
using Tolerance.Backend.Server;
using Tolerance.Engine;
using Tolerance.Game.Online;

namespace Tolerance.Game.Tests.Online;

public sealed class LoginTests
{
    [Fact]
    public void A_new_player_gets_in_and_finds_everything_again()
    {
        using var game = new OnlineGame();
        game.LogIn("Quiet Otter");
        Assert.Contains("UpdatePlayerNameUI Quiet Otter", game.Screen.Calls);
        Assert.Equal(["APC", "M1911"], game.Wallet.gunOwnedList.Select(gun => gun.ItemId).Order());
        Assert.Equal(5, game.Wallet.lastUpdatedVoteCurrencyAmt);
        Assert.Equal(1, game.Online.playerLevel);
        Assert.Equal((5, 6), (game.Online.rackCatelogItems.Count, game.Online.frameCatelogItems.Count));
        Assert.Equal(3, game.Online.playerData.Keys.Count(key => key.StartsWith("Rack_")));
        // Camos and reticles are checked only after two more seconds, as they need not be there
        // when the menu opens.
        game.Game.Advance(2);
        Assert.Equal((3, 4), (game.Wallet.camoOwnedList.Count, game.Wallet.reticleOwnedList.Count));
    }

    /// <summary>Whichever request fails, the player ends up in the menu or at a working login screen.</summary>
    [Theory]
    [InlineData("LoginWithCustomID", "ToggleLoginScreen True False")]
    [InlineData("GetTitleData", "ShowMenuAfterLogin")] // the first call is the maintenance check
    [InlineData("GetUserData", "ToggleLoginScreen True False")]
    [InlineData("GetPlayerStatistics", "ToggleLoginScreen True False")]
    [InlineData("GetCatalogItems", "ShowMenuAfterLogin")]
    [InlineData("GetUserInventory", "ToggleLoginScreen True False")]
    [InlineData("AndroidDevicePushNotificationRegistration", "ShowMenuAfterLogin")]
    [InlineData("GetPlayerProfile", "ToggleLoginScreen True False")]
    [InlineData("UpdateUserData", "ShowMenuAfterLogin")]
    public void Every_failed_request_ends_in_the_menu_or_at_the_login_screen(string operation, string end)
    {
        using var game = new OnlineGame();
        // Creates the account whose stored login the restarted game will use.
        game.LogIn();
        game.Restart();
        game.Faults.Plan(operation, FaultKind.Refuse);
        game.Online.Initialize();
        game.Until(end);
        game.Game.Advance(5);
        // For cases that end at the login screen, the menu must not have opened on the way or in
        // the five seconds after. For the others an empty list makes the check pass.
        Assert.DoesNotContain("ShowMenuAfterLogin", end == "ShowMenuAfterLogin" ? [] : game.Screen.Calls);

        // A second login must work in each case, which shows that the failure left nothing
        // blocking.
        game.Online.Initialize();
        game.Until("ShowMenuAfterLogin");
    }

    [Fact]
    public void An_exception_in_a_step_ends_at_a_working_login_screen()
    {
        using var game = new OnlineGame();
        game.LogIn();
        game.Restart();
        bool broken = true;
        // The listener runs inside the login, so its exception is thrown in the middle of a step.
        game.Online.AvatarChanged += _ => { if (broken) throw new InvalidOperationException("a broken listener"); };
        game.Online.Initialize();
        game.Until("ToggleLoginScreen True False");
        broken = false;
        game.Online.Initialize();
        game.Until("ShowMenuAfterLogin");
    }

    [Fact]
    public void A_failed_set_up_is_made_good_by_the_next_login_and_doubles_nothing()
    {
        using var game = new OnlineGame();
        game.Faults.Plan("grantNewPlayerSetup", FaultKind.Refuse);
        game.Online.GuestLogin().Forget();
        game.Until("ShowTryAgain");
        game.Faults.Plan("grantNewPlayerSetup", FaultKind.LoseResponse, times: 1); // succeeds, but the lost response causes a retry
        game.Online.GuestLogin().Forget();
        game.Until("SetChangeDisplayNamePanelState True");
        // Level 1 with one card for each of the two guns: a set-up that ran twice would have
        // raised the card counts.
        Assert.Equal([(1, 1), (1, 1)], game.Wallet.gunOwnedList.Select(gun => (PlayerDataManager.LevelOf(gun), PlayerDataManager.CardsOf(gun))));
        Assert.Equal(200, game.Wallet.lastUpdatedGoldAmt);
    }

    [Fact]
    public void A_cut_network_logs_nobody_out_but_a_second_device_does()
    {
        using var game = new OnlineGame();
        game.LogIn();
        game.Faults.Offline = true;
        // Five minutes without a connection must not be taken for a login elsewhere.
        game.Game.Advance(300);
        Assert.True(game.Online.isClientLoggedIn);
        game.Faults.Offline = false;
        game.Game.Advance(60);
        Assert.True(game.Online.isClientLoggedIn);

        // Overwrites the stored device ID, just as a login on another device would.
        Assert.True(game.Get(game.Online.UpdateUserData("currentDeviceID", "another login")));
        game.Until("ShowNewSessionLogin");
        Assert.False(game.Online.isClientLoggedIn);
        int calls = game.Screen.Calls.Count;
        game.Game.Advance(120);
        Assert.Equal(calls, game.Screen.Calls.Count); // the old session makes no further calls
    }

    [Fact]
    public void A_platform_session_renews_itself_after_a_day()
    {
        using var game = new OnlineGame();
        GooglePlayGamesManager.instance.StartPlayGamesLogin().Forget();
        game.Until("SetChangeDisplayNamePanelState True");
        string player = game.Online.playerPlayFabID;
        // A day and an hour outlasts the session ticket, so the next request succeeds only if the
        // login is renewed on the way.
        Clock.Move(TimeSpan.FromHours(25));
        Assert.True(game.Get(game.Wallet.UpdatePlayerInventory()));
        Assert.Equal(player, game.Online.playerPlayFabID);
    }

    [Fact]
    public void The_next_start_signs_the_guest_in_after_a_refused_platform_login()
    {
        using var game = new OnlineGame();
        game.Faults.Plan("LoginWithGooglePlayGamesServices", FaultKind.Refuse);
        GooglePlayGamesManager.instance.StartPlayGamesLogin().Forget();
        game.Until("ToggleLoginScreen True False");
        // The refused platform login must not keep the ordinary one from working.
        game.LogIn();
    }

    [Fact]
    public void Damaged_records_keep_nobody_out()
    {
        using var game = new OnlineGame();
        game.LogIn();
        string player = game.Online.playerPlayFabID;
        // Damages the records while the game is closed, so that the next login is the first to
        // read them.
        game.Restart(meanwhile: () =>
        {
            using Store store = Store.Open(game.Folder, GameTitle.Create(GameTables.Shipped), Clock.UtcNow);
            store.Write(Clock.UtcNow, t =>
            {
                // Rack_x and Rack_ have no rack number at all, while Rack_1 has a good key and an
                // unreadable value.
                foreach (string key in new[] { "Rack_x", "Rack_", "Rack_1", "DailyAvailable", "EventUnlocked", "VoteBoostAvailable", "MenuData" })
                    t.FindPlayer(player)!.Data.Write(key, "{damaged");
                return true;
            });
        });
        // Adds a listener that throws for the racks it is given, which must not stop the login
        // either.
        game.Online.RackRead += (_, _) => throw new FormatException("no rack");
        game.Online.Initialize();
        game.Until("ShowMenuAfterLogin");
        // The damaged text stays as it was and is not replaced by a default.
        Assert.Equal("{damaged", game.Online.playerData["Rack_1"]);
    }

    [Fact]
    public void A_player_whose_saved_data_are_destroyed_is_told_and_starts_anew()
    {
        using var game = new OnlineGame();
        game.LogIn();
        // Overwrites the whole store, accounts included.
        game.Restart(meanwhile: () => File.WriteAllText(Path.Combine(game.Folder, Store.FileName), new string('?', 9000)));
        game.Online.Initialize();
        Assert.Single(game.Screen.Calls, call => call.StartsWith("ShowSavedDataNotice"));
        game.Until("ToggleLoginScreen True False"); // the account is gone, so its stored login is refused
        game.Online.GuestLogin().Forget();
        game.Until("SetChangeDisplayNamePanelState True");
    }

    [Fact]
    public void Where_nothing_can_be_saved_the_game_still_plays_and_says_so()
    {
        using var game = new HeadlessGame();
        // This is a file, so using its path as a folder fails and nothing can be stored there.
        string noFolder = Path.GetTempFileName();
        PlayFabManager online = OnlineManagers.Start(noFolder, seed: 1);
        var screen = System.Reflection.DispatchProxy.Create<IOnlineScreen, RecordingScreen>();
        online.screen = screen;
        online.Initialize();
        online.GuestLogin().Forget();
        // Reaching the name panel shows that an account was created although it cannot be kept.
        Assert.True(game.AdvanceUntil(() => ((RecordingScreen)screen).Calls.Contains("SetChangeDisplayNamePanelState True")));
        Assert.Contains(((RecordingScreen)screen).Calls, call => call.StartsWith("ShowSavedDataNotice The game can't save to " + noFolder));
        File.Delete(noFolder);
    }

    [Fact]
    public void A_folder_restored_without_a_readable_secret_keeps_its_guest()
    {
        // The three variables are set in order, so the first Play has already created its guest in
        // the folder when the secret is touched.
        string folder = Directory.CreateTempSubdirectory("tolerance-").FullName, first = Play(), secret = Path.Combine(folder, "device.secret");
        // Holding the file open without sharing makes it unreadable during the second Play. Its
        // guest must be the same.
        using (File.Open(secret, FileMode.Open, FileAccess.ReadWrite, FileShare.None)) Assert.Equal(first, Play());
        File.Delete(secret);
        Assert.Equal(first, Play());
        Directory.Delete(folder, recursive: true);

        // One start of the program on the folder. The preferences and the store outlive it, so a
        // later call can find the guest again.
        string Play()
        {
            using var game = new HeadlessGame();
            Preferences.Open(Path.Combine(folder, "preferences"));
            PlayFabManager online = OnlineManagers.Start(folder, seed: 1);
            online.GuestLogin().Forget();
            Assert.True(game.AdvanceUntil(() => online.playerPlayFabID.Length > 0));
            return online.playerPlayFabID;
        }
    }

    [Fact]
    public void The_next_player_sees_nothing_of_the_last_one()
    {
        using var game = new OnlineGame();
        game.LogIn();
        Preferences.SetString("GooglePlayGamesAccount", """{"Username":"Ann","Created":"01-02-2026"}""");
        Preferences.SetString("iOSAccount", "{}");
        Preferences.SetInt("MusicSettings", 1);
        string first = game.Online.playerPlayFabID;
        // The task is not waited for: the checks right after it require that LogOut clears the
        // player's data before it first yields.
        Task logOut = game.Online.LogOut("Android", fromSettings: true);
        Assert.Empty(game.Wallet.gunOwnedList);
        Assert.Equal((0, "", 0), (game.Wallet.lastUpdatedGoldAmt, game.Online.playerCurrentDisplayName, game.Online.playerData.Count));
        // The account record of the platform given to LogOut is kept, while the other platform's
        // record and the settings are removed.
        Assert.True(Preferences.HasKey("GooglePlayGamesAccount"));
        Assert.False(Preferences.HasKey("iOSAccount") || Preferences.HasKey("MusicSettings"));

        game.Until("SetChangeDisplayNamePanelState True");
        Assert.NotEqual(first, game.Online.playerPlayFabID);
        Assert.Equal(2, game.Wallet.gunOwnedList.Count);
    }

    [Fact]
    public void Another_player_may_sign_in_where_a_login_has_failed_half_way()
    {
        using var game = new OnlineGame();
        game.LogIn("Quiet Otter");
        // Gives the first player a value other than the default, so that a leftover would be seen
        // at the end.
        Assert.True(game.Get(game.Online.SaveRoomStyleEquipped(1)));
        // The login breaks off after some of the first player's data may already have been loaded.
        game.Faults.Plan("GetUserInventory", FaultKind.Refuse);
        game.Online.Initialize();
        game.Until("ToggleLoginScreen True False");
        bool forgotten = false;
        game.Online.LoggedOut += () => forgotten = true;
        GooglePlayGamesManager.instance.StartPlayGamesLogin().Forget();
        game.Until("SetChangeDisplayNamePanelState True");
        // The half-loaded player was dropped through LoggedOut, and neither the name nor the room
        // style has passed to the next one.
        Assert.Equal((true, "", 0), (forgotten, game.Online.playerCurrentDisplayName, game.Online.roomStyleEquipped));
    }

    [Fact]
    public void A_superseded_login_does_not_open_the_menu()
    {
        using var game = new OnlineGame();
        game.LogIn();
        game.Restart();
        game.Faults.Latency = 0.05;
        // Each start comes 1.3 seconds after the last and overtakes it before it is done.
        for (int i = 0; i < 5; i++)
        {
            game.Online.Initialize();
            game.Game.Advance(1.3f);
        }
        game.Until("ShowMenuAfterLogin");
        // Leaves time for an overtaken login to open the menu by mistake.
        game.Game.Advance(10);
        Assert.Single(game.Screen.Calls, "ShowMenuAfterLogin");
    }

    [Fact]
    public void Days_seasons_and_maintenance_follow_the_clock()
    {
        using var game = new OnlineGame();
        game.LogIn();
        DateTime? season = game.Online.seasonEndTime;
        (int, bool)? day = null;
        Assert.Equal(ClaimResult.Paid, game.Get(game.Online.OnClaimedDailies(1)));
        game.Restart();
        game.Online.CalendarChanged += (index, claimable) => day = (index, claimable);
        game.Online.Initialize();
        game.Until("ShowMenuAfterLogin");
        // One day is claimed and the next cannot be claimed until the date changes.
        Assert.Equal((1, false), day);

        Clock.Move(TimeSpan.FromDays(120));
        game.Online.Initialize();
        game.Until("ShowMenuAfterLogin");
        // The long absence keeps the one claimed day and makes the next claimable.
        Assert.Equal((1, true), day);
        Assert.True(game.Online.seasonEndTime > season);

        // Announced an hour ahead, so the login right after this still goes through.
        game.Faults.Maintenance = (Clock.UtcNow.AddHours(1), Clock.UtcNow.AddHours(2), "New targets are set up.");
        game.Online.Initialize();
        game.Until("ShowMenuAfterLogin");
        var over = new TaskCompletionSource();
        // The maintenance dialog stays open until the test completes this task.
        game.Screen.Answers["ShowGameMaintenance"] = () => over.Task;
        // 90 minutes on lies between the start after 60 and the end after 120.
        Clock.Move(TimeSpan.FromMinutes(90));
        int menus = game.Screen.Calls.Count(call => call == "ShowMenuAfterLogin");
        game.Online.Initialize();
        game.Game.Advance(20);
        Assert.Equal((menus, "New targets are set up."),
            (game.Screen.Calls.Count(call => call == "ShowMenuAfterLogin"), game.Online.maintenanceStatusData!.MaintenanceText));
        // The login was waiting for the dialog and goes on when it closes, even though the window
        // has not ended yet.
        over.SetResult();
        game.Until("ShowMenuAfterLogin");
    }

    [Fact]
    public void After_the_clock_was_set_back_the_day_counts_as_claimed()
    {
        using var game = new OnlineGame();
        game.LogIn();
        Assert.Equal(ClaimResult.Paid, game.Get(game.Online.OnClaimedDailies(1)));
        game.Restart();
        Clock.Move(TimeSpan.FromDays(-1));
        game.Online.Initialize();
        game.Until("ShowMenuAfterLogin");
        // The server has a claim on a later date than today, so the next day of the calendar is
        // not paid yet.
        Assert.Equal(ClaimResult.AlreadyPaid, game.Get(game.Online.OnClaimedDailies(2)));
    }

    [Fact]
    public void A_claim_confirmed_after_midnight_counts_for_the_old_day()
    {
        using var game = new OnlineGame();
        game.LogIn();
        (int, bool)? day = null;
        game.Online.CalendarChanged += (index, claimable) => day = (index, claimable);
        // Moves the clock to ten seconds before midnight, provided the hour is 12. From 12:03:20
        // the move is 11:56:30, which gives 23:59:50.
        Clock.Move(new TimeSpan(11, 59, 50) - TimeSpan.FromSeconds(Clock.UtcNow.Second + 60 * Clock.UtcNow.Minute));
        // The claim is booked before midnight, but with its answer lost the confirmation comes
        // only with a retry on the next day.
        game.Faults.Plan("ClaimDailyReward", FaultKind.LoseResponse);
        Assert.Equal(ClaimResult.Paid, game.Get(game.Online.OnClaimedDailies(1)));
        // The claim belongs to the old day, so the second one is open at once.
        Assert.Equal((1, true), day);
        Assert.Equal(ClaimResult.Paid, game.Get(game.Online.OnClaimedDailies(2)));
        Assert.Equal((2, false), day);
    }

    [Fact]
    public void A_days_free_duels_come_even_if_the_service_refuses_at_first()
    {
        using var game = new OnlineGame();
        game.LogIn();
        int full = game.Wallet.lastUpdatedFreePVPEntryAmt;
        // Uses up the free entries, so that a full balance later can only come from the new day's
        // grant.
        Assert.True(game.Get(game.Wallet.MinusPlayerPE(full)));
        game.Faults.Plan("grantCurrencies", FaultKind.Refuse, times: 2);
        Clock.Move(TimeSpan.FromDays(1));
        // Long enough for the two refused grants to be followed by a successful one.
        game.Game.Advance(5);
        Assert.Equal(full, game.Wallet.lastUpdatedFreePVPEntryAmt);
    }

    [Fact]
    public void The_daily_reset_needs_a_signed_in_player()
    {
        using var game = new OnlineGame();
        game.LogIn();
        int days = 0;
        game.Online.NewDay += () => days++;
        Clock.Move(TimeSpan.FromDays(1));
        game.Game.Advance(2);
        Assert.Equal(1, days);
        // From here nobody is signed in, and the next midnight must raise no event.
        game.Online.LogOut(null, fromSettings: false).Forget();
        Clock.Move(TimeSpan.FromDays(1));
        game.Game.Advance(2);
        Assert.Equal(1, days);
    }

    [Fact]
    public void A_damaged_calendar_record_resyncs_with_the_server()
    {
        using var game = new OnlineGame();
        game.LogIn();
        Assert.Equal(ClaimResult.Paid, game.Get(game.Online.OnClaimedDailies(1)));
        Assert.True(game.Get(game.Online.UpdateUserData("DailyAvailable", "{damaged")));
        // On the following day a claim is due, but the client can no longer read how many were
        // made.
        Clock.Move(TimeSpan.FromDays(1));
        (int Index, bool)? day = null;
        game.Online.CalendarChanged += (index, claimable) => day = (index, claimable);
        game.Online.Initialize();
        game.Until("ShowMenuAfterLogin");
        // An unreadable record counts as no day claimed.
        Assert.Equal((0, true), day);
        Assert.NotEqual(ClaimResult.Paid, game.Get(game.Online.OnClaimedDailies(1)));
        // The first claim is not paid again, but its answer moves the client on to the server's
        // count.
        Assert.Equal((1, true), day);
        Assert.Equal(ClaimResult.Paid, game.Get(game.Online.OnClaimedDailies(2)));
    }

    /// <summary>
    /// The clock stands at 12:00 UTC. A missing start counts as already begun, but a missing or
    /// unreadable end means no maintenance. Offsets are applied: 13:30 and 15:00 at +02:00 are
    /// 11:30 and 13:00 UTC. The end itself lies outside the window, so one that ends at 12:00 is
    /// over.
    /// </summary>
    [Theory]
    [InlineData("", "", false)]
    [InlineData("", "2026-03-04T13:00:00Z", true)]
    [InlineData("2026-03-04T12:30:00Z", "2026-03-04T13:00:00Z", false)]
    [InlineData("2026-03-04T13:30:00+02:00", "2026-03-04T15:00:00+02:00", true)]
    [InlineData("2026-03-01T00:00:00Z", "2026-03-04T12:00:00Z", false)]
    [InlineData("soon", "later", false)]
    public void Maintenance_is_a_window_of_time(string start, string end, bool active)
    {
        using var game = new HeadlessGame(date: new DateTime(2026, 3, 4, 12, 0, 0, DateTimeKind.Utc));
        Assert.Equal(active, new MaintenanceStatusData { StartTime = start, EndTime = end }.IsCurrentlyInMaintenance);
    }

    /// <summary>
    /// Parts compare as numbers, so 10 is above 3 although it sorts before it as text. A missing
    /// part counts as 0, which makes 1.2 equal to 1.2.0, and an empty latest version is not newer.
    /// </summary>
    [Theory]
    [InlineData("1.2.3", "1.2.10", true)]
    [InlineData("1.2", "1.2.0", false)]
    [InlineData("1.10", "1.9", false)]
    [InlineData("1.2.3", "", false)]
    public void Versions_compare_by_their_parts(string installed, string latest, bool newer) =>
        Assert.Equal(newer, PlayFabManager.IsNewerVersion(installed, latest));
}
