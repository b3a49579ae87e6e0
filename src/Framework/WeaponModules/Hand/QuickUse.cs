using VantorFPSRuntime.CoreModules.InputSystem;
using VantorFPSRuntime.SystemModules.InventoryModules;

namespace VantorFPSRuntime.WeaponModules;

/// <summary>Draws an item by a key of its own, for one use, and then takes up again what was in the hands before.</summary>
internal sealed class QuickUse(InventorySystem hands, EquippableItem item)
{
    private EquippableItem? before;

    private int revision = -1;
    /// <summary>Asked for and not over: the item serves nothing else meanwhile.</summary>
    public bool IsGoingOn => revision == hands.Revision;

    /// <returns>Null for a tool that isn't among anybody's belongings.</returns>
    public static QuickUse? Of(Component tool) =>
        tool.GetComponentInParent<InventorySystem>(includeInactive: true) is { } hands && tool.GetComponent<EquippableObjectIdentifier>() is { } own
            ? new(hands, own.item) : null;

    public static InputAction? ActionOf(string path) => InputReceiver.Asset.FindAction(path);

    public void Begin()
    {
        if (IsGoingOn || !hands.isActiveAndEnabled || !hands.Items.Contains(item)) return;
        // Before the item is drawn: with empty hands it appears at once, and asks.
        (before, revision) = (hands.equippedItem, hands.Revision + 1);
        hands.UseItem(item);
    }

    public void End()
    {
        revision = -1;
        if (before is not null && before != item && hands.Items.Contains(before)) hands.UseItem(before); else hands.HideItem(true);
    }
}
