/*
 * Times the embedded backend in process, with no network between caller and server. Run makes a
 * temporary folder and hands it to Measure, which opens a store there, fills it by SQL, logs one
 * player in and times the client operations one after another. Time wraps each operation for the
 * report, and Ask sends the request with the ticket of that first login. The operations share one
 * store and one counter, so later ones see what earlier ones wrote. The cloud functions are
 * measured last, on the same store.
 */
using System.Text;
using System.Text.Json;
using System.Text.Json.Nodes;
using Tolerance.Backend;
using Tolerance.Backend.Functions;
using Tolerance.Backend.Server;

namespace Tolerance.Benchmarks;

/// <summary>Every operation of the embedded backend, with 10,000 accounts and 1,000,000 rows on its boards.</summary>
internal static class BackendBenchmarks
{
    /// <summary>
    /// The two multiply to the 1,000,000 leaderboard rows, and the request bodies below stay within
    /// them.
    /// </summary>
    private const int Accounts = 10_000, Weeks = 100;
    private const double Budget = 5;

    public static void Run(Report report)
    {
        string folder = Directory.CreateTempSubdirectory("tolerance-bench-").FullName;
        try
        {
            Measure(report, folder);
        }
        finally
        {
            // Measure disposes its server and store on return, also after an exception, so they
            // are closed before the folder goes.
            Directory.Delete(folder, recursive: true);
        }
    }

    private static void Measure(Report report, string folder)
    {
        // A fixed time gives the same week number, and so the same board versions, on every run.
        DateTime now = new(2026, 3, 4, 12, 0, 0, DateTimeKind.Utc);
        Title title = GameTitle.Create(GameTables.Shipped);
        using Store store = Store.Open(folder, title, now);
        using var server = new EmbeddedServer(store, EmbeddedBackend.TitleId, new Random(1), new PlatformSignIns());
        int week = title.Statistics[StatisticNames.Weekly].VersionAt(now);
        Fill(store, now, week);

        int count = 0;
        string login = $$"""{"CustomId":"bench","CreateAccount":true,"TitleId":"{{EmbeddedBackend.TitleId}}"}""";
        // Ask captures this variable, so it needs a value before the login that fetches the real
        // ticket. That login is sent with null.
        string? ticket = null;
        ticket = JsonDocument.Parse(Ask("LoginWithCustomID", login)).RootElement.GetProperty("data").GetProperty("SessionTicket").GetString();
        // The first 16 characters of the ticket are the player's id. The sum pays for over a
        // million purchases at 900 each, so PurchaseItem does not run out of money.
        store.Write(now, transaction => transaction.FindPlayer(ticket![..16])!.Wallet.Add("GD", 1_000_000_000));
        GunSlotData gun = GunBuild.Default(GunID.M4).Save(0);
        // The rack is serialised on its own and then stored as a string inside the request, so its
        // JSON is escaped once more.
        string full = new GunRackData { gunSlotDatas = [gun, gun, gun, gun, gun, gun, gun, gun] }.ToJson();
        string rack = new JsonObject { ["Data"] = new JsonObject { ["Rack_0"] = full } }.ToJsonString();
        const string board = "\"StatisticName\":\"" + StatisticNames.Weekly + "\"";

        // Each call logs in under a new id (bench0, bench1 and so on), which makes it create an
        // account. The answer is dropped, so the ticket stays that of the first player.
        Time("LoginWithCustomID", () => login.Replace("bench", "bench" + count++));
        Time("GetAccountInfo", () => "{}");
        Time("UpdateUserTitleDisplayName", () => $$"""{"DisplayName":"Bench {{count++}}"}""");
        Time("GetTitleData", () => "{}");
        Time("UpdateUserData", () => rack);
        Time("GetUserData", () => "{}");
        Time("UpdatePlayerStatistics", () => $$"""{"Statistics":[{"StatisticName":"avatarIndex","Value":{{count++ % 4}}}]}""");
        Time("GetPlayerStatistics", () => "{}");
        // Start positions run from 0 to 9,800 in steps of 100, so a page of 100 stays within the
        // 10,000 scores of a week.
        Time("GetLeaderboard", () => "{" + board + $$""","StartPosition":{{count++ % 99 * 100}},"MaxResultsCount":100}""");
        // The version is worked out before the id, and count rises in between. With count at 205
        // this asks for version week - 5 and player 206, written as 00000000000000CE, the id
        // format that Fill uses.
        Time("GetLeaderboardAroundPlayer", () => "{" + board + $$""","MaxResultsCount":100,"UseSpecificVersion":true,"Version":{{week - count++ % Weeks}},"PlayFabId":"{{count % Accounts:X16}}"}""");
        Time("PurchaseItem", () => """{"ItemId":"10Pull_Series1","VirtualCurrency":"GD","Price":900}""");
        Time("GetUserInventory", () => "{}");
        Time("GetCatalogItems", () => "{}");
        CloudFunctionBenchmarks.Run(report, store, now, Budget);

        void Time(string operation, Func<string> body) => report.AddCpuTime("backend." + operation, Budget, () => Ask(operation, body()));

        // A refused request throws, since otherwise its quick answer would be timed as a success.
        byte[] Ask(string operation, string body)
        {
            TransportResponse answer = server.Handle(now, "/Client/" + operation, ticket, Encoding.UTF8.GetBytes(body));
            return answer.HttpStatus == 200 ? answer.Body : throw new InvalidOperationException(Encoding.UTF8.GetString(answer.Body));
        }
    }

    /// <summary>Every account has a name, records, guns and a score in each of the last weeks.</summary>
    private static void Fill(Store store, DateTime now, int week) => store.Write(now, transaction =>
    {
        // Yields i from 0 to ?1 - 1, so the first argument of each Run is the number of rows. The
        // text ends in INSERT INTO, and each caller adds the table and its SELECT.
        const string numbers = "WITH RECURSIVE n (i) AS (SELECT 0 UNION ALL SELECT i + 1 FROM n WHERE i + 1 < ?1) INSERT INTO ";
        Database database = transaction.Database;
        database.Run(numbers + "accounts (player, created, name, name_key) SELECT format('%016X', i), ?2, 'Rival ' || i, 'RIVAL ' || i FROM n", Accounts,
            transaction.Now);
        // Ten records for each account: row 37 is Rack_7 of account 3. The value is 1,000
        // characters long, as hex writes two for each of the 500 bytes.
        database.Run(numbers + "records SELECT format('%016X', i / 10), 0, 'Rack_' || (i % 10), hex(zeroblob(500)), 1, ?2 FROM n", Accounts * 10,
            transaction.Now);
        database.Run(numbers + "items SELECT format('%016X', i / 20), 'MainCatelog', 'GUN' || (i % 20), format('%016X', i), 1, ?2, '{}' FROM n", Accounts * 20,
            transaction.Now);
        // Here ?2 is the number of accounts, not the time. Row 20,005 becomes version week - 2 of
        // account 5, with a score below 400,000.
        return database.Run(numbers + "statistics SELECT ?3, ?4 - i / ?2, format('%016X', i % ?2), abs(random()) % 400000, i FROM n",
            Accounts * Weeks, Accounts, StatisticNames.Weekly, week);
    });
}
