using Tolerance.Engine.Geometry;
using static Tolerance.Content.Guns.Shelf;
using static Tolerance.Engine.Geometry.Shape;

namespace Tolerance.Content.Guns.Shared;

/// <summary>Triggers hang from the frame's underside at y = 0 and turn around a pin above it.</summary>
internal static class Triggers
{
    public static readonly Dictionary<string, Action<Part>> All = new()
    {
        ["TRIG_CURVED"] = p => Curved(p),
        ["TRIG_FLAT"] = p => Draw(p, Poly("-4,4 5,4 4.6,-2:3 6,-23:1 2,-23:1 -2.5,-2:4"), Bright),
        ["TRIG_SKELETON"] = p => Draw(p, Poly("-6,4 6,4 6,-2:6 3.4,-11:9 7.6,-23:1.4 3,-23.4:1 -4,-12:9 -6,-3:4")
            - Circle(0.6f, -2.4f, 2) - Circle(-0.6f, -8.4f, 1.8f) - Circle(0.6f, -14, 1.5f), Bright),
    };

    /// <summary>The ordinary trigger, also for guns that have no choice of one.</summary>
    public static void Curved(Part p) => Draw(p, Poly("-4,4 6,4 6,-2:6 3,-12:8 7,-24:1 3,-24:1 -2,-12:7"), Hardware);

    private static void Draw(Part p, Shape blade, Substance material) => p.Moving(Moves.Trigger, 0, 8, Travel.Turn(-15), () =>
        p.Plate(material, blade.Move(0, -8), 7, 1.4f));
}
