using System.Numerics;

namespace Tolerance.Engine.Geometry;

/// <summary>Standard hardware that many parts share, to real dimensions.</summary>
public static class StandardHardware
{
    public const float RailPitch = 10;

    /// <summary>An accessory rail starting at x, its underside at y = 0. Position it with <see cref="Part.At"/>.</summary>
    public static void Rail(this Part part, Substance material, float x, int teeth)
    {
        var length = teeth * RailPitch - 4.7f;
        part.Slab(material, Detail.Coarse ? Shape.Poly("-7.8,0 7.8,0 10,7.4 -10,7.4") : Shape.Rect(-7.8f, 0, 15.6f, 6.4f), x, x + length, 0.4f, Face.Front);
        var tooth = Detail.Coarse ? Shape.Poly("-10,7 10,7 8.8,9.5 -8.8,9.5")
            : Shape.Poly("-7.6,3.4 7.6,3.4 10.6,6.4 10.6,7.6 8.7,9.5 -8.7,9.5 -10.6,7.6 -10.6,6.4");
        var solid = Solids.Plate(tooth, x, x + 5.3f, 0.45f).Map(p => new(p.Z, p.Y, -p.X));
        for (var i = 0; i < teeth; i++) part.Add(solid.Copy(new(i * RailPitch, 0, 0)), material);
    }

    /// <summary>A round rod bent along a polyline in the side view, written in outline syntax.</summary>
    public static void Rod(this Part part, Substance material, float radius, string line)
    {
        var points = Outline.Parse(line, closed: false).Select(p => p.Position).ToArray();
        var sides = Detail.Coarse ? 6 : 14;
        var surface = new Surface();
        for (var i = 1; i < points.Length; i++)
            for (var k = 0; k < sides; k++) surface.Quad(At(i - 1, k), At(i - 1, k + 1), At(i, k + 1), At(i, k));
        for (var k = 0; k < sides; k++)
        {
            surface.Triangle(new(new(points[0], 0)), At(0, k + 1), At(0, k));
            surface.Triangle(new(new(points[^1], 0)), At(points.Length - 1, k), At(points.Length - 1, k + 1));
        }
        part.Add(surface, material);

        Point At(int i, int k)
        {
            var along = Vector2.Normalize(points[Math.Min(i + 1, points.Length - 1)] - points[Math.Max(i - 1, 0)]);
            var d = radius * Outline.Direction(MathF.Tau * (k % sides) / sides);
            return new(new(points[i].X - along.Y * d.X, points[i].Y + along.X * d.X, d.Y));
        }
    }

    /// <summary>A cross pin with domed ends.</summary>
    public static void Pin(this Part part, Substance material, float x, float y, float radius, float width) =>
        part.Plate(material, Shape.Circle(x, y, radius, 16), width, radius * 0.3f);

    /// <summary>A socket-head screw on the right side at depth z (negative: on the left side).</summary>
    public static void Screw(this Part part, Substance material, float x, float y, float z, float radius = 3)
    {
        float sign = MathF.Sign(z), outer = MathF.Abs(z) + radius * 0.35f;
        part.At(x, y, 0, () => part.Slab(material, Shape.Circle(0, 0, radius, 20), MathF.Abs(z) - 2, outer, radius * 0.18f, Face.Side,
            new Pocket(Shape.Circle(0, 0, radius * 0.55f, 6), radius * 0.6f)), yaw: sign < 0 ? 180 : 0);
    }

    /// <summary>A slotted screw, as on wooden grips.</summary>
    public static void SlotScrew(this Part part, Substance material, float x, float y, float z, float radius, float degrees)
    {
        part.At(x, y, 0, () => part.Slab(material, Shape.Circle(0, 0, radius, 20), MathF.Abs(z) - 2, MathF.Abs(z) + 1.2f, 0.5f, Face.Side,
            new Pocket(Shape.Rect(-radius * 0.8f, -0.45f, radius * 1.6f, 0.9f).Turn(degrees), 0.9f)), yaw: z < 0 ? 180 : 0);
    }

    /// <summary>Paint-filled letters and digits, raised very slightly above the side at depth z.</summary>
    public static void Marking(this Part part, Substance material, string text, float x, float y, float z, float height)
    {
        if (Detail.Coarse) return;
        Shape shape = Lettering.Write(text, height);
        material = material with { Grain = Grain.Lettering, Depth = height * Lettering.Stroke };
        var sign = MathF.Sign(z);
        part.At(x, y, 0, () => part.Slab(material, shape, MathF.Abs(z) - 0.2f, MathF.Abs(z) + 0.03f, 0), yaw: sign < 0 ? 180 : 0);
    }
}
