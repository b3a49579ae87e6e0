using System.Collections;
using System.Globalization;
using System.Numerics;
using Tolerance.Game.Guns;

namespace Tolerance.Game;

// Spawning, firing and reloading the simulator's gun.
public sealed partial class GunSimulatorManager
{
    private const float NextBladeDistance = 0.6f, NextBladeSeconds = 0.45f;

    /// <summary>The guns built for the view. One that is closed while on show is gone.</summary>
    private readonly List<GunObject> simGunPool = [];
    /// <summary>The state that cycles the gun's bolt, and the clip that reloads it.</summary>
    private string simGunBoltAnimString = "Bolt";
    private AnimationClip? currentReloadAnimClip;
    private Routine? waitForReloadCompleteCorou;
    /// <summary>Reload was pressed while the bolt, pump or lever still cycled; it follows as soon as that is done.</summary>
    private bool reloadsNext;
    /// <summary>The gun's magazine, if it can be taken out.</summary>
    private MovingPiece? magazine;

    public void SetBoltAnimString(string _boltAnimString) => simGunBoltAnimString = _boltAnimString;
    private void AssignReloadAnim(AnimationClip? _clip) => currentReloadAnimClip = _clip;

    /// <summary>Readies a build for the view. A gun that is still there is fitted with its parts.</summary>
    public void PrepSimulatorGun(GunBuild build)
    {
        (preppingGunSim, reloadsNext) = (true, false);
        interactor.Unbind();
        waitForReloadCompleteCorou?.Stop();
        if (TakeGun(build) is not { } gun) return;
        simGun = gun;
        (orbit.center, orbit.simCamDistance) = (simGunHolder.position + new Vector3(gun.simGunOffsetXY, 0), gun.simGunOffsetZ);
        gunNameText.text = gun.displayName;
        GunTraits traits = GunTraits.Of(gun.itemID);
        reloadButton.SetActive(!traits.IsThrown);
        fireModeButton.SetActive(traits.IsFirearm);
        shootButtonImg.icon = traits.Icon;
        FireModeDial.ShowModes(fireModeUIList, gun);

        shootingController.EquipGun(gun);
        shootingController.SetRecoil(gun.liveStats.recoil);
        PrepRig(gun);
        gun.ToggleActiveSightLensCover(true);
        shootingController.AssignActiveGunAccessoriesToButton(toggleGunAccessoryButtons, gun);
        RegisterBulletShotCallbacks();
        AssignReloadAnim(gun.reloadClip);
        UpdateAmmoUI();
        StartRoutine(UpdateFiringModeUI());
        shootingController.OnReloadFinishCallBack(reloadButton);
    }

    private void PrepRig(GunObject gun)
    {
        if (gun.GetGunPartCategoryData(PART_CATEGORY.HANDGUARD) is { } handguard)
        {
            Log.Info(gun.simulator.GetType().Name);
            gun.simulator.UpdateActiveBodyIndex(gun.GetCurrentActivePartIndex(PART_CATEGORY.BODY));
            gun.simulator.UpdateActiveHandguardIndex(handguard.currentActivePartIndex);
        }
        SetBoltAnimString("Bolt");
        gun.simulator.Initialize();
        magazine = gun.mechanism.Find(Moves.Magazine) is { isFixed: false } piece ? piece : null;
        interactor.Bind(gun);
    }

    private GunObject? TakeGun(GunBuild build)
    {
        if (simGun.IsAlive()) simGun.SetActive(false);
        simGunPool.RemoveAll(static gun => !gun.IsAlive());
        if (simGunPool.Find(gun => gun.itemID == build.Gun) is { } pooled)
        {
            pooled.SetActive(true);
            pooled.Show(build);
            return pooled;
        }
        if (GunManager.instance.SpawnShootingRangeGun(build) is not { } built) return null;
        simGunPool.Add(built);
        built.transform.SetParent(simGunHolder, keepWorldPose: false);
        built.transform.SetLocalPose(Vector3.Zero, Quaternion.Identity);
        return built;
    }

    public void UpdateAmmoUI()
    {
        ammoCountText.text = shootingController.GetAmmoCount().ToString(CultureInfo.InvariantCulture);
        magazineText.text = $"/ {shootingController.magazineMaxBulletCount}";
    }

    /// <summary>Turns the dial to the fire mode, once the gun's marks are laid out.</summary>
    public IEnumerator UpdateFiringModeUI()
    {
        yield return null;
        if (FireModeDial.Select(fireModeNeedle, fireModeUIList, shootingController.currentFiringMode)) AudioManager.instance.PlayFireSelector();
    }

    private void RegisterBulletShotCallbacks()
    {
        shootingController.ClearOnBulletShotEvent();
        shootingController.OnBulletShotCallback += ShowShot;
    }

    private void ShowShot()
    {
        GunObject gun = simGun!;
        interactor.LetGo();
        // Nothing can be fired until bolt, pump or lever is back.
        if (gun.gunshotClip is not null) shootingController.isReloading = true;
        gun.ShowShot(shootingController.GetAmmoCount(), shootingController.FinishReload, simGunBoltAnimString);
        UpdateAmmoUI();
        if (!GunTraits.Of(gun.itemID).IsThrown) return;
        // The next blade is passed up from behind, where the hand would be.
        gun.transform.localPosition = new(0, 0, -NextBladeDistance);
        gun.transform.TweenLocalPosition(Vector3.Zero, NextBladeSeconds).SetEase(Ease.OutCubic);
    }

    public void OnReloadButton()
    {
        reloadsNext = shootingController.isReloading && !reloadButton.highlighted
            && shootingController.GetAmmoCount() < shootingController.magazineMaxBulletCount;
        if (!shootingController.canReload || currentReloadAnimClip is not { } clip) return;
        interactor.LetGo();
        shootingController.OnReloadStartCallBack(reloadButton);
        shootingController.isReloading = true;
        bool empty = shootingController.GetAmmoCount() <= 0 && simGun!.itemID != GunID.M249;
        simGun!.ShowReload(empty ? clip.name + "_Empty" : clip.name);
        waitForReloadCompleteCorou?.Stop();
        // A tube's rig ends the reload itself.
        if (!GunTraits.Of(simGun.itemID).LoadsSingleRounds) waitForReloadCompleteCorou = StartRoutine(LoadLater(clip.length));
    }

    /// <summary>The reloads are made for the ranges, where a magazine leaves the view. Here it would sink into the bench, so it falls on it instead.</summary>
    private void DropMagazine()
    {
        if (!simGun.IsAlive() || magazine is null) return;
        bool inWell = simGun.mechanism.Get(Moves.Magazine) <= InteractiveParts.OutOfWell;
        if (inWell == magazine.sceneObject.activeSelf) return;
        if (!inWell && shootingController.isReloading) simGun.simulator.CreatePhysicsMag();
        magazine.SetActive(inWell);
    }

    private IEnumerator LoadLater(float seconds)
    {
        yield return new WaitSeconds(seconds);
        shootingController.currentBulletCount = shootingController.magazineMaxBulletCount;
        shootingController.FinishReload();
    }
}
