using System.Globalization;

namespace Tolerance.Game;

/// <summary>Stored under the user data key "Achievements".</summary>
public sealed class AchievementSaveData
{
    public List<AchievementSaveEntry> progressList { get; set; } = [];
}

public sealed class AchievementSaveEntry
{
    public string id { get; set; } = "";
    public int current { get; set; }
    public List<AchievementTierProgress> tiers { get; set; } = [];
    public bool completed { get; set; }
    /// <summary>The last day of a streak; empty for other achievements.</summary>
    public string lastProgressDate { get; set; } = "";
}

public sealed class AchievementTierProgress
{
    public int requirement { get; set; }
    public bool claimed { get; set; }
}

/// <summary>Progress on one achievement: a single counter, and tiers that are claimed in order.</summary>
public sealed class AchievementProgress(AchievementData data, AchievementSaveEntry? stored)
{
    private int claimedTiers = Math.Min(stored?.tiers.TakeWhile(static tier => tier is { claimed: true }).Count() ?? 0, data.AchievementTierDetails.Count);
    /// <summary>The tiers' requirements as they were when the player first saw them: a retuned table doesn't move the goals of a player under way.</summary>
    private readonly int[] requirements =
    [
        .. stored?.tiers.Select((tier, i) =>
            tier is { requirement: > 0 and var seen } ? seen : data.AchievementTierDetails.ElementAtOrDefault(i)?.TierRequirement ?? 1) ?? [],
        .. data.AchievementTierDetails.Skip(stored?.tiers.Count ?? 0).Select(static tier => tier.TierRequirement),
    ];
    private string lastDay = stored?.lastProgressDate ?? "";

    public AchievementData Data => data;
    public int Current { get; private set; } = stored?.current ?? 0;
    /// <summary>Derived rather than stored, so that a tier added to the table later reopens the achievement.</summary>
    public bool IsCompleted => claimedTiers == data.AchievementTierDetails.Count;
    /// <summary>The current tier; the last one when all are claimed.</summary>
    public AchievementTierDetails ShownTier => data.AchievementTierDetails[ShownIndex];
    public int ShownRequirement => requirements[ShownIndex];
    private int ShownIndex => IsCompleted ? claimedTiers - 1 : claimedTiers;
    public bool HasUnclaimedRewards => !IsCompleted && IsTierEligible(claimedTiers);

    /// <summary>The first unclaimed tier, which is also the number of claimed ones.</summary>
    public int GetCurrentTierIndex() => claimedTiers;

    /// <summary>For rank achievements, lower is better.</summary>
    public bool IsTierEligible(int tier)
    {
        int needed = requirements[tier];
        return Current > 0 && (data.EventType == AchievementEventType.RankingEvent ? Current <= needed : Current >= needed);
    }

    /// <summary>The fill of a tier's bar, from 0 to 1. It stays empty until the previous tier is reached.</summary>
    public float GetTierFill(int tier)
    {
        if (tier < claimedTiers) return 1;
        if (tier >= data.AchievementTierDetails.Count) return 0;
        if (tier > claimedTiers && !IsTierEligible(tier - 1)) return 0;
        return data.EventType == AchievementEventType.RankingEvent ? IsTierEligible(tier) ? 1 : 0
            : Math.Clamp((float)Current / requirements[tier], 0, 1);
    }

    public void Claim() => claimedTiers++;

    /// <summary>Merges the backend's ledger where it is ahead. False if nothing changed.</summary>
    public bool MergeLedger(AchievementLedger ledger)
    {
        (int, int) before = (Current, claimedTiers);
        int paid = Math.Min(ledger.PaidTiers, data.AchievementTierDetails.Count);
        if (data.EventType == AchievementEventType.RankingEvent) ApplyRankingProgress(ledger.Count);
        else Current = Math.Max(Current, ledger.Count);
        // A paid tier implies that its requirement was met. Streaks are excluded, since they may have ended since.
        if (paid > claimedTiers && data.EventType is not (AchievementEventType.RankingEvent or AchievementEventType.DailyMission))
            Current = Math.Max(Current, requirements[paid - 1]);
        claimedTiers = Math.Max(claimedTiers, paid);
        return before != (Current, claimedTiers);
    }

    /// <summary>Applies an event. False if nothing changed.</summary>
    public bool ApplyProgress(int amount, DateTime now)
    {
        if (IsCompleted) return false;
        int before = Current;
        switch (data.EventType)
        {
            case AchievementEventType.GunCollection or AchievementEventType.Camo or AchievementEventType.Reticle or AchievementEventType.Trials:
                Current = amount;
                break;
            case AchievementEventType.ShootRounds: Current = Math.Max(Current, amount); break;
            case AchievementEventType.RankingEvent: ApplyRankingProgress(amount); break;
            case AchievementEventType.DailyMission:
                if (LastDay == now.Date) return false;
                Current = LastDay == now.Date.AddDays(-1) ? Current + amount : amount;
                lastDay = now.Date.ToString("O", CultureInfo.InvariantCulture);
                return true;
            default: Current += amount; break;
        }
        return Current != before;
    }

    /// <summary>Resets the streak if a day was missed.</summary>
    public void NormalizeDailyMissionOnLoad(DateTime now)
    {
        if (data.EventType == AchievementEventType.DailyMission && LastDay != now.Date && LastDay != now.Date.AddDays(-1)) Current = 0;
    }

    public AchievementSaveEntry Save() => new()
    {
        id = data.AchievementId, current = Current, completed = IsCompleted, lastProgressDate = lastDay,
        tiers = [.. requirements.Select((requirement, i) => new AchievementTierProgress { requirement = requirement, claimed = i < claimedTiers })],
    };

    private void ApplyRankingProgress(int rank) { if (rank > 0 && (Current == 0 || rank < Current)) Current = rank; }

    private DateTime? LastDay => DateTime.TryParse(lastDay, CultureInfo.InvariantCulture, DateTimeStyles.RoundtripKind, out DateTime day) ? day.Date : null;
}
