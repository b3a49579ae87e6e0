/*
 * Shows the stats the gun would have with the displayed part fitted, and that part's own bonuses
 * next to them. UpdateBuildActiveGunStatsUI works out both from the live stats, then Show fills
 * each value and bar and ShowChange each signed difference. The open and close buttons store the
 * player's choice in buildGunStatsUILastState and call RefreshPage.
 */
using Tolerance.Engine.UI;
using Tolerance.Game.Guns;

namespace Tolerance.Game;

/// <summary>The stats panel: the build's stats and the selected part's bonuses.</summary>
public sealed partial class WorkshopManager
{
    private const float BarSeconds = 0.25f;

    public RectTransform buildGunStatsUIHolderRect = null!;
    public Button openBuildGunStatsUIButton = null!, closeBuildGunStatsUIButton = null!;
    public Text buildActiveGunDamageText = null!, buildActiveGunAccuracyText = null!, buildActiveGunRangeText = null!, buildActiveGunFireRateText = null!;
    public Text buildActiveGunModifierDamageText = null!, buildActiveGunModifierAccuracyText = null!, buildActiveGunModifierRangeText = null!,
        buildActiveGunModifierFireRateText = null!;
    /// <summary>The end of each bar marks the selected part's bonus or penalty.</summary>
    public Slider buildActiveGunDamageBar = null!, buildActiveGunAccuracyBar = null!, buildActiveGunRangeBar = null!;
    /// <summary>Whether the player has left the panel open.</summary>
    private bool buildGunStatsUILastState = true;

    private void BindStatistics()
    {
        openBuildGunStatsUIButton.OnClick(AudioManager.instance.PlayButton1SFX, () => SetStatsOpen(true));
        closeBuildGunStatsUIButton.OnClick(AudioManager.instance.PlayButtonBack, () => SetStatsOpen(false));
    }

    private void SetStatsOpen(bool open)
    {
        buildGunStatsUILastState = open;
        RefreshPage();
    }

    public void UpdateBuildActiveGunStatsUI()
    {
        if (activeGun is not { } gun) return;
        GunPartData? fitted = activeCategory.activePart;
        // An open carousel previews the part in its middle.
        GunPartData? shown = carouselController.isOpen ? activeCategory.gunParts.ElementAtOrDefault(carouselController.GetHighlightItemIndex()) : fitted;
        // With no part to show, the change is an empty GunStatsData.
        GunStatsData now = new(), change = shown?.statsBonus ?? new();
        now.Set(gun.liveStats);
        // Takes the fitted part's bonus out before adding the displayed one. Live damage 40 with
        // +5 fitted and +8 previewed gives 40 - 5 + 8 = 43. If the fitted part is the one
        // displayed, the live value comes back.
        now.Minus(fitted?.statsBonus ?? new());
        now.Add(change);
        Show(buildActiveGunDamageText, buildActiveGunDamageBar, now.damage, change.damage);
        // Accuracy is fed from recoil, and here the text is limited to 0 to 100 as well. For
        // damage and range only the bar's marks are.
        Show(buildActiveGunAccuracyText, buildActiveGunAccuracyBar, Math.Clamp(now.recoil, 0, 100), change.recoil);
        Show(buildActiveGunRangeText, buildActiveGunRangeBar, now.range, change.range);
        buildActiveGunFireRateText.text = Format("{0:0}<size=25>RPM</size>", now.fireRate);
        UpdateCurrentActivePartStatsUI(change);
    }

    private void UpdateCurrentActivePartStatsUI(GunStatsData _statsData)
    {
        ShowChange(buildActiveGunModifierDamageText, _statsData.damage);
        ShowChange(buildActiveGunModifierAccuracyText, _statsData.recoil);
        ShowChange(buildActiveGunModifierRangeText, _statsData.range);
        ShowChange(buildActiveGunModifierFireRateText, _statsData.fireRate);
    }

    private static void Show(Text value, Slider bar, float now, float by)
    {
        value.text = Format("{0:0.#}", now);
        // The bar glides while the text changes at once. SetValueWithoutNotify keeps the slider's
        // change listeners from firing on the way.
        Tweens.To(() => bar.value, bar.SetValueWithoutNotify, now, BarSeconds, bar, "value");
        // Marks the stretch between the values without and with the part: 43 with +8 gives 35 to
        // 43, and 104 with +8 gives 96 to 100.
        Widgets.BarChange(bar, Math.Clamp(now - by, 0, 100), Math.Clamp(now, 0, 100));
    }

    /// <summary>
    /// Zero leaves the text empty. Otherwise the sign is written out, as in +3.5 or -2.
    /// </summary>
    private static void ShowChange(Text difference, float by) =>
        (difference.text, difference.color) = (by == 0 ? "" : Format("{0:+0.#;-0.#}", by), by > 0 ? Style.Gain : Style.Loss);
}
