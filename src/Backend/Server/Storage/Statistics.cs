namespace Tolerance.Backend.Server;

/// <summary>A player's statistics. A null version means the current round.</summary>
public sealed class Statistics
{
    private readonly Player player;

    internal Statistics(Player player) => this.player = player;

    /// <summary>The value, or null where the player has none in that version.</summary>
    public int? Get(string name, int? version = null) =>
        player.Database.Row("SELECT value FROM statistics WHERE player = ?1 AND name = ?2 AND version = ?3",
            row => (int?)row.GetInt32(0), player.Id, name, version ?? Current(name));

    /// <summary>The rounds in which the player has a value.</summary>
    public List<int> Versions(string name) =>
        player.Database.Rows("SELECT version FROM statistics WHERE player = ?1 AND name = ?2", row => row.GetInt32(0), player.Id, name);

    /// <summary>Applies a value using the statistic's aggregation and returns the result.</summary>
    public int Post(string name, int value, int? version = null)
    {
        int? old = Get(name, version);
        int kept = (Rule(name).Aggregation, old) switch
        {
            (Aggregation.Sum, { } before) => (int)Math.Clamp((long)before + value, int.MinValue, int.MaxValue),
            (Aggregation.Max, { } before) => Math.Max(before, value),
            _ => value,
        };
        if (kept != old) Set(name, kept, version);
        return kept;
    }

    /// <summary>Sets a value, bypassing the aggregation.</summary>
    public void Set(string name, int value, int? version = null) =>
        player.Transaction.Leaderboards.Set(player.Id, name, version ?? Current(name), value);

    private StatisticRule Rule(string name) => player.Transaction.Title.Statistics[name];
    private int Current(string name) => Rule(name).VersionAt(player.Transaction.UtcNow);
}
