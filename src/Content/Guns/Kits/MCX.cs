using Tolerance.Engine.Geometry;
using Tolerance.Game.Guns;
using static Tolerance.Content.Guns.GunMaterials;
using static Tolerance.Engine.Geometry.Shape;

namespace Tolerance.Content.Guns.Kits;

/// <summary>
/// A short assault rifle with its springs above the bolt, so that nothing is needed behind the receiver: the stock folds.
/// Receiver and handguard are one height and read as one body.
/// </summary>
internal static class MCX
{
    private const float Flat = 19, RailTop = Flat + 9.5f;
    private static readonly Shape Section = Poly("13.6,-13:1 13.6,11:3 9,19:1 -9,19:1 -13.6,11:3 -13.6,-13:1");

    public static readonly GunKit Kit = new(GunID.MCX, typeof(GunSimulator_MCX), calibre: Calibre.Blackout)
    {
        { "BODY", "SHORT_STROKE", p => Body(p, Slate, "-31,-24:2 -83,-24:2 -83,-48:8 -31,-56:4") },
        { "BODY", "COATED", p => Body(p, Sand, "-31,-24:9 -83,-24:9 -83,-48:9 -31,-56:9") },
        { "BODY", "LIGHT", p => Body(p, Anodised, "-31,-24:2 -56,-24:2 -31,-55:2", "-62,-24:2 -84,-24:2 -84,-50:3 -40,-56:2") },
        { "BARREL", "B229", p => Barrel(p, 229) },
        { "BARREL", "B171", p => Barrel(p, 171) },
        { "BARREL", "B292", p => Barrel(p, 292) },
        { "BARREL", "B406", p => Barrel(p, 406) },
        { "HANDGUARD", "SHORT_KEY", p => Guard(p, 154, Slate) },
        { "HANDGUARD", "LONG_KEY", p => Guard(p, 208, Slate) },
        { "HANDGUARD", "SHROUD", Shroud },
        { "HANDGUARD", "WEDGE", Wedge },
        { "BUTTSTOCK", "FOLD_THIN", FoldingFrame },
        { "BUTTSTOCK", "FOLD_SLIDE", Rods },
        { "BUTTSTOCK", "FOLD_PAD", CheekStock },
        { "BUTTSTOCK", "FOLD_MINI", Brace },
        { "MAGAZINE", "M30", p => Magazine(p, 158, true) },
        { "MAGAZINE", "M20", p => Magazine(p, 108, false) },
        { "MAGAZINE", "M45", p => Magazine(p, 224, true) },
        { "GRIP", "GRIP_PLAIN", Shared.FactoryGrips.Steep },
        { "IRON_SIGHT", "IRON_FOLD", p => Shared.IronSights.Folding(p, Shared.IronSights.Hooded()) },
    };

    private static void Body(Part p, Substance metal, params string[] wellCuts)
    {
        p.Covered("Upper", () =>
        {
            p.At(-198, 0, 0, () => p.Wrap(metal, Section, 198, 2.6f, 0.7f, (0, Rect(92, -7, 60, 14, 3))));
            p.Moving(Moves.Bolt, 0, 0, Travel.Slide(-72), () =>
            {
                p.Socket("chamber", -42, 0);
                p.Lathe(Parkerised, "-180,0 -180,9.6:0.6 -96,9.6:0.6 -96,0");
                p.Lathe(Carrier, "-96,0 -96,9.6 -60,9.6:0.6 -57,7.6 -42,7.6 -42,0");
            });
            p.Slab(metal, Section.Grow(-2), -197.5f, -194, 0.3f, Face.Front);
            p.Slab(metal, Section.Grow(-2), -4, -0.5f, 0.3f, Face.Front);
            p.Cheeks(metal, Rect(-190, 6.4f, 188, 5, 1.6f), 12.6f, 14.6f, 1); // the ridge that runs on along the handguard
            p.Slab(metal, Poly("-121,-8 -108,-8 -108,6:2 -121,2:3"), 12, 20, 2.2f); // case deflector
            p.At(-150, -1, 12, () => { p.Lathe(metal, "-8,0 -8,6.4:1 10,6.4:4 15,3 15,0"); p.Lathe(Hardware, "-13,0 -13,5:0.8 -9,5 -9,0"); }, yaw: 26);
            p.DustCover(metal, -107, -45, -10.5f, 15);
            p.ChargingHandle(Hardware with { Rgb = 0xFF35363A }, -198);
            p.TopRail(metal, -195, Flat, 20);
        });
        p.Covered("Lower", () =>
        {
            p.Plate(metal, Poly("-13,-13.3 -13,-25:5 -26,-30 -90,-38 -148,-38:3 -153,-45:3 -180,-45:3 -188,-34:6 -207,-32:4 -207,-13.3"), 24, 1.6f,
                new Pocket(Poly("-112,-17:2 -146,-17:2 -146,-31:3 -112,-29:3"), 0.7f, 0));
            var well = Poly("-14,-14:2 -94,-14:2 -94,-40:3 -92,-60:2 -22,-70:3 -14,-56:8");
            p.Plate(metal, well, 29.5f, 3, [.. wellCuts.Select(c => new Pocket(Poly(c), 1.4f, 0))]);
            p.Plate(metal, Poly("-94,-58:2 -18,-71:3 -18,-64:3 -94,-52:2"), 32, 2.4f);
            foreach (var y in new[] { -34f, -41f, -48f }) p.Plate(metal, Rect(-16, y, 4.4f, 3.4f, 1), 20, 0.8f); // serrated front of the well
            p.TriggerGuard(metal, "-90,-34 -90,-73:6 -148,-74:10 -161,-42 -161,-34", 12);
            p.RifleControls(metal, 12);
            // The rear ends in an upright rail for folding stocks.
            p.Slab(metal, Rect(-11, -32, 22, 49, 2), -207, -198, 1, Face.Front);
            p.At(-206.8f, -26, 0, () => p.Rail(metal, 0, 4), turn: 90);
            p.Marking(White, "CAL 300", -52, -36, -14.78f, 3.4f);
        });
        p.Socket("BARREL", 0, 0); p.Socket("HANDGUARD", 0.5f, 0); p.Socket("BUTTSTOCK", -216, -4); p.Socket("GRIP", -165, -43);
        p.Socket("MAGAZINE", -57, -20); p.At(-128, -35, 0, () => Shared.Triggers.Curved(p));
        p.Socket("IRON_SIGHT", -183, RailTop); p.Socket("SIGHT", -105, RailTop, run: 80); p.Socket("eject", -76, 1, 15); p.Socket("hand", -165, -43);
    }

    private static void Barrel(Part p, float length)
    {
        p.Lathe(Parkerised, $"0,0 0,12.5 40,12.5:1 44,9.4 {length - 18},9.4:0.6 {Fittings.Thread(length, 7.6f, 3.6f, 16)}");
        var block = MathF.Min(length - 64, 130);
        p.Slab(Parkerised, Circle(0, 0, 12.6f) + Rect(-7.5f, 0, 15, 18, 3), block, block + 30, 1, Face.Front); // gas block with its piston
        p.At(0, 12, 0, () =>
        {
            p.Lathe(Hardware, $"0,0 0,3.6 {block},3.6 {block},0", 14);
            p.Lathe(Hardware, $"{block + 28},0 {block + 28},5.4:0.6 {block + 36},5.4:1 {block + 36},0", 14);
        });
        p.Socket("MUZZLE", length - 15, 0); p.Socket("fire", length, 0);
    }

    private static void Guard(Part p, float length, Substance metal)
    {
        var section = Poly("13.6,19 18,11:3 18,-12:4 11,-27:4 -11,-27:4 -18,-12:4 -18,11:3 -13.6,19");
        var count = (int)((length - 20) / 42);
        var slots = Slot(36, -2, 32, 7).Repeat(count, 42);
        p.Wrap(metal, section, length, 2.6f, 0.8f, (0, slots), (180, slots), (270, slots), (-38, slots.Move(0, -1)), (218, slots.Move(0, -1)));
        p.Cheeks(metal, Rect(1, 6.4f, length - 6, 5, 1.6f), 17, 18.8f, 0.9f);
        p.Slab(metal, section.Grow(0.8f) - section.Grow(-3), length - 8, length + 2, 0.9f, Face.Front);
        p.TopRail(metal, 2, Flat, (int)(length / 10));
        p.HandguardSockets(length, RailTop, 18, -27);
    }

    // Wide enough to cover a suppressor.
    private static void Shroud(Part p)
    {
        const float Length = 212;
        var section = Circle(0, -3, 25, 44) + Rect(-10, 0, 20, 19);
        var holes = Circle(26, 0, 6.5f).Repeat(9, 20);
        p.Wrap(Slate, section, Length, 2.6f, 0.8f, (0, holes.Move(0, -3)), (180, holes.Move(0, -3)), (-50, holes.Move(10, 0)), (230, holes.Move(10, 0)),
            (40, holes.Move(10, 0)), (140, holes.Move(10, 0)));
        p.TopRail(Slate, 2, Flat, 21);
        p.Slab(Slate, section.Grow(-1) - Circle(0, 0, 13), 0.5f, 6, 0.8f, Face.Front);
        p.Slab(Slate, section.Grow(1.2f) - Circle(0, -3, 21.6f, 40), Length - 12, Length + 1, 1, Face.Front);
        p.HandguardSockets(Length, RailTop, 25, -28);
    }

    // Deep at the receiver, shallow at the muzzle.
    private static void Wedge(Part p)
    {
        const float Length = 208;
        p.Wrap(Slate, Poly("17,19:2 17,-6:2 8,-17:2 -8,-17:2 -17,-6:2 -17,19:2"), Length, 2.6f, 0.8f, (0, Slot(70, 4, 40, 8).Repeat(3, 48)),
            (180, Slot(70, 4, 40, 8).Repeat(3, 48)));
        p.Plate(Slate, Poly($"1,-8 {Length - 4},-8 {Length - 10},-17:2 140,-20 30,-40:3 1,-40:2") - Poly("16,-18:3 120,-18:3 34,-32:3 16,-32:3"), 24, 3);
        p.Cheeks(Slate, Poly("2,13 60,13 20,-12 2,-12"), 15, 19.6f, 1.2f);
        p.TopRail(Slate, 2, Flat, 20);
        p.Slab(Slate, Poly("16,18 16,-6 7.6,-16 -7.6,-16 -16,-6 -16,18") - Circle(0, 0, 12), Length - 7, Length - 1, 0.8f, Face.Front);
        p.HandguardSockets(Length, RailTop, 17, -17);
        p.Socket("BOTTOM_RAIL", 166, -18.6f);
    }

    /// <summary>Every stock folds to the left on the same hinge.</summary>
    private static void Folding(Part p, Action draw)
    {
        p.Slab(Parkerised, Rect(-12, -24, 24, 48, 3), -14, -2, 1.4f, Face.Front);
        p.SideFolding(-16, -9, () =>
        {
            p.At(0, 0, -9, () => p.Slab(Hardware, Circle(0, 0, 4.6f), -25, 25, 0.8f, Face.Top));
            p.Slab(Parkerised, Rect(-9, -20, 20, 40, 3), -14, -1, 1.4f, Face.Front);
            draw();
        });
    }

    // Two thin struts and a butt plate.
    private static void FoldingFrame(Part p) => Folding(p, () =>
    {
        p.Plate(Parkerised, Poly("-8,18:3 -24,19 -196,10:3 -204,10:4 -204,-102:5 -192,-102:5 -132,-38:20 -28,-16 -8,-18:3")
            - Poly("-30,9:4 -190,1:4 -192,-84:5 -138,-30:16 -30,-6:4"), 13, 3);
        p.Plate(Parkerised, Poly("-96,14 -104,13 -132,-38:4 -124,-36:4"), 9, 2);
        p.ButtPad(-203, 14, -106, 26);
    });

    private static void Rods(Part p) => Folding(p, () =>
    {
        p.Slab(Parkerised, Rect(-12, 2, 24, 20, 3), -50, -12, 1.4f, Face.Front);
        foreach (var z in new[] { -8f, 8f }) p.At(0, 12, z, () => p.Lathe(Hardware, "-206,0 -206,4.4 -40,4.4 -40,0", 18));
        p.Plate(Parkerised, Poly("-206,22:4 -196,20:3 -194,-20 -198,-96:6 -208,-96:4"), 28, 3, new Pocket(Slot(-202, -40, 5, 60), 1));
        p.ButtPad(-207, 22, -98, 30);
        p.Knob(Hardware, -30, 22, 0, 5, 4);
    });

    private static void CheekStock(Part p) => Folding(p, () =>
    {
        p.Loft(Polymer, 4, new Ring(-12, 2, 90, 18, 12, 2.8f), new Ring(-44, 4, 90, 19, 15, 2.8f), new Ring(-110, 0, 90, 24, 17, 2.8f),
            new Ring(-190, -26, 90, 52, 17, 3.2f), new Ring(-206, -36, 90, 62, 17, 3.4f));
        p.Plate(Polymer, Poly("-70,18:6 -184,22:6 -180,34:8 -80,32:10"), 36, 6);
        foreach (var x in new[] { -100f, -150f }) p.Screw(Hardware, x, 24, 18, 3);
        p.ButtPad(-208, 24, -96, 34);
    });

    private static void Brace(Part p) => Folding(p, () =>
    {
        p.Lathe(Parkerised, "-70,0 -70,13:1 -10,13:1 -10,0");
        p.Loft(Rubber with { Paintable = true }, 6, new Ring(-52, -2, 90, 20, 18), new Ring(-80, -10, 90, 34, 21), new Ring(-118, -14, 90, 40, 20));
        p.Plate(Cloth, Poly("-98,-60:3 -78,-58:3 -78,30:3 -98,30:3"), 45, 3); p.Plate(Hardware, Rect(-97, -20, 18, 12, 2), 47, 1);
    });

    private static void Magazine(Part p, float depth, bool curved) => p.Magazine(() =>
    {
        var curve = curved ? 480 : 4000;
        var ribs = (int)((depth - 74) / 10);
        p.Plate(Polymer, Rect(-30, -depth, 60, depth, 2).Bend(curve), 22.6f, 2.6f);
        p.Cheeks(Polymer, (Rect(-30.4f, -depth + 6, 61, depth - 56, 2) - Rect(-6, -depth + 16, 7, depth - 76, 3)).Bend(curve), 9, 12.2f, 1.2f);
        p.Moving(Moves.Round, -26, 6, Travel.None, () => p.At(0, 0, 3, () => p.Cartridge(Calibre.Blackout)));
        // The rounds seen through a window strip leave it from below.
        var seen = Detail.IsCoarse ? 1 : (int)((depth - 80) / 9);
        var each = (depth - 80) / seen;
        for (var i = 1; i <= seen; i++)
            p.Moving(Moves.Round, 0, 0, Travel.None, () => p.Cheeks(Brass, Rect(-5.6f, -62 - i * each, 6.4f, each - 0.6f, 2).Bend(curve), 9, 11.7f, 0.5f));
        p.Cheeks(Polymer, Rect(6, -62, 22, 4, 1.4f).Repeat(ribs, 0, -10).Bend(curve), 10, 13.2f, 0.9f);
        p.Plate(Polymer, Rect(-32.5f, -depth - 8, 65, 11, 3).Bend(curve), 27, 2.4f);
    });
}
