using System.Numerics;

namespace Tolerance.Engine.Gpu;

/// <summary>Turns a screen-space error into the geometric error that a mesh may have, given its distance and how much depth of field blurs it.</summary>
/// <param name="PixelsAtOne">Pixels per metre at a distance of one metre.</param>
/// <param name="PixelError">The allowed error in pixels.</param>
/// <param name="Focus">See <see cref="DepthOfFieldPass.FocusOf"/>.</param>
internal readonly record struct LodSelector(Vector3 Eye, float PixelsAtOne, float PixelError, bool IsOrthographic, Vector4 Focus)
{
    /// <summary>Blur in pixels beyond which detail maps are invisible.</summary>
    private const float MaxDetailBlur = 7;

    /// <summary>
    /// A skinned mesh whose bounds are within the first distance counts as the second: first-person arms surround the camera, yet are mostly farther away
    /// or at the screen's edge.
    /// </summary>
    private const float ArmsReach = 0.25f, ArmsDistance = 3.4f;

    /// <summary>In metres.</summary>
    public float MaxError(Bounds bounds, Mesh mesh)
    {
        var distance = DistanceTo(bounds);
        if (mesh.Skin != null && distance < ArmsReach) distance = ArmsDistance;
        // Errors show most on people, whose clothes are shaded by their folds, and on the long straight edges of walls and terrain.
        float allowed = PixelError * (mesh.Skin != null ? 0.7f : mesh.IsEnvironment ? 1 : 1.4f);
        return MathF.Max(allowed, Blur(distance) / 12) * (IsOrthographic ? 1 : distance) / PixelsAtOne;
    }

    public bool ShowsDetailMap(Bounds bounds) => Blur(DistanceTo(bounds)) < MaxDetailBlur;

    private float DistanceTo(Bounds bounds) => Vector3.Distance(Eye, Vector3.Clamp(Eye, bounds.Min, bounds.Max));
    private float Blur(float distance) => Focus.X > 0 ? Math.Clamp((distance - Focus.X) / MathF.Max(distance, 0.01f) * Focus.Y, 0, Focus.Z) : 0;
}
