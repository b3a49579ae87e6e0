namespace Tolerance.Game;

/// <summary>The points of one run. Each kill in quick succession raises what the next one is worth.</summary>
public sealed class StreakScore
{
    private readonly float[] multipliers;
    private readonly float streakSeconds;
    private int scoreBonusIndex;

    public float totalScore { get; private set; }
    public float currentScoreBonusMultiplier { get; private set; } = 1;
    /// <summary>Seconds until the streak expires, and that as a fraction of the full time.</summary>
    public float scoreBonusTimer { get; private set; }
    public float fractionLeft => Math.Clamp(scoreBonusTimer / MathF.Max(streakSeconds, 1), 0, 1);

    public StreakScore(float[] multipliers, float streakSeconds) => (this.multipliers, this.streakSeconds) = (multipliers, streakSeconds);

    /// <returns>The points after the multiplier.</returns>
    public float Add(float points)
    {
        float gain = points * currentScoreBonusMultiplier;
        totalScore += gain;
        return gain;
    }

    /// <returns>The streak's new level, from 0.</returns>
    public int Renew()
    {
        scoreBonusIndex = Math.Min(scoreBonusIndex + 1, multipliers.Length - 1);
        (currentScoreBonusMultiplier, scoreBonusTimer) = (MathF.Max(multipliers[scoreBonusIndex], 1), streakSeconds);
        return scoreBonusIndex;
    }

    public void Break() => (scoreBonusIndex, currentScoreBonusMultiplier, scoreBonusTimer) = (0, 1, 0);

    /// <returns>Whether the streak has just lapsed.</returns>
    public bool Tick(float seconds)
    {
        if (scoreBonusTimer <= 0) return false;
        scoreBonusTimer -= seconds;
        if (scoreBonusTimer > 0) return false;
        Break();
        return true;
    }
}
