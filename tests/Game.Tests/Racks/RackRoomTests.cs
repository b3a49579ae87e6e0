using Tolerance.Content.Screens.Shell;
using Tolerance.Engine;
using Tolerance.Engine.UI;
using Tolerance.Game.Guns;
using Tolerance.Game.Online;
using Tolerance.Game.Tests.Online;

namespace Tolerance.Game.Tests.Racks;

/// <summary>The rack room as a player uses it, and what the service holds afterwards.</summary>
public sealed class RackRoomTests : IDisposable
{
    private readonly OnlineGame online = new();
    private readonly ScriptedInput player = new();

    public RackRoomTests()
    {
        online.LogIn();
        Start();
    }

    public void Dispose() => online.Dispose();

    private static GunRackManager Racks => GunRackManager.instance;
    private static GunRackData Home => Racks.activeGunData[0];
    private static string Wall => string.Join(' ', Home.gunSlotDatas.Select(slot => GunSlotData.HoldsGun(slot) ? $"{slot.gunSaveData!.gunID}@{slot.gunSaveData.slotIndex}" : "-"));

    private void Start()
    {
        online.Restart();
        Content.Catalogue.Register();
        Scenes.Load(ShellContent.FirstScene);
        Until(() => ScriptedInput.Reads("Workshop"));
        online.Game.Advance(1);
        while (ScriptedInput.Find("Close News") is not null) Tap("Close News");
    }

    private void Until(Func<bool> done) => Assert.True(online.Game.AdvanceUntil(done, seconds: 60), ScriptedInput.Describe());
    private void Tap(string element)
    {
        bool tapped = false;
        Until(() => tapped = tapped || player.Tap(element));
        online.Game.Advance(0.4f);
    }

    /// <summary>A build with a part, finish, colour, rail position and reticle of its own.</summary>
    private static GunBuild Changed(GunID gun)
    {
        GunBuild build = GunBuild.AsNew(gun) with { Reticle = new(ReticleID.CROSSHAIR, "12AB34", 0.35f) };
        return build.With(PART_CATEGORY.GRIP, build[PART_CATEGORY.GRIP].Finished(-1, _ => new(CamoID.CERAMIC_COAT, "445566"))).With(PART_CATEGORY.BOTTOM_RAIL, build[PART_CATEGORY.BOTTOM_RAIL] with { Index = 0, Rail = 0.25f });
    }

    private GunBuild Save(GunID gun, string slot)
    {
        GunObject live = GunManager.instance.SpawnNewGun(gun)!;
        live.Show(Changed(gun));
        GunBuild made = live.build;
        Racks.OnClickSaveToGunRack(live);
        SceneObject.Destroy(live.sceneObject);
        Until(() => Racks is { use: RackUse.Saving, interactableClick: true });
        Tap(slot);
        Tap(ScriptedInput.Find("Replace") is null ? "Save" : "Replace");
        Until(() => Roads.instance.Current == Area.Menu && MainMenuManager.instance.mainMenuCanvas.enabled);
        online.Game.Advance(1);
        return made;
    }

    private void Enter()
    {
        Tap("Gun racks Button");
        Until(() => Racks is { use: RackUse.Browsing, interactableClick: true });
    }

    [Fact]
    public void A_saved_gun_hangs_on_the_wall_and_lies_in_the_menu_after_a_restart_too()
    {
        Save(GunID.M4, "Slot 2");
        Assert.Equal(GunID.M4, MainMenuManager.instance.menuGunSlotDisplay!.gunItemID);
        GunBuild made = Save(GunID.APC, "Slot 2");
        Start();
        Assert.Equal("- APC@1 - - - - - -", Wall);
        Assert.Equal(GunID.APC, MainMenuManager.instance.menuGunSlotDisplay!.gunItemID);
        Enter();
        Assert.Equal(made, Racks.currentGunRack!.gunSlots[1].gunDisplay!.build);
    }

    [Fact]
    public void Guns_move_change_places_and_come_down_and_the_menus_gun_stays_the_same_gun()
    {
        Save(GunID.M1911, "Slot 4");
        Save(GunID.M4, "Slot 1");
        Save(GunID.APC, "Slot 3");
        Enter();
        Tap("Customise Button");
        // By pointer to a free slot, by keys onto a taken one, and beside the slots, which changes nothing.
        player.Drag(At("Slot 3"), At("Slot 8"));
        online.Game.Advance(0.3f);
        Tap("Slot 1");
        Tap("Slot 8");
        player.Drag(At("Slot 1"), new(5, 5));
        online.Game.Advance(0.3f);
        Tap("Delete Slot 4");
        Tap("Delete");
        Assert.Equal("APC@0 - - - - - - M4@7", Wall);
        Tap("Customise Done");
        Tap("Gun racks Back Button");
        Start();
        Assert.Equal("APC@0 - - - - - - M4@7", Wall);
        Assert.Equal(GunID.APC, MainMenuManager.instance.menuGunSlotDisplay!.gunItemID);

        Enter();
        Tap("Customise Button");
        Tap("Delete Slot 1");
        Tap("Delete");
        Assert.Null(MainMenuManager.instance.menuGunSaveData);
        Start();
        Assert.Equal("- - - - - - - M4@7", Wall);
        Assert.True(MenuStage.current!.houseGun.activeSelf);

        System.Numerics.Vector2 At(string slot) => Pointers.CenterOf(ScriptedInput.Find(slot)!.sceneObject);
    }

    [Fact]
    public void A_rack_that_cannot_be_read_is_left_as_it_is()
    {
        Assert.True(online.Get(online.Online.UpdateUserData("Rack_0", """{"unlocked":true,"gunSlotDatas":7}""")));
        Start();
        Enter();
        Assert.True(ScriptedInput.Reads("can't be read"));
        Assert.Null(ScriptedInput.Find("Slot 1"));
        Assert.Null(ScriptedInput.Find("Buy Rack"));
    }
}
