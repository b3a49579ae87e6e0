using System.Collections;
using System.Globalization;
using System.Numerics;
using Tolerance.Engine.UI;
using Tolerance.Game.Guns;

namespace Tolerance.Game;

// Spawning, firing and reloading the simulator's gun.
public sealed partial class GunSimulatorManager
{
    private const float KickBack = 0.014f, KickUp = 2.2f, KickSeconds = 0.14f, ThrownSeconds = 0.5f, SafeNeedle = 176, RoomBelow = 0.3f;

    private Routine? waitForReloadCompleteCorou;

    /// <summary>Spawns and equips a build.</summary>
    public void PrepSimulatorGun(GunBuild build)
    {
        CloseGunSimulatorUI();
        if (GunManager.instance.SpawnShootingRangeGun(build) is not { } gun) return;
        simGun = gun;
        gun.transform.SetParent(simGunHolder, keepWorldPose: false);
        gun.transform.SetLocalPose(new(0, 0, -gun.bounds.Center.Z), Quaternion.Identity);
        // Leave room below the gun for dropped magazines.
        float room = gun.bounds.Size.Y * RoomBelow;
        (orbit.center, orbit.size) = (simGunHolder.TransformPoint(new(0, gun.bounds.Center.Y - room / 2, 0)), new(gun.bounds.Size.Z, gun.bounds.Size.Y + room));

        shootingController.EquipGun(gun);
        shootingController.inputRecoil = gun.liveStats.recoil;
        Log.Info($"{gun.simulator.GetType().Name}");
        gun.simulator.Initialize();
        gun.simulator.StateChanged += ShowGunState;
        interactor.Bind(gun);
        gun.ToggleActiveSightLensCover(true);
        gunNameText.text = gun.displayName;
        FireModeDial.ShowModes(fireModeUIList, gun);
        ToggleAccessoryButton.AssignActiveGunAccessoriesToButton(toggleGunAccessoryButtons, gun, shootingController);
        RegisterBulletShotCallbacks();
        GunTraits habits = GunTraits.Of(gun.itemID);
        reloadButton.SetActive(!habits.IsThrown);
        fireModeButton.SetActive(!habits.IsThrown);
        shootButtonImg.icon = habits.Icon;
        ShowGunState();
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
        if (!simGun.IsAlive()) return;
        (FIRING_MODE Mode, bool Safe) now = (shootingController.currentFiringMode, simGun.simulator.isSafe);
        if (now == shownMode) return;
        shownMode = now;
        AudioManager.instance.PlayFireSelector();
        FireModeDial.Select(fireModeNeedle, fireModeUIList, now.Mode);
        safeText.sceneObject.SetActive(now.Safe);
        if (!now.Safe) return;
        foreach (Graphic mark in fireModeUIList.SelectMany(mode => mode.marks)) mark.color = Style.Text1.WithAlpha(0.3f);
        fireModeNeedle.TweenLocalRotation(Angles.ToRotation(0, 0, SafeNeedle), 0.12f);
    }
    private (FIRING_MODE, bool)? shownMode;

    private void RegisterBulletShotCallbacks()
    {
        shownMode = null;
        shootingController.ClearOnBulletShotEvent();
        shootingController.OnBulletShotCallback += ShowShot;
    }

    private void ShowShot()
    {
        GunObject gun = simGun!;
        // Nothing can be fired until bolt, pump or lever is back.
        if (gun.gunshotClip is not null) shootingController.isReloading = true;
        else gun.simulator.SyncAfterClip();
        gun.ShowShot(shootingController.currentBulletCount, FinishClip);
        Kick(gun);
        ShowGunState();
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
            new(0, 0, -gun.bounds.Center.Z - left * strength * KickBack), Angles.ToRotation(-left * strength * KickUp, 0, 0)),
            gun, "kick").SetEase(Ease.OutCubic);
    }

    public void OnReloadButton()
    {
        GunSimShootingController owner = shootingController;
        if (!owner.canReload || interactor.isWorking || !simGun!.simulator.isClosed || simGun.simulator.Load()) return;
        owner.OnReloadStartCallBack();
        owner.isReloading = true;
        float seconds = simGun.ShowReload(owner.currentBulletCount == 0);
        waitForReloadCompleteCorou?.Stop();
        // A tube's rig ends the reload itself.
        if (!GunTraits.Of(simGun.itemID).LoadsSingleRounds) waitForReloadCompleteCorou = StartRoutine(LoadLater(seconds));
    }

    private IEnumerator LoadLater(float seconds)
    {
        yield return new WaitSeconds(seconds);
        shootingController.currentBulletCount = shootingController.magazineMaxBulletCount;
        FinishClip();
    }

    private void FinishClip()
    {
        shootingController.FinishReload();
        simGun!.simulator.SyncAfterClip();
    }
}
