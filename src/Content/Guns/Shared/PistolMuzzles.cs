using Tolerance.Engine.Geometry;
using static Tolerance.Content.Guns.GunMaterials;
using static Tolerance.Engine.Geometry.Shape;

namespace Tolerance.Content.Guns.Shared;

/// <summary>Muzzle devices of pistols. The socket is the muzzle end of the slide, on the bore.</summary>
internal static class PistolMuzzles
{
    public static readonly Dictionary<string, Action<Part>> All = new()
    {
        ["PIST_CAP"] = Cap,
        ["PIST_COMP"] = Compensator,
        ["PIST_SUPP_S"] = Short,
        ["PIST_SUPP_L"] = Offset,
    };

    /// <summary>The stretch of thread between slide and device.</summary>
    private static void Thread(Part p) => p.Lathe(Hardware, "-12,0 -12,6.9 5,6.9 5,0", 18);

    private static void Cap(Part p)
    {
        Thread(p);
        Substance steel = Bright with { Paintable = true };
        p.Lathe(steel, "0.8,7 0.8,8.6:0.5 17,8.6:1 17,5.6:0.4 13,5.6");
        p.Slab(steel, Fittings.Knurled(9.3f, 26) - Circle(0, 0, 5.4f), 4, 13, 0.6f, Face.Front);
        p.Socket("fire", 17, 0);
    }

    private static void Compensator(Part p)
    {
        Thread(p);
        var section = Poly("11.6,-12:2 11.6,8:3 8,12:2 -8,12:2 -11.6,8:3 -11.6,-12:2");
        p.At(0.6f, 0, 0, () => p.Wrap(Blued, section, 32, 3.4f, 0.7f, (90, Rect(7, -6, 7, 12, 1.5f).Repeat(2, 11)),
            (0, Rect(8, 1, 5, 6, 1).Repeat(2, 11)), (180, Rect(8, 1, 5, 6, 1).Repeat(2, 11))));
        p.Lathe(Bright, "0,0 0,7 30,7 30,5.6 6,5.6", 18);
        p.Slab(Blued, section.Grow(-1) - Circle(0, 0, 5.8f), 29, 32.4f, 0.6f, Face.Front);
        p.Slab(Blued, section.Grow(-1), 1, 4, 0.4f, Face.Front);
        p.Screw(Hardware, 18, -8, 11.6f, 2.2f);
        p.Socket("fire", 33, 0);
    }

    private static void Short(Part p)
    {
        Thread(p);
        p.Lathe(Parkerised, "0.8,7 0.8,12:1 12,12:1 16,16:2 98,16:1.5 100,13:1 100,5.8:0.5 70,5.8");
        p.Slab(Parkerised, Fittings.Knurled(12.6f, 26), 4, 11, 0.6f, Face.Front);
        foreach (var x in new[] { 22f, 27f, 88f }) p.Slab(Parkerised, Circle(0, 0, 16.5f, 36), x, x + 2.6f, 0.6f, Face.Front);
        p.Socket("fire", 100, 0);
    }

    // An eccentric suppressor: the bore runs high in a square can, so that the sights clear it.
    private static void Offset(Part p)
    {
        Thread(p);
        var section = Poly("17,-30:7 17,4:8 8,12.4:3 -8,12.4:3 -17,4:8 -17,-30:7");
        p.At(2.4f, 0, 0, () => p.Wrap(Anodised, section, 167.6f, 3, 1.2f));
        p.Slab(Anodised, section.Grow(-1.4f), 3, 8, 0.6f, Face.Front);
        p.Slab(Anodised, section.Grow(-1.4f) - Circle(0, 0, 5.8f), 165, 169.4f, 0.6f, Face.Front, new Pocket(Circle(0, -17, 6), 1.5f));
        if (!Detail.IsCoarse) p.Cheeks(Anodised, Rect(22, -24, 130, 3.6f, 1.6f).Repeat(3, 0, 8), 16, 17.8f, 0.7f);
        p.Slab(Hardware, Fittings.Knurled(9.4f, 24), 1.5f, 6, 0.5f, Face.Front);
        foreach (var z in new[] { -12f, 12f }) p.At(0, -26, z, () => p.Lathe(Hardware, "169,0 169,2.4 171,2.4:0.4 171,0", 12));
        p.Socket("fire", 170, 0);
    }
}
