using Tolerance.Engine.Geometry;
using static Tolerance.Content.Guns.GunMaterials;
using static Tolerance.Engine.Geometry.Shape;

namespace Tolerance.Content.Guns.Shared;

/// <summary>Under-barrel attachments. The socket is the rail's lower face, the middle of the clamp.</summary>
internal static class Foregrips
{
    public static readonly Dictionary<string, Action<Part>> All = new()
    {
        ["FORE_STUB"] = p => Upright(p, 52),
        ["FORE_ANGLED"] = Angled,
        ["FORE_VERTICAL"] = p => Upright(p, 92),
        ["FORE_BIPOD"] = Bipod,
        ["LAUNCHER"] = Launcher,
    };

    private static void Upright(Part p, float length)
    {
        p.Slab(Polymer, Poly("-14,6:1 14,6:1 14,-2 10,-6:3 -10,-6:3 -14,-2"), -20, 20, 1.4f, Face.Front);
        p.Loft(Stippled, 4, new Ring(0, -4, 0, 17, 14, 2.4f), new Ring(0, -16, 0, 14.5f, 13.5f), new Ring(-1, -length * 0.55f, 0, 16, 14.5f),
            new Ring(-1, -length + 8, 0, 14.5f, 13.8f), new Ring(-1, -length, 0, 16.5f, 15));
    }

    private static void Angled(Part p)
    {
        // Short enough behind its middle for the shortest handguards, which begin at the magazine well.
        var wedge = Poly("-37,0:2 56,0:2 56,-6:3 42,-12:10 10,-22:14 -8,-43:9 -22,-41:8 -32,-14:10 -39,-8:3");
        p.Slab(Polymer, Poly("-13,6:1 13,6:1 13,-3 -13,-3"), -35.8f, 54.2f, 1, Face.Front);
        p.Plate(Polymer, wedge, 30, 6, new Pocket(Poly("-24,-9:3 8,-9:3 -11,-31:5 -18,-31:5"), 1.2f, 0));
        p.Cheeks(Stippled, Poly("17,-7:2 46,-5:2 39,-9:4 12,-17:4"), 13, 15.6f, 1);
    }

    private static void Bipod(Part p)
    {
        p.Slab(Anodised, Poly("-14,6:1 14,6:1 15,-10:3 -15,-10:3"), -17.8f, 18.2f, 1.2f, Face.Front);
        p.Knob(Hardware, 0, -2, 13, 7, 9, 90);
        p.Slab(Anodised, Rect(-20, -22, 40, 13, 3), -11, 11, 1.4f, Face.Front);
        foreach (var side in new[] { -1, 1 })
            p.At(0, -17, side * 15, () => p.Moving(Moves.Bipod, 0, 0, Travel.Turn(90), () => p.At(0, 0, 0, () =>
            {
                // Modelled along x, then rotated upright.
                p.Lathe(Anodised, "-4,0 -4,6.4:1 90,6.4:1 92,5 92,0", 20);
                p.Lathe(Hardware, "90,0 90,4.4 168,4.4 168,0", 16);
                for (var x = 102; x < 150; x += 12) p.Slab(Hardware, Circle(0, 0, 4.9f, 20), x, x + 4, 0.4f, Face.Front);
                p.Slab(Anodised, Fittings.Knurled(8, 20), 82, 96, 0.8f, Face.Front);
                p.Lathe(Rubber, "162,0 162,7:1 180,9:3 182,6 182,0", 20);
                p.Slab(Anodised, Rect(-8, -8, 16, 16, 3), -8, 10, 1, Face.Front);
            }, turn: -90, roll: -side * 16)));
    }

    // A single tube that slides forward to load, with its own trigger behind.
    private static void Launcher(Part p)
    {
        p.Slab(Anodised, Poly("-13,6:1 13,6:1 12,-8 -12,-8"), -110, 60, 1, Face.Front);
        p.At(0, -29, 0, () =>
        {
            p.Moving(Moves.LauncherTube, 0, 0, Travel.Slide(90), () =>
            {
                p.Lathe(Parkerised, "-74,0 -74,22:1 176,22:1.5 176,20:0.5 60,20 60,0");
                p.At(-40, 0, 0, () => p.Wrap(Polymer, Circle(0, 0, 24.4f, 44), 150, 2.2f, 1,
                    [.. Enumerable.Range(0, 7).Select(i => (-150f + 40 * i, Slot(75, 0, 126, 5)))]));
                p.Slab(Parkerised, Circle(0, 0, 23.4f, 44) - Circle(0, 0, 20), 166, 177, 0.8f, Face.Front);
            });
            p.Plate(Parkerised, Poly("-124,24:3 -72,24:2 -72,-22:4 -112,-22:10 -124,-4:6"), 40, 4);
            p.Plate(Parkerised, Poly("-72,-14:1 -122,-14:1 -126,-44:8 -82,-48:12 -72,-26") - Poly("-78,-18:3 -116,-18:3 -119,-40:6 -85,-43:9"), 9, 1.4f);
            p.Moving(Moves.LauncherTrigger, -96, -16, Travel.Turn(-16), () => p.Plate(Hardware, Poly("-4,6 5,6 4,-6:8 7,-22:1 3,-22:1 -2,-6:8"), 7, 1.2f));
        });
    }
}
