namespace Tolerance.Game.Guns;

/// <summary>The string stays released after a shot until it is drawn again, which loads the next arrow.</summary>
public sealed class GunSimulator_Crossbow : GunSimulator
{
    /// <summary>The string has latched: loads an arrow.</summary>
    public override void ReloadEvent()
    {
        shooter?.OnReloadButton();
        gun.bulletChainController?.ToggleAllBullet(true);
        gun.LoadEvent();
        NotifyStateChanged();
    }
}
