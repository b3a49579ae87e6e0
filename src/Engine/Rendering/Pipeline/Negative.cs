using System.Numerics;

namespace Tolerance.Engine.Gpu;

/// <summary>A camera's light, and all that has to be known to make a picture of it.</summary>
/// <param name="IsDeveloped">It is a picture already.</param>
internal readonly record struct Negative(GpuTarget Light, bool IsDeveloped = false)
{
    /// <summary>Exposure, vignette, saturation, strength of the glow.</summary>
    public Vector4 Mood { get; init; }
    /// <summary>Pixels by which the corners' colours stray.</summary>
    public float Fringes { get; init; }
    /// <summary>How its stair steps are softened.</summary>
    public EdgeSmoothing Edges { get; init; }
    /// <summary>It is averaged with those before it.</summary>
    public bool IsAveraged { get; init; }
    /// <summary>What the view passes is smeared.</summary>
    public bool IsSmeared { get; init; }
    /// <summary>Whether the last picture shows the same place, and the way back into it.</summary>
    public bool GoesOn { get; init; }
    public WayBack Back { get; init; }
    /// <summary>As in <see cref="FrameData"/>.</summary>
    public Vector4 Clip { get; init; }
}
