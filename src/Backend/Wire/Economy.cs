namespace Tolerance.Backend.Wire;

public sealed class GetCatalogItemsRequest
{
    /// <summary>The catalogue's name; null for the main one.</summary>
    public string? CatalogVersion { get; set; }
}

public sealed class GetCatalogItemsResult
{
    public List<CatalogItem> Catalog { get; set; } = [];
}

public sealed class GetUserInventoryRequest;

public sealed class GetUserInventoryResult
{
    public List<ItemInstance> Inventory { get; set; } = [];
    public Dictionary<string, int> VirtualCurrency { get; set; } = [];
    public Dictionary<string, VirtualCurrencyRechargeTime> VirtualCurrencyRechargeTimes { get; set; } = [];
}

/// <summary>SecondsToRecharge is above 0 even at a full balance, so check the balance first.</summary>
public sealed class VirtualCurrencyRechargeTime
{
    public int SecondsToRecharge { get; set; }
    public DateTime RechargeTime { get; set; }
    public int RechargeMax { get; set; }
}

public sealed class PurchaseItemRequest
{
    public string ItemId { get; set; } = "";
    public string VirtualCurrency { get; set; } = "";

    /// <summary>The expected price; the purchase is refused if the catalogue's differs.</summary>
    public int Price { get; set; }
    public string? CatalogVersion { get; set; }
}

public sealed class PurchaseItemResult
{
    public List<ItemInstance> Items { get; set; } = [];
}

public sealed class ModifyUserVirtualCurrencyRequest
{
    public string VirtualCurrency { get; set; } = "";
    public int Amount { get; set; }
}

public sealed class ModifyUserVirtualCurrencyResult
{
    public string PlayFabId { get; set; } = "";
    public string VirtualCurrency { get; set; } = "";
    public int BalanceChange { get; set; }
    public int Balance { get; set; }
}
