/*
 * Shows an event's picture, score and free entries, and remembers the last score so that a later
 * change counts up instead of jumping.
 */
using Tolerance.Engine.UI;

namespace Tolerance.Game;

/// <summary>One of the week's events in the list.</summary>
public sealed class WeeklyEventBannerDisplay : Component
{
    public Image eventBannerImage = null!;
    public Text eventBannerTitle = null!, eventBannerScore = null!, eventBannerFreeEntryText = null!;
    public Button eventBannerButton = null!;

    /// <summary>The target of the count-up animation; null before the first update.</summary>
    private int? currentEventScore;

    public void UpdateEventBanner(Sprite sprite, string name, int score, int freeEntry, bool active)
    {
        this.SetActive(active);
        (eventBannerImage.sprite, eventBannerTitle.text) = (sprite, name);
        // After ResetScore, 120 is written directly; a following 150 counts up from 120. Another
        // update with 150 during the count leaves the text to the animation.
        if (currentEventScore is { } before && before != score) UpdateEventScoreDisplay(before, score);
        else if (!Tween.IsTweening(eventBannerScore)) eventBannerScore.text = "Score: " + CompetitionText.NumberFormat(score);
        currentEventScore = score;
        // With no free entry left, the countdown runs to the next UTC midnight. TotalHours is used
        // because a full day left has an Hours part of 0 but must read 24h 00m.
        DateTime? midnight = freeEntry > 0 ? null : Clock.UtcNow.Date.AddDays(1);
        Countdown.Show(eventBannerFreeEntryText, midnight, static left => $"Free Entry in: {(int)left.TotalHours:00}h {left.Minutes:00}m");
        if (freeEntry > 0) eventBannerFreeEntryText.text = $"Free Entries Today: <color=green>{freeEntry}</color>";
    }

    public void UpdateEventSelected(Action selected) => eventBannerButton.OnClick(AudioManager.instance.PlayButton1SFX, selected);

    private void UpdateEventScoreDisplay(int before, int newScore) => WeeklyEventUIController.CountUp(eventBannerScore, before, newScore);

    /// <summary>Makes the next score appear without a count-up.</summary>
    public void ResetScore()
    {
        // A count-up left running would keep UpdateEventBanner from writing the next score.
        Tween.Kill(eventBannerScore);
        currentEventScore = null;
    }
}
