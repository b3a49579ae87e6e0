using Tolerance.Engine.Geometry;
using Tolerance.Game.Guns;
using static Tolerance.Content.Guns.GunMaterials;
using static Tolerance.Engine.Geometry.Shape;

namespace Tolerance.Content.Guns.Kits;

/// <summary>
/// A light machine gun: a riveted box with a feed cover on top, the belt entering from the left, the gas tube under the
/// barrel. The feed cover hinges at its front and carries the sights.
/// </summary>
internal static class M249
{
    private const float CoverTop = 42, RailTop = CoverTop + 9.5f;

    public static readonly GunKit Kit = new(GunID.M249, typeof(GunSimulator_M249), new BeltFed())
    {
        { "BODY", "STD", p => Body(p, -288, 22, false) },
        { "BODY", "PARA", p => Body(p, -226, 13, false) },
        { "BODY", "RAILED", p => Body(p, -300, 27, true) },
        { "BARREL", "B465", p => Barrel(p, 465, 9.4f, false) },
        { "BARREL", "B350", p => Barrel(p, 350, 9.4f, false) },
        { "BARREL", "B520", p => Barrel(p, 520, 11, true) },
        { "HANDGUARD", "STD", Forend },
        { "HANDGUARD", "RAIL", RailedForend },
        { "HANDGUARD", "HEAT", HeatShield },
        { "BUTTSTOCK", "FIXED", FixedStock },
        { "BUTTSTOCK", "PARA", ParaStock },
        { "BUTTSTOCK", "SLIDE", SlidingStock },
        { "MAGAZINE", "BOX100", Pouch },
        { "MAGAZINE", "BOX200", Box },
        { "MAGAZINE", "MAG30", RifleMagazine },
        { "GRIP", "GRIP_PLAIN", Shared.FactoryGrips.Gloved },
        { "IRON_SIGHT", "IRON_FOLD", Sights },
    };

    private static void Body(Part p, float coverEnd, int teeth, bool railed)
    {
        // Sheet steel sides with rivets, around the bolt's channel.
        var slit = Slot(-140, 2, 190, 7).Move(305, 0);
        var section = Poly("18,-34:2 18,22:1 -18,22:1 -18,-34:2");
        p.At(-305, 0, 0, () => p.Wrap(Parkerised, section, 305, 2.6f, 0.7f, (0, slit + Rect(175, -24, 46, 18, 3))));
        p.Cheeks(Parkerised, Poly("-303,-32:2 -252,-32:2 -244,14:3 -303,14:3") + Poly("-60,-32:2 -4,-32:2 -4,18:2 -60,18:4"), 17, 20.4f, 1.2f);
        foreach (var (x, y) in new[] { (-292f, 6f), (-292f, -24f), (-262f, -24f), (-52f, 10f), (-52f, -24f), (-14f, 10f), (-14f, -24f),
            (-230f, -27f), (-196f, -27f), (-74f, -27f) }) p.Pin(Hardware, x, y, 2.4f, 42);
        p.Slab(Parkerised, Rect(-17, -33, 34, 54), -304.6f, -299, 0.5f, Face.Front);
        p.Slab(Parkerised, Rect(-17, -33, 34, 54) - Circle(0, 0, 13) - Circle(0, -22, 10), -5, -0.5f, 0.5f, Face.Front);
        p.Moving(Moves.Bolt, 0, 0, Travel.Slide(-120), () =>
        {
            p.Slab(Parkerised, Rect(-14, -14, 28, 32, 3), -190, -60, 1, Face.Front);
            p.Lathe(Carrier, "-62,0 -62,10:0.6 -34,10:0.6 -34,0");
            p.Socket("chamber", -34, 0);
        });
        p.Moving(Moves.ChargingHandle, -66, 2, Travel.Slide(-140), () =>
        {
            p.Slab(Hardware, Rect(-20, -5, 40, 10, 2), 17, 22, 1);
            p.At(6, 0, 20, () => p.Lathe(Parkerised, "0,0 0,5:1 6,5:2 10,8:3 26,8:3 26,0"), yaw: -90);
        });
        FeedCover(p, coverEnd, teeth, railed);

        // Trigger group, drawn in under the box.
        p.Plate(Parkerised, Poly("-296,-33 -178,-33 -182,-46:4 -252,-50:3 -290,-50:4"), 27, 2);
        p.TriggerGuard(Parkerised, "-184,-38 -188,-78:8 -232,-80:12 -252,-44 -252,-38", 13);
        p.At(-218, -47, 0, () => Shared.Triggers.Curved(p));
        p.Moving(Moves.Selector, -240, -42, Travel.Slide(0, 0, 5), () => p.Plate(Hardware, Circle(0, 0, 4.4f), 34, 1));
        p.Plate(Parkerised, Poly("-176,-34 -60,-34 -60,-42:3 -176,-42:3"), 30, 1.4f); // rail that the box hangs on
        // The second well, for rifle magazines, opens at the lower left.
        p.At(-141, -10, -16, () => p.Slab(Parkerised, Rect(0, -22, 70, 30, 3) - Rect(4, -30, 62, 34, 2), -14, 0, 1), roll: 24);
        p.Marking(White, "CAL 5.56 BELT", -238, 12, 18.02f, 4);

        p.Socket("BARREL", 0, 0); p.Socket("HANDGUARD", 1, 0); p.Socket("BUTTSTOCK", -305, 0); p.Socket("GRIP", -272, -48);
        p.Socket("MAGAZINE", -118, -42); p.Socket("eject", -107, -15, 18); p.Socket("hand", -272, -48);
    }

    private static void FeedCover(Part p, float end, int teeth, bool railed)
    {
        p.Plate(Parkerised, Rect(-160, 20, 130, 6, 1), 56, 1); // feed tray
        p.Moving(Moves.FeedCover, -26, 27, Travel.Turn(-72), () => p.At(26, -27, 0, () =>
        {
            p.Pin(Hardware, -26, 27, 4.4f, 44);
            p.Plate(Parkerised, Poly($"{end},22:2 -24,22:2 -20,30:3 -34,{CoverTop}:6 {end + 12},{CoverTop}:4 {end},34:3"), 38, 2.2f,
                new Pocket(Poly($"{end + 16},26:2 -172,26:2 -172,36:2 {end + 18},36:2"), 1.2f, 0));
            p.Plate(Parkerised, Poly("-164,25.8:2 -40,25.8:2 -46,37:3 -158,37:3"), 62, 3); // the bulge over the belt's pawls
            p.Cheeks(Hardware, Rect(end + 3, 24, 12, 6, 1.5f), 18, 22, 1); // latches
            p.TopRail(railed ? Anodised : Parkerised, end + 14, CoverTop, teeth);
            p.Socket("IRON_SIGHT", end + 28, RailTop); p.Socket("SIGHT", end + 120, RailTop, run: 60);
        }));
    }

    private static void Barrel(Part p, float length, float radius, bool finned)
    {
        p.Lathe(Parkerised, $"0,0 0,13 70,13:1 74,{radius + 2}:2 240,{radius + 1.6f} 244,{radius} {length - 18},{radius - 0.6f}:0.6 {Fittings.Thread(length, 7.6f, 2.8f, 16)}");
        if (finned)
            for (var x = 282; x < length - 60; x += 10) p.Slab(Parkerised, Circle(0, 0, 15), x, x + 4.5f, 0.6f, Face.Front);
        // Gas block and regulator below, the sight's tower above.
        p.Slab(Parkerised, Circle(0, 0, 14) + Circle(0, -22, 11) + Rect(-8, -22, 16, 22), 246, 276, 1.4f, Face.Front);
        p.At(0, -22, 0, () => { p.Lathe(Hardware, "0,0 0,8.6 248,8.6 248,0", 18); p.Lathe(Parkerised, "274,9:0.6 284,9:1 286,6 292,6:1 292,0", 18); });
        p.Plate(Parkerised, Poly($"248,6 276,6 274,{CoverTop - 3}:2 278,{CoverTop + 0.3f} 246,{CoverTop + 0.3f} 250,{CoverTop - 3}:2")
            - Poly("256,18:3 268,18:3 267,33:3 257,33:3"), 12, 1.4f);
        p.TopRail(Parkerised, 249, CoverTop, 3);
        // Carrying handle: an arm from the breech and a ribbed bar.
        p.Plate(Parkerised, Poly("18,8 44,8 52,30:6 64,42:4 58,50:3 40,44:8 30,26:6"), 12, 1.6f);
        p.At(0, 46, 0, () =>
        {
            p.Lathe(Polymer, "48,0 48,8:3 54,9.5:2 140,9.5:3 146,7:2 146,0", 20);
            for (var x = 60; x < 136; x += 9) p.Slab(Polymer, Circle(0, 0, 10.2f, 24), x, x + 5, 1, Face.Front);
        });
        p.Socket("MUZZLE", length - 15, 0); p.Socket("fire", length, 0); p.Socket("frontSight", 262, RailTop);
    }

    // A trough under barrel and gas tube, with finger grooves along its side.
    // The rear one folds on the cover; the front one is a sleeve over the barrel's tower, with the post between two wings.
    private static void Sights(Part p)
    {
        Shared.IronSights.FoldingRear(p, Shared.IronSights.Braced());
        p.Companion("frontSight", front =>
        {
            front.Plate(Parkerised, Poly("-14,-11:2 13.4,-11:2 13.4,1:2 8,4:4 -8,4:4 -14,1:2"), 24, 1.4f);
            front.Cheeks(Parkerised, Poly("-9,0 9,0 8,18:10 5,33:3 -5,33:3 -8,18:10"), 8.4f, 11.4f, 1);
            front.Slab(Hardware, Fittings.Knurled(3.4f, 10, 0.5f), 3, 8, 0.5f, Face.Top);
            front.Slab(Hardware, Circle(0, 0, 1.2f, 10), 7, 24, 0.3f, Face.Top);
        });
    }

    private static void Forend(Part p)
    {
        var section = Poly("20,3:3 22,-14:6 19,-40:8 10,-48:4 -10,-48:4 -19,-40:8 -22,-14:6 -20,3:3");
        p.Wrap(Polymer, section, 212, 3.4f, 1.2f, (90, Rect(4, -15, 220, 30)), (0, Slot(30, -10, 16, 5).Repeat(7, 25)),
            (180, Slot(30, -10, 16, 5).Repeat(7, 25)));
        p.Cheeks(Polymer, Rect(16, -36, 176, 4, 1.8f).Repeat(2, 0, 9), 18.6f, 22.2f, 1.4f);
        p.Slab(Polymer, section.Grow(-1.5f) - Circle(0, 0, 16) - Circle(0, -22, 10), 206, 211.5f, 0.8f, Face.Front);
        p.Socket("SIDE_RAIL", 150, -16, 22, roll: 90, run: -70); p.Socket("BOTTOM_RAIL", 110, -48, run: 60);
    }

    private static void FixedStock(Part p)
    {
        p.Plate(Parkerised, Rect(-16, -32, 16, 52, 2), 34, 1.5f);
        p.Plate(Polymer, Poly("-10,18:4 -56,21:20 -262,18:5 -270,-104:8 -242,-108:10 -206,-66:26 -128,-40:30 -60,-34:10 -10,-33:4"), 40, 8,
            new Pocket(Poly("-70,6:5 -226,4:5 -236,-70:8 -206,-46:20 -134,-22:24 -70,-18:5"), 2, 0));
        p.Cheeks(Polymer, Rect(-240, -6, 168, 3, 1.4f).Repeat(2, 0, -9), 17.4f, 19.6f, 0.9f);
        p.Plate(Hardware, Poly("-262,20:2 -210,20:2 -214,26:2 -270,25:3 -276,-4:3 -268,-4"), 30, 2); // shoulder strap
        p.ButtPad(-266, 17, -106, 40);
    }

    /// <summary>The belt's visible end: out of the box, over the tray and into the gun.</summary>
    private static void Belt(Part p, float boxTop)
    {
        for (var i = 0; i < 11; i++)
        {
            var (z, y) = At(i);
            if (y < boxTop - 4) break;
            var (nextZ, nextY) = At(i - 1);
            p.Moving(Moves.Round, -36, y, Travel.Slide(0, nextY - y, nextZ - z), () => p.At(0, 0, z, () =>
            {
                p.Cartridge(Calibre.Nato556);
                if (!Detail.IsCoarse) p.Slab(Parkerised, Circle(0, 0, 5.6f, 12), 16, 29, 0.5f, Face.Front);
            }));
        }

        // Flat along the tray, then round the corner and down.
        static (float Z, float Y) At(int link)
        {
            var distance = link * 12.5f - 8;
            if (distance < 40) return (-12 - distance, 70);
            return distance < 62 ? (-52 - 12 * MathF.Sin((distance - 40) / 14), 58 + 12 * MathF.Cos((distance - 40) / 14)) : (-64, 58 - (distance - 62));
        }
    }

    private static void Pouch(Part p)
    {
        p.Plate(Parkerised, Poly("-56,0:2 54,0:2 54,-8:2 -56,-8:2"), 40, 1);
        p.Magazine(() =>
        {
            p.At(20, 0, -14, () =>
            {
                p.Plate(Cloth, Poly("-68,-4:8 64,-4:8 68,-60:60 62,-116:16 -66,-116:16 -72,-60:60"), 76, 13);
                p.Plate(Cloth, Poly("-70,-3:6 66,-3:6 67,-34:5 -71,-34:5"), 79, 8); // flap
                foreach (var x in new[] { -40f, 26f })
                {
                    p.Plate(Olive, Rect(x, -119, 15, 116.6f, 2), 82, 2);
                    p.Plate(Hardware, Rect(x - 2, -48, 19, 14, 2) - Rect(x + 2, -44, 11, 6, 1), 84, 1);
                }
            });
            p.At(0, 0, -50, () => p.Plate(Cloth, Poly("-44,-6:3 48,-6:3 44,14:4 -40,14:4"), 36, 6)); // throat
            Belt(p, 8);
        });
    }

    private static void Box(Part p) => p.Magazine(() =>
    {
        p.Plate(Parkerised, Poly("-56,0:2 54,0:2 54,-8:2 -56,-8:2"), 40, 1);
        p.At(26, 0, -16, () =>
        {
            p.Plate(Olive, Poly("-84,-4:4 84,-4:4 84,-140:10 -84,-140:10"), 80, 5,
                new Pocket(Rect(-72, -128, 144, 50, 4) + Rect(-72, -70, 144, 50, 4), 2.2f, 0));
            p.Cheeks(Olive, Poly("-62,-20 62,-120 54,-126 -70,-26"), 36, 40.4f, 1);
            p.Plate(Olive, Rect(-87, -12, 174, 10, 3), 84, 2);
            p.Marking(White, "200 CART", -66, -101, 39.5f, 9);
            p.Marking(White, "5.56 LINKED", -66, -117, 39.5f, 9);
        });
        p.At(0, 0, -50, () => p.Plate(Olive, Poly("-46,-6:2 50,-6:2 46,18:3 -42,18:3"), 34, 3));
        Belt(p, 12);
    });

    private static void RailedForend(Part p)
    {
        var section = Poly("21,4:2 21,-36:3 12,-46:2 -12,-46:2 -21,-36:3 -21,4:2");
        var slots = Slot(24, -31, 22, 6).Repeat(7, 30);
        p.Wrap(Anodised, section, 232, 3, 0.9f, (90, Rect(4, -16, 240, 32)), (0, slots), (180, slots));
        p.SideRail(Anodised, 14, -12, 20.6f, 21); p.SideRail(Anodised, 14, -12, -20.6f, 21); p.BottomRail(Anodised, 14, -45.6f, 21);
        p.Slab(Anodised, section.Grow(-1.5f) - Circle(0, 0, 16) - Circle(0, -22, 10), 226, 231.5f, 0.8f, Face.Front);
        p.Socket("SIDE_RAIL", 170, -12, 30.1f, roll: 90, run: -110); p.Socket("BOTTOM_RAIL", 130, -55.1f, run: 70);
    }

    // A perforated heat shield over the barrel.
    private static void HeatShield(Part p)
    {
        Forend(p);
        var shield = Poly("17,-4:1 17,8:8 8,19:6 -8,19:6 -17,8:8 -17,-4:1");
        var holes = Slot(22, 4, 13, 6).Repeat(9, 20).Move(-12, 0);
        var above = Slot(14, 0, 13, 7).Repeat(8, 20);
        p.At(74, 0, 0, () => p.Wrap(Parkerised, shield, 166, 1.6f, 0.4f, (0, holes), (180, holes), (90, above), (270, Rect(-2, -16, 170, 32))));
    }

    private static void ParaStock(Part p)
    {
        p.Plate(Parkerised, Rect(-18, -32, 18, 52, 2), 34, 1.5f);
        p.Moving(Moves.Stock, 0, 0, Travel.Slide(110), () =>
        {
            foreach (var z in new[] { -15.5f, 15.5f }) p.At(0, -6, z, () => p.Lathe(Hardware, "-236,0 -236,5 0,5 0,0", 18));
            p.Plate(Parkerised, Poly("-246,16:5 -232,16:4 -228,-20 -234,-92:6 -250,-92:5"), 44, 4, new Pocket(Slot(-240, -36, 7, 70, 0), 1.4f, 0));
            p.Plate(Parkerised, Rect(-150, -14, 18, 16, 4), 40, 3);
            p.ButtPad(-248, 15, -94, 44);
        });
    }

    private static void SlidingStock(Part p)
    {
        p.Plate(Parkerised, Rect(-16, -32, 16, 52, 2), 34, 1.5f);
        p.Lathe(Anodised, "-190,0 -190,15:2 -10,15 -10,0");
        p.Moving(Moves.Stock, 0, 0, Travel.Slide(64), () =>
        {
            p.Loft(Polymer, 4, new Ring(-96, -4, 90, 21, 19, 2.8f), new Ring(-150, -8, 90, 26, 20, 2.8f), new Ring(-232, -34, 90, 56, 19, 3.2f),
                new Ring(-246, -38, 90, 60, 19, 3.4f));
            p.Cheeks(Polymer, Rect(-220, -16, 96, 3, 1.4f).Repeat(3, 0, 6.5f), 18.5f, 21, 0.9f);
            p.Plate(Hardware, Poly("-130,-30 -106,-25 -100,-33:3 -126,-38:3"), 14, 1.6f);
            p.ButtPad(-248, 24, -98, 40);
        });
    }

    // Sits in the second well, so it leans to the left.
    private static void RifleMagazine(Part p) => p.At(12, 22, -22, () => p.Magazine(() =>
    {
        p.Plate(Parkerised, Rect(-30, -176, 60, 176, 1).Bend(460), 22.4f, 2, new Pocket(Rect(-13, -168, 5, 120, 2).Repeat(2, 20).Bend(460), 0.9f, 0));
        p.Plate(Parkerised, Rect(-31.5f, -179, 63, 5, 1).Bend(460), 25, 1);
        p.Moving(Moves.Round, -26, 6, Travel.None, () => p.At(0, 0, 3, () => p.Cartridge(Calibre.Nato556)));
    }), roll: 24);
}
