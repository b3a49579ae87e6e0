using Tolerance.Backend.Server;

namespace Tolerance.Backend.Functions;

/// <summary>Gold for achievement tiers. Server-tracked progress is verified; client-reported progress only gets a plausibility check.</summary>
internal sealed class AchievementRewards(GameTables tables)
{
    private const string Unseen = "UnseenTiers", BestRank = "BestWeeklyRank", Mark = "Achievement:";
    private const int MostKillsADuel = 3, UnseenAtOnce = 3, UnseenAnHour = 60, TargetsASecond = 1;

    /// <summary>Marks the achievement's next tier as paid and returns its gold; null if it is not due.</summary>
    public int? Claim(FunctionContext c)
    {
        string id = c.Arguments.Text("achievementId");
        int tier = c.Arguments.Number("tier");
        if (tables.Achievements.AchievementDataList.FirstOrDefault(a => a.AchievementId == id) is not { } achievement) return null;
        if (tier != Paid(c.Player, id) || tier >= achievement.AchievementTierDetails.Count) return null;
        AchievementTierDetails details = achievement.AchievementTierDetails[tier];
        if (!IsReached(c.Player, achievement, details.TierRequirement)) return null;
        c.Player.SetCount(Mark + id, tier + 1);
        return details.TierReward;
    }

    public static bool HasPaid(FunctionContext c) => c.Arguments.Number("tier") < Paid(c.Player, c.Arguments.Text("achievementId"));
    public static int Paid(Player player, string id) => player.Count(Mark + id) ?? 0;

    /// <summary>Records a week's final rank if it is the player's best (lowest).</summary>
    public static void NoteRank(Player player, int rank)
    {
        if (player.Count(BestRank) is not { } best || rank < best) player.SetCount(BestRank, rank);
    }

    /// <summary>Progress for the types that the server tracks; null for the others.</summary>
    public static int? Counted(Player player, AchievementEventType type) => type switch
    {
        AchievementEventType.Votes => Deeds.Ever(player, Deed.Vote),
        AchievementEventType.PlayEvent => Deeds.Ever(player, Deed.EnterEvent),
        AchievementEventType.GunCrate => Deeds.Ever(player, Deed.OpenCrate),
        AchievementEventType.SupplyCrate => Deeds.Ever(player, Deed.ClaimSupplyDrop),
        AchievementEventType.WinPVP => player.Statistics.Get(StatisticNames.Duels) ?? 0,
        AchievementEventType.RankingEvent => player.Count(BestRank) ?? 0,
        _ => null,
    };

    private static bool IsReached(Player player, AchievementData achievement, int needed) => achievement.EventType switch
    {
        AchievementEventType.RankingEvent => player.Count(BestRank) <= needed,
        AchievementEventType.KillTarget => needed <= Age(player).TotalSeconds * TargetsASecond && MayBeTrue(player),
        AchievementEventType.DailyMission => Deeds.Ever(player, Deed.FinishMissions) >= needed,
        AchievementEventType.HeadshotKill => Deeds.Ever(player, Deed.EnterDuel) * MostKillsADuel >= needed,
        AchievementEventType.GunCollection =>
            player.Items.Find(CatalogNames.Guns, achievement.AchievementId.Split('_')[0].ToUpperInvariant()) is { } gun && GunCards.Read(gun).Level >= needed,
        AchievementEventType.Camo => player.Items.All().Count(item => item.CatalogVersion == CatalogNames.Camos) >= needed,
        // The empty red dot and the empty scope count as one.
        AchievementEventType.Reticle => player.Items.All().Where(item => item.CatalogVersion == CatalogNames.Reticles)
            .DistinctBy(item => item.ItemId.EndsWith("_BLANK", StringComparison.Ordinal) ? "BLANK" : item.ItemId).Count() >= needed,
        var type => Counted(player, type) is { } count ? count >= needed : MayBeTrue(player),
    };

    /// <summary>Rate limit for tiers that the server can't verify, based on account age.</summary>
    private static bool MayBeTrue(Player player)
    {
        int claimed = player.Count(Unseen) ?? 0;
        player.SetCount(Unseen, claimed + 1);
        return claimed < UnseenAtOnce + Age(player).TotalHours * UnseenAnHour;
    }

    /// <summary>Absolute value: the account may have been created while the clock was ahead.</summary>
    private static TimeSpan Age(Player player) => (player.Transaction.UtcNow - player.Created).Duration();
}
