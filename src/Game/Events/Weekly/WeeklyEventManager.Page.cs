/*
 * Draws the weekly page from the record, board and week that the rest of the class reads from the
 * service. Refresh awaits that reading when the last one is too old, then redraws through
 * ShowEvent and ShowBoard. ShowPage picks one of three views: the list, one event, or the end of
 * the week, which goes before the other two. ReadAnew makes the last reading count as old, and is
 * used when a countdown runs out and after a claim. BindPage has to run before any drawing,
 * because it makes the board lines.
 */
using System.Globalization;
using Tolerance.Backend.Wire;
using Tolerance.Engine.UI;
using Tolerance.Game.Online;

namespace Tolerance.Game;

/// <summary>What the page shows: the week's events, one of them, or the end of a week; and the board beside them.</summary>
public sealed partial class WeeklyEventManager
{
    /// <summary>
    /// Rows added at a time; a board of ten takes two steps.
    /// </summary>
    private const int PageLength = 5;
    private const float CountSeconds = 0.8f, GrowSeconds = 0.7f, ShrinkSeconds = 0.5f, GrowTo = 1.7f;
    private static readonly TimeSpan LastDay = TimeSpan.FromDays(1);

    /// <summary>
    /// Its Count is also the offset at which LoadLeaderboard goes on.
    /// </summary>
    private BoardLines lines = null!;
    /// <summary>
    /// Null while the list of events is chosen.
    /// </summary>
    private EventEntry? currentEventData;
    /// <summary>
    /// shownTotal is the score last displayed, from which the next count starts. playerNewRank
    /// counts from 1, with 0 for a player without a score on the board.
    /// </summary>
    private int shownTotal, playerNewRank;
    /// <summary>The rank that the player has seen: 0 for none, null before his first look at the board.</summary>
    private int? playerPreviousRank;

    private void BindPage()
    {
        page.closeWeeklyEventUIButton.OnClick(AudioManager.instance.PlayButtonBack, StepBack);
        page.openWeeklyEventInfoButton.OnClick(AudioManager.instance.PlayButton1SFX, () => page.weeklyEventInfoBG.SetActive(true));
        page.closeWeeklyInfoUIButton.OnClick(AudioManager.instance.PlayButtonBack, () => page.weeklyEventInfoBG.SetActive(false));
        page.goToMedalShop.OnClick(AudioManager.instance.PlayButton1SFX, () => ShopManager.instance.OpenShop(ShopTab.Medals));
        page.claimRewards.OnClick(AudioManager.instance.PlayButton1SFX, () => ClaimRewards().Forget("Claiming the week's medals"));
        page.eventDisplayButton.OnClick(AudioManager.instance.PlayButtonBack, () => ShowEvent(null));
        page.playWeeklyEventButton.OnClick(AudioManager.instance.PlayButton1SFX, () => OnPlayWeeklyEvent(currentEventData!));
        page.showMoreEntries.OnClick(AudioManager.instance.PlayButton1SFX, LoadLeaderboard);
        page.playerLeaderboardEntryButton.OnClick(AudioManager.instance.PlayButton1SFX, () => DisplayPlayerEntryGun(page.playerEntryObj));
        // Banners and events are paired by index, so the table needs at least as many events as
        // the page has banners.
        for (int i = 0; i < page.weeklyEventBannerDisplayList.Count; i++)
        {
            // Declared inside the loop, so each button keeps its own event.
            EventEntry entry = Table.Events[i];
            page.weeklyEventBannerDisplayList[i].eventBannerButton.OnClick(AudioManager.instance.PlayButton1SFX, () => ShowEvent(entry));
        }
        lines = new(page.leaderboardContentPanel, WeeklyLeaderboardEntryData.Key,
            json => PlayFabManager.ReadRecord(json, EventJson.Default.WeeklyLeaderboardEntryData)?.Gun,
            static (line, entry) => line.ShowScore(entry.Position + 1, entry.DisplayName ?? "", entry.StatValue, Table.GetRewardAmount(entry.Position + 1)),
            DisplayPlayerEntryGun);
    }

    private void StepBack() { if (currentEventData is null) CloseWeeklyEventPage(); else ShowEvent(null); }

    /// <summary>Asks the service how things stand, unless it was asked a short while ago and nothing has happened since.</summary>
    private async Task Refresh()
    {
        // readAt is set only at the end of a complete reading, so after a failed one the service
        // is asked again.
        if (Clock.UtcNow - readAt < KeptFor)
        {
            if (lines.Count == 0) ShowBoard(); // read at the login
            return;
        }
        int mine = ++reading;
        page.leaderboardLoading.SetActive(true);
        page.leaderboardUnavailableText.SetActive(false);
        bool known = await ValidateWeeklyEventTitleData();
        // If a second call raised the counter from 1 to 2 meanwhile, the first leaves here, and
        // the loading sign stays for the second to remove.
        if (mine != reading) return;
        page.leaderboardLoading.SetActive(false);
        // An empty board counts as unavailable too, even when the reading succeeded.
        page.leaderboardUnavailableText.SetActive(!known || board is not { Count: > 0 });
        if (!known) UIManager.instance.ShowTryAgain();
        // Drawn after a failure as well, from what was known before.
        ShowEvent(currentEventData);
        ShowBoard();
    }

    private void ShowPage()
    {
        // For a week that ends at 12:00 this is 12:10 between 11:50 and 12:10.
        DateTime? counting = CountingUntil;
        // Unclaimed medals keep the end panel up after the counting, so the new week's events stay
        // hidden until the claim.
        bool ended = counting is not null || isRewardPending;
        page.claimPanelObj.SetActive(ended);
        page.eventListHolder.SetActive(!ended && currentEventData is null);
        page.eventDisplayHolder.SetActive(!ended && currentEventData is not null);
        // In a running week the timer aims at the start of the counting, ten minutes before the
        // end, and then has everything read again.
        if (ended) ShowEnd(counting);
        else if (Week is { } week)
            Countdown.Show(page.eventTimerText, RecordDates.Utc(week.EndDateTime) - CountingTime, TimeLeft.Full, urgent: LastDay, ended: ReadAnew);
        for (int i = 0; i < page.weeklyEventBannerDisplayList.Count; i++) UpdateEventBanner(page.weeklyEventBannerDisplayList[i], i);
        DisplayEventMedals();
    }

    private void UpdateEventBanner(WeeklyEventBannerDisplay banner, int index)
    {
        IndividualEventData own = record.Of(Table.Events[index]);
        banner.SetActive(RunningEvents.Contains(index));
        (banner.eventBannerImage.sprite, banner.eventBannerTitle.text) = (eventBannerSprites[index], Table.Events[index].EventName);
        banner.eventBannerScore.text = Number(own.EventScore);
        (banner.eventBannerFreeEntryText.text, banner.eventBannerFreeEntryText.color) = own.FreeEntry > 0
            ? ($"Free Entries Today: {own.FreeEntry}", Style.Gain) : ($"Free Entry in: {UntilMidnight}", Style.Text2);
    }

    /// <summary>
    /// Days change at midnight UTC, as they do for the free entries. At 21:30 UTC this gives 02h
    /// 30m.
    /// </summary>
    private static string UntilMidnight => string.Create(CultureInfo.InvariantCulture, $"{TimeSpan.FromDays(1) - Clock.UtcNow.TimeOfDay:hh'h 'mm'm'}");

    /// <summary>Opens one of the events, or goes back to the list.</summary>
    private void ShowEvent(EventEntry? entry)
    {
        // Set before ShowPage, which chooses the view by it.
        currentEventData = entry;
        ShowPage();
        if (entry is null) return;
        IndividualEventData own = record.Of(entry);
        page.eventDisplayBanner.sprite = eventPictures[entry.EventId];
        (page.eventNameText.text, page.eventDescText.text) = (entry.EventName, entry.EventObjectiveDesc);
        page.eventScoreText.text = "Score: " + Number(own.EventScore);
        (page.eventTimeLimitDesc.text, page.eventRangeDesc.text) = ($"{entry.EventTimeLimit / 60}m {entry.EventTimeLimit % 60}s", entry.EventRangeDesc);
        (page.eventConditionDesc.text, page.eventBonusDesc.text) = (entry.EventConditionDesc, entry.EventBonusDesc);
        page.remainingFreeEntriesText.text = $"Remaining free entries today: {own.FreeEntry}";
        // Exactly one of the two is shown. Without a free entry the event can still be played for
        // a ticket, which OnPlayWeeklyEvent checks.
        page.hasFreeEntryToPlayEventUI.SetActive(own.FreeEntry > 0);
        page.noFreeEntryToPlayEventUI.SetActive(own.FreeEntry <= 0);
    }

    /// <summary>The week is over: scores are being counted, or medals wait.</summary>
    private void ShowEnd(DateTime? counting)
    {
        // The countdown writes to this same text, so it is stopped before the fixed words go in.
        Countdown.Stop(page.eventTimerText);
        page.eventTimerText.text = "EVENT FINISHED";
        // Medals can be claimed only when the counting is over.
        page.claimRewards.SetActive(counting is null);
        page.claimRewards.interactable = true;
        if (counting is { } end)
        {
            page.claimRewardPageTitle.text = "EVENT FINISHED";
            Countdown.Show(page.claimRewardDescText, end, UntilCounted, ended: ReadAnew);
            return;
        }
        Countdown.Stop(page.claimRewardDescText);
        page.claimRewardPageTitle.text = "CONGRATULATIONS";
        string medals = $"<color=#00ccff>{record.PlayerUnclaimedRewards}</color>";
        // While medals wait, the record keeps the ended week's version, so this rank is from that
        // week's board. Rank 0 leaves the line out.
        page.claimRewardDescText.text = playerNewRank > 0 ? $"<color=#00ccff>You placed #{playerNewRank}</color>\nYou have {medals} unclaimed Medals."
            : $"You have\n{medals}\n unclaimed Medals.";
    }

    /// <summary>
    /// At most twenty minutes are left, so hours are not needed: 9 minutes 5 seconds gives 09m 05s,
    /// and 45 seconds gives 45s.
    /// </summary>
    private static string UntilCounted(TimeSpan left)
    {
        string time = left.ToString(left.TotalMinutes >= 1 ? "mm'm 'ss's'" : "ss's'", CultureInfo.InvariantCulture);
        return $"The scores are being counted.\n\n<color=#00c6ff>{time}</color>";
    }

    /// <summary>
    /// With the page closed only the mark is reset, and the next Refresh does the reading.
    /// </summary>
    private void ReadAnew()
    {
        readAt = default;
        if (isWeeklyEventPageOpen) Refresh().Forget("Reading the next week");
    }

    /// <summary>
    /// Medals and rank are copied first, because the record is replaced before the animation and
    /// the achievement use them. A refused claim leaves the record as it was, so it can be tried
    /// again.
    /// </summary>
    private async Task ClaimRewards()
    {
        (int medals, int rank) = (record.PlayerUnclaimedRewards, record.PlayerRank);
        using IDisposable waiting = UIManager.instance.ShowWaiting();
        CloudAnswer answer = await PlayFabManager.instance.ExecuteCloudScriptAsync(FunctionNames.WeeklyRewardClaim, new() { ["UnclaimedRewards"] = medals });
        if (!answer.Succeeded) { UIManager.instance.ShowTryAgain(); return; }
        record = WeeklyLeaderboardEntryData.Begin(playfabLeaderboardVersion, null);
        (playerPreviousRank, shownTotal) = (null, 0);
        // Saved before ReadAnew, which loads the record back from the service and would otherwise
        // bring the old one.
        await UpdatePlayerWeeklyEventData();
        await PlayerDataManager.instance.UpdateCurrencyUI();
        ShopManager.instance.itemGainAnimation.AssignIAPItemGain(ShopItemData.Of(PAYOUT.MEDAL, medals));
        AchievementManager.instance.TriggerEvent(AchievementEventType.RankingEvent, rank);
        ReadAnew();
    }

    private void ShowBoard()
    {
        // Cleared first, so that LoadLeaderboard starts again from the top row.
        lines.Clear();
        LoadLeaderboard();
        LeaderboardEntryObject own = page.playerEntryObj;
        own.ShowScore(playerNewRank, PlayFabManager.instance.playerCurrentDisplayName, record.PlayerTotalScore,
            playerNewRank > 0 ? Table.GetRewardAmount(playerNewRank) : 0);
        own.ShowGun(record.Gun);
        UpdateLeaderboardChanges();
    }

    private void LoadLeaderboard()
    {
        // With ten rows the first call adds places 1 to 5 and the second 6 to 10, after which the
        // button is hidden.
        foreach (PlayerLeaderboardEntry entry in (board ?? []).Skip(lines.Count).Take(PageLength).ToArray()) lines.Add(entry);
        page.showMoreEntries.transform.SetAsLastSibling();
        page.showMoreEntries.SetActive(lines.Count < (board?.Count ?? 0));
    }

    /// <summary>What has changed since the player last looked grows for a moment.</summary>
    private void UpdateLeaderboardChanges()
    {
        // Moving from 8 to 5 gives +3, from 5 to 8 gives -3, and from no rank to 7 gives +7. A
        // first look gives 0. The total is summed from the single events, not taken from
        // PlayerTotalScore.
        int gained = playerPreviousRank switch { null => 0, 0 => playerNewRank, { } before => before - playerNewRank },
            total = record.PlayerIndividualEventData.Sum(score => score.EventScore);
        // A player who dropped off the board has rank 0, and his difference would mean nothing, so
        // it is hidden.
        page.rankChangeText.SetActive(gained != 0 && playerNewRank > 0);
        (page.rankChangeText.text, page.rankChangeText.color) = gained > 0 ? ($"+{gained}", Style.Gain) : ($"{gained}", Style.Loss);
        if (gained != 0 && playerNewRank > 0) Pop(page.playerEntryObj.entryRankText);
        if (total != shownTotal)
        {
            Pop(page.displayEventTotalScore);
            Tweens.Value(shownTotal, total, CountSeconds, value => page.displayEventTotalScore.text = "Total Score: " + Number((int)value),
                page.displayEventTotalScore, "count")
                .SetEase(Ease.OutCubic);
        }
        else page.displayEventTotalScore.text = "Total Score: " + Number(total);
        (playerPreviousRank, shownTotal) = (playerNewRank, total);
        // Kept in the record for the ranking achievement, which ClaimRewards reports with it.
        record.PlayerRank = playerNewRank;
    }

    private static void Pop(Text text)
    {
        // Back to normal size first, so a text that is still grown from an earlier pop does not
        // start from there.
        text.transform.localScale = System.Numerics.Vector3.One;
        text.transform.TweenScale(GrowTo, GrowSeconds).OnComplete(() => text.transform.TweenScale(1, ShrinkSeconds));
    }

    private void DisplayPlayerEntryGun(LeaderboardEntryObject line)
    {
        // Puts the page away while the gun is viewed; the callback given to the viewer brings it
        // back.
        Cover(false);
        page.gunViewer.Open(GunStage.Shared, GunStage.Read(line.entryGunSlotData), line.entryNameText.text, () => Cover(true));

        void Cover(bool covered)
        {
            page.weeklyEventUI.SetActive(covered);
            page.inspectGunBG.SetActive(covered);
        }
    }

    private void DisplayEventMedals() => page.medalsText.text = $"{Util.MEDAL_SPRITE} {Number(PlayerDataManager.instance.lastUpdatedMedalAmt)}";

    /// <summary>
    /// Grouped the same way in every device language: 12345 becomes 12,345.
    /// </summary>
    private static string Number(int value) => value.ToString("N0", CultureInfo.InvariantCulture);
}
