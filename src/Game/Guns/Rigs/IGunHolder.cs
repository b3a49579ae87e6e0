namespace Tolerance.Game.Guns;

/// <summary>Whoever fires a gun and counts its cartridges. The gun's rig tells him what happens in it.</summary>
public interface IGunHolder
{
    /// <summary>One more cartridge is in.</summary>
    /// <returns>Whether there is room for another.</returns>
    bool LoadRound();
    /// <summary>The spent case leaves the gun.</summary>
    void ThrowShell();
    /// <summary>The gun is closed and can be fired.</summary>
    void FinishReload();
}
