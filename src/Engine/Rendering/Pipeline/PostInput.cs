using System.Numerics;

namespace Tolerance.Engine.Gpu;

/// <summary>A view's HDR image with everything that post-processing needs.</summary>
/// <param name="IsTonemapped">The image is final and only needs copying.</param>
internal readonly record struct PostInput(GpuTarget Scene, bool IsTonemapped = false)
{
    /// <summary>Exposure, vignette, saturation, bloom strength.</summary>
    public Vector4 Grading { get; init; }
    /// <summary>The channel offset in the corners, in pixels.</summary>
    public float ChromaticAberration { get; init; }
    public Antialiasing Antialiasing { get; init; }
    public bool UsesTaa { get; init; }
    public bool UsesMotionBlur { get; init; }
    /// <summary>Whether the previous frame can be reprojected.</summary>
    public bool HasHistory { get; init; }
    public Reprojection Reprojection { get; init; }
    /// <summary>As in <see cref="FrameUniforms"/>.</summary>
    public Vector4 Clip { get; init; }
}
