/*
 * Gives a data asset a display name that can be read through a small interface.
 */
using VantorFPSRuntime.CoreModules;

namespace VantorFPSRuntime.SystemModules.InventoryModules;

public interface IBaseItem { string GetItemName(); }

/// <summary>An item with a display name.</summary>
public class BaseItem : DataAsset, IBaseItem
{
    public string itemName = "";
    public string GetItemName() => itemName;
    public void SetItemName(string value) => itemName = value;
}
