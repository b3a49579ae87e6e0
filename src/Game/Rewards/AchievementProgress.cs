using System.Globalization;

namespace Tolerance.Game;

/// <summary>The player's record "Achievements".</summary>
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
    /// <summary>The last day of a streak; empty for others.</summary>
    public string lastProgressDate { get; set; } = "";
}

public sealed class AchievementTierProgress
{
    public int requirement { get; set; }
    public bool claimed { get; set; }
}

/// <summary>How far the player is with one achievement. Events move its one number; its tiers are claimed one after another.</summary>
public sealed class AchievementProgress(AchievementEntry data, AchievementSaveEntry? stored)
{
    /// <summary>Tiers that the tables have gained since are open, whatever the record says of the whole.</summary>
    private readonly bool[] claimed = [.. data.AchievementTierDetails.Select((_, tier) => stored?.tiers.ElementAtOrDefault(tier)?.claimed == true)];
    private string lastDay = stored?.lastProgressDate ?? "";

    public AchievementEntry Data => data;
    public int Current { get; private set; } = stored?.current ?? 0;
    public int Claimed => claimed.Count(static tier => tier);
    public bool IsCompleted => Claimed == claimed.Length;
    /// <summary>The first tier still to be claimed; the last one when all are.</summary>
    public int Tier => Math.Min(Claimed, claimed.Length - 1);
    public bool HasUnclaimedRewards => !IsCompleted && IsTierEligible(Tier);

    /// <summary>A rank counts the other way round: a smaller one is better.</summary>
    public bool IsTierEligible(int tier)
    {
        int needed = data.AchievementTierDetails[tier].TierRequirement;
        return Current > 0 && (data.EventType == AchievementEventType.RankingEvent ? Current <= needed : Current >= needed);
    }

    /// <summary>How full a tier's bar is. One that can't be reached before the last is empty.</summary>
    public float GetTierFill(int tier)
    {
        if (claimed[tier]) return 1;
        if (tier > 0 && !claimed[tier - 1] && !IsTierEligible(tier - 1)) return 0;
        return data.EventType == AchievementEventType.RankingEvent ? IsTierEligible(tier) ? 1 : 0
            : Math.Clamp((float)Current / data.AchievementTierDetails[tier].TierRequirement, 0, 1);
    }

    public void Claim() => claimed[Claimed] = true;

    /// <summary>Takes an event in. False if it changes nothing.</summary>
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
            case AchievementEventType.RankingEvent: if (amount > 0 && (Current == 0 || amount < Current)) Current = amount; break;
            case AchievementEventType.DailyMission:
                if (LastDay == now.Date) return false;
                Current = LastDay == now.Date.AddDays(-1) ? Current + amount : amount;
                lastDay = now.Date.ToString("O", CultureInfo.InvariantCulture);
                break;
            default: Current += amount; break;
        }
        return Current != before;
    }

    /// <summary>A streak ends with a day left out.</summary>
    public void NormalizeDailyMissionOnLoad(DateTime now)
    {
        if (data.EventType == AchievementEventType.DailyMission && LastDay != now.Date && LastDay != now.Date.AddDays(-1)) Current = 0;
    }

    public AchievementSaveEntry Save() => new()
    {
        id = data.AchievementId, current = Current, completed = IsCompleted, lastProgressDate = lastDay,
        tiers = [.. data.AchievementTierDetails.Select((tier, i) => new AchievementTierProgress { requirement = tier.TierRequirement, claimed = claimed[i] })],
    };

    private DateTime? LastDay => DateTime.TryParse(lastDay, CultureInfo.InvariantCulture, DateTimeStyles.RoundtripKind, out DateTime day) ? day.Date : null;
}
