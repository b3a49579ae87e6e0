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

    /// <summary>Parent of the view models; dropped items spawn in front of it.</summary>
    public Transform container = null!;
    /// <summary>Set when equipping finishes, and kept while the item is holstered.</summary>
    [NotCloned] public EquippableItem? equippedItem;
    [NotCloned] public Transform? equippedTransfrom;
    /// <summary>The item whose view model was last shown, even if it is still being equipped.</summary>
    [NotCloned] private EquippableItem? drawnItem;
    /// <summary>The item of the running operation.</summary>
    [NotCloned] protected InventoryItem? processedItem;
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

    public EquippableItem? GetEquippedItem() => equippedItem;
    public Transform? GetEquippedTransform() => equippedTransfrom;
    /// <summary>True while equipping, holstering, dropping or swapping.</summary>
    public bool IsBusy => itemProcessing.IsProcessing();
    /// <summary>Set while the player needs both hands, such as on a ladder: nothing can be drawn.</summary>
    [field: NotCloned] public bool HandsOccupied { get; set; }
    /// <summary>Incremented whenever an operation starts or is interrupted.</summary>
    [field: NotCloned] internal int Revision { get; private set; }
    /// <summary>What is held again after a quick attack, a throw or freed hands, and the revision during which they last.</summary>
    [field: NotCloned] internal (EquippableItem? Item, int Revision) HeldAgain { get; set; } = (null, -1);
    /// <summary>What the player has chosen to hold, even if it isn't drawn yet or something else comes between.</summary>
    public EquippableItem? ChosenItem => HeldAgain.Revision == Revision ? HeldAgain.Item
        : IsBusy && processedItem is EquippableItem wanted ? wanted : equippedItem;
    public bool IsEquipped() => equippedItem is not null && equippedTransfrom is { sceneObject.activeSelf: true };
    /// <summary>True if the player has put this item away, and not only to free the hands.</summary>
    internal bool IsHolstered(EquippableItem item) => equippedItem == item && !IsEquipped() && !IsBusy && HeldAgain.Revision != Revision;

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
        EquippableItem? chosen = ChosenItem;
        if (Interrupt()) AnimationOf(equippedTransfrom)?.EnableBehaviours();
        HeldAgain = (chosen, Revision);
    }

    /// <summary>Stops the running operation. A half-equipped item counts as equipped.</summary>
    private bool Interrupt()
    {
        Revision++;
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
        EquippableItem? item = hide ? equippedItem : ChosenItem;
        if (!hide && IsBusy && equippedTransfrom is { sceneObject.activeSelf: true }) HideItemForce(); // still on its way to the holster
        if (item is not null) StartItemProcessing(hide ? Hide : Show, item, force: false);
    }
    public virtual void HideItemForce()
    {
        if (equippedTransfrom is null) return;
        Interrupt();
        Holster();
    }

    /// <summary>Frees the hands: holsters the item, at once if it is still being drawn.</summary>
    public void FreeHands()
    {
        EquippableItem? chosen = ChosenItem;
        if (IsBusy) HideItemForce(); else HideItem(true);
        HeldAgain = (chosen, Revision);
    }

    /// <returns>Whether the operation started.</returns>
    public bool StartItemProcessing(string key, InventoryItem? item, bool force)
    {
        if (!isActiveAndEnabled || IsBusy && !force || HandsOccupied && key is not (Hide or Toss)) return false;
        (processedItem, Revision) = (item, Revision + 1);
        return itemProcessing.Start(ItemProcessing, key, item, force);
    }

    protected virtual IEnumerator ItemProcessing(string key, InventoryItem? item)
    {
        var wanted = item as EquippableItem;
        if (key == Equip ? wanted is not null : key is Toss or Hide) yield return WaitForHideItem();
        if (key is Equip or Show && wanted is not null) yield return WaitForEquipItem(wanted);
        if (key == Equip && wanted is not null) OnUseItem(wanted);
        if (key == Toss && item is not null) Drop(item);
    }

    protected IEnumerator WaitForEquipItem(EquippableItem item)
    {
        OnEquipStartedCallback?.Invoke(item);
        equippedTransfrom = GetOrCreateItemTransform(item);
        drawnItem = item;
        EquippableObjectAnimationSystem? animation = AnimationOf(equippedTransfrom);
        animation?.DisableBehaviours(); // before activation, so that they are enabled only once, when the item is ready
        equippedTransfrom.sceneObject.SetActive(true);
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
        if (equippedTransfrom is not { sceneObject.activeSelf: true } held) yield break;
        // A half-equipped item is hidden without its holster animation.
        if (drawnItem == equippedItem && equippedItem is not null)
        {
            EquippableObjectAnimationSystem? animation = AnimationOf(held);
            animation?.DisableBehaviours();
            animation?.PlayPushAnimation();
            yield return new WaitSeconds(equippedItem.hideTime);
        }
        Holster();
    }

    private void Holster()
    {
        equippedTransfrom?.sceneObject.SetActive(false);
        AnimationOf(equippedTransfrom)?.EnableBehaviours();
        OnHideCallback?.Invoke();
        DropSwappedOut();
    }

    private static EquippableObjectAnimationSystem? AnimationOf(Transform? held) =>
        held.IsAlive() ? held.GetComponent<EquippableObjectAnimationSystem>() : null;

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
