namespace Tolerance.Backend.Wire;

/// <summary>An item's catalogue definition.</summary>
public sealed class CatalogItem
{
    public string ItemId { get; set; } = "";
    public string? ItemClass { get; set; }
    public string? CatalogVersion { get; set; }
    public string? DisplayName { get; set; }
    public string? Description { get; set; }

    /// <summary>Currency code to price.</summary>
    public Dictionary<string, uint>? VirtualCurrencyPrices { get; set; }

    /// <summary>A JSON text.</summary>
    public string? CustomData { get; set; }
    public bool IsStackable { get; set; }
    public BundleInfo? Bundle { get; set; }
}

/// <summary>A bundle's contents, unpacked on grant. An id listed n times is granted n times.</summary>
public sealed class BundleInfo
{
    public List<string>? BundledItems { get; set; }
    public List<string>? BundledResultTables { get; set; }
}

/// <summary>An item in a player's inventory.</summary>
public sealed class ItemInstance
{
    public string ItemId { get; set; } = "";
    public string ItemInstanceId { get; set; } = "";
    public string? ItemClass { get; set; }
    public string? DisplayName { get; set; }
    public string? CatalogVersion { get; set; }

    /// <summary>Per-instance data; null until the server writes some.</summary>
    public Dictionary<string, string>? CustomData { get; set; }
    public int? RemainingUses { get; set; }

    /// <summary>The uses added; set only in the response to a grant or purchase.</summary>
    public int? UsesIncrementedBy { get; set; }
    public DateTime? PurchaseDate { get; set; }
    public uint UnitPrice { get; set; }
    public string? UnitCurrency { get; set; }
    public List<string>? BundleContents { get; set; }
    public string? BundleParent { get; set; }
}
