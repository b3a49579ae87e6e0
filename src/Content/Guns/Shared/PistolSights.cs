using Tolerance.Engine.Geometry;
using static Tolerance.Content.Guns.GunMaterials;
using static Tolerance.Engine.Geometry.Shape;

namespace Tolerance.Content.Guns.Shared;

/// <summary>Optics for pistols and revolvers. They mount on the slide, or on the frame at the "bridge" socket.</summary>
internal static class PistolSights
{
    public static readonly Dictionary<string, Action<Part>> All = new()
    {
        ["PDOT_OPEN"] = Open,
        ["PDOT_CLOSED"] = Closed,
        ["PDOT_BRIDGE"] = p => p.Companion("bridge", Bridge),
        ["PSCOPE_2X"] = p => p.Companion("bridge", Scope),
    };

    private static void Open(Part p)
    {
        p.Slab(Anodised, Rect(-22, -12.4f, 45, 24.8f, 4), -1.5f, 7, 1.2f, Face.Top);
        p.Slab(Anodised, Poly("-10,6:1 -22,6:1 -22,8:1 -11,10:1"), -9, 9, 0.8f);
        var hood = Poly("-14,4:1 14,4:1 14,22:6 9,29:5 -9,29:5 -14,22:6") - Poly("-11,8:2 11,8:2 11,21:5 7,26:4 -7,26:4 -11,21:5");
        p.Slab(Anodised, hood, 10, 21, 0.9f, Face.Front);
        p.Cheeks(Anodised, Poly("-6,5 21,5 21,16 12,16:3"), 11.4f, 13.9f, 0.8f);
        p.Slab(Rubber, Circle(4, 4, 2.6f), 12, 14.6f, 0.5f); p.Slab(Rubber, Circle(4, 4, 2.6f), -14.6f, -12, 0.5f);
        foreach (var z in new[] { -8f, 8f })
            p.At(-4, 7, z, () => p.Slab(Hardware, Circle(0, 0, 2.2f, 12), -1, 0.6f, 0.2f, Face.Top, new Pocket(Circle(0, 0, 1.2f, 6), 0.5f)));
        p.Window(16, 16.8f, 22.4f, 18, 5, Glass.Dot);
        p.Socket("aim", -10, 16.8f);
    }

    private static void Closed(Part p)
    {
        p.Slab(Anodised, Rect(-24, -13, 48, 26, 3), -1.5f, 5, 1, Face.Top);
        p.At(-24, 0, 0, () => p.Wrap(Anodised, Rect(-15, 1, 30, 29, 5), 48, 2.6f, 1, (0, Slot(24, 10, 26, 3)), (180, Slot(24, 10, 26, 3))));
        p.Slab(Anodised, Rect(-23, -9, 46, 18, 2), 29.4f, 31, 0.6f, Face.Top);
        p.Slab(Hardware, Circle(-6, 17, 4.6f), 14, 17, 0.6f, Face.Side, new Pocket(Rect(-9.4f, 16.4f, 6.8f, 1.2f), 0.7f));
        p.Slab(Rubber, Circle(10, 18, 2.8f), -16.8f, -14, 0.6f); p.Slab(Rubber, Circle(0, 18, 2.8f), -16.8f, -14, 0.6f);
        p.Window(-20, 16, 24, 22, 3); p.Window(20, 16, 24, 22, 3, Glass.Dot);
        p.Socket("aim", -24, 16);
    }

    // A saddle over the gun. It clamps a fixed top; over a slide, a leg on the left carries it, as spent cases leave on the right.
    private static void Saddle(Part p)
    {
        p.Slab(Anodised, Rect(-22, -17.2f, 42, 34.4f, 2), 4.5f, 9, 1, Face.Top);
        p.Companion("bridgeClamp", clamp => clamp.Cheeks(Anodised, Poly("-22,8:2 20,8:2 18,-7:3 -20,-7:3"), 14.4f, 17.4f, 0.9f), optional: true);
        p.Companion("bridgeLeg", leg =>
        {
            leg.Slab(Anodised, Poly("-22,8:2 20,8:2 17,-20:3 15,-36:3 -9,-36:3 -17,-20:3") - Slot(0, -14, 20, 8), -17.4f, -14, 0.9f);
            foreach (var x in new[] { -4f, 10f }) leg.Screw(Hardware, x, -30, -17.4f, 2.6f);
        }, optional: true);
    }

    private static void Bridge(Part p)
    {
        Saddle(p);
        p.At(0, 25, 0, () =>
        {
            p.Slab(Anodised, Poly("-9,-17 9,-17 8,-10 -8,-10"), -16, 16, 0.8f, Face.Front);
            p.At(-25, 0, 0, () => p.Wrap(Anodised, Circle(0, 0, 15, 36), 50, 2.4f, 0.9f));
            p.Slab(Anodised, Circle(0, 0, 16.4f) - Circle(0, 0, 13), -10, 10, 0.9f, Face.Front);
            p.Knob(Anodised, 0, 15, 0, 6, 6); p.Knob(Anodised, 0, 0, 15, 6.4f, 7, 90);
            p.Lens(-20, 0, 12.7f); p.Lens(20, 0, 12.7f, Glass.Dot);
            p.Socket("aim", -25, 0);
        });
    }

    private static void Scope(Part p)
    {
        Saddle(p);
        p.Slab(Anodised, Rect(-26, -9.5f, 58, 19, 2), 6, 11, 0.8f, Face.Top); // bar that carries both rings
        p.At(0, 30, 0, () =>
        {
            Scopes.Tube(p, 180, 12.7f, 17, 16, 36, 8);
            foreach (var x in new[] { -24f, 18f })
                p.Slab(Anodised, Circle(0, 0, 16) + Rect(-8, -23, 16, 14) + Rect(-19, -4, 38, 8, 1), x, x + 12, 0.9f, Face.Front);
        });
    }
}
