/*
 * Raises the selected gun by one level in exchange for cards and cash. UpdateUpgradeGunButtonUI
 * keeps the price and look of the button current, and OnUpgradeActiveGun checks the cost, requests
 * the upgrade and passes a success to PostUpgradeGun for the animation. PostUpgradeGunUpdate runs
 * on its own, from GunManager's GunLoaded event, and brings the card and details up to date.
 * currentGunSelection supplies the displayed stats, and activeGunRefData the owned instance to
 * upgrade.
 */
using Tolerance.Engine.UI;
using Tolerance.Game.Guns;
using Tolerance.Game.Online;

namespace Tolerance.Game;

/// <summary>Upgrading the selected gun with cards and cash.</summary>
public sealed partial class WorkshopManager
{
    public Button selectionUpgradeActiveGunButton = null!;
    public Text selectionUpgradeActiveGunPriceHeader = null!, selectionUpgradeActiveGunPriceText = null!;
    public GunLevelUpAnimation gunLevelUpAnimation = null!;
    /// <summary>"Not enough cards"; links to the gun's crate.</summary>
    public PopupData noGunCardUpgradePopup = new();

    private void BindUpgrade()
    {
        selectionUpgradeActiveGunButton.OnClick(Sounds.PlayButton1SFX, () => OnUpgradeActiveGun().Forget("Upgrading a gun"));
        // Brings back the cash and gold button that PostUpgradeGun hides before the animation.
        gunLevelUpAnimation.Done += () => UIManager.instance.TogglePlayerCashGoldButton(true);
    }

    /// <summary>Dims the button while cards or cash are short. It stays clickable, to explain what is missing.</summary>
    public void UpdateUpgradeGunButtonUI()
    {
        if (currentGunSelection is not { } gun) return;
        // Copies the stats before the level and price are read, so both reflect the owned gun.
        if (activeGunRefData is { } entry && entry.gunID == gun.itemID) gun.CopyStats(entry);
        selectionUpgradeActiveGunButton.SetActive(gun.unlocked && !gun.isMaxLevel && !GameManager.instance.tutorialActive);
        if (gun.isMaxLevel) return;
        (int cards, int cash) = gun.nextStep;
        // An exact match is enough: for 10 cards and 500 cash, having 10 and 500 passes, while 499
        // cash does not.
        bool affordable = PlayerDataManager.instance.lastUpdatedCashAmt >= cash && gun.currentXP >= cards;
        selectionUpgradeActiveGunPriceText.text = Format("{0}{1}", Util.CASH_SPRITE, cash);
        selectionUpgradeActiveGunPriceHeader.color = selectionUpgradeActiveGunPriceText.color = affordable ? Style.Text1 : Style.Text3;
        selectionUpgradeActiveGunButton.skin = affordable ? ButtonSkin.Dark : ButtonSkin.Clear;
    }

    public async Task OnUpgradeActiveGun()
    {
        if (currentGunSelection is not { unlocked: true, isMaxLevel: false } gun || activeGunRefData is not { } entry) return;
        (int cards, int cash) = gun.nextStep;
        Log.Info($"Upgrading Cost: {cash}");
        int missing = cash - PlayerDataManager.instance.lastUpdatedCashAmt;
        // Cards are checked first, so a player short of both hears only about the cards. For cash,
        // the popup gets the shortfall: 500 needed and 420 held gives 80.
        if (gun.currentXP < cards) { UIManager.instance.ShowPopup(noGunCardUpgradePopup); return; }
        if (missing > 0) { UIManager.instance.ShowInsufficientCash(missing); return; }

        // Computed here because the inventory may not have refreshed by the time the upgrade returns.
        int reached = gun.level + 1;
        // The selection may change during the await, so the gun is compared again and the
        // animation is skipped if another one is now selected.
        if (await PlayFabManager.instance.UpgradeGun(entry.itemInstanceID, cards) && activeGunRefData == entry) PostUpgradeGun(entry, reached);
    }

    /// <summary>Refreshes an owned gun's card and, if it is selected, the details panel.</summary>
    public void PostUpgradeGunUpdate(GunReferenceData gun)
    {
        // Without a shown card for this gun the method ends here, and the selection is not updated
        // either.
        if (gunSelectionUIPool.Shown.FirstOrDefault(card => card.GetAssignedGunData().itemID == gun.gunID) is not { } card) return;
        card.AssignGunData(gun);
        if (currentGunSelection is not { } chosen || chosen.itemID != gun.gunID) return;
        chosen.CopyStats(gun);
        if (selectionCanvas.enabled) UpdateSelectGunDisplay();
    }

    private void PostUpgradeGun(GunReferenceData gun, int reached)
    {
        Log.Info($"Post Upgrade Gun Level: {reached}");
        GunObject.UnlockPartData? opened = gun.gunRefPartUnlocks.partUnlockData.Find(level => level.level == reached);
        // A level that opens no parts has no animation, so the cash and gold button and the music
        // stay as they are.
        if (opened is not { partUnlockDatas.Count: > 0 }) return;
        UIManager.instance.TogglePlayerCashGoldButton(false);
        Sounds.FadeBGMVolume(0, 0.25f);
        gunLevelUpAnimation.SetupAnimation(opened);
    }

    private void ShowBalances()
    {
        // A new balance can change whether the upgrade is affordable, so the button is refreshed
        // along with the two amounts.
        UpdateUpgradeGunButtonUI();
        UpdateCamoReticlePlayerCashUI(Format("{0:N0}", PlayerDataManager.instance.lastUpdatedCashAmt));
        UpdateCamoReticlePlayerGoldUI(Format("{0:N0}", PlayerDataManager.instance.lastUpdatedGoldAmt));
    }
}
