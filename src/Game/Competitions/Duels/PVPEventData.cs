using System.Text.Json;
using System.Text.Json.Nodes;
using System.Text.Json.Serialization;

namespace Tolerance.Game;

/// <summary>The player's public PVP record, stored under <see cref="RecordKeys.PVPEvent"/>. Member names and order are the stored format.</summary>
public sealed class PVPEventData
{
    public const string Key = RecordKeys.PVPEvent;

    public int LifetimeWins { get; set; }
    /// <summary>Wins in the event of <see cref="LastEventVersion"/>.</summary>
    public int LastEventWins { get; set; }
    public int LastEventVersion { get; set; }
    /// <summary>How many of that event's prize tiers have been paid.</summary>
    public int PrizeClaimed { get; set; }
    public JsonNode? SavedGunData { get; set; }

    /// <summary>The build of the last duel.</summary>
    [JsonIgnore] public GunSlotData? Gun
    {
        get => SavedGunData is { } saved ? GunSlotData.FromJson(saved.ToJsonString(), out _) : null;
        set => SavedGunData = value?.ToNode();
    }

    public static PVPEventData Begin(int version) => new() { LastEventVersion = version, Gun = GunBuild.Default(GunID.M4).Save(-1) };

    public string ToJson() => JsonSerializer.Serialize(this, EventJson.Default.PVPEventData);
}
