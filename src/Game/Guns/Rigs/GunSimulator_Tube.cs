namespace Tolerance.Game.Guns;

/// <summary>Guns with a tube magazine: rounds are loaded one at a time, and a pump or lever ejects the spent case.</summary>
public abstract class GunSimulator_Tube : GunSimulator
{
    public override void Initialize()
    {
        base.Initialize();
        ReadyNextRound();
    }

    /// <summary>The first cartridge goes into an empty gun.</summary>
    public void EmptyShotgunReload() => holder?.LoadRound();
    public void EmptyShotgunReloadComplete() => gun.gunAnim.SetTrigger("Reload");
    /// <summary>A cartridge went into the tube. The next one follows until it is full.</summary>
    public void OnShotgunReload() => gun.gunAnim.SetTrigger(holder?.LoadRound() ?? false ? "Reload" : "FinishReload");
    public void FinishReload()
    {
        holder?.FinishReload();
        ReadyNextRound();
    }
    public void OnPumpBack() => holder?.ThrowShell();

    public override void SyncAfterClip() => ReadyNextRound();
    public override void ChargePulledEvent()
    {
        base.ChargePulledEvent();
        ReadyNextRound();
    }

    /// <summary>The player has pushed the waiting round in.</summary>
    public override void ReloadEvent()
    {
        holder?.LoadRound();
        gun.LoadEvent();
        NotifyStateChanged();
        ReadyNextRound();
    }

    /// <summary>Shows the next round at the loading gate, unless the tube is full.</summary>
    private void ReadyNextRound()
    {
        if (shooter is not GunSimShootingController { isReloading: false } owner) return;
        gun.mechanism.Stop(Moves.Load);
        gun.mechanism.Set(Moves.Load, owner.currentBulletCount < owner.magazineMaxBulletCount ? 1 : 0);
    }
}
