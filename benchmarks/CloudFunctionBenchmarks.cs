/*
 * Times the cloud functions by calling FunctionRunner directly, without the server's request
 * handling. Run first times the title's CatchUp, then adds a set of players and goes through the
 * call list, taking the next player for each call of a function. AddPlayer gives them the money,
 * gun, contest entry and past score that the calls draw on. The functions use the same players in
 * turn, so the order of the list matters.
 */
using System.Text.Json;
using Tolerance.Backend.Functions;
using Tolerance.Backend.Server;

namespace Tolerance.Benchmarks;

/// <summary>Every cloud function on its success path, with a fresh player for each call.</summary>
internal static class CloudFunctionBenchmarks
{
    /// <summary>
    /// If a measurement makes more calls than this, the index into players runs past the end and
    /// throws.
    /// </summary>
    private const int Players = 250; // one per run of a measurement, warm-up included

    /// <summary>
    /// GUN and OTHER stand for ids that are filled in at each call. Replace is case-sensitive, so
    /// GunCamoCatelog and GunTable_Series1 stay as they are. A function finds the players as the
    /// entries above it left them, with money spent and items granted, so a new entry must suit
    /// that state.
    /// </summary>
    private static readonly (string Function, string Arguments)[] calls =
    [
        ("grantNewPlayerSetup", """{"mainCatalogItems":["M1911","APC"],"rackCatalogItems":["Rack_1","Rack_2","Rack_3"]}"""),
        ("grantItemToUser", """{"itemId":"MPX"}"""),
        ("grantItemsToUser", """{"catalogVersion":"ReticleCatalog","itemIds":["RD_BLANK","SS_BLANK","PLUS","CROSSHAIR"]}"""),
        ("grantItemsToUserNew", """{"catalogVersion":"GunCamoCatelog","itemIds":["MARPAT"],"price":1200,"currency":"CS"}"""),
        ("SetItemCustomData", """{"itemInstanceID":"GUN","RackIndex":0,"SlotIndex":1}"""),
        ("IncreaseGunItemCount", """{"itemID":"M4","amtAdded":1}"""),
        ("IncreaseGunListItemCount", """{"itemID":{"M4":1}}"""),
        ("UpgradeGun", """{"itemInstanceID":"GUN","gunLevel":1,"upgradeCardCost":1}"""),
        ("RollLuckyBox", """{"catalogVersion":"GunCamoCatelog","price":80}"""),
        ("PurchaseMedalItem", """{"itemId":"COPPER","price":600}"""),
        ("ExchangeCS", """{"gold":40}"""),
        ("ExchangeET", """{"gold":200}"""),
        ("ExchangeGD", """{"cash":4000}"""),
        ("PurchaseBundle", """{"itemId":"10Pull_Series1","price":900,"currency":"GD"}"""),
        ("EnterDuel", "{}"),
        ("WinDuel", "{}"),
        ("PurchaseFeaturedItem", """{"itemId":"pack_odyssey","price":900}"""),
        ("PurchaseSupplyBox", "{}"),
        ("WatchAdGetCash", "{}"),
        ("WatchAdGetEventTicket", "{}"),
        ("WatchAdGetVote", "{}"),
        ("ClaimDailyReward", """{"DailyIndex":1}"""),
        ("AddCurrency", """{"currency":"GD","amount":100,"reason":"FirstShare"}"""),
        ("grantCurrencies", """{"currencies":{"PE":2}}"""),
        ("GetTitleDataFromServer", """{"ValueToGet":"BuildTheme"}"""),
        ("UpvoteGun", """{"PlayFabId":"OTHER","StatisticName":"BuildContestLeaderboard"}"""),
        ("grantMultipleCurrencies", """{"tier":0,"currencies":{"CS":500,"GD":10}}"""),
        ("SettleContest", "{}"),
        ("ConsolidateWeeklyEventData", "{}"),
        ("WeeklyEventEnds", "{}"),
        ("WeeklyRewardClaim", """{"UnclaimedRewards":50}"""),
        ("ReadPlayerInventory", "{}"),
        ("ReadDropTables", """{"tableIds":["GunTable_Series1"]}"""),
        ("MigrateReticle", "{}"),
        ("DeleteMasterPlayer", "{}"),
    ];

    public static void Run(Report report, Store store, DateTime now, double budget)
    {
        // One seeded generator serves CatchUp and all the functions, so adding or moving a call
        // changes the draws of those after it.
        var random = new Random(1);
        report.AddCpuTime("backend.CatchUp", budget, () => store.Write(now, transaction => store.Title.CatchUp!(transaction, random)));
        (string Id, string Gun)[] players = [.. Enumerable.Range(0, Players).Select(_ => store.Write(now, AddPlayer))];
        foreach ((string function, string arguments) in calls)
        {
            // Starts again at 0 for each function, so each goes through the players from the
            // first.
            int turn = 0;
            report.AddCpuTime("function." + function, budget, () =>
            {
                (string id, string gun) = players[turn++];
                // turn has already moved on, so OTHER is the next player and not the caller. On
                // call 250 the caller is players[249] and turn % Players wraps to players[0].
                // Replacing and parsing the arguments is part of the measured time.
                JsonElement parsed = JsonDocument.Parse(arguments.Replace("GUN", gun).Replace("OTHER", players[turn % Players].Id)).RootElement;
                // A function reports a refusal as a log line of level Error. It is turned into an
                // exception here, so that a failed call is not timed as a success.
                var answer = FunctionRunner.Run(store, now, random, id, function, parsed);
                if (answer.Logs!.FirstOrDefault(line => line.Level == "Error") is { } refusal)
                    throw new InvalidOperationException($"{function}: {refusal.Message}");
            });
        }
    }

    /// <summary>
    /// Runs in a write transaction of its own for each player and returns the player's id with the
    /// id of the granted gun.
    /// </summary>
    private static (string Id, string Gun) AddPlayer(Transaction transaction)
    {
        Player player = transaction.AddPlayer();
        foreach (string currency in new[] { "GD", "CS", "EM", "VT" }) player.Wallet.Add(currency, 1_000_000);
        // Takes the same 2 PE that the grantCurrencies call hands out.
        player.Wallet.TryTake("PE", 2);
        player.Statistics.Set(StatisticNames.Contest, 5);
        // The entry belongs to the contest period that is running at the transaction's time, so
        // the player takes part in the current contest.
        new ContestEntry(transaction.Title.Periods[Period.Contest](transaction.UtcNow), transaction.UtcNow, 0, 0, StatisticNames.Contest).Save(player);
        // Filed one version back, so the player has a score from the week before the current one.
        player.Statistics.Set(StatisticNames.Weekly, 1, transaction.Title.Statistics[StatisticNames.Weekly].VersionAt(transaction.UtcNow) - 1);
        // The instance id differs from player to player, which is why the call list holds GUN in
        // its place. The M4 must be in the guns catalogue.
        return (player.Id, player.Items.Grant(transaction.Title.FindItem(CatalogNames.Guns, "M4")!, 3).ItemInstanceId);
    }
}
