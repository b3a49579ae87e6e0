using System.Numerics;
using static Tolerance.Content.Finishes.Sdf2D;
using static Tolerance.Engine.Interpolation;

namespace Tolerance.Content.Finishes.Patterns;

/// <summary>Ornamental patterns: figures, borders and circuit traces.</summary>
internal static class Ornaments
{
    private static readonly string[] Meander =
    [
        "##########",
        "#........#",
        "#.######.#",
        "#.#....#.#",
        "#.#.##.#.#",
        "#.#..#.#.#",
        "#.####.#.#",
        "#......#.#",
        "########.#",
        ".........#",
    ];

    private static readonly string[][] Sprites =
    [
        ["..#..#..", "...##...", "..####..", ".#o##o#.", "########", "#.####.#", "#.#..#.#", "..#..#.."],
        ["...##...", "..####..", ".######.", "#o#oo#o#", "########", "..#..#..", ".#.##.#.", "#.#..#.#"],
        [".######.", "########", "#oo##oo#", "#oo##oo#", "########", "########", "########", "#.##.##."],
        ["##....##", "#.####.#", ".######.", ".#o##o#.", ".######.", "..#oo#..", "...##...", "..#..#.."],
    ];

    /// <summary>Flat triangular facets, each with a random tilt.</summary>
    public static void Facets(in PatternPoint point, Vector3[] colors, ref SurfaceSample paint)
    {
        int columns = (int)MathF.Round(point.Tile / 24), rows = (int)MathF.Round(point.Tile / 20) & ~1;
        float y = point.Y / point.Tile * rows, x = point.X / point.Tile * columns + y / 2;
        float fx = x - MathF.Floor(x), fy = y - MathF.Floor(y);
        bool upper = fy > fx;
        float side = upper ? fx : fy, high = MathF.Abs(fx - fy);
        // Noise sampled at the facet's centroid is constant across the facet and wraps at the tile's edge.
        var middle = new PatternPoint((MathF.Floor(x) + (upper ? 0.333f : 0.667f) - (MathF.Floor(y) + (upper ? 0.667f : 0.333f)) / 2) / columns * point.Tile,
            (MathF.Floor(y) + (upper ? 0.667f : 0.333f)) / rows * point.Tile, point.Tile, point.Texel);
        float shade = middle.Noise(9, 3), tilt = middle.Noise(7, 8) - 0.5f;
        paint.Color = shade < 0.42f ? colors[2] : shade < 0.6f ? colors[0] : colors[1];
        paint.Shade(0.86f + 0.28f * middle.Noise(6, 5));
        float edge = MathF.Min(MathF.Min(side, high), 1 - side - high) * 20;
        paint.Shade(0.65f + 0.35f * SmoothStep(0, 0.7f, edge));
        paint.Height = 4 * tilt * (side - 0.33f) + 4 * (middle.Noise(8, 9) - 0.5f) * (high - 0.33f);
    }

    public static void Skulls(in PatternPoint point, Vector3[] colors, ref SurfaceSample paint)
    {
        paint.Color = colors[0];
        PatternPoint.Cell skull = point.Voronoi(27, 1, 0, staggered: true, 25);
        Vector2 at = skull.Offset.Rotated(0.04f * (skull.Random - 0.5f));
        var half = new Vector2(MathF.Abs(at.X), at.Y);
        float bone = MathF.Min(Disc(half * new Vector2(1, 1.06f) - new Vector2(0, 2.6f), 8.2f), Box(half - new Vector2(0, -6.4f), new(3.9f, 2.8f)) - 1);
        float hollow = MathF.Min(Disc(half - new Vector2(3.5f, 1), 2.5f), Stroke(half, new(0, -1.6f), new(0.7f, -3.4f), 0.7f));
        if (at.Y < -5.4f) hollow = MathF.Min(hollow, MathF.Abs(half.X % 2.5f - 1.25f) - 0.4f);
        float shown = point.Coverage(bone) * (1 - point.Coverage(hollow));
        paint.Blend(colors[1] * (0.82f + 0.2f * SmoothStep(-9, 8, at.Y)), shown);
        paint.Height = 0.8f * SmoothStep(0.3f, -2.2f, bone) - 0.9f * SmoothStep(0.5f, -0.8f, hollow);
        if (bone > 4.5f) paint.Shade(1.7f);
    }

    /// <summary>Staggered peacock feathers, each with an eye.</summary>
    public static void Feathers(in PatternPoint point, Vector3[] colors, ref SurfaceSample paint)
    {
        PatternPoint.Cell feather = point.Voronoi(34, 1, 0.12f, staggered: true, 26);
        float r = feather.Distance, angle = MathF.Atan2(feather.Offset.X, feather.Offset.Y + 16);
        float barbs = TriangleWave(angle * 17 + 0.02f * r);
        paint.Color = Vector3.Lerp(colors[0], colors[1], 0.25f + 0.6f * barbs) * (0.6f + 0.03f * r);
        Vector2 eye = feather.Offset * new Vector2(1.1f, 0.9f);
        paint.Blend(colors[3], point.Coverage(Disc(eye, 10.5f)) * (0.65f + 0.35f * barbs));
        paint.Blend(colors[1], point.Coverage(Disc(eye - new Vector2(0, 0.6f), 8)));
        paint.Blend(colors[2], point.Coverage(Disc(eye - new Vector2(0, 1.2f), 5.6f)));
        paint.Blend(colors[2] * 0.2f, point.Coverage(Disc(eye - new Vector2(0, 3), 2.8f)));
        paint.Blend(colors[0] * 0.35f, SmoothStep(1.4f, 0.3f, feather.Edge));
        paint.Height = 0.3f * barbs + 0.7f * SmoothStep(0, 5, feather.Edge);
    }

    public static void Blossoms(in PatternPoint point, Vector3[] colors, ref SurfaceSample paint)
    {
        paint.Color = colors[0];
        Vector3 leafGreen = Vector3.Lerp(colors[0], new Vector3(0.36f, 0.5f, 0.34f), 0.75f);
        for (int layer = 0; layer < 2; layer++)
        {
            PatternPoint.Cell leaf = point.Voronoi(30, 60 + layer * 9, 0.8f);
            float edge = Leaf(leaf.Offset.Rotated(leaf.Random), 25, 4.6f);
            paint.Blend(leafGreen * (0.65f + 0.35f * layer), point.Coverage(edge));
            paint.Height = MathF.Max(paint.Height, 0.25f * SmoothStep(0, -1, edge));
        }
        for (int layer = 0; layer < 2; layer++)
        {
            PatternPoint.Cell flower = point.Voronoi(layer == 0 ? 34 : 47, 5 + layer * 20, 0.65f);
            float angle = MathF.Atan2(flower.Offset.Y, flower.Offset.X) + 6.28f * flower.Random, r = flower.Distance;
            float petal = MathF.Abs(MathF.Cos(angle * 2.5f)), size = layer == 0 ? 9 + 2 * flower.RandomAt(1) : 14 + 3 * flower.RandomAt(1);
            float edge = r - size * (0.62f + 0.38f * MathF.Sqrt(petal));
            float shown = point.Coverage(edge);
            if (shown <= 0) continue;
            float light = SmoothStep(0, 0.55f, petal) * SmoothStep(0.1f, 0.6f, r / size) + 0.15f;
            paint.Blend(Vector3.Lerp(colors[1] * 0.6f, Vector3.Lerp(colors[1], colors[2], layer * 0.25f), light), shown);
            paint.Blend(colors[2], point.Coverage(Disc(flower.Offset, size * 0.24f)));
            paint.Blend(colors[1] * 0.45f, 0.8f * point.Coverage(MathF.Abs(r - size * 0.24f) - 0.35f));
            paint.Height = float.Lerp(paint.Height, 0.4f + 0.6f * petal * SmoothStep(0, 1, r / size), shown);
        }
    }

    /// <summary>Greek key borders with lizards between them.</summary>
    public static void Lizards(in PatternPoint point, Vector3[] colors, ref SurfaceSample paint)
    {
        paint.Color = colors[0] * (0.92f + 0.12f * point.Noise(18, 1));
        float rowHeight = point.Tile / 4, y = point.Y % rowHeight, step = point.Tile / 10 / 10;
        if (y < step * 12)
        {
            int column = (int)(point.X / step) % 10, row = (int)(y / step) - 1;
            bool line = row is -1 or 10 || Meander[row][column] == '#';
            if (line) (paint.Color, paint.Metallic, paint.Height) = (colors[1], 0.9f, 0.4f);
            return;
        }
        PatternPoint.Cell lizard = point.Offset(0, -step * 6).Voronoi(point.Tile / 4, 4, 0, upSpacing: rowHeight);
        Vector2 at = lizard.Offset;
        if (lizard.Random < 0.5f) at.X = -at.X;
        at.Y -= 1.6f * MathF.Sin(at.X * 0.2f);
        float body = MathF.Min(Leaf(at, 21, 3.4f), MathF.Min(Leaf(at - new Vector2(12.5f, 0), 8, 2.7f), Stroke(at, new(-8, 0), new(-23, 2.5f), 1.6f, 0.4f)));
        var mirrored = new Vector2(at.X, MathF.Abs(at.Y));
        float legs = MathF.Min(Path(mirrored, 0.8f, new(5.5f, 1), new(8, 6), new(11, 6.5f)), Path(mirrored, 0.8f, new(-5, 1), new(-8, 5.5f), new(-5, 8)));
        float shape = MathF.Min(body, legs), shown = point.Coverage(shape);
        paint.Blend(colors[1], shown);
        paint.Blend(colors[0], point.Coverage(MathF.Abs(at.Y) - 0.35f) * point.Coverage(MathF.Abs(at.X + 1) - 7));
        paint.Metallic = float.Lerp(paint.Metallic, 0.9f, shown);
        paint.Height = 0.5f * SmoothStep(0.4f, -0.8f, shape);
    }

    /// <summary>Silver crescents, antlers and stars on night blue.</summary>
    public static void Moons(in PatternPoint point, Vector3[] colors, ref SurfaceSample paint)
    {
        float engraving = TriangleWave((point.X + point.Y) / point.Tile * 96);
        paint.Color = colors[0] * (0.8f + 0.35f * engraving);
        paint.Height = 0.08f * engraving;
        PatternPoint.Cell sign = point.Voronoi(46, 1, 0.1f, staggered: true, 40);
        Vector2 at = sign.Offset;
        float shape;
        if (sign.RandomAt(4) < 0.5f)
        {
            Vector2 moon = at.Rotated(0.12f * (sign.RandomAt(1) - 0.5f));
            shape = MathF.Max(Disc(moon, 12), -Disc(moon - new Vector2(5.5f, 2.5f), 9.6f));
        }
        else
        {
            var half = new Vector2(MathF.Abs(at.X), at.Y);
            float outline = Path(half, 1.15f, new(0, -11), new(1.8f, -5), new(8, 1), new(10, 8), new(7.5f, 14));
            float inner = Stroke(half, new(4.6f, -2.2f), new(4, 6), 1, 0.4f);
            float upper = Stroke(half, new(8.8f, 3), new(14.5f, 7.5f), 1, 0.4f), lower = Stroke(half, new(2, -5), new(8.5f, -5.5f), 1, 0.4f);
            shape = MathF.Min(MathF.Min(outline, inner), MathF.Min(upper, lower));
        }
        PatternPoint.Cell star = point.Voronoi(15, 7, 0.9f);
        if (star.Random < 0.4f && shape > 4) shape = MathF.Min(shape, MathF.Sqrt(MathF.Abs(star.Offset.X * star.Offset.Y)) + star.Distance * 0.3f - 0.75f);
        float silver = point.Coverage(shape);
        paint.Blend(Vector3.Lerp(colors[1], colors[2], SmoothStep(0, -2.5f, shape) * 0.7f + 0.3f), silver);
        paint.Blend(colors[0] * 0.4f, point.Coverage(MathF.Abs(shape - 0.9f) - 0.4f));
        paint.Metallic = float.Lerp(paint.Metallic, 1, silver);
        paint.Height += 0.6f * SmoothStep(0.4f, -0.8f, shape);
    }

    public static void Creatures(in PatternPoint point, Vector3[] colors, ref SurfaceSample paint)
    {
        float cell = point.Tile / 8, pixel = cell / 10;
        int column = (int)(point.X / cell), row = (int)(point.Y / cell);
        int x = (int)(point.X % cell / pixel) - 1, y = 8 - (int)(point.Y % cell / pixel);
        paint.Color = colors[0];
        if (x is < 0 or > 7 || y is < 0 or > 7) return;
        char mark = Sprites[(column + 3 * row) % 4][y][x];
        if (mark == '.') return;
        Vector3 body = colors[1 + (column + row) % (colors.Length - 1)];
        paint.Color = mark == 'o' ? colors[0] * 0.5f : body;
        paint.Height = mark == 'o' ? 0 : 0.35f;
    }

    /// <summary>A circuit board: each cell has traces to some of its neighbours, and dead ends get a solder pad.</summary>
    public static void Circuit(in PatternPoint point, Vector3[] colors, ref SurfaceSample paint)
    {
        float cell = point.Tile / 26;
        int column = (int)(point.X / cell), row = (int)(point.Y / cell);
        var at = new Vector2(point.X % cell - cell / 2, point.Y % cell - cell / 2);
        float trace = float.MaxValue;
        int traces = 0;
        if (Joined(point, column, row, across: true)) AddTrace(new(cell / 2, 0));
        if (Joined(point, column - 1, row, across: true)) AddTrace(new(-cell / 2, 0));
        if (Joined(point, column, row, across: false)) AddTrace(new(0, cell / 2));
        if (Joined(point, column, row - 1, across: false)) AddTrace(new(0, -cell / 2));
        paint.Color = colors[0] * (0.85f + 0.2f * point.Noise(40, 1));
        paint.Blend(colors[1] * 0.75f, point.Coverage(trace));
        paint.Height = 0.3f * SmoothStep(0.3f, -0.3f, trace);
        if (traces != 1) return;
        float pad = Disc(at, 2.1f);
        paint.Blend(colors[2], point.Coverage(pad));
        paint.Blend(colors[0] * 0.3f, point.Coverage(Disc(at, 0.8f)));
        paint.Metallic = float.Lerp(paint.Metallic, 1, point.Coverage(pad));

        void AddTrace(Vector2 to)
        {
            traces++;
            trace = MathF.Min(trace, Stroke(at, Vector2.Zero, to, 0.75f));
        }
    }

    private static bool Joined(in PatternPoint point, int column, int row, bool across)
    {
        float cell = point.Tile / 26;
        // The lower threshold makes traces along the gun longer than those across it.
        return new PatternPoint((column + 0.5f) * cell, (row + 0.5f) * cell, point.Tile, point.Texel).Noise(cell * 0.5f, across ? 5 : 9) > (across
            ? 0.33f : 0.6f);
    }
}
