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
        ["IRON_FIXED"] = p => Fixed(p, 0),
        ["IRON_CANTED"] = p => Fixed(p, 45),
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

    /// <summary>Machined in one piece. Canted ones lean to the right, for a gun held aslant under a scope.</summary>
    private static void Fixed(Part p, float lean)
    {
        Stand(p, lean, () =>
        {
            p.Plate(Parkerised, Poly("-12,0 14,0 10,10:4 7,17:1 -5,17:1 -7,10:4"), 19, 1.2f, new Pocket(Slot(1, 9, 9, 5), 1, 0));
            p.Slab(Parkerised, Circle(0, Line, 8.6f) - Circle(0, Line, 2.6f), -5, 7, 0.8f, Face.Front);
            p.Knob(Hardware, 1, 10, 9, 5.4f, 6, 90);
            p.Socket("aim", -7, Line);
        });
        p.Companion("frontSight", front => Stand(front, lean, () =>
        {
            front.Plate(Parkerised, Poly("-14,0 12,0 7,14:6 5,20:1 -4,20:1 -8,14:6"), 9, 1);
            front.Slab(Parkerised, Circle(0, Line, 11) - Circle(0, Line, 8.8f), -4, 4, 0.7f, Face.Front);
            front.Slab(Hardware, Circle(0, 0, 1.1f, 10), 12, Line, 0.3f, Face.Top);
        }));
    }

    private static void Stand(Part p, float lean, Action draw)
    {
        p.Clamp(Parkerised, -13, 13, 3);
        p.At(0, lean > 0 ? -2 : 0, lean > 0 ? 8 : 0, draw, roll: lean);
    }
}
