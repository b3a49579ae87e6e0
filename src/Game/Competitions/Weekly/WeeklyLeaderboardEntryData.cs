using System.Text.Json;
using System.Text.Json.Nodes;
using System.Text.Json.Serialization;

namespace Tolerance.Game;

/// <summary>The player's public weekly record, stored under <see cref="RecordKeys.WeeklyEventData"/>. Member names and order are the stored format.</summary>
public sealed class WeeklyLeaderboardEntryData
{
    public const string Key = RecordKeys.WeeklyEventData;

    /// <summary>The leaderboard version that the scores belong to.</summary>
    public int PlayerVersion { get; set; }
    /// <summary>The rank as the player last saw it; 0 for none.</summary>
    public int PlayerRank { get; set; }
    public int PlayerTotalScore { get; set; }
    public int PlayerUnclaimedRewards { get; set; }
    public List<IndividualEventData> PlayerIndividualEventData { get; set; } = [];
    public JsonNode? PlayerGunSlotData { get; set; }
    public string PlayerPlayfabId { get; set; } = "";

    /// <summary>The build of the last run.</summary>
    [JsonIgnore] public GunSlotData? Gun
    {
        get => PlayerGunSlotData is { } saved ? GunSlotData.FromJson(saved.ToJsonString(), out _) : null;
        set => PlayerGunSlotData = value?.ToNode();
    }

    public IndividualEventData Of(WeeklyEventData entry)
    {
        if (PlayerIndividualEventData.Find(score => score.EventId == entry.EventId) is { } known) return known;
        var added = new IndividualEventData { EventId = entry.EventId };
        PlayerIndividualEventData.Add(added);
        return added;
    }

    /// <summary>A fresh record; only the gun carries over from the previous week.</summary>
    public static WeeklyLeaderboardEntryData Begin(int version, GunSlotData? gun) => new()
    {
        PlayerVersion = version,
        PlayerIndividualEventData = [.. GameTables.Shipped.WeeklyEvents.Events.Select(entry => new IndividualEventData { EventId = entry.EventId })],
        Gun = gun ?? GunBuild.Default(GunID.M4).Save(-1),
    };

    /// <summary>Refills the free entries for a new UTC day. These are for display; the backend keeps the real count.</summary>
    public void RenewFreeEntries()
    {
        foreach (IndividualEventData score in PlayerIndividualEventData)
        {
            Log.Info($"Daily Ticket - entry resetted for {score.EventId}");
            score.FreeEntry = Math.Max(score.FreeEntry, GameTables.Shipped.WeeklyEvents.FreeEntryMaxCount);
        }
    }

    public string ToJson() => JsonSerializer.Serialize(this, EventJson.Default.WeeklyLeaderboardEntryData);
}

/// <summary>The player's score and free entries in one event.</summary>
public sealed class IndividualEventData
{
    public int EventId { get; set; }
    /// <summary>Free runs left today.</summary>
    public int FreeEntry { get; set; } = GameTables.Shipped.WeeklyEvents.FreeEntryMaxCount;
    public int EventScore { get; set; }
}

[JsonSerializable(typeof(WeeklyLeaderboardEntryData))]
[JsonSerializable(typeof(PVPEventData))]
internal sealed partial class EventJson : JsonSerializerContext;
