using System.Numerics;

namespace Tolerance.Engine.Audio;

/// <summary>
/// Plays sounds from its object: one clip that can be looped and exchanged, and any number of one-shots over it. Changes of
/// volume, pitch and place reach sounds that already play. Sounds end with the source; <see cref="PlayAt"/> needs none.
/// </summary>
public sealed class AudioSource : Component
{
    public AudioClip? clip;
    public bool loop;
    public bool mute;      // silent, but time goes on
    public float volume = 1;
    public float pitch = 1;
    /// <summary>Goes on at its own volume when the effects are turned down.</summary>
    public bool isMusic;

    /// <summary>-1 left, 1 right; for sounds without a place in the scene.</summary>
    public float panStereo;

    /// <summary>Heard from where the object is. Within <see cref="fullVolumeDistance"/> it is as loud as can be.</summary>
    public bool positional;
    public float fullVolumeDistance = 3;

    /// <summary>Whether anything of this source still sounds, one-shots included.</summary>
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

    /// <summary>A sound at a point of the scene, which ends by itself whatever becomes of the caller.</summary>
    public static void PlayAt(AudioClip? shot, Vector3 position, float volume = 1)
    {
        if (shot != null) Playback.Start(shot, null, isOneShot: true, volume, position);
    }

    protected override void OnDisable() => Stop();
}
