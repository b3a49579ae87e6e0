namespace Tolerance;

/// <summary>One line of an offer or reward. The type decides which of the last three members is set.</summary>
public sealed record PayoutEntry(
    PAYOUT PayoutType, int PayoutAmount = 0, GunID? GunData = null, CamoID? CamoData = null, ReticleID? ReticleData = null)
{
    /// <summary>Item id of the gun, finish or reticle; null for currency.</summary>
    public string? ItemId => GunData?.ToString() ?? CamoData?.ToString() ?? ReticleData?.ToString();
}

/// <summary>A reward of several lines.</summary>
public sealed record RewardEntry(IReadOnlyList<PayoutEntry> Payout);

/// <summary>Something the shop sells.</summary>
/// <param name="ItemPrice">Digits; empty for a rewarded ad.</param>
/// <param name="ItemHeader">Title, or the amount received as digits where currencies are exchanged.</param>
public sealed record OfferEntry(
    string ItemId,
    string ItemPrice,
    IReadOnlyList<PayoutEntry> Payout,
    string ItemHeader = "",
    string ItemDesc = "",
    PAYMENT PaymentType = PAYMENT.NORMAL_CURRENCY,
    string? Banner = null,
    bool IsFlashSale = false,
    bool IsTieredIAP = false,
    bool HaveNextTieredIAP = false,
    string? NextTieredIAPID = null,
    bool HavePrevTieredIAP = false,
    string? PrevTieredIAPID = null)
{
    public int Price => ItemPrice.Length == 0 ? 0 : int.Parse(ItemPrice, CultureInfo.InvariantCulture);
}

/// <summary>crates.json: the five gun crates in <see cref="GunCrateID"/> order.</summary>
public sealed record CrateTable(float RefundShare, string CrateDesc, IReadOnlyList<GunCrateData> Crates) : Table
{
    /// <summary>Gold refunded per surplus card.</summary>
    public int RefundOf(GunCrateID crate) => (int)(Crates[(int)crate].CrateBuyPrice * RefundShare);
}

/// <param name="DropTable">Each gun's relative weight.</param>
public sealed record GunCrateData(
    GunCrateID Id, string CrateName, int CrateBuyPrice, string Look, IReadOnlyDictionary<GunID, int> DropTable)
{
    /// <summary>Size of a multi-pull, which costs one pull less.</summary>
    public const int MultiPullCount = 10;

    public int PriceOf(int pulls) => CrateBuyPrice * (pulls == MultiPullCount ? pulls - 1 : pulls);

    /// <summary>The catalogue item id for this number of pulls.</summary>
    public string ItemOf(int pulls) => $"{pulls}Pull_Series{Series}";

    public string DropTableId => $"GunTable_Series{Series}";

    private int Series => (int)Id + 1;
}

/// <summary>shop-exchanges.json: the gold, cash and ticket tabs, the gold bonus and the rewarded ads.</summary>
public sealed record ExchangeTable(
    IReadOnlyList<OfferEntry> GoldItems,
    IReadOnlyList<OfferEntry> CashItems,
    IReadOnlyList<OfferEntry> TicketItems,
    GoldBonusEntry GoldBonus,
    ClipEntry Clips) : Table
{
    /// <summary>The amounts of gold whose tiles carry a banner.</summary>
    public const int MostPopular = 1100, BestValue = 14_000;
}

public sealed record GoldBonusEntry(float BonusPercentage, int EveryDays, int LengthDays, DateOnly FirstStart);

/// <summary>Rewarded ads: short built-in clips that stand in for an ad network.</summary>
public sealed record ClipEntry(float Seconds, int DoubleSupplyDropGold, int ContestVotes, string NoAdsString);

/// <summary>featured.json: packs, offers that open one after another, and one-day sales, all for gold.</summary>
public sealed record FeaturedTable(
    IReadOnlyList<OfferEntry> FeaturedItems,
    IReadOnlyList<string> FeaturedItemsId,
    IReadOnlyList<string> TieredIAPList,
    IReadOnlyList<TierSwitchEntry> CurrentTieredIAPs,
    FlashSaleCalendar FlashSaleCalendar) : Table
{
    /// <summary>How long the first of the tiered offers stays open, and each later one.</summary>
    public const int FirstStepDays = 7, TIER2_DURATION_DAYS = 3;
}

public sealed record TierSwitchEntry(string IapID, bool IapAvailable, bool IapRelyOnDate, string IapStartDate, string IapEndDate);

public sealed record FlashSaleCalendar(int EveryDays, DateOnly FirstDay, IReadOnlyList<string> Order);

/// <summary>medal-shop.json: finishes and reticles for medals, and the season around them.</summary>
public sealed record MedalTable(MedalSeasonEntry Season, IReadOnlyList<OfferEntry> MedalItems) : Table;

public sealed record MedalSeasonEntry(
    string CurrentSeasonHeader, string CurrentSeasonTimerHeader, string CurrentSeasonTimerText, int LengthDays, DateOnly FirstStart);

/// <summary>lucky-boxes.json: drop rates, and prices by the number of prizes already owned.</summary>
public sealed record LuckyBoxDataAsset(
    float CommonRate,
    float RareRate,
    float EpicRate,
    IReadOnlyList<int> CamoLuckyGoldCost,
    IReadOnlyList<int> RecticleLuckyGoldCost,
    string LuckyDesc) : Table
{
    /// <summary>The price of each successive draw.</summary>
    public IReadOnlyList<int> Prices(bool finishes) => finishes ? CamoLuckyGoldCost : RecticleLuckyGoldCost;

    /// <summary>The relative draw weight of a rarity.</summary>
    public float RateOf(RARITY rarity) => rarity switch { RARITY.COMMON => CommonRate, RARITY.RARE => RareRate, RARITY.EPIC => EpicRate, _ => 0 };
}

/// <summary>racks.json: the gun racks in order, and the rack and room styles.</summary>
public sealed record RackTable(
    IReadOnlyList<RackEntry> Racks,
    IReadOnlyList<RackStyleEntry> RackStyles,
    IReadOnlyList<RoomStyleEntry> RoomStyles,
    GunRoomStyleID NewAccountRoomStyle) : Table;

public sealed record RackEntry(string ItemId, string DisplayName, int PriceGD, GunSlotCustomData CustomData);

public sealed record GunSlotCustomData(int SlotAmt);

public sealed record RackStyleEntry(string ItemId, string DisplayName, string Look);

public sealed record RoomStyleEntry(GunRoomStyleID GunRoomStyleID, string DisplayName, string Look);
