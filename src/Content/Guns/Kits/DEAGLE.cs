using Tolerance.Engine.Geometry;
using Tolerance.Game.Guns;
using static Tolerance.Content.Guns.GunMaterials;
using static Tolerance.Engine.Geometry.Shape;

namespace Tolerance.Content.Guns.Kits;

/// <summary>
/// A large gas-operated pistol with a fixed triangular barrel. The slide is tall behind the barrel and continues below it as two arms. The back of the slide is
/// x = 0.
/// </summary>
internal static class DEAGLE
{
    private const float Tilt = -14;

    public static readonly GunKit Kit = new(GunID.DEAGLE, typeof(GunSimulator_DEagle), new SelfLoading(Moves.Slide), Calibre.Magnum50)
    {
        { "FRAME", "STEEL", p => Frame(p, Stainless) },
        { "FRAME", "LIGHT", Light },
        { "FRAME", "CHROME", Weighted },
        { "SLIDE", "STD", p => Slide(p) },
        { "SLIDE", "RAILED", Railed },
        { "SLIDE", "BRAKED", Braked },
        { "BARREL", "B152", p => Barrel(p, 244) },
        { "BARREL", "B254", p => Barrel(p, 346) },
        { "BARREL", "FLUTE", FlutedBarrel },
        { "GRIP", "RUBBER", RubberGrip },
        { "GRIP", "WOOD", WoodGrip },
        { "GRIP", "GROOVE", GroovedGrip },
        { "MAGAZINE", "M7", p => Magazine(p, 0) },
        { "MAGAZINE", "M8", p => Magazine(p, 12) },
        { "MAGAZINE", "M10", p => Magazine(p, 34) },
        { "HAMMER", "SPUR", p => Hammer(p, Poly("-5,-4:3 6,-5:3 6,10 1,20:2 -12,23 -22,20:1.4 -22,16:1.4 -11,14:4 -7,6")) },
        { "HAMMER", "RING", p => Hammer(p, Poly("-5,-4:3 6,-5:3 5,10 -3,24:8 -18,22:8 -14,8:4") - Circle(-8, 16, 4)) },
    };

    private static void Frame(Part p, Substance metal)
    {
        p.At(30, -34, 0, () => p.Plate(metal, Poly("-27,16 27,16 27,-100:2 -27,-100:2 -26,-50:60"), 25, 4), turn: Tilt);
        p.Plate(metal, Poly("-12,-16:1 229,-16:1 223,-26:3 202,-36:10 120,-38:4 76,-40:6 62,-54 4,-58 -4,-42:22 -20,-29:5 -20,-22:4"), 27, 2.2f,
            new Pocket(Poly("82,-29.5:2 124,-29.5:2 124,-34:2 84,-34.5:2"), 0.9f, 0));
        // frame top, as wide as slide and barrel
        var bed = Poly("-11,-16.1:0.6 230.4,-16.1:0.6 224,-26:3 204,-34.6:10 136,-36:4 124,-27:7 72,-27:6 60,-32:6 8,-32:10 -6,-25:6");
        p.Cheeks(metal, bed, 12.5f, 15.6f, 0.8f);
        p.Plate(Parkerised, Rect(2, -20, 218, 10), 24, 0.3f); // rails inside the slide
        p.TriggerGuard(metal, "52,-30 128,-30 128,-70:8 72,-72:16 50,-58 50,-36", 15, 6.6f);
        // ribs for the support hand's finger
        if (!Detail.IsCoarse) p.Plate(metal, Rect(127, -64, 1.9f, 1.5f, 0.4f).Repeat(9, 0, 3), 12, 0.4f);
        p.Moving(Moves.Catch, 78, -24, Travel.Turn(8), () =>
        {
            p.Slab(Parkerised, Poly("-24,4:1 6,4:2 6,-4:2 -10,-4:2 -22,-8:2"), -18.6f, -13, 1, Face.Side,
                new Pocket(Rect(-21, -4, 1.1f, 7).Repeat(5, 2.2f), 0.6f, -1));
            p.Pin(Hardware, 0, 0, 3, 31.6f);
        });
        p.Moving(Moves.MagazineRelease, 56, -48, Travel.Slide(0, 0, 2), () => p.Pin(Hardware, 0, 0, 4, 29));
        p.Pin(Hardware, 72, -37, 2.4f, 27.8f); p.Pin(Hardware, 2, -23, 2.4f, 31.4f); p.Pin(Hardware, 112, -22, 1.8f, 31.4f);
        foreach (var side in new[] { -13.5f, 13.5f }) p.SlotScrew(Hardware, 146, -27, side + MathF.Sign(side) * 1.6f, 2.6f, 30);
        p.Slab(Parkerised, Rect(156, -30, 12, 7, 2), 13, 17.2f, 0.8f); // barrel lock
        p.Marking(Engraved, "CALIBRE .50", 206, -25, -15.42f, 3.6f);
        p.At(84, -39, 0, () => Shared.Triggers.Curved(p));
        p.Socket("SLIDE", 0, 0); p.Socket("BARREL", 0, 0); p.Socket("GRIP", 30, -34, turn: Tilt); p.Socket("MAGAZINE", 30, -34, turn: Tilt);
        p.Socket("HAMMER", -7, -13); p.Socket("BOTTOM_RAIL", 168, -38); p.Socket("hand", -4, -36);
    }

    private static void Light(Part p)
    {
        Frame(p, Parkerised);
        p.Cheeks(Parkerised, Poly("134,-20:1 160,-20:1 150,-33:1 134,-33:1") + Poly("166,-20:1 188,-20:1 178,-31:1 156,-33:1")
            + Poly("194,-20:1 216,-20:1 212,-24:1 184,-30:1"), 14, 15.6f, 0.6f);
    }

    private static void Weighted(Part p)
    {
        var chrome = Bright with { Paintable = true };
        Frame(p, chrome);
        p.Plate(chrome, Poly("126,-24:2 234,-24:2 234,-46:3 130,-46:3"), 26, 2.4f); // full dust cover
        p.BottomRail(chrome, 148, -45.6f, 8);
        p.Socket("BOTTOM_RAIL", 186, -55.1f);
    }

    private static void Slide(Part p, Action? extra = null) => p.Moving(Moves.Slide, 0, 0, Travel.Slide(-52), () =>
    {
        p.Socket("chamber", 76.4f, 6.6f);
        extra?.Invoke();
        // The tall rear block slopes down towards the barrel; the port is where it ends.
        var section = Poly("16,-15.5:1 16,7:2 9.5,19:1.4 -9.5,19:1.4 -16,7:2 -16,-15.5:1");
        var grooves = Rect(8, -12, 3, 26).Map(q => new(q.X + (q.Y + 12) * 0.12f, q.Y)).Repeat(8, 5);
        p.SlideShell(Stainless, section, 114, Rect(72, -1, 50, 26, 2), Rect(72, -20, 50, 30, 2), grooves, 4);
        p.Slab(Stainless, section.Grow(-0.5f), 0.2f, 6, 1, Face.Front, new Pocket(Rect(-7, -12, 14, 24, 2), 0.8f, -1));
        p.Slab(Stainless, section.Grow(-4.2f), 60, 72, 0.6f, Face.Front); // bolt face
        // arms, close under the barrel
        p.Cheeks(Stainless, Poly("108,-15.7:0.6 231,-15.7:0.6 238,-4.9:0.6 158,-4.9:8 132,4:4 112,7:1.4 108,7"), 12, 16.1f, 0.6f);
        p.Slab(Stainless, Poly("-15,-15.4:1 15,-15.4:1 15,-5 -15,-5") - Circle(0, -9, 3.4f), 222, 230.4f, 0.6f, Face.Front);
        p.Moving(Moves.Selector, 22, 2, Travel.Turn(-28), () => // safety on both sides
        {
            p.Plate(Stainless, Circle(0, 0, 5), 36, 0.8f);
            p.Cheeks(Stainless, Poly("-3,-3:2 3,-3:2 20,-1:2 21,4:2 4,4:2 -3,3:2"), 16.5f, 20, 1);
        });
        // rear sight
        p.Cheeks(Parkerised, Poly("6,17 24,17 23,20 12,25:1 7,25:1"), 2, 9, 0.5f); p.Plate(Parkerised, Poly("6,17 24,17 22,20 7,21.4"), 12, 0.4f);
        p.Socket("aim", 6, 24.6f); p.Socket("eject", 112, 10, 12);
    });

    // A rail from the rear sight to the ejection port, for a red dot.
    private static void Railed(Part p) => Slide(p, () =>
    {
        p.Plate(Parkerised, Rect(26, 17, 44, 4), 15, 0.5f);
        p.At(0, 14, 0, () => p.Rail(Parkerised, 27, 4));
    });

    private static void Braked(Part p) => Slide(p, () =>
    {
        // The arms carry a muzzle brake that vents sideways.
        p.Cheeks(Stainless, Poly("196,-15:1 238,-15:1 246,-8:2 246,4:3 200,4:2") - Slot(208, -3, 3.6f, 11).Repeat(3, 11), 15, 19.4f, 1.1f);
        p.Plate(Stainless, Poly("228,-16:1 246,-16:1 246,-9:1 228,-9:1"), 38, 1.4f);
    });

    private static void FlutedBarrel(Part p)
    {
        Barrel(p, 244);
        p.Cheeks(Parkerised, Slot(186, 8, 84, 2.6f) + Slot(186, 12.4f, 84, 2.2f), 10.4f, 13.2f, 0.2f);
        p.Cheeks(Parkerised, Slot(186, -1.6f, 84, 2), 14, 16, 0.2f);
    }

    private static void Barrel(Part p, float muzzle)
    {
        // Triangular with rounded edges, a rail on top and a flat muzzle face.
        var section = Poly("9,18:2.4 15.8,0:4 15.8,-4.7 -15.8,-4.7 -15.8,0:4 -9,18:2.4");
        p.Slab(Stainless, section - Circle(0, 3, 6.5f, 40), 115, muzzle, 1, Face.Front);
        // bore, slightly recessed
        p.At(0, 3, 0, () => p.Lathe(Parkerised, $"{muzzle - 26},6.8 {muzzle - 2.4f},6.8 {muzzle - 2.4f},5.9:0.5 {muzzle - 26},5.9 {muzzle - 26},0", 32));
        p.Slab(Hardware, section.Grow(-4.4f), 76, 118, 0.8f, Face.Front); // chamber, seen through the port
        p.Slab(Stainless, Rect(-11, -15, 22, 12), 116, 224, 0.5f, Face.Front); // gas cylinder under it
        p.Marking(Etched, "RANGE WORKS 50", muzzle - 84, 1, 15.84f, 3.2f);
        for (var x = 128f; x < muzzle - 34; x += 10)
            p.Slab(Stainless, Poly("-8.6,17 8.6,17 8.6,19.6:0.6 7,20.6 -7,20.6 -8.6,19.6:0.6"), x, x + 5.4f, 0.5f, Face.Front);
        p.Slab(Parkerised, Poly($"{muzzle - 26},17 {muzzle - 8},17 {muzzle - 10},25:1 {muzzle - 14},25:0.6"), -1.8f, 1.8f, 0.4f);
        p.Socket("fire", muzzle, 3); p.Socket("MUZZLE", muzzle, 3); p.Socket("SIGHT", 160, 20.6f, run: muzzle - 244); p.Socket("bridge", 160, 19); p.Socket("bridgeClamp", 160, 19);
    }

    private static void RubberGrip(Part p)
    {
        var soft = Rubber with { Grain = Grain.Pebble, Paintable = true };
        p.Loft(soft, 5, new Ring(0, 4, 0, 30, 14, 3), new Ring(0, -10, 0, 30.5f, 17, 2.8f), new Ring(1, -34, 0, 30, 18.4f, 2.7f),
            new Ring(-1, -60, 0, 31.5f, 18.4f, 2.7f), new Ring(-1, -94, 0, 33, 17.5f, 3));
        // The coarse LOD would close the gaps between them: a black patch on a painted grip.
        if (!Detail.IsCoarse) p.Cheeks(Rubber, Slot(0, -14, 34, 2.2f).Repeat(3, 0, -5), 17, 18.2f, 0.6f);
        p.SlotScrew(Hardware, 0, -56, 18.2f, 3.4f, 20); p.SlotScrew(Hardware, 0, -56, -18.2f, 3.4f, -30);
    }

    private static void WoodGrip(Part p)
    {
        p.Loft(WalnutGrip, 5, new Ring(0, 4, 0, 29, 14, 3.2f), new Ring(0, -12, 0, 29.5f, 16.4f, 3), new Ring(-1, -40, 0, 29.5f, 17.6f, 2.8f),
            new Ring(-1, -66, 0, 30.5f, 18, 2.8f), new Ring(-2, -94, 0, 32, 17, 3));
        p.Cheeks(Brass, Circle(0, -22, 7, 32), 15, 17.9f, 0.7f);
        p.SlotScrew(Hardware, 0, -72, 17.8f, 3.2f, 20); p.SlotScrew(Hardware, 0, -72, -17.8f, 3.2f, -30);
    }

    private static void GroovedGrip(Part p)
    {
        var rings = new List<Ring> { new(0, 4, 0, 30, 14, 3) };
        for (var i = 0; i < 4; i++)
        {
            rings.Add(new(-1, -12 - i * 22, 0, 30.5f, 17, 3));
            rings.Add(new(2, -23 - i * 22, 0, 33.5f, 18.2f, 2.6f));
        }
        rings.Add(new(-1, -95, 0, 32, 17.4f, 2.8f));
        p.Loft(Rubber with { Paintable = true }, 4, [.. rings]);
        p.Cheeks(Rubber with { Grain = Grain.Checker, Paintable = true }, Poly("-16,-8:8 16,-8:8 14,-84:8 -16,-84:8"), 16, 18.8f, 1.4f);
    }

    private static void Magazine(Part p, float longer) => p.Magazine(() =>
    {
        p.Plate(Hardware, Rect(-24, -101 - longer, 48, 110 + longer, 2), 19, 1.4f);
        p.Plate(Parkerised, Rect(-32, -105 - longer, 64, 5, 1.4f), 30, 1.4f);
        if (longer > 0)
        {
            var ribs = Rect(-20, -102 - longer + 5, 40, 2, 0.8f).Repeat((int)(longer / 8), 0, 5);
            p.Plate(Parkerised, Poly($"-31,-100:2 31,-100:2 31,{-101 - longer}:1 -31,{-101 - longer}:1"), 28, 2.4f, new Pocket(ribs, 0.8f, 0));
        }
        p.Moving(Moves.Round, -18, 10, Travel.None, () => p.Cartridge(Calibre.Magnum50));
    }, travel: 160);

    private static void Hammer(Part p, Shape shape) =>
        p.Moving(Moves.Hammer, 0, 0, Travel.Turn(-45), () => { p.Plate(Parkerised, shape, 9, 1.2f); p.Pin(Bright, 0, 0, 2.2f, 10); });
}
