namespace Tolerance.Game;

/// <summary>The prize tiers for the wins within one event.</summary>
public static class PrizeTrack
{
    private static IReadOnlyList<RewardProgress> Prizes => GameTables.Shipped.Duels.RewardProgress;

    /// <summary>The number of tiers that a win count has reached.</summary>
    public static int CalculatePrizeTier(int wins) => Prizes.Count(prize => wins >= prize.ScoreRequired);

    /// <summary>Medals earned but not yet claimed.</summary>
    public static int UnclaimedMedals(int wins, int claimed) => Prizes.Take(CalculatePrizeTier(wins)).Skip(claimed).Sum(prize => prize.PrizeAmount);

    /// <summary>Progress along the track, from 0 to 1. Each tier has the same width.</summary>
    public static float Progress(int wins)
    {
        int tier = CalculatePrizeTier(wins);
        if (tier == Prizes.Count) return 1;
        int from = tier == 0 ? 0 : Prizes[tier - 1].ScoreRequired;
        return (tier + (wins - from) / (float)(Prizes[tier].ScoreRequired - from)) / Prizes.Count;
    }
}
