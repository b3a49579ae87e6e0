using System.Numerics;

namespace Tolerance.Content.Finishes;

/// <summary>2D signed distance functions, negative inside. Shapes are centred on the origin.</summary>
public static class Sdf2D
{
    public static float Disc(Vector2 at, float radius) => at.Length() - radius;

    /// <summary>A line segment with round caps and an optional taper.</summary>
    public static float Stroke(Vector2 at, Vector2 from, Vector2 to, float halfWidth, float endHalfWidth = -1)
    {
        Vector2 segment = to - from;
        float t = Math.Clamp(Vector2.Dot(at - from, segment) / segment.LengthSquared(), 0, 1);
        return (at - from - segment * t).Length() - (endHalfWidth < 0 ? halfWidth : float.Lerp(halfWidth, endHalfWidth, t));
    }

    public static float Path(Vector2 at, float halfWidth, params ReadOnlySpan<Vector2> points)
    {
        float nearest = float.MaxValue;
        for (int i = 1; i < points.Length; i++) nearest = MathF.Min(nearest, Stroke(at, points[i - 1], points[i], halfWidth));
        return nearest;
    }

    public static float Box(Vector2 at, Vector2 half)
    {
        Vector2 d = Vector2.Abs(at) - half;
        return Vector2.Max(d, Vector2.Zero).Length() + MathF.Min(MathF.Max(d.X, d.Y), 0);
    }

    /// <summary>A leaf from -length/2 to length/2 along x. Lobes above 0 notch its edge, as an oak's.</summary>
    public static float Leaf(Vector2 at, float length, float halfWidth, float lobes = 0)
    {
        float t = at.X / length + 0.5f;
        if (t is <= 0 or >= 1) return MathF.Max(MathF.Abs(at.X) - length / 2, 0) + MathF.Abs(at.Y);
        float width = halfWidth * MathF.Sin(MathF.PI * MathF.Pow(t, 0.8f));
        if (lobes > 0) width *= 0.72f + 0.38f * MathF.Cos(2 * MathF.PI * lobes * t);
        return (MathF.Abs(at.Y) - width) * 0.8f;
    }

    public static Vector2 Rotated(this Vector2 at, float turns)
    {
        (float sin, float cos) = MathF.SinCos(turns * 2 * MathF.PI);
        return new(at.X * cos - at.Y * sin, at.X * sin + at.Y * cos);
    }

    /// <summary>Triangle wave: 1 at integers, 0 halfway between them.</summary>
    public static float TriangleWave(float x) => MathF.Abs((x - MathF.Floor(x)) * 2 - 1);
}
