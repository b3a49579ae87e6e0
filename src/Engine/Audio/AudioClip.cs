namespace Tolerance.Engine.Audio;

/// <summary>Sound as the mixer takes it: 16-bit samples at <see cref="Mixer.Rate"/>, one channel or two interleaved.</summary>
public sealed record Samples(short[] Data, int Channels)
{
    public int Frames => Data.Length / Channels;
}

/// <summary>
/// A sound the game can play. It may have several takes, so that a repeated sound is never twice the same, and its samples
/// may arrive after the game has started: until then it plays silently for its length.
/// </summary>
public sealed class AudioClip(string name, float length) : IAsset
{
    private volatile Samples[] takes = [];
    private int lastTake = -1;

    public string name { get; } = name;

    /// <summary>Seconds at normal pitch, known before there are samples.</summary>
    public float length { get; } = length;

    /// <summary>Share by which the pitch varies each time, for short sounds that are heard often.</summary>
    public float PitchSpread { get; set; }

    public bool IsReady => takes.Length > 0;

    /// <summary>May be called from any thread. Sounds already playing keep the old samples.</summary>
    public void SetTakes(params Samples[] newTakes) => takes = newTakes;

    /// <summary>Any take but the last one played.</summary>
    internal Samples? NextTake()
    {
        Samples[] choice = takes;
        if (choice.Length == 0) return null;
        lastTake = choice.Length == 1 ? 0 : (lastTake + 1 + Chance.Aside.Next(choice.Length - 1)) % choice.Length;
        return choice[lastTake];
    }
}
