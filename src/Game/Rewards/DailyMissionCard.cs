/*
 * Draws one mission on its card. The manager calls UpdateCardState on each refresh of the open
 * page, and the card keeps no mission state of its own.
 */
using Tolerance.Engine.UI;

namespace Tolerance.Game;

/// <summary>A daily mission's card: in progress, claimable or claimed.</summary>
public sealed class DailyMissionCard : Component
{
    public SceneObject missionActiveObj = null!, missionToClaimObj = null!, missionCompletedObj = null!;
    /// <summary>The mission's name, by which its card is found.</summary>
    public Text missionTitle = null!;
    public Text missionProgressText = null!;
    public Button missionClaim = null!;
    public Slider missionProgress = null!;

    public void UpdateCardState(DailyMission mission, Action claim)
    {
        // A mission counts as claimed only once completed, so one of the three state objects shows
        // at a time: active, to claim, or completed.
        bool claimable = mission is { isCompleted: true, isClaimed: false };
        missionTitle.color = mission.isClaimed ? Style.Text2 : Style.Text1;
        missionProgressText.text = $"{mission.currentAmount}/{mission.requiredAmount}";
        missionProgress.SetActive(!mission.isCompleted);
        // The cast avoids integer division: 1 of 2 gives 0.5, where whole numbers would give 0.
        missionProgress.SetValueWithoutNotify((float)mission.currentAmount / mission.requiredAmount);
        missionActiveObj.SetActive(!mission.isCompleted);
        missionToClaimObj.SetActive(claimable);
        missionClaim.SetActive(claimable);
        missionCompletedObj.SetActive(mission.isClaimed);
        missionClaim.SetOnClick(claim);
    }
}
