namespace Tolerance.Content.Sounds.Synthesis;

/// <summary>Loudness normalisation, compression and limiting.</summary>
public static class Mastering
{
    private const float Knee = 0.7f, Ceiling = 0.97f;

    /// <summary>Removes DC and rumble, trims a one-shot and normalises it to a target <see cref="Loudness"/>.</summary>
    public static RenderedSound Finish(float loudness, params float[][] channels)
    {
        foreach (var channel in channels)
        {
            Biquad.HighPass(28).Run(channel);
            Biquad.HighPass(28).Run(channel);
        }
        channels = Trim(channels);
        // Limiting lowers the loudness again, so iterate towards the target.
        var gain = 1f;
        for (var round = 0; round < 4; round++)
            gain *= MathF.Pow(10, Math.Clamp(loudness - Loudness(Limit(channels, gain)), -60, 60) / 20);
        return new RenderedSound(Limit(channels, gain));
    }

    /// <summary>
    /// K-weighted loudness of the loudest 125 ms, in dBFS. The window is a sound level meter's "fast" setting, short enough to compare clicks with shots.
    /// </summary>
    public static float Loudness(params float[][] channels)
    {
        var window = SampleBuffer.Index(125);
        var power = new double[channels[0].Length + window];
        foreach (var channel in channels)
        {
            var shelf = Biquad.HighShelf(1500, 4);
            var cut = Biquad.HighPass(38, 0.5f);
            for (var i = 0; i < channel.Length; i++)
            {
                var x = cut.Next(shelf.Next(channel[i]));
                power[i] += x * x / channels.Length;
            }
        }
        double sum = 0, loudest = 1e-12;
        for (var i = 0; i < power.Length; i++)
        {
            sum += power[i] - (i >= window ? power[i - window] : 0);
            loudest = Math.Max(loudest, sum);
        }
        return (float)(10 * Math.Log10(loudest / window));
    }

    /// <summary>
    /// A compressor that brings the tail closer to the first transient, as in familiar gunshot recordings. The threshold is the given depth (dB) below the
    /// peak.
    /// </summary>
    public static void Compress(float depth, float ratio, float release, params float[][] channels)
    {
        float quiet = channels.Max(c => c.Max(Math.Abs)) * MathF.Pow(10, -depth / 20);
        // the attack lets the first millisecond through
        float rise = 1 - SampleBuffer.DecayPerSample(6), fall = SampleBuffer.DecayPerSample(release), level = 0;
        for (var i = 0; i < channels[0].Length; i++)
        {
            float now = 0;
            foreach (var channel in channels) now = Math.Max(now, Math.Abs(channel[i]));
            level = now > level ? level + (now - level) * rise : Math.Max(now, level * fall);
            if (level <= quiet) continue;
            var gain = MathF.Pow(level / quiet, 1 / ratio - 1);
            foreach (var channel in channels) channel[i] *= gain;
        }
    }

    /// <summary>Applies gain with soft clipping. It is stateless, so loops stay seamless.</summary>
    public static float[][] Limit(float[][] channels, float gain) => [.. channels.Select(channel => Array.ConvertAll(channel, x =>
    {
        x *= gain;
        var size = Math.Abs(x);
        return size <= Knee ? x : MathF.CopySign(Knee + (Ceiling - Knee) * MathF.Tanh((size - Knee) / (Ceiling - Knee)), x);
    }))];

    /// <summary>Cuts the end where the sound has fallen 62 dB below its peak, and fades the last moment and the first few samples.</summary>
    private static float[][] Trim(float[][] channels)
    {
        var floor = channels.Max(c => c.Max(Math.Abs)) * 0.0008f;
        var end = Math.Min(channels[0].Length, channels.Max(c => Array.FindLastIndex(c, x => Math.Abs(x) > floor)) + SampleBuffer.Index(8));
        var fade = Math.Min(end / 3, SampleBuffer.Index(25));
        return [.. channels.Select(channel =>
        {
            var cut = channel[..end];
            for (var i = 1; i <= fade; i++) cut[^i] *= (i - 1f) / fade;
            for (var i = 0; i < 12 && i < end; i++) cut[i] *= i / 12f;
            return cut;
        })];
    }
}
