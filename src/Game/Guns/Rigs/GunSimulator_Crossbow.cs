namespace Tolerance.Game.Guns;

/// <summary>A shot lets the string go. It stays so until a hand draws it and lays on the next arrow.</summary>
public sealed class GunSimulator_Crossbow : GunSimulator
{
    /// <summary>The string is caught, and an arrow lies before it.</summary>
    public override void ReloadEvent()
    {
        shooter?.OnReloadButton();
        gun.bulletChainController?.ToggleAllBullet(true);
        gun.LoadEvent();
        TellOfWork();
    }
}
