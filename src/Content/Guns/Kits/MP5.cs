using Tolerance.Engine.Geometry;
using Tolerance.Game.Guns;
using static Tolerance.Content.Guns.GunMaterials;
using static Tolerance.Engine.Geometry.Shape;

namespace Tolerance.Content.Guns.Kits;

/// <summary>A classic submachine gun: a small stamped receiver, a slim curved magazine and a hooded front sight.</summary>
internal static class MP5
{
    private const float Top = 30, Tube = 21, Line = 17, Well = -41;

    public static readonly GunKit Kit = new(GunID.MP5, typeof(GunSimulator_MP5), new SelfLoading(holdsOpen: false))
    {
        { "BODY", "PRESS", p => Body(p, 245, false) },
        { "BODY", "RAIL", p => Body(p, 245, true) },
        { "BODY", "SHORT", p => Body(p, 204, false) },
        { "BARREL", "B225", p => Barrel(p, 216) },
        { "BARREL", "B115", p => Barrel(p, 192) },
        { "BARREL", "B300", p => Barrel(p, 291) },
        { "HANDGUARD", "WIDE", Wide },
        { "HANDGUARD", "SLIM", Slim },
        { "HANDGUARD", "LIGHT", Lamped },
        { "HANDGUARD", "RAIL", Railed },
        { "BUTTSTOCK", "TELE", p => p.RodStock(Enamel, 4, 17, 196) },
        { "BUTTSTOCK", "FIXED", p => p.CapStock(Polymer, 230, 29, 42) },
        { "BUTTSTOCK", "FOLD", Folding },
        { "BUTTSTOCK", "CAP", Cap },
        { "GRIP", "SEF", p => p.SteelFrame() },
        { "GRIP", "NAVY", p => p.PolymerFrame() },
        { "GRIP", "ERGO", p => p.ShelfFrame(Rubber with { Grain = Grain.Pebble, Paintable = true }) },
        { "MAGAZINE", "M30", p => p.StickMagazine(Enamel, 168, radius: 400, holes: 0) },
        { "MAGAZINE", "M15", p => p.StickMagazine(Enamel, 92, holes: 0) },
        { "MAGAZINE", "M40", p => p.StickMagazine(Enamel, 208, radius: 400, holes: 0) },
        { "MAGAZINE", "M50", p => p.Drum(Polymer, 50, 52, 84, 36, 23) },
        { "IRON_SIGHT", "DRUM", p => { p.DrumSight(Line); p.HoodedPost(Line); } },
        { "IRON_SIGHT", "GHOST", p => { p.GhostRing(Line, -2); p.HoodedPost(Line, ears: true); } },
    };

    private static void Body(Part p, float length, bool rail)
    {
        p.StampedReceiver(Enamel, length, 1, Rect(-66, -3, 48, 16, 3));
        p.Plate(Enamel, Poly("-65,-13 -65,-44:2 -17,-47:2 -13,-30:5 -13,-13"), 29, 2.4f, new Pocket(Poly("-59,-20:3 -23,-20:3 -23,-38:3 -59,-36:3"), 0.9f, 0));
        p.Plate(Enamel, Poly("-66,-40:1 -16,-43:1 -16,-48:1 -66,-45:1"), 31, 1.2f);
        p.Moving(Moves.MagazineRelease, -70, -30, Travel.Turn(12), () => p.Plate(Hardware, Poly("-3,6 3,6 3,-16:2 -3,-18:2"), 14, 1));
        p.Marking(Engraved, "CAL 9 MM", -76, -8, -14.52f, 4);
        if (rail) p.ClawMount(-176, Top, 15); else p.Adapter("SIGHT", a => a.ClawMount(-166, Top, 12));
        p.Socket("BARREL", 0, 0); p.Socket("HANDGUARD", 0, 0); p.Socket("BUTTSTOCK", -length, 0); p.Socket("GRIP", -113, -14); p.Socket("MAGAZINE", Well, -30);
        p.Socket("IRON_SIGHT", -length + 26, Top); p.Socket("SIGHT", -110, Top + 13.5f, run: 40); p.Socket("eject", -42, 5, 15);
    }

    private static void Barrel(Part p, float length)
    {
        p.Lathe(Enamel, $"0,0 0,11 40,11:1 44,8.4 {length - 15},8.4:0.6 {Fittings.Thread(length, 7, 4.5f)}");
        p.CockingTube(Enamel, 160, Tube, 9.4f, 78);
        p.Plate(Enamel, Poly("156,-11:3 174,-11:3 175,12 172,31:2 158,31:2 156,12"), 17, 2);
        p.Slab(Enamel, Circle(0, 0, 11.4f), 154, 176, 1, Face.Front);
        p.Socket("frontSight", 165, Top); p.Socket("MUZZLE", length - 14, 0); p.Socket("fire", length, 0);
    }

    private static void Wide(Part p)
    {
        p.RibbedLoft(Polymer, 3, 8, 0.5f, new Ring(4, -6, 90, 17, 16, 3.4f),
            new Ring(30, -7.5f, 90, 18.5f, 19, 3.2f), new Ring(96, -8.5f, 90, 20, 21.5f, 3.2f), new Ring(136, -8.5f, 90, 20.5f, 22, 3.2f),
            new Ring(150, -7.5f, 90, 19, 20, 3.2f));
        p.HiddenRails(66, 8, 22, -6);
    }

    private static void Slim(Part p)
    {
        p.Wrap(Enamel, Poly("15,11:2 15,-10:6 10,-19:5 -10,-19:5 -15,-10:6 -15,11:2"), 152, 2, 0.8f, (270, Slot(24, 0, 14, 9).Repeat(5, 25)));
        p.Cheeks(Enamel, Rect(12, -13, 128, 3.6f, 1.6f).Repeat(3, 0, 7), 13.5f, 16, 1);
        p.Slab(Enamel, Rect(-13, -17, 26, 27, 4), 147, 151, 0.8f, Face.Front);
        p.HiddenRails(66, 8, 16, -6);
    }

    private static void Lamped(Part p)
    {
        p.Loft(Polymer, 4, new Ring(4, -8, 90, 19, 16, 3), new Ring(70, -12, 90, 23, 19, 2.8f), new Ring(112, -14, 90, 25, 20, 2.8f),
            new Ring(128, -14, 90, 24, 19, 2.8f));
        p.At(0, -22, 0, () =>
        {
            p.Lathe(Polymer, "90,0 90,15:2 124,15:1 128,18:1 152,18:1 152,15:0.5 146,14 146,0");
            p.Lathe(Lamp, "146,0 146,13.8 146.4,13.8 146.4,0", 24);
            p.Lens(150, 0, 15); p.Socket("light", 152, 0);
        });
        p.Cheeks(Rubber, Poly("34,-8:3 62,-8:3 62,-22:3 34,-22:3"), 16, 19.6f, 1.4f); // pressure pads
        p.HiddenRails(66, 8, 20, -6);
    }

    private static void Railed(Part p)
    {
        p.Wrap(Anodised, Poly("17,12:2 17,-14:4 11,-21:3 -11,-21:3 -17,-14:4 -17,12:2"), 152, 2.6f, 0.8f, (-45, Slot(22, 0, 12, 5).Repeat(7, 18)),
            (225, Slot(22, 0, 12, 5).Repeat(7, 18)));
        p.SideRail(Anodised, 4, -2, 16.7f, 15); p.SideRail(Anodised, 4, -2, -16.7f, 15); p.BottomRail(Anodised, 4, -20.7f, 15);
        p.Socket("SIDE_RAIL", 120, -2, 26.2f, roll: 90, run: -60);
    }

    private static void Folding(Part p)
    {
        p.Slab(Enamel, Rect(-15.5f, -14, 31, 43, 6), -14, 0.6f, 1.2f, Face.Front);
        p.SideFolding(-16, 14, () =>
        {
            p.At(0, 6, 14, () => p.Slab(Hardware, Circle(0, 0, 4.6f), -18, 18, 0.8f, Face.Top));
            var frame = Poly("2,24:4 -12,26:4 -196,20:4 -200,-88:8 -184,-90:8 -130,-38:24 -30,-10:14 2,-10:4");
            p.Plate(Polymer, frame - Poly("-34,15:4 -182,10:4 -184,-62:8 -136,-24:20 -34,2:5"), 26, 4);
            p.ButtPad(-197, 22, -92, 32);
        });
    }

    private static void Cap(Part p)
    {
        p.Slab(Enamel, Rect(-16, -15, 32, 45, 7), -9, 0.6f, 2, Face.Front);
        p.Slab(Enamel, Rect(-8, -6, 16, 26, 5), -13, -8, 1.4f, Face.Front);
        p.At(-17, 7, 0, () => p.Slab(Hardware, Rect(-12, -7, 24, 14, 5) - Rect(-9, -4, 18, 8, 3), -1.5f, 1.5f, 0.8f, Face.Top));
        p.Pin(Hardware, -6, -10, 3, 35);
    }
}
