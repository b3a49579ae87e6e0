namespace VantorFPSRuntime;

/// <summary>Chance that mostly falls near the middle.</summary>
public class GaussianDistribution
{
    /// <summary>Draws after which a value outside a range is pressed into it.</summary>
    private const int MostDraws = 64;
    private float _spareResult;
    private bool _nextResultReady;

    /// <summary>Around 0, two thirds of the time within 1 of it.</summary>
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
            (u, v) = (2 * Chance.Value - 1, 2 * Chance.Value - 1);
            s = u * u + v * v;
        }
        while (s is >= 1 or 0);
        float f = MathF.Sqrt(-2 * MathF.Log(s) / s);
        (_spareResult, _nextResultReady) = (v * f, true);
        return u * f;
    }
    public float Next(float mean, float sigma) => Next() * sigma + mean;

    /// <summary>Within a range, ends included. A range that can't be is answered with the mean.</summary>
    public float Next(float mean, float sigma, float min, float max)
    {
        if (min > max) return mean;
        float drawn = mean;
        for (int draw = 0; draw < MostDraws; draw++)
            if ((drawn = Next(mean, sigma)) >= min && drawn <= max) return drawn;
        return Math.Clamp(drawn, min, max);
    }
}
