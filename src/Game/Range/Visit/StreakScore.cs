namespace Tolerance.Game;

/// <summary>The points of one run. Each kill in quick succession raises what the next one is worth.</summary>
public sealed class StreakScore
{
    private readonly float[] multipliers;
    private readonly float secondsOpen;
    private int step;

    public float total { get; private set; }
    public float multiplier { get; private set; } = 1;
    /// <summary>Seconds until the streak lapses, and that as a share of the whole time.</summary>
    public float timeLeft { get; private set; }
    public float shareLeft => Math.Clamp(timeLeft / MathF.Max(secondsOpen, 1), 0, 1);

    public StreakScore(float[] multipliers, float secondsOpen) => (this.multipliers, this.secondsOpen) = (multipliers, secondsOpen);

    /// <returns>What the points came to.</returns>
    public float Add(float points)
    {
        float gain = points * multiplier;
        total += gain;
        return gain;
    }

    /// <returns>How far up the streak is now, 0 for its beginning.</returns>
    public int Renew()
    {
        step = Math.Min(step + 1, multipliers.Length - 1);
        (multiplier, timeLeft) = (MathF.Max(multipliers[step], 1), secondsOpen);
        return step;
    }

    public void Break() => (step, multiplier, timeLeft) = (0, 1, 0);

    /// <returns>Whether the streak has just lapsed.</returns>
    public bool Pass(float seconds)
    {
        if (timeLeft <= 0) return false;
        timeLeft -= seconds;
        if (timeLeft > 0) return false;
        Break();
        return true;
    }
}
