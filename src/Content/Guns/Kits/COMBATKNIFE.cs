using Tolerance.Engine.Geometry;
using Tolerance.Game.Guns;
using static Tolerance.Content.Guns.GunMaterials;
using static Tolerance.Engine.Geometry.Shape;

namespace Tolerance.Content.Guns.Kits;

/// <summary>A fighting knife, point ahead and edge down. The guard stands at x = 0.</summary>
internal static class COMBATKNIFE
{
    private static readonly Substance Dark = new(0xFF4A4C50, 0.55f, 0.5f, Depth: 0.7f), Honed = new(0xFFC4C7CA, 0.7f, 0.34f, Grain.Brushed, 0.5f),
        TrenchBrass = Brass with { Paintable = true, Rough = 0.4f }, Cord = new(0xFF4C5139, 0, 0.8f, Grain.Pebble, 0.8f),
        Leather = new(0xFF5A3019, 0, 0.5f, Grain.Fine, 1.4f);

    public static readonly GunKit Kit = new(GunID.COMBATKNIFE, typeof(GunSimulator_Knife), new Thrown(), icon: "blade")
    {
        { "BLADE", "CLIP", Clip },
        { "BLADE", "TANTO", p => Blade(p, new("0,14 150,14 186,12", 5.2f, Dark), new("0,1 122,1 186,12", 5.2f, Honed), new("0,-15 134,-15 186,12", 0, Honed)) },
        { "BLADE", "SERRATED", Saw },
        { "BLADE", "DAGGER", Dagger },
        { "BLADE", "BOWIE", Bowie },
        { "HILT", "LEATHER", Washers },
        { "HILT", "CORD", Wrapped },
        { "HILT", "KNUCKLE", Rings },
        { "HILT", "RING", RingPommel },
        { "HILT", "BONE", Bone },
    };

    private static void Blade(Part p, params BladeGeometry.Line[] lines)
    {
        p.GroundBlade(lines);
        p.Plate(Dark, Rect(-8, -12, 11, 24, 1), 4.6f, 0.4f);
        p.Socket("HILT", 0, 0);
    }

    private static void Clip(Part p)
    {
        // Clip point: a straight spine that dips to the tip, and a fuller along the flat.
        Blade(p, new("0,15 112,15 138,9:40 176,-1", 4.8f, Dark), new("0,10 104,10 106,10 176,-1", 4.8f, Dark), new("0,7 98,7 108,7 176,-1", 3, Dark),
            new("0,4 104,4 106,4 176,-1", 4.8f, Dark),
            new("0,-4 108,-4 140,-3:30 176,-1", 4.4f, Honed), new("0,-15 8,-15 118,-15 152,-11:50 176,-1", 0, Honed));
        p.Marking(Engraved, "RW", 8, 5.4f, 2.42f, 3);
    }

    private static void Saw(Part p)
    {
        Blade(p, new("0,9 126,9 170,2", 5, Dark), new("0,-3 126,-3 170,2", 5, Honed), new("0,-15 120,-15 156,-9:40 170,2", 0, Honed));
        var teeth = Poly("0,8 0,15 2,16 9,10.5 9,8").Repeat(11, 9).Move(18, 0);
        p.Plate(Dark, teeth + Poly("118,8 118,14:3 134,8"), 4.4f, 0.6f);
        p.Cheeks(Dark, Slot(60, 3, 84, 3), 2.3f, 2.9f, 0.3f);
    }

    private static void Dagger(Part p)
    {
        Blade(p, new("0,11 12,13:6 120,10:200 188,0", 0, Honed), new("0,2 140,2 188,0", 5.4f, Dark), new("0,0.6 136,0.6 188,0", 3.4f, Dark),
            new("0,-0.6 136,-0.6 188,0", 3.4f, Dark),
            new("0,-2 140,-2 188,0", 5.4f, Honed), new("0,-11 12,-13:6 120,-10:200 188,0", 0, Honed));
    }

    // Broad and bright, the back hollowed towards the point.
    private static void Bowie(Part p)
    {
        Blade(p, new("0,18 142,18 158,8:20 226,10", 5.6f, Honed), new("0,-2 150,-2 180,2:20 226,10", 5.6f, Honed),
            new("0,-20 6,-23:4 150,-24 200,-16:60 226,10", 0, Honed));
        p.Plate(TrenchBrass, Poly("2,14 136,14 138,18:1 136,20.4:1 2,20.4:1"), 7, 0.8f); // strip that catches another blade
        p.Marking(Dark, "R W", 10, 4, 2.82f, 6);
    }

    private static void Washers(Part p)
    {
        p.Slab(Dark, Slot(0, 0, 44, 13, 90).Move(0, 1), -6, 0, 1.4f, Face.Front);
        p.RibbedLoft(Leather, 2, 5.2f, 0.7f, new Ring(-112, 0, 90, 13.4f, 10.4f, 2.3f), new Ring(-92, 0, 90, 14, 11, 2.3f),
            new Ring(-60, 0, 90, 15.6f, 12, 2.3f), new Ring(-30, 0, 90, 14, 11, 2.3f), new Ring(-8, 0, 90, 13.4f, 10.6f, 2.3f));
        p.Slab(Dark, Slot(0, 0, 31, 25, 90), -126, -113, 2.4f, Face.Front);
        p.Slab(Hardware, Circle(0, 0, 3), -128, -124, 0.6f, Face.Front);
        p.Socket("hand", -58, 0);
    }

    // Cord crossed over a bare tang, leaving a row of diamonds.
    private static void Wrapped(Part p)
    {
        p.Plate(Dark, Poly("4,14:2 4,-26:4 -4,-27:4 -10,-13:8 -108,-13:6 -136,-16:7 -136,14:7 -106,12:8 -8,12:3") - Circle(-125, -1, 5), 5, 1);
        p.RibbedLoft(Cord, 2, 5, 0.5f, new Ring(-108, -1, 90, 13.6f, 8, 2.6f), new Ring(-60, -1, 90, 14, 9, 2.6f), new Ring(-12, -1, 90, 13.6f, 8, 2.6f));
        for (var x = -98f; x < -12; x += 16)
            foreach (var lean in new[] { 40f, -40f }) p.Cheeks(Cord, Slot(x, -1, 26, 5.4f, lean), 7, 10.6f + lean * 0.004f, 1.4f);
        p.Socket("hand", -58, 0);
    }

    private static void Rings(Part p)
    {
        var outline = Poly("2,20:4 -124,16:6 -128,-4:4 2,-6:3");
        var holes = Circle(0, 0, 0.1f);
        for (var i = 0; i < 4; i++)
        {
            outline += Circle(-20 - i * 28, -15, 20) + Poly("-9,-31 9,-31 2.4,-43:1 -2.4,-43:1").Move(-20 - i * 28, 0);
            holes += Slot(-20 - i * 28, -14, 24, 20, 90);
        }
        p.Plate(TrenchBrass, outline - holes, 12, 1.9f);
        p.Cheeks(Walnut, Poly("-4,15:4 -120,12:4 -122,1:3 -4,2:3"), 6, 10, 2);
        foreach (var x in new[] { -22f, -100f }) { p.SlotScrew(Hardware, x, 8, 9.8f, 3, 30); p.SlotScrew(Hardware, x, 8, -9.8f, 3, 70); }
        p.Plate(TrenchBrass, Poly("-126,14:3 -140,8:3 -146,4:1 -140,0:3 -126,-2:3"), 11, 3); // spike of the pommel
        p.Socket("hand", -58, -10);
    }

    private static void RingPommel(Part p)
    {
        p.Plate(Dark, Poly("4,13:2 4,-17:3 -5,-18:3 -10,-12:4 -104,-11:6 -104,11:6 -8,13:4") + Circle(-120, 0, 19) - Circle(-120, 0, 12.4f), 6.4f, 1.8f);
        var scale = Poly("-12,11:4 -100,9.4:4 -100,-9.4:4 -84,-12:9 -70,-9:9 -54,-12:9 -40,-9:9 -26,-12:9 -12,-10:4");
        p.Cheeks(Stippled, scale - Circle(-22, 0, 4) - Circle(-90, 0, 4), 3, 9.4f, 2.6f);
        foreach (var x in new[] { -22f, -90f }) { p.Screw(Hardware, x, 0, 6.4f, 3.4f); p.Screw(Hardware, x, 0, -6.4f, 3.4f); }
        p.Socket("hand", -56, 0);
    }

    private static void Bone(Part p)
    {
        var brass = TrenchBrass;
        p.Plate(brass, Poly("0,30:4 6,30:3 6,-28:3 16,-34:4 10,-40:4 0,-34:8 -5,-20:4 -5,22:3"), 15, 3);
        p.Loft(Ivory, 5, new Ring(-4, 0, 90, 13, 9.5f), new Ring(-30, -1, 90, 14.4f, 11.5f), new Ring(-66, 0, 90, 13, 10.8f),
            new Ring(-98, -2, 92, 15.6f, 11.4f), new Ring(-122, -7, 100, 19, 12), new Ring(-130, -9, 102, 18, 11.6f));
        if (!Detail.IsCoarse) // carved rings, two behind the guard and two before the pommel
        {
            foreach (var x in new[] { -12f, -17f }) p.Loft(Dark, 0.3f, new Ring(x, -0.4f, 90, 14.3f, 10.9f), new Ring(x - 1.2f, -0.4f, 90, 14.3f, 11));
            foreach (var x in new[] { -106f, -111f }) p.Loft(Dark, 0.3f, new Ring(x, -3.6f, 90, 17.2f, 12), new Ring(x - 1.2f, -3.8f, 90, 17.3f, 12));
        }
        foreach (var x in new[] { -40f, -82f }) p.Pin(brass, x, 0, 3, 24.4f);
        p.Socket("hand", -60, 0);
    }
}
