namespace Tolerance.Game;

/// <summary>What the player may do on a range.</summary>
public sealed record FPSControlsBool(bool canSwipe = true, bool canShoot = true, bool canReload = true, bool canADS1 = true, bool canADS2 = true,
    bool canZoom = true, bool canChangeFireMode = true, bool canMove = true, bool canInspect = true, bool canToggleAccessory = true)
{
    public static readonly FPSControlsBool All = new(), Nothing = new(false, false, false, false, false, false, false, false, false, false),
        /// <summary>Everything but moving, as in a timed run.</summary>
        Standing = new(canMove: false);
}
