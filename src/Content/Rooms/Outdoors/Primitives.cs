using System.Numerics;
using Tolerance.Engine.Geometry;

namespace Tolerance.Content.Rooms.Outdoors;

/// <summary>Low-poly primitives for repeated props. In centimetres, y up and z towards the viewer.</summary>
internal static class Primitives
{
    /// <summary>A box centred on x and z, standing on y. The bottom face is omitted on the ground.</summary>
    public static void Box(this Part part, Substance material, float x, float y, float z, float width, float height, float depth)
    {
        Vector3 low = new(x - width / 2, y, z - depth / 2), high = new(x + width / 2, y + height, z + depth / 2);
        part.Hull(material, [new(low.X, low.Y, high.Z), new(high.X, low.Y, high.Z), new(high.X, low.Y, low.Z), low],
            [new(low.X, high.Y, high.Z), high, new(high.X, high.Y, low.Z), new(low.X, high.Y, low.Z)], openBelow: y <= 0);
    }

    /// <summary>A prism between two polygons of equal vertex count, counter-clockwise from above.</summary>
    public static void Hull(this Part part, Substance material, ReadOnlySpan<Vector3> bottom, ReadOnlySpan<Vector3> top, bool openBelow = false)
    {
        var surface = new Surface();
        for (var i = 0; i < bottom.Length; i++)
        {
            var next = (i + 1) % bottom.Length;
            surface.Quad(new(bottom[i]), new(bottom[next]), new(top[next]), new(top[i]));
        }
        for (var i = 2; i < bottom.Length; i++)
        {
            if (!openBelow) surface.Triangle(new(bottom[0]), new(bottom[i]), new(bottom[i - 1]));
            surface.Triangle(new(top[0]), new(top[i - 1]), new(top[i]));
        }
        part.Add(surface, material, 20);
    }

    /// <summary>A square or flat bar between any two points.</summary>
    public static void Beam(this Part part, Substance material, Vector3 from, Vector3 to, float width, float height = 0)
    {
        if (height == 0) height = width;
        var (side, up) = Frame(from, to);
        side *= width / 2;
        up *= height / 2;
        part.Hull(material, [from - side - up, from + side - up, from + side + up, from - side + up],
            [to - side - up, to + side - up, to + side + up, to - side + up]);
    }

    /// <summary>A closed cylinder or cone between any two points.</summary>
    public static void Tube(this Part part, Substance material, Vector3 from, Vector3 to, float radius, float endRadius = -1, int sides = 10)
    {
        if (endRadius < 0) endRadius = radius;
        var (side, up) = Frame(from, to);
        var surface = new Surface();
        for (var k = 0; k < sides; k++)
        {
            Vector3 a = Radial(k), b = Radial(k + 1);
            if (endRadius > 0) surface.Quad(new(from + a * radius), new(from + b * radius), new(to + b * endRadius), new(to + a * endRadius));
            else surface.Triangle(new(from + a * radius), new(from + b * radius), new(to));
            surface.Triangle(new(from), new(from + b * radius), new(from + a * radius));
            if (endRadius > 0) surface.Triangle(new(to), new(to + a * endRadius), new(to + b * endRadius));
        }
        part.Add(surface, material, 50);

        Vector3 Radial(int k)
        {
            var (sine, cosine) = MathF.SinCos(MathF.Tau * (k % sides) / sides);
            return side * cosine + up * sine;
        }
    }

    /// <summary>A roof over a rectangle, its ridge along x; the gables are closed.</summary>
    public static void Gable(this Part part, Substance roof, Substance wall, float x, float y, float z, float width, float height, float depth, float overhang,
        float thick = 6)
    {
        float left = x - width / 2, right = x + width / 2, front = z + depth / 2, back = z - depth / 2;
        var ends = new Surface();
        ends.Triangle(new(new(right, y, front)), new(new(right, y, back)), new(new(right, y + height, z)));
        ends.Triangle(new(new(left, y, back)), new(new(left, y, front)), new(new(left, y + height, z)));
        part.Add(ends, wall);
        float slope = height / (depth / 2), drop = overhang * slope;
        foreach (var side in new[] { 1, -1 })
        {
            Vector3 eave = new(0, y - drop, z + side * (depth / 2 + overhang)), ridge = new(0, y + height, z), lift = new(0, thick, 0);
            Vector3 l = new(left - overhang, 0, 0), r = new(right + overhang, 0, 0);
            Vector3[] under = side > 0 ? [eave + l, eave + r, ridge + r, ridge + l] : [eave + r, eave + l, ridge + l, ridge + r];
            part.Hull(roof, under, Array.ConvertAll(under, vertex => vertex + lift));
        }
    }

    private static (Vector3 Side, Vector3 Up) Frame(Vector3 from, Vector3 to)
    {
        var along = Vector3.Normalize(to - from);
        var side = Vector3.Normalize(Vector3.Cross(MathF.Abs(along.Y) > 0.95f ? Vector3.UnitZ : Vector3.UnitY, along));
        return (side, Vector3.Cross(along, side));
    }
}
