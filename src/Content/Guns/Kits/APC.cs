using Tolerance.Engine.Geometry;
using static Tolerance.Content.Guns.GunMaterials;
using static Tolerance.Engine.Geometry.Shape;

namespace Tolerance.Content.Guns.Kits;

/// <summary>A short modern submachine gun: a round-backed upper, handles on both sides, a smoky magazine that shows its rounds.</summary>
internal static class APC
{
    private const float Length = 208, Flat = 27, RailTop = Flat + 9.5f;
    private static readonly Substance Smoky = new(0xFF2B2622, 0, 0.2f, Grain.None), Shimmer = new(0xFF6B522A, 0.3f, 0.25f, Grain.None),
        Bullet = new(0xFF48332A, 0.3f, 0.25f, Grain.None);
    private static readonly Shape Section = Poly("17,-15:2 17,12:14 8,27:3 -8,27:3 -17,12:14 -17,-15:2");

    public static readonly GunKit Kit = new(GunID.APC)
    {
        { "BODY", "STD", p => Body(p, Anodised, Section, null, false) },
        { "BODY", "PRO", p => Body(p, Slate, Poly("17,-15:1 18,2:1 14,18:1 8,27:1 -8,27:1 -14,18:1 -18,2:1 -17,-15:1"), null, true) },
        { "BODY", "AIR", p => Body(p, Anodised, Section, Circle(16, 11, 4.4f).Repeat(4, 14), false) },
        { "BARREL", "B175", p => Barrel(p, 152) },
        { "BARREL", "B122", p => Barrel(p, 120) },
        { "BARREL", "B220", p => Barrel(p, 204) },
        { "HANDGUARD", "PLAIN", Plain },
        { "HANDGUARD", "RAILED", Railed },
        { "HANDGUARD", "LONG", Long },
        { "BUTTSTOCK", "FOLD", Folding },
        { "BUTTSTOCK", "TELE", p => p.RodStock(Anodised, 6, 19.4f, 190) },
        { "BUTTSTOCK", "SOLID", Padded },
        { "MAGAZINE", "M25", p => Magazine(p, 168) },
        { "MAGAZINE", "M15", p => Magazine(p, 116) },
        { "MAGAZINE", "M30", p => Magazine(p, 196) },
        { "MAGAZINE", "M50", p => p.Drum(Polymer, 52, 54, 96, 36, 24) },
        { "GRIP", "GRIP_PLAIN", Shared.FactoryGrips.Faceted },
        { "IRON_SIGHT", "IRON_FOLD", p => Shared.IronSights.Folding(p, Shared.IronSights.Slim()) },
    };

    private static void Body(Part p, Substance metal, Shape section, Shape? holes, bool lever)
    {
        p.Covered("Upper", () =>
        {
            var port = Rect(Length - 84, -5, 48, 16, 3);
            var slit = Slot(Length - 72, 17, 96, 4.4f);
            var sides = holes == null ? slit : slit + holes;
            p.At(-Length, 0, 0, () => p.Wrap(metal, section, Length, 2.8f, 0.8f, (0, port + sides), (180, sides)));
            p.Slab(metal, section.Grow(-2.4f) - Circle(0, 0, 11), -5, -0.6f, 0.5f, Face.Front);
            p.Slab(metal, section.Grow(-2.4f), -Length + 0.6f, -Length + 5, 0.5f, Face.Front);
            // recoil spring housing, behind the charging handle slot
            p.Plate(Parkerised, Rect(-Length + 6, 13, Length - 12, 9), 27, 0.6f);
            p.Moving(Moves.Bolt, 0, 0, Travel.Slide(-66), () =>
            {
                p.Lathe(Carrier, "-138,0 -138,12.4:1 -28,12.4:1 -24,9 -10,9 -10,0");
                p.Socket("chamber", -10, 0);
            });
            p.Moving(Moves.ChargingHandle, -34, 17, Travel.Slide(-78), () =>
            {
                p.Slab(Parkerised, Rect(-9, -2, 18, 4, 1), -24, 24, 0.7f);
                p.Cheeks(Parkerised, Poly("-12,-5:3 10,-5:3 8,5:3 -8,5:4") - Rect(-8, -6, 1.3f, 14).Repeat(4, 3.4f), 18.6f, 27, 1.4f);
            });
            p.Cheeks(metal, Rect(-Length + 4, -12, Length - 10, 5, 2), 16.4f, 18.2f, 0.9f);
            p.TopRail(metal, -Length + 3, Flat - 0.4f, 20);
            p.Marking(Engraved, "APC 9", -Length + 18, -2, 17.04f, 5.4f);
        });
        p.Covered("Lower", () =>
        {
            var body = Poly("-10,-15.4 -12,-34:6 -22,-66:4 -66,-66:4 -70,-36:8 -142,-36:4 -146,-42:3 -178,-42:4 -184,-30:10 -206,-24:5 -206,-15.4");
            p.Plate(Polymer, body, 30, 3.4f, new Pocket(Poly("-80,-20:3 -134,-20:3 -134,-31:3 -80,-31:3"), 1, 0));
            p.Cheeks(Polymer, Poly("-20,-22:6 -64,-22:4 -64,-62:4 -26,-62:4") - Poly("-32,-30:3 -56,-30:3 -56,-54:3 -34,-54:3"), 14, 17.4f, 1.6f);
            p.TriggerGuard(Polymer, "-64,-32 -66,-70:7 -122,-72:16 -150,-38 -150,-32", 15, 5);
            p.At(-114, -34, 0, () => Shared.Triggers.Curved(p));
            p.Selector(-150, -26, 14.6f, 90, 16);
            p.Moving(Moves.MagazineRelease, -76, -40, Travel.Turn(12), () => p.Plate(Hardware, Poly("-4,6 4,6 3,-14:2 -4,-14:2"), 13, 1.2f));
            p.Moving(Moves.Catch, -88, -22, Travel.Roll(6), () => p.Slab(Hardware, Poly("-7,5:2 9,5:2 6,-5:2 -7,-5:2"), -18.8f, -14, 0.9f));
            foreach (var x in new[] { -20f, -196f }) p.Pin(Hardware, x, -22, 3.6f, x > -100 ? 36.5f : 32);
            if (lever) p.At(-112, -20, 0, () => p.Slab(Hardware, Poly("-16,-3:2 18,-3:2 24,4:2 -14,3:2"), 14.6f, 18.6f, 1)); // bolt release
            p.Marking(White, "0", -138, -22, 15.04f, 3); p.Marking(Red, "1 25", -160, -37, 15.04f, 3);
        });
        p.Socket("BARREL", 0, 0); p.Socket("HANDGUARD", 0, 0); p.Socket("BUTTSTOCK", -Length, 0); p.Socket("GRIP", -160, -40); p.Socket("MAGAZINE", -44, -30);
        p.Socket("IRON_SIGHT", -Length + 16, RailTop); p.Socket("frontSight", -18, RailTop); p.Socket("SIGHT", -108, RailTop, run: 50);
        p.Socket("eject", -60, 3, 17); p.Socket("hand", -160, -40);
    }

    private static void Barrel(Part p, float length)
    {
        p.Lathe(Parkerised, $"0,0 0,14:1 12,14:1 12,9 {length - 15},9:0.6 {Fittings.Thread(length, 7, 4.6f)}");
        p.Socket("MUZZLE", length - 14, 0); p.Socket("fire", length, 0);
    }

    private static void Plain(Part p)
    {
        p.Wrap(Polymer, Section, 92, 3, 1.2f, (0, Slot(30, 6, 26, 6).Repeat(2, 36)), (180, Slot(30, 6, 26, 6).Repeat(2, 36)));
        p.Plate(Polymer, Poly("2,-12:2 90,-12:2 96,-40:5 84,-42:4 76,-26:10 4,-24:5"), 30, 4); // hand stop
        p.Cheeks(Stippled, Poly("8,-6:3 72,-6:3 72,-20:3 8,-20:3"), 14.4f, 18.4f, 1.4f);
        p.Slab(Polymer, Section.Grow(-2.6f) - Circle(0, 0, 11), 85, 91, 0.8f, Face.Front);
        p.HiddenRails(14, 6, 18.2f, -10, -25);
    }

    private static void Railed(Part p)
    {
        p.Wrap(Anodised, Section + Rect(-11, -22, 22, 20, 2), 118, 2.8f, 0.8f, (0, Slot(20, 14, 14, 5).Repeat(5, 20)),
            (180, Slot(20, 14, 14, 5).Repeat(5, 20)));
        p.TopRail(Anodised, 1, Flat - 0.4f, 12); p.SideRail(Anodised, 4, -3, 16.7f, 11); p.SideRail(Anodised, 4, -3, -16.7f, 11);
        p.BottomRail(Anodised, 4, -21.7f, 11);
        p.Socket("frontSight", 104, RailTop); p.Socket("SIDE_RAIL", 84, -3, 26.2f, roll: 90, run: -36); p.Socket("BOTTOM_RAIL", 60, -31.2f, run: 26);
    }

    private static void Long(Part p)
    {
        const float Reach = 148;
        var slots = Slot(30, -3, 30, 7).Repeat(3, 42);
        var sides = slots + Circle(18, 14, 3.4f).Repeat(10, 13);
        p.Wrap(Anodised, Section, Reach, 2.8f, 0.8f, (0, sides), (180, sides), (270, slots.Move(0, 3)));
        p.TopRail(Anodised, 1, Flat - 0.4f, 15);
        p.Slab(Anodised, Section.Grow(-2.6f) - Circle(0, 0, 13), Reach - 6, Reach - 0.6f, 0.8f, Face.Front);
        p.MuzzleAhead(Reach);
        p.Socket("frontSight", Reach - 14, RailTop); p.Socket("SIDE_RAIL", 104, -3, 17, roll: 90, run: -40); p.Socket("BOTTOM_RAIL", 74, -15.4f, run: 40);
    }

    private static void Hinged(Part p, Action draw)
    {
        p.Slab(Parkerised, Rect(-16, -18, 32, 42, 4), -9, 0.6f, 1.2f, Face.Front);
        p.SideFolding(-14, 14, () =>
        {
            p.At(0, 2, 14, () => p.Slab(Hardware, Circle(0, 0, 4.8f), -19, 19, 0.8f, Face.Top));
            draw();
        });
    }

    // A flat frame with a shoulder hook.
    private static void Folding(Part p) => Hinged(p, () =>
    {
        var frame = Poly("4,22:4 -190,19:5 -202,-24:20 -208,-80:5 -194,-94:6 -176,-88:6 -172,-40:14 -146,-16:20 4,-20:4");
        p.Plate(Polymer, frame - Poly("-24,13:4 -146,11:4 -136,-6:8 -24,-10:4") - Slot(-176, -6, 34, 10, 78), 24, 2);
        p.ButtPad(-197, 18, -84, 30);
    });

    private static void Padded(Part p) => Hinged(p, () =>
    {
        p.Loft(Polymer, 3, new Ring(0, 3, 90, 18, 13, 3), new Ring(-60, 0, 89, 20, 14, 2.8f), new Ring(-140, -12, 88, 33, 16, 2.8f),
            new Ring(-196, -30, 87, 50, 18, 3));
        p.Loft(Rubber with { Paintable = true }, 5, new Ring(-52, 16, 90, 8, 13, 2.4f), new Ring(-70, 19, 90, 11, 18, 2.4f),
            new Ring(-150, 18, 89, 11, 18, 2.4f), new Ring(-170, 14, 88, 8, 14, 2.4f));
        p.At(-198, -30, 0, () => p.ButtPad(0, 50, -50, 38), turn: -3);
    });

    private static void Magazine(Part p, float depth) => p.Magazine(() =>
    {
        p.Plate(Smoky, Rect(-18, -depth, 36, depth + 10, 2), 23, 2.6f);
        p.Moving(Moves.Round, -14, 14, Travel.None, () => p.Cartridge(Calibre.Nine));
        // The staggered rounds show through the translucent wall, and leave it from below; in the low-poly model they are plain bars.
        for (var row = (int)((depth - 6) / 8) - 1; row >= 0; row--) p.Moving(Moves.Round, 0, -depth + 16 + 8 * row, Travel.None, () =>
        {
            if (Detail.IsCoarse) { p.Cheeks(Shimmer, Rect(-12, -3.2f, 25, 6.4f), 11, 12.6f, 0); return; }
            p.Cheeks(Shimmer, Slot(-4, 0, 17, 6.6f), 11, 11.7f, 0.3f);
            p.Cheeks(Bullet, Slot(9, 0, 9, 5.4f), 11, 11.6f, 0.3f);
        });
        p.Cheeks(Smoky, Rect(-18.4f, -depth + 4, 4, depth - 40, 1.4f) + Rect(14.4f, -depth + 4, 4, depth - 40, 1.4f), 10.6f, 12.6f, 0.8f);
        p.Plate(Polymer, Rect(-20.5f, -depth - 6, 41, 10, 3), 28, 2.4f);
    });
}
