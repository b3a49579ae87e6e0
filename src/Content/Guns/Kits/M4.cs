using Tolerance.Engine.Geometry;
using Tolerance.Game.Guns;
using static Tolerance.Content.Guns.GunMaterials;
using static Tolerance.Engine.Geometry.Shape;

namespace Tolerance.Content.Guns.Kits;

/// <summary>A light assault rifle. The bore is y = 0, the receiver's front face x = 0, the muzzle ahead.</summary>
internal static class M4
{
    private const float RailTop = 26.9f;

    public static readonly GunKit Kit = new(GunID.M4, typeof(GunSimulator_M4))
    {
        { "BODY", "FORGED", Forged },
        { "BODY", "BILLET", Billet },
        { "BODY", "SLICK", Slick },
        { "BODY", "MONO", Monolith },
        { "BARREL", "B368", p => Barrel(p, 368) },
        { "BARREL", "B267", p => Barrel(p, 267) },
        { "BARREL", "B406", p => Barrel(p, 406) },
        { "BARREL", "B455", HeavyBarrel },
        { "BARREL", "B508", p => Barrel(p, 508) },
        { "HANDGUARD", "SLIM", Slim },
        { "HANDGUARD", "QUAD", Quad },
        { "HANDGUARD", "RIBBED", Ribbed },
        { "HANDGUARD", "LONG", Long },
        { "HANDGUARD", "CARBON", Carbon },
        { "MAGAZINE", "M30", Polymer30 },
        { "MAGAZINE", "M20", p => Steel(p, 105) },
        { "MAGAZINE", "M40", p => Steel(p, 215) },
        { "MAGAZINE", "M60", TwinDrum },
    };

    /// <param name="section">Cross-section of the upper receiver.</param>
    /// <param name="assist">Adds a forward assist and a dust cover.</param>
    private static void Body(Part p, Shape section, bool assist, Action lower, Action? cheeks = null)
    {
        p.Covered("Upper", () =>
        {
            // A folded shell around the bolt carrier, open at the ejection port.
            p.At(-196, 0, 0, () => p.Wrap(Anodised, section, 196, 2.6f, 0.7f, (0, Rect(88, -6, 62, 13, 3))));
            p.Moving(Moves.Bolt, 0, 0, Travel.Slide(-75), () =>
            {
                p.Lathe(Carrier, "-185,0 -185,9.4:0.6 -60,9.4:0.6 -58,8 -44,8 -44,0");
                p.Socket("chamber", -44, 0);
            });
            p.Slab(Anodised, section.Grow(-2), -195.5f, -193, 0.3f, Face.Front);
            p.Slab(Anodised, section.Grow(-2), -3, -0.5f, 0.3f, Face.Front);
            if (assist)
            {
                p.Slab(Anodised, Poly("-122,-7 -109,-7 -109,8:2 -116,10:3"), 10, 19, 2.4f); // case deflector
                p.At(-146, 2, 11, () =>
                {
                    p.Lathe(Anodised, "-10,0 -10,7.2:1 14,7.2:4 20,3 20,0");
                    p.Lathe(Hardware, "-17,0 -17,5.8:0.8 -14,5.8:0.5 -13,4 -9,4 -9,0");
                }, yaw: 24);
                p.DustCover(Anodised, -108, -46, -9.5f, 14);
            }
            cheeks?.Invoke();
            p.ChargingHandle(Anodised, -196);
            p.TopRail(Anodised, -193, 17.4f, 19);
        });
        p.Covered("Lower", lower);

        p.Socket("BARREL", 0, 0); p.Socket("HANDGUARD", 2, 0); p.Socket("BUTTSTOCK", -212, 0); p.Socket("GRIP", -163, -42);
        p.Socket("MAGAZINE", -57, -20); p.Socket("TRIGGER", -128, -34);
        p.Socket("IRON_SIGHT", -181, RailTop); p.Socket("SIGHT", -105, RailTop, run: 70);
        p.Socket("eject", -77, 1, 14); p.Socket("hand", -163, -42);
    }

    private static void Forged(Part p) =>
        Body(p, Poly("12.8,-12.5:1 12.8,5:9 8.5,17.6:1 -8.5,17.6:1 -12.8,5:9 -12.8,-12.5:1"), true, () => Lower(p));

    private static void Billet(Part p) => Body(p, Poly("14.4,-12.5 14.4,4 8.6,17.6 -8.6,17.6 -14.4,4 -14.4,-12.5"), true, () => BilletLower(p), () =>
        p.Cheeks(Anodised, Poly("-194,-11 -128,-11 -136,0 -194,0") + Poly("-40,-11 -3,-11 -3,3 -30,3"), 13.6f, 16, 0.9f));

    private static void Slick(Part p) => Body(p, Poly("11.6,-12.5:1 11.6,4:12 8,17.6:1 -8,17.6:1 -11.6,4:12 -11.6,-12.5:1"), false, () => Lower(p), () =>
        p.Slab(Anodised, Poly("-116,-9:2 -110,-9 -110,8:3 -116,8:3"), 10, 14, 1.6f));

    // A monolithic upper: flat sides with lightening cuts and an integral rail.
    private static void Monolith(Part p) => Body(p, Poly("13.4,-12.5:1 13.4,17.6:1.6 -13.4,17.6:1.6 -13.4,-12.5:1"), true, () => Lower(p), () =>
    {
        var windows = Slot(-176, 12, 26, 5).Repeat(6, 32);
        p.Cheeks(Anodised, Rect(-195, 7.5f, 194, 17, 2) - windows, 9, 15.4f, 1.1f);
        p.SideRail(Anodised, -56, -2, -13.2f, 5);
    });

    // A narrow body, a wider magazine well, a thin guard.
    private static void Lower(Part p)
    {
        var body = Poly("-13,-12.8 -13,-25:5 -26,-30 -90,-38 -150,-38:4 -153,-44:3 -178,-44:3 -186,-30:12 -206,-14:6 -206,-12.8");
        p.Plate(Anodised, body, 23, 1.4f, new Pocket(Poly("-100,-17:2 -145,-17:2 -145,-32:3 -100,-30:3"), 0.7f, 0));
        p.Plate(Anodised, Poly("-23,-14:2 -93,-14:2 -93,-40:3 -91,-62:2 -23,-69:2 -21,-40:20"), 28.5f, 2.2f,
            new Pocket(Poly("-32,-22:3 -84,-22:3 -84,-53:4 -32,-58.5:4"), 0.9f, 0));
        p.Plate(Anodised, Poly("-90,-62:1 -20,-69.5:1 -20,-65:1 -90,-57.5:1"), 30.5f, 1.5f); // flared mouth
        p.TriggerGuard(Anodised, "-88,-36 -97,-66:10 -148,-66:8 -158,-42 -158,-36", 12, 3.8f);
        p.Lathe(Anodised, "-212,0 -212,17:1 -197,17:1 -197,0"); // buffer ring

        p.RifleControls(Anodised);
        p.Marking(Engraved, "MODEL 4", -38, -34, -13.38f, 5); p.Marking(Engraved, "CAL 5.56 MM", -38, -42, -13.38f, 3.2f);
        p.Marking(Engraved, "RW 104417", -38, -48, -13.38f, 3.2f);
    }

    // A faceted billet lower with an integral trigger guard.
    private static void BilletLower(Part p)
    {
        p.Plate(Anodised, Poly("-13,-12.8 -13,-25 -26,-30 -90,-38 -150,-38 -153,-44 -180,-44 -188,-28 -206,-14 -206,-12.8"), 24.6f, 1,
            new Pocket(Poly("-100,-17 -147,-17 -140,-32 -100,-30"), 1.4f, 0));
        p.Plate(Anodised, Poly("-16,-14 -95,-14 -95,-56 -88,-63 -20,-70 -12,-58 -22,-40"), 31, 1.6f,
            new Pocket(Poly("-30,-20 -60,-20 -40,-44 -30,-44") + Poly("-68,-20 -87,-20 -87,-52 -40,-57 -44,-50"), 1.6f, 0));
        p.TriggerGuard(Anodised, "-88,-34 -92,-74 -140,-74 -160,-46 -160,-36", 13, 5.4f);
        p.Lathe(Anodised, "-212,0 -212,17:1 -197,17:1 -197,0");
        p.RifleControls(Anodised, 12.3f);
    }

    private static void Barrel(Part p, float length)
    {
        p.Lathe(Parkerised,
            $"0,0 0,12 14,12 14,9.5:1 90,9.5:1 94,8.3 {length - 60},8.3 {length - 58},9:0.5 {length - 18},9:0.5 {Fittings.Thread(length, 7.6f, 2.8f, 16)}");
        GasBlock(p, length < 300 ? 110 : length > 450 ? 300 : 190);
        Muzzle(p, length);
    }

    private static void GasBlock(Part p, float x)
    {
        p.Slab(Parkerised, Circle(0, 0, 12) + Rect(-6, 0, 12, 16.7f, 3), x, x + 24, 1, Face.Front);
        p.At(0, 13, 0, () => p.Lathe(Hardware, $"1.5,0 1.5,2.3 {x},2.3 {x},0", 10));
    }

    private static void HeavyBarrel(Part p)
    {
        p.Lathe(Parkerised, "0,0 0,12 440,12:1 440,7.6 455,7.6:0.6 455,2.8:0.4 425,2.8");
        p.At(340, 0, 0, () => p.Wrap(Parkerised, Circle(0, 0, 13.2f, 24), 92, 1.6f, 0.5f,
            [.. Enumerable.Range(0, 6).Select(i => (30f + 60 * i, Slot(46, 0, 78, 4)))]));
        GasBlock(p, 270);
        Muzzle(p, 455);
    }

    private static void Muzzle(Part p, float length)
    {
        p.Socket("MUZZLE", length - 15, 0);
        p.Socket("fire", length, 0);
    }

    private static void Slim(Part p)
    {
        const float Length = 246;
        var section = Poly("20,-10:3 20,7:3 10,17.4:2 -10,17.4:2 -20,7:3 -20,-10:3 -11,-23:3 11,-23:3");
        var slots = Slot(50, -1.5f, 32, 7).Repeat(5, 40);
        var slant = Slot(30, -1, 22, 6).Repeat(5, 40);
        p.Wrap(Anodised, section, Length, 2.4f, 0.6f, (0, slots), (180, slots), (270, slots), (45, slant), (135, slant), (-50, slant), (230, slant));
        p.TopRail(Anodised, -1, 17.4f, 25);
        p.Wrap(Anodised, section.Grow(1.2f), 22, 3, 0.8f, (0, Rect(4, -6, 7, 9, 2)), (180, Rect(4, -6, 7, 9, 2)));
        p.Screw(Hardware, 16.5f, -1.5f, 21, 2.8f); p.Screw(Hardware, 16.5f, -1.5f, -21, 2.8f);
        p.Lathe(Hardware, "0,0 0,15 30,15:1 30,0");
        p.HandguardSockets(Length, RailTop, 20, -23);
    }

    private static void Quad(Part p)
    {
        var vents = Slot(17, 0, 12, 5).Repeat(9, 20);
        p.Wrap(Anodised, Rect(-17, -17, 34, 34, 3), 192, 2.6f, 0.7f, (45, vents), (135, vents), (225, vents), (315, vents));
        p.TopRail(Anodised, -1, 17.4f, 19); p.BottomRail(Anodised, -1, -16.6f, 19);
        p.SideRail(Anodised, -1, 0, 16.6f, 19); p.SideRail(Anodised, -1, 0, -16.6f, 19);
        p.Lathe(Hardware, "0.5,0 0.5,16 20,16:1 20,0");
        p.HandguardSockets(192, RailTop, 26.1f, -26.1f);
    }

    private static void Ribbed(Part p)
    {
        p.Loft(Polymer, 3, new Ring(4, -2, 90, 21, 20, 2.6f), new Ring(30, -3, 90, 23, 22, 2.6f), new Ring(160, -2, 90, 21, 20, 2.6f),
            new Ring(196, -1, 90, 19, 18, 2.6f));
        for (var x = 24; x < 188; x += 9) p.Slab(Polymer, Circle(0, -2.5f, 23.4f, 32), x, x + 5, 1.6f, Face.Front);
        p.Lathe(Parkerised, "0,0 0,24:2 6,24:2 8,20 8,0");
        p.Slab(Parkerised, Poly("-19,-18:8 19,-18:8 14,16.6:5 -14,16.6:5"), 196, 201, 1, Face.Front);
        p.Slab(Parkerised, Circle(0, 0, 12.4f) + Rect(-8, 0, 16, 18, 1), 203, 227, 1, Face.Front); // gas block with a short rail
        p.TopRail(Parkerised, 203, 17.4f, 3);
        p.Socket("frontSight", 215, RailTop);
        p.Socket("TOP_RAIL", 100, 21); p.Socket("SIDE_RAIL", 150, -2, 23, roll: 90); p.Socket("BOTTOM_RAIL", 110, -26, run: 50);
    }

    private static void Long(Part p)
    {
        const float Length = 336;
        var section = Poly("19,-4 19,9 9,17.4 -9,17.4 -19,9 -19,-4 -9,-22 9,-22");
        var slash = Poly("16,-7:2 30,-7:2 42,7:2 28,7:2").Repeat(10, 30);
        p.Wrap(Anodised, section, Length, 2.4f, 0.6f, (0, slash), (180, slash), (-60, slash.Move(0, -2)), (240, slash.Move(0, -2)),
            (55, Slot(30, 0, 18, 5).Repeat(10, 30)), (125, Slot(30, 0, 18, 5).Repeat(10, 30)));
        p.TopRail(Anodised, -1, 17.4f, 8); p.At(Length - 60, 0, 0, () => p.TopRail(Anodised, 0, 17.4f, 6));
        p.Plate(Anodised, Rect(76, 16, Length - 134, 6, 1.5f), 9, 0.8f);
        p.Lathe(Hardware, "0,0 0,15 30,15:1 30,0");
        p.HandguardSockets(Length, RailTop, 19, -22);
    }

    private static void Carbon(Part p)
    {
        const float Length = 300;
        var weave = new Substance(0xFF1D1E21, 0.1f, 0.28f, Grain.Checker, 0.9f);
        p.At(18, -3, 0, () => p.Wrap(weave, Circle(0, 0, 21, 44), Length - 36, 2, 0.5f));
        foreach (var x in new[] { 0f, Length - 20 })
            p.Slab(Anodised, Circle(0, -3, 22.6f, 44) + Rect(-10, 0, 20, 17.4f, 1) - Circle(0, 0, 15), x, x + 20, 1.2f, Face.Front);
        p.TopRail(Anodised, -1, 17.4f, 2); p.At(Length - 30, 0, 0, () => p.TopRail(Anodised, 0, 17.4f, 3));
        p.Lathe(Hardware, "0,0 0,15 30,15:1 30,0");
        foreach (var angle in new[] { 0, 120, 240 }) p.At(0, -3, 0, () => p.Screw(Hardware, 10, 0, 22.4f, 2.6f), roll: angle);
        p.Socket("frontSight", Length - 15, RailTop); p.Socket("TOP_RAIL", 150, 18);
        p.Socket("SIDE_RAIL", Length - 70, -3, 21, roll: 90, run: -100); p.Socket("BOTTOM_RAIL", 180, -24, run: 90);
        p.MuzzleAhead(Length);
    }

    private static void Polymer30(Part p) => p.Magazine(() =>
    {
        p.Plate(Polymer, Rect(-30, -162, 60, 162, 2).Bend(460), 22, 2.5f);
        p.Cheeks(Polymer, Rect(-30.6f, -156, 8, 106, 2).Bend(460), 8, 12.4f, 1.2f);
        p.Cheeks(Polymer, Rect(22.6f, -156, 8, 106, 2).Bend(460), 8, 12.4f, 1.2f);
        p.Cheeks(Polymer, Rect(-19, -58, 38, 5, 1.5f).Repeat(8, 0, -12).Bend(460), 10, 12.2f, 0.9f);
        p.Plate(Polymer, Rect(-32.5f, -170, 65, 11, 3).Bend(460), 27, 2);
        p.Marking(Polymer, "30", 14, -153, 12.3f, 5);
        Rounds(p);
    });

    private static void Steel(Part p, float depth) => p.Magazine(() =>
    {
        var curve = depth > 120 ? 460 : 3000;
        var groove = new Pocket(Rect(-13, -depth + 8, 5, depth - 56, 2).Repeat(2, 20).Bend(curve), 0.9f, 0);
        p.Plate(Parkerised, Rect(-30, -depth, 60, depth, 1).Bend(curve), 22.4f, 2, groove);
        p.Plate(Parkerised, Rect(-31.5f, -depth - 3, 63, 5, 1).Bend(curve), 25, 1);
        Rounds(p);
    });

    // Two drums side by side feed one tower.
    private static void TwinDrum(Part p) => p.Magazine(() =>
    {
        p.Plate(Polymer, Rect(-30, -84, 60, 84, 2), 22.4f, 2);
        p.Plate(Polymer, Poly("-31,-52:3 31,-52:3 36,-100:4 -36,-100:4"), 42, 5);
        foreach (var z in new[] { -38f, 38f }) p.At(0, 0, z, () => p.DrumBody(Polymer, -112, 52, 50));
        p.Plate(Polymer, Rect(-22, -140, 44, 60, 6), 40, 4);
        Rounds(p);
    });

    private static void Rounds(Part p) => p.Moving(Moves.Round, -26, 6, Travel.None, () => p.At(0, 0, 3, () => p.Cartridge(Calibre.Nato556)));
}
