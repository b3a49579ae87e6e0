namespace Tolerance.Content.Sounds.Synthesis;

/// <summary>A mono sample buffer to synthesise into. Times are in milliseconds.</summary>
public sealed class SampleBuffer(float milliseconds)
{
    public const int SampleRate = 44100;
    public readonly float[] Samples = new float[Index(milliseconds)];

    public static int Index(float milliseconds) => (int)(milliseconds * SampleRate / 1000);

    /// <summary>The per-sample gain that decays by 60 dB in the given time.</summary>
    public static float DecayPerSample(float milliseconds) => MathF.Exp(-6.908f * 1000 / (milliseconds * SampleRate));

    public SampleBuffer Add(SampleBuffer other, float at = 0, float level = 1)
    {
        int start = Index(at), count = Math.Min(other.Samples.Length, Samples.Length - start);
        for (var i = 0; i < count; i++) Samples[start + i] += other.Samples[i] * level;
        return this;
    }

    public SampleBuffer Filter(params ReadOnlySpan<Biquad> filters)
    {
        foreach (var filter in filters) filter.Run(Samples);
        return this;
    }

    /// <summary>Tanh saturation, as from an overloaded microphone. It gives a shot its body.</summary>
    public SampleBuffer Saturate(float drive)
    {
        foreach (ref var x in Samples.AsSpan()) x = MathF.Tanh(x * drive) / MathF.Tanh(drive);
        return this;
    }

    /// <summary>Adds filtered noise with a linear attack and an exponential decay.</summary>
    public SampleBuffer NoiseBurst(SoundRandom random, float at, float level, float attack, float t60, params ReadOnlySpan<Biquad> filters)
    {
        var noise = new SampleBuffer(attack + t60 * 1.1f);
        float envelope = 1, fall = DecayPerSample(t60);
        var riseSamples = Index(attack);
        for (var i = 0; i < noise.Samples.Length; i++)
        {
            var shape = i < riseSamples ? (float)i / riseSamples : envelope *= fall;
            noise.Samples[i] = random.Noise() * shape;
        }
        return Add(noise.Filter(filters), at, level);
    }
}
