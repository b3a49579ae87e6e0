using Tolerance.Engine.Geometry;
using Tolerance.Game.Guns;
using static Tolerance.Content.Guns.GunMaterials;
using static Tolerance.Engine.Geometry.Shape;

namespace Tolerance.Content.Guns.Kits;

/// <summary>A throwing axe lying forward with its edge down; the haft's middle line is y = 0, the eye of the head x = 0.</summary>
internal static class TOMAHAWK
{
    private static readonly Substance Forged = new(0xFF515357, 0.55f, 0.52f, Depth: 2.2f), Honed = new(0xFFC4C7CA, 0.7f, 0.34f, Grain.Brushed, 0.5f);
    private static readonly Substance TrenchBrass = Brass with { Paintable = true, Rough = 0.4f }, Cord = new(0xFF22262A, 0, 0.8f, Grain.Pebble, 0.8f);
    private static readonly Substance Hickory = new(0xFF9A6E3F, 0, 0.42f, Grain.Oiled, 0);

    public static readonly GunKit Kit = new(GunID.TOMAHAWK, typeof(GunSimulator_Knife), new Thrown(), icon: "head")
    {
        { "HEAD", "BEARD", Bearded },
        { "HEAD", "SPIKE", Spiked },
        { "HEAD", "HAMMER", Hammer },
        { "HEAD", "HOLLOW", Hollow },
        { "HEAD", "CRESCENT", Crescent },
        { "HAFT", "HICKORY", Straight },
        { "HAFT", "PARA", Wrapped },
        { "HAFT", "STEEL", Steel },
        { "HAFT", "SHORT", Short },
        { "HAFT", "CARVED", Carved },
    };

    private static void Eye(Part p)
    {
        p.Slab(Forged, Poly("-14,-19:6 14,-19:6 14,19:8 -14,19:8") - Slot(0, 0, 30, 19, 90), -19, 19, 2, Face.Front);
        p.Socket("HAFT", 0, 0);
    }

    private static void Bearded(Part p)
    {
        Eye(p);
        p.AxeBit(Forged, Honed, "-17,-15 -15,-34:30 -24,-52:30 -66,-78 -72,-92", "17,-15 17,-44:60 24,-80 29,-93", 8, 20);
        p.Plate(Forged, Poly("-14,17 14,17 12,28:3 -12,28:3"), 18, 3);
    }

    private static void Spiked(Part p)
    {
        Eye(p);
        p.AxeBit(Forged, Honed, "-15,-15 -14,-40:40 -24,-84", "15,-15 14,-40:40 26,-84", 7, 18);
        p.Loft(Forged, 0.4f, new Ring(0, 15, 0, 12, 8, 3), new Ring(0, 28, 0, 9.5f, 7, 4), new Ring(-3, 54, -8, 6, 5, 5),
            new Ring(-11, 86, -16, 0.7f, 0.7f, 5));
    }

    private static void Hammer(Part p)
    {
        Eye(p);
        p.AxeBit(Forged, Honed, "-16,-15 -17,-40:50 -40,-86", "16,-15 17,-40:50 34,-88", 5, 20);
        p.Slab(Forged, Circle(0, 0, 10, 8).Turn(22.5f), 16, 38, 1.6f, Face.Top);
        p.Slab(Honed, Circle(0, 0, 14.6f, 8).Turn(22.5f), 36, 54, 3, Face.Top);
    }

    // A thin modern head, bolted to its haft.
    private static void Hollow(Part p)
    {
        p.Plate(Forged, Poly("-18,12:3 17,12:3 22,-20:8 27,-64 -56,-64 -40,-42:20 -22,-20:8") - Poly("-14,-24:4 14,-24:4 18,-54:4 2,-54:4")
            - Poly("-20,-32:4 -6,-54:4 -34,-54:5") , 9, 1.4f);
        p.AxeBit(Forged, Honed, "-56,-62 -66,-90", "27,-62 33,-92", 7, 9, 0.6f);
        p.Plate(Forged, Poly("-14,12 12,12 20,44:1 16,44 -2,26:8 -14,23:3"), 9, 1.4f); // pry bar
        p.Cheeks(Forged, Poly("-22,-24:3 20,-24:3 17,20:4 -18,20:4"), 9.5f, 12.4f, 1); // straps around the haft
        foreach (var x in new[] { -11f, 10f }) { p.Screw(Hardware, x, 0, 12.2f, 3); p.Screw(Hardware, x, 0, -12.2f, 3); }
        p.Socket("HAFT", 0, 0);
    }

    // A crescent edge.
    private static void Crescent(Part p)
    {
        Eye(p);
        p.AxeBit(Forged, Honed, "-15,-15 -13,-46:24 -40,-62:30 -92,-64", "15,-15 13,-46:20 28,-60:30 54,-62", 44, 17, 0.22f);
        p.Plate(Forged, Poly("-12,17 12,17 6,30:2 0,40:1 -6,30:2"), 12, 3);
    }

    /// <summary>Two plates fill the head's eye beside a thin steel haft; rivets go through all three.</summary>
    private static void Filler(Part p)
    {
        p.Slab(Rubber, Slot(0, 0, 30.4f, 19.2f, 90), -20.6f, 20.6f, 0.8f, Face.Front);
        foreach (var y in new[] { -7f, 7f }) p.Slab(Hardware, Circle(0, y, 2.4f, 16), 19, 21.2f, 0.4f, Face.Front);
    }

    private static void Wrapped(Part p)
    {
        Filler(p);
        var tang = Poly("30,13:3 30,-13:3 -20,-11 -300,-12:10 -340,-16:8 -340,14:8 -300,12:10 -20,11");
        p.Plate(Forged, tang - Circle(-326, -1, 5) - Slot(-50, 0, 40, 8), 8, 1.6f);
        p.RibbedLoft(Cord, 2, 6, 0.6f, new Ring(-306, 0, 90, 14.6f, 9, 2.6f), new Ring(-220, 0, 90, 15, 10, 2.6f), new Ring(-110, 0, 90, 14, 9, 2.6f));
        for (var x = -296f; x < -112; x += 18)
            foreach (var lean in new[] { 38f, -38f }) p.Cheeks(Cord, Slot(x, 0, 28, 6, lean), 8, 11.6f + lean * 0.004f, 1.5f);
        p.Socket("hand", -250, 0);
    }

    private static void Steel(Part p)
    {
        Filler(p);
        var haft = Poly("30,13:3 30,-13:3 -30,-11:30 -180,-12:40 -290,-12:40 -350,-20:8 -352,16:8 -290,12:40 -30,11:30");
        p.Plate(Forged, haft - Slot(-58, 0, 44, 8).Repeat(3, -56) - Circle(-338, -2, 5), 9, 2.2f);
        p.Cheeks(Stippled, Poly("-206,10:5 -326,11:5 -328,-13:5 -296,-11:20 -206,-10:5") - Circle(-222, 0, 3.6f) - Circle(-310, -1, 3.6f), 4, 10.4f, 2.6f);
        foreach (var x in new[] { -222f, -310f }) { p.Screw(Hardware, x, -0.5f, 7, 3.2f); p.Screw(Hardware, x, -0.5f, -7, 3.2f); }
        p.Socket("hand", -265, 0);
    }

    private static void Short(Part p)
    {
        p.Loft(Walnut, 3, new Ring(30, 0, 90, 15, 9), new Ring(16, 0, 90, 14.4f, 9), new Ring(-60, 1, 90, 13, 9.4f), new Ring(-140, 3, 88, 14, 10.4f),
            new Ring(-200, 1, 92, 13.4f, 10.4f), new Ring(-244, -6, 102, 17, 11.4f), new Ring(-262, -12, 106, 20, 11.4f));
        p.Pin(TrenchBrass, -240, -5, 4, 23.4f);
        p.Socket("hand", -190, 0);
    }

    // Turned rings, a checkered hold and a brass cap.
    private static void Carved(Part p)
    {
        var dark = Walnut with { Rgb = 0xFF3E2415 };
        p.Loft(dark, 3, new Ring(32, 0, 90, 15, 9), new Ring(18, 0, 90, 14.4f, 9), new Ring(-90, 0, 90, 13, 9), new Ring(-200, 0, 90, 14, 10),
            new Ring(-334, 0, 90, 14.4f, 10.4f));
        foreach (var x in new[] { -40f, -52f, -64f, -182f, -306f }) p.Loft(dark, 1.6f, new Ring(x, 0, 90, 15.8f, 11.4f), new Ring(x - 5, 0, 90, 15.8f, 11.4f));
        p.Loft(WalnutChecker, 1.4f, new Ring(-192, 0, 90, 14.8f, 10.8f), new Ring(-302, 0, 90, 15.2f, 11.2f));
        foreach (var x in new[] { -84f, -112f, -140f }) p.Cheeks(TrenchBrass, Circle(x, 0, 7.4f, 4), 8, 9.9f, 0.3f); // inlaid diamonds
        p.Loft(TrenchBrass, 3, new Ring(-332, 0, 90, 16, 12), new Ring(-350, 0, 90, 16, 12));
        p.Socket("hand", -250, 0);
    }

    private static void Straight(Part p)
    {
        p.Loft(Hickory, 3, new Ring(34, 0, 90, 15, 9), new Ring(18, 0, 90, 14.4f, 9), new Ring(-60, 0, 90, 13, 9), new Ring(-200, -1, 90, 13.4f, 9.4f),
            new Ring(-300, -2, 90, 14.4f, 10.4f), new Ring(-338, -5, 90, 18, 11), new Ring(-352, -8, 90, 19, 11));
        p.Slab(Hardware, Slot(0, 0, 19, 2, 90), 36, 37.4f, 0.2f, Face.Front); // wedge
        p.Socket("hand", -280, 0);
    }
}
