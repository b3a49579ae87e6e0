using System.Text.Json.Nodes;
using Tolerance.Backend.Server;

namespace Tolerance.Backend.Functions;

/// <summary>Gold for achievement tiers. Server-tracked progress is verified; client-reported progress only gets a plausibility check.</summary>
internal sealed class AchievementRewards(GameTables tables)
{
    private const string UnverifiedTiersKey = "UnseenTiers", BestRankKey = "BestWeeklyRank", KeyPrefix = "Achievement:", GoalsKey = "AchievementGoals";
    private const int MaxKillsPerDuel = 3, UnverifiedBurst = 3, UnverifiedPerHour = 60, MaxTargetsPerSecond = 1;

    /// <summary>Marks the achievement's next tier as paid and returns its gold; null if it is not due.</summary>
    public int? Claim(FunctionContext c)
    {
        string id = c.Arguments.Text("achievementId");
        int tier = c.Arguments.Number("tier");
        if (tables.Achievements.AchievementDataList.FirstOrDefault(a => a.AchievementId == id) is not { } achievement) return null;
        if (tier != PaidTiers(c.Player, id) || tier >= achievement.AchievementTierDetails.Count) return null;
        AchievementTierDetails details = achievement.AchievementTierDetails[tier];
        int needed = ReadGoals(c.Player)[id]?.AsArray().ElementAtOrDefault(tier)?.GetValue<int>() ?? details.TierRequirement;
        if (!IsReached(c.Player, achievement, needed)) return null;
        c.Player.SetCount(KeyPrefix + id, tier + 1);
        return details.TierReward;
    }

    /// <summary>Records the requirements that the player meets for the first time. They hold from then on, as in the player's own record.</summary>
    public void FixGoals(Player player)
    {
        JsonObject goals = ReadGoals(player);
        bool added = false;
        foreach (AchievementData achievement in tables.Achievements.AchievementDataList)
        {
            if (goals[achievement.AchievementId] is not JsonArray tiers) goals[achievement.AchievementId] = tiers = [];
            foreach (AchievementTierDetails unseen in achievement.AchievementTierDetails.Skip(tiers.Count)) { tiers.Add(unseen.TierRequirement); added = true; }
        }
        if (added) player.ServerData.Write(GoalsKey, goals.ToJsonString());
    }

    private static JsonObject ReadGoals(Player player) => player.ServerData[GoalsKey] is { } goals ? JsonNode.Parse(goals)!.AsObject() : [];

    public static bool HasPaid(FunctionContext c) => c.Arguments.Number("tier") < PaidTiers(c.Player, c.Arguments.Text("achievementId"));
    public static int PaidTiers(Player player, string id) => player.Count(KeyPrefix + id) ?? 0;

    /// <summary>Records a week's final rank if it is the player's best (lowest).</summary>
    public static void RecordRank(Player player, int rank)
    {
        if (player.Count(BestRankKey) is not { } best || rank < best) player.SetCount(BestRankKey, rank);
    }

    /// <summary>Progress for the types that the server tracks; null for the others.</summary>
    public static int? TrackedProgress(Player player, AchievementEventType type) => type switch
    {
        AchievementEventType.Votes => VerifiedProgress.Total(player, TrackedAction.Vote),
        AchievementEventType.PlayEvent => VerifiedProgress.Total(player, TrackedAction.EnterEvent),
        AchievementEventType.GunCrate => VerifiedProgress.Total(player, TrackedAction.OpenCrate),
        AchievementEventType.SupplyCrate => VerifiedProgress.Total(player, TrackedAction.ClaimSupplyDrop),
        AchievementEventType.WinPVP => player.Statistics.Get(StatisticNames.Duels) ?? 0,
        AchievementEventType.RankingEvent => player.Count(BestRankKey) ?? 0,
        _ => null,
    };

    private static bool IsReached(Player player, AchievementData achievement, int needed) => achievement.EventType switch
    {
        AchievementEventType.RankingEvent => player.Count(BestRankKey) <= needed,
        AchievementEventType.KillTarget => needed <= Age(player).TotalSeconds * MaxTargetsPerSecond && TryClaimUnverified(player),
        AchievementEventType.DailyMission => VerifiedProgress.Total(player, TrackedAction.FinishMissions) >= needed,
        AchievementEventType.HeadshotKill => VerifiedProgress.Total(player, TrackedAction.EnterDuel) * MaxKillsPerDuel >= needed,
        AchievementEventType.GunCollection =>
            player.Items.Find(CatalogNames.Guns, achievement.AchievementId.Split('_')[0].ToUpperInvariant()) is { } gun && GunCards.Read(gun).Level >= needed,
        AchievementEventType.Camo => player.Items.All().Count(item => item.CatalogVersion == CatalogNames.Camos) >= needed,
        // The empty red dot and the empty scope count as one.
        AchievementEventType.Reticle => player.Items.All().Where(item => item.CatalogVersion == CatalogNames.Reticles)
            .DistinctBy(item => item.ItemId.EndsWith("_BLANK", StringComparison.Ordinal) ? "BLANK" : item.ItemId).Count() >= needed,
        var type => TrackedProgress(player, type) is { } count ? count >= needed : TryClaimUnverified(player),
    };

    /// <summary>Rate limit for tiers that the server can't verify, based on account age.</summary>
    private static bool TryClaimUnverified(Player player)
    {
        int claimed = player.Count(UnverifiedTiersKey) ?? 0;
        player.SetCount(UnverifiedTiersKey, claimed + 1);
        return claimed < UnverifiedBurst + Age(player).TotalHours * UnverifiedPerHour;
    }

    /// <summary>Absolute value: the account may have been created while the clock was ahead.</summary>
    private static TimeSpan Age(Player player) => (player.Transaction.UtcNow - player.Created).Duration();
}
