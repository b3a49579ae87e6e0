namespace Tolerance.Backend.Server;

/// <summary>
/// The machine's clock was ahead and has been set right. One rule holds for every moment the store knows: later than now becomes
/// now. So nobody waits for a day that was reached by mistake, and nothing done on it pays a second time.
/// </summary>
internal static class ClockCorrection
{
    private static readonly (string Table, string Column)[] moments =
    [
        ("accounts", "created"), ("accounts", "last_login"), ("accounts", "deleted"), ("wallet", "since"), ("items", "granted"), ("statistics", "reached"),
    ];

    public static void Apply(Transaction transaction)
    {
        Database database = transaction.Database;
        foreach ((string table, string column) in moments) database.Run($"UPDATE {table} SET {column} = ?1 WHERE {column} > ?1", transaction.Now);
        database.Run("UPDATE sessions SET expires = ?1 WHERE expires > ?1", Moment.ToStore(transaction.UtcNow + Sessions.Life));
        foreach (StatisticRule rule in transaction.Title.Statistics.Values.Where(rule => rule.Rounds is not null))
        {
            int running = rule.VersionAt(transaction.UtcNow);
            database.Run("""
                UPDATE OR IGNORE statistics SET version = ?2
                WHERE name = ?1 AND version > ?2 AND player IN (SELECT player FROM accounts WHERE simulated = 0)
                """, rule.Name, running);
            database.Run("DELETE FROM statistics WHERE name = ?1 AND version > ?2", rule.Name, running);
        }
        foreach (Player player in transaction.RealPlayers())
        {
            database.Run("UPDATE records SET updated = ?2 WHERE player = ?1 AND updated > ?2", player.Id, transaction.Now);
            Marks.LeaveFuture(player);
        }
        transaction.Title.LeavingFuture?.Invoke(transaction);
    }
}
