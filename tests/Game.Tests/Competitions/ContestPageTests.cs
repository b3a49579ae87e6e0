/*
 * Enters a contest with a saved gun, gives the player the votes of the second tier and claims the
 * rewards through the page.
 */
using Tolerance.Engine;

namespace Tolerance.Game.Tests.Competitions;

public sealed class ContestPageTests : MenuGame
{
    [Fact]
    public void Each_reached_tier_can_be_claimed_and_the_next_one_is_locked()
    {
        Assert.True(online.Get(online.Online.UpdateUserData(new() { ["EventUnlocked"] = "true",
            ["Rack_0"] = new GunRackData { unlocked = true, gunSlotDatas = [GunBuild.Default(GunID.APC).Save(0)] }.ToJson() })));
        Assert.True(online.Get(online.Online.ExecuteCloudScriptAsync("EnterContest",
            new() { ["rackIndex"] = 0, ["slotIndex"] = 0, ["name"] = "Dry Season", ["StatisticName"] = StatisticNames.Contest })).Succeeded);
        IReadOnlyList<ContestTierEntry> tiers = GameTables.Shipped.Contest.ContestRewards;
        // Index 1 is the second tier, so tiers 1 and 2 are reached and the third must offer no
        // claim button.
        online.Change(player => player.Statistics.Set(StatisticNames.Contest, tiers[1].VotePoints));
        Restart();
        Tap("Build contest Button");
        // The higher tier is claimed first, so claiming it must leave the lower one open.
        foreach (int tier in new[] { 2, 1 })
        {
            Tap($"Claim Tier {tier}");
            Tap("Reward Continue");
        }
        Assert.Null(ScriptedInput.Find("Claim Tier 3"));
    }
}
