using System.Numerics;

namespace Tolerance.Game.Guns;

/// <summary>Cancels roll about the forward axis. Used on a scope's lens and camera, so the reticle stays level while the gun tilts to cycle the bolt.</summary>
public sealed class LensAlwaysUpright : Component
{
    private const float Steepest = 0.98f;

    protected override void LateUpdate()
    {
        Vector3 way = transform.forward;
        if (MathF.Abs(way.Y) < Steepest) transform.rotation = Angles.Look(way, Vector3.UnitY);
    }
}
