using Tolerance.Engine.Geometry;
using static Tolerance.Content.Guns.Shelf;
using static Tolerance.Engine.Geometry.Shape;

namespace Tolerance.Content.Guns.Shared;

/// <summary>
/// Pairs of sights on the top rail. The rear one stands at the gun's IRON_SIGHT socket, the front one at "frontSight",
/// which must be as high. The line of sight is 24 mm above the rail.
/// </summary>
internal static class IronSights
{
    private const float Line = 24;

    public static readonly Dictionary<string, Action<Part>> All = new()
    {
        ["IRON_FOLD"] = Folding,
    };

    private static void Folding(Part p)
    {
        Foot(p);
        p.Moving(Moves.SightFold, 0, 3, Travel.Turn(-88), () => p.At(0, -3, 0, () =>
        {
            p.Slab(Parkerised, Poly("-9,1:2 9,1:2 8,33:7 -8,33:7") - Circle(0, Line, 2.2f) - Rect(-3, 8, 6, 7, 1.5f), -2, 2, 0.7f, Face.Front);
            p.At(0, 8, 12, () => p.Slab(Hardware, Circle(0, 0, 5), -3, 1, 0.7f));
        }));
        p.Socket("aim", 0, Line);
        p.Companion("frontSight", front =>
        {
            Foot(front);
            front.Moving(Moves.SightFold, 0, 3, Travel.Turn(88), () => front.At(0, -3, 0, () =>
            {
                front.Slab(Parkerised, Poly("-9,1:2 9,1:2 10,33:1 7.4,33:1 6,17:4 -6,17:4 -7.4,33:1 -10,33:1"), -3, 3, 0.8f, Face.Front);
                front.Slab(Hardware, Circle(0, 0, 1.1f, 10), 8, Line, 0.3f, Face.Top);
            }));
        });
    }

    private static void Foot(Part p)
    {
        p.Slab(Parkerised, Rect(-12, -5, 24, 8, 1.5f), -12, 12, 1);
        p.Slab(Hardware, Circle(0, -2, 3.4f), -14, 14, 0.6f);
    }
}
