using System.Numerics;

namespace Tolerance.Game.Guns;

/// <summary>Cancels roll about the forward axis. Used on a scope's lens and camera, so the reticle stays level while the gun tilts to cycle the bolt.</summary>
public sealed class LensAlwaysUpright : Component
{
    private const float MaxVertical = 0.98f;

    protected override void LateUpdate()
    {
        Vector3 forward = transform.forward;
        if (MathF.Abs(forward.Y) < MaxVertical) transform.rotation = Angles.Look(forward, Vector3.UnitY);
    }
}
