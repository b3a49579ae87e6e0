namespace Tolerance.Backend.Server;

public enum Aggregation { Last, Sum, Max }

/// <summary>
/// Defines a statistic and its leaderboard. With rounds it resets at the start of each; old versions stay readable. Clients may post values from ClientMin to
/// ClientMax; without these limits only the server writes it.
/// </summary>
public sealed record StatisticRule(
    string Name, Aggregation Aggregation = Aggregation.Last, ResetSchedule? Rounds = null, int? ClientMin = null, int? ClientMax = null)
{
    public int VersionAt(DateTime utc) => Rounds?.VersionAt(utc) ?? 0;
}

/// <summary>Fixed-length rounds from a start date; the version is the zero-based round number.</summary>
public sealed record ResetSchedule(DateTime FirstStart, TimeSpan Length)
{
    public int VersionAt(DateTime utc) => Math.Max(0, (int)Math.Floor((utc - FirstStart) / Length));
    public DateTime StartOf(int version) => FirstStart + Length * version;
    public DateTime EndOf(int version) => StartOf(version + 1);
}
