namespace Tolerance.Content.Sounds.Synthesis;

/// <summary>A mono sample buffer to synthesise into. Times are in milliseconds.</summary>
public sealed class Track(float milliseconds)
{
    public const int Rate = 44100;
    public readonly float[] Samples = new float[Index(milliseconds)];

    public static int Index(float milliseconds) => (int)(milliseconds * Rate / 1000);

    /// <summary>The per-sample gain that decays by 60 dB in the given time.</summary>
    public static float Fall60(float milliseconds) => MathF.Exp(-6.908f * 1000 / (milliseconds * Rate));

    public Track Add(Track other, float at = 0, float level = 1)
    {
        int start = Index(at), count = Math.Min(other.Samples.Length, Samples.Length - start);
        for (var i = 0; i < count; i++) Samples[start + i] += other.Samples[i] * level;
        return this;
    }

    public Track Through(params ReadOnlySpan<Filter> filters)
    {
        foreach (var filter in filters) filter.Run(Samples);
        return this;
    }

    /// <summary>Tanh saturation, as from an overloaded microphone. It gives a shot its body.</summary>
    public Track Saturate(float drive)
    {
        foreach (ref var x in Samples.AsSpan()) x = MathF.Tanh(x * drive) / MathF.Tanh(drive);
        return this;
    }

    /// <summary>Adds filtered noise with a linear attack and an exponential decay.</summary>
    public Track Burst(Dice dice, float at, float level, float rise, float fall60, params ReadOnlySpan<Filter> filters)
    {
        var noise = new Track(rise + fall60 * 1.1f);
        float envelope = 1, fall = Fall60(fall60);
        var riseSamples = Index(rise);
        for (var i = 0; i < noise.Samples.Length; i++)
        {
            var shape = i < riseSamples ? (float)i / riseSamples : envelope *= fall;
            noise.Samples[i] = dice.Noise() * shape;
        }
        return Add(noise.Through(filters), at, level);
    }
}
