/*
 * Turns a drop table's fractions into whole percentages and shows them in a popup. SetUp reads the
 * table, writes one row per rarity and the texts, and only then opens the panel, because the
 * panel's height is measured from that content. SetOddsPanelState does both the opening and the
 * closing, the latter from the button wired in Awake.
 */
using System.Globalization;
using Tolerance.Engine.UI;
using Tolerance.Game.Online;

namespace Tolerance.Game;

/// <summary>The popup with a crate's rarity odds, taken from the backend's drop table.</summary>
public sealed class OddsUI : Component
{
    private const float OpenSeconds = 0.04f, FadeSeconds = 0.02f;
    private const string Format = "{0}\n<color=white><size=30>Odds {1}%</size></color>";

    public Button oddsCloseButton = null!;
    public SceneObject oddsBG = null!;
    public RectTransform oddsPanel = null!;
    /// <summary>Determines the panel's height.</summary>
    public LayoutGroup content = null!;
    public CanvasGroup oddsCanvasGroup = null!;
    public Text headerText = null!, descriptionText = null!, legendaryOddsText = null!, epicOddsText = null!, rareOddsText = null!, commonOddsText = null!;
    public SceneObject legendaryOddsObj = null!, epicOddsObj = null!, rareOddsObj = null!, commonOddsObj = null!;

    protected override void Awake() => oddsCloseButton.OnClick(AudioManager.instance.PlayButtonBack, () => SetOddsPanelState(false));

    /// <summary>Fetches the drop table and opens the popup.</summary>
    public async Task SetUp(string table, string header, string description)
    {
        using IDisposable waiting = UIManager.instance.ShowWaiting();
        // Without a table the popup stays as it was and the player is asked to try again; the
        // waiting indicator is disposed on either path.
        if (await PlayFabManager.instance.ReadDropTableData(table) is not { } odds) { UIManager.instance.ShowTryAgain(); return; }
        int[] percent = Percentages(odds.Common, odds.Rare, odds.Epic, odds.Legendary);
        Write(commonOddsObj, commonOddsText, RARITY.COMMON, percent[0]);
        Write(rareOddsObj, rareOddsText, RARITY.RARE, percent[1]);
        Write(epicOddsObj, epicOddsText, RARITY.EPIC, percent[2]);
        Write(legendaryOddsObj, legendaryOddsText, RARITY.LEGENDARY, percent[3]);
        (headerText.text, descriptionText.text) = (header, description);
        SetOddsPanelState(true);

        static void Write(SceneObject row, Text label, RARITY rarity, int share)
        {
            // Hides the row at 0, which includes a share that rounds down to it, such as 0.004.
            row.SetActive(share > 0);
            label.text = string.Format(CultureInfo.InvariantCulture, Format, rarity, share);
        }
    }

    /// <summary>Whole percentages that add up to 100: the largest takes the rounding error.</summary>
    private static int[] Percentages(params float[] shares)
    {
        int[] percent = Array.ConvertAll(shares, static share => (int)MathF.Round(share * 100));
        // Shares of 0.704, 0.204, 0.084 and 0.008 round to 70, 20, 8 and 1, which add up to 99, so
        // the first becomes 71. On a tie the earlier entry is adjusted.
        percent[Array.IndexOf(percent, percent.Max())] += 100 - percent.Sum();
        return percent;
    }

    public void SetOddsPanelState(bool state)
    {
        // The background is switched off only once the closing animation has finished, so that the
        // animation stays visible.
        if (!state) { oddsPanel.DoExpandCloseUIAnimation(OpenSeconds, () => oddsBG.SetActive(false)); return; }
        oddsBG.SetActive(true);
        // The layout must be rebuilt before its height is read, or the panel would be sized for
        // the previous texts.
        content.RebuildNow();
        oddsPanel.SetHeight(((RectTransform)content.transform).height);
        oddsCanvasGroup.alpha = 0;
        // The contents stay transparent while the panel expands and fade in when it is done.
        oddsPanel.DoExpandUIAnimation(OpenSeconds, () =>
            Tweens.To(() => oddsCanvasGroup.alpha, alpha => oddsCanvasGroup.alpha = alpha, 1, FadeSeconds, oddsCanvasGroup, "alpha"));
    }
}
