using Tolerance.Engine.UI;
using Tolerance.Game.Guns;
using Tolerance.Game.Online;

namespace Tolerance.Game;

/// <summary>The rack room's current mode.</summary>
public enum RackUse { Closed, Browsing, GunChosen, Saving, Saved, Customising }

/// <summary>
/// The rack room, where the player's saved builds hang. The manager and its UI are persistent; the room is loaded and unloaded with its scene.
/// </summary>
public sealed partial class GunRackManager : Singleton<GunRackManager>
{
    /// <summary>The room in the current scene.</summary>
    private GunRackSceneManager? room;
    private RackUse use_;

    public Camera? gunRackCamera => room.IsAlive() ? room.gunRackCamera : null;
    public GunRack? currentGunRack { get; private set; }
    /// <summary>The room is shown and no other page covers it.</summary>
    public bool opened => gunRackCanvas.enabled;

    /// <summary>Determines what the page shows; setting it refreshes the UI.</summary>
    public RackUse use { get => use_; private set { use_ = value; Refresh(); } }

    /// <summary>Input is enabled. False while the camera moves or a gun is being saved.</summary>
    public bool interactableClick { get => pageInput.interactable; private set => pageInput.interactable = value; }

    public Task Initialize()
    {
        Roads.instance.Furnish(Area.GunRacks, Show, End);
        UIManager shell = UIManager.instance;
        shell.IndividualCanvasAspectHandling(gunRackCanvas);
        shell.notchedUI.Add(gunRackSafeArea);
        JoinOnline();
        closeGunRackButton.onClick.AddListener(StepBack);
        enterCustomizeButton.onClick.AddListener(EnterCustomize);
        exitCustomizeButton.onClick.AddListener(ExitCustomize);
        BindBareWall();
        buyRackButton.button.onClick.AddListener(() => Wait.Forget(BuyRack(currentGunRack!.rackIndex), "Buying a rack"));
        resetRackButton.OnClick(AudioManager.instance.PlayButton1SFX, () => AskToReset(currentGunRack!.rackIndex));
        leftButton.onClick.AddListener(() => ChangeGunRack(currentGunRack!.rackIndex - 1));
        rightButton.onClick.AddListener(() => ChangeGunRack(currentGunRack!.rackIndex + 1));
        for (int i = 0; i < paginationList.Count; i++)
        {
            int rack = i;
            paginationList[i].GetComponentInParent<Button>()!.onClick.AddListener(() => ChangeGunRack(rack));
        }
        for (int i = 0; i < slotMarks.Count; i++)
        {
            int slot = i;
            slotMarks[i].button.onClick.AddListener(() => Touch(currentGunRack!.gunSlots[slot]));
            slotMarks[i].deleteGunRack.onClick.AddListener(() => AskToDelete(currentGunRack!.gunSlots[slot]));
            (slotMarks[i].dragged, slotMarks[i].dropped) = (PickUp, Drop);
        }
        shell.editGunButton.onClick.AddListener(OnGoWorkshop);
        shell.gunDisplayToggle.onValueChanged.AddListener(on =>
        {
            if (highlightSlot is { } slot) ToggleGunDisplayValue(slot, on).Forget("Choosing the menu's gun");
        });
        return Task.CompletedTask;
    }

    protected override void Ended() => LeaveOnline();

    /// <summary>The back button: deselects the gun, cancels a move, ends customising, or leaves the room.</summary>
    private void StepBack()
    {
        AudioManager.instance.PlayButtonBack();
        if (use == RackUse.GunChosen) UIManager.instance.HideNaviUI();
        else if (customizeClickedSlot is not null) PutBack();
        else if (use == RackUse.Customising) ExitCustomize();
        else Leave(Roads.instance.Return()).Forget("Leaving the racks");
    }

    /// <summary>A slot was clicked or activated by key.</summary>
    private void Touch(GunRackSlot slot)
    {
        switch (use)
        {
            case RackUse.Browsing: ShowHighlight(slot); break;
            case RackUse.Saving: OnGunRackSave(slot); break;
            case RackUse.Customising: Carry(slot); break;
        }
    }

    private void Refresh()
    {
        bool guided = GameManager.instance.tutorialActive, open = currentGunRack is { unlocked: true };
        rackNameText.text = use == RackUse.Saving ? "Save to rack" : use == RackUse.GunChosen ? highlightSlot!.gunName : currentGunRack is { } rack
            ? RackTable[rack.rackIndex].DisplayName : "";
        closeGunRackButton.SetActive(use != RackUse.Saved && !guided);
        enterCustomizeButton.SetActive(use == RackUse.Browsing && open && pick is null && !guided);
        customizePanel.SetActive(use == RackUse.Customising);
        paginationGO.SetActive(use is RackUse.Browsing or RackUse.Saving);
        saveToRackPopUp.SetActive(use == RackUse.Saving || pick is not null && use == RackUse.Browsing);
        saveToRackText.text = pick?.Prompt ?? $"Choose a slot for your {NameOf(savedBuild?.Gun)}.";
        UpdatePaginationUI();
        SetBuyRackPanelState(use is RackUse.Browsing or RackUse.Saving && currentGunRack is { unlocked: false });
        ShowBareWall();
        ShowMarks();
    }

    /// <summary>Updates the overlays for the current rack and mode.</summary>
    private void ShowMarks()
    {
        for (int i = 0; i < slotMarks.Count; i++)
        {
            GunSlotMarks marks = slotMarks[i];
            GunRackSlot? slot = use is not (RackUse.Closed or RackUse.GunChosen) && currentGunRack.IsAlive() && currentGunRack.unlocked
                && i < currentGunRack.gunSlots.Count ? currentGunRack.gunSlots[i] : null;
            marks.Follow(slot, gunRackCamera);
            if (slot is null) continue;
            bool taken = slot.build is not null, changing = use is RackUse.Saving or RackUse.Customising;
            marks.chosen = slot == highlightSlot || slot == customizeClickedSlot;
            marks.nameText.text = slot.gunName;
            marks.saveSlot.SetActive(use == RackUse.Saving && !taken);
            marks.moveGunRack.SetActive(changing && (taken || use == RackUse.Customising));
            marks.deleteGunRack.SetActive(use == RackUse.Customising && taken && customizeClickedSlot is null);
            marks.button.interactable = use switch { RackUse.Browsing => taken, RackUse.Saving => true,
                RackUse.Customising => taken || customizeClickedSlot is not null, _ => false };
        }
    }

    private static IReadOnlyList<RackEntry> RackTable => GameTables.Shipped.Racks.Racks;

    private static string NameOf(GunID? gun) => gun is { } known ? GunManager.instance.GetGunData(known)!.displayName : "";
}
