namespace Tolerance.Backend.Server;

/// <summary>
/// The machine's clock has gone back. Nobody can tell which of the two times is the wrong one, so the correction must be harmless either
/// way: timers that would wait for the later time restart now, and what real players have earned stays in the round it was earned in.
/// </summary>
internal static class ClockCorrection
{
    public static void Apply(Transaction transaction)
    {
        Database database = transaction.Database;
        database.Run("UPDATE wallet SET since = ?1 WHERE since > ?1", transaction.Now);
        database.Run("UPDATE sessions SET expires = ?1 WHERE expires > ?1", Moment.ToStore(transaction.UtcNow + Sessions.Life));
        foreach (Player player in transaction.RealPlayers())
            database.Run("UPDATE records SET updated = ?2 WHERE player = ?1 AND updated > ?2", player.Id, transaction.Now);

        // Simulated scores follow from the clock and are computed again when their round comes.
        foreach (StatisticRule rule in transaction.Title.Statistics.Values.Where(rule => rule.Rounds is not null))
            database.Run("DELETE FROM statistics WHERE name = ?1 AND version > ?2 AND player IN (SELECT player FROM accounts WHERE simulated = 1)",
                rule.Name, rule.VersionAt(transaction.UtcNow));
        transaction.Title.LeavingFuture?.Invoke(transaction);
    }
}
