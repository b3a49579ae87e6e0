using Tolerance.Engine.Audio;

namespace VantorFPSRuntime.WeaponModules;

/// <summary>The sounds that clips call for.</summary>
public class AudioEvent : Component
{
    [NotCloned] private AudioSource? audioSource;
    protected override void Awake() => audioSource = GetComponent<AudioSource>();

    public void PlaySound(AudioClip? clip) => audioSource?.PlayOneShot(clip);
    /// <summary>One that is heard to its end, even if the weapon is put away.</summary>
    public void PlayIndependentSound(AudioClip? clip) => AudioSource.PlayAt(clip, transform.position);
}
