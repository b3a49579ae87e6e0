/*
 * Repeats requests and checks that the second one changes nothing. The constructor prepares one
 * player for whom each row of the theory succeeds the first time, so the rows share this state and
 * a change to it can break several of them. A repeat with the same requestId must return the first
 * answer, while one without an id is a new request and meets the ordinary rules of the game.
 * Setting up an account is tested apart, because it is repeated without an id and still has to
 * succeed.
 */
using Tolerance.Backend.Functions;

namespace Tolerance.Backend.Tests.Functions;

/// <summary>Idempotency: a retry after a lost response must neither pay nor charge twice.</summary>
public sealed class IdempotencyTests : IDisposable
{
    private readonly TestTitle title = new();

    public IdempotencyTests()
    {
        title.UtcNow = title.UtcNow.AddHours(1); // long enough for fifty targets
        title.Prepare(p =>
        {
            foreach (string code in new[] { "GD", "CS", "EM", "VT", "ET" }) p.Wallet.Add(code, 1_000_000);
            // Takes the two PE that the grantCurrencies row gives back.
            p.Wallet.TryTake("PE", 2);
            p.Items.Grant(p.Transaction.Title.FindItem(CatalogNames.Guns, "M4")!, 3);
            // Five votes reach tier 0, which the grantMultipleCurrencies row claims.
            p.Statistics.Set(StatisticNames.Contest, 5);
            new ContestEntry(p.Transaction.Title.Periods[Period.Contest](title.UtcNow), title.UtcNow, 0, 0, StatisticNames.Contest).Save(p);
            // The EnterContest row names rack 4 and slot 0.
            p.Data.Write("Rack_4", new GunRackData { gunSlotDatas = [GunBuild.Default(GunID.M4).Save(0)] }.ToJson());
            p.Statistics.Set(StatisticNames.EventDuels, 12);
            // One entered duel lets WinDuel succeed once, and the count below does the same for
            // SupplyDropDoubled.
            p.SetCount("DuelEntered", 1);
            p.SetCount("SupplyDropNotDoubled", 1);
            VerifiedProgress.Record(p, TrackedAction.EnterDuel);
            VerifiedProgress.Record(p, TrackedAction.EnterEvent);
            // Stores the score under the version before the present one, so it belongs to a
            // finished week and its 2500 medals can be claimed now.
            p.Statistics.Set(StatisticNames.Weekly, 500, p.Transaction.Title.Statistics[StatisticNames.Weekly].VersionAt(title.UtcNow) - 1);
            // Gives the rival a place in the contest, without which the UpvoteGun row would have
            // no target.
            p.Transaction.FindPlayer(title.Rival)!.Statistics.Set(StatisticNames.Contest, 3);
        });
    }

    public void Dispose() => title.Dispose();

    /// <summary>
    /// The last value tells whether the same action is refused when it comes as a new request. It
    /// is false where repeating is legitimate, such as exchanging gold again, and true for what can
    /// be had once or once in a while.
    /// </summary>
    [Theory]
    [InlineData("ExchangeCS", "\"gold\":100", false)]
    [InlineData("ExchangeET", "\"gold\":200", false)]
    [InlineData("ExchangeGD", "\"cash\":4000", false)]
    [InlineData("UpvoteGun", "\"PlayFabId\":\"RIVAL\",\"StatisticName\":\"BuildContestLeaderboard\"", false)]
    [InlineData("UpgradeGun", "\"itemInstanceID\":\"M4GUN\",\"playerLevel\":1,\"gunLevel\":1,\"upgradeCardCost\":1", true)]
    [InlineData("grantItemsToUserNew", "\"catalogVersion\":\"GunCamoCatelog\",\"itemIds\":[\"MARPAT\"],\"price\":1200,\"currency\":\"CS\"", true)]
    [InlineData("grantItemToUser", "\"itemId\":\"MPX\"", true)]
    [InlineData("PurchaseFeaturedItem", "\"itemId\":\"starter_1\",\"price\":150", true)]
    [InlineData("PurchaseSupplyBox", "\"playerID\":\"SELF\"", true)]
    [InlineData("WatchAdGetCash", "\"playerID\":\"SELF\"", true)]
    [InlineData("WatchAdGetEventTicket", "\"playerID\":\"SELF\"", true)]
    [InlineData("WatchAdGetVote", "\"playerID\":\"SELF\"", true)]
    [InlineData("ClaimDailyReward", "\"DailyIndex\":1", true)]
    [InlineData("grantCurrencies", "\"currencies\":{\"PE\":2}", true)]
    [InlineData("EnterContest", "\"rackIndex\":4,\"slotIndex\":0,\"name\":\"Dry Season\",\"StatisticName\":\"BuildContestLeaderboard\"", false)]
    [InlineData("grantMultipleCurrencies", "\"tier\":0,\"currencies\":{\"CS\":500,\"GD\":10}", true)]
    [InlineData("WeeklyRewardClaim", "\"UnclaimedRewards\":2500", true)]
    [InlineData("SettleContest", "\"playerID\":\"SELF\"", false)]
    [InlineData("AddCurrency", "\"currency\":\"GD\",\"amount\":40,\"reason\":\"DailyMissions\"", true)]
    [InlineData("AddCurrency", "\"currency\":\"GD\",\"amount\":100,\"reason\":\"FirstShare\"", true)]
    [InlineData("AddCurrency", "\"currency\":\"VT\",\"amount\":5,\"reason\":\"FirstVotes\"", true)]
    [InlineData("AddCurrency", "\"currency\":\"GD\",\"amount\":50,\"reason\":\"SupplyDropDoubled\"", true)]
    [InlineData("ClaimDuelPrizes", "\"playerID\":\"SELF\"", true)]
    [InlineData("EnterDuel", "\"playerID\":\"SELF\"", false)]
    [InlineData("WinDuel", "\"playerID\":\"SELF\"", true)]
    [InlineData("EnterWeeklyEvent", "\"eventId\":EVENT", false)]
    [InlineData("PurchaseBundle", "\"itemId\":\"10Pull_Series1\",\"price\":900,\"currency\":\"GD\"", false)]
    [InlineData("RollLuckyBox", "\"catalogVersion\":\"GunCamoCatelog\",\"price\":80", true)]
    [InlineData("PurchaseMedalItem", "\"itemId\":\"COPPER\",\"price\":600", true)]
    [InlineData("AddCurrency", "\"currency\":\"GD\",\"amount\":20,\"reason\":\"Achievement\",\"achievementId\":\"target_practice\",\"tier\":0", true)]
    public void The_same_request_counts_once(string function, string members, bool onlyOnce)
    {
        // Event number and gun id are known only at run time, so the rows carry placeholders.
        members = members.Replace("EVENT", $"{title.WeeklyEvent}").Replace("M4GUN", title.M4);
        string before = title.Dump();
        // With two dollar signs, three opening braces are one literal brace followed by the
        // inserted members.
        string? answer = title.Call(function, $$"""{{{members}},"requestId":"first"}""")?.ToJsonString();
        string after = title.Dump();
        // Without this check, a request that does nothing would pass all that follows.
        Assert.NotEqual(before, after);

        // The retry must get the same answer as the first request, not a refusal, since the client
        // may never have seen the first one.
        Assert.Equal(answer, title.Call(function, $$"""{{{members}},"requestId":"first"}""")?.ToJsonString());
        Assert.Equal(after, title.Dump());
        if (!onlyOnce) return;
        // Without a requestId the server cannot recognise a retry, so here the rule of the
        // function itself has to refuse.
        Assert.NotEmpty(title.Refusal(function, $$"""{{{members}}}"""));
        Assert.Equal(after, title.Dump());
    }

    [Fact]
    public void A_new_account_is_set_up_once_and_never_overwritten()
    {
        const string arguments = """{"mainCatalogItems":["M1911","APC"],"rackCatalogItems":["Rack_1","Rack_2","Rack_3"]}""";
        var first = title.Call("grantNewPlayerSetup", arguments)!;
        // On the first call the guns come back without custom data; the second call below returns
        // them with their card count.
        Assert.Null(first["guns"]!["ItemGrantResults"]![0]!["CustomData"]);
        // All three racks are written, but only the first is unlocked.
        Assert.Equal([true, false, false], new[] { 0, 1, 2 }.Select(rack => title.Read(p => p.Data["Rack_" + rack]!).Contains("\"unlocked\":true")));

        // Stands for a rack that the player has changed since, so that a second setup which writes
        // racks again would be noticed.
        title.Prepare(p => p.Data.Write("Rack_0", "my guns"));
        var again = title.Call("grantNewPlayerSetup", arguments)!;
        Assert.Equal("1", (string?)again["guns"]!["ItemGrantResults"]![0]!["CustomData"]!["itemCount"]);
        Assert.Equal("my guns", title.Read(p => p.Data["Rack_0"]));
    }
}
