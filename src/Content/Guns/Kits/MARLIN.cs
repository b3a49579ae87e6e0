using Tolerance.Engine.Geometry;
using Tolerance.Game.Guns;
using static Tolerance.Content.Guns.GunMaterials;
using static Tolerance.Engine.Geometry.Shape;

namespace Tolerance.Content.Guns.Kits;

/// <summary>A lever-action rifle: a slim steel receiver, walnut furniture, a tube magazine and a loop lever.</summary>
internal static class MARLIN
{
    private const float Top = 15, Tube = -21, SightFoot = 11, Line = 11;

    public static readonly GunKit Kit = new(GunID.MARLIN, typeof(GunSimulator_Marlin), new TubeFed(Moves.Lever, 0.8f), Calibre.Government)
    {
        { "BODY", "BLUED", p => Body(p, Blued) },
        { "BODY", "STEEL", p => Body(p, Stainless) },
        { "BODY", "CASE", CaseHardened },
        { "BARREL", "B470", p => Barrel(p, 455, false) },
        { "BARREL", "B410", p => Barrel(p, 400, false) },
        { "BARREL", "B610", p => Barrel(p, 590, true) },
        { "HANDGUARD", "STD", p => { Forend(p); Lever(p, Oval); } },
        { "HANDGUARD", "LOOP", p => { Forend(p); Lever(p, Round); } },
        { "HANDGUARD", "RAILED", Railed },
        { "BUTTSTOCK", "STRAIGHT", p => Stock(p, false) },
        { "BUTTSTOCK", "PISTOL", p => Stock(p, true) },
        { "BUTTSTOCK", "SHELLS", Shells },
        { "BUTTSTOCK", "CHASSIS", Chassis },
        { "MAGAZINE", "T7", p => Magazine(p, 336) },
        { "MAGAZINE", "T5", p => Magazine(p, 236) },
        { "MAGAZINE", "T9", p => Magazine(p, 384) },
        { "IRON_SIGHT", "BUCK", Buckhorn },
        { "IRON_SIGHT", "PEEP", Peep },
    };

    private static void Body(Part p, Substance steel)
    {
        var side = Poly($"0,{Top}:2 0,-34:3 -24,-37 -150,-34:8 -186,-26:3 -186,4:3 -168,{Top}:12");
        var port = Rect(-112, -5, 66, 15, 4);
        p.Plate(steel, side, 31, 2.4f, new Pocket(port, 13));
        p.Moving(Moves.Bolt, 0, 0, Travel.Slide(-78), () =>
        {
            p.Lathe(Carrier, "-176,0 -176,9.4:0.8 -30,9.4:0.8 -30,0");
            p.Socket("chamber", -30, 0);
            p.Slab(Parkerised, Rect(-100, -2, 44, 4, 1), 8.4f, 10.4f, 0.6f); // extractor
        });
        // The loading gate, which a cartridge pushes inwards.
        p.Slab(Polymer, Slot(-46, -21, 42, 15, -4), 15, 15.8f, 0.2f);
        p.Slab(steel, Slot(-46, -21, 38, 11.5f, -4), 14.6f, 16.4f, 1.2f, Face.Side, new Pocket(Slot(-34, -21.8f, 12, 8, -4), 1));
        // Its pin lies low, so that the bolt can push it down and slide over it.
        p.Moving(Moves.Hammer, -168, -17, Travel.Turn(-34), () =>
            p.Plate(steel, Poly("-4,-5:3 5,-5:3 5.6,20 4,31:2 -5,37 -16,42:1.5 -19,39:1.5 -10,30:5 -5,18").Turn(16), 8, 1.4f));
        if (!Detail.IsCoarse) p.Moving(Moves.Load, -76, -21, Travel.Slide(-46, -16, 58), () => p.Cartridge(Calibre.Government));
        p.At(-128, -34, 0, () => Shared.Triggers.Curved(p));
        p.Moving(Moves.Selector, -158, 4, Travel.Slide(0, 0, -3), () => p.Pin(Hardware, 0, 0, 3.4f, 37)); // cross-bolt safety
        foreach (var (x, y) in new[] { (-142f, -20f), (-104f, -28f), (-14f, -12f), (-158f, -16f) })
        {
            p.SlotScrew(Hardware, x, y, 15.3f, 3, x);
            p.SlotScrew(Hardware, x, y, -15.3f, 3, y * 3);
        }
        p.Marking(Engraved, "REPEATER 1895", -30, -14, -15.54f, 6);
        p.Adapter("SIGHT", a => a.TopRail(Anodised, -150, Top - 0.5f, 14));
        p.Socket("BARREL", 0, 0); p.Socket("HANDGUARD", 0, 0); p.Socket("BUTTSTOCK", -186, -11); p.Socket("MAGAZINE", 0, Tube);
        p.Socket("SIGHT", -84, Top + 9, run: 30); p.Socket("eject", -78, 3, 15); p.Socket("hand", -200, -24);
    }

    // Quenching leaves clouds of blue, straw and violet on the steel.
    private static void CaseHardened(Part p)
    {
        var steel = new Substance(0xFF73757A, 0.9f, 0.3f, Depth: 0.4f);
        Body(p, steel);
        var field = Poly($"-3,{Top - 3} -3,-31 -24,-34 -148,-31 -183,-24 -183,2 -166,{Top - 3}") - Rect(-115, -8, 72, 21, 5);
        var chance = new Random(5);
        var clouds = new uint[] { 0xFF867C6A, 0xFF5A6675, 0xFF6E6774, 0xFF7C6E60 }.Select(colour =>
        {
            var cloud = Circle(0, 0, 1);
            for (var i = 0; i < 8; i++)
            {
                var (x, y, size) = (-chance.NextSingle() * 186, 14 - chance.NextSingle() * 48, 5 + chance.NextSingle() * 7);
                cloud += Circle(x, y, size) + Circle(x + size, y + size * 0.5f, size * 0.7f) + Circle(x - size * 0.8f, y - size * 0.6f, size * 0.6f);
            }
            return (colour, cloud);
        }).ToArray();
        var layer = 0;
        for (var step = Detail.IsCoarse ? 3 : 1; step <= 3; step++) // each cloud grows stronger towards its middle
            foreach (var (colour, cloud) in clouds)
                p.Cheeks(steel with { Rgb = Blend(steel.Rgb, colour, step / 3f) }, cloud.Grow(1.6f - 1.6f * step) & field, 15, 15.53f + 0.05f * layer++, 0);

        static uint Blend(uint a, uint b, float t)
        {
            uint mixed = 0xFF;
            for (var shift = 16; shift >= 0; shift -= 8) mixed = mixed << 8 | (uint)float.Lerp(a >> shift & 255, b >> shift & 255, t);
            return mixed;
        }
    }

    private static void Barrel(Part p, float length, bool octagon)
    {
        if (octagon) p.Slab(Blued, Circle(0, 0, 11.6f, 8).Turn(22.5f), 0.4f, length - 15, 0.5f, Face.Front);
        p.Lathe(Blued, $"0,0 0,11.5:1 40,11 {length - 15},9:0.6 {Fittings.Thread(length, 7.4f, 5.8f)}");
        p.Plate(Blued, Poly($"{length - 66},6 {length - 52},{SightFoot}:3 {length - 24},{SightFoot}:1 {length - 22},6"), 9, 1); // ramp
        p.Socket("IRON_SIGHT", 66, SightFoot); p.Socket("frontSight", length - 36, SightFoot); p.Socket("MUZZLE", length - 14, 0); p.Socket("fire", length, 0);
    }

    private static void Forend(Part p)
    {
        p.Loft(Walnut, 3, new Ring(2, -13, 90, 20, 15, 2.8f), new Ring(60, -14, 90, 20, 17.5f, 2.6f), new Ring(150, -14, 90, 19, 17, 2.6f),
            new Ring(200, -13.5f, 90, 17.5f, 14.6f, 2.8f));
        p.Cheeks(WalnutChecker, Poly("40,-8:4 150,-9:4 162,-17:4 150,-25:4 40,-25:4 30,-17:4"), 15, 18, 1.2f);
        p.Slab(Blued, Poly("-14.8,3:3 14.8,3:3 14.8,-22:9 8,-31:5 -8,-31:5 -14.8,-22:9"), 198, 212, 1.4f, Face.Front);
        p.Adapter("BOTTOM_RAIL", a => a.BottomRail(Anodised, 70, -32, 10));
        p.Socket("BOTTOM_RAIL", 118, -41.5f, run: 26);
    }

    private const string Oval = "-146,-38:6 -236,-47:9 -252,-60:9 -242,-73:9 -170,-68:14 -146,-58:8",
        Round = "-146,-38:8 -226,-46:18 -264,-72:26 -246,-112:30 -190,-114:30 -150,-84:22";

    /// <summary>The lever swings around a pin in the frame and draws the bolt back: a guard for the trigger and behind it the loop.</summary>
    private static void Lever(Part p, string loop, Substance? wrap = null) => p.Moving(Moves.Lever, -58, -32, Travel.Turn(78), () => p.At(58, 32, 0, () =>
    {
        Shape guard = Poly("-94,-32 -97,-61:12 -142,-65:10 -154,-60 -154,-32"), hand = Poly(loop);
        p.Plate(Blued, guard + hand + Poly("-50,-29:3 -52,-39:4 -98,-45:3 -98,-30") - guard.Grow(-5.8f) - hand.Grow(-6.2f), 12, 1.8f);
        if (wrap != null) p.Plate(wrap, (hand.Grow(1.6f) - hand.Grow(-6.6f)) & Rect(-300, -140, 140, 90), 16, 3);
    }));

    private static void Railed(Part p)
    {
        const float Length = 236;
        var section = Poly("17,8:3 17,-22:4 10,-33:3 -10,-33:3 -17,-22:4 -17,8:3 -12,13:2 12,13:2");
        var slots = Slot(34, -8, 28, 8).Repeat(5, 40);
        p.Wrap(Anodised, section, Length, 2.6f, 0.8f, (0, slots), (180, slots));
        p.BottomRail(Anodised, 8, -32.6f, 22);
        p.Slab(Anodised, section.Grow(-2) - Circle(0, 0, 11.6f) - Circle(0, Tube, 10), Length - 5, Length - 0.6f, 0.8f, Face.Front);
        Lever(p, Round, Cloth);
        p.Socket("BOTTOM_RAIL", 130, -42.1f, run: 60);
    }

    /// <summary>The wrist stays slim as far back as the lever's loop reaches; a pistol grip swells behind it.</summary>
    private static void Stock(Part p, bool hasGrip)
    {
        Ring[] grip = [new(-94, -26, 92, 29, 15, 2.4f), new(-108, -28, 92, 32, 15.4f, 2.4f), new(-136, -26, 92, 29.5f, 16, 2.5f)];
        p.Loft(Walnut, 3, [new(3, 0, 90, 14.5f, 14.4f, 3), new(-34, -4, 92, 16, 14.6f, 2.6f), new(-70, -12, 94, 17, 14.8f, 2.4f),
            .. hasGrip ? grip : [new(-120, -22, 92, 25, 16, 2.5f)], new(-210, -34, 90, 42, 18, 2.7f), new(-308, -46, 87, 58, 19, 3)]);
        if (hasGrip) p.Cheeks(WalnutChecker, Poly("-90,-16:5 -122,-14:5 -124,-46:5 -100,-48:5"), 13.4f, 16.6f, 1.4f);
        p.At(-310, -46, 0, () => p.ButtPad(0, 58, -60, 37), turn: -3);
        p.Pin(Hardware, -250, -74, 4.4f, 14);
        p.Slab(Blued, Rect(-5, 7, 10, 6.6f, 1.6f), -14, 4, 0.8f, Face.Front);
    }

    private static void Shells(Part p)
    {
        Stock(p, false);
        var leather = new Substance(0xFF4A2A17, 0, 0.55f, Grain.Pebble, 0.8f);
        p.Loft(leather, 2, new Ring(-168, -29, 91, 37, 18.6f, 2.7f), new Ring(-262, -40, 89, 52.4f, 20, 2.9f));
        for (var i = 0; i < 6; i++)
            p.At(-180 - i * 13.5f, -24 - i * 1.5f, 20.6f, () =>
            {
                p.At(0, -23, 0, () => p.Cartridge(Calibre.Government), turn: 90);
                p.Slab(leather, Circle(0, 0, 8) - Circle(0, 0, 6.2f), -6, 12, 0.8f, Face.Top);
            });
    }

    private static void Chassis(Part p)
    {
        var frame = Poly("2,12:3 -30,12:5 -296,6:5 -302,-106:6 -280,-108:6 -214,-40:20 -152,-34:12 -134,-82:6 -104,-86:6 -84,-30:14 2,-18:3");
        p.Plate(Anodised, frame - Poly("-162,-3:5 -284,-6:5 -286,-86:6 -222,-27:20 -162,-23:5"), 24, 3, new Pocket(Slot(-70, 0, 60, 9), 1.6f, 0));
        p.Cheeks(Stippled, Poly("-96,-36:6 -138,-38:6 -128,-78:4 -108,-80:4"), 11, 15.4f, 2);
        p.Plate(Polymer, Poly("-132,8:5 -276,4:5 -270,24:8 -142,27:10"), 34, 6);
        p.ButtPad(-300, 8, -110, 32);
    }

    private static void Magazine(Part p, float length) => p.Moving(Moves.Magazine, 0, 0, Travel.None, () =>
    {
        p.Lathe(Blued, $"-2,0 -2,8.6 {length - 8},8.6:0.6 {length - 8},9.4:1 {length},9.4:3 {length},0");
        // A band ties it to the barrel.
        p.Slab(Blued, Circle(0, -Tube, 12) + Circle(0, 0, 11) + Rect(-7, 0, 14, -Tube), length - 40, length - 28, 1.2f, Face.Front);
        p.Pin(Hardware, length - 34, -Tube / 2, 2.2f, 19);
    });

    // Buckhorn sight: two horns beside the notch.
    private static void Buckhorn(Part p)
    {
        p.Plate(Blued, Poly($"-6,-3 48,-3 48,1:2 10,{Line - 5}:6 -6,{Line - 3}"), 11, 0.8f);
        p.Slab(Blued, Poly($"-9,0 9,0 11,{Line + 7}:3 7,{Line + 10}:1 6,{Line + 3}:3 1.4,{Line - 2.2f}:1 -1.4,{Line - 2.2f}:1 -6,{Line + 3}:3 -7,{Line + 10}:1 -11,{Line + 7}:3"), -1.6f, 1.6f, 0.5f, Face.Front);
        p.Socket("aim", -2, Line);
        Bead(p);
    }

    private static void Peep(Part p)
    {
        // On the receiver, near the eye.
        p.At(-212, 0, 0, () =>
        {
            p.Plate(Blued, Rect(-12, 2, 26, 6, 1.6f), 17, 1);
            p.Slab(Blued, Circle(0, Line + 4, 8) - Circle(0, Line + 4, 3.4f) + (Rect(-4, 5, 8, 6) - Circle(0, Line + 4, 5)), -2, 2, 0.8f, Face.Front);
            p.Knob(Hardware, 2, 6, 8.4f, 3.6f, 5, 90);
            p.Peep(-2, Line + 4);
        });
        Bead(p, 4);
    }

    private static void Bead(Part p, float higher = 0) => p.Companion("frontSight", front =>
    {
        front.Plate(Blued, Poly($"-8,-1 8,-1 3,{Line + higher - 2}:1 -4,{Line + higher - 2}:1"), 3, 0.5f);
        front.At(-3, Line + higher - 1, 0, () => front.Lathe(Brass, "-2,0 -2,1.4:0.8 3,1.6 3,0", 14));
    });
}
