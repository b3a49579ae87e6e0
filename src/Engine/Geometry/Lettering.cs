using Clipper2Lib;

namespace Tolerance.Engine.Geometry;

/// <summary>A stroke font for engraved markings. Each glyph lists grid points (0-2 across, 0-4 up).</summary>
public static class Lettering
{
    private static readonly Dictionary<char, string> Glyphs = new()
    {
        ['A'] = "00 03 14 23 20|02 22", ['B'] = "00 04 14 23 12 02|12 21 10 00", ['C'] = "23 14 03 01 10 21", ['D'] = "00 04 14 23 21 10 00",
        ['E'] = "20 00 04 24|02 12", ['F'] = "00 04 24|02 12", ['G'] = "23 14 03 01 10 21 22 12", ['H'] = "00 04|20 24|02 22", ['I'] = "10 14",
        ['J'] = "24 21 10 01", ['K'] = "00 04|24 02 20", ['L'] = "04 00 20", ['M'] = "00 04 12 24 20", ['N'] = "00 04 20 24", ['O'] = "01 03 14 23 21 10 01",
        ['P'] = "00 04 14 23 12 02", ['Q'] = "01 03 14 23 21 10 01|11 20", ['R'] = "00 04 14 23 12 02|12 20", ['S'] = "23 14 03 21 10 01",
        ['T'] = "04 24|14 10",
        ['U'] = "04 01 10 21 24", ['V'] = "04 10 24", ['W'] = "04 00 12 20 24", ['X'] = "00 24|04 20", ['Y'] = "04 12 24|12 10", ['Z'] = "04 24 00 20",
        ['0'] = "01 03 14 23 21 10 01", ['1'] = "03 14 10", ['2'] = "03 14 23 00 20", ['3'] = "04 24 12 21 10 01", ['4'] = "14 01 21|24 20",
        ['5'] = "24 04 02 12 21 10 00", ['6'] = "14 03 01 10 21 12 02", ['7'] = "04 24 10", ['8'] = "12 03 14 23 12 01 10 21 12",
        ['9'] = "10 21 23 14 03 12 22",
        ['.'] = "10 11", ['-'] = "02 22", ['/'] = "00 24",
    };

    /// <summary>Stroke width as a fraction of the letter height.</summary>
    public const float Stroke = 1 / 8f;

    public static Shape Write(string text, float height)
    {
        var strokes = new Paths64();
        double unit = height / 4 * Shape.Scale, x = 0;
        foreach (var letter in text)
        {
            if (Glyphs.TryGetValue(letter, out var glyph))
                foreach (var stroke in glyph.Split('|'))
                {
                    var line = stroke.Split(' ').Select(p => (X: x + (p[0] - '0') * unit, Y: (p[1] - '0') * unit)).ToList();
                    strokes.Add(new Path64((Round.Contains(letter) ? Soften(line) : line).Select(p => new Point64(p.X, p.Y))));
                }
            x += unit * (letter is 'I' or '.' or '1' ? 2.6 : 3.1);
        }
        return new Shape(Clipper.InflatePaths(strokes, height * Shape.Scale * Stroke / 2, JoinType.Miter, EndType.Square));
    }

    /// <summary>Glyphs whose corners are rounded.</summary>
    private const string Round = "BCDGJOPQRSU02356890";

    private static List<(double X, double Y)> Soften(List<(double X, double Y)> line)
    {
        var closed = line[0] == line[^1];
        var soft = new List<(double, double)>();
        if (!closed) soft.Add(line[0]);
        for (var i = closed ? 0 : 1; i < line.Count - 1; i++)
        {
            var (last, here, next) = (line[i == 0 ? line.Count - 2 : i - 1], line[i], line[i + 1]);
            soft.Add(Towards(here, last));
            soft.Add(Towards(here, next));
        }
        soft.Add(closed ? soft[0] : line[^1]);
        return soft;

        static (double, double) Towards((double X, double Y) from, (double X, double Y) to) =>
            (from.X + (to.X - from.X) * 0.28, from.Y + (to.Y - from.Y) * 0.28);
    }
}
