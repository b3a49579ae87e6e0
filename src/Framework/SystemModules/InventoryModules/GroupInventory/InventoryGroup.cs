/*
 * Keeps items in slots, each addressed by an input path. InventoryGroup works on a SlotDictionary
 * in which a null value marks a free slot, so removing an item keeps the key, while RemoveSlot
 * takes the key away with whatever it holds. Calls that search by item go through Change and
 * return the slot's key or null; calls that name a slot go through Set and return whether that
 * slot exists.
 */
using VantorFPSRuntime.CoreModules.Serialization.Collections;

namespace VantorFPSRuntime.SystemModules.InventoryModules.GroupInventory;

public interface IInventoryGroup { void AddSlot(string input, InventoryItem? item); bool RemoveSlot(string input); }

/// <summary>The item in each slot, keyed by the path of the action that equips it. Null for a free slot.</summary>
public class SlotDictionary : SerializableDictionary<string, InventoryItem?>
{
    /// <summary>
    /// The base class reaches these two arrays through the four overrides below; nothing in this
    /// class keeps them in step with the dictionary.
    /// </summary>
    private string[]? keys;
    private InventoryItem?[]? values;

    public SlotDictionary() { }
    public SlotDictionary(int capacity) : base(capacity) { }
    public SlotDictionary(IEqualityComparer<string> comparer) : base(comparer) { }
    public SlotDictionary(int capacity, IEqualityComparer<string> comparer) : base(capacity, comparer) { }
    public SlotDictionary(IDictionary<string, InventoryItem?> slots) : base(slots) { }
    public SlotDictionary(IDictionary<string, InventoryItem?> slots, IEqualityComparer<string> comparer) : base(slots, comparer) { }

    protected override string[]? GetKeys() => keys;
    protected override InventoryItem?[]? GetValues() => values;
    protected override void SetKeys(string[]? keys) => this.keys = keys;
    protected override void SetValues(InventoryItem?[]? values) => this.values = values;
}

/// <summary>The slots for one item type, in fill order.</summary>
public class InventoryGroup : IInventoryGroup
{
    public SlotDictionary slots;

    public InventoryGroup() => slots = new();
    public InventoryGroup(int capacity) => slots = new(capacity);
    public InventoryGroup(IDictionary<string, InventoryItem?> slots) => this.slots = new(slots);

    public IEnumerable<string> Inputs => slots.Keys;
    public IEnumerable<string> FreeInputs => slots.Where(static slot => slot.Value is null).Select(static slot => slot.Key);
    public IEnumerable<string> AssignedInputs => slots.Where(static slot => slot.Value is not null).Select(static slot => slot.Key);
    public IEnumerable<InventoryItem?> Items => slots.Values;
    public InventoryItem? this[string input] { get => slots[input]; set => slots[input] = value; }

    public void AddSlot(string input, InventoryItem? item) => slots.Add(input, item);
    public bool RemoveSlot(string input) => slots.Remove(input);
    public bool ContainsInput(string input) => slots.ContainsKey(input);
    public bool ContainsItem(InventoryItem item) => slots.ContainsValue(item);
    /// <summary>
    /// True with a null item means the slot exists but is free.
    /// </summary>
    public bool TryGetItem(string input, out InventoryItem? item) => slots.TryGetValue(input, out item);

    /// <returns>The slot that took it, or null if none was free.</returns>
    public string? AddItem(InventoryItem? item) => item is null ? null : Change(null, item);
    /// <summary>Overwrites the given slot.</summary>
    public bool AddItem(string input, InventoryItem? item) => Set(input, item);
    public string? RemoveItem(InventoryItem item) => Change(item, null);
    /// <summary>
    /// Also true for a slot that was already free, since Set checks just that it exists.
    /// </summary>
    public bool RemoveItem(string input) => Set(input, null);
    public string? ReplaceItem(InventoryItem a, InventoryItem b) => Change(a, b);

    /// <summary>Replaces the item in the first slot that holds it.</summary>
    private string? Change(InventoryItem? from, InventoryItem? to)
    {
        // A null from matches a free slot, which is how adding works. With slots 1: A, 2: null, 3:
        // null, adding B fills 2; removing A then frees 1, and the next add goes there.
        string? found = slots.Where(slot => slot.Value == from).Select(static slot => slot.Key).FirstOrDefault();
        if (found is not null) slots[found] = to;
        return found;
    }
    private bool Set(string input, InventoryItem? item)
    {
        // Without the key check, the write below could create a slot for an unknown input.
        if (string.IsNullOrEmpty(input) || !slots.ContainsKey(input)) return false;
        slots[input] = item;
        return true;
    }

    /// <summary>
    /// Hands out the group's own dictionary, so a caller's changes to it change the group.
    /// </summary>
    public SlotDictionary GetSlotDictionary() => slots;
    public void SetSlotDictionary(SlotDictionary value) => slots = value;
}
