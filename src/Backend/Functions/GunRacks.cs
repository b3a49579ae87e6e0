using System.Text.Json.Nodes;
using Tolerance.Backend.Server;
using Tolerance.Backend.Wire;

namespace Tolerance.Backend.Functions;

/// <summary>
/// The player's racks. Three belong to every account, but only the first is open; the others are bought. What hangs on them is
/// the player's own record; whether they are open is the server's, which writes it into the record at each save.
/// </summary>
internal sealed class GunRacks(GameTables tables)
{
    private const string Held = "RacksHeld", Unlocked = "unlocked";

    /// <summary>Makes an empty rack where the player has none yet.</summary>
    public void Add(Player player, string rackId, bool unlocked)
    {
        Adopt(player);
        int rack = IndexOf(rackId);
        if (unlocked) player.Once(Open(rack));
        player.Data.WriteIfMissing(RecordKeys.Rack(rack), Empty(rack, unlocked));
    }

    /// <summary>A rack whose record was lost comes back empty, and open if the player had opened it.</summary>
    public void RestoreMissing(Player player)
    {
        for (int rack = 0; rack < tables.Racks.Racks.Count; rack++)
            if (player.Items.Owns(CatalogNames.Racks, tables.Racks.Racks[rack].ItemId))
            {
                if (tables.Wallet.NewAccount.UnlockedRacks.Contains(tables.Racks.Racks[rack].ItemId)) player.Once(Open(rack));
                player.Data.WriteIfMissing(RecordKeys.Rack(rack), Empty(rack, unlocked: player.Count(Open(rack)) is not null));
            }
    }

    /// <summary>Opens a rack with whatever hangs there. False if it is open already.</summary>
    public bool TryOpen(Player player, string rackId)
    {
        Adopt(player);
        int rack = IndexOf(rackId);
        if (!player.Once(Open(rack))) return false;
        JsonObject record = Parse(player.Data[RecordKeys.Rack(rack)]) ?? Parse(Empty(rack, unlocked: true))!;
        record[Unlocked] = true;
        player.Data.Write(RecordKeys.Rack(rack), record.ToJsonString());
        return true;
    }

    /// <summary>What is stored when a client saves a record: of a rack, with the truth about its lock.</summary>
    public string Store(Player player, string key, string value)
    {
        int rack = Enumerable.Range(0, tables.Racks.Racks.Count).FirstOrDefault(i => RecordKeys.Rack(i) == key, -1);
        if (rack < 0) return value;
        Adopt(player);
        JsonObject record = Parse(value) ?? throw new Refusal(BackendErrorCode.InvalidParams, $"{key} is not the record of a rack");
        bool open = player.Count(Open(rack)) is not null;
        if (record[Unlocked] is JsonValue said && said.GetValueKind() == (open ? JsonValueKind.True : JsonValueKind.False)) return value;
        record[Unlocked] = open;
        return record.ToJsonString();
    }

    /// <summary>Accounts older than the server's own note are taken at their records' word, once.</summary>
    private void Adopt(Player player)
    {
        if (!player.Once(Held)) return;
        for (int rack = 0; rack < tables.Racks.Racks.Count; rack++)
            if (Parse(player.Data[RecordKeys.Rack(rack)])?[Unlocked] is JsonValue said && said.GetValueKind() == JsonValueKind.True) player.Once(Open(rack));
    }

    private string Empty(int rack, bool unlocked) => new GunRackData(tables.Racks.Racks[rack].CustomData.SlotAmt) { unlocked = unlocked }.ToJson();

    private static JsonObject? Parse(string? record)
    {
        try { return record is null ? null : JsonNode.Parse(record) as JsonObject; }
        catch (JsonException) { return null; }
    }

    private int IndexOf(string rackId) => tables.Racks.Racks.ToList().FindIndex(rack => rack.ItemId == rackId);

    private static string Open(int rack) => $"RackOpen:{rack}";
}
