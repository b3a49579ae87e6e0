/*
 * Holds the rules that turn an event's amount into a counter and a counter into claimable tiers.
 * Resume builds a progress from the table and the stored entry, and MergeLedger then raises it to
 * what the backend knows. During play Count moves the counter and Claim closes a tier, and Save
 * turns the result back into an entry. The current tier isn't stored: GetCurrentTierIndex derives
 * it from the claimed flags on each call.
 */
using System.Globalization;

namespace Tolerance.Game;

/// <summary>How events count, and when a tier can be claimed.</summary>
public sealed partial class AchievementManager
{
    /// <summary>The first unclaimed tier; the tier count when all are claimed.</summary>
    public static int GetCurrentTierIndex(AchievementProgress progress)
    {
        // The table's tier count bounds the loop while progress.tiers is indexed, which works
        // because Resume makes that list at least as long as the table.
        int tier = 0;
        while (tier < progress.data.AchievementTierDetails.Count && progress.tiers[tier].claimed) tier++;
        return tier;
    }

    /// <summary>For rank achievements, lower is better.</summary>
    public static bool IsTierEligible(AchievementProgress progress, AchievementTierProgress tier) => progress.current > 0
        && (progress.data.EventType == AchievementEventType.RankingEvent ? progress.current <= tier.requirement : progress.current >= tier.requirement);

    /// <summary>
    /// The check of completed must come first: with all tiers claimed, the index equals the tier
    /// count and may lie past the end of the list.
    /// </summary>
    public static bool HasUnclaimedRewards(AchievementProgress? progress) =>
        progress is { completed: false } && IsTierEligible(progress, progress.tiers[GetCurrentTierIndex(progress)]);

    /// <summary>The fill of a tier's bar, from 0 to 1.</summary>
    public static float GetTierFill(AchievementProgress progress, int tierIndex)
    {
        // A completed achievement's current index can land here, so it gives an empty bar instead
        // of an exception.
        if (tierIndex >= progress.tiers.Count) return 0;
        if (progress.data.EventType == AchievementEventType.RankingEvent) return GetRankingTierFill(progress, tierIndex);
        AchievementTierProgress tier = progress.tiers[tierIndex];
        // A claimed streak tier stays full because the counter can fall back after a missed day.
        // The cast avoids integer division: 30 of 40 gives 0.75, not 0.
        return IsStreakAchievement(progress) && tier.claimed ? 1 : Math.Clamp((float)progress.current / tier.requirement, 0, 1);
    }

    private static float GetRankingTierFill(AchievementProgress progress, int tierIndex) => IsTierEligible(progress, progress.tiers[tierIndex]) ? 1 : 0;

    private static bool IsStreakAchievement(AchievementProgress progress) => progress.data.EventType == AchievementEventType.DailyMission;

    /// <summary>Moves the counter by the rule of its event. False if nothing changed.</summary>
    internal static bool Count(AchievementProgress progress, int amount)
    {
        int before = progress.current;
        switch (progress.data.EventType)
        {
            // These events report a total, not an increase, so the amount replaces the counter and
            // can also lower it.
            case AchievementEventType.GunCollection or AchievementEventType.Camo or AchievementEventType.Reticle or AchievementEventType.Trials:
                progress.current = amount;
                break;
            // Keeps the best single string: 12 after 20 leaves 20.
            case AchievementEventType.ShootRounds: progress.current = Math.Max(progress.current, amount); break;
            case AchievementEventType.RankingEvent: ApplyRankingProgress(progress, amount); break;
            case AchievementEventType.DailyMission:
                DateTime today = Clock.UtcNow.Date;
                // Only the first event of a UTC day counts.
                if (LastDay(progress) == today) return false;
                // With a counter of 4 and an amount of 1, a last day of yesterday gives 5; an
                // older or missing one gives 1.
                progress.current = LastDay(progress) == today.AddDays(-1) ? progress.current + amount : amount;
                progress.lastProgressDate = today.ToString("O", CultureInfo.InvariantCulture);
                // Returns true even if the number is the same, as when a streak of 1 restarts at
                // 1, because the new date must be saved.
                return true;
            default: progress.current += amount; break;
        }
        return progress.current != before;
    }

    private static void ApplyRankingProgress(AchievementProgress progress, int rank)
    {
        // A counter of 0 means no rank yet, so any positive rank is taken. After that only a lower
        // one is: 8 replaces 12, but 10 doesn't replace 8.
        if (rank <= 0 || progress.current > 0 && rank >= progress.current) return;
        progress.current = rank;
        Log.Info($"[Achievement-Ranking] Rank Updated > {progress.data.AchievementId} = Rank {rank}");
    }

    internal static void Claim(AchievementProgress progress, int tierIndex)
    {
        progress.tiers[tierIndex].claimed = true;
        progress.completed = GetCurrentTierIndex(progress) == progress.data.AchievementTierDetails.Count;
    }

    /// <summary>Resumes a stored achievement, or begins a new one. A tier that the table has gained since reopens it.</summary>
    internal static AchievementProgress Resume(AchievementData data, AchievementSaveEntry? stored)
    {
        var progress = new AchievementProgress(data) { current = stored?.current ?? 0, lastProgressDate = stored?.lastProgressDate ?? "" };
        // Runs to the longer of both lists. With two stored tiers and three in the table, the
        // third is added unclaimed and completed becomes false below.
        for (int i = 0; i < Math.Max(stored?.tiers.Count ?? 0, data.AchievementTierDetails.Count); i++)
        {
            AchievementTierProgress? seen = stored?.tiers.ElementAtOrDefault(i);
            // A positive stored requirement wins over the table's; 1 is the fallback when neither
            // has one.
            int requirement = seen is { requirement: > 0 } ? seen.requirement : data.AchievementTierDetails.ElementAtOrDefault(i)?.TierRequirement ?? 1;
            progress.tiers.Add(new() { requirement = requirement, claimed = seen is { claimed: true } });
        }
        progress.completed = GetCurrentTierIndex(progress) == data.AchievementTierDetails.Count;
        NormalizeDailyMissionOnLoad(progress);
        return progress;
    }

    /// <summary>
    /// The entry shares the tiers list with the live progress, so serialize it before that progress
    /// changes again.
    /// </summary>
    internal static AchievementSaveEntry Save(AchievementProgress progress) => new()
    {
        id = progress.data.AchievementId, current = progress.current, tiers = progress.tiers, completed = progress.completed,
        lastProgressDate = progress.lastProgressDate,
    };

    /// <summary>Resets a streak that missed a day.</summary>
    private static void NormalizeDailyMissionOnLoad(AchievementProgress progress)
    {
        DateTime today = Clock.UtcNow.Date;
        // Yesterday is still in time, since today's mission can extend the streak. A missing date
        // differs from both days and also resets it.
        if (IsStreakAchievement(progress) && LastDay(progress) != today && LastDay(progress) != today.AddDays(-1)) progress.current = 0;
    }

    /// <summary>Merges the backend's ledger where it is ahead. False if nothing changed.</summary>
    private static bool MergeLedger(AchievementProgress progress, AchievementLedger ledger)
    {
        (int, int) before = (progress.current, GetCurrentTierIndex(progress));
        bool isRank = progress.data.EventType == AchievementEventType.RankingEvent;
        // Ranks improve downwards, so they take the ranking rule where the others take the
        // maximum.
        if (isRank) ApplyRankingProgress(progress, ledger.Count); else progress.current = Math.Max(progress.current, ledger.Count);
        // With tier 1 the first unclaimed and three paid tiers, tiers 1 and 2 are claimed here.
        for (int tier = GetCurrentTierIndex(progress); tier < Math.Min(ledger.PaidTiers, progress.data.AchievementTierDetails.Count); tier++)
        {
            // A paid tier implies that its requirement was met. Streaks are excluded, since they may have ended since.
            if (!isRank && !IsStreakAchievement(progress)) progress.current = Math.Max(progress.current, progress.tiers[tier].requirement);
            Claim(progress, tier);
        }
        return before != (progress.current, GetCurrentTierIndex(progress));
    }

    /// <summary>
    /// Null for an empty or unreadable date, which then equals no day in the comparisons above.
    /// </summary>
    private static DateTime? LastDay(AchievementProgress progress) =>
        DateTime.TryParse(progress.lastProgressDate, CultureInfo.InvariantCulture, DateTimeStyles.RoundtripKind, out DateTime day) ? day.Date : null;
}
