/*
 * Keeps a record for each playing sound in one shared list and, where possible, ties it to a mixer
 * voice. The static methods add or stop sounds; Animate then pushes each sound's volume, pitch and
 * position to its voice and counts down its remaining seconds. A sound that runs out or is stopped
 * leaves the list, and its record goes to a pool for reuse. Voices are only borrowed: the audio
 * thread frees them and the mixer may reassign them, so ownership is checked by generation before
 * a voice is touched.
 */
using System.Numerics;

namespace Tolerance.Engine.Audio;

/// <summary>
/// Tracks all playing sounds. Their lifetime follows the game clock, not the mixer, so the game behaves the same without an audio device or a window.
/// </summary>
public sealed class Playback : IEngineModule
{
    private const float NearestFullPan = 0.5f; // metres; closer sounds are panned less
    private static readonly Playback Module = new();

    private readonly List<Sound> sounds = [], pool = [];
    private Mixer? mixer;

    private sealed class Sound
    {
        public AudioClip Clip = null!;
        public AudioSource? Source;
        public bool IsOneShot;
        public float Scale, SecondsLeft, Detune;
        public Vector3 Position;
        public Voice? Voice;
        public int VoiceGeneration;

        /// <summary>
        /// One-shots may have no source, so they are ruled out before the source is read.
        /// </summary>
        public bool Loops => !IsOneShot && Source!.loop;
        public bool HasVoice => Voice != null && Voice.Generation == VoiceGeneration;
    }

    /// <summary>Raised when a clip starts, even without a device; for tests.</summary>
    public static event Action<AudioClip>? Started;

    private Playback() => World.AddModule(this);

    /// <summary>Opens the audio device. Returns false if there is none, and the game stays silent.</summary>
    public static bool OpenDevice()
    {
        var mixer = new Mixer();
        // The mixer is kept only if the device opened; while it is null, sounds are timed but get
        // no voice.
        if (!AudioOutput.Open(mixer)) return false;
        Module.mixer = mixer;
        return true;
    }

    public static void CloseDevice()
    {
        AudioOutput.Close();
        Module.mixer = null;
    }

    /// <summary>Lets a test supply its own mixer.</summary>
    internal static void Use(Mixer? testMixer) => Module.mixer = testMixer;

    internal static void Start(AudioClip clip, AudioSource? source, bool isOneShot, float scale, Vector3 position)
    {
        List<Sound> pool = Module.pool;
        Sound sound = pool.Count > 0 ? pool[^1] : new Sound();
        if (pool.Count > 0) pool.RemoveAt(pool.Count - 1);
        (sound.Clip, sound.Source, sound.IsOneShot, sound.Scale, sound.Position) = (clip, source, isOneShot, scale, position);
        sound.SecondsLeft = clip.length;
        // Drawn once per playback: a spread of 0.1 gives a factor from 0.9 to just under 1.1.
        sound.Detune = 1 + clip.PitchSpread * (Rng.Cosmetic.NextSingle() * 2 - 1);
        Module.sounds.Add(sound);
        Module.StartVoice(sound);
        Started?.Invoke(clip);
    }

    internal static bool IsPlaying(AudioSource source)
    {
        foreach (Sound sound in Module.sounds)
            if (sound.Source == source) return true;
        return false;
    }

    internal static void StopAll(AudioSource source, bool slowly = false) => Module.StopSource(source, oneShotsToo: true, slowly);
    internal static void StopClip(AudioSource source) => Module.StopSource(source, oneShotsToo: false);

    ModuleOrder IEngineModule.order => ModuleOrder.Audio;

    void IEngineModule.Reset()
    {
        for (int i = sounds.Count - 1; i >= 0; i--) StopAt(i);
        AudioListener.volume = AudioListener.effectsVolume = AudioListener.musicVolume = 1;
        AudioListener.effectsMuted = false;
    }

    /// <summary>Once per frame: advances the sounds and updates their voices from their sources.</summary>
    void IEngineModule.Animate()
    {
        if (mixer != null) mixer.Volume = AudioListener.silenced ? 0 : AudioListener.volume;
        for (int i = sounds.Count - 1; i >= 0; i--)
        {
            Sound sound = sounds[i];
            // A sound whose voice was reassigned still holds the old reference, so it isn't
            // restarted; only one that never got a voice tries again.
            if (sound.HasVoice) UpdateVoice(sound, sound.Voice!);
            else if (!sound.IsOneShot && sound.Voice == null) StartVoice(sound); // music whose samples were not ready yet
            // At pitch 2 a 3-second clip lasts 1.5 seconds. Detune isn't counted, so the voice may
            // end slightly earlier or later.
            sound.SecondsLeft -= Time.unscaledDeltaTime * (sound.Source?.pitch ?? 1);
            if (sound.SecondsLeft > 0) continue;
            // Adding the length keeps the overshoot: a 2-second loop at -0.01 continues from 1.99.
            if (sound.Loops) sound.SecondsLeft += sound.Clip.length;
            else Release(i); // the voice ends by itself
        }
    }

    private void StopSource(AudioSource source, bool oneShotsToo, bool slowly = false)
    {
        for (int i = sounds.Count - 1; i >= 0; i--)
            if (sounds[i].Source == source && (oneShotsToo || !sounds[i].IsOneShot)) StopAt(i, slowly);
    }

    private void StopAt(int index, bool slowly = false)
    {
        // Without the ownership check this could cut off another sound that has since claimed the
        // voice.
        if (sounds[index].HasVoice) Mixer.Stop(sounds[index].Voice!, slowly);
        Release(index);
    }

    private void Release(int index)
    {
        // A pooled record must have no voice, or Animate would not retry after its next use.
        Sound sound = sounds[index];
        (sound.Source, sound.Voice) = (null, null);
        pool.Add(sound);
        // The last sound fills the gap, so loops that release while iterating must run backwards:
        // the one moved in has already been visited.
        sounds[index] = sounds[^1];
        sounds.RemoveAt(sounds.Count - 1);
    }

    private void StartVoice(Sound sound)
    {
        // Samples are checked first, so that no voice is claimed in vain.
        if (mixer == null || sound.Clip.NextVariant() is not { } samples || mixer.Claim() is not { } voice) return;
        (sound.Voice, sound.VoiceGeneration) = (voice, voice.Generation);
        voice.Samples = samples;
        // Must precede Start, which takes these levels as its starting point and hands the voice
        // to the audio thread.
        UpdateVoice(sound, voice);
        voice.Start();
    }

    private static void UpdateVoice(Sound sound, Voice voice)
    {
        AudioSource? source = sound.Source;
        voice.Loop = sound.Loops;
        float volume = sound.Scale * (source == null ? 1 : source.mute ? 0 : source.volume) * AudioListener.VolumeFor(source);
        voice.Pitch = (source?.pitch ?? 1) * sound.Detune;
        voice.Mono = source == null || source.positional;
        if (!voice.Mono)
        {
            // Panning only lowers the opposite side: 0.5 gives left 0.5 and right 1.
            voice.Left = volume * MathF.Min(1, 1 - source!.panStereo);
            voice.Right = volume * MathF.Min(1, 1 + source.panStereo);
            voice.Brightness = 1;
            return;
        }
        (Vector3 listener, Vector3 right) = AudioListener.Pose;
        Vector3 offset = (source?.transform.position ?? sound.Position) - listener;
        // With a full distance of 3 m, a sound at 6 m plays at 0.5^0.66, about 0.63.
        float distance = offset.Length(), full = source?.fullVolumeDistance ?? sound.Clip.FullVolumeDistance;
        // A gentler roll-off than 1/distance, so that distant sounds still give feedback.
        if (distance > full) volume *= MathF.Pow(full / distance, 0.66f);
        float side = Vector3.Dot(offset, right) / MathF.Max(distance, NearestFullPan);
        // Straight ahead gives 1 in both ears; fully right gives about 0.17 and 1.40. The squares
        // always add up to 2, so loudness holds across the arc.
        float angle = (side * 0.85f + 1) * MathF.PI / 4;
        voice.Left = volume * MathF.Cos(angle) * MathF.Sqrt(2);
        voice.Right = volume * MathF.Sin(angle) * MathF.Sqrt(2);
        float cutoff = 16000 / (1 + distance / 60); // low-pass for air absorption
        // About 0.90 at the listener and 0.68 at 60 m, where the cutoff has halved to 8000 Hz.
        voice.Brightness = 1 - MathF.Exp(-2 * MathF.PI * cutoff / Mixer.Rate);
    }
}
