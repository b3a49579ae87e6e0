using System.Numerics;
using Tolerance.Engine.UI;
using Tolerance.Game.Guns;

namespace Tolerance.Game;

/// <summary>Quick build: the gun comes apart, a clicked part gives way to a carousel of its kind, and a click beside the gun equips the one in front.</summary>
public sealed partial class WorkshopManager
{
    private const float QuickBuildSeconds = 0.5f, BlurSeconds = 0.3f, BlurAperture = 0.02f;
    /// <summary>Length of the ray of a click, in metres.</summary>
    private const float quickBuildRayLength = 64;
    /// <summary>After a carousel has opened or closed, the second half of a double click must not undo it.</summary>
    private const float QuickBuildSettleSeconds = 0.35f;

    public Button quickBuildButton = null!, exitQuickBuildButton = null!, nextPartButton = null!, previousPartButton = null!, equipPartButton = null!;
    /// <summary>The labels and the panel that shows a hint or the highlighted part's name.</summary>
    public SceneObject quickBuildUI = null!;
    public PartLabels quickBuildLabels = null!;
    public Text quickBuildText = null!, quickBuildHint = null!;
    public CarouselController carouselController = null!;

    [NotCloned] private ExplodedGun? exploded;
    private int quickBuildModeLastIndex = -1;
    private float quickBuildSettledAt;

    public bool quickBuildMode => page == BenchPage.QuickBuild;
    /// <summary>The category that quick build has opened, or -1.</summary>
    public int GetQuickBuildModeLastIndex() => quickBuildModeLastIndex;
    private bool categoryOpen => quickBuildModeLastIndex >= 0;

    private void BindQuickBuild()
    {
        (carouselController.swipe, carouselController.view) = (swipeDetector, activeGunCam);
        carouselController.Chosen += ShowHighlightedPart;
        quickBuildButton.OnClick(Sounds.PlayZoomIn, () => ToggleQuickBuildMode(true));
        exitQuickBuildButton.OnClick(Sounds.PlayZoomOut, () =>
        {
            if (categoryOpen) CloseCategory(activeCategory.currentActivePartIndex); else ToggleQuickBuildMode(false);
        });
        equipPartButton.onClick.AddListener(() => { if (!ExplainLock()) EquipHighlightedPart(); });
        nextPartButton.onClick.AddListener(carouselController.Next);
        previousPartButton.onClick.AddListener(carouselController.Back);
    }

    public void ToggleQuickBuildMode(bool _state)
    {
        if (activeGun is not { } gun || _state == quickBuildMode) return;
        exploded ??= new(gun, Quaternion.Conjugate(Angles.ToRotation(activeGunHolder.gunHolderDefaultRot)) * Angles.ToRotation(GunFraming.OverviewAngle(gun)));
        EndCarousel();
        (cameraMode, zoom, activeGunHolder.safeToClick) = (BenchCameraMode.Overview, 1, true);
        exploded.ToggleQuickBuildTween(_state);
        exploded.Highlight(-1);
        OpenPage(_state ? BenchPage.QuickBuild : BenchPage.Parts);
        if (_state) quickBuildLabels.Show(exploded, activeGunCam);
        ShowHighlightedPart();
    }

    /// <summary>A click on a part opens its category; one beside the gun, or on the part in front, equips that part.</summary>
    public void CheckForQuickBuildModeClick(Vector2 _clickPos)
    {
        if (!quickBuildMode || !safeToClick || Time.time < quickBuildSettledAt) return;
        if (HitBy(_clickPos) is not { } hit) EquipHighlightedPart();
        else if (hit.GetComponent<QuickBuildCollider>() is { } target) OpenCategory(target);
        else if (carouselController.IsInFront(hit) && !ExplainLock()) EquipHighlightedPart();
    }

    private Collider? HitBy(Vector2 point)
    {
        Ray ray = activeGunCam.ScreenPointToRay(point);
        return Physics.Raycast(ray.Origin, ray.Direction, quickBuildRayLength, out RaycastHit hit) ? hit.collider : null;
    }

    /// <summary>Highlights what a click would open, on the gun and on its label.</summary>
    private void UpdateQuickBuildHover()
    {
        bool pointing = !Input.touching && safeToClick && PointerDispatcher.HitTest(Input.mousePosition) == swipeDetector.sceneObject;
        int hovered = pointing && HitBy(Input.mousePosition)?.GetComponent<QuickBuildCollider>() is { } target ? target.categoryIndex : -1;
        foreach (GunPartFloatingUI label in quickBuildLabels.labels) if (label.isHovered) hovered = label.catergoryIndex;
        foreach (GunPartFloatingUI label in quickBuildLabels.labels) label.highlightObj.SetActive(label.catergoryIndex == hovered);
        exploded!.Highlight(hovered);
    }

    /// <summary>The category's part gives way; when the gun has turned back to rest, the carousel takes its place.</summary>
    private void OpenCategory(QuickBuildCollider target)
    {
        if (target.categoryIndex == quickBuildModeLastIndex) return;
        GunObject gun = activeGun!;
        Sounds.PlayButton4SFX();
        gun.ActiveAllGunDetachableExcept(quickBuildModeLastIndex);
        // What can't be seen can't be clicked. The part of the last category stays away until the carousel closes.
        foreach (QuickBuildCollider other in exploded!.colliders)
            other.clickable = other.category.activePart is not null && other != target && other.categoryIndex != quickBuildModeLastIndex;
        quickBuildModeLastIndex = target.categoryIndex;
        gun.ToggleGunDetachable(quickBuildModeLastIndex, false);
        carouselController.LoadParts(target, part => IsLocked(target.category, part));
        ShowCategory(quickBuildModeLastIndex);
        ShowHighlightedPart();
        SettleQuickBuild(QuickBuildSeconds);
        activeGunHolder.UpdateActiveGunHolderPosAndRot(QuickBuildSeconds, () =>
        {
            carouselController.InitializeCarousel(target);
            BlurGun(true);
        });
    }

    /// <summary>If the part in front is locked, says when it unlocks.</summary>
    private bool ExplainLock()
    {
        int part = carouselController.GetHighlightItemIndex();
        if (!IsLocked(activeCategory, part)) return false;
        Sounds.PlayLocked();
        SetupUnlockInfo(activeCategory.gunParts[part]);
        return true;
    }

    /// <summary>Closes the carousel with the part in front, or with the fitted one if that is locked.</summary>
    private void EquipHighlightedPart()
    {
        if (!carouselController.isOpen) return;
        int part = carouselController.GetHighlightItemIndex();
        if (ExplainLock()) part = activeCategory.currentActivePartIndex; else Sounds.PlayButton3SFX();
        CloseCategory(part);
    }

    /// <summary>Equips a part of the open category and shows the exploded gun again.</summary>
    private void CloseCategory(int part)
    {
        EndCarousel();
        ToggleActiveGunPart(currentActiveGunCategoryIndex, part);
        exploded!.Refresh();
        quickBuildLabels.Show(exploded, activeGunCam);
        ShowHighlightedPart();
        SettleQuickBuild(viewGunCamTiming);
        if (Focus.visible) Focus.Set(quickBuildLabels.labels.First(label => label.catergoryIndex == currentActiveGunCategoryIndex).button, show: true);
    }

    /// <summary>Removes the carousel, or one that is still to come, and brings back every part that had given way.</summary>
    private void EndCarousel()
    {
        quickBuildModeLastIndex = -1;
        activeGunHolder.UpdateActiveGunHolderPosAndRot();
        carouselController.ClearCarousel();
        activeGun!.ActiveAllGunDetachableExcept(-1);
        foreach (QuickBuildCollider target in exploded!.colliders) target.clickable = true;
        BlurGun(false);
    }

    private void SettleQuickBuild(float seconds)
    {
        (zoom, quickBuildSettledAt) = (1, Time.time + QuickBuildSettleSeconds);
        MoveCamera(seconds);
    }

    /// <summary>The gun behind the carousel goes out of focus.</summary>
    private void BlurGun(bool blurred) =>
        Tweens.Value(activeGunCam.aperture, blurred ? BlurAperture : 0, BlurSeconds, aperture => activeGunCam.aperture = aperture, activeGunCam, "aperture")
            .OnComplete(() => { if (!blurred) activeGunCam.focusDistance = 0; });

    /// <summary>Names the part in front of the carousel and previews its statistics.</summary>
    private void ShowHighlightedPart()
    {
        nextPartButton.SetActive(carouselController.isOpen);
        previousPartButton.SetActive(carouselController.isOpen);
        equipPartButton.SetActive(categoryOpen); // already while the carousel comes, so that the keyboard focus goes there
        quickBuildLabels.SetActive(!categoryOpen);
        UpdateBuildActiveGunStatsUI();
        if (!categoryOpen) { (quickBuildText.text, quickBuildHint.text) = ("Quick build", "Click a part or its label to change it"); return; }
        int fitted = activeCategory.currentActivePartIndex, shown = carouselController.isOpen ? carouselController.GetHighlightItemIndex() : fitted;
        quickBuildText.text = shown < 0 ? basicBuildRemoveUIString : activeCategory.gunParts[shown].name;
        quickBuildHint.text = IsLocked(activeCategory, shown) ? Format(unlockGunPartInfoStringFormat, activeCategory.gunParts[shown].unlocksAtLevel)
            : shown == fitted ? "Scroll or drag to see other parts" : "Click to equip";
    }
}
