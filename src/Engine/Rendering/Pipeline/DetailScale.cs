using System.Numerics;

namespace Tolerance.Engine.Gpu;

/// <summary>How exact things must be drawn to look right, at their distance and out of focus as they may be.</summary>
/// <param name="PixelsAtOne">How many pixels a metre covers at a distance of a metre.</param>
/// <param name="Exactness">Pixels by which a surface may stray.</param>
/// <param name="Flat">The view has no perspective: everything is as large as at a distance of a metre.</param>
/// <param name="Lens">What is sharp, and the blur in pixels far away, as the shaders have it.</param>
internal readonly record struct DetailScale(Vector3 Eye, float PixelsAtOne, float Exactness, bool Flat, Vector4 Lens)
{
    /// <summary>Blur in pixels beyond which the relief of a surface can't be seen.</summary>
    private const float HidesRelief = 7;

    /// <summary>
    /// Cloth is never drawn finer than at this distance: one's own arms, whose box reaches back past the eye, are mostly farther away or at the
    /// picture's rim.
    /// </summary>
    private const float Arms = 1.7f;

    /// <summary>How far a mesh may stray from its true shape, in metres.</summary>
    public float Allowed(Bounds bounds, Mesh mesh)
    {
        var distance = MathF.Max(DistanceTo(bounds), mesh.Skin != null ? Arms : 0);
        // One sees best that a long straight edge strays, as walls and land have them.
        return MathF.Max(mesh.IsBuilt ? Exactness : Exactness * 1.4f, Blur(distance) / 12) * (Flat ? 1 : distance) / PixelsAtOne;
    }

    public bool ShowsRelief(Bounds bounds) => Blur(DistanceTo(bounds)) < HidesRelief;

    private float DistanceTo(Bounds bounds) => Vector3.Distance(Eye, Vector3.Clamp(Eye, bounds.Min, bounds.Max));
    private float Blur(float distance) => Lens.X > 0 ? Math.Clamp((distance - Lens.X) / MathF.Max(distance, 0.01f) * Lens.Y, 0, Lens.Z) : 0;
}
