/*
 * Uses weapons the way a player does, by keys and mouse, and checks that they keep working, keep
 * count of their cartridges and affect the world around them. The largest test interrupts one
 * action with another and then demands a weapon that is in the hands, loads and fires; Reequip
 * brings it back in between. The other tests cover recoil, the view from outside, sprinting,
 * opponents hearing a near miss, dropped guns, ammo pickups and loading shell by shell. Take has
 * to come before any input, because it builds the player who receives it.
 */
using System.Numerics;
using Tolerance.Content.Characters;
using Tolerance.Content.Proving;
using Tolerance.Engine;
using Tolerance.Engine.Navigation;
using Tolerance.Engine.UI;
using Tolerance.Game.Guns;
using VantorFPSRuntime.AIModules;
using VantorFPSRuntime.SystemModules;
using VantorFPSRuntime.SystemModules.ControllerSystems;
using VantorFPSRuntime.SystemModules.InventoryModules;
using VantorFPSRuntime.WeaponModules;

namespace Tolerance.Content.Tests.Proving;

/// <summary>Every proving ground weapon, used through real input and with its actions interrupted.</summary>
public sealed class CarriedWeaponTests : ArmedPlayerFixture
{
    [Theory, MemberData(nameof(Guns))]
    public void A_weapon_still_works_after_any_interrupted_action(GunID id)
    {
        WeaponInventorySystem inventory = Take(id);
        // The last character of the key is the number of the slot. A key ending in 1 later gives
        // "Digit1" for the draw action.
        string slot = inventory.GetLastUsedInputKey()![^1..];
        Transform held = inventory.equippedTransfrom!;
        // Null for a weapon that isn't loaded. The checks of ammo and firing are then left out.
        var load = held.GetComponent<WeaponReloadSystem>();
        int owned = Owned(), fired = 0;
        if (held.GetComponent<WeaponPhysicsShootingSystem>() is { } trigger) trigger.OnFireCallback += () => fired++;

        (string Name, Action Do)[] actions =
        [
            ("fire", () => Press(0.12f)), ("load", () => keys.Key(KeyCode.R)), ("put away", () => keys.Key(KeyCode.H)),
            ("draw", () => keys.Key(Enum.Parse<KeyCode>("Digit" + slot))),
                ("aim", () => { keys.Press(Middle, 1); game.Advance(0.1f); keys.Release(Middle, 1); }), ("throw away", () => keys.Key(KeyCode.G)),
        ];
        for (int first = 0; first < actions.Length; first++)
            for (int second = 0; second < actions.Length; second++)
            {
                // There are 36 pairs. Since first * 6 is divisible by 3, the choice rests on
                // second + id: an id divisible by 3 gets second actions 0 and 3, "fire" and
                // "draw", after each first one. That makes 12 pairs per gun, and it takes ids with
                // all three remainders to cover the whole set.
                if ((first * actions.Length + second + (int)id) % 3 != 0) continue; // the guns share the pairs among them
                string scenario = $"{id}: {actions[first].Name}, then {actions[second].Name}";
                if (load is not null && load.ammoCount == load.maxAmmoCount) Press(0.05f); // so that there is something to load
                game.Advance(0.3f);
                actions[first].Do();
                // Varies the moment of interruption from 0.07 to 0.73 s in seven steps. For first
                // = 1 and second = 2, 11 % 7 is 4, which gives 0.51 s.
                game.Advance(0.07f + 0.11f * ((first * 5 + second * 3) % 7));
                actions[second].Do();
                game.Advance(1.1f);
                Reequip(inventory, scenario);
                // It must be the very same object as at the start, even if it was thrown away and
                // picked up in between.
                Assert.True(inventory.IsEquipped() && inventory.equippedTransfrom == held, scenario + ": it isn't in the hands");
                Assert.True(inventory.container.Children.Count(static thing => thing.sceneObject.activeSelf) == 1,
                    scenario + ": more than one thing is in the hands");
                if (load is null) continue;
                // Cartridges may move between magazine and reserve but neither appear nor vanish.
                // Of 120 owned, 3 shots must leave 117.
                Assert.True(Owned() + fired == owned, $"{scenario}: {owned} cartridges have become {Owned()} after {fired} shots");
                // An empty weapon is loaded by key. Otherwise a reload begun by the actions may
                // still be running, and the next line waits for that as well.
                if (load.ammoCount == 0) { keys.Key(KeyCode.R); }
                Assert.True(game.AdvanceUntil(() => !load.IsReloading() && load.ammoCount > 0, 25), scenario + ": it never ends loading");
                int before = fired;
                // A single press may come while the weapon isn't ready yet, so it gets up to four
                // tries and stops at the first shot.
                for (int tries = 0; tries < 4 && fired == before; tries++) { Press(0.1f); game.Advance(0.6f); }
                Assert.True(fired > before, scenario + ": it doesn't fire");
                // Replaces what was fired before the new total is read. In the other order the
                // added cartridges would look like a surplus in the next round.
                load.clipCount += fired; // so that there is always enough
                (owned, fired) = (Owned(), 0);
            }

        int Owned() => load is null ? 0 : load.ammoCount + load.clipCount;
    }

    [Theory, InlineData(GunID.M4), InlineData(GunID.AK)]
    public void A_long_burst_climbs_and_comes_most_of_the_way_back(GunID id)
    {
        Transform eye = Take(id).container.parent!;
        // Degrees by which the view points above the horizon: a forward.Y of 0.1 is about 5.7.
        float Climbed() => MathF.Asin(eye.forward.Y) * Angles.ToDegrees;
        Press(1.5f);
        float top = Climbed();
        game.Advance(1);
        Assert.InRange(top, 3, 12);
        // The view must sink to half the climb or less, but not below the horizon. After a climb
        // of 8 degrees, 0 to 4 are accepted.
        Assert.InRange(Climbed(), 0, top / 2);
    }

    [Theory, InlineData(GunID.M4), InlineData(GunID.GLOCK)]
    public void From_outside_a_shot_flashes_at_the_muzzle(GunID id)
    {
        Transform player = Take(id).transform;
        Press(0.02f);
        ParticleSystem flash = player.GetComponentInChildren<ThirdPersonGun>()!.GetComponentInChildren<ParticleSystem>()!;
        Assert.True(flash.isPlaying);
        // This is the gun that others see, so its flash must be on the body's layer and not on the
        // one for the first-person view.
        Assert.Equal(PlayerView.BodyLayer, flash.sceneObject.layer);
        // Measured in the player's own space, so it is the distance ahead of the body, about where
        // a held gun ends.
        Assert.InRange(player.InverseTransformPoint(flash.transform.position).Z, 0.5f, 1.2f);
    }

    [Theory, InlineData(GunID.M4), InlineData(GunID.GLOCK)]
    public void A_gun_fired_at_a_sprint_points_ahead(GunID id)
    {
        WeaponInventorySystem inventory = Take(id);
        GunObject gun = inventory.equippedTransfrom!.GetComponentInChildren<GunObject>()!;
        // Angle in degrees between the gun and the direction of view.
        float Aside() => MathF.Acos(Vector3.Dot(gun.transform.forward, inventory.container.parent!.forward)) * Angles.ToDegrees;
        keys.KeyDown(KeyCode.W);
        keys.KeyDown(KeyCode.LeftShift);
        game.Advance(0.8f);
        float carried = Aside();
        Press(0.3f);
        // W and Shift stay down throughout, so it is the firing that brings the gun forward. If it
        // is carried at 40 degrees, it must come to 20 or less, and return to at least 32 once
        // firing has stopped.
        Assert.InRange(Aside(), 0, carried / 2);
        game.Advance(1);
        Assert.InRange(Aside(), carried * 0.8f, 90);
    }

    [Fact]
    public void A_shot_that_narrowly_misses_is_noticed()
    {
        var area = new SceneObject("Area").AddComponent<NavMeshVolume>();
        (area.size, area.layers) = (new(80, 12, 80), 1);
        // The nav mesh has to be ready before the opponents are spawned on it.
        Assert.True(NavMeshVolume.FindNearest(default, 0.3f, out _));
        Take(GunID.M4);
        // Two opponents stand near the wall, 1.2 and 9 to the side of the line of fire. The same
        // shot passes close to the first and far from the second, which is why one notices it and
        // the other goes on patrolling.
        Opponent[] patrol = [.. new[] { 1.2f, 9 }.Select(aside =>
        {
            var post = new SceneObject("Post").transform;
            post.position = new(aside, 0, 27); // too far to see the player
            var route = new SceneObject("Route").AddComponent<WayPointMap>();
            route.Add(post);
            return Opponent.Spawn(Outfit.All[0], GunID.AK, post, route, [], usesProjectiles: false);
        })];
        game.Advance(2);
        Assert.All(patrol, static one => Assert.Equal("Patrol", one.CurrentBehaviour));
        Press(0.1f);
        Assert.Equal(["Notice", "Patrol"], patrol.Select(static one => one.CurrentBehaviour));
        // The player is towards -Z from them, so a forward.Z below -0.7 means turned to the player
        // within about 45 degrees.
        Assert.True(game.AdvanceUntil(() => patrol[0].CurrentBehaviour == "Fight" && patrol[0].transform.forward.Z < -0.7f, 2));
    }

    [Fact]
    public void A_long_gun_dropped_at_ones_feet_pushes_nobody()
    {
        WeaponInventorySystem inventory = Take(GunID.SVD);
        var player = inventory.GetComponent<PlayerCharacterController>()!;
        player.transform.rotation = Angles.ToRotation(0, 71, 0);
        // Looking steeply down makes the gun fall right at the feet, where its collider could push
        // the player away.
        player.playerCamera.AddRotation(new(0, -46));
        game.Advance(0.5f);
        keys.Key(KeyCode.G);
        game.Advance(2);
        Assert.NotNull(SceneObject.FindAll<DroppedGun>().Single());
        Assert.InRange(Vector3.Distance(default, player.transform.position), 0, 0.02f);
    }

    [Fact]
    public void A_dropped_gun_is_picked_up_by_looking_beside_it_too()
    {
        WeaponInventorySystem inventory = Take(GunID.M4);
        keys.Key(KeyCode.G);
        game.Advance(2);
        DroppedGun gun = SceneObject.FindAll<DroppedGun>().Single();
        var look = inventory.GetComponent<InteractiveObjectViewer>()!;
        // The viewer looks from a transform of the test's own, so that the line of sight can be
        // placed exactly. It also has to be enabled again, as Take switches it off.
        Transform eye = look.viewPoint = new SceneObject("Eye").transform;
        (Vector3 beside, look.enabled) = (gun.transform.position + gun.GetComponent<BoxCollider>()!.size.Z / 2 * gun.transform.forward, true);
        // The eye is 1 above the gun and looks straight down, 5 cm past its end. With a box 0.8
        // long the end is 0.4 from the middle and the line of sight passes at 0.45, so it misses
        // the gun itself.
        eye.position = beside + 0.05f * gun.transform.forward + Vector3.UnitY;
        eye.rotation = Angles.ToRotation(90, 0, 0);
        game.Advance(0.1f);
        Assert.Equal(gun.transform, look.GetActiveObject()?.transform);
    }

    [Fact]
    public void Ammo_found_while_changing_weapons_is_for_the_gun_being_drawn()
    {
        WeaponInventorySystem inventory = Take(GunID.M4);
        var load = inventory.equippedTransfrom!.GetComponent<WeaponReloadSystem>()!;
        EquippableItem grenade = MakeGrenade();
        AmmoOf(inventory, grenade).ammoCount = 1;
        Carry(inventory, grenade);
        keys.Key(KeyCode.Digit1);
        // Stops as soon as the gun counts as the equipped item, when the change has just happened
        // and the drawing is still going on.
        Assert.True(game.AdvanceUntil(() => inventory.equippedTransfrom == load.transform, 2));
        int spare = load.clipCount;
        Assert.True(new SceneObject("Ammo").AddComponent<AmmoPickup>().Execute(inventory.transform));
        // The one round found goes to the gun's reserve, and the grenades stay at the single one
        // set above.
        Assert.Equal((1, spare + 1), (AmmoOf(inventory, grenade).ammoCount, load.clipCount));
    }

    [Fact]
    public void Shots_push_a_crate()
    {
        Take(GunID.SVD);
        var post = new SceneObject("Post") { transform = { position = new(0, 0.7f, 2.5f) } };
        post.AddComponent<BoxCollider>().size = new(0.6f, 1.4f, 0.6f);
        SceneObject crate = Content.Rooms.Proving.YardProps.Crate(post.transform, 0, 0, 0.71f, 0, 0);
        ProvingScene.MakeGrabbable(crate);
        // Lets the crate come to rest on the post, so that later movement is due to the shot.
        game.Advance(0.5f);
        float before = crate.transform.position.Z;
        Press(0.2f);
        game.Advance(0.5f);
        Assert.True(crate.transform.position.Z > before + 0.02f);
    }

    /// <summary>
    /// With 0 the trigger is pulled while there is nothing to fire yet, with 1 as soon as the first
    /// shell is in. In both cases loading must end with one or two shells: none would mean that it
    /// stopped too soon, more that the trigger was ignored.
    /// </summary>
    [Theory, InlineData(0), InlineData(1)]
    public void The_trigger_breaks_off_loading_shell_by_shell_once_there_is_one_to_fire(int loaded)
    {
        var load = Take(GunID.MB590).equippedTransfrom!.GetComponent<WeaponReloadSystem>()!;
        load.ammoCount = 0;
        keys.Key(KeyCode.R);
        Assert.True(game.AdvanceUntil(() => load.ammoCount == loaded, 5));
        Press(0.05f);
        Assert.True(game.AdvanceUntil(() => !load.IsReloading(), 10));
        Assert.InRange(load.ammoCount, 1, 2);
    }

    /// <summary>Re-equips the weapon, picking it up first if it was dropped.</summary>
    private void Reequip(WeaponInventorySystem inventory, string scenario)
    {
        // An active pickup means that the gun lies on the ground. It is activated directly because
        // Take has disabled the search for things in view, and E is then held for 0.6 s to take
        // it. If nothing was dropped but the hands are empty, H draws the weapon that was put
        // away.
        if (SceneObject.FindAll<GunPickup>().Find(static gun => gun.isActiveAndEnabled) is { } dropped)
        {
            dropped.Activate(inventory.transform);
            keys.KeyDown(KeyCode.E);
            game.Advance(0.6f);
            keys.KeyUp(KeyCode.E);
            Assert.False(dropped.isActiveAndEnabled, scenario + ": it can't be taken up");
        }
        else if (!inventory.IsEquipped()) keys.Key(KeyCode.H);
        game.Advance(0.8f);
    }

    public static TheoryData<GunID> Guns => [.. GameTables.GunIds];
}
