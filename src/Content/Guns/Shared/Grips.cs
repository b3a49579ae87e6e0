using Tolerance.Engine.Geometry;
using static Tolerance.Content.Guns.GunMaterials;
using static Tolerance.Engine.Geometry.Shape;

namespace Tolerance.Content.Guns.Shared;

/// <summary>Pistol grips of long guns, hanging from the receiver's underside: the socket is the middle of their upper end.</summary>
internal static class Grips
{
    public static readonly Dictionary<string, Action<Part>> All = new()
    {
        ["GRIP_PLAIN"] = Plain,
        ["GRIP_SWEPT"] = Swept,
        ["GRIP_UPRIGHT"] = Upright,
        ["GRIP_RUBBER"] = Fingers,
        ["GRIP_SKELETON"] = Skeleton,
    };

    // The standard grip: a finger nub, stippled sides and back, and a cap on the hollow base.
    private static void Plain(Part p)
    {
        p.RakedGrip(Polymer, Stippled, 21, 0.35f,
            [new(2, -21, 22, 9.5f, 3), new(-10, -18, 18, 12, 2.6f), new(-24, -17.5f, 16.4f, 13, 2.4f), new(-37, -18.5f, 16.6f, 13.4f, 2.4f),
            new(-43, -19, 20, 13.4f, 2.4f), new(-49, -19, 17, 13.4f, 2.4f), new(-68, -18, 17.4f, 13.2f, 2.5f), new(-92, -19.6f, 19.6f, 14, 2.9f)],
            new GripPanel(52, 128, 0.2f, 0.93f), new GripPanel(150, 210, 0.24f, 0.93f));
        Tang(p, Polymer);
        Cap(p, Polymer, 21, 92);
    }

    /// <summary>The beavertail that fills the corner behind the receiver.</summary>
    internal static void Tang(Part p, Substance material, float width = 17) =>
        p.Plate(material, Poly("-22,8:2 -10,6 -12,-8 -22,-6:6 -32,5:3 -31,8:1"), width, 3);

    /// <summary>The base cap of a hollow grip.</summary>
    internal static void Cap(Part p, Substance material, float rake, float depth, float half = 18.6f, float width = 25) => p.At(0, 0, 0, () =>
    {
        p.Plate(material, Rect(-half, -depth - 6, half * 2, 5, 1.6f), width, 1.4f);
        if (!Detail.IsCoarse) p.Plate(Hardware, Circle(-half + 4, -depth - 3.6f, 1.3f, 12), width + 0.6f, 0.2f);
    }, turn: -rake);

    private static void Swept(Part p)
    {
        p.Loft(EarthStippled, 4, new Ring(1, 3, -4, 22, 9.5f, 3), new Ring(-2, -9, -10, 18.5f, 12, 2.6f), new Ring(-6, -22, -16, 16.6f, 13.6f, 2.4f),
            new Ring(-12, -42, -18, 18.6f, 14.6f, 2.4f), new Ring(-18, -62, -18, 17.6f, 14.6f, 2.5f), new Ring(-24, -86, -14, 20, 15, 2.9f));
        p.Plate(Earth, Poly("-26,8:2 -12,6 -13,-8 -23,-6:8 -37,6:3 -36,9:1"), 18, 3);
        p.Plate(Earth, Poly("-46,-86:2 -5,-96:2 -4,-91:2 -45,-81:2"), 31, 2.4f);
    }

    private static void Upright(Part p)
    {
        p.Loft(Stippled, 4, new Ring(1, 2, -2, 22, 9.5f, 3), new Ring(0, -14, -6, 19, 13, 2.5f), new Ring(-3, -28, -8, 20.5f, 14, 2.5f),
            new Ring(-5, -42, -8, 18.5f, 14, 2.5f), new Ring(-9, -62, -9, 20, 14.5f, 2.5f), new Ring(-13, -90, -9, 22, 14.5f, 3));
        p.Plate(Polymer, Poly("-24,8:2 -12,6 -13,-8 -22,-5:8 -34,6:3 -33,9:1"), 18, 3);
    }

    private static void Fingers(Part p)
    {
        var soft = Rubber with { Grain = Grain.Pebble, Paintable = true };
        var rings = new List<Ring> { new(2, 3, -4, 21, 10, 2.8f), new(-1, -9, -12, 18.5f, 13, 2.4f) };
        for (var i = 0; i < 4; i++) // a groove and a ridge per finger
        {
            float y = -20 - i * 19;
            rings.Add(new(-4 - i * 6.2f, y, -18, 15.6f + i * 0.5f, 14.6f, 2.3f));
            rings.Add(new(-5.6f - i * 6.2f, y - 10, -18, 19.4f + i * 0.3f, 15.2f, 2.3f));
        }
        p.Loft(soft, 5, [.. rings]);
        p.Plate(soft, Poly("-24,8:2 -12,6 -13,-9 -23,-6:7 -35,7:3 -34,9:1"), 19, 3);
        p.SlotScrew(Hardware, -14, -48, 14.6f, 3, 30);
    }

    // A bare metal frame with oval windows and exposed screws.
    private static void Skeleton(Part p)
    {
        var outline = Poly("-23,5:2 22,5:2 18,-12:14 15,-30:20 2,-92:4 -42,-82:4 -24,-34:24 -21,-14:10 -35,6:2");
        var windows = Slot(-3, -16, 20, 11, 6) + Slot(-8, -35, 20, 12, 6) + Slot(-14, -55, 22, 13, 8) + Slot(-20, -74, 22, 10, 10);
        p.Plate(Anodised, outline - windows, 17, 2.6f);
        p.Cheeks(Anodised, (outline - windows).Grow(-3.4f), 8, 11, 1);
        foreach (var (x, y) in new[] { (4f, -26f), (-16f, -64f) }) { p.Screw(Hardware, x, y, 11, 2); p.Screw(Hardware, x, y, -11, 2); }
        p.Plate(Rubber, Poly("-43,-82:2 2,-92.4:2 1,-97:2 -44,-87:2"), 24, 2);
    }
}
