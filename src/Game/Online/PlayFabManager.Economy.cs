using System.Globalization;
using Tolerance.Backend;
using Tolerance.Backend.Data;
using Tolerance.Backend.Functions;
using Tolerance.Backend.Wire;

namespace Tolerance.Game.Online;

/// <summary>
/// Buying, exchanging and upgrading. The service charges and pays in one step; each operation here answers whether it was done, so
/// that the page that asked can show the reward. The spinner turns while one runs and ends on every path.
/// </summary>
public sealed partial class PlayFabManager
{
    /// <summary>Pays a lucky box and fetches the finish that was rolled.</summary>
    public Task<bool> PurchaseGunCamoFromLuckyBox(CamoID camo, int price) => PayThenFetch(
        "RollLuckyBox", price, CatalogNames.Camos, camo.ToString(), () => PlayerDataManager.instance.AddPlayerGold(price, CurrencyReason.Refund));

    /// <summary>Pays a lucky box and fetches the reticle that was rolled.</summary>
    public Task<bool> PurchaseReticleFromLuckyBox(ReticleID reticle, int price) => PayThenFetch(
        "RollLuckyBox", price, CatalogNames.Reticles, reticle.ToString(), () => PlayerDataManager.instance.AddPlayerGold(price, CurrencyReason.Refund));

    /// <summary>Buys a finish or reticle for medals. Other offers are refused before anything is charged.</summary>
    public Task<bool> PurchaseMedalItem(int price, PayoutEntry payout)
    {
        string? catalog = payout.PayoutType switch { PAYOUT.CAMO => CatalogNames.Camos, PAYOUT.RETICLE => CatalogNames.Reticles, _ => null };
        if (catalog is null || payout.ItemId is not { } item) return Task.FromResult(Failed());
        Log.Info("Purchasing " + item);
        return PayThenFetch("PurchaseMedalItem", price, catalog, item, () => PlayerDataManager.instance.AddPlayerMedal(price, CurrencyReason.Refund));
    }

    /// <summary>Exchanges gold for the cash pack of this price.</summary>
    public Task<bool> PurchaseCash(int gold) => Exchange("ExchangeCS", "gold", gold, PAYMENT.PREMIUM_CURRENCY);

    /// <summary>Buys the ticket pack of this price, for gold or cash as the pack says.</summary>
    public Task<bool> PurchaseTicket(int price) => Exchange(
        "ExchangeET", "gold", price, GameTables.Shipped.Exchanges.TicketItems.FirstOrDefault(pack => pack.Price == price)?.PaymentType ?? PAYMENT.PREMIUM_CURRENCY);

    /// <summary>Buys the gold pack of this price, for cash.</summary>
    public Task<bool> PurchaseGold(int cash) => Exchange("ExchangeGD", "cash", cash, PAYMENT.NORMAL_CURRENCY);

    public Task<bool> PurchaseSupplyBox() => Fetch("PurchaseSupplyBox");
    public Task<bool> WatchAdGetEventTicket() => Fetch("WatchAdGetEventTicket");
    public Task<bool> WatchAdGetCash() => Fetch("WatchAdGetCash");
    public Task<bool> WatchAdGetVotes() => Fetch("WatchAdGetVote");

    /// <summary>Raises a gun by a level. When it answers, balances and inventory are up to date.</summary>
    public async Task<bool> UpgradeGun(string itemInstanceID, int cardAmtReq)
    {
        using IDisposable? waiting = screen.ShowWaiting();
        CloudAnswer answer = await CallFunction("UpgradeGun", new()
        {
            ["itemInstanceID"] = itemInstanceID, ["playerLevel"] = playerLevel, ["upgradeCardCost"] = cardAmtReq,
        });
        if (!answer.Succeeded) return Failed();
        await CheckPlayerLevelReward();
        return true;
    }

    /// <summary>Buys the running flash sale. The gun cards come with it; null if it was not bought.</summary>
    public async Task<List<ItemInstance>?> PurchaseItemAsync(string itemId, string virtualCurrency, int price)
    {
        Log.Info($"Buying: {itemId} {virtualCurrency}");
        using IDisposable? waiting = screen.ShowWaiting();
        if (await Purchase(itemId, price, virtualCurrency, CatalogNames.FlashSales) is { } items)
        {
            await PlayerDataManager.instance.UpdatePlayerInventory();
            return items;
        }
        screen.ShowPurchaseError();
        return null;
    }

    /// <summary>Buys a locked rack for gold. It is open at once and handed out anew.</summary>
    public async Task<bool> BuyRack(int rackIndex)
    {
        RackEntry rack = GameTables.Shipped.Racks.Racks[rackIndex];
        using IDisposable? waiting = screen.ShowWaiting();
        int missing = rack.PriceGD - PlayerDataManager.instance.lastUpdatedGoldAmt;
        bool bought = await GrantItemsViaCloud(CatalogNames.Racks, rack.ItemId, rack.PriceGD, "GD") is not null;
        if (bought)
        {
            string key = string.Create(CultureInfo.InvariantCulture, $"{Keys.Rack}{rackIndex}");
            if (await GetUserData(key) is { } record) await ReadRack(key, userData[key] = record);
            await PlayerDataManager.instance.UpdateCurrencyUI();
        }
        else if (missing > 0) screen.ShowInsufficientGold(missing);
        else screen.ShowPurchaseError();
        return bought;
    }

    /// <summary>After an upgrade: the player's level, balances and belongings are read anew.</summary>
    public async Task CheckPlayerLevelReward()
    {
        await ReadStatistics();
        await PlayerDataManager.instance.UpdatePlayerInventory();
    }

    /// <summary>Buys from a catalogue. When the answer is lost the player may have paid all the same, so balances and belongings are read anew.</summary>
    private async Task<List<ItemInstance>?> Purchase(string itemId, int price, string currency, string? catalog = null)
    {
        if (session is not { } login) return null;
        Reply<PurchaseItemResult> reply = await login.PurchaseItem(itemId, price, currency, catalog);
        if (reply.Succeeded) return reply.Result.Items;
        Log.Error("Purchase failed: " + reply.Error.Report());
        if (reply.Error.Code == BackendErrorCode.ConnectionError) await PlayerDataManager.instance.UpdatePlayerInventory();
        return null;
    }

    /// <summary>A payment and a grant. When the item cannot be fetched, the price is asked back.</summary>
    private async Task<bool> PayThenFetch(string function, int price, string catalog, string item, Func<Task<bool>> refund)
    {
        using IDisposable? waiting = screen.ShowWaiting();
        CloudAnswer paid = await CallFunction(function, new() { ["price"] = price });
        if (!paid.Succeeded)
        {
            if (paid.Says("Not enough money")) screen.ShowInsufficientGold(price - PlayerDataManager.instance.lastUpdatedGoldAmt);
            if (paid.Says("Not enough medal")) screen.ShowInsufficientMedal();
            return Failed();
        }
        List<CloudItemGrantResult>? granted = await GrantItemsViaCloud(catalog, item);
        if (!Own(catalog == CatalogNames.Camos ? Camos : Reticles, granted))
        {
            await refund();
            return false;
        }
        await PlayerDataManager.instance.UpdateCurrencyUI();
        return true;
    }

    private async Task<bool> Exchange(string function, string priceName, int price, PAYMENT payment)
    {
        using IDisposable? waiting = screen.ShowWaiting();
        CloudAnswer answer = await CallFunction(function, new() { [priceName] = price });
        PlayerDataManager wallet = PlayerDataManager.instance;
        if (answer.Says("Not enough"))
        {
            if (payment == PAYMENT.NORMAL_CURRENCY) screen.ShowInsufficientCash(price - wallet.lastUpdatedCashAmt);
            else screen.ShowInsufficientGold(price - wallet.lastUpdatedGoldAmt);
        }
        else if (!answer.Succeeded) screen.ShowTryAgain();
        await wallet.UpdateCurrencyUI();
        return answer.Succeeded;
    }

    /// <summary>Fetches a reward that is waiting: the service knows whether it is.</summary>
    private async Task<bool> Fetch(string function)
    {
        using IDisposable? waiting = screen.ShowWaiting();
        if (!(await CallFunction(function)).Succeeded) return Failed();
        await PlayerDataManager.instance.UpdateCurrencyUI();
        return true;
    }
}
