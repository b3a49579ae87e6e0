using System.Text.Json.Serialization;

namespace Tolerance.Game;

/// <summary>The current contest as the backend returns it; every field is a string.</summary>
public sealed class BuildEventData
{
    public string ThemeTitle { get; set; } = "";
    public string ThemeDescription { get; set; } = "";
    public string? ThemeEndTime { get; set; }
    public string? CurrentVersion { get; set; }
}

/// <summary>Stored under <see cref="RecordKeys.BuildContestClaim"/>. Only the backend writes it.</summary>
public sealed class BuildContestClaimData
{
    /// <summary>The highest tier reached, -1 for none.</summary>
    public int TierUnlocked { get; set; } = -1;
    /// <summary>The tiers already paid; always contains -1.</summary>
    public List<int> TierClaimed { get; set; } = [-1];
    public int CurrentVersion { get; set; }
    public int StoredVote { get; set; }
}

/// <summary>A player's contest entry.</summary>
public sealed record PlayerEntry(string PlayFabId, string GunName, GunBuild Build)
{
    /// <summary>The player's name, as it stands on the leaderboard.</summary>
    public string DisplayName { get; set; } = "";
    /// <summary>The number of votes received.</summary>
    public int StatValue { get; set; }
}

/// <summary>A theme from the backend's catalogue.</summary>
public sealed record ThemeData(string ThemeId, string ThemeTitle, string ThemeDescription);

[JsonSerializable(typeof(BuildEventData))]
[JsonSerializable(typeof(BuildContestClaimData))]
internal sealed partial class ContestJson : JsonSerializerContext;
