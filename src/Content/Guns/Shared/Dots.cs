using Tolerance.Engine.Geometry;
using static Tolerance.Content.Guns.Shelf;
using static Tolerance.Engine.Geometry.Shape;

namespace Tolerance.Content.Guns.Shared;

/// <summary>Sights with a dot at infinity. The socket is the rail's upper face, the middle of the clamp.</summary>
internal static class Dots
{
    public static readonly Dictionary<string, Action<Part>> All = new()
    {
        ["DOT_TUBE"] = Tube,
        ["DOT_WINDOW"] = Window,
    };

    private static void Tube(Part p) => p.At(-22, 0, 0, () =>
    {
        p.Slab(Anodised, Poly("-13,-5:1 -13,3:1 -8,6:2 -8,22 8,22 8,6:2 13,3:1 13,-5:1"), 4, 40, 1, Face.Front);
        p.Slab(Anodised, Rect(9, 8, 26, 8, 3), -8.7f, 8.7f, 0.4f);
        p.Screw(Hardware, 13, -0.5f, 13.5f, 3.6f); p.Screw(Hardware, 31, -0.5f, 13.5f, 3.6f);
        p.At(0, 36, 0, () =>
        {
            p.At(-10, 0, 0, () => p.Wrap(Anodised, Circle(0, 0, 17, 40), 64, 2.6f, 0.9f));
            p.At(6, 0, 0, () => p.Wrap(Anodised, Circle(0, 0, 18.6f, 40), 30, 3, 1));
            p.At(-12, 0, 0, () => p.Wrap(Rubber, Circle(0, 0, 18, 40), 9, 3.2f, 1));
            p.At(47, 0, 0, () => p.Wrap(Anodised, Circle(0, 0, 18, 40), 9, 3.2f, 1));
            p.Slab(Anodised, Circle(21, 0, 8.4f), 14, 23, 1);
            p.Slab(Hardware, Circle(21, 0, 7.6f), 22, 28, 0.9f, Face.Side, new Pocket(Rect(15, -0.7f, 12, 1.4f), 1));
            p.At(21, 0, 0, () => p.Slab(Anodised, Circle(0, 0, 7.6f), 16, 24, 1, Face.Top));
            p.Lens(-4, 0, 14.6f); p.Lens(48, 0, 14.6f, Glass.Dot);
            p.Socket("aim", -12, 0);
        });
    });

    private static void Window(Part p) => p.At(-30, 0, 0, () =>
    {
        p.Slab(Anodised, Poly("0,-5:2 70,-5:2 70,12:3 52,17:3 0,17:3"), -14, 14, 2, Face.Side, new Pocket(Rect(6, 0, 34, 10, 2), 0.8f));
        p.Marking(White, "ON  OFF", 9, 3.4f, 13.3f, 3);
        p.Slab(Anodised, Rect(-19, 12, 38, 38, 5) - Rect(-14.5f, 18, 29, 26, 5), 22, 58, 1.2f, Face.Front);
        p.Cheeks(Anodised, Poly("26,20:2 54,20:2 50,44:3 30,44:3"), 18, 20.4f, 0.8f);
        p.Screw(Hardware, 12, -1, 14, 3.4f); p.Screw(Hardware, 58, 2, 14, 3.4f);
        p.Window(44, 31, 29, 26, 5, Glass.Dot);
        p.Socket("aim", 22, 31);
    });
}
