using VantorFPSRuntime.CoreModules.InputSystem;
using VantorFPSRuntime.CoreModules.Serialization.Collections;
using VantorFPSRuntime.SystemModules.InventoryModules;
using VantorFPSRuntime.SystemModules.InventoryModules.GroupInventory;
using FMath = VantorFPSRuntime.CoreModules.Mathematics.Math;

namespace VantorFPSRuntime.WeaponModules;

/// <summary>The player's weapons. The wheel goes through them.</summary>
public class WeaponInventorySystem : GroupInventorySystem
{
    [Flags]
    public enum Options
    {
        None = 0,
        /// <summary>What he carries already can't be taken again.</summary>
        OnlyUniqueItem = 1,
        /// <summary>Makes everything that he begins with at once, not when it is first drawn.</summary>
        CreateAllEquppableItemsOnAwake = 4,
        /// <summary>What he gives away is not kept for the next time.</summary>
        DisposeEquppableItem = 8,
        Everything = -1,
    }

    public class IgnoreGroups : SerializableHashSet<string>;

    public Options options = Options.OnlyUniqueItem;
    /// <summary>Made at once without <see cref="Options.CreateAllEquppableItemsOnAwake"/>, held or not.</summary>
    public List<EquippableItem?> initOnAwake = [];
    public bool scrollItems;
    public float scrollSensitivity = 0.5f;
    public IgnoreGroups ignoreGroups = new();
    [NotCloned] private List<string> inputList = [];

    public Options GetOptions() => options;
    public void SetOptions(Options value) => options = value;

    protected override void Awake()
    {
        base.Awake();
        List<EquippableItem> first = options.HasFlag(Options.CreateAllEquppableItemsOnAwake) ? [.. Items.OfType<EquippableItem>()]
            : [.. initOnAwake.OfType<EquippableItem>()];
        foreach (EquippableItem item in first)
            if (!TryGetItemTransform(item, out _)) InstantiateItemObject(item);
        inputList = [.. Inputs];
    }

    public override bool AddItem(InventoryItem item) => !(options.HasFlag(Options.OnlyUniqueItem) && ContainsItem(item)) && base.AddItem(item);
    public override bool RemoveItem(InventoryItem item)
    {
        if (options.HasFlag(Options.DisposeEquppableItem) && item is EquippableItem held && TryGetItemTransform(held, out Transform? made))
        {
            SceneObject.Destroy(made.sceneObject);
            RemoveItemHash(held);
        }
        return base.RemoveItem(item);
    }

    protected override void Update() { if (scrollItems) OnScrollItem(); }

    protected virtual void OnScrollItem()
    {
        float turned = InputReceiver.ScrollItemsAction.ReadValue();
        if (turned == 0) return;
        if (inputList.Count == 1 && equippedItem is null
            && inputEventCache.TryGetValue(inputList[0], out Action<InputContext>? draw)) { draw(default); return; }
        if (inputList.Count < 2 || MathF.Abs(turned) <= scrollSensitivity) return;
        int from = Math.Max(inputList.LastIndexOf(lastUsedInputKey ?? ""), 0);
        for (int i = FMath.Loop(from + MathF.Sign(turned), 0, inputList.Count - 1); i != from; i = FMath.Loop(i + MathF.Sign(turned), 0, inputList.Count - 1))
        {
            if (groups.FirstOrDefault(group => !ignoreGroups.Contains(group.Key) && group.Value.ContainsInput(inputList[i])) is not { Value: { } group } found)
                continue;
            if (group[inputList[i]] is { } item) UseItem(item);
            (lastUsedInputKey, lastUsedGroupId) = (inputList[i], found.Key);
            return;
        }
    }
}
