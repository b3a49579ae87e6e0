/*
 * Takes the player from picking a gun to the invitation to vote. BindEntry wires the buttons; a
 * picked slot goes to NameGun, which remembers it and opens the name popup, and SubmitGun checks
 * the name and has a cloud script enter the gun. Each popup's canvas is enabled before its opening
 * animation and disabled only after the closing one, and its buttons work only once it is fully
 * open.
 */
using System.Numerics;
using Tolerance.Backend;
using Tolerance.Engine.UI;
using Tolerance.Game.Online;

namespace Tolerance.Game;

/// <summary>Entering the contest: picking a gun from the racks, naming it and submitting it.</summary>
public sealed partial class ContestManager
{
    private const float PanelSeconds = 0.5f;
    /// <summary>
    /// Set by NameGun and read by SubmitGun. The request carries these two indices, not the build
    /// itself.
    /// </summary>
    private (int Rack, int Slot) chosen;

    private void BindEntry()
    {
        var pick = new GunPick("Choose a gun for the contest.", slot => NameGun(slot.myGunRack.rackIndex, slot.slotIndex));
        foreach (Button enter in (Button[])[goToGunRackButton, submitToVoteButton])
            enter.OnClick(AudioManager.instance.PlayButton1SFX, () => GunRackManager.instance.PickGun(pick));
        forceVoteButton.OnClick(AudioManager.instance.PlayButton1SFX, () => ToggleForceVoteUI(false));
        // Typing clears the last complaint. Opening the popup empties the field without notifying,
        // so it resets the message itself.
        submitGunInputField.onValueChanged.AddListener(_ => invalidName.text = " ");
        submitGunButton.OnClick(AudioManager.instance.PlayButton1SFX, () => SubmitGun().Forget("Entering the contest"));
        cancelSubmitGunButton.OnClick(AudioManager.instance.PlayButtonBack, () =>
        {
            ToggleSubmitGunNameUI(false);
            GunRackManager.instance.HideHighlight();
        });
    }

    /// <summary>Opens the name popup over the racks for the gun that was picked.</summary>
    public void NameGun(int rack, int slot)
    {
        chosen = (rack, slot);
        ToggleSubmitGunNameUI(true);
    }

    private void ToggleSubmitGunNameUI(bool open)
    {
        // Both buttons go off in either direction, so a second click during the animation can't
        // submit or cancel again.
        submitGunButton.interactable = cancelSubmitGunButton.interactable = false;
        if (!open)
        {
            submitGunNameUI.DOClosePanelAnimation(() => submitGunCanvas.enabled = false, PanelSeconds);
            return;
        }
        submitGunCanvas.enabled = true;
        submitGunInputField.SetTextWithoutNotify("");
        invalidName.text = " "; // a space keeps the line's height, so the layout doesn't jump
        submitGunNameUI.DoOpenPanelAnimation(() => submitGunButton.interactable = cancelSubmitGunButton.interactable = true, PanelSeconds);
        submitGunInputField.Select();
    }

    private async Task SubmitGun()
    {
        // Trimming comes first, so a name of only spaces is refused as empty, and the filter and
        // the backend get the same text.
        string name = submitGunInputField.text.Trim();
        if (name.Length == 0) { PlayInvalidNameAnim("Your gun needs a name."); return; }
        if (ProfanityFilter.Contains(name)) { PlayInvalidNameAnim("This name can't be used. Try another one."); return; }
        CloudResult answer;
        // The waiting display goes away as soon as the call ends, even by an exception, and so
        // before any message is shown.
        using (UIManager.instance.ShowWaiting())
            answer = await PlayFabManager.instance.ExecuteCloudScriptAsync(FunctionNames.EnterContest, new()
            {
                ["rackIndex"] = chosen.Rack, ["slotIndex"] = chosen.Slot, ["name"] = name, ["StatisticName"] = buildContestLeaderboard,
            });
        // After a refusal the popup stays open with the typed name and the chosen slot, so the
        // player can simply submit again.
        if (!answer.Succeeded)
        {
            Log.Warning("buildContestGunData failed to update in playfab " + answer.Error);
            PlayInvalidNameAnim("Your gun could not be entered. Try again.");
            return;
        }
        Log.Info("buildContestGunData updated in playfab");
        Log.Info("Player statistics updated successfully!");
        ToggleSubmitGunNameUI(false);
        // The time left comes from the theme's end as last read; if none is known it is about
        // zero.
        NotificationManager.instance.ScheduleContestEnd(TimeUntilContestEnds());
        // The invitation opens only after the return has finished and reported success; otherwise
        // the gun is entered without it.
        if (await AreaRouter.instance.Return()) ToggleForceVoteUI(true);
    }

    private void PlayInvalidNameAnim(string reason)
    {
        invalidName.text = reason;
        // Stops a shake still under way, so that quick refusals don't run two on the same line.
        Tween.Kill(invalidName.transform);
        invalidName.transform.ShakePosition(0.1f, new Vector3(0, 20, 0), 20, fadeOut: false);
        submitGunInputField.Select();
    }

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
