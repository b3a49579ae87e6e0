using Tolerance.Engine.UI;

namespace Tolerance.Game;

/// <summary>An achievement with its three tiers.</summary>
public sealed class AchievementCard : Component
{
    public AchievementEmblem achievementCardIcon = null!;
    /// <summary>A highlight, shown while a reward can be claimed.</summary>
    public Image achievementCardBG = null!;
    public SceneObject achievementCardHighlight = null!, achievementCardNoti = null!, achievementCardLocked = null!;
    public Text achievementCardTitle = null!;
    public Image[] achievementCardProgress = [];
    public Button achievementCardButton = null!;

    public void SetupCard(AchievementProgress progress, bool chosen, Action choose)
    {
        achievementCardIcon.Show(progress.Data, progress.GetCurrentTierIndex());
        achievementCardBG.SetActive(progress.HasUnclaimedRewards);
        achievementCardTitle.text = progress.Data.AchievementTitle;
        UpdateCardProgress(progress);
        achievementCardLocked.SetActive(progress.GetCurrentTierIndex() == 0 && !progress.HasUnclaimedRewards);
        achievementCardNoti.SetActive(progress.HasUnclaimedRewards);
        achievementCardHighlight.SetActive(chosen);
        achievementCardButton.SetOnClick(choose);
    }

    private void UpdateCardProgress(AchievementProgress progress)
    {
        for (int i = 0; i < achievementCardProgress.Length; i++) achievementCardProgress[i].fillAmount = progress.GetTierFill(i);
    }
}
