namespace VantorFPSRuntime;

/// <summary>Normally distributed random numbers, by the Marsaglia polar method.</summary>
public class GaussianDistribution
{
    /// <summary>Attempts after which an out-of-range sample is clamped.</summary>
    private const int MaxAttempts = 64;
    private float _spareResult;
    private bool _nextResultReady;

    /// <summary>Mean 0, standard deviation 1.</summary>
    public float Next()
    {
        if (_nextResultReady)
        {
            _nextResultReady = false;
            return _spareResult;
        }
        float u, v, s;
        do
        {
            (u, v) = (2 * Rng.Value - 1, 2 * Rng.Value - 1);
            s = u * u + v * v;
        }
        while (s is >= 1 or 0);
        float f = MathF.Sqrt(-2 * MathF.Log(s) / s);
        (_spareResult, _nextResultReady) = (v * f, true);
        return u * f;
    }
    public float Next(float mean, float sigma) => Next() * sigma + mean;

    /// <summary>Truncated to an inclusive range. An inverted range gives the mean.</summary>
    public float Next(float mean, float sigma, float min, float max)
    {
        if (min > max) return mean;
        float drawn = mean;
        for (int draw = 0; draw < MaxAttempts; draw++)
            if ((drawn = Next(mean, sigma)) >= min && drawn <= max) return drawn;
        return Math.Clamp(drawn, min, max);
    }
}
