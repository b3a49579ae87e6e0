using Tolerance.Engine.Geometry;
using static Tolerance.Content.Guns.GunMaterials;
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
        ["IRON_FOLD"] = p => Folding(p),
        ["IRON_FIXED"] = p => Fixed(p, 0),
        ["IRON_CANTED"] = p => Fixed(p, 45),
    };

    /// <summary>The design of a pair of folding sights. Both outlines are seen along the barrel, from the rail up.</summary>
    /// <param name="Material">Material of bases and leaves.</param>
    /// <param name="Thickness">Thickness of the leaves.</param>
    internal sealed record Leaves(Substance Material, float Foot, float Thickness, Shape Rear, Shape Front);

    private static Shape Hole(float radius = 5.4f) => Circle(0, Line, radius, 16);

    internal static readonly Func<Leaves>
        Plates = () => new(Parkerised, 24, 4, Poly("-9,1:2 9,1:2 4.8,10:4 4.4,19 -4.4,19 -4.8,10:4") + Circle(0, Line, 8.4f) - Hole(),
            Poly("-9,1:2 9,1:2 10,33:1 7.4,33:1 6,17:4 -6,17:4 -7.4,33:1 -10,33:1")),
        Slim = () => new(Parkerised, 20, 3, Poly("-6.4,1:1 6.4,1:1 3,9:4 3,20 -3,20 -3,9:4") + Circle(0, Line, 7.6f) - Hole(),
            Poly("-6.4,1:1 6.4,1:1 3.4,9:4 3.4,16 -3.4,16 -3.4,9:4") + Circle(0, Line, 9.4f) - Circle(0, Line, 7.4f)),
        Moulded = () => new(Polymer, 30, 6.4f,
            Poly("-10.6,1:2 10.6,1:2 10.6,11:5 7.4,17:4 7.4,32:5 -7.4,32:5 -7.4,17:4 -10.6,11:5") - Hole() - Slot(0, 9, 9, 3.4f),
            Poly("-10.6,1:2 10.6,1:2 12,22:8 9,33:1.6 6.6,32:1 7.6,22:6 5,15:4 -5,15:4 -7.6,22:6 -6.6,32:1 -9,33:1.6 -12,22:8")),
        Hooded = () => new(Parkerised, 26, 5, Rect(-8.4f, 1, 16.8f, 32, 8) - Hole() - Slot(-4.6f, 10, 8, 2.4f, 90) - Slot(4.6f, 10, 8, 2.4f, 90),
            Poly("-7,1:1 7,1:1 5,15 -5,15") + Circle(0, Line, 10) - Circle(0, Line, 7.8f) - Slot(0, 8, 6, 3, 90)),
        Horned = () => new(Parkerised, 26, 4.4f,
            Poly("-11,1:1 11,1:1 8,14:3 8.6,30:1 6,33:1 -6,33:1 -8.6,30:1 -8,14:3") - Hole() - Poly("-4,6:1 4,6:1 2,14:1 -2,14:1"),
            Poly("-11,1:1 11,1:1 9,12:4 13,33:0.8 10.6,33:0.8 5,16:2 -5,16:2 -10.6,33:0.8 -13,33:0.8 -9,12:4")),
        Braced = () => new(Anodised, 32, 5.4f,
            Poly("-10,1:2 10,1:2 10,20:2 6,33:2 -6,33:2 -10,20:2") - Hole() - Poly("-6.6,6:1.4 6.6,6:1.4 6.6,14:1.4 -6.6,14:1.4"),
            Poly("-10,1:2 10,1:2 10,29:3 7,33:1 7,17:3 -7,17:3 -7,33:1 -10,29:3"));

    public static void Folding(Part p) => Folding(p, Plates());

    public static void Folding(Part p, Leaves leaves)
    {
        FoldingRear(p, leaves);
        p.Companion("frontSight", front =>
        {
            Foot(front, leaves);
            front.Moving(Moves.SightFold, 0, 3, Travel.Turn(88), () => front.At(0, -3, 0, () =>
            {
                front.Slab(leaves.Material, leaves.Front, -leaves.Thickness / 2, leaves.Thickness / 2, 0.6f, Face.Front);
                if (!Detail.IsCoarse) front.Slab(Hardware, Circle(0, 0, 2.4f, 12), 15, 17.6f, 0.3f, Face.Top);
                front.Slab(Hardware, Circle(0, 0, 0.95f, 10), 8, Line, 0.2f, Face.Top);
            }));
        });
    }

    public static void FoldingRear(Part p, Leaves leaves)
    {
        Foot(p, leaves);
        p.Moving(Moves.SightFold, 0, 3, Travel.Turn(-88), () => p.At(0, -3, 0, () =>
        {
            p.Slab(leaves.Material, leaves.Rear, -leaves.Thickness / 2, leaves.Thickness / 2, 0.6f, Face.Front);
            // aperture
            p.Slab(leaves.Material, Circle(0, Line, 6.2f, 20) - Hole(4.6f), -leaves.Thickness / 2 - 0.7f, -leaves.Thickness / 2 + 1, 0.4f, Face.Front);
            // Windage
            if (!Detail.IsCoarse) p.At(0, 8, 10, () =>
            {
                p.Slab(Hardware, Fittings.Knurled(4.6f, 12), 0, 3, 0.4f);
                p.Slab(Hardware, Circle(0, 0, 1.6f, 12), 2.4f, 3.6f, 0.3f);
            });
        }));
        p.Peep(0, Line);
    }

    // Clamped to the rail, with a hinge between two ears.
    private static void Foot(Part p, Leaves leaves)
    {
        var half = leaves.Foot / 2;
        p.Slab(leaves.Material, Poly("-13,-6:1 13,-6:1 13,0:2 11,2.6:1 -11,2.6:1 -13,0:2"), -half + 0.2f, half + 0.2f, 0.8f, Face.Front);
        p.Cheeks(leaves.Material, Poly("-5,0 5,0 4.4,5:2.6 -4.4,5:2.6"), 10.8f, 13.4f, 0.7f);
        p.Slab(Hardware, Circle(0, 3, 1.8f, 12), -14, 14, 0.4f);
        p.Slab(Hardware, Circle(half - 6, -3.4f, 2.6f, 6), -14.4f, 13.6f, 0.5f);
    }

    /// <summary>
    /// Machined plates without a hinge: under an optic the two rings are only lowered into their stands, or they would end up inside a long scope. The canted
    /// version leans right, as a backup beside a scope.
    /// </summary>
    private static void Fixed(Part p, float lean)
    {
        Stand(p, lean, () =>
        {
            p.Plate(Parkerised, Poly("-12,0 14,0 10,10:4 7,17:1 -5,17:1 -7,10:4"), 19, 1.2f, new Pocket(Slot(1, 9, 9, 5), 1, 0));
            Lowered(p, -17, () => p.Slab(Parkerised, Circle(0, Line, 8.6f) - Circle(0, Line, 5.2f), -4.6f, 6.6f, 0.8f, Face.Front));
            p.Knob(Hardware, 1, 10, 9, 5.4f, 6, 90);
            p.Peep(-7, Line);
        });
        p.Companion("frontSight", front => Stand(front, lean, () =>
        {
            front.Plate(Parkerised, Poly("-14,0 12,0 7,14:6 5,20:1 -4,20:1 -8,14:6"), 9, 1);
            Lowered(front, -8, () =>
            {
                front.Slab(Parkerised, Circle(0, Line, 11) - Circle(0, Line, 8.8f), -4, 4, 0.7f, Face.Front);
                front.Slab(Hardware, Circle(0, 0, 1.1f, 10), 12, Line, 0.3f, Face.Top);
            });
        }));

        void Lowered(Part part, float by, Action ring)
        {
            if (lean > 0) ring();
            else part.Moving(Moves.SightFold, 0, 0, Travel.Slide(0, by), ring);
        }
    }

    private static void Stand(Part p, float lean, Action draw)
    {
        p.Clamp(Parkerised, -13, 13, 3);
        p.At(0, lean > 0 ? -2 : 0, lean > 0 ? 13 : 0, draw, roll: lean); // canted ones look past the widest optic
    }
}
