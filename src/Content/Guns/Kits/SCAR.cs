using Tolerance.Engine.Geometry;
using static Tolerance.Content.Guns.Shelf;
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

    public static readonly GunKit Kit = new("SCAR")
    {
        { "BODY", "TAN", p => Body(p, Sand, SandPolymer, 23) },
        { "BODY", "BLACK", p => Body(p, Anodised, Parkerised, 23) },
        { "BARREL", "B406", p => Barrel(p, 406, 9) },
        { "BARREL", "B330", p => Barrel(p, 330, 9) },
        { "BARREL", "B508", p => Barrel(p, 508, 11) },
        { "HANDGUARD", "STD", Standard },
        { "BUTTSTOCK", "BOOT", Boot },
        { "MAGAZINE", "M20", p => Magazine(p, 112) },
        { "MAGAZINE", "M10", p => Magazine(p, 68) },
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
            p.Cheeks(metal, Poly("-224,26:1 -4,26:1 -4,31:1 -224,31:1"), 10, 13.4f, 1);                               // step under the rail
            p.Slab(metal, Poly("-118,-12:2 -108,-12 -106,8:3 -113,13:2 -124,10:3 -126,-4:3"), 13, 23, 3);                 // case deflector
            foreach (var x in new[] { -214f, -196f, -20f }) { p.Screw(Hardware, x, 16, 16, 3); p.Screw(Hardware, x, 16, -16, 3); }
            p.Moving(Moves.Bolt, 0, 0, Travel.Slide(-84), () =>
            {
                p.Slab(Parkerised, Rect(-11, -13, 22, 36, 3), -190, -104, 1, Face.Front);
                p.Lathe(Bright, "-106,0 -106,10.4:0.6 -46,10.4:0.6 -42,8 -34,8 -34,0");
                p.Slab(Parkerised, Rect(-32, 12, 16, 7.6f, 2), -34, -8, 1.4f);                                             // the handle travels with it, on the left
                p.At(-24, 16, -34, () => p.Lathe(Parkerised, "-4,0 -4,6:2 4,7.5:2 14,7.5:2 14,0"), yaw: 90);
            });
            p.TopRail(metal, -228, Flat, teeth);
            p.Marking(Engraved, "CAL 7.62 MM", -206, 1, 14.52f, 4);
            p.Marking(Engraved, "RANGE WORKS 17", -110, 0, -14.52f, 4);
        });
        p.Covered("Lower", () => Lower(p, lower));
        p.Socket("BARREL", 0, 0); p.Socket("HANDGUARD", 0.5f, 0); p.Socket("BUTTSTOCK", -230, 0); p.Socket("GRIP", -178, -48);
        p.Socket("MAGAZINE", -68, -24); p.At(-141, -41, 0, () => Shared.Triggers.Curved(p));
        p.Socket("IRON_SIGHT", -212, RailTop); p.Socket("SIGHT", -130, RailTop, run: 100); p.Socket("eject", -72, 2, 17); p.Socket("hand", -178, -48);
    }

    private static void Lower(Part p, Substance lower)
    {
        p.Plate(lower, Poly("-14,-17.6 -14,-28:4 -112,-42 -160,-42:3 -166,-50:3 -198,-50:3 -206,-38:8 -226,-26:6 -228,-17.6"), 26, 2.4f,
            new Pocket(Poly("-124,-22:3 -164,-22:3 -164,-36:4 -124,-36:4"), 0.8f, 0));
        p.Plate(lower, Poly("-20,-18:3 -118,-18:3 -116,-60:4 -112,-66:2 -20,-72:3 -18,-40:20"), 33, 4, new Pocket(Poly("-32,-26:4 -104,-26:4 -104,-54:5 -32,-59:5"), 1.2f, 0));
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
        p.Lathe(Parkerised, $"0,0 0,13 60,13:1 64,{radius + 1.6f} 214,{radius + 1.6f}:1 218,{radius} {length - 18},{radius}:0.6 {length - 16},7.6 {length},7.6:0.6 {length},3.8:0.4 {length - 30},3.8");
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
        p.Wrap(Sand, Section, Length, 3, 0.8f, (0, Slot(22, 17, 20, 7).Repeat(7, 26)), (180, Slot(22, 17, 20, 7).Repeat(7, 26)), (270, Slot(24, 0, 22, 9).Repeat(6, 30)));
        p.Cheeks(Sand, Poly($"4,26:1 {Length - 2},26:1 {Length - 2},31:1 4,31:1"), 10, 13.4f, 1);
        p.TopRail(Sand, 2, Flat, 20);
        p.SideRail(Parkerised, 34, -2, 14, 14); p.SideRail(Parkerised, 34, -2, -14, 14); p.BottomRail(Parkerised, 24, -16.6f, 16);
        foreach (var x in new[] { 16f, 190f }) { p.Screw(Hardware, x, -4, 14.5f, 3.2f); p.Screw(Hardware, x, -4, -14.5f, 3.2f); }
        p.Slab(Sand, Section.Grow(-2.5f) - Circle(0, 0, 14) - Circle(0, 20, 8), Length - 5, Length - 0.6f, 0.5f, Face.Front);
        p.Socket("frontSight", Length - 16, RailTop);
        p.Socket("SIDE_RAIL", 140, -2, 23.5f, roll: 90, run: -70); p.Socket("BOTTOM_RAIL", 100, -26.1f, run: 40);
    }

    private static void Boot(Part p)
    {
        p.Slab(Parkerised, Rect(-13, -16, 26, 46, 3), -9, -0.6f, 1.2f, Face.Front);
        p.At(0, 0, 15, () => p.Moving(Moves.Stock, -12, 0, Travel.Swing(174), () => p.At(0, 0, -15, () =>
        {
            p.At(0, 0, 15, () => p.Slab(Hardware, Circle(0, 0, 5), -15, 30, 0.8f, Face.Top));
            var boot = Poly("2,26:3 -34,27:4 -40,38:5 -168,38:6 -176,30:4 -224,28:6 -230,-20:40 -226,-96:7 -196,-98:10 -186,-66:16 -150,-30:22 -84,-22:10 -60,-14:10 2,-16:3");
            p.Plate(SandPolymer, boot, 35, 6, new Pocket(Poly("-52,8:4 -150,8:4 -164,-12:10 -60,-8:5"), 1.5f, 0), new Pocket(Poly("-196,-6:5 -214,-6:5 -212,-82:6 -203,-82:4"), 1.5f, 0));
            p.Cheeks(SandPolymer, Rect(-168, 16, 122, 2.6f, 1), 17, 18.4f, 0.6f);
            p.Plate(SandPolymer, Poly("-44,36:3 -166,36:3 -160,44:7 -52,44:9"), 32, 4.5f);                                // cheek riser
            p.Slab(Parkerised, Circle(-30, 5, 6), 16, 18.6f, 0.7f, Face.Side, new Pocket(Circle(-30, 5, 3.6f), 2));
            p.ButtPad(-226, 29, -98, 36);
        })));
    }

    private static void Magazine(Part p, float depth) => p.Magazine(() =>
    {
        var curve = 2600f;
        p.Plate(Parkerised, Rect(-39, -depth - 34, 78, depth + 34, 2).Bend(curve), 25, 2.4f);
        p.Cheeks(Parkerised, (Rect(-33, -depth - 26, 10, depth - 24, 3).Repeat(2, 54) + Rect(-14, -depth - 26, 26, depth - 24, 4)).Bend(curve), 11.6f, 13.4f, 1);
        p.Plate(Parkerised, Rect(-41, -depth - 38, 82, 6, 1.5f).Bend(curve), 28.5f, 1.6f);
        p.Moving(Moves.Round, -33, 4, Travel.None, () => p.At(0, 0, 3, () => p.Cartridge(5.9f, 51, 3.9f, 19)));
    });
}
