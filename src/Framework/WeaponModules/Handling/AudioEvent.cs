using Tolerance.Engine.Audio;

namespace VantorFPSRuntime.WeaponModules;

/// <summary>Plays sounds for animation events.</summary>
public class AudioEvent : Component
{
    [NotCloned] private AudioSource? audioSource;
    protected override void Awake() => audioSource = GetComponent<AudioSource>();

    public void PlaySound(AudioClip? clip) => audioSource?.PlayOneShot(clip);
    /// <summary>Plays to the end even if the weapon is holstered.</summary>
    public void PlayIndependentSound(AudioClip? clip) => AudioSource.PlayAt(clip, transform.position);
}
