using Tolerance.Content.Effects;
using Tolerance.Engine.Geometry;
using static Tolerance.Content.Rooms.Outdoors.OutdoorMaterials;

namespace Tolerance.Content.Rooms.Outdoors;

/// <summary>The buildings of a gravel works, modelled to read from hundreds of metres away.</summary>
internal static class WorksProps
{
    /// <summary>A hall with its gable towards the viewer, a gate and a row of windows.</summary>
    public static StaticProp Hall(Substance wall, float width, float length, float height) => StaticProp.Draw("Hall", ImpactMarks.Metal, part =>
    {
        part.At(0, 0, 0, () =>
        {
            part.Box(wall, 0, 0, 0, length, height, width);
            part.Gable(Sheet, wall, 0, height, 0, length, width * 0.2f, width, 50, 20);
        }, yaw: 90);
        part.Box(DarkConcrete, 0, 0, 0, width + 20, 110, length + 20);
        part.Box(Dark, -width * 0.18f, 0, length / 2 + 8, width * 0.28f, height * 0.72f, 10);
        part.Box(YellowPaint, -width * 0.18f, height * 0.72f, length / 2 + 10, width * 0.3f, 30, 14);
        for (var i = 0; i < 6; i++) part.Box(DarkGlass, width * (0.08f + i * 0.065f), height * 0.55f, length / 2 + 4, width * 0.05f, height * 0.2f, 6);
        for (var z = -length / 2 + 300; z < length / 2; z += 600)
            foreach (var side in new[] { -1, 1 }) part.Box(DarkGlass, side * (width / 2 + 3), height * 0.55f, z, 6, height * 0.22f, 380);
        for (var z = -length / 2 + 500; z < length / 2; z += 900) part.Box(Steel, 0, height * 1f + width * 0.2f, z, 120, 110, 240);
    });

    /// <summary>Silos in a row with a gallery along their tops.</summary>
    public static StaticProp Silos(int count, Substance wall) => StaticProp.Draw("Silos", ImpactMarks.Concrete, part =>
    {
        for (var i = 0; i < count; i++)
        {
            var x = (i - (count - 1) / 2f) * 860;
            part.At(x, 0, 0, () => part.Lathe(wall, "0,0 0,420 2600,420 2600,0", 22), turn: 90);
            for (var y = 500; y < 2600; y += 700) part.At(x, y, 0, () => part.Lathe(DarkSteel, "0,420 0,427 16,427 16,420", 22), turn: 90);
        }
        var width = count * 860f;
        part.Box(GreyBoards, 0, 2600, 0, width - 100, 330, 420);
        part.Gable(Sheet, GreyBoards, 0, 2930, 0, width - 100, 90, 420, 30, 10);
        for (var i = 0; i < count * 3; i++) part.Box(DarkGlass, (i - (count * 3 - 1) / 2f) * 285, 2710, 212, 150, 110, 4);
        part.Box(Concrete, width / 2 + 130, 0, 0, 460, 3350, 520); // the lift's tower
        part.Box(DarkConcrete, width / 2 + 130, 3350, 0, 520, 40, 580);
        for (var y = 420; y < 3200; y += 420) part.Box(DarkGlass, width / 2 + 130, y, 262, 130, 160, 6);
    });

    /// <summary>A covered belt on trestles, rising from the origin to the right.</summary>
    public static StaticProp Conveyor(float length, float rise) => StaticProp.Draw("Conveyor", ImpactMarks.Metal, part =>
    {
        part.Beam(RustySheet, new(0, 120, 0), new(length, rise, 0), 260, 280);
        part.Beam(DarkSteel, new(0, -40, 0), new(length, rise - 160, 0), 300, 30);
        for (var x = length * 0.18f; x < length * 0.95f; x += length * 0.2f)
        {
            var top = rise * x / length - 30;
            foreach (var z in new[] { -1, 1 })
            {
                part.Beam(DarkSteel, new(x - top * 0.12f, -600, z * 190), new(x, top, z * 110), 34);
                part.Beam(DarkSteel, new(x + top * 0.12f, -600, z * 190), new(x, top, z * 110), 34);
            }
            for (var y = 200f; y < top; y += 500) part.Beam(DarkSteel, new(x, y, -160), new(x, y + 300, 160), 18);
        }
    });

    /// <summary>Red and white, 55 m high.</summary>
    public static StaticProp Stack() => StaticProp.Draw("Stack", ImpactMarks.Concrete, part => part.At(0, 0, 0, () =>
    {
        part.Lathe(Concrete, "0,0 0,260 4000,180", 20);
        for (var i = 0; i < 5; i++)
        {
            float x = 4000 + i * 300, a = 180 - i * 6, b = a - 6;
            part.Lathe(i % 2 == 0 ? RedPaint : WhitePaint, $"{x},{a} {x + 300},{b}{(i == 4 ? " 5500,0" : "")}", 20);
        }
    }, turn: 90));

    /// <summary>A crusher house on legs, with stairs and platforms at several heights.</summary>
    public static StaticProp Crusher() => StaticProp.Draw("Crusher", ImpactMarks.Metal, part =>
    {
        foreach (var x in new[] { -500f, 0f, 500f })
            foreach (var z in new[] { -350f, 350f }) part.Box(DarkSteel, x, 0, z, 50, 1400, 50);
        foreach (var y in new[] { 480f, 980f })
        {
            part.Box(DarkSteel, 0, y, 0, 1240, 24, 940);
            foreach (var z in new[] { -465f, 465f })
                foreach (var rail in new[] { 55f, 108f }) part.Box(YellowPaint, 0, y + rail, z, 1240, 7, 7);
            part.Box(RustySheet, -300, y + 12, 468, 560, 78, 3); // sheets hung on the railing
            for (var x = -600f; x <= 600; x += 200)
                foreach (var z in new[] { -465f, 465f }) part.Box(YellowPaint, x, y, z, 7, 110, 7);
        }
        part.Box(GreenSheet, -60, 990, -40, 860, 620, 620);
        part.Gable(Sheet, GreenSheet, -60, 1610, -40, 860, 120, 620, 40, 12);
        part.Box(DarkGlass, -60, 1250, 272, 560, 130, 6);
        part.Box(RustySheet, 200, 500, 60, 420, 380, 420);
        part.Hull(RustySheet, [new(-330, 80, 110), new(-210, 80, 110), new(-210, 80, -10), new(-330, 80, -10)],
            [new(-450, 470, 230), new(-90, 470, 230), new(-90, 470, -130), new(-450, 470, -130)]);
        foreach (var z in new[] { 500f, 610f }) part.Beam(DarkSteel, new(560, 0, z), new(-240, 480, z), 10, 26);
        for (var i = 0; i < 16; i++) part.Box(DarkSteel, 550 - i * 50, i * 30, 555, 34, 5, 110);
    });

    public static StaticProp Container(Substance paint) => StaticProp.Draw("Container", ImpactMarks.Metal, part =>
    {
        part.Box(paint, 0, 12, 0, 600, 236, 240);
        foreach (var x in new[] { -300f, 300f })
            foreach (var z in new[] { -120f, 120f }) part.Box(DarkSteel, x, 0, z, 14, 260, 14);
        foreach (var z in new[] { -121f, 121f })
            foreach (var y in new[] { 2f, 246f }) part.Box(DarkSteel, 0, y, z, 600, 14, 8);
        foreach (var z in new[] { -55f, -25f, 25f, 55f }) part.Tube(Steel, new(303, 14, z), new(303, 246, z), 2.4f, sides: 5);
    });

    /// <summary>A dumper truck, its load towards the viewer's right.</summary>
    public static StaticProp Dumper() => StaticProp.Draw("Dumper", ImpactMarks.Metal, part =>
    {
        part.Slab(YellowPaint, Shape.Poly("-60,210 470,150 520,400 470,410 90,430 -150,500 -250,500 -250,470 -130,440"), -190, 190, 0);
        part.Box(Gravel, 220, 380, 0, 420, 60, 330);
        part.Box(YellowPaint, -230, 120, -60, 240, 170, 260);
        part.Box(YellowPaint, -230, 290, 80, 170, 150, 140);
        part.Box(DarkGlass, -232, 330, 80, 176, 80, 130);
        part.Box(DarkSteel, 100, 100, 0, 760, 60, 160);
        foreach (var x in new[] { -180f, 250f })
            foreach (var z in new[] { -165f, 165f })
                part.At(x, 105, z, () =>
                {
                    part.Lathe(Rubber, "-45,0 -45,104:14 45,104:14 45,0", 18);
                    part.Lathe(YellowPaint, "-47,0 -47,50 47,50 47,0", 14);
                }, yaw: 90);
    });
}
