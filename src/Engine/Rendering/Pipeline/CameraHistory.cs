using System.Numerics;

namespace Tolerance.Engine.Gpu;

/// <summary>Tracks a camera from frame to frame, for TAA and motion blur.</summary>
internal sealed class CameraHistory
{
    /// <summary>A larger turn or jump counts as a camera cut and invalidates the history.</summary>
    private const float MinCosine = 0.8f, MaxJumpMetres = 2;

    private Camera? camera;
    private Matrix4x4 viewProjection;
    private Vector3 eye, forward;

    public Reprojection Reprojection { get; private set; }
    /// <summary>False on the first frame and after a cut.</summary>
    public bool IsValid { get; private set; }
    public bool HasMoved { get; private set; }

    /// <summary>Call once per rendered frame.</summary>
    public void Update(Camera current)
    {
        var view = current.worldToCamera;
        var (newViewProjection, position, direction) = (view * current.projection, current.transform.position, current.transform.forward);
        IsValid = camera == current && Vector3.Dot(direction, forward) > MinCosine && Vector3.DistanceSquared(position, eye) < MaxJumpMetres * MaxJumpMetres;
        HasMoved = IsValid && newViewProjection != viewProjection;
        if (!Matrix4x4.Invert(view, out var toWorld)) return;
        var m = toWorld * viewProjection;
        Reprojection = new(new(m.M11, m.M21, m.M31, m.M41), new(m.M12, m.M22, m.M32, m.M42), new(m.M14, m.M24, m.M34, m.M44));
        (camera, viewProjection, eye, forward) = (current, newViewProjection, position, direction);
    }

    public void Reset() => camera = null;
}

/// <summary>The x, y and w rows of the matrix from current view space to the previous frame's clip space.</summary>
internal readonly record struct Reprojection(Vector4 X, Vector4 Y, Vector4 W)
{
    public void Set(GpuProgram program) => program.Set("reprojection", [X, Y, W]);
}
