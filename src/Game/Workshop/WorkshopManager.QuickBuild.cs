using System.Numerics;
using Tolerance.Engine;
using Tolerance.Engine.UI;
using Tolerance.Game.Guns;

namespace Tolerance.Game;

/// <summary>Quick build: the gun explodes, a clicked part gives way to a carousel of its category, and the next click equips the one in the middle.</summary>
public sealed partial class WorkshopManager
{
    /// <summary>After a carousel has opened or closed, the second half of a double click must not undo it.</summary>
    private const float QuickBuildSettleSeconds = 0.35f;

    public Button quickBuildButton = null!, exitQuickBuildButton = null!, nextPartButton = null!, previousPartButton = null!, equipPartButton = null!;
    /// <summary>The labels and the panel that shows a hint or the highlighted part's name.</summary>
    public SceneObject quickBuildUI = null!;
    public Transform upperLabelRow = null!, lowerLabelRow = null!;
    public Text quickBuildText = null!, quickBuildHint = null!;
    public CarouselController carouselController = null!;

    [field: NotCloned] private TileList<GunPartFloatingUI> upperLabels => field ??= new(GunPartFloatingUI.Address, upperLabelRow);
    [field: NotCloned] private TileList<GunPartFloatingUI> lowerLabels => field ??= new(GunPartFloatingUI.Address, lowerLabelRow);
    private readonly List<GunPartFloatingUI> floatingLabels = [];
    [NotCloned] private ExplodedGun? exploded;
    private float quickBuildSettledAt;

    public bool quickBuildMode => page == BenchPage.QuickBuild;
    /// <summary>The category whose carousel is open, or -1.</summary>
    public int GetQuickBuildModeLastIndex() => carouselController.isOpen ? currentActiveGunCategoryIndex : -1;

    private void BindQuickBuild()
    {
        carouselController.swipe = swipeDetector;
        carouselController.Chosen += ShowHighlightedPart;
        quickBuildButton.OnClick(Sounds.PlayZoomIn, () => ToggleQuickBuildMode(true));
        exitQuickBuildButton.OnClick(Sounds.PlayZoomOut, () => ToggleQuickBuildMode(false));
        nextPartButton.onClick.AddListener(carouselController.Next);
        previousPartButton.onClick.AddListener(carouselController.Back);
        equipPartButton.onClick.AddListener(EquipHighlightedPart);
    }

    public void ToggleQuickBuildMode(bool _state)
    {
        if (activeGun is not { } gun || _state == quickBuildMode) return;
        carouselController.ClearCarousel();
        activeGunHolder.ResetRotation();
        (cameraMode, zoom) = (BenchCameraMode.Overview, 1);
        exploded ??= new(gun);
        exploded.ToggleQuickBuildTween(_state);
        exploded.Shade(-1, -1);
        OpenPage(_state ? BenchPage.QuickBuild : BenchPage.Parts);
        if (_state) CreateLabels(gun, exploded);
        ShowHighlightedPart();
    }

    /// <summary>The higher half of the parts is labelled above the gun and the rest below it, from rear to front.</summary>
    private void CreateLabels(GunObject gun, ExplodedGun parts)
    {
        int[] byHeight = [.. Enumerable.Range(0, gun.partsCategories.Count).OrderByDescending(category => parts.PositionOf(category).Y)];
        floatingLabels.Clear();
        Fill(upperLabels, byHeight[..(byHeight.Length / 2)]);
        Fill(lowerLabels, byHeight[(byHeight.Length / 2)..]);
        UISystem.LayOut(); // the pins are placed from their labels

        void Fill(TileList<GunPartFloatingUI> row, int[] categories) => row.Show([.. categories.OrderBy(i => parts.PositionOf(i).Z)], (label, category) =>
        {
            label.Initialize(category, gun.partsCategories[category], activeGunCam);
            label.targetToFollow = parts.colliders[category].transform;
            floatingLabels.Add(label);
        });
    }

    /// <summary>A click on a carousel's neighbour brings it to the middle, one on the gun opens that category, any other equips the middle part.</summary>
    public void CheckForQuickBuildModeClick(Vector2 _clickPos)
    {
        if (!quickBuildMode || Time.time < quickBuildSettledAt || !(carouselController.isOpen ? carouselController.isClickable : safeToClick)) return;
        (int? item, int category) = PickAt(_clickPos);
        if (item is { } steps and not 0) carouselController.Turn(steps);
        else if (category >= 0) OpenCarousel(category);
        else if (carouselController.isOpen) EquipHighlightedPart();
    }

    /// <summary>The carousel item under a screen point, or else a category other than the open one.</summary>
    private (int? Item, int Category) PickAt(Vector2 point)
    {
        if (carouselController.ItemAt(activeGunCam, point) is { } item) return (item, -1);
        int category = exploded!.CategoryAt(activeGunCam, point), open = GetQuickBuildModeLastIndex();
        // Empty mounts have no pins while a carousel is open.
        return (null, category < 0 || category == open || open >= 0 && activeGun!.partsCategories[category].activePart is null ? -1 : category);
    }

    /// <summary>Highlights what a click would hit, on the gun and on its label.</summary>
    private void UpdateQuickBuildHover()
    {
        bool pointing = !Input.touching && swipeDetector.dragVector == Vector2.Zero
            && PointerDispatcher.HitTest(Input.mousePosition) == swipeDetector.sceneObject;
        (int? item, int hovered) = pointing ? PickAt(Input.mousePosition) : (null, -1);
        int open = GetQuickBuildModeLastIndex();
        foreach (GunPartFloatingUI label in floatingLabels) if (label.isHovered) hovered = label.catergoryIndex;
        foreach (GunPartFloatingUI label in floatingLabels) label.Show(label.catergoryIndex == hovered || label.catergoryIndex == open, pinned: open < 0);
        exploded!.Shade(hovered, open);
        carouselController.Shade(item);
    }

    private void OpenCarousel(int index)
    {
        if (index == GetQuickBuildModeLastIndex()) return;
        Sounds.PlayButton4SFX();
        carouselController.ClearCarousel();
        ShowCategory(index);
        GunObject gun = activeGun!;
        Matrix4x4 rest = activeGunHolder.restToWorld;
        Quaternion mount = gun.GetPoint(activeCategory.partCategory.ToString())?.rotation ?? gun.transform.rotation;
        carouselController.transform.SetLocalPose(Vector3.Transform(exploded!.PositionOf(index), rest), Angles.ToRotation(GunFraming.OverviewAngle(gun)));
        carouselController.InitializeCarousel(activeCategory, Quaternion.CreateFromRotationMatrix(rest) * Quaternion.Conjugate(gun.transform.rotation) * mount,
            part => IsLocked(activeCategory, part));
        SettleQuickBuild();
    }

    private void EquipHighlightedPart()
    {
        int part = carouselController.highlightItemIndex;
        if (IsLocked(activeCategory, part)) { Sounds.PlayLocked(); SetupUnlockInfo(activeCategory.gunParts[part]); return; }
        Sounds.PlayButton3SFX();
        exploded!.Shade(-1, -1);
        ToggleActiveGunPart(currentActiveGunCategoryIndex, part);
        exploded.Refresh();
        foreach (GunPartFloatingUI label in floatingLabels)
            label.Initialize(label.catergoryIndex, activeGun!.partsCategories[label.catergoryIndex], activeGunCam);
        CloseCarousel();
    }

    private void CloseCarousel()
    {
        carouselController.ClearCarousel();
        ShowHighlightedPart();
        SettleQuickBuild();
    }

    private void SettleQuickBuild()
    {
        (zoom, quickBuildSettledAt) = (1, Time.time + QuickBuildSettleSeconds);
        activeGunHolder.ResetRotation(PageSeconds);
        RefreshPage();
        MoveCamera(changeCategoryCamTiming);
    }

    /// <summary>Names the part in the middle of the carousel and previews its statistics.</summary>
    private void ShowHighlightedPart()
    {
        bool open = carouselController.isOpen;
        foreach (Button button in (Button[])[nextPartButton, previousPartButton, equipPartButton]) button.SetActive(open);
        exitQuickBuildButton.SetActive(!open);
        UpdateBuildActiveGunStatsUI();
        if (!open) { (quickBuildText.text, quickBuildHint.text) = ("Quick build", "Click a part or its label to change it"); return; }
        int index = carouselController.highlightItemIndex;
        bool locked = IsLocked(activeCategory, index);
        equipPartButton.interactable = !locked;
        quickBuildText.text = index < 0 ? basicBuildRemoveUIString : activeCategory.gunParts[index].name;
        quickBuildHint.text = locked ? Format(unlockGunPartInfoStringFormat, activeCategory.gunParts[index].unlocksAtLevel)
            : index == activeCategory.currentActivePartIndex ? "Scroll or drag to see other parts" : "Click to equip";
    }
}
