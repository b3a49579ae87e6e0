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
        OnReloadFinishCallBack();
        ResetContinuousShotProgress();
    }

    public override void OnShootButtonDown()
    {
        if (!equippedGun.IsAlive()) return;
        // A shot ends the loading of a tube.
        if (isReloading && habits.IsFedByHand) equippedGun.gunAnim.SetTrigger("SkipReload");
        base.OnShootButtonDown();
        shootButton.marked = true;
    }

    public override void OnShootButtonUp()
    {
        base.OnShootButtonUp();
        shootButton.marked = false;
    }

    public override void ChangeFiringMode()
    {
        base.ChangeFiringMode();
        Changed?.Invoke();
    }

    /// <summary>Fills the gun at once: a magazine was pushed in by hand, or the next blade is drawn.</summary>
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
    public void OnReloadFinishCallBack() => reloadButton.marked = false;

    public override void FinishReload()
    {
        base.FinishReload();
        OnReloadFinishCallBack();
        Changed?.Invoke();
    }
}
