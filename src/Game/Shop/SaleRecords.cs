using System.Text.Json.Serialization;

namespace Tolerance.Game;

/// <summary>The title data <see cref="TitleKeys.GoldBonus"/>: a period in which gold packs pay extra.</summary>
public sealed class GoldBonusData
{
    public bool Available { get; set; }
    public string? EndTime { get; set; }
    /// <summary>A fraction: 0.25 means 25% extra.</summary>
    public float BonusPercentage { get; set; }
}

/// <summary>The record <see cref="TitleKeys.FlashSale"/>: the offer that is on sale today.</summary>
public sealed class FlashSaleData
{
    public bool SaleAvailable { get; set; }
    public string? OnSaleItem { get; set; }
}

/// <summary>The title data <see cref="TitleKeys.CurrentTieredIAP"/>: which tiered offers are enabled.</summary>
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

/// <summary>Stored under the user data key "PlayerTieredIAPData".</summary>
public sealed class PlayerTieredIAPDataList
{
    public List<PlayerTieredIAPData> Items { get; set; } = [];
}

/// <summary>The player's state for one tiered offer. Times are UTC strings, empty until set.</summary>
public sealed class PlayerTieredIAPData
{
    public string TieredIAPID { get; set; } = "";
    public string TieredIAPTimerStart { get; set; } = "";
    public string TieredIAPTimerEnd { get; set; } = "";
    public bool TieredIAPPurchased { get; set; }
    public string TieredIAPPurchaseDate { get; set; } = "";
}

/// <summary>JSON serialisation of the shop's records. Member names are the stored format.</summary>
[JsonSerializable(typeof(GoldBonusData))]
[JsonSerializable(typeof(FlashSaleData))]
[JsonSerializable(typeof(CurrentTieredIAPListData))]
[JsonSerializable(typeof(PlayerTieredIAPDataList))]
internal sealed partial class ShopJson : JsonSerializerContext;
