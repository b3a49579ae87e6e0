/*
 * Sends forged requests to the functions and demands that each is refused and leaves the stored
 * state as it was. The constructor prepares a player for whom honest requests would largely
 * succeed, table pairs each function with its forged arguments, and Forgeries turns these pairs
 * into single test cases. A last test compares the names in table and plain with the functions
 * that the title registers, so neither list can fall behind.
 */
using Tolerance.Backend.Functions;

namespace Tolerance.Backend.Tests.Functions;

/// <summary>Forged arguments must give no advantage and affect no other player.</summary>
public sealed class ForgeryTests : IDisposable
{
    private readonly TestTitle title = new();

    public ForgeryTests() => title.Prepare(p =>
    {
        // Rich enough to pay, so that a refusal is about the forgery; one gun, one entry, one finished week.
        foreach (string code in new[] { "GD", "CS", "EM", "ET" }) p.Wallet.Add(code, 1_000_000);
        // Three cards set the limit for the forged counts: reporting 4 cards or writing an
        // itemCount of 99 claims more than was granted.
        p.Items.Grant(p.Transaction.Title.FindItem(CatalogNames.Guns, "M4")!, 3);
        // Seven votes are enough for tier 0, which pays 500 cash and 10 gold, but not for tier 1.
        // The tier 0 rows therefore fail for their amounts, such as 11 gold, and the tier 1 row
        // fails although its amounts are right.
        p.Statistics.Set(StatisticNames.Contest, 7);
        // The entry must lie in the contest that is running at the present clock, or voting and
        // contest rewards would be refused for lack of an entry and not for the forged argument.
        new ContestEntry(p.Transaction.Title.Periods[Period.Contest](title.UtcNow), title.UtcNow, 0, 0, StatisticNames.Contest).Save(p);
        // Only slot 0 holds a gun, so the contest row with slotIndex 1 points at an empty place,
        // while the rows with a blank name or a wrong statistic point at a real gun.
        p.Data.Write("Rack_0", new GunRackData { gunSlotDatas = [GunBuild.Default(GunID.M4).Save(0)] }.ToJson());
        // These are ordinary duels. Prizes are claimed from the separate count EventDuels, which
        // stays unset, so ClaimDuelPrizes must be refused even with empty arguments.
        p.Statistics.Set(StatisticNames.Duels, 6);
    });

    public void Dispose() => title.Dispose();

    /// <summary>
    /// A row usually breaks one rule and keeps the rest plausible, so that a refusal points to that
    /// rule: a wrong price, a wrong currency, a negative amount, an item that was not earned or
    /// another player's id. Some rows are well formed and only come too early, such as the daily
    /// missions with 40 gold before any mission is done. M4GUN is replaced by the test with the id
    /// of the granted gun. When a rule changes, check that its rows are still refused for the
    /// intended reason, because the test does not compare the message.
    /// </summary>
    private static readonly (string Function, string[] Forgeries)[] table =
    [
        ("AddCurrency",
        [
            """{"currency":"GD","amount":5000}""",
            """{"currency":"GD","amount":5000,"reason":"DailyMissions"}""",
            """{"currency":"CS","amount":40,"reason":"DailyMissions"}""",
            """{"currency":"GD","amount":-40,"reason":"DailyMissions"}""",
            """{"currency":"GD","amount":50,"reason":"SupplyDropDoubled"}""",
            """{"currency":"GD","amount":40,"reason":"DailyMissions"}""",
            """{"currency":"GD","amount":20,"reason":"Achievement","achievementId":"critic","tier":0}""",
            """{"currency":"GD","amount":20,"reason":"Achievement","achievementId":"target_practice","tier":0}""", // fifty targets in no time
            """{"currency":"GD","amount":100,"reason":"Achievement","achievementId":"podium","tier":0}""",
            """{"currency":"GD","amount":200,"reason":"Achievement","achievementId":"target_practice","tier":2}""",
            """{"currency":"GD","amount":100,"reason":"Achievement","achievementId":"podium2","tier":0}""",
            """{"currency":"GD","amount":40,"reason":"DailyMissions","playerID":"RIVAL"}""",
        ]),
        ("ClaimDailyReward", ["""{"DailyIndex":3}""", """{"DailyIndex":1,"playerID":"RIVAL"}"""]),
        ("ClaimDuelPrizes", ["""{"playerID":"RIVAL"}""", "{}"]),
        ("DeleteMasterPlayer", ["""{"playerID":"RIVAL"}"""]),
        ("EnterContest",
        [
            """{"rackIndex":0,"slotIndex":1,"name":"Mine","StatisticName":"BuildContestLeaderboard"}""",
            """{"rackIndex":0,"slotIndex":0,"name":" ","StatisticName":"BuildContestLeaderboard"}""",
            """{"rackIndex":0,"slotIndex":0,"name":"Mine","StatisticName":"PVP Event"}""",
        ]),
        ("EnterDuel", ["""{"playerID":"RIVAL"}"""]),
        ("EnterWeeklyEvent", ["""{"eventId":5}""", "{}"]),
        ("ExchangeCS", ["""{"gold":1}""", """{"gold":-40}""", """{"gold":40,"playerID":"RIVAL"}"""]),
        ("ExchangeET", ["""{"gold":31}""", """{"gold":0}"""]),
        ("ExchangeGD", ["""{"cash":1}""", """{"cash":-4000}"""]),
        ("GetTitleDataFromServer", ["""{"ValueToGet":"Secret"}"""]),
        ("IncreaseGunItemCount", ["""{"itemID":"M4","amtAdded":4}""", """{"itemID":"M2010","amtAdded":1}""", """{"itemID":"M4","amtAdded":-1}"""]),
        ("IncreaseGunListItemCount", ["""{"itemID":{"M4":1,"AK":1}}"""]),
        ("PurchaseBundle",
        [
            """{"itemId":"10Pull_Series1","price":1,"currency":"GD"}""",
            """{"itemId":"10Pull_Series1","price":900,"currency":"CS"}""",
            """{"itemId":"M2010","price":1,"currency":"GD"}""",
        ]),
        ("PurchaseFeaturedItem", ["""{"itemId":"pack_bullion","price":1}""", """{"itemId":"starter_3","price":600}""", """{"itemId":"m4sale","price":700}"""]),
        ("PurchaseMedalItem", ["""{"itemId":"COPPER","price":1}""", """{"itemId":"GALAXY","price":600}""", """{"itemId":"COPPER","price":600,"playerID":"RIVAL"}"""]),
        ("PurchaseSupplyBox", ["""{"playerID":"RIVAL"}"""]),
        ("ReadDropTables", ["""{"tableIds":"GunTable_Series1"}"""]),
        ("ReadPlayerInventory", ["""{"playerID":"RIVAL"}"""]),
        ("ReadRewardLedger", ["""{"playerID":"RIVAL"}"""]),
        ("RollLuckyBox", ["""{"catalogVersion":"GunCamoCatelog","price":1}""", """{"catalogVersion":"MainCatelog","price":80}"""]),
        ("SetItemCustomData",
        [
            """{"itemInstanceID":"M4GUN","level":"10","itemCount":"3"}""",
            """{"itemInstanceID":"M4GUN","level":"1","itemCount":"99"}""",
            """{"itemInstanceID":"0","level":"1","itemCount":"1"}""",
        ]),
        ("UpgradeGun",
        [
            """{"itemInstanceID":"M4GUN","gunLevel":1,"upgradeCardCost":0}""",
            """{"itemInstanceID":"M4GUN","gunLevel":2,"upgradeCardCost":1}""",
            """{"itemInstanceID":"0","gunLevel":1,"upgradeCardCost":1}""",
        ]),
        ("UpvoteGun",
        [
            """{"PlayFabId":"SELF","StatisticName":"BuildContestLeaderboard"}""",
            """{"PlayFabId":"RIVAL","StatisticName":"PVP Event"}""",
            """{"PlayFabId":"RIVAL","StatisticName":"BuildContestLeaderboard"}""",
        ]),
        ("WatchAdGetCash", ["""{"playerID":"RIVAL"}"""]),
        ("WatchAdGetEventTicket", ["""{"playerID":"RIVAL"}"""]),
        ("WatchAdGetVote", ["""{"playerID":"RIVAL"}"""]),
        ("WinDuel", ["{}"]),
        ("WeeklyRewardClaim", ["""{"UnclaimedRewards":2500}"""]),
        ("grantCurrencies", ["""{"currencies":{"PE":50}}""", """{"currencies":{"GD":1}}""", """{"currencies":{"PE":-1}}"""]),
        ("grantItemToUser", ["""{"itemId":"M2010"}"""]),
        ("grantItemsToUser",
        [
            """{"catalogVersion":"MainCatelog","itemIds":["M2010"]}""",
            """{"catalogVersion":"GunCamoCatelog","itemIds":["GALAXY"]}""",
            """{"catalogVersion":"GunCamoCatelog","itemIds":["FDE"]}""",
            """{"catalogVersion":"MainCatelog","itemIds":["10Pull_Series1"]}""",
            """{"catalogVersion":"GunCamoCatelog","itemIds":["NOTHING"]}""",
        ]),
        ("grantItemsToUserNew",
        [
            """{"catalogVersion":"GunCamoCatelog","itemIds":["MARPAT"],"price":1,"currency":"CS"}""",
            """{"catalogVersion":"GunCamoCatelog","itemIds":["MARPAT"],"price":1200,"currency":"GD"}""",
            """{"catalogVersion":"GunCamoCatelog","itemIds":["GALAXY"],"price":0,"currency":"CS"}""",
            """{"catalogVersion":"MainCatelog","itemIds":["10Pull_Series1"],"price":900,"currency":"GD"}""",
        ]),
        ("grantMultipleCurrencies",
        [
            """{"tier":0,"currencies":{"CS":500,"GD":11}}""",
            """{"tier":0,"currencies":{"CS":500}}""",
            """{"tier":1,"currencies":{"CS":800,"GD":20}}""",
            """{"currencies":{"GD":1000000}}""",
        ]),
        ("grantNewPlayerSetup", ["""{"mainCatalogItems":["M1911","M2010"],"rackCatalogItems":["Rack_1","Rack_2","Rack_3"]}"""]),
    ];

    /// <summary>Functions without forgeable arguments.</summary>
    private static readonly string[] plain =
    [
        "ConsolidateWeeklyEventData", "ConsolidateWeeklyEventDataTest", "MigrateReticle", "SettleContest", "WeeklyEventEnds", "WeeklyEventEndsTest",
        "getAppleStoreLink", "getGooglePlayStoreLink",
    ];

    /// <summary>
    /// Flattens the table to one case for each forgery, so ExchangeCS with three forgeries gives
    /// three cases and a failure names the exact arguments. xUnit reads this member before a test
    /// instance exists, so it has to be static and may not use title.
    /// </summary>
    public static IEnumerable<object[]> Forgeries => table.SelectMany(row => row.Forgeries, (row, forgery) => new object[] { row.Function, forgery });

    [Theory, MemberData(nameof(Forgeries))]
    public void A_forged_request_is_refused_and_changes_nothing(string function, string arguments)
    {
        // The id exists only after the constructor has granted the gun, so the static table cannot
        // contain it.
        string gun = title.M4;
        // Taken after all preparation, so that only the forged request lies between the two dumps.
        string before = title.Dump();
        Assert.NotEmpty(title.Refusal(function, arguments.Replace("M4GUN", gun)));
        // A refusal alone is not enough. Comparing the whole dump also catches a request that took
        // a price or wrote a record before it failed.
        Assert.Equal(before, title.Dump());
    }

    /// <summary>
    /// A newly registered function makes this fail until it has a row in table or a name in plain.
    /// Both sides are sorted and compared as lists, so a name that is listed twice or no longer
    /// registered fails too. Put a function into plain only if its arguments cannot gain anything.
    /// </summary>
    [Fact]
    public void Every_function_has_been_attacked() =>
        Assert.Equal(title.Store.Title.Functions.Keys.Order(StringComparer.Ordinal), table.Select(row => row.Function).Concat(plain)
            .Order(StringComparer.Ordinal));
}
