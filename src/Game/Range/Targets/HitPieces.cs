using System.Numerics;

namespace Tolerance.Game;

/// <summary>What some targets are made of. Each hit takes a piece, whatever the gun.</summary>
public abstract class HitPieces : Component
{
    public abstract int Count { get; }
    /// <summary>Gives each piece a hit zone of the target's own.</summary>
    public abstract void Attach(ShootingRangeTarget target);
    /// <summary>Makes the target whole again.</summary>
    public abstract void Restore();
    /// <param name="at">Where it was struck, and which way the blow went.</param>
    public abstract void KnockOff(Vector3 at, Vector3 way);
}
