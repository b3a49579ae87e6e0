using Tolerance.Engine.Geometry;
using static Tolerance.Content.Guns.Shelf;
using static Tolerance.Engine.Geometry.Shape;

namespace Tolerance.Content.Guns.Kits;

/// <summary>A fighting knife, point ahead and edge down. The guard stands at x = 0.</summary>
internal static class COMBATKNIFE
{
    private static readonly Substance Dark = new(0xFF4A4C50, 0.55f, 0.5f, Depth: 0.7f), Honed = new(0xFFC4C7CA, 0.5f, 0.4f, Grain.Brushed, 0.5f), Leather = new(0xFF5A3019, 0, 0.5f, Grain.Fine, 1.4f);

    public static readonly GunKit Kit = new("COMBATKNIFE")
    {
        { "BLADE", "CLIP", Clip },
        { "HILT", "LEATHER", Washers },
    };

    private static void Blade(Part p, params Edges.Line[] lines)
    {
        p.Ground(lines);
        p.Plate(Dark, Rect(-8, -12, 11, 24, 1), 4.6f, 0.4f);
        p.Socket("HILT", 0, 0);
    }

    private static void Clip(Part p)
    {
        // The back runs straight, then dips to the point; a groove lightens the flat.
        Blade(p, new("0,15 112,15 138,9:40 176,-1", 4.8f, Dark), new("0,10 104,10 106,10 176,-1", 4.8f, Dark), new("0,7 98,7 108,7 176,-1", 3, Dark), new("0,4 104,4 106,4 176,-1", 4.8f, Dark),
            new("0,-4 108,-4 140,-3:30 176,-1", 4.4f, Honed), new("0,-15 8,-15 118,-15 152,-11:50 176,-1", 0, Honed));
        p.Marking(Engraved, "RW", 8, 5.4f, 2.42f, 3);
    }

    private static void Washers(Part p)
    {
        p.Slab(Dark, Slot(0, 0, 44, 13, 90).Move(0, 1), -6, 0, 1.4f, Face.Front);
        p.RibbedLoft(Leather, 2, 5.2f, 0.7f, new Ring(-112, 0, 90, 13.4f, 10.4f, 2.3f), new Ring(-92, 0, 90, 14, 11, 2.3f), new Ring(-60, 0, 90, 15.6f, 12, 2.3f), new Ring(-30, 0, 90, 14, 11, 2.3f), new Ring(-8, 0, 90, 13.4f, 10.6f, 2.3f));
        p.Slab(Dark, Slot(0, 0, 31, 25, 90), -126, -113, 2.4f, Face.Front);
        p.Slab(Hardware, Circle(0, 0, 3), -128, -124, 0.6f, Face.Front);
        p.Socket("hand", -58, 0);
    }
}
