using Tolerance.Engine.Audio;

namespace Tolerance.Content.Sounds.Synthesis;

/// <summary>A sound as written: its length is known at once, the work is done when somebody wants to hear it.</summary>
public sealed record Recipe(float Seconds, Func<Clip> Make);

/// <summary>A finished sound: one or two channels of samples between -1 and 1.</summary>
public sealed record Clip(params float[][] Channels)
{
    public Samples ToSamples()
    {
        var pcm = new short[Channels[0].Length * Channels.Length];
        for (int i = 0, k = 0; i < Channels[0].Length; i++)
            foreach (var channel in Channels)
                pcm[k++] = (short)MathF.Round(Math.Clamp(channel[i], -1, 1) * 32767);
        return new Samples(pcm, Channels.Length);
    }
}
