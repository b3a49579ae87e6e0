using Tolerance.Engine.Geometry;
using static Tolerance.Content.Guns.GunMaterials;
using static Tolerance.Engine.Geometry.Shape;

namespace Tolerance.Content.Guns.Kits;

/// <summary>A lightweight billet receiver with slanted cuts, around a rock-in steel magazine.</summary>
internal static class MK47
{
    private const float Flat = 17.4f, RailTop = Flat + 9.5f;

    public static readonly GunKit Kit = new(GunID.MK47, action: new SelfLoading(boltSound: GunAction.OwnBolt), calibre: Calibre.Short762)
    {
        { "BODY", "LIGHT", p => Body(p, Slanted(-186, 4, -15, 3.4f), 3) },
        { "BODY", "FULL", p => Body(p, [], 0) },
        { "BODY", "RACE", p => Body(p, [new(Poly("-190,-9:2 -134,-9:2 -146,9:2 -190,9:2") + Poly("-40,-9:2 -8,-9:2 -8,8:2 -28,8:2"), 3.4f, 0)], 5) },
        { "BARREL", "B409", p => Barrel(p, 409) },
        { "BARREL", "B262", p => Barrel(p, 262) },
        { "BARREL", "B460", p => Barrel(p, 460) },
        { "HANDGUARD", "KEY", Keyed },
        { "HANDGUARD", "SKEL", Skeleton },
        { "HANDGUARD", "HEAVY", Heavy },
        { "MAGAZINE", "M30", p => p.CurvedSteelMagazine(Parkerised, 192) },
        { "MAGAZINE", "M10", p => p.CurvedSteelMagazine(Parkerised, 92) },
        { "MAGAZINE", "M40", p => p.CurvedSteelMagazine(Parkerised, 262) },
        { "BUTTSTOCK", "STOCK_SLIDE", Shared.Stocks.Broad },
        { "GRIP", "GRIP_PLAIN", Shared.FactoryGrips.Inlaid },
        { "IRON_SIGHT", "IRON_FOLD", p => Shared.IronSights.Folding(p, Shared.IronSights.Horned()) },
    };

    private static Pocket[] Slanted(float x, int count, float bottom, float depth) =>
        [new(Poly($"{x},{bottom + 3}:1.5 {x + 12},{bottom + 3}:1.5 {x + 21},{bottom + 19}:1.5 {x + 9},{bottom + 19}:1.5").Repeat(count, 17), depth, 0)];

    private static void Body(Part p, Pocket[] upperCuts, float lowerCuts)
    {
        p.Covered("Upper", () =>
        {
            // Billet: flat cheeks with hard edges over a core that holds the bolt.
            var section = Poly("11,-12.5 11,8 8.5,17.6:1 -8.5,17.6:1 -11,8 -11,-12.5");
            var port = Rect(-116, -7, 68, 15, 2);
            p.At(-196, 0, 0, () => p.Wrap(Bronze, section, 196, 2.4f, 0.5f, (0, port.Move(196, 0))));
            var cheek = Poly("-196,-12.6:1 -1,-12.6:1 -1,9:3 -12,13:2 -44,13:2 -50,9:2 -118,9:2 -126,13:2 -196,13:2") - port.Grow(1.5f);
            p.Slab(Bronze, cheek, 10, 15, 1.6f, Face.Side, upperCuts);
            p.Slab(Bronze, Poly("-196,-12.6:1 -1,-12.6:1 -1,9:3 -12,13:2 -196,13:2"), -15, -10, 1.6f, Face.Side,
                [.. upperCuts.Select(c => c with { Side = -1, Shape = c.Shape + c.Shape.Move(70, 0) + c.Shape.Move(102, 0) })]);
            p.Slab(Bronze, Poly("-124,-9 -112,-9 -112,6:1 -119,10:2"), 14, 20, 1.4f); // case deflector
            p.Slab(Bronze, section.Grow(-2), -195.5f, -192, 0.3f, Face.Front);
            p.Slab(Bronze, section.Grow(-2), -4, -0.5f, 0.3f, Face.Front);
            p.Moving(Moves.Bolt, 0, 0, Travel.Slide(-76), () =>
            {
                p.Socket("chamber", -44, 0);
                p.Lathe(Carrier, "-182,0 -182,9.2:0.6 -64,9.2:0.6 -60,8 -44,8 -44,0");
                foreach (var x in new[] { -104f, -92f }) p.Slab(Parkerised, Circle(0, 0, 9.4f), x, x + 5, 0.3f, Face.Front);
            });
            p.ChargingHandle(Anodised, -196);
            p.TopRail(Bronze, -193, Flat, 19);
        });
        p.Covered("Lower", () =>
        {
            var cuts = lowerCuts <= 0 ? [] : new[] { new Pocket(Poly("-118,-17:1.5 -145,-17:1.5 -145,-33:1.5 -128,-31:1.5")
                + Poly("-196,-16:1.5 -176,-16:1.5 -182,-27:1.5"), lowerCuts, 0) };
            p.Plate(Bronze, Poly("-13,-12.8 -13,-22:2 -24,-28 -90,-38 -150,-38:4 -153,-44:3 -178,-44:3 -186,-30:12 -206,-14:6 -206,-12.8"), 23, 1.2f, cuts);
            p.Plate(Bronze, Rect(-192, -17, 184, 6), 19, 0.3f); // closes the seam to the upper
            // The well only holds the magazine's upper end; its front is cut away at a slant.
            p.Plate(Bronze, Poly("-16,-14:2 -100,-14:2 -102,-50:2 -92,-58:2 -74,-46:4 -20,-40:3"), 31, 1.6f, lowerCuts > 0
                ? [new(Poly("-30,-19:1.5 -54,-19:1.5 -70,-40:1.5 -32,-35:1.5") + Poly("-62,-19:1.5 -92,-19:1.5 -92,-46:1.5 -78,-40:1.5"), 2.2f, 0)] : []);
            p.TriggerGuard(Bronze, "-100,-36 -107,-67:7 -148,-67:8 -159,-42 -159,-36", 12);
            // paddle
            p.Moving(Moves.MagazineRelease, -97, -48, Travel.Turn(14), () => p.Plate(Hardware, Poly("-3,4:1 4,4:1 5,-8:2 0,-20:2 -5,-19:2 -2,-8:2"), 14, 1.4f));
            p.Lathe(Bronze, "-212,0 -212,17:1 -197,17:1 -197,0");
            foreach (var x in new[] { -19f, -188f }) p.Pin(Hardware, x, -19, 3.4f, 27.5f);
            p.Pin(Hardware, -112, -24, 2.1f, 24.2f); p.Pin(Hardware, -138, -34, 2.1f, 24.2f);
            p.Moving(Moves.Catch, -85, -18, Travel.Roll(4),
                () => p.Slab(Hardware, Poly("-3,12:1 7,12:1 7,2:2 3,-10:2 -7,-10:2 -7,-2:3"), -19.4f, -15.6f, 0.8f));
            p.Selector(-161, -23, 11, 90);
        });
        p.Socket("BARREL", 0, 0); p.Socket("HANDGUARD", 1, 0); p.Socket("BUTTSTOCK", -212, 0); p.Socket("GRIP", -163, -42);
        p.Socket("MAGAZINE", -58, -20); p.At(-128, -34, 0, () => Shared.Triggers.Curved(p));
        p.Socket("IRON_SIGHT", -181, RailTop); p.Socket("SIGHT", -105, RailTop, run: 70); p.Socket("eject", -80, 1, 15); p.Socket("hand", -163, -42);
    }

    private static void Barrel(Part p, float length)
    {
        var block = length < 300 ? 120 : 210;
        p.Lathe(Parkerised, $"0,0 0,12.5 16,12.5 16,10.4:1 {block},10.4 {block},9 {length - 20},9:0.5 {Fittings.Thread(length, 7.6f, 4, 18)}");
        p.Slab(Parkerised, Circle(0, 0, 12.6f) + Rect(-6, 0, 12, 17, 3), block, block + 24, 1, Face.Front);
        p.At(0, 13, 0, () => p.Lathe(Hardware, $"2,0 2,2.3 {block},2.3 {block},0", 10));
        p.Socket("MUZZLE", length - 15, 0); p.Socket("fire", length, 0);
    }

    // Keyholes in five rows on a slender octagon.
    private static void Keyed(Part p)
    {
        const float Length = 246;
        var section = Poly("18.6,-8 18.6,8 8,17.4 -8,17.4 -18.6,8 -18.6,-8 -8,-18.6 8,-18.6");
        var hole = Circle(0, 0, 4, 12) + Slot(6, 0, 12, 4);
        var keys = hole.Move(34, 0).Repeat(10, 21);
        p.Wrap(Anodised, section, Length, 2.6f, 0.6f, (0, keys), (180, keys), (270, keys), (-45, keys), (225, keys), (45, Slot(54, 0, 30, 6).Repeat(4, 47)),
            (135, Slot(54, 0, 30, 6).Repeat(4, 47)));
        p.TopRail(Anodised, 0, Flat, 25);
        p.Slab(Bronze, section.Grow(1.6f) - Circle(0, 0, 14), 2, 20, 1, Face.Front);
        foreach (var y in new[] { -5f, 5f }) { p.Screw(Hardware, 11, y, 20.2f, 2.4f); p.Screw(Hardware, 11, y, -20.2f, 2.4f); }
        p.Lathe(Hardware, "0,0 0,14 26,14:1 26,0");
        p.HandguardSockets(Length, RailTop, 18.6f, -18.6f);
    }

    // Little more than a truss around the barrel.
    private static void Skeleton(Part p)
    {
        const float Length = 300;
        var section = Rect(-17, -19, 34, 36.4f, 5);
        var up = Poly("0,-12:2 34,-12:2 17,11:2");
        var truss = (up.Move(30, 0) + up.Map(q => new(51 + 17 - (q.X - 17) - 1, -q.Y - 1))).Repeat(6, 42);
        p.Wrap(Bronze, section, Length, 3, 0.8f, (0, truss), (180, truss), (270, Slot(48, 0, 34, 14).Repeat(6, 42)));
        p.TopRail(Anodised, 0, Flat, 30);
        p.Slab(Anodised, section.Grow(1.4f) - Circle(0, 0, 14), 2, 20, 1, Face.Front);
        p.Lathe(Hardware, "0,0 0,14 26,14:1 26,0");
        p.HandguardSockets(Length, RailTop, 17, -19);
    }

    private static void Heavy(Part p)
    {
        const float Length = 330;
        var section = Poly("21,-10:2 21,9:2 11,17.4 -11,17.4 -21,9:2 -21,-10:2 -12,-22:1 12,-22:1");
        var slots = Slot(52, 0, 34, 8).Repeat(7, 42);
        p.Wrap(Anodised, section, Length, 3.4f, 0.8f, (0, slots), (180, slots));
        p.Cheeks(Bronze, Rect(30, -14, Length - 50, 4, 1.4f), 18, 22, 1);
        p.TopRail(Anodised, 0, Flat, 33); p.BottomRail(Anodised, 30, -21.8f, 29);
        p.Slab(Bronze, section.Grow(1.6f) - Circle(0, 0, 14), 2, 24, 1, Face.Front);
        p.HandguardSockets(Length, RailTop, 21, -31.3f);
    }
}
