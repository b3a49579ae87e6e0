using System.Numerics;

namespace Tolerance.Game;

/// <summary>The pieces of a breakable target. Each hit removes one, whatever the gun.</summary>
public abstract class HitPieces : Component
{
    public abstract int Count { get; }
    /// <summary>Gives each piece a hit zone owned by the target.</summary>
    public abstract void Attach(ShootingRangeTarget target);
    /// <summary>Makes the target whole again.</summary>
    public abstract void Restore();
    /// <param name="at">The hit position.</param>
    public abstract void KnockOff(Vector3 at, Vector3 direction);
}
