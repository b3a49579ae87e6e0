namespace Tolerance.Game;

/// <summary>The prizes for wins within one event, in the order in which they are reached.</summary>
public static class PrizeTrack
{
    private static IReadOnlyList<RewardProgress> Prizes => GameTables.Shipped.Duels.RewardProgress;

    /// <summary>How many prizes so many wins have earned.</summary>
    public static int CalculatePrizeTier(int wins) => Prizes.Count(prize => wins >= prize.ScoreRequired);

    /// <summary>Medals that are earned and not paid yet.</summary>
    public static int Open(int wins, int claimed) => Prizes.Take(CalculatePrizeTier(wins)).Skip(claimed).Sum(prize => prize.PrizeAmount);

    /// <summary>How far along the track so many wins are, from 0 to 1. Each prize takes the same part of it.</summary>
    public static float Share(int wins)
    {
        int tier = CalculatePrizeTier(wins);
        if (tier == Prizes.Count) return 1;
        int from = tier == 0 ? 0 : Prizes[tier - 1].ScoreRequired;
        return (tier + (wins - from) / (float)(Prizes[tier].ScoreRequired - from)) / Prizes.Count;
    }
}
