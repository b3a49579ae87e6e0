/*
 * Fills the panel from currentGunSelection, which UpdateSelectGunDisplay reads once and hands to
 * ShowProgress, ShowNextUnlocks and ShowStats. Each of these writes straight into the UI fields
 * and keeps no copy, so the panel must be filled again whenever the gun's data changes. With no
 * selection the method logs a warning and leaves the panel as it was. GoToCrate reads the
 * selection afresh when it runs, and Format also serves the purchase and quick build code.
 */
using System.Globalization;
using Tolerance.Engine.UI;
using Tolerance.Game.Guns;

namespace Tolerance.Game;

/// <summary>The selected gun's details: level, next unlocks, stats and crate.</summary>
public sealed partial class WorkshopManager
{
    /// <summary>Faded out and in when the selection changes.</summary>
    public CanvasGroup selectionHeadline = null!, selectionDetails = null!;
    public Text selectionActiveGunNameText = null!, selectionActiveGunRarityText = null!, selectionActiveGunLevelText = null!,
        selectionActiveGunXPText = null!, selectionActiveGunPartsUnlockCountText = null!;
    /// <summary>One segment for each card the next level costs.</summary>
    public SlotBar selectionActiveGunLevelBar = null!;
    public SceneObject selectionActiveGunMaxLevelLoopingUI = null!;
    public GunTrackReward reward1 = null!, reward2 = null!, reward3 = null!;
    public SceneObject activeGunProgression = null!, lockedGunProgression = null!, lockedGunShine = null!;
    public Button selectionActiveGunGoToShopButton = null!;
    public Image selectionActiveGunGoToShopImage = null!;
    public Text selectionActiveGunCrateNameText = null!;
    public Text selectionActiveGunDamageText = null!, selectionActiveGunAccuracyText = null!, selectionActionGunRangeText = null!,
        selectionActiveGunFireRateText = null!;
    public Image selectionActiveGunDamageBar = null!, selectionActiveGunAccuracyBar = null!, selectionActiveGunRangeBar = null!;

    /// <summary>
    /// Rich text with the unlocked count as {0} and the total as {1}: 3 of 12 reads "3 / 12 PARTS
    /// UNLOCKED", with only the 3 in white.
    /// </summary>
    public const string gunTrackGunPartsStringFormat = "<color=white>{0}</color><color=#abb8c0> / {1} PARTS UNLOCKED</color>";

    /// <summary>Fills the details panel from the selected gun.</summary>
    public void UpdateSelectGunDisplay()
    {
        if (currentGunSelection is not { } gun) { Log.Warning("[Workshop] No pending gun selection data."); return; }
        Log.Info($"[Workshop] Updating Gun Display: {gun.displayName}");
        ShowActiveGunDisplay();
        (selectionActiveGunNameText.text, selectionActiveGunRarityText.text) = (gun.displayName, gun.rarity.ToString());
        // The rarity's number is the index into the colour array, so the array must follow the
        // order of the enum.
        selectionActiveGunRarityText.color = UIManager.instance.gunRarityTextColor[(int)gun.rarity];
        // Exactly one of the two progression blocks shows, and the build button goes with the
        // unlocked one.
        activeGunProgression.SetActive(gun.unlocked);
        lockedGunProgression.SetActive(!gun.unlocked);
        lockedGunShine.SetActive(!gun.unlocked);
        selectionBuildActiveGunButton.SetActive(gun.unlocked);
        ShowProgress(gun);
        ShowNextUnlocks(gun);
        ShowStats(gun);
        // The gun must have an entry in Guns with crate data; without one this throws, with the
        // upper half of the panel already updated.
        GunCrateData crate = Guns.GetGunData(gun.itemID)!.crateData;
        (selectionActiveGunCrateNameText.text, selectionActiveGunGoToShopImage.sprite) = (crate.CrateName, ShopSprites.Of(crate.Id));
        UpdateUpgradeGunButtonUI();
        Log.Info($"[Workshop] Finished updating display for {gun.displayName}");
    }

    /// <summary>
    /// At the maximum level nextStep isn't read, and the bar becomes one full segment. Below it, 30
    /// cards towards a step of 50 read "30/50" and fill 30 of 50 segments.
    /// </summary>
    private void ShowProgress(GunSelectionData gun)
    {
        selectionActiveGunLevelText.text = $"LEVEL {gun.shownLevel}";
        selectionActiveGunXPText.text = gun.isMaxLevel ? "MAX LEVEL" : $"{gun.currentXP}/{gun.nextStep.cards}";
        (selectionActiveGunLevelBar.count, selectionActiveGunLevelBar.value) = gun.isMaxLevel ? (1, 1) : (gun.nextStep.cards, gun.currentXP);
        selectionActiveGunMaxLevelLoopingUI.SetActive(gun.progress >= 1);
        if (gun.gunReferenceData is { } entry)
            selectionActiveGunPartsUnlockCountText.text =
                Format(gunTrackGunPartsStringFormat, entry.GetCurrentUnlockedPartAmt(), entry.gunRefPartUnlocks.totalPartUnlock);
    }

    private void ShowNextUnlocks(GunSelectionData gun)
    {
        // A locked gun, or one without reference data, gets an empty list, which hides all the
        // rewards. Parts that share a name count once, so fewer than three can remain.
        GunPartData[] next = gun is { unlocked: true, gunReferenceData: { } entry } ? [.. entry.GetNext3UnlockPartData().DistinctBy(part => part.name)] : [];
        GunTrackReward[] rewards = [reward1, reward2, reward3];
        for (int i = 0; i < rewards.Length; i++)
        {
            rewards[i].SetActive(i < next.Length);
            if (i < next.Length) rewards[i].SetRewardIMGSprite(next[i].icon);
        }
    }

    private void ShowStats(GunSelectionData gun)
    {
        GunStatsData values = gun.baseStats;
        // Only the MB590 takes its pellet count from its data, from the first firing mode; every
        // other gun counts as one pellet.
        int pellets = gun.itemID == GunID.MB590 ? Guns.GetGunData(gun.itemID)!.firingModes[0].pelletCount : 1;
        // A damage of 12 with 8 pellets reads "12x8", while the bar below shows a single pellet's
        // 0.12.
        selectionActiveGunDamageText.text = pellets > 1 ? Format("{0:F0}x{1}", values.damage, pellets) : Format("{0:F0}", values.damage);
        selectionActiveGunDamageBar.fillAmount = values.damage / 100;
        // The accuracy shown is the recoil value, where more means a fuller bar. Clamping keeps
        // text and bar in step: 130 reads 100 and fills the bar exactly.
        float accuracy = Math.Clamp(values.recoil, 0, 100);
        (selectionActiveGunAccuracyText.text, selectionActiveGunAccuracyBar.fillAmount) = (Format("{0:F0}", accuracy), accuracy / 100);
        (selectionActionGunRangeText.text, selectionActiveGunRangeBar.fillAmount) = (Format("{0:F0}", values.range), values.range / 100);
        selectionActiveGunFireRateText.text = Format("{0}<size=25>RPM</size>", values.fireRate);
    }

    private void GoToCrate()
    {
        if (currentGunSelection is not { } gun) return;
        ShopManager.instance.UpdateCrateTabIndex(Guns.GetGunData(gun.itemID)!.crateData.Id);
        ShopManager.instance.OpenShop(ShopTab.Crates);
    }

    /// <summary>
    /// The invariant culture keeps decimal and thousands separators the same whatever the system's
    /// language.
    /// </summary>
    private static string Format(string text, params ReadOnlySpan<object?> values) => string.Format(CultureInfo.InvariantCulture, text, values);
}
