using Tolerance.Engine.Geometry;
using static Tolerance.Content.Guns.Shelf;
using static Tolerance.Engine.Geometry.Shape;

namespace Tolerance.Content.Guns.Shared;

/// <summary>Stocks on a buffer tube. The socket is the receiver's rear face on the tube's axis.</summary>
internal static class Stocks
{
    public static readonly Dictionary<string, Action<Part>> All = new()
    {
        ["STOCK_SLIDE"] = Sliding,
        ["STOCK_TUBE"] = Bare,
        ["STOCK_SKELETON"] = Skeleton,
        ["STOCK_FIXED"] = Fixed,
        ["STOCK_MATCH"] = Match,
    };

    private static void BufferTube(Part p, float length)
    {
        p.Lathe(Anodised, $"{-length},0 {-length},14.6:2 -12,14.6 -12,0");
        p.Slab(Hardware, Circle(0, 0, 18.4f) - Rect(-1.6f, -20, 3.2f, 3.6f) - Rect(-1.6f, 16.4f, 3.2f, 3.6f) - Rect(-20, -1.6f, 3.6f, 3.2f) - Rect(16.4f, -1.6f, 3.6f, 3.2f),
            -11, -3, 0.7f, Face.Front);
        p.Slab(Hardware, Circle(0, 0, 17) + Rect(-7, -24, 14, 20, 2), -3, 0.5f, 0.6f, Face.Front);
    }

    private static void Sliding(Part p)
    {
        BufferTube(p, 178);
        p.Moving(Moves.Stock, 0, 0, Travel.Slide(25), () =>
        {
            var outline = Poly("-78,19:4 -190,19:5 -194,-20 -190,-112:4 -172,-112:5 -124,-36:16 -80,-27:5");
            p.Plate(Polymer, outline - Poly("-177,-35:5 -138,-35:6 -172,-90:6 -177,-98:2"), 36, 5,
                new Pocket(Poly("-92,4:3 -178,4:3 -178,-20:4 -134,-20:6 -92,-16:4"), 1.2f, 0));
            p.Cheeks(Polymer, Rect(-168, -2.5f, 62, 2.4f, 1).Repeat(3, 0, -5.5f), 16, 17.6f, 0.6f);
            p.Lathe(Polymer, "-190,0 -190,19:3 -74,19:3 -74,0");
            p.Plate(Polymer, Poly("-126,-30 -94,-25 -90,-33:3 -122,-39:4"), 15, 2);                                 // length lever
            p.Slab(Hardware, Circle(-108, -10, 5.4f), 15, 18.8f, 0.6f, Face.Side, new Pocket(Circle(-108, -10, 3.8f), 3)); // sling socket
            p.ButtPad(-191, 19, -113, 35);
        });
    }

    private static void Skeleton(Part p)
    {
        BufferTube(p, 150);
        var frame = Poly("-20,-18:2 -60,-22 -176,-104:6 -192,-104:4 -192,19:4 -150,19:3 -146,14 -20,14") - Poly("-86,-28:4 -178,-93:6 -182,-28:5");
        p.Plate(Anodised, frame, 20, 2.4f, new Pocket(Slot(-168, 2, 30, 8), 2, 0), new Pocket(Slot(-110, -2, 60, 8), 1.4f, 0));
        p.Plate(Polymer, Poly("-62,16:4 -172,16:6 -172,27:6 -70,27:10"), 34, 5);
        foreach (var x in new[] { -84f, -150f }) p.Screw(Hardware, x, 21, 17);
        p.ButtPad(-191, 21, -106, 30);
    }

    private static void Fixed(Part p)
    {
        p.Lathe(Hardware, "-8,0 -8,17:1 0,17:1 0,0");
        p.Loft(Polymer, 3, new Ring(-8, -2, 90, 17, 16, 2.4f), new Ring(-50, -8, 90, 23, 18, 2.5f), new Ring(-120, -24, 92, 39, 19, 2.7f), new Ring(-222, -47, 92, 62, 20, 3));
        p.Slab(Hardware, Poly("-106,-48 -126,-52 -121,-70:3 -112,-69:3") - Circle(-116.5f, -65, 2), -2, 2, 0.6f);
        p.ButtPad(-223, 16, -110, 39);
    }

    private static void Bare(Part p)
    {
        BufferTube(p, 174);
        p.Lathe(Rubber, "-178,0 -178,15:4 -172,19:3 -40,19:3 -36,15.4 -36,0");
        for (var x = -160; x < -50; x += 12) p.Slab(Rubber, Circle(0, 0, 19.6f, 36), x, x + 7, 1.6f, Face.Front);
    }

    // Everything adjusts: cheek, length, height, each with its wheel.
    private static void Match(Part p)
    {
        BufferTube(p, 150);
        var body = Poly("-30,16:4 -214,16:3 -214,-20 -206,-96:10 -190,-100:8 -128,-42:24 -34,-22:6");
        p.Plate(Polymer, body - Poly("-196,-36:6 -146,-36:8 -188,-78:8"), 34, 4.5f, new Pocket(Poly("-60,8:3 -196,8:3 -196,-22:5 -130,-24:6 -60,-12:5"), 1.4f, 0));
        p.Plate(Polymer, Poly("-70,22:5 -190,22:5 -184,40:8 -82,40:12"), 38, 7);                       // cheek piece on two posts
        foreach (var x in new[] { -98f, -162f }) p.At(x, 0, 0, () => p.Slab(Hardware, Circle(0, 0, 4), 10, 26, 0.4f, Face.Top));
        p.Knob(Hardware, -130, -4, 15, 10, 9, 90); p.Knob(Hardware, -130, -4, -15, 10, 9, -90);
        p.Plate(Hardware, Rect(-224, -60, 14, 60, 2), 12, 1);                                            // pad carrier
        p.Knob(Hardware, -203, -56, 8, 8, 13, 90);
        p.Plate(Polymer, Poly("-218,26:3 -226,26:3 -226,-112:4 -218,-112:4"), 38, 2);
        p.ButtPad(-227, 27, -114, 41);
    }
}
