using Tolerance.Engine.Geometry;
using static Tolerance.Content.Guns.GunMaterials;
using static Tolerance.Engine.Geometry.Shape;

namespace Tolerance.Content.Guns.Shared;

/// <summary>
/// Lights, lasers and covers for top, side and pistol rails. All but the pistol ones are modelled on a rail's upper face and rotated by the socket. Beams start
/// at the "light" and "laser" sockets.
/// </summary>
internal static class RailParts
{
    public static readonly Dictionary<string, Action<Part>> All = new()
    {
        ["TOP_COVER"] = Ladder,
        ["TOP_LASER"] = LaserBox,
        ["TOP_TORCH"] = p => { p.Clamp(Anodised, -14, 14, 5); p.Plate(Anodised, Rect(-12, 3, 24, 9, 2), 20, 1.5f); p.At(0, 13, -20, () => Flashlight(p, 90)); },
        ["SIDE_TORCH"] = SideFlashlight,
        ["SIDE_LASER"] = SideLaser,
        ["SIDE_COMBO"] = SideCombo,
        ["PIST_TORCH"] = p => UnderPistol(p, 45, 30, 30, 10, false),
        ["PIST_LASER"] = p => UnderPistol(p, 38, 24, 20, 0, true),
        ["PIST_COMBO"] = p => UnderPistol(p, 55, 36, 34, 11, true),
    };

    private static void Ladder(Part p)
    {
        var soft = Rubber with { Paintable = true };
        // Ends where a folded front sight begins.
        p.Slab(soft, Poly("-12,-7:1 -12,1:2 -9,3:2 9,3:2 12,1:2 12,-7:1 9.6,-7 9.6,-0.5 -9.6,-0.5 -9.6,-7"), -60, 20, 0.6f, Face.Front);
        for (var x = -58; x < 18; x += 8)
            p.Slab(soft, Poly("-12.6,-5:1 -12.6,1:2 -9,3.9:2 9,3.9:2 12.6,1:2 12.6,-5:1 11,-5 11,0 -11,0 -11,-5"), x, x + 4.4f, 0.7f, Face.Front);
    }

    /// <summary>A flashlight lying along x around its middle.</summary>
    private static void Flashlight(Part p, float length)
    {
        float back = -length * 0.55f, front = length * 0.45f;
        p.Lathe(Anodised, $"{back},0 {back},9.6:1.5 {back + 14},9.6:0.6 {back + 16},9 {front - 34},9:1 {front - 26},13:3 {front - 2},13:0.8 {front},12:0.5 {front},10.6 {front - 6},10.6 {front - 12},3 {front - 12},0");
        p.Slab(Rubber, Circle(0, 0, 7, 24), back - 2.4f, back + 1, 1, Face.Front);
        for (var i = 0; i < 4; i++) p.Slab(Anodised, Fittings.Knurled(10, 28), back + 18 + i * 6, back + 22 + i * 6, 0.5f, Face.Front);
        p.Slab(Anodised, Fittings.Knurled(13.6f, 12, 1.4f), front - 20, front - 11, 0.6f, Face.Front);
        p.Lathe(Lamp, $"{front - 12},0 {front - 12},2.2:1 {front - 10},1.6 {front - 10},0", 12);
        p.Lens(front - 2, 0, 10.6f);
        p.Socket("light", front, 0);
    }

    private static void SideFlashlight(Part p)
    {
        p.Clamp(Anodised, -10, 10, 5);
        p.At(0, 17, 0, () =>
        {
            Flashlight(p, 85);
            p.Slab(Anodised, Circle(0, 0, 12.4f) + Rect(-8, -14, 16, 10), -9, 9, 0.9f, Face.Front);
            p.Screw(Hardware, 0, -9, 8, 2.4f);
        });
    }

    // Two emitters side by side, low enough to leave the front sight in view.
    private static void LaserBox(Part p)
    {
        const float Aside = 17;
        p.Clamp(Earth, -20, 20, 5);
        p.Slab(Earth, Poly("-29,-22:4 22,-22:3 29,-18:2 29,18:2 22,22:3 -29,22:4"), 1, 12, 2, Face.Top);
        p.Slab(Earth, Poly("-20,-16:4 10,-16:4 10,4:4 -20,4:4"), 11, 13, 0.8f, Face.Top);
        // The left one is the laser, which shines past every front sight: canted ones lean right.
        foreach (var z in new[] { -Aside, Aside })
            p.At(0, 6.5f, z, () => { p.Lathe(Hardware, "23,3.8 31,3.8:0.6 31,2.6 28,2.6 28,0"); p.Lens(29.6f, 0, 2.5f); });
        p.Knob(Rubber, -19, 11.4f, 14, 5, 2.5f);
        p.Marking(White, "IR VIS", -18, 4.5f, 22.02f, 4);
        p.Screw(Hardware, 16, 6, 22, 2.2f); p.Screw(Hardware, 16, 6, -22, 2.2f);
        p.Socket("laser", 31, 6.5f, -Aside);
    }

    private static void SideLaser(Part p)
    {
        p.Clamp(Anodised, -14, 14, 4);
        p.At(0, 15, 0, () =>
        {
            p.Slab(Anodised, Poly("-12,-12:2 12,-12:2 12,6:4 6,11:3 -6,11:3 -12,6:4"), -23, 22, 1.6f, Face.Front);
            p.Cheeks(Anodised, Rect(-16, -6, 26, 2, 0.8f).Repeat(3, 0, 4), 11.4f, 12.8f, 0.5f);
            p.Lathe(Hardware, "20,5.5 26,5.5:0.6 26,4 23,4 23,0");
            p.Slab(Rubber, Circle(0, 0, 5), -25, -22, 0.8f, Face.Front);
            p.Lens(24.4f, 0, 3.9f);
            p.Socket("laser", 26, 0);
        });
    }

    private static void SideCombo(Part p)
    {
        p.Clamp(Anodised, -20, 20, 4);
        p.At(0, 18, 0, () =>
        {
            p.Slab(Anodised, Poly("-14,-15:2 14,-15:2 18,-8:3 18,10:5 12,15:4 -12,15:4 -18,10:5 -18,-8:3"), -30, 24, 2, Face.Front);
            p.Cheeks(Anodised, Rect(-22, -6, 34, 12, 3), 17, 19, 0.8f);
            p.At(0, 1, 6, () =>
            {
                p.Lathe(Anodised, "20,11 32,12:1 32,10.4 27,10.4 25,3 25,0");
                p.Lathe(Lamp, "25,0 25,2:1 26.6,1.4 26.6,0", 12);
                p.Lens(30, 0, 10.4f);
                p.Socket("light", 32, 0);
            });
            p.At(0, 3, -11.6f, () => { p.Lathe(Hardware, "20,4.8 29,4.8:0.6 29,3.2 26,3.2 26,0"); p.Lens(27.6f, 0, 3.2f); p.Socket("laser", 29, 0); });
            p.Slab(Rubber, Rect(-12, -5, 24, 10, 4), -32.4f, -29, 1, Face.Front);
        });
    }

    /// <summary>A light and laser module under a pistol's dust cover.</summary>
    private static void UnderPistol(Part p, float length, float height, float width, float lamp, bool laser)
    {
        float back = -length * 0.45f, front = length * 0.55f, half = width / 2;
        p.Slab(Polymer, Poly($"-{half},2:1 {half},2:1 {half},{-height * 0.7f}:4 {half * 0.6f},{-height}:3 -{half * 0.6f},{-height}:3 -{half},{-height * 0.7f}:4"), back, front - 4, 1.4f, Face.Front);
        p.Plate(Polymer, Poly($"{back - 5},0:1 {back + 4},0 {back + 4},{-height * 0.6f}:2 {back - 4},{-height * 0.45f}:2"), width * 0.8f, 1.4f); // switch
        p.Screw(Hardware, back + length * 0.4f, -4, half, 3); p.Pin(Hardware, back + length * 0.4f, -4, 2.6f, width + 2);
        if (!Detail.IsCoarse)
            p.Cheeks(Polymer, Rect(back + 6, -height * 0.62f, length * 0.5f, 1.6f, 0.7f).Repeat(3, 0, 3.4f), half - 0.6f, half + 0.7f, 0.4f);
        if (lamp > 0)
            p.At(0, -lamp - 1.4f, 0, () =>
            {
                p.Lathe(Anodised, $"{front - 10},{lamp + 1.6f} {front},{lamp + 2.2f}:1 {front},{lamp} {front - 5},{lamp} {front - 9},3 {front - 9},0");
                p.Lathe(Lamp, $"{front - 9},0 {front - 9},2:1 {front - 7},1.4 {front - 7},0", 12);
                p.Lens(front - 1.5f, 0, lamp);
                p.Socket("light", front, 0);
            });
        if (laser)
            p.At(0, lamp > 0 ? -height + 4.8f : -height * 0.55f, 0, () =>
            {
                p.Lathe(Hardware, $"{front - 6},4.6 {front + 1},4.6:0.6 {front + 1},3 {front - 2},3 {front - 2},0");
                p.Lens(front, 0, 3);
                p.Socket("laser", front + 1, 0);
            });
    }
}
