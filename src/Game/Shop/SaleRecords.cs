using System.Text.Json.Serialization;

namespace Tolerance.Game;

/// <summary>The title record <see cref="TitleKeys.GoldBonus"/>: a time in which packs of gold hold more.</summary>
public sealed class GoldBonusData
{
    public bool Available { get; set; }
    public string? EndTime { get; set; }
    /// <summary>0.25 for a quarter on top.</summary>
    public float BonusPercentage { get; set; }
}

/// <summary>The record <see cref="TitleKeys.FlashSale"/>: the offer that is on sale today.</summary>
public sealed class FlashSaleData
{
    public bool SaleAvailable { get; set; }
    public string? OnSaleItem { get; set; }
}

/// <summary>The title record <see cref="TitleKeys.CurrentTieredIAP"/>: which steps of the tiered offers are open at all.</summary>
public sealed class CurrentTieredIAPListData
{
    public List<CurrentTieredIAPData> CurrentTieredIAPs { get; set; } = [];
}

public sealed class CurrentTieredIAPData
{
    public string iapID { get; set; } = "";
    public bool iapAvailable { get; set; }
    public bool iapRelyOnDate { get; set; }
    public string? iapStartDate { get; set; }
    public string? iapEndDate { get; set; }
}

/// <summary>The player's record "PlayerTieredIAPData".</summary>
public sealed class PlayerTieredIAPDataList
{
    public List<PlayerTieredIAPData> Items { get; set; } = [];
}

/// <summary>How far the player is with one step. Times are texts in universal time, empty until they are known.</summary>
public sealed class PlayerTieredIAPData
{
    public string TieredIAPID { get; set; } = "";
    public string TieredIAPTimerStart { get; set; } = "";
    public string TieredIAPTimerEnd { get; set; } = "";
    public bool TieredIAPPurchased { get; set; }
    public string TieredIAPPurchaseDate { get; set; } = "";
}

/// <summary>The shop's records as JSON: member names as they stand.</summary>
[JsonSerializable(typeof(GoldBonusData))]
[JsonSerializable(typeof(FlashSaleData))]
[JsonSerializable(typeof(CurrentTieredIAPListData))]
[JsonSerializable(typeof(PlayerTieredIAPDataList))]
internal sealed partial class ShopJson : JsonSerializerContext;
