using Tolerance.Backend.Functions;
namespace Tolerance.Backend.Population;

/// <summary>How well each simulated player does. Members count from 0; skill spreads evenly over them.</summary>
internal sealed class Rivals(GameTables tables, Schedule schedule)
{
    private const int RunsAWeek = 14, MostDuels = 600;
    private const double LuckOfTheWeek = 0.2, DuelsGainedAYear = 1.5;

    public int Count => tables.WeeklyEvents.Rivals.Count;

    /// <summary>From 0, the best, to 1. Neighbours differ widely, so that any few members are a fair sample.</summary>
    public double Skill(int member) => (member * 0.6180339887498949 + 0.5) % 1;

    /// <summary>Share of a gun's top level that the member has reached.</summary>
    public double Level(int member) => tables.Population.LevelByRankShare.First(share => Skill(member) <= share.RankShare).Level;

    /// <summary>Each member's final rank of a week, from 1: skill, shaken by the week's luck.</summary>
    public int[] Ranks(int week)
    {
        int[] members = [.. Enumerable.Range(0, Count)];
        Array.Sort([.. members.Select(member => Skill(member) + new Dice(week, member).Share() * LuckOfTheWeek)], members);
        int[] ranks = new int[Count];
        for (int rank = 0; rank < members.Length; rank++) ranks[members[rank]] = rank + 1;
        return ranks;
    }

    /// <summary>The week's total so far. It grows run by run to the score that the rank stands for.</summary>
    public int WeeklyScore(int member, int week, int rank, DateTime now)
    {
        double into = Math.Clamp((now - schedule.Weekly.StartOf(week)) / schedule.Weekly.Length, 0, 1);
        var dice = new Dice(member, week);
        double all = 0, done = 0;
        for (int run = 0; run < RunsAWeek; run++)
        {
            double points = 0.5 + dice.Share(), at = Math.Pow(dice.Share(), 1.5);    // more runs early in the week
            all += points;
            if (at < into) done += points;
        }
        return (int)(FinalScore(rank) * (into < 1 ? done / all : 1));
    }

    /// <summary>Duels won in a lifetime: many have few, few have many, and all slowly gain.</summary>
    public int Duels(int member, DateTime joined, DateTime now)
    {
        double start = 1 + MostDuels * Math.Pow(new Dice(member).Share(), 3);
        return (int)(start * (1 + DuelsGainedAYear * Math.Max(0, (now - joined).TotalDays) / 365));
    }

    private double FinalScore(int rank)
    {
        IReadOnlyList<RivalScore> curve = tables.WeeklyEvents.Rivals.RivalScores;
        int next = Math.Max(1, curve.TakeWhile(point => point.Rank < rank).Count());
        RivalScore above = curve[next - 1], below = curve[next];
        return above.Score + (double)(rank - above.Rank) / (below.Rank - above.Rank) * (below.Score - above.Score);
    }
}
