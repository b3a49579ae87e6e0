using System.Numerics;
using Tolerance.Engine.UI;
using Tolerance.Game.Guns;
using Tolerance.Game.Online;

namespace Tolerance.Game;

/// <summary>Selecting a gun: its close-up, profile and destinations.</summary>
public sealed partial class GunRackManager
{
    private const float ApproachSeconds = 0.3f, MinCameraDistance = 0.9f;

    /// <summary>The slot of the chosen gun.</summary>
    public GunRackSlot? highlightSlot { get; private set; }

    private void ShowHighlight(GunRackSlot slot)
    {
        if (slot.gunDisplay is null) return; // its build can't be read
        AudioManager.instance.PlayHighlightGun();
        highlightSlot = slot;
        if (pick is { } asked)
        {
            UseHighlightedGun();
            UpdateSlotOverlays();
            asked.Chosen(slot);
            return;
        }
        ftueGO.SetActive(false);
        mode = RackMode.GunChosen;
        UIManager shell = UIManager.instance;
        shell.ShowNaviUI(between: false);
        shell.statsRadarChart.GetStoredGunData(slot.myGunRack.rackIndex, slot.slotIndex);
        shell.gunDisplayToggle.SetIsOnWithoutNotify(IsOnMenu(slot));
        Approach(slot);
    }

    /// <summary>Deselects the gun and moves the camera back.</summary>
    public void HideHighlight()
    {
        if (highlightSlot is null) return;
        highlightSlot = null;
        if (mode != RackMode.GunChosen) { UpdateSlotOverlays(); return; }
        mode = RackMode.Browsing;
        gunRackCamera?.transform.TweenPosition(currentGunRack!.goToGunRangeCamPos.position, ApproachSeconds);
    }

    /// <summary>Frames the gun in the screen area not covered by the profile and the navigation strip.</summary>
    private void Approach(GunRackSlot slot)
    {
        UISystem.LayOut();
        Span<Vector3> corners = stackalloc Vector3[4];
        chosenGunFrame.GetWorldCorners(corners);
        Vector2 low = new Vector2(corners[0].X, corners[0].Y) / Screen.size, high = new Vector2(corners[2].X, corners[2].Y) / Screen.size;
        Camera view = gunRackCamera!;
        // The frame's world size at one metre gives the distance at which the gun fits.
        Vector3 shown = view.ViewportToWorld(new(high, 1)) - view.ViewportToWorld(new(low, 1)), size = slot.gunDisplay!.bounds.Size;
        float distance = MathF.Max(MinCameraDistance, MathF.Max(size.Z / shown.X, size.Y / shown.Y));
        Vector3 offset = view.ViewportToWorld(new((low + high) / 2, distance)) - view.transform.position;
        view.transform.TweenPosition(slot.transform.position - offset, ApproachSeconds);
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

    // The game doesn't call this: it reads GunManager.ChosenBuild.
    public GunDisplay highlightedGunDisplay => GunManager.instance.display;
}
