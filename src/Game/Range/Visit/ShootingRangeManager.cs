/*
 * Holds one visit at a time, made up of the gun in hand and the current range object. Initialize
 * wires the buttons and registers with AreaRouter; OnOpenShootingRangeAsync then ends the last
 * visit, equips a gun and travels to the scene. The loaded ShootingRangeObj calls InitConnector
 * from its Start, and ReadyShootingRange picks the rules by range type. CloseShootingRange ends
 * everything, while EndVisit is the part that a change of range shares with it. A null
 * currentShootingRange tells the other methods that no visit is on.
 */
using Tolerance.Engine.UI;
using Tolerance.Game.Guns;
using VantorFPSRuntime.WeaponModules;

namespace Tolerance.Game;

/// <summary>Runs a range visit: loads the range, equips the gun, applies the range's rules and returns to the menu.</summary>
public sealed partial class ShootingRangeManager : Singleton<ShootingRangeManager>, IDecalGate
{
    private const float MinFrameRateForDecals = 30;

    public FPSController fpsController = null!;
    /// <summary>The player's root, moved between firing positions.</summary>
    public Transform fpsControllerHolder = null!;
    public PopupData quitShootingRangePopup = new();
    /// <summary>The entries of the range selector.</summary>
    public List<ShootingRangeData> shootingRanges = [];

    /// <summary>The gun being fired; it is removed at the end of the visit.</summary>
    public GunObject? currentGun { get; private set; }
    /// <summary>
    /// Also null when the gun's object has been destroyed but is still referenced.
    /// </summary>
    public GunID? gunInHand => currentGun.IsAlive() ? currentGun.itemID : null;
    public ShootingRangeObj? currentShootingRange { get; private set; }
    public int currentTrailPosIndex { get; private set; }
    /// <summary>Degrees a second by which rotating targets swing faster, until the next range is opened.</summary>
    public float addTargetSpeed;

    public Task Initialize()
    {
        foreach (Canvas canvas in (Canvas[])[fpsController.fpsCanvas, eventCanvas, pvpCanvas])
            UIManager.instance.IndividualCanvasAspectHandling(canvas);
        // Makes SpawnDecal below decide whether bullets leave decals.
        PhysicsBullet.DecalGate = this;
        fpsController.Initialize();
        PostProcessingManager.instance.ToggleCameraPostProcessing(fpsController.fpsMainCam);
        // The popup's "no" button is the one that leaves the range.
        quitShootingRangePopup.popupNoButtonCallback = Leave;
        quitShootingRangeButton.OnClick(AudioManager.instance.PlayButton1SFX, AskToLeave);
        sceneNaviButton.OnClick(AudioManager.instance.PlayButton1SFX, OpenNavigation);
        previousTrailPosButton.OnClick(AudioManager.instance.PlayButton1SFX, () => OnMoveButton(PreviousTrailPos));
        nextTrailPosButton.OnClick(AudioManager.instance.PlayButton1SFX, () => OnMoveButton(NextTrailPos));
        range2SpawnTargetButton.OnClick(AudioManager.instance.PlayButton1SFX, SpawnRandomFractureObject);
        UIManager.instance.shootingRangeCloseSceneNavi.onClick.AddListener(CloseNavigation);
        keysButton.OnClick(AudioManager.instance.PlayButton1SFX, () => ShowKeys(!keysUI.activeSelf));
        foreach (Button back in goBackToMenu)
            back.OnClick(AudioManager.instance.PlayButton1SFX, () =>
            {
                // Duel progress is counted by these buttons only; leaving through the quit popup
                // doesn't add to the mission.
                DailyMissionsManager.instance.UpdateMissionProgress(MissionNames.Duel, 1);
                Leave();
            });
        BindEvents();
        World.FocusChanged += PauseOnFocusLoss;
        // The player and the run's HUD outlive the scene, and a duel's search would go on until it is unloaded.
        AreaRouter.instance.Register(GameArea.Range, Show, () =>
        {
            CloseShootingRange();
            fpsControllerHolder.SetActive(false);
        });
        fpsControllerHolder.SetActive(false);
        return Task.CompletedTask;
    }

    /// <summary>
    /// Undoes the subscription made in Initialize, so that the event doesn't call a manager that
    /// has ended.
    /// </summary>
    protected override void Ended() => World.FocusChanged -= PauseOnFocusLoss;

    public void OnOpenShootingRange(SceneId scene) => OpenShootingRangeAsync(scene).Forget("Opening the range");

    /// <summary>Goes to a range with the chosen gun.</summary>
    public async Task OpenShootingRangeAsync(SceneId scene)
    {
        Log.Info("await onopenshootingrangeasync");
        await OnOpenShootingRangeAsync(scene);
        Log.Info("await onopenshootingrangeasync complete");
    }

    private async Task OnOpenShootingRangeAsync(SceneId scene)
    {
        // Has to be read before EndVisit, which sets currentShootingRange to null. It is set only
        // if the wanted scene is the one already open.
        ShootingRangeObj? loaded = currentShootingRange.IsAlive() && Scenes.Current == scene.GetSceneName() ? currentShootingRange : null;
        EndVisit();
        fpsControllerHolder.SetActive(true);
        // The gun comes before the journey, because the range's start-up reads it, for example to
        // set the force on breakables.
        EquipGunOntoFPSController(GunManager.instance.SpawnShootingRangeGun(GunManager.instance.ChosenBuild));
        addTargetSpeed = 0;
        ToggleTopButtons(true);
        sceneNaviButton.SetActive(!fpsController.isPVPEvent);
        fpsController.screenFlash.ResetFlash();
        await AreaRouter.instance.Go(GameArea.Range, scene);
        if (loaded is not null)
        {
            // The range object's Start doesn't run a second time, so the range is connected by
            // hand, and its wave index still stands where the last visit left it.
            loaded.waveIndex = 0;
            InitConnector(loaded);
        }
        Log.Info("await loadsceneasync completed");
    }

    private void Show(bool shown)
    {
        fpsController.fpsCanvas.enabled = fpsController.fpsMainCam.enabled = shown;
        if (!shown) return;
        UIManager.instance.ClearHideNaviCallBack();
        UIManager.instance.UpdateNaviUI();
    }

    /// <summary>Equips a gun and takes ownership of it: it is destroyed when the visit ends.</summary>
    public void EquipGunOntoFPSController(GunObject? gun)
    {
        // The gun already in hand stays equipped in this case.
        if (gun is null) { Log.Error("No gun to equip."); return; }
        GunObject? last = currentGun;
        fpsController.EquipGun(currentGun = gun);
        // The old gun goes only after the controller has switched to the new one. Equipping the
        // same gun again must not destroy it.
        if (last.IsAlive() && last != gun) SceneObject.Destroy(last.sceneObject);
    }

    /// <summary>The range of the scene that has just been loaded.</summary>
    public void InitConnector(ShootingRangeObj range)
    {
        // Set first, because PlacePlayer and others called from ReadyShootingRange read it.
        currentShootingRange = range;
        ReadyShootingRange(range);
    }

    private void ReadyShootingRange(ShootingRangeObj range)
    {
        fpsController.ToggleFPSControls(range.controlConfig);
        range.setUpCamera?.Invoke(fpsController.fpsMainCam);
        PlacePlayer(range.trailStartIndex);
        range2SpawnTargetButton.SetActive(range.rangeType == ShootingRangeType.RANGE_2);
        pvpEventUIHolder.SetActive(range.isPVPMode);
        ListLeaveKey(!(range.isTimed && GameManager.instance.tutorialActive));
        // Timed ranges are all the events and the trials. With those, RANGE_1 and RANGE_2 handled,
        // only PVP reaches the last branch.
        if (range.isTimed) ReadyEvent(range);
        else if (range.rangeType == ShootingRangeType.RANGE_1) ReadyPractice(range);
        else if (range.rangeType == ShootingRangeType.RANGE_2) SpawnRandomFractureObject();
        else ReadyDuel(range);
    }

    /// <summary>No menu or popup that needs the cursor is open.</summary>
    public bool isPlaying => currentShootingRange is not null && !pausedUI.activeSelf && !eventResultBG.activeSelf && !trialsResultBG.activeSelf
        && !trialsStartingPopup.activeSelf && !SettingsManager.instance.settingCanvas.enabled
        && UIManager.instance is { popup.IsShown: false, navigation.Canvas.enabled: false, login.Canvas.enabled: false };

    private void ListLeaveKey(bool listed)
    {
        // The height below changes by a difference, so hiding the row twice would shrink the card
        // twice. With a card of 200 and a row of 30, hiding gives 170 and showing gives 200 again.
        if (leaveKeyRow.sceneObject.activeSelf == listed) return;
        leaveKeyRow.sceneObject.SetActive(listed);
        var card = (RectTransform)keysUI.transform;
        card.SetHeight(card.size.Y + (listed ? leaveKeyRow.size.Y : -leaveKeyRow.size.Y));
    }

    private void ShowKeys(bool shown)
    {
        keysUI.SetActive(shown);
        keysButton.altShortcut = shown ? KeyCode.Escape : KeyCode.None; // closes the list before it leaves the range
    }

    private void AskToLeave()
    {
        // The order matters: weekly events are timed as well, so they must be matched before
        // isTimed, which then applies only to the trials.
        quitShootingRangePopup.popupDesc = currentShootingRange switch
        {
            { isPVPMode: true } => "This duel won't count, and your entry is spent.",
            { isWeeklyEvent: true } => "This run won't score, and your entry is spent.",
            { isTimed: true } => "The bays you haven't cleared won't be rated.",
            _ => "You'll return to the main menu.",
        };
        UIManager.instance.ShowPopup(quitShootingRangePopup);
    }

    private void Leave()
    {
        fpsController.PVPEventToggle(false);
        OnQuitShootingRange(null);
    }

    /// <summary>Leaves the range for the menu, or for the page of the competition that was played.</summary>
    public void OnQuitShootingRange(Action? callback)
    {
        CloseShootingRange();
        ReturnToMenu(callback).Forget("Leaving the range");
    }

    private static async Task ReturnToMenu(Action? callback)
    {
        Task<bool> travel = WeeklyEventManager.instance.EventActive ? WeeklyEventManager.instance.ReturnFromRun()
            : PVPEventManager.instance.pvpEventActive ? PVPEventManager.instance.ReturnToPVPEvent()
            : AreaRouter.instance.Go(GameArea.Menu);
        // If the journey didn't succeed, the menu steps and the callback are skipped.
        if (!await travel) return;
        AudioManager.instance.PlayWoosh();
        UIManager.instance.RefreshPlayerCashOverrideCanvas();
        MainMenuManager.instance.Step4Ftue();
        callback?.Invoke();
    }

    /// <summary>Ends the visit and stops everything that it started.</summary>
    public void CloseShootingRange()
    {
        // Can run twice for one visit, first from OnQuitShootingRange and again from the callback
        // registered with AreaRouter, so its steps must cope with a gun and a range that are
        // already gone. The trigger is released in EndVisit, while the gun still exists.
        EndVisit();
        fpsController.UnequipGun();
        SceneObject.Destroy(currentGun.IsAlive() ? currentGun.sceneObject : null);
        currentGun = null;
        fpsController.fpsCanvas.enabled = fpsController.fpsMainCam.enabled = pvpCanvas.enabled = false;
    }

    private void EndVisit()
    {
        fpsController.OnShootButtonUp();
        trailTween?.Kill();
        // CloseRangeSelector does nothing without a current range, so the range may only be set to
        // null at the end.
        CloseRangeSelector();
        ShowKeys(false);
        CloseEvent();
        CloseDuel();
        if (currentShootingRange.IsAlive())
        {
            // Routines stop before the targets are killed, so that no waiting wave or bonus target
            // rises afterwards.
            currentShootingRange.StopAllRoutines();
            foreach (ShootingRangeTarget target in currentShootingRange.AllTargets) target.Kill();
        }
        currentShootingRange = null;
    }

    /// <summary>Skips decals while the frame rate is low, unless that is due to a frame cap.</summary>
    public bool SpawnDecal()
    {
        // Without a cap 30 frames are needed. A cap of 60 gives min(30, 54) = 30, while a cap of
        // 30 gives 27, so a game held at its cap still shows decals despite small dips.
        float needed = Screen.targetFrameRate > 0 ? MathF.Min(MinFrameRateForDecals, Screen.targetFrameRate * 0.9f) : MinFrameRateForDecals;
        // A rate of 0 counts as not measured yet and lets decals through.
        return Graphics.framesPerSecond == 0 || Graphics.framesPerSecond >= needed;
    }
}
