namespace Tolerance.Engine.Audio;

/// <summary>
/// Mixes all voices into one limited stereo stream. <see cref="Render"/> runs on the audio thread and allocates nothing; everything else is for the main
/// thread.
/// </summary>
internal sealed class Mixer
{
    public const int Rate = 44100;
    private const int VoiceCount = 64, ReservedVoices = 4;

    /// <summary>Leaves room for several loud sounds at once before the limiter engages.</summary>
    private const float Headroom = 0.7f;

    private readonly Voice[] voices = new Voice[VoiceCount];
    private readonly Limiter limiter = new();
    private float[] block = new float[Limiter.BlockFrames * 2];
    private int used;
    private float volume = 1;

    public float Volume = 1;

    public Mixer()
    {
        for (int i = 0; i < voices.Length; i++) voices[i] = new Voice();
        used = block.Length;
    }

    public int ActiveVoices => voices.Count(voice => voice.State != Voice.Free);

    /// <summary>Returns a free voice to set up and start. When few are left, the quietest one-shot is stopped.</summary>
    public Voice? Claim()
    {
        Voice? found = null, quietest = null;
        int free = 0;
        foreach (Voice voice in voices)
        {
            if (voice.State == Voice.Free)
            {
                free++;
                found = voice;
            }
            else if (voice.State == Voice.Playing && !voice.Loop && (quietest == null || voice.Left + voice.Right < quietest.Left + quietest.Right))
            {
                quietest = voice;
            }
        }
        if (free <= ReservedVoices && quietest != null) Stop(quietest);
        if (found != null) found.Generation++;
        return found;
    }

    /// <summary>Fades the voice out without a click: within a few milliseconds, or slowly, as an echo does.</summary>
    public static void Stop(Voice voice, bool slowly = false) =>
        // The audio thread may free the voice at this very moment; a free voice must stay free.
        Interlocked.CompareExchange(ref voice.State, slowly ? Voice.Fading : Voice.Stopping, Voice.Playing);

    public void Render(Span<float> stereo)
    {
        while (stereo.Length > 0)
        {
            if (used == block.Length) NextBlock();
            int count = Math.Min(stereo.Length, block.Length - used);
            block.AsSpan(used, count).CopyTo(stereo);
            used += count;
            stereo = stereo[count..];
        }
    }

    private void NextBlock()
    {
        Array.Clear(block);
        foreach (Voice voice in voices)
            if (voice.State != Voice.Free) voice.MixInto(block);
        float step = (Volume - volume) / block.Length;
        for (int i = 0; i < block.Length; i++) block[i] *= (volume += step) * Headroom / short.MaxValue;
        limiter.Process(ref block);
        used = 0;
    }
}
