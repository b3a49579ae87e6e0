using System.Numerics;

namespace Tolerance.Game;

/// <summary>The duel opponent's body with its gun, as its AI drives it. The legs follow from how the transform moves.</summary>
public abstract class DuelBody : Component
{
    /// <summary>Raises or lowers the gun, and sets its aim point.</summary>
    public abstract void Aim(bool raised, Vector3? at);
    /// <summary>The gun is all the way up.</summary>
    public abstract bool isRaised { get; }
    /// <summary>Where bullets leave the gun.</summary>
    public abstract Vector3 muzzle { get; }
    public abstract void Fire();
    /// <param name="direction">The bullet's direction.</param>
    public abstract void Flinch(Vector3 direction);
    public abstract void Fall(Vector3 direction);
    /// <summary>On its feet again, at its owner's place.</summary>
    public abstract void Stand();
    /// <summary>Routes hits on the body to the owner.</summary>
    public abstract void ReportTo(IHitOwner owner);
}
