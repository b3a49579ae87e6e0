using System.Collections;
using System.Numerics;
using Tolerance.Game.Guns;
using VantorFPSRuntime.SystemModules.ControllerSystems;

namespace Tolerance.Game;

// Firing, reloading and inspecting, with their animations and recoil.
public sealed partial class FPSController
{
    /// <summary>Extra recoil duration in seconds while aiming.</summary>
    private const float additiveZoomRecoilDuration = 0.05f;
    /// <summary>Recoil values from this size up are given in hundredths of a degree.</summary>
    private const float LargestKick = 10;
    private const float ReducedSpread = 0.1f;

    /// <summary>Reload was pressed while the bolt, pump or lever still cycled or the launcher was loaded; it follows as soon as that is done.</summary>
    private bool reloadsNext;

    public override void OnShootButtonDown()
    {
        if (!controls.canShoot || !equippedGun.IsAlive()) return;
        if (isReloading && traits.TriggerEndsReload && currentBulletCount > 0) equippedGun.gunAnim.SetTrigger("SkipReload");
        EndInspection();
        reloadsNext = false;
        shootButtonET.highlighted = true;
        equippedGun.ControlGunAnimLayer(1, 1, 0.5f);
        base.OnShootButtonDown();
    }

    public override void OnShootButtonUp()
    {
        base.OnShootButtonUp();
        shootButtonET.highlighted = false;
        if (equippedGun.IsAlive()) equippedGun.ControlGunAnimLayer(1, 0, 0.5f);
    }

    public override void OnSecondaryFire()
    {
        if (!controls.canToggleAccessory) return;
        EndInspection();
        base.OnSecondaryFire();
        // Loading tilts the gun, which would fill the magnified view. It comes back up if the aim button is still down.
        if (specialZoom && isReloading) StopAiming();
    }

    public override void ChangeFiringMode()
    {
        if (!controls.canChangeFireMode || !equippedGun.IsAlive()) return;
        base.ChangeFiringMode();
        UpdateFiringModeUI();
    }

    private void ShowShot()
    {
        GunObject gun = equippedGun!;
        // Blocks other actions while the bolt, pump or lever cycles.
        if (gun.gunshotClip is not null) isReloading = true;
        gun.ShowShot(currentBulletCount, FinishReload);
        hands?.Fire();
        UpdateAmmoUI();
        UpdateCrosshair(hipFireCrosshairSpread, true);
    }

    public override void OnReloadButton()
    {
        reloadsNext = isReloading && !reloadButton.highlighted && currentBulletCount < magazineMaxBulletCount;
        if (!canReload || !controls.canReload) return;
        StopAiming();
        EndInspection();
        isReloading = reloadButton.highlighted = true;
        bool empty = currentBulletCount == 0;
        float seconds = equippedGun!.ShowReload(empty);
        if (traits.IsThrown) hands?.Draw(); else hands?.Reload(empty);
        waitForReloadCompleteCorou?.Stop();
        // A round-by-round reload is ended by its animation.
        if (!traits.LoadsSingleRounds) waitForReloadCompleteCorou = StartRoutine(FinishReloadAfter(seconds));
    }

    private IEnumerator FinishReloadAfter(float seconds)
    {
        yield return new WaitSeconds(seconds);
        currentBulletCount = magazineMaxBulletCount;
        FinishReload();
    }

    /// <summary>Fills the gun at once. An action that is locked open closes.</summary>
    public void ResetPvPVariables()
    {
        if (!equippedGun.IsAlive()) return;
        if (currentBulletCount == 0 && !isReloading)
        {
            EndInspection();
            equippedGun.ShowAtRest(empty: false);
        }
        equippedGun.ToggleBulletChainEvent();
        currentBulletCount = magazineMaxBulletCount;
        UpdateAmmoUI();
    }

    public override bool LoadRound()
    {
        bool hasRoom = base.LoadRound();
        UpdateAmmoUI();
        return hasRoom;
    }

    public override void FinishReload()
    {
        base.FinishReload();
        reloadButton.highlighted = false;
        UpdateAmmoUI();
    }

    private void Inspect()
    {
        if (!controls.canInspect) { EndInspection(); return; }
        StopAiming();
        if (!equippedGun.IsAlive() || isReloading || isInspecting || equippedGun.gunInspectClip is null) return;
        isInspecting = true;
        inspectGunButton.highlighted = true;
        equippedGun.ShowInspection(currentBulletCount == 0, EndInspection);
    }

    private void EndInspection()
    {
        isInspecting = false;
        inspectGunButton.highlighted = false;
    }

    protected override float AccumulatedRecoil => equippedGun?.liveStats.recoil ?? 0;

    private static float HipSpreadFactor(GunObject gun) => gun.liveStats.reducedHipFireSpread ? ReducedSpread : 1;

    protected override void DoRecoil()
    {
        GunObject gun = equippedGun!;
        if (gun.recoilMapping?.GetValue(ControllerState.FPS) is not { } pattern) return;
        bool aims = isZooming || isZooming2;
        ApplySpread(pattern, aims ? 0 : gun.liveStats.recoil * HipSpreadFactor(gun));
        Vector2 kick = pattern.FetchRecoil(ref recoilIndex);
        ApplyRecoil(pattern, new(Normalized(kick.X), Normalized(kick.Y)), equippedGunRecoilDuration,
            equippedGunRecoilDuration + (isZooming ? additiveZoomRecoilDuration : 0));
        static float Normalized(float degrees) => MathF.Abs(degrees) >= LargestKick ? MathF.Abs(degrees) / 100 : degrees;
    }
}
