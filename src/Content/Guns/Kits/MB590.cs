using Tolerance.Engine.Geometry;
using Tolerance.Game.Guns;
using static Tolerance.Content.Guns.GunMaterials;
using static Tolerance.Engine.Geometry.Shape;

namespace Tolerance.Content.Guns.Kits;

/// <summary>A pump-action shotgun: barrel over tube magazine, a ribbed pump on two action bars, and a tang safety.</summary>
internal static class MB590
{
    private const float Top = 18, Tube = -28, PumpStart = 96, Sight = 12, Line = 8;

    public static readonly GunKit Kit = new(GunID.MB590, typeof(GunSimulator_MB590), new TubeFed(Moves.Pump, 0.62f), Calibre.Gauge12, soundName: "m590")
    {
        { "BODY", "STD", p => Body(p, false, false) },
        { "BODY", "RAILED", p => Body(p, true, false) },
        { "BODY", "TAC", p => Body(p, false, true) },
        { "BARREL", "B508", p => Barrel(p, 496) },
        { "BARREL", "B470", p => Barrel(p, 456) },
        { "BARREL", "HEAT", HeatShield },
        { "BARREL", "B610", p => { Barrel(p, 598); Rib(p, 598); } },
        { "HANDGUARD", "PUMP", p => Pump(p, () => Ribbed(p)) },
        { "HANDGUARD", "LIGHT", p => Pump(p, () => Lamped(p)) },
        { "HANDGUARD", "WIDE", p => Pump(p, () => Wide(p)) },
        { "HANDGUARD", "SHORT", p => Pump(p, () => Strapped(p)) },
        { "BUTTSTOCK", "FIXED", p => Stock(p, Polymer) },
        { "BUTTSTOCK", "PGRIP", BirdHead },
        { "BUTTSTOCK", "SPEED", Sprung },
        { "BUTTSTOCK", "WOOD", p => Stock(p, Walnut) },
        { "MAGAZINE", "T7", p => Magazine(p, 420, false) },
        { "MAGAZINE", "T5", p => Magazine(p, 318, false) },
        { "MAGAZINE", "T8", p => Magazine(p, 444, true) },
        { "MUZZLE", "CHOKE", Choke },
        { "MUZZLE", "BREACH", Breacher },
        { "MUZZLE", "DUCK", Duckbill },
        { "MUZZLE", "SQUARE", Square },
        { "IRON_SIGHT", "BEAD", Bead },
        { "IRON_SIGHT", "GHOST", Ghost },
    };

    private static void Body(Part p, bool railed, bool rack)
    {
        var side = Poly($"0,{Top}:2 0,-42:4 -30,-45:3 -176,-42:6 -204,-22:6 -204,8:4 -186,{Top}:16");
        var port = Rect(-112, -10, 78, 23, 8);
        p.Plate(Enamel, side, 33, 4.6f, new Pocket(port, 14));
        // Milled flats stand out from the rounded block; the port is cut through the right one.
        var flat = Poly($"-3,{Top - 7}:3 -180,{Top - 7}:10 -197,3:8 -197,-18:8 -172,-34:8 -112,-38:4 -3,-37:3");
        p.Slab(Enamel, flat - port.Grow(2.2f), 15, 18, 1.4f); p.Slab(Enamel, flat, -18, -15, 1.4f);
        // anti-glare grooves
        if (!Detail.IsCoarse) p.Slab(Enamel, Rect(-170, -4.6f, 160, 1).Repeat(5, 0, 2), Top - 0.6f, Top + 0.4f, 0.2f, Face.Top);
        // mouth of the magazine, the lifter within
        p.Plate(Parkerised, Poly("-96,-41:2 -8,-41:2 -8,-46.4:2 -96,-46.4:2") - Rect(-92.4f, -48, 80.4f, 5), 24, 0.8f);
        if (!Detail.IsCoarse) p.Moving(Moves.Load, -78, -29, Travel.Slide(-34, -92), () => p.Shell());
        p.Moving(Moves.Bolt, 0, 0, Travel.Slide(-80), () =>
        {
            p.Socket("chamber", -34, 0);
            p.Slab(Carrier, Rect(-13, -11, 26, 24, 6), -118, -34, 1, Face.Front);
            p.Slab(Hardware, Rect(-78, -2, 44, 5, 1), 12.6f, 14.2f, 0.6f);
        });
        p.Moving(Moves.Round, -104, -42, Travel.None, () => p.At(-10, 15, 0, () => p.Shell())); // on the lifter
        // Trigger group and guard, pinned into the frame.
        p.Plate(Polymer, Poly("-92,-40:2 -92,-49:4 -186,-48:4 -186,-36"), 23, 2);
        p.TriggerGuard(Polymer, "-98,-44 -100,-78:14 -150,-80:16 -172,-44", 15, 5);
        p.At(-134, -46, 0, () => Shared.Triggers.Curved(p));
        p.Moving(Moves.Catch, -96, -46, Travel.Turn(12), () => p.Slab(Hardware, Poly("-4,-3:2 4,-3:2 6,10:2 -3,10:2"), -16, -11, 1)); // action release
        foreach (var (x, y) in new[] { (-150f, -34f), (-60f, -34f) }) p.Pin(Hardware, x, y, 3.4f, 37);
        p.At(-184, Top - 3, 0, () => p.Moving(Moves.Selector, 0, 0, Travel.Slide(9),
            () => p.Slab(Hardware, Rect(-8, -5, 16, 10, 3) - Rect(-4, -6, 1.5f, 12).Repeat(3, 3.4f), 0, 4.4f, 1, Face.Top)));
        p.Marking(Engraved, "590 GAUGE 12", -44, -26, -18.02f, 5);
        if (railed) p.TopRail(Anodised, -166, Top - 0.4f, 17); else p.Adapter("SIGHT", a => a.TopRail(Anodised, -140, Top - 0.4f, 12));
        if (rack)
        {
            p.Slab(Anodised, Poly("-8,12:3 -164,12:3 -164,-34:3 -8,-34:3") - Rect(-150, -4, 128, 8, 3), -20, -17, 0.8f);
            for (var i = 0; i < 6; i++)
                p.At(-24 - i * 24.5f, 30, -31, () =>
                {
                    p.At(0, 0, 0, () => p.Shell(), turn: -90);
                    p.Slab(Polymer, Circle(0, 0, 12.4f) - Circle(0, 0, 10.2f) - Rect(-4, -14, 8, 8), -48, -22, 1, Face.Top);
                });
        }
        // Lamps clamp to the barrel in front of the frame.
        p.Adapter("SIDE_RAIL", a =>
        {
            a.Slab(Anodised, Circle(0, 0, 15) - Circle(0, 0, 11.2f) + Rect(12, -5, 8, 10, 2), 22, 62, 1, Face.Front);
            a.SideRail(Anodised, 18, 0, 18, 5);
        });
        p.Socket("SIDE_RAIL", 42, 0, 27.5f, roll: 90);
        p.Socket("BARREL", 0, 0); p.Socket("HANDGUARD", 0, Tube); p.Socket("BUTTSTOCK", -204, -8); p.Socket("MAGAZINE", 0, Tube);
        p.Socket("SIGHT", -82, Top + 9.1f, run: 30); p.Socket("eject", -74, 2, 17); p.Socket("hand", -220, -26);
    }

    private static void Barrel(Part p, float length)
    {
        p.Lathe(Enamel, $"0,0 0,13.5:1 26,13.5:1 30,11.2 {length},11.2:0.8 {length},9.3:0.4 {length - 120},9.3 {length - 120},0");
        p.Socket("IRON_SIGHT", 40, Sight - 1); p.Socket("frontSight", length - 16, Sight - 1); p.Socket("MUZZLE", length, 0); p.Socket("fire", length, 0);
    }

    private static void HeatShield(Part p)
    {
        Barrel(p, 496);
        var shield = Circle(0, 0, 16, 36) & Rect(-20, -4, 40, 24);
        var holes = Slot(26, 0, 20, 7).Repeat(12, 31);
        var between = holes.Move(15, 0);
        p.At(66, 0, 0, () => p.Wrap(Enamel, shield, 390, 1.6f, 0.6f, (90, holes), (35, between), (145, between)));
        foreach (var x in new[] { 84f, 430f }) p.Screw(Hardware, x, -1, 15.6f, 2.6f);
    }

    private static void Rib(Part p, float length)
    {
        p.Plate(Enamel, Rect(8, 13.4f, length - 12, 3, 0.8f), 8, 0.6f);
        if (!Detail.IsCoarse) p.Plate(Enamel, Rect(20, 10, 8, 4).Repeat((int)((length - 30) / 34), 34), 6, 0.3f);
        p.Socket("frontSight", length - 16, 15.6f);
    }

    /// <summary>Slides on the tube and moves the bolt through two bars.</summary>
    private static void Pump(Part p, Action draw) => p.Moving(Moves.Pump, PumpStart, 0, Travel.Slide(-84), () =>
    {
        foreach (var z in new[] { -15.6f, 15.6f }) p.At(0, 6, z, () => p.Plate(Hardware, Rect(-126, -4, 132, 8, 1), 2.4f, 0.5f));
        p.Lathe(Enamel, "-4.5,14.6 -4.5,17.4:1 170.5,17.4:1 170.5,14.6");
        draw();
    });

    private static void Ribbed(Part p) => p.RibbedLoft(Polymer, 4, 11, 1.5f,
        new Ring(0, -1, 90, 19, 19, 2.4f), new Ring(18, -2, 90, 21.5f, 21, 2.4f), new Ring(140, -2, 90, 21.5f, 21, 2.4f),
        new Ring(166, -1, 90, 18.5f, 18.5f, 2.4f));

    private static void Lamped(Part p)
    {
        p.Loft(Polymer, 4, new Ring(0, -2, 90, 20, 19, 2.6f), new Ring(30, -5, 90, 24, 21.5f, 2.6f), new Ring(112, -9, 90, 28, 22.5f, 2.6f),
            new Ring(142, -9, 90, 27, 21.5f, 2.6f));
        p.At(0, -19, 0, () =>
        {
            p.Lathe(Polymer, "104,0 104,15:2 150,15:1 154,18:1 176,18:1 176,15.5:0.5 170,14 170,0");
            p.Lathe(Lamp, "170,0 170,13.8 170.4,13.8 170.4,0", 24);
            p.Lens(174, 0, 15.4f); p.Socket("light", 176, 0);
        });
        p.Cheeks(Rubber, Poly("24,2:4 60,2:4 60,-16:4 24,-16:4"), 18, 22.6f, 1.6f);
        p.Cheeks(Stippled, Poly("70,2:4 126,-2:4 126,-22:4 70,-18:4"), 18, 23.4f, 1.4f);
    }

    private static void Wide(Part p)
    {
        var section = Poly("25,8:4 25,-12:5 15,-24:4 -15,-24:4 -25,-12:5 -25,8:4 -15,14:3 15,14:3");
        var slots = Slot(34, -2, 32, 8).Repeat(4, 38);
        p.Wrap(Anodised, section, 180, 3, 1, (0, slots), (180, slots), (270, slots));
        p.Slab(Anodised, section.Grow(-2.4f) - Circle(0, 0, 17), 173, 179.4f, 1, Face.Front);
        p.Slab(Anodised, section.Grow(-2.4f) - Circle(0, 0, 17), 0.6f, 7, 1, Face.Front);
    }

    private static void Strapped(Part p)
    {
        p.RibbedLoft(Earth, 4, 12, 1.2f, new Ring(0, -1, 90, 19, 19, 2.5f), new Ring(20, -4, 90, 23, 21, 2.5f), new Ring(84, -4, 90, 23, 21, 2.5f),
            new Ring(104, -8, 90, 26, 20, 2.5f));
        p.Plate(Cloth, Poly("-2,-14:6 8,-32:10 92,-38:10 106,-22:4 106,-16 94,-30:8 12,-25:8 6,-14"), 24, 1);
        p.Plate(Hardware, Rect(-4, -20, 8, 8, 2), 28, 1);
    }

    private static void Stock(Part p, Substance material)
    {
        // Textured at the wrist.
        p.Moulded(material, material == Polymer ? Stippled : WalnutChecker,
            [new(2, -6, 90, 19, 16.6f, 3), new(-30, -14, 95, 19, 16.4f, 2.6f), new(-66, -24, 96, 21, 16, 2.4f),
                new(-110, -28, 93, 28, 16.6f, 2.5f), new(-210, -38, 90, 45, 18.6f, 2.8f), new(-304, -48, 87, 62, 20, 3)],
            0.35f, new GripPanel(52, 142, 0.14f, 0.52f, 0.12f));
        p.At(-306, -48, 0, () => p.ButtPad(0, 62, -64, 39), turn: -3);
        p.Pin(Hardware, -246, -80, 4.4f, 14);
    }

    // A bird's-head grip.
    private static void BirdHead(Part p)
    {
        p.Loft(Polymer, 6, new Ring(3, -6, 90, 19, 16.6f, 3), new Ring(-24, -12, 100, 19, 16.4f, 2.5f), new Ring(-52, -28, 128, 19, 15.6f, 2.3f),
            new Ring(-72, -54, 150, 20, 16, 2.3f), new Ring(-84, -84, 158, 24, 17.4f, 2.4f));
        p.Cheeks(Stippled, Poly("-40,-16:6 -56,-14:6 -92,-74:8 -66,-78:8"), 13, 17.6f, 1.8f);
        p.Pin(Hardware, -84, -92, 4, 20);
    }

    // A spring-loaded stock that absorbs recoil.
    private static void Sprung(Part p)
    {
        p.Loft(Polymer, 4, new Ring(3, -6, 90, 19, 16.6f, 3), new Ring(-30, -8, 90, 18, 16, 2.6f), new Ring(-48, -9, 90, 17, 15.6f, 2.6f));
        p.At(-26, -24, 0, () => p.Loft(Stippled, 4, new Ring(0, 4, -8, 20, 12, 3), new Ring(-7, -20, -18, 17, 14, 2.5f),
            new Ring(-16, -46, -20, 18, 14.4f, 2.5f), new Ring(-27, -78, -17, 20, 15, 2.9f)));
        p.At(0, -8, 0, () =>
        {
            p.Lathe(Hardware, "-190,0 -190,11 -40,11 -40,0", 24);
            p.Spring(Bright, -104, -52, 14.6f, 8);
            p.Moving(Moves.Stock, 0, 0, Travel.Slide(30), () =>
            {
                p.Plate(Polymer, Poly("-110,17:5 -236,17:5 -242,-96:8 -216,-98:8 -172,-42:22 -110,-20:5") - Poly("-192,-24:5 -220,-24:5 -222,-64:5"), 36, 4,
                    new Pocket(Slot(-164, 2, 80, 12), 1.6f, 0));
                p.ButtPad(-238, 18, -100, 39);
            });
        });
    }

    private static void Magazine(Part p, float length, bool clamp) => p.Moving(Moves.Magazine, 0, 0, Travel.None, () =>
    {
        p.Lathe(Enamel, $"-2,0 -2,14 {length - 20},14:0.6 {length - 20},15.4:1 {length - 4},15.4:2 {length},12:2 {length},0");
        if (!Detail.IsCoarse) p.Slab(Enamel, Fittings.Knurled(15.9f, 30), length - 17, length - 7, 0.8f, Face.Front);
        // holds the barrel
        p.Slab(Enamel, Circle(0, 0, 15.6f) + Circle(0, -Tube, 13) + Rect(-8, 0, 16, -Tube), length - 38, length - 24, 1.4f, Face.Front);
        if (!clamp) return;
        p.Slab(Anodised, Circle(0, 0, 18) + Circle(0, -Tube, 15) + Rect(-12, 0, 24, -Tube, 2), length - 84, length - 56, 1.6f, Face.Front);
        p.Screw(Hardware, length - 70, -Tube / 2, 12.4f, 3.4f);
    });

    private static void Choke(Part p)
    {
        p.Lathe(Parkerised, "-6,11.4 -6,12.6:0.8 30,12.6:1 30,9:0.5 0,9");
        if (!Detail.IsCoarse) p.Slab(Parkerised, Fittings.Knurled(13.4f, 26, 1) - Circle(0, 0, 10), 14, 27, 0.8f, Face.Front);
        p.Socket("fire", 30, 0);
    }

    // A toothed breaching standoff.
    private static void Breacher(Part p)
    {
        var notch = Poly("40,-5 58,-7 58,7 40,5") + Circle(18, 0, 3.4f);
        p.Lathe(Parkerised, "-8,11.4 -8,14:1 6,14:1 6,11");
        p.At(4, 0, 0, () => p.Wrap(Parkerised, Circle(0, 0, 14, 36), 50, 3.4f, 0.8f, [.. Enumerable.Range(0, 6).Select(i => (60f * i, notch))]));
        p.Socket("fire", 52, 0);
    }

    // Flattens the pattern: two lips above and below the bore.
    private static void Duckbill(Part p)
    {
        p.Lathe(Parkerised, "-8,11.4 -8,14:1 16,14:1 16,10");
        var lip = Poly("10,-12:3 58,-27:5 66,-20:4 66,20:4 58,27:5 10,12:3");
        p.Slab(Parkerised, lip, 7, 11, 1, Face.Top); p.Slab(Parkerised, lip, -11, -7, 1, Face.Top);
        p.Socket("fire", 66, 0);
    }

    private static void Square(Part p)
    {
        var section = Rect(-24, -38, 48, 60, 6);
        p.At(-10, 0, 0, () => p.Wrap(Anodised, section, 240, 4, 2, (0, Slot(40, -10, 26, 5, 0).Repeat(5, 40)), (180, Slot(40, -10, 26, 5).Repeat(5, 40))));
        p.Slab(Parkerised, Rect(-21, -35, 42, 54, 4), -8, 226, 2, Face.Front, new Pocket(Circle(0, 0, 10.5f), 30, 0));
        foreach (var (z, y) in new[] { (-17f, 15f), (17f, 15f), (-17f, -31f), (17f, -31f) })
            p.At(227, y, z, () => p.Slab(Hardware, Circle(0, 0, 3, 12), -2, 1.4f, 0.4f, Face.Front));
        p.Socket("fire", 230, 0);
    }

    private static void Bead(Part p)
    {
        p.Socket("aim", -216, Line + 7.4f);
        p.Companion("frontSight", front =>
        {
            front.Plate(Enamel, Poly($"-8,-1 6,-1 3,{Line + 3} -2,{Line + 3}"), 3.4f, 0.4f);
            front.At(0, Line + 5, 0, () => front.Lathe(Brass, "-2.6,0 -2.6,2.6:2.4 2.6,2.6:2.4 2.6,0", 16));
        });
    }

    private static void Ghost(Part p)
    {
        p.At(-176, 6, 0, () => p.GhostRing(Line + 5));
        p.Companion("frontSight", front =>
        {
            front.Plate(Parkerised, Poly($"-26,-1 12,-1 10,{Line + 9}:1 6,{Line + 9}:1 -4,{Line}:2"), 9, 1);
            front.At(2, Line + 8, 0, () => front.Lathe(Fibre, "-14,0 -14,1.5 4,1.5 4,0", 12));
        });
    }
}
