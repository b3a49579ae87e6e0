namespace Tolerance.Game.Guns;

/// <summary>Guns with a tube below the barrel: cartridges go in one by one, and a pump or a lever throws out the spent case.</summary>
public abstract class GunSimulator_Tube : GunSimulator
{
    public override void Initialize()
    {
        base.Initialize();
        Offer();
    }

    /// <summary>The first cartridge goes into an empty gun.</summary>
    public void EmptyShotgunReload() => holder?.LoadRound();
    public void EmptyShotgunReloadComplete() => gun.gunAnim.SetTrigger("Reload");
    /// <summary>A cartridge went into the tube. The next one follows until it is full.</summary>
    public void OnShotgunReload() => gun.gunAnim.SetTrigger(holder?.LoadRound() ?? false ? "Reload" : "FinishReload");
    public void FinishReload()
    {
        holder?.FinishReload();
        Offer();
    }
    public void OnPumpBack() => holder?.ThrowShell();

    public override void FollowClip() => Offer();
    public override void ChargePulledEvent()
    {
        base.ChargePulledEvent();
        Offer();
    }

    /// <summary>A hand has pushed the cartridge in that it held ready.</summary>
    public override void ReloadEvent()
    {
        holder?.LoadRound();
        gun.LoadEvent();
        TellOfWork();
        Offer();
    }

    /// <summary>Holds the next cartridge ready before the gate, while there is room for it.</summary>
    private void Offer()
    {
        if (shooter is not GunSimShootingController { isReloading: false } owner) return;
        gun.mechanism.Stop(Moves.Load);
        gun.mechanism.Set(Moves.Load, owner.currentBulletCount < owner.magazineMaxBulletCount ? 1 : 0);
    }
}
