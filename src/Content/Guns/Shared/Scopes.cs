using Tolerance.Engine.Geometry;
using static Tolerance.Content.Guns.GunMaterials;
using static Tolerance.Engine.Geometry.Shape;

namespace Tolerance.Content.Guns.Shared;

/// <summary>Magnified optics. The socket is the rail's upper face, the middle of the mount; "scope" is the scope camera's position.</summary>
internal static class Scopes
{
    public static readonly Dictionary<string, Action<Part>> All = new()
    {
        ["PRISM_3X"] = Prism,
        ["SCOPE_4X"] = Combat,
        ["SCOPE_LPV"] = Variable,
        ["SCOPE_8X"] = p =>
        {
            p.At(0, 38, 0, () => Tube(p, 330, 15, 21, 25, 68));
            Rings(p, 15, 38, -42, 52);
        },
        ["SCOPE_12X"] = Match,
    };

    /// <summary>A tube on its axis with eyepiece, turrets and objective bell, centred between its ends.</summary>
    internal static void Tube(Part p, float length, float tube, float eye, float objective, float bell, float turret = 11, Substance? body = null)
    {
        var metal = body ?? Anodised;
        float back = -length / 2, front = length / 2;
        var full = length > 200;
        float collar = full ? 30 : 14, cone = full ? 74 : 34;
        p.Lathe(metal, $"{back + 5},0 {back + 5},{eye - 2} {back},{eye - 2}:0.4 {back},{eye}:1 {back + collar},{eye}:0.8 "
            + $"{back + collar + 1},{eye - 0.8f} {back + collar + 3},{eye - 0.8f} {back + collar + 4},{eye}:0.6 "
            + $"{back + cone - 14},{eye}:4 {back + cone},{tube}:6 {front - bell - 22},{tube}:10 "
            + $"{front - bell},{objective}:8 {front},{objective}:0.8 {front},{objective - 2}:0.3 {front - 9},{objective - 2} {front - 9},0");
        p.At(back - 1, 0, 0, () => p.Wrap(Rubber, Circle(0, 0, eye + 0.7f, 40), 7, 2.2f, 0.8f));
        var middle = full ? -6 : 4;
        var block = Circle(0, 0, tube + 3.2f) + Rect(-9, 0, 18, tube + 5, 2) + Rect(-tube - 5, -9, 2 * tube + 10, 18, 2);
        p.Slab(metal, block, middle - 15, middle + 15, 1.4f, Face.Front);
        p.Knob(metal, middle, tube + 4.4f, 0, turret, turret * 1.35f);
        p.Knob(metal, middle, 0, tube + 4.4f, turret, turret * 1.25f, 90);
        if (full) p.Knob(metal, middle, 0, -tube - 4.4f, turret, turret * 1.1f, -90);
        p.Lens(back + 4.6f, 0, eye - 2, Glass.Scope);
        p.Lens(front - 8.5f, 0, objective - 2);
        p.Socket("aim", back, 0); p.Socket("scope", front, 0);
    }

    /// <summary>Two rings on their own clamps.</summary>
    private static void Rings(Part p, float tube, float axis, params float[] positions)
    {
        foreach (var x in positions)
        {
            p.Clamp(Parkerised, x - 11, x + 11);
            var lugs = Poly($"-10,4 10,4 {tube + 4},{axis - 8}:4 {tube + 8},{axis - 4}:1 {tube + 8},{axis + 4}:1 "
                + $"-{tube + 8},{axis + 4}:1 -{tube + 8},{axis - 4}:1 -{tube + 4},{axis - 8}:4");
            p.Slab(Parkerised, lugs + Circle(0, axis, tube + 4), x - 9, x + 9, 1, Face.Front);
            foreach (var z in new[] { -tube - 5.6f, tube + 5.6f })
                foreach (var dx in new[] { -4.5f, 4.5f })
                    p.At(x + dx, 0, z, () => p.Slab(Hardware, Circle(0, 0, 1.8f, 6), axis + 3, axis + 5.2f, 0.3f, Face.Top));
        }
    }

    private static void Prism(Part p)
    {
        const float Axis = 35;
        p.Clamp(Anodised, -20, 20);
        p.Slab(Anodised, Poly("-10,5 10,5 13,20:3 -13,20:3") + Rect(-15, 16, 30, 14, 3), -20, 20, 1.2f, Face.Front);
        p.Cheeks(Anodised, Rect(-14, 8, 28, 7, 2), 10, 12, 0.5f);
        p.At(0, Axis, 0, () =>
        {
            p.Lathe(Anodised, "-33,0 -33,17.6 -39,17.6:0.4 -39,20:1.2 -24,20:1 -18,17:2 -14,17:1 -11,21:2 14,21:2 18,22:2 38,22:1 38,19.5:0.4 31,19.5 31,0");
            p.At(-42, 0, 0, () => p.Wrap(Rubber, Circle(0, 0, 20.6f, 40), 12, 2.6f, 1));
            foreach (var x in new[] { 18f, 23f, 28f }) p.Slab(Anodised, Circle(0, 0, 22.8f, 40), x, x + 2.6f, 0.6f, Face.Front);
            p.Knob(Anodised, 2, 19.6f, 0, 8.5f, 9);
            p.Knob(Anodised, 2, 0, 19.6f, 8.5f, 9, 90);
            p.Marking(White, "3X", 5, -2, -21.2f, 4);
            p.Lens(-33.6f, 0, 17.5f, Glass.Scope); p.Lens(31.6f, 0, 19.3f);
            p.Socket("aim", -42, 0); p.Socket("scope", 38, 0);
        });
    }

    // A cast body, narrow at the eye and deep in front, lit by a strip of fibre on top.
    private static void Combat(Part p)
    {
        const float Axis = 34;
        p.Clamp(Anodised, -30, 24, 4);
        p.Knob(Hardware, -18, -1, -13, 6.5f, 7, -90); p.Knob(Hardware, 12, -1, -13, 6.5f, 7, -90);
        p.Plate(Anodised, Poly("-34,3:1 28,3:1 40,14:6 40,22 -38,24 -38,14:5"), 18, 1.6f, new Pocket(Poly("-26,8:2 20,8:2 26,16:2 -28,16:2"), 2, 0));
        p.At(0, Axis, 0, () =>
        {
            p.Lathe(Anodised, "-66,0 -66,14.4 -73,14.4:0.4 -73,17:1.2 -52,17:1 -47,14:2 -32,14:2 18,18.5:10 30,20:1 76,20.5:1 76,18:0.4 64,18 64,0");
            p.Plate(Anodised, Poly("-50,-12:2 -46,11:3 -34,17:3 10,19.5:3 34,19:3 34,-16:3 -30,-15:3"), 25, 4);
            p.Slab(Anodised, Rect(-23, -19, 46, 36, 4) - Circle(0, 0, 19), 30, 75, 1.2f, Face.Front);
            for (var x = 36; x < 60; x += 7) p.Plate(Anodised, Rect(x, -19.6f, 3.4f, 37.4f, 1), 47.5f, 0.7f);
            p.Plate(Anodised, Poly("-32,15:1 24,18:1 24,22.5:2 -30,21:2"), 9, 1);
            p.Plate(Fibre, Poly("-26,19 20,21 20,23.4:1 -24,22.4:1"), 3.4f, 0.6f);
            p.Knob(Anodised, -8, 0, 12, 7, 6, 90);
            p.At(-38, 15, 0, () => p.Knob(Anodised, 0, 0, 0, 6, 4.5f));
            p.Marking(White, "4X32", 14, -5, -12.6f, 5);
            p.Lens(-66.5f, 0, 14.3f, Glass.Scope); p.Lens(64.5f, 0, 17.8f);
            p.Socket("aim", -73, 0); p.Socket("scope", 76, 0);
        });
    }

    private static void Variable(Part p)
    {
        const float Axis = 40;
        p.At(26, Axis, 0, () =>
        {
            Tube(p, 260, 15, 21.5f, 15.8f, 30, 10);
            p.Moving(Moves.Zoom, -83, 0, Travel.Roll(120), () => // zoom ring with its lever
            {
                p.Slab(Anodised, Fittings.Knurled(22.4f, 40), -7, 7, 0.8f, Face.Front);
                p.Slab(Hardware, Poly("-3,21 3,21 2.4,36:2 -2.4,36:2"), -4, 4, 1, Face.Front);
            });
        });
        // One-piece cantilever mount.
        p.Clamp(Anodised, -34, 30);
        p.Plate(Anodised, Poly("-36,4:1 32,4:1 74,20:6 74,28 -30,28 -36,18:4") - Poly("-20,10:3 24,10:3 48,21:2 -20,21:3"), 17, 1.6f);
        foreach (var x in new[] { -26f, 56f }) p.Slab(Anodised, Circle(0, Axis, 19.4f) + Rect(-23, Axis - 5, 46, 10, 2), x, x + 20, 1.2f, Face.Front);
    }

    private static void Match(Part p)
    {
        const float Axis = 44;
        p.At(10, Axis, 0, () =>
        {
            Tube(p, 340, 17, 22.5f, 31, 78, 14, Earth with { Metal = 0.7f, Rough = 0.45f });
            p.At(168, 0, 0, () => p.Wrap(Anodised, Circle(0, 0, 30.4f, 48), 56, 2, 0.8f)); // sunshade
            p.Slab(Anodised, Fittings.Knurled(23.4f, 36), -112, -96, 0.8f, Face.Front);
        });
        p.Clamp(Parkerised, -62, 62, 5);
        p.Plate(Parkerised, Poly("-62,4:1 62,4:1 62,12:2 -62,12:2"), 21, 1);
        foreach (var x in new[] { -52f, 34f })
        {
            p.Slab(Parkerised, Circle(0, Axis, 21.5f) + Poly("-11,10 11,10 15,30 -15,30") + Rect(-26, Axis - 5, 52, 10, 1.5f), x, x + 22, 1.2f, Face.Front);
            foreach (var z in new[] { -23.5f, 23.5f })
                foreach (var dx in new[] { 5f, 17f }) p.At(x + dx, 0, z, () => p.Slab(Hardware, Circle(0, 0, 1.9f, 6), Axis + 4, Axis + 6.6f, 0.3f, Face.Top));
        }
    }
}
