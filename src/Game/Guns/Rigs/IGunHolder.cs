namespace Tolerance.Game.Guns;

/// <summary>Fires a gun and tracks its ammo. Receives callbacks from the gun's rig.</summary>
public interface IGunHolder
{
    /// <summary>Adds one round.</summary>
    /// <returns>Whether there is room for another.</returns>
    bool LoadRound();
    /// <summary>Ejects the spent case.</summary>
    void ThrowShell();
    /// <summary>The gun is closed and can be fired.</summary>
    void FinishReload();
}
