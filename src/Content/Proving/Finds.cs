/*
 * Turns loot on the proving ground into finds that say on the display what using them would do. A
 * message code is worked out for whoever looks at the find, and WordsFor turns it into text; code
 * 1 offers the find. Cartridges and grenades correct the code of their base class by how much is
 * already carried. A thrown-away gun is a pooled object built by DroppedGun.Template, which
 * carries a FoundGun for the taking and gets its visible model in Awake.
 */
using Tolerance.Engine;
using Tolerance.Game.Guns;
using VantorFPSRuntime.SystemModules;
using VantorFPSRuntime.SystemModules.InventoryModules;
using VantorFPSRuntime.WeaponModules;

namespace Tolerance.Content.Proving;

/// <summary>Names what can be used, for the display.</summary>
internal interface INamedFind { string WordsFor(int messageCode); }

internal sealed class FoundGun : LootWeapon, INamedFind
{
    public string WordsFor(int code) => code switch { 1 => "Take the " + item.itemName, 2 => "Change for the " + item.itemName, _ => "" };
}

/// <summary>Cartridges of every kind: they fit whatever is in the hands.</summary>
internal sealed class FoundAmmunition : LootAmmo, INamedFind
{
    protected override void CalculateMessageCode(Transform other, out int messageCode)
    {
        // Looked up anew for each query, because the gun in hand may have changed since the last
        // one. It is null without an inventory or with empty hands, and WordsFor later reads it to
        // tell that case from a full reserve.
        weaponItem = other.GetComponent<InventorySystem>() is { } hands && hands.IsEquipped() ? hands.GetEquippedItem() : null;
        base.CalculateMessageCode(other, out messageCode);
        // Only an offer is withdrawn, and only for a store that counts clips: with clipCount equal
        // to maxClipCount, code 1 becomes 0. Other stores keep the base's answer.
        if (messageCode == 1 && Store(other) is WeaponReloadSystem spare && spare.clipCount >= spare.maxClipCount) messageCode = 0;
    }
    public string WordsFor(int code) => code == 1 ? "Take cartridges" : weaponItem is null ? "Cartridges, for a gun in your hands"
        : "You can't carry more cartridges";
}

internal sealed class FoundAidKit : AidKit, INamedFind { public string WordsFor(int code) => code == 1 ? "Use the aid kit" : "Aid kit: you are well"; }

/// <summary>A grenade: the first is taken in hand, others go to the belt.</summary>
internal sealed class FoundGrenade : LootWeapon, INamedFind
{
    /// <summary>
    /// Finds the ammunition counter of the grenade already carried, or null if there is no weapon
    /// inventory or this item is not in it. Null makes the callers treat the find as a first
    /// grenade.
    /// </summary>
    private AmmoSystem? Belt(Transform other) =>
        other.GetComponent<WeaponInventorySystem>() is { } weapons && weapons.ContainsItem(item) && weapons.TryGetItemTransform(item, out Transform? held)
            ? held.GetComponent<AmmoSystem>() : null;

    protected override void CalculateMessageCode(Transform other, out int messageCode)
    {
        base.CalculateMessageCode(other, out messageCode);
        // Once a grenade is carried, the count alone decides and replaces the base's code: 5 of 6
        // gives 1, 6 of 6 gives 0.
        if (Belt(other) is { } belt) messageCode = belt.ammoCount < belt.maxAmmoCount ? 1 : 0;
    }
    protected override bool OnLoot(Transform other) => Belt(other) is { } belt ? belt.AddAmmo(1) : base.OnLoot(other);
    public string WordsFor(int code) => code == 1 ? "Take the grenade" : "You can't carry more grenades";
}

/// <summary>A gun that somebody threw away. It can be taken up again.</summary>
internal sealed class DroppedGun : Component
{
    private GunItem item = null!;

    public static PoolObject Template(GunItem item, Transform cast)
    {
        var dropped = new SceneObject("Dropped " + item.itemName, cast);
        var pooled = dropped.AddComponent<PoolObject>();
        dropped.AddComponent<DroppedGun>().item = item;
        var body = dropped.AddComponent<Rigidbody>();
        (body.mass, body.interpolate) = (3, true);
        // This size holds only until Awake fits the box to the model.
        var form = dropped.AddComponent<BoxCollider>();
        (form.size, form.sharedMaterial) = (new(0.08f, 0.16f, 0.5f), Effects.ImpactMarks.Metal);
        var found = dropped.AddComponent<FoundGun>();
        (found.item, found.invokeType, found.inputPath, found.disposeMode, found.poolObject) =
            (item, InvokeType.Viewer, Use, LootObject.DisposeMode.PushInPool, pooled);
        return pooled;
    }
    public const string Use = "Player/Interact";

    protected override void Awake()
    {
        GunDisplay shown = SceneObject.Instantiate(GunManager.instance.gunAssets.displays[item.build.Gun], transform);
        shown.Show(item.build);
        // Shifts the model so that the middle of its bounds lies on this object's origin, where
        // the box is centred. Bounds centred at 0.1 along an axis put the model at -0.1.
        shown.transform.localPosition = -shown.bounds.Center;
        // The box alone stands for the gun in collisions, so the model's own colliders are turned
        // off, those on inactive children included.
        foreach (Collider own in shown.sceneObject.GetComponentsInChildren<Collider>(includeInactive: true)) own.enabled = false;
        GetComponent<BoxCollider>()!.size = shown.bounds.Size;
    }
}
