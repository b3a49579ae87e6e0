using System.Collections;

namespace Tolerance.Game.Guns;

/// <summary>The gun's clips, and what they call.</summary>
public sealed partial class GunObject
{
    public Animator gunAnim = null!;
    public AnimationClip? gunshotClip, gunInspectClip, gunBoltClip, gunMagEmptyClip;
    /// <summary>The cartridge that a hand pushes into the gun, and the empty case that a bolt draws out, on guns that show them.</summary>
    public SceneObject? bulletAnimObj, emptyBulletAnimObj;
    [NotCloned] private Action? gunAnimPlayCompleteCallback;

    /// <summary>Plays a state from its start.</summary>
    public void PlayGunAnim(string clipName)
    {
        gunAnim.enabled = true;
        gunAnim.ResetParameters();
        gunAnim.Play(clipName);
    }

    /// <param name="callback">Called when the clip is over. A later call's callback takes the place of an earlier one's.</param>
    public void PlayGunAnim(AnimationClip clip, Action? callback)
    {
        Log.Info("Play Gun Anim : " + clip.name);
        PlayGunAnim(clip.name);
        gunAnimPlayCompleteCallback = callback;
        if (callback is not null) StartRoutine(CompleteAfter(clip.length));
    }

    private IEnumerator CompleteAfter(float seconds)
    {
        yield return new WaitSeconds(seconds);
        gunAnimPlayCompleteCallback?.Invoke();
    }

    /// <summary>Sets a layer's weight at once; the duration has no effect. Layers that the gun lacks are left alone.</summary>
    public void ControlGunAnimLayer(int layerIndex, float value, float duration) => gunAnim.SetLayerWeight(layerIndex, value);

    public void ToggleBulletAnimObj(bool state) => bulletAnimObj?.SetActive(state);
    public void ToggleEmptyBulletAnimObj(bool state) => emptyBulletAnimObj?.SetActive(state);

    // Called by the clips.
    public void PumpInEvent() => Sounds?.PlayPumpIn(itemID);
    public void PumpOutEvent() => Sounds?.PlayPumpOut(itemID);
    public void UnloadEvent() => Sounds?.PlayGunUnload(itemID);
    public void LoadEvent() => Sounds?.PlayLoad(itemID);
    public void BoltEvent() => Sounds?.PlayBoltSFX(itemID);
    public void M249MagReloadEvent() => Sounds?.PlayM249MagReload();
    public void M249BeltReloadEvent() => Sounds?.PlayM249BeltReload();
    public void ToggleBulletChainEvent() => bulletChainController?.ToggleAllBullet(true);
    public void EmptyBulletChainEvent() => bulletChainController?.HideAll();
    public void OverrideAnimReloadStateForFPS() => ReloadOverridden?.Invoke();

    /// <summary>Raised when a clip allows to fire again before the reload is over.</summary>
    public event Action? ReloadOverridden;

    private static AudioManager? Sounds => AudioManager.Exists ? AudioManager.instance : null;
}
