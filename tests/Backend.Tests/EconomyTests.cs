/*
 * Tests purchases, wallets, leaderboards and the saved files behind them. Most tests act through a
 * logged-in Session; where a player needs something that a client can't request, such as gold,
 * they open a second Store on the same folder and write to it directly. Both see the same data,
 * because the folder is what they share. The forged requests bypass the client and go to an
 * EmbeddedServer as raw JSON. Time is simulated: backend.UtcNow is passed to the store and moved
 * forward by hand.
 */
using System.Text;
using System.Text.Json;
using Tolerance.Backend.Functions;
using Tolerance.Backend.Server;
using Tolerance.Backend.Wire;

namespace Tolerance.Backend.Tests;

public sealed class EconomyTests : IDisposable
{
    private readonly TestBackend backend = new();

    public void Dispose() => backend.Dispose();

    /// <summary>
    /// Adds 10,000 gold to the 200 that a new account starts with, so tests that use this player
    /// count from 10,200.
    /// </summary>
    private Session RichPlayer(string customId = "rich")
    {
        Session player = backend.LogIn(customId);
        using Store store = OpenStore();
        store.Write(backend.UtcNow, transaction => transaction.FindPlayer(player.PlayFabId)!.Wallet.Add("GD", 10_000));
        return player;
    }

    /// <summary>
    /// Opens the folder of the running backend unless another is given, such as a copy made during
    /// a test. The caller disposes the store.
    /// </summary>
    private Store OpenStore(string? folder = null) => Store.Open(folder ?? backend.Folder, GameTitle.Create(GameTables.Shipped), backend.UtcNow);

    [Fact]
    public void A_ten_pull_charges_once_and_brings_ten_cards()
    {
        Session player = RichPlayer();
        // The client states the price it expects, 1080, and the server refuses the purchase if its
        // catalog says otherwise.
        List<ItemInstance> items = backend.Get(player.PurchaseItem("10Pull_Series2", 9 * 120, "GD")).Result!.Items;
        Assert.Equal("10Pull_Series2", items[0].ItemId);
        // The first item is the bundle itself, hence Skip(1). Equal cards are merged into one
        // entry that counts them: three of one kind and seven different ones give eight entries,
        // whose increments still add up to ten.
        Assert.Equal(10, items.Skip(1).Sum(item => item.UsesIncrementedBy));
        Assert.Equal(items.Count, items.Select(item => item.ItemId).Distinct().Count());

        GetUserInventoryResult owned = backend.Get(player.GetUserInventory()).Result!;
        Assert.Equal(200 + 10_000 - 1080, owned.VirtualCurrency["GD"]);
        Assert.Equal(10, owned.VirtualCurrency.Count);
        // The inventory holds the cards but not the bundle, which is used up by opening. The
        // instance IDs must be those that the purchase reported.
        Assert.Equal(items.Skip(1).Select(item => item.ItemInstanceId).Order(), owned.Inventory.Select(item => item.ItemInstanceId).Order());
    }

    [Fact]
    public void A_transaction_is_atomic_when_the_process_is_killed()
    {
        Session player = RichPlayer();
        // Copying the files captures what a process killed at that moment would leave on disk.
        string before = Path.Combine(backend.Folder, "before"), after = Path.Combine(backend.Folder, "after");
        using (Store store = OpenStore())
        {
            // The hook runs when the changes are made but not yet committed, so this copy must
            // show none of them.
            store.BeforeCommit = () => Copy(before);
            store.Write(backend.UtcNow, transaction =>
            {
                Player owner = transaction.FindPlayer(player.PlayFabId)!;
                owner.Wallet.TryTake("GD", 900);
                // The long text makes the transaction far larger than the wallet change alone, so
                // a half-written state would have many places to show.
                owner.Data.Write("Rack_0", new string('x', 200_000));
                // A fixed seed makes the same cards come out in each run.
                return Bundles.Open(owner, transaction.Title.FindItem(CatalogNames.Guns, "10Pull_Series1")!, new Random(1));
            });
            // Taken while the store is still open, since closing it could move the log into the
            // main file and hide what a killed process leaves behind.
            Copy(after);
        }
        (int Gold, int Cards, int Saved) Find(string folder)
        {
            using Store store = OpenStore(folder);
            // The copy must open like any other save, with nothing to report to the player.
            Assert.Null(store.Notice);
            return store.Read(backend.UtcNow, transaction =>
            {
                Player owner = transaction.FindPlayer(player.PlayFabId)!;
                return (owner.Wallet["GD"], owner.Items.All().Sum(item => item.RemainingUses!.Value), owner.Data["Rack_0"]?.Length ?? 0);
            });
        }
        // Before the commit there is the full 10,200 gold, no card and no text. After it, 10,200 -
        // 900 = 9,300 gold, ten cards and the whole text: all three change together or not at all.
        Assert.Equal((10_200, 0, 0), Find(before));
        Assert.Equal((9_300, 10, 200_000), Find(after));

        void Copy(string folder)
        {
            Directory.CreateDirectory(folder);
            // The "-wal" file is SQLite's write-ahead log. A committed transaction may exist only
            // there, so the main file alone wouldn't show the true state.
            foreach (string suffix in new[] { "", "-wal" })
            {
                using FileStream from = new(Path.Combine(backend.Folder, Store.FileName + suffix), FileMode.Open, FileAccess.Read, FileShare.ReadWrite);
                using FileStream to = File.Create(Path.Combine(folder, Store.FileName + suffix));
                from.CopyTo(to);
            }
        }
    }

    /// <summary>Requests that a cheating client could send. All must be refused and change nothing.</summary>
    [Theory]
    [InlineData("PurchaseItem", """{"ItemId":"1Pull_Series1","VirtualCurrency":"GD","Price":1}""", BackendErrorCode.WrongPrice)]
    [InlineData("PurchaseItem", """{"ItemId":"1Pull_Series1","VirtualCurrency":"GD","Price":-100}""", BackendErrorCode.WrongPrice)]
    [InlineData("PurchaseItem", """{"ItemId":"1Pull_Series1","VirtualCurrency":"CS","Price":100}""", BackendErrorCode.WrongVirtualCurrency)]
    [InlineData("PurchaseItem", """{"ItemId":"M4","VirtualCurrency":"GD","Price":0}""", BackendErrorCode.WrongVirtualCurrency)]
    [InlineData("PurchaseItem", """{"ItemId":"Rack_1","CatalogVersion":"RackCatelog","VirtualCurrency":"GD","Price":0}""", BackendErrorCode.WrongVirtualCurrency)]
    [InlineData("PurchaseItem", """{"ItemId":"GOLDEN_GUN","VirtualCurrency":"GD","Price":1}""", BackendErrorCode.ItemNotFound)]
    [InlineData("PurchaseItem", """{"ItemId":"10Pull_Series1","VirtualCurrency":"GD","Price":900}""", BackendErrorCode.InsufficientFunds)]
    [InlineData("SubtractUserVirtualCurrency", """{"VirtualCurrency":"GD","Amount":-500}""", BackendErrorCode.InvalidParams)]
    [InlineData("SubtractUserVirtualCurrency", """{"VirtualCurrency":"GD","Amount":201}""", BackendErrorCode.InsufficientFunds)]
    [InlineData("SubtractUserVirtualCurrency", """{"VirtualCurrency":"XX","Amount":1}""", BackendErrorCode.InvalidVirtualCurrency)]
    [InlineData("AddUserVirtualCurrency", """{"VirtualCurrency":"GD","Amount":500}""", BackendErrorCode.InvalidRequest)]
    [InlineData("UpdatePlayerStatistics", """{"Statistics":[{"StatisticName":"BuildContestLeaderboard","Value":0}]}""", BackendErrorCode.APINotEnabledForGameClientAccess)]
    [InlineData("UpdatePlayerStatistics", """{"Statistics":[{"StatisticName":"PVP Event","Value":1}]}""", BackendErrorCode.APINotEnabledForGameClientAccess)]
    [InlineData("UpdatePlayerStatistics", """{"Statistics":[{"StatisticName":"avatarIndex","Value":1},{"StatisticName":"playerLevel","Value":99}]}""", BackendErrorCode.InvalidParams)]
    [InlineData("UpdatePlayerStatistics", """{"Statistics":[{"StatisticName":"WeeklyEvent_01","Value":5,"Version":3}]}""", BackendErrorCode.StatisticVersionClosedForWrites)]
    [InlineData("UpdatePlayerStatistics", """{"Statistics":[{"StatisticName":"Mine","Value":5}]}""", BackendErrorCode.StatisticNotFound)]
    [InlineData("UpdateUserData", """{"Data":{"a":"1","!b":"2"}}""", BackendErrorCode.InvalidParams)]
    [InlineData("UpdateUserData", """{"Data":{"1":"","2":"","3":"","4":"","5":"","6":"","7":"","8":"","9":"","10":"","11":""}}""", BackendErrorCode.TooManyKeys)]
    [InlineData("UpdateUserData", """{"Data":{"a":{"not":"text"}}}""", BackendErrorCode.InvalidJSONContent)]
    [InlineData("GetLeaderboard", """{"StatisticName":"PVP Event","StartPosition":-1}""", BackendErrorCode.InvalidParams)]
    [InlineData("GetLeaderboard", """{"StatisticName":"PVP Event","MaxResultsCount":100000}""", BackendErrorCode.InvalidParams)]
    [InlineData("LinkApple", """{"IdentityToken":"made-up"}""", BackendErrorCode.NotAuthorized)]
    [InlineData("UnlinkCustomID", """{"CustomId":null}""", BackendErrorCode.InvalidParams)]
    [InlineData("PurchaseItem", """{"ItemId":null,"VirtualCurrency":null}""", BackendErrorCode.InvalidJSONContent)]
    [InlineData("ExecuteCloudScript", """{"FunctionName":null}""", BackendErrorCode.InvalidJSONContent)]
    [InlineData("UpdatePlayerStatistics", """{"Statistics":[null]}""", BackendErrorCode.InvalidJSONContent)]
    [InlineData("UpdatePlayerStatistics", """{"Statistics":[{"StatisticName":null}]}""", BackendErrorCode.InvalidJSONContent)]
    [InlineData("GetTitleData", """{"Keys":[null]}""", BackendErrorCode.InvalidJSONContent)]
    [InlineData("LoginWithGooglePlayGamesServices", """{"TitleId":"TLRNC","ServerAuthCode":null}""", BackendErrorCode.InvalidJSONContent)]
    [InlineData("GetUserData", "null", BackendErrorCode.InvalidJSONContent)]
    public void Forged_requests_are_refused_and_change_nothing(string operation, string body, BackendErrorCode expected)
    {
        using Store store = OpenStore();
        // Talking to the server directly lets malformed bodies through that the typed client
        // methods could not produce.
        var server = new EmbeddedServer(store, EmbeddedBackend.TitleId, new Random(1), new PlatformSignIns());
        // The new account owns 200 gold, which is why an amount of 201 is one too many and a price
        // of 900 is out of reach.
        string login = Ask("LoginWithCustomID", $$"""{"CustomId":"thief","CreateAccount":true,"TitleId":"{{EmbeddedBackend.TitleId}}"}""",
            null).RootElement.GetProperty("data").GetProperty("SessionTicket").GetString()!;
        string untouched = Everything();

        JsonDocument answer = Ask(operation, body, login);
        Assert.Equal((int)expected, answer.RootElement.GetProperty("errorCode").GetInt32());
        // This also catches partial success: the update with the keys "a" and "!b" must not leave
        // "a" behind.
        Assert.Equal(untouched, Everything());
        // No ticket, an empty one, an invented one and the real one with a character appended must
        // each be refused.
        foreach (string? ticket in new[] { null, "", "nonsense", login + "0" })
            Assert.True(Ask(operation, "{}", ticket).RootElement.GetProperty("code").GetInt32() >= 400);

        JsonDocument Ask(string name, string json, string? ticket) =>
            JsonDocument.Parse(server.Handle(backend.UtcNow, "/Client/" + name, ticket, Encoding.UTF8.GetBytes(json)).Body);
        // The raw JSON of three reads serves as a snapshot, so a change to an item, balance, data
        // key or statistic shows up as a different string.
        string Everything() => string.Concat(new[] { "GetUserInventory", "GetUserData", "GetPlayerStatistics" }.Select(name =>
            Ask(name, "{}", login).RootElement.GetRawText()));
    }

    [Fact]
    public void Leaderboards_rank_page_and_keep_past_rounds()
    {
        Session[] players = [backend.LogIn("a"), backend.LogIn("b"), backend.LogIn("c"), backend.LogIn("idle")];
        int[] scores = [900_300, 900_500, 900_300]; // above every simulated rival
        using Store store = OpenStore();
        for (int i = 0; i < scores.Length; i++)
        {
            // Each score gets its own time, which decides the tie between a and c at 900,300.
            backend.UtcNow += TimeSpan.FromSeconds(1);
            store.Write(backend.UtcNow, t => t.FindPlayer(players[i].PlayFabId)!.Statistics.Post(StatisticNames.Weekly, scores[i]));
        }
        GetLeaderboardResult Around(Session who, int rows, int? version = null) =>
            backend.Get(who.GetLeaderboardAroundPlayer(StatisticNames.Weekly, rows, version: version)).Result!;
        Assert.Equal(players[2].PlayFabId, Around(players[2], 1).Leaderboard.Single().PlayFabId);
        // A player without a value is on no row, but has neighbours: the last ones of the board.
        Assert.Empty(Around(players[3], 1).Leaderboard);
        // Of the ten rows asked for, one would be the player's own. It's left out for want of a
        // value, and nine neighbours remain.
        Assert.Equal(9, Around(players[3], 10).Leaderboard.Count);

        int week = Around(players[0], 1).Version;
        // A week later the statistic has moved on to its next version, and the scores above belong
        // to a closed round.
        backend.UtcNow += TimeSpan.FromDays(7);
        foreach (string name in new[] { "a", "b" }) backend.LogIn(name); // sessions have ended
        Session back = backend.LogIn("a");
        // In the new round the player has no value yet: old scores are not carried over.
        Assert.Empty(backend.Get(back.GetPlayerStatistics(StatisticNames.Weekly)).Result!.Statistics);
        List<PlayerLeaderboardEntry> old = backend.Get(back.GetLeaderboard(StatisticNames.Weekly, 0, 100, week)).Result!.Leaderboard;
        // The closed round can still be read by its version. b leads with 900,500, and a stands
        // before c because it reached the same score first.
        Assert.Equal([players[1].PlayFabId, players[0].PlayFabId, players[2].PlayFabId], old.Take(3).Select(row => row.PlayFabId));
        Assert.Equal(week + 1, backend.Get(back.GetLeaderboard(StatisticNames.Weekly, 0, 1)).Result!.Version);
    }

    [Fact]
    public void Two_programs_share_the_saved_data()
    {
        Session here = RichPlayer();
        // Starts a second backend with its own client on the same data, in place of a second
        // running program.
        BackendClient other = backend.Start().Client;
        Session there = backend.Get(other.LoginWithCustomID("rich", createAccount: false)).Result!;
        Assert.True(backend.Get(here.SubtractUserVirtualCurrency("GD", 10_000)).Succeeded);
        // The first program has already spent 10,000 of 10,200, so this one must read the stored
        // balance afresh; with a remembered one it would spend the same gold twice.
        Assert.Equal(BackendErrorCode.InsufficientFunds, backend.Get(there.SubtractUserVirtualCurrency("GD", 10_000)).Error!.Code);
        Assert.Equal(200, backend.Get(there.GetUserInventory()).Result!.VirtualCurrency["GD"]);
    }

    [Fact]
    public void The_saved_data_can_be_deleted_while_the_game_is_closed()
    {
        RichPlayer();
        // Shows that the account really was saved; otherwise the last assertion would prove
        // nothing about the deletion.
        Assert.False(backend.LogIn("rich").NewlyCreated);
        Assert.True(EmbeddedBackend.DeleteAccounts(backend.Folder, backend.UtcNow));
        Assert.True(backend.LogIn("rich").NewlyCreated);
    }

    [Fact]
    public void One_program_at_a_time_holds_a_save_folder()
    {
        // A second attempt returns null instead of waiting or throwing, even within the same
        // process.
        using (SaveFolderLock.TryTake(backend.Folder)) Assert.Null(SaveFolderLock.TryTake(backend.Folder));
        using SaveFolderLock? free = SaveFolderLock.TryTake(backend.Folder);
        // Disposing the first lock must release the folder, or the game couldn't be started again.
        Assert.NotNull(free);
    }
}
