using Tolerance.Engine.Geometry;
using Tolerance.Game.Guns;
using static Tolerance.Content.Guns.GunMaterials;
using static Tolerance.Engine.Geometry.Shape;

namespace Tolerance.Content.Guns.Kits;

/// <summary>A stamped-steel battle rifle: olive furniture, a half-length cocking tube and a straight magazine.</summary>
internal static class G3
{
    private const float Scale = 1.1f, Top = 33, Tube = 23.5f, Line = 17, Length = 300;

    public static readonly GunKit Kit = new(GunID.G3, typeof(GunSimulator_G3), new SelfLoading(holdsOpen: false), Calibre.Nato762)
    {
        { "BODY", "PRESS", p => Body(p, false) },
        { "BODY", "CLAW", p => Body(p, true) },
        { "BODY", "WELD", Reinforced },
        { "BARREL", "B450", p => Barrel(p, 430, 8.8f) },
        { "BARREL", "B315", p => Barrel(p, 318, 8.8f) },
        { "BARREL", "B500", p => Barrel(p, 492, 11.5f) },
        { "HANDGUARD", "SLIM", Slim },
        { "HANDGUARD", "WIDE", Wide },
        { "HANDGUARD", "WOOD", Wood },
        { "HANDGUARD", "RAIL", Railed },
        { "BUTTSTOCK", "FIXED", p => p.CapStock(Olive, 265, 32, 46) },
        { "BUTTSTOCK", "TELE", p => p.RodStock(Enamel, 4.4f, 18.6f, 215, 126) },
        { "BUTTSTOCK", "WOOD", p => p.CapStock(Walnut, 265, 32, 46) },
        { "BUTTSTOCK", "MATCH", Match },
        { "GRIP", "FRAME_S", p => p.SteelFrame() },
        { "GRIP", "FRAME_A", p => p.PolymerFrame() },
        { "GRIP", "FRAME_E", p => p.ShelfFrame(Walnut) },
        { "MAGAZINE", "M20", p => Magazine(p, 122) },
        { "MAGAZINE", "M10", p => Magazine(p, 76) },
        { "MAGAZINE", "M30", p => Magazine(p, 172) },
        { "MAGAZINE", "M50", p => p.Drum(Enamel, 61, 66, 95, 62, 26, () => Round(p)) },
        { "IRON_SIGHT", "DRUM", p => { p.DrumSight(Line); p.HoodedPost(Line); } },
        { "IRON_SIGHT", "POST", p => { p.Notch(Line - 2, 7); p.HoodedPost(Line - 2, ears: true); } },
    };

    private static void Body(Part p, bool claw)
    {
        p.StampedReceiver(Enamel, Length, Scale, Rect(-92, -2, 70, 18, 3));
        p.Plate(Enamel, Poly("-94,-14 -94,-38:2 -18,-40:2 -14,-28:5 -14,-14"), 31, 2, new Pocket(Rect(-86, -33, 62, 12, 3), 0.9f, 0));
        p.Moving(Moves.MagazineRelease, -98, -30, Travel.Turn(12), () => p.Plate(Hardware, Poly("-3,6 3,6 3,-16:2 -3,-18:2"), 14, 1));
        p.Marking(Engraved, "G-3 CAL 7.62", -112, -8.6f, -15.97f, 4.6f);
        if (claw) p.ClawMount(-214, Top, 16, 14); else p.Adapter("SIGHT", a => a.ClawMount(-204, Top, 13, 14));
        p.Socket("BARREL", 0, 0); p.Socket("HANDGUARD", 0, 0); p.Socket("BUTTSTOCK", -Length, 0); p.Socket("GRIP", -144, -15.5f);
        p.Socket("MAGAZINE", -55, -20);
        p.Socket("IRON_SIGHT", -Length + 28, Top); p.Socket("SIGHT", -140, Top + 13.5f, run: 50); p.Socket("eject", -56, 7, 17);
    }

    private static void Reinforced(Part p)
    {
        Body(p, false);
        p.Cheeks(Enamel, Poly("-260,8:4 -104,8:4 -98,3:3 -98,-10:4 -254,-10:6"), 14, 17.8f, 1.2f);
        foreach (var x in new[] { -246f, -180f, -112f })
            foreach (var y in new[] { 3f, -5f }) p.Pin(Enamel, x, y, 2.6f, 37);
    }

    private static void Barrel(Part p, float length, float radius)
    {
        p.Lathe(Enamel, $"0,0 0,12 60,12:1 64,{radius} {length - 15},{radius}:0.6 {Fittings.Thread(length, 7, 3.8f)}");
        p.CockingTube(Enamel, 258, Tube, 10.4f, 92);
        p.Plate(Enamel, Poly("250,-11:3 268,-11:3 270,14 268,34:2 253,34:2 250,14"), 19, 2);
        p.Slab(Enamel, Circle(0, 0, radius + 3), 246, 272, 1, Face.Front);
        if (radius > 10) p.Lathe(Enamel, $"{length - 46},{radius} {length - 44},{radius + 2}:0.8 {length - 20},{radius + 2}:0.8 {length - 18},{radius}");
        p.Socket("frontSight", 260, Top); p.Socket("MUZZLE", length - 14, 0); p.Socket("fire", length, 0);
    }

    // Folded steel with rows of oval holes.
    private static void Slim(Part p)
    {
        var holes = Slot(34, -13, 20, 7).Repeat(6, 31);
        p.Wrap(Olive, Poly("17,12:2 17,-8:8 11,-21:6 -11,-21:6 -17,-8:8 -17,12:2"), 238, 2.3f, 0.9f, (-20, holes), (200, holes));
        p.Cheeks(Olive, Rect(10, 0, 220, 3.4f, 1.6f), 16, 18, 1);
        p.Slab(Enamel, Rect(-15, -18, 30, 29, 5), 232, 240, 0.8f, Face.Front);
        p.HiddenRails(130, 9, 17.5f, -4, -21);
    }

    private static void Wide(Part p)
    {
        p.RibbedLoft(Olive, 3, 12, 0.9f, new Ring(4, -6, 90, 19, 17, 3), new Ring(40, -9, 90, 22, 23, 2.7f), new Ring(160, -10, 90, 23, 25, 2.6f),
            new Ring(212, -9, 90, 22, 24, 2.6f), new Ring(236, -7, 90, 19, 20, 2.8f));
        p.HiddenRails(120, 10, 25, -8, -33);
    }

    private static void Wood(Part p)
    {
        p.Loft(Walnut, 3, new Ring(4, -6, 90, 18.5f, 17, 3), new Ring(60, -8, 90, 20, 19.5f, 2.7f), new Ring(170, -8, 90, 20, 20, 2.7f),
            new Ring(230, -6, 90, 17.5f, 17, 2.9f));
        p.Cheeks(Rubber, Slot(44, -8, 22, 6.2f).Repeat(5, 36), 17, 20.2f, 0.5f); // air slots
        p.Slab(Enamel, Rect(-16, -22, 32, 33, 6), 229, 240, 1, Face.Front);
        p.HiddenRails(130, 9, 20, -8, -28);
    }

    private static void Railed(Part p)
    {
        var vents = Slot(24, 0, 16, 5).Repeat(9, 23);
        p.Wrap(Anodised, Poly("18,12:2 18,-15:4 11,-23:3 -11,-23:3 -18,-15:4 -18,12:2"), 240, 2.6f, 0.8f, (-45, vents.Move(0, 1)), (225, vents.Move(0, 1)));
        p.SideRail(Anodised, 4, -2, 17.7f, 23); p.SideRail(Anodised, 4, -2, -17.7f, 23); p.BottomRail(Anodised, 4, -22.7f, 23);
        p.Socket("SIDE_RAIL", 190, -2, 27.2f, roll: 90, run: -90); p.Socket("BOTTOM_RAIL", 130, -32.2f, run: 60);
    }

    private static void Match(Part p)
    {
        p.Slab(Enamel, Rect(-16, -14, 32, 46, 7), -14, 0.6f, 1.2f, Face.Front);
        var body = Poly("-10,30:4 -60,27:4 -242,24:4 -246,-104:8 -214,-106:8 -170,-52:30 -70,-16:20 -10,-13:3");
        p.Plate(Polymer, body, 36, 7, new Pocket(Poly("-70,14:4 -190,12:4 -194,-40:12 -150,-30:14 -70,-4:6"), 1.6f, 0));
        // cheek riser
        p.Loft(Polymer, 5, new Ring(-76, 31, 90, 10, 15, 2.4f), new Ring(-96, 36, 90, 14, 20, 2.3f), new Ring(-170, 36, 90, 14, 20, 2.3f),
            new Ring(-196, 31, 90, 10, 16, 2.4f));
        foreach (var x in new[] { -104f, -164f }) p.Knob(Hardware, x, 16, 17, 7, 7, 90);
        p.Plate(Hardware, Rect(-256, -70, 14, 60, 2), 14, 1);
        p.Plate(Polymer, Poly("-250,28:3 -258,28:3 -258,-114:4 -250,-114:4"), 38, 2);
        p.ButtPad(-259, 29, -116, 40);
    }

    // Cross-shaped ribs stiffen the flat sides.
    private static void Magazine(Part p, float depth) => p.Magazine(() =>
    {
        var height = MathF.Min(depth - 40, 74);
        var cross = Slot(0, 0, height * 1.05f, 6, 55) + Slot(0, 0, height * 1.05f, 6, -55);
        p.Plate(Enamel, Rect(-31, -depth, 62, depth + 6, 2), 24.5f, 2.4f);
        p.Cheeks(Enamel, cross.Move(0, -depth + height / 2 + 6) & Rect(-29, -depth + 4, 58, depth), 11.6f, 13.4f, 1.2f);
        p.Cheeks(Enamel, Rect(-31.6f, -depth + 2, 6, depth - 26, 2) + Rect(25.6f, -depth + 2, 6, depth - 26, 2), 11.6f, 13, 1);
        p.Plate(Enamel, Rect(-33, -depth - 4, 66, 6, 1.6f), 28, 1.6f);
        Round(p);
    });

    private static void Round(Part p) => p.Moving(Moves.Round, -28, 9, Travel.None, () => p.At(0, 0, 3, () => p.Cartridge(Calibre.Nato762)));
}
