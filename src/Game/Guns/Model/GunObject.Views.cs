using System.Numerics;

namespace Tolerance.Game.Guns;

/// <summary>How large the gun and its parts are, for those who look at them.</summary>
public sealed partial class GunObject
{
    /// <summary>What a camera needs to show a length of 1 across its picture with a long lens.</summary>
    private const float LensLength = 1.25f;
    private const float NearestLook = 0.3f;

    /// <summary>The middle of the simulator's orbit across and above the gun, and the camera's distance.</summary>
    public Vector2 simGunOffsetXY;
    public float simGunOffsetZ;

    // Framed around the present build, so a long silencer moves the camera back.
    private void FrameViews() => (simGunOffsetXY, simGunOffsetZ) = (new(0, bounds.Center.Y), MathF.Max(bounds.Size.Z * LensLength * 1.5f, NearestLook));

    /// <summary>The box around a fitted part in the gun's own space; none while nothing of it is seen.</summary>
    public Bounds? Measure(GunPartData part)
    {
        Bounds? size = null;
        Matrix4x4 toGun = transform.worldToLocal;
        foreach (Renderer renderer in part.renderers)
        {
            if (renderer is not MeshRenderer { mesh: { } mesh }) continue;
            Bounds own = mesh.bounds.Transform(renderer.transform.localToWorld * toGun);
            size = size?.Including(own) ?? own;
        }
        return size;
    }
}
