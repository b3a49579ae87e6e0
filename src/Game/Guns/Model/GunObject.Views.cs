using System.Numerics;

namespace Tolerance.Game.Guns;

/// <summary>Measurements of the gun and its parts, for camera framing.</summary>
public sealed partial class GunObject
{
    /// <summary>The simulator's camera distance per metre of the gun's length and height.</summary>
    private const float DistancePerLength = 1.82f, DistancePerHeight = 4;

    /// <summary>The simulator's orbit pivot (along the barrel, up) and camera distance.</summary>
    public Vector2 simGunOffsetXY;
    public float simGunOffsetZ;

    // Based on the current build's bounds, so a long suppressor moves the camera back, and so do the limbs of a bow, which point at it.
    private void UpdateOrbitFraming() => (simGunOffsetXY, simGunOffsetZ) = (new(bounds.Center.Z, bounds.Center.Y),
        MathF.Max(bounds.Size.Z * DistancePerLength, bounds.Size.Y * DistancePerHeight) + bounds.Size.X / 2);

    /// <summary>Bounds of an equipped part in gun space; null if it has no meshes yet.</summary>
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
