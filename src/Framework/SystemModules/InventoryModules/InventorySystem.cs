using System.Diagnostics.CodeAnalysis;
using VantorFPSRuntime.CoreModules.Coroutines;
using VantorFPSRuntime.CoreModules.InputSystem;

namespace VantorFPSRuntime.SystemModules.InventoryModules;

public interface IInventorySystem<in T> { bool AddItem(T item); bool RemoveItem(T item); }
public interface IInventoryIEnumerable<out T> { IEnumerable<T> Items { get; } }

/// <summary>
/// An inventory with one equipped item. It runs one operation at a time, and only equipping another item interrupts it. Subclasses provide the storage.
/// </summary>
public abstract partial class InventorySystem : Component, IInventorySystem<InventoryItem>, IInventoryIEnumerable<InventoryItem>
{
    protected const string Equip = "Equip", Toss = "Toss", Hide = "Hide", Show = "Show";
    /// <summary>Equip for a quick attack or throw, and Hide to free the hands: neither changes what the player has chosen.</summary>
    private const string Quick = "Quick", Free = "Free";

    /// <summary>Parent of the view models; dropped items spawn in front of it.</summary>
    public Transform container = null!;
    /// <summary>Set when equipping finishes, and kept while the item is holstered.</summary>
    [NotCloned] public EquippableItem? equippedItem;
    /// <summary>The item whose view model was last shown, even if it is still being equipped.</summary>
    [NotCloned] private EquippableItem? drawnItem;
    /// <summary>The running operation, or the last one. Default after an interruption.</summary>
    [NotCloned] private (string? Key, InventoryItem? Item) operation;
    /// <summary>Removed from its slot by a swap; dropped as soon as it is holstered.</summary>
    [NotCloned] protected InventoryItem? swappedOut;
    [NotCloned] private CoroutineObject<string, InventoryItem?> itemProcessing = null!;
    [NotCloned] private readonly Dictionary<EquippableItem, Transform> equippableObjectsHash = [];

    public event Action<EquippableItem>? OnEquipStartedCallback, OnEquipPerformedCallback;
    public event Action? OnHideCallback;
    public event Action<InventoryItem>? OnTossItemCallback;

    public abstract IEnumerable<InventoryItem> Items { get; }
    public abstract bool AddItem(InventoryItem item);
    public abstract bool RemoveItem(InventoryItem item);

    /// <summary>The view model that was last shown.</summary>
    public Transform? equippedTransfrom => drawnItem is not null && TryGetItemTransform(drawnItem, out Transform? shown) ? shown : null;
    public EquippableItem? GetEquippedItem() => equippedItem;
    public Transform? GetEquippedTransform() => equippedTransfrom;
    /// <summary>True while equipping, holstering, dropping or swapping.</summary>
    public bool IsBusy => itemProcessing.IsProcessing();
    /// <summary>Set while the player needs both hands, such as on a ladder: nothing can be drawn.</summary>
    [field: NotCloned] public bool HandsOccupied { get; set; }
    /// <summary>What the player has chosen to hold, even if it isn't drawn yet or something else comes between.</summary>
    [field: NotCloned] public EquippableItem? ChosenItem { get; private set; }
    public bool IsEquipped() => equippedItem is not null && equippedTransfrom is { sceneObject.activeSelf: true };

    protected override void Awake()
    {
        itemProcessing = new(this);
        foreach (EquippableObjectIdentifier there in container.sceneObject.GetComponentsInChildren<EquippableObjectIdentifier>(includeInactive: true))
            equippableObjectsHash[there.item] = there.transform;
    }
    protected override void Start() => RegisterItemsCallback(Items);
    protected override void OnEnable()
    {
        RegisterInputActions();
        DropSwappedOut();
        if (ChosenItem is { } chosen && chosen != equippedItem) UseItem(chosen);
    }

    protected override void OnDisable()
    {
        RemoveInputActions();
        if (Interrupt()) ShownAnimation?.EnableBehaviours();
    }

    /// <summary>Stops the running operation. A half-equipped item counts as equipped.</summary>
    private bool Interrupt()
    {
        operation = default;
        if (!itemProcessing.Stop()) return false;
        if (drawnItem is not null && drawnItem != equippedItem) FinishDraw(drawnItem);
        return true;
    }

    protected virtual void RegisterInputActions()
    {
        InputReceiver.TossItemAction.performed += OnTossAction;
        InputReceiver.HideItemAction.performed += OnHideAction;
    }
    protected virtual void RemoveInputActions()
    {
        InputReceiver.TossItemAction.performed -= OnTossAction;
        InputReceiver.HideItemAction.performed -= OnHideAction;
    }
    private void OnTossAction(InputContext context) => TossItem();
    private void OnHideAction(InputContext context) { if (equippedItem is not null) HideItem(equippedTransfrom is { sceneObject.activeSelf: true }); }

    public virtual void UseItem(InventoryItem? item)
    {
        if (item is EquippableItem) StartItemProcessing(Equip, item, force: true);
        else if (item is not null) OnUseItem(item);
    }
    protected void OnUseItem(InventoryItem item)
    {
        item.InvokeEventFunctions();
        if (!item.reusable) RemoveItem(item);
    }
    public virtual void HideItem(bool hide)
    {
        if (!hide && IsBusy && equippedTransfrom is { sceneObject.activeSelf: true }) HideItemForce(); // still on its way to the holster
        if ((hide ? equippedItem : ChosenItem) is { } item) StartItemProcessing(hide ? Hide : Show, item, force: false);
    }
    public virtual void HideItemForce()
    {
        if (equippedTransfrom is null) return;
        Interrupt();
        Holster();
    }

    /// <summary>Frees the hands: holsters the item, at once if it is still being drawn.</summary>
    public void FreeHands() { if (IsBusy) HideItemForce(); else StartItemProcessing(Free, equippedItem, force: false); }

    /// <summary>Chooses an item that is already in the hands, or on its way to or from them. It stays there after its own quick use.</summary>
    /// <returns>False if it is elsewhere.</returns>
    protected bool Keep(InventoryItem item)
    {
        if (IsBusy ? item != operation.Item : item != equippedItem || !IsEquipped()) return false;
        ChosenItem = item as EquippableItem ?? ChosenItem;
        return true;
    }

    /// <summary>Equips an item for one attack or throw by its own key, whatever is in the hands.</summary>
    internal void BeginQuickUse(EquippableItem item) { if (!IsInQuickUse(item) && Items.Contains(item)) StartItemProcessing(Quick, item, force: true); }
    /// <summary>True from the request until the quick use ends or is interrupted.</summary>
    internal bool IsInQuickUse(EquippableItem item) => operation == (Quick, item);
    /// <summary>Draws the player's choice again. Without one, the hands are empty as before.</summary>
    internal void EndQuickUse(EquippableItem item)
    {
        if (!IsInQuickUse(item)) return;
        operation.Key = Equip; // if the player has chosen it meanwhile, it is held like any other
        if (ChosenItem is null || !Items.Contains(ChosenItem)) HideItem(true);
        else if (ChosenItem != item) UseItem(ChosenItem);
    }

    /// <returns>Whether the operation started.</returns>
    public bool StartItemProcessing(string key, InventoryItem? item, bool force)
    {
        if (!isActiveAndEnabled || IsBusy && !force || HandsOccupied && key is not (Hide or Free or Toss)) return false;
        ChosenItem = key switch
        {
            Free => ChosenItem,
            Quick => operation == (Hide, item) && !IsBusy ? null : ChosenItem, // an item that was holstered goes back there
            Hide or Toss => equippedItem,
            _ => item as EquippableItem ?? ChosenItem,
        };
        operation = (key, item);
        return itemProcessing.Start(ItemProcessing, key, item, force);
    }

    protected virtual IEnumerator ItemProcessing(string key, InventoryItem? item)
    {
        var wanted = item as EquippableItem;
        switch (key)
        {
            case Equip or Quick when wanted is not null:
                yield return WaitForHideItem();
                // What was just put away may be used up, such as the last grenade, and no longer be the choice.
                if ((key == Quick ? wanted : ChosenItem) is not { } drawn) break;
                yield return WaitForEquipItem(drawn);
                OnUseItem(drawn);
                break;
            case Show when wanted is not null: yield return WaitForEquipItem(wanted); break;
            case Hide or Free: yield return WaitForHideItem(); break;
            case Toss when item is not null:
                yield return WaitForHideItem();
                Drop(item);
                break;
        }
    }

    protected IEnumerator WaitForEquipItem(EquippableItem item)
    {
        OnEquipStartedCallback?.Invoke(item);
        Transform shown = GetOrCreateItemTransform(item);
        drawnItem = item;
        EquippableObjectAnimationSystem? animation = ShownAnimation;
        animation?.DisableBehaviours(); // before activation, so that they are enabled only once, when the item is ready
        shown.sceneObject.SetActive(true);
        animation?.PlayPullAnimation();
        yield return new WaitSeconds(item.selectTime);
        animation?.EnableBehaviours();
        FinishDraw(item);
    }

    private void FinishDraw(EquippableItem item)
    {
        equippedItem = item;
        OnEquipPerformedCallback?.Invoke(item);
    }

    protected IEnumerator WaitForHideItem()
    {
        if (equippedTransfrom is not { sceneObject.activeSelf: true }) yield break;
        // A half-equipped item is hidden without its holster animation.
        if (drawnItem == equippedItem && equippedItem is not null)
        {
            ShownAnimation?.DisableBehaviours();
            ShownAnimation?.PlayPushAnimation();
            yield return new WaitSeconds(equippedItem.hideTime);
        }
        Holster();
    }

    private void Holster()
    {
        equippedTransfrom?.sceneObject.SetActive(false);
        ShownAnimation?.EnableBehaviours();
        OnHideCallback?.Invoke();
        DropSwappedOut();
    }

    private EquippableObjectAnimationSystem? ShownAnimation => equippedTransfrom?.GetComponent<EquippableObjectAnimationSystem>();

    public Transform GetOrCreateItemTransform(EquippableItem item) => TryGetItemTransform(item, out Transform? known) ? known : InstantiateItemObject(item);

    protected virtual Transform InstantiateItemObject(EquippableItem item)
    {
        SceneObject instance = SceneObject.Instantiate(item.firstPersonObject!, container);
        instance.transform.SetLocalPose(item.firstPersonPosition, Angles.ToRotation(item.firstPersonRotation));
        instance.SetActive(false);
        equippableObjectsHash[instance.GetComponent<EquippableObjectIdentifier>()!.item] = instance.transform;
        return instance.transform;
    }
    public void AddItemHash(EquippableItem item, Transform transform) => equippableObjectsHash.Add(item, transform);
    public bool RemoveItemHash(EquippableItem item) => equippableObjectsHash.Remove(item);
    public bool TryGetItemTransform(EquippableItem item, [NotNullWhen(true)] out Transform? transform) =>
        equippableObjectsHash.TryGetValue(item, out transform) && transform.IsAlive();
}
