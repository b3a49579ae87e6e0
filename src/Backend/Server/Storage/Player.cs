namespace Tolerance.Backend.Server;

/// <summary>One player inside a transaction: records, wallet, items and statistics.</summary>
public sealed class Player
{
    internal Player(Transaction transaction, string id, string? displayName, DateTime created, DateTime? lastLogin)
    {
        Transaction = transaction;
        Id = id;
        DisplayName = displayName;
        Created = created;
        LastLogin = lastLogin;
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
    public bool IsDeleted { get; private set; }

    /// <summary>Client-writable data; untrusted.</summary>
    public Records Data { get; }

    /// <summary>Server-only data: entitlements, paid claims and counters.</summary>
    public Records ServerData { get; }

    public Wallet Wallet { get; }
    public Items Items { get; }
    public Statistics Statistics { get; }

    /// <summary>Deletes the account and its data. Open sessions get an "account deleted" error; its identities can create a new account immediately.</summary>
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
