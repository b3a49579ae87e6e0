using Tolerance.Engine.Audio;

namespace Tolerance.Content.Sounds.Synthesis;

/// <summary>A sound that is synthesised on demand; its length is known in advance.</summary>
public sealed record SoundRecipe(float Seconds, Func<RenderedSound> Make);

/// <summary>A finished sound: one or two channels of samples between -1 and 1.</summary>
public sealed record RenderedSound(params float[][] Channels)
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
