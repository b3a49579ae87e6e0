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
    /// <summary>As it was when the player first saw it: a retuned table doesn't move the goals of a player under way.</summary>
    public int requirement { get; set; }
    public bool claimed { get; set; }
}

/// <summary>A player's progress on one achievement: a single counter, and tiers that are claimed in order.</summary>
public sealed class AchievementProgress(AchievementData data)
{
    public AchievementData data { get; } = data;
    public int current;
    public List<AchievementTierProgress> tiers = [];
    /// <summary>Every tier is claimed.</summary>
    public bool completed;
    public string lastProgressDate = "";
}
