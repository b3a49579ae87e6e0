using Tolerance.Engine.Geometry;
using Tolerance.Game.Guns;
using static Tolerance.Content.Guns.GunMaterials;
using static Tolerance.Engine.Geometry.Shape;

namespace Tolerance.Content.Guns.Kits;

/// <summary>A steel box with the magazine in its grip, a knob on top and a fat nut around the barrel.</summary>
internal static class UZI
{
    private const float Top = 26, Bottom = -24, Tilt = -4, Line = 17;
    private static readonly Substance SightSteel = Hardware with { Paintable = true };

    public static readonly GunKit Kit = new(GunID.UZI, typeof(GunSimulator_Uzi), new SelfLoading(holdsOpen: false, boltSound: GunAction.OwnBolt),
        loadSound: GunID.KRV, reloadPose: (new(0.02f, 0.115f, 0.15f), new(-20, -16, -58))) // the magazine leaves from the bottom of the grip
    {
        { "BODY", "PRESS", p => Body(p, 232, false) },
        { "BODY", "MINI", p => Body(p, 196, false) },
        { "BODY", "RAIL", p => Body(p, 232, true) },
        { "BARREL", "B260", p => Barrel(p, 122) },
        { "BARREL", "B197", p => Barrel(p, 84) },
        { "BARREL", "B410", LongBarrel },
        { "HANDGUARD", "POLY", p => Forend(p, Polymer) },
        { "HANDGUARD", "WOOD", p => Forend(p, Walnut) },
        { "HANDGUARD", "RAIL", Railed },
        { "BUTTSTOCK", "FOLD", UnderFolder },
        { "BUTTSTOCK", "WOOD", WoodStock },
        { "BUTTSTOCK", "SIDE", Wire },
        { "GRIP", "STD", p => Grip(p, Polymer, 16.5f) },
        { "GRIP", "RUBBER", Sleeved },
        { "GRIP", "SLIM", p => Grip(p, Earth, 14.4f) },
        { "MAGAZINE", "M32", p => Stick(p, 180) },
        { "MAGAZINE", "M20", p => Stick(p, 124) },
        { "MAGAZINE", "M40", p => Stick(p, 224) },
        { "MAGAZINE", "TWIN", Twin },
        { "IRON_SIGHT", "FLIP", p => Sight(p, () =>
            p.Slab(SightSteel, Poly($"-6,0 6,0 6,{Line + 6}:5 -6,{Line + 6}:5") - Circle(0, Line, 2.2f), -1.4f, 1.4f, 0.5f, Face.Front)) },
        { "IRON_SIGHT", "WIDE", p => Sight(p, () => p.Notch(Line, 8, 3)) },
    };

    private static void Body(Part p, float length, bool railed)
    {
        var section = Poly($"19.5,{Bottom}:2 19.5,{Top}:5 -19.5,{Top}:5 -19.5,{Bottom}:2");
        var port = Rect(-104, -2, 54, 20, 3);
        p.At(-length, 0, 0, () => p.Wrap(Enamel, section, length, 2, 0.7f, (0, port.Move(length, 0))));
        p.Slab(Enamel, section.Grow(-1.6f) - Circle(0, 0, 13), -4, -0.5f, 0.5f, Face.Front);
        p.Slab(Enamel, section.Grow(0.8f), -length - 3, -length + 4, 1.6f, Face.Front);
        // Long stamped ribs stiffen the sides.
        p.Cheeks(Enamel, Slot(-length / 2 - 4, -13, length - 40, 7), 19, 21, 1.4f);
        p.Cheeks(Enamel, Slot(-length + 50, 10, 62, 7) + Slot(-24, 9.4f, 34, 7), 19, 21, 1.4f);
        p.Moving(Moves.Bolt, 0, 0, Travel.Slide(-length * 0.36f), () => 
        {
            p.Socket("chamber", -8, 8);
            p.Slab(Parkerised, Rect(-16, -19, 32, 40, 7), -length * 0.6f, -8, 1, Face.Front);
            p.Slab(Carrier, Rect(-100, 4, 90, 3, 1).Repeat(2, 0, -9), 14.6f, 16.4f, 0.6f); // guide ribs
            p.Slab(Carrier, Slot(-72, 9, 44, 5), 15, 17, 0.8f); // extractor
        });
        if (railed)
        {
            p.TopRail(Anodised, -length + 42, Top - 0.4f, (int)(length - 76) / 10);
            p.Moving(Moves.ChargingHandle, -46, 18, Travel.Slide(-70), () => p.Knob(Hardware, 0, 0, -18.5f, 9, 15, -90));
            p.Slab(Polymer, Slot(-74, 18, 92, 5), -20.2f, -18, 0.4f);
        }
        else
        {
            p.Slab(Polymer, Slot(-84, 0, 116, 7), Top - 1.8f, Top + 0.4f, 0.3f, Face.Top); // the knob's slot
            p.Moving(Moves.ChargingHandle, -44, Top, Travel.Slide(-74), () =>
            {
                p.Slab(Hardware, Rect(-15, -7.5f, 30, 15, 3), 0.6f, 4, 0.8f, Face.Top);
                p.Slab(Hardware, Fittings.Knurled(9, 20) - Rect(-12, -2, 24, 4), 3, 13, 1.2f, Face.Top); // split, to see the front sight through it
            });
            p.Adapter("SIGHT", a =>
            {
                a.Cheeks(Anodised, Poly($"-176,-6:4 -112,-6:4 -106,{Top + 18}:3 -182,{Top + 18}:3")
                    - Poly($"-168,2:4 -120,2:4 -116,{Top + 8}:3 -172,{Top + 8}:3"), 20.8f, 24, 1);
                a.Slab(Anodised, Poly($"-24,{Top + 15}:3 24,{Top + 15}:3 24,{Top + 19}:2 -24,{Top + 19}:2"), -188, -100, 1, Face.Front);
                a.TopRail(Anodised, -186, Top + 18.6f, 9);
            });
        }
        // Under the box hang guard and grip housing.
        p.Plate(Enamel, Poly($"-8,{Bottom + 2} -8,{Bottom - 8}:3 -64,{Bottom - 12}:3 -{length - 46},{Bottom - 12}:6 -{length - 30},{Bottom + 2}"), 34, 2.4f);
        p.TriggerGuard(Enamel, "-48,-30 -48,-66:8 -108,-70:8 -112,-30", 14, 3.4f);
        p.At(-82, -34, 0, () => Shared.Triggers.Curved(p));
        p.At(-70, -27, 0, () => p.Moving(Moves.Selector, 0, 0, Travel.Slide(-14),
            () => p.Slab(Hardware, Rect(-7, -3, 14, 7, 2) - Rect(-4, -4, 1.4f, 10).Repeat(3, 3.5f), -20, -16, 0.8f)));
        p.Marking(White, "R", -50, -30, -17.04f, 3); p.Marking(White, "S", -94, -30, -17.04f, 3);
        p.Marking(Engraved, "SMG 9 MM 1954", -118, 0, -19.55f, 4.4f);
        // Ears protect the rear sight.
        p.Cheeks(Enamel, Poly($"-{length - 6},{Top - 6} -{length - 8},{Top + 20}:4 -{length - 22},{Top + 20}:6 -{length - 36},{Top - 6}"), 10, 13, 1);
        p.Cheeks(Enamel, Poly($"-8,{Top - 6} -8,{Top + 18}:4 -18,{Top + 18}:6 -32,{Top - 6}"), 10, 13, 1);
        p.Socket("BARREL", 0, 0); p.Socket("HANDGUARD", 0, 0); p.Socket("BUTTSTOCK", -length, 0); p.Socket("GRIP", -134, -34, turn: Tilt);
        p.Socket("MAGAZINE", -134, -34, turn: Tilt);
        p.Socket("IRON_SIGHT", -length + 15, Top); p.Socket("frontSight", -16, Top); p.Socket("SIGHT", -144, railed ? Top + 9.1f : Top + 28.1f, run: 24);
        p.Socket("eject", -78, 8, 20); p.Socket("hand", -134, -34);
    }

    private static void Sight(Part p, Action rear)
    {
        rear();
        p.Plate(SightSteel, Rect(-6, -1, 12, 5, 1), 19, 0.8f);
        p.Socket("aim", -2, Line);
        p.Companion("frontSight", front =>
        {
            front.Plate(SightSteel, Rect(-6, -1, 12, 6, 1), 18, 0.8f);
            front.Slab(SightSteel, Circle(0, 0, 1.4f, 10), 2, Line, 0.3f, Face.Top);
        });
    }

    private static void Nut(Part p)
    {
        p.Lathe(Enamel, "0.4,0 0.4,17:1 5,17:1 5,15.6 7,15.6 7,0", 40);
        p.Lathe(Parkerised, "6,15 6,17.4:1.2 21,17.4:1.4 23,15.4:1 30,12.4:1.4 30,0", 40);
        // ribs for the fingers
        if (!Detail.IsCoarse) for (var turn = 0; turn < 360; turn += 15)
            p.At(0, 0, 0, () => p.Slab(Parkerised, Rect(8, -1.2f, 11.4f, 2.4f, 1), 16.8f, 18.2f, 0.5f, Face.Top), roll: turn);
    }

    private static void Barrel(Part p, float length)
    {
        Nut(p);
        p.Lathe(Blued, $"0,0 0,8.6 {length - 15},8.6:0.6 {Fittings.Thread(length, 7, 4.6f)}");
        p.Socket("MUZZLE", length - 14, 0); p.Socket("fire", length, 0);
    }

    private static void LongBarrel(Part p)
    {
        Nut(p);
        p.Lathe(Blued, "0,0 0,8.2 255,8.2:0.6 256,7 270,7:0.6 270,4.6:0.4 240,4.6");
        p.At(30, 0, 0, () => p.Wrap(Enamel, Circle(0, 0, 12.6f, 32), 176, 2, 0.8f,
            [.. Enumerable.Range(0, 6).Select(i => (60f * i + 30, Slot(22, 0, 20, 5).Repeat(5, 32)))]));
        p.Slab(Enamel, Circle(0, 0, 12) - Circle(0, 0, 8.4f), 200, 205, 0.8f, Face.Front);
        p.Socket("MUZZLE", 256, 0); p.Socket("fire", 270, 0);
    }

    // Hangs under the front of the box; the barrel stays free.
    private static void Forend(Part p, Substance material)
    {
        var side = Poly("-2,-14:2 -2,-46:9 -20,-50:10 -44,-50:6 -50,-40:4 -50,-14:2");
        p.Plate(material, side, 45, 7);
        p.Cheeks(material, Poly("-4,14:3 -4,-30 -50,-30 -50,4:6 -38,14:6"), 19, 23.4f, 2.4f);
        if (material == Polymer) p.Cheeks(material, Rect(-46, -42, 40, 3, 1.3f).Repeat(8, 0, 6.4f), 21, 24.2f, 1);
        p.HiddenRails(-50, 5, 24, -8);
    }

    private static void Railed(Part p)
    {
        p.Plate(Anodised, Poly("-2,-20:2 -2,-40:3 -48,-40:3 -48,-20:2"), 42, 2);
        p.Cheeks(Anodised, Poly("-2,12:2 -2,-38:3 -50,-38:3 -50,12:2"), 19.6f, 23, 1.2f);
        p.SideRail(Anodised, -50, -8, 22.6f, 5); p.SideRail(Anodised, -50, -8, -22.6f, 5); p.BottomRail(Anodised, -48, -39.6f, 5);
        p.Loft(Stippled, 4, new Ring(-26, -48, 0, 13, 12, 2.4f), new Ring(-26, -70, 0, 12, 12), new Ring(-27, -104, 0, 13.5f, 13));
        p.Socket("SIDE_RAIL", -26, -8, 32.1f, roll: 90); p.Socket("foregrip", -26, -88);
    }

    // Two links that fold under the receiver, and a butt plate; modelled unfolded.
    private static void UnderFolder(Part p)
    {
        p.Slab(Enamel, Rect(-20.5f, -26, 41, 30, 3), -8, 0, 1.4f, Face.Front);
        p.Moving(Moves.Stock, -4, -20, Travel.Turn(168), () =>
        {
            p.Cheeks(Enamel, Poly("6,6:5 6,-6:5 -118,-16:5 -120,-4:5") - Slot(-56, -5, 70, 3.6f, 4.8f), 13, 16.4f, 1);
            p.Pin(Hardware, 0, 0, 4, 37); p.Pin(Hardware, -112, -9.6f, 4, 37);
            p.Plate(Enamel, Poly("-106,-2:5 -106,-16:5 -214,-34:5 -218,-20:5") - Slot(-160, -18, 64, 4.4f, 9.4f), 24, 1.4f);
            p.Plate(Enamel, Poly("-206,14:5 -216,14:4 -226,-86:4 -214,-88:5"), 34, 2.4f);
            p.Plate(Enamel, Poly("-210,-12 -206,-30 -170,-24:6"), 22, 1);
        });
    }

    private static void WoodStock(Part p)
    {
        p.Slab(Enamel, Rect(-20, -24, 40, 36, 4), -10, 0, 1.4f, Face.Front);
        p.Loft(Walnut, 3, new Ring(-9, -8, 90, 17, 15, 2.9f), new Ring(-40, -12, 90, 18, 15, 2.7f), new Ring(-130, -30, 88, 32, 17, 2.7f),
            new Ring(-222, -46, 86, 52, 19, 3));
        p.Plate(Enamel, Poly("-217,8:4 -223,8:3 -231,-100:3 -225,-100:3"), 39, 1.6f);
        p.Pin(Hardware, -180, -56, 5, 38);
    }

    private static void Wire(Part p)
    {
        p.Slab(Enamel, Rect(-20, -18, 40, 32, 4), -10, 0, 1.4f, Face.Front);
        p.SideFolding(-14, 14, () =>
        {
            p.At(0, -2, 14, () => p.Slab(Hardware, Circle(0, 0, 5), -17, 17, 0.8f, Face.Top));
            p.Rod(Blued, 4.4f, "2,10 -198,10:14 -208,-92:10 -186,-92:10 -150,-16:20 2,-14");
        });
    }

    private static void Grip(Part p, Substance material, float halfWidth)
    {
        p.Loft(material, 4, new Ring(0, 4, 0, 28, halfWidth, 3.4f), new Ring(0, -24, 0, 26, halfWidth, 3.2f), new Ring(0, -60, 0, 26, halfWidth, 3.2f),
            new Ring(0, -92, 0, 27.5f, halfWidth + 0.6f, 3.4f));
        p.Cheeks(material, Rect(-18, -82, 36, 3, 1.3f).Repeat(11, 0, 6.6f), halfWidth - 1.4f, halfWidth + 1, 1);
        p.Plate(Hardware, Poly("-24,-6:3 -31,-10:3 -29,-62:4 -24,-62"), 15, 2.4f); // grip safety
        p.Moving(Moves.MagazineRelease, 14, -88, Travel.Slide(0, 0, 2), () => p.Slab(Hardware, Rect(-6, -5, 12, 9, 2), -halfWidth - 3, -halfWidth + 2, 1));
    }

    private static void Sleeved(Part p)
    {
        var soft = Rubber with { Grain = Grain.Pebble, Paintable = true };
        var rings = new List<Ring> { new(0, 4, 0, 27, 16, 3.2f) };
        for (var y = -8; y > -88; y -= 20) { rings.Add(new(0, y, 0, 27, 17.5f, 2.8f)); rings.Add(new(1, y - 10, 0, 29.5f, 18.4f, 2.8f)); }
        p.Loft(soft, 5, [.. rings]);
        p.Plate(Hardware, Poly("-24,-6:3 -33,-10:3 -31,-62:4 -24,-62"), 15, 2.4f);
    }

    private static void Stick(Part p, float depth) => p.StickMagazine(Blued, depth, 34, 23, holes: 4);

    // The spare one hangs upside down at its side, held by a clamp. Together they must travel farther to leave the view.
    private static void Twin(Part p) => p.StickMagazine(Blued, 148, 34, 23, holes: 3, travel: 300, attached: () =>
    {
        p.At(0, -102, 25, () =>
        {
            p.Plate(Blued, Rect(-17, -140, 34, 136, 2), 23, 2.4f, new Pocket(Circle(7, -120, 2).Repeat(3, 0, 26), 2, 0));
            p.Plate(Blued, Rect(-18.5f, -5, 37, 7, 2), 27, 1.6f);
            p.At(-13.6f, -143, 0, () => p.Cartridge(Calibre.Nine));
        });
        p.At(0, 0, 12.5f, () => p.Plate(Enamel, Rect(-20, -146, 40, 32, 4), 54, 2, new Pocket(Rect(-13, -139, 26, 18, 4), 1.2f, 0)));
    });
}
