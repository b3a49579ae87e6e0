namespace Tolerance.Content.Sounds.Synthesis;

/// <summary>A seeded xorshift generator, so that sounds are identical on every machine and runtime version.</summary>
public sealed class SoundRandom(int seed)
{
    private ulong state = (ulong)seed * 0x9E3779B97F4A7C15 + 0x632BE59BD9B4E019;

    /// <summary>Between 0 and 1.</summary>
    public float Unit()
    {
        state ^= state << 13;
        state ^= state >> 7;
        state ^= state << 17;
        return (state >> 40) * (1f / (1 << 24));
    }

    /// <summary>White noise: between -1 and 1.</summary>
    public float Noise() => Unit() * 2 - 1;

    public float Between(float low, float high) => low + (high - low) * Unit();

    /// <summary>The value, varied by up to plus or minus the given fraction.</summary>
    public float Vary(float value, float fraction) => value * (1 + fraction * Noise());

    /// <summary>A seed from a name, since string hash codes change from run to run.</summary>
    public static int Seed(string name, int take = 0) => name.Aggregate(17 + take * 7919, (sum, c) => unchecked(sum * 31 + c)) & 0xFFFFFF;
}
