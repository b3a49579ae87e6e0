using System.Numerics;
using Tolerance.Engine.UI;
using Tolerance.Game.Online;

namespace Tolerance.Game;

/// <summary>Selecting a gun: its profile and destinations.</summary>
public sealed partial class GunRackManager
{
    /// <summary>How near the camera comes to the chosen gun, in metres.</summary>
    private const float CloseUpDistance = 2.1f;

    /// <summary>The slot of the chosen gun.</summary>
    public GunRackSlot? highlightSlot { get; private set; }

    internal void ShowHighlight(GunRackSlot slot)
    {
        AudioManager.instance.PlayHighlightGun();
        highlightSlot = slot;
        if (pick is { } asked)
        {
            UseHighlightedGun();
            UpdateSlotOverlays();
            asked.Chosen(slot);
            return;
        }
        mode = RackMode.GunChosen;
        UIManager shell = UIManager.instance;
        shell.ShowNaviUI(enableLoading: true, sceneNaviButton: false);
        shell.statsRadarChart.GetStoredGunData(slot);
        shell.gunDisplayToggle.SetIsOnWithoutNotify(IsOnMenu(slot));
        MoveCameraToHighlight(slot);
    }

    /// <summary>Brings the chosen gun to the centre of the area that its profile and the navigation strip leave free.</summary>
    private void MoveCameraToHighlight(GunRackSlot slot)
    {
        Span<Vector3> profile = stackalloc Vector3[4];
        ((RectTransform)UIManager.instance.statsRadarChart.transform).GetWorldCorners(profile);
        Vector3 freeCenter = new(profile[0].X / 2, (profile[0].Y + Screen.height) / 2, CloseUpDistance);
        Transform view = gunRackCamera!.transform;
        view.TweenPosition(view.position + slot.transform.position - gunRackCamera.ScreenToWorld(freeCenter), cooldownTime);
    }

    /// <summary>Deselects the gun.</summary>
    public void HideHighlight()
    {
        if (highlightSlot is null) return;
        highlightSlot = null;
        if (mode != RackMode.GunChosen) { UpdateSlotOverlays(); return; }
        mode = RackMode.Browsing;
        gunRackCamera?.transform.TweenPosition(currentGunRack!.goToGunRangeCamPos.position, cooldownTime);
    }

    private static bool IsOnMenu(GunRackSlot slot) =>
        MainMenuManager.instance.menuGunSaveData is { } menu && (menu.rackIndex, menu.rackSlotIndex) == (slot.myGunRack.rackIndex, slot.slotIndex);

    private static MenuGunSaveData ChoiceOf(GunRackSlot? slot) =>
        slot is null ? new() : new() { selectedGun = true, rackIndex = slot.myGunRack.rackIndex, rackSlotIndex = slot.slotIndex };

    private static void SetMenuGun(GunRackSlot? slot) => MainMenuManager.instance.SetNewGunDisplayMenu(ChoiceOf(slot));

    /// <summary>Saves the choice of menu gun in the background.</summary>
    private static void StoreMenuGun() =>
        PlayFabManager.instance.SaveMenuGunWithRetry(MainMenuManager.instance.menuGunSaveData ?? new()).Forget("Saving the menu's gun");

    /// <summary>Handles the menu gun toggle. Reverts it if saving fails.</summary>
    private async Task ToggleGunDisplayValue(GunRackSlot slot, bool value)
    {
        UIManager shell = UIManager.instance;
        AudioManager.instance.PlayButton1SFX();
        bool saved;
        using (shell.ShowWaiting()) saved = await PlayFabManager.instance.SaveMenuGunPreferences(ChoiceOf(value ? slot : null));
        if (saved) SetMenuGun(value ? slot : null);
        else shell.ShowTryAgain();
        shell.gunDisplayToggle.SetIsOnWithoutNotify(IsOnMenu(slot));
    }
}
