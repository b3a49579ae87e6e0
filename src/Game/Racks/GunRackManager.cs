using Tolerance.Engine.UI;

namespace Tolerance.Game;

/// <summary>The rack room's current mode.</summary>
public enum RackMode { Closed, Browsing, GunChosen, Saving, Saved, Customising }

/// <summary>
/// The rack room, where the player's saved builds hang. The manager and its UI are persistent; the room is loaded and unloaded with its scene.
/// </summary>
public sealed partial class GunRackManager : Singleton<GunRackManager>
{
    /// <summary>The room in the current scene.</summary>
    private GunRackSceneManager? room;
    private RackMode currentMode;
    private GunRackSlot? markedSlot;

    public Camera? gunRackCamera => room.IsAlive() ? room.gunRackCamera : null;
    public GunRack? currentGunRack { get; private set; }
    /// <summary>The room is shown and no other page covers it.</summary>
    public bool opened => gunRackCanvas.enabled;

    /// <summary>Determines what the page shows; setting it refreshes the UI.</summary>
    public RackMode mode { get => currentMode; private set { currentMode = value; Refresh(); } }

    /// <summary>Input is enabled. False while the camera moves or a gun is being saved.</summary>
    public bool interactableClick { get => pageInput.interactable; private set => pageInput.interactable = value; }

    public Task Initialize()
    {
        AreaRouter.instance.Register(GameArea.GunRacks, Show, End);
        UIManager shell = UIManager.instance;
        shell.IndividualCanvasAspectHandling(gunRackCanvas);
        shell.notchedUI.Add(gunRackSafeArea);
        SubscribeToOnline();
        World.Quitting += StoreMoves;
        closeGunRackButton.onClick.AddListener(StepBack);
        enterCustomizeButton.onClick.AddListener(EnterCustomize);
        exitCustomizeButton.onClick.AddListener(ExitCustomize);
        buildFirstGunButton.OnClick(AudioManager.instance.PlayButton1SFX, () => WorkshopManager.instance.OnOpenWorkshop());
        resetRackButton.OnClick(AudioManager.instance.PlayButton1SFX, () => AskToReset(currentGunRack!.rackIndex));
        leftButton.onClick.AddListener(() => ChangeToNeighbour(-1));
        rightButton.onClick.AddListener(() => ChangeToNeighbour(1));
        for (int i = 0; i < paginationList.Count; i++)
        {
            int rack = i;
            paginationList[i].GetComponentInParent<Button>()!.onClick.AddListener(() => ChangeGunRack(rack));
        }
        for (int i = 0; i < slotOverlays.Count; i++)
        {
            int slot = i;
            slotOverlays[i].button.onClick.AddListener(() => OnSlotClicked(currentGunRack!.currentRackStyle.gunSlots[slot]));
            (slotOverlays[i].dragged, slotOverlays[i].dropped) = (PickUp, Drop);
        }
        shell.editGunButton.onClick.AddListener(OnGoWorkshop);
        shell.gunDisplayToggle.onValueChanged.AddListener(on =>
        {
            if (highlightSlot is { } slot) ToggleGunDisplayValue(slot, on).Forget("Choosing the menu's gun");
        });
        return Task.CompletedTask;
    }

    protected override void Ended()
    {
        World.Quitting -= StoreMoves;
        UnsubscribeFromOnline();
    }

    /// <summary>The back button: deselects the gun, or leaves the room.</summary>
    private void StepBack()
    {
        AudioManager.instance.PlayButtonBack();
        if (mode == RackMode.GunChosen) UIManager.instance.HideNaviUI();
        else Leave(AreaRouter.instance.Return()).Forget("Leaving the racks");
    }

    /// <summary>A slot was clicked or activated by key.</summary>
    private void OnSlotClicked(GunRackSlot slot)
    {
        switch (mode)
        {
            case RackMode.Browsing: slot.OnGunRackHighlight(); break;
            case RackMode.Saving: slot.OnGunRackSave(gunToSave!); break;
            case RackMode.Customising: Carry(slot); break;
        }
    }

    private void Refresh()
    {
        bool inTutorial = GameManager.instance.tutorialActive, open = currentGunRack is { unlocked: true };
        rackNameText.text = mode == RackMode.Saving ? "Save to rack" : currentGunRack is { } rack ? RackTable[rack.rackIndex].DisplayName : "";
        closeGunRackButton.SetActive(mode is not (RackMode.Saved or RackMode.Customising) && !inTutorial);
        // Without a gun on the wall the tutorial could not go on.
        enterCustomizeButton.SetActive(mode == RackMode.Browsing && open && pick is null && !inTutorial);
        ftueGO.SetActive(mode == RackMode.Browsing && inTutorial && currentGunRack is { } shown && HoldsGuns(shown.gunRackData));
        customizePanel.SetActive(mode == RackMode.Customising);
        paginationGO.SetActive(mode is RackMode.Browsing or RackMode.Saving);
        saveToRackPopUp.SetActive(mode == RackMode.Saving || pick is not null && mode == RackMode.Browsing);
        saveToRackText.text = pick?.Prompt ?? $"Choose a slot for your {gunToSave?.displayName}.";
        UpdatePaginationUI();
        // The chosen gun's profile takes the place of the balances. After a save the room closes by itself: no shop may open from them meanwhile.
        if (opened) UIManager.instance.TogglePlayerCashGoldCanvas(mode is not (RackMode.GunChosen or RackMode.Saved));
        // The panel waits until the camera has arrived at the rack.
        SetBuyRackPanelState(interactableClick && mode is RackMode.Browsing or RackMode.Saving && currentGunRack is { unlocked: false });
        noGunsPanel.SetActive(mode == RackMode.Browsing && open && !activeGunData.Exists(HoldsGuns));
        UpdateSlotOverlays();
    }

    /// <summary>Updates the overlays for the current rack and mode.</summary>
    private void UpdateSlotOverlays()
    {
        RackStyle? rack = mode != RackMode.Closed && currentGunRack.IsAlive() && currentGunRack.unlocked ? currentGunRack.currentRackStyle : null;
        for (int i = 0; i < slotOverlays.Count; i++) slotOverlays[i].Follow(i < rack?.GetSlotSize() ? rack.gunSlots[i] : null, gunRackCamera);
        if (rack is null) return;
        if (mode == RackMode.Saving) rack.OnGunSaving(); else rack.OnGunSavingDone();
        foreach (GunRackSlot slot in rack.gunSlots)
        {
            if (mode == RackMode.Customising) slot.ShowCustomizeUI(); else slot.HideCustomizeUI();
            if (customizeClickedSlot is not null) slot.Swapping();
            bool taken = slot.build is not null;
            slot.overlay!.nameText.text = slot.gunName;
            slot.overlay.button.interactable = mode switch { RackMode.Browsing => taken, RackMode.Saving => true,
                RackMode.Customising => taken || customizeClickedSlot is not null, _ => false };
        }
    }

    /// <summary>The marker stays on the last gun under the pointer until the pointer comes to another slot. A carried gun marks the slot below it.</summary>
    private void UpdateHoverMarker()
    {
        bool carrying = customizeClickedSlot is not null;
        if (carrying || mode is not (RackMode.Browsing or RackMode.Saving)) markedSlot = null;
        foreach (GunSlotOverlay overlay in slotOverlays)
        {
            bool under = overlay.Contains(Input.mousePosition);
            if (carrying && (Focus.visible ? overlay.isHovered : under)) markedSlot = overlay.slot;
            if (!carrying && (overlay.isHovered || under)) markedSlot = overlay.isHovered ? overlay.slot : null;
        }
        foreach (GunSlotOverlay overlay in slotOverlays)
            overlay.slot?.SetHighlightSpriteState(overlay.slot == markedSlot || overlay.slot == highlightSlot || overlay.slot == customizeClickedSlot);
    }

    private static IReadOnlyList<RackEntry> RackTable => GameTables.Shipped.Racks.Racks;
}
