/*
 * Hands out footstep clips for a surface, in turn or at random, and maps surfaces to their clip
 * sets. Each kind of clip has its own index of the last one given, which the sequential and random
 * getters share, so mixing them continues from the same place. The dictionary stores its entries
 * as arrays for its serializable base.
 */
using Tolerance.Engine.Audio;
using VantorFPSRuntime.CoreModules;
using VantorFPSRuntime.CoreModules.Serialization.Collections;

namespace VantorFPSRuntime.SystemModules;

/// <summary>The step, jump and landing clips of one surface.</summary>
public class FootstepSoundStorage(AudioClip[]? stepClips, AudioClip[]? jumpClips, AudioClip[]? landClips)
{
    public AudioClip[]? stepClips = stepClips, jumpClips = jumpClips, landClips = landClips;
    private int stepIndex, jumpIndex, landIndex;

    /// <summary>
    /// Gives null when the array is null or empty, as do the other Next and Random getters, so
    /// callers must expect no clip.
    /// </summary>
    public AudioClip? GetNextStepClip() => Next(stepClips, ref stepIndex);
    public AudioClip? GetNextJumpClip() => Next(jumpClips, ref jumpIndex);
    public AudioClip? GetNextLandClip() => Next(landClips, ref landIndex);
    /// <summary>
    /// Adds a random offset of at least 1 to the last index and wraps around: with four clips, last
    /// index 2 and offset 3, the next is 1. A single clip is simply repeated.
    /// </summary>
    public AudioClip? GetRandomStepClip() => RandomExceptLast(stepClips, ref stepIndex);
    public AudioClip? GetRandomJumpClip() => RandomExceptLast(jumpClips, ref jumpIndex);
    public AudioClip? GetRandomLandClip() => RandomExceptLast(landClips, ref landIndex);

    /// <summary>
    /// Advances before reading, so three clips on a new object play as 1, 2, 0. The modulo also
    /// brings an index left from a longer array back into range.
    /// </summary>
    private static AudioClip? Next(AudioClip[]? clips, ref int index) => clips is { Length: > 0 } ? clips[index = (index + 1) % clips.Length] : null;
    /// <summary>A random clip other than the last one played.</summary>
    private static AudioClip? RandomExceptLast(AudioClip[]? clips, ref int index) =>
        clips is not { Length: > 0 } ? null : clips[index = clips.Length == 1 ? index : (index + Rng.Range(1, clips.Length)) % clips.Length];

    public AudioClip[]? GetStepClips() => stepClips;
    public void SetStepClips(AudioClip[]? value) => stepClips = value;
    public AudioClip[]? GetJumpClips() => jumpClips;
    public void SetJumpClips(AudioClip[]? value) => jumpClips = value;
    public AudioClip[]? GetLandClips() => landClips;
    public void SetLandClips(AudioClip[]? value) => landClips = value;
    /// <summary>
    /// Counts a missing array as 0, so a loop up to this length never reaches the indexed getters.
    /// </summary>
    public int GetStepClipsLength() => stepClips?.Length ?? 0;
    public int GetJumpClipsLength() => jumpClips?.Length ?? 0;
    public int GetLandClipsLength() => landClips?.Length ?? 0;
    /// <summary>
    /// Needs an existing array and an index within it; otherwise it throws.
    /// </summary>
    public AudioClip GetStepClip(int index) => stepClips![index];
    public AudioClip GetJumpClip(int index) => jumpClips![index];
    public AudioClip GetLandClip(int index) => landClips![index];
    public void SetStepClip(int index, AudioClip clip) => stepClips![index] = clip;
    public void SetJumpClip(int index, AudioClip clip) => jumpClips![index] = clip;
    public void SetLandClip(int index, AudioClip clip) => landClips![index] = clip;
}

public class FootstepSoundDictionary : SerializableDictionary<object, FootstepSoundStorage>
{
    /// <summary>
    /// Keys and values are kept in two separate arrays, which the base class reads and replaces
    /// through the overrides below.
    /// </summary>
    private object[]? keys;
    private FootstepSoundStorage[]? values;
    protected override object[]? GetKeys() => keys;
    protected override FootstepSoundStorage[]? GetValues() => values;
    protected override void SetKeys(object[]? keys) => this.keys = keys;
    protected override void SetValues(FootstepSoundStorage[]? values) => this.values = values;
}

/// <summary>Footstep sounds keyed by terrain texture or physics material.</summary>
public class FootstepSoundMapping : ScriptableMappingDictionary<FootstepSoundDictionary, object, FootstepSoundStorage>;
