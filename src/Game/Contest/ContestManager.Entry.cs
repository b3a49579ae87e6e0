using System.Numerics;
using Tolerance.Backend;
using Tolerance.Game.Online;

namespace Tolerance.Game;

/// <summary>A gun from the racks gets a name and takes part.</summary>
public sealed partial class ContestManager
{
    private const float PanelSeconds = 0.5f;
    private (int Rack, int Slot) chosen;

    private void BindEntry()
    {
        var pick = new GunPick("Choose a gun for the contest.", slot => NameGun(slot.myGunRack.rackIndex, slot.slotIndex));
        goToGunRackButton.OnClick(AudioManager.instance.PlayButton1SFX, () => GunRackManager.instance.PickGun(pick));
        submitGunInputField.onValueChanged.AddListener(_ => invalidName.text = " ");
        submitGunButton.OnClick(AudioManager.instance.PlayButton1SFX, () => SubmitGun().Forget("Entering the contest"));
        cancelSubmitGunButton.OnClick(AudioManager.instance.PlayButtonBack, () =>
        {
            ToggleSubmitGunNameUI(false);
            GunRackManager.instance.HideHighlight();
        });
    }

    /// <summary>The player has chosen a gun on the racks and is asked for its name there.</summary>
    public void NameGun(int rack, int slot)
    {
        chosen = (rack, slot);
        ToggleSubmitGunNameUI(true);
    }

    private void ToggleSubmitGunNameUI(bool open)
    {
        submitGunButton.interactable = cancelSubmitGunButton.interactable = false;
        if (!open)
        {
            submitGunNameUI.DOClosePanelAnimation(() => submitGunCanvas.enabled = false, PanelSeconds);
            return;
        }
        submitGunCanvas.enabled = true;
        submitGunInputField.SetTextWithoutNotify("");
        invalidName.text = " "; // its line stays free, so that nothing jumps
        submitGunNameUI.DoOpenPanelAnimation(() => submitGunButton.interactable = cancelSubmitGunButton.interactable = true, PanelSeconds);
        submitGunInputField.Select();
    }

    private async Task SubmitGun()
    {
        string name = submitGunInputField.text.Trim();
        if (name.Length == 0) { PlayInvalidNameAnim("Your gun needs a name."); return; }
        if (ProfanityFilter.Contains(name)) { PlayInvalidNameAnim("This name can't be used. Try another one."); return; }
        CloudAnswer answer;
        using (UIManager.instance.ShowWaiting())
            answer = await PlayFabManager.instance.ExecuteCloudScriptAsync(FunctionNames.EnterContest, new()
            {
                ["rackIndex"] = chosen.Rack, ["slotIndex"] = chosen.Slot, ["name"] = name, ["StatisticName"] = buildContestLeaderboard,
            });
        if (!answer.Succeeded) { PlayInvalidNameAnim("That didn't work. Try again."); return; }
        ToggleSubmitGunNameUI(false);
        NotificationManager.instance.ScheduleContestEnd(TimeUntilContestEnds());
        if (await Roads.instance.Return()) AskForVotes();
    }

    private void PlayInvalidNameAnim(string reason)
    {
        invalidName.text = reason;
        Tween.Kill(invalidName.transform);
        invalidName.transform.ShakePosition(0.1f, new Vector3(0, 20, 0), 20, fadeOut: false);
        submitGunInputField.Select();
    }

    /// <summary>Who has just entered is reminded that others wait for votes too.</summary>
    private void AskForVotes()
    {
        UIManager.instance.SetupPopup(new()
        {
            popUpHeader = "Your gun takes part", popupDesc = "Others vote on it from now on. Give your votes too: each one pays gold.",
            popupYesButtonString = "Vote", popupNoButtonString = "Later", popupYesButtonCallback = () => GoToVote().Forget("Going to the vote"),
        });
        UIManager.instance.TogglePopupUI(true);
    }
}
