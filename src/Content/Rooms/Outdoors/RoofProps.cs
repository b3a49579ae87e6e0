using Tolerance.Content.Effects;
using Tolerance.Engine.Geometry;
using static Tolerance.Content.Rooms.Outdoors.OutdoorMaterials;

namespace Tolerance.Content.Rooms.Outdoors;

/// <summary>Rooftop props.</summary>
internal static class RoofProps
{
    /// <summary>An air conditioning unit that serves as low cover.</summary>
    public static StaticProp Cooler() => StaticProp.Draw("Cooler", ImpactMarks.Metal, part =>
    {
        part.Box(Steel, 0, 14, 0, 190, 118, 95);
        part.Box(DarkSteel, 0, 132, 0, 196, 5, 101);
        for (var i = 0; i < 9; i++) part.Box(DarkSteel, 0, 26 + i * 11, 48, 170, 5, 3);
        foreach (var x in new[] { -48f, 48f })
        {
            part.At(x, 137, 0, () => part.Lathe(DarkSteel, "0,0 0,38 14,38 14,34 4,33 4,0", 18), turn: 90);
            part.At(x, 144, 0, () => { for (var i = 0; i < 5; i++) part.Slab(Steel, Shape.Rect(3, -6, 28, 12).Turn(i * 72), 0, 1, 0, Face.Top); });
            foreach (var z in new[] { -38f, 38f }) part.Box(DarkSteel, x * 1.7f, 0, z, 8, 14, 8);
        }
        part.Tube(Chrome, new(95, 40, -20), new(118, 40, -20), 4);
        part.Tube(Chrome, new(118, 40, -20), new(118, 2, -20), 4);
    });

    /// <summary>A tank of staves on an iron frame, three and a half metres wide.</summary>
    public static StaticProp WaterTank() => StaticProp.Draw("Water Tank", ImpactMarks.Wood, part =>
    {
        foreach (var x in new[] { -115f, 115f })
            foreach (var z in new[] { -115f, 115f })
            {
                part.Box(DarkSteel, x, 0, z, 16, 270, 16);
                part.Beam(DarkSteel, new(x, 20, z), new(-x, 250, z), 5);
                part.Beam(DarkSteel, new(x, 20, z), new(x, 250, -z), 5);
            }
        for (var i = 0; i < 6; i++) part.Box(GreyWood, 0, 270, -140 + i * 56, 340, 14, 22);
        part.At(0, 284, 0, () =>
        {
            part.Lathe(GreyPost, "0,0 0,172 330,166 330,0", 26);
            for (var i = 0; i < 7; i++)
                part.Lathe(DarkSteel, $"{20 + i * 46},170 {20 + i * 46},175 {25 + i * 46},175 {25 + i * 46},170", 26);
            part.Lathe(DarkSteel, "330,0 330,184 338,184 460,8 466,0", 26);
        }, turn: 90);
        part.Tube(DarkSteel, new(0, 0, 0), new(0, 284, 0), 9);
    });

    /// <summary>The roof access, its door towards the viewer.</summary>
    public static StaticProp StairHouse(Substance wall) => StaticProp.Draw("Stair House", ImpactMarks.Concrete, part =>
    {
        part.Box(wall, 0, 0, 0, 320, 270, 420);
        part.Box(DarkConcrete, 0, 270, 0, 350, 14, 450);
        part.Box(DarkSteel, -60, 2, 210, 106, 214, 4);
        part.Box(RedPaint, -60, 4, 216, 92, 206, 8); // far enough in front of the frame to stay visible at coarse levels of detail
        part.Box(Chrome, -24, 100, 222, 3, 14, 4);
        part.Box(DarkSteel, -60, 232, 214, 30, 8, 12);
        part.Box(Steel, 90, 120, 212, 50, 70, 14);
        part.Tube(Steel, new(90, 190, 216), new(90, 270, 216), 2.5f);
        part.Box(DarkConcrete, -60, 0, 240, 140, 8, 60);
    });

    public static StaticProp Chimney() => StaticProp.Draw("Chimney", ImpactMarks.Concrete, part =>
    {
        part.Box(Brick, 0, 0, 0, 120, 190, 64);
        part.Box(DarkConcrete, 0, 190, 0, 134, 12, 78);
        foreach (var x in new[] { -34f, 0f, 34f }) part.At(x, 202, 0, () => part.Lathe(Rust, "0,0 0,13 34,11 36,13 40,13 40,9 20,9 20,0", 12), turn: 90);
    });

    public static StaticProp Vent() =>
        StaticProp.Draw("Vent", ImpactMarks.Metal,
            part => part.At(0, 0, 0, () => part.Lathe(Steel, "0,0 0,22 6,22 6,13 64,13 66,24 76,27 92,20 97,0", 14), turn: 90));

    /// <summary>A square air duct that bends down at its right end.</summary>
    public static StaticProp Duct(float length) => StaticProp.Draw("Duct", ImpactMarks.Metal, part =>
    {
        part.Box(Steel, 0, 34, 0, length, 56, 60);
        part.Box(Steel, length / 2 + 24, 0, 0, 52, 90, 60);
        for (var x = -length / 2; x <= length / 2; x += 110)
        {
            part.Box(Chrome, x, 31, 0, 5, 62, 66);
            part.Box(DarkSteel, x + 30, 0, 0, 6, 34, 50);
        }
    });

    public static StaticProp Skylight() => StaticProp.Draw("Skylight", ImpactMarks.Metal, part =>
    {
        part.Box(DarkConcrete, 0, 0, 0, 300, 44, 190);
        part.Gable(DarkGlass, DarkGlass, 0, 44, 0, 280, 60, 170, 0, 1);
        for (var i = 0; i <= 5; i++)
            foreach (var side in new[] { -1, 1 }) part.Beam(Steel, new(-140 + i * 56, 45, side * 86), new(-140 + i * 56, 106, 0), 4);
        part.Beam(Steel, new(-142, 106, 0), new(142, 106, 0), 5);
    });

    public static StaticProp Antenna() => StaticProp.Draw("Antenna", ImpactMarks.Metal, part =>
    {
        part.Tube(Steel, new(0, 0, 0), new(0, 420, 0), 2.4f, 1.6f, 6);
        part.Beam(Steel, new(-10, 380, 0), new(110, 380, 0), 2);
        for (var i = 0; i < 8; i++) part.Beam(Steel, new(i * 14, 380, -30 + i * 2), new(i * 14, 380, 30 - i * 2), 1.2f);
        part.Beam(Steel, new(0, 330, -44), new(0, 330, 44), 2);
        foreach (var z in new[] { -44f, -18f, 18f, 44f }) part.Beam(Steel, new(-20, 330, z), new(20, 330, z), 1.2f);
    });

    public static StaticProp Dish() => StaticProp.Draw("Dish", ImpactMarks.Metal, part =>
    {
        part.Tube(Steel, new(0, 0, 0), new(0, 80, 0), 3.5f);
        part.At(0, 90, 6, () => part.Lathe(WhitePaint, "12,50 6,32 2,16 0,0 -2,0 0,16 4,32 10,50", 20), turn: 35, yaw: -90);
        part.Beam(Steel, new(0, 60, 6), new(0, 120, 62), 2);
    });

    /// <summary>A low wall with a coping, for cover.</summary>
    public static StaticProp Parapet(Substance wall, float length, float height = 105) => StaticProp.Draw("Parapet", ImpactMarks.Concrete, part =>
    {
        part.Box(wall, 0, -60, 0, length, height + 60, 26);
        part.Box(Concrete, 0, height, 0, length + 2, 8, 36);
    });

    /// <summary>The frame of a rooftop sign; the emissive letters are separate.</summary>
    public static StaticProp SignFrame(float width) => StaticProp.Draw("Sign Frame", ImpactMarks.Metal, part =>
    {
        for (var x = -width / 2; x <= width / 2; x += width / 4)
        {
            part.Box(DarkSteel, x, 0, 0, 8, 330, 8);
            part.Beam(DarkSteel, new(x, 0, -120), new(x, 250, 0), 6);
        }
        foreach (var y in new[] { 120f, 220f, 322f }) part.Box(DarkSteel, 0, y, 2, width, 7, 7);
    });

    /// <summary>A floor of a house front, 24 m wide and 3.4 m high: five pairs of windows with sills and a ledge.</summary>
    public static StaticProp Storey(Substance wall) => StaticProp.Draw("Storey", ImpactMarks.Concrete, part =>
    {
        part.Box(wall, 0, 0, -20, 2400, 340, 40);
        part.Box(Concrete, 0, 326, 6, 2400, 14, 22);
        for (var i = 0; i < 10; i++)
        {
            var x = -1080 + i * 240;
            part.Box(DarkGlass, x, 92, 0.4f, 120, 176, 1);
            part.Box(Concrete, x, 80, 6, 146, 10, 20);
            part.Box(Concrete, x, 270, 3, 146, 16, 10);
            foreach (var side in new[] { -61f, 0f, 61f }) part.Box(WhitePaint, x + side, 90, 2, 6, 180, 4);
            part.Box(WhitePaint, x, 178, 2, 120, 6, 4);
        }
    });
}
