using System.Numerics;
using Tolerance.Content.Characters;
using Tolerance.Content.Proving;
using Tolerance.Engine;
using Tolerance.Engine.Navigation;
using Tolerance.Engine.UI;
using Tolerance.Game;
using Tolerance.Game.Guns;
using VantorFPSRuntime;
using VantorFPSRuntime.AIModules;
using VantorFPSRuntime.CoreModules.InputSystem;
using VantorFPSRuntime.SystemModules;
using VantorFPSRuntime.SystemModules.ControllerSystems;
using VantorFPSRuntime.SystemModules.HealthModules;
using VantorFPSRuntime.SystemModules.InventoryModules;
using VantorFPSRuntime.WeaponModules;

namespace Tolerance.Content.Tests.Proving;

/// <summary>Every proving ground weapon, used through real input and with its actions interrupted.</summary>
public sealed class CarriedWeaponTests : PlayerFixture
{
    private static readonly Vector2 Middle = new(640, 360);

    private readonly Transform templates;

    public CarriedWeaponTests()
    {
        _ = GunManager.instance.Initialize();
        var floor = new SceneObject("Floor").AddComponent<BoxCollider>();
        (floor.size, floor.transform.localPosition) = (new(80, 1, 80), new(0, -0.5f, 0));
        var wall = new SceneObject("Wall").AddComponent<BoxCollider>();
        (wall.size, wall.transform.localPosition) = (new(20, 20, 1), new(0, 0, 30));
        templates = new SceneObject("Cast").transform;
        templates.sceneObject.SetActive(false);
    }

    private WeaponInventorySystem Take(GunID id)
    {
        var start = new SceneObject("Start").transform;
        PlayerCharacterController walker = ProvingPlayer.Build(start, GunItem.Of(GunBuild.Default(id), templates));
        walker.GetComponent<InteractiveObjectViewer>()!.enabled = false; // no interaction ray is needed here
        game.Advance(0.1f);
        var inventory = walker.GetComponent<WeaponInventorySystem>()!;
        Assert.All(inventory.container.sceneObject.GetComponentsInChildren<Renderer>(),
            static seen => Assert.True(seen.sceneObject.layer == PlayerView.FirstPersonLayer, seen.sceneObject.name + " is seen from outside while drawn"));
        game.Advance(1.1f);
        return inventory;
    }

    [Theory, MemberData(nameof(Guns))]
    public void A_weapon_still_works_after_any_interrupted_action(GunID id)
    {
        WeaponInventorySystem inventory = Take(id);
        string slot = inventory.GetLastUsedInputKey()![^1..];
        Transform held = inventory.equippedTransfrom!;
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
                if ((first * actions.Length + second + (int)id) % 3 != 0) continue; // the guns share the pairs among them
                string scenario = $"{id}: {actions[first].Name}, then {actions[second].Name}";
                if (load is not null && load.ammoCount == load.maxAmmoCount) Press(0.05f); // so that there is something to load
                game.Advance(0.3f);
                actions[first].Do();
                game.Advance(0.07f + 0.11f * ((first * 5 + second * 3) % 7));
                actions[second].Do();
                game.Advance(1.1f);
                Reequip(inventory, scenario);
                Assert.True(inventory.IsEquipped() && inventory.equippedTransfrom == held, scenario + ": it isn't in the hands");
                Assert.True(inventory.container.Children.Count(static thing => thing.sceneObject.activeSelf) == 1,
                    scenario + ": more than one thing is in the hands");
                if (load is null) continue;
                Assert.True(Owned() + fired == owned, $"{scenario}: {owned} cartridges have become {Owned()} after {fired} shots");
                if (load.ammoCount == 0) { keys.Key(KeyCode.R); }
                Assert.True(game.AdvanceUntil(() => !load.IsReloading() && load.ammoCount > 0, 25), scenario + ": it never ends loading");
                int before = fired;
                for (int tries = 0; tries < 4 && fired == before; tries++) { Press(0.1f); game.Advance(0.6f); }
                Assert.True(fired > before, scenario + ": it doesn't fire");
                load.clipCount += fired; // so that there is always enough
                (owned, fired) = (Owned(), 0);
            }

        int Owned() => load is null ? 0 : load.ammoCount + load.clipCount;
    }

    [Theory, InlineData(GunID.M4), InlineData(GunID.AK)]
    public void A_long_burst_climbs_and_comes_most_of_the_way_back(GunID id)
    {
        Transform eye = Take(id).container.parent!;
        float Climbed() => MathF.Asin(eye.forward.Y) * Angles.ToDegrees;
        Press(1.5f);
        float top = Climbed();
        game.Advance(1);
        Assert.InRange(top, 3, 12);
        Assert.InRange(Climbed(), 0, top / 2);
    }

    [Theory, InlineData(GunID.M4), InlineData(GunID.GLOCK)]
    public void From_outside_a_shot_flashes_at_the_muzzle(GunID id)
    {
        Transform player = Take(id).transform;
        Press(0.02f);
        ParticleSystem flash = player.GetComponentInChildren<ThirdPersonGun>()!.GetComponentInChildren<ParticleSystem>()!;
        Assert.True(flash.isPlaying);
        Assert.Equal(PlayerView.BodyLayer, flash.sceneObject.layer);
        Assert.InRange(player.InverseTransformPoint(flash.transform.position).Z, 0.5f, 1.2f);
    }

    [Theory, InlineData(GunID.M4), InlineData(GunID.GLOCK)]
    public void A_gun_fired_at_a_sprint_points_ahead(GunID id)
    {
        WeaponInventorySystem inventory = Take(id);
        GunObject gun = inventory.equippedTransfrom!.GetComponentInChildren<GunObject>()!;
        float Aside() => MathF.Acos(Vector3.Dot(gun.transform.forward, inventory.container.parent!.forward)) * Angles.ToDegrees;
        keys.KeyDown(KeyCode.W);
        keys.KeyDown(KeyCode.LeftShift);
        game.Advance(0.8f);
        float carried = Aside();
        Press(0.3f);
        Assert.InRange(Aside(), 0, carried / 2);
        game.Advance(1);
        Assert.InRange(Aside(), carried * 0.8f, 90);
    }

    [Fact]
    public void Each_notch_of_the_wheel_draws_another_weapon()
    {
        WeaponInventorySystem inventory = Take(GunID.M4);
        EquippableItem gun = inventory.equippedItem!, knife = GunItem.Of(GunBuild.Default(GunID.COMBATKNIFE), templates),
            grenade = FirstPersonGrenade.Item(templates);
        inventory.SetLastUsedInputKey(null);
        Turn(1);
        Assert.Equal(gun, inventory.equippedItem); // there is no other
        inventory.AddItem(knife);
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
        Turn(1);
        Assert.Equal(knife, inventory.equippedItem);

        void Turn(int notch)
        {
            keys.Wheel(Middle, notch);
            game.Advance(1.2f);
        }
    }

    [Fact]
    public void A_shot_that_narrowly_misses_is_noticed()
    {
        var area = new SceneObject("Area").AddComponent<NavMeshVolume>();
        (area.size, area.layers) = (new(80, 12, 80), 1);
        Assert.True(NavMeshVolume.FindNearest(default, 0.3f, out _));
        Take(GunID.M4);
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
        Assert.True(game.AdvanceUntil(() => patrol[0].CurrentBehaviour == "Fight" && patrol[0].transform.forward.Z < -0.7f, 2));
    }

    [Theory, InlineData(GunID.M4), InlineData(GunID.SVD)]
    public void Who_aims_and_fires_stays_in_place(GunID id)
    {
        WeaponInventorySystem inventory = Take(id);
        Vector3 before = inventory.transform.position;
        keys.Press(Middle, 1);
        game.Advance(0.4f);
        for (int shot = 0; shot < 4; shot++) Press(0.6f);
        keys.Release(Middle, 1);
        Assert.InRange(Vector3.Distance(before, inventory.transform.position), 0, 0.02f);
    }

    [Theory, InlineData(GunID.M2010), InlineData(GunID.M4)]
    public void An_aimed_shot_hits_exactly_what_the_crosshair_is_on(GunID id)
    {
        WeaponInventorySystem inventory = Take(id);
        Transform eye = inventory.GetComponent<PlayerCharacterController>()!.playerCamera.GetCamera().transform;
        const float wall = 29.5f;
        List<float> misses = [];
        inventory.equippedTransfrom!.GetComponent<WeaponPhysicsShootingSystem>()!.OnFireBulletCallback += bullet =>
            misses.Add(Vector3.Distance(OnWall(eye), OnWall(bullet.transform)));
        keys.Press(Middle, 1);
        game.Advance(0.5f);
        for (int shot = 0; shot < 4; shot++)
        {
            Press(0.02f);
            game.Advance(2.5f);
        }
        Assert.Equal(4, misses.Count);
        Assert.All(misses, static miss => Assert.InRange(miss, 0, 0.01f));

        static Vector3 OnWall(Transform from) => from.position + from.forward * ((wall - from.position.Z) / from.forward.Z);
    }

    [Fact]
    public void A_long_gun_dropped_at_ones_feet_pushes_nobody()
    {
        WeaponInventorySystem inventory = Take(GunID.SVD);
        var player = inventory.GetComponent<PlayerCharacterController>()!;
        player.transform.rotation = Angles.ToRotation(0, 71, 0);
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
        Transform eye = look.viewPoint = new SceneObject("Eye").transform;
        (Vector3 beside, look.enabled) = (gun.transform.position + gun.GetComponent<BoxCollider>()!.size.Z / 2 * gun.transform.forward, true);
        eye.position = beside + 0.05f * gun.transform.forward + Vector3.UnitY;
        eye.rotation = Angles.ToRotation(90, 0, 0);
        game.Advance(0.1f);
        Assert.Equal(gun.transform, look.GetActiveObject()?.transform);
    }

    [Fact]
    public void Shots_push_a_crate()
    {
        Take(GunID.SVD);
        var post = new SceneObject("Post") { transform = { position = new(0, 0.7f, 2.5f) } };
        post.AddComponent<BoxCollider>().size = new(0.6f, 1.4f, 0.6f);
        SceneObject crate = Content.Rooms.Proving.YardProps.Crate(post.transform, 0, 0, 0.71f, 0, 0);
        ProvingScene.MakeGrabbable(crate);
        game.Advance(0.5f);
        float before = crate.transform.position.Z;
        Press(0.2f);
        game.Advance(0.5f);
        Assert.True(crate.transform.position.Z > before + 0.02f);
    }

    [Fact]
    public void A_quick_attack_and_a_quick_throw_act_once_and_give_the_gun_back()
    {
        WeaponInventorySystem inventory = Take(GunID.M4);
        EquippableItem gun = inventory.equippedItem!, grenade = FirstPersonGrenade.Item(templates);
        var post = new SceneObject("Post") { transform = { position = new(0, 1.6f, 1.5f) } };
        post.AddComponent<BoxCollider>().size = new(0.3f);
        var health = post.AddComponent<VantorFPSRuntime.SystemModules.HealthModules.ObjectHealth>();
        var belt = inventory.GetOrCreateItemTransform(grenade).GetComponent<AmmoSystem>()!;
        belt.ammoCount = 2;
        foreach (EquippableItem item in (EquippableItem[])[GunItem.Of(GunBuild.Default(GunID.COMBATKNIFE), templates), grenade, gun])
        {
            inventory.AddItem(item);
            inventory.UseItem(item);
            game.Advance(1.2f);
        }
        keys.Key(KeyCode.C);
        game.Advance(2.5f);
        Assert.Equal((85, gun), (health.health, inventory.equippedItem));
        SceneObject.Destroy(post);
        // A stab while the grenade is being drawn comes before the throw.
        keys.Key(KeyCode.T);
        game.Advance(0.7f);
        keys.Key(KeyCode.C);
        game.Advance(3);
        Assert.Equal((2, gun), (belt.ammoCount, inventory.equippedItem));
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
        EquippableItem gun = inventory.equippedItem!, knife = GunItem.Of(GunBuild.Default(GunID.COMBATKNIFE), templates),
            grenade = FirstPersonGrenade.Item(templates);
        inventory.AddItem(knife);
        inventory.AddItem(grenade);
        inventory.GetOrCreateItemTransform(grenade).GetComponent<AmmoSystem>()!.ammoCount = 6;
        foreach (EquippableItem item in (EquippableItem[])[knife, grenade, gun])
        {
            inventory.UseItem(item);
            game.Advance(1.2f);
        }
        foreach (char action in actions)
            switch (action)
            {
                case '.': game.Advance(0.3f); break;
                case 'x':
                    ProvingPlayer.FreeHands(inventory.sceneObject);
                    inventory.sceneObject.SetActive(false);
                    game.Advance(0.3f);
                    inventory.sceneObject.SetActive(true);
                    break;
                case '!': inventory.GetComponent<FPHealth>()!.TakeDamage(100); break;
                default: keys.Key(Enum.Parse<KeyCode>(char.IsDigit(action) ? "Digit" + action : action.ToString())); break;
            }
        game.Advance(9);
        Assert.True(inventory.TryGetItem("Player/Slot " + slot, out InventoryItem? chosen));
        Assert.Equal((true, chosen), (inventory.IsEquipped(), inventory.equippedItem));
    }

    [Fact]
    public void A_quick_attack_right_after_the_last_throw_is_followed_by_the_gun()
    {
        WeaponInventorySystem inventory = Take(GunID.M4);
        EquippableItem gun = inventory.equippedItem!, grenade = FirstPersonGrenade.Item(templates);
        inventory.GetOrCreateItemTransform(grenade).GetComponent<AmmoSystem>()!.ammoCount = 1;
        foreach (EquippableItem item in (EquippableItem[])[GunItem.Of(GunBuild.Default(GunID.COMBATKNIFE), templates), grenade])
        {
            inventory.AddItem(item);
            inventory.UseItem(item);
            game.Advance(1.2f);
        }
        Press(1.3f);
        keys.Key(KeyCode.C);
        game.Advance(2.5f);
        Assert.Equal((true, gun), (inventory.IsEquipped(), inventory.equippedItem));
    }

    [Theory, InlineData(1, GunID.GLOCK), InlineData(-1, GunID.M4)]
    public void The_wheel_goes_on_from_a_gun_just_picked_up(int notches, GunID next)
    {
        WeaponInventorySystem inventory = Take(GunID.M4);
        inventory.AddItem(GunItem.Of(GunBuild.Default(GunID.GLOCK), templates));
        GunItem found = GunItem.Of(GunBuild.Default(GunID.SVD), templates);
        inventory.AddItem(found);
        inventory.UseItem(found);
        game.Advance(1.2f);
        keys.Wheel(Middle, notches);
        game.Advance(1.5f);
        Assert.Equal(next, ((GunItem)inventory.equippedItem!).build.Gun);
    }

    [Fact]
    public void While_the_aim_key_is_held_a_reload_or_another_gun_is_followed_by_aiming_again()
    {
        WeaponInventorySystem inventory = Take(GunID.M4);
        var pistol = GunItem.Of(GunBuild.Default(GunID.GLOCK), templates);
        inventory.AddItem(pistol);
        IAimCamera view = inventory.GetComponent<PlayerCharacterController>()!.playerCamera;
        Press(0.05f);
        keys.Press(Middle, 1);
        game.Advance(0.2f);
        keys.Key(KeyCode.R);
        game.Advance(0.5f);
        Assert.False(view.IsZooming());
        game.Advance(4);
        Assert.True(view.IsZooming());
        Press(0.05f);
        keys.Key(KeyCode.R);
        game.Advance(0.5f);
        inventory.UseItem(pistol);
        game.Advance(0.3f);
        Assert.False(view.IsZooming(), "The gun is raised again while it is put away");
        game.Advance(1.2f);
        Assert.True(view.IsZooming());
        keys.Release(Middle, 1);
        game.Frame();
        Assert.False(view.IsZooming());
    }

    [Theory, InlineData(GunID.CROSSBOW), InlineData(GunID.M2010)]
    public void A_scope_never_shows_what_is_behind_a_wall(GunID id)
    {
        WeaponInventorySystem inventory = Take(id);
        IAimCamera view = inventory.GetComponent<PlayerCharacterController>()!.playerCamera;
        var wall = new SceneObject("Near Wall").AddComponent<BoxCollider>();
        wall.size = new(4, 8, 0.2f);
        keys.Press(Middle, 1);
        for (var away = 2f; away > 0.3f; away -= 0.05f)
        {
            float face = view.GetCamera().transform.position.Z + away;
            wall.transform.position = new(0, 0, face + 0.1f);
            game.Advance(0.5f);
            Assert.True(view.IsZooming() || away < 1.5f, "There is room to aim");
            if (!view.IsZooming()) return;
            Camera scope = inventory.equippedTransfrom!.sceneObject.GetComponentsInChildren<Camera>().Single();
            Assert.True(scope.transform.position.Z + scope.nearClip < face, $"It looks through a wall {away:0.00} m away");
            Assert.True(scope.nearClip < 0.1f, "It looks through the frame of a window that the barrel reaches into");
            Assert.Equal(0, scope.cullingMask & 1 << inventory.equippedTransfrom!.sceneObject.layer);
        }
        Assert.Fail("The gun is aimed inside the wall");
    }

    [Fact]
    public void Through_a_strong_scope_the_mouse_can_still_be_aimed()
    {
        WeaponInventorySystem inventory = Take(GunID.M2010);
        Camera eye = inventory.GetComponent<PlayerCharacterController>()!.playerCamera.GetCamera();
        keys.MoveTo(Middle);
        game.Advance(0.5f);
        float atHip = PictureSpeed(eye);
        keys.Press(Middle, 1);
        game.Advance(0.7f);
        Assert.InRange(PictureSpeed(inventory.equippedTransfrom!.GetComponentInChildren<Camera>()!) / atHip, 0.5f, 3);

        // How far the same movement of the mouse moves the picture, as a share of its height.
        float PictureSpeed(Camera seen)
        {
            Vector3 before = eye.transform.forward;
            keys.MoveTo(Middle + new Vector2(30, 0));
            game.Advance(0.5f);
            float turned = float.RadiansToDegrees(MathF.Acos(Math.Min(1, Vector3.Dot(before, eye.transform.forward))));
            keys.MoveTo(Middle);
            game.Advance(0.5f);
            return turned / seen.fieldOfView;
        }
    }

    [Fact]
    public void Through_a_scope_a_health_bar_is_as_far_above_the_head_as_it_looks_there()
    {
        Camera eye = Take(GunID.M2010).GetComponent<PlayerCharacterController>()!.playerCamera.GetCamera();
        Transform head = new SceneObject("Head").transform;
        head.position = eye.transform.position + eye.transform.forward * 25;
        var health = head.sceneObject.AddComponent<ObjectHealth>();
        OverheadHealthBar.Attach(head, health);
        health.TakeDamage(10);
        game.Advance(0.7f);
        Transform bar = head.GetComponentInChildren<Canvas>()!.transform;
        float AboveHead() => eye.WorldToViewport(bar.position).Y - 0.5f;
        float unaided = AboveHead();
        keys.Press(Middle, 1);
        game.Advance(0.7f);
        Assert.InRange(AboveHead() / unaided, 3, 20);
    }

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

    [Fact]
    public void Who_dies_during_a_quick_attack_comes_back_with_the_gun_refilled()
    {
        WeaponInventorySystem inventory = Take(GunID.M4);
        EquippableItem gun = inventory.equippedItem!, knife = GunItem.Of(GunBuild.Default(GunID.COMBATKNIFE), templates);
        inventory.AddItem(knife);
        foreach (EquippableItem item in (EquippableItem[])[knife, gun])
        {
            inventory.UseItem(item);
            game.Advance(1.2f);
        }
        var load = inventory.equippedTransfrom!.GetComponent<WeaponReloadSystem>()!;
        (int magazine, int spare) = (load.ammoCount, load.clipCount);
        (load.ammoCount, load.clipCount) = (0, 0);
        keys.Key(KeyCode.C);
        Assert.True(game.AdvanceUntil(() => inventory.equippedTransfrom != load.transform, 2));
        inventory.GetComponent<VantorFPSRuntime.SystemModules.HealthModules.CharacterHealth>()!.SetHealth(0);
        game.Advance(6);
        Assert.Equal((true, gun, magazine, spare), (inventory.IsEquipped(), inventory.equippedItem, load.ammoCount, load.clipCount));
    }

    [Theory, InlineData(1), InlineData(0.05f)]
    public void Who_dies_looking_down_or_turning_comes_back_looking_ahead(float after)
    {
        WeaponInventorySystem inventory = Take(GunID.M4);
        IAimCamera view = ((IPlayerMotor)inventory.GetComponent<PlayerCharacterController>()!).View;
        view.AddRotation(new(0, -60));
        game.Advance(after);
        Assert.True(view.GetCamera().transform.forward.Y < -0.3f);
        inventory.GetComponent<VantorFPSRuntime.SystemModules.HealthModules.CharacterHealth>()!.SetHealth(0);
        game.Advance(6);
        Assert.InRange(view.GetCamera().transform.forward.Y, -0.05f, 0.05f);
    }

    [Theory, InlineData(KeyCode.C, 0.8f), InlineData(KeyCode.T, 1), InlineData(KeyCode.T, 2), InlineData(KeyCode.Digit3, 0.2f)]
    public void A_crate_grabbed_during_another_action_gives_the_chosen_gun_back(KeyCode key, float after)
    {
        WeaponInventorySystem inventory = Take(GunID.M4);
        EquippableItem gun = inventory.equippedItem!, pistol = GunItem.Of(GunBuild.Default(GunID.GLOCK), templates),
            grenade = FirstPersonGrenade.Item(templates);
        inventory.GetOrCreateItemTransform(grenade).GetComponent<AmmoSystem>()!.ammoCount = 1;
        foreach (EquippableItem item in (EquippableItem[])[GunItem.Of(GunBuild.Default(GunID.COMBATKNIFE), templates), grenade, pistol, gun])
        {
            inventory.AddItem(item);
            inventory.UseItem(item);
            game.Advance(1.2f);
        }
        keys.Key(key);
        game.Advance(after);
        GrabCrate(inventory, 1);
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

    [Theory, InlineData(false), InlineData(true)]
    public void The_body_seen_from_outside_throws_the_grenade_that_leaves_its_hand(bool quickly)
    {
        WeaponInventorySystem inventory = Take(GunID.M4);
        EquippableItem gun = inventory.equippedItem!, grenade = FirstPersonGrenade.Item(templates);
        inventory.AddItem(grenade);
        Transform belt = inventory.GetOrCreateItemTransform(grenade);
        belt.GetComponent<AmmoSystem>()!.ammoCount = 3;
        inventory.UseItem(grenade);
        game.Advance(1.5f);
        if (quickly) { inventory.UseItem(gun); game.Advance(1.5f); }
        Transform hand = inventory.sceneObject.GetComponentsInChildren<Person>().First(static body => body.sceneObject.layer == PlayerView.BodyLayer)[Bone.RightHand];
        float height = 0;
        belt.GetComponent<GrenadeThrowSystem>()!.OnThrowCallback += _ => height = hand.position.Y - inventory.transform.position.Y;
        if (quickly) keys.Key(KeyCode.T); else Press(0.1f);
        game.Advance(3);
        Assert.InRange(height, 1.5f, 2.1f);
        Assert.InRange(hand.position.Y - inventory.transform.position.Y, 0.7f, quickly ? 1.6f : 1.1f);
    }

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

    private void Press(float seconds)
    {
        keys.Press(Middle);
        game.Advance(seconds);
        keys.Release(Middle);
        game.Frame();
    }

    /// <summary>Re-equips the weapon, picking it up first if it was dropped.</summary>
    private void Reequip(WeaponInventorySystem inventory, string scenario)
    {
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
