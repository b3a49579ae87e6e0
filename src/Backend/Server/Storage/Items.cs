/*
 * Reads and changes one player's rows in the items table, with at most one row for each catalogue
 * and item. Lookups share the Columns query and turn rows into ItemInstance objects through Read
 * and Describe, which adds class and name from the title's catalogue. Returned instances are
 * copies: changing one does not alter the store.
 */
using Microsoft.Data.Sqlite;
using Tolerance.Backend.Wire;

namespace Tolerance.Backend.Server;

/// <summary>A player's inventory. All items stack: further grants increase the uses of a single instance.</summary>
public sealed class Items
{
    /// <summary>
    /// Read takes the columns by index, so their order must match. The text ends inside the WHERE
    /// clause: callers append conditions, and ?1 must be the player's id.
    /// </summary>
    private const string Columns = "SELECT catalog, item, instance, uses, granted, data FROM items WHERE player = ?1";
    private readonly Player player;

    internal Items(Player player) => this.player = player;

    public List<ItemInstance> All() => player.Database.Rows(Columns + " ORDER BY granted, item", Read, player.Id);

    public bool Owns(string catalog, string itemId) => Find(catalog, itemId) is not null;

    public ItemInstance? Find(string catalog, string itemId) =>
        player.Database.Row(Columns + " AND catalog = ?2 AND item = ?3", Read, player.Id, catalog, itemId);

    public ItemInstance? FindInstance(string instanceId) =>
        player.Database.Row(Columns + " AND instance = ?2", Read, player.Id, instanceId);

    /// <summary>
    /// Grants an item for free and runs <see cref="Title.ItemGranted"/> in the same transaction. The result has the custom data from before the grant (none for
    /// a first copy) and the count in UsesIncrementedBy.
    /// </summary>
    public ItemInstance Grant(CatalogItem item, int count = 1)
    {
        ArgumentOutOfRangeException.ThrowIfLessThan(count, 1);
        string catalog = item.CatalogVersion!;
        // Read before the insert, so that the result shows the custom data as it was.
        ItemInstance? owned = Find(catalog, item.ItemId);
        ItemInstance granted = owned ?? Describe(catalog, item.ItemId, NewInstanceId(), player.Transaction.UtcNow);
        // For an item already owned only uses changes: 3 uses and a grant of 2 give 5, while
        // instance id, grant time and data stay.
        player.Database.Run("""
            INSERT INTO items VALUES (?1, ?2, ?3, ?4, ?5, ?6, NULL) ON CONFLICT (player, catalog, item) DO UPDATE SET uses = uses + excluded.uses
            """, player.Id, catalog, item.ItemId, granted.ItemInstanceId, count, player.Transaction.Now);
        // Repeats the sum in memory; a first copy has null here and starts from 0.
        granted.RemainingUses = (granted.RemainingUses ?? 0) + count;
        granted.UsesIncrementedBy = count;
        // Runs after the row is written, so the hook finds the new count in the inventory.
        player.Transaction.Title.ItemGranted?.Invoke(player, granted);
        return granted;
    }

    /// <summary>Merges values into an instance's custom data.</summary>
    public void SetData(ItemInstance instance, params ReadOnlySpan<(string Key, string Value)> values)
    {
        var data = new Dictionary<string, string>();
        // If a key is given twice, the last value wins.
        foreach ((string key, string value) in values) data[key] = value;
        // json_patch replaces the given keys and keeps the others; data is NULL until the first
        // call, hence the empty object.
        player.Database.Run("UPDATE items SET data = json_patch(COALESCE(data, '{}'), ?3) WHERE player = ?1 AND instance = ?2",
            player.Id, instance.ItemInstanceId, JsonSerializer.Serialize(data, WireJson.Default.DictionaryStringString));
    }

    /// <summary>
    /// Deletes the whole stack, whatever uses remain.
    /// </summary>
    public void Remove(ItemInstance instance) =>
        player.Database.Run("DELETE FROM items WHERE player = ?1 AND instance = ?2", player.Id, instance.ItemInstanceId);

    /// <summary>
    /// Half of a GUID's 32 hex digits, in upper case.
    /// </summary>
    internal static string NewInstanceId() => Guid.NewGuid().ToString("N")[..16].ToUpperInvariant();

    private ItemInstance Read(SqliteDataReader row)
    {
        ItemInstance instance = Describe(row.GetString(0), row.GetString(1), row.GetString(2), UnixTime.FromStore(row.GetInt64(4)));
        instance.RemainingUses = row.GetInt32(3);
        instance.CustomData = row.IsDBNull(5) ? null : JsonSerializer.Deserialize(row.GetString(5), WireJson.Default.DictionaryStringString);
        return instance;
    }

    private ItemInstance Describe(string catalog, string itemId, string instanceId, DateTime acquired)
    {
        // An item that has left the catalogue stays in the inventory, with null class and name.
        CatalogItem? item = player.Transaction.Title.FindItem(catalog, itemId);
        return new()
        {
            CatalogVersion = catalog, ItemId = itemId, ItemInstanceId = instanceId,
            ItemClass = item?.ItemClass, DisplayName = item?.DisplayName, PurchaseDate = acquired,
        };
    }
}
