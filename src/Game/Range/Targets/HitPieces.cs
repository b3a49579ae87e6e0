using System.Numerics;

namespace Tolerance.Game;

/// <summary>The pieces of a breakable target, each with a hit zone of its own. Each hit removes the piece that was hit, whatever the gun.</summary>
public abstract class HitPieces : Component
{
    public abstract int Count { get; }
    /// <summary>A piece that is still there.</summary>
    public abstract Collider? Remaining { get; }
    /// <summary>Makes the target the owner of the hit zones.</summary>
    public abstract void Attach(ShootingRangeTarget target);
    /// <summary>Makes the target whole again.</summary>
    public abstract void Restore();
    public abstract void KnockOff(Collider piece, Vector3 direction);
}
