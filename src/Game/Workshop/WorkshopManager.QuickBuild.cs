using System.Numerics;
using Tolerance.Engine;
using Tolerance.Engine.UI;
using Tolerance.Game.Guns;

namespace Tolerance.Game;

/// <summary>Quick build: the gun comes apart, a touched group gives way to all parts of its kind, and a tap beside them fits the one in front.</summary>
public sealed partial class WorkshopManager
{
    public Button quickBuildButton = null!, nextPartButton = null!, previousPartButton = null!;
    /// <summary>Tells what to do, or which part is in front.</summary>
    public SceneObject quickBuildPlate = null!;
    public Text quickBuildText = null!, quickBuildHint = null!;
    public CarouselController carouselController = null!;
    [NotCloned] private ExplodedGun? exploded;

    public bool quickBuildMode => page == BenchPage.QuickBuild;

    private void BindQuickBuild()
    {
        carouselController.hand = swipeDetector;
        carouselController.Chosen += ShowPartInFront;
        quickBuildButton.OnClick(Sounds.PlayZoomIn, () => ToggleQuickBuildMode(true));
        nextPartButton.onClick.AddListener(carouselController.Next);
        previousPartButton.onClick.AddListener(carouselController.Back);
    }

    /// <summary>One step back: from the parts of one kind to the whole gun, from there to the strips.</summary>
    private void LeaveQuickBuild()
    {
        if (carouselController.isOpen) CloseCarousel(); else ToggleQuickBuildMode(false);
    }

    public void ToggleQuickBuildMode(bool _state)
    {
        if (activeGun is not { } gun || _state == quickBuildMode) return;
        activeGunHolder.Rest();
        (look, nearer) = (BenchLook.Overview, 1);
        inspectModeToggle.SetIsOnWithoutNotify(false);
        if (_state) (exploded = new(gun)).Open(); else exploded?.Close();
        OpenPage(_state ? BenchPage.QuickBuild : BenchPage.Parts);
        ShowPartInFront();
    }

    /// <summary>A tap in quick build: on a group of parts it opens its kind, beside them it fits the part in front.</summary>
    public void CheckForQuickBuildModeClick(Vector2 _clickPos)
    {
        if (!quickBuildMode || !safeToClick || exploded is null) return;
        if (carouselController.isOpen) { FitPartInFront(); return; }
        int category = exploded.CategoryAt(activeGunCam.ScreenPointToRay(_clickPos));
        if (category >= 0) OpenCarousel(category);
    }

    private void OpenCarousel(int category)
    {
        Sounds.PlayButton4SFX();
        ShowCategory(category);
        activeGunHolder.Rest();
        activeGunHolder.enabled = false; // the hand turns the ring of parts now
        GunObject gun = activeGun!;
        carouselController.InitializeCarousel(gun, activeCategory);
        foreach (GunPartCategoryData other in gun.partsCategories) foreach (GunPartData part in other.gunParts) part.model.Select(false);
        View view = View.Filling(quickBuildFrame, activeGunCam, carouselController.bounds, activeGunHolder.restPlace, new(4, 0, 0), 1);
        UpdateWorkshopCam(view.Position, view.Degrees, changeCategoryCamTiming);
    }

    private void FitPartInFront()
    {
        int part = carouselController.highlightItemIndex;
        GunPartCategoryData category = activeCategory;
        if (IsLocked(category, part)) { Sounds.PlayLocked(); SetupUnlockInfo(category.gunParts[part]); return; }
        Sounds.PlayButton3SFX();
        ToggleActiveGunPart(currentActiveGunCategoryIndex, part);
        CloseCarousel();
    }

    /// <summary>The gun is back, taken apart as before.</summary>
    private void CloseCarousel()
    {
        carouselController.ClearCarousel();
        activeGunHolder.enabled = true;
        activeGun!.Show(activeGun.build);
        exploded!.Refresh();
        MoveCamera(viewGunCamTiming);
        ShowPartInFront();
    }

    private void ShowPartInFront()
    {
        bool open = carouselController.isOpen;
        nextPartButton.SetActive(open);
        previousPartButton.SetActive(open);
        if (!open) { (quickBuildText.text, quickBuildHint.text) = ("Quick build", "Touch a part of the gun"); return; }
        GunPartData part = activeCategory.gunParts[carouselController.highlightItemIndex];
        quickBuildText.text = part.name;
        quickBuildHint.text = IsLocked(activeCategory, carouselController.highlightItemIndex)
            ? Format(unlockGunPartInfoStringFormat, part.unlocksAtLevel) : "Touch beside it to fit it";
    }
}
