using Tolerance.Engine.Geometry;
using static Tolerance.Content.Guns.GunMaterials;
using static Tolerance.Engine.Geometry.Shape;

namespace Tolerance.Content.Guns.Kits;

/// <summary>
/// A submachine gun whose bolt strokes downwards: a tall flat body, the barrel low and in line with the hand, the magazine ahead of the trigger.
/// </summary>
internal static class KRV
{
    private const float Flat = 50, RailTop = Flat + 9.5f, Lean = 5;

    public static readonly GunKit Kit = new(GunID.KRV, action: new SelfLoading(boltSound: GunAction.OwnBolt), calibre: Calibre.FortyFive)
    {
        { "BODY", "DELAY", p => Body(p, Polymer, 1, false) },
        { "BODY", "GEN3", p => Body(p, Slate, 7, false) },
        { "BODY", "OPEN", p => Body(p, Polymer, 1, true) },
        { "BARREL", "B140", p => Barrel(p, 92) },
        { "BARREL", "B165", p => Barrel(p, 118) },
        { "BARREL", "B406", Shrouded },
        { "HANDGUARD", "NOSE", Nose },
        { "HANDGUARD", "RAIL", Rails },
        { "HANDGUARD", "LONG", LongShroud },
        { "BUTTSTOCK", "FOLD", Folding },
        { "BUTTSTOCK", "PAD", Padded },
        { "BUTTSTOCK", "BRACE", Brace },
        { "MAGAZINE", "M25", p => Magazine(p, 172, 40) },
        { "MAGAZINE", "M13", p => Magazine(p, 100, 0) },
        { "MAGAZINE", "M30", p => Magazine(p, 186, 56) },
        { "MAGAZINE", "M40", p => Magazine(p, 236, 20) },
        { "IRON_SIGHT", "IRON_FOLD", p => Shared.IronSights.Folding(p, Shared.IronSights.Moulded()) },
    };

    private static void Body(Part p, Substance material, float round, bool open)
    {
        var bevel = round > 4 ? 6 : 2.6f;
        var windows = Poly("-94,10:3 -62,10:3 -30,-24:3 -62,-24:3") + Poly("-118.5,16:3 -204,18:3 -204,38:3 -118.5,38:3") + Poly("-14,10:3 -46,10:3 -14,-20:3");
        p.Covered("Upper", () =>
        {
            // The front reaches down around the barrel; its lower edge climbs backwards.
            var upper = Poly($"-8,{Flat}:{round} 6,26:{round} 10,16:{round} 10,-16:{round} -6,-32:{round} -70,-32:2 -122,8:6 -214,10:2 -226,20:{round} -226,{Flat}:{round}");
            var stroke = Poly("-104,14:3 -60,14:3 -22,-27:3 -64,-27:3");
            var port = Poly("-40,20:2 -92,20:2 -92,38:2 -40,38:2");
            // Two steps: a core and raised cheeks whose border follows the outline.
            p.Plate(material, open ? upper - windows : upper, 36.4f, bevel, new Pocket(port, 15), new Pocket(Slot(-62, 30, 92, 6), 1.4f, -1));
            var cheek = upper.Grow(-4.6f) - port.Grow(3.4f) - Poly("-126,17:3 -206,19:3 -206,23:2 -126,21.6:2")
                - Poly("-126,25:2 -206,27:2 -206,31:2 -126,29.6:2");
            p.Slab(material, (open ? cheek - windows.Grow(3) : cheek) - stroke.Grow(2.4f), 17, 20, 1.3f);
            p.Slab(material, (open ? cheek - windows.Grow(3) : cheek) - stroke.Grow(2.4f) - Slot(-62, 30, 100, 11), -20, -17, 1.3f);
            p.Cheeks(material, stroke - stroke.Grow(-4), 17.4f, 20.8f, 1.2f); // the bolt's slanted track
            p.Moving(Moves.Bolt, 0, 0, Travel.Slide(-50, -12), () =>
            {
                p.Slab(Hardware, Rect(-96, 18, 58, 22, 2), 2, 15, 1, Face.Side,
                    new Pocket(Rect(-88, 24, 30, 3, 1), 1.2f), new Pocket(Slot(-54, 31, 16, 5), 1.6f));
                p.Socket("chamber", -38, 36, 8);
            });
            if (open)
            {
                // Through the windows: the slug that the bolt drives down its slanted track, and the spring behind.
                p.Moving(Moves.Bolt, 0, 0, Travel.Slide(14, -14), () => p.Plate(Carrier, Poly("-100,12:2 -66,12:2 -44,-12:2 -80,-12:2"), 20, 1.2f));
                p.Plate(Hardware, Poly("-20,14 -110,14 -40,-28 -12,-28"), 9, 0.4f);
                p.At(0, 28, 0, () => { p.Lathe(Bright, "-212,0 -212,3 -110,3 -110,0", 12); p.Spring(Hardware, -208, -114, 6.4f, 6); });
            }
            // The handle folds along the left side.
            p.Moving(Moves.ChargingHandle, -22, 30, Travel.Slide(-70), () =>
            {
                p.Slab(Hardware, Circle(0, 0, 5), -26, -16, 0.8f);
                p.Slab(Polymer, Poly("-4,-5:3 -4,5:4 30,4:3 30,-3:3"), -27, -22, 1.2f);
            });
            p.TopRail(Anodised, -222, Flat - 0.4f, 22);
            foreach (var x in new[] { -10f, -118f, -212f }) p.Pin(Hardware, x, 18, round > 4 ? 2.4f : 3.4f, round > 4 ? 40.4f : 42.5f);
            if (!open) p.Marking(White, "KR-45", -200, 35.4f, 20.02f, 6);
        });
        p.Covered("Lower", () =>
        {
            // One outline for magazine well, trigger guard and grip.
            var lower = Poly($"-12,-20 -16,-78:3 -62,-82:3 -68,-66:8 -126,-62:10 -142,-104:5 -186,-98:6 -172,-44:20 -182,-10:14 -222,4:8 -222,14 -100,14 -60,-20");
            p.Plate(material, lower - Poly("-78,-26:7 -114,2:9 -122,-14:8 -127,-52:9 -72,-55:9"), 34, MathF.Min(bevel + 0.8f, 4));
            // closes the guard above the trigger
            p.Plate(material, Poly("-74,-30 -118,8 -121,-9:3 -112,-12:2 -92,-12:3 -80,-26:5"), 22, 2);
            p.Cheeks(material, Poly("-20,-40:4 -62,-40:4 -64,-76:3 -20,-73:3"), 15, 19.4f, 1.8f); // walls of the well
            p.Cheeks(Stippled, Poly("-136,-30:8 -166,-26:8 -176,-90:6 -146,-95:6"), 15.4f, 17.5f, 0.5f);
            p.Plate(material, Poly("-164,-14:6 -194,-10:4 -190,-18:4 -172,-34:8"), 22, 3); // tang over the hand
            p.At(-104, -13, 0, () => Shared.Triggers.Curved(p));
            p.Selector(-146, -6, 17, 60, 15);
            p.Moving(Moves.MagazineRelease, -70, -28, Travel.Slide(0, 0, 2), () => p.Slab(Hardware, Circle(0, 0, 4), -20, -15, 0.8f));
            p.Moving(Moves.Catch, -116, 4, Travel.Turn(8), () => p.Slab(Hardware, Poly("-12,-3:2 14,-2:2 14,3:2 -12,3:2"), -20.4f, -16, 0.8f));
        });
        p.Socket("BARREL", 0, 0); p.Socket("HANDGUARD", 0, 0); p.Socket("BUTTSTOCK", -226, 30); p.Socket("MAGAZINE", -41, -40, turn: Lean);
        p.Socket("IRON_SIGHT", -206, RailTop); p.Socket("frontSight", -20, RailTop); p.Socket("SIGHT", -118, RailTop, run: 60);
        p.Socket("eject", -66, 29, 20); p.Socket("hand", -156, -24);
    }

    private static void Barrel(Part p, float length)
    {
        p.Lathe(Parkerised, $"-4,0 -4,15:1 8,15:2 8,9.4 {length - 15},9.4:0.6 {Fittings.Thread(length, 7, 5.8f)}");
        p.Socket("MUZZLE", length - 14, 0); p.Socket("fire", length, 0);
    }

    private static void Shrouded(Part p)
    {
        Barrel(p, 352);
        var vents = Slot(40, 0, 34, 8).Repeat(6, 46);
        p.At(10, 0, 0, () => p.Wrap(Anodised, Rect(-15, -15, 30, 30, 5), 312, 2.4f, 1, (0, vents), (180, vents), (90, vents), (270, vents)));
        p.Slab(Anodised, Rect(-14, -14, 28, 28, 4) - Circle(0, 0, 9.8f), 314, 321, 1, Face.Front);
    }

    private static void Nose(Part p)
    {
        p.Plate(Polymer, Poly("6,-13:1 46,-13:3 50,-20:3 40,-33:4 -4,-33:3 6,-18"), 32, 3, new Pocket(Slot(26, -22, 26, 6), 1.2f, 0));
        p.BottomRail(Anodised, 4, -32.6f, 3);
        p.HiddenRails(6, 4, 16, -23);
        p.Socket("BOTTOM_RAIL", 27, -42.1f);
    }

    private static void Rails(Part p)
    {
        p.Wrap(Anodised, Poly("17,17:3 17,-17:3 11,-24:3 -11,-24:3 -17,-17:3 -17,17:3"), 78, 2.6f, 0.8f, (90, Slot(22, 0, 22, 9).Repeat(2, 32)));
        p.SideRail(Anodised, 3, 0, 16.7f, 7); p.SideRail(Anodised, 3, 0, -16.7f, 7); p.BottomRail(Anodised, 3, -23.7f, 7);
        p.Socket("SIDE_RAIL", 46, 0, 26.2f, roll: 90, run: -10); p.Socket("BOTTOM_RAIL", 38, -33.2f, run: 14);
    }

    private static void LongShroud(Part p)
    {
        var section = Poly("19,19:4 19,-19:4 12,-25:3 -12,-25:3 -19,-19:4 -19,19:4");
        var slots = Poly("18,-10:2 34,-10:2 46,10:2 30,10:2").Repeat(3, 26);
        p.Wrap(Polymer, section, 118, 3, 1.2f, (0, slots), (180, slots), (90, Slot(30, 0, 26, 10).Repeat(3, 32)));
        p.Slab(Anodised, section.Grow(0.8f) - Circle(0, 0, 17), 110, 121, 1.4f, Face.Front);
        p.HiddenRails(22, 7, 19, 0, -25);
        p.MuzzleAhead(121);
    }

    private static void Hinged(Part p, Action draw)
    {
        p.Slab(Anodised, Rect(-15, -20, 30, 38, 3), -9, 1, 1.2f, Face.Front);
        p.SideFolding(-13, -13, () =>
        {
            p.At(0, 0, -13, () => p.Slab(Hardware, Circle(0, 0, 4.6f), -19, 17, 0.8f, Face.Top));
            draw();
        });
    }

    private static void Folding(Part p) => Hinged(p, () =>
    {
        var frame = Poly("4,15:4 -186,15:5 -192,-82:6 -176,-84:8 -150,-36:20 -110,-14:20 4,-18:4");
        p.Plate(Polymer, frame - Poly("-22,7:4 -176,7:5 -180,-62:6 -158,-22:20 -112,-5:14 -22,-9:4"), 22, 3);
        p.ButtPad(-188, 16, -86, 30);
    });

    private static void Padded(Part p) => Hinged(p, () =>
    {
        p.Plate(Polymer, Poly("4,14:4 -206,14:5 -212,-92:8 -190,-94:10 -150,-44:24 4,-18:4"), 30, 5,
            new Pocket(Poly("-30,6:4 -120,6:4 -130,-22:8 -30,-10:4"), 1.6f, 0));
        p.Loft(Rubber with { Paintable = true }, 5, new Ring(-50, 15, 90, 8, 14, 2.4f), new Ring(-66, 17, 90, 12, 19, 2.4f),
            new Ring(-168, 17, 90, 12, 19, 2.4f), new Ring(-186, 15, 90, 8, 14, 2.4f));
        p.ButtPad(-208, 16, -95, 38);
    });

    // An arm brace, which straps around the forearm.
    private static void Brace(Part p) => Hinged(p, () =>
    {
        p.Plate(Anodised, Poly("4,8:3 -150,8:3 -150,-8:3 4,-8:3"), 16, 2.4f);
        p.Cheeks(Rubber with { Paintable = true }, Poly("-60,12:6 -154,12:8 -160,-70:16 -120,-76:16 -76,-30:12 -58,-12:6"), 8.4f, 14, 2.4f);
        foreach (var y in new[] { -22f, -52f }) p.Plate(Cloth, Slot(-118, y, 70 + y * 0.2f, 9, 12), 32, 1.6f);
        p.Plate(Hardware, Rect(-96, -30, 10, 14, 2) - Rect(-93.5f, -27, 5, 8, 1), 34, 0.8f);
    });

    private static void Magazine(Part p, float depth, float sleeve) => p.Magazine(() =>
    {
        p.Plate(Polymer, Rect(-18, -depth, 36, depth + 10, 2), 27, 3);
        if (sleeve > 0)
        {
            var ribs = Rect(-15, -depth + 2, 30, 2.2f, 1).Repeat((int)(sleeve / 7), 0, 6);
            p.Plate(Polymer, Rect(-20, -depth - 4, 40, sleeve, 4), 31, 3, new Pocket(ribs, 1, 0));
        }
        else p.Plate(Polymer, Rect(-21, -depth - 5, 42, 8, 3), 31, 2);
        p.Moving(Moves.Round, -14, 14, Travel.None, () => p.Cartridge(Calibre.FortyFive));
    });
}
