using System.Text.Json.Nodes;
using Tolerance.Backend.Data;
using Tolerance.Backend.Server;

namespace Tolerance.Backend.Functions;

/// <summary>The player's saved racks. Three belong to every account, but only the first is open; the others are bought.</summary>
internal sealed class GunRacks(GameTables tables)
{
    /// <summary>Makes an empty rack where the player has none yet.</summary>
    public void Add(Player player, string rackId, bool unlocked) =>
        player.Data.WriteIfMissing(KeyOf(rackId), new GunRackData(Entry(rackId).CustomData.SlotAmt) { unlocked = unlocked }.ToJson());

    /// <summary>Opens a rack with whatever hangs there. False if it is open already, or its record cannot be read.</summary>
    public bool TryOpen(Player player, string rackId)
    {
        Add(player, rackId, unlocked: false);
        try
        {
            if (JsonNode.Parse(player.Data[KeyOf(rackId)]!) is not JsonObject rack || (bool?)rack["unlocked"] == true) return false;
            rack["unlocked"] = true;
            player.Data.Write(KeyOf(rackId), rack.ToJsonString());
            return true;
        }
        catch (Exception fault) when (fault is JsonException or InvalidOperationException) { return false; }
    }

    private RackEntry Entry(string rackId) => tables.Racks.Racks.First(rack => rack.ItemId == rackId);

    /// <summary>Item "Rack_1" is stored as "Rack_0".</summary>
    private string KeyOf(string rackId) => $"Rack_{tables.Racks.Racks.ToList().FindIndex(rack => rack.ItemId == rackId)}";
}
