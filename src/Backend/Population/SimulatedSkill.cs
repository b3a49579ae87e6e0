using Tolerance.Backend.Functions;
namespace Tolerance.Backend.Population;

/// <summary>Skill and scores of the simulated players. Members are zero-based indices; skill is distributed evenly over them.</summary>
internal sealed class SimulatedSkill(GameTables tables, Schedule schedule)
{
    private const int RunsPerVisit = 3, MaxRunsPerWeek = 42, PoorRunScore = 2500;
    private const double WeeklyLuck = 0.2, WeekSpread = 0.06, MemberSpread = 0.04, TypicalDuels = 70, DuelsPerWeek = 14;
    private static readonly TimeSpan opening = TimeSpan.FromMinutes(30), runInterval = TimeSpan.FromMinutes(3);

    public int Count => tables.WeeklyEvents.Rivals.Count;

    /// <summary>From 0 (best) to 1. A golden-ratio sequence, so any run of members covers the range evenly.</summary>
    public double Skill(int member) => (member * 0.6180339887498949 + 0.5) % 1;

    /// <summary>The member's gun level as a fraction of the maximum.</summary>
    public double Level(int member) => tables.Population.LevelByRankShare.First(share => Skill(member) <= share.RankShare).Level;

    /// <summary>Each member's final one-based rank in a week: skill plus a random weekly offset.</summary>
    public int[] Ranks(int week)
    {
        int[] members = [.. Enumerable.Range(0, Count)];
        Array.Sort([.. members.Select(member => Skill(member) + new StableRandom(week, member).NextDouble() * WeeklyLuck)], members);
        int[] ranks = new int[Count];
        for (int rank = 0; rank < members.Length; rank++) ranks[members[rank]] = rank + 1;
        return ranks;
    }

    /// <summary>The week's total so far. It grows by a few runs per visit, to roughly the table's score for the rank.</summary>
    public int WeeklyScore(int member, int week, int rank, DateTime now)
    {
        var random = new StableRandom(member, week, 4);
        double total =
            tables.WeeklyEvents.Rivals.ScoreAt(rank) * Jitter(new StableRandom(week, 5).NextDouble(), WeekSpread) * Jitter(random.NextDouble(), MemberSpread);
        int runs = Math.Clamp((int)(total / PoorRunScore), 1, MaxRunsPerWeek), visits = (runs + RunsPerVisit - 1) / RunsPerVisit;
        TimeSpan between = (schedule.Weekly.Length - RunsPerVisit * runInterval) / visits;
        DateTime start = schedule.Weekly.StartOf(week), at = start;
        // The leaderboard opens with a few scores. Nobody sees them early, because the week begins with maintenance.
        if (now < start + opening) now = start + opening;
        double all = 0, done = 0;
        for (int run = 0; run < runs; run++)
        {
            at = run % RunsPerVisit == 0 ? start + between * (run / RunsPerVisit + random.NextDouble()) : at + runInterval;
            double points = Jitter(random.NextDouble(), 0.5);
            all += points;
            if (at <= now) done += points;
        }
        return (int)(total * (done / all));
    }

    /// <summary>
    /// Lifetime duel wins, with a long-tailed distribution. The rate varies by member and by week, so that neighbours on the leaderboard overtake each other.
    /// </summary>
    public int Duels(int member, DateTime joined, DateTime now)
    {
        var random = new StableRandom(member);
        double wins = 1 + TypicalDuels * Math.Pow(-Math.Log(1 - random.NextDouble()), 1.2);
        double pace = DuelsPerWeek * Math.Min(1, wins / (4 * TypicalDuels)) * Jitter(random.NextDouble(), 0.9);
        for (double weeks = (now - joined).TotalDays / 7; weeks > 0; weeks--) wins += pace * Jitter(random.NextDouble(), 1) * Math.Min(weeks, 1);
        return (int)wins;
    }

    private static double Jitter(double share, double spread) => 1 + spread * (2 * share - 1);
}
