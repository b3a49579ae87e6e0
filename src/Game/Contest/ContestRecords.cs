using System.Text.Json.Serialization;

namespace Tolerance.Game;

/// <summary>The running contest as the service tells of it: all texts.</summary>
public sealed class BuildEventData
{
    public string ThemeTitle { get; set; } = "";
    public string ThemeDescription { get; set; } = "";
    public string? ThemeEndTime { get; set; }
    public string? CurrentVersion { get; set; }
}

/// <summary>The player's own record <see cref="RecordKeys.BuildContestClaim"/>. The service writes it.</summary>
public sealed class BuildContestClaimData
{
    /// <summary>The highest reward reached, -1 for none.</summary>
    public int TierUnlocked { get; set; } = -1;
    /// <summary>The rewards paid; it always holds -1.</summary>
    public List<int> TierClaimed { get; set; } = [-1];
    public int CurrentVersion { get; set; }
    public int StoredVote { get; set; }
}

/// <summary>A gun that takes part, with what others read about it.</summary>
public sealed record PlayerEntry(string PlayFabId, string DisplayName, string GunName, GunBuild Build, int StatValue)
{
    /// <summary>Its votes.</summary>
    public int StatValue { get; set; } = StatValue;
}

/// <summary>A past or present theme, from the service's catalogue.</summary>
public sealed record ThemeData(string ThemeId, string ThemeTitle, string ThemeDescription);

[JsonSerializable(typeof(BuildEventData))]
[JsonSerializable(typeof(BuildContestClaimData))]
internal sealed partial class ContestJson : JsonSerializerContext;
