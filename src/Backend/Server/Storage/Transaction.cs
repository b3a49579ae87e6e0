namespace Tolerance.Backend.Server;

/// <summary>One operation's atomic view of the store. Valid only inside <see cref="Store.Write"/> or <see cref="Store.Read"/>.</summary>
public sealed class Transaction
{
    internal Transaction(Database database, Title title, DateTime utcNow)
    {
        Title = title;
        Database = database;
        UtcNow = utcNow;
        Leaderboards = new Leaderboards(this);
    }

    /// <summary>The operation's server time. Rules must use no other clock.</summary>
    public DateTime UtcNow { get; }

    public Title Title { get; }
    public Leaderboards Leaderboards { get; }

    internal Database Database { get; }
    internal long Now => UnixTime.ToStore(UtcNow);

    /// <summary>A player of this title, simulated ones included, or null.</summary>
    public Player? FindPlayer(string playerId) =>
        Database.Row("SELECT player, name, created, last_login FROM accounts WHERE player = ?1 AND deleted = 0",
            row => new Player(this, row.GetString(0), row.IsDBNull(1) ? null : row.GetString(1), UnixTime.FromStore(row.GetInt64(2)),
                row.IsDBNull(3) ? null : UnixTime.FromStore(row.GetInt64(3))), playerId);

    /// <summary>All players who are not simulated.</summary>
    public IEnumerable<Player> RealPlayers() =>
        Database.Rows("SELECT player FROM accounts WHERE simulated = 0 AND deleted = 0", row => row.GetString(0)).Select(id => FindPlayer(id)!);

    /// <summary>Creates an account. Simulated accounts have no identity, so nobody can sign in to them.</summary>
    public Player AddPlayer(string? displayName = null, bool simulated = false)
    {
        string id = Convert.ToHexString(Guid.NewGuid().ToByteArray().AsSpan(0, 8));
        Database.Run("INSERT INTO accounts (player, created, name, name_key, simulated) VALUES (?1, ?2, ?3, ?4, ?5)",
            id, Now, displayName, displayName is null ? null : DisplayNames.Key(displayName), simulated ? 1 : 0);
        return FindPlayer(id)!;
    }

    public bool IsNameTaken(string displayName) =>
        Database.Number("SELECT COUNT(*) FROM accounts WHERE name_key = ?1", DisplayNames.Key(displayName)) > 0;

    /// <summary>Reads a global server value, such as the simulation's progress.</summary>
    public string? ReadGlobal(string key) => Database.Row("SELECT value FROM world WHERE key = ?1", row => row.GetString(0), key);

    public void RemoveGlobals(string prefix) => Database.Run("DELETE FROM world WHERE substr(key, 1, ?2) = ?1", prefix, prefix.Length);

    public void WriteGlobal(string key, string value) =>
        Database.Run("INSERT INTO world VALUES (?1, ?2) ON CONFLICT DO UPDATE SET value = excluded.value", key, value);
}
