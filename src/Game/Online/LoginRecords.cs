using System.Globalization;
using System.Text.Json.Serialization;

namespace Tolerance.Game.Online;

/// <summary>The title record <see cref="TitleKeys.MaintenanceStatus"/>. The time window decides, not the flag.</summary>
public sealed class MaintenanceStatusData
{
    public bool IsMaintenance { get; set; }
    public string? StartTime { get; set; }
    public string? EndTime { get; set; }
    public string? MaintenanceText { get; set; }

    [JsonIgnore] public DateTime StartTimeUtc => RecordDates.Utc(StartTime);
    [JsonIgnore] public DateTime EndTimeUtc => RecordDates.Utc(EndTime);

    /// <summary>An empty start time means it has begun; an empty end time means no maintenance.</summary>
    [JsonIgnore] public bool IsCurrentlyInMaintenance => Clock.UtcNow < EndTimeUtc && Clock.UtcNow > StartTimeUtc;
}

/// <summary>The title record <see cref="TitleKeys.SeasonEndInfo"/>.</summary>
public sealed class MedalSeasonData
{
    public string? CurrentSeasonHeader { get; set; }
    public string? CurrentSeasonTimerHeader { get; set; }
    public string? CurrentSeasonTimerText { get; set; }
    public string? CurrentSeasonEndTime { get; set; }
}

/// <summary>The title record <see cref="TitleKeys.WeeklyEvent"/>.</summary>
public sealed class WeeklyEventTitleData
{
    public int CurrentVersion { get; set; }
    public string? EndDateTime { get; set; }
    public string? StartDateTime { get; set; }
    public EventVariationData? CurrentEventVariation { get; set; }
}

public sealed class EventVariationData
{
    public string? TotalVariation { get; set; }
    public int CurrentVariation { get; set; }
    public List<int> CurrentVariations { get; set; } = [];
}

/// <summary>The title record <see cref="TitleKeys.PVPEventData"/>.</summary>
public sealed class PVPEvent
{
    public int CurrentVersion { get; set; }
    public string? EndDateTime { get; set; }
    public int MapVariation { get; set; }
}

/// <summary>The user record <see cref="RecordKeys.DailyAvailable"/>: the last login date and the login calendar's progress.</summary>
public sealed class DailiesData
{
    public string? LastLoginDate { get; set; }
    public int DailyIndex { get; set; }
    public bool DailyClaimed { get; set; }
}

/// <summary>The user record "MenuData": which rack gun lies on the main menu's bench.</summary>
public sealed class MenuGunSaveData
{
    public bool selectedGun { get; set; }
    public int rackIndex { get; set; } = -1;
    public int rackSlotIndex { get; set; } = -1;
}

internal static class RecordDates
{
    /// <summary>Parses a round-trip date as UTC; DateTime.MinValue if it is missing or invalid.</summary>
    public static DateTime Utc(string? text) =>
        DateTime.TryParse(text, CultureInfo.InvariantCulture, DateTimeStyles.RoundtripKind, out DateTime date) ? date.ToUniversalTime() : DateTime.MinValue;
}

/// <summary>Serialization of stored records: member names unchanged, nulls written.</summary>
[JsonSerializable(typeof(MaintenanceStatusData))]
[JsonSerializable(typeof(MedalSeasonData))]
[JsonSerializable(typeof(WeeklyEventTitleData))]
[JsonSerializable(typeof(PVPEvent))]
[JsonSerializable(typeof(DailiesData))]
[JsonSerializable(typeof(MenuGunSaveData))]
internal sealed partial class OnlineJson : JsonSerializerContext;
