using System.Numerics;
using Tolerance.Engine.UI;
using Tolerance.Game.Guns;

namespace Tolerance.Game;

/// <summary>The pages of the build screen.</summary>
public enum BenchPage { Parts, Finishes, Reticles, QuickBuild }

/// <summary>The bench: spawning its gun, switching pages and leaving.</summary>
public sealed partial class WorkshopManager
{
    private const float StatsSlideDistance = 460, StripSlideDistance = 260, ListSlideDistance = 640;

    public SceneObject workShopLight = null!;
    public Canvas buildCanvas = null!, basicBuildGunPartsCanvas = null!;
    public RectTransform buildSafeArea = null!, basicBuildGunPartsSafeArea = null!;
    public Text buildGunNameText = null!;
    public Button exitBasicBuildCustomizeSceneButton = null!, saveToRackButton = null!, colorCamoButton = null!, customizeSightReticleButton = null!;
    /// <summary>Points a new player to the save button.</summary>
    public SceneObject saveGunToRack = null!;
    /// <summary>Confirms discarding the build. Its "no" button leaves.</summary>
    public PopupData exitBasicBuildPopup = new();
    [NotCloned] private SlidingPanel categoryStrip = null!, partStrip = null!, statistics = null!, finishList = null!, reticleList = null!, colors = null!;

    public GunObject? activeGun { get; private set; }
    public BenchPage page { get; private set; }
    public bool basicBuildMode => AreaRouter.instance.Current == GameArea.GunBuilding;
    /// <summary>Whether the finish or the reticle page is open.</summary>
    public bool camoChanging => page == BenchPage.Finishes;
    public bool reticleChanging => page == BenchPage.Reticles;

    private void BindBench()
    {
        categoryStrip = new((RectTransform)basicBuildScrollRect.transform, new(0, -StripSlideDistance));
        partStrip = new(basicBuildGunPartsBG, new(ListSlideDistance, 0));
        statistics = new(buildGunStatsUIHolderRect, new(-StatsSlideDistance, 0));
        finishList = new(basicBuildCamoBG, new(ListSlideDistance, 0));
        reticleList = new(basicBuildReticleBG, new(ListSlideDistance, 0));
        colors = new(basicBuildColorBG, new(-StatsSlideDistance, 0));
        exitBasicBuildPopup.popupNoButtonCallback = () => ExitWorkshop(false);
        exitBasicBuildCustomizeSceneButton.OnClick(Sounds.PlayButton1SFX, () => ToggleExitBuildModeUI(true));
        saveToRackButton.OnClick(Sounds.PlayButton1SFX, SaveToRack);
        BindViews();
        BindStatistics();
        BindQuickBuild();
        railSlider.onValueChanged.AddListener(OnDragRailSlider);
    }

    /// <summary>Opens a saved build for editing. Leaving returns to the racks.</summary>
    public void PrepEditGun(GunBuild build) => TakeToBench(build).Forget("Taking a gun to the bench");

    private async Task TakeToBench(GunBuild build)
    {
        if (AreaRouter.instance.IsTransitioning) return;
        PutOnBench(build);
        if (!await AreaRouter.instance.Visit(GameArea.GunBuilding)) ClearBench();
    }

    /// <summary>Discards unsaved changes and goes back to the selection of guns or, with a gun from a rack, to the racks.</summary>
    /// <param name="backToMenu">Goes to the selection in either case.</param>
    public void ExitWorkshop(bool backToMenu)
    {
        if (backToMenu && GunRackManager.instance.editGun) OnOpenWorkshop();
        else AreaRouter.instance.Return().Forget("Leaving the bench");
    }

    private void PutOnBench(GunBuild build)
    {
        ClearBench();
        GunReferenceData entry = Guns.GetGunReferenceData(build.Gun)!;
        activeGun = Guns.SpawnNewGun(build.Gun)!;
        PrebuildParts(activeGun);
        activeGun.Initialize(entry.itemInstanceID, entry.gunLevel, entry.itemCount, build.Gun, entry.unlocked);
        activeGun.transform.SetParent(activeGunHolder.transform, keepWorldPose: false);
        activeGun.Show(build);
    }

    /// <summary>Ends whichever page is open and removes the gun.</summary>
    private void ClearBench()
    {
        if (quickBuildMode) EndCarousel();
        RemoveScopeCamera();
        if (activeGun.IsAlive()) SceneObject.Destroy(activeGun.sceneObject);
        (activeGun, exploded, purchasing) = (null, null, null);
        (page, cameraMode, zoom, currentActiveGunCategoryIndex) = (BenchPage.Parts, BenchCameraMode.Overview, 1, 0);
        (copiedColorPickerHex, buildGunStatsUILastState, swipeDetector.enabled) = (PartFinish.White, true, true);
    }

    /// <summary>Goes to the racks to save the gun. Who comes back finds the bench in the overview.</summary>
    private void SaveToRack()
    {
        (cameraMode, zoom) = (BenchCameraMode.Overview, 1);
        GunRackManager.instance.OnClickSaveToGunRack(activeGun!);
        Guns.CheckForNewGunUnlocked();
    }

    /// <summary>Opens the exit confirmation, or dismisses it unanswered.</summary>
    public void ToggleExitBuildModeUI(bool _state, Action? _callback = null)
    {
        if (_state) UIManager.instance.ShowPopup(exitBasicBuildPopup);
        else UIManager.instance.WithdrawPopup(exitBasicBuildPopup);
        if (_callback is not null) Tweens.After(PopupPanel.OpenSeconds, _callback, this, "exit question");
    }

    private void SetBuildCanvasState(bool shown)
    {
        ShowScenery(shown);
        buildCanvas.enabled = basicBuildGunPartsCanvas.enabled = shown;
        activeGunCam.SetActive(shown);
        activeGunHolder.SetActive(shown);
        carouselController.SetActive(shown);
        swipeDetector.ResetAll();
        ToggleCamoReticlePlayerCashGoldUI(false);
        HideBanner();
        if (shown && activeGun is not null) SetupActiveGunForBuild();
    }

    private void SetupActiveGunForBuild()
    {
        Sounds.PlayWoosh();
        saveGunToRack.SetActive(GameManager.instance.tutorialActive);
        PopulateBasicBuildContent();
        ShowCategory(currentActiveGunCategoryIndex);
        ArriveAtGun();
    }

    /// <summary>Switches page and updates the UI and the camera.</summary>
    private void OpenPage(BenchPage wanted)
    {
        float seconds = reticleChanging || wanted == BenchPage.Reticles ? customizeReticleCamTiming : PageSeconds;
        page = wanted;
        ToggleColorCopyPasteUI(false);
        RefreshPage();
        MoveCamera(seconds);
    }

    /// <summary>Sets the visibility of every element from the current page, camera mode and part.</summary>
    private void RefreshPage()
    {
        GunPartCategoryData category = activeCategory;
        bool parts = page == BenchPage.Parts, building = parts && !inspectMode, fitted = category.activePart is not null;
        buildGunNameText.text = camoChanging ? $"{activeGun!.displayName}  <color=#abb8c0>{category.displayName}</color>" : activeGun!.displayName;
        activeGunHolder.gunPartSwapping = !categoryOpen;
        exitBasicBuildCustomizeSceneButton.SetActive(parts);
        saveToRackButton.SetActive(parts);
        colorCamoButton.SetActive(building && fitted);
        CheckToToggleCustomizeReticleButton();
        zoomInButton.SetActive(page is BenchPage.Parts or BenchPage.Finishes && cameraMode != BenchCameraMode.CloseUp);
        zoomOutButton.SetActive(page is BenchPage.Parts or BenchPage.Finishes && cameraMode == BenchCameraMode.CloseUp);
        inspectModeToggle.SetActive(parts);
        inspectModeToggle.SetIsOnWithoutNotify(inspectMode);
        inspectModeToggle.altShortcut = inspectMode ? KeyCode.Escape : KeyCode.None;
        quickBuildButton.SetActive(building);
        quickBuildUI.SetActive(quickBuildMode);
        exitQuickBuildButton.SetActive(quickBuildMode);
        categoryStrip.Slide(building);
        if (building) ShowGunPart(); else HideGunPart();
        bool hasStatistics = building || quickBuildMode;
        statistics.Slide(hasStatistics && buildGunStatsUILastState);
        openBuildGunStatsUIButton.SetActive(hasStatistics && !buildGunStatsUILastState);
        railSliderBG.SetActive(building && currentRailAffectedHandguardRailData is not null);
        ToggleColorCamoUIAnim(camoChanging);
        ToggleReticleUIAnim(reticleChanging);
        ToggleReticleChanging(reticleChanging);
        colors.Slide(reticleChanging || camoChanging && activeFinish.type == CAMO_TYPE.COLOR);
        ToggleCamoReticlePlayerCashGoldUI(camoChanging || reticleChanging);
    }

    private void ShowGunPart() => partStrip.Slide(true);
    private void HideGunPart() => partStrip.Slide(false);

    /// <summary>Generates all part meshes on a worker thread, so that equipping one causes no hitch.</summary>
    private static void PrebuildParts(GunObject gun)
    {
        List<IPartBuilder> builders =
            [.. gun.partsCategories.SelectMany(static kind => kind.gunParts).Select(static part => part.model.builder).OfType<IPartBuilder>()];
        Jobs.Run(() => builders.ForEach(static builder => builder.Prepare())).Forget("Building a gun's part meshes");
    }

    // The game doesn't call these: it shows the bench through the area router, and guns go to a range from the racks.

    public void OnViewActiveGun()
    {
        UIManager.instance.TogglePlayerCashGoldCanvas(false);
        SetBuildCanvasState(true);
    }

    /// <summary>Takes the unsaved build to the practice range.</summary>
    public void OnGoToShootingRangeWithActiveGun()
    {
        if (activeGun is not { } gun) return;
        Guns.ChosenBuild = gun.build;
        ShootingRangeManager.instance.OnOpenShootingRange(SceneId.Practice);
    }

    /// <summary>Moves the gun within its holder.</summary>
    public void UpdateActiveGunPosAndRot(Vector3 _toPos, Vector3 _toRot, float _toPosTime, float _toRotTime, Action? _callback)
    {
        if (activeGun is not { } gun) return;
        gun.transform.TweenLocalPosition(_toPos, _toPosTime);
        gun.transform.TweenLocalRotation(Angles.ToRotation(_toRot), _toRotTime).OnComplete(() => _callback?.Invoke());
    }
}
