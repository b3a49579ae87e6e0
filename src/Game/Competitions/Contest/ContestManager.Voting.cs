/*
 * Runs the voting loop: fetch the entries, draw two, show them, send the vote and offer the next
 * pair. GoToVote loads the entries and calls VoteNext, which draws with CheckAvailability and
 * opens the screen through OnVoteButton. The Voted event leads to UpvoteGun, whose success starts
 * the animation that ends by offering the next pair. The shared state is playersToVote: a draw
 * assigns a new array and closing empties it, so the async methods keep the array they began with
 * and compare references after waiting, to learn whether their pair is still current.
 */
using System.Collections;
using Tolerance.Engine.UI;
using Tolerance.Game.Online;

namespace Tolerance.Game;

/// <summary>The vote screen: the player picks the better of two guns.</summary>
public sealed partial class ContestManager
{
    private const float MusicSeconds = 0.25f, CountSeconds = 1, PayoutDelay = 2, NextPairDelay = 1, PrepareSeconds = 0.5f;
    /// <summary>
    /// MaxDraws limits the draws for both guns of a pair together, not for each.
    /// </summary>
    private const int MaxDraws = 20, HistoryLength = 10;
    /// <summary>Entries shown lately, oldest first.</summary>
    private readonly List<string> recentEntries = [];
    /// <summary>The pair on the screen, left and right.</summary>
    private PlayerEntry[] playersToVote = [];
    /// <summary>
    /// Set when a counted vote's result is shown and kept after the routine has finished, so a
    /// value other than null means that there is a result to clear away.
    /// </summary>
    [NotCloned] private Routine? voteAnimation;

    /// <summary>
    /// Adds up all payout lines as one premium currency amount for the gain animation. The payment
    /// itself is made by the backend.
    /// </summary>
    private static ShopItemData votePayout =>
        ShopItemData.Of(PAYOUT.PREMIUM_CURRENCY, GameTables.Shipped.Contest.VotePayout.Payout.Sum(line => line.PayoutAmount));

    private void BindVoting()
    {
        goToVoteButton.OnClick(AudioManager.instance.PlayButton1SFX, () => GoToVote().Forget("Going to the vote"));
        voteNextButton.OnClick(AudioManager.instance.PlayButton1SFX, VoteNext);
        foreach (Button stop in (Button[])[stopVotingButton, exitVoteButton, noGunsAvailableButton])
            stop.OnClick(AudioManager.instance.PlayButtonBack, StopVoting);
        voteBoosterButton.OnClick(AudioManager.instance.PlayButton1SFX, OnVoteBoosterButton);
        voteController.Voted += side => UpvoteGun(side).Forget("Voting");
    }

    private async Task GoToVote()
    {
        if (PlayFabManager.instance.session is not { } login) return;
        UIManager.instance.ToggleLoadingScreen(true, pos: true);
        bool fetched = await GetLeaderboardStart(login);
        // The player may have left the contest page during the fetch; the vote screen must not
        // open over another page.
        if (!FromContestPage) return;
        if (fetched) VoteNext(); else UIManager.instance.ShowTryAgain();
        // With a pair to vote on, it stays until the guns are in place.
        if (playersToVote.Length == 0) UIManager.instance.ToggleLoadingScreen(false);
    }

    private void VoteNext()
    {
        // Comes before the draw, so that the last vote's routine can't go on to play its payout or
        // offer another pair over the new guns.
        HideVoteResult();
        if (CheckAvailability()) OnVoteButton(); else ShowNoGunsText();
    }

    /// <summary>Draws the next pair at random, without the entries shown lately. False if it found none.</summary>
    private bool CheckAvailability()
    {
        // Emptied first, so that a failed draw leaves no old pair behind; GoToVote reads the empty
        // array as a sign to remove the loading screen.
        playersToVote = [];
        string[] pool = [.. voteEntryDetails.Keys];
        if (pool.Length < 2)
        {
            Log.Warning($"Not enough entries to select players. Count: {pool.Length}");
            return false;
        }
        var pair = new List<string>();
        // Repeated and recent ids use up draws as well, so the loop ends even if no pair is left.
        // From a pool of 12 with 11 shown lately, just one id can be added and the method returns
        // false.
        for (int draws = 0; draws < MaxDraws && pair.Count < 2; draws++)
        {
            string id = pool[Rng.Range(0, pool.Length)];
            if (!pair.Contains(id) && !recentEntries.Contains(id)) pair.Add(id);
        }
        if (pair.Count < 2)
        {
            Log.Warning($"Failed to select exactly 2 unique keys after {MaxDraws} attempts.");
            return false;
        }
        // Reached with a complete pair only, so a single id from a failed draw stays available for
        // later.
        foreach (string id in pair)
        {
            // The check comes before the addition, so the history grows to HistoryLength + 1 = 11
            // ids and then drops the oldest for each new one.
            if (recentEntries.Count > HistoryLength) recentEntries.RemoveAt(0);
            recentEntries.Add(id);
        }
        // The array is new for each draw, which the reference comparisons rely on, but its entries
        // are the objects held in voteEntryDetails. A vote added to one therefore still shows if
        // that gun is drawn again.
        playersToVote = [.. pair.Select(id => voteEntryDetails[id])];
        return true;
    }

    private void ShowNoGunsText()
    {
        Log.Info("No new pair could be selected. Displaying 'No Guns' message.");
        noGunsAvailableCanvas.enabled = true;
        noGunsAvailablePanel.DoOpenPanelAnimation(null, PanelSeconds);
    }

    /// <summary>Opens the vote screen with the current pair.</summary>
    private void OnVoteButton()
    {
        UIManager.instance.TogglePlayerCashGoldCanvas(false);
        (contestMainCanvas.enabled, voteCanvas.enabled) = (false, true);
        voteController.SetActive(true);
        // Also undoes what the previous vote left behind, such as the exit button's lost focus.
        AwaitVote();
        ProcessGunToVote().Forget("Showing the guns to vote on");
    }

    private void AwaitVote()
    {
        exitVoteButton.takesFocus = true;
        voteController.Reset();
    }

    /// <summary>Prepares the screen for the pair, under the loading screen.</summary>
    private async Task ProcessGunToVote()
    {
        // Kept to compare with the field after the wait, when another pair or none may be current.
        PlayerEntry[] pair = playersToVote;
        UIManager.instance.ToggleLoadingScreen(true, pos: true);
        DestroySpawnedGuns();
        AudioManager.instance.FadeBGMVolume(0, MusicSeconds);
        for (int side = 0; side < 2; side++)
        {
            (voteGunNameText[side].text, voteGunPlayerNameText[side].text) = (pair[side].GunName, pair[side].DisplayName);
            votedBG[side].SetActive(false);
            voteGunVoteIconRT[side].SetActive(false);
        }
        await Wait.Seconds(PrepareSeconds);
        if (playersToVote != pair) return; // the contest has ended, or the player has signed out
        // Reads the field rather than the local array, so nothing may be awaited between the check
        // above and this call.
        DisplayGunsToVote();
        UIManager.instance.ToggleLoadingScreen(false);
        AudioManager.instance.PlayVoteStartSFX();
    }

    private void DisplayGunsToVote()
    {
        for (int side = 0; side < 2; side++) DisplayContestGun(playersToVote[side], voteGunFrames[side]);
    }

    /// <summary>Casts a vote. The backend spends the token, counts the vote and pays atomically, so a failure costs nothing.</summary>
    private async Task UpvoteGun(int side)
    {
        Log.Info(side == 0 ? "Voted LEFT" : "Voted RIGHT");
        exitVoteButton.takesFocus = false; // Enter pressed before the next pair is offered must not leave
        PlayerEntry[] pair = playersToVote;
        CloudResult answer = await PlayFabManager.instance.ExecuteCloudScriptAsync(
            FunctionNames.UpvoteGun, new() { ["PlayFabId"] = pair[side].PlayFabId, ["StatisticName"] = buildContestLeaderboard });
        // Tells whether the vote screen still shows this pair. If not, a counted vote is still
        // recorded below, but the screen is left alone.
        bool stillHere = playersToVote == pair;
        // Done after a failure too, so the token count on screen follows the backend's.
        PlayerDataManager.instance.RefreshBalances().Forget("Reading the balances");
        if (answer.Succeeded)
        {
            // Must precede the animation, which counts from StatValue - 1 up to StatValue.
            pair[side].StatValue++;
            AchievementManager.instance.TriggerEvent(AchievementEventType.Votes, 1);
            if (stillHere) DoVotedGunAnim(side);
            return;
        }
        Log.Warning("upvote gun failed, " + answer.Error);
        if (!stillHere) return;
        // A retry would be refused too; the main page shows why.
        if (answer.Refusal is RefusalCode.NotNow or RefusalCode.NotEnoughVotes) { StopVoting(); return; }
        UIManager.instance.ShowTryAgain();
        // Lets the player vote again on the same pair, without a new draw.
        AwaitVote();
    }

    private void DoVotedGunAnim(int votedIndex) => voteAnimation = StartRoutine(VoteGunAnimCorou(votedIndex));

    /// <summary>
    /// Shows the result in timed steps. The count-up takes 1 second and the payout follows after 2,
    /// so the number has settled by then; the next pair is offered 1 second later, 3 seconds after
    /// the vote.
    /// </summary>
    private IEnumerator VoteGunAnimCorou(int votedIndex)
    {
        // Takes the vote control away while the result shows; OnVoteButton brings it back with the
        // next pair.
        voteController.SetActive(false);
        for (int side = 0; side < 2; side++)
        {
            bool voted = side == votedIndex;
            (Text count, int votes) = (voteGunVoteCountText[side], playersToVote[side].StatValue);
            votedBG[side].SetActive(voted);
            voteGunVoteIcon[side].sprite = voted ? votedGunSprite : notVotedGunSprite;
            voteGunVoteIcon[side].color = count.color = voted ? UIManager.instance.freeEntryAvailableColor : Color.white;
            // The voted gun starts one below its total, because UpvoteGun has already added the
            // vote: at 42 it shows 41 and counts up. The other gun shows its total at once.
            count.text = CompetitionText.NumberFormat(voted ? votes - 1 : votes);
            if (voted)
                Tweens.Value(votes - 1, votes, CountSeconds, shown => count.text = CompetitionText.NumberFormat((int)MathF.Round(shown)), count, "count");
            voteGunVoteIconRT[side].SetActive(true);
            voteGunVoteIconRT[side].DoOpenPanelAnimation(null, PanelSeconds);
        }
        yield return new WaitSeconds(PayoutDelay);
        ShopManager.instance.itemGainAnimation.AssignItemGainWithNoButton(votePayout);
        yield return new WaitSeconds(NextPairDelay);
        voteNextCanvas.enabled = true;
    }

    private void HideVoteResult()
    {
        // Without a result to clear, the gain animation must be left alone, since reward claims
        // use the same one.
        if (voteAnimation is null) return;
        // Stopping comes first; a routine that was still waiting would otherwise enable the canvas
        // again after it is hidden.
        voteAnimation.Stop();
        (voteAnimation, voteNextCanvas.enabled) = (null, false);
        ShopManager.instance.itemGainAnimation.StopAnimation();
    }

    private void CloseVoteScreen()
    {
        HideVoteResult();
        voteController.SetActive(false);
        voteCanvas.enabled = noGunsAvailableCanvas.enabled = false;
        // Makes a pending ProcessGunToVote or UpvoteGun see that its pair is gone, so neither
        // touches the closed screen.
        playersToVote = [];
    }

    /// <summary>
    /// Restores what voting changed: the music that ProcessGunToVote faded out and the currency
    /// display that OnVoteButton hid.
    /// </summary>
    private void StopVoting()
    {
        AudioManager.instance.FadeBGMVolume(1, MusicSeconds);
        UIManager.instance.TogglePlayerCashGoldCanvas(true);
        Show(true);
    }
}
