/*
 * Lets a player take guns, ammo, aid kits and grenades, and words the prompt for each.
 * CalculateMessageCode turns the state of the pickup and the user into a number, and PromptFor
 * turns that into text, partly from fields the first call left behind, so the order matters.
 * DroppedGun builds a pooled template that carries a GunPickup, and gives each copy its model in
 * Awake.
 */
using System.Numerics;
using Tolerance.Engine;
using Tolerance.Game.Guns;
using VantorFPSRuntime.SystemModules;
using VantorFPSRuntime.SystemModules.InventoryModules;
using VantorFPSRuntime.WeaponModules;

namespace Tolerance.Content.Proving;

/// <summary>Supplies an interactive object's prompt text for the HUD.</summary>
internal interface IUsePrompt { string PromptFor(int messageCode); }

internal sealed class GunPickup : LootWeapon, IUsePrompt
{
    /// <summary>
    /// Written by CalculateMessageCode, since PromptFor is not told who is looking. It stays empty
    /// until the first such call.
    /// </summary>
    private string prompt = "";

    protected override void CalculateMessageCode(Transform other, out int messageCode)
    {
        base.CalculateMessageCode(other, out messageCode);
        string? swapped = other.GetComponent<WeaponInventorySystem>()?.FindItemToSwap(item.itemType)?.itemName;
        prompt = messageCode switch { 1 => $"Pick up {item.itemName}", 2 => $"Swap {swapped} for {item.itemName}", _ => "" };
    }
    public string PromptFor(int code) => prompt;
}

/// <summary>Universal ammo: refills whichever gun is equipped.</summary>
internal sealed class AmmoPickup : LootAmmo, IUsePrompt
{
    protected override void CalculateMessageCode(Transform other, out int messageCode)
    {
        // The gun is looked up anew each time, before the base call, so that the base works with
        // what is in hand now. A hidden gun, or one without a WeaponReloadSystem, counts as none.
        weaponItem = other.GetComponent<InventorySystem>()?.GetEquippedTransform() is { sceneObject.activeSelf: true } gun
            && gun.GetComponent<WeaponReloadSystem>() is not null ? gun.GetComponent<EquippableObjectIdentifier>()!.item : null;
        base.CalculateMessageCode(other, out messageCode);
        // The base may allow the pickup although the reserve is at its limit; that case becomes 0.
        if (messageCode == 1 && AmmoOf(other) is WeaponReloadSystem spare && spare.clipCount >= spare.maxClipCount) messageCode = 0;
    }
    protected override bool OnLoot(Transform other)
    {
        // Run again at the moment of taking, because the gun in hand may have changed since the
        // last prompt.
        CalculateMessageCode(other, out int code);
        return code == 1 && base.OnLoot(other);
    }

    /// <summary>
    /// Any code but 1 is a refusal, and weaponItem tells the two reasons apart: null for no fitting
    /// gun, otherwise a full reserve.
    /// </summary>
    public string PromptFor(int code) => code switch
    {
        1 => invokeType == InvokeType.Trigger ? "Walk over the ammo" : "Pick up ammo",
        _ => weaponItem is null ? "Equip a gun to pick up ammo" : "Ammo is full",
    };
}

internal sealed class AidKitPickup : AidKit, IUsePrompt { public string PromptFor(int code) => code == 1 ? "Use aid kit" : "Health is full"; }

/// <summary>Grenades: the first fills the slot, later ones add to the count.</summary>
internal sealed class GrenadePickup : LootWeapon, IUsePrompt
{
    /// <summary>
    /// How many are left in this pickup; a partial take lowers it.
    /// </summary>
    public int count = 1;

    /// <summary>
    /// Creates the item in the inventory if it is not there yet, so even asking for the prompt can
    /// do so.
    /// </summary>
    private AmmoSystem? AmmoOf(Transform other) => other.GetComponent<WeaponInventorySystem>()?.GetOrCreateItemTransform(item).GetComponent<AmmoSystem>();

    protected override void CalculateMessageCode(Transform other, out int messageCode) =>
        messageCode = AmmoOf(other) is { } ammo && ammo.ammoCount < ammo.maxAmmoCount ? 1 : 0;

    protected override bool OnLoot(Transform other)
    {
        // Takes what fits: with 3 here and 2 of 4 carried, 2 are taken and 1 stays. A full slot or
        // an empty pickup fails the pattern and returns false.
        if (AmmoOf(other) is not { } ammo || Math.Min(count, ammo.maxAmmoCount - ammo.ammoCount) is not (> 0 and var taken)) return false;
        (ammo.ammoCount, count) = (ammo.ammoCount + taken, count - taken);
        base.OnLoot(other); // equips the item unless the slot already holds it
        return true;
    }

    public string PromptFor(int code) => code == 0 ? "Grenades are full" : count == 1 ? "Pick up grenade" : "Pick up grenades";
}

/// <summary>A dropped gun that can be picked up again.</summary>
internal sealed class DroppedGun : Component
{
    private GunItem item = null!;

    /// <summary>
    /// Awake needs the item, which is set only after AddComponent returns, so the template must not
    /// wake before then. Copies find it already filled in.
    /// </summary>
    public static PoolObject Template(GunItem item, Transform templates)
    {
        var dropped = new SceneObject("Dropped " + item.itemName, templates);
        var pooled = dropped.AddComponent<PoolObject>();
        dropped.AddComponent<DroppedGun>().item = item;
        var body = dropped.AddComponent<Rigidbody>();
        (body.mass, body.interpolate, body.collisionDetectionMode) = (3, true, CollisionDetectionMode.Continuous);
        // Only a starting size; Awake replaces it with the bounds of the model.
        var form = dropped.AddComponent<BoxCollider>();
        (form.size, form.sharedMaterial) = (new(0.08f, 0.16f, 0.5f), Effects.ImpactMarks.Metal);
        Game.Clatter.Attach(dropped, "metalLands");
        var found = dropped.AddComponent<GunPickup>();
        (found.item, found.invokeType, found.inputPath, found.disposeMode, found.poolObject) =
            (item, InvokeType.Viewer, InteractAction, LootObject.DisposeMode.PushInPool, pooled);
        return pooled;
    }
    public const string InteractAction = "Player/Interact";

    protected override void Awake()
    {
        GunDisplay shown = SceneObject.Instantiate(GunManager.instance.gunAssets.displays[item.build.Gun], transform);
        shown.Show(item.build);
        // Moves the model so the middle of its bounds sits on the body's origin, where the boxes
        // are centred. A centre at (0, 0.1, 0.2) gives a position of (0, -0.1, -0.2).
        shown.transform.localPosition = -shown.bounds.Center;
        // Leaves the fitted box as the gun's solid shape, without the model's colliders adding to
        // it.
        foreach (Collider own in shown.sceneObject.GetComponentsInChildren<Collider>(includeInactive: true)) own.enabled = false;
        // Has to come before the trigger box is added, while there is just one BoxCollider on this
        // object to find.
        GetComponent<BoxCollider>()!.size = shown.bounds.Size;
        // A gun that lies on its side is too thin to aim at exactly.
        var reach = sceneObject.AddComponent<BoxCollider>();
        (reach.size, reach.isTrigger) = (shown.bounds.Size + new Vector3(0.2f), true);
    }
}
