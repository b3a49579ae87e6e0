using Tolerance.Engine.Geometry;
using static Tolerance.Content.Guns.GunMaterials;
using static Tolerance.Engine.Geometry.Shape;

namespace Tolerance.Content.Guns;

/// <summary>
/// Parts common to the stamped-steel G3 and MP5: the waisted receiver, the cocking tube above the barrel, the claw mount, and trigger housings with an integral
/// grip.
/// </summary>
internal static class StampedReceivers
{
    /// <summary>A receiver from x = -length to 0 with its bolt. The section is 45 mm high and 30 wide, times the scale; its top is at 30 * scale.</summary>
    public static void StampedReceiver(this Part p, Substance steel, float length, float scale, Shape port)
    {
        var half = Poly("-1,-15 11,-15:2 14.5,-9:3 14.5,-2:2 12.2,1:1.5 12.2,7:1.5 15,10:3 15,20:8 7,30:5 -1,30");
        var section = (half + half.Flip()).Map(q => q * scale);
        p.At(-length, 0, 0, () => p.Wrap(steel, section, length, 2.2f, 0.7f, (0, port.Move(length, 0))));
        p.Slab(steel, section.Grow(-1.6f), -4, -0.5f, 0.4f, Face.Front);
        p.Slab(steel, section.Grow(-1.6f), -length + 0.5f, -length + 4, 0.4f, Face.Front);
        p.Slab(steel, section.Grow(1), -length + 6, -length + 24, 1, Face.Front); // welded collar that takes the stock
        p.Cheeks(steel, Slot(-length * 0.55f, 14.5f * scale, length * 0.36f, 6 * scale), 13 * scale, 15.9f * scale, 1.2f);
        p.Moving(Moves.Bolt, 0, 0, Travel.Slide(-0.3f * length), () =>
        {
            p.Socket("chamber", -6, 0);
            p.Lathe(Carrier, $"{-0.62f * length},0 {-0.62f * length},{10 * scale}:1 -18,{10 * scale}:1 -14,7 -6,7 -6,0");
            p.At(0, 19 * scale, 0, () => p.Lathe(Enamel, $"{-0.62f * length},0 {-0.62f * length},{7.4f * scale}:1 -3,{7.4f * scale} -3,0"));
        });
    }

    /// <summary>The tube above the barrel, slotted on the left for the folding handle that draws the bolt.</summary>
    public static void CockingTube(this Part p, Substance steel, float end, float y, float radius, float travel)
    {
        var rest = end - 34;
        p.At(-2, y, 0, () => p.Wrap(steel, Circle(0, 0, radius, 32), end + 2, 2, 0.6f, (180, Slot(rest - travel / 2 + 2, 0, travel + 16, 6))));
        p.At(0, y, 0, () => p.Lathe(steel, $"{end - 3},0 {end - 3},{radius + 1}:0.8 {end + 8},{radius + 1}:2 {end + 11},{radius * 0.5f}:1 {end + 11},0"));
        p.Moving(Moves.ChargingHandle, rest, y, Travel.Slide(-travel), () =>
        {
            p.Lathe(Hardware, $"-14,0 -14,{radius - 2.6f} 14,{radius - 2.6f} 14,0", 16);
            p.Slab(Enamel, Rect(-5, -2.6f, 10, 5.2f, 1), -radius - 5, -radius + 4, 0.6f);
            p.At(2, 0, -radius - 6, () => p.Loft(Enamel, 3, new Ring(-8, 0, 90, 5, 4), new Ring(8, -1, 90, 6, 4.6f), new Ring(24, -2, 90, 7.4f, 4.6f)),
                yaw: 12);
        });
    }

    /// <summary>
    /// A low rail that grips the receiver's shoulders with four claws. The top of the receiver is at y; the rail's upper face comes 13.5 mm higher.
    /// </summary>
    public static void ClawMount(this Part p, float x, float y, int teeth, float halfWidth = 13)
    {
        var length = teeth * StandardHardware.RailPitch - 4.7f;
        p.Slab(Anodised, Poly($"-10,{y + 4.4f} 10,{y + 4.4f} {halfWidth},{y - 2}:3 {halfWidth - 4},{y - 3} 8,{y + 0.6f} -8,{y + 0.6f} {-halfWidth + 4},{y - 3} {-halfWidth},{y - 2}:3"), x, x + length, 0.8f, Face.Front);
        foreach (var claw in new[] { x + 4, x + length - 22 })
        {
            var jaw = Poly($"{claw},{y + 3}:2 {claw + 18},{y + 3}:2 {claw + 15},{y - 12}:3 {claw + 3},{y - 12}:3");
            p.Cheeks(Anodised, jaw, halfWidth + 0.4f, halfWidth + 4, 1);
        }
        p.TopRail(Anodised, x, y + 4, teeth);
    }

    /// <summary>A stamped steel trigger housing with a polymer grip, a long selector on the left and lettered positions.</summary>
    public static void SteelFrame(this Part p)
    {
        Frame(p, Enamel, 25);
        p.Moulded(Polymer, Stippled, Grip(0), 0.35f, new GripPanel(48, 132, 0.22f, 0.94f, 0.07f));
        Lever(p, -1, 26);
        foreach (var (letter, x, y, paint) in new[] { ("S", -10f, -4f, White), ("E", -4f, -13f, Red), ("F", -12f, -20f, Red) })
            p.Marking(paint, letter, x, y, -12.52f, 4);
    }

    /// <summary>A polymer trigger housing with an ambidextrous selector and pictogram markings.</summary>
    public static void PolymerFrame(this Part p)
    {
        Frame(p, Polymer, 30);
        p.Moulded(Polymer, Stippled, Grip(1.4f), 0.35f, new GripPanel(40, 320, 0.2f, 0.94f, 0.05f));
        Lever(p, 1, 17); Lever(p, -1, 17);
        if (Detail.IsCoarse) return;
        foreach (var (x, y, count, paint) in new[] { (-12f, -3f, 1, White), (-4f, -9f, 1, Red), (-4f, -16f, 3, Red) })
            p.Cheeks(paint, Poly("0,0 3.4,0 4.6,1 3.4,2 0,2").Move(x, y).Repeat(count, 0, -2.8f), 14.8f, 15.04f, 0);
    }

    /// <summary>A trigger housing with a target grip and palm shelf.</summary>
    public static void ShelfFrame(this Part p, Substance grip)
    {
        Frame(p, Polymer, 30);
        p.Loft(grip, 5, [.. Grip(3).Select((r, i) => i == 2 ? r with { Width = r.Width + 3, Length = r.Length + 2 } : r)]);
        p.At(-56, -108, 0, () => p.Loft(grip, 3, new Ring(-24, -2, 90, 5, 14), new Ring(0, 0, 90, 6.5f, 20), new Ring(28, 2, 90, 4.5f, 17)), turn: -8);
        p.Plate(grip, Poly("-64,-22:4 -46,-24 -48,-40 -62,-34:8 -80,-26:4 -78,-20:3"), 22, 4);
        Lever(p, 1, 17); Lever(p, -1, 17);
        p.Marking(White, "0", -14, -4, -15.02f, 3); p.Marking(Red, "1", -4, -13, -15.02f, 3);
    }

    // From 42 mm ahead of the trigger to 96 behind it, its upper edge at the receiver's underside.
    private static void Frame(Part p, Substance material, float width)
    {
        p.Plate(material, Poly("42,2 42,-21:2 -20,-22:3 -30,-32:4 -60,-32:6 -70,-22:8 -96,-8:3 -96,2"), width, 2.2f,
            new Pocket(Poly("36,-4:2 14,-4:2 14,-16:2 36,-16:2"), 0.8f, 0));
        p.TriggerGuard(material, "42,-16 42,-54:9 -16,-54:12 -30,-28 -30,-16", 15, 3.8f);
        p.Pin(Hardware, -76, -9, 3.2f, width + 2); p.Pin(Hardware, 32, -8, 3, width + 2);
        p.At(2, -20, 0, () => Shared.Triggers.Curved(p));
        p.Socket("hand", -42, -24);
    }

    private static Ring[] Grip(float wider) =>
        [new(-44, -24, -6, 19, 11 + wider, 3), new(-46, -38, -14, 16.5f, 12.6f + wider, 2.6f), new(-51, -62, -17, 16.5f, 13 + wider, 2.4f),
            new(-57, -82, -17, 17, 13 + wider, 2.5f), new(-63, -104, -14, 19, 13.4f + wider, 2.9f)];

    private static void Lever(Part p, int side, float length)
    {
        var outline = Circle(0, 0, 5) + Poly($"0,-3 {length},-2.4:2 {length},2.4:2 0,3").Turn(side > 0 ? 10 : 170).Flip();
        p.At(-20, -10, 0, () => p.Moving(Moves.Selector, 0, 0, Travel.Turn(-80 * side), () => p.Slab(Hardware, outline, 12, 18, 0.9f)),
            yaw: side > 0 ? 0 : 180);
    }

    /// <summary>A telescoping stock: a butt plate on two rods beside the receiver. The receiver's rear face is x = 0.</summary>
    public static void RodStock(this Part p, Substance steel, float y, float z, float reach, float butt = 118)
    {
        p.Slab(steel, Rect(-z - 1, y - 12, z * 2 + 2, 24, 4), -12, 1, 1.2f, Face.Front);
        p.Moving(Moves.Stock, 0, 0, Travel.Slide(reach - 30), () =>
        {
            foreach (var side in new[] { -z, z }) p.At(0, y, side, () => p.Rod(steel, 3.8f, $"{-reach},0 90,0"));
            p.Plate(steel, Poly($"{-reach + 12},{y + 9}:4 {-reach - 2},{y + 9}:4 {-reach - 2},{y - 22}:4 {-reach + 12},{y - 10}:4"), z * 2 + 4, 3);
            p.ButtPad(-reach - 2, y + 14, y + 14 - butt, 30);
            p.Plate(steel, Poly($"{-reach + 2},{y + 14}:3 {-reach - 3},{y + 14} {-reach - 3},{y + 14 - butt} {-reach + 2},{y + 16 - butt}:3"), 26, 1.2f);
        });
    }

    /// <summary>A fixed stock on an end cap; top and front are the top edge and height of the receiver's rear face.</summary>
    public static void CapStock(this Part p, Substance material, float length, float top, float front)
    {
        var middle = top - front / 2;
        p.Slab(Enamel, Rect(-15.5f, top - front, 31, front, 7), -14, 0.6f, 1.2f, Face.Front);
        p.Loft(material, 3, new Ring(-12, middle, 90, front / 2, 14.5f, 3), new Ring(-50, middle - 2, 90, front / 2 - 1, 15, 2.8f),
            new Ring(-length * 0.55f, middle - 16, 88, front / 2 + 12, 16.5f, 2.7f), new Ring(-length + 6, middle - 34, 86, front / 2 + 31, 18.5f, 3));
        p.Pin(Hardware, -length * 0.8f, middle - 24, 5.4f, 39); // for the sling
        p.At(-length + 4, middle - 34, 0, () => p.ButtPad(0, front / 2 + 30, -front / 2 - 31, 36), turn: -4);
    }
}
