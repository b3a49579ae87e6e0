/*
 * Drives a player through weapon changes with scripted keys and checks the inventory once the
 * changes have had time to finish. Each test takes an M4 first, and most then hand over more items
 * with Carry, relying on the item given last being the one in the hands. The waits are simulated
 * seconds, chosen either to outlast an action or to interrupt it halfway, so changing the length
 * of an action can change what a test covers. Results are often compared as tuples, so that a
 * failure shows the values together.
 */
using Tolerance.Content.Characters;
using Tolerance.Content.Proving;
using Tolerance.Engine;
using Tolerance.Engine.UI;
using Tolerance.Game;
using VantorFPSRuntime;
using VantorFPSRuntime.SystemModules;
using VantorFPSRuntime.SystemModules.HealthModules;
using VantorFPSRuntime.SystemModules.InventoryModules;
using VantorFPSRuntime.WeaponModules;

namespace Tolerance.Content.Tests.Proving;

/// <summary>What the player holds after the wheel, quick attacks and throws, a carried crate, and death.</summary>
public sealed class ItemInHandTests : ArmedPlayerFixture
{
    /// <summary>
    /// With one weapon a notch changes nothing. With two, either direction leads to the other one.
    /// Once the grenade is used up, the wheel has to skip its empty slot.
    /// </summary>
    [Fact]
    public void Each_notch_of_the_wheel_draws_another_weapon()
    {
        WeaponInventorySystem inventory = Take(GunID.M4);
        EquippableItem gun = inventory.equippedItem!, knife = Make(GunID.COMBATKNIFE), grenade = MakeGrenade();
        inventory.SetLastUsedInputKey(null);
        Turn(1);
        Assert.Equal(gun, inventory.equippedItem); // there is no other
        inventory.AddItem(knife);
        // The expected item depends on the one held before the notch: gun, knife, gun, knife, gun.
        // The loop therefore ends with the gun in hand, which the grenade part below needs.
        foreach (int notch in (int[])[1, 1, -1, -1])
        {
            EquippableItem before = inventory.equippedItem!;
            Turn(notch);
            Assert.Equal(before == gun ? knife : gun, inventory.equippedItem);
        }
        // The last grenade leaves its slot empty and gives the gun back.
        inventory.AddItem(grenade);
        keys.Key(KeyCode.Digit5);
        game.Advance(1.2f);
        Press(0.1f);
        game.Advance(3);
        Assert.Equal((gun, false), (inventory.equippedItem, inventory.ContainsItem(grenade)));
        // The gun is back in hand, so one notch has to reach the knife even though a grenade was
        // in the inventory a moment ago.
        Turn(1);
        Assert.Equal(knife, inventory.equippedItem);

        void Turn(int notch)
        {
            keys.Wheel(Middle, notch);
            game.Advance(1.2f);
        }
    }

    /// <summary>
    /// The SVD picked up last is the starting point: one notch forward gives the GLOCK, one back
    /// the M4. Going on from the gun held before the pickup would give other results.
    /// </summary>
    [Theory, InlineData(1, GunID.GLOCK), InlineData(-1, GunID.M4)]
    public void The_wheel_goes_on_from_a_gun_just_picked_up(int notches, GunID next)
    {
        WeaponInventorySystem inventory = Take(GunID.M4);
        inventory.AddItem(Make(GunID.GLOCK));
        Carry(inventory, Make(GunID.SVD));
        keys.Wheel(Middle, notches);
        game.Advance(1.5f);
        Assert.Equal(next, ((GunItem)inventory.equippedItem!).build.Gun);
    }

    [Fact]
    public void A_quick_attack_and_a_quick_throw_act_once_and_give_the_gun_back()
    {
        WeaponInventorySystem inventory = Take(GunID.M4);
        EquippableItem gun = inventory.equippedItem!, grenade = MakeGrenade();
        var post = new SceneObject("Post") { transform = { position = new(0, 1.6f, 1.5f) } };
        post.AddComponent<BoxCollider>().size = new(0.3f);
        var health = post.AddComponent<ObjectHealth>();
        AmmoSystem belt = AmmoOf(inventory, grenade);
        // Two grenades let the loop at the end see both cases: a throw that leaves one, and a
        // throw that empties the slot.
        belt.ammoCount = 2;
        Carry(inventory, Make(GunID.COMBATKNIFE), grenade, gun);
        keys.Key(KeyCode.C);
        game.Advance(2.5f);
        // The exact value shows that the stab landed once, as a second hit would leave less than
        // 85.
        Assert.Equal((85, gun), (health.health, inventory.equippedItem));
        SceneObject.Destroy(post);
        // A stab while the grenade is being drawn comes before the throw.
        keys.Key(KeyCode.T);
        game.Advance(0.7f);
        keys.Key(KeyCode.C);
        game.Advance(3);
        // Both grenades are still there 3 s after the stab, so the interrupted throw was dropped
        // and not merely put off.
        Assert.Equal((2, gun), (belt.ammoCount, inventory.equippedItem));
        // First pass: one grenade is left and stays in the inventory. Second pass: none is left
        // and the item is gone. The gun is back in hand both times.
        for (int left = 1; left >= 0; left--)
        {
            keys.Key(KeyCode.T);
            game.Advance(3.8f);
            Assert.Equal((left, left > 0, gun), (belt.ammoCount, inventory.ContainsItem(grenade), inventory.equippedItem));
        }
    }

    /// <summary>Keys in order; a dot waits 0.3 seconds, an exclamation mark is a deadly hit, and an x plays another character for a moment.</summary>
    [Theory]
    [InlineData("C..C", 1), InlineData("C..T", 1), InlineData("T..C", 1), InlineData("4C", 4), InlineData("4.....T.C", 4), InlineData("5.....C...T", 5)]
    [InlineData("C..4", 4), InlineData("T...5", 5), InlineData("T...!!", 1), InlineData("C..x", 1), InlineData("T....x", 1), InlineData("4.x", 4)]
    public void After_quick_attacks_and_throws_the_player_holds_what_was_chosen(string actions, int slot)
    {
        WeaponInventorySystem inventory = Take(GunID.M4);
        EquippableItem gun = inventory.equippedItem!, knife = Make(GunID.COMBATKNIFE), grenade = MakeGrenade();
        // No script has more than one T, so six grenades can't run out and slot 5 keeps its item
        // for the lookup at the end.
        AmmoOf(inventory, grenade).ammoCount = 6;
        Carry(inventory, knife, grenade, gun);
        // For example, "4.....T.C" chooses the knife, waits 5 × 0.3 = 1.5 s, starts a throw, and
        // asks for a stab 0.3 s later. The knife in slot 4 was the last deliberate choice, so it
        // has to be in hand at the end.
        foreach (char action in actions)
            switch (action)
            {
                case '.': game.Advance(0.3f); break;
                // The hands are freed before the object is switched off, in the same order as in
                // the other tests where the player leaves.
                case 'x':
                    ProvingPlayer.FreeHands(inventory.sceneObject);
                    inventory.sceneObject.SetActive(false);
                    game.Advance(0.3f);
                    inventory.sceneObject.SetActive(true);
                    break;
                // In "T...!!" no time passes between the two hits, so the second one strikes
                // before the game has run another frame.
                case '!': inventory.GetComponent<FPHealth>()!.TakeDamage(100); break;
                // A digit becomes a name such as Digit4, and a letter is used as it is. Enum.Parse
                // throws on a character that names no key, so a mistyped script fails instead of
                // being skipped.
                default: keys.Key(Enum.Parse<KeyCode>(char.IsDigit(action) ? "Digit" + action : action.ToString())); break;
            }
        // Long enough for the slowest script, in which the player dies and has to respawn before
        // drawing a weapon.
        game.Advance(9);
        Assert.True(inventory.TryGetItem("Player/Slot " + slot, out InventoryItem? chosen));
        Assert.Equal((true, chosen), (inventory.IsEquipped(), inventory.equippedItem));
    }

    /// <summary>
    /// The grenade is given to Carry last and is therefore in hand when Press throws it. The stab
    /// then starts with an emptied slot behind it, so the inventory can't go back to the item held
    /// before and has to choose the gun.
    /// </summary>
    [Fact]
    public void A_quick_attack_right_after_the_last_throw_is_followed_by_the_gun()
    {
        WeaponInventorySystem inventory = Take(GunID.M4);
        EquippableItem gun = inventory.equippedItem!, grenade = MakeGrenade();
        AmmoOf(inventory, grenade).ammoCount = 1;
        Carry(inventory, Make(GunID.COMBATKNIFE), grenade);
        Press(1.3f);
        keys.Key(KeyCode.C);
        game.Advance(2.5f);
        Assert.Equal((true, gun), (inventory.IsEquipped(), inventory.equippedItem));
    }

    [Fact]
    public void The_last_grenade_is_not_drawn_again_once_it_is_thrown()
    {
        WeaponInventorySystem inventory = Take(GunID.M4);
        EquippableItem gun = inventory.equippedItem!, grenade = MakeGrenade();
        AmmoSystem belt = AmmoOf(inventory, grenade);
        belt.ammoCount = 1;
        Carry(inventory, grenade, gun);
        keys.Key(KeyCode.T);
        // Stops in the short time when the last grenade has gone but the inventory is still busy.
        // Digit5 has to arrive just then to test anything.
        Assert.True(game.AdvanceUntil(() => belt.ammoCount == 0 && inventory.IsBusy, 4));
        var drawn = new List<EquippableItem>();
        // Subscribed after the throw, so that the grenade's own draw isn't in the list. What
        // follows may only be the gun.
        inventory.OnEquipStartedCallback += drawn.Add;
        keys.Key(KeyCode.Digit5);
        game.Advance(2.5f);
        Assert.Equal([gun], drawn);
        Assert.True(inventory.IsEquipped());
    }

    [Fact]
    public void Who_dies_during_a_quick_attack_comes_back_with_the_gun_refilled()
    {
        WeaponInventorySystem inventory = Take(GunID.M4);
        EquippableItem gun = inventory.equippedItem!, knife = Make(GunID.COMBATKNIFE);
        Carry(inventory, knife, gun);
        // Fetched while the gun is in hand, because equippedTransfrom changes during the attack.
        // The full counts are noted before both are set to zero, and the respawn has to restore
        // them.
        var load = inventory.equippedTransfrom!.GetComponent<WeaponReloadSystem>()!;
        (int magazine, int spare) = (load.ammoCount, load.clipCount);
        (load.ammoCount, load.clipCount) = (0, 0);
        keys.Key(KeyCode.C);
        // Waits until something other than the gun is in hand, so that death falls inside the
        // quick attack.
        Assert.True(game.AdvanceUntil(() => inventory.equippedTransfrom != load.transform, 2));
        inventory.GetComponent<CharacterHealth>()!.SetHealth(0);
        game.Advance(6);
        Assert.Equal((true, gun, magazine, spare), (inventory.IsEquipped(), inventory.equippedItem, load.ammoCount, load.clipCount));
    }

    /// <summary>
    /// The two waits have the player die long after the turn was asked for, or 0.05 s after it. In
    /// the second case, a turn still under way must not carry on after the respawn.
    /// </summary>
    [Theory, InlineData(1), InlineData(0.05f)]
    public void Who_dies_looking_down_or_turning_comes_back_looking_ahead(float after)
    {
        WeaponInventorySystem inventory = Take(GunID.M4);
        IAimCamera view = ViewOf(inventory);
        view.AddRotation(new(0, -60));
        game.Advance(after);
        // A forward.Y of -0.3 is about 17° below the horizon, enough to show that the view went
        // down. The final range of ±0.05 allows about 3° either way.
        Assert.True(view.GetCamera().transform.forward.Y < -0.3f);
        inventory.GetComponent<CharacterHealth>()!.SetHealth(0);
        game.Advance(6);
        Assert.InRange(view.GetCamera().transform.forward.Y, -0.05f, 0.05f);
    }

    [Theory, InlineData(false), InlineData(true)]
    public void The_body_seen_from_outside_throws_the_grenade_that_leaves_its_hand(bool quickly)
    {
        WeaponInventorySystem inventory = Take(GunID.M4);
        EquippableItem gun = inventory.equippedItem!, grenade = MakeGrenade();
        inventory.AddItem(grenade);
        Transform belt = inventory.GetOrCreateItemTransform(grenade);
        belt.GetComponent<AmmoSystem>()!.ammoCount = 3;
        inventory.UseItem(grenade);
        game.Advance(1.5f);
        if (quickly) { inventory.UseItem(gun); game.Advance(1.5f); }
        // Picks the body by its layer, in case the player has more than one Person. First throws
        // if none is on that layer.
        Transform hand = inventory.sceneObject.GetComponentsInChildren<Person>()
            .First(static body => body.sceneObject.layer == PlayerView.BodyLayer)[Bone.RightHand];
        float height = 0;
        // Measures the hand at the moment of the throw, relative to the player's position. If the
        // callback never comes, height stays 0 and fails the range from 1.5 to 2.1.
        belt.GetComponent<GrenadeThrowSystem>()!.OnThrowCallback += _ => height = hand.position.Y - inventory.transform.position.Y;
        if (quickly) keys.Key(KeyCode.T); else Press(0.1f);
        game.Advance(3);
        Assert.InRange(height, 1.5f, 2.1f);
        // The arm has to come down again after the throw. The limit is higher after a quick throw,
        // when the hands go back to the gun.
        Assert.InRange(hand.position.Y - inventory.transform.position.Y, 0.7f, quickly ? 1.6f : 1.1f);
    }

    /// <summary>
    /// The crate is grabbed during a stab, at two moments of a throw, and during a change to the
    /// pistol. Only Digit3 is a lasting choice, so only there does the pistol come back instead of
    /// the gun.
    /// </summary>
    [Theory, InlineData(KeyCode.C, 0.8f), InlineData(KeyCode.T, 1), InlineData(KeyCode.T, 2), InlineData(KeyCode.Digit3, 0.2f)]
    public void A_crate_grabbed_during_another_action_gives_the_chosen_gun_back(KeyCode key, float after)
    {
        WeaponInventorySystem inventory = Take(GunID.M4);
        EquippableItem gun = inventory.equippedItem!, pistol = Make(GunID.GLOCK), grenade = MakeGrenade();
        AmmoOf(inventory, grenade).ammoCount = 1;
        Carry(inventory, Make(GunID.COMBATKNIFE), grenade, pistol, gun);
        keys.Key(key);
        game.Advance(after);
        GrabCrate(inventory, 1);
        // GrabCrate has pressed F once already, so this press lets the crate go.
        keys.Key(KeyCode.F);
        game.Advance(1.5f);
        Assert.Equal((true, key == KeyCode.Digit3 ? pistol : gun), (inventory.IsEquipped(), inventory.equippedItem));
    }

    [Fact]
    public void A_crate_dropped_at_once_gives_the_gun_back()
    {
        WeaponInventorySystem inventory = Take(GunID.M4);
        GrabCrate(inventory, 0.1f);
        keys.Key(KeyCode.F);
        game.Advance(1.5f);
        Assert.True(inventory.IsEquipped());
    }

    /// <summary>
    /// Covers leaving just after the grab, when the gun may still be on its way down, and leaving
    /// with the crate held for a while.
    /// </summary>
    [Theory, InlineData(0.1f), InlineData(1.5f)]
    public void Whoever_left_with_a_crate_in_the_hands_comes_back_armed(float carried)
    {
        WeaponInventorySystem inventory = Take(GunID.M4);
        GrabCrate(inventory, carried);
        ProvingPlayer.FreeHands(inventory.sceneObject);
        inventory.sceneObject.SetActive(false);
        game.Advance(0.5f);
        inventory.sceneObject.SetActive(true);
        game.Advance(0.5f);
        Assert.True(inventory.IsEquipped());
        Assert.False(inventory.IsBusy);
    }

    /// <summary>
    /// Puts a crate in front of a player who has to be near the origin and look along +Z, then
    /// grabs it with F. Only one frame passes before the key, because the crate has a rigid body
    /// and would fall during a longer wait. The final check guarantees callers that the crate is
    /// held when this returns.
    /// </summary>
    private void GrabCrate(WeaponInventorySystem inventory, float seconds)
    {
        var crate = new SceneObject("Crate") { transform = { position = new(0, 1.6f, 1.5f) } };
        crate.AddComponent<BoxCollider>().size = new(0.4f);
        crate.AddComponent<Rigidbody>();
        crate.AddComponent<GrabJoint>();
        game.Frame();
        keys.Key(KeyCode.F);
        game.Advance(seconds);
        Assert.True(inventory.GetComponent<GrabbingSystem>()!.IsGrabbing());
    }
}
