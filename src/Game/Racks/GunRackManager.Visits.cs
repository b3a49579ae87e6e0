using Tolerance.Engine.UI;
using Tolerance.Game.Guns;

namespace Tolerance.Game;

/// <summary>A page that sends the player to the racks for a gun.</summary>
/// <param name="Prompt">What to choose a gun for.</param>
/// <param name="Chosen">The player has chosen the gun in this slot.</param>
/// <param name="Plain">He goes with a gun that hangs nowhere; null where only a gun of the racks will do.</param>
public sealed record GunPick(string Prompt, Action<GunRackSlot> Chosen, Action<GunSlotData>? Plain = null);

/// <summary>The ways into the room and out of it.</summary>
public sealed partial class GunRackManager
{
    /// <summary>Where the next visit begins.</summary>
    private int lastPageIndex;
    /// <summary>What the player comes for.</summary>
    private RackUse coming;
    private GunPick? pick;

    /// <summary>A gun of a rack lies on the bench; when it is saved or put away the player goes on here.</summary>
    public bool editGun { get; private set; }

    /// <summary>Opens the room to look at the racks.</summary>
    public void OpenGunRack()
    {
        pick = null;
        Come(RackUse.Browsing);
    }

    /// <summary>Opens the room to let the player choose a gun for the page that he comes from.</summary>
    public void PickGun(GunPick pick)
    {
        this.pick = pick;
        // Not before a bare wall while guns hang on another.
        if (!HoldsGuns(activeGunData[lastPageIndex])) lastPageIndex = Math.Max(0, activeGunData.FindIndex(HoldsGuns));
        Come(RackUse.Browsing);
    }

    private void Come(RackUse use)
    {
        coming = use;
        Roads.instance.Visit(Area.GunRacks).Forget("Opening the rack room");
    }

    /// <summary>The room has been built anew.</summary>
    internal void OnSceneLoaded(GunRackSceneManager room)
    {
        Log.Info("after load scene is called");
        this.room = room;
        pool = new GunDisplayPool(new SceneObject("Guns In Store", room.transform).transform);
        PostProcessingManager.instance.ToggleCameraPostProcessing(room.gunRackCamera);
        LightingManager.instance.gunRackLight = room.room;
        for (int i = 0; i < room.activeGunRack.Count; i++) room.activeGunRack[i].Initialize(i, activeGunData[i]);
        currentGunRack = null;
    }

    /// <summary>Shows the room to a player who comes in, or hides it when he goes.</summary>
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
        UIManager.instance.AssignHideNaviCallback(HideHighlight);
        UIManager.instance.UpdateNaviUI();
        if (currentGunRack.IsAlive() && coming == RackUse.Closed) { Refresh(); return; } // back from a page that lay over the room
        AudioManager.instance.PlayWoosh2();
        editGun &= coming == RackUse.Saving;
        (highlightSlot, customizeClickedSlot) = (null, null);
        (use, coming) = (coming == RackUse.Closed ? RackUse.Browsing : coming, RackUse.Closed);
        StartRoutine(Enter());
        GuideNewPlayer();
    }

    /// <summary>Leaves the room for the menu.</summary>
    public void CloseGunRack() => Leave(Roads.instance.Go(Area.Menu)).Forget("Leaving the racks");

    private static async Task Leave(Task<bool> road)
    {
        if (!await road || Roads.instance.Current != Area.Menu) return;
        if (GameManager.instance.tutorialActive) MainMenuManager.instance.Step2Ftue();
        else MainMenuManager.instance.Step4Ftue();
    }

    /// <summary>A new player comes back to his first gun on the wall, and is shown what to do with it.</summary>
    private void GuideNewPlayer()
    {
        ftueGO.SetActive(false);
        if (!GameManager.instance.tutorialActive || use != RackUse.Browsing) return;
        ftueText.alpha = 0;
        ftueGO.SetActive(true);
        ftueGO.DoExpandUIAnimation(0.04f, () => Tweens.To(() => ftueText.alpha, a => ftueText.alpha = a, 1, 0.02f, ftueText, "alpha"));
        MainMenuManager.instance.Step3Ftue();
    }

    /// <summary>The player has left for good.</summary>
    private void End()
    {
        StopAllRoutines();
        (highlightSlot, customizeClickedSlot) = (null, null);
        (use, pick, lastPageIndex) = (RackUse.Closed, null, 0);
    }

    /// <summary>Takes the chosen gun back to the bench.</summary>
    private void OnGoWorkshop()
    {
        TakeGunAlong();
        editGun = true;
        WorkshopManager.instance.PrepEditGun(GunManager.instance.ChosenBuild);
    }

    /// <summary>Makes the highlighted gun the one for ranges, the simulator and the bench.</summary>
    public void TakeGunAlong() { if (highlightSlot?.gunDisplay is { } gun) GunManager.instance.ChosenBuild = gun.build; }
}
