/*
 * Builds one reply from records kept by the achievement, mission, shop and tiered-offer code, and
 * grants or charges nothing itself. Missions are listed even at zero, while untouched achievements
 * and unbought steps are left out.
 */
using System.Text.Json.Nodes;
using Tolerance.Backend.Server;

namespace Tolerance.Backend.Functions;

/// <summary>Reports the server's progress, payout and purchase counts, so that a client can repair stale or damaged records.</summary>
internal sealed class RewardLedgerQuery(GameTables tables)
{
    public void AddTo(Title title) => title.Functions[FunctionNames.ReadRewardLedger] = c => Read(c.Player);

    private JsonObject Read(Player player)
    {
        // Runs before the loop, so that the counts are read after the goals have been fixed.
        new AchievementRewards(tables).FixGoals(player);
        JsonObject achievements = [], missions = [], steps = [];
        foreach (AchievementData achievement in tables.Achievements.AchievementDataList)
        {
            int count = AchievementRewards.TrackedProgress(player, achievement.EventType) ?? 0,
                paid = AchievementRewards.PaidTiers(player, achievement.AchievementId);
            if (count + paid > 0) achievements[achievement.AchievementId] = new JsonObject { ["Count"] = count, ["PaidTiers"] = paid };
        }
        foreach (MissionEntry mission in tables.Missions.Missions) missions[mission.MissionName] = VerifiedProgress.SinceMidnight(player, mission.Deed);
        // The value is the time at which the step's purchase flag was written, not a count. Offers
        // that aren't tiered are skipped.
        foreach (OfferEntry offer in tables.Featured.FeaturedItems)
            if (offer.IsTieredIAP && Shop.BoughtAt(player, offer.ItemId) is { } bought) steps[offer.ItemId] = bought;
        return new()
        {
            ["Achievements"] = achievements, ["Missions"] = missions, ["MissionsPaid"] = Rewards.HasPaidMissions(player),
            ["BoughtSteps"] = steps, ["FirstStepShown"] = TieredOffers.ShownOn(player),
        };
    }
}
