using Tolerance.Engine.Geometry;
using static Tolerance.Content.Guns.Shelf;
using static Tolerance.Engine.Geometry.Shape;

namespace Tolerance.Content.Guns.Kits;

/// <summary>A throwing axe lying forward with its edge down; the haft's middle line is y = 0, the eye of the head x = 0.</summary>
internal static class TOMAHAWK
{
    private static readonly Substance Forged = new(0xFF515357, 0.55f, 0.52f, Depth: 2.2f), Honed = new(0xFFC4C7CA, 0.5f, 0.4f, Grain.Brushed, 0.5f);
    private static readonly Substance Hickory = new(0xFF86592F, 0, 0.45f, Grain.Wood, 1.1f);

    public static readonly GunKit Kit = new("TOMAHAWK")
    {
        { "HEAD", "BEARD", Bearded },
        { "HAFT", "HICKORY", Straight },
    };

    private static void Eye(Part p)
    {
        p.Slab(Forged, Poly("-14,-19:6 14,-19:6 14,19:8 -14,19:8") - Slot(0, 0, 30, 19, 90), -19, 19, 2, Face.Front);
        p.Socket("HAFT", 0, 0);
    }

    private static void Bearded(Part p)
    {
        Eye(p);
        p.Bit(Forged, Honed, "-17,-15 -15,-34:30 -24,-52:30 -66,-78 -72,-92", "17,-15 18,-40:60 26,-76 32,-96", 8, 20);
        p.Plate(Forged, Poly("-14,17 14,17 12,28:3 -12,28:3"), 18, 3);
    }

    private static void Straight(Part p)
    {
        p.Loft(Hickory, 3, new Ring(34, 0, 90, 15, 9), new Ring(18, 0, 90, 14.4f, 9), new Ring(-60, 0, 90, 13, 9), new Ring(-200, -1, 90, 13.4f, 9.4f), new Ring(-300, -2, 90, 14.4f, 10.4f), new Ring(-338, -5, 90, 18, 11), new Ring(-352, -8, 90, 19, 11));
        p.Slab(Hardware, Slot(0, 0, 19, 2, 90), 36, 37.4f, 0.2f, Face.Front);                    // wedge
        p.Socket("hand", -280, 0);
    }
}
