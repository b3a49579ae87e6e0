namespace Tolerance.Game.Guns;

/// <summary>Guns with a tube below the barrel: cartridges go in one by one, and a pump or a lever throws out the spent case.</summary>
public sealed class GunSimulator_Tube : GunSimulator
{
    /// <summary>The first cartridge goes into an empty gun.</summary>
    public void EmptyShotgunReload() => holder?.LoadRound();
    public void EmptyShotgunReloadComplete() => gun.gunAnim.SetTrigger("Reload");
    /// <summary>A cartridge went into the tube. The next one follows until it is full.</summary>
    public void OnShotgunReload() => gun.gunAnim.SetTrigger(holder?.LoadRound() ?? false ? "Reload" : "FinishReload");
    public void FinishReload() => holder?.FinishReload();
    public void OnPumpBack() => holder?.ThrowShell();
}
