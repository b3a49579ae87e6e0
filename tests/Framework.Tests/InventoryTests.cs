/*
 * Exercises the inventory through a small list-backed subclass: switching, hiding and dropping
 * items, typed custom data, quick melee and grenades. Give puts Pockets on the rig's player, and
 * PlayerRig.Item supplies items whose draw and holster times decide what each wait should show.
 * InHand reads the result from the active children of the camera hinge. Animation events do not
 * fire here, so the tests call StartDetection, StopDetection and Throw themselves at the moment an
 * event would.
 */
using System.Numerics;
using Tolerance.Engine;
using VantorFPSRuntime.CoreModules.ValueTypes;
using VantorFPSRuntime.SystemModules;
using VantorFPSRuntime.SystemModules.InventoryModules;
using VantorFPSRuntime.WeaponModules;

namespace Tolerance.Framework.Tests;

public class InventoryTests
{
    /// <summary>
    /// Supplies only the storage: adding accepts any item, with no capacity or duplicate check, and
    /// the switching logic under test stays in the base class.
    /// </summary>
    private sealed class Pockets : InventorySystem
    {
        private readonly List<InventoryItem> items = [];
        public override IEnumerable<InventoryItem> Items => items;
        public override bool AddItem(InventoryItem item) { items.Add(item); return true; }
        public override bool RemoveItem(InventoryItem item) => items.Remove(item);
    }
    /// <summary>
    /// The animations are empty, so the test sees only how the base class switches the listed
    /// behaviours on and off.
    /// </summary>
    private sealed class Motions : EquippableObjectAnimationSystem { public override void PlayPullAnimation() { } public override void PlayPushAnimation() { } }

    /// <summary>
    /// The player is inactive while Pockets is added and filled, so its start-up callbacks find the
    /// container and items in place. Call it before UseItem.
    /// </summary>
    private static Pockets Give(PlayerRig rig, params EquippableItem[] items)
    {
        rig.Player.sceneObject.SetActive(false);
        var pockets = rig.Player.sceneObject.AddComponent<Pockets>();
        pockets.container = rig.View.hinge;
        foreach (EquippableItem item in items) pockets.AddItem(item);
        rig.Player.sceneObject.SetActive(true);
        return pockets;
    }
    /// <summary>
    /// Reads the direct children of the hinge, where hidden view models may remain as inactive
    /// objects, hence the filter on activeSelf.
    /// </summary>
    private static string[] InHand(PlayerRig rig) => [.. rig.View.hinge.Children.Where(held => held.sceneObject.activeSelf).Select(held => held.name)];

    [Fact]
    public void Rapid_switching_shows_only_one_item()
    {
        using var rig = new PlayerRig();
        EquippableItem gun = PlayerRig.Item("Gun", held =>
            { var trigger = held.AddComponent<AmmoSystem>(); held.AddComponent<Motions>().behaviours = [trigger]; }), knife = PlayerRig.Item("Knife");
        Pockets pockets = Give(rig, gun, knife);
        var drawn = new List<string>();
        pockets.OnEquipPerformedCallback += item => drawn.Add(item.itemName);
        pockets.UseItem(gun);
        rig.Game.Advance(0.1f);
        // At 0.1 s of a 0.3 s draw the gun is dropped at once, with no holstering first, so the
        // knife shows within the next 0.1 s.
        pockets.UseItem(knife); // half drawn
        rig.Game.Advance(0.1f);
        Assert.Equal(["Knife"], InHand(rig));
        pockets.UseItem(gun);
        rig.Game.Advance(0.4f);
        Assert.Equal(["Gun"], InHand(rig));
        Assert.True(pockets.equippedTransfrom!.GetComponent<AmmoSystem>()!.enabled);
        pockets.UseItem(knife);
        // A fully drawn gun takes 0.3 s to put away, so at 0.2 s it is still the visible item.
        rig.Game.Advance(0.2f);
        Assert.Equal(["Gun"], InHand(rig)); // still being holstered
        // The trigger goes dead as soon as holstering starts, although the model is still in view.
        Assert.False(pockets.equippedTransfrom.GetComponent<AmmoSystem>()!.enabled);
        rig.Game.Advance(0.5f);
        // Four requests give two entries, because the callback reports completed draws and the
        // first two were interrupted.
        Assert.Equal(["Gun", "Knife"], drawn);
        for (int press = 0; press < 2; press++)
        {
            // The same key works as a toggle: the first press empties the hands and the second
            // brings the knife back.
            rig.Hold(KeyCode.H, 0.5f);
            Assert.Equal(press == 0 ? [] : ["Knife"], InHand(rig));
        }
        pockets.UseItem(gun);
        // Of these 0.4 s, 0.3 go to holstering the knife, which leaves the gun 0.1 s into its
        // draw.
        rig.Game.Advance(0.4f);
        pockets.FreeHands(); // half drawn, as a crate is grabbed
        Assert.Empty(InHand(rig));
        // Brings the gun back even though its draw was never completed, so the interrupted choice
        // has to be remembered.
        pockets.HideItem(false);
        rig.Game.Advance(0.5f);
        Assert.Equal(["Gun"], InHand(rig));
    }

    [Fact]
    public void A_dropped_item_lands_in_front_of_its_owner()
    {
        using var rig = new PlayerRig();
        EquippableItem gun = PlayerRig.Item("Gun");
        gun.dropObject = FiringRange.Template<PoolObject>("Dropped Gun", _ => { });
        (gun.dropForwardMultiplier, gun.dropForce) = (0.5f, 2);
        Pockets pockets = Give(rig, gun);
        pockets.UseItem(gun);
        rig.Game.Advance(0.5f);
        rig.Hold(KeyCode.T, 1);
        Assert.Empty(pockets.Items);
        Assert.Null(pockets.equippedItem);
        Assert.Empty(InHand(rig));
        // The player stands at the origin facing +Z, so a Z above 0.6 means the item landed clear
        // in front.
        Assert.True(SceneObject.FindAll<PoolObject>().Single(one => one.name == "Dropped Gun").transform.position.Z > 0.6f);
    }

    [Fact]
    public void Custom_data_keeps_its_type()
    {
        var item = new InventoryItem();
        // A second add under the same key is refused, even with another type, so "rounds" stays an
        // Integer.
        Assert.True(item.AddCustomData("rounds", CustomValue.ValueType.Integer, 30) && !item.AddCustomData("rounds", CustomValue.ValueType.Float, 1f));
        Assert.True(item.TrySetCustomData("rounds", 12) && item.TryGetCustomData("rounds", CustomValue.ValueType.Integer, out object? rounds) && rounds is 12);
        // Asking for the wrong type fails instead of converting, and setting an unknown key does
        // not create it.
        Assert.False(item.TryGetCustomData("rounds", CustomValue.ValueType.String, out _) || item.TrySetCustomData("none", 1));
        item.AddCustomData("place", CustomValue.ValueType.Vector3, new Vector3(1, 2, 3));
        Assert.True(item.TryGetCustomData("place", CustomValue.ValueType.Vector3, out object? place) && place is Vector3 { Z: 3 });
    }

    [Theory, InlineData(true), InlineData(false)]
    public void Quick_melee_hits_once_and_restores_the_previous_item(bool armed)
    {
        using var rig = new PlayerRig();
        SceneObject post = FiringRange.Plate(new(0, 1.6f, 0.9f), new(0.3f, 1, 0.3f), "Post");
        var victim = post.AddComponent<Victim>();
        EquippableItem gun = PlayerRig.Item("Gun"), knife = PlayerRig.Item("Knife", held =>
        {
            var blade = new SceneObject("Blade", held.transform);
            // The blade is 0.6 long and centred 0.6 ahead, so it spans 0.3 to 0.9 and reaches into
            // the post, whose near face is at 0.75. Contact therefore exists while the knife is
            // merely held, and only an open detection window may turn it into damage.
            blade.transform.localPosition = new(0, 0, 0.6f);
            blade.AddComponent<Rigidbody>().isKinematic = true;
            var edge = blade.AddComponent<BoxCollider>();
            (edge.size, edge.isTrigger) = (new(0.1f, 0.1f, 0.6f), true);
            var attack = held.AddComponent<MeleeAttackSystem>();
            attack.meleeWeapon = blade.AddComponent<MeleeWeapon>();
            (attack.meleeWeapon.damage, attack.inactiveAccess, attack.inputActionName, attack.animationTime) = (40, true, "Player/Quick", 0.5f);
        }, time: 0.1f);
        Pockets pockets = Give(rig, gun, knife);
        pockets.UseItem(knife); // instantiates its view model
        rig.Game.Advance(0.3f);
        Assert.Empty(victim.Hits); // held, but not swung
        pockets.HideItem(true);
        rig.Game.Advance(0.3f);
        if (armed) pockets.UseItem(gun);
        rig.Game.Advance(0.5f);
        // The blade stays in the post for the whole 0.2 s window, yet each blow may add just one
        // hit. The second round shows that the memory of who was hit is reset between swings.
        for (int blow = 0; blow < 2; blow++)
        {
            rig.Hold(KeyCode.Q, 0.35f);
            MeleeAttackSystem swing = rig.View.hinge.sceneObject.GetComponentInChildren<MeleeAttackSystem>()!;
            swing.StartDetection(); // as the animation event does
            rig.Game.Advance(0.2f);
            swing.StopDetection();
            Assert.Equal(blow + 1, victim.Hits.Count);
            // Long enough for the rest of the swing, 0.1 s to holster the knife and 0.3 s to draw
            // the gun again.
            rig.Game.Advance(1.5f);
            Assert.Equal(armed ? ["Gun"] : [], InHand(rig));
        }
        if (!armed) return;
        rig.Hold(KeyCode.Q, 0.1f);
        // Checks the order, knife first and gun after, and stops at the first frame on which the
        // gun is visible.
        Assert.True(rig.Game.AdvanceUntil(() => InHand(rig).SequenceEqual(["Knife"]), 1) && rig.Game.AdvanceUntil(() => InHand(rig).SequenceEqual(["Gun"]), 2));
        Assert.True(pockets.IsBusy); // it is still being drawn
        // Pressed while the gun is still coming up; the gun must end up in hand, whether or not
        // this press is taken.
        rig.Hold(KeyCode.Q, 0.1f);
        rig.Game.Advance(2);
        Assert.Equal(["Gun"], InHand(rig));
    }

    [Fact]
    public void A_grenade_is_released_by_the_animation_event_and_an_interrupted_throw_blocks_nothing()
    {
        using var rig = new PlayerRig();
        // The timer of 1 outlasts the half second before the position check, so the grenade can
        // still be found then.
        PhysicsGrenade template = FiringRange.Template<PhysicsGrenade>("Grenade", made => made.SetTimer(1));
        EquippableItem gun = PlayerRig.Item("Gun"), grenade = PlayerRig.Item("Belt", held =>
        {
            var store = held.AddComponent<AmmoSystem>();
            (store.maxAmmoCount, store.ammoCount) = (2, 2);
            var hand = held.AddComponent<GrenadeThrowSystem>();
            (hand.throwPoint, hand.throwDirection, hand.grenade, hand.force, hand.animationTime) = (held.transform, held.transform, template, 10, 0.5f);
            (hand.inactiveAccess, hand.inputActionName) = (true, "Player/Quick");
        });
        Pockets pockets = Give(rig, gun, grenade);
        pockets.UseItem(grenade);
        rig.Game.Advance(0.5f);
        GrenadeThrowSystem hand = pockets.equippedTransfrom!.GetComponent<GrenadeThrowSystem>()!;
        (int begun, int thrown) = (0, 0);
        hand.OnAnimationTimeStartedCallback += () => begun++;
        hand.OnThrowCallback += _ => thrown++;
        rig.Hold(KeyCode.F, 0.1f);
        // The key only starts the animation; nothing leaves the hand until Throw is called.
        Assert.Equal((1, 0), (begun, thrown));
        hand.Throw();
        rig.Game.Advance(0.5f);
        Assert.Equal((1, 1), (thrown, hand.GetComponent<AmmoSystem>()!.GetAmmoCount()));
        Assert.True(SceneObject.FindAll<PhysicsGrenade>().Single().transform.position.Z > 3);
        pockets.UseItem(gun);
        rig.Game.Advance(1);
        rig.Hold(KeyCode.Q, 0.5f);
        // Throw has not been called yet, so this interruption must use up no grenade and must not
        // block the next quick throw.
        pockets.UseItem(gun); // in the middle of a quick throw
        rig.Game.Advance(1);
        Assert.Equal(["Gun"], InHand(rig));
        rig.Hold(KeyCode.Q, 0.5f);
        hand.Throw();
        rig.Game.Advance(1.5f);
        // Two of two grenades are gone after two completed throws, which shows that the
        // interrupted one cost nothing.
        Assert.Equal((2, 0), (thrown, hand.GetComponent<AmmoSystem>()!.GetAmmoCount()));
        Assert.Equal(["Gun"], InHand(rig));
    }
}
