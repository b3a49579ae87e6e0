using System.Collections;
using System.Globalization;
using System.Numerics;
using Tolerance.Engine.UI;
using Tolerance.Game.Guns;

namespace Tolerance.Game;

// Spawning, firing and reloading the simulator's gun.
public sealed partial class GunSimulatorManager
{
    private const float KickBack = 0.014f, KickUp = 2.2f, KickSeconds = 0.14f, ThrownSeconds = 0.5f;

    /// <summary>The guns built for the view. One that is closed while on show is gone.</summary>
    private readonly List<GunObject> simGunPool = [];
    private Routine? waitForReloadCompleteCorou;

    /// <summary>Readies a build for the view. A gun that is still there is fitted with its parts.</summary>
    public void PrepSimulatorGun(GunBuild build)
    {
        preppingGunSim = true;
        interactor.Unbind();
        waitForReloadCompleteCorou?.Stop();
        if (TakeGun(build) is not { } gun) return;
        simGun = gun;
        (orbit.center, orbit.simCamDistance) = (simGunHolder.position + new Vector3(gun.simGunOffsetXY, 0), gun.simGunOffsetZ);

        shootingController.EquipGun(gun);
        shootingController.OnReloadFinishCallBack();
        shootingController.SetRecoil(gun.liveStats.recoil);
        Log.Info($"{gun.simulator.GetType().Name}");
        interactor.Bind(gun);
        gun.simulator.Initialize();
        gun.ToggleActiveSightLensCover(true);
        gunNameText.text = gun.displayName;
        FireModeDial.ShowModes(fireModeUIList, gun);
        shootingController.AssignActiveGunAccessoriesToButton(toggleGunAccessoryButtons, gun);
        RegisterBulletShotCallbacks();
        GunTraits habits = GunTraits.Of(gun.itemID);
        reloadButton.SetActive(!habits.IsThrown);
        fireModeButton.SetActive(habits.IsFirearm);
        shootButtonImg.icon = habits.Icon;
        ShowGunState();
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

    /// <summary>Refreshes the ammo count and the fire mode dial.</summary>
    private void ShowGunState()
    {
        UpdateAmmoUI();
        UpdateFiringModeUI();
    }

    public void UpdateAmmoUI()
    {
        ammoCountText.text = shootingController.currentBulletCount.ToString(CultureInfo.InvariantCulture);
        magazineText.text = $"/ {shootingController.magazineMaxBulletCount}";
    }

    private void UpdateFiringModeUI()
    {
        if (shootingController.currentFiringMode == shownMode) return;
        shownMode = shootingController.currentFiringMode;
        AudioManager.instance.PlayFireSelector();
        FireModeDial.Select(fireModeNeedle, fireModeUIList, shootingController.currentFiringMode);
    }
    private FIRING_MODE? shownMode;

    private void RegisterBulletShotCallbacks()
    {
        shownMode = null;
        shootingController.ClearOnBulletShotEvent();
        shootingController.OnBulletShotCallback += ShowShot;
    }

    private void ShowShot()
    {
        GunObject gun = simGun!;
        if (gun.gunshotClip is not null)
        {
            // Nothing can be fired until bolt, pump or lever is back.
            shootingController.isReloading = true;
            interactor.LetGo();
        }
        gun.ShowShot(shootingController.currentBulletCount, shootingController.FinishReload);
        Kick(gun);
        UpdateAmmoUI();
    }

    /// <summary>Visual recoil. A thrown blade is hidden briefly instead.</summary>
    private void Kick(GunObject gun)
    {
        if (GunTraits.Of(gun.itemID).IsThrown)
        {
            gun.body.sceneObject.SetActive(false);
            Tweens.After(ThrownSeconds, () => gun.body.sceneObject.SetActive(true), gun, "thrown");
            return;
        }
        float strength = Math.Clamp((gun.kicks?.Kick.Average(kick => kick.Up) ?? 1) / 3, 0.3f, 2);
        Tweens.Value(1, 0, KickSeconds, left => gun.transform.SetLocalPose(
            new(0, 0, -left * strength * KickBack), Angles.ToRotation(-left * strength * KickUp, 0, 0)), gun, "kick").SetEase(Ease.OutCubic);
    }

    public void OnReloadButton()
    {
        GunSimShootingController owner = shootingController;
        if (!owner.canReload) return;
        interactor.LetGo();
        owner.OnReloadStartCallBack();
        owner.isReloading = true;
        float seconds = simGun!.ShowReload(owner.currentBulletCount == 0);
        waitForReloadCompleteCorou?.Stop();
        // A tube's rig ends the reload itself.
        if (!GunTraits.Of(simGun.itemID).LoadsSingleRounds) waitForReloadCompleteCorou = StartRoutine(LoadLater(seconds));
    }

    private IEnumerator LoadLater(float seconds)
    {
        yield return new WaitSeconds(seconds);
        shootingController.currentBulletCount = shootingController.magazineMaxBulletCount;
        shootingController.FinishReload();
    }
}
