using System.Numerics;
using static Tolerance.Content.Finishes.Shapes;
using static Tolerance.Engine.Steps;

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
    public static void Facets(in Spot spot, Vector3[] colors, ref Paint paint)
    {
        int columns = (int)MathF.Round(spot.Tile / 24), rows = (int)MathF.Round(spot.Tile / 20) & ~1;
        float y = spot.Y / spot.Tile * rows, x = spot.X / spot.Tile * columns + y / 2;
        float fx = x - MathF.Floor(x), fy = y - MathF.Floor(y);
        bool upper = fy > fx;
        float side = upper ? fx : fy, high = MathF.Abs(fx - fy);
        // Noise sampled at the facet's centroid is constant across the facet and wraps at the tile's edge.
        var middle = new Spot((MathF.Floor(x) + (upper ? 0.333f : 0.667f) - (MathF.Floor(y) + (upper ? 0.667f : 0.333f)) / 2) / columns * spot.Tile,
            (MathF.Floor(y) + (upper ? 0.667f : 0.333f)) / rows * spot.Tile, spot.Tile, spot.Texel);
        float shade = middle.Noise(9, 3), tilt = middle.Noise(7, 8) - 0.5f;
        paint.Color = shade < 0.42f ? colors[2] : shade < 0.6f ? colors[0] : colors[1];
        paint.Shade(0.86f + 0.28f * middle.Noise(6, 5));
        float edge = MathF.Min(MathF.Min(side, high), 1 - side - high) * 20;
        paint.Shade(0.65f + 0.35f * Smooth(0, 0.7f, edge));
        paint.Height = 4 * tilt * (side - 0.33f) + 4 * (middle.Noise(8, 9) - 0.5f) * (high - 0.33f);
    }

    public static void Skulls(in Spot spot, Vector3[] colors, ref Paint paint)
    {
        paint.Color = colors[0];
        Spot.Thing skull = spot.Nearest(27, 1, 0, shifted: true, 25);
        Vector2 at = skull.From.Turned(0.04f * (skull.Chance - 0.5f));
        var half = new Vector2(MathF.Abs(at.X), at.Y);
        float bone = MathF.Min(Disc(half * new Vector2(1, 1.06f) - new Vector2(0, 2.6f), 8.2f), Box(half - new Vector2(0, -6.4f), new(3.9f, 2.8f)) - 1);
        float hollow = MathF.Min(Disc(half - new Vector2(3.5f, 1), 2.5f), Stroke(half, new(0, -1.6f), new(0.7f, -3.4f), 0.7f));
        if (at.Y < -5.4f) hollow = MathF.Min(hollow, MathF.Abs(half.X % 2.5f - 1.25f) - 0.4f);
        float shown = spot.Inside(bone) * (1 - spot.Inside(hollow));
        paint.Cover(colors[1] * (0.82f + 0.2f * Smooth(-9, 8, at.Y)), shown);
        paint.Height = 0.8f * Smooth(0.3f, -2.2f, bone) - 0.9f * Smooth(0.5f, -0.8f, hollow);
        if (bone > 4.5f) paint.Shade(1.7f);
    }

    /// <summary>Staggered peacock feathers, each with an eye.</summary>
    public static void Feathers(in Spot spot, Vector3[] colors, ref Paint paint)
    {
        Spot.Thing feather = spot.Nearest(34, 1, 0.12f, shifted: true, 26);
        float r = feather.Distance, angle = MathF.Atan2(feather.From.X, feather.From.Y + 16);
        float barbs = Wave(angle * 17 + 0.02f * r);
        paint.Color = Vector3.Lerp(colors[0], colors[1], 0.25f + 0.6f * barbs) * (0.6f + 0.03f * r);
        Vector2 eye = feather.From * new Vector2(1.1f, 0.9f);
        paint.Cover(colors[3], spot.Inside(Disc(eye, 10.5f)) * (0.65f + 0.35f * barbs));
        paint.Cover(colors[1], spot.Inside(Disc(eye - new Vector2(0, 0.6f), 8)));
        paint.Cover(colors[2], spot.Inside(Disc(eye - new Vector2(0, 1.2f), 5.6f)));
        paint.Cover(colors[2] * 0.2f, spot.Inside(Disc(eye - new Vector2(0, 3), 2.8f)));
        paint.Cover(colors[0] * 0.35f, Smooth(1.4f, 0.3f, feather.Edge));
        paint.Height = 0.3f * barbs + 0.7f * Smooth(0, 5, feather.Edge);
    }

    public static void Blossoms(in Spot spot, Vector3[] colors, ref Paint paint)
    {
        paint.Color = colors[0];
        Vector3 leafGreen = Vector3.Lerp(colors[0], new Vector3(0.36f, 0.5f, 0.34f), 0.75f);
        for (int layer = 0; layer < 2; layer++)
        {
            Spot.Thing leaf = spot.Nearest(30, 60 + layer * 9, 0.8f);
            float edge = Leaf(leaf.From.Turned(leaf.Chance), 25, 4.6f);
            paint.Cover(leafGreen * (0.65f + 0.35f * layer), spot.Inside(edge));
            paint.Height = MathF.Max(paint.Height, 0.25f * Smooth(0, -1, edge));
        }
        for (int layer = 0; layer < 2; layer++)
        {
            Spot.Thing flower = spot.Nearest(layer == 0 ? 34 : 47, 5 + layer * 20, 0.65f);
            float angle = MathF.Atan2(flower.From.Y, flower.From.X) + 6.28f * flower.Chance, r = flower.Distance;
            float petal = MathF.Abs(MathF.Cos(angle * 2.5f)), size = layer == 0 ? 9 + 2 * flower.Other(1) : 14 + 3 * flower.Other(1);
            float edge = r - size * (0.62f + 0.38f * MathF.Sqrt(petal));
            float shown = spot.Inside(edge);
            if (shown <= 0) continue;
            float light = Smooth(0, 0.55f, petal) * Smooth(0.1f, 0.6f, r / size) + 0.15f;
            paint.Cover(Vector3.Lerp(colors[1] * 0.6f, Vector3.Lerp(colors[1], colors[2], layer * 0.25f), light), shown);
            paint.Cover(colors[2], spot.Inside(Disc(flower.From, size * 0.24f)));
            paint.Cover(colors[1] * 0.45f, 0.8f * spot.Inside(MathF.Abs(r - size * 0.24f) - 0.35f));
            paint.Height = float.Lerp(paint.Height, 0.4f + 0.6f * petal * Smooth(0, 1, r / size), shown);
        }
    }

    /// <summary>Greek key borders with lizards between them.</summary>
    public static void Lizards(in Spot spot, Vector3[] colors, ref Paint paint)
    {
        paint.Color = colors[0] * (0.92f + 0.12f * spot.Noise(18, 1));
        float rowHeight = spot.Tile / 4, y = spot.Y % rowHeight, step = spot.Tile / 10 / 10;
        if (y < step * 12)
        {
            int column = (int)(spot.X / step) % 10, row = (int)(y / step) - 1;
            bool line = row is -1 or 10 || Meander[row][column] == '#';
            if (line) (paint.Color, paint.Metal, paint.Height) = (colors[1], 0.9f, 0.4f);
            return;
        }
        Spot.Thing lizard = spot.Moved(0, -step * 6).Nearest(spot.Tile / 4, 4, 0, upSpacing: rowHeight);
        Vector2 at = lizard.From;
        if (lizard.Chance < 0.5f) at.X = -at.X;
        at.Y -= 1.6f * MathF.Sin(at.X * 0.2f);
        float body = MathF.Min(Leaf(at, 21, 3.4f), MathF.Min(Leaf(at - new Vector2(12.5f, 0), 8, 2.7f), Stroke(at, new(-8, 0), new(-23, 2.5f), 1.6f, 0.4f)));
        var mirrored = new Vector2(at.X, MathF.Abs(at.Y));
        float legs = MathF.Min(Path(mirrored, 0.8f, new(5.5f, 1), new(8, 6), new(11, 6.5f)), Path(mirrored, 0.8f, new(-5, 1), new(-8, 5.5f), new(-5, 8)));
        float shape = MathF.Min(body, legs), shown = spot.Inside(shape);
        paint.Cover(colors[1], shown);
        paint.Cover(colors[0], spot.Inside(MathF.Abs(at.Y) - 0.35f) * spot.Inside(MathF.Abs(at.X + 1) - 7));
        paint.Metal = float.Lerp(paint.Metal, 0.9f, shown);
        paint.Height = 0.5f * Smooth(0.4f, -0.8f, shape);
    }

    /// <summary>Silver crescents, antlers and stars on night blue.</summary>
    public static void Moons(in Spot spot, Vector3[] colors, ref Paint paint)
    {
        float engraving = Wave((spot.X + spot.Y) / spot.Tile * 96);
        paint.Color = colors[0] * (0.8f + 0.35f * engraving);
        paint.Height = 0.08f * engraving;
        Spot.Thing sign = spot.Nearest(46, 1, 0.1f, shifted: true, 40);
        Vector2 at = sign.From;
        float shape;
        if (sign.Other(4) < 0.5f)
        {
            Vector2 moon = at.Turned(0.12f * (sign.Other(1) - 0.5f));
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
        Spot.Thing star = spot.Nearest(15, 7, 0.9f);
        if (star.Chance < 0.4f && shape > 4) shape = MathF.Min(shape, MathF.Sqrt(MathF.Abs(star.From.X * star.From.Y)) + star.Distance * 0.3f - 0.75f);
        float silver = spot.Inside(shape);
        paint.Cover(Vector3.Lerp(colors[1], colors[2], Smooth(0, -2.5f, shape) * 0.7f + 0.3f), silver);
        paint.Cover(colors[0] * 0.4f, spot.Inside(MathF.Abs(shape - 0.9f) - 0.4f));
        paint.Metal = float.Lerp(paint.Metal, 1, silver);
        paint.Height += 0.6f * Smooth(0.4f, -0.8f, shape);
    }

    public static void Creatures(in Spot spot, Vector3[] colors, ref Paint paint)
    {
        float cell = spot.Tile / 8, pixel = cell / 10;
        int column = (int)(spot.X / cell), row = (int)(spot.Y / cell);
        int x = (int)(spot.X % cell / pixel) - 1, y = 8 - (int)(spot.Y % cell / pixel);
        paint.Color = colors[0];
        if (x is < 0 or > 7 || y is < 0 or > 7) return;
        char mark = Sprites[(column + 3 * row) % 4][y][x];
        if (mark == '.') return;
        Vector3 body = colors[1 + (column + row) % (colors.Length - 1)];
        paint.Color = mark == 'o' ? colors[0] * 0.5f : body;
        paint.Height = mark == 'o' ? 0 : 0.35f;
    }

    /// <summary>A circuit board: each cell has traces to some of its neighbours, and dead ends get a solder pad.</summary>
    public static void Board(in Spot spot, Vector3[] colors, ref Paint paint)
    {
        float cell = spot.Tile / 26;
        int column = (int)(spot.X / cell), row = (int)(spot.Y / cell);
        var at = new Vector2(spot.X % cell - cell / 2, spot.Y % cell - cell / 2);
        float trace = float.MaxValue;
        int roads = 0;
        if (Joined(spot, column, row, across: true)) Road(new(cell / 2, 0));
        if (Joined(spot, column - 1, row, across: true)) Road(new(-cell / 2, 0));
        if (Joined(spot, column, row, across: false)) Road(new(0, cell / 2));
        if (Joined(spot, column, row - 1, across: false)) Road(new(0, -cell / 2));
        paint.Color = colors[0] * (0.85f + 0.2f * spot.Noise(40, 1));
        paint.Cover(colors[1] * 0.75f, spot.Inside(trace));
        paint.Height = 0.3f * Smooth(0.3f, -0.3f, trace);
        if (roads != 1) return;
        float pad = Disc(at, 2.1f);
        paint.Cover(colors[2], spot.Inside(pad));
        paint.Cover(colors[0] * 0.3f, spot.Inside(Disc(at, 0.8f)));
        paint.Metal = float.Lerp(paint.Metal, 1, spot.Inside(pad));

        void Road(Vector2 to)
        {
            roads++;
            trace = MathF.Min(trace, Stroke(at, Vector2.Zero, to, 0.75f));
        }
    }

    private static bool Joined(in Spot spot, int column, int row, bool across)
    {
        float cell = spot.Tile / 26;
        // The lower threshold makes traces along the gun longer than those across it.
        return new Spot((column + 0.5f) * cell, (row + 0.5f) * cell, spot.Tile, spot.Texel).Noise(cell * 0.5f, across ? 5 : 9) > (across ? 0.33f : 0.6f);
    }
}
