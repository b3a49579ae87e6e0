using System.Text.Json;
using Tolerance.Game.Online;

namespace Tolerance.Game;

/// <summary>Knows which featured offers are open: the sale of the day, the tiered steps, and packs that the player lacks.</summary>
public sealed class SaleManager : Singleton<SaleManager>
{
    private const string TiersKey = "PlayerTieredIAPData", BoughtKey = RecordKeys.SaleBought;
    private int readings;
    private DateTime readOn;
    private TieredSteps? steps;
    private readonly Dictionary<string, DateTime> ends = [];

    /// <summary>The offer that is on sale today, if the player can still have one.</summary>
    public string? currentSale { get; private set; }

    private static PlayFabManager Online => PlayFabManager.instance;

    public static TimeSpan TimeUntilNextMidnightUTC => Clock.UtcNow.Date.AddDays(1) - Clock.UtcNow;

    protected override void Created() => PlayFabManager.instance.LoginSettled += CheckFeaturedItem;

    /// <summary>When a tiered offer closes; null for others.</summary>
    public DateTime? EndOf(ShopItemData offer) => ends.TryGetValue(offer.itemId, out DateTime end) ? end : null;

    /// <summary>Asks the service anew. Of several askings under way the newest counts.</summary>
    public void CheckFeaturedItem() => Read(++readings).Forget("Reading the featured offers");

    /// <summary>A new day has its own sale; a step that has run out goes.</summary>
    public void Follow()
    {
        DateTime now = Clock.UtcNow;
        if (steps is null) return;
        if (readOn != now.Date) { readOn = now.Date; CheckFeaturedItem(); }
        else if (HasEnded(now)) SaleAvailability();
        ShopManager.instance.ShowOfferTimes();
    }

    private bool HasEnded(DateTime now)
    {
        foreach (DateTime end in ends.Values) if (end <= now) return true;
        return false;
    }

    public void NoteBought(ShopItemData offer)
    {
        if (offer.isTieredIAP) steps!.NoteBought(offer.itemId, Clock.UtcNow);
        SaleAvailability();
        CheckFeaturedItem();
    }

    public void ForgetPlayer()
    {
        readings++;
        (steps, currentSale) = (null, null);
        ends.Clear();
    }

    private async Task Read(int reading)
    {
        if (!Online.isClientLoggedIn) return;
        string? tiers = await Online.GetTitleData(TitleKeys.CurrentTieredIAP);
        List<CurrentTieredIAPData> switches = PlayFabManager.ReadRecord(tiers, ShopJson.Default.CurrentTieredIAPListData)?.CurrentTieredIAPs ?? [];
        bool bought = bool.TryParse(await Online.GetUserData(BoughtKey), out bool flag) && flag;
        FlashSaleData? sale = await GetFlashSale();
        if (reading != readings) return;
        // The login has read the player's record; a damaged one stays as it is, and nothing is written over it.
        string? stored = Online.playerData.GetValueOrDefault(TiersKey);
        PlayerTieredIAPDataList? record = string.IsNullOrEmpty(stored) ? new() : PlayFabManager.ReadRecord(stored, ShopJson.Default.PlayerTieredIAPDataList);
        steps = new(record is null ? [] : switches, steps?.Changed == true ? steps.Records : record?.Items ?? []);
        readOn = Clock.UtcNow.Date;
        currentSale = sale is { SaleAvailable: true } && !bought ? sale.OnSaleItem : null;
        TellNews(sale, bought);
        SaleAvailability();
    }

    private static async Task<FlashSaleData?> GetFlashSale()
    {
        CloudAnswer answer = await Online.ExecuteCloudScriptAsync(FunctionNames.GetTitleDataFromServer, new() { ["ValueToGet"] = TitleKeys.FlashSale });
        return answer.Result is { ValueKind: JsonValueKind.String } text ? PlayFabManager.ReadRecord(text.GetString(), ShopJson.Default.FlashSaleData) : null;
    }

    /// <summary>The news of a sale are shown again when another one begins.</summary>
    private static void TellNews(FlashSaleData? sale, bool bought)
    {
        string available = (sale?.SaleAvailable ?? false).ToString(), item = sale?.OnSaleItem ?? "";
        if (Preferences.GetString(Keys.SaleAvailable) != available) Preferences.DeleteKey(nameof(NEWS_ID.SALEITEMS));
        Preferences.SetString(Keys.SaleAvailable, available);
        Preferences.SetString(Keys.SaleItem, item);
        Preferences.SetString(BoughtKey, bought.ToString());
    }

    private void SaleAvailability()
    {
        DateTime now = Clock.UtcNow;
        ends.Clear();
        foreach (ShopItemData offer in ShopManager.instance.offers.featuredItems)
        {
            if (offer.isFlashSale) { offer.available = offer.itemId == currentSale; continue; }
            // On the day of a sale every step is open to everybody.
            DateTime? end = offer.isTieredIAP && currentSale is null ? steps!.EndOf(offer, now) : null;
            if (end is { } closes) ends[offer.itemId] = closes;
            offer.available = (!offer.isTieredIAP || currentSale is not null || end is not null) && !IsHeld(offer);
        }
        if (steps!.Changed) SavePlayerTieredIAPData();
        ShopManager.instance.ShowAvailableOffers();
    }

    private void SavePlayerTieredIAPData()
    {
        steps!.Changed = false;
        string json = JsonSerializer.Serialize(new PlayerTieredIAPDataList { Items = steps.Records }, ShopJson.Default.PlayerTieredIAPDataList);
        Online.UpdateUserData(TiersKey, json).Forget("Noting the tiered offers");
    }

    /// <summary>A step is held once bought, a pack once the player has every finish and reticle in it.</summary>
    private bool IsHeld(ShopItemData offer)
    {
        if (offer.isTieredIAP) return steps!.Records.Exists(record => record.TieredIAPID == offer.itemId && record.TieredIAPPurchased);
        List<Collectable> items = [.. offer.payout.Where(static line => line.camoData is not null || line.reticleData is not null)
            .Select(static line => new Collectable(line.camoData, line.reticleData))];
        return items.Count > 0 && items.TrueForAll(static item => item.IsOwned);
    }
}
