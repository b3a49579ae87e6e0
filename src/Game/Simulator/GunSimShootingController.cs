using Tolerance.Engine.UI;
using Tolerance.Game.Guns;

namespace Tolerance.Game;

/// <summary>Fires the simulator's gun, from its trigger or from the on-screen button.</summary>
public sealed class GunSimShootingController : ShootingSystem
{
    public Button shootButton = null!;

    public override void EquipGun(GunObject? _gun)
    {
        OnShootButtonUp(); // or the next gun would fire by itself
        base.EquipGun(_gun);
    }

    /// <summary>Stops firing and reloading, and unequips the gun.</summary>
    public void PutAway()
    {
        OnShootButtonUp();
        fireModeCorou?.Stop();
        secondaryFireCorou?.Stop();
        (fireModeCorou, secondaryFireCorou, equippedGun, isReloading) = (null, null, null, false);
        OnReloadFinishCallBack(GunSimulatorManager.instance.reloadButton);
        ResetContinuousShotProgress();
    }

    public override void OnShootButtonDown()
    {
        if (!equippedGun.IsAlive()) return;
        // A shot ends the reload of a tube with the shell that is going in.
        if (isReloading && traits.LoadsSingleRounds) equippedGun.gunAnim.SetTrigger("FinishReload");
        base.OnShootButtonDown();
        shootButton.highlighted = true;
        equippedGun.ControlGunAnimLayer(1, 1, 0.5f);
    }

    public override void OnShootButtonUp()
    {
        base.OnShootButtonUp();
        shootButton.highlighted = false;
        if (equippedGun.IsAlive()) equippedGun.ControlGunAnimLayer(1, 0, 0.5f);
    }

    public override void ChangeFiringMode()
    {
        base.ChangeFiringMode();
        StartRoutine(GunSimulatorManager.instance.UpdateFiringModeUI());
    }

    /// <summary>Refills the gun instantly: a magazine was inserted manually, or the next blade is drawn.</summary>
    public override void OnReloadButton()
    {
        base.OnReloadButton();
        GunSimulatorManager.instance.UpdateAmmoUI();
    }

    public override bool LoadRound()
    {
        bool hasRoom = base.LoadRound();
        GunSimulatorManager.instance.UpdateAmmoUI();
        return hasRoom;
    }

    public void OnReloadStartCallBack(Button reloadButton) => reloadButton.highlighted = true;
    public void OnReloadFinishCallBack(Button reloadButton) => reloadButton.highlighted = false;

    public override void FinishReload()
    {
        base.FinishReload();
        OnReloadFinishCallBack(GunSimulatorManager.instance.reloadButton);
        GunSimulatorManager.instance.UpdateAmmoUI();
    }
}
