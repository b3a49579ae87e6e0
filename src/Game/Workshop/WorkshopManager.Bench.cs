using System.Numerics;
using Tolerance.Engine;
using Tolerance.Engine.UI;
using Tolerance.Game.Guns;

namespace Tolerance.Game;

/// <summary>What the player does at the bench.</summary>
public enum BenchPage { Parts, Finishes, Reticles, QuickBuild }

/// <summary>The bench: the gun that lies on it, how it gets there and how the player leaves it.</summary>
public sealed partial class WorkshopManager
{
    private const float StatisticsWay = 460, StripWay = 260, ListWay = 640;

    public SceneObject workShopLight = null!;
    public Canvas buildCanvas = null!, basicBuildGunPartsCanvas = null!;
    public RectTransform buildSafeArea = null!, basicBuildGunPartsSafeArea = null!;
    public Text buildGunNameText = null!;
    public Button exitBasicBuildCustomizeSceneButton = null!, saveToRackButton = null!, colorCamoButton = null!, customizeSightReticleButton = null!;
    /// <summary>Points a new player to the save button.</summary>
    public SceneObject saveGunToRack = null!;
    /// <summary>Asks before the build on the bench is given up. Its no button leaves.</summary>
    public PopupData exitBasicBuildPopup = new();
    [NotCloned] private SlidingPanel categoryStrip = null!, partStrip = null!, statistics = null!, finishList = null!, reticleList = null!, colors = null!;

    public GunObject? activeGun { get; private set; }
    public BenchPage page { get; private set; }
    public bool basicBuildMode => Roads.instance.Current == Area.GunBuilding;
    /// <summary>Whether finishes or reticles are being chosen, so that what is bought meanwhile is shown at once.</summary>
    public bool camoChanging => page == BenchPage.Finishes;
    public bool reticleChanging => page == BenchPage.Reticles;

    private void BindBench()
    {
        categoryStrip = new((RectTransform)basicBuildScrollRect.transform, new(0, -StripWay));
        partStrip = new(basicBuildGunPartsBG, new(ListWay, 0));
        statistics = new(buildGunStatsUIHolderRect, new(-StatisticsWay, 0));
        finishList = new(basicBuildCamoBG, new(ListWay, 0));
        reticleList = new(basicBuildReticleBG, new(ListWay, 0));
        colors = new(basicBuildColorBG, new(-StatisticsWay, 0));
        exitBasicBuildPopup.popupNoButtonCallback = () => ExitWorkshop(false);
        exitBasicBuildCustomizeSceneButton.OnClick(Sounds.PlayButtonBack, StepBack);
        saveToRackButton.OnClick(Sounds.PlayButton1SFX, () => GunRackManager.instance.OnClickSaveToGunRack(activeGun!));
        BindViews();
        BindStatistics();
        BindQuickBuild();
        railSlider.onValueChanged.AddListener(OnDragRailSlider);
    }

    /// <summary>Takes a gun from its rack to the bench, as it is built. The player comes back to the racks.</summary>
    public void PrepEditGun(GunBuild build) => TakeToBench(build).Forget("Taking a gun to the bench");

    private async Task TakeToBench(GunBuild build)
    {
        if (Roads.instance.IsTravelling) return;
        PutOnBench(build);
        if (!await Roads.instance.Visit(Area.GunBuilding)) ClearBench();
    }

    /// <summary>Goes back to where the gun was taken from. What was built is lost unless it was saved.</summary>
    public void ExitWorkshop(bool backToMenu) => Roads.instance.Return().Forget("Leaving the bench");

    private void PutOnBench(GunBuild build)
    {
        ClearBench();
        GunReferenceData entry = Guns.GetGunReferenceData(build.Gun)!;
        activeGun = Guns.SpawnNewGun(build.Gun)!;
        DrawParts(activeGun);
        activeGun.Initialize(entry.itemInstanceID, entry.gunLevel, entry.itemCount, build.Gun, entry.unlocked);
        activeGun.transform.SetParent(activeGunHolder.transform, keepWorldPose: false);
        activeGun.Show(build);
    }

    /// <summary>Ends whichever page is open and removes the gun.</summary>
    private void ClearBench()
    {
        carouselController.ClearCarousel();
        RemoveScopeCamera();
        if (activeGun.IsAlive()) SceneObject.Destroy(activeGun.sceneObject);
        (activeGun, exploded, purchasing) = (null, null, null);
        (page, look, nearer, currentActiveGunCategoryIndex) = (BenchPage.Parts, BenchLook.Overview, 1, 0);
        (copiedColorPickerHex, buildGunStatsUILastState) = (PartFinish.White, true);
    }

    /// <summary>Leads from wherever the player is on the bench one step back, at last to the question whether to leave.</summary>
    private void StepBack()
    {
        if (carouselController.isOpen) CloseCarousel();
        else if (quickBuildMode) ToggleQuickBuildMode(false);
        else if (reticleChanging) OnExitReticleButton();
        else if (camoChanging) OnExitColorCamoButton();
        else if (look != BenchLook.Overview) ChangeLook(BenchLook.Overview);
        else ToggleExitBuildModeUI(true);
    }

    /// <summary>Opens the question whether to leave, or withdraws it unanswered.</summary>
    public void ToggleExitBuildModeUI(bool _state, Action? _callback = null)
    {
        if (_state)
        {
            UIManager.instance.SetupPopup(exitBasicBuildPopup);
            UIManager.instance.TogglePopupUI(true);
        }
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
        camoReticlePlayerCashGoldCanvas.enabled = false;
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

    /// <summary>Opens a page of the bench and puts everything where that page wants it.</summary>
    private void OpenPage(BenchPage wanted)
    {
        page = wanted;
        Arrange();
        MoveCamera(wanted == BenchPage.Reticles ? customizeReticleCamTiming : PageSeconds);
    }

    /// <summary>The one place that says which elements the present page, look and part show.</summary>
    private void Arrange()
    {
        GunPartCategoryData category = activeCategory;
        bool parts = page == BenchPage.Parts, building = parts && !inspectMode, fitted = category.activePart is not null;
        buildGunNameText.text = camoChanging ? $"{activeGun!.displayName}  <color=#abb8c0>{category.displayName}</color>" : activeGun!.displayName;
        // A drag turns the gun, unless the player looks through its sight or turns a carousel.
        (swipeDetector.enabled, activeGunHolder.enabled) = (!reticleChanging, !carouselController.isOpen);
        saveToRackButton.SetActive(parts);
        colorCamoButton.SetActive(building && fitted);
        newFinishes.SetActive(Preferences.GetInt(FinishesSeen) == 0);
        customizeSightReticleButton.SetActive(building && category.partCategory == PART_CATEGORY.SIGHT && activeGun.CanCurrentSightBeCustomize());
        zoomInButton.SetActive(page is BenchPage.Parts or BenchPage.Finishes && look != BenchLook.CloseUp);
        zoomOutButton.SetActive(page is BenchPage.Parts or BenchPage.Finishes && look == BenchLook.CloseUp);
        inspectModeToggle.SetActive(parts);
        inspectModeToggle.SetIsOnWithoutNotify(inspectMode);
        quickBuildButton.SetActive(building);
        quickBuildUI.SetActive(quickBuildMode);
        categoryStrip.Slide(building);
        partStrip.Slide(building);
        bool valuesOpen = (building || page == BenchPage.QuickBuild) && buildGunStatsUILastState;
        statistics.Slide(valuesOpen);
        openBuildGunStatsUIButton.SetActive(building && !buildGunStatsUILastState);
        railSliderBG.SetActive(building && currentRailAffectedHandguardRailData is not null);
        finishList.Slide(camoChanging);
        reticleList.Slide(reticleChanging);
        reticleSizeAdjustBG.SetActive(reticleChanging);
        seperateCamoUIHolder.SetActive(camoChanging && hasPieces);
        CamoData? finish = camoChanging && fitted ? activeFinish : null;
        camoVariantBG.SetActive(finish?.type == CAMO_TYPE.VARIANT);
        colors.Slide(reticleChanging || finish?.type == CAMO_TYPE.COLOR);
        camoReticlePlayerCashGoldCanvas.enabled = camoChanging || reticleChanging;
    }

    /// <summary>Draws all the gun's parts aside, so that trying one on holds no picture up.</summary>
    private static void DrawParts(GunObject gun)
    {
        List<IPartDrawing> drawings =
            [.. gun.partsCategories.SelectMany(static kind => kind.gunParts).Select(static part => part.model.drawing).OfType<IPartDrawing>()];
        Crew.Run(() => drawings.ForEach(static drawing => drawing.Prepare())).Forget("Drawing a gun's parts");
    }

    // The game doesn't call these: it shows the bench through Roads, and guns go to a range from the racks.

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
        ShootingRangeManager.instance.OnOpenShootingRange(Place.Practice);
    }

    /// <summary>Moves the gun within its holder.</summary>
    public void UpdateActiveGunPosAndRot(Vector3 _toPos, Vector3 _toRot, float _toPosTime, float _toRotTime, Action? _callback)
    {
        if (activeGun is not { } gun) return;
        gun.transform.TweenLocalPosition(_toPos, _toPosTime);
        gun.transform.TweenLocalRotation(Angles.ToRotation(_toRot), _toRotTime).OnComplete(() => _callback?.Invoke());
    }
}
