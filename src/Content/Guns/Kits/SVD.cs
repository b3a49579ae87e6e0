using Tolerance.Engine.Geometry;
using Tolerance.Game.Guns;
using static Tolerance.Content.Guns.GunMaterials;
using static Tolerance.Engine.Geometry.Shape;

namespace Tolerance.Content.Guns.Kits;

/// <summary>A long marksman rifle: a thumbhole stock, a slotted wooden handguard and a thin barrel.</summary>
internal static class SVD
{
    private const float Length = 225, SightFoot = PistonRifles.SightFoot, Line = 10;

    public static readonly GunKit Kit = new(GunID.SVD, typeof(GunSimulator_SVD), new SelfLoading(boltSound: GunAction.OwnBolt), Calibre.Rimmed762)
    {
        { "BODY", "MILLED", p => Body(p, Length, false) },
        { "BODY", "MODERN", p => Body(p, Length, true) },
        { "BODY", "LIGHT", p => Body(p, 206, false) },
        { "BARREL", "B620", p => Barrel(p, 590, 8.2f) },
        { "BARREL", "B565", p => Barrel(p, 535, 8.2f) },
        { "BARREL", "B650", p => Barrel(p, 620, 11) },
        { "HANDGUARD", "WOOD", p => Guard(p, Laminate) },
        { "HANDGUARD", "POLY", p => Guard(p, Polymer) },
        { "HANDGUARD", "RAIL", Railed },
        { "BUTTSTOCK", "THUMB", p => Thumbhole(p, Laminate, Plum) },
        { "BUTTSTOCK", "POLY", p => Thumbhole(p, Polymer, Stippled) },
        { "BUTTSTOCK", "FOLD", Folding },
        { "BUTTSTOCK", "MATCH", Match },
        { "MAGAZINE", "M10", p => Magazine(p, 92) },
        { "MAGAZINE", "M15", p => Magazine(p, 124) },
        { "MAGAZINE", "M20", p => Magazine(p, 160) },
        { "IRON_SIGHT", "LEAF", p => { p.Leaf(Line); p.HoodedPost(Line, radius: 8); } },
        { "IRON_SIGHT", "GHOST", p => { p.At(-14, 0, 0, () => p.GhostRing(Line + 4, -8)); p.HoodedPost(Line + 4, ears: true, radius: 8); } },
    };

    private static void Body(Part p, float length, bool railed)
    {
        var side = Poly($"0,6 0,-32:5 -30,-35 {-length + 20},-35:4 {-length},-24:4 {-length},6");
        p.Plate(Blued, side, 31, 1.4f, new Pocket(Poly("-12,-2:3 -100,-2:3 -108,-10:3 -100,-18:3 -12,-18:3"), 1.4f, 0));
        p.CarrierCover(length - 4);
        p.GasCarrier(-65, length - 128);
        p.LongSafety(-length + 22, -8);
        foreach (var x in new[] { -132f, -164f }) p.Pin(Hardware, x, -22, 2.6f, 32.6f);
        p.TriggerGuard(Blued, "-130,-32 -130,-64:8 -190,-64:14 -204,-34", 13, 3);
        p.Moving(Moves.MagazineRelease, -113, -38, Travel.Turn(16), () => p.Plate(Blued, Poly("-4,5:1 5,5:1 4,-8:3 -1,-18:2 -5,-18:2 -4,-8:4"), 12, 1.2f));
        p.At(-164, -34, 0, () => Shared.Triggers.Curved(p));
        p.SightBlock();
        p.Marking(Engraved, "SV 1963", -60, -29, -15.52f, 4);
        if (railed)
        {
            p.Slab(Anodised, Poly("-15.6,24:2 -15.6,31:4 -9,36:1 9,36:1 15.6,31:4 15.6,24:2"), -length + 6, -8, 1, Face.Front);
            p.TopRail(Anodised, -length + 8, 35.6f, (int)(length - 12) / 10);
            p.Socket("SIGHT", -116, 45.1f, run: 50);
        }
        else p.SideBracket(-134);
        p.Socket("BARREL", 0, 0); p.Socket("HANDGUARD", 0, 0); p.Socket("BUTTSTOCK", -length, 0); p.Socket("MAGAZINE", -62, -20);
        p.Socket("IRON_SIGHT", 6, SightFoot); p.Socket("eject", -55, 14, 15); p.Socket("hand", -length - 6, -40);
    }

    private static void Barrel(Part p, float length, float radius)
    {
        p.Lathe(Blued, $"0,0 0,12 60,12 64,{radius + 2}:1 300,{radius + 2}:1 306,{radius}:1 {length - 15},{radius}:0.6 {Fittings.Thread(length, 7, 4)}");
        p.At(0, 21, 0, () => p.Lathe(Blued, "50,0 50,7 306,7 306,0", 24));
        p.Plate(Blued, Poly("334,-10:2 336,8:4 332,28:4 302,29:2 300,-10:2"), 16, 2.2f); // gas block with its regulator
        p.At(0, 21, 0, () => p.Lathe(Hardware, "330,0 330,5 338,5:1 340,3 340,0", 16));
        var tower = length - 50;
        p.Slab(Blued, Circle(0, 0, radius + 2.6f), tower - 4, tower + 26, 1, Face.Front);
        p.Plate(Blued, Poly($"{tower - 2},5 {tower + 24},5 {tower + 18},{SightFoot}:1.5 {tower + 5},{SightFoot}:1.5") - Circle(tower + 11, 22, 4), 12, 1.6f);
        p.Socket("frontSight", tower + 11, SightFoot); p.Socket("MUZZLE", length - 14, 0); p.Socket("fire", length, 0);
    }

    // Two halves meet at the bore; cooling air passes six slots.
    private static void Guard(Part p, Substance material)
    {
        p.Wrap(Blued, Poly("12,-14:6 12,24:6 -12,24:6 -12,-14:6"), 288, 1.4f, 0.4f);
        var outline = Poly("3,27:3 62,30:3 286,25:3 290,20:3 290,-13:4 284,-16:4 120,-21:40 30,-20:8 3,-16:3") - Poly("-5,40 61,40 61,11:2 -5,11");
        var slots = Slot(96, 17.5f, 46, 5, -1).Repeat(3, 64) + Slot(96, 5, 46, 5, -1).Repeat(3, 64);
        p.Slab(material, outline - slots, 10, 19, 2.2f); p.Slab(material, outline - slots, -19, -10, 2.2f);
        p.Loft(material, 3, new Ring(5, -11, 90, 9, 15, 2.6f), new Ring(120, -13, 90, 10, 17, 2.6f), new Ring(286, -8, 90, 9, 14, 2.6f));
        p.Slab(Blued, Poly("-16,22:4 16,22:4 16,-12:5 -16,-12:5"), 287, 297, 1, Face.Front);
        p.HiddenRails(150, 12, 19.5f, -8, -21);
    }

    private static void Railed(Part p)
    {
        var section = Poly("18,-12:4 18,13:3 10,30:2 -10,30:2 -18,13:3 -18,-12:4 -10,-21:3 10,-21:3");
        var slots = Slot(30, 2, 30, 8).Repeat(7, 40);
        p.At(61, 0, 0, () => p.Wrap(Anodised, section, 236, 2.6f, 0.8f, (0, slots.Move(-20, 0)), (180, slots.Move(-20, 0)), (270, slots.Move(-20, 0))));
        p.Wrap(Anodised, section & Rect(-30, -30, 60, 42), 62, 2.6f, 0.8f, (0, Slot(32, 0, 30, 8)), (180, Slot(32, 0, 30, 8)));
        p.TopRail(Anodised, 62, 29.8f, 23); p.BottomRail(Anodised, 70, -20.6f, 22);
        foreach (var x in new[] { 70f, 286f }) { p.Screw(Hardware, x, -9, 18, 2.4f); p.Screw(Hardware, x, -9, -18, 2.4f); }
        p.Socket("SIDE_RAIL", 240, 2, 18, roll: 90, run: -80); p.Socket("BOTTOM_RAIL", 170, -30, run: 80);
    }

    // Grip and shoulder stock are one piece with a hole for the thumb.
    private static void Thumbhole(Part p, Substance material, Substance pad)
    {
        var outline = Poly("6,4:3 -14,5:4 -60,-2:20 -300,-12:5 -316,-136:6 -296,-141:8 -104,-104:14 -70,-127:7 -34,-120:8 -4,-56:30 12,-38:4 12,-26:3 6,-24");
        var holes = Poly("-38,-30:8 -108,-32:9 -108,-76:10 -92,-86:8 -64,-82:8") + Poly("-132,-36:8 -284,-42:8 -290,-110:8 -280,-112:8 -134,-82:8");
        p.Plate(material, outline - holes, 33, 9);
        // A cheek riser clips over the comb and blends into it at both ends.
        p.Loft(pad, 2, Fittings.StockSection(-86, -2.4f, -24, 16.8f, 3.2f), Fittings.StockSection(-100, 5, -24, 18.4f, 2.8f),
            Fittings.StockSection(-116, 9, -25, 18.8f, 2.6f),
            Fittings.StockSection(-196, 6, -28, 18.8f, 2.6f), Fittings.StockSection(-214, 1, -28, 18.4f, 2.8f),
                Fittings.StockSection(-228, -7, -28, 16.8f, 3.2f));
        foreach (var x in new[] { -108f, -206f })
            p.At(x, -19 - (x + 108) * 0.03f, 0, () => { p.Plate(Blued, Rect(-4, -5, 8, 10, 1.6f), 39, 0.8f); p.Pin(Hardware, 0, 0, 2, 40); });
        p.Plate(Blued, Poly("-297,-6:3 -303,-6:3 -320,-142:3 -313,-143:3"), 35, 1.6f);
        p.Slab(Blued, Rect(-14.6f, -24, 29.2f, 28, 4), -3, 3, 1, Face.Front);
    }

    private static void HandGrip(Part p) =>
        p.Loft(Polymer, 4, new Ring(-6, -30, -8, 21, 13, 3), new Ring(-16, -56, -20, 17, 14, 2.5f), new Ring(-26, -82, -20, 17.5f, 14.5f, 2.5f),
            new Ring(-36, -110, -16, 20, 14.5f, 2.9f));

    private static void Folding(Part p)
    {
        HandGrip(p);
        p.Plate(Blued, Poly("6,4:3 -16,4:3 -16,-34:4 14,-38:3 14,-26"), 30, 2.4f);
        p.SideFolding(-18, 12, () =>
        {
            p.At(0, -10, 12, () => p.Slab(Hardware, Circle(0, 0, 5), -18, 18, 0.8f, Face.Top));
            p.Rod(Blued, 6.5f, "-2,-3 -262,-12:14 -272,-122:10 -248,-124:12 -150,-50:16 -2,-22");
            p.Loft(Plum, 5, new Ring(-90, -4, 90, 9, 13, 2.3f), new Ring(-104, -3, 89, 13, 17, 2.3f), new Ring(-196, -6, 88, 13, 17, 2.3f),
                new Ring(-212, -9, 88, 9, 13, 2.3f));
            p.At(-268, -64, 0, () => p.ButtPad(0, 60, -64, 30), turn: 5);
        });
    }

    private static void Match(Part p)
    {
        HandGrip(p);
        p.Plate(Anodised, Poly("6,4:3 -20,4:3 -60,-2:10 -210,-6:4 -214,-44:4 -130,-40:20 -50,-38:10 14,-38:3 14,-26"), 28, 3,
            new Pocket(Poly("-70,-10:4 -200,-13:4 -202,-36:4 -72,-32:4"), 2, 0));
        p.Plate(Polymer, Poly("-212,0:5 -288,-4:5 -296,-134:8 -270,-136:10 -214,-60:14") - Poly("-226,-46:6 -274,-46:6 -278,-112:6"), 34, 5);
        p.Plate(Polymer, Poly("-78,8:5 -204,4:5 -200,22:8 -88,26:10"), 36, 6);
        foreach (var x in new[] { -104f, -176f }) p.At(x, 0, 0, () => p.Slab(Hardware, Circle(0, 0, 4), -14, 14, 0.4f, Face.Top));
        p.Knob(Hardware, -140, -22, 13, 8, 8, 90); p.Knob(Hardware, -232, -22, 16, 8, 7, 90);
        p.At(-291, -68, 0, () => p.ButtPad(0, 64, -68, 38), turn: 3);
    }

    private static void Magazine(Part p, float depth) => p.Magazine(() =>
    {
        static Shape B(Shape s) => s.Bend(520, 24);
        p.Plate(Blued, B(Rect(-36, -depth, 72, depth, 2)), 24, 2.4f);
        if (!Detail.IsCoarse) p.Cheeks(Blued, B(Rect(-28, -depth + 8, 13, depth - 36, 3).Repeat(3, 21)), 11, 13.4f, 1.2f);
        p.Plate(Blued, B(Rect(-38, -depth - 3, 76, 6, 1.6f)), 28, 1.6f);
        p.Moving(Moves.Round, -32, 8, Travel.None, () => p.At(0, 0, 3, () => p.Cartridge(Calibre.Rimmed762)));
    });
}
