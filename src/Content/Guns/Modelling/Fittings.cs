using Tolerance.Engine.Geometry;
using static Tolerance.Content.Guns.GunMaterials;
using static Tolerance.Engine.Geometry.Shape;

namespace Tolerance.Content.Guns;

/// <summary>Small components common to many guns, modelled in place at real dimensions.</summary>
internal static class Fittings
{
    /// <summary>An accessory rail on a flat at height y. Its upper face is 9.5 mm higher.</summary>
    public static void TopRail(this Part p, Substance material, float x, float y, int teeth) => p.At(0, y, 0, () => p.Rail(material, x, teeth));

    /// <summary>A rail hanging from height y, its lower face 9.5 mm deeper.</summary>
    public static void BottomRail(this Part p, Substance material, float x, float y, int teeth) => p.At(0, y, 0, () => p.Rail(material, x, teeth), roll: 180);

    /// <summary>A rail on the right side at depth z, or on the left for a negative one.</summary>
    public static void SideRail(this Part p, Substance material, float x, float y, float z, int teeth) =>
        p.At(0, y, z, () => p.Rail(material, x, teeth), roll: z > 0 ? 90 : -90);

    /// <summary>An ambidextrous fire selector that rotates from safe to its last position.</summary>
    public static void Selector(this Part p, float x, float y, float halfWidth, float turn, float length = 17) =>
        p.Moving(Moves.Selector, x, y, Travel.Turn(turn), () =>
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

    /// <summary>The rail clamp at the base of an attachment; its upper face is at y = height.</summary>
    public static void Clamp(this Part p, Substance material, float from, float to, float height = 6)
    {
        // Offset by 0.2 mm to avoid z-fighting with rail teeth, which start at whole millimetres.
        p.Slab(material, Poly($"-13,-5:1 13,-5:1 13,1:2 11,{height}:1 -11,{height}:1 -13,1:2"), from + 0.2f, to + 0.2f, 0.8f, Face.Front);
        var middle = (from + to) / 2;
        p.Slab(Hardware, Circle(middle, -2, 3.6f, 6), -15.5f, 14, 0.6f);
        if (to - from > 34) p.Slab(Hardware, Circle(from + 8, -2, 3.6f, 6), -15.5f, 14, 0.6f);
    }

    /// <summary>Pins, selector, magazine release and bolt catch where rifles of the M4's pattern have them.</summary>
    public static void RifleControls(this Part p, Substance material, float halfWidth = 11.5f)
    {
        p.Plate(material, Rect(-192, -17, 184, 6), 19, 0.3f); // closes the seam to the upper
        foreach (var x in new[] { -19f, -183f }) p.Pin(Hardware, x, -19, 3.4f, halfWidth * 2 + 4.5f);
        p.Pin(Hardware, -116, -24, 2.1f, halfWidth * 2 + 1.2f); p.Pin(Hardware, -138, -22, 2.1f, halfWidth * 2 + 1.2f);
        // fence around the magazine release
        p.Slab(material, Poly("-111,-19:2 -95,-19:2 -95,-36:2 -104,-36:3"), halfWidth - 0.5f, halfWidth + 2.7f, 1);
        p.Moving(Moves.MagazineRelease, -102, -26, Travel.Slide(0, 0, -2), () =>
            p.Slab(Hardware, Circle(0, 0, 4.2f), halfWidth - 1.5f, halfWidth + 4.5f, 0.9f, Face.Side,
                new Pocket(Rect(-3, -1.6f, 6, 0.8f).Repeat(3, 0, 1.3f), 0.5f)));
        p.Moving(Moves.Catch, -85, -18, Travel.Roll(4), () =>
            p.Slab(Hardware, Poly("-3,12:1 7,12:1 7,2:2 3,-12:2 -7,-12:2 -7,-2:3"), -halfWidth - 5.7f, -halfWidth - 2, 0.8f));
        p.Selector(-158, -21, halfWidth - 0.5f, 170);
        p.Marking(White, "SAFE", -176, -20, halfWidth + 0.02f, 2.2f);
        p.Marking(Red, "FIRE", -163, -31, halfWidth + 0.02f, 2.2f);
    }

    /// <summary>The door over an ejection port, hanging open from its hinge at depth z.</summary>
    public static void DustCover(this Part p, Substance material, float from, float to, float y, float z) => p.At(0, y, z, () =>
    {
        p.Lathe(Hardware, $"{from - 4},0 {from - 4},1.5:0.4 {to + 4},1.5:0.4 {to + 4},0", 10);
        var dent = new Pocket(Rect(from + 4, -11.5f, to - from - 8, 8, 2), 0.6f);
        p.Moving(Moves.DustCover, 0, 0, Travel.Roll(-175), () =>
            p.At(0, -0.5f, 0.2f, () => p.Slab(material, Rect(from, -14.5f, to - from, 14.5f, 2), 0, 1.6f, 0.5f, Face.Side, dent), roll: 5));
    });

    /// <summary>The T-shaped handle behind rifles of the M4's pattern, its front end at x.</summary>
    public static void ChargingHandle(this Part p, Substance material, float x) => p.Moving(Moves.ChargingHandle, x, 0, Travel.Slide(-75), () =>
    {
        p.Slab(material, Poly("0,-7 0,7 -7,8:1 -7,19:2 -15,20:2 -16,-20:2 -8,-19:2 -7,-8:1"), 9, 15.5f, 1, Face.Top);
        p.Slab(Hardware, Rect(-14.5f, 12, 6, 7, 1), 15, 16.4f, 0.5f, Face.Top);
    });

    /// <summary>A pistol slide from x = 0: a core with the ejection port, and a thin outer shell cut through for serrations and flats.</summary>
    public static void SlideShell(this Part p, Substance material, Shape section, float length, Shape portRight, Shape portAbove, Shape grooves, float wall = 3)
    {
        if (Detail.IsCoarse) { p.Wrap(material, section, length, wall, 0.4f, (0, portRight), (90, portAbove)); return; }
        p.Wrap(material, section.Grow(-0.8f), length, wall, 0.4f, (0, portRight), (90, portAbove));
        p.Wrap(material, section, length, 0.9f, 0.3f, (0, grooves + portRight.Grow(0.4f)), (180, grooves), (90, portAbove.Grow(0.4f)));
    }

    /// <summary>The sockets of a handguard that starts at x = 0: the front sight near its end, the rest along its rails.</summary>
    public static void HandguardSockets(this Part p, float length, float railTop, float side, float bottom)
    {
        p.Socket("frontSight", length - 16, railTop);
        p.Socket("TOP_RAIL", length - 80, railTop, run: -60);
        p.Socket("SIDE_RAIL", length - 50, 0, side, roll: 90, run: -60);
        p.Socket("BOTTOM_RAIL", length * 0.5f, bottom, run: length * 0.3f);
        p.MuzzleAhead(length);
    }

    /// <summary>A stock that folds to the right on a vertical hinge at depth z, or to the left for negative z. It is modelled relative to the hinge.</summary>
    public static void SideFolding(this Part p, float x, float z, Action draw, float degrees = 176) =>
        p.At(0, 0, z, () => p.Moving(Moves.Stock, x, 0, Travel.Swing(z > 0 ? degrees : -degrees), () => p.At(0, 0, -z, draw)));

    /// <summary>The end of a barrel's lathe profile: the muzzle thread and the bore.</summary>
    public static string Thread(float length, float radius, float bore, float run = 14) =>
        $"{length - run},{radius} {length},{radius}:0.6 {length},{bore}:0.4 {length - 30},{bore}";

    /// <summary>Extends a barrel that would end inside a handguard of this length, so that muzzle devices and flashes stay visible.</summary>
    public static void MuzzleAhead(this Part p, float length)
    {
        p.Adapter("MUZZLE", a => a.Lathe(Parkerised,
            $"{length * 0.3f},0 {length * 0.3f},9.2 {length + 3},9.2:0.5 {length + 4},7 {length + 15.5f},7 {length + 15.5f},0"));
        p.Socket("MUZZLE", length + 4, 0); p.Socket("fire", length + 2, 0);
    }

    /// <summary>Sockets of a handguard without rails, given the offsets of its side and underside. A short rail section appears with each attachment.</summary>
    public static void HiddenRails(this Part p, float x, int teeth, float side, float sideY, float bottom = 0)
    {
        float middle = x + teeth * 5 - 2, run = -teeth * 3;
        p.Adapter("SIDE_RAIL", a => a.SideRail(Anodised, x, sideY, side - 2.5f, teeth));
        p.Socket("SIDE_RAIL", middle - run / 2, sideY, side + 7, roll: 90, run: run);
        if (bottom == 0) return;
        p.Adapter("BOTTOM_RAIL", a => a.BottomRail(Anodised, x, bottom + 2.5f, teeth));
        p.Socket("BOTTOM_RAIL", middle, bottom - 7, run: -run / 2);
    }

    /// <summary>A trigger guard of even thickness along an outline; its top is hidden in the receiver.</summary>
    public static void TriggerGuard(this Part p, Substance material, string outline, float width, float thickness = 4.5f)
    {
        var outer = Poly(outline);
        p.Plate(material, outer - outer.Grow(-thickness), width, thickness * 0.3f);
    }

    /// <summary>A cross-section of a stock or fore-end at x, from its lower edge to its upper one.</summary>
    public static Ring StockSection(float x, float top, float bottom, float halfWidth, float square = 2.4f) =>
        new(x, (top + bottom) / 2, 90, (top - bottom) / 2, halfWidth, square);

    /// <summary>The coils of a spring along the barrel, as rings at equal steps.</summary>
    public static void Spring(this Part p, Substance material, float from, float to, float radius, float pitch)
    {
        if (Detail.IsCoarse) return;
        for (var x = from; x < to; x += pitch)
            p.Slab(material, Circle(0, 0, radius, 24) - Circle(0, 0, radius - pitch * 0.4f, 20), x, x + pitch * 0.42f, pitch * 0.14f, Face.Front);
    }

    /// <summary>A loft with evenly spaced ribs along x; its key rings are perpendicular to the barrel.</summary>
    public static void RibbedLoft(this Part p, Substance material, float endRound, float pitch, float depth, params Ring[] keys)
    {
        if (Detail.IsCoarse) { p.Loft(material, endRound, keys); return; }
        var rings = new List<Ring> { keys[0] };
        for (var x = keys[0].X + pitch; x < keys[^1].X - pitch; x += pitch)
        {
            rings.Add(At(x, 0)); rings.Add(At(x + pitch * 0.15f, depth)); rings.Add(At(x + pitch * 0.6f, depth)); rings.Add(At(x + pitch * 0.75f, 0));
        }
        rings.Add(keys[^1]);
        p.Add(Solids.Loft(rings, endRound, between: 1), material, 40);

        Ring At(float x, float grow)
        {
            var i = 1;
            while (keys[i].X < x) i++;
            Ring a = keys[i - 1], b = keys[i];
            var t = (x - a.X) / (b.X - a.X);
            return new(x, float.Lerp(a.Y, b.Y, t), 90, float.Lerp(a.Length, b.Length, t) + grow, float.Lerp(a.Width, b.Width, t) + grow,
                float.Lerp(a.Square, b.Square, t));
        }
    }
}
