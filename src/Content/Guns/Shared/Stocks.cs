using Tolerance.Engine.Geometry;
using static Tolerance.Content.Guns.GunMaterials;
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
        // Guide rail with adjustment notches
        if (!Detail.IsCoarse)
        {
            var notches = Circle(-length + 26, -17.4f, 2.6f, 16).Repeat((int)(length - 60) / 20, 20);
            p.Plate(Anodised, Rect(-length + 14, -17, length - 34, 5, 1.4f) - notches, 8, 0.8f);
        }
        var nut = Circle(0, 0, 18.4f)
            - Rect(-1.6f, -20, 3.2f, 3.6f) - Rect(-1.6f, 16.4f, 3.2f, 3.6f) - Rect(-20, -1.6f, 3.6f, 3.2f) - Rect(16.4f, -1.6f, 3.6f, 3.2f);
        p.Slab(Hardware, nut, -11, -3, 0.7f, Face.Front);
        p.Slab(Hardware, Circle(0, 0, 17) + Rect(-7, -24, 14, 20, 2), -3, 0.5f, 0.6f, Face.Front);
    }

    /// <summary>A buffer tube with a stock that slides on it.</summary>
    private static void Slides(Part p, Action draw)
    {
        BufferTube(p, 178);
        p.Moving(Moves.Stock, 0, 0, Travel.Slide(25), draw);
    }

    private static void Sliding(Part p) => Slides(p, () =>
    {
        // A sleeve around the tube and a frame below it that ends in the butt.
        var outline = Poly("-78,19:4 -188,19:6 -194,6:20 -192,-112:4 -174,-112:6 -128,-40:18 -104,-30:8 -80,-27:5");
        p.Plate(Polymer, outline - Poly("-178,-35:5 -146,-35:7 -172,-82:5 -178,-92:2"), 33, 3.6f,
            new Pocket(Poly("-92,4:3 -176,4:3 -176,-20:5 -134,-20:7 -92,-16:4"), 1.4f, 0));
        p.Cheeks(Polymer, Rect(-168, -2.5f, 62, 2.2f, 1).Repeat(3, 0, -5.5f), 14.4f, 16.2f, 0.6f);
        p.Loft(Polymer, 3, Fittings.StockSection(-190, 21, -19, 18.6f, 2.6f), Fittings.StockSection(-130, 20.4f, -19, 19, 2.4f),
            Fittings.StockSection(-76, 19, -18.6f, 18.6f, 2.2f));
        p.Plate(Polymer, Poly("-126,-30 -94,-25 -90,-33:3 -122,-39:4"), 15, 2); // length lever
        p.Slab(Hardware, Circle(-108, -10, 5.4f), 14, 17.4f, 0.6f, Face.Side, new Pocket(Circle(-108, -10, 3.8f), 3)); // sling socket
        p.Plate(Hardware, Poly("-176,-100 -188,-100 -188,-106 -178,-106") - Rect(-186, -104, 7, 2.4f), 35, 0.5f);
        p.ButtPad(-191, 20, -113, 33);
    });

    /// <summary>Little more than a sleeve with a curved hook below it, for short guns.</summary>
    internal static void Hooked(Part p) => Slides(p, () =>
    {
        p.Loft(Polymer, 3, Fittings.StockSection(-184, 20, -19, 17.4f, 3), Fittings.StockSection(-120, 19.4f, -19, 18.4f, 2.6f),
            Fittings.StockSection(-70, 18.4f, -18.4f, 18.4f, 2.2f));
        var hook = Poly("-166,-12 -112,-12 -118,-24:10 -158,-40:24 -172,-74:20 -174,-98:4 -192,-98:5 -190,-12");
        p.Plate(Polymer, hook, 22, 4, new Pocket(Slot(-182, -64, 44, 5, 88), 1.6f, 0));
        p.Cheeks(Stippled, Poly("-84,8:3 -170,9:3 -170,-8:3 -84,-8:3"), 16.6f, 18.9f, 1.2f);
        p.Plate(Anodised, Poly("-110,-16 -78,-14 -76,-24:3 -104,-27:3"), 12, 1.6f);
        foreach (var z in new[] { -17.8f, 17.8f }) p.Screw(Hardware, -178, 2, z, 2.6f);
        p.ButtPad(-187, 21, -99, 28);
    });

    /// <summary>An angular stock with a wide cheek weld and battery compartments.</summary>
    internal static void Broad(Part p) => Slides(p, () =>
    {
        var outline = Poly("-70,17:3 -192,17:4 -198,-4 -194,-116:4 -176,-116:4 -160,-62:3 -118,-34:3 -74,-28:3");
        p.Plate(Polymer, outline , 30, 3.4f, new Pocket(Poly("-184,-46:3 -158,-46:3 -178,-92:3 -184,-102:2"), 3, 0));
        p.Loft(Polymer, 3, new Ring(-192, 6, 90, 15, 24, 4), new Ring(-84, 6, 90, 14, 23, 4), new Ring(-70, 4, 90, 13, 18, 3.4f)); // cheeks
        p.Cheeks(Anodised, Poly("-88,-11:1.4 -182,-11:1.4 -178,-18:1.4 -92,-18:1.4"), 14, 16.4f, 0.8f);
        // lids of the battery tubes
        foreach (var z in new[] { -17f, 17f }) p.At(0, 6, z, () => p.Lathe(Anodised, "-195.5,0 -195.5,6.4:1 -188,6.4 -188,0", 20));
        p.Cheeks(Polymer, Poly("-110,-24:1 -118,-24:1 -150,-56:1 -144,-60:1").Repeat(3, -11, 0) & outline.Grow(-5), 14, 16, 0.6f);
        p.Plate(Bronze, Poly("-122,-32 -88,-26 -84,-35:3 -118,-41:3"), 14, 1.6f);
        p.ButtPad(-194, 18, -117, 31);
    });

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
        p.Loft(Polymer, 3, new Ring(-8, -2, 90, 17, 16, 2.4f), new Ring(-50, -8, 90, 23, 18, 2.5f), new Ring(-120, -24, 92, 39, 19, 2.7f),
            new Ring(-222, -47, 92, 62, 20, 3));
        p.Slab(Hardware, Poly("-106,-48 -126,-52 -121,-70:3 -112,-69:3") - Circle(-116.5f, -65, 2), -2, 2, 0.6f);
        p.ButtPad(-223, 16, -110, 39);
    }

    private static void Bare(Part p)
    {
        BufferTube(p, 174);
        p.Lathe(Rubber, "-178,0 -178,15:4 -172,19:3 -40,19:3 -36,15.4 -36,0");
        for (var x = -160; x < -50; x += 12) p.Slab(Rubber, Circle(0, 0, 19.6f, 36), x, x + 7, 1.6f, Face.Front);
    }

    // Adjustable cheek piece, length of pull and pad height, each with a thumb wheel.
    private static void Match(Part p)
    {
        BufferTube(p, 150);
        var body = Poly("-30,16:4 -214,16:3 -214,-20 -206,-96:10 -190,-100:8 -128,-42:24 -34,-22:6");
        p.Plate(Polymer, body - Poly("-196,-36:6 -146,-36:8 -188,-78:8"), 34, 4.5f,
            new Pocket(Poly("-60,8:3 -196,8:3 -196,-22:5 -130,-24:6 -60,-12:5"), 1.4f, 0));
        p.Plate(Polymer, Poly("-70,22:5 -190,22:5 -184,40:8 -82,40:12"), 38, 7); // cheek piece on two posts
        foreach (var x in new[] { -98f, -162f }) p.At(x, 0, 0, () => p.Slab(Hardware, Circle(0, 0, 4), 10, 26, 0.4f, Face.Top));
        p.Knob(Hardware, -130, -4, 15, 10, 9, 90); p.Knob(Hardware, -130, -4, -15, 10, 9, -90);
        p.Plate(Hardware, Rect(-224, -60, 14, 60, 2), 12, 1); // pad carrier
        p.Knob(Hardware, -203, -56, 8, 8, 13, 90);
        p.Plate(Polymer, Poly("-218,26:3 -226,26:3 -226,-112:4 -218,-112:4"), 38, 2);
        p.ButtPad(-227, 27, -114, 41);
    }
}
