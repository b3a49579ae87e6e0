using Tolerance.Engine.UI;
using Tolerance.Game.Guns;

namespace Tolerance.Game;

/// <summary>Fires the gun that hangs in the simulator, by its own trigger or by the screen's.</summary>
public sealed class GunSimShootingController : ShootingSystem
{
    public Button shootButton = null!, reloadButton = null!;
    /// <summary>What the gun shows after a press, a shot or a reload.</summary>
    public event Action? Changed;

    public override void EquipGun(GunObject? _gun)
    {
        OnShootButtonUp(); // or the next gun would fire by itself
        base.EquipGun(_gun);
    }

    /// <summary>The gun is taken away.</summary>
    public void PutAway()
    {
        OnShootButtonUp();
        fireModeCorou?.Stop();
        secondaryFireCorou?.Stop();
        (fireModeCorou, secondaryFireCorou, equippedGun, isReloading) = (null, null, null, false);
        ResetContinuousShotProgress();
    }

    public override void OnShootButtonDown()
    {
        if (!equippedGun.IsAlive() || !equippedGun.simulator.canFire) return;
        // A shot ends the loading of a tube.
        if (isReloading && habits.IsFedByHand) equippedGun.gunAnim.SetTrigger("SkipReload");
        base.OnShootButtonDown();
        equippedGun.ControlGunAnimLayer(1, 1, 0.5f);
        shootButton.marked = true;
    }

    public override void OnShootButtonUp()
    {
        base.OnShootButtonUp();
        if (equippedGun.IsAlive()) equippedGun.ControlGunAnimLayer(1, 0, 0.5f);
        shootButton.marked = false;
    }

    public override void ChangeFiringMode()
    {
        base.ChangeFiringMode();
        Changed?.Invoke();
    }

    /// <summary>The next blade is drawn.</summary>
    public override void OnReloadButton()
    {
        base.OnReloadButton();
        Changed?.Invoke();
    }

    public override bool LoadRound()
    {
        bool hasRoom = base.LoadRound();
        Changed?.Invoke();
        return hasRoom;
    }

    public void OnReloadStartCallBack() => reloadButton.marked = true;
    public override void FinishReload()
    {
        base.FinishReload();
        reloadButton.marked = false;
        Changed?.Invoke();
    }
}
