using Tolerance.Content.Effects;
using Tolerance.Engine.Geometry;
using static Tolerance.Content.Rooms.Outdoors.OutdoorMaterials;

namespace Tolerance.Content.Rooms.Outdoors;

/// <summary>Outdoor range props.</summary>
internal static class RangeProps
{
    /// <summary>A plywood wall on a timber frame, 2.44 m high. Openings are given in its plane, relative to its bottom centre.</summary>
    public static StaticProp PlyWall(float width, params Shape[] openings) => StaticProp.Draw("Plywood Wall", ImpactMarks.Wood, part =>
    {
        // One board: gaps between sheets would be dotted lines from a few metres on.
        var board = Shape.Rect(-width / 2, 2, width, 242);
        foreach (var opening in openings) board -= opening;
        part.Slab(Plywood, board, 0, 1.8f, 0);
        var whole = Shape.Rect(-width / 2, 0, width, 244);
        var frame = Shape.Rect(-width / 2, 0, width, 9) + Shape.Rect(-width / 2, 235, width, 9);
        for (var x = -width / 2; x <= width / 2 - 4; x += 61) frame += Shape.Rect(MathF.Min(x, width / 2 - 5), 0, 5, 244);
        foreach (var opening in openings) frame = (frame + (opening.Grow(5) & whole)) - opening;
        part.Slab(NewPost, frame, -9, 0, 0);
        foreach (var x in new[] { -width / 2 + 20, width / 2 - 20 }) part.Beam(NewPost, new(x, 0, -110), new(x, 190, -8), 5, 9);
    });

    public static StaticProp Barrier() => StaticProp.Draw("Barrier", ImpactMarks.Concrete, part =>
    {
        var side = Shape.Poly("-30,0 30,0 30,8 17,26 10,82 -10,82 -17,26 -30,8");
        part.Slab(Concrete, side, -150, 150, 1.5f, Face.Front);
        // Painted ends.
        foreach (var end in new[] { -1, 1 })
            for (var i = 0; i < 3; i++)
            {
                var middle = end * 128 + end * (i - 1) * 12;
                part.Slab(i % 2 == 0 ? YellowPaint : Dark, side.Grow(0.9f) & Shape.Rect(-40, 30, 80, 60), middle - 6, middle + 6, 0, Face.Front);
            }
    });

    public static StaticProp Tyres(int count) => StaticProp.Draw("Tyres", ImpactMarks.Wood, part =>
    {
        for (var i = 0; i < count; i++)
            part.At(i % 3 * 2 - 2, 10 + i * 19.5f, i * 5 % 4 - 1.5f, () => part.Lathe(Rubber, "-9.5,17 -9.5,32:4 9.5,32:4 9.5,17 -9.5,17", 16), turn: 90);
    });

    public static StaticProp Pallets(int count) => StaticProp.Draw("Pallets", ImpactMarks.Wood, part =>
    {
        for (var i = 0; i < count; i++)
        {
            var y = i * 14.4f;
            foreach (var z in new[] { -36f, 0f, 36f }) part.Box(NewWood, 0, y + 2, z, 120, 10, 10);
            // The boards overhang the beams: an exposed ledge would be dark and alias into dots at a distance.
            for (var k = 0; k < 7; k++) part.Box(NewWood, -54 + k * 18, y + 12, 0, 14, 2.2f, 83);
        }
    });

    /// <summary>Filled bags in courses, a metre and a half long.</summary>
    public static StaticProp Sandbags(int courses) => StaticProp.Draw("Sandbags", ImpactMarks.Dirt, part =>
    {
        for (var course = 0; course < courses; course++)
            for (var i = 0; i < 3; i++)
                part.At(-52 + i * 51 + course % 2 * 14 - 7, course * 14.5f + 8, 0, () =>
                Bag(part, course * 3 + i), turn: (course + i) % 3 * 2 - 2, yaw: i * 5 % 7 - 3);
    });

    /// <summary>A dented sandbag with flat ends.</summary>
    private static void Bag(Part part, int seed)
    {
        var surface = new Surface();
        const int rings = 10, sides = 10;
        for (var ring = 0; ring < rings; ring++)
            for (var k = 0; k < sides; k++) surface.Quad(At(ring, k), At(ring, k + 1), At(ring + 1, k + 1), At(ring + 1, k));
        part.Add(surface, Sandbag, 100);

        Point At(int ring, int k)
        {
            // The rings stand closer towards the ends, which are round.
            float along = MathF.Sin(((float)ring / rings - 0.5f) * MathF.PI), turn = -MathF.Tau * (k % sides) / sides;
            float thick = MathF.Pow(MathF.Max(0, 1 - MathF.Pow(MathF.Abs(along), 5)), 0.5f),
                dent = 0.86f + 0.28f * Engine.Noise.Perlin(along * 2.2f + seed * 3.1f, MathF.Sin(turn) + seed);
            // Sewn ends stand out as a seam.
            if (ring is 0 or rings) return new(new(along * 31, 0, MathF.Cos(turn) * 9));
            var (sine, cosine) = MathF.SinCos(turn);
            float y = MathF.CopySign(MathF.Pow(MathF.Abs(sine), 0.8f), sine) * 8.4f * thick * dent,
                z = MathF.CopySign(MathF.Pow(MathF.Abs(cosine), 0.7f), cosine) * (12 + 5 * thick) * dent;
            return new(new(along * 29, y, z));
        }
    }

    private static readonly Substance Sandbag = new(0xFF9A8766, 0, 1, Grain.Cloth);

    /// <summary>A post with an arm for a steel plate: the plate's middle is 1.45 m above the ground.</summary>
    public static StaticProp Stand() => StaticProp.Draw("Stand", ImpactMarks.Metal, part =>
    {
        part.Box(DarkSteel, 0, 0, -8, 60, 3, 50);
        part.Beam(DarkSteel, new(0, 0, -14), new(0, 108, -14), 6);
    });

    /// <summary>A low rail on two feet, on which a target on a post slides.</summary>
    public static StaticProp SlideRail(float length) => StaticProp.Draw("Slide Rail", ImpactMarks.Metal, part =>
    {
        part.Box(DarkSteel, 0, 32, 0, length, 5, 8);
        foreach (var x in new[] { 15 - length / 2, length / 2 - 15 })
        {
            part.Box(DarkSteel, x, 0, 0, 6, 32, 6);
            part.Box(DarkSteel, x, 0, 0, 12, 3, 50);
        }
    });

    /// <summary>Straight rails for a target carriage, on sleepers.</summary>
    public static StaticProp Rails(float length) => StaticProp.Draw("Rails", ImpactMarks.Metal, part =>
    {
        for (var x = -length / 2 + 20; x < length / 2; x += 60) part.Box(GreyPost, x, -4, 0, 20, 12, 120);
        foreach (var z in new[] { -32f, 32f })
        {
            part.Box(Rust, 0, 8, z, length, 8, 3);
            part.Box(Steel, 0, 16, z, length, 3, 6);
        }
        foreach (var x in new[] { -length / 2, length / 2 }) part.Box(RedPaint, x, 0, 0, 14, 50, 100);
    });

    /// <summary>A roof over shooters: posts, beams and corrugated sheet, open to all sides; its front is towards the viewer.</summary>
    public static StaticProp Shelter(float width, float depth, Substance roof) => StaticProp.Draw("Shelter", ImpactMarks.Wood, part =>
    {
        foreach (var z in new[] { -depth / 2, depth / 2 })
        {
            var top = z > 0 ? 275 : 245f;
            for (var i = 0; i <= 3; i++) part.Box(GreyPost, (i / 3f - 0.5f) * (width - 20), -20, z, 14, top + 20, 14);
            part.Box(GreyWood, 0, top, z, width + 30, 18, 10);
        }
        for (var i = 0; i <= 8; i++)
            part.Beam(GreyWood, new((i / 8f - 0.5f) * width, 262, -depth / 2 - 30), new((i / 8f - 0.5f) * width, 296, depth / 2 + 40), 6, 12);
        part.Beam(roof, new(0, 270, -depth / 2 - 50), new(0, 306, depth / 2 + 60), width + 60, 3);
    });

    /// <summary>Watch tower of a range officer, four metres to its floor.</summary>
    public static StaticProp Tower(bool ladder = true) => StaticProp.Draw("Tower", ImpactMarks.Wood, part =>
    {
        foreach (var x in new[] { -110f, 110f })
            foreach (var z in new[] { -110f, 110f }) part.Beam(NewPost, new(x * 1.3f, -20, z * 1.3f), new(x, 730, z), 16);
        foreach (var side in new[] { -1, 1 })
        {
            part.Beam(NewWood, new(-140, 30, side * 142), new(118, 360, side * 116), 4, 14);
            part.Beam(NewWood, new(side * 142, 30, 140), new(side * 116, 360, -118), 4, 14);
        }
        part.Box(NewWood, 0, 400, 0, 260, 12, 260);
        part.Box(GreyBoards, 0, 412, 112, 236, 100, 5);
        part.Box(GreyBoards, 0, 412, -112, 236, 100, 5);
        part.Box(GreyBoards, -112, 412, 0, 5, 100, 224);
        foreach (var z in new[] { -74.5f, 74.5f }) part.Box(GreyBoards, 112, 412, z, 5, 100, 75); // open where the ladder arrives
        part.Gable(GreenSheet, GreyBoards, 0, 730, 0, 250, 70, 250, 40, 4); // high enough to walk out below the eaves from the boards' edge
        if (!ladder) return;
        for (var i = 0; i < 12; i++) part.Box(NewWood, 150, 20 + i * 32, 0, 4, 4, 50);
        foreach (var z in new[] { -25f, 25f }) part.Beam(NewPost, new(156, 0, z), new(146, 410, z), 5, 9);
    });

    /// <summary>A board on two posts with a number on it.</summary>
    public static StaticProp NumberBoard(string text, Substance paint) => StaticProp.Draw("Board " + text, ImpactMarks.Wood, part =>
    {
        foreach (var x in new[] { -36f, 36f }) part.Box(GreyPost, x, -20, -4, 8, 170, 6);
        part.Box(paint, 0, 80, 0, 96, 84, 3);
        var shape = Lettering.Write(text, 54);
        var width = text.Length * 38;
        part.Slab(TargetWhite, shape.Move(-width / 2f, 95), 1.5f, 2.2f, 0);
    });
}
