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
