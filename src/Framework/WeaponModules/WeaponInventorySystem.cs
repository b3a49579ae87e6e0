/*
 * Extends the group inventory with early creation of view models, an optional ban on duplicates
 * and switching by mouse wheel. Awake creates the selected view models and copies the input keys
 * that scrolling steps through. Update calls OnScrollItem, which finds the current slot, walks to
 * the next one whose group isn't ignored and runs its slot action. The last used key and group are
 * then stored as the starting point of the next scroll.
 */
using VantorFPSRuntime.CoreModules.InputSystem;
using VantorFPSRuntime.CoreModules.Serialization.Collections;
using VantorFPSRuntime.SystemModules.InventoryModules;
using VantorFPSRuntime.SystemModules.InventoryModules.GroupInventory;
using FMath = VantorFPSRuntime.CoreModules.Mathematics.Math;

namespace VantorFPSRuntime.WeaponModules;

/// <summary>The player's weapon inventory, with mouse wheel switching.</summary>
public class WeaponInventorySystem : GroupInventorySystem
{
    [Flags]
    public enum Options
    {
        None = 0,
        /// <summary>Rejects items that are already carried.</summary>
        OnlyUniqueItem = 1,
        /// <summary>Instantiates the starting items' view models on Awake instead of on first equip.</summary>
        CreateAllEquppableItemsOnAwake = 4,
        /// <summary>Destroys an item's view model when the item is removed.</summary>
        DisposeEquppableItem = 8,
        /// <summary>
        /// All bits are set, so HasFlag is true for each option.
        /// </summary>
        Everything = -1,
    }

    public class IgnoreGroups : SerializableHashSet<string>;

    public Options options = Options.OnlyUniqueItem;
    /// <summary>Instantiated on Awake, carried or not, when <see cref="Options.CreateAllEquppableItemsOnAwake"/> is off.</summary>
    public List<EquippableItem?> initOnAwake = [];
    public bool scrollItems;
    public float scrollSensitivity = 0.5f;
    public IgnoreGroups ignoreGroups = new();
    [NotCloned] private List<string> inputList = [];

    protected override void Awake()
    {
        base.Awake();
        List<EquippableItem> first = options.HasFlag(Options.CreateAllEquppableItemsOnAwake) ? [.. Items.OfType<EquippableItem>()]
            : [.. initOnAwake.OfType<EquippableItem>()];
        foreach (EquippableItem item in first)
            if (!TryGetItemTransform(item, out _)) InstantiateItemObject(item);
        // This is a snapshot, so keys added to Inputs later don't take part in scrolling.
        inputList = [.. Inputs];
    }

    public override bool AddItem(InventoryItem item) => !(options.HasFlag(Options.OnlyUniqueItem) && ContainsItem(item)) && base.AddItem(item);
    public override bool RemoveItem(InventoryItem item)
    {
        if (options.HasFlag(Options.DisposeEquppableItem) && item is EquippableItem held && TryGetItemTransform(held, out Transform? made))
        {
            // This happens before the base removes the item, so the view model is gone even if the
            // base then returns false.
            SceneObject.Destroy(made.sceneObject);
            RemoveItemHash(held);
        }
        return base.RemoveItem(item);
    }

    protected override void Update() { if (scrollItems) OnScrollItem(); }

    protected virtual void OnScrollItem()
    {
        float scroll = InputReceiver.ScrollItemsAction.ReadValue();
        if (scroll == 0) return;
        // A single slot leaves nothing to step to, so scrolling only draws its item into empty
        // hands. This comes before the sensitivity check, so the smallest scroll is enough.
        if (inputList.Count == 1 && equippedItem is null
            && inputEventCache.TryGetValue(inputList[0], out Action<InputContext>? draw)) { draw(default); return; }
        if (inputList.Count < 2 || MathF.Abs(scroll) <= scrollSensitivity) return;
        // A key that isn't in the list gives -1, which becomes slot 0.
        int from = Math.Max(inputList.LastIndexOf(lastUsedInputKey ?? ""), 0);
        // A gun that was picked up is in the hands without its slot having been selected.
        if (ChosenItem is { } held && TryGetItem(inputList[from], out InventoryItem? selected) && selected is not null && selected != held)
            from = Math.Max(inputList.FindIndex(key => TryGetItem(key, out InventoryItem? item) && item == held), 0);
        // Steps in the direction of the scroll and wraps at both ends. With four slots, starting
        // at 3 and scrolling up, it tries 0, 1 and 2 and ends when it is back at 3, changing
        // nothing if no slot qualified.
        for (int i = FMath.Loop(from + MathF.Sign(scroll), 0, inputList.Count - 1); i != from; i = FMath.Loop(i + MathF.Sign(scroll), 0, inputList.Count - 1))
        {
            // When no group matches, FirstOrDefault returns a pair whose Value is null, so the
            // pattern tests Value.
            if (groups.FirstOrDefault(group => !ignoreGroups.Contains(group.Key) && group.Value.ContainsInput(inputList[i])) is not { Value: not null } found)
                continue;
            OnSlotAction(found.Key, inputList[i]);
            (lastUsedInputKey, lastUsedGroupId) = (inputList[i], found.Key);
            return;
        }
    }

    public Options GetOptions() => options;
    public void SetOptions(Options value) => options = value;
}
