using System.Numerics;

namespace Tolerance.Game.Guns;

/// <summary>
/// Rolls about its own line of sight, so that it stands upright however the gun is tilted. A scope's glass does so, and the camera whose
/// picture it shows: the shooter's cross hairs stay level while he works the bolt.
/// </summary>
public sealed class LensAlwaysUpright : Component
{
    private const float Steepest = 0.98f;

    protected override void LateUpdate()
    {
        Vector3 way = transform.forward;
        if (MathF.Abs(way.Y) < Steepest) transform.rotation = Angles.Look(way, Vector3.UnitY);
    }
}
