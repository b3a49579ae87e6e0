/*
 * Lets the player look through the fitted sight and pick, resize or buy its reticle. BindReticles
 * wires the buttons. OnReticleButtonClick fills the tiles, sets up the scope camera and opens the
 * page, while OnExitReticleButton removes the camera and returns to the parts. ChooseReticle
 * applies an owned reticle, and leads to the purchase or the unlock text for a locked one. The
 * work is done on activeGun, which must be set before the page is opened or closed.
 */
using Tolerance.Engine.UI;
using Tolerance.Game.Guns;
using Tolerance.Game.Online;

namespace Tolerance.Game;

/// <summary>The reticle of the fitted sight, chosen while looking through it.</summary>
public sealed partial class WorkshopManager
{
    /// <summary>
    /// Added or subtracted per click. The size is shown with two decimals, so each step is visible.
    /// </summary>
    private const float ReticleStep = 0.05f;

    public RectTransform basicBuildReticleBG = null!, reticleSizeAdjustBG = null!;
    public ScrollRect basicBuildReticleScrollRect = null!;
    public Text reticleCountText = null!, reticleSizeText = null!;
    public Button exitReticleButton = null!, minusReticleSizeButton = null!, addReticleSizeButton = null!;
    /// <summary>
    /// Built on first use, since it needs the content of basicBuildReticleScrollRect, which is null
    /// until assigned.
    /// </summary>
    [field: NotCloned] public TileList<BasicBuildReticleUI> gunReticleUIPool =>
        field ??= new(BasicBuildReticleUI.Address, basicBuildReticleScrollRect.content!);

    private void BindReticles()
    {
        customizeSightReticleButton.OnClick(Sounds.PlayReticleApply, OnReticleButtonClick);
        exitReticleButton.OnClick(Sounds.PlayReticleApply, OnExitReticleButton);
        addReticleSizeButton.OnClick(Sounds.PlayRubber, () => ChangeReticleSize(ReticleStep));
        minusReticleSizeButton.OnClick(Sounds.PlayRubber, () => ChangeReticleSize(-ReticleStep));
    }

    public void OnReticleButtonClick()
    {
        GunPartData? sight = activeGun!.GetCurrentActiveGunPartData(PART_CATEGORY.SIGHT);
        if (sight is null) return;
        activeGunHolder.UpdateActiveGunHolderPosAndRot();
        UpdateReticleUI();
        LookThrough(sight, true);
        OpenPage(BenchPage.Reticles);
        StartRoutine(Util.SetScrollRectPos(basicBuildReticleScrollRect, 1));
    }

    /// <summary>
    /// If no sight is fitted the camera step is skipped, but the page still goes back to Parts.
    /// </summary>
    public void OnExitReticleButton()
    {
        if (activeGun!.GetCurrentActiveGunPartData(PART_CATEGORY.SIGHT) is { } sight) LookThrough(sight, false);
        OpenPage(BenchPage.Parts);
    }

    private void ToggleReticleUIAnim(bool state) => reticleList.Slide(state);

    /// <summary>Through the sight the gun can't be turned, and the reticle's size can be changed.</summary>
    private void ToggleReticleChanging(bool state)
    {
        swipeDetector.enabled = !state;
        ToggleReticleSizeUI(state);
    }

    private void ToggleReticleSizeUI(bool state)
    {
        reticleSizeAdjustBG.SetActive(state);
        if (state) reticleSizeText.text = Format("{0:0.00}", activeGun!.currentReticleSize);
    }

    /// <summary>Only a sight with a lens has a reticle.</summary>
    private void CheckToToggleCustomizeReticleButton() => customizeSightReticleButton.SetActive(
        page == BenchPage.Parts && !inspectMode && activeCategory.partCategory == PART_CATEGORY.SIGHT && activeGun!.CanCurrentSightBeCustomize());

    /// <summary>A scope's camera only renders on the reticle page.</summary>
    private void LookThrough(GunPartData sight, bool looking)
    {
        // A sight without customCamLens needs no scope camera, so its lens cover is left alone
        // too, both on entering and on leaving.
        if (!sight.customCamLens) return;
        if (looking)
        {
            // Has to come first, because the lines below rely on sniperCamera being set.
            activeGun!.SetSniperCam(sight);
            // The gun points into darkness, so move the scope camera above it, facing the back wall.
            activeGun.sniperCamera!.transform.SetParent(transform, keepWorldPose: false);
            activeGun.sniperCamera.transform.SetLocalPose(new(-0.2f, 0.56f, -1.2f), System.Numerics.Quaternion.Identity);
        }
        else RemoveScopeCamera();
        // The cover is off exactly while looking through the sight.
        activeGun!.ToggleCurrentActiveSightLensCover(sight, !looking);
    }

    /// <summary>
    /// Does nothing when there is no gun, no scope camera, or one that is already destroyed.
    /// </summary>
    private void RemoveScopeCamera() { if (activeGun?.sniperCamera is { } camera && camera.IsAlive()) SceneObject.Destroy(camera.sceneObject); }

    private void UpdateReticleUI()
    {
        HashSet<ReticleID> owned = Owned<ReticleID>(PlayerDataManager.instance.reticleOwnedList);
        List<ReticleData> all = ItemOrder.Of(Guns.reticleAssets.reticleData, owned);
        gunReticleUIPool.Show([.. all.Where(reticle => ItemOrder.IsListed(reticle.itemUnlockMethod, owned.Contains(reticle.reticleID)))],
            (tile, reticle) => tile.Assign(reticle, owned.Contains(reticle.reticleID)));
        // The count covers more than the tiles: every reticle except NOT_ASSIGNED ones, listed or
        // not. With 12 reticles, 2 of them NOT_ASSIGNED and 4 of the rest owned, the text gets 4
        // and 10.
        ReticleData[] counted = [.. all.Where(reticle => reticle.itemUnlockMethod != ItemUnlockMethod.NOT_ASSIGNED)];
        reticleCountText.text = UnlockCountText(counted.Count(reticle => owned.Contains(reticle.reticleID)), counted.Length);
        // Comes after Show, because the highlight is set on the tiles that the pool is showing.
        ToggleActiveReticleUI(activeGun!.currentActiveReticleIndex);
    }

    private void ToggleActiveReticleUI(ReticleID chosen)
    {
        // Writes the state of each shown tile, so the previous highlight is cleared without having
        // to be remembered.
        foreach (BasicBuildReticleUI tile in gunReticleUIPool.Shown) tile.ToggleHighlightUI(tile.reticleData!.reticleID == chosen);
    }

    /// <summary>Applies an owned reticle. For a locked one, offers the purchase or explains how to unlock it.</summary>
    public void ChooseReticle(BasicBuildReticleUI tile)
    {
        ReticleData reticle = tile.reticleData!;
        if (tile.unlocked) { Sounds.PlayReticle(); OnChangeReticle(reticle, true); return; }
        Sounds.PlayLocked();
        // Moves the highlight to the locked reticle, but leaves the one on the sight unchanged.
        OnChangeReticle(reticle, false);
        if (!IsForSale(reticle.itemUnlockMethod)) { SetupUnlockInfo(reticle.itemUnlockMethod, reticle.iapPackage, reticle.unavailableReason); return; }
        UpdatePurchasingReticle(reticle);
        AskToBuy();
    }

    /// <summary>Highlights a reticle's tile, and may put it on the sight.</summary>
    public void OnChangeReticle(ReticleData reticle, bool applyChangeImmediately)
    {
        // With no gun on the bench, not even the highlight changes.
        if (activeGun is not { } gun) return;
        ToggleActiveReticleUI(reticle.reticleID);
        if (applyChangeImmediately) gun.ChangeReticle(reticle);
    }

    private void ChangeReticleSize(float by)
    {
        activeGun!.ChangeReticleSize(by, false);
        // Reads the size back from the gun, so the text shows what the gun holds after the change
        // and not a sum made here.
        ToggleReticleSizeUI(true);
    }
}
