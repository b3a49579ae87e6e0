/*
 * Plays through the player's inventory, ammunition, health and overlay screens in a simulated game
 * and checks the state that each step leaves behind. The inventory tests share one path: Gun makes
 * an item, Give puts it into a player's slots, Find places a pickup in view and Tap presses the
 * key that takes it. Components are added while their object is inactive and configured before it
 * is switched on, so they start with their final values. Nothing happens until the game is
 * advanced, so the waits between steps are part of each test.
 */
using System.Numerics;
using Tolerance.Engine;
using Tolerance.Engine.UI;
using VantorFPSRuntime.SystemModules;
using VantorFPSRuntime.SystemModules.HealthModules;
using VantorFPSRuntime.SystemModules.InventoryModules;
using VantorFPSRuntime.SystemModules.InventoryModules.GroupInventory;
using VantorFPSRuntime.WeaponModules;

namespace Tolerance.Framework.Tests;

/// <summary>The player's inventory, pickups, health and overlay screens.</summary>
public class PlayerSystemsTests
{
    private const string Rifles = "Rifles";

    /// <summary>
    /// The item starts with 20 of 30 rounds, which leaves room for 10; the ammunition test depends
    /// on that gap. Its itemType has to equal the key under which Give adds the group, or the
    /// inventory has no group for it.
    /// </summary>
    private static EquippableItem Gun(string name)
    {
        EquippableItem item = PlayerRig.Item(name, held =>
        {
            var rounds = held.AddComponent<AmmoSystem>();
            (rounds.ammoCount, rounds.maxAmmoCount) = (20, 30);
        }, 0.2f);
        item.itemType = Rifles;
        return item;
    }

    /// <summary>
    /// Makes a group of two slots and puts the guns into them in order. ElementAtOrDefault gives
    /// null where there is no gun, so Give(rig, first) leaves slot 2 empty for a pickup to fill.
    /// </summary>
    private static WeaponInventorySystem Give(PlayerRig rig, params EquippableItem[] guns)
    {
        // Switched off until both components are configured; switching on comes last, and the half
        // second afterwards lets the starting weapon get into the hands.
        rig.Player.sceneObject.SetActive(false);
        var weapons = rig.Player.sceneObject.AddComponent<WeaponInventorySystem>();
        weapons.container = rig.View.hinge;
        var group = new InventoryGroup();
        for (int slot = 1; slot <= 2; slot++) group.AddSlot($"Player/Slot {slot}", guns.ElementAtOrDefault(slot - 1));
        weapons.groups.Add(Rifles, group);
        weapons.startInputKey = "Player/Slot 1";
        var look = rig.Player.sceneObject.AddComponent<InteractiveObjectViewer>();
        (look.viewPoint, look.triggerInteraction) = (rig.View.hinge, TriggerQuery.Collide);
        rig.Player.sceneObject.SetActive(true);
        rig.Game.Advance(0.5f);
        return weapons;
    }

    /// <summary>
    /// Puts the object one unit ahead of the view along Z, where the viewer added by Give can find
    /// it. The callback runs after the shared fields are set and before the object is activated, so
    /// it may override them.
    /// </summary>
    private static T Find<T>(PlayerRig rig, Action<T> set) where T : LootObject, new()
    {
        SceneObject thing = FiringRange.Plate(rig.View.hinge.position + new Vector3(0, 0, 1), new(0.3f), "Find");
        thing.SetActive(false);
        var found = thing.AddComponent<T>();
        (found.invokeType, found.inputPath) = (InvokeType.Viewer, "Player/Interact");
        set(found);
        thing.SetActive(true);
        rig.Game.Advance(0.3f);
        return found;
    }

    /// <summary>
    /// The key is held for only 0.05 s, then 0.6 s pass so that the pickup or weapon change it
    /// started is over before the caller checks anything.
    /// </summary>
    private static void Tap(PlayerRig rig, KeyCode key)
    {
        rig.Hold(key, 0.05f);
        rig.Game.Advance(0.6f);
    }

    [Fact]
    public void Slot_keys_work_after_pickups_and_swaps()
    {
        using var rig = new PlayerRig();
        EquippableItem first = Gun("First"), found = Gun("Found"), third = Gun("Third");
        WeaponInventorySystem weapons = Give(rig, first);
        Assert.Equal(first, weapons.equippedItem);
        // Slot 2 is still empty, so this gun is added beside the first one instead of replacing
        // it.
        LootWeapon loot = Find<LootWeapon>(rig, gun => gun.item = found);
        Tap(rig, KeyCode.E);
        Assert.Equal((found, false), (weapons.equippedItem, loot.IsAlive()));
        Tap(rig, KeyCode.Digit1); // the slot that was chosen last, though its gun isn't in the hands any more
        Assert.Equal(first, weapons.equippedItem);
        Find<LootWeapon>(rig, gun => gun.item = third); // both slots are full
        Tap(rig, KeyCode.E);
        Assert.Equal(third, weapons.equippedItem);
        // The first gun was in the hands, so the third took over its slot: [first, found] became
        // [third, found].
        Assert.Equal([third, found], weapons.Items);
        // No group is registered under this type, so the swap is refused and the slots stay as
        // they are.
        Assert.False(weapons.SwapItem(new EquippableItem { itemType = "Umbrellas" }));
        // T drops the gun in the hands, which is the third, and only the one in slot 2 remains.
        Tap(rig, KeyCode.T);
        Assert.Equal([found], weapons.Items);
    }

    [Fact]
    public void A_pickup_is_gone_once_anything_was_taken()
    {
        using var rig = new PlayerRig();
        EquippableItem gun = Gun("Gun");
        AmmoSystem rounds = Give(rig, gun).equippedTransfrom!.GetComponent<AmmoSystem>()!;
        LootAmmo box = Find<LootAmmo>(rig, ammo => (ammo.weaponItem, ammo.count) = (gun, 25));
        Tap(rig, KeyCode.E);
        // Only 10 of the 25 rounds fit (20 + 10 = 30), yet the box is gone together with the other
        // 15.
        Assert.Equal((30, false), (rounds.ammoCount, box.IsAlive()));
        box = Find<LootAmmo>(rig, ammo => (ammo.weaponItem, ammo.count) = (gun, 25));
        Tap(rig, KeyCode.E);
        Assert.Equal((25, true), (box.count, box.IsAlive())); // nothing fits
        // The full box is still lying there, so it is removed before the kit is put in the same
        // place.
        SceneObject.Destroy(box.sceneObject);
        var health = rig.Player.sceneObject.AddComponent<CharacterHealth>();
        health.TakeDamage(30);
        AidKit kit = Find<AidKit>(rig, static _ => { });
        Tap(rig, KeyCode.E);
        Assert.Equal((100, false), (health.GetHealth(), kit.IsAlive()));
    }

    /// <summary>
    /// Follows one body through armour, death, a delayed respawn and regeneration. The hits land on
    /// a child hitbox that passes them on to the health above it, except for the last one, which
    /// goes to the health directly.
    /// </summary>
    [Fact]
    public void A_character_respawns_after_the_last_hit_and_regenerates()
    {
        using var game = new HeadlessGame(60);
        var body = new SceneObject("Body");
        body.SetActive(false);
        var health = body.AddComponent<CharacterHealth>();
        health.characterRespawnEvent = new RespawnEngineEvent { delay = 2, position = new(5, 0, 0) };
        health.healthEffect = [new RegenerationEffect { increasePoints = 10, rateTime = 0.1f, delayTime = 1 }];
        var head = new SceneObject("Head", body.transform).AddComponent<Hitbox>();
        head.multiplier = 0.5f;
        body.SetActive(true);
        game.Advance(0.1f);
        int deaths = 0;
        health.OnDeadCallback += () => deaths++;
        // The first blow is absorbed whole and leaves 15 armour. The second uses that up and 5 get
        // through, giving 95. The third costs 10.5, which fits the hitbox's 0.5 being added to the
        // blow and not scaling it.
        foreach ((float blow, float left) in new[] { (10f, 100f), (20f, 95f), (10f, 84.5f) }) // armour of 25 first
        {
            head.TakeDamage(blow);
            Assert.Equal(left, health.GetHealth());
        }
        head.TakeDamage(200);
        game.Advance(1.5f);
        head.TakeDamage(200); // a dead body is hit: the countdown starts again
        // By now 3.4 s have passed since the first fatal hit but only 1.9 s since the second, so
        // the body is still dead. The next 0.2 s complete the 2 s delay.
        game.Advance(1.9f);
        Assert.False(health.IsAlive());
        game.Advance(0.2f);
        // Two deaths are counted, because the hit on the dead body raises the callback again.
        Assert.Equal((2, 100f, new Vector3(5, 0, 0)), (deaths, health.GetHealth(), body.transform.position));
        health.TakeDamage(50);
        // Healing waits 1 s after a hit, so nothing has changed at 0.9 s. After that, 10 points
        // every 0.1 s restore the missing 50 in about half a second.
        game.Advance(0.9f);
        Assert.Equal(50, health.GetHealth());
        game.Advance(1);
        Assert.Equal(100, health.GetHealth());
    }

    [Fact]
    public void A_screen_pauses_the_game_and_unpauses_it_when_destroyed()
    {
        using var rig = new PlayerRig();
        var holder = new SceneObject("Pages");
        holder.SetActive(false);
        var pages = holder.AddComponent<CanvasManager>();
        Canvas low = Canvas.Make("Map", 5), high = Canvas.Make("Pause", 10);
        foreach (Canvas page in new[] { low, high }) page.sceneObject.SetActive(false);
        // The pause page has order 10 and opens with slot key 1, the map has order 5 and opens
        // with slot key 2. No input maps are named for locking, and the later presses need the
        // player's keys to keep working while a page is open.
        pages.canvasProperties = [new(high, "Player/Slot 1") { lockMapNames = [] }, new(low, "Player/Slot 2") { lockMapNames = [] }];
        holder.SetActive(true);
        rig.Hold(KeyCode.Digit2, 0.05f);
        Assert.Equal((true, false, 0f), (low.sceneObject.activeSelf, high.sceneObject.activeSelf, Time.timeScale));
        rig.Hold(KeyCode.Digit1, 0.05f);
        rig.Hold(KeyCode.Digit2, 0.05f); // a lower screen doesn't replace a higher one
        Assert.Equal((false, true, 0f), (low.sceneObject.activeSelf, high.sceneObject.activeSelf, Time.timeScale));
        SceneObject.Destroy(holder);
        // One frame lets the destruction take effect. It must close the page that was open and set
        // the time scale back to 1, or the game would stay frozen with nothing left to resume it.
        rig.Game.Frame();
        Assert.Equal((false, 1f, false), (high.sceneObject.activeSelf, Time.timeScale, Input.captureMouse));
    }
}
