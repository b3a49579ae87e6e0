using System.Collections;
using System.Reflection;
using Tolerance.Engine.Audio;

namespace Tolerance.Game;

/// <summary>Plays the music and all non-positional sounds.</summary>
public sealed partial class AudioManager : Singleton<AudioManager>
{
    private const string Clips = "Sounds/";
    private const float ThemeSeconds = 0.25f;

    public AudioSource bgmPlayer = null!, sfxPlayer = null!, loopSFXPlayer = null!;
    public float bgmMaxVol = 1, sfxMaxVol = 1;
    [NotCloned] private Routine? changeBGMCorou, fadeBGMVolCorou, fadeLoopSFXVolCorou;
    private AudioClip? wantedTheme;
    private (AudioClip? Clip, int Frame) lastPlayed;
    private bool bgmMuted, sfxMuted;

    protected override void Created()
    {
        foreach (FieldInfo field in typeof(AudioManager).GetFields())
            if (field.FieldType == typeof(AudioClip) && Assets.Has(Clips + field.Name)) field.SetValue(this, Assets.Load<AudioClip>(Clips + field.Name));
        for (int step = 1; Assets.Has($"{Clips}{nameof(bonusMultiplierSFX)}{step}"); step++)
            bonusMultiplierSFX.Add(Assets.Load<AudioClip>($"{Clips}{nameof(bonusMultiplierSFX)}{step}"));
        bgmPlayer = sceneObject.AddComponent<AudioSource>();
        sfxPlayer = sceneObject.AddComponent<AudioSource>();
        loopSFXPlayer = sceneObject.AddComponent<AudioSource>();
        bgmPlayer.loop = loopSFXPlayer.loop = true;
        bgmPlayer.isMusic = loopSFXPlayer.isMusic = true; // the looping effect is muted with the music
    }

    public bool BgmMute { get => bgmMuted; set => bgmMuted = bgmPlayer.mute = loopSFXPlayer.mute = value; }
    /// <summary>Also mutes positional sounds.</summary>
    public bool SfxMute { get => sfxMuted; set => AudioListener.effectsMuted = sfxMuted = value; }

    public void PlaySFX(AudioClip? clip)
    {
        // A slider may pass several steps in one frame: played together, their ticks would add up to a bang.
        if (lastPlayed == (clip, Time.frameCount)) return;
        lastPlayed = (clip, Time.frameCount);
        sfxPlayer.PlayOneShot(clip);
    }

    /// <summary>Plays the menu theme or the login theme.</summary>
    /// <param name="volume">Where the theme fades in to.</param>
    public void PlayGameBGM(bool menu, float volume = 1) => ChangeBGMWithFade(menu ? musicMenuSFX : loginSFX, ThemeSeconds, volume);

    /// <param name="time">Seconds for a full fade between silence and volume 1.</param>
    public void ChangeBGMWithFade(AudioClip? clip, float time, float volume = 1)
    {
        changeBGMCorou?.Stop();
        fadeBGMVolCorou?.Stop();
        wantedTheme = clip;
        changeBGMCorou = StartRoutine(Change());

        IEnumerator Change()
        {
            yield return Fade(bgmPlayer, 0, time);
            StartTheme();
            if (clip is null) { bgmPlayer.volume = bgmMaxVol; yield break; }
            yield return Fade(bgmPlayer, MathF.Min(volume, bgmMaxVol), time);
        }
    }

    private void StartTheme()
    {
        bgmPlayer.Stop();
        bgmPlayer.clip = wantedTheme;
        bgmPlayer.Play();
    }

    /// <summary>Ignored while the music is muted.</summary>
    public void FadeBGMVolume(float targetVol, float time)
    {
        if (bgmMuted) return;
        fadeBGMVolCorou?.Stop();
        // This cancels a theme change in progress, so switch to the new theme now.
        changeBGMCorou?.Stop();
        if (bgmPlayer.clip != wantedTheme) StartTheme();
        fadeBGMVolCorou = StartRoutine(Fade(bgmPlayer, MathF.Min(targetVol, bgmMaxVol), time));
    }

    private static IEnumerator Fade(AudioSource player, float target, float time)
    {
        while (player.volume != target)
        {
            float step = time > 0 ? Time.deltaTime / time : 1;
            player.volume = player.volume > target ? MathF.Max(target, player.volume - step) : MathF.Min(target, player.volume + step);
            if (player.volume != target) yield return null;
        }
    }

    public void PlayGunFire(GunID gun) => PlaySFX(SoundsOf(gun).Fire);
    public void PlayGunDryFire(GunID gun) => PlaySFX(SoundsOf(gun).DryFire);
    public void PlayGunUnload(GunID gun) => PlaySFX(SoundsOf(gun).Unload);
    public void PlayLoad(GunID gun) => PlaySFX(SoundsOf(gun).Load);
    public void PlayBoltSFX(GunID gun) => PlaySFX(SoundsOf(gun).Bolt);
    /// <summary>The action is pulled back by hand, as far as it goes.</summary>
    public void PlayActionBack(GunID gun) { if (gun is GunID.MARLIN or GunID.MB590) PlayPumpOut(gun); else PlaySFX(g3BoltPullSFX); }
    /// <summary>The action closes after that. A crossbow's string is heard by its loading sound.</summary>
    public void PlayActionForward(GunID gun) =>
        PlaySFX(gun switch { GunID.MARLIN => marlinBoltSFX, GunID.MB590 => m590BoltSFX, GunID.CROSSBOW => null, _ => g3BoltReleaseSFX });
    public void PlayPumpIn(GunID gun) => PlaySFX(gun switch { GunID.MARLIN => marlinPumpInSFX, GunID.MB590 => m590PumpInSFX, _ => null });
    public void PlayPumpOut(GunID gun) => PlaySFX(gun switch { GunID.MARLIN => marlinPumpOutSFX, GunID.MB590 => m590PumpOutSFX, _ => null });
    /// <summary>The gunshot clip, for callers with their own audio source. Null for the knife.</summary>
    public AudioClip? GetGunFireAudio(GunID gun) => gun == GunID.COMBATKNIFE ? null : SoundsOf(gun).Fire;
    /// <summary>The clips of a magazine change, likewise.</summary>
    public (AudioClip? Unload, AudioClip? Load) GetGunReloadAudio(GunID gun)
    {
        GunSounds sounds = SoundsOf(gun);
        return (sounds.Unload, sounds.Load ?? sounds.Bolt);
    }

    public void PlayBonusMultiplierSFX(int index)
    {
        if (bonusMultiplierSFX.Count > 0) PlaySFX(bonusMultiplierSFX[Math.Clamp(index, 0, bonusMultiplierSFX.Count - 1)]);
    }

    // The game doesn't call these: it has no looping UI sound, and silences the music with FadeBGMVolume.
    public void PlayLoopSFX(AudioClip? clip)
    {
        if (clip is null) return;
        loopSFXPlayer.Stop();
        loopSFXPlayer.clip = clip;
        loopSFXPlayer.Play();
    }

    public void StopLoopSFX() { loopSFXPlayer.Stop(); loopSFXPlayer.clip = null; }
    public void StopGameBGM() { bgmPlayer.Stop(); bgmPlayer.clip = wantedTheme = null; }

    public void FadeLoopSFXVolume(float targetVol, float time)
    {
        if (sfxMuted) return;
        fadeLoopSFXVolCorou?.Stop();
        fadeLoopSFXVolCorou = StartRoutine(Fade(loopSFXPlayer, MathF.Min(targetVol, sfxMaxVol), time));
    }
}
