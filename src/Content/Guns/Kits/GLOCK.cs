using Tolerance.Engine.Geometry;
using Tolerance.Game.Guns;
using static Tolerance.Content.Guns.GunMaterials;
using static Tolerance.Engine.Geometry.Shape;

namespace Tolerance.Content.Guns.Kits;

/// <summary>A polymer pistol with a striker inside: a square slide on a moulded frame. The back of the slide is x = 0.</summary>
internal static class GLOCK
{
    private const float Tilt = -21, Top = 12, Handle = 33;
    private static readonly Shape Section = Poly("12.7,-12.6:0.8 12.7,8.6:1.4 9.8,12:1.4 -9.8,12:1.4 -12.7,8.6:1.4 -12.7,-12.6:0.8");

    public static readonly GunKit Kit = new(GunID.GLOCK, typeof(GunSimulator_Glock), new SelfLoading(Moves.Slide))
    {
        { "FRAME", "G3", p => Frame(p, Polymer, Stippled, 3) },
        { "FRAME", "G5", p => Frame(p, Polymer, Stippled, 0) },
        { "FRAME", "STIPPLE", Stipple },
        { "SLIDE", "STD", p => Slide(p, 186, Rect(6, -8.4f, 1.7f, 15.4f).Repeat(8, 3.3f)) },
        { "SLIDE", "PORTED", p => Slide(p, 186, Slashes(5, 6) + Slashes(124, 4), Rect(120, -4.6f, 14, 9.2f, 2).Repeat(3, 18),
            Rect(122, -1, 12, 8, 2).Repeat(3, 18)) },
        { "SLIDE", "LONG", p => Slide(p, 221, Rect(6, -8.4f, 1.7f, 15.4f).Repeat(8, 3.3f), Rect(122, -5, 74, 10, 3)) },
        { "SLIDE", "COMP", p => Slide(p, 186, Slashes(5, 7) + Slashes(142, 6)) },
        { "BARREL", "B114", p => Barrel(p, Carrier with { Paintable = true }, 0) },
        { "BARREL", "THREAD", p => Barrel(p, Carrier with { Paintable = true }, 14) },
        { "BARREL", "FLUTED", Fluted },
        { "TRIGGER", "TRIG_CURVED", Trigger },
        { "MAGAZINE", "M17", p => Magazine(p, 6) },
        { "MAGAZINE", "M10", p => Magazine(p, 3) },
        { "MAGAZINE", "M24", p => Magazine(p, 36) },
        { "MAGAZINE", "M33", p => Magazine(p, 74) },
    };

    private static void Frame(Part p, Substance material, Substance panel, float fingers)
    {
        // The grip is modelled upright: finger grooves in front, a hump behind, and textured panels between smooth seams.
        p.At(Handle, -26, 0, () =>
        {
            var rings = new List<Ring> { new(1, 9, 10, 18, 11, 3), new(0.6f, 1, 6, 20.6f, 12, 3) };
            for (var y = -6f; y > -83; y -= 6.4f)
            {
                float front = 22.4f + fingers * 0.55f * (MathF.Cos((y + 27) * MathF.Tau / 22) - 0.5f) * MathF.Min(1, (-4 - y) / 14);
                float back = -21.4f - 2.6f * Hump(y, -56, 20) + 0.6f * Hump(y, -14, 10);
                rings.Add(new((front + back) / 2, y, 0, (front - back) / 2, 13.8f + 1 * Hump(y, -50, 26) - 1.4f * Hump(y, 4, 16), 3.4f));
            }
            p.Moulded(material, panel, [.. rings], 0.3f, new GripPanel(-34, 34, 0.24f, 0.94f, 0.05f), new GripPanel(52, 130, 0.31f, 0.94f, 0.05f),
                new GripPanel(149, 211, 0.36f, 0.94f, 0.05f));
            p.Plate(material, Poly("-20,-80:2 21.6,-80:2 22.6,-84.4:1 -21,-84.4:1"), 29.4f, 1.6f); // rim around the magazine
        }, turn: Tilt);
        // The frame narrows into a beavertail at the back and continues forward as the dust cover.
        p.Plate(material, Poly("0,-12.8 179,-12.8:1 179,-24:4 122,-26:8 72,-28:10 62,-38 18,-38 8,-30:12 1,-24:8 -6.6,-20:2.6 -6.6,-16.8:2.4 -1,-13.4:3"), 27,
            3.2f);
        p.Plate(material, Poly("-2,-20 34,-20 34,-58 11.6,-47:8 6,-34:18 0,-24:8"), 23, 7); // rounded web over the hand
        p.Plate(Parkerised, Rect(2, -16, 170, 6), 20.6f, 0.3f); // rails inside the slide
        p.Plate(material, Poly("40,-30 66,-27 60,-40:9 52,-47:3 42,-52 34,-50"), 19, 3); // undercut behind the guard
        p.TriggerGuard(material, "58,-24 121,-24 118,-36:8 121,-53:4 115,-57:4 80,-57:16 55,-45:6 48,-36", 14, 5);
        if (!Detail.IsCoarse) p.Plate(material, Rect(118.8f, -52, 1.9f, 1, 0.3f).Repeat(7, -0.1f, 2), 10, 0.3f); // the guard's rough front
        p.Cheeks(material, Rect(126, -22.4f, 49, 3, 1), 12.4f, 14.2f, 0.7f); // accessory rail with one notch
        p.Plate(material, Poly("126,-22 176,-22 176,-26.4:1 126,-26.4:1") - Rect(146, -28, 5.4f, 4), 21, 0.8f);
        p.Plate(Hardware, Rect(128, -27, 13, 1.4f, 0.5f), 8, 0.3f); // number plate
        p.Marking(Engraved, "BKW417", 102, -19.8f, 13.52f, 2.6f);

        p.Moving(Moves.Catch, 66, -16.6f, Travel.Turn(7), () => p.Slab(Parkerised, Poly("-24,3:1 4,3:1 4,-1:1 -17,-1:1 -22,0:1"), -15, -13, 0.6f));
        p.Pin(Parkerised, 72, -19.6f, 1.7f, 27.6f); p.Pin(Parkerised, 64, -27, 2, 27.6f); p.Pin(Parkerised, 10, -22.6f, 1.7f, 27.6f);
        p.Plate(Parkerised, Rect(89, -18.4f, 8, 3, 0.9f), 28.4f, 0.6f); // takedown tab
        p.Moving(Moves.MagazineRelease, 52.6f, -37, Travel.Slide(0, 0, 2),
            () => p.Slab(material, Poly("-3.6,-3.4:1 3.6,-3.8:1 4,3.6:1 -3.2,3.8:1"), -14, 10, 0.8f, Face.Side,
                new Pocket(Rect(-2.6f, -2.2f, 5.2f, 0.7f).Repeat(4, 0, 1.4f), 0.3f, -1)));

        p.Socket("SLIDE", 0, 0); p.Socket("BARREL", 0, 0); p.Socket("MAGAZINE", Handle, -26, turn: Tilt); p.Socket("TRIGGER", 80, -27);
        p.Socket("BOTTOM_RAIL", 148, -26.4f); p.Socket("bridge", 48, Top); p.Socket("bridgeLeg", 48, Top); p.Socket("hand", 0, -24);
    }

    /// <summary>A smooth bump of height 1 around a centre.</summary>
    private static float Hump(float y, float around, float reach) => MathF.Exp(-MathF.Pow((y - around) / reach, 2));

    // A polymer trigger with a blade safety.
    private static void Trigger(Part p) => p.Moving(Moves.Trigger, 0, 8, Travel.Turn(-15), () => p.At(0, -8, 0, () =>
    {
        p.Plate(Polymer, Poly("-5,4 6.4,4 6.6,-3:6 4.6,-12:9 8,-21.6:1.6 3.6,-22.4:1.6 -1.4,-12:9 -4,-3:6"), 8, 1.3f);
        p.Plate(Parkerised, Poly("4,-1 7.2,-3:6 5.4,-12:9 8.4,-18.6:1 5,-19 2,-12:8"), 2.6f, 0.5f);
    }));

    // Custom work: an undercut trigger guard and full stippling.
    private static void Stipple(Part p)
    {
        Frame(p, EarthStippled, Polymer, 0);
        // The low-poly grip has no textured panels; here they have a colour of their own.
        if (Detail.IsCoarse) p.At(Handle, -26, 0, () => p.Cheeks(Polymer, Rect(-14, -77, 28, 60, 6), 12, 15.2f), turn: Tilt);
        p.Cheeks(EarthStippled, Poly("100,-15.4:2 120,-15.4:2 120,-22.4:2 104,-23:2"), 13, 14.2f, 0.6f);
        p.At(52.6f, -37, 0, () => p.Slab(Bright, Rect(-4, -4.4f, 8.4f, 8.8f, 2), -16.4f, -12, 0.8f));
    }

    private static Shape Slashes(float x, int count) => Poly($"{x},-11 {x + 3},-11 {x + 8},9 {x + 5},9").Repeat(count, 5.4f);

    /// <param name="above">Windows in the top, <paramref name="beside"/> in the sides.</param>
    private static void Slide(Part p, float length, Shape grooves, Shape? above = null, Shape? beside = null)
    {
        p.Moving(Moves.Slide, 0, 0, Travel.Slide(-44), () =>
        {
            p.Socket("chamber", 71, 0);
            var (side, top) = (Rect(70, -2, 40, 20, 1.5f), Rect(70, -20, 40, 24, 1.5f));
            if (above != null) top += above;
            if (beside != null) (side, grooves) = (side + beside, grooves + beside);
            p.SlideShell(Parkerised, Section, length, side, top, grooves);
            p.Slab(Parkerised, Section.Grow(-0.5f), 0.2f, 4, 0.6f, Face.Front, new Pocket(Rect(-6, -10.4f, 12, 19, 2), 0.6f, -1));
            p.Slab(Parkerised, Section.Grow(-0.5f) - Circle(0, 0, 8) - Circle(0, -10, 3), length - 5, length - 0.4f, 0.8f, Face.Front);
            p.At(0, -10, 0, () => p.Lathe(Polymer, $"{length - 8},0 {length - 8},3.6 {length + 1},3.6:0.6 {length + 1},0", 14)); // guide rod
            p.Slab(Hardware, Rect(56, 2.4f, 15, 4, 0.6f), 11.6f, 13.2f, 0.4f); // extractor
            if (above == null) p.Marking(Engraved, "9X19", 122, -4, 12.82f, 4.6f);
            p.Marking(Engraved, "RANGE 17", 108, -4, -12.82f, 4.6f);
            // White U behind, white dot in front.
            p.Slab(Parkerised, Poly("-10,11 10,11 8,17.6:0.6 1.8,17.6 1.8,13.8 -1.8,13.8 -1.8,17.6 -8,17.6:0.6"), 4, 12, 0.4f, Face.Front);
            p.Slab(White, Poly("-3.2,12.4 3.2,12.4 3.2,17 2.3,17 2.3,13.3 -2.3,13.3 -2.3,17 -3.2,17"), 3.7f, 4.4f, 0, Face.Front);
            p.Slab(Parkerised, Poly($"{length - 17},11 {length - 8},11 {length - 9},17.4:0.6 {length - 15},17.4:0.6"), -1.8f, 1.8f, 0.4f);
            p.Slab(White, Circle(0, 15.2f, 1.2f, 12), length - 15.8f, length - 14.6f, 0, Face.Front);
            p.Socket("aim", 4, 17); p.Socket("SIGHT", 42, Top); p.Socket("eject", 90, 6, 13);
        });
        p.Socket("muzzleEnd", length, 0); // the barrel ends here, whatever the slide's length
    }

    private static void Barrel(Part p, Substance metal, float thread) => p.Moving(Moves.Barrel, 0, 0, Travel.Slide(-4), () =>
    {
        p.Slab(metal, Poly("9.2,-9 9.2,9:1 7,11.8:1 -7,11.8:1 -9.2,9:1 -9.2,-9"), 71, 109, 0.7f, Face.Front); // square hood that locks in the port
        p.Lathe(metal, "66,0 66,7 150,7 150,0", 20);
        p.Companion("muzzleEnd", end =>
        {
            end.Lathe(metal, $"-70,0 -70,6.9 {thread + 1.5f},6.9:0.8 {thread + 1.5f},4.6:0.4 -20,4.6", 24);
            for (var x = 2.5f; x < thread - 1; x += 1.6f) end.Slab(metal, Circle(0, 0, 7.3f, 20) - Circle(0, 0, 6), x, x + 0.9f, 0.3f, Face.Front);
            end.Socket("fire", thread + 1.5f, 0); end.Socket("MUZZLE", 0, 0);
        });
    });

    private static void Fluted(Part p)
    {
        Barrel(p, Copper with { Paintable = true }, 0);
        for (var turn = 0; turn < 360; turn += 60)
            p.At(0, 0, 0, () => p.Slab(Hardware, Poly("112,-1 148,3 148,5 112,1"), 6.4f, 7.25f, 0.2f, Face.Top), roll: turn);
    }

    private static void Magazine(Part p, float foot) => p.Magazine(() =>
    {
        p.Plate(Polymer, Rect(-19, -86, 38, 91, 2), 22, 2);
        p.Plate(Polymer, Poly($"-20.6,-84.8:1 22.4,-84.8:1 24,{-86 - foot}:3 -22,{-86 - foot}:3"), 26.6f, 2.4f,
            foot > 12 ? [new Pocket(Rect(-17, -81 - foot, 35, 2, 0.8f).Repeat((int)(foot / 8), 0, 6), 0.8f, 0)] : []);
        p.Moving(Moves.Round, -12, 7, Travel.None, () => p.Cartridge(Calibre.Nine));
    }, travel: 150);
}
