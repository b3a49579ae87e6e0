namespace Tolerance.Game.Guns;

/// <summary>Guns with a tube magazine: rounds are loaded one at a time, and a pump or lever ejects the spent case.</summary>
public abstract class GunSimulator_Tube : GunSimulator
{
    /// <summary>The first cartridge goes into an empty gun.</summary>
    public void EmptyShotgunReload() => holder?.LoadRound();
    public void EmptyShotgunReloadComplete() => gun.gunAnim.SetTrigger("Reload");
    /// <summary>A cartridge went into the tube. The next one follows until it is full.</summary>
    public void OnShotgunReload() => gun.gunAnim.SetTrigger(holder?.LoadRound() ?? false ? "Reload" : "FinishReload");
    public void FinishReload() => holder?.FinishReload();
    public void OnPumpBack() => holder?.ThrowShell();
}
