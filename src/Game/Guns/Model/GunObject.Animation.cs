using System.Collections;
using VantorFPSRuntime.WeaponModules;

namespace Tolerance.Game.Guns;

/// <summary>Animation clips and their events.</summary>
public sealed partial class GunObject
{
    public Animator gunAnim = null!;
    public AnimationClip? gunshotClip, gunInspectClip, emptyInspectClip, gunBoltClip, gunMagEmptyClip;
    /// <summary>The chambered cartridge and its spent case. They are shown only while the action may open.</summary>
    public SceneObject? bulletAnimObj, emptyBulletAnimObj;
    /// <summary>Parent of both, attached to the bolt face.</summary>
    public Transform? chamber;
    [NotCloned] private Action? gunAnimPlayCompleteCallback;
    [NotCloned] private Routine? gunAnimPlayCorou;

    /// <summary>Animates a shot: the action cycles or locks open, and one visible cartridge is hidden.</summary>
    /// <param name="rounds">Left after the shot.</param>
    /// <param name="cycled">Called once a manual action (bolt, pump, lever) is closed again; never on other guns.</param>
    /// <param name="boltAnim">The state that cycles the action with the current build.</param>
    public void ShowShot(int rounds, Action? cycled = null, string boltAnim = "Bolt")
    {
        ClearChamber();
        if (gunshotClip is not null) PlayGunAnim(gunshotClip, cycled);
        else if (rounds > 0) { if (gunBoltClip is not null) PlayGunAnim(boltAnim, turnBack: gunBoltClip.length); }
        else if (gunMagEmptyClip is not null) PlayGunAnim(GunTraits.Of(itemID).CyclesOnLastRound ? boltAnim : "Empty");
        bulletChainController?.VisuallyExpendBullet(rounds);
    }

    /// <summary>Starts the reload animation.</summary>
    /// <returns>Its length in seconds, the same for an empty gun. A tube magazine keeps loading until its rig ends the reload.</returns>
    public float ShowReload(bool empty)
    {
        if (reloadClip is null) return 0;
        ShowReload(empty && !GunTraits.Of(itemID).HasNoEmptyReload ? reloadClip.name + "_Empty" : reloadClip.name);
        return reloadClip.length;
    }
    public void ShowReload(string state)
    {
        ClearChamber();
        PlayGunAnim(state);
    }

    /// <summary>Animates the reload of the underbarrel launcher. An action that is locked open stays open.</summary>
    public void ShowLauncherReload(AnimationClip clip) => PlayGunAnim(mechanism.Get(Moves.Catch) > 0 ? clip.name + "_Empty" : clip.name);

    /// <summary>Plays the inspect animation, with a press check. An action that is locked open stays open.</summary>
    public void ShowInspection(bool empty, Action done)
    {
        ToggleBulletAnimObj(!empty);
        PlayGunAnim((empty ? emptyInspectClip : null) ?? gunInspectClip!, done);
    }

    /// <summary>Cancels any animation and snaps to the loaded or empty idle pose.</summary>
    public void ShowAtRest(bool empty)
    {
        gunAnimPlayCorou?.Stop();
        gunAnim.Rebind();
        ClearChamber();
        if (!empty) { ToggleBulletChainEvent(); return; }
        EmptyBulletChainEvent();
        if (gunMagEmptyClip is not null) gunAnim.Play("Empty", normalizedTime: 1);
    }

    /// <summary>Makes an arrow or a thrown blade look like the fitted parts.</summary>
    public void ApplyBulletCamo(PhysicsBullet projectile)
    {
        if (GetCurrentActiveGunPartData(PART_CATEGORY.ARROW) is { } arrow) projectile.ApplyBulletCamo([.. arrow.renderers]);
        if (hold == GunHold.Blade && partsCategories is [{ activePart: { } edge } blade, { activePart: { } grip } hilt])
            projectile.ApplyKnifeSetup(blade.currentActivePartIndex, hilt.currentActivePartIndex, [.. edge.renderers], [.. grip.renderers]);
    }

    /// <summary>Plays a state from its start.</summary>
    /// <param name="turnBack">Seconds in which the gun turns back if this interrupts an inspection.</param>
    public void PlayGunAnim(string clipName, float turnBack = 0.1f)
    {
        bool isTurned = gunAnim.GetCurrentAnimatorStateInfo() is { normalizedTime: < 1 } state
            && (state.name == gunInspectClip?.name || state.name == emptyInspectClip?.name);
        gunAnim.enabled = true;
        Util.ResetAnimAllVars(gunAnim);
        gunAnim.CrossFadeInFixedTime(clipName, isTurned ? turnBack : 0);
    }

    /// <param name="callback">Called when the clip ends. Replaces any pending callback.</param>
    public void PlayGunAnim(AnimationClip clip, Action? callback)
    {
        Log.Info($"Play Gun Anim : {clip.name}");
        PlayGunAnim(clip.name);
        gunAnimPlayCompleteCallback = callback;
        gunAnimPlayCorou?.Stop(); // or the earlier clip's timer would run this callback at the wrong time
        gunAnimPlayCorou = callback is null ? null : StartRoutine(CompleteAfter(clip.length));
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

    private void ClearChamber()
    {
        ToggleBulletAnimObj(false);
        ToggleEmptyBulletAnimObj(false);
    }

    // Animation events.
    public void PumpInEvent() => Sounds?.PlayPumpIn(itemID);
    public void PumpOutEvent() => Sounds?.PlayPumpOut(itemID);
    public void UnloadEvent() => Sounds?.PlayGunUnload(itemID);
    public void LoadEvent() => Sounds?.PlayLoad(itemID);
    public void BoltEvent() => Sounds?.PlayBoltSFX(itemID);
    public void M249MagReloadEvent() => Sounds?.PlayM249MagReload();
    public void M249BeltReloadEvent() => Sounds?.PlayM249BeltReload();
    public void ToggleBulletChainEvent() => bulletChainController?.ToggleAllBullet(true);
    /// <summary>Lets the player fire before a reload clip ends.</summary>
    public void OverrideAnimReloadStateForFPS() => ShootingRangeManager.current?.fpsController.isReloading = false;
    public void EmptyBulletChainEvent() => bulletChainController?.HideAll();

    private static AudioManager? Sounds => AudioManager.current;
}
