/*
 * Redraws the weekly event's menu tile and left panel from shared state instead of being told what
 * changed. Redraw reads the phase from the timer control and the scores from the player's record,
 * decides between claiming, finished and running, and passes the result to the small methods below
 * it. WeeklyEventTimerControl calls it after each phase check, so Initialize has to have set the
 * manager by then. The one piece of state kept here between redraws is the last total score, which
 * decides whether the next one counts up or simply appears.
 */
using System.Globalization;
using Tolerance.Engine.UI;

namespace Tolerance.Game;

/// <summary>Updates the main menu tile and the page's left panel: the event list, an event's details or the end-of-week message.</summary>
public sealed partial class WeeklyEventUIController
{
    /// <summary>
    /// A pulse takes 0.7 + 0.5 = 1.2 seconds, so it outlasts the 0.8 second count-up that
    /// TotalScoreChange starts with it.
    /// </summary>
    private const float CountSeconds = 0.8f, GrowSeconds = 0.7f, ShrinkSeconds = 0.5f, PulseScale = 1.7f, InfoSeconds = 0.04f;
    private static readonly TimeSpan WarningTime = TimeSpan.FromDays(1);

    private WeeklyEventManager manager = null!;
    /// <summary>The target of the count-up animation; null before the first update.</summary>
    private int? displayEventTotalScoreStore;

    private static WeeklyLeaderboard Leaderboard => WeeklyLeaderboard.instance;
    private static WeeklyEventTimerControl Timer => WeeklyEventTimerControl.instance;
    private static WeeklyLeaderboardEntryData Record => Leaderboard.playerWeeklyEventData;

    public void Initialize(WeeklyEventManager owner)
    {
        // Set before the buttons are wired, because a method group such as
        // manager.CloseWeeklyEventPage binds to the instance at that moment.
        manager = owner;
        AudioManager audio = AudioManager.instance;
        UIManager.instance.IndividualCanvasAspectHandling(weeklyEventCanvas);
        UIManager.instance.IndividualCanvasAspectHandling(infoCanvas);
        UIManager.instance.notchedUI.Add(weeklyEventSafeArea);
        closeWeeklyEventUIButton.OnClick(audio.PlayButtonBack, manager.CloseWeeklyEventPage);
        openWeeklyEventInfoButton.OnClick(audio.PlayButton1SFX, () => ToggleWeeklyEventInfoUI(true));
        closeWeeklyInfoUIButton.OnClick(audio.PlayButtonBack, () => ToggleWeeklyEventInfoUI(false));
        goToMedalShop.OnClick(audio.PlayButton1SFX, WeeklyEventManager.OnGoToMedalShop);
        claimRewards.OnClick(audio.PlayButton1SFX, () => Leaderboard.ClaimRewards().Forget("Claiming the week's medals"));
        eventDisplayButton.OnClick(audio.PlayButtonBack, () => manager.UpdateCurrentEventData(null));
        // The lambda reads currentEventData at the click, not at wiring time. It relies on an
        // event being open whenever this button can be pressed.
        playWeeklyEventButton.OnClick(audio.PlayButton1SFX, () => manager.OnPlayWeeklyEvent(manager.currentEventData!));
        leaderboardHeaderButton.OnClick(audio.PlayButton4SFX, ScrollToTop);
        // Banners and events are paired by index, and Zip stops at the shorter list.
        // UpdateEventBannerList uses the same pairing, so a click opens the event that the banner
        // shows; change both together.
        foreach ((WeeklyEventBannerDisplay banner, WeeklyEventData entry) in weeklyEventBannerDisplayList.Zip(WeeklyEventManager.events))
            banner.UpdateEventSelected(() => manager.UpdateCurrentEventData(entry));
    }

    /// <summary>Shows the page on its event list, or hides it and its popups.</summary>
    public void ToggleCanvas(bool state)
    {
        weeklyEventCanvas.enabled = state;
        // The viewer and the info popup are closed when the page opens as well as when it closes,
        // so neither carries over from an earlier visit.
        gunViewer.CloseInspectGun();
        weeklyEventInfoBG.SetActive(false);
        if (!state) return;
        GunStage.Shared.Clear();
        manager.UpdateCurrentEventData(null);
    }

    /// <summary>Updates the main menu tile, and the page if it is open, from the record and the week's phase.</summary>
    public void Redraw()
    {
        // With a rollover at 12:00 and a 10 minute window, weekEnd is 11:50 and maintenanceEnd is
        // 12:10 from 11:50 until just before 12:10. From 12:10 on maintenanceEnd is null, but
        // weekEnd stays in the past until the next week is fetched, so the week still counts as
        // finished.
        DateTime? maintenanceEnd = Timer.maintenanceEndTime, weekEnd = Timer.currentTimerTargetDateTime;
        // Rewards can't be claimed inside the window, even if one is pending.
        bool claiming = maintenanceEnd is null && Leaderboard.isRewardPending;
        // Before the first fetch weekEnd is null and the comparison yields false, so an unknown
        // end alone doesn't finish the week.
        bool finished = claiming || maintenanceEnd is not null || weekEnd <= Clock.UtcNow;
        UpdateTimer(MainMenuManager.instance.eventTimerText, TimeLeft.Short, claiming ? "Claim Prize" : "Finished");
        UpdateRewardAvailability(claiming);
        if (!manager.isWeeklyEventPageOpen) return;

        UpdateTimer(eventTimerText, TimeLeft.Full, "EVENT FINISHED");
        // An open event that is no longer among the running ones is dropped here, which brings the
        // event list back.
        WeeklyEventData? chosen = !finished && manager.currentEventData is { } open && manager.GetAllCurrentEventsData().Contains(open) ? open : null;
        eventListHolder.SetActive(!finished && chosen is null);
        eventDisplayHolder.SetActive(chosen is not null);
        if (claiming) ShowClaimRewards(Record.PlayerUnclaimedRewards, Record.PlayerRank);
        else if (finished) ShowEventMaintenance(maintenanceEnd);
        else HideClaimRewards();
        if (chosen is not null) UpdateEventDetails(chosen);
        // While the page refreshes it keeps its last scores, so that a run's points are seen to count up.
        if (!infoLoading.activeSelf || displayEventTotalScoreStore is null) UpdateEventBannerList();

        void UpdateTimer(Text timer, Func<TimeSpan, string> format, string over)
        {
            // A finished week passes no end time, and the text is then set directly, so the label
            // doesn't depend on what Show writes for a null end.
            Countdown.Show(timer, finished ? null : weekEnd, format, over, WarningTime);
            if (finished) timer.text = over;
        }
    }

    /// <summary>Makes the next scores appear without a count-up.</summary>
    public void ResetScoresDisplay()
    {
        // A count-up still in progress would make TotalScoreChange leave the label alone, so it is
        // stopped first. The null store then rules out a new count-up and lets Redraw update the
        // banners even while the page is loading.
        Tween.Kill(displayEventTotalScore);
        displayEventTotalScoreStore = null;
        foreach (WeeklyEventBannerDisplay banner in weeklyEventBannerDisplayList) banner.ResetScore();
    }

    public void ScrollToTop() => leaderboardScrollRect.verticalNormalizedPosition = 1;

    /// <summary>Briefly scales a label up.</summary>
    public static void Pulse(Text text)
    {
        // Starts from normal size, so a pulse that interrupts another doesn't begin from an
        // enlarged label.
        text.transform.localScale = System.Numerics.Vector3.One;
        text.transform.TweenScale(PulseScale, GrowSeconds).OnComplete(() => text.transform.TweenScale(1, ShrinkSeconds));
    }

    /// <summary>
    /// The tween runs on fractions, so each step is rounded to a whole score. The text gets the
    /// "Total Score: " prefix whichever label is passed.
    /// </summary>
    public static void CountUp(Text text, int from, int to) =>
        Tweens.Value(from, to, CountSeconds, value => text.text = Total((int)MathF.Round(value)), text, "count").SetEase(Ease.OutCubic);

    private static string Total(int score) => "Total Score: " + CompetitionText.NumberFormat(score);

    /// <summary>Marks the main menu tile while medals wait.</summary>
    private void UpdateRewardAvailability(bool claiming)
    {
        MainMenuManager.instance.ToggleMainMenuEventAlert(claiming);
        UpdateCurrentEventMainMenuButton();
    }

    private void UpdateCurrentEventMainMenuButton()
    {
        // Takes the first running event's sprite. With no running events the pattern fails and the
        // button keeps its current sprite.
        if (manager.GetAllCurrentEventsData() is [{ } first, ..]) MainMenuManager.instance.UpdateMainMenuEventButtonSprite(eventButtonSprites[first.EventId]);
    }

    private void UpdateEventBannerList()
    {
        List<WeeklyEventData> running = manager.GetAllCurrentEventsData();
        foreach ((WeeklyEventBannerDisplay banner, WeeklyEventData entry) in weeklyEventBannerDisplayList.Zip(WeeklyEventManager.events))
        {
            IndividualEventData own = Record.Of(entry);
            banner.UpdateEventBanner(eventBannerSprites[entry.EventId], entry.EventName, own.EventScore, own.FreeEntry, running.Contains(entry));
            // The keyboard starts at the first event.
            banner.eventBannerButton.shortcut = entry == running.MinBy(static one => one.EventId) ? KeyCode.Enter : KeyCode.None;
        }
        TotalScoreChange(Record.PlayerTotalScore);
    }

    private void TotalScoreChange(int newScore)
    {
        // Counts up only after an own run, from a known score to a different one: 1200 then 1500
        // animates, while a first score or a repeated one doesn't. A redraw with 1500 during the
        // animation reaches the second branch, which leaves the running tween alone.
        if (manager.EventJustPlayed && displayEventTotalScoreStore is { } before && before != newScore)
        {
            Pulse(displayEventTotalScore);
            CountUp(displayEventTotalScore, before, newScore);
        }
        else if (!Tween.IsTweening(displayEventTotalScore)) displayEventTotalScore.text = Total(newScore);
        // Holds the target, not the number currently on screen, so a second redraw during the
        // count-up doesn't restart it.
        displayEventTotalScoreStore = newScore;
    }

    private void UpdateEventDetails(WeeklyEventData entry)
    {
        IndividualEventData own = Record.Of(entry);
        eventDisplayBanner.sprite = eventDetailSprites[entry.EventId];
        (eventNameText.text, eventDescText.text) = (entry.EventName, entry.EventObjectiveDesc);
        eventScoreText.text = "Score: " + CompetitionText.NumberFormat(own.EventScore);
        (eventTimeLimitDesc.text, eventRangeDesc.text) = (TimeLeft.Minutes(TimeSpan.FromSeconds(entry.EventTimeLimit)), entry.EventRangeDesc);
        (eventConditionDesc.text, eventBonusDesc.text) = (entry.EventConditionDesc, entry.EventBonusDesc);
        UpdateFreeEntryUI(own.FreeEntry);
    }

    private void UpdateFreeEntryUI(int freeEntryCount)
    {
        remainingFreeEntriesText.text = CompetitionText.FreeEntries(freeEntryCount);
        hasFreeEntryToPlayEventUI.SetActive(freeEntryCount > 0);
        noFreeEntryToPlayEventUI.SetActive(freeEntryCount <= 0);
    }

    /// <summary>The panel of an ended week, which takes the place of the medal shop too.</summary>
    private void ShowClaimPanel(bool claiming)
    {
        claimPanelObj.SetActive(true);
        claimRewards.SetActive(claiming);
        goToMedalShop.SetActive(false);
    }

    private void HideClaimRewards()
    {
        claimPanelObj.SetActive(false);
        goToMedalShop.SetActive(true);
    }

    private void ShowClaimRewards(int reward, int rank)
    {
        ShowClaimPanel(claiming: true);
        // The maintenance countdown writes to this same label, and would overwrite the claim text
        // if it kept running.
        Countdown.Stop(claimRewardDescText);
        claimRewardPageTitle.text = "CONGRATULATIONS";
        string medals = $"<color=#00ccff>{reward}</color>";
        // A rank of 0 or less means there is no placement to show, so just the medals are named.
        claimRewardDescText.text = rank > 0 ? $"<color=#00ccff>You placed #{rank}</color>\nYou have {medals} unclaimed Medals."
            : $"You have\n{medals}\n unclaimed Medals.";
    }

    /// <param name="end">Null if the window is over and the next week has not been fetched yet.</param>
    private void ShowEventMaintenance(DateTime? end)
    {
        ShowClaimPanel(claiming: false);
        claimRewardPageTitle.text = "EVENT FINISHED";
        UpdateEventCountdown(end);
    }

    private void UpdateEventCountdown(DateTime? end)
    {
        const string maintenanceText = "Scores are being counted.";
        Countdown.Show(claimRewardDescText, end, static left =>
        {
            // 9 minutes 5 seconds reads "09m 05s", and 42 seconds reads "42s". The format has no
            // hours, which is enough because a window lasts at most 20 minutes.
            string time = left.ToString(left.TotalMinutes >= 1 ? "mm'm 'ss's'" : "ss's'", CultureInfo.InvariantCulture);
            return $"{maintenanceText}\n\n<color=#00c6ff>{time}</color>";
        }, maintenanceText);
        if (end is null) claimRewardDescText.text = maintenanceText;
    }

    private void ToggleWeeklyEventInfoUI(bool state)
    {
        // The background has to be active for both animations; on closing it is hidden in the
        // completion callback, once the panel has shrunk.
        weeklyEventInfoBG.SetActive(true);
        if (state) weeklyEventInfoUI.DoExpandUIAnimation(InfoSeconds, null);
        else weeklyEventInfoUI.DoExpandCloseUIAnimation(InfoSeconds, () => weeklyEventInfoBG.SetActive(false));
    }
}
