using Tolerance.Engine.Geometry;
using Tolerance.Game.Guns;
using static Tolerance.Content.Guns.GunMaterials;
using static Tolerance.Engine.Geometry.Shape;

namespace Tolerance.Content.Guns.Kits;

/// <summary>A short submachine gun with a rifle's controls: angular black receivers, a slim curved magazine, a stock of two rods.</summary>
internal static class MPX
{
    private const float Length = 178, Flat = 18.6f, RailTop = Flat + 9.5f;
    private static readonly Shape Section = Poly("10,-14 14.6,-7:2 14.6,8:2 9.4,18.6:2 -9.4,18.6:2 -14.6,8:2 -14.6,-7:2 -10,-14");
    private static readonly Shape Guard = Poly("14,14:2 20,7:3 20,-12:4 11,-26:4 -11,-26:4 -20,-12:4 -20,7:3 -14,14:2 -9,18.6 9,18.6");
    private static readonly Shape Key = Circle(0, 0, 4.6f, 20) + Slot(7, 0, 16, 4.6f);

    public static readonly GunKit Kit = new(GunID.MPX, typeof(GunSimulator_MPX))
    {
        { "BODY", "STD", p => Body(p, null, Straight) },
        { "BODY", "GEN2", p => Body(p, Poly("0,10.4 18,10.4 26,15.6 8,15.6").Move(8, 0).Repeat(6, 27), Straight) },
        { "BODY", "COMP", p => Body(p, null, Flared) },
        { "BARREL", "B203", p => Barrel(p, 203) },
        { "BARREL", "B114", p => Barrel(p, 114) },
        { "BARREL", "B254", p => Barrel(p, 254) },
        { "BARREL", "B406", p => Barrel(p, 406) },
        { "HANDGUARD", "KEY", Keyed },
        { "HANDGUARD", "STUBBY", Stubby },
        { "HANDGUARD", "LONG", p => Shell(p, 290, Poly("0,-6:2 22,-6:2 30,5:2 8,5:2").Move(24, 0).Repeat(7, 35), Slot(40, 0, 26, 7).Repeat(7, 35),
            Circle(40, 0, 4).Repeat(13, 18.6f)) },
        { "BUTTSTOCK", "TELE", Telescoping },
        { "BUTTSTOCK", "FOLD", Folding },
        { "BUTTSTOCK", "BRACE", Brace },
        { "BUTTSTOCK", "SOLID", Solid },
        { "MAGAZINE", "M30", p => Magazine(p, 178) },
        { "MAGAZINE", "M20", p => Magazine(p, 122) },
        { "MAGAZINE", "M35", LongMagazine },
        { "MAGAZINE", "M50", p => p.Drum(Polymer, 52, 54, 100, 36, 23) },
        { "GRIP", "GRIP_PLAIN", Shared.FactoryGrips.Upright },
        { "IRON_SIGHT", "IRON_FOLD", p => Shared.IronSights.Folding(p, Shared.IronSights.Hooded()) },
    };

    private static void Body(Part p, Shape? relief, Action<Part> well)
    {
        p.Covered("Upper", () =>
        {
            var port = Rect(Length - 90, -5, 52, 13, 2);
            var other = relief ?? Rect(0, -90, 1, 1);
            p.At(-Length, 0, 0, () => p.Wrap(Anodised, Section, Length, 2.8f, 0.7f, (0, relief == null ? port : port + relief), (180, other)));
            p.Slab(Anodised, Section.Grow(-2) - Circle(0, 0, 10.4f), -4, -0.5f, 0.3f, Face.Front);
            p.Slab(Anodised, Section.Grow(-2), -Length + 0.5f, -Length + 4, 0.3f, Face.Front);
            // A wedge thickens the front half of the upper.
            p.Cheeks(Anodised, Poly("-2,-6 -2,5 -34,5 -38,0 -34,-6") + Poly("-96,-6 -104,5 -174,5 -174,-2 -140,-6"), 13.4f, 16.6f, 0.9f);
            p.Moving(Moves.Bolt, 0, 0, Travel.Slide(-58), () =>
            {
                p.Lathe(Carrier, "-150,0 -150,10.4:1 -24,10.4:1 -20,8 -10,8 -10,0");
                p.Socket("chamber", -10, 0);
            });
            p.DustCover(Anodised, -92, -36, -8.6f, 15.4f);
            p.ChargingHandle(Anodised, -Length);
            p.TopRail(Anodised, -Length + 2, Flat - 0.2f, 18);
        });
        p.Covered("Lower", () =>
        {
            p.Plate(Anodised, Poly("-10,-14.3 -12,-28:4 -62,-40 -124,-40:3 -129,-47:3 -158,-47:3 -166,-35:8 -190,-22:3 -190,-14.3"), 25, 1.4f,
                new Pocket(Poly("-84,-19:2 -122,-19:2 -122,-33:3 -84,-33:3"), 0.8f, 0));
            p.Slab(Anodised, Poly("-11,-34:2 11,-34:2 11,16:3 -11,16:3"), -190, -Length - 1, 1, Face.Front);
            well(p);
            p.TriggerGuard(Anodised, "-64,-36 -66,-74:6 -122,-74:12 -136,-44 -136,-36", 12, 4);
            p.At(-102, -37, 0, () => Shared.Triggers.Curved(p));
            p.Selector(-140, -25, 12.2f, 90, 15);
            p.Moving(Moves.MagazineRelease, -74, -28, Travel.Slide(0, 0, -2),
                () => p.Plate(Hardware, Circle(0, 0, 4.6f), 33, 0.9f, new Pocket(Rect(-3, -1.6f, 6, 0.8f).Repeat(3, 0, 1.3f), 0.5f, 0)));
            p.Moving(Moves.Catch, -88, -21, Travel.Roll(5), () => p.Slab(Hardware, Poly("-10,4:2 8,4:2 8,-4:2 -4,-4:2 -4,-9:2 -10,-9:2"), -16.6f, -12, 0.8f));
            foreach (var x in new[] { -18f, -170f }) p.Pin(Hardware, x, -21, 3.4f, 28);
            p.Marking(White, "SAFE", -158, -25, 12.52f, 2.2f); p.Marking(Red, "FIRE", -145, -36, 12.52f, 2.2f);
        });
        p.Socket("BARREL", 0, 0); p.Socket("HANDGUARD", 0.5f, 0); p.Socket("BUTTSTOCK", -190, -6); p.Socket("GRIP", -143, -45); p.Socket("MAGAZINE", -38, -30);
        p.Socket("IRON_SIGHT", -Length + 14, RailTop); p.Socket("SIGHT", -90, RailTop, run: 60); p.Socket("eject", -62, 1, 15); p.Socket("hand", -143, -45);
    }

    private static void Straight(Part p)
    {
        p.Plate(Anodised, Poly("-10,-16 -64,-16 -64,-66:2 -13,-72:2 -10,-52:14"), 30, 2, new Pocket(Poly("-20,-24 -56,-24 -56,-40 -20,-58"), 1.4f, 0));
        p.Marking(Engraved, "9 MM", -18, -63, -15.02f, 4);
    }

    // Flared magazine well.
    private static void Flared(Part p)
    {
        p.Plate(Anodised, Poly("-10,-16 -64,-16 -64,-58 -8,-64 -8,-52:8"), 30, 2, new Pocket(Circle(-37, -38, 13, 6), 1.6f, 0));
        var mouth = Poly("-65,-54:2 -9,-60:2 -1,-78:3 -76,-70:3");
        p.Plate(Anodised, mouth, 38, 5); p.Plate(Parkerised, Poly("-77,-66:2 0,-74.4:2 1,-79:2 -78,-71:2"), 42, 2);
        p.Screw(Hardware, -36, -63, 18.6f, 2.4f); p.Screw(Hardware, -36, -63, -18.6f, 2.4f);
        p.Cheeks(Hardware, Poly("-78,-19:2 -126,-19:2 -126,-23:2 -82,-25:2"), 12, 14, 0.6f);
    }

    private static void Barrel(Part p, float length)
    {
        p.Lathe(Parkerised, $"0,0 0,11 24,11:1 28,8.8 {length - 15},8.8:0.6 {Fittings.Thread(length, 7, 4.6f)}");
        p.Slab(Parkerised, Circle(0, 0, 11) + Rect(-6, 0, 12, 15, 2), 40, 62, 1, Face.Front);
        p.Socket("MUZZLE", length - 14, 0); p.Socket("fire", length, 0);
    }

    private static void Shell(Part p, float length, Shape sides, Shape below, Shape slants)
    {
        p.Wrap(Anodised, Guard, length, 2.6f, 0.7f, (0, sides), (180, sides), (270, below), (-40, slants), (220, slants));
        p.TopRail(Anodised, 1, Flat - 0.2f, (int)(length / 10));
        p.Slab(Anodised, Guard.Grow(1) - Guard.Grow(-2.6f), length - 6, length + 1.5f, 0.8f, Face.Front);
        p.Slab(Hardware, Circle(0, 0, 14) - Circle(0, 0, 10), 0, 18, 0.6f, Face.Front);
        p.Screw(Hardware, 12, -16, 18.4f, 2.6f); p.Screw(Hardware, 12, -16, -18.4f, 2.6f);
        p.HandguardSockets(length, RailTop, 20, -26);
    }

    private static void Keyed(Part p) => Shell(p, 190, Key.Move(26, -2).Repeat(7, 23), Key.Move(26, 0).Repeat(7, 23), Slot(38, 0, 12, 5).Repeat(6, 23));

    private static void Stubby(Part p)
    {
        Shell(p, 110, Key.Move(24, -2).Repeat(3, 26), Slot(40, 0, 18, 6), Slot(36, 0, 12, 5).Repeat(3, 23));
        // hand stop
        p.Plate(Polymer, Poly("66,-24:2 106,-24:2 108,-54:6 98,-58:5 90,-38:12 66,-30:3"), 24, 5);
        p.Socket("BOTTOM_RAIL", 40, -26);
    }

    /// <summary>The rods enter the receiver's end plate through a block with a catch.</summary>
    private static void Telescoping(Part p)
    {
        p.Slab(Anodised, Poly("-17,17:4 17,17:4 17,-8:4 9,-24:3 -9,-24:3 -17,-8:4"), -24, 0, 1.6f, Face.Front);
        p.Knob(Hardware, -12, -6, 16, 5, 4, 90);
        p.Moving(Moves.Stock, 0, 0, Travel.Slide(110), () =>
        {
            foreach (var z in new[] { -11f, 11f })
                p.At(0, 8, z, () =>
                {
                    p.Lathe(Parkerised, "-188,0 -188,4.2 -10,4.2 -10,0", 18);
                    for (var i = 0; i < 4; i++) p.Slab(Polymer, Circle(0, 0, 4.5f, 18), -60 - i * 26, -54 - i * 26, 0.2f, Face.Front);
                });
            p.Plate(Anodised, Poly("-178,19:3 -200,19:3 -206,-20 -206,-104:5 -194,-104:5 -188,-30:14 -178,-4:4"), 26, 3, new Pocket(Slot(-198, -66, 44, 5, 88), 1.2f, 0));
            p.ButtPad(-205, 20, -106, 30);
        });
    }

    private static void Hinge(Part p, Action draw)
    {
        p.Slab(Anodised, Rect(-12, -26, 24, 42, 3), -9, 0, 1.2f, Face.Front);
        p.SideFolding(-13, -11, () =>
        {
            p.At(0, -5, -11, () => p.Slab(Hardware, Circle(0, 0, 4.4f), -23, 23, 0.8f, Face.Top));
            draw();
        });
    }

    private static void Folding(Part p) => Hinge(p, () =>
    {
        var frame = Poly("5,14:3 -186,19:4 -196,10 -200,-100:6 -186,-102:6 -60,-24:20 5,-24:3");
        p.Plate(Anodised, frame - Poly("-14,6:3 -118,9:3 -70,-16:6 -14,-16:3") - Poly("-132,10:3 -184,11:3 -188,-82:8 -88,-20:6"), 15, 2.4f);
        p.ButtPad(-195, 19, -102, 26);
    });

    // Two fins and a strap around the forearm.
    private static void Brace(Part p) => Hinge(p, () =>
    {
        p.Slab(Anodised, Rect(-9, -16, 18, 28, 4), -44, 4, 1.4f, Face.Front);
        p.Slab(Hardware, Circle(-34, -2, 9), -13, 13, 1); // pivot
        var pad = Poly("-24,17:8 -150,14:10 -164,-8:10 -154,-72:14 -108,-78:14 -72,-34:20 -24,-22:8") - Slot(-112, -4, 62, 8);
        p.Cheeks(Rubber with { Paintable = true }, pad, 11, 20, 3);
        p.Slab(Rubber with { Paintable = true }, Poly("-24,17:8 -150,14:10 -150,2:4 -24,4:4"), -13, 13, 2);
        p.Plate(Cloth, Poly("-104,-62:3 -132,-62:3 -134,20:3 -106,21:3"), 43, 3);
        p.Plate(Hardware, Rect(-130, -30, 24, 12, 2), 45, 1);
    });

    private static void Solid(Part p)
    {
        p.Loft(Polymer, 2, Fittings.StockSection(-1, 17, -26, 13, 3), Fittings.StockSection(-30, 17, -30, 15, 2.8f),
            Fittings.StockSection(-110, 17, -64, 17, 2.8f),
            Fittings.StockSection(-212, 16, -104, 18, 3.2f));
        p.Cheeks(Stippled, Poly("-60,9:5 -192,9:5 -192,-20:5 -90,-14:8"), 14, 18.2f, 1);
        p.Pin(Hardware, -176, -74, 5, 37);
        p.ButtPad(-214, 18, -106, 37);
    }

    private static Shape B(Shape s) => s.Bend(560, 44);

    private static void Magazine(Part p, float depth, Action? foot = null) => p.Magazine(() =>
    {
        var ribs = (int)((depth - 76) / 13);
        p.Plate(Polymer, B(Rect(-18, -depth, 36, depth + 14, 2)), 23, 2.4f);
        var frame = Rect(-18.6f, -depth + 6, 6, depth - 50, 1.6f) + Rect(12.6f, -depth + 6, 6, depth - 50, 1.6f);
        p.Cheeks(Polymer, B(frame + Rect(-14, -depth + 18, 28, 5, 1.6f).Repeat(ribs, 0, 13)), 10.4f, 13, 1);
        p.Plate(Polymer, B(Rect(-21, -depth - 6, 42, 10, 2.4f)), 28, 2.4f);
        p.Plate(Hardware, Rect(-17.4f, 4, 34.8f, 14, 2), 22, 1); // steel lips
        p.Moving(Moves.Round, -14, 18, Travel.None, () => p.Cartridge(Calibre.Nine));
        foot?.Invoke();
    });

    private static void LongMagazine(Part p) => Magazine(p, 202,
        () => p.Plate(Hardware, B(Rect(-23, -222, 46, 17, 3)), 31, 2.4f, new Pocket(B(Rect(-14, -217, 28, 6, 2)), 1, 0)));
}
