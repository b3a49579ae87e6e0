using System.Numerics;

namespace Tolerance.Engine.Gpu;

/// <summary>Tracks where dynamic shadows can fall, so that other lightmapped meshes can skip the shadow lookup.</summary>
internal sealed class ShadowCoverage
{
    /// <summary>How far filtering widens a shadow, in the light's clip space.</summary>
    private const float FilterMargin = 0.01f;

    private readonly List<Bounds> casters = []; // in the light's clip space
    private Matrix4x4 shadowMatrix;
    private Frustum frustum;
    private bool isEmpty, isSun;

    public void Update(ReadOnlySpan<Renderer> renderers, in Matrix4x4 matrix, Light? key)
    {
        (isEmpty, isSun, shadowMatrix, frustum) = (key == null || renderers.IsEmpty, key?.type == LightType.Sun, matrix, new(matrix));
        casters.Clear();
        if (!isSun) return;
        foreach (var caster in renderers)
        {
            var projected = caster.bounds.Transform(matrix);
            casters.Add(new(projected.Min - new Vector3(FilterMargin), projected.Max + new Vector3(FilterMargin)));
        }
    }

    /// <summary>Whether a dynamic shadow may fall within these world bounds.</summary>
    public bool Overlaps(Bounds bounds)
    {
        if (isEmpty || !frustum.Intersects(bounds)) return false;
        if (!isSun) return true;
        var projected = bounds.Transform(shadowMatrix);
        foreach (var caster in casters)
            if (caster.Min.X < projected.Max.X && caster.Max.X > projected.Min.X
                && caster.Min.Y < projected.Max.Y && caster.Max.Y > projected.Min.Y && caster.Min.Z < projected.Max.Z)
                return true;
        return false;
    }
}
