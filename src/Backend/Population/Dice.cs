namespace Tolerance.Backend.Population;

/// <summary>
/// Chance that can be asked again: the same seeds always give the same throws, on any machine. What simulated players do is
/// worked out from it whenever it is needed, so nothing has to be remembered.
/// </summary>
internal struct Dice
{
    private ulong state;

    public Dice(params ReadOnlySpan<int> seeds)
    {
        foreach (int seed in seeds)
        {
            state ^= (uint)seed;
            Next();
        }
    }

    /// <summary>From 0 up to, but not including, 1.</summary>
    public double Share() => (Next() >> 11) * (1.0 / (1UL << 53));

    public int Below(int limit) => (int)(Share() * limit);

    public T Pick<T>(IReadOnlyList<T> list) => list[Below(list.Count)];

    public bool Chance(double share) => Share() < share;

    /// <summary>SplitMix64: short, and good enough for any game.</summary>
    private ulong Next()
    {
        ulong z = state += 0x9E3779B97F4A7C15;
        z = (z ^ (z >> 30)) * 0xBF58476D1CE4E5B9;
        z = (z ^ (z >> 27)) * 0x94D049BB133111EB;
        return z ^ (z >> 31);
    }
}
