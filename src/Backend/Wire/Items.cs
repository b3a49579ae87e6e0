namespace Tolerance.Backend.Wire;

/// <summary>An item as a catalogue offers it.</summary>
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

/// <summary>What a bundle turns into the moment it is granted. A name n times in a list means n of it.</summary>
public sealed class BundleInfo
{
    public List<string>? BundledItems { get; set; }
    public List<string>? BundledResultTables { get; set; }
}

/// <summary>An item as a player has it.</summary>
public sealed class ItemInstance
{
    public string ItemId { get; set; } = "";
    public string ItemInstanceId { get; set; } = "";
    public string? ItemClass { get; set; }
    public string? DisplayName { get; set; }
    public string? CatalogVersion { get; set; }

    /// <summary>This copy's own data. Absent until the server writes some.</summary>
    public Dictionary<string, string>? CustomData { get; set; }
    public int? RemainingUses { get; set; }

    /// <summary>Only in the answer that changed the uses: by how much.</summary>
    public int? UsesIncrementedBy { get; set; }
    public DateTime? PurchaseDate { get; set; }
    public uint UnitPrice { get; set; }
    public string? UnitCurrency { get; set; }
    public List<string>? BundleContents { get; set; }
    public string? BundleParent { get; set; }
}
