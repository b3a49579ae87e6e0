namespace Tolerance.Backend.Population;

/// <summary>
/// Deterministic random generator: the same seeds give the same sequence on any machine. Simulated players are recomputed from it on demand instead of being
/// stored.
/// </summary>
internal struct StableRandom
{
    private ulong state;

    public StableRandom(params ReadOnlySpan<int> seeds)
    {
        foreach (int seed in seeds)
        {
            state ^= (uint)seed;
            Next();
        }
    }

    /// <summary>Uniform in [0, 1).</summary>
    public double NextDouble() => (Next() >> 11) * (1.0 / (1UL << 53));

    public int NextInt(int limit) => (int)(NextDouble() * limit);

    public T Pick<T>(IReadOnlyList<T> list) => list[NextInt(list.Count)];

    public bool Chance(double probability) => NextDouble() < probability;

    /// <summary>SplitMix64.</summary>
    private ulong Next()
    {
        ulong z = state += 0x9E3779B97F4A7C15;
        z = (z ^ (z >> 30)) * 0xBF58476D1CE4E5B9;
        z = (z ^ (z >> 27)) * 0x94D049BB133111EB;
        return z ^ (z >> 31);
    }
}
