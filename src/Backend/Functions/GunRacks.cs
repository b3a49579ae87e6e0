using System.Text.Json.Nodes;
using Tolerance.Backend.Server;
using Tolerance.Backend.Wire;

namespace Tolerance.Backend.Functions;

/// <summary>
/// The player's racks. Every account has three, with only the first unlocked; the others are bought. The client owns a rack's contents; the server owns its
/// lock state and enforces it on every save.
/// </summary>
internal sealed class GunRacks(GameTables tables)
{
    private const string MigratedKey = "RacksHeld", Unlocked = "unlocked";

    /// <summary>Creates an empty rack record if there is none.</summary>
    public void Add(Player player, string rackId, bool unlocked)
    {
        MigrateLocks(player);
        int rack = IndexOf(rackId);
        if (unlocked) player.Once(UnlockedKey(rack));
        player.Data.WriteIfMissing(RecordKeys.Rack(rack), Empty(rack, unlocked));
    }

    /// <summary>Recreates lost rack records as empty racks, keeping their lock state.</summary>
    public void RestoreMissing(Player player)
    {
        for (int rack = 0; rack < tables.Racks.Racks.Count; rack++)
            if (player.Items.Owns(CatalogNames.Racks, tables.Racks.Racks[rack].ItemId))
            {
                if (tables.Wallet.NewAccount.UnlockedRacks.Contains(tables.Racks.Racks[rack].ItemId)) player.Once(UnlockedKey(rack));
                player.Data.WriteIfMissing(RecordKeys.Rack(rack), Empty(rack, unlocked: player.Count(UnlockedKey(rack)) is not null));
            }
    }

    /// <summary>Unlocks a rack and keeps its contents. False if it was already unlocked.</summary>
    public bool TryUnlock(Player player, string rackId)
    {
        MigrateLocks(player);
        int rack = IndexOf(rackId);
        if (!player.Once(UnlockedKey(rack))) return false;
        JsonObject record = Parse(player.Data[RecordKeys.Rack(rack)]) ?? Parse(Empty(rack, unlocked: true))!;
        record[Unlocked] = true;
        player.Data.Write(RecordKeys.Rack(rack), record.ToJsonString());
        return true;
    }

    /// <summary>Filters a record saved by the client: a rack's "unlocked" flag is overwritten with the server's value.</summary>
    public string EnforceLock(Player player, string key, string value)
    {
        int rack = Enumerable.Range(0, tables.Racks.Racks.Count).FirstOrDefault(i => RecordKeys.Rack(i) == key, -1);
        if (rack < 0) return value;
        MigrateLocks(player);
        JsonObject record = Parse(value) ?? throw new RequestRefusedException(BackendErrorCode.InvalidParams, $"{key} is not the record of a rack");
        bool open = player.Count(UnlockedKey(rack)) is not null;
        if (record[Unlocked] is JsonValue flag && flag.GetValueKind() == (open ? JsonValueKind.True : JsonValueKind.False)) return value;
        record[Unlocked] = open;
        return record.ToJsonString();
    }

    /// <summary>One-time migration: accounts that predate the server-side flag take their lock state from their records.</summary>
    private void MigrateLocks(Player player)
    {
        if (!player.Once(MigratedKey)) return;
        for (int rack = 0; rack < tables.Racks.Racks.Count; rack++)
            if (Parse(player.Data[RecordKeys.Rack(rack)])?[Unlocked] is JsonValue flag && flag.GetValueKind() == JsonValueKind.True)
                player.Once(UnlockedKey(rack));
    }

    private string Empty(int rack, bool unlocked) => new GunRackData(tables.Racks.Racks[rack].CustomData.SlotAmt) { unlocked = unlocked }.ToJson();

    private static JsonObject? Parse(string? record)
    {
        try { return record is null ? null : JsonNode.Parse(record) as JsonObject; }
        catch (JsonException) { return null; }
    }

    private int IndexOf(string rackId) => tables.Racks.Racks.ToList().FindIndex(rack => rack.ItemId == rackId);

    private static string UnlockedKey(int rack) => $"RackOpen:{rack}";
}
