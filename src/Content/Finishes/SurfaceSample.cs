using System.Numerics;

namespace Tolerance.Content.Finishes;

/// <summary>A finish's surface properties at one texel. Height is in millimetres; Emission is a fraction of the finish's emission colour.</summary>
public struct SurfaceSample
{
    public Vector3 Color;
    public float Metallic, Smoothness, Height, Emission;

    /// <summary>Blends a colour over the current one.</summary>
    public void Blend(Vector3 color, float amount) => Color = Vector3.Lerp(Color, color, amount);

    public void Shade(float factor) => Color *= factor;
}

/// <summary>Evaluates a pattern at one point. The sample comes in with the finish's default metallic and smoothness values.</summary>
public delegate void Pattern(in PatternPoint point, Vector3[] colors, ref SurfaceSample paint);
