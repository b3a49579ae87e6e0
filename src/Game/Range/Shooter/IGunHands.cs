using Tolerance.Game.Guns;

namespace Tolerance.Game;

/// <summary>The player's own hands, which hold the gun on a range and work it.</summary>
public interface IGunHands
{
    /// <summary>What the gun hangs from. Its place is the gun's, seen from the eye, apart from what the hands do with it.</summary>
    Transform holder { get; }
    /// <summary>Whether the eye is behind the sights: the hands are steadier then.</summary>
    bool aims { set; }

    void Hold(GunObject gun);
    void Drop();
    void Draw();
    void Fire();
    /// <param name="empty">The last cartridge has been fired.</param>
    void Reload(bool empty);
    /// <summary>The launcher below the barrel has been fired, and takes another grenade.</summary>
    void LoadLauncher();
}
