using System.Collections;
using System.Numerics;
using Tolerance.Game.Guns;
using VantorFPSRuntime;
using VantorFPSRuntime.SystemModules.ControllerSystems;

namespace Tolerance.Game;

// What the player does with the gun in his hands, and how it answers.
public sealed partial class FPSController
{
    /// <summary>Seconds that a kick lasts longer while aiming.</summary>
    private const float additiveZoomRecoilDuration = 0.05f;
    /// <summary>Tables give strong kicks in hundredths.</summary>
    private const float LargestKick = 10;
    private const float ReducedSpread = 0.1f;

    public override void OnShootButtonDown()
    {
        if (!controls.canShoot || !equippedGun.IsAlive()) return;
        if (isReloading && habits.IsFedByHand && currentBulletCount > 0) equippedGun.gunAnim.SetTrigger("SkipReload");
        EndInspection();
        shootButtonET.marked = true;
        equippedGun.ControlGunAnimLayer(1, 1, 0.5f);
        base.OnShootButtonDown();
    }

    public override void OnShootButtonUp()
    {
        base.OnShootButtonUp();
        shootButtonET.marked = false;
        if (equippedGun.IsAlive()) equippedGun.ControlGunAnimLayer(1, 0, 0.5f);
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
        bool empty = currentBulletCount == 0 && gun.gunMagEmptyClip is not null;
        if (gun.gunshotClip is { } worked)
        {
            // Nothing else can be done until the bolt, the pump or the lever is back.
            isReloading = true;
            gun.PlayGunAnim(worked, () =>
            {
                isReloading = false;
                if (empty) gun.PlayGunAnim("Empty");
            });
        }
        else gun.PlayGunAnim(empty ? "Empty" : gunBoltAnimString);
        gun.bulletChainController?.VisuallyExpendBullet(currentBulletCount);
        hands?.Fire();
        UpdateAmmoUI();
        UpdateCrosshair(hipFireCrosshairSpread, true);
    }

    public override void OnReloadButton()
    {
        if (!equippedGun.IsAlive() || isReloading || !controls.canReload) return;
        if (habits.IsThrown) { base.OnReloadButton(); UpdateAmmoUI(); hands?.Draw(); return; }
        if (habits.IsFedByHand && currentBulletCount >= magazineMaxBulletCount) return;
        StopAiming();
        EndInspection();
        if (equippedGun.reloadClip is not { } load) { base.OnReloadButton(); UpdateAmmoUI(); return; }
        isReloading = true;
        bool empty = currentBulletCount == 0;
        equippedGun.PlayGunAnim(empty && !habits.LoadsAlikeWhenEmpty ? load.name + "_Empty" : load.name);
        hands?.Reload(empty);
        reloadButton.marked = true;
        waitForReloadCompleteCorou?.Stop();
        // Guns that are fed by hand say themselves when they are full.
        if (habits.IsFedByHand) return;
        float seconds = empty ? MathF.Max(load.length, equippedGun.gunAnim.GetClipLength(load.name + "_Empty")) : load.length;
        waitForReloadCompleteCorou = StartRoutine(LoadLater(seconds));
    }

    /// <summary>It takes both hands, and the gun from the eye.</summary>
    private void LoadLauncher()
    {
        StopAiming();
        hands?.LoadLauncher();
    }

    private IEnumerator LoadLater(float seconds)
    {
        yield return new WaitSeconds(seconds);
        currentBulletCount = magazineMaxBulletCount;
        FinishReload();
    }

    public void ResetPvPVariables()
    {
        currentBulletCount = magazineMaxBulletCount;
        equippedGun?.bulletChainController?.ToggleAllBullet(true);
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
        reloadButton.marked = false;
        UpdateAmmoUI();
    }

    private void Inspect()
    {
        if (!controls.canInspect) { EndInspection(); return; }
        StopAiming();
        if (!equippedGun.IsAlive() || isReloading || isInspecting || equippedGun.gunInspectClip is not { } clip) return;
        isInspecting = true;
        inspectGunButton.marked = true;
        equippedGun.PlayGunAnim(clip, EndInspection);
    }

    private void EndInspection()
    {
        isInspecting = false;
        inspectGunButton.marked = false;
    }

    protected override float AccumulatedRecoil => equippedGun?.liveStats.recoil ?? 0;

    protected override void DoRecoil()
    {
        GunObject gun = equippedGun!;
        if (gun.recoilMapping?.GetValue(ControllerState.FPS) is not { } pattern) return;
        bool aims = isZooming || isZooming2;
        Stray(pattern, aims ? 0 : gun.liveStats.recoil * (gun.liveStats.reducedHipFireSpread || gun.itemID == GunID.MP5 ? ReducedSpread : 1));
        Vector2 kick = pattern.FetchRecoil(ref recoilIndex);
        Kick(pattern, new(Tamed(kick.X), Tamed(kick.Y)), equippedGunRecoilDuration, equippedGunRecoilDuration + (isZooming ? additiveZoomRecoilDuration : 0));
        static float Tamed(float degrees) => MathF.Abs(degrees) >= LargestKick ? MathF.Abs(degrees) / 100 : degrees;
    }
}
