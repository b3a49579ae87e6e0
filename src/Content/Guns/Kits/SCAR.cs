using Tolerance.Engine.Geometry;
using static Tolerance.Content.Guns.GunMaterials;
using static Tolerance.Engine.Geometry.Shape;

namespace Tolerance.Content.Guns.Kits;

/// <summary>
/// A heavy assault rifle: a tall extruded upper that runs on over the barrel, a moulded lower, a handle that travels
/// with the bolt and a stock like a boot. The bore lies low in the upper.
/// </summary>
internal static class SCAR
{
    private const float Flat = 37, RailTop = Flat + 9.5f;
    private static readonly Shape Section = Poly("14.5,-17:1 14.5,8:2 16,11:1 16,24:2 10.5,37:1.5 -10.5,37:1.5 -16,24:2 -16,11:1 -14.5,8:2 -14.5,-17:1");

    public static readonly GunKit Kit = new(GunID.SCAR, action: new SelfLoading(boltSound: _ => GunAction.Sounds?.PlaySCARBolt()), calibre: Calibre.Nato762)
    {
        { "BODY", "TAN", p => Body(p, Sand, SandPolymer, 23) },
        { "BODY", "BLACK", p => Body(p, Anodised, Parkerised, 23) },
        { "BODY", "SHORT", p => Body(p, Sand, Parkerised, 14) },
        { "BARREL", "B406", p => Barrel(p, 406, 9) },
        { "BARREL", "B330", p => Barrel(p, 330, 9) },
        { "BARREL", "B508", p => Barrel(p, 508, 11) },
        { "HANDGUARD", "STD", Standard },
        { "HANDGUARD", "EXT", Extended },
        { "HANDGUARD", "SLOT", Slotted },
        { "BUTTSTOCK", "BOOT", Boot },
        { "BUTTSTOCK", "SLIM", Slim },
        { "BUTTSTOCK", "MARK", Marksman },
        { "MAGAZINE", "M20", p => Magazine(p, 112) },
        { "MAGAZINE", "M10", p => Magazine(p, 68) },
        { "MAGAZINE", "M25", Ribbed },
        { "MAGAZINE", "M50", Drum },
        { "GRIP", "GRIP_PLAIN", Shared.FactoryGrips.Ribbed },
        { "IRON_SIGHT", "IRON_FOLD", p => Shared.IronSights.Folding(p, Shared.IronSights.Braced()) },
    };

    private static void Body(Part p, Substance metal, Substance lower, int teeth)
    {
        p.Covered("Upper", () =>
        {
            var port = Rect(126, -9, 66, 17, 3);
            var slit = Slot(148, 16, 122, 6);
            p.At(-230, 0, 0, () => p.Wrap(metal, Section, 230, 3, 0.8f, (0, port + slit), (180, slit)));
            p.Slab(metal, Section.Grow(-2.5f), -229.4f, -225, 0.4f, Face.Front);
            p.Slab(metal, Section.Grow(-2.5f) - Circle(0, 0, 12), -5, -0.6f, 0.4f, Face.Front);
            p.Cheeks(metal, Poly("-224,26:1 -4,26:1 -4,31:1 -224,31:1"), 10, 13.4f, 1); // step under the rail
            p.Slab(metal, Poly("-118,-12:2 -108,-12 -106,8:3 -113,13:2 -124,10:3 -126,-4:3"), 13, 23, 3); // case deflector
            foreach (var x in new[] { -214f, -196f, -20f }) { p.Screw(Hardware, x, 16, 16, 3); p.Screw(Hardware, x, 16, -16, 3); }
            // carrier guide, behind the charging handle slot
            p.Plate(Parkerised, Rect(-222, 11, 216, 11), 20.6f, 0.6f);
            p.Moving(Moves.Bolt, 0, 0, Travel.Slide(-84), () =>
            {
                p.Socket("chamber", -34, 0);
                p.Slab(Parkerised, Rect(-11, -13, 22, 36, 3), -190, -104, 1, Face.Front);
                p.Lathe(Carrier, "-106,0 -106,10.4:0.6 -46,10.4:0.6 -42,8 -34,8 -34,0");
                // reciprocating charging handle, on the left
                p.Slab(Parkerised, Rect(-32, 12, 16, 7.6f, 2), -34, -8, 1.4f);
                p.At(-24, 16, -34, () => p.Lathe(Parkerised, "-4,0 -4,6:2 4,7.5:2 14,7.5:2 14,0"), yaw: 90);
            });
            p.TopRail(metal, -228, Flat, teeth);
            if (teeth < 20) // without its front half, the rail leaves an open ridge
                p.Plate(metal, Poly("-88,35:1 -2,35:1 -2,41:2 -82,41:3") - Slot(-66, 38.4f, 12, 3).Repeat(4, 18), 12, 1);
            p.Marking(metal == Sand ? Etched : Engraved, "CAL 7.62 MM", -206, 1, 14.52f, 4);
            p.Marking(metal == Sand ? Etched : Engraved, "RANGE WORKS 17", -110, 0, -14.52f, 4);
        });
        p.Covered("Lower", () => Lower(p, lower));
        p.Socket("BARREL", 0, 0); p.Socket("HANDGUARD", 0.5f, 0); p.Socket("BUTTSTOCK", -230, 0); p.Socket("GRIP", -178, -48);
        p.Socket("MAGAZINE", -68, -24); p.At(-141, -41, 0, () => Shared.Triggers.Curved(p));
        p.Socket("IRON_SIGHT", -212, RailTop); p.Socket("SIGHT", -130, RailTop, run: teeth < 20 ? 10 : 100); p.Socket("eject", -72, 2, 17);
        p.Socket("hand", -178, -48);
    }

    private static void Lower(Part p, Substance lower)
    {
        p.Plate(lower, Poly("-14,-17.6 -14,-28:4 -112,-42 -160,-42:3 -166,-50:3 -198,-50:3 -206,-38:8 -226,-26:6 -228,-17.6"), 26, 2.4f,
            new Pocket(Poly("-124,-22:3 -164,-22:3 -164,-36:4 -124,-36:4"), 0.8f, 0));
        p.Plate(lower, Poly("-20,-18:3 -118,-18:3 -116,-60:4 -112,-66:2 -20,-72:3 -18,-40:20"), 33, 4,
            new Pocket(Poly("-32,-26:4 -104,-26:4 -104,-54:5 -32,-59:5"), 1.2f, 0));
        p.Cheeks(lower, Rect(-98, -50, 60, 2.4f, 1).Repeat(4, 0, 5.6f), 14.8f, 16.2f, 0.6f);
        p.Plate(lower, Poly("-116,-60:2 -16,-70:2 -16,-75:3 -116,-66:3"), 35, 2);
        p.TriggerGuard(lower, "-108,-38 -108,-76:8 -160,-78:14 -173,-46 -173,-38", 15, 5.5f);
        foreach (var x in new[] { -24f, -208f }) p.Pin(Hardware, x, -22, 3.6f, 28);
        p.Pin(Hardware, -130, -32, 2.2f, 27); p.Pin(Hardware, -152, -30, 2.2f, 27);
        p.Selector(-174, -32, 12.6f, 90, 19);
        p.Moving(Moves.MagazineRelease, -121, -44, Travel.Slide(0, 0, -2), () => p.Plate(Parkerised, Rect(-4, -5, 8, 11, 2), 34, 1));
        p.Moving(Moves.Catch, -112, -24, Travel.Roll(5), () => p.Slab(Parkerised, Poly("-6,6:1 6,6:1 5,-16:3 -7,-16:3"), -20, -16, 1));
        p.Marking(White, "S", -163, -25, 13.02f, 3); p.Marking(Red, "1 A", -190, -39, 13.02f, 3);
    }

    private static void Barrel(Part p, float length, float radius)
    {
        p.Lathe(Parkerised,
            $"0,0 0,13 60,13:1 64,{radius + 1.6f} 214,{radius + 1.6f}:1 218,{radius} {length - 18},{radius}:0.6 {Fittings.Thread(length, 7.6f, 3.8f, 16)}");
        // The gas block stands in front of the handguard; its valve has a lever.
        p.Slab(Parkerised, Circle(0, 0, 13.4f) + Rect(-8, 0, 16, 30, 3), 222, 252, 1.2f, Face.Front);
        p.At(0, 20, 0, () =>
        {
            p.Lathe(Hardware, "0,0 0,5.4 224,5.4 224,0", 14);
            p.Lathe(Parkerised, "250,7:0.5 258,7:1 260,5 266,5:1 266,0", 18);
            p.Slab(Parkerised, Poly("-3,-2 3,-2 3,13:2 -3,13:2"), 252, 257, 0.7f, Face.Front);
        });
        p.Socket("MUZZLE", length - 15, 0); p.Socket("fire", length, 0);
    }

    // The upper's outline runs on; three bolted rails carry the accessories.
    private static void Standard(Part p)
    {
        const float Length = 204;
        p.Wrap(Sand, Section, Length, 3, 0.8f, (0, Slot(22, 17, 20, 7).Repeat(7, 26)), (180, Slot(22, 17, 20, 7).Repeat(7, 26)),
            (270, Slot(24, 0, 22, 9).Repeat(6, 30)));
        p.Cheeks(Sand, Poly($"4,26:1 {Length - 2},26:1 {Length - 2},31:1 4,31:1"), 10, 13.4f, 1);
        p.TopRail(Sand, 2, Flat, 20);
        p.SideRail(Parkerised, 34, -2, 14, 14); p.SideRail(Parkerised, 34, -2, -14, 14); p.BottomRail(Parkerised, 24, -16.6f, 16);
        foreach (var x in new[] { 16f, 190f }) { p.Screw(Hardware, x, -4, 14.5f, 3.2f); p.Screw(Hardware, x, -4, -14.5f, 3.2f); }
        p.Slab(Sand, Section.Grow(-2.5f) - Circle(0, 0, 14) - Circle(0, 20, 8), Length - 5, Length - 0.6f, 0.5f, Face.Front);
        p.Socket("frontSight", Length - 16, RailTop);
        p.Socket("SIDE_RAIL", 140, -2, 23.5f, roll: 90, run: -70); p.Socket("BOTTOM_RAIL", 100, -26.1f, run: 40);
    }

    // The same outline carried on over the gas block.
    private static void Extended(Part p)
    {
        const float Length = 296;
        var vents = Slot(22, 17, 20, 7).Repeat(10, 27);
        p.Wrap(Sand, Section, Length, 3, 0.8f, (0, vents + Slot(240, -4, 60, 14)), (180, vents + Slot(240, -4, 60, 14)),
            (270, Slot(24, 0, 22, 9).Repeat(9, 30)));
        p.TopRail(Sand, 2, Flat, 29);
        p.SideRail(Parkerised, 24, -2, 14, 17); p.SideRail(Parkerised, 24, -2, -14, 17); p.BottomRail(Parkerised, 20, -16.6f, 27);
        p.Slab(Sand, Section.Grow(1) - Section.Grow(-3), Length - 9, Length + 1, 1, Face.Front);
        p.Socket("frontSight", Length - 16, RailTop); p.Socket("SIDE_RAIL", 170, -2, 23.5f, roll: 90, run: -110); p.Socket("BOTTOM_RAIL", 150, -26.1f, run: 90);
    }

    // No rails but on top: rows of slots around a rounded tube.
    private static void Slotted(Part p)
    {
        const float Length = 270;
        var section = Poly("19,-8:9 19,10:6 11,37:2 -11,37:2 -19,10:6 -19,-8:9 -9,-21:5 9,-21:5");
        var slots = Slot(30, 0, 32, 8).Repeat(6, 42);
        var sides = slots.Move(0, 2) + slots.Move(0, 19);
        p.Wrap(Parkerised, section, Length, 2.6f, 0.8f, (0, sides), (180, sides), (270, slots), (-45, slots), (225, slots));
        p.TopRail(Parkerised, 2, Flat, 26);
        p.Slab(Sand, section.Grow(1.2f) - Circle(0, 0, 15) - Circle(0, 20, 8), 1, 16, 1, Face.Front);
        p.Socket("frontSight", Length - 16, RailTop); p.Socket("SIDE_RAIL", 190, 2, 19, roll: 90, run: -120); p.Socket("BOTTOM_RAIL", 150, -21, run: 70);
    }

    /// <summary>Every stock folds to the right on the same hinge.</summary>
    private static void Folding(Part p, Action draw)
    {
        p.Slab(Parkerised, Rect(-13, -16, 26, 46, 3), -9, -0.6f, 1.2f, Face.Front);
        p.SideFolding(-12, 15, () => p.At(12, 0, 0, () =>
        {
            p.At(-12, 0, 15, () => p.Slab(Hardware, Circle(0, 0, 5), -15, 30, 0.8f, Face.Top));
            draw();
        }), 174);
    }

    private static void Boot(Part p) => Folding(p, () =>
    {
        var boot = Poly("-10,26:3 -46,27:4 -52,38:5 -180,38:6 -188,30:4 -236,28:6 -242,-20:40 -238,-96:7 -208,-98:10 -198,-66:16 -162,-30:22 -96,-22:10 -72,-14:10 -10,-16:3");
        p.Plate(SandPolymer, boot, 35, 6,
            new Pocket(Poly("-64,8:4 -162,8:4 -176,-12:10 -72,-8:5") + Poly("-208,-6:5 -226,-6:5 -224,-82:6 -215,-82:4"), 1.5f, 0));
        p.Cheeks(SandPolymer, Rect(-180, 16, 122, 2.6f, 1), 17, 18.4f, 0.6f);
        p.Plate(SandPolymer, Poly("-56,34:3 -178,34:3 -172,44:7 -64,44:9"), 32, 4.5f); // cheek riser
        p.Slab(Parkerised, Circle(-42, 5, 6), 16, 18.6f, 0.7f, Face.Side, new Pocket(Circle(-42, 5, 3.6f), 2));
        p.ButtPad(-238, 29, -98, 36);
    });

    private static void Slim(Part p) => Folding(p, () =>
    {
        p.Plate(Parkerised, Poly("-10,26:3 -210,18:3 -222,18:4 -222,-92:5 -210,-92:5 -150,-30:20 -40,-12:20 -10,-14:3")
            - Poly("-34,16:4 -204,8:4 -206,-72:4 -158,-20:16 -40,-2:10"), 15, 3);
        p.Plate(Rubber, Poly("-60,20:4 -170,16:4 -170,24:4 -64,28:5"), 22, 3.4f);
        p.ButtPad(-221, 22, -96, 28);
    });

    private static void Marksman(Part p) => Folding(p, () =>
    {
        p.Plate(SandPolymer, Poly("-10,26:3 -222,26:3 -222,-30 -214,-92:8 -196,-92:8 -150,-36:24 -60,-22:14 -10,-16:3")
            - Poly("-206,-34:6 -166,-34:8 -200,-72:6"), 34, 5,
            new Pocket(Poly("-40,14:3 -200,14:3 -200,-16:5 -120,-18:5 -40,-6:4"), 1.5f, 0));
        p.Plate(Parkerised, Poly("-70,34:5 -196,34:5 -190,50:8 -82,50:12"), 36, 6);
        foreach (var x in new[] { -104f, -166f }) p.At(x, 0, 0, () => p.Slab(Hardware, Circle(0, 0, 4), 20, 38, 0.4f, Face.Top));
        p.Knob(Hardware, -136, 2, 15, 10, 9, 90); p.Knob(Hardware, -136, 2, -15, 10, 9, -90); p.Knob(Hardware, -206, -20, 15, 7, 7, 90);
        p.Plate(Hardware, Rect(-234, -30, 14, 44, 2), 14, 1);
        p.Plate(Parkerised, Rect(-236, -100, 8, 130, 3), 36, 2);
        p.ButtPad(-235, 32, -104, 40);
    });

    private static void Magazine(Part p, float depth) => p.Magazine(() =>
    {
        var curve = 2600f;
        p.Plate(Parkerised, Rect(-39, -depth - 34, 78, depth + 34, 2).Bend(curve), 25, 2.4f);
        if (!Detail.IsCoarse)
        {
            var ribs = Rect(-33, -depth - 26, 10, depth - 24, 3).Repeat(2, 54) + Rect(-14, -depth - 26, 26, depth - 24, 4);
            p.Cheeks(Parkerised, ribs.Bend(curve), 11.6f, 13.4f, 1);
        }
        p.Plate(Parkerised, Rect(-41, -depth - 38, 82, 6, 1.5f).Bend(curve), 28.5f, 1.6f);
        p.Moving(Moves.Round, -33, 4, Travel.None, () => p.At(0, 0, 3, () => p.Cartridge(Calibre.Nato762)));
    });

    private static void Ribbed(Part p) => p.Magazine(() =>
    {
        p.Plate(SandPolymer, Rect(-39, -172, 78, 172, 3).Bend(900), 25, 3);
        if (!Detail.IsCoarse) p.Cheeks(SandPolymer, (Rect(-34, -62, 30, 6, 2) + Rect(4, -62, 30, 6, 2)).Repeat(9, 0, -11.5f).Bend(900), 11.6f, 14.4f, 1.2f);
        p.Plate(SandPolymer, Rect(-42, -182, 84, 13, 4).Bend(900), 30, 3);
        p.Moving(Moves.Round, -33, 4, Travel.None, () => p.At(0, 0, 3, () => p.Cartridge(Calibre.Nato762)));
    });

    private static void Drum(Part p) => p.Magazine(() =>
    {
        p.Plate(Parkerised, Rect(-39, -74, 78, 74, 2), 25, 2.4f);
        p.Plate(Parkerised, Poly("-40,-48:2 40,-48:2 54,-84:6 -54,-84:6"), 52, 5);
        p.DrumBody(Parkerised, -116, 64, 74);
        p.Moving(Moves.Round, -33, 4, Travel.None, () => p.At(0, 0, 3, () => p.Cartridge(Calibre.Nato762)));
    });
}
