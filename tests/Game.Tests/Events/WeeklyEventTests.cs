/*
 * Plays the weekly event through the real menus and checks entries, scores and medals while
 * requests fail and the clock moves. The constructor saves an unlocked event and one gun, then
 * restarts so that the game loads them. Tests go OpenPage, BeginRun, Leave, in that order, since
 * each helper taps what the one before has brought on screen. Restarting within a test shows what
 * was really stored.
 */
using Tolerance.Backend.Server;
using Tolerance.Engine;
using Tolerance.Game.Online;

namespace Tolerance.Game.Tests.Events;

/// <summary>Runs of the weekly event count once, and an ended week is paid once, whatever becomes of the answers.</summary>
public sealed class WeeklyEventTests : MenuGame
{
    public WeeklyEventTests()
    {
        Assert.True(online.Get(online.Online.UpdateUserData(new() { ["EventUnlocked"] = "true",
            ["Rack_0"] = new GunRackData { unlocked = true, gunSlotDatas = [GunBuild.AsNew(GunID.AK).Save(0)] }.ToJson() })));
        Restart();
    }

    private static int Tickets => PlayerDataManager.instance.lastUpdatedTicketAmt;
    private static int Medals => PlayerDataManager.instance.lastUpdatedMedalAmt;

    private void OpenPage()
    {
        Tap("Weekly event Button");
        Until(() => ScriptedInput.Reads("Total Score"));
    }

    private void BeginRun()
    {
        Tap("Quick Draw");
        Tap("Play Event");
        Tap("Slot 1");
        Until(() => Roads.instance.Current == Area.Range);
        online.Game.Advance(1);
    }

    private void Leave()
    {
        ShootingRangeManager.instance.OnQuitShootingRange(null);
        Until(() => WeeklyEventManager.instance.isWeeklyEventPageOpen);
        online.Game.Advance(3);
    }

    [Fact]
    public void Two_runs_a_day_are_free_and_a_run_whose_score_is_lost_on_the_way_still_counts()
    {
        int tickets = Tickets;
        OpenPage();
        // The first two runs use the free entries and the third costs the one ticket checked
        // below.
        foreach (int points in new[] { 700, 500, 300 })
        {
            BeginRun();
            // The fault is planned after BeginRun, so that it strikes the score of the second run
            // and not a request made on the way in.
            if (points == 500) online.Faults.Plan("UpdatePlayerStatistics", FaultKind.LoseRequest);
            WeeklyEventManager.instance.UpdateScoreFromSession(points);
            Leave();
        }
        Assert.Equal(tickets - 1, Tickets);
        Restart();
        OpenPage();
        // 700 + 500 + 300: the lost 500 must have been sent again.
        Until(() => ScriptedInput.Reads("Total Score: 1,500"));
        Assert.Equal("1,500", WeeklyEventManager.instance.page.playerEntryObj.entryWeeklyScoreText.text);
    }

    [Fact]
    public void Free_entries_come_back_each_day_and_stay_however_often_the_game_is_started()
    {
        OpenPage();
        for (int runs = 0; runs < 2; runs++) { BeginRun(); Leave(); }
        Tap("Quick Draw");
        Assert.True(ScriptedInput.Reads("1 ticket"));
        Clock.Move(TimeSpan.FromDays(1));
        Until(() => ScriptedInput.Reads("Remaining free entries today: 2"));
        // Two starts, because a start that granted or used up entries would show only when
        // repeated.
        for (int starts = 0; starts < 2; starts++)
        {
            Restart();
            OpenPage();
            Tap("Quick Draw");
            Assert.True(ScriptedInput.Reads("Remaining free entries today: 2"));
        }
    }

    [Fact]
    public void Who_chooses_his_gun_past_the_end_of_the_week_comes_back_to_the_new_one()
    {
        // A score in the old week makes medals fall due when that week ends.
        online.Change(player => player.Statistics.Set(StatisticNames.Weekly, 1));
        Restart();
        OpenPage();
        Tap("Quick Draw");
        Tap("Play Event");
        Until(() => Roads.instance.Current == Area.GunRacks);
        online.Game.Advance(1);
        // The week ends between entering the event and choosing the gun, so the tap below must
        // lead back to the event page instead of the range.
        Clock.Move(TimeSpan.FromDays(7));
        Tap("Slot 1");
        Until(() => WeeklyEventManager.instance.isWeeklyEventPageOpen && ScriptedInput.Reads("unclaimed Medals"));
        Assert.False(WeeklyEventManager.instance.EventActive);
    }

    [Theory, InlineData(FaultKind.Refuse), InlineData(FaultKind.LoseRequest), InlineData(FaultKind.LoseAnswer)]
    public void The_medals_of_an_ended_week_wait_until_they_are_paid(FaultKind trouble)
    {
        online.Change(player => player.Statistics.Set(StatisticNames.Weekly, 700));
        Clock.Move(TimeSpan.FromDays(9));
        online.Faults.Plan("WeeklyEventEnds", trouble);
        Restart();
        Tap("Weekly event Button");
        Until(() => ScriptedInput.Reads("unclaimed Medals"));
        online.Faults.Plan("WeeklyRewardClaim", trouble);
        Tap("Claim Medals");
        online.Game.Advance(15);
        // Depending on the fault, the first claim may not have brought medals yet. The button is
        // tapped again only while the balance is still 0.
        if (Medals == 0) Tap("Claim Medals");
        Tap("Reward Continue");
        Until(() => Medals > 0 && ScriptedInput.Reads("Total Score: 0"));
        int paid = Medals;
        Restart();
        OpenPage();
        Assert.False(ScriptedInput.Reads("unclaimed Medals"));
        // An unchanged balance after a restart rules out a second payment.
        Assert.Equal(paid, Medals);
    }
}
