/*
 * Draws the PVP page from the cached record, the running event and the wallet, and binds its
 * buttons. ShowPage is the full redraw: it runs with cached data when the page opens and again
 * after a refresh or a claim, so each step must be repeatable. It first chooses between two
 * states, an ended event with prizes left to claim or normal play with running countdowns, then
 * fills in the numbers. Visibility comes last, because the leaderboard or the gun viewer may still
 * cover the page.
 */
using Tolerance.Engine.UI;
using Tolerance.Game.Online;

namespace Tolerance.Game;

/// <summary>The PVP page's UI.</summary>
public sealed partial class PVPEventManager
{
    private const float LockedAlpha = 0.45f;

    /// <summary>Hides the page while the leaderboard or the gun viewer is open.</summary>
    public void UpdatePageVisibility()
    {
        bool viewing = gunViewer.sceneObject.activeSelf, covered = viewing || pvpLeaderboard.leaderboardPanel.activeSelf;
        pvpEventSafeArea.SetActive(!covered);
        // The stage is shared, so it is emptied only while this page is current and the viewer no
        // longer needs it.
        if (!viewing && isPageOpen) GunStage.Shared.Clear();
    }

    public void DisplayPlayerEntryGun(LeaderboardEntryObject row)
    {
        // The leaderboard is hidden while its gun is viewed and comes back through the viewer's
        // closing callback.
        SceneObject board = pvpLeaderboard.leaderboardPanel;
        board.SetActive(false);
        gunViewer.Open(GunStage.Shared, GunStage.ParseBuild(row.entryGunSlotData), row.entryNameText.text, () => board.SetActive(true));
    }

    private void BindPage()
    {
        AudioManager audio = AudioManager.instance;
        goToMenu.OnClick(audio.PlayButtonBack, ClosePVPEvent);
        goToMedalShop.OnClick(audio.PlayButtonBack, OpenMedalShop);
        goToGunRack.OnClick(audio.PlayButton1SFX, () => OpenGunRack().Forget("Choosing a gun for a duel"));
        openMoreInfo.OnClick(audio.PlayButton1SFX, OpenInfoPanel);
        closeMoreInfo.OnClick(audio.PlayButtonBack, CloseInfoPanel);
        openLeaderboard.OnClick(audio.PlayButton1SFX, () => pvpLeaderboard.OpenLeaderboard().Forget("Fetching the PVP leaderboard"));
        // EventEnded is read at the click, not at binding, because a refresh can move the record
        // on to the running event while the page stays open.
        foreach (Button prize in rewardDisplay)
            prize.OnClick(audio.PlayButton1SFX, () => (EventEnded ? EventEndsClaimPrize() : ClaimPrize()).Forget("Claiming the PVP prizes"));
        endEventClaimBtn.OnClick(audio.PlayButton1SFX, () => EventEndsClaimPrize().Forget("Claiming the ended event's prizes"));
    }

    private static void OpenMedalShop() => ShopManager.instance.OpenShop(ShopTab.Medals);
    private void OpenInfoPanel() => moreInfoPanel.SetActive(true);
    private void CloseInfoPanel() => moreInfoPanel.SetActive(false);

    private void ShowPage()
    {
        // An ended event with nothing left to claim counts as normal play, since the next
        // successful fetch moves the record on.
        bool settling = EventEnded && totalPrizeToClaim > 0;
        claimEventEnds.SetActive(settling);
        // Hiding the gun rack button keeps a new duel from being started here until the old prizes
        // are claimed.
        goToGunRack.SetActive(!settling);
        if (settling) BattlePrizeEventEnds();
        else
        {
            PVPEventTimer();
            NextMapTimer();
        }
        DisplayPlayerStats();
        UpdatePVPDetails();
        UpdateProgressBar(pvpEventData.LastEventWins);
        UpdateMedalsDisplay();
        UpdatePageVisibility();
    }

    private void DisplayPlayerStats() => winTrackerDisplay.text = CompetitionText.NumberFormat(pvpEventData.LastEventWins) + "<size=40%> WINS";

    private void PVPEventTimer()
    {
        DateTime end = RecordDates.Utc(Event?.EndDateTime);
        // MinValue stands for a missing date and becomes null, so that no countdown runs toward
        // it. At the end the page refreshes and picks up the next event.
        Countdown.Show(eventResetTimer, end == DateTime.MinValue ? null : end, UntilReset, ended: RefreshIfOpen);
    }

    /// <summary>The map itself changes at the next visit.</summary>
    private void NextMapTimer() => Countdown.Show(
        nextMapTimer, Clock.UtcNow.Date.AddDays(1), static left => "Next map in " + TimeLeft.HoursOrMinutes(left), over: "Next map in 0m 0s");

    /// <summary>Until its prizes are claimed, the ended event stays on the page.</summary>
    private void BattlePrizeEventEnds()
    {
        Countdown.Stop(eventResetTimer);
        Countdown.Stop(nextMapTimer);
        (eventResetTimer.text, nextMapTimer.text) = ("EVENT ENDED", "Claim rewards");
    }

    private static string UntilReset(TimeSpan left) => "EVENT RESET : " + (left.Days > 0 ? TimeLeft.Full(left) : TimeLeft.HoursOrMinutes(left));

    /// <summary>
    /// The countdown is not stopped when the page closes, so it can end while the player is
    /// elsewhere.
    /// </summary>
    private void RefreshIfOpen() { if (isPageOpen) Refresh().Forget("Refreshing the PVP page"); }

    private void UpdatePVPDetails()
    {
        PVPRangeData map = Table.PvpRangeData[Map];
        (mapImage.sprite, mapTitle.text, mapRange.text, mapCondition.text) = (mapSprites[Map], map.MapTitle, map.MapRange, map.MapConditions);
    }

    private void UpdateProgressBar(int wins)
    {
        progressBar.SetValueWithoutNotify(PrizeTrack.Progress(wins));
        UpdateTierUnlocked(wins);
    }

    private void UpdateTierUnlocked(int wins)
    {
        // The reward arrays and the prize table share one index, so each needs an entry for every
        // button in rewardDisplay. PrizeClaimed is a count: at 2, tiers 0 and 1 read "Claimed",
        // and tier 2 can be claimed once the wins reach its score.
        for (int i = 0; i < rewardDisplay.Length; i++)
        {
            RewardProgress prize = Table.RewardProgress[i];
            bool claimed = i < pvpEventData.PrizeClaimed, reached = wins >= prize.ScoreRequired;
            rewardAmountText[i].text = CompetitionText.NumberFormat(prize.PrizeAmount);
            rewardWinsText[i].text = claimed ? "Claimed" : reached ? "Claim" : CompetitionText.Count(prize.ScoreRequired, "win");
            rewardDisplay[i].interactable = reached && !claimed;
            rewardReady[i].SetActive(reached && !claimed);
            (rewardTierIndicator[i].sprite, rewardTierIndicator[i].alpha) = (claimed ? claimedSprite : prizeSprite, reached ? 1 : LockedAlpha);
        }
    }

    private void UpdateMedalsDisplay()
    {
        // The balance can be negative or above the maximum until GetFreePVPEntries corrects it.
        // Clamping also ensures that exactly one of the two panels below shows; an unclamped -1
        // would hide both.
        int free = Math.Clamp(PlayerDataManager.instance.lastUpdatedFreePVPEntryAmt, 0, Table.FreeEntryMaxCount);
        eventMedalsDisplay.text = CompetitionText.Medals(PlayerDataManager.instance.lastUpdatedMedalAmt);
        remainingFreeEntriesText.text = CompetitionText.FreeEntries(free);
        hasFreeEntryToPlayEventUI.SetActive(free > 0);
        noFreeEntryToPlayEventUI.SetActive(free == 0);
    }
}
