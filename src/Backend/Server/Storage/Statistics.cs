namespace Tolerance.Backend.Server;

public enum Aggregation { Last, Sum, Max }

/// <summary>
/// A statistic, which is a board too. With rounds it starts anew, and empty, at each one; old versions stay readable.
/// What a client may post itself lies between ClientMin and ClientMax; without them only the server writes it.
/// </summary>
public sealed record StatisticRule(
    string Name, Aggregation Aggregation = Aggregation.Last, Rounds? Rounds = null, int? ClientMin = null, int? ClientMax = null)
{
    public int VersionAt(DateTime utc) => Rounds?.VersionAt(utc) ?? 0;
}

/// <summary>Equal spans of time from a first start on: version n is the n-th span, counted from 0.</summary>
public sealed record Rounds(DateTime FirstStart, TimeSpan Length)
{
    public int VersionAt(DateTime utc) => Math.Max(0, (int)Math.Floor((utc - FirstStart) / Length));
    public DateTime StartOf(int version) => FirstStart + Length * version;
    public DateTime EndOf(int version) => StartOf(version + 1);
}

/// <summary>A player's numbers. Without a version, the round that runs now is meant.</summary>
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

    /// <summary>Posts a value by the statistic's own aggregation and answers what then stands.</summary>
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

    /// <summary>Sets a value, whatever the aggregation.</summary>
    public void Set(string name, int value, int? version = null) =>
        player.Transaction.Boards.Set(player.Id, name, version ?? Current(name), value);

    private StatisticRule Rule(string name) => player.Transaction.Title.Statistics[name];
    private int Current(string name) => Rule(name).VersionAt(player.Transaction.UtcNow);
}
