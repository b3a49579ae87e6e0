/*
 * Ranks the values stored per statistic and round in the statistics table. The order is worked out
 * in each query, not stored, so Set needs no renumbering. Page and PositionOf must agree on it:
 * value descending, then the time reached, then the player id.
 */
namespace Tolerance.Backend.Server;

public readonly record struct RankedRow(string PlayerId, string? DisplayName, int Position, int Value);

/// <summary>Leaderboards over statistics: highest value first, ties go to whoever reached it first. Positions are zero-based.</summary>
public sealed class Leaderboards
{
    private readonly Transaction transaction;

    internal Leaderboards(Transaction transaction) => this.transaction = transaction;

    public List<RankedRow> Page(string name, int version, int start, int count)
    {
        // Counts up as rows are read: a page starting at 20 numbers its rows 20, 21 and so on.
        int position = start;
        // Page on the covering index first, then join names for those rows only.
        return transaction.Database.Rows("""
            SELECT page.player, accounts.name, page.value
            FROM (SELECT player, value, reached FROM statistics WHERE name = ?1 AND version = ?2
                  ORDER BY value DESC, reached, player LIMIT ?4 OFFSET ?3) AS page
            LEFT JOIN accounts ON accounts.player = page.player
            ORDER BY page.value DESC, page.reached, page.player
            """, row => new RankedRow(row.GetString(0), row.IsDBNull(1) ? null : row.GetString(1), position++, row.GetInt32(2)),
            name, version, start, count);
    }

    /// <summary>
    /// Replaces the value even with a lower one, and restarts the time that decides ties.
    /// </summary>
    public void Set(string playerId, string name, int version, int value) =>
        transaction.Database.Run("""
            INSERT INTO statistics VALUES (?1, ?2, ?3, ?4, ?5) ON CONFLICT DO UPDATE SET value = excluded.value, reached = excluded.reached
            """, name, version, playerId, value, transaction.Now);

    /// <summary>A player's zero-based position, or null without a value.</summary>
    public int? PositionOf(string playerId, string name, int version)
    {
        var own = transaction.Database.Row(
            "SELECT value, reached FROM statistics WHERE player = ?1 AND name = ?2 AND version = ?3",
            row => ((int Value, long Reached)?)(row.GetInt32(0), row.GetInt64(1)), playerId, name, version);
        if (own is not { } mine) return null;
        // Counts the rows ahead. With 90, 80 reached at 5 and an own 80 reached at 9, one is
        // higher and one tied but earlier, so the position is 2. The player id settles equal
        // times.
        return (int)transaction.Database.Number("""
            SELECT (SELECT COUNT(*) FROM statistics WHERE name = ?1 AND version = ?2 AND value > ?3)
                 + (SELECT COUNT(*) FROM statistics WHERE name = ?1 AND version = ?2 AND value = ?3 AND (reached, player) < (?4, ?5))
            """, name, version, mine.Value, mine.Reached, playerId);
    }

    /// <summary>
    /// Equals the position after the last row, which Around gives to unranked players.
    /// </summary>
    public int Count(string name, int version) =>
        (int)transaction.Database.Number("SELECT COUNT(*) FROM statistics WHERE name = ?1 AND version = ?2", name, version);
}
