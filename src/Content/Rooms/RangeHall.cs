using System.Numerics;
using Tolerance.Engine;
using Tolerance.Engine.Geometry;

namespace Tolerance.Content.Rooms;

/// <summary>The indoor range: a concrete hall with dark baffles and a sand-coloured wall behind the targets. The shooter stands at the origin and looks along z.</summary>
public static class RangeHall
{
    public const string Address = "Rooms/Range Hall";
    /// <summary>Metres to the wall behind the targets, and half the hall's width.</summary>
    public const float Length = 30, HalfWidth = 3.6f;
    private const float Ceiling = 3.1f, BaffleGap = 3;

    public static SceneObject Build()
    {
        var room = new SceneObject("Range Hall");
        for (var z = 1.5f; z < Length; z += BaffleGap)
            foreach (var x in new[] { -1.7f, 1.7f })
            {
                var lamp = Lamps.Spot(room, "Ceiling Lamp", Lamps.Ceiling, z > Length * 0.5f ? 9 : 6, new(x, Ceiling - 0.3f, z), new(x, 0, z), 60, 9);
                (lamp.type, lamp.radius) = (LightType.Point, 0.2f);
                Props.Shining(room, "Lamp", Lamps.Ceiling, 4, part => part.Slab(Stuff.Glow, Shape.Rect(x * 100 - 45, z * 100 - 9, 90, 18, 1), Ceiling * 100 - 8, Ceiling * 100 - 5, 0.3f, Face.Top));
            }
        foreach (var x in new[] { -2f, 0, 2 }) Lamps.Spot(room, "Target Lamp", Lamps.Ceiling, 110, new(x, Ceiling - 0.5f, Length - 7), new(x * 1.2f, 1, Length), 75, 12);
        var key = Lamps.Key(room, Lamps.Ceiling, 1.1f, new(-1, 3, -1.2f), new(0.1f, 0, 0), 0, 1);
        (key.type, key.shadowArea) = (LightType.Sun, 24);
        Lamps.Studio(room, 0.75f, 0.25f);

        RoomLight.Bake([DrawFloor(), DrawSide(-1), DrawSide(1), DrawTop(), DrawEnd()], room, Vector3.Zero, 0.12f).AddTo(room, Props.Room);
        return room;
    }

    // Lengths run along the part's x, which keeps long halls exact: the finished parts are turned to look along z.
    private static Mesh Finish(string name, Action<Part> draw)
    {
        var part = new Part(name);
        part.At(0, 0, 0, () => draw(part), yaw: 90);
        return Mesh.FromRoom(part.Pieces.Select(piece => piece.Mesh), name, new Vector3(0, 1.6f, 0.5f));
    }

    private static Mesh DrawFloor() => Finish("Floor", part =>
    {
        part.Slab(Stuff.Concrete, Shape.Rect(-300, -HalfWidth * 100, Length * 100 + 300, HalfWidth * 200), -10, 0, 0, Face.Top);
        foreach (var z in new[] { -110f, 107f }) part.Slab(Stuff.LineYellow, Shape.Rect(150, z, Length * 100 - 150, 3), 0, 0.2f, 0, Face.Top);
    });

    private static Mesh DrawSide(int side) => Finish(side < 0 ? "Left" : "Right", part =>
    {
        float wall = side * HalfWidth * 100, panel = wall - side * 6;
        part.Slab(Stuff.Concrete, Shape.Rect(-300, 0, Length * 100 + 300, Ceiling * 100), MathF.Min(wall, wall + side * 10), MathF.Max(wall, wall + side * 10), 0);
        for (float x = -100; x < Length * 100 - 100; x += 150)
            part.Slab(Stuff.Baffle, Shape.Rect(x, 95, 120, 130, 2), MathF.Min(wall, panel), MathF.Max(wall, panel), 0.8f);
    });

    private static Mesh DrawTop() => Finish("Ceiling", part =>
    {
        part.Slab(Stuff.Baffle, Shape.Rect(-300, -HalfWidth * 100, Length * 100 + 300, HalfWidth * 200), Ceiling * 100, Ceiling * 100 + 10, 0, Face.Top);
        for (float x = 300; x < Length * 100; x += BaffleGap * 100)
            part.Slab(Stuff.Baffle, Shape.Rect(-HalfWidth * 100, Ceiling * 100 - 42, HalfWidth * 200, 42), x, x + 8, 0.6f, Face.Front);
    });

    private static Mesh DrawEnd() => Finish("End", part =>
    {
        part.Slab(Stuff.Sand, Shape.Rect(-HalfWidth * 100, 0, HalfWidth * 200, Ceiling * 100), Length * 100, Length * 100 + 10, 0, Face.Front);
        part.Slab(Stuff.Baffle, Shape.Rect(-HalfWidth * 100, 150, HalfWidth * 200, 4), Length * 100 - 2, Length * 100, 0, Face.Front);
    });
}
