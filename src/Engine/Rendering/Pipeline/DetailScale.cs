using System.Numerics;

namespace Tolerance.Engine.Gpu;

/// <summary>How exact things must be drawn to look right: to half a pixel, at their distance.</summary>
/// <param name="PixelsAtOne">How many pixels a metre covers at a distance of a metre.</param>
internal readonly record struct DetailScale(Vector3 Eye, float PixelsAtOne)
{
    public float Allowed(Bounds bounds) => 0.5f * Vector3.Distance(Eye, Vector3.Clamp(Eye, bounds.Min, bounds.Max)) / PixelsAtOne;
}
