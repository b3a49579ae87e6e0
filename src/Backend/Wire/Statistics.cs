namespace Tolerance.Backend.Wire;

public sealed class GetPlayerStatisticsRequest
{
    public List<string>? StatisticNames { get; set; }
}

public sealed class GetPlayerStatisticsResult
{
    public List<StatisticValue> Statistics { get; set; } = [];
}

public sealed class StatisticValue
{
    public string StatisticName { get; set; } = "";
    public int Value { get; set; }
    public uint Version { get; set; }
}

public sealed class UpdatePlayerStatisticsRequest
{
    public List<StatisticUpdate> Statistics { get; set; } = [];
}

public sealed class StatisticUpdate
{
    public string StatisticName { get; set; } = "";
    public int Value { get; set; }
    public uint? Version { get; set; }
}

public sealed class GetLeaderboardRequest
{
    public string StatisticName { get; set; } = "";
    public int StartPosition { get; set; }
    public int? MaxResultsCount { get; set; }

    /// <summary>Selects a past round. Ignored without <see cref="UseSpecificVersion"/>.</summary>
    public int? Version { get; set; }
    public bool? UseSpecificVersion { get; set; }
}

public sealed class GetLeaderboardAroundPlayerRequest
{
    public string StatisticName { get; set; } = "";
    public string? PlayFabId { get; set; }
    public int? MaxResultsCount { get; set; }
    public int? Version { get; set; }
    public bool? UseSpecificVersion { get; set; }
}

public sealed class GetLeaderboardResult
{
    public List<PlayerLeaderboardEntry> Leaderboard { get; set; } = [];
    public int Version { get; set; }
    public DateTime? NextReset { get; set; }
}

public sealed class PlayerLeaderboardEntry
{
    public string PlayFabId { get; set; } = "";
    public string? DisplayName { get; set; }

    /// <summary>Zero-based rank on the whole leaderboard.</summary>
    public int Position { get; set; }
    public int StatValue { get; set; }
}
