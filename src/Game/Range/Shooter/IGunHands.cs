using Tolerance.Game.Guns;

namespace Tolerance.Game;

/// <summary>The first-person hands that hold and operate the gun on a range.</summary>
public interface IGunHands
{
    /// <summary>The gun's parent. Its pose is the gun's in camera space, before the hands' animation.</summary>
    Transform holder { get; }
    /// <summary>Aiming down sights, which steadies the hands.</summary>
    bool aims { set; }

    void Hold(GunObject gun);
    void Drop();
    void Draw();
    void Fire();
    /// <param name="empty">The last cartridge has been fired.</param>
    void Reload(bool empty);
    /// <summary>Reloads the underbarrel launcher.</summary>
    void LoadLauncher();
}
