using System.Numerics;

namespace Tolerance.Game;

/// <summary>The body of an opponent, as his mind sees it. Its legs follow wherever it is moved.</summary>
public abstract class DuelBody : Component
{
    /// <summary>Whether the gun is at the shoulder, and what it points at.</summary>
    public abstract void Aim(bool raised, Vector3? at);
    /// <summary>Where bullets leave the gun.</summary>
    public abstract Vector3 muzzle { get; }
    public abstract void Fire();
    public abstract void Reload();
    /// <param name="way">How the bullet flew.</param>
    public abstract void Struck(Vector3 way);
    public abstract void Fall(Vector3 way);
    /// <summary>Tells the owner of what hits the body.</summary>
    public abstract void ReportTo(IHitOwner owner);
}
