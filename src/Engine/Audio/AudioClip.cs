using System.Numerics;

namespace Tolerance.Engine.Audio;

/// <summary>16-bit PCM at <see cref="Mixer.Rate"/>, mono or interleaved stereo.</summary>
public sealed record Samples(short[] Data, int Channels)
{
    public int Frames => Data.Length / Channels;
}

/// <summary>
/// A playable sound. It may have several variants, so that repeats differ. Its samples may arrive after start-up; until then it plays silently for its length.
/// </summary>
public sealed class AudioClip(string name, float length) : IAsset
{
    private const int FramesTogether = 3;
    private const float MetresTogether = 3;
    private volatile Samples[] variants = [];
    private int lastVariant = -1;
    private (Vector3 Place, int Frame) lastStrike = (default, -FramesTogether);

    public string name { get; } = name;

    /// <summary>Seconds at normal pitch, known before the samples are ready.</summary>
    public float length { get; } = length;

    /// <summary>Random pitch variation per playback, as a fraction; for short sounds that repeat often.</summary>
    public float PitchSpread { get; set; }

    /// <summary>Metres within which it isn't attenuated as a positional sound. Louder things carry farther.</summary>
    public float FullVolumeDistance { get; set; } = 3;

    public bool IsReady => variants.Length > 0;

    /// <summary>May be called from any thread. Sounds already playing keep the old samples.</summary>
    public void SetVariants(params Samples[] newVariants) => variants = newVariants;

    /// <summary>False if it has only just started at this place.</summary>
    internal bool Strikes(Vector3 place)
    {
        bool together = Time.frameCount - lastStrike.Frame is >= 0 and < FramesTogether && Vector3.Distance(place, lastStrike.Place) < MetresTogether;
        if (!together) lastStrike = (place, Time.frameCount);
        return !together;
    }

    /// <summary>A random variant other than the last one played.</summary>
    internal Samples? NextVariant()
    {
        Samples[] choice = variants;
        if (choice.Length == 0) return null;
        lastVariant = choice.Length == 1 ? 0 : (lastVariant + 1 + Rng.Cosmetic.Next(choice.Length - 1)) % choice.Length;
        return choice[lastVariant];
    }
}
