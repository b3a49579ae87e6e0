/*
 * Defines the pickups for health, ammo and weapons. Each one looks up the component it needs on
 * the taker, reports a message code for the prompt, and does the transfer in OnLoot. The result of
 * OnLoot decides whether the base class disposes of the pickup or leaves it for another try.
 */
using VantorFPSRuntime.SystemModules.HealthModules;
using VantorFPSRuntime.SystemModules.InventoryModules;
using VantorFPSRuntime.WeaponModules;

namespace VantorFPSRuntime.SystemModules;

/// <summary>A health pickup. Whoever takes it at full health wastes it.</summary>
public class AidKit : LootObject
{
    public float healthPoint = 100;

    protected override void CalculateMessageCode(Transform other, out int messageCode) =>
        messageCode = other.GetComponent<ObjectHealth>() is { } health && health.IsAlive() && health.GetHealth() < health.GetMaxHealth() ? 1 : 0;
    /// <summary>
    /// A taker without health, or a dead one, is refused, so an aid kit can't revive anybody.
    /// </summary>
    protected override bool OnLoot(Transform other)
    {
        if (other.GetComponent<ObjectHealth>() is not { } health || !health.IsAlive()) return false;
        health.ApplyHealth(healthPoint);
        return true;
    }
}

/// <summary>Ammo for one weapon. What doesn't fit is lost with the pickup.</summary>
public class LootAmmo : LootObject
{
    public EquippableItem? weaponItem;
    public int count = 1;
    /// <summary>
    /// The count at the first enabling, kept because OnLoot lowers count itself.
    /// </summary>
    private int fullCount;

    // Refill when reused from the pool.
    protected override void OnEnable()
    {
        base.OnEnable();
        if (fullCount == 0) fullCount = count;
        if (count == 0) count = fullCount;
    }

    /// <summary>
    /// Null if no weapon is set, or if the taker has no inventory, doesn't hold that weapon, or the
    /// weapon has no ammo component.
    /// </summary>
    protected AmmoSystem? AmmoOf(Transform other) =>
        weaponItem is not null && other.GetComponent<InventorySystem>() is { } inventory && inventory.TryGetItemTransform(weaponItem, out Transform? held)
            ? held.GetComponent<AmmoSystem>() : null;

    protected override void CalculateMessageCode(Transform other, out int messageCode) =>
        messageCode = count > 0 && AmmoOf(other) is { } store
            && (store.ammoCount < store.maxAmmoCount || store is WeaponReloadSystem spare && spare.clipCount < spare.maxClipCount) ? 1 : 0;

    protected override bool OnLoot(Transform other)
    {
        // Without a matching weapon the pickup stays, unless it is already empty.
        if (AmmoOf(other) is not { } store) return count == 0;
        var spare = store as WeaponReloadSystem;
        // A weapon that reloads gets the ammo as spare rounds, another one directly. With a count
        // of 30, 75 spare rounds and a maximum of 90, 15 are taken.
        int taken = Math.Min(count, spare is null ? store.maxAmmoCount - store.ammoCount : spare.maxClipCount - spare.clipCount);
        if (spare is null) store.SetAmmoCount(store.ammoCount + taken); else spare.SetClipCount(spare.clipCount + taken);
        count -= taken;
        // False only if rounds are left and none fitted, so a full weapon leaves the pickup in
        // place.
        return count == 0 || taken != 0;
    }
}

/// <summary>A weapon pickup. It goes into a free slot, or is swapped for another weapon.</summary>
public class LootWeapon : LootObject
{
    private const int Nothing = 0, Take = 1, Exchange = 2;
    public EquippableItem item = null!;

    protected override void CalculateMessageCode(Transform other, out int messageCode) =>
        messageCode = other.GetComponent<WeaponInventorySystem>() is not { } weapons ? Nothing : weapons.HasSpace(item.itemType) ? Take : Exchange;

    protected override bool OnLoot(Transform other)
    {
        if (other.GetComponent<WeaponInventorySystem>() is not { } weapons) return false;
        CalculateMessageCode(other, out int code); // trigger pickups have no stored code
        if (code == Exchange) return weapons.SwapItem(item);
        // The weapon is drawn only after it has been stored; if storing fails, the pickup remains.
        if (code != Take || !weapons.AddItem(item)) return false;
        weapons.UseItem(item);
        return true;
    }
}
