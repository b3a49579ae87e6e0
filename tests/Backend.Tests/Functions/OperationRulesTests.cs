using System.Text.Json.Nodes;
using Tolerance.Backend.Functions;
using Tolerance.Backend.Server;
using Tolerance.Backend.Wire;

namespace Tolerance.Backend.Tests.Functions;

/// <summary>Game rules enforced on the service's standard operations.</summary>
public sealed class OperationRulesTests : IDisposable
{
    private readonly TestBackend backend = new();

    public void Dispose() => backend.Dispose();

    private Session LogInWithGold()
    {
        Session player = backend.LogIn();
        using Store store = Store.Open(backend.Folder, GameTitle.Create(GameTables.Shipped), backend.UtcNow);
        store.Write(backend.UtcNow, t => t.FindPlayer(player.PlayFabId)!.Wallet.Add("GD", 10_000));
        return player;
    }

    [Fact]
    public void A_flash_sale_sells_on_its_day_and_once_in_a_lifetime()
    {
        backend.UtcNow = new DateTime(2026, 3, 5, 23, 59, 0, DateTimeKind.Utc);
        Session player = LogInWithGold();
        OfferEntry sale = new Schedule(GameTables.Shipped).FlashSale(backend.UtcNow.AddDays(1))!;
        Reply<PurchaseItemResult> Buy() => backend.Get(player.PurchaseItem(sale.ItemId, sale.Price, "GD", CatalogNames.FlashSales));

        Assert.Equal(BackendErrorCode.ItemNotFound, Buy().Error!.Code);
        backend.UtcNow = backend.UtcNow.AddMinutes(1);
        ItemInstance gun = Buy().Result!.Items[1];
        Assert.Equal((sale.Payout[0].ItemId, sale.Payout[0].PayoutAmount), (gun.ItemId, gun.UsesIncrementedBy));
        Assert.Equal(BackendErrorCode.ItemNotFound, Buy().Error!.Code);

        ItemInstance owned = Assert.Single(backend.Get(player.GetUserInventory()).Result!.Inventory);
        Assert.Equal((CatalogNames.Guns, sale.Payout[0].PayoutAmount.ToString()), (owned.CatalogVersion, owned.CustomData!["itemCount"]));
    }

    [Fact]
    public void A_rack_opens_by_payment_alone()
    {
        Session player = LogInWithGold();
        bool IsOpen(int rack) => backend.Get(player.GetUserData(null, $"Rack_{rack}")).Result!.Data[$"Rack_{rack}"].Value.Contains("\"unlocked\":true");
        Reply<UpdateUserDataResult> Save(int rack, string record) => backend.Get(player.UpdateUserData(new() { [$"Rack_{rack}"] = record }));
        const string forged = """{"unlocked":true,"activeStyleIndex":0,"gunSlotDatas":[]}""";
        const string setup = """{"mainCatalogItems":["M1911","APC"],"rackCatalogItems":["Rack_1","Rack_2","Rack_3"]}""";
        backend.Get(player.ExecuteCloudScript("grantNewPlayerSetup", JsonNode.Parse(setup)));

        Assert.True(Save(1, forged).Succeeded);
        Assert.Equal([true, false], new[] { IsOpen(0), IsOpen(1) });
        Assert.Equal(BackendErrorCode.InvalidParams, Save(1, "[]").Error!.Code);
        RackEntry rack = GameTables.Shipped.Racks.Racks[1];
        Reply<PurchaseItemResult> Buy() => backend.Get(player.PurchaseItem(rack.ItemId, rack.PriceGD, "GD", CatalogNames.Racks));
        Assert.True(Buy().Succeeded);
        Assert.True(IsOpen(1));
        Assert.True(Save(1, forged.Replace("true", "false")).Succeeded); // a save from before the purchase
        Assert.True(IsOpen(1));
        Assert.False(Buy().Succeeded);
    }

    [Fact]
    public void A_weekly_score_grows_by_paid_runs_alone()
    {
        Session player = backend.LogIn();
        int max = GameTables.Shipped.WeeklyEvents.Scoring.HighestRunScore;
        int id = new Schedule(GameTables.Shipped).WeeklyEvents(new Schedule(GameTables.Shipped).Weekly.VersionAt(backend.UtcNow))[0];
        bool Post(int total) => backend.Get(player.UpdatePlayerStatistics((StatisticNames.Weekly, total))).Succeeded;
        void Enter() => Assert.Empty(backend.Get(player.ExecuteCloudScript("EnterWeeklyEvent", new JsonObject { ["eventId"] = id })).Result!.Logs!);

        Assert.False(Post(1));
        Enter();
        Assert.False(Post(max + 1));
        Assert.True(Post(4000));
        Assert.True(Post(4000)); // a retry after a lost response
        Assert.False(Post(4001));
        Assert.False(Post(3000));
        Enter();
        Enter(); // before the last run's post has arrived
        Assert.True(Post(9000));
        Assert.True(Post(12_000));
    }

    [Theory, InlineData(StatisticNames.Avatar), InlineData(StatisticNames.Frame)]
    public void A_locked_avatar_or_frame_cannot_be_equipped(string statistic)
    {
        Session player = backend.LogIn();
        Assert.True(backend.Get(player.UpdatePlayerStatistics((statistic, 0))).Succeeded);
        Assert.Equal(BackendErrorCode.NotAuthorized, backend.Get(player.UpdatePlayerStatistics((statistic, 5))).Error?.Code);
    }

    [Fact]
    public void Prizes_follow_the_duels_won_in_one_event()
    {
        Session player = backend.LogIn();
        void Win(int duels)
        {
            using Store store = Store.Open(backend.Folder, GameTitle.Create(GameTables.Shipped), backend.UtcNow);
            store.Write(backend.UtcNow, t => t.FindPlayer(player.PlayFabId)!.Wallet.Add("ET", duels));
            for (int i = 0; i < duels; i++) Assert.True(Run("EnterDuel") && Run("WinDuel"));
            Assert.False(Run("WinDuel")); // one win per entry
        }
        bool Run(string function) => Answer(function) is not null;
        JsonNode? Answer(string function) =>
            backend.Get(player.ExecuteCloudScript(function, new JsonObject())).Result is { FunctionResult: { } result } answer
                && !answer.Logs!.Any(line => line.Level == "Error")
                ? JsonNode.Parse(result.GetRawText()) : null;

        Win(4);
        backend.UtcNow = backend.UtcNow.AddDays(14);
        player = backend.LogIn();
        Win(4);
        Assert.False(Run("ClaimDuelPrizes")); // eight wins in total, but four per event
        Win(1);
        Assert.Equal(150, (int)Answer("ClaimDuelPrizes")!["Medals"]!);
        Assert.False(Run("ClaimDuelPrizes"));
        Win(5);
        backend.UtcNow = backend.UtcNow.AddDays(14);
        player = backend.LogIn();
        Assert.Equal(250, (int)Answer("ClaimDuelPrizes")!["Medals"]!); // unclaimed prize of the previous event
        Assert.False(Run("ClaimDuelPrizes"));
    }
}
