using System.Numerics;
using Tolerance.Backend;
using Tolerance.Engine.UI;
using Tolerance.Game.Online;

namespace Tolerance.Game;

/// <summary>Entering the contest: picking a gun from the racks, naming it and submitting it.</summary>
public sealed partial class ContestManager
{
    private const float PanelSeconds = 0.5f;

    /// <summary>The contest whose theme the player saw before picking a gun.</summary>
    private string? pickedForVersion;

    private void BindEntry()
    {
        var pick = new GunPick("Choose a gun for the contest.", _ => ToggleSubmitGunNameUI(true));
        foreach (Button enter in (Button[])[goToGunRackButton, submitToVoteButton])
            enter.OnClick(AudioManager.instance.PlayButton1SFX, () =>
            {
                pickedForVersion = buildEventData?.CurrentVersion;
                GunRackManager.instance.PickGun(pick);
            });
        forceVoteButton.OnClick(AudioManager.instance.PlayButton1SFX, () => ToggleForceVoteUI(false));
        submitGunInputField.accepts = Font.Has;
        submitGunInputField.onValueChanged.AddListener(_ => HideInvalidName());
        submitGunInputField.onRefused.AddListener(() => invalidName.text = "The game can't show that character.");
        submitGunButton.OnClick(AudioManager.instance.PlayButton1SFX, () => OnSubmitGunButtonClick(ProfanityFilter.Contains(submitGunInputField.text)));
        cancelSubmitGunButton.OnClick(AudioManager.instance.PlayButtonBack, () =>
        {
            ToggleSubmitGunNameUI(false);
            GunRackManager.instance.HideHighlight();
        });
    }

    /// <summary>Opens or closes the name popup over the racks, for the gun that was picked there.</summary>
    /// <param name="callback">Runs when the animation ends.</param>
    public void ToggleSubmitGunNameUI(bool open, Action? callback = null)
    {
        submitGunButton.interactable = cancelSubmitGunButton.interactable = false;
        if (!open)
        {
            submitGunNameUI.DOClosePanelAnimation(() =>
            {
                submitGunCanvas.enabled = false;
                callback?.Invoke();
            }, PanelSeconds);
            return;
        }
        submitGunCanvas.enabled = true;
        submitGunInputField.SetTextWithoutNotify("");
        HideInvalidName();
        submitGunNameUI.DoOpenPanelAnimation(() =>
        {
            submitGunButton.interactable = cancelSubmitGunButton.interactable = true;
            callback?.Invoke();
        }, PanelSeconds);
        submitGunInputField.Select();
    }

    /// <param name="banned">The name contains a banned word.</param>
    private void OnSubmitGunButtonClick(bool banned)
    {
        string name = submitGunInputField.text.Trim();
        if (name.Length == 0) PlayInvalidNameAnim("Your gun needs a name.");
        else if (banned) PlayInvalidNameAnim("This name can't be used. Try another one.");
        else ToggleSubmitGunNameUI(false, () => SubmitGun(name).Forget("Entering the contest"));
    }

    private async Task SubmitGun(string name)
    {
        UIManager.instance.ToggleLoadingScreen(true);
        CloudResult? answer = GunRackManager.instance.highlightSlot is { } slot ? await SaveGunSlotDataToPF(slot, name) : null;
        if (AreaRouter.instance.Current != GameArea.GunRacks) return; // the player has signed out
        UIManager.instance.ToggleLoadingScreen(false);
        bool ended = answer?.Refusal == RefusalCode.NotNow;
        if (!ended && answer is not { Succeeded: true })
        {
            ToggleSubmitGunNameUI(true, () => PlayInvalidNameAnim("Your gun could not be entered. Try again."));
            submitGunInputField.SetTextWithoutNotify(name);
            return;
        }
        if (!ended) NotificationManager.instance.ScheduleContestEnd(TimeUntilContestEnds());
        if (!await AreaRouter.instance.Return()) return;
        if (ended) UIManager.instance.ToggleSimplePopupUI("The contest has ended. Pick a gun for the new theme.");
        else ToggleForceVoteUI(true);
    }

    /// <summary>Has the backend enter a slot's gun: it reads the rack, and stores the build, the name and a vote count of 0 together.</summary>
    private async Task<CloudResult> SaveGunSlotDataToPF(GunRackSlot slot, string name)
    {
        CloudResult answer = await PlayFabManager.instance.ExecuteCloudScriptAsync(FunctionNames.EnterContest, new()
        {
            ["rackIndex"] = slot.myGunRack.rackIndex, ["slotIndex"] = slot.slotIndex, ["name"] = name, ["StatisticName"] = buildContestLeaderboard,
            ["CurrentVersion"] = pickedForVersion,
        });
        if (answer.Succeeded)
        {
            Log.Info("buildContestGunData updated in playfab");
            Log.Info("Player statistics updated successfully!");
        }
        else Log.Warning("buildContestGunData failed to update in playfab " + answer.Error);
        return answer;
    }

    private void PlayInvalidNameAnim(string reason)
    {
        invalidName.text = reason;
        Tween.Kill(invalidName.transform);
        invalidName.transform.ShakePosition(0.1f, new Vector3(0, 20, 0));
        submitGunInputField.Select();
    }

    private void HideInvalidName() => invalidName.text = " "; // a space keeps the line's height, so the layout doesn't jump

    /// <summary>The popup that invites the player to vote after entering a gun.</summary>
    private void ToggleForceVoteUI(bool open)
    {
        Tween.Kill(forceVoteUI);
        forceVoteButton.interactable = false;
        if (open)
        {
            forceVoteCanvas.enabled = true;
            forceVoteUI.DoOpenPanelAnimation(() => forceVoteButton.interactable = true, PanelSeconds);
            return;
        }
        forceVoteUI.DOClosePanelAnimation(() => forceVoteCanvas.enabled = false, PanelSeconds);
    }
}
