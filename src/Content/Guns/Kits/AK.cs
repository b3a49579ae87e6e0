using Tolerance.Engine.Geometry;
using Tolerance.Game.Guns;
using static Tolerance.Content.Guns.GunMaterials;
using static Tolerance.Engine.Geometry.Shape;

namespace Tolerance.Content.Guns.Kits;

/// <summary>
/// An assault rifle of stamped steel and laminated wood. The bore is y = 0, the receiver's front face x = 0; the barrel begins 45 mm behind it. The gas piston
/// runs above the barrel, its tube under the upper handguard.
/// </summary>
internal static class AK
{
    private const float Piston = 22, SightFoot = PistonRifles.SightFoot, Line = 10, Floor = -31;

    public static readonly GunKit Kit = new(GunID.AK, typeof(GunSimulator_AK), new SelfLoading(holdsOpen: false, boltSound: GunAction.OwnBolt),
        Calibre.Short762)
    {
        { "BODY", "STAMPED", Stamped },
        { "BODY", "MILLED", Milled },
        { "BODY", "RAILED", Railed },
        { "BARREL", "B415", p => Barrel(p, 370, 9) },
        { "BARREL", "B314", p => Barrel(p, 269, 9) },
        { "BARREL", "B590", p => Barrel(p, 545, 10.5f) },
        { "HANDGUARD", "WOOD", WoodGuard },
        { "HANDGUARD", "PLUM", PlumGuard },
        { "HANDGUARD", "RAIL", p => RailedGuard(p, 204) },
        { "HANDGUARD", "LONG", LongGuard },
        { "BUTTSTOCK", "WOOD", p => FixedStock(p, Laminate) },
        { "BUTTSTOCK", "TRIANGLE", Triangle },
        { "BUTTSTOCK", "UNDER", UnderFolder },
        { "BUTTSTOCK", "POLY", p => FixedStock(p, Polymer) },
        { "BUTTSTOCK", "SLIDER", Slider },
        { "GRIP", "CLASSIC", ClassicGrip },
        { "GRIP", "WOOD", WoodGrip },
        { "GRIP", "ERGO", SweptGrip },
        { "MAGAZINE", "M30", p => p.CurvedSteelMagazine(Blued, 184) },
        { "MAGAZINE", "M10", p => p.CurvedSteelMagazine(Blued, 92) },
        { "MAGAZINE", "M40", p => p.CurvedSteelMagazine(Blued, 242) },
        { "MAGAZINE", "BAKE", AmberMagazine },
        { "MAGAZINE", "M75", p => p.Drum(Blued, 60, 66, 96, 66, 26, p.ShortRifleRound, back: 11) },
        { "IRON_SIGHT", "LEAF", p => { p.Leaf(Line); EaredPost(p, Line); } },
        { "IRON_SIGHT", "GHOST", p => { p.At(-12, 0, 0, () => p.GhostRing(Line + 3, -6)); EaredPost(p, Line + 3); } },
    };

    private static void Stamped(Part p)
    {
        StampedReceiver(p);
        p.CarrierCover(258);
        // Ribs across the dust cover, cut short at the charging handle slot.
        if (!Detail.IsCoarse)
            for (var x = -240; x < -20; x += 27)
                p.Slab(Blued, PistonRifles.CoverSection.Grow(0.9f) & Rect(-20, x > -180 ? 25 : 11, 40, 40), x, x + 7, 0.9f, Face.Front);
        Mechanism(p);
        p.SideBracket(-150);
    }

    // Stamped sheet steel, with the front and rear trunnions riveted in.
    private static void StampedReceiver(Part p)
    {
        p.Plate(Blued, Poly($"0,7 0,{Floor}:2 -262,{Floor}:3 -262,7"), 31, 1.4f, new Pocket(Slot(-55, -15, 42, 11), 1.2f, 0));
        foreach (var (x, y) in new[] { (-9f, -1f), (-9f, -22f), (-22f, -24f), (-244f, -5f), (-234f, -22f), (-252f, -22f) }) p.Pin(Blued, x, y, 2.8f, 32.8f);
    }

    // Cut from a block: no rivets, a long lightening pocket, a smooth cover.
    private static void Milled(Part p)
    {
        var pocket = Poly("-12,0:4 -150,0:3 -170,-8:4 -150,-17:4 -100,-17:4 -92,-13:4 -12,-13:4");
        p.Plate(Blued, Poly($"0,7 0,{Floor - 1}:4 -262,{Floor - 1}:8 -262,7"), 33, 1.6f, new Pocket(pocket, 1.8f, 0),
            new Pocket(Slot(-232, -20, 34, 10), 1.8f, 0));
        p.CarrierCover(258);
        Mechanism(p);
        p.SideBracket(-150);
        p.Marking(Engraved, "7 62", -60, -28, -16.5f, 3.6f);
    }

    private static void Railed(Part p)
    {
        StampedReceiver(p);
        p.CarrierCover(258);
        p.Slab(Anodised, Poly("-15.6,24:2 -15.6,31:4 -9,36:1 9,36:1 15.6,31:4 15.6,24:2"), -258, -6, 1, Face.Front);
        p.Slab(Hardware, Circle(-2, 34, 3.6f), -15, 15, 0.8f); // hinge
        p.TopRail(Anodised, -256, 35.6f, 25);
        p.Moving(Moves.Catch, -254, 26, Travel.Turn(-60), () => p.Cheeks(Hardware, Poly("-6,-5:2 6,-5:2 8,4:2 -2,6:2"), 15, 18, 0.8f));
        Mechanism(p);
        p.Socket("SIGHT", -150, 45.1f, run: 80);
    }

    private static void Mechanism(Part p)
    {
        p.GasCarrier(-65, 94);
        p.LongSafety(-205, -6);
        foreach (var x in new[] { -128f, -158f }) p.Pin(Hardware, x, -16, 2.6f, 32.6f);
        p.TriggerGuard(Blued, "-96,-28 -96,-58:4 -104,-60:4 -156,-58:12 -168,-28", 13, 2.4f);
        p.Moving(Moves.MagazineRelease, -97, -35, Travel.Turn(16), () => p.Plate(Blued, Poly("-4,5:1 5,5:1 4,-8:3 -1,-20:2 -5,-20:2 -4,-8:4"), 12, 1.2f));
        p.At(-132, -30, 0, () => Shared.Triggers.Curved(p));

        p.SightBlock();
        p.Socket("BARREL", 0, 0); p.Socket("HANDGUARD", 0, 0); p.Socket("BUTTSTOCK", -262, 0); p.Socket("GRIP", -188, Floor); p.Socket("MAGAZINE", -55, -20);
        p.Socket("IRON_SIGHT", 6, SightFoot); p.Socket("eject", -55, 14, 15); p.Socket("hand", -188, Floor);
    }

    private static void Barrel(Part p, float length, float radius)
    {
        p.Lathe(Blued, $"0,0 0,12 60,12 62,{radius}:1 {length - 15},{radius}:0.6 {Fittings.Thread(length, 7, 4)}");
        // The exposed part of the gas tube, up to the gas block.
        p.At(0, Piston, 0, () => p.Lathe(Blued, "50,0 50,9 203,9:0.6 203,10.4:1 226,10.4:1 232,7:1 232,0"));
        p.Plate(Blued, Poly($"206,0 206,{Piston} 228,{Piston} 236,4:2 236,0"), 12, 1.6f);
        p.Slab(Blued, Circle(0, 0, radius + 2.8f), 205, 238, 1.2f, Face.Front);
        // Two rings and a waisted tower carry the front sight; a short barrel has it right before the gas block.
        var tower = MathF.Max(length - 48, 214);
        if (tower > 240) foreach (var x in new[] { tower - 10, tower + 18 }) p.Slab(Blued, Circle(0, 0, radius + 2.8f), x, x + 12, 1.2f, Face.Front);
        var sides = Poly($"{tower - 9},2 {tower + 29},2 {tower + 27},9:4 {tower + 20},{SightFoot - 0.4f}:1.5 {tower + 4},{SightFoot - 0.4f}:1.5 {tower - 3},11:6");
        p.Plate(Blued, sides - Circle(tower + 11.5f, 19, 4.4f), 14, 2);
        if (radius > 10)
        {
            if (!Detail.IsCoarse)
                for (var x = 262; x < 420; x += 12) p.Slab(Blued, Circle(0, 0, radius + 1.6f), x, x + 6, 0.6f, Face.Front);
            p.Plate(Blued, Rect(tower - 54, -17, 26, 28, 3), 22, 2); // boss for a bipod
        }
        else p.Plate(Blued, Poly($"{tower - 8},-6 {tower + 28},-6 {tower + 26},-15:2 {tower + 4},-17:2 {tower - 8},-13:2"), 8, 1);
        p.At(0, -13, 0, () => p.Lathe(Hardware, $"20,0 20,2.6 {length - 12},2.6 {length - 10},3.6:1 {length - 3},3.6:1 {length - 3},0", 12)); // cleaning rod
        p.Socket("frontSight", tower + 12, SightFoot); p.Socket("MUZZLE", length - 14, 0); p.Socket("fire", length, 0);
    }

    /// <summary>A front post between two curved protective wings.</summary>
    private static void EaredPost(Part p, float line) => p.Companion("frontSight", front =>
    {
        front.Plate(Blued, Poly("-8,-2 8,-2 8,2:1 -8,2:1"), 17, 0.8f);
        front.Cheeks(Blued, Poly($"-8,-1 8,-1 8,{line - 3}:6 5.4,{line + 7}:4 -5.4,{line + 7}:4 -8,{line - 3}:6"), 5.6f, 8.4f, 1.1f);
        front.Slab(Hardware, Circle(0, 0, 2.4f, 12), 1, 4, 0.4f, Face.Top);
        front.Slab(Hardware, Circle(0, 0, 1.2f, 10), 0, line, 0.3f, Face.Top);
    });

    private static readonly Ring[] LowerHalf = [new(3, -9, 90, 15.5f, 15, 3.4f), new(34, -9.5f, 90, 16, 17, 3.2f), new(96, -11, 90, 17.6f, 19, 3),
        new(150, -10, 90, 16.6f, 18, 3), new(188, -9, 90, 15, 16, 3.2f)];
    private static readonly Ring[] UpperHalf = [new(68, 21, 90, 11.4f, 13.6f, 2.6f), new(126, 21, 90, 12, 14.4f, 2.6f), new(182, 21, 90, 11.4f, 13.4f, 2.6f)];

    private static void WoodGuard(Part p)
    {
        p.Loft(Laminate, 2, LowerHalf);
        p.Loft(Laminate, 2, UpperHalf);
        GuardHardware(p);
    }

    private static void PlumGuard(Part p)
    {
        p.RibbedLoft(Plum, 2, 12, 1.4f, LowerHalf);
        p.RibbedLoft(Plum, 2, 12, 1, UpperHalf);
        GuardHardware(p);
    }

    // A steel cap in front; rail sections appear with attachments.
    private static void GuardHardware(Part p)
    {
        p.Slab(Blued, Poly("-15.6,7:2 15.6,7:2 15.6,-24:9 -15.6,-24:9"), 188, 198, 1, Face.Front);
        p.At(0, 21, 0, () => p.Slab(Blued, Circle(0, 0, 12), 183, 190, 1.4f, Face.Front));
        p.HiddenRails(80, 10, 19.5f, -8, -26.5f);
    }

    private static readonly Shape GuardSection = Poly("19,-12:4 19,14:3 11,32:2 -11,32:2 -19,14:3 -19,-12:4 -10,-23:3 10,-23:3");

    private static void RailedGuard(Part p, float length)
    {
        var vents = Slot(24, 16, 16, 6).Repeat((int)(length - 30) / 24, 24);
        p.At(61, 0, 0, () => p.Wrap(Anodised, GuardSection, length - 61, 2.6f, 0.8f, (0, vents), (180, vents)));
        p.Wrap(Anodised, GuardSection & Rect(-30, -30, 60, 42), 62, 2.6f, 0.8f);
        p.TopRail(Anodised, 62, 31.8f, (int)(length - 60) / 10);
        p.SideRail(Anodised, 12, -3, 18.8f, (int)length / 10 - 1); p.SideRail(Anodised, 12, -3, -18.8f, (int)length / 10 - 1);
        p.BottomRail(Anodised, 12, -22.8f, (int)length / 10 - 1);
        p.Socket("SIDE_RAIL", length - 60, -3, 28.3f, roll: 90, run: -70); p.Socket("BOTTOM_RAIL", 130, -32.3f, run: 30);
    }

    // Reaches over the gas block and carries the front sight.
    private static void LongGuard(Part p)
    {
        const float Length = 262;
        var locks = Slot(28, 0, 30, 7).Repeat(6, 40);
        var both = Slot(20, 0, 30, 7).Repeat(5, 40) + Slot(28, 14, 30, 6).Repeat(5, 40);
        p.At(61, 0, 0, () => p.Wrap(Sand, GuardSection, Length - 61, 2.6f, 0.8f, (0, both), (180, both), (270, locks)));
        p.Wrap(Sand, GuardSection & Rect(-30, -30, 60, 42), 62, 2.6f, 0.8f, (0, Slot(32, 0, 30, 7)), (180, Slot(32, 0, 30, 7)));
        p.TopRail(Sand, 62, 31.8f, 20);
        foreach (var x in new[] { 70f, 84f }) { p.Screw(Hardware, x, -8, 20, 2.4f); p.Screw(Hardware, x, -8, -20, 2.4f); }
        p.MuzzleAhead(Length);
        p.Socket("frontSight", Length - 14, SightFoot); p.Socket("SIDE_RAIL", 200, 0, 19, roll: 90, run: -80); p.Socket("BOTTOM_RAIL", 140, -23, run: 60);
    }

    private static void FixedStock(Part p, Substance material)
    {
        p.Loft(material, 2, new Ring(3, -13, 90, 17.6f, 14.5f, 3.4f), new Ring(-26, -15, 90, 18, 14.5f, 3), new Ring(-80, -27, 89, 25.5f, 15.5f, 2.7f),
            new Ring(-160, -48, 88, 42, 17.5f, 2.7f), new Ring(-234, -67, 87, 58, 18.5f, 3));
        p.Plate(Blued, Poly("-229,-7:4 -235,-7:3 -243,-127:3 -237,-127:3"), 39, 1.6f);
        p.Slab(Blued, Rect(-7, 2, 14, 4, 1), -40, 2, 0.8f, Face.Front);
        p.Slab(Hardware, Poly("-176,-88 -196,-92 -192,-106:3 -180,-104:3") - Poly("-179,-92 -192,-95 -190,-102:2 -182,-101:2"), -2, 2, 0.6f);
        if (material == Polymer)
        {
            p.Cheeks(Polymer, Poly("-96,-18:4 -214,-26:6 -220,-96:6 -150,-66:8"), 15, 19.5f, 1.6f);
            p.At(-241, -62, 0, () => p.Lathe(Hardware, "-4,0 -4,9:1 0,10:1 2,10 2,0")); // door over the cleaning kit
        }
    }

    private static void Triangle(Part p)
    {
        p.Slab(Blued, Rect(-14, -34, 28, 38, 3), -10, 0, 1.2f, Face.Front);
        p.SideFolding(-14, -11, () =>
        {
            p.At(0, -14, -11, () => p.Slab(Hardware, Circle(0, 0, 5), -18, 18, 0.8f, Face.Top));
            p.Plate(Blued, Poly("4,2:4 -18,2:4 -18,-33:4 4,-33:4"), 20, 2);
            p.Rod(Blued, 5.4f, "-8,-6 -216,-10:12 -222,-118:8 -206,-118:8 -8,-26");
            p.Rod(Blued, 4.4f, "-104,-8 -138,-86");
            p.Plate(Blued, Poly("-214,-2:5 -226,-2:4 -232,-126:4 -220,-126:5"), 26, 2.6f);
        });
    }

    // Under-folder: two stamped arms that fold alongside the magazine, with a hinged butt plate.
    private static void UnderFolder(Part p)
    {
        p.Slab(Blued, Rect(-14.5f, -35, 29, 38, 3), -8, 0, 1.2f, Face.Front);
        p.Moving(Moves.Stock, 16, -22, Travel.Turn(172), () =>
        {
            p.Cheeks(Blued, Poly("10,9:9 10,-9:9 -20,-7:4 -236,-22:6 -238,-8:6 -20,8:4"), 16.4f, 20.4f, 1.4f);
            p.Cheeks(Blued, Poly("-34,3:2 -222,-11:2 -222,-16:2 -34,-2:2"), 20, 21.4f, 0.6f);
            p.Pin(Hardware, 0, 0, 6, 44);
            p.Plate(Blued, Poly("-228,2:5 -240,2:4 -244,-80:4 -232,-80:5"), 40, 2.4f);
        });
    }

    private static void Slider(Part p)
    {
        p.Plate(Anodised, Poly("2,4:2 -14,8:4 -22,8:2 -22,-22:3 -6,-35:4 2,-35"), 27, 2.4f);
        p.At(-18, -8, 0, () => Shared.Stocks.All["STOCK_SLIDE"](p));
    }

    private static readonly Ring[] GripRings = [new(0, 2, -2, 19, 11.5f, 3.2f), new(-2, -10, -10, 16.6f, 13, 2.8f), new(-8, -30, -20, 14.8f, 13.6f, 2.5f),
        new(-19, -60, -21, 15.6f, 14, 2.6f), new(-30, -91, -17, 18.6f, 14.4f, 3)];

    private static void ClassicGrip(Part p) =>
        p.Moulded(Plum, Plum with { Grain = Grain.Checker, Depth = 1 }, GripRings, 0.3f, new GripPanel(50, 130, 0.26f, 0.92f, 0.08f));

    private static void WoodGrip(Part p)
    {
        p.Loft(Laminate with { Depth = 1.2f }, 5, [.. GripRings.Select(r => r with { Width = r.Width + 1.6f, Length = r.Length + 1 })]);
        p.SlotScrew(Hardware, -14, -44, 15, 3.4f, 20); p.SlotScrew(Hardware, -14, -44, -15, 3.4f, 70);
    }

    private static void SweptGrip(Part p)
    {
        var soft = Rubber with { Grain = Grain.Pebble, Paintable = true };
        p.Loft(soft, 4, new Ring(1, 2, 0, 22, 12.5f, 3), new Ring(-2, -12, -8, 18, 14.5f, 2.5f), new Ring(-7, -34, -12, 19.5f, 16, 2.4f),
            new Ring(-11, -60, -12, 18, 15.5f, 2.4f), new Ring(-15, -90, -9, 21, 16, 2.8f));
        p.Plate(soft, Poly("-20,4:2 -10,2 -11,-14 -21,-10:8 -38,0:3 -36,5:2"), 22, 4);
        p.Plate(Polymer, Poly("-42,-88:3 6,-97:3 12,-92:3 6,-89:3 -40,-81:3"), 38, 3); // shelf under the palm
    }

    // Two moulded halves with a marbled finish.
    private static void AmberMagazine(Part p) => p.Magazine(() =>
    {
        static Shape B(Shape s) => s.Bend(300, 16);
        p.Plate(Amber, B(Rect(-33, -190, 66, 190, 3)), 25, 4);
        p.Cheeks(Amber, B(Rect(-33, -186, 8, 146, 3) + Rect(25, -186, 8, 146, 3) + Rect(-33, -190, 66, 9, 3) + Rect(-33, -64, 66, 6, 2)), 11, 14.4f, 1.8f);
        p.Plate(Hardware, Poly("-37,-30:2 -31,-30 -31,-42:1 -38,-40:2"), 9, 1);
        p.Plate(Parkerised, B(Rect(-34, -194, 68, 5, 1.6f)), 28, 1.6f);
        p.ShortRifleRound();
    });
}
