using Tolerance.Engine.Geometry;
using static Tolerance.Content.Guns.GunMaterials;
using static Tolerance.Engine.Geometry.Shape;

namespace Tolerance.Content.Guns.Shared;

/// <summary>Muzzle devices of long guns. The socket is the shoulder behind the thread, on the bore; the thread reaches 14 mm into them.</summary>
internal static class Muzzles
{
    public static readonly Dictionary<string, Action<Part>> All = new()
    {
        ["FLASH_HIDER"] = p => Slotted(p, 10.8f, 50, 5, 18),
        ["COMPENSATOR"] = Compensator,
        ["BRAKE"] = Brake,
        ["SUPPRESSOR_S"] = p => Suppressor(p, 19, 130),
        ["LINEAR"] = BlastShield,
        ["SUPPRESSOR_L"] = Fluted,
        ["SMG_NUT"] = Lugs,
        ["SMG_COMP"] = TopSlots,
        ["SMG_BRAKE"] = CrossCut,
        ["SMG_SUPP_S"] = p => Suppressor(p, 17, 120),
        ["SMG_SUPP_L"] = Shrouded,
        ["LONG_CROWN"] = Crown,
        ["LONG_BRAKE"] = TankBrake,
        ["LONG_HIDER"] = p => Slotted(p, 11.5f, 85, 4, 45),
        ["LONG_SUPP"] = Match,
    };

    private static (float, Shape)[] Around(int count, Shape opening, float first = 0) =>
        [.. Enumerable.Range(0, count).Select(i => (first + 360f * i / count, opening))];

    /// <summary>A solid collar and a cage of slots in front of it.</summary>
    private static void Slotted(Part p, float radius, float length, int slots, float first)
    {
        var cage = length - 17;
        p.Lathe(Parkerised, $"0,7 0,{radius}:1 16,{radius}:1 18.4,{radius - 1} 18.4,4");
        p.At(16, 0, 0, () => p.Wrap(Parkerised, Circle(0, 0, radius, 32), cage, 3.2f, 0.8f, Around(slots, Slot(cage / 2, 0, cage - 10, radius * 0.4f), first)));
        p.Slab(Parkerised, Circle(0, 0, radius) - Rect(radius - 1.4f, -4, 3, 8) - Rect(-radius - 1.6f, -4, 3, 8), 3, 12, 0.4f, Face.Front); // wrench flats
        p.Socket("fire", length, 0);
    }

    private static void Compensator(Part p)
    {
        p.Lathe(Parkerised, "0,7 0,10.6:1 15,10.6:0.5 16,9.6 18,9.6 19,11.5:0.5 19,6");
        p.At(18, 0, 0, () => p.Wrap(Parkerised, Circle(0, 0, 11.5f, 32), 34, 3.6f, 0.7f,
            (90, Slot(9, 0, 5, 14, 0).Repeat(3, 9)), (10, Slot(10, 2, 4, 9, 0).Repeat(2, 13)), (170, Slot(10, 2, 4, 9, 0).Repeat(2, 13))));
        p.Slab(Parkerised, Circle(0, 0, 11) - Circle(0, 0, 3.6f), 48, 51.6f, 0.8f, Face.Front);
        p.Socket("fire", 52, 0);
    }

    // A square block with two chambers that vent sideways.
    private static void Brake(Part p)
    {
        p.Lathe(Parkerised, "0,7 0,11:1 10,11:0.6 10,7");
        var side = Poly("9,-12:2 53.4,-12 53.4,12 9,12:2");
        var chambers = Poly("20,-7.4:1.5 32,-7.4:1.5 29,7.4:1.5 17,7.4:1.5").Repeat(2, 20);
        p.Plate(Parkerised, side - chambers, 21, 1.4f);
        p.Cheeks(Parkerised, Poly("9,-9:2 58,-9:2 58,9:2 9,9:2") - chambers.Grow(0.6f), 10, 13, 1.2f);
        p.Lathe(Hardware, "14,0 14,5 53,5 53,0", 16);
        p.Slab(Parkerised, Rect(-10.8f, -12.3f, 21.6f, 24.6f, 3) - Circle(0, 0, 3.6f), 52.8f, 62, 1.4f, Face.Front);
        p.Slab(Parkerised, Circle(0, 0, 8) - Circle(0, 0, 3.6f), 60, 63, 0.6f, Face.Front);
        foreach (var x in new[] { 18f, 26f, 38f, 46f }) p.At(x, 0, 0, () => p.Slab(Hardware, Circle(0, 0, 1.6f, 12), 11.6f, 12.3f, 0.2f, Face.Top));
        p.Socket("fire", 63, 0);
    }

    private static void Suppressor(Part p, float radius, float length)
    {
        p.Lathe(Parkerised, $"0,8 0,{radius - 2}:1 8,{radius - 2}:1 9,{radius}:1 {length - 10},{radius}:1.5 {length - 8},{radius - 2}:1 {length},{radius - 2}:1 {length},4:0.5 {length - 40},4");
        for (var x = 0; x < 4; x++) p.Slab(Parkerised, Fittings.Knurled(radius + 0.6f, 32), 13 + x * 6, 17.4f + x * 6, 0.7f, Face.Front);
        p.Marking(White, "RW", length * 0.6f, -2, radius + 0.02f, 4);
        p.Socket("fire", length, 0);
    }

    private static void BlastShield(Part p)
    {
        p.Lathe(Parkerised, "0,7 0,11:1 12,11:1 18,17:3 66,17:1 66,14.4:0.5 26,14.4 26,4");
        p.At(22, 0, 0, () => p.Wrap(Parkerised, Circle(0, 0, 17.5f, 36), 42, 0.8f, 0.3f, Around(8, Slot(21, 0, 32, 6))));
        p.Lathe(Hardware, "26,8 50,8:0.6 50,3.6 40,3.6", 16);
        p.Socket("fire", 67, 0);
    }

    private static void Fluted(Part p)
    {
        const float Length = 190;
        p.Lathe(Parkerised, "0,8 0,15:1 16,15:1 16,17:1 188,17:1.5 190,14:1 190,4:0.5 150,4");
        for (var x = 0; x < 2; x++) p.Slab(Hardware, Fittings.Knurled(16.4f, 28), 2 + x * 7, 7.4f + x * 7, 0.6f, Face.Front);
        p.At(20, 0, 0, () => p.Wrap(Parkerised, Circle(0, 0, 19, 48), 166, 2, 0.5f, Around(10, Slot(83, 0, 140, 5))));
        p.Socket("fire", Length, 0);
    }

    private static void Lugs(Part p)
    {
        p.Lathe(Parkerised, "0,7 0,9:0.6 22,9:1 22,4.3:0.4 8,4.3");
        var lug = Rect(6, -3.4f, 6, 6.8f, 1);
        foreach (var turn in new[] { 90f, 210f, 330f }) p.Slab(Parkerised, lug.Turn(turn), 8, 14, 0.6f, Face.Front);
        p.Slab(Parkerised, Fittings.Knurled(10, 24), 0.5f, 5, 0.5f, Face.Front);
        p.Socket("fire", 22, 0);
    }

    private static void TopSlots(Part p)
    {
        p.Lathe(Parkerised, "0,7 0,12:1 14.4,12:0.8 14.4,6");
        p.Slab(Parkerised, Fittings.Knurled(12.4f, 30), 2, 8, 0.6f, Face.Front);
        p.At(13, 0, 0, () => p.Wrap(Parkerised, Circle(0, 0, 12, 32), 33, 3, 0.8f,
            (90, Slot(6.5f, 0, 4, 16).Repeat(4, 6.6f)), (0, Circle(16, 0, 2.4f)), (180, Circle(16, 0, 2.4f))));
        p.Slab(Parkerised, Circle(0, 0, 11.4f) - Circle(0, 0, 4.8f), 43, 47.6f, 0.9f, Face.Front);
        p.Socket("fire", 48, 0);
    }

    private static void CrossCut(Part p)
    {
        p.Lathe(Parkerised, "0,7 0,11:1 9,11 9,5");
        p.At(8, 0, 0, () => p.Wrap(Parkerised, Circle(0, 0, 14, 36), 47, 4, 0.9f, Around(4, Slot(10, 0, 5, 13).Repeat(3, 13), 45)));
        p.Lathe(Hardware, "8,0 8,7 50,7 50,4.8 12,4.8", 16);
        p.Slab(Parkerised, Circle(0, 0, 13) - Circle(0, 0, 4.8f), 51, 54.6f, 0.8f, Face.Front);
        p.Socket("fire", 55, 0);
    }

    private static void Shrouded(Part p)
    {
        p.Lathe(Parkerised, "0,8 0,14:1 180,14:1.4 180,5:0.5 140,5");
        p.At(10, 0, 0, () => p.Wrap(Anodised, Circle(0, 0, 18, 40), 160, 2.2f, 0.7f, Around(6, Circle(14, 0, 5).Repeat(9, 16.5f))));
        p.Slab(Anodised, Circle(0, 0, 17) - Circle(0, 0, 13), 12, 17, 0.6f, Face.Front);
        p.Slab(Anodised, Circle(0, 0, 17) - Circle(0, 0, 13), 163, 168, 0.6f, Face.Front);
        p.Socket("fire", 180, 0);
    }

    private static void Crown(Part p)
    {
        p.Lathe(Parkerised, "0,7 0,12:1 20,12:1.5 20,9:0.5 17,6 17,3.6");
        p.Slab(Parkerised, Fittings.Knurled(12.5f, 36), 4, 12, 0.6f, Face.Front);
        p.Socket("fire", 20, 0);
    }

    // Three wide, swept-back baffles.
    private static void TankBrake(Part p)
    {
        p.Lathe(Parkerised, "0,7 0,12:1 14,12 14,7");
        var half = Poly("10,0 10,11:2 16,20:3 30,20:1 25,9:1 33,9:1 40,20:1 50,20:1 45,9:1 52,9:1 59,20:1 68,20:3 70,15:2 70,0");
        p.Slab(Parkerised, half + half.Map(q => new(q.X, -q.Y)) - Rect(24, -6.5f, 50, 13), -13, 13, 1.2f, Face.Top);
        p.At(0, 0, 0, () => p.Slab(Parkerised, Rect(-8, -14, 16, 28, 2) - Circle(0, 0, 4.4f), 14, 69.4f, 1, Face.Front));
        p.Slab(Parkerised, Circle(0, 0, 10) - Circle(0, 0, 4.4f), 69, 72, 0.6f, Face.Front);
        p.Socket("fire", 72, 0);
    }

    // Its body hangs from the bore, or it would fill the view over low sights.
    private static void Match(Part p)
    {
        const float Drop = 10;
        p.Lathe(Parkerised, "0,8 0,15:1 20,15:1 20,8");
        p.Slab(Parkerised, Circle(0, -Drop, 22, 44) - Circle(0, 0, 5), 16, 230, 2.5f, Face.Front);
        p.At(40, -Drop, 0, () => p.Wrap(Earth with { Grain = Grain.Pebble }, Circle(0, 0, 24, 44), 150, 1.6f, 0.6f));
        foreach (var x in new[] { 48f, 108f, 168f }) p.Slab(Rubber, Circle(0, -Drop, 24.9f, 44), x, x + 12, 0.6f, Face.Front);
        p.Slab(Hardware, Fittings.Knurled(15.6f, 28), 3, 12, 0.6f, Face.Front);
        p.Socket("fire", 230, 0);
    }
}
