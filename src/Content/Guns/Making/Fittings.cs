using Tolerance.Engine.Geometry;
using static Tolerance.Content.Guns.Shelf;
using static Tolerance.Engine.Geometry.Shape;

namespace Tolerance.Content.Guns;

/// <summary>Things that many guns have, to real dimensions, drawn where they sit.</summary>
internal static class Fittings
{
    /// <summary>An accessory rail on a flat at height y, with the sockets for what rides on it. Its upper face is 9.5 mm higher.</summary>
    public static void TopRail(this Part p, Substance material, float x, float y, int teeth) => p.At(0, y, 0, () => p.Rail(material, x, teeth));

    /// <summary>A rail hanging from height y, its lower face 9.5 mm deeper.</summary>
    public static void BottomRail(this Part p, Substance material, float x, float y, int teeth) => p.At(0, y, 0, () => p.Rail(material, x, teeth), roll: 180);

    /// <summary>A rail on the right side at depth z, or on the left for a negative one.</summary>
    public static void SideRail(this Part p, Substance material, float x, float y, float z, int teeth) =>
        p.At(0, y, z, () => p.Rail(material, x, teeth), roll: z > 0 ? 90 : -90);

    /// <summary>A cartridge lying along the barrel, its rim at x = 0.</summary>
    public static void Cartridge(this Part p, float radius, float caseLength, float bulletRadius, float bulletLength)
    {
        var neck = caseLength * 0.84f;
        var bottled = bulletRadius < radius * 0.8f;
        p.Lathe(Brass, bottled
            ? $"0,0 0,{radius}:0.3 1.2,{radius}:0.2 1.6,{radius - 0.7f} 2.6,{radius} {neck - 4},{radius * 0.95f} {neck},{bulletRadius + 0.4f} {caseLength},{bulletRadius + 0.4f} {caseLength},0"
            : $"0,0 0,{radius}:0.3 1.2,{radius}:0.2 1.6,{radius - 0.6f} 2.6,{radius - 0.1f} {caseLength},{radius - 0.2f} {caseLength},0", Detail.IsCoarse ? 6 : 14);
        p.Lathe(Copper, $"{caseLength - 1},{bulletRadius} {caseLength + bulletLength * 0.35f},{bulletRadius}:{bulletLength} {caseLength + bulletLength},{bulletRadius * 0.12f} {caseLength + bulletLength},0", Detail.IsCoarse ? 6 : 14);
    }

    /// <summary>Both levers of a selector on one shaft, turning from safe to the last position.</summary>
    public static void Selector(this Part p, float x, float y, float halfWidth, float turn, float length = 17) => p.Moving(Moves.Selector, x, y, Travel.Turn(turn), () =>
    {
        p.Plate(Hardware, Circle(0, 0, 5), halfWidth * 2 + 5, 0.6f, new Pocket(Rect(-3.6f, -0.6f, 7.2f, 1.2f), 0.8f, 0));
        p.Cheeks(Hardware, Poly($"-2,-3:1 {length},-2.4:2 {length},2.4:2 -2,3:1"), halfWidth + 1, halfWidth + 4, 0.8f);
    });

    /// <summary>Ribbed rubber at the end of a stock, its front face at x.</summary>
    public static void ButtPad(this Part p, float x, float top, float bottom, float width)
    {
        var height = top - bottom;
        p.Plate(Rubber, Poly($"{x + 2},{top}:3 {x - 10},{top - 2}:5 {x - 7},{top - height / 2}:90 {x - 9},{bottom + 2}:5 {x + 2},{bottom}:3")
            - Rect(x - 14, bottom + 8, 6.5f, 2.2f, 0.6f).Repeat((int)((height - 14) / 6), 0, 6), width, 4);
    }

    /// <summary>The magazine as a piece that leaves its well downwards, or along the tilt of the grip it sits in.</summary>
    public static void Magazine(this Part p, Action draw, float turn = 0, float way = 220) =>
        p.At(0, 0, 0, () => p.Moving(Moves.Magazine, 0, 0, Travel.Slide(0, -way), draw), turn);

    /// <summary>Draws a straight magazine's outline bent forward below a depth, around the curve that its cartridges need.</summary>
    public static Shape Bend(this Shape shape, float radius, float below = 34) => shape.Map(q =>
    {
        var down = -below - q.Y;
        if (down <= 0) return q;
        var (s, c) = MathF.SinCos(down / radius);
        return new(radius - (radius - q.X) * c, -below - (radius - q.X) * s);
    }, Detail.IsCoarse ? 40 : 14);

    /// <summary>A disc with notches around it: knobs, caps, nuts.</summary>
    public static Shape Knurled(float radius, int notches, float depth = 0.7f)
    {
        var disc = Circle(0, 0, radius, 48);
        if (Detail.IsCoarse) return disc;
        var width = MathF.Tau * radius / notches * 0.45f;
        for (var i = 0; i < notches; i++) disc -= Rect(radius - depth, -width / 2, depth * 2, width).Turn(360f * i / notches);
        return disc;
    }

    /// <summary>A turned knob standing on a point, upwards unless rolled to a side: 90 to the right, -90 to the left.</summary>
    public static void Knob(this Part p, Substance material, float x, float y, float z, float radius, float height, float roll = 0) => p.At(x, y, z, () =>
    {
        p.Slab(material, Circle(0, 0, radius * 0.82f), 0, height * 0.35f, 0.4f, Face.Top);
        p.Slab(material, Knurled(radius, 24), height * 0.3f, height, 0.6f, Face.Top, new Pocket(Circle(0, 0, radius * 0.7f), 0.5f));
    }, roll: roll);

    /// <summary>The foot of whatever clamps onto an accessory rail: its upper face is at y = height.</summary>
    public static void Clamp(this Part p, Substance material, float from, float to, float height = 6)
    {
        p.Slab(material, Poly($"-13,-5:1 13,-5:1 13,1:2 11,{height}:1 -11,{height}:1 -13,1:2"), from, to, 0.8f, Face.Front);
        var middle = (from + to) / 2;
        p.Slab(Hardware, Circle(middle, -2, 3.6f, 6), -15.5f, 14, 0.6f);
        if (to - from > 34) p.Slab(Hardware, Circle(from + 8, -2, 3.6f, 6), -15.5f, 14, 0.6f);
    }
}
