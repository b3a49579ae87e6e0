/*
 * Runs SQL against the records table inside the player's transaction, so changes commit or roll
 * back with it. A player's two instances share that table and are told apart by the owner column.
 */
namespace Tolerance.Backend.Server;

public sealed record StoredRecord(string Key, string Value, bool IsPublic, DateTime Updated);

/// <summary>A player's key-value data.</summary>
public sealed class Records
{
    private readonly Player player;
    /// <summary>
    /// 1 for server data, 0 for client data. It is part of the primary key, so both sides can hold
    /// the same key; the numbers are stored, so swapping them would exchange the sides of existing
    /// rows.
    /// </summary>
    private readonly int owner;

    internal Records(Player player, bool serverOwned)
    {
        this.player = player;
        owner = serverOwned ? 1 : 0;
    }

    public string? this[string key] => Find(key)?.Value;

    public StoredRecord? Find(string key) =>
        player.Database.Row("SELECT key, value, public, updated FROM records WHERE player = ?1 AND owner = ?2 AND key = ?3",
            Read, player.Id, owner, key);

    /// <summary>
    /// The list is filled before it returns, so a caller may write records while looping over it,
    /// as ClampToCurrentPeriod does.
    /// </summary>
    public List<StoredRecord> All() =>
        player.Database.Rows("SELECT key, value, public, updated FROM records WHERE player = ?1 AND owner = ?2", Read, player.Id, owner);

    /// <summary>Writes a value. Other players can read it only if it is public; every write resets that permission.</summary>
    public void Write(string key, string value, bool isPublic = false) =>
        player.Database.Run("""
            INSERT INTO records (player, owner, key, value, public, updated) VALUES (?1, ?2, ?3, ?4, ?5, ?6)
            ON CONFLICT DO UPDATE SET value = excluded.value, public = excluded.public, updated = excluded.updated
            """, player.Id, owner, key, value, isPublic ? 1 : 0, player.Transaction.Now);

    /// <summary>Writes a private value unless the key exists.</summary>
    public void WriteIfMissing(string key, string value) =>
        player.Database.Run("INSERT INTO records (player, owner, key, value, public, updated) VALUES (?1, ?2, ?3, ?4, 0, ?5) ON CONFLICT DO NOTHING",
            player.Id, owner, key, value, player.Transaction.Now);

    public void Remove(string key) =>
        player.Database.Run("DELETE FROM records WHERE player = ?1 AND owner = ?2 AND key = ?3", player.Id, owner, key);

    /// <summary>
    /// Reads columns by position: both SELECTs must keep the order key, value, public, updated.
    /// </summary>
    private static StoredRecord Read(Microsoft.Data.Sqlite.SqliteDataReader row) =>
        new(row.GetString(0), row.GetString(1), row.GetInt64(2) != 0, UnixTime.FromStore(row.GetInt64(3)));
}
