/*
 * Exercises purchases, saved records, account linking, upgrades and reminders against a server run
 * by OnlineGame. Faults are planned per operation: Refuse makes a request fail, while LoseResponse
 * lets it succeed and drops the answer, so a retry must not pay or grant twice. Get runs a task to
 * its result, Until waits for a call on the recorded screen, and Game.Advance lets retries and
 * timers run. Balances are read from the wallet, which holds the last amounts the client has
 * received.
 */
using Tolerance.Backend.Functions;
using Tolerance.Backend.Server;
using Tolerance.Backend.Wire;
using Tolerance.Engine;
using Tolerance.Game.Online;

namespace Tolerance.Game.Tests.Online;

public sealed class EconomyTests
{
    [Fact]
    public void Crates_bring_guns_and_end_their_spinner_whatever_happens()
    {
        using var game = new OnlineGame();
        game.LogIn();
        // The free crate is expected to bring this same gun, so the refund check below covers a
        // gun the player already owns in number.
        game.Change(player => player.Items.Grant(GameTitle.Create(GameTables.Shipped).FindItem(CatalogNames.Guns, "MPX")!, 500));
        CratePull free = game.Get(game.Online.RollOne(0, isFree: true))!;
        Assert.Equal([GunID.MPX], free.Guns);
        Assert.Empty(free.RefundedCards); // the service refunds nothing for a free crate
        Assert.Null(game.Get(game.Online.RollOne(0, isFree: true))); // there was only one

        CratePull bought = game.Get(game.Online.RollOne(0, isFree: false))!;
        Assert.Single(bought.Guns);
        // The crate costs 100 of the 200 starting gold, and each surplus card gives back 50. With
        // one refunded card the balance is 150, and 150 - 50 is again 100.
        Assert.Equal(100, game.Wallet.lastUpdatedGoldAmt + -50 * bought.RefundedCards.Values.Sum());
        Assert.Null(game.Get(game.Online.RollTen(0)));
        // Ten crates cost 900, and the screen is told what is missing: 800 when 100 gold is left.
        Assert.Contains($"ShowInsufficientGold {900 - game.Wallet.lastUpdatedGoldAmt}", game.Screen.Calls);

        // Tops up the gold so that one more crate can be paid for whatever the refunds were.
        Assert.Equal(ClaimResult.Paid, game.Get(game.Wallet.AddPlayerGold(100, CurrencyReason.FirstShare)));
        int gold = game.Wallet.lastUpdatedGoldAmt;
        game.Faults.Plan("PurchaseBundle", FaultKind.LoseResponse);
        game.Faults.Plan("GetUserInventory", FaultKind.Refuse); // the first balance refresh fails too
        CratePull late = game.Get(game.Online.RollOne(0, isFree: false))!;
        Assert.Single(late.Guns); // the retry returns the original purchase
        // Leaves time for another balance refresh, since the first one was refused.
        game.Game.Advance(3);
        // The price is taken once although the purchase was sent more than once.
        Assert.Equal(gold - 100 + 50 * late.RefundedCards.Values.Sum(), game.Wallet.lastUpdatedGoldAmt);
        Assert.Contains("ShowWaiting", game.Screen.Calls);
        // Every waiting display that was opened has been closed again, in spite of the two faults.
        Assert.Equal(0, game.Screen.Waits);
    }

    [Fact]
    public void A_rack_is_bought_and_open_in_one_step()
    {
        using var game = new OnlineGame();
        game.LogIn();
        var opened = new List<int>();
        // Notes a rack only when its record arrives already unlocked, so the list shows both that
        // the rack was opened and how often.
        game.Online.RackRead += (rack, json) => { if (GunRackData.FromJson(json, out _)!.unlocked) opened.Add(rack); return Task.CompletedTask; };
        Assert.False(game.Get(game.Online.BuyRack(1)));
        // The rack costs 250 and a new player has 200.
        Assert.Contains("ShowInsufficientGold 50", game.Screen.Calls);
        Assert.Equal(ClaimResult.Paid, game.Get(game.Wallet.AddPlayerGold(GameTables.Shipped.Wallet.Bonuses.FirstShareBonusGold, CurrencyReason.FirstShare)));
        Assert.True(game.Get(game.Online.BuyRack(1)));
        Assert.False(game.Get(game.Online.BuyRack(1)));
        Assert.Equal([1], opened);
        // 200 + 100 - 250 = 50, so the refused second purchase took nothing.
        Assert.Equal(50, game.Wallet.lastUpdatedGoldAmt);
    }

    [Fact]
    public void Cards_beyond_the_maximum_level_are_surplus()
    {
        // Entry i of the level table holds the cards needed to go from level i to i + 1. Skipping
        // two entries leaves what a gun at level 2 still needs to reach the top.
        int toTop = GameTables.Shipped.Levels(GunID.M4).Skip(2).Sum(step => step.Cards);
        static ItemInstance Gun(int level, int cards) => new() { ItemId = "M4", CustomData = new() { ["level"] = $"{level}", ["itemCount"] = $"{cards}" } };
        Assert.Equal(0, PlayFabManager.SurplusCards(GunID.M4, new ItemInstance { ItemId = "M4" }, 10));
        Assert.Equal(0, PlayFabManager.SurplusCards(GunID.M4, Gun(2, toTop - 3), 3));
        // One card is missing to the top and three arrive, so two are surplus. In the line above
        // three are missing and three arrive, which leaves none.
        Assert.Equal(2, PlayFabManager.SurplusCards(GunID.M4, Gun(2, toTop - 1), 3));
        // At the top level the new cards are surplus in full, and the 40 already held are not
        // counted again.
        Assert.Equal(3, PlayFabManager.SurplusCards(GunID.M4, Gun(GameTables.Shipped.Levels(GunID.M4).Count, 40), 3));
    }

    /// <summary>
    /// A weight's value decides its rarity, not its place: 5 is legendary, 20 epic, 30 rare and 50
    /// common. Other weights count only towards the total. In the first row the total is 105, so 5
    /// / 105 gives 0.05 and 20 / 105 gives 0.19; in the second the 10 has no rarity but raises the
    /// total to 110.
    /// </summary>
    [Theory]
    [InlineData(new[] { 5, 20, 30, 50 }, 0.05f, 0.19f, 0.29f, 0.48f)]
    [InlineData(new[] { 10, 20, 30, 50 }, 0f, 0.18f, 0.27f, 0.45f)]
    [InlineData(new[] { 5, 35 }, 0.12f, 0f, 0f, 0f)]
    public void Odds_are_shares_of_the_whole_table(int[] weights, float legendary, float epic, float rare, float common) =>
        Assert.Equal(new CrateOdds(legendary, epic, rare, common), PlayFabManager.Odds(weights));

    [Fact]
    public void What_was_bought_and_what_is_left_show_at_once()
    {
        using var game = new OnlineGame();
        game.LogIn();
        int price = GameTables.Shipped.LuckyBoxes.CamoLuckyGoldCost[0];
        game.Faults.Plan("RollLuckyBox", FaultKind.Refuse);
        Assert.Null(game.Get(game.Online.PurchaseGunCamoFromLuckyBox(price)));
        // A refused roll must leave the starting gold untouched.
        Assert.Equal(200, game.Wallet.lastUpdatedGoldAmt);
        game.Faults.Plan("RollLuckyBox", FaultKind.LoseResponse);
        CamoID prize = game.Get(game.Online.PurchaseGunCamoFromLuckyBox(price))!.Value;
        // The roll whose answer was lost is charged once, and its prize still reaches the caller.
        Assert.Equal(200 - price, game.Wallet.lastUpdatedGoldAmt);
        Assert.Contains(game.Wallet.camoOwnedList, camo => camo.ItemId == prize.ToString());

        // The cheapest camo sold for cash. Whether the player can afford it depends on the shipped
        // tables, so the checks below allow for both outcomes.
        CamoEntry forCash = GameTables.Shipped.Camos.Camos.Where(camo => camo.ItemUnlockMethod == ItemUnlockMethod.BUY_WITH_CASH)
            .MinBy(camo => camo.UnlockPrice)!;
        int cash = game.Wallet.lastUpdatedCashAmt;
        Assert.Equal(cash >= forCash.UnlockPrice, game.Get(game.Online.GrantCamo(forCash.CamoID, forCash.UnlockPrice, "CS")));
        Assert.Equal(cash >= forCash.UnlockPrice ? cash - forCash.UnlockPrice : cash, game.Wallet.lastUpdatedCashAmt);
        Assert.False(game.Get(game.Online.PurchaseMedalItem(100, new PayoutEntry(PAYOUT.GUNS, 1, GunID.M4))));
    }

    [Theory, InlineData(0), InlineData(2), InlineData(25)]
    public void The_newest_state_of_a_rack_is_stored_despite_errors(int refusals)
    {
        using var game = new OnlineGame();
        game.LogIn();
        if (refusals > 0) game.Faults.Plan("UpdateUserData", FaultKind.Refuse, times: refusals);
        GunRackData rack = new(slots: 3) { unlocked = true };
        static GunSlotData Build(string gun) => new() { gunSaveData = new() { gunID = gun }, recticleSavePack = new() { reticleColorHex = "#FF0000" } };
        // The four saves start without waiting for each other. Slot 1 is written twice, first with
        // M1 and then with M2, and slot 3 lies past the end of a rack made with three slots.
        Task<bool>[] saves = [.. new[] { 0, 1, 1, 3 }.Select((slot, i) => game.Online.SaveGunRackData(0, rack, Build("M" + i), slot))];
        // A save that a newer one has overtaken also reports success.
        Assert.All(saves, save => Assert.True(game.Get(save)));
        GunRackData stored = GunRackData.FromJson(game.Get(game.Online.GetUserData("Rack_0"))!, out _)!;
        // M2 has replaced M1, the rack has grown to four slots, and the slot nobody wrote holds a
        // record without a gun.
        Assert.Equal(["M0", "M2", null, "M3"], stored.gunSlotDatas.Select(slot => slot!.gunSaveData!.gunID));
        // The leading # of the colour is dropped on saving.
        Assert.Equal("FF0000", stored.gunSlotDatas[3]!.recticleSavePack!.reticleColorHex);
        Assert.False(game.Get(game.Online.SaveGunRackData(0, rack, Build("M4"), -1)));
        // The notice appears once and is withdrawn once, however many refusals came in between;
        // without a refusal it does not appear.
        Assert.Equal(refusals > 0 ? ["ShowPending Record", "ShowPending Nothing"] : [], game.Screen.Calls.Where(call => call.StartsWith("ShowPending")));
        // Counts the four accepted saves and not the one with slot -1.
        Assert.Equal(4, Preferences.GetInt("saveGunCount"));

        game.Restart();
        game.Online.Initialize();
        game.Until("ShowMenuAfterLogin");
        Assert.Equal(stored.ToJson(), game.Get(game.Online.GetUserData("Rack_0")));
    }

    [Fact]
    public void Quitting_stores_the_newest_state_while_an_older_one_is_on_its_way()
    {
        using var game = new OnlineGame();
        game.LogIn();
        // Neither save is waited for, so the restart comes while the first is still on its way and
        // the second is held back.
        game.Online.SaveRecord("MenuData", "older").Forget();
        game.Online.SaveRecord("MenuData", "newer").Forget();
        game.Restart();
        game.Online.Initialize();
        game.Until("ShowMenuAfterLogin");
        Assert.Equal("newer", game.Get(game.Online.GetUserData("MenuData")));
    }

    [Fact]
    public void What_was_not_stored_before_a_log_out_never_overwrites_later_work()
    {
        using var game = new OnlineGame();
        game.LogIn();
        static GunRackData Rack(GunID gun) => new() { unlocked = true, gunSlotDatas = [GunBuild.Default(gun).Save(0)] };
        // Enough refusals to keep the AK rack unsaved for the ten seconds before the log-out.
        game.Faults.Plan("UpdateUserData", FaultKind.Refuse, times: 4);
        game.Online.SaveGunRackData(0, Rack(GunID.AK)).Forget();
        game.Game.Advance(10);
        // With the faults gone, a leftover retry of the AK rack would now succeed and be noticed.
        game.Faults.Clear();
        game.Online.LogOut("Guest", fromSettings: true).Forget();
        game.Until("ShowMenuAfterLogin");
        Assert.True(game.Get(game.Online.SaveGunRackData(0, Rack(GunID.M4))));
        // Gives such a leftover retry time to fire after the M4 rack is stored.
        game.Game.Advance(40);
        Assert.Equal(Rack(GunID.M4).ToJson(), game.Get(game.Online.GetUserData("Rack_0")));
    }

    [Fact]
    public void A_guest_links_a_platform_and_comes_back_through_it()
    {
        using var game = new OnlineGame();
        game.LogIn();
        string guest = game.Online.playerPlayFabID;
        // Stands in for the player's choice in the dialog. Cancelling must end the link without a
        // stored platform identifier.
        game.Screen.Answers["ShowAccountNotFound"] = () => { game.Online.CancelLink(); return Task.CompletedTask; };
        Assert.False(game.Get(game.Online.LinkAccountToPlayFab(Platform.GooglePlayGames)));
        Assert.False(Preferences.HasKey("GooglePlayIdentifier"));

        game.Screen.Answers["ShowAccountNotFound"] = () => { game.Online.ContinueLink(); return Task.CompletedTask; };
        game.Faults.Plan("LinkGooglePlayGamesServicesAccount", FaultKind.LoseResponse);
        game.Faults.Plan("UnlinkCustomID", FaultKind.LoseResponse);
        Assert.False(game.Get(game.Online.LinkAccountToPlayFab(Platform.GooglePlayGames))); // linked, but the guest identifier's fate is unknown
        // The second try finds the platform already linked to this player and completes the step
        // left open.
        Assert.True(game.Get(game.Online.LinkAccountToPlayFab(Platform.GooglePlayGames)));
        Assert.Contains("ShowAccountLinkedSucessfully", game.Screen.Calls);
        Assert.False(game.Get(game.Online.LinkAccountToPlayFab(Platform.GooglePlayGames)));
        Assert.Contains("ShowAccountAlreadyLinked GooglePlayGames", game.Screen.Calls);
        Assert.Equal(guest, game.Online.playerPlayFabID);

        Clock.Move(TimeSpan.FromHours(25)); // the ticket has expired, and the guest identifier cannot renew it
        Assert.True(game.Get(game.Wallet.UpdatePlayerInventory()));

        game.Restart();
        game.Online.Initialize();
        game.Until("ShowMenuAfterLogin");
        // The same player is back, and the stored login type has moved from guest to the platform.
        Assert.Equal((guest, "Android"), (game.Online.playerPlayFabID, Preferences.GetString("LoginType")));
    }

    [Fact]
    public void The_operations_for_tools_pass_the_same_checks_as_play()
    {
        using var game = new OnlineGame();
        game.LogIn();
        PlayFabManager online = game.Online;
        Assert.True(game.Get(online.GetRackStyleCatelog()) && game.Get(online.GetRoomStyleCatelog()));
        Assert.Equal(GameTables.Shipped.Racks.RoomStyles.Count, online.roomStyleCatelogItems.Count);

        Assert.True(game.Get(online.AddCustomDataToGunSlot(game.Wallet.gunOwnedList[0].ItemInstanceId, slotIndex: 4, rackIndex: 1)));
        Assert.True(game.Get(game.Wallet.AddItemListCount(new Dictionary<string, int> { ["APC"] = 1, ["M1911"] = 1 }))); // the starting cards
        Assert.Equal("4", game.Wallet.gunOwnedList[0].CustomData!["SlotIndex"]);
        // The same starting card cannot be claimed a second time.
        Assert.False(game.Get(game.Wallet.AddSingleItemCount("APC", updateInventory: false)));
        // The first-share bonus is paid in gold, as other tests here show, so asking for it in
        // cash fails.
        Assert.Equal(ClaimResult.Failed, game.Get(game.Wallet.AddPlayerCash(100, CurrencyReason.FirstShare)));

        Assert.True(game.Get(online.SaveEventGunData(new GunRackData(slots: 1), GunBuild.Default(GunID.APC).Save(0), 0)));
        Assert.Contains("APC", game.Get(online.GetUserData("Event Gun Data")));
    }

    [Fact]
    public void The_upgrade_that_earns_the_events_opens_them_at_once()
    {
        using var game = new OnlineGame();
        game.LogIn();
        game.Give("CS", 10_000);
        game.Change(player => player.Items.Grant(GameTitle.Create(GameTables.Shipped).FindItem(CatalogNames.Guns, "APC")!, 50));
        string apc = game.Wallet.gunOwnedList.Single(gun => gun.ItemId == "APC").ItemInstanceId;
        // Starts at level 1 and stops one short of the required level, so the last pass makes the
        // upgrade that reaches it. The events must still be locked before each upgrade.
        for (int level = 1; level < GameTables.Shipped.WeeklyEvents.WeeklyEventUnlockGunLvlReq; level++)
        {
            Assert.False(game.Online.EventUnlocked);
            Assert.True(game.Get(game.Online.UpgradeGun(apc, GameTables.Shipped.Levels(GunID.APC)[level].Cards)));
        }
        Assert.True(game.Online.EventUnlocked);
    }

    [Fact]
    public void A_failed_deletion_keeps_the_account()
    {
        using var game = new OnlineGame();
        game.LogIn();
        // Makes the store fail at its first write, so the deletion breaks off. The inventory
        // request below shows that the account still answers.
        game.Faults.FailingWrite = 1;
        Assert.False(game.Get(game.Online.DeleteMasterPlayer()));
        Assert.True(game.Get(game.Wallet.UpdatePlayerInventory()));
        game.Faults.Plan("DeleteMasterPlayer", FaultKind.LoseResponse); // deleted, but the response is lost
        Assert.True(game.Get(game.Online.DeleteMasterPlayer()));
        game.Online.LogOut("Guest", fromSettings: true).Forget(); // signing in again creates a new account
        // Being asked for a name marks a newly created account.
        game.Until("SetChangeDisplayNamePanelState True");
    }

    [Fact]
    public void Reminders_show_on_time_and_only_while_relevant()
    {
        using var game = new OnlineGame();
        game.LogIn();
        NotificationManager.instance.ScheduleContestEnd(TimeSpan.FromSeconds(90.7));
        game.Game.Advance(89);
        Assert.Equal(0, Shown());
        // 90.1 seconds have passed, so the reminder set for 90.7 must not wait for the fraction.
        game.Game.Advance(1.1f);
        Assert.Equal(1, Shown());

        // Reminders from before a logout, or for a reward already claimed, must not show.
        NotificationManager.instance.ScheduleSupplyBox();
        game.Online.LogOut("Guest", fromSettings: true).Forget();
        game.Until("ShowMenuAfterLogin");
        Clock.Move(TimeSpan.FromHours(13));
        game.Game.Advance(1);
        Assert.Equal(ClaimResult.Paid, game.Get(game.Online.OnClaimedDailies(1)));
        // Both moves together pass a full day, yet the count stays at the one contest reminder.
        Clock.Move(TimeSpan.FromHours(12));
        game.Game.Advance(1);
        Assert.Equal(1, Shown());

        // What falls due while the game is closed shows after the login, one after the other, and only once.
        NotificationManager.instance.ScheduleSupplyBox();
        NotificationManager.instance.ScheduleContestEnd(TimeSpan.FromDays(2));
        game.Restart();
        Clock.Move(TimeSpan.FromDays(3));
        game.Game.Advance(1);
        // Both reminders are overdue by now but are held until a player is signed in. The restart
        // has also emptied the recorded calls, so the count begins at 0 again.
        Assert.Equal(0, Shown());
        game.Online.Initialize();
        game.Until("ShowMenuAfterLogin");
        game.Game.Advance(1);
        Assert.Equal(1, Shown());
        // The second reminder follows some seconds after the first.
        game.Game.Advance(6);
        Assert.Equal(2, Shown());
        game.Restart();
        game.Online.Initialize();
        game.Until("ShowMenuAfterLogin");
        game.Game.Advance(10);
        Assert.Equal(0, Shown());

        int Shown() => game.Screen.Calls.Count(call => call.StartsWith("ShowNotification"));
    }

    [Fact]
    public void A_choice_of_the_menus_gun_that_fails_leaves_the_one_before()
    {
        using var game = new OnlineGame();
        game.LogIn();
        // One refusal is for the first try of the earlier choice, the other for the later choice,
        // which is not retried.
        game.Faults.Plan("UpdateUserData", FaultKind.Refuse, times: 2);
        Task<bool> earlier = game.Online.SaveMenuGunWithRetry(new() { selectedGun = true, rackIndex = 0, rackSlotIndex = 3 });
        game.Game.Advance(0.5f);
        Assert.False(game.Get(game.Online.SaveMenuGunPreferences(new())));
        // Time for the earlier choice to be retried. It must still send slot 3 and not the choice
        // that failed.
        game.Game.Advance(5);
        Assert.Contains("\"rackSlotIndex\":3", game.Get(game.Online.GetUserData("MenuData")));
    }

    [Theory]
    [InlineData("""{"access_token":"a1"}""", true)]
    [InlineData("<html>", false)]
    [InlineData("[]", false)]
    public void A_deleted_account_revokes_its_apple_sign_in(string answer, bool revoked)
    {
        using var game = new OnlineGame();
        var apple = new Apple(answer);
        // Requests go to the recording handler, so nothing leaves the test.
        AppleSignInManager.instance.connection = apple;
        game.Online.settings = new() { bundleIdentifier = "game", appleTokenEndpoint = "https://apple.test/token",
            appleRevokeEndpoint = "https://apple.test/revoke" };
        Assert.Equal(revoked, game.Get(AppleSignInManager.instance.GetAppleRefreshToken("identity")));
        // The token from the first answer must appear in the revocation. An answer without one
        // must lead to no such request.
        Assert.Equal(revoked, apple.Received.Contains("https://apple.test/revoke client_id=game&client_secret=identity&token=a1&token_type_hint="));
    }

    private sealed class Apple(string answer) : HttpMessageHandler
    {
        public List<string> Received { get; } = [];

        protected override async Task<HttpResponseMessage> SendAsync(HttpRequestMessage request, CancellationToken cancellation)
        {
            // Joins address and body into one string, the form that the test compares with.
            Received.Add($"{request.RequestUri} {await request.Content!.ReadAsStringAsync(cancellation)}");
            return new() { Content = new StringContent(answer) };
        }
    }
}
