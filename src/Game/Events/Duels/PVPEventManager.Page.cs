/*
 * Draws the duel event's page, its prize track and its leaderboard, and wires their buttons.
 * BindPage must run first, because it creates the board lines that OpenLeaderboard fills. ShowPage
 * redraws everything from record, Event and the shipped tables, and its countdowns call ReadAnew
 * when they run out. OpenLeaderboard shows the panel at once and fills it after
 * RequestPVPLeaderboard has updated position and board. The page and the gun viewer share one
 * stage, so closing the viewer puts the player's gun back.
 */
using System.Globalization;
using Tolerance.Backend;
using Tolerance.Backend.Wire;
using Tolerance.Engine.UI;
using Tolerance.Game.Online;

namespace Tolerance.Game;

/// <summary>What the page and the board show.</summary>
public sealed partial class PVPEventManager
{
    /// <summary>
    /// Both the number of rows requested and the last rank that counts as standing on the board.
    /// </summary>
    private const int BoardLength = 10;
    private const float LockedAlpha = 0.45f;

    private BoardLines lines = null!;
    /// <summary>The board as it was read in this run; who stands on it himself sees it anew each time.</summary>
    private List<PlayerLeaderboardEntry>? board;
    /// <summary>
    /// The player's rank counted from 1, or 0 for no rank.
    /// </summary>
    private int position;

    private void BindPage()
    {
        goToMenu.OnClick(AudioManager.instance.PlayButtonBack, ClosePVPEvent);
        goToMedalShop.OnClick(AudioManager.instance.PlayButton1SFX, () => ShopManager.instance.OpenShop(ShopTab.Medals));
        goToGunRack.OnClick(AudioManager.instance.PlayButton1SFX, OpenGunRack);
        openLeaderboard.OnClick(AudioManager.instance.PlayButton1SFX, () => OpenLeaderboard().Forget("Reading the duels' board"));
        closeLeaderboard.OnClick(AudioManager.instance.PlayButtonBack, () => leaderboardPanel.SetActive(false));
        endEventClaimBtn.OnClick(AudioManager.instance.PlayButton1SFX, () => ClaimPrize().Forget("Claiming the duels' prizes"));
        // The prize buttons pass no index: whichever is pressed, the same claim runs as from the
        // button shown at the event's end.
        foreach (Button prize in rewardDisplay) prize.OnClick(AudioManager.instance.PlayButton1SFX, () => ClaimPrize().Forget("Claiming the duels' prizes"));
        playerEntryObj.entryButton.OnClick(AudioManager.instance.PlayButton1SFX, () => DisplayPlayerEntryGun(playerEntryObj));
        // Turns a player's stored record into the gun for a line, giving null where there is no
        // readable record. Service positions start at 0, hence the 1 added for display.
        lines = new(leaderboardEntryParent, PVPEventData.Key, json => PlayFabManager.ReadRecord(json, EventJson.Default.PVPEventData)?.Gun,
            static (line, entry) => line.ShowWins(entry.Position + 1, entry.DisplayName ?? "", entry.StatValue), DisplayPlayerEntryGun);
    }

    private void ShowPage()
    {
        int wins = record.LastEventWins, open = PrizeTrack.Open(wins, record.PrizeClaimed);
        // An ended event with nothing left to claim is drawn as an ordinary page, without the
        // claim panel.
        bool settling = EventEnded && open > 0;
        claimEventEnds.SetActive(settling);
        claimEventEndsAmount.text = $"{Util.MEDAL_SPRITE} {Number(open)}";
        UpdatePVPDetails();
        winTrackerDisplay.text = Number(wins) + "<size=24> WINS";
        DateTime end = RecordDates.Utc(Event?.EndDateTime);
        // MinValue stands for a missing end date. Then, and while prizes wait to be claimed, the
        // countdown gets null instead of a time.
        Countdown.Show(eventResetTimer, settling || end == DateTime.MinValue ? null : end, UntilReset, ended: ReadAnew);
        // Has to follow UpdatePVPDetails and the countdown above, since both hand these same two
        // labels to Countdown.Show.
        if (settling) (eventResetTimer.text, nextMapTimer.text) = ("EVENT ENDED", "Claim rewards");
        // Sets the bar without raising its change event, as this is display and not input.
        progressBar.SetValueWithoutNotify(PrizeTrack.Share(wins));
        // PrizeClaimed is a count, and prizes are claimed in order. With 2 claimed and tier 3
        // reached, prizes 0 and 1 are claimed, prize 2 can be claimed and the rest are locked.
        for (int i = 0; i < rewardDisplay.Length; i++) ShowPrize(i, claimed: i < record.PrizeClaimed, reached: i < PrizeTrack.CalculatePrizeTier(wins));
        GunStage.Shared.Clear();
        GunStage.Shared.Show(GunStage.Read(record.Gun), gunFrame, turning: true);
        UpdateMedalsDisplay();
    }

    /// <summary>
    /// Uses the full form from one whole day upwards, and hours or minutes below that.
    /// </summary>
    private static string UntilReset(TimeSpan left) => "EVENT RESET : " + (left.Days > 0 ? TimeLeft.Full(left) : TimeLeft.HoursOrMinutes(left));

    private void UpdatePVPDetails()
    {
        DuelMapEntry map = Table.PvpRangeData[Map];
        (mapImage.sprite, mapTitle.text, mapRange.text, mapCondition.text) = (mapPictures[Map], map.MapTitle, map.MapRange, map.MapConditions);
        // Maps change at midnight UTC: at 23:10 UTC the countdown starts from 50 minutes. An ended
        // event has no next map.
        DateTime? midnight = EventEnded ? null : Clock.UtcNow.Date.AddDays(1);
        Countdown.Show(nextMapTimer, midnight, static left => "Next map in " + TimeLeft.HoursOrMinutes(left), ended: ReadAnew);
    }

    /// <summary>
    /// A countdown may run out after the page was closed; nothing is read then.
    /// </summary>
    private void ReadAnew() { if (isPageOpen) Refresh().Forget("Reading the duels"); }

    private void ShowPrize(int index, bool claimed, bool reached)
    {
        DuelPrizeEntry prize = Table.RewardProgress[index];
        rewardAmountText[index].text = Number(prize.PrizeAmount);
        // Claimed is tested first, because a claimed prize normally counts as reached too.
        rewardWinsText[index].text = claimed ? "Claimed" : reached ? "Claim" : $"{prize.ScoreRequired} wins";
        // Only a prize that is reached and unclaimed can be pressed, and the ready mark follows
        // the same rule.
        rewardDisplay[index].interactable = reached && !claimed;
        rewardReady[index].SetActive(reached && !claimed);
        (rewardTierIndicator[index].sprite, rewardTierIndicator[index].alpha) = (claimed ? claimedSprite : prizeSprite, reached ? 1 : LockedAlpha);
    }

    private void UpdateMedalsDisplay()
    {
        int free = PlayerDataManager.instance.lastUpdatedFreePVPEntryAmt;
        eventMedalsDisplay.text = $"{Util.MEDAL_SPRITE} {Number(PlayerDataManager.instance.lastUpdatedMedalAmt)}";
        remainingFreeEntriesText.text = $"Remaining free entries today: {free}";
        hasFreeEntryToPlayEventUI.SetActive(free > 0);
        noFreeEntryToPlayEventUI.SetActive(free <= 0);
    }

    private async Task OpenLeaderboard()
    {
        leaderboardPanel.SetActive(true);
        lines.Clear();
        // Shows the player's own line without a rank while the board loads; the rank is filled in
        // at the end.
        playerEntryObj.ShowWins(0, PlayFabManager.instance.playerCurrentDisplayName, record.LifetimeWins);
        playerEntryObj.ShowGun(record.Gun);
        leaderboardUnavailable.SetActive(false);
        leaderboardLoading.SetActive(true);
        bool known = await RequestPVPLeaderboard();
        leaderboardLoading.SetActive(false);
        // The panel may have been closed during the wait, or opened again so that another call has
        // filled it. Going on would then add the rows twice.
        if (!leaderboardPanel.activeSelf || lines.Count > 0) return;
        leaderboardUnavailable.SetActive(!known);
        foreach (PlayerLeaderboardEntry entry in board ?? []) lines.Add(entry);
        playerEntryObj.ShowWins(position, PlayFabManager.instance.playerCurrentDisplayName, record.LifetimeWins);
    }

    /// <summary>
    /// Updates position and board, and returns true if there is a board to show. An empty board
    /// counts as unavailable.
    /// </summary>
    private async Task<bool> RequestPVPLeaderboard()
    {
        if (PlayFabManager.instance.session is not { } login) return false;
        Reply<GetLeaderboardResult> own = await login.GetLeaderboardAroundPlayer(StatisticNames.Duels, 1);
        if (!own.Succeeded) return false;
        // A player without wins gets 0 even if the service returns a row. Otherwise the service's
        // position 0 becomes rank 1.
        position = own.Result.Leaderboard.Find(row => row.PlayFabId == login.PlayFabId) is { StatValue: > 0 } row ? row.Position + 1 : 0;
        // The stored board is reused only if the player isn't on it: rank 14 or 0 keeps it, while
        // rank 7 reads it again because the player's own row may have changed.
        if (board is { Count: > 0 } && position is 0 or > BoardLength) return true;
        Reply<GetLeaderboardResult> top = await login.GetLeaderboard(StatisticNames.Duels, 0, BoardLength);
        // A failed read leaves the earlier board in place.
        if (top.Succeeded) board = top.Result.Leaderboard;
        return top.Succeeded && board is { Count: > 0 };
    }

    /// <summary>
    /// Serves both the board's lines and the player's own. The page is hidden while the viewer uses
    /// the shared stage, and the callback restores both panels and the page's gun.
    /// </summary>
    private void DisplayPlayerEntryGun(LeaderboardEntryObject line)
    {
        leaderboardPanel.SetActive(false);
        pvpEventSafeArea.SetActive(false);
        gunViewer.Open(GunStage.Shared, GunStage.Read(line.entryGunSlotData), line.entryNameText.text, () =>
        {
            pvpEventSafeArea.SetActive(true);
            leaderboardPanel.SetActive(true);
            GunStage.Shared.Show(GunStage.Read(record.Gun), gunFrame, turning: true);
        });
    }

    /// <summary>
    /// The invariant culture gives 1,234 whatever the device's language.
    /// </summary>
    private static string Number(int value) => value.ToString("N0", CultureInfo.InvariantCulture);
}
