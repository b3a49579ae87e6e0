namespace Tolerance.Backend.Server;

/// <summary>
/// Handles the system clock moving backwards. Either time could be the wrong one, so the correction must be harmless in both cases: future timestamps are
/// clamped to now, and real players' scores stay in the round they were earned in.
/// </summary>
internal static class ClockCorrection
{
    public static void Apply(Transaction transaction)
    {
        Database database = transaction.Database;
        database.Run("UPDATE wallet SET since = ?1 WHERE since > ?1", transaction.Now);
        database.Run("UPDATE sessions SET expires = ?1 WHERE expires > ?1", UnixTime.ToStore(transaction.UtcNow + Sessions.Lifetime));
        foreach (Player player in transaction.RealPlayers())
            database.Run("UPDATE records SET updated = ?2 WHERE player = ?1 AND updated > ?2", player.Id, transaction.Now);

        // Simulated scores derive from the clock and are recomputed when their round starts.
        foreach (StatisticRule rule in transaction.Title.Statistics.Values.Where(rule => rule.Rounds is not null))
            database.Run("DELETE FROM statistics WHERE name = ?1 AND version > ?2 AND player IN (SELECT player FROM accounts WHERE simulated = 1)",
                rule.Name, rule.VersionAt(transaction.UtcNow));
        transaction.Title.ClockRolledBack?.Invoke(transaction);
    }
}
