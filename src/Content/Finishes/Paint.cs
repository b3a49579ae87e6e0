using System.Numerics;

namespace Tolerance.Content.Finishes;

/// <summary>A finish's surface properties at one texel. Height is in millimetres; Emission is a fraction of the finish's emission colour.</summary>
public struct Paint
{
    public Vector3 Color;
    public float Metal, Smooth, Height, Glow;

    /// <summary>Blends a colour over the current one.</summary>
    public void Cover(Vector3 color, float amount) => Color = Vector3.Lerp(Color, color, amount);

    public void Shade(float factor) => Color *= factor;
}

/// <summary>Evaluates a pattern at one point. The sample comes in with the finish's default metallic and smoothness values.</summary>
public delegate void Pattern(in Spot spot, Vector3[] colors, ref Paint paint);
