using Tolerance.Engine.Geometry;
using static Tolerance.Content.Guns.Shelf;
using static Tolerance.Engine.Geometry.Shape;

namespace Tolerance.Content.Guns.Kits;

/// <summary>A polymer pistol with a striker inside: a square slide on a moulded frame. The back of the slide is x = 0.</summary>
internal static class GLOCK
{
    private const float Tilt = -21, Top = 13, Handle = 30;
    private static readonly Shape Section = Poly("12.8,-14:0.8 12.8,9.4:1 9.6,13:1 -9.6,13:1 -12.8,9.4:1 -12.8,-14:0.8");

    public static readonly GunKit Kit = new("GLOCK")
    {
        { "FRAME", "G3", p => Frame(p, Polymer, Stippled, 3) },
        { "FRAME", "G5", p => Frame(p, Polymer, Stippled, 0) },
        { "FRAME", "STIPPLE", Stipple },
        { "SLIDE", "STD", p => Slide(p, 186, Rect(5, -9, 2, 17).Repeat(7, 3.8f)) },
        { "SLIDE", "PORTED", p => Slide(p, 186, Slashes(5, 6) + Slashes(124, 4), Rect(120, -4.6f, 14, 9.2f, 2).Repeat(3, 18), Rect(122, -1, 12, 8, 2).Repeat(3, 18)) },
        { "SLIDE", "LONG", p => Slide(p, 221, Rect(5, -9, 2, 17).Repeat(7, 3.8f), Rect(122, -5, 74, 10, 3)) },
        { "SLIDE", "COMP", p => Slide(p, 186, Slashes(5, 7) + Slashes(142, 6)) },
        { "BARREL", "B114", p => Barrel(p, Hardware, 0) },
        { "BARREL", "THREAD", p => Barrel(p, Hardware, 14) },
        { "BARREL", "FLUTED", Fluted },
        { "MAGAZINE", "M17", p => Magazine(p, 8) },
        { "MAGAZINE", "M10", p => Magazine(p, 3) },
        { "MAGAZINE", "M24", p => Magazine(p, 36) },
        { "MAGAZINE", "M33", p => Magazine(p, 74) },
    };

    private static void Frame(Part p, Substance material, Substance panel, float fingers)
    {
        // The handle is drawn upright: four fingers in front, a hump behind.
        p.At(Handle, -26, 0, () =>
        {
            var rings = new List<Ring> { new(2, 4, 4, 18, 11, 2.4f), new(1.4f, -4, 2, 22, 13.6f, 2.6f) };
            for (var y = -12f; y > -92; y -= 6.5f)
            {
                float front = 25 + fingers * (MathF.Cos((y + 29) * MathF.Tau / 26) - 0.4f) * 0.8f;
                float back = -23.4f - 3.4f * Hump(y, -60, 22) + 3 * Hump(y, -10, 12);
                rings.Add(new((front + back) / 2, y, 0, (front - back) / 2, 14.8f + 0.5f * Hump(y, -56, 30), 3.6f));
            }
            p.Loft(material, 3, [.. rings]);
            // Rough fields on the sides, in front and behind, with smooth borders between them.
            p.Cheeks(panel, Poly("-15,-27:4 14,-23:4 15,-82:4 -18,-82:4 -19,-56:30"), 13.6f, 15.9f, 1.3f);
            if (!Detail.IsCoarse) p.Loft(panel, 1, [.. rings.Where(ring => ring.Y is < -24 and > -86).Select(ring => ring with { Length = ring.Length + 0.5f, Width = 8.5f })]);
        }, turn: Tilt);
        p.Plate(material, Poly("0,-14.4 178,-14.4:1 178,-27:3 112,-29:4 66,-31:6 58,-38 14,-38 8,-33:10 -2,-27:9 -12,-21:3 -11,-18.6:2 -3,-15:3"), 28.2f, 2.8f);
        p.Plate(Parkerised, Rect(2, -17, 170, 6), 21, 0.3f);                                                                // rails inside the slide
        p.TriggerGuard(material, "50,-24 121,-24 117,-40:8 123,-59:4 116,-63:4 74,-63:18 50,-47 46,-30", 15, 5.4f);
        if (!Detail.IsCoarse) p.At(0, 0, 0, () => p.Plate(material, Rect(119.4f, -57, 2.6f, 1.2f).Repeat(6, -0.8f, 2.4f), 11, 0.3f));          // the guard's rough front
        p.Cheeks(material, Rect(122, -26, 52, 3.6f, 1), 13, 15, 0.7f);                                                   // accessory rail with one notch
        p.At(142, -27, 0, () => p.Slab(material, Poly("-11,0 11,0 9,-3:1 -9,-3:1"), -20, 34, 0.6f, Face.Front));
        p.Plate(Hardware, Rect(124, -31, 16, 2, 0.5f), 8, 0.3f);                                                            // number plate
        p.Marking(Engraved, "BKW417", 124, -20.6f, 14.12f, 3);

        p.Moving(Moves.Catch, 64, -18, Travel.Turn(7), () => p.Slab(Parkerised, Poly("-28,4:1 4,4:1 4,-1:1 -20,-1:1 -26,0:1"), -16, -13.6f, 0.7f));
        p.Pin(Parkerised, 68, -21, 1.8f, 28.8f); p.Pin(Parkerised, 62, -30, 2.2f, 28.8f); p.Pin(Parkerised, 8, -24, 2, 28.8f);
        p.Plate(Parkerised, Rect(86, -20, 10, 4, 1), 30, 0.7f);                                                             // takedown tab
        p.Moving(Moves.MagazineRelease, 51, -42, Travel.Slide(0, 0, 2), () => p.Plate(Polymer, Rect(-4, -5, 9, 9, 1.4f), 31, 1));

        p.Socket("SLIDE", 0, 0); p.Socket("BARREL", 0, 0); p.Socket("MAGAZINE", Handle, -26, turn: Tilt); p.Socket("TRIGGER", 75, -30);
        p.Socket("BOTTOM_RAIL", 146, -30); p.Socket("bridge", 66, Top); p.Socket("bridgeLegs", 66, Top); p.Socket("hand", 0, -26);
    }

    /// <summary>A smooth bulge of height 1 around a place.</summary>
    private static float Hump(float y, float around, float reach) => MathF.Exp(-MathF.Pow((y - around) / reach, 2));

    // Worked over by hand: an undercut guard, a burnt-in texture that leaves hardly a smooth spot.
    private static void Stipple(Part p)
    {
        Frame(p, EarthStippled, Polymer, 0);
        p.Cheeks(EarthStippled, Poly("64,-17:2 82,-17:2 82,-23:2 68,-26:2"), 13.6f, 15, 0.7f);
        p.At(51, -42, 0, () => p.Plate(Bright, Rect(-5, -6, 11, 11, 2), 34, 1));
    }

    private static Shape Slashes(float x, int count) => Poly($"{x},-11 {x + 3},-11 {x + 8},9 {x + 5},9").Repeat(count, 5.4f);

    /// <param name="above">Windows in the top, <paramref name="beside"/> in the sides.</param>
    private static void Slide(Part p, float length, Shape grooves, Shape? above = null, Shape? beside = null)
    {
        p.Moving(Moves.Slide, 0, 0, Travel.Slide(-44), () =>
        {
            var (side, top) = (Rect(70, -2, 40, 20, 1.5f), Rect(70, -20, 40, 24, 1.5f));
            if (above != null) top += above;
            if (beside != null) (side, grooves) = (side + beside, grooves + beside);
            p.SlideShell(Parkerised, Section, length, side, top, grooves);
            p.Slab(Parkerised, Section.Grow(-0.5f), 0.2f, 4, 0.6f, Face.Front, new Pocket(Rect(-6, -11, 12, 20, 2), 0.6f, -1));
            p.Slab(Parkerised, Section.Grow(-0.5f) - Circle(0, 0, 8) - Circle(0, -10, 3), length - 5, length - 0.4f, 0.8f, Face.Front);
            p.At(0, -10, 0, () => p.Lathe(Polymer, $"{length - 8},0 {length - 8},3.6 {length + 1},3.6:0.6 {length + 1},0", 14));   // guide rod
            p.Slab(Hardware, Rect(56, 2.4f, 15, 4, 0.6f), 11.6f, 13.2f, 0.4f);                                                   // extractor
            if (above == null) p.Marking(Engraved, "9X19", 122, -4, 12.82f, 4.6f); p.Marking(Engraved, "RANGE 17", 160, -4, -12.82f, 4.6f);
            // White U behind, white dot in front.
            p.Slab(Parkerised, Poly("-10,12 10,12 8,18.6:0.6 2,18.6 2,14.6 -2,14.6 -2,18.6 -8,18.6:0.6"), 4, 12, 0.4f, Face.Front);
            p.Slab(White, Poly("-3.4,13.4 3.4,13.4 3.4,18 2.4,18 2.4,14.3 -2.4,14.3 -2.4,18 -3.4,18"), 3.7f, 4.4f, 0, Face.Front);
            p.Slab(Parkerised, Poly($"{length - 17},12 {length - 8},12 {length - 9},18.4:0.6 {length - 15},18.4:0.6"), -1.8f, 1.8f, 0.4f);
            p.Slab(White, Circle(0, 16.2f, 1.2f, 12), length - 15.8f, length - 14.6f, 0, Face.Front);
            p.Socket("aim", 4, 18); p.Socket("SIGHT", 42, Top); p.Socket("eject", 90, 6, 13);
        });
        p.Socket("muzzleEnd", length, 0); // where the barrel has to reach, whatever the slide's length
    }

    private static void Barrel(Part p, Substance metal, float thread) => p.Moving(Moves.Barrel, 0, 0, Travel.Slide(-4), () =>
    {
        p.Slab(metal, Poly("9.2,-9 9.2,9:1 7,11.8:1 -7,11.8:1 -9.2,9:1 -9.2,-9"), 71, 109, 0.7f, Face.Front);   // square hood that locks in the port
        p.Lathe(metal, "66,0 66,7 150,7 150,0", 20);
        p.Companion("muzzleEnd", end =>
        {
            end.Lathe(metal, $"-70,0 -70,6.9 {thread + 1.5f},6.9:0.8 {thread + 1.5f},4.6:0.4 -20,4.6", 24);
            for (var x = 2.5f; x < thread - 1; x += 1.6f) end.Slab(metal, Circle(0, 0, 7.3f, 20), x, x + 0.9f, 0.3f, Face.Front);
            end.Socket("fire", thread + 1.5f, 0); end.Socket("MUZZLE", 0, 0);
        });
    });

    private static void Fluted(Part p)
    {
        Barrel(p, Copper, 0);
        for (var turn = 0; turn < 360; turn += 60)
            p.At(0, 0, 0, () => p.Slab(Hardware, Poly("112,-1 148,3 148,5 112,1"), 6.4f, 7.25f, 0.2f, Face.Top), roll: turn);
    }

    private static void Magazine(Part p, float foot) => p.Magazine(() =>
    {
        p.Plate(Polymer, Rect(-21, -93, 44, 98, 2), 22, 2);
        p.Plate(Polymer, Poly($"-24.6,-94:1 24.6,-94:1 25.4,{-95 - foot}:3 -25.6,{-95 - foot}:3"), 28, 2.6f,
            foot > 12 ? [new Pocket(Rect(-20, -90 - foot, 40, 2, 0.8f).Repeat((int)(foot / 8), 0, 6), 0.8f, 0)] : []);
        p.Moving(Moves.Round, -12, 7, Travel.None, () => p.Cartridge(4.9f, 19, 4.5f, 10));
    }, way: 150);
}
