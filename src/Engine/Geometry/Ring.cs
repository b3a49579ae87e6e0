using System.Numerics;

namespace Tolerance.Engine.Geometry;

/// <summary>One cross-section of a loft: centre, tilt of its plane in degrees, half length, half width, squareness.</summary>
public readonly record struct Ring(float X, float Y, float Tilt, float Length, float Width, float Square = 2.4f)
{
    /// <summary>The point on the outline (a superellipse) in a direction whose x is along the ring's length and y across it.</summary>
    /// <param name="raised">An offset along the outline's normal.</param>
    public Vector3 At(Vector2 direction, float raised = 0)
    {
        float along = Length * Power(direction.X, 2 / Square), across = Width * Power(direction.Y, 2 / Square);
        if (raised != 0)
        {
            Vector2 normal = Vector2.Normalize(new(Power(along / Length, Square - 1) / Length, Power(across / Width, Square - 1) / Width));
            (along, across) = (along + normal.X * raised, across + normal.Y * raised);
        }
        (float sine, float cosine) = MathF.SinCos(Tilt * MathF.PI / 180);
        return new(X + along * cosine, Y + along * sine, across);
        static float Power(float x, float e) => MathF.Sign(x) * MathF.Pow(MathF.Abs(x), e);
    }

    /// <summary>The ring moved past its end of the loft and shrunk, to form a rounded cap.</summary>
    /// <param name="path">From the loft's first ring to its last.</param>
    /// <param name="sign">-1 at the first ring, 1 at the last.</param>
    /// <param name="progress">Progress through the cap, from 0 to 1.</param>
    public Ring Rolled(Vector2 path, int sign, float radius, float progress)
    {
        (float tiltSine, float tiltCosine) = MathF.SinCos(Tilt * MathF.PI / 180);
        (float sine, float cosine) = MathF.SinCos(MathF.PI / 2 * progress);
        var normal = new Vector2(-tiltSine, tiltCosine);
        if (Vector2.Dot(normal, path) < 0) normal = -normal;
        return this with
        {
            X = X + normal.X * sign * radius * sine, Y = Y + normal.Y * sign * radius * sine,
            Length = Length - radius * (1 - cosine), Width = Width - radius * (1 - cosine),
        };
    }

    /// <summary>Catmull-Rom interpolation from one key to the next.</summary>
    public static Ring Interpolate(IReadOnlyList<Ring> keys, int from, float t)
    {
        Ring a = keys[Math.Max(from - 1, 0)], b = keys[from], c = keys[from + 1], d = keys[Math.Min(from + 2, keys.Count - 1)];
        return new(Curve(r => r.X), Curve(r => r.Y), Curve(r => r.Tilt), Curve(r => r.Length), Curve(r => r.Width), Curve(r => r.Square));

        float Curve(Func<Ring, float> f) => 0.5f * (2 * f(b) + (f(c) - f(a)) * t +
            (2 * f(a) - 5 * f(b) + 4 * f(c) - f(d)) * t * t + (3 * f(b) - f(a) - 3 * f(c) + f(d)) * t * t * t);
    }

    /// <summary>Whether lofting the keys in order would face the triangles inwards: keys may run up or down.</summary>
    public static bool IsInsideOut(IReadOnlyList<Ring> keys)
    {
        Vector2 path = Path(keys), along = Outline.Direction(keys[0].Tilt * MathF.PI / 180);
        return along.X * path.Y - along.Y * path.X > 0;
    }
    public static Vector2 Path(IReadOnlyList<Ring> keys) => new(keys[^1].X - keys[0].X, keys[^1].Y - keys[0].Y);
}
