/*
 * Runs one purchase, claim, save or result per test case against an embedded backend while a
 * chosen fault is active, then checks balances, notices and spinners. RichPlayer plays one game
 * whose saved folder each case copies into its own OnlineGame, so cases cannot spend each other's
 * money. Scenarios holds the calls and their expected changes, Table crosses their names with the
 * failure modes, and the theory runs each pair. Scenarios reach the managers through static
 * instances, so an OnlineGame must exist before one runs.
 */
using Tolerance.Backend.Functions;
using Tolerance.Backend.Server;
using Tolerance.Backend.Wire;
using Tolerance.Engine;
using Tolerance.Game.Online;

namespace Tolerance.Game.Tests.Online;

/// <summary>Every purchase, claim, save and result report, under every failure mode.</summary>
public sealed class SpendingTests(SpendingTests.RichPlayer rich) : IClassFixture<SpendingTests.RichPlayer>
{
    /// <summary>Shared fixture: the saved data of a player who can afford everything, on a flash-sale day.</summary>
    public sealed class RichPlayer : IDisposable
    {
        public RichPlayer()
        {
            using var game = new OnlineGame();
            game.LogIn();
            Assert.True(game.Get(Online.PurchaseSupplyBox()) > 0); // one to be doubled
            // The rolls and event entries below must come after this move, so that they belong to
            // the day the tests start on: noon plus two days plus the hour in Now is still that
            // day.
            Clock.Move(TimeSpan.FromDays(2));
            foreach (string code in new[] { "GD", "CS", "EM" }) game.Give(code, 10_000);
            for (int i = 0; i < 2; i++) Assert.NotNull(game.Get(Online.RollOne(4, isFree: false))); // two of the day's missions
            game.Change(player => player.Items.Grant(GameTitle.Create(Tables).FindItem(CatalogNames.Guns, "APC")!, 5));
            var schedule = new Schedule(Tables);
            int weeklyEvent = schedule.WeeklyEvents(schedule.Weekly.VersionAt(Clock.UtcNow))[0];
            Assert.True(game.Get(Online.ExecuteCloudScriptAsync("EnterWeeklyEvent", new() { ["eventId"] = weeklyEvent })).Succeeded);
            Assert.True(game.Get(Online.ExecuteCloudScriptAsync("EnterDuel")).Succeeded);
            Now = Clock.UtcNow.AddHours(1);
            // Copies while the program is stopped, because StopProgram has then saved the
            // preferences and disposed the game. The program started afterwards is not played; the
            // using statement ends it.
            game.Restart(meanwhile: () => OnlineGame.Copy(game.Folder, Folder));
        }

        /// <summary>
        /// Exists before the constructor body runs, which Copy relies on: it does not create its
        /// target folder.
        /// </summary>
        public string Folder { get; } = Directory.CreateTempSubdirectory("tolerance-").FullName;
        public DateTime Now { get; }
        public void Dispose() => Directory.Delete(Folder, recursive: true);
    }

    /// <summary>
    /// The lost-answer modes differ from RequestLost in that the service has already acted, so a
    /// repeat that it took for a new purchase would charge the player twice.
    /// </summary>
    public enum FailureMode { Refused, RequestLost, AnswersLost, ErrorAfterLostAnswer, ReadsFail, GameEnded }

    /// <param name="Change">The expected balance changes.</param>
    /// <param name="IsStored">For saves and results, which are also retried after errors: checks that the service stored it exactly once.</param>
    private sealed record Scenario(string Function, Func<Task<bool>> Run, string Change, Func<Player, bool>? IsStored = null);

    /// <summary>
    /// The theory lists changes in this order, so a scenario's Change must too, as in "CS+1300
    /// GD-100". A currency missing here goes unchecked.
    /// </summary>
    private static readonly string[] Currencies = ["AC", "AT", "CS", "EM", "ET", "GD", "SD", "VT"];
    /// <summary>
    /// Static fields are initialised from top to bottom, so this must stay above the prices and
    /// Scenarios.
    /// </summary>
    private static readonly GameTables Tables = GameTables.Shipped;
    private static readonly int Crate = Tables.Crates.Crates[1].CrateBuyPrice, Camo = Tables.LuckyBoxes.CamoLuckyGoldCost[0],
        Reticle = Tables.LuckyBoxes.RecticleLuckyGoldCost[0];
    private static readonly CamoEntry ForCash = Tables.Camos.Camos.Where(camo => camo.ItemUnlockMethod == ItemUnlockMethod.BUY_WITH_CASH)
        .MinBy(camo => camo.UnlockPrice)!;
    private static readonly OfferEntry ForMedals = Tables.MedalShop.MedalItems[0];
    private static readonly LevelStep Step = Tables.Levels(GunID.APC)[1];

    /// <summary>
    /// Looked up anew on each use, so the upgrade scenario checks the level on the list as it
    /// stands afterwards. Single throws unless exactly one gun matches.
    /// </summary>
    private static ItemInstance Apc => Wallet.gunOwnedList.Single(gun => gun.ItemId == "APC");
    private static PlayerDataManager Wallet => PlayerDataManager.instance;
    private static PlayFabManager Online => PlayFabManager.instance;

    /// <summary>
    /// The delegates run inside a test, but the Change texts are built during static
    /// initialisation, so they can use Tables but not Online or Wallet, which need a running game.
    /// Function must name the backend call that Run makes, or the planned fault misses it. Ten
    /// crates cost nine: at a price of 100, RollTen should take 900.
    /// </summary>
    private static readonly Dictionary<string, Scenario> Scenarios = new()
    {
        ["one crate"] = new("PurchaseBundle", async () => await Online.RollOne(1, isFree: false) is { Guns.Count: 1 }, $"GD-{Crate}"),
        ["ten crates"] = new("PurchaseBundle", async () => await Online.RollTen(1) is { Guns.Count: 10 }, $"GD-{9 * Crate}"),
        ["the free crate"] = new("grantItemToUser", async () => await Online.RollOne(0, isFree: true) is { Guns.Count: 1 }, ""),
        ["a finish from the lucky box"] = new("RollLuckyBox", async () => await Online.PurchaseGunCamoFromLuckyBox(Camo) is not null, $"GD-{Camo}"),
        ["a reticle from the lucky box"] = new("RollLuckyBox", async () => await Online.PurchaseReticleFromLuckyBox(Reticle) is not null, $"GD-{Reticle}"),
        ["a finish for cash"] = new("grantItemsToUserNew", () => Online.GrantCamo(ForCash.CamoID, ForCash.UnlockPrice, "CS"), $"CS-{ForCash.UnlockPrice}"),
        ["a prize for medals"] = new("PurchaseMedalItem", () => Online.PurchaseMedalItem(ForMedals.Price, ForMedals.Payout[0]), $"EM-{ForMedals.Price}"),
        ["cash for gold"] = new("ExchangeCS", async () => await Online.PurchaseCash(100) == 1300, "CS+1300 GD-100"),
        ["tickets for gold"] = new("ExchangeET", async () => await Online.PurchaseTicket(90) == 10, "ET+10 GD-90"),
        ["gold for cash"] = new("ExchangeGD", async () => await Online.PurchaseGold(4000) == 100, "CS-4000 GD+100"),
        ["the supply drop"] = new("PurchaseSupplyBox", async () => await Online.PurchaseSupplyBox() > 0, "GD+50 SD-1"),
        ["a clip for cash"] = new("WatchAdGetCash", async () => await Online.WatchAdGetCash() > 0, "AC-1 CS+150"),
        ["a clip for a ticket"] = new("WatchAdGetEventTicket", async () => await Online.WatchAdGetEventTicket() > 0, "AT-1 ET+1"),
        ["a pack"] = new("PurchaseFeaturedItem", () => Online.PurchaseFeaturedItem("starter_1", 150), "CS+1500 GD-150"),
        ["a flash sale"] = new("PurchaseBundle", async () => await Online.PurchaseItemAsync("m2010sale", "GD", 1800) is not null, "GD-1800"),
        ["a doubled supply drop"] = new("AddCurrency",
            () => Paid(Wallet.AddPlayerGold(Tables.Exchanges.Clips.DoubleSupplyDropGold, CurrencyReason.SupplyDropDoubled)),
            $"GD+{Tables.Exchanges.Clips.DoubleSupplyDropGold}"),
        ["a rack"] = new("grantItemsToUserNew", () => Online.BuyRack(1), $"GD-{Tables.Racks.Racks[1].PriceGD}"),
        ["a day of the calendar"] = new("ClaimDailyReward", () => Paid(Online.OnClaimedDailies(1)), "GD+50"),
        ["the day's missions"] = new("AddCurrency", () => Paid(Wallet.AddPlayerGold(Tables.Missions.GoldReward, CurrencyReason.DailyMissions)),
            $"GD+{Tables.Missions.GoldReward}"),
        ["an achievement"] = new("AddCurrency",
            () => Paid(Wallet.AddPlayerGold(20, CurrencyReason.Achievement, new() { ["achievementId"] = "target_practice", ["tier"] = 0 })), "GD+20"),
        ["the first shared screenshot"] = new("AddCurrency", () => Paid(Wallet.AddPlayerGold(100, CurrencyReason.FirstShare)), "GD+100"),
        ["an upgrade"] = new("UpgradeGun", async () => await Online.UpgradeGun(Apc.ItemInstanceId, Step.Cards) && PlayerDataManager.LevelOf(Apc) == 2,
            $"CS-{Step.Cash}"),
        ["a saved build"] = new("UpdateUserData", () => Online.SaveGunRackData(0, new GunRackData(slots: 1), GunBuild.Default(GunID.APC).Save(0), 0), "",
            player => player.Data["Rack_0"]!.Contains("APC")),
        ["a weekly score"] = new("UpdatePlayerStatistics", () => Online.PostScore(StatisticNames.Weekly, 3200), "",
            player => player.Statistics.Get(StatisticNames.Weekly) == 3200),
        ["a won duel"] = new("WinDuel", async () => (await Online.ReportResult("WinDuel")).Succeeded, "",
            player => player.Statistics.Get(StatisticNames.EventDuels) == 1),
    };

    private static async Task<bool> Paid(Task<ClaimResult> claim) => await claim == ClaimResult.Paid;

    /// <summary>
    /// Gives 25 scenarios times 6 modes, 150 cases. It passes names because a public test method
    /// cannot take the private Scenario type.
    /// </summary>
    public static IEnumerable<object[]> Table =>
        from scenario in Scenarios.Keys from failure in Enum.GetValues<FailureMode>() select new object[] { scenario, failure };

    [Theory, MemberData(nameof(Table))]
    public void Balances_are_right_under_every_failure(string name, FailureMode failure)
    {
        Scenario scenario = Scenarios[name];
        using var game = new OnlineGame(rich.Folder, rich.Now);
        Online.Initialize();
        game.Until("ShowMenuAfterLogin");
        // Read before a fault is planned, so that neither the login nor this baseline uses one up.
        int[] before = Balances(game);

        // Only a refused purchase or claim may fail. Saves and results, which have IsStored set,
        // must succeed on a later try.
        bool retried = scenario.IsStored is not null, paid = retried || failure != FailureMode.Refused;
        game.Faults.TimeoutSeconds = 1;
        switch (failure)
        {
            case FailureMode.Refused: game.Faults.Plan(scenario.Function, FaultKind.Refuse); break;
            case FailureMode.RequestLost: game.Faults.Plan(scenario.Function, FaultKind.LoseRequest, times: 2); break;
            case FailureMode.AnswersLost: game.Faults.Plan(scenario.Function, FaultKind.LoseResponse, times: 3); break;
            case FailureMode.ErrorAfterLostAnswer:
                // The first try takes effect unseen and the next is refused. That refusal must not
                // end the purchase, since paid stays true.
                game.Faults.Plan(scenario.Function, FaultKind.LoseResponse);
                game.Faults.Plan(scenario.Function, FaultKind.Refuse);
                break;
            case FailureMode.ReadsFail:
                foreach (string read in new[] { "GetUserInventory", "GetUserData", "GetPlayerStatistics" }) game.Faults.Plan(read, FaultKind.Refuse, times: 2);
                break;
            // The latency must outlast the Advance(1) below, so that the program ends while the
            // call is still open.
            case FailureMode.GameEnded: game.Faults.Latency = 30; break;
        }
        if (failure == FailureMode.GameEnded)
        {
            // The result is not awaited, because the program that would receive it is stopped. The
            // restarted one must settle the purchase by itself, as the full change is still
            // expected. Restart also replaces the screen, so the notices checked below come from
            // the second run.
            scenario.Run().Forget();
            game.Game.Advance(1);
            game.Restart();
            Online.Initialize();
            game.Until("ShowMenuAfterLogin");
        }
        else Assert.Equal(paid, game.Get(scenario.Run()));
        game.Game.Advance(2);
        game.Faults.Clear();
        // The order counts: shown is what the wallet holds before Balances refreshes it from the
        // service. Taken afterwards, it would match without proving anything. Faults are cleared
        // first so that this refresh cannot fail on a leftover one.
        int[] shown = [.. Currencies.Select(Wallet.Balance)], after = Balances(game);
        Assert.Equal(after, shown);
        Assert.Equal(0, game.Screen.Waits);
        List<string> notices = game.Screen.Calls.FindAll(call => call.StartsWith("ShowPending"));
        bool delayed = failure is FailureMode.RequestLost or FailureMode.AnswersLost or FailureMode.ErrorAfterLostAnswer
            || retried && failure == FailureMode.Refused;
        Assert.Equal(delayed, notices.Exists(notice => notice is "ShowPending Request" or "ShowPending Record"));
        // Looks in the store itself: a won duel must count 1, so a retry counted twice fails here.
        if (retried) game.Change(player => Assert.True(scenario.IsStored!(player)));
        Assert.Equal("ShowPending Nothing", notices.LastOrDefault("ShowPending Nothing"));
        if (paid) Assert.DoesNotContain(game.Screen.Calls, call => call is "ShowPurchaseError" or "ShowTryAgain");
        // Drops unchanged currencies and writes the sign: GD going from 5000 to 3200 becomes
        // "GD-1800". Saves should give an empty text.
        IEnumerable<string> changes = Currencies.Select((code, i) => (code, gain: after[i] - before[i]))
            .Where(c => c.gain != 0).Select(c => $"{c.code}{c.gain:+0;-0}");
        Assert.Equal(paid ? scenario.Change : "", string.Join(' ', changes));
    }

    private static int[] Balances(OnlineGame game)
    {
        Assert.True(game.Get(Wallet.UpdatePlayerInventory()));
        return [.. Currencies.Select(Wallet.Balance)];
    }
}
