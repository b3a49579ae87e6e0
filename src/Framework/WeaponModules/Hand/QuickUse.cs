using VantorFPSRuntime.CoreModules.InputSystem;
using VantorFPSRuntime.SystemModules.InventoryModules;

namespace VantorFPSRuntime.WeaponModules;

/// <summary>Equips an item for a single use by its own key, then equips the player's chosen item again.</summary>
internal sealed class QuickUse(InventorySystem inventory, EquippableItem item)
{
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
        // Set before equipping: with empty hands the item is enabled immediately and reads this state. If it was holstered, it goes back there.
        inventory.HeldAgain = (inventory.IsHolstered(item) ? null : inventory.ChosenItem, revision = inventory.Revision + 1);
        inventory.UseItem(item);
    }

    public void End()
    {
        revision = -1;
        EquippableItem? chosen = inventory.ChosenItem;
        if (chosen is null || !inventory.Items.Contains(chosen)) inventory.HideItem(true);
        else if (chosen != item) inventory.UseItem(chosen);
    }
}
