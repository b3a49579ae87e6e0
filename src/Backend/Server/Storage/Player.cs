namespace Tolerance.Backend.Server;

/// <summary>One player inside a transaction: records, wallet, items and statistics.</summary>
public sealed class Player
{
    internal Player(Transaction transaction, string id, string? displayName, DateTime created, DateTime? lastLogin, bool simulated)
    {
        Transaction = transaction;
        Id = id;
        DisplayName = displayName;
        Created = created;
        LastLogin = lastLogin;
        IsSimulated = simulated;
        Data = new Records(this, serverOwned: false);
        ServerData = new Records(this, serverOwned: true);
        Wallet = new Wallet(this);
        Items = new Items(this);
        Statistics = new Statistics(this);
    }

    public string Id { get; }
    public string? DisplayName { get; }
    public DateTime Created { get; }
    public DateTime? LastLogin { get; }
    public bool IsSimulated { get; }
    public bool IsDeleted { get; private set; }

    /// <summary>What the client reads and writes freely: a claim, never a proof.</summary>
    public Records Data { get; }

    /// <summary>What only the server sees: entitlements, claims already paid, the last day counted.</summary>
    public Records ServerData { get; }

    public Wallet Wallet { get; }
    public Items Items { get; }
    public Statistics Statistics { get; }

    /// <summary>
    /// Deletes the account and all it holds. Sessions still open answer "deleted"; its identities may open a new account at once.
    /// </summary>
    public void Delete()
    {
        foreach (string table in new[] { "records", "wallet", "items", "statistics" })
            Database.Run($"DELETE FROM {table} WHERE player = ?1", Id);
        IsDeleted = true;
        Database.Run("UPDATE accounts SET deleted = ?2, name = NULL, name_key = NULL WHERE player = ?1", Id, Transaction.Now);
    }

    internal Transaction Transaction { get; }
    internal Database Database => Transaction.Database;
}
