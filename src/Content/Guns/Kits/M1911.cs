using Tolerance.Engine.Geometry;
using Tolerance.Game.Guns;
using static Tolerance.Content.Guns.GunMaterials;
using static Tolerance.Engine.Geometry.Shape;

namespace Tolerance.Content.Guns.Kits;

/// <summary>A classic single-action pistol. The bore is y = 0, the back of the slide x = 0, the muzzle ahead.</summary>
internal static class M1911
{
    private const float Tilt = -17; // grip angle

    public static readonly GunKit Kit = new(GunID.M1911, typeof(GunSimulator_M1911), new SelfLoading(Moves.Slide), Calibre.FortyFive)
    {
        { "FRAME", "SERVICE", p => Frame(p, 134, false) },
        { "FRAME", "RAILED", p => Frame(p, 162, true) },
        { "FRAME", "LONG", p => Frame(p, 184, false) },
        { "SLIDE", "SERVICE", p => Slide(p, Blued, Rect(5, -9.5f, 1.9f, 16).Repeat(9, 3.5f)) },
        { "SLIDE", "COMBAT", p => Slide(p, Blued, Slanted(5) + Slanted(140), lettered: false) },
        { "SLIDE", "RACE", p => Slide(p, Stainless, Slanted(5), Slot(126, 0, 12, 9, 90).Repeat(4, 13), Slot(128, 2, 11, 5, 60).Repeat(4, 13),
            lettered: false) },
        { "SLIDE", "TARGET", FlatTop },
        { "BARREL", "B127", p => Barrel(p, 190) },
        { "BARREL", "THREAD", p => Barrel(p, 206) },
        { "BARREL", "MATCH", MatchBarrel },
        { "GRIP", "WALNUT", p => Grips(p, WalnutGrip, WalnutChecker) },
        { "GRIP", "RUBBER", RubberWrap },
        { "GRIP", "SLIM", SlimPanels },
        { "GRIP", "IVORY", p => { Grips(p, Ivory, null); p.At(0, -40, 0, () => p.Cheeks(Brass, Circle(0, 0, 7, 32), 13, 15, 0.5f)); } },
        { "MAGAZINE", "M7", p => Magazine(p, 0) },
        { "MAGAZINE", "M8", p => Magazine(p, 8) },
        { "MAGAZINE", "M10", p => Magazine(p, 18) },
        { "HAMMER", "SPUR", p => Hammer(p, Poly("-4,-3:3 5,-4:3 4,9 0,16:2 -12,18 -20,15:1 -20,12:1 -10,11:4 -6,5")) },
        { "HAMMER", "RING", p => Hammer(p, Poly("-4,-3:3 5,-4:3 4,8 -3,20:7 -16,18:7 -13,6:4") - Circle(-7, 13, 3.4f)) },
        { "HAMMER", "BOB", p => Hammer(p, Poly("-4,-3:3 5,-4:3 4,9 0,15:2 -8,15:3 -9,8:2 -6,5")) },
    };

    private static void Frame(Part p, float front, bool railed)
    {
        // The grip is modelled upright, then tilted back.
        var handle = Poly("-24,12 26,12 25,-94:2 -25,-94:2 -25,-70:20 -26,-40:30").Turn(Tilt).Move(22, -26);
        var top = Poly($"-13,-13:3 -2,-11 {front},-11 {front},-24:2 104,-27:3 60,-28 54,-40 0,-44 -14,-26");
        var guard = Poly("44,-26 108,-26 104,-30:4 104,-55:17 62,-55:14 44,-47") - Poly("52,-29:3 99.5,-29:3 99.5,-51:13 62,-51:12 49,-43:4");
        p.Plate(Blued, handle, 22, 5);
        p.Plate(Blued, top, 19.5f, 1.2f);
        p.Plate(Blued, guard, 13, 1.8f);
        p.Plate(Blued, Poly($"-2,-11 {front - 1},-11 {front - 1},-22:4 58,-25:3 20,-25 -2,-20"), 22.6f, 1.2f);
        p.Plate(Blued, Poly("4,-16 -12,-15:9 -31,-7:1.4 -33,-10.5:1.4 -21,-18:12 -11,-29:16 -14,-46:30 -21.5,-64:4 -8,-64 4,-30"), 15, 3.2f); // grip safety
        p.Plate(Blued, (Rect(-26.6f, -92, 6, 40, 1) - Rect(-27.6f, -90, 1.8f, 1.3f).Repeat(14, 0, 2.7f)).Turn(Tilt).Move(22, -26), 15, 0.5f);
        if (railed) { p.Plate(Blued, Rect(104, -27, front - 104, 12, 1.5f), 20.6f, 1); p.BottomRail(Blued, 112, -26.6f, 5); }

        p.Moving(Moves.Catch, 67, -16, Travel.Turn(6), () =>
        {
            p.Slab(Parkerised, Poly("-15,3:1 3,3:2 7,-2:3 -9,-3:2 -21,-6:1 -27,-2:2 -23,2"), -14.6f, -11, 0.8f);
            p.Pin(Hardware, 0, 0, 2.7f, 25);
        });
        p.Moving(Moves.Selector, 4, -21, Travel.Turn(-14), () => // thumb safety
        {
            p.Slab(Parkerised, Poly("-2,7:1 10,8:1 13,3:1 4,1:2 0,-7:3 -5,-6:2"), -13.6f, -11, 0.7f);
            p.Pin(Hardware, 0, 0, 2, 21);
        });
        p.Pin(Hardware, 17, -27, 1.8f, 20.6f);
        p.Moving(Moves.MagazineRelease, 46, -37, Travel.Slide(0, 0, 2), () => p.Pin(Hardware, 0, 0, 3.6f, 23));
        p.Marking(Engraved, "M-1 SERVICE 45 CAL", 72, -19.6f, 11.34f, 2.2f);
        p.Marking(Engraved, "NO 250417", 112, -19.2f, -11.34f, 2.6f);

        p.Socket("SLIDE", 0, 0); p.Socket("BARREL", 0, 0); p.Socket("GRIP", 22, -26, turn: Tilt); p.Socket("MAGAZINE", 22, -26, turn: Tilt);
        p.Socket("TRIGGER", 58, -28); p.Socket("HAMMER", -1, -12); p.Socket("BOTTOM_RAIL", railed ? 136 : 130, railed ? -36.1f : -27);
        p.Socket("bridge", 48, 12); p.Socket("bridgeLeg", 48, 12); p.Socket("hand", 0, -26);
    }

    private static Shape Slanted(float x) => Rect(x, -9.5f, 1.5f, 16).Map(q => new(q.X + (q.Y + 9) * 0.25f, q.Y)).Repeat(9, 3.5f);

    /// <param name="above">Windows in the top, <paramref name="beside"/> in the sides.</param>
    private static void Slide(Part p, Substance material, Shape grooves, Shape? above = null, Shape? beside = null, bool lettered = true) =>
        p.Moving(Moves.Slide, 0, 0, Travel.Slide(-46), () =>
    {
        p.Socket("chamber", 72, 0);
        var section = Poly("11.7,-12:0.6 11.7,11.6:9 -11.7,11.6:9 -11.7,-12:0.6");
        var port = Rect(72, -1, 38, 20, 2);
        var portAbove = Rect(72, -20, 38, 23, 2);
        if (above != null) portAbove += above;
        if (beside != null) (port, grooves) = (port + beside, grooves + beside);
        p.SlideShell(material, section, 188, port, portAbove, grooves);
        p.Slab(material, section.Grow(-0.5f), 0.2f, 4, 0.5f, Face.Front, new Pocket(Rect(-4, -8, 8, 15, 1), 0.5f, -1));
        p.Slab(material, section.Grow(-0.5f) - Circle(0, 0, 8.4f), 184, 187.8f, 0.5f, Face.Front);
        p.Slab(material, Circle(0, -13, 9.4f) + Poly("-11.2,-11 11.2,-11 8,-17 -8,-17"), 135, 187.6f, 1, Face.Front); // spring tunnel
        p.At(0, -13, 0, () => p.Lathe(Hardware, "180,0 180,6.6 188.5,6.6:0.8 188.5,3 187.5,3 187.5,0"));
        p.Lathe(Hardware, "182,8.2 182,9.6:0.5 190,9.6:0.6 190,7.4 184,7.4"); // bushing
        if (lettered) p.Marking(Engraved, "CALIBRE .45", 128, -4, 11.74f, 3.4f);
        p.Marking(Engraved, "RANGE WORKS", 116, -3, -11.74f, 4);

        p.Cheeks(Blued, Poly("4,10.5 25,10.5 24,12:1 11,16.6:1 5,16.6:0.6"), 1.7f, 8.2f, 0.4f); // the gap between them is the notch
        p.Plate(Blued, Poly("4.2,10.5 25,10.5 24,12 5,13.8"), 12, 0.3f);
        p.Slab(Blued, Poly("168,11 184,11 180,16.6:1 175,16.6:1"), -1.6f, 1.6f, 0.4f);
        p.Socket("aim", 5, 16); p.Socket("SIGHT", 50, 11.6f); p.Socket("eject", 90, 6, 11);
    });

    // A serrated flat top against glare.
    private static void FlatTop(Part p)
    {
        Slide(p, Blued, Slanted(5));
        p.Moving(Moves.Slide, 0, 0, Travel.Slide(-46), () =>
        {
            var flat = Rect(26, -6.4f, 45, 12.8f, 1) + Rect(111, -6.4f, 56, 12.8f, 1);
            p.Slab(Blued, flat, 10, 12.6f, 0.5f, Face.Top);
            p.Slab(Parkerised, (Rect(27, -5, 43, 0.9f) + Rect(112, -5, 54, 0.9f)).Repeat(6, 0, 1.8f), 12, 13, 0.2f, Face.Top);
        });
    }

    // Bright, and flared where it locks into the slide's front.
    private static void MatchBarrel(Part p)
    {
        Barrel(p, 194);
        p.Moving(Moves.Barrel, 0, 0, Travel.Slide(-5), () => p.Lathe(Bright, "176,7.2 188,9.4:1 194,9.4:1.4 194,6:0.6 190,5.8"));
    }

    private static void Barrel(Part p, float length) => p.Moving(Moves.Barrel, 0, 0, Travel.Slide(-5), () =>
    {
        Substance steel = Carrier with { Paintable = true };
        p.Lathe(steel, $"60,0 60,8.6:0.5 108,8.6:0.5 110,7.3 {length},7.3:0.8 {length},5.7:0.4 {length - 30},5.7");
        p.Slab(steel, Rect(-7.5f, -8, 15, 17.5f, 4), 70, 108, 0.6f, Face.Front);
        for (var x = 194; x < length - 2; x += 2) p.Slab(steel, Circle(0, 0, 7.7f, 24) - Circle(0, 0, 6.2f), x, x + 1.2f, 0.5f, Face.Front);
        p.Socket("fire", length, 0); p.Socket("MUZZLE", 188.6f, 0);
    });

    /// <param name="rough">The checkered panel, if there is one.</param>
    private static void Grips(Part p, Substance plain, Substance? rough)
    {
        var panel = Poly("-18,1:3 -9,5:8 17,6:3 19,-20:60 19,-87:2 -19,-87:2 -17.5,-50:80 -19.5,-20:30");
        var diamond = Poly("0,-2 5,-9 0,-16 -5,-9").Move(1, 0) + Poly("0,-66 5,-73 0,-80 -5,-73").Move(1, 0);
        foreach (var yaw in new[] { 0, 180 })
            p.At(0, 0, 0, () =>
            {
                var side = yaw == 0 ? panel : panel.Flip();
                p.Slab(plain, side, 9, 14.6f, 3.6f);
                if (rough != null) p.Slab(rough, side.Grow(-4.4f) - diamond.Grow(1.5f).Move(yaw == 0 ? 0 : -2, 0), 12, 15, 0.5f);
                foreach (var y in new[] { -9f, -73f }) p.SlotScrew(Hardware, yaw == 0 ? 1 : -1, y, 14.4f, 3.4f, y * 7);
            }, yaw: yaw);
    }

    // A one-piece grip that wraps around the front strap.
    private static void RubberWrap(Part p)
    {
        Grips(p, Rubber with { Paintable = true }, Rubber with { Grain = Grain.Checker, Paintable = true });
        var rings = new List<Ring> { new(20, -16, 0, 7, 11, 2.8f) };
        for (var i = 0; i < 3; i++) { rings.Add(new(21, -24 - i * 20, 0, 7.5f, 12.6f, 2.6f)); rings.Add(new(24, -34 - i * 20, 0, 9.5f, 13.4f, 2.6f)); }
        rings.Add(new(20, -86, 0, 7, 12, 2.8f));
        p.Loft(Rubber with { Paintable = true }, 3, [.. rings]);
    }

    private static void SlimPanels(Part p)
    {
        var panel = Poly("-17,0:3 -9,4:8 16,5:3 18,-20:60 18,-86:2 -18,-86:2 -16.5,-50:80 -18.5,-20:30");
        var lines = Rect(-30, -100, 60, 2).Repeat(26, 0, 5).Turn(28) & panel.Grow(-4);
        p.Cheeks(Anodised, panel, 10, 12.6f, 0.8f);
        p.Cheeks(Anodised, lines, 12, 13.3f, 0.3f);
        foreach (var z in new[] { -12.6f, 12.6f }) { p.SlotScrew(Hardware, 0, -9, z, 3.2f, 30); p.SlotScrew(Hardware, 0, -73, z, 3.2f, -20); }
    }

    private static void Magazine(Part p, float longer) => p.Magazine(() =>
    {
        p.Plate(Hardware, Rect(-18, -95 - longer, 36, 100 + longer, 1), 13, 1);
        p.Plate(Blued, Rect(-24, -97, 48, 3.4f, 1), 16, 0.9f);
        if (longer > 0)
            p.Plate(Polymer, Poly($"-24,-95 24,-95 25,{-96 - longer}:5 -26,{-96 - longer}:4"), 22, 3,
                new Pocket(Rect(-17, -92 - longer, 34, 1.8f, 0.8f).Repeat(4, 0, 3.6f), 0.8f, 0));
    }, travel: 150);

    // Modelled cocked, around its pivot.
    private static void Hammer(Part p, Shape shape) => p.Moving(Moves.Hammer, 0, 0, Travel.Turn(-45), () =>
    {
        p.Plate(Hardware with { Paintable = true }, shape, 7.6f, 1);
        p.Pin(Bright, 0, 0, 2, 8.4f);
    });
}
