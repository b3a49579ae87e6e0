using System.Text.Json;
using System.Text.Json.Nodes;
using Tolerance.Backend.Wire;

namespace Tolerance.Game.Online;

/// <summary>
/// Purchases, exchanges and upgrades. The service charges and pays out atomically; each method returns the outcome so that the caller can show the reward. The
/// spinner is shown for the duration of each call.
/// </summary>
public sealed partial class PlayFabManager
{
    /// <summary>Draws a finish from the lucky box. The service decides which; null if none was drawn.</summary>
    public async Task<CamoID?> PurchaseGunCamoFromLuckyBox(int price) =>
        await RollLuckyBox(CatalogNames.Camos, price) is { } won && Enum.TryParse(won, out CamoID camo) ? camo : null;

    /// <summary>Draws a reticle from the lucky box. The service decides which; null if none was drawn.</summary>
    public async Task<ReticleID?> PurchaseReticleFromLuckyBox(int price) =>
        await RollLuckyBox(CatalogNames.Reticles, price) is { } won && Enum.TryParse(won, out ReticleID reticle) ? reticle : null;

    /// <summary>Buys a finish or reticle for medals. Other offers are refused before anything is charged.</summary>
    public async Task<bool> PurchaseMedalItem(int price, PayoutEntry payout)
    {
        if (payout is not { PayoutType: PAYOUT.CAMO or PAYOUT.RETICLE, ItemId: { } item }) return OnFailedFunction();
        Log.Info($"Purchasing {item}");
        return await BuyPrize(FunctionNames.PurchaseMedalItem, CatalogNames.Of(payout.PayoutType)!, new() { ["itemId"] = item, ["price"] = price }) is not null;
    }

    /// <summary>Buys the cash pack with this gold price. Like the exchanges and rewards below, returns the amount received, or 0 on failure.</summary>
    public Task<int> PurchaseCash(int gold) => Exchange(FunctionNames.ExchangeCS, "gold", gold, PAYMENT.PREMIUM_CURRENCY);

    /// <summary>Buys the ticket pack of this price, for gold or cash as the pack says.</summary>
    public Task<int> PurchaseTicket(int price)
    {
        OfferEntry? pack = GameTables.Shipped.Exchanges.TicketItems.FirstOrDefault(pack => pack.Price == price);
        return Exchange(FunctionNames.ExchangeET, "gold", price, pack?.PaymentType ?? PAYMENT.PREMIUM_CURRENCY);
    }

    /// <summary>Buys the gold pack of this price, for cash.</summary>
    public Task<int> PurchaseGold(int cash) => Exchange(FunctionNames.ExchangeGD, "cash", cash, PAYMENT.NORMAL_CURRENCY);

    public Task<int> PurchaseSupplyBox() => ClaimReward(FunctionNames.PurchaseSupplyBox);
    public Task<int> WatchAdGetEventTicket() => ClaimReward(FunctionNames.WatchAdGetEventTicket);
    public Task<int> WatchAdGetCash() => ClaimReward(FunctionNames.WatchAdGetCash);
    public Task<int> WatchAdGetVotes() => ClaimReward(FunctionNames.WatchAdGetVote);

    /// <summary>Upgrades a gun by one level. Balances and inventory are up to date when the task completes.</summary>
    public async Task<bool> UpgradeGun(string itemInstanceID, int cardAmtReq)
    {
        using IDisposable? waiting = screen.ShowWaiting();
        ItemInstance? gun = PlayerDataManager.instance.gunOwnedList.Find(owned => owned.ItemInstanceId == itemInstanceID);
        CloudResult answer = await ExecuteCloudScriptAsync(FunctionNames.UpgradeGun, new()
        {
            ["itemInstanceID"] = itemInstanceID, ["playerLevel"] = playerLevel, ["upgradeCardCost"] = cardAmtReq,
            ["gunLevel"] = gun is null ? 0 : PlayerDataManager.LevelOf(gun),
        });
        if (!answer.Succeeded) return OnFailedFunction();
        await CheckPlayerLevelReward();
        return true;
    }

    /// <summary>Buys the current flash sale and returns its gun cards; null on failure.</summary>
    public async Task<List<ItemInstance>?> PurchaseItemAsync(string itemId, string virtualCurrency, int price)
    {
        Log.Info($"Buying: {itemId} {virtualCurrency}");
        using IDisposable? waiting = screen.ShowWaiting();
        if (await PurchaseItemTask(itemId, price, virtualCurrency, CatalogNames.FlashSales) is { } items)
        {
            await PlayerDataManager.instance.Refresh();
            Log.Info($"Purchase successful! Item instance ID: {items.FirstOrDefault()?.ItemInstanceId}");
            return items;
        }
        Log.Warning("PurchaseItemAsync failed.");
        screen.ShowPurchaseError();
        return null;
    }

    /// <summary>Buys a pack or a step of the tiered offers.</summary>
    public async Task<bool> PurchaseFeaturedItem(string itemId, int price)
    {
        using IDisposable? waiting = screen.ShowWaiting();
        CloudResult answer = await ExecuteCloudScriptAsync(FunctionNames.PurchaseFeaturedItem, new() { ["itemId"] = itemId, ["price"] = price });
        if (answer.Succeeded) await PlayerDataManager.instance.Refresh();
        else screen.ShowPurchaseError();
        return answer.Succeeded;
    }

    /// <summary>Unlocks a rack for gold and reloads it.</summary>
    public async Task<bool> BuyRack(int rackIndex)
    {
        RackEntry rack = GameTables.Shipped.Racks.Racks[rackIndex];
        if (rack.PriceGD - PlayerDataManager.instance.lastUpdatedGoldAmt is > 0 and var missing)
        {
            Log.Info("Not enough cash");
            screen.ShowInsufficientGold(missing);
            return false;
        }
        using IDisposable? waiting = screen.ShowWaiting();
        bool bought = await GrantItemsViaCloud(CatalogNames.Racks, rack.ItemId, rack.PriceGD, CurrencyCodes.Gold) is not null;
        if (bought)
        {
            await ReloadRack(rackIndex);
            await PlayerDataManager.instance.RefreshBalances();
        }
        else
        {
            Log.Warning($"buy rack failed {rack.ItemId}");
            screen.ShowPurchaseError();
        }
        return bought;
    }

    /// <summary>Backs up an unreadable rack under a separate key, then replaces it with an empty one.</summary>
    public async Task<bool> ResetRack(int rackIndex, string damagedText)
    {
        using IDisposable? waiting = screen.ShowWaiting();
        var empty = new GunRackData(GameTables.Shipped.Racks.Racks[rackIndex].CustomData.SlotAmt);
        if (!await SaveRecord(RecordKeys.Damaged(RecordKeys.Rack(rackIndex), damagedText), damagedText) || !await SaveGunRackData(rackIndex, empty))
            return OnFailedFunction();
        await ReloadRack(rackIndex); // the service has set its lock state
        return true;
    }

    private async Task ReloadRack(int rackIndex)
    {
        string key = RecordKeys.Rack(rackIndex);
        string? record = await outbox.Retry(Pending.Read, _ => GetUserData(key), static record => record is not null);
        await ReadRack(rackIndex, userData[key] = record!);
    }

    /// <summary>Reloads the player's level, balances and inventory after an upgrade.</summary>
    public async Task CheckPlayerLevelReward()
    {
        await outbox.Retry(Pending.Read, _ => ReadStatistics(), static count => count is not null);
        await PlayerDataManager.instance.Refresh();
        UnlockEventsIfEarned();
    }

    /// <summary>Buys crate pulls or the flash sale.</summary>
    private async Task<List<ItemInstance>?> PurchaseItemTask(string itemId, int price, string currency, string? catalog = null)
    {
        CloudResult answer = await ExecuteCloudScriptAsync(FunctionNames.PurchaseBundle, new()
        {
            ["itemId"] = itemId, ["price"] = price, ["currency"] = currency, ["catalogVersion"] = catalog,
        });
        if (!answer.Succeeded) Log.Warning($"Purchase failed: {answer.Error}");
        return answer is { Succeeded: true, Result: { } items } ? JsonSerializer.Deserialize(items, WireJson.Default.ListItemInstance) : null;
    }

    private async Task<string?> RollLuckyBox(string catalog, int price) =>
        (await BuyPrize(FunctionNames.RollLuckyBox, catalog, new() { ["catalogVersion"] = catalog, ["price"] = price }))?.ItemId;

    /// <summary>Buys one finish or reticle. On failure, shows a popup and returns null.</summary>
    private async Task<CloudItemGrantResult?> BuyPrize(string function, string catalog, JsonObject arguments)
    {
        using IDisposable? waiting = screen.ShowWaiting();
        int price = (int)arguments["price"]!;
        CloudResult answer = await ExecuteCloudScriptAsync(function, arguments);
        if (!answer.Succeeded || CloudItemGrantResult.ReadAll(answer.Result, out _) is not { } granted)
        {
            if (answer.Refusal == RefusalCode.NotEnoughGold) screen.ShowInsufficientGold(price - PlayerDataManager.instance.lastUpdatedGoldAmt);
            if (answer.Refusal == RefusalCode.NotEnoughMedals) screen.ShowInsufficientMedal();
            OnFailedFunction();
            return null;
        }
        if (catalog == CatalogNames.Camos) AddCamos(granted);
        else AddReticles(granted);
        await PlayerDataManager.instance.RefreshBalances();
        return granted.FirstOrDefault();
    }

    private async Task<int> Exchange(string function, string priceName, int price, PAYMENT payment)
    {
        using IDisposable? waiting = screen.ShowWaiting();
        CloudResult answer = await ExecuteCloudScriptAsync(function, new() { [priceName] = price });
        PlayerDataManager wallet = PlayerDataManager.instance;
        if (answer.Refusal is RefusalCode.NotEnoughGold or RefusalCode.NotEnoughCash)
        {
            if (payment == PAYMENT.NORMAL_CURRENCY) screen.ShowInsufficientCash(price - wallet.lastUpdatedCashAmt);
            else screen.ShowInsufficientGold(price - wallet.lastUpdatedGoldAmt);
        }
        else if (!answer.Succeeded) screen.ShowTryAgain();
        await wallet.RefreshBalances();
        return PaidOut(answer);
    }

    /// <summary>Claims a reward; the service checks that it is available.</summary>
    private async Task<int> ClaimReward(string function)
    {
        using IDisposable? waiting = screen.ShowWaiting();
        CloudResult answer = await ExecuteCloudScriptAsync(function);
        if (!answer.Succeeded) OnFailedFunction();
        await PlayerDataManager.instance.RefreshBalances();
        return PaidOut(answer);
    }

    /// <summary>These functions return a single currency and its amount.</summary>
    private static int PaidOut(CloudResult answer) =>
        answer is { Succeeded: true, Result: { ValueKind: JsonValueKind.Object } paid } ? paid.EnumerateObject().First().Value.GetInt32() : 0;
}
