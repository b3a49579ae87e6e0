using System.Text.Json.Serialization;

namespace Tolerance.Game;

/// <summary>One of a day's missions.</summary>
public sealed class DailyMission
{
    public string missionName { get; set; } = "";
    public int requiredAmount { get; set; }
    public int currentAmount { get; set; }
    public bool isCompleted { get; set; }
    /// <summary>The player has claimed the completed mission.</summary>
    public bool isClaimed { get; set; }
}

/// <summary>Stored under the user data key "DailyMission".</summary>
public sealed class DailyMissionData
{
    public bool DailyMissionClaimed { get; set; }
    /// <summary>The day to which the missions belong: yyyy-MM-dd.</summary>
    public string? LastClaimDate { get; set; }
    public int CompletedMissions { get; set; }
    public List<DailyMission> Missions { get; set; } = [];
}

/// <summary>The missions of one UTC day and the player's progress on them.</summary>
public sealed class MissionDay(MissionTable table, DailyMissionData record)
{
    public DailyMissionData Record => record;
    public IReadOnlyList<DailyMission> Missions => record.Missions;
    public bool IsGoalMet => GetCompletedMissionCount() >= table.RequiredMissions;
    public bool RewardCollected { get => record.DailyMissionClaimed; set => record.DailyMissionClaimed = value; }
    /// <summary>A mission or the day's reward can be claimed.</summary>
    public bool HasClaimable => !RewardCollected && (IsGoalMet || record.Missions.Exists(static mission => mission is { isCompleted: true, isClaimed: false }));

    /// <summary>The missions that are completed and claimed.</summary>
    public int GetCompletedMissionCount() => record.Missions.Count(static mission => mission is { isCompleted: true, isClaimed: true });

    public static MissionDay Begin(MissionTable table, string date) => new(table, new()
    {
        LastClaimDate = date,
        Missions = [.. table.Missions.Select(static mission =>
            new DailyMission { missionName = mission.MissionName, requiredAmount = mission.RequiredAmount })],
    });

    /// <summary>Today's missions, with progress merged from the stored record and the backend's ledger. Either may be missing.</summary>
    public static MissionDay Resume(MissionTable table, string date, DailyMissionData? stored, RewardLedger? ledger)
    {
        MissionDay day = Begin(table, date);
        if (stored?.LastClaimDate != date) stored = null;
        day.RewardCollected = stored?.DailyMissionClaimed == true || ledger?.MissionsPaid == true;
        foreach (DailyMission mission in day.Missions)
        {
            DailyMission? saved = stored?.Missions?.Find(entry => entry?.missionName == mission.missionName);
            Advance(mission, Math.Max(saved?.currentAmount ?? 0, ledger?.Missions.GetValueOrDefault(mission.missionName) ?? 0));
            if (saved is { isClaimed: true } || day.RewardCollected) day.Claim(mission);
        }
        return day;
    }

    /// <summary>Adds progress to a mission. Opening a crate counts for both crate missions.</summary>
    public void Report(string name, int amount)
    {
        foreach (DailyMission mission in record.Missions)
            if (mission.missionName == name || (name == MissionNames.OneCrate && mission.missionName == MissionNames.TwoCrates)) Advance(mission, amount);
    }

    public void Claim(DailyMission mission)
    {
        mission.isClaimed = mission.isCompleted;
        record.CompletedMissions = GetCompletedMissionCount();
    }

    private static void Advance(DailyMission mission, int amount)
    {
        mission.currentAmount = Math.Clamp(mission.currentAmount + amount, 0, mission.requiredAmount);
        mission.isCompleted |= mission.currentAmount >= mission.requiredAmount;
    }
}

[JsonSerializable(typeof(DailyMissionData))]
[JsonSerializable(typeof(AchievementSaveData))]
[JsonSerializable(typeof(RewardLedger))]
internal sealed partial class RewardJson : JsonSerializerContext;
