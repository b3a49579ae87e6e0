using System.Text.Json.Nodes;
using Tolerance.Backend.Data;
using Tolerance.Backend.Functions;
using Tolerance.Backend.Server;
using Tolerance.Backend.Wire;

namespace Tolerance.Backend.Tests.Functions;

/// <summary>This game's rules where players meet them through the service's ordinary operations.</summary>
public sealed class RulesBehindOperationsTests : IDisposable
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
    public void Prizes_follow_the_duels_won_in_one_event()
    {
        Session player = backend.LogIn();
        void Win(int duels)
        {
            for (int i = 0; i < duels; i++) Assert.True(backend.Get(player.UpdatePlayerStatistics((StatisticNames.Duels, 1))).Succeeded);
        }
        bool Claim(int medals) => !backend.Get(player.ExecuteCloudScript("AddCurrency",
            new JsonObject { ["currency"] = "EM", ["amount"] = medals, ["reason"] = nameof(CurrencyReason.DuelPrizes) })).Result!.Logs!.Any(line => line.Level == "Error");

        Win(4);
        backend.UtcNow = backend.UtcNow.AddDays(14);
        player = backend.LogIn();
        Win(4);
        Assert.False(Claim(150));        // eight in a lifetime, four in each event
        Win(1);
        Assert.True(Claim(150));
        Assert.False(Claim(150));
    }
}
