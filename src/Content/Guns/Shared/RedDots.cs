using Tolerance.Engine.Geometry;
using static Tolerance.Content.Guns.GunMaterials;
using static Tolerance.Engine.Geometry.Shape;

namespace Tolerance.Content.Guns.Shared;

/// <summary>Red dot and holographic sights. The socket is the rail's upper face, the middle of the clamp.</summary>
internal static class RedDots
{
    public static readonly Dictionary<string, Action<Part>> All = new()
    {
        ["DOT_MICRO"] = Micro,
        ["DOT_TUBE"] = p => Tube(p),
        ["DOT_WINDOW"] = Window,
        ["HOLO"] = Holo,
        ["DOT_LASER"] = TubeWithLaser,
        ["HOLO_FLIP"] = p =>
        {
            p.At(56, 0, 0, () => Holo(p));
            Magnifier(p);
        },
    };

    private static void Micro(Part p)
    {
        const float Axis = 27;
        p.Clamp(Anodised, -17, 17, 7);
        p.Slab(Anodised, Poly("-10,6 10,6 12.5,15:3 -12.5,15:3"), -16, 16, 0.8f, Face.Front);
        p.At(0, Axis, 0, () =>
        {
            var body = Circle(0, 0, 14.5f, 36) + Rect(-14, -13, 28, 12, 2);
            p.At(-20, 0, 0, () => p.Wrap(Anodised, body, 40, 2.6f, 0.8f));
            p.At(-23, 0, 0, () => p.Wrap(Rubber, Circle(0, 0, 13.4f, 32), 6, 2.6f, 0.8f));
            p.At(17, 0, 0, () => p.Wrap(Anodised, Circle(0, 0, 13.8f, 32), 8, 2.2f, 0.7f));
            p.Knob(Anodised, 0, 13.4f, 0, 6.5f, 6);
            p.Knob(Anodised, 0, -2, 13, 8, 8, 90);
            p.Plate(Hardware, Rect(-9, -14.8f, 18, 4, 1), 29.2f, 0.4f);
            p.Lens(-18, 0, 11.6f); p.Lens(20, 0, 11.6f, Glass.Dot);
            p.Socket("aim", -23, 0);
        });
    }

    private static void Tube(Part p, bool tall = true) => p.At(-22, 0, 0, () =>
    {
        p.Clamp(Anodised, 2, 42);
        p.Slab(Anodised, Poly("-8,5 -8,22 8,22 8,5"), 4, 40, 1, Face.Front);
        p.Slab(Anodised, Rect(9, 8, 26, 8, 3), -8.7f, 8.7f, 0.4f);
        p.At(0, 36, 0, () =>
        {
            p.At(-10, 0, 0, () => p.Wrap(Anodised, Circle(0, 0, 17, 40), 64, 2.6f, 0.9f));
            p.At(6, 0, 0, () => p.Wrap(Anodised, Circle(0, 0, 18.6f, 40), 30, 3, 1));
            p.At(-12, 0, 0, () => p.Wrap(Rubber, Circle(0, 0, 18, 40), 9, 3.2f, 1));
            p.At(47, 0, 0, () => p.Wrap(Anodised, Circle(0, 0, 18, 40), 9, 3.2f, 1));
            if (tall) p.Knob(Anodised, 21, 0, 16, 8.4f, 12, 90);
            p.Knob(Anodised, 21, 16, 0, 7.6f, 8);
            p.Lens(-4, 0, 14.6f); p.Lens(48, 0, 14.6f, Glass.Dot);
            p.Socket("aim", -12, 0);
        });
    });

    private static void TubeWithLaser(Part p)
    {
        Tube(p, false);
        p.At(0, 31, 0, () =>
        {
            p.Slab(Earth, Poly("-30,-9:2 30,-9:2 30,6:4 24,10:3 -22,10:5 -30,2:2"), 17, 36, 2.4f, Face.Side, new Pocket(Rect(-16, -4, 30, 9, 2), 0.8f));
            p.Slab(Earth, Rect(-12, -7, 24, 12), 16, 20, 0.5f); // stays outside the tube
            p.Screw(Hardware, 22, 1, 36, 2.8f); p.Screw(Hardware, -23, -3, 36, 2.8f);
            p.Marking(White, "LASER", -13, -1, 35.3f, 3);
            p.At(0, 0, 26.5f, () =>
            {
                p.Lathe(Hardware, "28,5.4 32,5.4:0.6 32,3.6 29,3.6 29,0");
                p.Knob(Rubber, -14, 8, 0, 4.6f, 4.5f);
                p.Lens(30, 0, 3.5f);
                p.Socket("laser", 32, 0);
            });
        });
    }

    private static void Window(Part p) => p.At(-30, 0, 0, () =>
    {
        p.Clamp(Anodised, 10, 52, 3);
        p.Slab(Anodised, Poly("0,1:2 70,1:2 70,12:3 52,17:3 0,17:3"), -14, 14, 2, Face.Side, new Pocket(Rect(6, 3, 34, 9, 2), 0.8f));
        p.Marking(White, "ON  OFF", 9, 6, 13.3f, 3);
        p.Slab(Anodised, Rect(-19, 12, 38, 38, 5) - Rect(-14.5f, 18, 29, 26, 5), 22, 58, 1.2f, Face.Front);
        p.Cheeks(Anodised, Poly("26,20:2 54,20:2 50,44:3 30,44:3"), 18, 20.4f, 0.8f);
        p.Screw(Hardware, 62, 6, 14, 3.2f);
        p.Window(44, 31, 29, 26, 5, Glass.Dot);
        p.Socket("aim", 22, 31);
    });

    // A long block with its battery across the front and a hood around the glass.
    private static void Holo(Part p) => p.At(-46, 0, 0, () =>
    {
        p.Clamp(Anodised, 16, 66, 4);
        p.Slab(Anodised, Poly("0,3:2 96,3:3 96,16:5 86,21:4 0,21:2"), -21, 21, 2.4f, Face.Side, new Pocket(Rect(8, 6, 46, 10, 2), 0.8f, 0));
        p.At(86, 12, -22, () => p.Lathe(Anodised, "0,0 0,9:1.5 44,9:1.5 44,0"), yaw: -90); // battery
        p.Slab(Hardware, Circle(86, 12, 6), 21, 24, 0.6f, Face.Side, new Pocket(Rect(81, 11.2f, 10, 1.6f), 1));
        foreach (var z in new[] { -10f, 10f }) p.At(0, 12, z, () => p.Slab(Rubber, Rect(-7, -4, 14, 8, 3), -1.6f, 1, 0.6f, Face.Front));
        // The hood leans back at both ends.
        var hood = Rect(-23, 19, 46, 36, 5) - Rect(-18, 22, 36, 28, 4);
        p.Slab(Anodised, hood, 24, 68, 1, Face.Front);
        p.Cheeks(Anodised, Poly("14,19:1 82,19:1 70,53:5 24,53:5") - Poly("34,28:2 62,28:2 58,46:3 36,46:3"), 22.4f, 25, 1);
        p.Slab(Anodised, Rect(26, -22, 40, 44, 3), 53.6f, 57, 1, Face.Top);
        p.Screw(Hardware, 20, 23, 25, 2.4f); p.Screw(Hardware, 75, 23, 25, 2.4f);
        p.Marking(White, "HOLO 65", 24, 8.6f, 20.3f, 4);
        p.Window(46, 36, 36, 28, 4, Glass.Dot);
        p.Socket("aim", 24, 36);
    });

    // A flip-to-side magnifier, which rests at the gun's left until it is swung behind the sight: canted sights look past on the right.
    private static void Magnifier(Part p)
    {
        const float height = 10, side = -17, stowedAngle = -104;
        p.Clamp(Anodised, -35, 1);
        p.Slab(Anodised, Rect(-18, 4.6f, 30, 5, 1.5f), -33, -1, 0.8f, Face.Front);
        foreach (float x in new[] { -32f, -8f })
            p.Slab(Anodised, Circle(side, height, 4.6f, 20) + Rect(side - 1, height - 5.6f, 7, 5.6f), x, x + 6, 0.6f, Face.Front);
        p.At(0, height, side, () => p.Moving(Moves.Magnifier, 0, 0, Travel.Roll(-stowedAngle), () => p.At(0, 0, 0, () =>
        {
            p.Slab(Hardware, Circle(0, 0, 4, 20), -25.4f, -8.6f, 0.4f, Face.Front);
            p.Slab(Anodised, Poly("8,4:2 20,13:2 6,16:2 -3.6,12:2 -3.6,-3:1 4,-3:1"), -24.6f, -9.4f, 0.8f, Face.Front);
            p.At(0, 36 - height, -side, () =>
            {
                p.At(-50, 0, 0, () => p.Wrap(Anodised, Circle(0, 0, 18.4f, 40), 56, 2.4f, 0.9f));
                p.At(-54, 0, 0, () => p.Wrap(Rubber, Circle(0, 0, 19.4f, 40), 10, 3, 1.2f));
                p.At(-31, 0, 0, () => p.Wrap(Anodised, Circle(0, 0, 20, 40), 22, 3, 1));
                p.Marking(White, "3X", -18, -2, 20.2f, 4);
                p.Lens(-46, 0, 15.8f); p.Lens(4.4f, 0, 15.8f);
            });
        }, roll: stowedAngle)));
        p.Socket("aim", -54, 36);
    }
}
