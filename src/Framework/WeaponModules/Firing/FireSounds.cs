/*
 * Picks which clip to play from a set of variants, in turn or at random as fetchType says. Both
 * ways share clipIndex, the last clip handed out, so either can carry on from the other, and both
 * give null when there are no clips.
 */
using Tolerance.Engine.Audio;

namespace VantorFPSRuntime.WeaponModules;

/// <summary>Variants of one sound.</summary>
public class FireSounds
{
    public enum FetchType { Sequential, Random }

    public FetchType fetchType;
    public AudioClip[]? clips;
    [NotCloned] private int clipIndex = -1;

    public AudioClip? FetchClip() => fetchType switch { FetchType.Sequential => GetNextClip(), FetchType.Random => GetRandomClip(), _ => null };
    public AudioClip? GetNextClip() => clips is { Length: > 0 } ? clips[clipIndex = (clipIndex + 1) % clips.Length] : null;

    /// <summary>Never repeats the previous clip.</summary>
    public AudioClip? GetRandomClip()
    {
        if (clips is not { Length: > 0 }) return null;
        // With a previous clip, one value fewer is drawn and line up past it: of 4 clips after
        // index 1, draws 0, 1, 2 become 0, 2, 3.
        int next = clips.Length == 1 || clipIndex < 0 ? Rng.Range(0, clips.Length) : Rng.Range(0, clips.Length - 1);
        if (clips.Length > 1 && clipIndex >= 0 && next >= clipIndex) next++;
        return clips[clipIndex = next];
    }

    public FetchType GetFetchType() => fetchType;
    public void SetFetchType(FetchType value) => fetchType = value;
    public AudioClip[]? GetClips() => clips;
    public void SetClips(AudioClip[]? value) => clips = value;
}
