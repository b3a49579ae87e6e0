using Tolerance.Engine.Geometry;
using static Tolerance.Content.Guns.Shelf;
using static Tolerance.Engine.Geometry.Shape;

namespace Tolerance.Content.Guns.Kits;

/// <summary>A classic single-action pistol. The bore is y = 0, the back of the slide x = 0, the muzzle ahead.</summary>
internal static class M1911
{
    private const float Tilt = -17; // of the handle

    public static readonly GunKit Kit = new("M1911")
    {
        { "FRAME", "SERVICE", p => Frame(p, false) },
        { "FRAME", "RAILED", p => Frame(p, true) },
        { "SLIDE", "SERVICE", p => Slide(p, Blued, false) },
        { "SLIDE", "COMBAT", p => Slide(p, Blued, true) },
        { "BARREL", "B127", p => Barrel(p, 190) },
        { "BARREL", "THREAD", p => Barrel(p, 206) },
        { "GRIP", "WALNUT", p => Grips(p, Walnut, WalnutChecker) },
        { "MAGAZINE", "M7", p => Magazine(p, 0) },
        { "MAGAZINE", "M10", p => Magazine(p, 18) },
        { "HAMMER", "SPUR", p => Hammer(p, Poly("-4,-3:3 5,-4:3 4,9 0,16:2 -12,18 -20,15:1 -20,12:1 -10,11:4 -6,5")) },
        { "HAMMER", "RING", p => Hammer(p, Poly("-4,-3:3 5,-4:3 4,8 -3,20:7 -16,18:7 -13,6:4") - Circle(-7, 13, 3.4f)) },
    };

    private static void Frame(Part p, bool railed)
    {
        // The handle leans back: draw it upright and turn it.
        var handle = Poly("-24,12 26,12 25,-94:2 -25,-94:2 -25,-70:20 -26,-40:30").Turn(Tilt).Move(22, -26);
        var top = Poly("-13,-13:3 -2,-11 134,-11 134,-24:2 104,-27:3 60,-28 54,-40 0,-44 -14,-26");
        var guard = Poly("44,-26 108,-26 104,-30:4 104,-55:17 62,-55:14 44,-47") - Poly("52,-29:3 99.5,-29:3 99.5,-51:13 62,-51:12 49,-43:4");
        p.Plate(Blued, handle, 22, 5);
        p.Plate(Blued, top, 19.5f, 1.2f);
        p.Plate(Blued, guard, 13, 1.8f);
        p.Plate(Blued, Poly("-2,-11 133,-11 133,-22:4 58,-25:3 20,-25 -2,-20"), 22.6f, 1.2f);
        p.Plate(Blued, Poly("4,-16 -12,-15:9 -31,-7:1.4 -33,-10.5:1.4 -21,-18:12 -11,-29:16 -14,-46:30 -21.5,-64:4 -8,-64 4,-30"), 15, 3.2f);  // grip safety
        p.Plate(Blued, (Rect(-26.6f, -92, 6, 40, 1) - Rect(-27.6f, -90, 1.8f, 1.3f).Repeat(14, 0, 2.7f)).Turn(Tilt).Move(22, -26), 15, 0.5f);
        if (railed) p.BottomRail(Blued, 107, -19, 3);

        p.Moving(Moves.Catch, 67, -16, Travel.Turn(6), () =>
        {
            p.Slab(Parkerised, Poly("-15,3:1 3,3:2 7,-2:3 -9,-3:2 -21,-6:1 -27,-2:2 -23,2"), -14.6f, -11, 0.8f);
            p.Pin(Hardware, 0, 0, 2.7f, 25);
        });
        p.Moving(Moves.Selector, 4, -21, Travel.Turn(-14), () =>                                                                                 // thumb safety
        {
            p.Slab(Parkerised, Poly("-2,7:1 10,8:1 13,3:1 4,1:2 0,-7:3 -5,-6:2"), -13.6f, -11, 0.7f);
            p.Pin(Hardware, 0, 0, 2, 21);
        });
        p.Pin(Hardware, 17, -27, 1.8f, 20.6f);
        p.Moving(Moves.MagazineRelease, 46, -37, Travel.Slide(0, 0, 2), () => p.Pin(Hardware, 0, 0, 3.6f, 23));
        p.Marking(Engraved, "M-1 SERVICE 45 CAL", 72, -19.6f, 11.3f, 2.2f);
        p.Marking(Engraved, "NO 250417", 112, -19.2f, -11.3f, 2.6f);

        p.Socket("SLIDE", 0, 0); p.Socket("BARREL", 0, 0); p.Socket("GRIP", 22, -26, turn: Tilt); p.Socket("MAGAZINE", 22, -26, turn: Tilt);
        p.Socket("TRIGGER", 58, -28); p.Socket("HAMMER", -1, -12); p.Socket("BOTTOM_RAIL", 120, railed ? -28.5f : -24);
        p.Socket("bridge", 60, 12); p.Socket("bridgeLegs", 60, 12); p.Socket("hand", 0, -26);
    }

    private static void Slide(Part p, Substance material, bool combat) => p.Moving(Moves.Slide, 0, 0, Travel.Slide(-46), () =>
    {
        var section = Poly("11.7,-12:0.6 11.7,11.6:9 -11.7,11.6:9 -11.7,-12:0.6");
        var port = Rect(72, -1, 38, 20, 2);
        var portAbove = Rect(72, -20, 38, 23, 2);
        var grooves = (combat ? Rect(5, -9.5f, 1.5f, 16).Map(q => new(q.X + (q.Y + 9) * 0.25f, q.Y)) : Rect(5, -9.5f, 1.9f, 16)).Repeat(9, 3.5f);
        if (combat) grooves += Rect(140, -9.5f, 1.5f, 16).Map(q => new(q.X + (q.Y + 9) * 0.25f, q.Y)).Repeat(8, 3.4f);
        p.SlideShell(material, section, 188, port, portAbove, grooves);
        p.Slab(material, section.Grow(-0.5f), 0.2f, 4, 0.5f, Face.Front, new Pocket(Rect(-4, -8, 8, 15, 1), 0.5f, -1));
        p.Slab(material, section.Grow(-0.5f) - Circle(0, 0, 8.4f), 184, 187.8f, 0.5f, Face.Front);
        p.Slab(material, Circle(0, -13, 9.4f) + Poly("-11.2,-11 11.2,-11 8,-17 -8,-17"), 135, 187.6f, 1, Face.Front);               // spring tunnel
        p.At(0, -13, 0, () => p.Lathe(Hardware, "180,0 180,6.6 188.5,6.6:0.8 188.5,3 187.5,3 187.5,0"));
        p.Lathe(Hardware, "182,8.2 182,9.6:0.5 190,9.6:0.6 190,7.4 184,7.4");                                              // bushing
        if (!combat) p.Marking(Engraved, "CALIBRE .45", 128, -4, 11.7f, 3.4f);
        p.Marking(Engraved, "RANGE WORKS", 140, -3, -11.7f, 4);

        p.Cheeks(Blued, Poly("4,10.5 25,10.5 24,12:1 11,16.6:1 5,16.6:0.6"), 1.7f, 8.2f, 0.4f);  // the notch is what lies between
        p.Plate(Blued, Poly("4.2,10.5 25,10.5 24,12 5,13.8"), 12, 0.3f);
        p.Slab(Blued, Poly("168,11 184,11 180,16.6:1 175,16.6:1"), -1.6f, 1.6f, 0.4f);
        p.Socket("aim", 5, 16); p.Socket("SIGHT", 50, 11.6f); p.Socket("eject", 90, 6, 11);
    });

    private static void Barrel(Part p, float length) => p.Moving(Moves.Barrel, 0, 0, Travel.Slide(-5), () =>
    {
        p.Lathe(Bright, $"60,0 60,8.6:0.5 108,8.6:0.5 110,7.3 {length},7.3:0.8 {length},5.7:0.4 {length - 30},5.7");
        p.Slab(Bright, Rect(-7.5f, -8, 15, 17.5f, 4), 70, 108, 0.6f, Face.Front);
        for (var x = 194; x < length - 2; x += 2) p.Slab(Bright, Circle(0, 0, 7.7f, 24), x, x + 1.2f, 0.5f, Face.Front);
        p.Socket("fire", length, 0); p.Socket("MUZZLE", 190, 0);
    });

    private static void Grips(Part p, Substance plain, Substance rough)
    {
        var panel = Poly("-18,1:3 -9,5:8 17,6:3 19,-20:60 19,-87:2 -19,-87:2 -17.5,-50:80 -19.5,-20:30");
        var diamond = Poly("0,-2 5,-9 0,-16 -5,-9").Move(1, 0) + Poly("0,-66 5,-73 0,-80 -5,-73").Move(1, 0);
        foreach (var yaw in new[] { 0, 180 })
            p.At(0, 0, 0, () =>
            {
                var side = yaw == 0 ? panel : panel.Flip();
                p.Slab(plain, side, 9, 14.6f, 3.6f);
                p.Slab(rough, side.Grow(-4.4f) - diamond.Grow(1.5f).Move(yaw == 0 ? 0 : -2, 0), 12, 15, 0.5f);
                foreach (var y in new[] { -9f, -73f }) p.SlotScrew(Hardware, yaw == 0 ? 1 : -1, y, 14.4f, 3.4f, y * 7);
            }, yaw: yaw);
    }

    private static void Magazine(Part p, float longer) => p.Magazine(() =>
    {
        p.Plate(Hardware, Rect(-18, -95 - longer, 36, 100 + longer, 1), 13, 1);
        p.Plate(Blued, Rect(-24, -97, 48, 3.4f, 1), 16, 0.9f);
        if (longer > 0)
            p.Plate(Polymer, Poly($"-24,-95 24,-95 25,{-96 - longer}:5 -26,{-96 - longer}:4"), 22, 3, new Pocket(Rect(-17, -92 - longer, 34, 1.8f, 0.8f).Repeat(4, 0, 3.6f), 0.8f, 0));
    }, way: 150);

    // Drawn cocked, around its own pin.
    private static void Hammer(Part p, Shape shape) => p.Moving(Moves.Hammer, 0, 0, Travel.Turn(-45), () =>
    {
        p.Plate(Hardware, shape, 7.6f, 1);
        p.Pin(Bright, 0, 0, 2, 8.4f);
    });
}
