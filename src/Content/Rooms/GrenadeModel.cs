using Tolerance.Engine.Geometry;

namespace Tolerance.Content.Rooms;

/// <summary>The model of a round grenade with lever and pin, standing on its base, in millimetres.</summary>
internal static class GrenadeModel
{
    private static readonly Substance Body = new(0xFF4B553C, 0.1f, 0.55f, Grain.Pebble, 0.35f), Fuse = new(0xFF77736A, 0.8f, 0.45f),
        Lever = new(0xFF5E684C, 0.3f, 0.5f), Band = new(0xFFC9A640, 0, 0.6f);

    public static void Draw(Part part)
    {
        DrawBody(part);
        DrawPin(part);
    }

    public static void DrawBody(Part part)
    {
        part.At(0, 0, 0, () =>
        {
            part.Lathe(Body, "0,0 0,15:3 5,24:8 30,32:30 56,23:10 64,14:3 66,14 66,0", 36);
            part.Lathe(Band, "49,27.4 49,28.4 52,26.6 52,25.6", 36);
            part.Lathe(Fuse, "64,0 64,12.5:1 70,12.5:1 71,10 79,10:1 80,7 88,7:2 88,0", 24);
        }, turn: 90);
        part.Slab(Lever, Shape.Poly("-9,84 -9,90:2 14,90:8 27,78:6 37,46:12 36,10:3 33.5,10 34,46:10 24,76:5 12,86:6 -4,86 -4,84"), -6.5f, 6.5f, 1);
    }

    /// <summary>The pin through the fuse, and its ring.</summary>
    public static void DrawPin(Part part)
    {
        part.At(0, 78, -13, () => part.Slab(Fuse, Shape.Circle(-10, 0, 13, 28) - Shape.Circle(-10, 0, 11, 24), -1, 1, 0.6f));
        part.At(0, 78, 0, () => part.Slab(Fuse, Shape.Rect(-1.2f, -1.2f, 2.4f, 2.4f), -13, 11, 0.4f));
    }
}
