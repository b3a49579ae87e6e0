/*
 * Takes items out of the inventory, with or without spawning a drop object, and looks them up.
 * TossItem starts an operation that holsters first and then calls Drop, while the Force methods do
 * this at once. Drop spawns the object through OnTossItem, then Discard removes the item from
 * storage and clears the references to it. A swapped-out item has already left its slot, so
 * DropSwappedOut skips the removal.
 */
using VantorFPSRuntime.CoreModules;

namespace VantorFPSRuntime.SystemModules.InventoryModules;

using VantorFPSRuntime.CoreModules.Pattern;

// Dropping and finding items.
public abstract partial class InventorySystem
{
    private const float DropClearance = 0.2f;

    public virtual void TossItem() { if (equippedItem is not null) TossItem(equippedItem); }
    /// <summary>
    /// Not forced, so the request is ignored while another operation runs.
    /// </summary>
    public virtual void TossItem(InventoryItem item) => StartItemProcessing(Toss, item, force: false);
    public virtual void TossItemForce()
    {
        // Kept in a local because HideItemForce may finish the draw of another item and make that
        // one equipped. Hiding comes before Drop, which clears drawnItem, the reference Holster
        // needs to find the view model.
        if (equippedItem is not { } item) return;
        HideItemForce();
        Drop(item);
    }
    public virtual void TossAllItemsForce()
    {
        // Copied first, since Drop removes items during the loop.
        foreach (InventoryItem item in Items.ToList())
        {
            if (item == equippedItem) HideItemForce();
            Drop(item);
        }
    }

    private void Drop(InventoryItem item)
    {
        // Comes before the removal, so OnDropped and the toss listeners run while the item is
        // still stored.
        OnTossItem(item);
        Discard(item);
    }

    /// <summary>Removes an item that is not in the hands, without spawning its drop object.</summary>
    /// <param name="next">What is drawn in its place where the player had chosen it.</param>
    public void Discard(InventoryItem item, EquippableItem? next = null)
    {
        RemoveItem(item);
        ClearReferences(item, next);
    }

    protected void DropSwappedOut()
    {
        if (swappedOut is not { } item) return;
        // Cleared before Holster, which calls this method again; that inner call then finds
        // nothing to drop.
        swappedOut = null;
        if (item == drawnItem && equippedTransfrom is { sceneObject.activeSelf: true }) Holster();
        OnTossItem(item);
        ClearReferences(item);
    }

    private void ClearReferences(InventoryItem item, EquippableItem? next = null)
    {
        // Each reference is tested alone because they can name different items. If A is equipped
        // but B is chosen, discarding A puts next in equippedItem and leaves ChosenItem at B.
        if (item == equippedItem) equippedItem = next;
        if (item == ChosenItem) ChosenItem = next;
        if (item == drawnItem) drawnItem = null;
    }

    protected void OnTossItem(InventoryItem item)
    {
        // Returns before the callback too, so listeners hear nothing of an item without a live
        // drop object.
        if (!item.dropObject.IsAlive()) return;
        // Stands if the sweep below hits nothing. With a distance of 1 and a wall met at 0.4, the
        // item spawns at 0.4.
        Vector3 position = container.position + container.forward * item.dropForwardMultiplier;
        // Don't spawn it in or behind a wall.
        if (Physics.SphereCast(container.position, DropClearance, container.forward, item.dropForwardMultiplier, out RaycastHit wall, LNC.IgnorePlayer,
            TriggerQuery.Ignore)) position = container.position + container.forward * wall.distance;
        PoolObject? dropped = Singleton<PoolManager>.GetRuntimeInstance()?.CreateOrPop(item.dropObject, position, Angles.ToRotation(item.dropRotation));
        if (dropped?.GetComponent<Rigidbody>() is { } body)
        {
            body.AddForce(container.forward * item.dropForce, ForceMode.Impulse);
            body.AddTorque(container.forward * item.dropTorque, ForceMode.Impulse);
        }
        if (dropped is not null)
        {
            // It appears at the owner's chest. Touching each other there, one would be shoved back and the other flung away.
            if (GetComponent<Collider>() is { } own && dropped.GetComponent<Collider>() is { } thing) Physics.IgnoreCollision(own, thing);
            item.OnDropped(this, dropped);
        }
        OnTossItemCallback?.Invoke(item);
    }

    public void RegisterItemsCallback(IEnumerable<InventoryItem> items) { foreach (InventoryItem item in items) RegisterItemCallback(this, item); }
    public static void RegisterItemCallback(Component owner, InventoryItem item) => item.InitializeEventFunctions(owner);
    public static void InvokeItemCallback(InventoryItem item) => item.InvokeEventFunctions();

    public virtual InventoryItem? FindItem(string name) => Items.FirstOrDefault(item => item.itemName == name);
    /// <summary>Null rather than an empty list.</summary>
    public virtual List<InventoryItem>? FindAllItem(string name) => NullIfEmpty([.. Items.Where(item => item.itemName == name)]);
    /// <summary>Matches the exact type only.</summary>
    public virtual T? FindItem<T>() where T : InventoryItem => Items.FirstOrDefault(item => item.GetType() == typeof(T)) as T;
    /// <summary>
    /// An item of a class derived from T is left out, so asking for InventoryItem finds no
    /// EquippableItem.
    /// </summary>
    public virtual List<T>? FindAllItem<T>() where T : InventoryItem => NullIfEmpty([.. Items.Where(item => item.GetType() == typeof(T)).Cast<T>()]);
    protected static List<T>? NullIfEmpty<T>(List<T> found) => found.Count > 0 ? found : null;
}
