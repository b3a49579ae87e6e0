/*
 * Holds the clips of the non-positional sounds, the table that assigns them to guns, and short
 * methods that each play one clip. Created, in the other half of the class, fills the fields by
 * reflection before anything can be heard, and loads the numbered bonus clips until the first
 * number without an asset. Callers either name a sound, through methods such as PlayTick, or pass
 * a GunID to methods such as PlayGunFire, which look the clip up with SoundsOf. Both ways end in
 * PlaySFX, which plays on one shared source.
 */
using Tolerance.Engine.Audio;

namespace Tolerance.Game;

/// <summary>The clips, loaded by field name, and the methods that play them.</summary>
public sealed partial class AudioManager
{
    /// <summary>
    /// Each field's name is also its asset's name: Created looks for wooshSFX under
    /// "Sounds/wooshSFX". Renaming a field without its asset therefore leaves it null, with no
    /// error, and this includes the names that break the pattern, such as zoomOutFX and bodyHit.
    /// The fields must stay public and of type AudioClip, because GetFields returns only public
    /// ones and Created skips other types.
    /// </summary>
    public AudioClip?
        musicMenuSFX, loginSFX, levelUp1SFX, levelUp2SFX, levelUp3SFX, openCrate1SFX, openCrate2SFX, openCrate3SFX, cratePrizeSFX,
        button1SFX, button2SFX, button3SFX, button4SFX, wooshSFX, woosh2SFX, tickSFX, wooshFastSFX, buttonBackSFX, camoApplySFX, camoSFX,
        reticleApplySFX, reticleSFX, rubberButtonSFX, zoominSFX, zoomOutFX, popUpSFX, saveGunSFX, highlightGunSFX, rangeButtonSFX,
        shopTabSFX, luckySpinSFX, luckyDrawSFX, luckyRewardSFX, supplyClaimSFX, supplyDoubleSFX, lockedSFX, pickUpSFX, timerTickSFX,
        timerBeepSFX, endGameSFX, headshotHitSFX, bonusKillSFX, voteStartSFX, voteSFX, grenadeFireSFX, opponentFoundSFX,
        startMatchmakingSFX, achievementPopupSFX, trialsNewWaveSFX, trialsTickSFX, trialsResultSFX, bodyHit;
    /// <summary>
    /// Loaded by name like the fields above. The guns don't all have a full set: SoundsOf fills
    /// some gaps with another gun's clip and leaves others null. Replacing a shared clip is heard
    /// on several guns; m4DryFireSFX, for example, also serves the AK, the SCAR and the G3.
    /// </summary>
    public AudioClip?
        akBoltSFX, akFireSFX, akLoadSFX, akUnloadSFX, apcFireSFX, apcLoadSFX, apcUnloadSFX, bansheeFireSFX, bansheeLoadSFX,
        bansheeUnloadSFX, combatknifeFireSFX, crossbowFireSFX, crossbowLoadSFX, deagleFireSFX, deagleLoadSFX, deagleUnloadSFX,
        fireSelectorSFX, g3BoltPullSFX, g3BoltReleaseSFX, g3FireSFX, g3LoadSFX, g3UnloadSFX, glockFireSFX, glockLoadSFX, krvBoltSFX,
        krvFireSFX, krvLoadSFX, krvUnloadSFX, m1911DryFireSFX, m1911FireSFX, m1911LoadSFX, m1911UnloadSFX, m2010BoltSFX, m2010DryFireSFX,
        m2010FireSFX, m2010LoadSFX, m2010UnloadSFX, m249BeltReloadSFX, m249FireSFX, m249MagReloadSFX, m4DryFireSFX, m4FireSFX, m4LoadSFX,
        m4UnloadSFX, m590BoltSFX, m590DryFireSFX, m590FireSFX, m590LoadSFX, m590PumpInSFX, m590PumpOutSFX, m590UnloadSFX, marlinBoltSFX,
        marlinFireSFX, marlinLoadSFX, marlinPumpInSFX, marlinPumpOutSFX, mcxFireSFX, mcxLoadSFX, mk47BoltSFX, mk47FireSFX, mk47LoadSFX,
        mk47UnloadSFX, mp5FireSFX, mpxDryFireSFX, mpxFireSFX, mpxLoadSFX, mpxUnloadSFX, revolverCloseSFX, revolverFireSFX, revolverLoadSFX,
        revolverOpenSFX, revolverShellSFX, revolverUnloadSFX, scarBoltSFX, scarFireSFX, scarLoadSFX, scarUnloadSFX, scopeSFX, svdBoltSFX,
        svdFireSFX, svdUnloadSFX, tec9BoltSFX, tec9FireSFX, tomahawkFireSFX, uziBoltSFX, uziFireSFX;
    /// <summary>One for each step of the bonus multiplier.</summary>
    public List<AudioClip> bonusMultiplierSFX = [];

    /// <summary>
    /// The clips for one gun, where null means that it has none for that action; a gun that
    /// SoundsOf doesn't list gets null for all five. The parameters share one type, so the compiler
    /// won't notice two clips given in the wrong order. GetGunReloadAudio puts Bolt in place of a
    /// missing Load: the UZI, which has no Load, returns m4UnloadSFX and uziBoltSFX.
    /// </summary>
    private readonly record struct GunSounds(AudioClip? Fire, AudioClip? DryFire, AudioClip? Unload, AudioClip? Load, AudioClip? Bolt);

    /// <summary>Guns of one family share their handling sounds.</summary>
    private GunSounds SoundsOf(GunID gun) => gun switch
    {
        GunID.MPX => new(mpxFireSFX, mpxDryFireSFX, mpxUnloadSFX, mpxLoadSFX, null),
        GunID.M4 => new(m4FireSFX, m4DryFireSFX, m4UnloadSFX, m4LoadSFX, null),
        GunID.M1911 => new(m1911FireSFX, m1911DryFireSFX, m1911UnloadSFX, m1911LoadSFX, null),
        GunID.APC => new(apcFireSFX, m4DryFireSFX, apcUnloadSFX, apcLoadSFX, null),
        GunID.M2010 => new(m2010FireSFX, m2010DryFireSFX, m2010UnloadSFX, m2010LoadSFX, m2010LoadSFX),
        GunID.M249 => new(m249FireSFX, m4DryFireSFX, null, null, null),
        GunID.MB590 => new(m590FireSFX, m590DryFireSFX, null, m590LoadSFX, null),
        GunID.SCAR => new(scarFireSFX, m4DryFireSFX, scarUnloadSFX, scarLoadSFX, scarLoadSFX),
        GunID.KRV => new(krvFireSFX, m1911DryFireSFX, krvUnloadSFX, krvLoadSFX, krvBoltSFX),
        GunID.TEC9 => new(tec9FireSFX, m1911DryFireSFX, m1911UnloadSFX, m1911LoadSFX, tec9BoltSFX),
        GunID.AK => new(akFireSFX, m4DryFireSFX, akUnloadSFX, akLoadSFX, akBoltSFX),
        GunID.SVD => new(svdFireSFX, m4DryFireSFX, svdUnloadSFX, akLoadSFX, svdBoltSFX),
        GunID.UZI => new(uziFireSFX, m4DryFireSFX, m4UnloadSFX, null, uziBoltSFX),
        GunID.MK47 => new(mk47FireSFX, m4DryFireSFX, mk47UnloadSFX, mk47LoadSFX, mk47BoltSFX),
        GunID.CROSSBOW => new(crossbowFireSFX, m4DryFireSFX, null, crossbowLoadSFX, null),
        GunID.MP5 => new(mp5FireSFX, mpxDryFireSFX, mpxUnloadSFX, mpxLoadSFX, null),
        GunID.MCX => new(mcxFireSFX, m4DryFireSFX, m4UnloadSFX, mcxLoadSFX, null),
        GunID.GLOCK => new(glockFireSFX, m1911DryFireSFX, m1911UnloadSFX, glockLoadSFX, null),
        GunID.DEAGLE => new(deagleFireSFX, m1911DryFireSFX, deagleUnloadSFX, deagleLoadSFX, null),
        GunID.COMBATKNIFE => new(combatknifeFireSFX, null, null, null, null),
        GunID.BANSHEE => new(bansheeFireSFX, mpxDryFireSFX, bansheeUnloadSFX, bansheeLoadSFX, null),
        GunID.G3 => new(g3FireSFX, m4DryFireSFX, g3UnloadSFX, g3LoadSFX, null),
        GunID.TOMAHAWK => new(tomahawkFireSFX, null, null, null, null),
        GunID.MARLIN => new(marlinFireSFX, m590DryFireSFX, null, marlinLoadSFX, marlinBoltSFX),
        GunID.GP100 => new(revolverFireSFX, m1911DryFireSFX, revolverUnloadSFX, revolverLoadSFX, null),
        _ => default,
    };

    // UI
    public void PlayButton1SFX() => PlaySFX(button1SFX);
    /// <summary>
    /// These methods don't check the mute, because SfxMute acts on the AudioListener. PlaySFX
    /// ignores a clip equal to the last one requested in the same frame, so two calls in a row to
    /// one method are heard once, while different clips sound together.
    /// </summary>
    public void PlayButton2SFX() => PlaySFX(button2SFX);
    public void PlayButton3SFX() => PlaySFX(button3SFX);
    public void PlayButton4SFX() => PlaySFX(button4SFX);
    public void PlayButtonBack() => PlaySFX(buttonBackSFX);
    public void PlayLocked() => PlaySFX(lockedSFX);
    public void PlayPopUp() => PlaySFX(popUpSFX);
    /// <summary>
    /// Separate from the timer's and the trials' ticks, which have clips of their own; the settings
    /// sliders use this one.
    /// </summary>
    public void PlayTick() => PlaySFX(tickSFX);
    public void PlayWoosh() => PlaySFX(wooshSFX);
    public void PlayWoosh2() => PlaySFX(woosh2SFX);
    public void PlayWooshFast() => PlaySFX(wooshFastSFX);

    // Workshop and racks
    public void PlayCamo() => PlaySFX(camoSFX);
    public void PlayCamoApply() => PlaySFX(camoApplySFX);
    public void PlayReticle() => PlaySFX(reticleSFX);
    public void PlayReticleApply() => PlaySFX(reticleApplySFX);
    public void PlayRubber() => PlaySFX(rubberButtonSFX);
    public void PlayZoomIn() => PlaySFX(zoominSFX);
    public void PlayZoomOut() => PlaySFX(zoomOutFX);
    public void PlayScope() => PlaySFX(scopeSFX);
    public void PlayFireSelector() => PlaySFX(fireSelectorSFX);
    public void PlaySaveGun() => PlaySFX(saveGunSFX);
    public void PlayHighlightGun() => PlaySFX(highlightGunSFX);
    public void PlayPickUp() => PlaySFX(pickUpSFX);
    public void PlayLevelUp1() => PlaySFX(levelUp1SFX);
    public void PlayLevelUp2() => PlaySFX(levelUp2SFX);
    public void PlayLevelUp3() => PlaySFX(levelUp3SFX);

    // Shop and rewards
    public void PlayShopTab() => PlaySFX(shopTabSFX);
    public void PlayOpenCrate1() => PlaySFX(openCrate1SFX);
    public void PlayOpenCrate2() => PlaySFX(openCrate2SFX);
    public void PlayOpenCrate3() => PlaySFX(openCrate3SFX);
    public void PlayCratePrize() => PlaySFX(cratePrizeSFX);
    public void PlayLuckySpin() => PlaySFX(luckySpinSFX);
    public void PlayLuckyDraw() => PlaySFX(luckyDrawSFX);
    public void PlayLuckyReward() => PlaySFX(luckyRewardSFX);
    public void PlaySupplyClaim() => PlaySFX(supplyClaimSFX);
    public void PlaySupplyDouble() => PlaySFX(supplyDoubleSFX);
    public void PlayAchievementPopup() => PlaySFX(achievementPopupSFX);

    // Ranges and competitions
    public void PlayRangeButton() => PlaySFX(rangeButtonSFX);
    public void PlayTimerTickSFX() => PlaySFX(timerTickSFX);
    public void PlayTimerBeepSFX() => PlaySFX(timerBeepSFX);
    public void PlayEndGameSFX() => PlaySFX(endGameSFX);
    public void PlayHeadshotHitSFX() => PlaySFX(headshotHitSFX);
    /// <summary>
    /// Plays one fixed clip. The sound that rises with the multiplier comes from
    /// PlayBonusMultiplierSFX, which clamps its index: with five clips, index 7 plays the last.
    /// </summary>
    public void PlayBonusKillSFX() => PlaySFX(bonusKillSFX);
    /// <summary>The player is hit.</summary>
    public void PlayBodyHit() => PlaySFX(bodyHit);
    public void PlayGrenadeFireSFX() => PlaySFX(grenadeFireSFX);
    public void PlayTrialsNextWaveAudio() => PlaySFX(trialsNewWaveSFX);
    public void PlayTrialsTickAudio() => PlaySFX(trialsTickSFX);
    public void PlayTrialsFinishedAudio() => PlaySFX(trialsResultSFX);
    public void PlayStartMatchmaking() => PlaySFX(startMatchmakingSFX);
    public void PlayOpponentFound() => PlaySFX(opponentFoundSFX);
    public void PlayVoteStartSFX() => PlaySFX(voteStartSFX);
    public void PlayVoteSFX() => PlaySFX(voteSFX);

    // Gun mechanisms
    public void PlayM249MagReload() => PlaySFX(m249MagReloadSFX);
    /// <summary>
    /// SoundsOf gives the M249 no Unload, Load or Bolt, so PlayLoad and GetGunReloadAudio find
    /// nothing for it. Its reload is heard only through this method and the one above.
    /// </summary>
    public void PlayM249BeltReload() => PlaySFX(m249BeltReloadSFX);
    /// <summary>
    /// Not the same as PlayBoltSFX for this gun: SoundsOf has the loading clip as the Bolt of the
    /// M2010 and the SCAR, so their own bolt clips are played by this method and the next.
    /// </summary>
    public void PlayM2010Bolt() => PlaySFX(m2010BoltSFX);
    public void PlaySCARBolt() => PlaySFX(scarBoltSFX);

    // The game doesn't call these: it uses PlayBoltSFX.
    public void PlayUZIBolt() => PlaySFX(uziBoltSFX);
    /// <summary>
    /// The same clip as PlayBoltSFX(GunID.TEC9), which finds it through SoundsOf.
    /// </summary>
    public void PlayTEC9Bolt() => PlaySFX(tec9BoltSFX);
}
