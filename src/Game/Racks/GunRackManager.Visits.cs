using Tolerance.Game.Guns;

namespace Tolerance.Game;

/// <summary>A request from another page to pick a gun from the racks.</summary>
/// <param name="Prompt">The prompt shown while picking.</param>
/// <param name="Chosen">Called with the picked slot.</param>
public sealed record GunPick(string Prompt, Action<GunRackSlot> Chosen);

/// <summary>Entering and leaving the rack room.</summary>
public sealed partial class GunRackManager
{
    /// <summary>The rack at which the next visit starts.</summary>
    private int lastPageIndex;
    /// <summary>The mode in which the room opens next.</summary>
    private RackMode pendingMode;
    private GunPick? pick;

    /// <summary>A saved gun is being edited; saving or discarding it returns to the rack room.</summary>
    public bool editGun { get; private set; }

    /// <summary>Opens the room to look at the racks.</summary>
    public void OpenGunRack()
    {
        pick = null;
        OpenIn(RackMode.Browsing);
    }

    /// <summary>Opens the room to pick a gun for another page.</summary>
    public void PickGun(GunPick pick)
    {
        this.pick = pick;
        OpenIn(RackMode.Browsing);
    }

    private void OpenIn(RackMode openMode)
    {
        pendingMode = openMode;
        AreaRouter.instance.Visit(GameArea.GunRacks).Forget("Opening the rack room");
    }

    /// <summary>Called when the room's scene has loaded.</summary>
    internal void OnSceneLoaded(GunRackSceneManager room)
    {
        Log.Info("after load scene is called");
        this.room = room;
        OnGunRackSceneUnloads();
        PostProcessingManager.instance.ToggleCameraPostProcessing(room.gunRackCamera);
        LightingManager.instance.gunRackLight = room.room;
        for (int i = 0; i < room.activeGunRack.Count; i++) room.activeGunRack[i].Initialize(i, activeGunData[i]);
        currentGunRack = null;
    }

    /// <summary>Shows or hides the room's UI and camera.</summary>
    private void Show(bool shown)
    {
        gunRackCanvas.enabled = shown;
        if (gunRackCamera is { } camera) camera.enabled = shown;
        if (!shown)
        {
            UIManager.instance.HideNaviUI();
            UIManager.instance.ResetPlayerCashGoldCanvasOrder();
            return;
        }
        // Above the page's drag surfaces, or the balances couldn't be clicked.
        UIManager.instance.SetPlayerCashGoldCanvasOrder(gunRackCanvas.sortingOrder + 1);
        UIManager.instance.AssignHideNaviCallback(HideHighlight);
        UIManager.instance.UpdateNaviUI();
        if (currentGunRack.IsAlive() && pendingMode == RackMode.Closed) { Refresh(); return; } // returning from an overlay
        AudioManager.instance.PlayWoosh2();
        editGun &= pendingMode == RackMode.Saving;
        (highlightSlot, customizeClickedSlot) = (null, null);
        (mode, pendingMode) = (pendingMode == RackMode.Closed ? RackMode.Browsing : pendingMode, RackMode.Closed);
        StartRoutine(Enter());
        ShowTutorialHint();
    }

    /// <summary>Leaves the room for the menu.</summary>
    public void CloseGunRack() => Leave(AreaRouter.instance.Go(GameArea.Menu)).Forget("Leaving the racks");

    private static async Task Leave(Task<bool> transition)
    {
        if (!await transition || AreaRouter.instance.Current == GameArea.GunBuilding) return;
        AudioManager.instance.PlayWoosh();
        if (AreaRouter.instance.Current != GameArea.Menu) return;
        if (GameManager.instance.tutorialActive) MainMenuManager.instance.Step2Ftue();
        else MainMenuManager.instance.Step4Ftue();
    }

    /// <summary>During the tutorial, prompts the player to click the saved gun.</summary>
    private void ShowTutorialHint()
    {
        if (!GameManager.instance.tutorialActive || mode != RackMode.Browsing) return;
        ftueText.alpha = 0;
        ftueGO.DoExpandUIAnimation(0.04f, () => Tweens.To(() => ftueText.alpha, ftueText.SetIMGAlpha, 1, 0.02f, ftueText, "alpha"));
        MainMenuManager.instance.Step3Ftue();
    }

    /// <summary>Resets the visit's state when the player leaves the area.</summary>
    private void End()
    {
        StopAllRoutines();
        (highlightSlot, customizeClickedSlot) = (null, null);
        (mode, pick, lastPageIndex) = (RackMode.Closed, null, 0);
    }

    /// <summary>Opens the selected gun in the workshop.</summary>
    public void OnGoWorkshop()
    {
        UseHighlightedGun();
        editGun = true;
        WorkshopManager.instance.PrepEditGun(GunManager.instance.ChosenBuild);
    }

    /// <summary>Makes the highlighted gun the one for ranges, the simulator and the bench.</summary>
    public void UseHighlightedGun() { if (highlightSlot?.gunDisplay is { } gun) GunManager.instance.ChosenBuild = gun.build; }
}
