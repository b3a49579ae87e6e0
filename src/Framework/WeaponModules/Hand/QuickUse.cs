using VantorFPSRuntime.CoreModules.InputSystem;
using VantorFPSRuntime.SystemModules.InventoryModules;

namespace VantorFPSRuntime.WeaponModules;

/// <summary>Equips an item for a single use by its own key, then re-equips the previous item.</summary>
internal sealed class QuickUse(InventorySystem hands, EquippableItem item)
{
    private EquippableItem? before;

    private int revision = -1;
    /// <summary>True from the request until it ends or is interrupted; normal input is ignored meanwhile.</summary>
    public bool IsGoingOn => revision == hands.Revision;

    /// <returns>Null if the component isn't on an inventory item.</returns>
    public static QuickUse? Of(Component tool) =>
        tool.GetComponentInParent<InventorySystem>(includeInactive: true) is { } hands && tool.GetComponent<EquippableObjectIdentifier>() is { } own
            ? new(hands, own.item) : null;

    public static InputAction? ActionOf(string path) => InputReceiver.Asset.FindAction(path);

    public void Begin()
    {
        if (IsGoingOn || !hands.isActiveAndEnabled || !hands.Items.Contains(item)) return;
        // Set before equipping: with empty hands the item is enabled immediately and reads this state.
        (before, revision) = (hands.equippedItem, hands.Revision + 1);
        hands.UseItem(item);
    }

    public void End()
    {
        revision = -1;
        if (before is not null && before != item && hands.Items.Contains(before)) hands.UseItem(before);
        else hands.HideItem(true);
    }
}
