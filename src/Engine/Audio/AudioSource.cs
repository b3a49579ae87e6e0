using System.Numerics;

namespace Tolerance.Engine.Audio;

/// <summary>
/// Plays sounds from its object: one clip that can loop, and any number of one-shots. Changes to volume, pitch and position affect sounds already playing.
/// Sounds stop with the source; <see cref="PlayAt"/> needs none.
/// </summary>
public sealed class AudioSource : Component
{
    public AudioClip? clip;
    public bool loop;
    public bool mute; // silent, but playback continues
    public float volume = 1;
    public float pitch = 1;
    /// <summary>Follows the music volume instead of the effects volume.</summary>
    public bool isMusic;

    /// <summary>-1 left, 1 right; for non-positional sounds.</summary>
    public float panStereo;

    /// <summary>Heard from the object's position.</summary>
    public bool positional;
    /// <summary>Replaces the clips' own distance.</summary>
    public float? fullVolumeDistance;

    /// <summary>Whether any sound of this source is playing, one-shots included.</summary>
    public bool isPlaying => Playback.IsPlaying(this);

    /// <summary>Starts the clip from its beginning.</summary>
    public void Play()
    {
        Playback.StopClip(this);
        if (clip != null && isActiveAndEnabled) Playback.Start(clip, this, isOneShot: false, 1, Vector3.Zero);
    }

    public void PlayOneShot(AudioClip? shot, float scale = 1)
    {
        if (shot != null && isActiveAndEnabled) Playback.Start(shot, this, isOneShot: true, scale, Vector3.Zero);
    }

    public void Stop() => Playback.StopAll(this);

    /// <summary>
    /// Plays a one-shot at a world position. It plays to its end even if the caller is destroyed. What strikes one place together, such as pellets or falling
    /// cases, is heard once: the copies would add up to a bang.
    /// </summary>
    public static void PlayAt(AudioClip? shot, Vector3 position, float volume = 1)
    {
        if (shot?.Strikes(position) == true) Playback.Start(shot, null, isOneShot: true, volume, position);
    }

    /// <summary>The last shot still echoes when the gun is already holstered.</summary>
    protected override void OnDisable() => Playback.StopAll(this, slowly: true);
}
