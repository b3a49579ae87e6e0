/*
 * Runs the voting screen from choosing a pair to showing the payout. GoToVote loads the
 * candidates, ShowNextPair puts two of them on the stage, the handle's Voted event starts
 * UpvoteGun, and a counted vote plays VoteGunAnimCorou, which opens the way to the next pair. Each
 * pair is a new playersToVote array, and the asynchronous steps compare its reference to tell
 * whether their pair is still on the screen. StopVoting empties it and returns to the contest
 * page.
 */
using System.Collections;
using System.Globalization;
using Tolerance.Game.Online;

namespace Tolerance.Game;

/// <summary>Two guns side by side: the player draws the handle to the better one.</summary>
public sealed partial class ContestManager
{
    /// <summary>
    /// PayoutAfter must exceed CountSeconds so that the count has stopped before the payout
    /// appears: here it ends at 1 second and the payout comes at 2.
    /// </summary>
    private const float MusicSeconds = 0.25f, CountSeconds = 1, PayoutAfter = 2;
    /// <summary>
    /// Kept between visits, so leaving the screen doesn't bring recent guns back. It remembers 11
    /// entries: a pool of 13 always leaves two to draw, while a pool of 12 runs out after six
    /// pairs.
    /// </summary>
    private readonly VotePairs pairs = new();
    /// <summary>
    /// Loaded by GoToVote and reused for each following pair, so vote counts are as old as that
    /// load.
    /// </summary>
    private List<PlayerEntry> candidates = [];
    /// <summary>The pair on the screen, left and right.</summary>
    private PlayerEntry[] playersToVote = [];

    private void BindVoting()
    {
        goToVoteButton.OnClick(AudioManager.instance.PlayButton1SFX, () => GoToVote().Forget("Going to the vote"));
        voteNextButton.OnClick(AudioManager.instance.PlayButton1SFX, ShowNextPair);
        stopVotingButton.OnClick(AudioManager.instance.PlayButtonBack, StopVoting);
        exitVoteButton.OnClick(AudioManager.instance.PlayButtonBack, StopVoting);
        voteBoosterButton.OnClick(AudioManager.instance.PlayButton1SFX, OnVoteBoosterButton);
        // This adds a handler, so BindVoting must run once; a second run would send each vote
        // twice. The side is 0 for left and 1 for right, as in playersToVote.
        voteController.Voted += side => UpvoteGun(side).Forget("Voting");
    }

    private async Task GoToVote()
    {
        if (PlayFabManager.instance.session is not { } login) return;
        // Takes a number from the shared counter. If another read raises it during the wait, this
        // result is outdated and dropped below.
        int mine = ++reading;
        List<PlayerEntry>? found;
        using (UIManager.instance.ShowWaiting()) found = await CandidatePool.GetLeaderboardStart(login, buildContestLeaderboard);
        if (mine != reading || !fromContestPage) return;
        // Null means that the read failed. An empty list passes on and ends in the message of
        // ShowNextPair.
        if (found is null) { UIManager.instance.ShowTryAgain(); return; }
        candidates = found;
        ShowNextPair();
    }

    private void ShowNextPair()
    {
        if (pairs.Draw(candidates) is not { } pair)
        {
            UIManager.instance.ToggleSimplePopupUI("You have seen every gun for now");
            // When called from the contest page the voting screen isn't open yet, and the message
            // is enough.
            if (voteCanvas.enabled) StopVoting();
            return;
        }
        // Must be a new array, not the old one refilled: pending votes and animations recognise
        // their pair by reference.
        playersToVote = [pair.Left, pair.Right];
        contestMainCanvas.enabled = voteNextCanvas.enabled = false;
        voteCanvas.enabled = true;
        AudioManager.instance.FadeBGMVolume(0, MusicSeconds);
        GunStage.Shared.Clear();
        for (int side = 0; side < 2; side++)
        {
            // The vote counts stay blank until the player has voted; VoteGunAnimCorou fills them
            // in.
            PlayerEntry entry = playersToVote[side];
            GunStage.Shared.Show(entry.Build, voteGunFrames[side], turning: true);
            (voteGunNameText[side].text, voteGunPlayerNameText[side].text, voteGunVoteCountText[side].text) = (entry.GunName, entry.DisplayName, "");
            votedBG[side].SetActive(false);
        }
        voteController.SetActive(true);
        voteController.Reset();
        AudioManager.instance.PlayVoteStartSFX();
    }

    /// <summary>The service takes the vote, counts it and pays for it in one step. Where that fails nothing is lost, and the handle is back.</summary>
    private async Task UpvoteGun(int side)
    {
        PlayerEntry[] pair = playersToVote;
        CloudAnswer answer = await PlayFabManager.instance.ExecuteCloudScriptAsync(
            FunctionNames.UpvoteGun, new() { ["PlayFabId"] = pair[side].PlayFabId, ["StatisticName"] = buildContestLeaderboard });
        // During the call the player may have left or moved to another pair; the handle and
        // animation then belong to something else.
        bool stillHere = voteCanvas.enabled && playersToVote == pair;
        if (!answer.Succeeded)
        {
            if (!stillHere) return;
            UIManager.instance.ShowTryAgain();
            voteController.Reset();
            return;
        }
        // Counts even if the player has left, since the service has accepted the vote.
        AchievementManager.instance.TriggerEvent(AchievementEventType.Votes, 1);
        PlayerDataManager.instance.UpdateCurrencyUI().Forget("Reading the balances");
        if (stillHere) StartRoutine(VoteGunAnimCorou(side));
    }

    private IEnumerator VoteGunAnimCorou(int side)
    {
        PlayerEntry[] pair = playersToVote;
        voteController.SetActive(false);
        votedBG[side].SetActive(true);
        // The added vote is only drawn: with 41 votes the text runs to 42 while StatValue stays
        // 41. The other side, 1 - side, shows its count at once.
        int before = pair[side].StatValue;
        voteGunVoteCountText[1 - side].text = Number(pair[1 - side].StatValue);
        Tweens.Value(before, before + 1, CountSeconds, votes => voteGunVoteCountText[side].text = Number((int)votes), voteGunVoteCountText[side], "count");
        foreach (Engine.UI.Text count in voteGunVoteCountText) count.rectTransform.DoOpenPanelAnimation(null, PanelSeconds);
        yield return new WaitSeconds(PayoutAfter);
        // Without this check, leaving within the two seconds would open the next-pair panel over
        // the contest page.
        if (playersToVote != pair || !voteCanvas.enabled) yield break;
        votePayoutText.text = $"+{GameTables.Shipped.Contest.VotePayout.Payout.Sum(line => line.PayoutAmount)} {Util.GOLD_SPRITE}";
        votePayoutText.rectTransform.DoOpenPanelAnimation(null, PanelSeconds);
        voteNextCanvas.enabled = true;
        UpdateVoteCurrencyAmountUI();

        static string Number(int votes) => votes.ToString("N0", CultureInfo.InvariantCulture);
    }

    private void StopVoting()
    {
        voteCanvas.enabled = voteNextCanvas.enabled = false;
        // Outdates a running animation or a pending vote, whose pair no longer matches.
        playersToVote = [];
        AudioManager.instance.FadeBGMVolume(1, MusicSeconds);
        // Draws what is already known first, so the player needn't wait for the read that follows.
        ShowPage();
        Refresh().Forget("Reading the contest");
    }
}
