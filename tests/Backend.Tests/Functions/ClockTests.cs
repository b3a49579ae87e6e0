namespace Tolerance.Backend.Tests.Functions;

/// <summary>The machine's clock ran ahead and was set right. Nobody waits for the days in between, and nothing pays twice.</summary>
public sealed class ClockTests : IDisposable
{
    private readonly TestTitle title = new();

    public void Dispose() => title.Dispose();

    [Fact]
    public void Play_goes_on_as_if_what_was_done_ahead_had_been_done_now()
    {
        DateTime right = title.UtcNow;
        title.UtcNow = right.AddDays(400);
        title.Prepare(p =>
        {
            p.Statistics.Set(StatisticNames.Weekly, 4000);
            p.Data.Write("Rack_0", new GunRackData { gunSlotDatas = [GunBuild.AsNew(GunID.AK).Save(0)] }.ToJson());
        });
        title.Call("PurchaseSupplyBox");
        title.Call("ClaimDailyReward", """{"DailyIndex":1}""");
        title.Call("EnterContest", """{"rackIndex":0,"slotIndex":0,"name":"Early Bird","StatisticName":"BuildContestLeaderboard"}""");

        title.UtcNow = right;
        title.Refusal("PurchaseSupplyBox");
        title.Refusal("ClaimDailyReward", """{"DailyIndex":2}""");
        Assert.Equal(4000, title.Ask(p => p.Statistics.Get(StatisticNames.Weekly)));

        title.UtcNow = right.AddDays(7);
        title.Call("PurchaseSupplyBox");
        title.Call("ClaimDailyReward", """{"DailyIndex":2}""");
        int medals = (int)title.Call("WeeklyEventEnds")!["PlayerUnclaimedRewards"]!;
        Assert.True(medals > 0);
        title.Call("WeeklyRewardClaim", $$"""{"UnclaimedRewards":{{medals}}}""");
        title.Call("SettleContest");
        Assert.Null(title.Ask(p => p.Data["BuildContestGun"]));
    }

    [Fact]
    public void Medals_claimed_ahead_do_not_close_the_weeks_in_between()
    {
        DateTime right = title.UtcNow;
        title.Prepare(p => p.Statistics.Set(StatisticNames.Weekly, 4000));
        title.UtcNow = right.AddDays(70);
        title.Call("WeeklyRewardClaim", $$"""{"UnclaimedRewards":{{title.Call("WeeklyEventEnds")!["PlayerUnclaimedRewards"]}}}""");
        title.UtcNow = right.AddDays(7);
        Assert.Equal(0, (int)title.Call("WeeklyEventEnds")!["PlayerUnclaimedRewards"]!);
        title.Prepare(p => p.Statistics.Set(StatisticNames.Weekly, 5000));
        title.UtcNow = right.AddDays(14);
        Assert.True((int)title.Call("WeeklyEventEnds")!["PlayerUnclaimedRewards"]! > 0);
    }
}
