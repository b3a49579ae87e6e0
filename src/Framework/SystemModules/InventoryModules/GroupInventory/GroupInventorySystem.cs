/*
 * Sorts the inventory into groups by item type, where each slot is named after the input action
 * that draws its item. Start subscribes a handler per slot and draws the starting item; OnDestroy
 * unsubscribes them. A key press goes through OnSlotAction to UseItem, while SwapItem starts a
 * coroutine that puts the new item in a slot, hides and drops the old one, then equips the new
 * one. Both routes record the group and slot last used. Lookups over the whole inventory go
 * through the groups in turn.
 */
using System.Diagnostics.CodeAnalysis;
using VantorFPSRuntime.CoreModules.InputSystem;
using VantorFPSRuntime.CoreModules.Serialization.Collections;

namespace VantorFPSRuntime.SystemModules.InventoryModules.GroupInventory;

/// <summary>Inventory groups keyed by item type.</summary>
public class GroupDictionary : SerializableDictionary<string, InventoryGroup>
{
    /// <summary>
    /// The entries as two concrete arrays, which the base class reads and writes through the
    /// overrides below.
    /// </summary>
    private string[]? keys;
    private InventoryGroup[]? values;
    public GroupDictionary() { }
    public GroupDictionary(int capacity) : base(capacity) { }
    public GroupDictionary(IEqualityComparer<string> comparer) : base(comparer) { }
    public GroupDictionary(int capacity, IEqualityComparer<string> comparer) : base(capacity, comparer) { }
    public GroupDictionary(IDictionary<string, InventoryGroup> groups) : base(groups) { }
    public GroupDictionary(IDictionary<string, InventoryGroup> groups, IEqualityComparer<string> comparer) : base(groups, comparer) { }

    protected override string[]? GetKeys() => keys;
    protected override InventoryGroup[]? GetValues() => values;
    protected override void SetKeys(string[]? keys) => this.keys = keys;
    protected override void SetValues(InventoryGroup[]? values) => this.values = values;
}

/// <summary>An inventory whose slots each have an input action that equips their item.</summary>
public class GroupInventorySystem : InventorySystem
{
    /// <summary>
    /// The processing key that marks a swap; ItemProcessing hands other keys to the base class.
    /// </summary>
    protected const string Swap = "Swap";

    public GroupDictionary groups = new();
    /// <summary>The slot equipped at the start.</summary>
    public string startInputKey = "";
    [NotCloned] protected string? lastUsedGroupId, lastUsedInputKey;
    [NotCloned] protected readonly Dictionary<string, Action<InputContext>> inputEventCache = [];
    /// <summary>
    /// Filled together with inputEventCache and under the same keys, since OnDestroy uses a key
    /// from here to find the handler there.
    /// </summary>
    [NotCloned] private readonly Dictionary<string, InputAction> inputActionCache = [];

    protected override void Start()
    {
        RegisterItemsCallback(Items);
        RegisterInputs();
        // Draws the first item as if its key had been pressed. The handlers ignore their context,
        // so a default one will do, and a key without a handler draws nothing.
        if (inputEventCache.TryGetValue(startInputKey, out Action<InputContext>? draw)) draw(default);
    }
    // The input actions outlive the player object.
    protected override void OnDestroy() { foreach ((string key, InputAction action) in inputActionCache) action.performed -= inputEventCache[key]; }

    protected virtual void RegisterInputs()
    {
        foreach ((string id, InventoryGroup group) in groups)
            foreach (string key in group.Inputs)
            {
                // A slot without an action is skipped with a warning. It still holds items, but no
                // key draws them.
                if (InputReceiver.Asset.FindAction(key) is not { } action) { Log.Warning($"The slot \"{key}\" has no such action"); continue; }
                // Captures the group and slot of this pass. The delegate is cached because
                // unsubscribing needs the same instance that was added.
                Action<InputContext> handler = _ => OnSlotAction(id, key);
                action.performed += handler;
                (inputEventCache[key], inputActionCache[key]) = (handler, action);
            }
    }

    protected void OnSlotAction(string id, string key)
    {
        // The handlers stay subscribed while the component is disabled, so that is checked here.
        // An empty slot does nothing and leaves the last used slot unchanged.
        if (!isActiveAndEnabled || !groups[id].TryGetItem(key, out InventoryItem? item) || item is null) return;
        if (Keep(item)) return; // no need to draw it
        UseItem(item);
        (lastUsedGroupId, lastUsedInputKey) = (id, key);
    }

    /// <summary>Swaps an item into its group. False if there is no slot for its type, or the inventory is busy.</summary>
    public virtual bool SwapItem(InventoryItem item) => groups.TryGetValue(item.itemType, out InventoryGroup? group) && group.slots.Count > 0
        && StartItemProcessing(Swap, item, force: false);

    /// <summary>
    /// A swap has a fixed order: the old item is put away before it is dropped, and the new one is
    /// equipped before OnUseItem reports it.
    /// </summary>
    protected override IEnumerator ItemProcessing(string key, InventoryItem? item)
    {
        if (key != Swap) { yield return base.ItemProcessing(key, item); yield break; }
        if (item is not EquippableItem wanted) yield break;
        // Update the slot first: even if the swap is interrupted, the new item is kept and the old one is dropped.
        Exchange(wanted);
        yield return WaitForHideItem();
        DropSwappedOut();
        yield return WaitForEquipItem(wanted);
        OnUseItem(wanted);
    }

    /// <summary>
    /// Relies on SwapItem having checked that the group exists and has slots. The right side of the
    /// tuple is read before anything is assigned, so the old item reaches swappedOut before its
    /// slot is overwritten. With B in hand from slot 2, a swap for C of the same type leaves C in
    /// slot 2 and B in swappedOut.
    /// </summary>
    private void Exchange(EquippableItem wanted)
    {
        InventoryGroup group = groups[wanted.itemType];
        // If no slot holds the equipped item, the search gives a default pair with a null key,
        // which leads to the first slot.
        string slot = SlotToSwap(group);
        (swappedOut, group[slot]) = (group[slot], wanted);
        (lastUsedGroupId, lastUsedInputKey) = (wanted.itemType, slot);
    }

    /// <summary>A swap replaces the item in the hands or, if that is of another type, the one in the first slot.</summary>
    private string SlotToSwap(InventoryGroup group) =>
        group.slots.FirstOrDefault(entry => entry.Value is not null && entry.Value == equippedItem).Key ?? group.Inputs.First();
    /// <summary>The item that a swap for one of this type would drop.</summary>
    public InventoryItem? FindItemToSwap(string groupId) => groups.TryGetValue(groupId, out InventoryGroup? group) ? group[SlotToSwap(group)] : null;

    /// <summary>
    /// False for an unknown type as well as for a full group, so false alone doesn't mean that a
    /// swap is possible.
    /// </summary>
    public bool HasSpace(string groupId) => groups.TryGetValue(groupId, out InventoryGroup? group) && group.FreeInputs.Any();
    public bool TryGetGroup(string groupId, [NotNullWhen(true)] out InventoryGroup? group) => groups.TryGetValue(groupId, out group);
    public bool ContainsGroup(string name) => groups.ContainsKey(name);
    public bool ContainsInput(string name) => groups.Values.Any(group => group.ContainsInput(name));
    public bool ContainsInput(string groupId, string name) => groups.TryGetValue(groupId, out InventoryGroup? group) && group.ContainsInput(name);
    public bool ContainsItem(InventoryItem item) => groups.Values.Any(group => group.ContainsItem(item));
    public bool ContainsItem(string groupId, InventoryItem item) => groups.TryGetValue(groupId, out InventoryGroup? group) && group.ContainsItem(item);
    public IEnumerable<string> Inputs => groups.Values.SelectMany(static group => group.Inputs);

    /// <summary>
    /// The first group that knows the input wins. The item isn't declared non-null even on success,
    /// so callers have to test it.
    /// </summary>
    public bool TryGetItem(string input, out InventoryItem? item)
    {
        foreach (InventoryGroup group in groups.Values) if (group.TryGetItem(input, out item)) return true;
        item = null;
        return false;
    }

    /// <summary>
    /// OfType leaves out the nulls of empty slots. The sequence is lazy and reads the groups anew
    /// each time it is enumerated.
    /// </summary>
    public override IEnumerable<InventoryItem> Items => groups.Values.SelectMany(static group => group.Items).OfType<InventoryItem>();
    /// <summary>
    /// Tries only the group of the item's own type, and fails if there is none or if the group
    /// returns no slot for it.
    /// </summary>
    public override bool AddItem(InventoryItem item) => groups.TryGetValue(item.itemType, out InventoryGroup? group) && group.AddItem(item) is not null;
    public override bool RemoveItem(InventoryItem item) => groups.TryGetValue(item.itemType, out InventoryGroup? group) && group.RemoveItem(item) is not null;
    /// <summary>Matches subclasses too.</summary>
    public override T? FindItem<T>() where T : class => Items.OfType<T>().FirstOrDefault();
    /// <summary>
    /// The result can be null, so callers must test it before they loop over it.
    /// </summary>
    public override List<T>? FindAllItem<T>() => NullIfEmpty([.. Items.OfType<T>()]);

    public GroupDictionary GetGroups() => groups;
    public void SetGroups(GroupDictionary value) => groups = value;
    public string? GetLastUsedGroupName() => lastUsedGroupId;
    public void SetLastUsedGroupName(string? value) => lastUsedGroupId = value;
    public string? GetLastUsedInputKey() => lastUsedInputKey;
    public void SetLastUsedInputKey(string? value) => lastUsedInputKey = value;
}
