using System.Numerics;

namespace Tolerance.Content.Finishes;

/// <summary>What a finish is like at one spot. Height is in millimetres; Glow is the share of the finish's own light.</summary>
public struct Paint
{
    public Vector3 Color;
    public float Metal, Smooth, Height, Glow;

    /// <summary>Lays a colour over what is there.</summary>
    public void Cover(Vector3 color, float amount) => Color = Vector3.Lerp(Color, color, amount);

    public void Shade(float factor) => Color *= factor;
}

/// <summary>Paints one spot with the colours of the finish. The paint arrives with the finish's own metal and smoothness.</summary>
public delegate void Pattern(in Spot spot, Vector3[] colors, ref Paint paint);
