/*
 * Follows weekly events from entering a run through maintenance to the claimed medals. The helpers
 * go through the pages as a player would: OpenPage, BeginRun and Leave, in that order, with the
 * score reported in between. Time is moved with Clock, failures are planted in online.Faults, and
 * results are compared between the client's texts and amounts and the backend's statistics. Most
 * waits use Until, because pages fill in after their requests have been answered.
 */
using Tolerance.Backend.Server;
using Tolerance.Engine;
using Tolerance.Game.Online;

namespace Tolerance.Game.Tests.Competitions;

/// <summary>Weekly runs count once and an ended week is paid once, even when requests or responses are lost.</summary>
public sealed class WeeklyEventTests : MenuGame
{
    /// <summary>
    /// BeginRun picks the gun in slot 1, so rack 0 needs one and the event has to be unlocked. The
    /// restart makes the game load both.
    /// </summary>
    public WeeklyEventTests()
    {
        Assert.True(online.Get(online.Online.UpdateUserData(new() { ["EventUnlocked"] = "true",
            ["Rack_0"] = new GunRackData { unlocked = true, gunSlotDatas = [GunBuild.Default(GunID.AK).Save(0)] }.ToJson() })));
        Restart();
    }

    /// <summary>
    /// Tickets and Medals are the amounts the client last heard of, whereas Posted asks the
    /// backend.
    /// </summary>
    private static int Tickets => PlayerDataManager.instance.lastUpdatedTicketAmt;
    private static int Medals => PlayerDataManager.instance.lastUpdatedMedalAmt;
    private static WeeklyEventTimerControl Timer => WeeklyEventTimerControl.instance;

    /// <summary>The player's total on the current leaderboard.</summary>
    private int Posted()
    {
        int total = 0;
        // A player without an entry has no statistic, which counts as 0.
        online.Change(player => total = player.Statistics.Get(StatisticNames.Weekly) ?? 0);
        return total;
    }

    private void OpenPage()
    {
        Tap("Weekly event Button");
        // The score appears once the page has its data, so later taps do not come too early.
        Until(() => ScriptedInput.ShowsText("Total Score"));
    }

    private void BeginRun()
    {
        Tap("Quick Draw");
        Tap("Play Event");
        Tap("Slot 1");
        Until(() => AreaRouter.instance.Current == GameArea.Range);
        // Gives the entry request time to be answered before a test goes offline or moves the
        // clock.
        online.Game.Advance(1);
    }

    private void Leave()
    {
        // Quitting leads back to the weekly page. The extra time lets the score and the page's own
        // requests finish.
        ShootingRangeManager.instance.OnQuitShootingRange(null);
        Until(() => WeeklyEventManager.instance.isWeeklyEventPageOpen);
        online.Game.Advance(3);
    }

    [Fact]
    public void Two_runs_a_day_are_free_and_a_run_finished_offline_still_counts()
    {
        int tickets = Tickets;
        online.Faults.TimeoutSeconds = 1;
        OpenPage();
        foreach (int points in new[] { 700, 500, 300 })
        {
            BeginRun();
            // The second run goes offline after it has been entered, so its score is what cannot
            // be delivered. The client has to keep it and send it later.
            online.Faults.Offline = points == 500;
            WeeklyLeaderboard.instance.UpdateScoreFromSession(points);
            Leave();
            online.Faults.Offline = false;
            // The next run starts once nothing is waiting to be confirmed, so the runs do not mix.
            Until(() => online.Online.outbox.Unconfirmed == Pending.Nothing);
        }
        // Two of the three runs are free and the third costs one ticket.
        Assert.Equal(tickets - 1, Tickets);
        // After a restart the total of 700, 500 and 300 can no longer come from the running
        // client's memory.
        Restart();
        OpenPage();
        Until(() => ScriptedInput.ShowsText("Total Score: 1,500"));
        Assert.Equal(1500, Posted());
    }

    [Fact]
    public void A_run_whose_entry_is_refused_is_broken_off()
    {
        OpenPage();
        online.Faults.Plan("EnterWeeklyEvent", FaultKind.Refuse);
        Tap("Quick Draw");
        Tap("Play Event");
        Tap("Slot 1");
        // The refusal arrives when the player is already on the way to the range, so the message
        // must be followed by a return to the page.
        Until(() => ScriptedInput.ShowsText("Try Again"));
        Until(() => WeeklyEventManager.instance.isWeeklyEventPageOpen);
    }

    [Fact]
    public void The_leaderboard_shows_more_rows_on_request_and_is_read_again_after_half_an_hour()
    {
        Engine.Transform rows = WeeklyEventManager.instance.weeklyEventUIController.leaderboardContentPanel;
        OpenPage();
        Until(() => rows.childCount == 6 && ScriptedInput.Find("Show More") is not null);
        Tap("Show More");
        // The list grows from 6 to 11 children and the button goes, as there is nothing more to
        // show.
        Until(() => rows.childCount == 11 && ScriptedInput.Find("Show More") is null);
        // Offline, an attempt to read the leaderboard betrays itself by its error message.
        online.Faults.Offline = true;
        online.Faults.TimeoutSeconds = 0.5;
        Reopen(minutesLater: 10);
        Assert.False(online.Game.AdvanceUntil(TriesToRead, seconds: 3));
        // The minutes add up to 35, past the half hour. After the first 10 the rows were still
        // fresh enough not to be read again.
        Reopen(minutesLater: 25);
        Until(TriesToRead);

        void Reopen(int minutesLater)
        {
            Press(KeyCode.Escape);
            Clock.Move(TimeSpan.FromMinutes(minutesLater));
            OpenPage();
            // The longer list must be there on reopening, whether or not a new reading succeeds.
            Assert.Equal(11, rows.childCount);
        }

        static bool TriesToRead() => ScriptedInput.ShowsText("Try Again");
    }

    [Fact]
    public void A_run_that_outlasts_its_week_counts_for_neither_week_and_the_player_is_told()
    {
        OpenPage();
        BeginRun();
        // The run began before the end of the week and its score comes 30 minutes after it.
        Clock.Move(Timer.currentTimerTargetDateTime!.Value.AddMinutes(30) - Clock.UtcNow);
        online.Game.Advance(3);
        WeeklyLeaderboard.instance.UpdateScoreFromSession(900);
        Until(() => ScriptedInput.ShowsText("it doesn't count"));
        Leave();
        Assert.True(ScriptedInput.ShowsText("Total Score: 0"));
        Assert.Equal(0, Posted());
    }

    [Theory, InlineData(false), InlineData(true)]
    public void The_menu_follows_the_week_through_its_maintenance_to_the_prize(bool startsInMaintenance)
    {
        online.Change(player => player.Statistics.Set(StatisticNames.Weekly, 700));
        // At 14 minutes past the end the week is in maintenance, and 7 minutes later, at 21, the
        // prize can be claimed.
        Clock.Move(Timer.currentTimerTargetDateTime!.Value.AddMinutes(14) - Clock.UtcNow);
        // A start within the maintenance has to work out the state from the clock, without having
        // seen the week end.
        if (startsInMaintenance) Restart();
        Until(() => MainMenuManager.instance.eventTimerText.text == "Finished");
        Clock.Move(TimeSpan.FromMinutes(7));
        Until(() => MainMenuManager.instance.eventTimerText.text == "Claim Prize");
        Assert.True(MainMenuManager.instance.eventAlertObj!.sceneObject.activeSelf);
        OpenPage();
        Assert.True(ScriptedInput.ShowsText("unclaimed Medals"));
        // No new run is offered while medals are waiting.
        Assert.Null(ScriptedInput.Find("Quick Draw"));
    }

    [Fact]
    public void The_test_round_has_a_short_maintenance_and_then_steps_two_weeks_back()
    {
        online.Online.settings = online.Online.settings with { weeklyEventTest = true };
        online.Change(player => player.Statistics.Set(StatisticNames.WeeklyTest, 700));
        // The leaderboard is loaded again so that it uses the test round's settings and statistic.
        Assert.True(online.Get(WeeklyLeaderboard.instance.InitializeWeeklyLeaderboard()));
        OpenPage();
        Clock.Move(WeeklyEventManager.instance.currentEventEndDateTime!.Value.AddSeconds(-62) - Clock.UtcNow);
        // At 62 seconds before the end the maintenance has not begun. The countdown of 01m 59s
        // then shows that it has, and that it lasts about two minutes.
        Assert.False(Timer.IsWithinMaintenanceWindow());
        Until(() => ScriptedInput.ShowsText("01m 59s"));
        Clock.Move(TimeSpan.FromMinutes(2));
        // No frame has run since the clock moved, so the hint is still visible. It must be gone
        // once the leaderboard is unavailable.
        Assert.True(ScriptedInput.ShowsText("Click a row"));
        Until(() => ScriptedInput.ShowsText("Leaderboard Unavailable\nClaim Rewards") && ScriptedInput.ShowsText("unclaimed Medals"));
        Assert.False(ScriptedInput.ShowsText("Click a row"));
    }

    [Fact]
    public void A_claim_that_was_paid_elsewhere_opens_the_new_week()
    {
        online.Change(player => player.Statistics.Set(StatisticNames.Weekly, 700));
        Clock.Move(TimeSpan.FromDays(7));
        Restart();
        OpenPage();
        int medals = WeeklyLeaderboard.instance.playerWeeklyEventData.PlayerUnclaimedRewards;
        // The claim goes past the page straight to the backend, as if made on another device, so
        // the open page still offers the medals.
        Assert.True(online.Get(online.Online.ExecuteCloudScriptAsync("WeeklyRewardClaim", new() { ["UnclaimedRewards"] = medals })).Succeeded);
        Tap("Claim Medals");
        Until(() => ScriptedInput.ShowsText("Free Entries Today"));
        // The tap must lead to the new week and leave the medals at the amount paid once.
        Assert.Equal(medals, Medals);
    }

    [Fact]
    public void Free_entries_reset_daily_and_survive_restarts()
    {
        OpenPage();
        // Two runs use up the free entries even without a score, so the next one is offered for a
        // ticket.
        for (int runs = 0; runs < 2; runs++) { BeginRun(); Leave(); }
        Tap("Quick Draw");
        Assert.True(ScriptedInput.ShowsText("1 ticket"));
        Clock.Move(TimeSpan.FromDays(1));
        // The page is left open over the change of day and has to renew the entries by itself.
        Until(() => ScriptedInput.ShowsText(CompetitionText.FreeEntries(2)));
        // The second start shows that the first did not spoil the stored count.
        for (int starts = 0; starts < 2; starts++)
        {
            Restart();
            OpenPage();
            Tap("Quick Draw");
            Assert.True(ScriptedInput.ShowsText(CompetitionText.FreeEntries(2)));
        }
    }

    [Fact]
    public void Picking_a_gun_after_the_week_has_ended_returns_to_the_page()
    {
        // A single point is enough to leave medals for the ended week, which the page must show at
        // the end.
        online.Change(player => player.Statistics.Set(StatisticNames.Weekly, 1));
        Restart();
        OpenPage();
        Tap("Quick Draw");
        Tap("Play Event");
        Until(() => AreaRouter.instance.Current == GameArea.GunRacks);
        online.Game.Advance(1);
        // The week ends while the player is choosing a gun, so the tap on the slot must not start
        // a run.
        Clock.Move(TimeSpan.FromDays(7));
        Tap("Slot 1");
        Until(() => WeeklyEventManager.instance.isWeeklyEventPageOpen && ScriptedInput.ShowsText("unclaimed Medals"));
        Assert.False(WeeklyEventManager.instance.EventActive);
    }

    [Theory, InlineData(FaultKind.Refuse), InlineData(FaultKind.LoseRequest), InlineData(FaultKind.LoseResponse)]
    public void The_medals_of_an_ended_week_wait_until_they_are_paid(FaultKind fault)
    {
        online.Change(player => player.Statistics.Set(StatisticNames.Weekly, 700));
        Clock.Move(TimeSpan.FromDays(9));
        // The first failure hits the closing of the week, which must still lead to the offer of
        // medals.
        online.Faults.Plan("WeeklyEventEnds", fault);
        Restart();
        Tap("Weekly event Button");
        Until(() => ScriptedInput.ShowsText("unclaimed Medals"));
        online.Faults.TimeoutSeconds = 1;
        // A refusal comes back at once and is planned once. Lost messages are planned three times
        // to outlast the client's repeats.
        online.Faults.Plan("WeeklyRewardClaim", fault, times: fault == FaultKind.Refuse ? 1 : 3);
        online.Faults.Plan("GetUserInventory", FaultKind.Refuse);
        Tap("Claim Medals");
        online.Game.Advance(15);
        // If the claim failed for good, the medals must still be on offer, so a second tap has to
        // work.
        if (Medals == 0) Tap("Claim Medals");
        Tap("Reward Continue");
        Until(() => Medals > 0 && ScriptedInput.ShowsText("Total Score: 0"));
        int paid = Medals;
        Restart();
        OpenPage();
        // After a restart the week must count as paid: no offer and the same balance, even if the
        // first claim had gone through without its answer.
        Assert.False(ScriptedInput.ShowsText("unclaimed Medals"));
        Assert.Equal(paid, Medals);
    }
}
