using Tolerance.Engine.Geometry;
using static Tolerance.Content.Guns.Shelf;
using static Tolerance.Engine.Geometry.Shape;

namespace Tolerance.Content.Guns.Shared;

/// <summary>Muzzle devices of long guns. The socket is the shoulder behind the thread, on the bore; the thread reaches 14 mm into them.</summary>
internal static class Muzzles
{
    public static readonly Dictionary<string, Action<Part>> All = new()
    {
        ["FLASH_HIDER"] = FlashHider,
        ["BRAKE"] = Brake,
        ["SUPPRESSOR_S"] = p => Suppressor(p, 130),
    };

    private static void Brake(Part p)
    {
        p.Lathe(Parkerised, "0,7 0,10.5:1 12,10.5:0.6 12,9 16,9");
        p.At(14, 0, 0, () => p.Wrap(Parkerised, Circle(0, 0, 11.4f, 32), 46, 3.4f, 0.7f,
            (0, Poly("6,-6:1 12,-6:1 14,6:1 8,6:1").Repeat(3, 12)), (180, Poly("6,-6:1 12,-6:1 14,6:1 8,6:1").Repeat(3, 12)), (90, Circle(10, 0, 1.5f).Repeat(3, 12))));
        foreach (var x in new[] { 29, 41 }) p.Slab(Parkerised, Circle(0, 0, 9) - Circle(0, 0, 4), x, x + 2, 0.4f, Face.Front);
        p.Slab(Parkerised, Circle(0, 0, 10.6f) - Circle(0, 0, 3.6f), 56, 60.5f, 0.8f, Face.Front);
        p.Socket("fire", 62, 0);
    }

    private static void FlashHider(Part p)
    {
        p.Lathe(Parkerised, "0,7 0,10.8:1 16,10.8:1 18,9.8 18,4");
        p.At(16, 0, 0, () => p.Wrap(Parkerised, Circle(0, 0, 10.8f, 32), 32, 3.2f, 0.8f, [.. Enumerable.Range(0, 5).Select(i => (18f + 72 * i, Slot(16, 0, 22, 4.2f)))]));
        p.Socket("fire", 50, 0);
    }

    private static void Suppressor(Part p, float length)
    {
        p.Lathe(Parkerised, $"0,8 0,17:1 8,17:1 9,19:1 {length - 10},19:1.5 {length - 8},17:1 {length},17:1 {length},4:0.5 {length - 40},4");
        for (var x = 0; x < 4; x++) p.Slab(Parkerised, Circle(0, 0, 19.5f, 40), 14 + x * 6, 18 + x * 6, 0.8f, Face.Front);
        p.Wrap(Parkerised, Circle(0, 0, 19.7f, 40), 34, 0.9f, 0.3f, [.. Enumerable.Range(0, 12).Select(i => (30f * i, Slot(17, 0, 24, 3)))]);
        p.Socket("fire", length, 0);
    }
}
