/*
 * Drives the rack room with taps, keys and drags, then restarts the game to check what the backend
 * kept. Save hangs a changed gun through the saving mode and leaves the player in the menu; Enter
 * opens the room from there in browsing mode. Tests combine the two, act on the slots and compare
 * the result with Wall, which condenses the first rack into one line. Slot labels count from 1 and
 * stored indices from 0, so "Slot 2" is index 1.
 */
using System.Numerics;
using Tolerance.Backend.Functions;
using Tolerance.Backend.Server;
using Tolerance.Engine;
using Tolerance.Engine.UI;
using Tolerance.Game.Guns;

namespace Tolerance.Game.Tests.Racks;

/// <summary>The rack room as a player uses it, and what the backend stores afterwards.</summary>
public sealed class RackRoomTests : MenuGame
{
    private static GunRackManager Racks => GunRackManager.instance;
    private static GunRackData Home => Racks.activeGunData[0];
    /// <summary>
    /// Prints the index stored with the gun, not its place in the list, so "- APC@1" also shows
    /// that the two agree. A slot without a gun becomes "-".
    /// </summary>
    private static string Wall => string.Join(' ',
        Home.gunSlotDatas.Select(slot => GunSlotData.HoldsGun(slot) ? $"{slot.gunSaveData!.gunID}@{slot.gunSaveData.slotIndex}" : "-"));

    /// <summary>A build with a part, finish, colour, rail position and reticle of its own.</summary>
    private static GunBuild Changed(GunID gun, string colour)
    {
        // Differs from the default build in several respects, so comparing builds later covers
        // more than the gun's ID. Both parts below are taken from this build, before either
        // replacement.
        GunBuild build = GunBuild.Default(gun) with { Reticle = new(ReticleID.CROSSHAIR, "12AB34", 0.35f) };
        return build.With(PART_CATEGORY.GRIP, build[PART_CATEGORY.GRIP].WithFinish(-1, _ => new(CamoID.CERAMIC_COAT, colour)))
            .With(PART_CATEGORY.BOTTOM_RAIL, build[PART_CATEGORY.BOTTOM_RAIL] with { Index = 0, Rail = 0.25f });
    }

    /// <summary>
    /// Must start in the menu area or wherever a gun can be sent to the rack, and ends in the menu.
    /// Returns the build read back from the live gun after Show, so tests compare with what was
    /// really on display.
    /// </summary>
    private GunBuild Save(GunID gun, string slot, string colour = "445566")
    {
        GunObject live = GunManager.instance.SpawnNewGun(gun)!;
        live.Show(Changed(gun, colour));
        GunBuild made = live.build;
        Racks.OnClickSaveToGunRack(live);
        // The slots take clicks only once the room is interactable; a tap sent earlier could be
        // lost.
        Until(() => Racks is { mode: RackMode.Saving, interactableClick: true });
        Tap(slot);
        // Evaluated after the slot was tapped: an occupied slot offers "Replace", an empty one
        // "Save".
        Tap(ScriptedInput.Find("Replace") is null ? "Save" : "Replace");
        Until(() => AreaRouter.instance.Current == GameArea.Menu && MainMenuManager.instance.mainMenuCanvas.enabled);
        online.Game.Advance(1);
        // The live gun was spawned here and belongs to this helper; the rack and the menu show
        // displays of their own.
        SceneObject.Destroy(live.sceneObject);
        return made;
    }

    private void Enter()
    {
        Tap("Gun racks Button");
        Until(() => Racks is { mode: RackMode.Browsing, interactableClick: true });
    }

    [Fact]
    public void A_saved_gun_hangs_on_the_wall_and_lies_in_the_menu_after_a_restart_too()
    {
        Save(GunID.M4, "Slot 2");
        Assert.Equal(GunID.M4, MainMenuManager.instance.menuGunSlotDisplay!.gunItemID);
        // The second save goes to the occupied slot, so the APC has to replace the M4 both on the
        // wall and in the menu.
        GunBuild made = Save(GunID.APC, "Slot 2");
        Restart();
        Assert.Equal("- APC@1 - - - - - -", Wall);
        Assert.Equal(GunID.APC, MainMenuManager.instance.menuGunSlotDisplay!.gunItemID);
        Enter();
        // Compares the whole build after its way through storage, not just the gun's ID.
        Assert.Equal(made, Racks.currentGunRack!.currentRackStyle.gunSlots[1].gunDisplay!.build);
    }

    [Fact]
    public void A_changed_build_is_shown_everywhere_and_no_display_gun_is_left_behind()
    {
        Save(GunID.M4, "Slot 1");
        // Taken before the second save, so the last check can tell whether the replaced display
        // was destroyed.
        GunDisplay before = MainMenuManager.instance.menuGunSlotDisplay!;
        GunBuild changed = Save(GunID.M4, "Slot 1", "AA0000");
        GunDisplay inMenu = MainMenuManager.instance.menuGunSlotDisplay!;
        Enter();
        GunDisplay onRack = Racks.currentGunRack!.currentRackStyle.gunSlots[0].gunDisplay!;
        Assert.Equal((changed, changed), (inMenu.build, onRack.build));
        Press(KeyCode.PageDown);
        Assert.True(onRack.IsAlive()); // still in view, beside the second rack
        // Two racks on, the first is out of view. By now the replaced display, the menu's and the
        // rack's must all be gone.
        Press(KeyCode.Digit3);
        Assert.DoesNotContain(true, new[] { before, inMenu, onRack }.Select(static display => display.IsAlive()));
    }

    [Fact]
    public void Moving_swapping_and_deleting_guns_keeps_track_of_the_menu_gun()
    {
        // The APC is saved last and so is the menu gun, which the test follows through each move.
        // The wall starts as M4@0, APC@2, M1911@3.
        Save(GunID.M1911, "Slot 4");
        Save(GunID.M4, "Slot 1");
        Save(GunID.APC, "Slot 3");
        Until(static () => ScriptedInput.ShowsText("Write a review")); // asked after the third saved gun
        Tap("Popup No");
        Enter();
        Tap("Customise Button");
        // Drag to an empty slot, click-swap with an occupied one, then drop outside the slots, which changes nothing.
        EngagementProfileManager.instance.SetCurrentGun(0, 2, "APC");
        // Gives the APC a score while it lies at index 2, so the drag to "Slot 8" has to take the
        // score to index 7.
        EngagementProfileManager.instance.CalculateTrialPerformanceScore(4, 0);
        player.Drag(At("Slot 3"), At("Slot 8"));
        online.Game.Advance(0.3f);
        Assert.Equal(7, EngagementProfileManager.instance.currentSlotIndex); // its trial scores move along
        // Two taps swap the guns: the APC goes from 7 to 0 and the M4 from 0 to 7.
        Tap("Slot 1");
        Tap("Slot 8");
        player.Drag(At("Slot 1"), new(5, 5));
        online.Game.Advance(0.3f);
        // Another window breaks a drag off over an occupied slot.
        player.Press(At("Slot 1"));
        player.MoveTo(At("Slot 8"));
        online.Game.Advance(0.1f);
        // The button is still held over slot 8. If losing focus counted as a drop, the guns would
        // swap back and Wall would begin with M4@0.
        Input.Feed(new(RawInputKind.Blur));
        online.Game.Advance(0.1f);
        Input.Feed(new(RawInputKind.Focus));
        Tap("Delete Slot 4"); // the click that brings the player back counts
        Tap("Delete");
        Assert.Equal("APC@0 - - - - - - M4@7", Wall);
        Tap("Customise Done");
        Tap("Gun racks Back Button");
        Restart();
        Assert.Equal("APC@0 - - - - - - M4@7", Wall);
        Assert.Equal(GunID.APC, MainMenuManager.instance.menuGunSlotDisplay!.gunItemID);
        // The score was made at index 2 and is now looked up at 0, after a drag, a swap and a
        // restart.
        EngagementProfileManager.instance.SetCurrentGun(0, 0, "APC");
        Assert.True(EngagementProfileManager.instance.CurrentGunHasPerformanceScore());

        Enter();
        Tap("Customise Button");
        Tap("Delete Slot 1");
        Tap("Delete");
        // Deleting the menu gun leaves the menu without one; the M4 still on the rack doesn't take
        // its place.
        Assert.Null(MainMenuManager.instance.menuGunSaveData);
        player.Drag(At("Slot 8"), At("Slot 2"));
        online.Game.Advance(0.3f);
        Restart(); // without a click on Done
        Assert.Equal("- M4@1 - - - - - -", Wall);
        // With no menu gun stored, the stage shows its default gun.
        Assert.True(MenuStage.current!.defaultGun.activeSelf);
    }

    [Theory, InlineData(0.05), InlineData(2.5)]
    public void A_selected_gun_goes_to_range_simulator_and_bench_and_back(double latency)
    {
        Save(GunID.M4, "Slot 1");
        // Set after the gun is saved, so the latency affects the trips but not the preparation.
        online.Faults.Latency = latency;
        Enter();
        Go("Practice", GameArea.Range);
        Assert.Equal(GunID.M4, ShootingRangeManager.instance.gunInHand);
        ShootingRangeManager.instance.OnQuitShootingRange(null);
        Arrive(GameArea.Menu);

        Enter();
        Go("Simulator", GameArea.Simulator);
        Assert.True(ScriptedInput.ShowsText("M4"));
        Press(KeyCode.Escape);
        Press(KeyCode.Enter);
        Arrive(GameArea.Menu);

        // Edit a saved gun and save it over the old build: the player stays in the rack room, and the bench is cleared.
        Enter();
        Go("Edit Gun", GameArea.GunBuilding);
        Tap("Save To Rack");
        Arrive(GameArea.GunRacks);
        Tap("Slot 1");
        Press(KeyCode.Enter); // one press too many doesn't cost the saved gun
        // Enter must not confirm the replacement; the room stays in saving mode until "Replace" is
        // tapped.
        Assert.Equal(RackMode.Saving, Racks.mode);
        Tap("Slot 1");
        Tap("Replace");
        online.Game.Advance(1.5f);
        Assert.Equal((RackMode.Browsing, true, null), (Racks.mode, Racks.interactableClick, WorkshopManager.instance.activeGun));
        Assert.Equal("M4@0 - - - - - - -", Wall);
        // Saving over a gun must remove its old display, not put a second one into the same slot.
        Assert.Single(Racks.currentGunRack!.currentRackStyle.gunSlots[0].sceneObject.GetComponentsInChildren<GunDisplay>());
        Press(KeyCode.Escape);
        Arrive(GameArea.Menu);

        // Needs the browsing room with a gun in slot 1, since the buttons act on the selected gun.
        void Go(string button, GameArea to)
        {
            Tap("Slot 1");
            Tap(button);
            Arrive(to);
        }
        void Arrive(GameArea area)
        {
            // The current area alone isn't enough: the transition must be over too. The rack
            // canvas is then expected to be enabled in the rack area and in no other.
            Until(() => AreaRouter.instance is { IsTransitioning: false } roads && roads.Current == area);
            Assert.Equal(area == GameArea.GunRacks, Racks.gunRackCanvas.enabled);
            online.Game.Advance(1);
        }
    }

    [Theory, InlineData("Slot 1"), InlineData("Slot 8")]
    public void No_panel_covers_the_selected_gun(string slot)
    {
        Save(GunID.M4, slot);
        Enter();
        Tap(slot);
        var shown = (RectTransform)Racks.highlightSlot!.overlay!.transform;
        Span<Vector3> corners = stackalloc Vector3[4];
        shown.GetWorldCorners(corners);
        foreach (Vector3 corner in corners)
        {
            // Moves each corner 5% of the way to the centre, since a hit exactly on the edge could
            // miss. In a box 100 wide, a corner at 0 is tested at 2.5.
            Vector2 inside = Vector2.Lerp(new(corner.X, corner.Y), PointerDispatcher.CenterOf(shown.sceneObject), 0.05f);
            Assert.True(PointerDispatcher.HitTest(inside)!.transform.IsChildOf(shown));
        }
    }

    [Fact]
    public void Guns_saved_and_deleted_without_a_connection_are_stored_so_when_it_is_back()
    {
        Save(GunID.APC, "Slot 2");
        online.Faults.Offline = true;
        Save(GunID.M4, "Slot 1");
        // The menu has to follow the save at once, without an answer from the backend.
        Assert.Equal(GunID.M4, MainMenuManager.instance.menuGunSlotDisplay!.gunItemID);
        Enter();
        Tap("Customise Button");
        Tap("Delete Slot 2");
        Tap("Delete");
        online.Faults.Offline = false;
        // Leaves time for the offline changes to be sent; the restart then shows whether both the
        // save and the deletion arrived.
        online.Game.Advance(90);
        Restart();
        Assert.Equal("M4@0 - - - - - - -", Wall);
        Assert.Equal(GunID.M4, MainMenuManager.instance.menuGunSlotDisplay!.gunItemID);
    }

    [Fact]
    public void A_locked_rack_opens_for_gold_and_the_shop_leads_back_to_it()
    {
        Enter();
        Tap("Rack 2 Button");
        Tap("Buy Rack");
        Press(KeyCode.Enter); // not enough gold: go to the shop
        Assert.True(ShopManager.instance.isOpen);
        Press(KeyCode.Escape);
        // Closing the shop must lead back to the rack room, still on the locked rack, which has no
        // slots to tap.
        Assert.True(Racks.gunRackCanvas.enabled && Racks.gunRackCamera!.enabled);
        Assert.Null(ScriptedInput.Find("Slot 1"));
        GiveGold(100);
        Tap("Buy Rack");
        Until(() => ScriptedInput.Find("Slot 1") is not null);
        Restart();
        Assert.True(Racks.activeGunData[1].unlocked);
    }

    [Fact]
    public void Browsing_by_keyboard_buys_no_rack()
    {
        // Enough gold that a stray Enter on the buy button could really buy a rack.
        GiveGold(5000);
        Enter();
        // The first key shows the focus. What has it is hidden on the next, locked rack.
        foreach (KeyCode key in (KeyCode[])[KeyCode.DownArrow, KeyCode.PageDown, KeyCode.Enter]) Press(key);
        Tap("Rack 2 Button");
        Focus.Set(Racks.rightButton, show: true);
        // Starting at rack 2, four presses go past the last of the five racks, so the focus is
        // also tested where the button can lead no further.
        for (int i = 0; i < 4; i++) Press(KeyCode.Enter);
        Assert.Equal([true, false, false, false, false], Racks.activeGunData.Select(rack => rack.unlocked));
    }

    [Fact]
    public void A_build_that_cannot_be_read_keeps_its_slot_until_the_player_gives_it_up()
    {
        // Slot 1 holds a number where a gun belongs, slot 2 is empty and slot 3 is valid. One bad
        // slot must not cost the others.
        Assert.True(online.Get(online.Online.UpdateUserData("Rack_0",
            """{"unlocked":true,"gunSlotDatas":[{"gunSaveData":7},null,{"gunSaveData":{"gunID":"apc"}}]}""")));
        Restart();
        Enter();
        Assert.Equal(GunID.APC, Racks.currentGunRack!.currentRackStyle.gunSlots[2].gunDisplay?.gunItemID); // a lower-case id is valid
        Tap("Slot 1");
        Assert.Equal(RackMode.Browsing, Racks.mode);
        Press(KeyCode.Escape);
        // Saving to slot 2 writes the same rack record again, so the unreadable text of slot 1 has
        // to be written back with it.
        Save(GunID.M4, "Slot 2");
        Restart();
        Assert.Equal("{\"gunSaveData\":7}", Home.gunSlotDatas[0]!.damagedText);
        Enter();
        Tap("Customise Button");
        Tap("Delete Slot 1");
        Tap("Delete");
        Assert.Null(Home.gunSlotDatas[0]);
    }

    [Fact]
    public void A_rack_that_cannot_be_read_is_left_as_it_is_until_the_player_resets_it()
    {
        // Here the slot list itself is a number, so the rack as a whole can't be read.
        const string damaged = """{"unlocked":true,"gunSlotDatas":7}""";
        Assert.True(online.Get(online.Online.UpdateUserData("Rack_0", damaged)));
        Restart();
        Enter();
        Assert.Null(ScriptedInput.Find("Slot 1"));
        Assert.Null(ScriptedInput.Find("Buy Rack"));
        Tap("Reset Rack");
        // Escape declines the reset, and the stored text must be unchanged.
        Press(KeyCode.Escape);
        Assert.Equal(damaged, online.Get(online.Online.GetUserData("Rack_0")));

        Tap("Reset Rack");
        // In this popup the "No" button is the one that confirms the reset.
        Tap("Popup No");
        Until(() => ScriptedInput.Find("Slot 1") is not null);
        Press(KeyCode.Escape);
        Save(GunID.M4, "Slot 1");
        Restart();
        Assert.Equal("M4@0 - - - - - - -", Wall);
        // The reset keeps the unreadable text under a key made from the rack's key and that text.
        Assert.Equal(damaged, online.Get(online.Online.GetUserData(RecordKeys.Damaged("Rack_0", damaged))));
    }
}
