using Tolerance.Engine.Geometry;
using static Tolerance.Content.Guns.GunMaterials;
using static Tolerance.Engine.Geometry.Shape;

namespace Tolerance.Content.Guns.Shared;

/// <summary>Triggers hang from the frame's underside at y = 0 and turn around a pin above it.</summary>
internal static class Triggers
{
    public static readonly Dictionary<string, Action<Part>> All = new()
    {
        ["TRIG_CURVED"] = p => Curved(p, paintable: true),
        ["TRIG_FLAT"] = p => Draw(p, Poly("-4,4 5,4 4.6,-2:3 6,-23:1 2,-23:1 -2.5,-2:4"), Bright with { Paintable = true }),
        // A blade wide enough for two lightening slots that don't break its edge.
        ["TRIG_SKELETON"] = p => Draw(p,
            Poly("-5,4 7.6,4 7.6,-2:6 7,-11:14 9.6,-23:1.6 3.4,-24:1.6 -2.4,-12:12 -4.6,-3:5")
                - Slot(1.6f, -4.6f, 6, 3.2f, 88) - Slot(3.2f, -14.6f, 6.4f, 2.4f, 103), Bright with { Paintable = true }, 0.5f),
    };

    /// <summary>The ordinary trigger, also for guns that have no choice of one.</summary>
    public static void Curved(Part p, bool paintable = false) =>
        Draw(p, Poly("-4,4 6,4 6,-2:6 3,-12:8 7,-24:1 3,-24:1 -2,-12:7"), Hardware with { Paintable = paintable });

    private static void Draw(Part p, Shape blade, Substance material, float bevel = 1.4f) => p.Moving(Moves.Trigger, 0, 8, Travel.Turn(-15), () =>
        p.Plate(material, blade.Move(0, -8), 7, bevel));
}
