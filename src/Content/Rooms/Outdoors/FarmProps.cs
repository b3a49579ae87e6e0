using System.Numerics;
using Tolerance.Content.Effects;
using Tolerance.Engine.Geometry;
using static Tolerance.Content.Rooms.Outdoors.OutdoorMaterials;

namespace Tolerance.Content.Rooms.Outdoors;

/// <summary>Farm props.</summary>
internal static class FarmProps
{
    /// <summary>Three metres of fence with a post at the left end; the top rail is broad enough for a melon.</summary>
    /// <param name="last">The end of a run, with a post at both ends.</param>
    public static StaticProp Fence(bool last = false) => StaticProp.Draw("Fence", ImpactMarks.Wood, part =>
    {
        part.Box(GreyPost, -150, -20, 0, 13, 138, 13);
        if (last) part.Box(GreyPost, 150, -20, 0, 13, 138, 13);
        foreach (var (y, tilt) in new[] { (32f, 1.5f), (66f, -1f) }) part.Beam(GreyWood, new(-150, y, 5), new(150, y + tilt, 5), 4, 13);
        part.Beam(GreyWood, new(-150, 110, 0), new(150, 110, 0), 17, 5);
    });

    public static StaticProp Drum(Substance paint) => StaticProp.Draw("Drum", ImpactMarks.Metal, part =>
    {
        part.At(0, 0, 0, () => part.Lathe(paint, "0,0 0,28.5 1,29.5 28,28.6 29.5,29.8 31,28.6 57,28.6 58.5,29.8 60,28.6 87,29.5 88,28.5 86.5,27.5 86.5,0", 18),
            turn: 90);
    });

    /// <summary>Staves and hoops; it holds a melon on its lid.</summary>
    public static StaticProp Cask() => StaticProp.Draw("Cask", ImpactMarks.Wood, part => part.At(0, 0, 0, () =>
    {
        part.Lathe(GreyWood, "0,0 0,24 20,29 45,31 70,29 90,24 90,22 87,21.5 87,0", 16);
        foreach (var (x, radius) in new[] { (6f, 26.4f), (24f, 30.6f), (62f, 30.9f), (80f, 27.5f) })
            part.Lathe(DarkSteel, $"{x},{radius - 1} {x},{radius} {x + 5},{radius} {x + 5},{radius - 1}", 16);
    }, turn: 90));

    /// <summary>Planks on trestles, 2.4 m long and 80 cm high.</summary>
    public static StaticProp Table() => StaticProp.Draw("Table", ImpactMarks.Wood, part =>
    {
        for (var i = 0; i < 4; i++) part.Box(NewWood, (i % 2 - 0.5f) * 2, 76, -30 + i * 20, 240, 4, 19);
        foreach (var x in new[] { -90f, 90f })
        {
            part.Box(NewWood, x, 68, 0, 8, 8, 76);
            foreach (var side in new[] { -1, 1 })
                foreach (var lean in new[] { -1, 1 }) part.Beam(NewPost, new(x + lean * 16, 0, side * 36), new(x, 70, side * 28), 7, 4);
        }
    });

    public static StaticProp Crate() => StaticProp.Draw("Crate", ImpactMarks.Wood, part =>
    {
        part.Box(NewWood, 0, 1, 0, 56, 40, 38);
        foreach (var y in new[] { 0f, 15f, 30f })
        {
            part.Box(GreyWood, 0, y, 20, 60, 12, 2);
            part.Box(GreyWood, 0, y, -20, 60, 12, 2);
            part.Box(GreyWood, 29, y, 0, 2, 12, 42);
            part.Box(GreyWood, -29, y, 0, 2, 12, 42);
        }
        foreach (var x in new[] { -27f, 27f }) part.Box(GreyPost, x, 0, 21.6f, 6, 43, 1.4f);
    });

    public static StaticProp RoundBale() =>
        StaticProp.Draw("Round Bale", ImpactMarks.Dirt, part => part.At(0, 72, 0, () => part.Lathe(Straw, "-62,0 -62,66:8 62,66:8 62,0", 20)));
    public static StaticProp Bale() => StaticProp.Draw("Bale", ImpactMarks.Dirt, part =>
    {
        part.Slab(Straw, Shape.Rect(-50, 0, 100, 46, 4), -24, 24, 3);
        foreach (var x in new[] { -22f, 22f }) part.Box(RedPaint, x, -0.3f, 0, 1, 46.8f, 48.8f);
    });

    /// <summary>An old pickup truck, its bed towards the viewer's right, open at the end; melons lie on the bed at a height of 78 cm.</summary>
    public static StaticProp Pickup(Substance paint) => StaticProp.Draw("Pickup", ImpactMarks.Metal, part =>
    {
        const float half = 88;
        // Bonnet, doors and bed walls in one outline, the wheel arches cut out.
        var side = Shape.Poly("-262,46:4 -262,88:12 -240,99:14 -150,106:6 -40,106 232,106:3 232,46:4")
            - Shape.Circle(-178, 42, 44, 20) - Shape.Circle(142, 42, 44, 20);
        part.Slab(paint, side, half - 7, half, 1.5f);
        part.Slab(paint, side, -half, -half + 7, 1.5f);
        part.Slab(paint, Shape.Poly("-262,46:4 -262,88:12 -240,99:14 -150,106:6 -30,106 -30,46") - Shape.Circle(-178, 42, 44, 20), -half + 7, half - 7, 0);
        part.Box(DarkSteel, 104, 52, 0, 262, 22, half * 2 - 14); // the bed's floor
        for (var i = 0; i < 7; i++) part.Box(GreyWood, 104, 74, -66 + i * 22, 260, 3, 20);
        part.Box(paint, 254, 71, 0, 46, 5, half * 2 - 14); // the tailgate is down
        part.Box(paint, -28, 46, 0, 6, 60, half * 2 - 14);
        // The cab.
        part.Slab(paint, Shape.Poly("-158,104 -122,160:10 -46,160:10 -34,104") - Shape.Poly("-144,108 -117,152:5 -96,152 -96,108")
            - Shape.Poly("-91,108 -91,152 -53,152:5 -43,108"), half - 12, half - 8, 0.8f);
        part.Slab(paint, Shape.Poly("-158,104 -122,160:10 -46,160:10 -34,104") - Shape.Poly("-144,108 -117,152:5 -96,152 -96,108")
            - Shape.Poly("-91,108 -91,152 -53,152:5 -43,108"), -half + 8, -half + 12, 0.8f);
        part.Slab(DarkGlass, Shape.Poly("-150,104 -121,155 -50,155 -40,104"), -half + 13, half - 13, 0);
        part.Slab(paint, Shape.Poly("-124,155:2 -119,161:3 -47,161:4 -42,155:2"), -half + 9, half - 9, 1.5f);
        // Bumpers, lamps, running boards, mirrors.
        part.Box(Chrome, -267, 40, 0, 8, 14, half * 2 + 6);
        part.Box(Chrome, 240, 42, 0, 8, 12, half * 2 + 2);
        part.Box(Dark, -262, 62, 0, 3, 20, 96);
        for (var i = 0; i < 4; i++) part.Box(Chrome, -264, 63 + i * 5, 0, 2, 2, 94);
        foreach (var z in new[] { -68f, 68f })
        {
            part.At(-263, 74, z, () => part.Lathe(Chrome, "-3,0 -3,11 2,12 2,0", 14));
            part.Box(RedPaint, 233, 74, z * 1.12f, 3, 16, 9);
            part.Box(paint, 142, 77, z * 1.12f, 66, 12, 10); // the wheel arch inside the bed
            part.Box(DarkSteel, -94, 38, z * 1.2f, 96, 5, 16);
            part.Beam(Chrome, new(-140, 112, z * 1.2f), new(-140, 122, z * 1.42f), 2);
            part.Box(Chrome, -140, 118, z * 1.47f, 3, 20, 15);
            part.Box(Chrome, -62, 96, z * 1.3f, 12, 3, 3);
        }
        foreach (var x in new[] { -178f, 142f })
            foreach (var z in new[] { -1, 1 })
                part.At(x, 37, z * 74, () =>
                {
                    part.Lathe(Rubber, "-11,18 -11,34:4 11,34:4 11,18", 22);
                    part.Lathe(Chrome, "-7,0 -7,19 9,19 7,14 9,6 9,0", 16);
                }, yaw: z > 0 ? -90 : 90);
        part.Box(Dark, -18, 30, 0, 420, 18, 110); // frame and axles, as one dark block
    });

    /// <summary>12 m wide, 16 m deep, its gable with the large door towards the viewer.</summary>
    public static StaticProp Barn() => StaticProp.Draw("Barn", ImpactMarks.Wood, part =>
    {
        part.At(0, 0, 0, () =>
        {
            part.Box(RedBoards, 0, 46, 0, 1600, 434, 1200);
            part.Box(Concrete, 0, 0, 0, 1620, 46, 1220);
            part.Gable(Sheet, RedBoards, 0, 480, 0, 1600, 420, 1200, 60, 14);
        }, yaw: 90);
        part.At(0, 0, 807, () => // the doors just in front of the plinth
        {
            foreach (var x in new[] { -128f, 128f })
            {
                part.Box(GreyBoards, x, 8, 0, 250, 360, 8);
                foreach (var y in new[] { 12f, 356f }) part.Box(WhitePaint, x, y, 6, 250, 14, 4);
                foreach (var end in new[] { -118f, 118f }) part.Box(WhitePaint, x + end, 12, 6, 14, 356, 4);
                part.Beam(WhitePaint, new(x - 112, 20, 6), new(x + 112, 360, 6), 4, 14);
            }
            part.Box(DarkSteel, 0, 374, 8, 640, 10, 8);
            part.Box(Dark, 0, 560, 0, 150, 150, 6); // the hayloft's hatch
            foreach (var x in new[] { -80f, 80f }) part.Box(WhitePaint, x, 552, 4, 12, 166, 5);
            foreach (var y in new[] { 552f, 712f }) part.Box(WhitePaint, 0, y, 4, 172, 12, 5);
            part.Beam(GreyWood, new(0, 830, -20), new(0, 830, 120), 16);
            foreach (var x in new[] { -440f, 440f })
            {
                part.Box(Dark, x, 190, 0, 96, 120, 6);
                foreach (var side in new[] { -52f, 0f, 52f }) part.Box(WhitePaint, x + side, 184, 4, side == 0 ? 6 : 12, 134, 5);
                foreach (var y in new[] { 184f, 246f, 306f }) part.Box(WhitePaint, x, y, 4, 116, y == 246 ? 6 : 12, 5);
            }
            part.Beam(WhitePaint, new(-640, 466, 40), new(0, 916, 40), 6, 20);
            part.Beam(WhitePaint, new(640, 466, 40), new(0, 916, 40), 6, 20);
            foreach (var x in new[] { -596f, 596f }) part.Box(WhitePaint, x, 0, 0, 16, 482, 8);
        });
    });

    public static StaticProp Silo() => StaticProp.Draw("Silo", null, part => part.At(0, 0, 0, () =>
    {
        part.Lathe(Sheet, "0,230 1100,230 1260,30 1270,0", 24);
        for (var x = 0; x <= 1100; x += 110) part.Lathe(Steel, $"{x - 3},229 {x - 3},234 {x + 3},234 {x + 3},229", 24);
    }, turn: 90));

    /// <summary>A pump driven by the wind, on a tower of angle iron.</summary>
    public static StaticProp WindPump() => StaticProp.Draw("Wind Pump", ImpactMarks.Metal, part =>
    {
        const float top = 1050;
        for (var leg = 0; leg < 4; leg++)
        {
            Vector2 foot = Outline.Direction(leg * MathF.PI / 2 + 0.785f) * 150, next = Outline.Direction(leg * MathF.PI / 2 + 2.356f) * 150;
            part.Beam(Steel, new(foot.X, 0, foot.Y), new(foot.X * 0.08f, top, foot.Y * 0.08f), 11);
            for (var i = 0; i < 6; i++)
            {
                float a = 1 - i * 0.155f, b = 1 - (i + 1) * 0.155f, y = i * 0.168f * top, above = (i + 1) * 0.168f * top;
                part.Beam(Steel, new(foot.X * a, y, foot.Y * a), new(next.X * b, above, next.Y * b), 3);
                part.Beam(Steel, new(foot.X * b, above, foot.Y * b), new(next.X * b, above, next.Y * b), 4);
            }
        }
        for (var i = 0; i < 18; i++)
        {
            Vector2 way = Outline.Direction(MathF.Tau * i / 18), side = new(-way.Y, way.X);
            Vector3 root = new(way.X * 50, top + way.Y * 50, 40), tip = new(way.X * 165, top + way.Y * 165, 40), a = new(side * 9, 6), b = new(side * 24, 14);
            part.Hull(Sheet with { Grain = Grain.Fine }, [root - a - Vector3.UnitZ * 2, root + a - Vector3.UnitZ * 2, root + a, root - a],
                [tip - b - Vector3.UnitZ * 2, tip + b - Vector3.UnitZ * 2, tip + b, tip - b]);
        }
        part.Beam(Steel, new(0, top, 50), new(0, top, -190), 7);
        part.At(0, 0, 0, () => part.Slab(RedPaint, Shape.Poly("-290,-46 -190,-26 -190,26 -290,46").Move(0, top), -1, 1, 0), yaw: -90);
    });

    /// <summary>A pole with a cross bar for wires.</summary>
    public static StaticProp Pole() => StaticProp.Draw("Pole", ImpactMarks.Wood, part =>
    {
        part.Tube(GreyPost, new(0, -50, 0), new(0, 850, 0), 15, 10, 8);
        part.Box(GreyWood, 0, 770, 0, 200, 12, 10);
        foreach (var x in new[] { -85f, -35f, 35f, 85f }) part.Tube(TealPaint, new(x, 782, 0), new(x, 796, 0), 4, 3, 6);
    });

    public static StaticProp Trough() => StaticProp.Draw("Trough", ImpactMarks.Metal, part =>
    {
        foreach (var z in new[] { -38f, 38f }) part.Box(Sheet, 0, 0, z, 210, 60, 3);
        foreach (var x in new[] { -104f, 104f }) part.Box(Sheet, x, 0, 0, 3, 60, 76);
        part.Box(DarkSteel, 0, 6, 0, 208, 4, 76);
        part.Box(DarkGlass, 0, 48, 0, 206, 1, 74);
    });
}
