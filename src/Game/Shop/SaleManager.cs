using System.Text.Json;
using Tolerance.Game.Online;

namespace Tolerance.Game;

/// <summary>Decides which featured offers are available: the flash sale, the tiered offers and packs that the player doesn't own.</summary>
public sealed class SaleManager : Singleton<SaleManager>
{
    private const string TiersKey = "PlayerTieredIAPData", BoughtKey = RecordKeys.SaleBought;
    private int latestRequestId;
    private DateTime fetchDate;
    private bool saleBought;
    private TieredOfferProgress? tiers;
    private readonly Dictionary<string, DateTime> ends = [];

    /// <summary>The offer that is on sale today, if the player can still have one.</summary>
    public string? currentSale { get; private set; }

    private static PlayFabManager Online => PlayFabManager.instance;

    public static TimeSpan TimeUntilNextMidnightUTC => Clock.UtcNow.Date.AddDays(1) - Clock.UtcNow;

    /// <summary>When a tiered offer closes; null for others.</summary>
    public DateTime? EndOf(ShopItemData offer) => ends.TryGetValue(offer.itemId, out DateTime end) ? end : null;

    /// <summary>Called every second: refetches on a new day, removes expired tiers and updates the countdowns.</summary>
    public void UpdateTimer()
    {
        DateTime now = Clock.UtcNow;
        if (tiers is null) return;
        if (fetchDate != now.Date) { fetchDate = now.Date; ShopManager.instance.CheckFeaturedItem(); }
        else if (HasEnded(now)) SaleAvailability();
        ShopManager.instance.ShowOfferTimes();
    }

    private bool HasEnded(DateTime now)
    {
        foreach (DateTime end in ends.Values) if (end <= now) return true;
        return false;
    }

    public void RecordPurchase(ShopItemData offer)
    {
        if (offer.isTieredIAP) tiers!.RecordPurchase(offer.itemId, Clock.UtcNow);
        if (offer.isFlashSale) (saleBought, currentSale) = (true, null);
        SaleAvailability();
        ShopManager.instance.CheckFeaturedItem();
    }

    public void ForgetPlayer()
    {
        latestRequestId++;
        (tiers, currentSale, saleBought) = (null, null, false);
        ends.Clear();
    }

    /// <summary>Refetches the offers. If requests overlap, the newest wins.</summary>
    public async Task ReadOffers()
    {
        int requestId = ++latestRequestId;
        if (!Online.isClientLoggedIn) return;
        List<CurrentTieredIAPData> switches = await GetTieredIAP();
        RewardLedger? ledger = await RewardLedger.Read();
        bool bought = await CheckSaleAvailable();
        FlashSaleData? sale = await GetFlashSale();
        if (requestId != latestRequestId) return;
        tiers = CheckPlayerTieredIAPData(switches, ledger);
        fetchDate = Clock.UtcNow.Date;
        saleBought |= bought;
        currentSale = sale is { SaleAvailable: true } && !saleBought ? sale.OnSaleItem : null;
        UpdateSaleNews(sale, saleBought);
        SaleAvailability();
    }

    private static async Task<List<CurrentTieredIAPData>> GetTieredIAP() =>
        PlayFabManager.ReadRecord(await Online.GetTitleData(TitleKeys.CurrentTieredIAP), ShopJson.Default.CurrentTieredIAPListData)?.CurrentTieredIAPs ?? [];

    /// <summary>The player's tiers, merged with the purchases in the backend's ledger.</summary>
    private static TieredOfferProgress CheckPlayerTieredIAPData(List<CurrentTieredIAPData> switches, RewardLedger? ledger)
    {
        string? stored = Online.playerData.GetValueOrDefault(TiersKey);
        List<PlayerTieredIAPData>? records = PlayFabManager.ReadRecord(stored, ShopJson.Default.PlayerTieredIAPDataList)?.Items;
        bool damaged = records is null && !string.IsNullOrEmpty(stored);
        if (damaged && ledger is null) return new([], []); // nothing to rebuild from: offer no tier and save nothing
        if (damaged) RewardLedger.BackUpDamaged(TiersKey, stored!);
        var steps = new TieredOfferProgress(switches, records?.FindAll(static record => record is not null) ?? [], ledger?.FirstStepShown)
            { Changed = damaged };
        foreach (ShopItemData offer in FeaturedItems) if (offer.isTieredIAP) steps.Of(offer.itemId);
        foreach ((string offer, DateTime bought) in ledger?.BoughtSteps ?? []) steps.RecordPurchase(offer, bought);
        return steps;
    }

    /// <summary>Whether the player has bought a flash sale. Falls back to the login's cached value if the request fails.</summary>
    private static async Task<bool> CheckSaleAvailable() =>
        bool.TryParse(await Online.GetUserData(BoughtKey) ?? Online.playerData.GetValueOrDefault(BoughtKey), out bool bought) && bought;

    private static async Task<FlashSaleData?> GetFlashSale()
    {
        CloudResult answer = await Online.ExecuteCloudScriptAsync(FunctionNames.GetTitleDataFromServer, new() { ["ValueToGet"] = TitleKeys.FlashSale });
        return answer.Result is { ValueKind: JsonValueKind.String } text ? PlayFabManager.ReadRecord(text.GetString(), ShopJson.Default.FlashSaleData) : null;
    }

    /// <summary>Stores the sale for the news popup, which is shown again when the sale changes.</summary>
    private static void UpdateSaleNews(FlashSaleData? sale, bool bought)
    {
        string available = (sale?.SaleAvailable ?? false).ToString(), item = sale?.OnSaleItem ?? "";
        if (Preferences.GetString(OnlineKeys.SaleAvailable) != available || Preferences.GetString(OnlineKeys.SaleItem) != item)
            Preferences.DeleteKey(nameof(NEWS_ID.SALEITEMS));
        Preferences.SetString(OnlineKeys.SaleAvailable, available);
        Preferences.SetString(OnlineKeys.SaleItem, item);
        Preferences.SetString(BoughtKey, bought.ToString());
    }

    private static IReadOnlyList<ShopItemData> FeaturedItems => ShopManager.instance.offers.featuredItems;

    /// <summary>Updates which offers are available. During a flash sale every tier is, to everyone.</summary>
    private void SaleAvailability()
    {
        ends.Clear();
        if (currentSale is null) DisableSale();
        else foreach (ShopItemData offer in FeaturedItems) offer.available = offer.isFlashSale ? offer.itemId == currentSale : !IsOwned(offer);
        if (tiers!.Changed) SavePlayerTieredIAPData();
        ShopManager.instance.ShowAvailableOffers();
    }

    private void DisableSale()
    {
        foreach (ShopItemData offer in FeaturedItems) if (!offer.isTieredIAP) offer.available = !offer.isFlashSale && !IsOwned(offer);
        RefreshTieredIAPAvailability();
    }

    private void RefreshTieredIAPAvailability()
    {
        DateTime now = Clock.UtcNow;
        foreach (ShopItemData offer in FeaturedItems)
        {
            if (!offer.isTieredIAP) continue;
            DateTime? end = tiers!.EndOf(offer, now);
            offer.available = end is not null;
            if (end is { } closes) ends[offer.itemId] = closes;
        }
    }

    private void SavePlayerTieredIAPData()
    {
        tiers!.Changed = false;
        string json = JsonSerializer.Serialize(new PlayerTieredIAPDataList { Items = tiers.Records }, ShopJson.Default.PlayerTieredIAPDataList);
        Online.SaveRecord(TiersKey, json).Forget("Saving the tiered offers");
    }

    /// <summary>A tier is owned once bought; a pack once the player has every finish and reticle in it.</summary>
    private bool IsOwned(ShopItemData offer)
    {
        if (offer.isTieredIAP) return tiers!.Records.Exists(record => record.TieredIAPID == offer.itemId && record.TieredIAPPurchased);
        List<Collectable> items = [.. offer.payout.Where(static line => line.camoData is not null || line.reticleData is not null)
            .Select(static line => new Collectable(line.camoData, line.reticleData))];
        return items.Count > 0 && items.TrueForAll(static item => item.IsOwned);
    }
}
