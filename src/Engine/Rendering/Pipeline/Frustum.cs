using System.Numerics;

namespace Tolerance.Engine.Gpu;

/// <summary>The six clip planes of a camera or a light, for culling.</summary>
internal readonly struct Frustum
{
    private readonly Vector4 left, right, bottom, top, near, far;

    public Frustum(in Matrix4x4 viewProjection)
    {
        var m = viewProjection;
        Vector4 x = new(m.M11, m.M21, m.M31, m.M41), y = new(m.M12, m.M22, m.M32, m.M42);
        Vector4 z = new(m.M13, m.M23, m.M33, m.M43), w = new(m.M14, m.M24, m.M34, m.M44);
        (left, right, bottom, top, near, far) = (w + x, w - x, w + y, w - y, w + z, w - z);
    }

    public bool Intersects(Bounds bounds)
    {
        Vector3 center = bounds.Center, half = bounds.Size / 2;
        return Inside(left, center, half) && Inside(right, center, half) && Inside(bottom, center, half) && Inside(top, center, half)
            && Inside(near, center, half) && Inside(far, center, half);
    }

    private static bool Inside(Vector4 plane, Vector3 center, Vector3 half)
    {
        var normal = new Vector3(plane.X, plane.Y, plane.Z);
        return Vector3.Dot(normal, center) + plane.W + Vector3.Dot(Vector3.Abs(normal), half) >= 0;
    }
}
