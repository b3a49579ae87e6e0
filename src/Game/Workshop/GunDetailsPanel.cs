/*
 * Fills the workshop panel that describes the selected gun. Show is the entry point: it looks up
 * the gun's model by ID, writes the name, rarity and crate, and hands progress, upcoming parts and
 * stats to one helper each. Ownership, level and cards come from the GunSelectionData, while
 * pellet count and crate come from the model.
 */
using System.Globalization;
using Tolerance.Engine.UI;
using Tolerance.Game.Guns;

namespace Tolerance.Game;

/// <summary>The selected gun's details: name, level, next unlocks, stats and crate.</summary>
public sealed class GunDetailsPanel : Component
{
    /// <summary>Faded out and in when the selection changes.</summary>
    public CanvasGroup headline = null!, details = null!;
    public Text nameText = null!, rarityText = null!, levelText = null!, cardsText = null!, partsText = null!, crateText = null!;
    /// <summary>One segment for each card the next level costs, and the frame around a full bar.</summary>
    public SlotBar cardsBar = null!;
    public SceneObject fullBar = null!;
    public GunTrackReward[] nextParts = [];
    public SceneObject owned = null!, notOwned = null!, notOwnedShine = null!;
    public Image crateImage = null!;
    public Text damageText = null!, accuracyText = null!, rangeText = null!, fireRateText = null!;
    public Image damageBar = null!, accuracyBar = null!, rangeBar = null!;

    public void Show(GunSelectionData gun)
    {
        // The ID must be known to GunManager, because the model is used below without a null
        // check.
        GunObject model = GunManager.instance.GetGunData(gun.itemID)!;
        (nameText.text, rarityText.text) = (gun.displayName, gun.rarity.ToString());
        // The rarity's numeric value is the index, so the colour list must follow the order of the
        // RARITY enum.
        rarityText.color = UIManager.instance.gunRarityTextColor[(int)gun.rarity];
        owned.SetActive(gun.unlocked);
        notOwned.SetActive(!gun.unlocked);
        notOwnedShine.SetActive(!gun.unlocked);
        ShowProgress(gun);
        ShowNextParts(gun);
        ShowStats(gun.baseStats, gun.itemID == GunID.MB590 ? model.firingModes[0].pelletCount : 1);
        (crateText.text, crateImage.sprite) = (model.crateData.CrateName, ShopSprites.Of(model.crateData.Id));
    }

    private void ShowProgress(GunSelectionData gun)
    {
        levelText.text = $"LEVEL {gun.shownLevel}";
        // With 7 cards towards a cost of 10, the text is "7/10" and the bar has 10 segments at
        // value 7. At max level the bar becomes one full segment, and progress is 1, so the full
        // frame shows too.
        cardsText.text = gun.isMaxLevel ? "MAX LEVEL" : $"{gun.currentXP}/{gun.nextStep.cards}";
        (cardsBar.count, cardsBar.value) = gun.isMaxLevel ? (1, 1) : (gun.nextStep.cards, gun.currentXP);
        fullBar.SetActive(gun.progress >= 1);
        if (gun.gunReferenceData is { } entry)
            partsText.text = string.Format(WorkshopManager.gunTrackGunPartsStringFormat, entry.GetCurrentUnlockedPartAmt(), entry.gunRefPartUnlocks.totalPartUnlock);
    }

    private void ShowNextParts(GunSelectionData gun)
    {
        // A locked gun yields no parts, which hides the tiles. Parts sharing a name are merged, so
        // names A, A, B fill two tiles.
        GunPartData[] next = gun is { unlocked: true, gunReferenceData: { } entry } ? [.. entry.GetNext3UnlockPartData().DistinctBy(part => part.name)] : [];
        // Runs over the tiles rather than the parts, so that tiles left from a previous gun are
        // hidden.
        for (int i = 0; i < nextParts.Length; i++)
        {
            nextParts[i].SetActive(i < next.Length);
            if (i < next.Length) nextParts[i].SetRewardIMGSprite(next[i].icon);
        }
    }

    private void ShowStats(GunStatsData stats, int pellets)
    {
        Show(damageText, damageBar, stats.damage);
        // Must follow Show, which overwrites the text. Damage 12 with 8 pellets reads "12x8",
        // while the bar still reflects 12.
        if (pellets > 1) damageText.text += $"x{pellets}";
        Show(accuracyText, accuracyBar, Math.Clamp(stats.recoil, 0, 100));
        Show(rangeText, rangeBar, stats.range);
        fireRateText.text = string.Format(CultureInfo.InvariantCulture, "{0}<size=25>RPM</size>", stats.fireRate);
    }

    /// <summary>
    /// Stats are drawn on a scale where 100 fills the bar: 45 gives the text "45" and a fill of
    /// 0.45.
    /// </summary>
    private static void Show(Text text, Image bar, float value) =>
        (text.text, bar.fillAmount) = (value.ToString("F0", CultureInfo.InvariantCulture), value / 100);
}
