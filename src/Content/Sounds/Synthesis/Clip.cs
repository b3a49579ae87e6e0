namespace Tolerance.Content.Sounds.Synthesis;

/// <summary>A finished sound: one or two channels of samples between -1 and 1.</summary>
public sealed record Clip(params float[][] Channels)
{
    public float Seconds => Channels[0].Length / (float)Track.Rate;

    /// <summary>16-bit samples, channels interleaved: what a sound card or a WAV file takes.</summary>
    public short[] ToPcm()
    {
        var pcm = new short[Channels[0].Length * Channels.Length];
        for (int i = 0, k = 0; i < Channels[0].Length; i++)
            foreach (var channel in Channels)
                pcm[k++] = (short)MathF.Round(Math.Clamp(channel[i], -1, 1) * 32767);
        return pcm;
    }

    public void SaveWav(string path)
    {
        var pcm = ToPcm();
        using var file = new BinaryWriter(File.Create(path));
        file.Write("RIFF"u8);
        file.Write(36 + pcm.Length * 2);
        file.Write("WAVEfmt "u8);
        file.Write(16);
        file.Write((short)1);
        file.Write((short)Channels.Length);
        file.Write(Track.Rate);
        file.Write(Track.Rate * Channels.Length * 2);
        file.Write((short)(Channels.Length * 2));
        file.Write((short)16);
        file.Write("data"u8);
        file.Write(pcm.Length * 2);
        file.Write(System.Runtime.InteropServices.MemoryMarshal.AsBytes(pcm.AsSpan()));
    }
}
