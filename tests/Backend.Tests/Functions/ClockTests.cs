/*
 * Plays with the clock set ahead or behind, sets it right again and checks what the player can
 * still do or claim. Each test keeps the correct time in a local variable and returns to it, so
 * each later step is judged against records that were written at a wrong time. OpenMedals and
 * ClaimMedals go through the same functions as a client and depend on the clock at the moment of
 * the call.
 */
namespace Tolerance.Backend.Tests.Functions;

/// <summary>Correcting a wrong system clock must not block timers, lose progress or pay anything twice.</summary>
public sealed class ClockTests : IDisposable
{
    private readonly TestTitle title = new();

    public void Dispose() => title.Dispose();

    private const string Enter = """{"rackIndex":0,"slotIndex":0,"name":"Early Bird","StatisticName":"BuildContestLeaderboard"}""";

    private int OpenMedals => (int)title.Call("WeeklyEventEnds")!["PlayerUnclaimedRewards"]!;

    /// <summary>
    /// Sends back the amount that the server has just reported, so the claim agrees with what is
    /// open at the present clock.
    /// </summary>
    private void ClaimMedals() => title.Call("WeeklyRewardClaim", $$"""{"UnclaimedRewards":{{OpenMedals}}}""");

    [Fact]
    public void A_day_played_ahead_blocks_none_in_between()
    {
        DateTime right = title.UtcNow;
        // From here to the contest entry, everything is recorded 400 days in the future.
        title.UtcNow = right.AddDays(400);
        title.PutOnRack(GunID.AK, slot: 0);
        title.Prepare(p => p.Statistics.Set(StatisticNames.EventDuels, 5));
        title.Call("ClaimDuelPrizes");
        title.Call("PurchaseSupplyBox");
        title.Call("ClaimDailyReward", """{"DailyIndex":1}""");
        title.Call("EnterContest", Enter);

        title.UtcNow = right;
        // The box and the daily reward taken ahead still count as taken today. They must open
        // again later, though their records lie far in the future.
        title.Refusal("PurchaseSupplyBox");
        title.Refusal("ClaimDailyReward", """{"DailyIndex":2}""");
        // Settling at the right time clears the entry made ahead, which leaves room for a new one.
        title.Call("SettleContest");
        Assert.Null(title.Read(p => p.Data["BuildContestGun"]));
        title.Call("EnterContest", Enter);

        // One week on, day 400 is still far away, yet box, reward and duel prizes must be open.
        // The reward goes on with index 2, because index 1 was paid.
        title.UtcNow = right.AddDays(7);
        title.Call("PurchaseSupplyBox");
        title.Call("ClaimDailyReward", """{"DailyIndex":2}""");
        title.Prepare(p => p.Statistics.Set(StatisticNames.EventDuels, 5));
        title.Call("ClaimDuelPrizes");
    }

    [Theory, InlineData(-30), InlineData(-9600)]
    public void A_start_with_the_clock_behind_loses_nothing_and_repays_nothing(int days)
    {
        title.PutOnRack(GunID.AK, slot: 0);
        foreach (int score in new[] { 60_000, 50_000, 40_000 })
        {
            // The clock moves before the score is set, so the three scores fall into three
            // different weeks and the last of them is still running.
            title.UtcNow = title.UtcNow.AddDays(7);
            title.Prepare(p => p.Statistics.Set(StatisticNames.Weekly, score));
        }
        title.Prepare(p => p.Statistics.Set(StatisticNames.EventDuels, 5));
        title.Call("ClaimDuelPrizes");
        title.Call("EnterContest", Enter);
        DateTime right = title.UtcNow;
        string before = Standing();

        title.UtcNow = right.AddDays(days);
        // Called only for what it does: it settles and reads while the clock is behind, which is
        // when progress could be lost.
        Standing();
        title.UtcNow = right;
        Assert.Equal(before, Standing());
        title.Refusal("ClaimDuelPrizes");

        // Settles first and then puts medals, scores, entry and creation time into one text, so a
        // change in one of them makes the comparison fail.
        string Standing()
        {
            title.Call("SettleContest");
            return OpenMedals + title.Read(p => string.Join(' ', p.Created, p.Statistics.Get(StatisticNames.Weekly),
                p.Statistics.Get(StatisticNames.EventDuels),
                p.Data["BuildContestGunName"], p.Data["BuildContestClaim"], p.Wallet[CurrencyCodes.Medals]));
        }
    }

    [Fact]
    public void A_week_claimed_ahead_is_not_paid_again_when_it_really_ends()
    {
        DateTime right = title.UtcNow;
        title.Prepare(p => p.Statistics.Set(StatisticNames.Weekly, 4000));
        title.UtcNow = right.AddDays(7);
        ClaimMedals();
        title.UtcNow = right;
        // The score of 4000 was paid with the clock a week ahead. It must stay paid both now and
        // when the week really ends.
        Assert.Equal(0, OpenMedals);
        title.UtcNow = right.AddDays(7);
        Assert.Equal(0, OpenMedals);
    }

    [Fact]
    public void Medals_claimed_ahead_do_not_close_the_weeks_in_between()
    {
        DateTime right = title.UtcNow;
        title.Prepare(p => p.Statistics.Set(StatisticNames.Weekly, 4000));
        // Ten weeks ahead, the claim pays the only week with a score.
        title.UtcNow = right.AddDays(70);
        ClaimMedals();
        title.UtcNow = right.AddDays(7);
        Assert.Equal(0, OpenMedals);
        title.Prepare(p => p.Statistics.Set(StatisticNames.Weekly, 5000));
        title.UtcNow = right.AddDays(14);
        // The 5000 points belong to a week that ends after the first one but long before the time
        // of the claim. They must still be open, so a claim may not close all weeks up to its own
        // time.
        Assert.True(OpenMedals > 0);
    }
}
