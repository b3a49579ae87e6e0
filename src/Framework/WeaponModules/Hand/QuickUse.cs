using VantorFPSRuntime.CoreModules.InputSystem;
using VantorFPSRuntime.SystemModules.InventoryModules;

namespace VantorFPSRuntime.WeaponModules;

/// <summary>Equips an item for a single use by its own key, then re-equips the previous item.</summary>
internal sealed class QuickUse(InventorySystem inventory, EquippableItem item)
{
    private EquippableItem? previousItem;

    private int revision = -1;
    /// <summary>True from the request until it ends or is interrupted; normal input is ignored meanwhile.</summary>
    public bool IsActive => revision == inventory.Revision;

    /// <returns>Null if the component isn't on an inventory item.</returns>
    public static QuickUse? Of(Component tool) =>
        tool.GetComponentInParent<InventorySystem>(includeInactive: true) is { } inventory && tool.GetComponent<EquippableObjectIdentifier>() is { } own
            ? new(inventory, own.item) : null;

    public static InputAction? ActionOf(string path) => InputReceiver.Asset.FindAction(path);

    public void Begin()
    {
        if (IsActive || !inventory.isActiveAndEnabled || inventory.HandsOccupied || !inventory.Items.Contains(item)) return;
        // Set before equipping: with empty hands the item is enabled immediately and reads this state.
        inventory.HeldAgain = (previousItem, revision) = (inventory.ChosenItem, inventory.Revision + 1);
        inventory.UseItem(item);
    }

    public void End()
    {
        revision = -1;
        if (previousItem is not null && previousItem != item && inventory.Items.Contains(previousItem)) inventory.UseItem(previousItem);
        else inventory.HideItem(true);
    }
}
