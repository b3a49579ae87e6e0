/*
 * Tests the reward rules on their own objects, with no game running. Shipped tables supply the
 * calendar and the missions, while Start and Entry make small achievements whose tiers suit the
 * sums in each test. Time is either passed in or set through Clock, so day limits can be crossed
 * exactly.
 */
using Tolerance.Engine;

namespace Tolerance.Game.Tests.Rewards;

public sealed class RewardRuleTests
{
    /// <summary>
    /// At noon, five hours more stay within the same UTC day and thirteen reach the next.
    /// </summary>
    private static readonly DateTime Noon = new(2026, 3, 4, 12, 0, 0, DateTimeKind.Utc);

    /// <summary>
    /// With 28 claims, the finished calendar stays on view until the next day opens, then the
    /// second begins at 0. The second repeats: 60 - 28 - 28 leaves 4 claimed. Today is null when
    /// nothing is open.
    /// </summary>
    [Theory]
    [InlineData(0, true, 0, 0, 0)]
    [InlineData(27, true, 0, 27, 27)]
    [InlineData(28, false, 0, 28, null)] // the day on which the first four weeks were finished
    [InlineData(28, true, 1, 0, 0)]
    [InlineData(60, false, 1, 4, null)]
    public void A_calendar_leads_into_the_next(int claims, bool open, int calendar, int claimed, int? today)
    {
        CalendarTable table = GameTables.Shipped.Calendar;
        CalendarView view = CalendarView.Of(table, claims, open);
        Assert.Equal((calendar == 0 ? table.CalenderReward1 : table.CalenderReward2, claimed, today), (view.Days, view.Claimed, view.Today));
    }

    [Fact]
    public void Three_claimed_missions_unlock_the_daily_reward()
    {
        MissionDay day = MissionDay.Begin(GameTables.Shipped.Missions, "2026-03-04");
        Assert.False(day.HasClaimable);
        day.Report("Log In", 1);
        day.Report("Open 1 Gun Crate", 1);
        // A single crate counts towards two missions, the second and the third.
        Assert.Equal([1, 1, 1], day.Missions.Take(3).Select(mission => mission.currentAmount));
        day.Report("Open 1 Gun Crate", 10);
        // No mission has this name, so the report changes nothing.
        day.Report("Tidy Up", 1);
        Assert.Equal([true, true, true, false, false], day.Missions.Select(mission => mission.isCompleted));
        day.Claim(day.Missions[0]);
        day.Claim(day.Missions[1]);
        day.Claim(day.Missions[4]); // not done yet
        // The claim on the unfinished mission was ignored, so only two count.
        Assert.False(day.IsGoalMet);
        day.Claim(day.Missions[2]);
        // The missions are claimed, but the daily reward itself is still waiting; collecting it
        // clears HasClaimable.
        Assert.True(day.IsGoalMet && day.HasClaimable);
        day.RewardCollected = true;
        Assert.False(day.HasClaimable);
    }

    [Fact]
    public void Achievements_count_each_in_their_own_way()
    {
        // Three ways to count: best keeps the highest value, rank the lowest, and sum adds up.
        AchievementProgress best = Start(AchievementEventType.ShootRounds), rank = Start(AchievementEventType.RankingEvent, 100, 10),
            sum = Start(AchievementEventType.Votes, 5, 10);
        Assert.True(AchievementManager.Count(best, 30));
        Assert.False(AchievementManager.Count(best, 20));
        // Rank 0 means no rank; taken as a number it would beat every tier.
        AchievementManager.Count(rank, 0);
        Assert.False(AchievementManager.HasUnclaimedRewards(rank));
        AchievementManager.Count(rank, 50);
        AchievementManager.Count(rank, 80);
        // 80 is worse than 50 and is dropped. 50 reaches the tier at 100 but not the one at 10,
        // whose fill stays 0 until it is reached.
        Assert.Equal((50, true, 0f), (rank.current, AchievementManager.HasUnclaimedRewards(rank), AchievementManager.GetTierFill(rank, 1)));
        AchievementManager.Count(sum, 4);
        AchievementManager.Count(sum, 4);
        // 4 + 4 = 8 passes the tier at 5 and fills the one at 10 to 0.8.
        Assert.Equal((8, 0.8f), (sum.current, AchievementManager.GetTierFill(sum, 1)));
        AchievementManager.Claim(sum, 0);
        Assert.False(AchievementManager.HasUnclaimedRewards(sum) || sum.completed);

        // A tier added to the table later reopens the achievement.
        AchievementManager.Count(sum, 9);
        AchievementManager.Claim(sum, 1);
        Assert.True(sum.completed);
        // A requirement that changes later doesn't move the goal.
        AchievementProgress retuned = AchievementManager.Resume(Entry(AchievementEventType.Votes, 50, 100, 500), AchievementManager.Save(sum));
        // The two claimed tiers keep their 5 and 10 although the table now says 50 and 100; only
        // the open third takes its 500 from the table.
        Assert.Equal((false, 2), (retuned.completed, AchievementManager.GetCurrentTierIndex(retuned)));
        Assert.Equal([5, 10, 500], retuned.tiers.Select(static tier => tier.requirement));
    }

    [Fact]
    public void A_streak_counts_days_in_a_row()
    {
        Clock.Set(Noon);
        AchievementProgress streak = Start(AchievementEventType.DailyMission, 7);
        AchievementManager.Count(streak, 1);
        Clock.Move(TimeSpan.FromHours(5));
        Assert.False(AchievementManager.Count(streak, 1));
        // It is now 01:00 on the next day, so the count rises to 2.
        Clock.Move(TimeSpan.FromHours(8));
        AchievementManager.Count(streak, 1);
        Assert.Equal(2, streak.current);
        Clock.Move(TimeSpan.FromDays(1));
        // A day later the streak still stands, since yesterday counted. After one more day a whole
        // day was missed and it falls to 0.
        Assert.Equal(2, Resumed().current);
        Clock.Move(TimeSpan.FromDays(1));
        Assert.Equal(0, Resumed().current);

        // Passes the progress through Save and Resume, as a restart would; the lapse shows on
        // resuming.
        AchievementProgress Resumed() => AchievementManager.Resume(streak.data, AchievementManager.Save(streak));
    }

    [Fact]
    public void Tiered_offers_unlock_in_sequence_and_never_return()
    {
        ShopItemData first = new() { itemId = "a" }, second = new() { itemId = "b", havePrevTieredIAP = true, prevTieredIAPID = "a" };
        var steps = new TieredOfferProgress([.. new[] { "a", "b" }.Select(id => new CurrentTieredIAPData { iapID = id, iapAvailable = true })], []);
        // The first offer runs for seven days; the second has no end because its predecessor isn't
        // bought.
        Assert.Equal((Noon.AddDays(7), null), (steps.EndOf(first, Noon), steps.EndOf(second, Noon)));
        // The end is exclusive: at exactly seven days the offer is over.
        Assert.Null(steps.EndOf(first, Noon.AddDays(7)));
        steps.RecordPurchase("a", Noon.AddDays(2));
        // Bought on day 2, the first offer is gone and the second runs until day 5, so on day 6 it
        // has lapsed too.
        Assert.Equal((null, Noon.AddDays(5)), (steps.EndOf(first, Noon.AddDays(3)), steps.EndOf(second, Noon.AddDays(3))));
        Assert.Null(steps.EndOf(second, Noon.AddDays(6)));
    }

    /// <summary>
    /// Starts without saved progress. If no tiers are given, Entry makes a single one at 1000.
    /// </summary>
    private static AchievementProgress Start(AchievementEventType type, params int[] tiers) => AchievementManager.Resume(Entry(type, tiers), null);
    private static AchievementData Entry(AchievementEventType type, params int[] tiers) =>
        new("x", "X", type, "plate", [.. (tiers.Length == 0 ? [1000] : tiers).Select(needed => new AchievementTierDetails(needed, 10, ""))]);
}
