using VantorFPSRuntime.CoreModules;

namespace VantorFPSRuntime.SystemModules.InventoryModules;

public interface IBaseItem { string GetItemName(); }

/// <summary>Anything that has a name for the player.</summary>
public class BaseItem : DataAsset, IBaseItem
{
    public string itemName = "";
    public string GetItemName() => itemName;
    public void SetItemName(string value) => itemName = value;
}
