/*
 * Stages the gun rack screen in its different modes: browsing, a chosen gun, saving, customising
 * and buying a rack. Each public method calls Make, which builds the screen, the room and its
 * camera and hangs the guns, and then only switches panels and texts. Make also returns the marks
 * of the slots in the same order as Hung, so the methods can use one index for both.
 */
using System.Numerics;
using Tolerance.Backend.Data;
using Tolerance.Content.Rooms;
using Tolerance.Content.Screens;
using Tolerance.Content.Screens.Racks;
using Tolerance.Engine;
using Tolerance.Engine.UI;
using Tolerance.Game;
using Tolerance.Game.Guns;

namespace Tolerance.Showroom.Screens;

internal static class RackStand
{
    /// <summary>
    /// One entry for each slot of the first rack, in slot order; null leaves the slot empty.
    /// </summary>
    private static readonly (GunID Gun, int Taste, CamoID Main, CamoID? Second)?[] Hung =
    [
        (GunID.M4, 1, CamoID.FDE, null), (GunID.AK, 0, CamoID.DEFAULT, null), (GunID.M2010, 1, CamoID.WOODLAND, null), (GunID.MPX, 2, CamoID.DEFAULT, null),
        (GunID.MB590, 1, CamoID.DEFAULT, null), null, (GunID.M1911, 1, CamoID.COPPER, null), null,
    ];

    /// <summary>
    /// The argument is the zero-based rack in view. Only rack 0 gets slot marks, so with another
    /// one the returned list is empty.
    /// </summary>
    private static (GunRackManager Racks, List<GunSlotMarks> Slots) Make(int shown = 0)
    {
        // Balances are asked for only when a later rack is in view, as in Buying, where a price is
        // shown.
        Stand.Begin(balances: shown > 0);
        RackEntry[] all = [.. GameTables.Shipped.Racks.Racks];
        var racks = new SceneObject(nameof(GunRackManager)).AddComponent<GunRackManager>();
        RackScreen.Build(racks, all.Length);
        Stand.Follow(racks.gunRackCanvas);
        SceneObject room = Assets.Instantiate(RackRoom.Basement);
        Camera view = racks.gunRackCamera = new SceneObject("Rack Camera").AddComponent<Camera>();
        (view.fieldOfView, view.leastAspect, view.vignette) = (RackRoom.FieldOfView, 16f / 9, 0.3f);
        view.transform.localPosition = RackRoom.CameraPlace(shown);
        // Lights the first rack only, so a later one in view stays dark. The room must hold a rack
        // object for each table entry, named from 1.
        for (int i = 0; i < all.Length; i++) room.transform.Find($"Rack {i + 1}")!.sceneObject.GetComponent<RackLamp>()!.isLit = i < 1;
        racks.rackNameText.text = all[shown].DisplayName;
        (racks.paginationList[shown].fontSize, racks.paginationList[shown].color) = (60, Color.white);
        // There is nothing to the left of the first rack.
        racks.leftButton.sceneObject.SetActive(shown > 0);
        var marks = new List<GunSlotMarks>();
        for (int i = 0; i < Hung.Length; i++)
        {
            // Guns hang on the first rack whichever one the camera looks at.
            Transform slot = room.transform.Find($"Rack 1")!.Find($"Slot {i + 1}")!;
            // Added before the check for an empty slot, so that empty slots get marks too and the
            // positions keep matching Hung.
            if (shown == 0) marks.Add(RackScreen.Slot(racks, slot, view));
            if (Hung[i] is not { } build) continue;
            GunDisplay gun = Builds.Display(build.Gun, build.Taste, build.Main, build.Second);
            gun.transform.SetParent(slot, keepWorldPose: false);
            // Shifts the gun by its own centre in depth, so that thick and thin guns alike sit
            // centred on the slot plane.
            gun.transform.localPosition = new(0, 0, -gun.bounds.Center.Z);
        }
        return (racks, marks);
    }

    public static void Browsing()
    {
        (_, List<GunSlotMarks> slots) = Make();
        // Position 2 is the M2010 in Hung, and the name written below has to match it.
        slots[2].highlightGunRack.SetActive(true);
        slots[2].nameText.text = "M2010";
    }

    /// <summary>The strip belongs to the shell; here it stands over the racks with the gun's profile.</summary>
    public static void Chosen()
    {
        (GunRackManager racks, List<GunSlotMarks> slots) = Make();
        slots[0].highlightGunRack.SetActive(true);
        slots[0].nameText.text = "M4";
        // The rack's own buttons and page marks make way for the strip. The array is typed as
        // Component because the buttons needn't share a closer type.
        foreach (Component hidden in (Component[])[racks.enterCustomizeButton, racks.equipGunRackStyleButton]) hidden.sceneObject.SetActive(false);
        racks.paginationGO.SetActive(false);
        UIManager shell = Stand.Shell;
        // This canvas belongs to the shell and not to the racks, so Make hasn't passed it to
        // Follow. It is also enabled here explicitly.
        Stand.Follow(shell.navigation.Canvas);
        shell.navigation.Canvas.enabled = true;
        (string Name, string Icon)[] places = [("Practice", "range"), ("Simulator", "simulate"), ("Destruction", "warn"), ("Aimbot", "aim"), ("Moving targets", "next"), ("Melons", "life"), ("Trials", "stats")];
        foreach ((string name, string icon) in places)
        {
            SceneNaviButton place = Assets.Instantiate("Scene Navi Button Prefab", shell.navigation.Cards).GetComponent<SceneNaviButton>()!;
            (place.sceneNameText.text, place.sceneIcon.sprite) = (name, Icons.Sprite(icon));
            // No card is marked as the current place.
            place.currentObj.SetActive(false);
        }
        UI_StatsRadarChart profile = GunProfilePanel.Build(shell.navigation.Strip);
        profile.At(Corner.BottomRight, Style.MarginSide, 320, GunProfilePanel.Width, GunProfilePanel.Height);
        profile.EnableGunProfile();
        // Uses the base stats of the plain M4, not of the customised one on the rack. Without the
        // animation the chart stands at its final values at once.
        profile.ApplyGunStats(Stand.Guns.GetGunData(GunID.M4)!.baseStats, GunID.M4, animateFromZero: false);
    }

    public static void Saving()
    {
        (GunRackManager racks, List<GunSlotMarks> slots) = Make();
        racks.saveToRackPopUp.SetActive(true);
        racks.saveToRackText.text = "Choose a slot for your MCX.";
        racks.rackNameText.text = "Save to rack";
        racks.enterCustomizeButton.sceneObject.SetActive(false);
        racks.equipGunRackStyleButton.sceneObject.SetActive(false);
        // Empty slots, here positions 5 and 7, offer to save; the filled ones offer to move their
        // gun.
        for (int i = 0; i < slots.Count; i++) (Hung[i] is null ? slots[i].saveSlot : slots[i].moveGunRack).SetActive(true);
    }

    public static void Customising()
    {
        (GunRackManager racks, List<GunSlotMarks> slots) = Make();
        racks.customizePanel.sceneObject.SetActive(true);
        racks.enterCustomizeButton.sceneObject.SetActive(false);
        racks.equipGunRackStyleButton.sceneObject.SetActive(false);
        for (int i = 0; i < slots.Count; i++)
        {
            // Unlike in Saving, empty slots show the move mark as well, while only filled ones can
            // be deleted from.
            slots[i].moveGunRack.SetActive(true);
            slots[i].deleteGunRack.sceneObject.SetActive(Hung[i] is not null);
        }
    }

    public static void Buying()
    {
        (GunRackManager racks, _) = Make(shown: 1);
        racks.buyRackPanel.SetActive(true);
        racks.enterCustomizeButton.sceneObject.SetActive(false);
        racks.buyRackButton.nameText.text = "Second wall";
        racks.buyRackButton.slotsText.text = "Room for 8 guns";
        racks.buyRackButton.text.text = "<size=35>BUY</size>  " + Util.GOLD_SPRITE + " 250";
    }
}
