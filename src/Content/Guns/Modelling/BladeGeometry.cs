using System.Numerics;
using Tolerance.Engine.Geometry;

namespace Tolerance.Content.Guns;

/// <summary>Blade geometry for knives, axes and arrowheads.</summary>
internal static class BladeGeometry
{
    /// <summary>A polyline along a blade, the blade's thickness there, and the material of the strip below it.</summary>
    internal readonly record struct Line(string Points, float Thickness, Substance Steel);

    /// <summary>Builds a blade from side-view polylines, ordered from spine to edge. All run towards the point; thickness 0 makes a cutting edge.</summary>
    public static void GroundBlade(this Part p, params Line[] lines)
    {
        var rows = lines.Select(line => Outline.Parse(line.Points, closed: false).Select(c => c.Position).ToArray()).ToArray();
        for (var i = 1; i < lines.Length; i++) Strip(p, rows[i - 1], rows[i], _ => lines[i - 1].Thickness / 2, _ => lines[i].Thickness / 2, lines[i - 1].Steel);
        if (lines[0].Thickness > 0) Strip(p, rows[0], rows[0], _ => -lines[0].Thickness / 2, _ => lines[0].Thickness / 2, lines[0].Steel, roof: true);
    }

    /// <summary>An axe bit between a back and a front outline, both given from the eye down, with a curved edge below.</summary>
    /// <param name="bulge">How far the edge curves out beyond its corners.</param>
    /// <param name="ground">Fraction of the height taken by the bright bevel.</param>
    public static void AxeBit(this Part p, Substance steel, Substance bright, string back, string front, float bulge, float thickness, float ground = 0.24f)
    {
        var (left, right) = (Flank(back), Flank(front));
        var levels = Detail.IsCoarse ? 5 : 14;
        var turn = 1 - ground;
        var fractions = Enumerable.Range(0, levels + 1).Select(i => turn * i / levels).Append(1).ToArray();
        for (var i = 1; i < fractions.Length; i++)
        {
            var (high, low) = (fractions[i - 1], fractions[i]);
            Strip(p, Across(high), Across(low), _ => Half(high), _ => Half(low), i == fractions.Length - 1 ? bright : steel);
            foreach (var flank in new[] { left, right }) // the sides between both faces
            {
                Vector2 a = Along(flank, high), b = Along(flank, low);
                var side = new Surface();
                Point A = new(new(a, Half(high))), B = new(new(b, Half(low))), C = new(new(b, -Half(low))), D = new(new(a, -Half(high)));
                if (flank == left) side.Quad(A, D, C, B); else side.Quad(A, B, C, D);
                p.Add(side, steel);
            }
        }

        Vector2[] Across(float f)
        {
            Vector2 a = Along(left, f), b = Along(right, f);
            var steps = Detail.IsCoarse ? 6 : 20;
            return [.. Enumerable.Range(0, steps + 1).Select(i => (float)i / steps)
                .Select(t => Vector2.Lerp(a, b, t) - new Vector2(0, 4 * bulge * f * f * t * (1 - t)))];
        }
        float Half(float f) => thickness / 2 * (f <= turn ? 1 - 0.55f * f / turn : 0.45f * (1 - f) / ground);
        static Vector2[] Flank(string points) => [.. Outline.Parse(points, closed: false).Select(c => c.Position)];
    }

    /// <summary>Both faces of the strip between two polylines, whose points are matched by normalised arc length.</summary>
    private static void Strip(Part p, Vector2[] upper, Vector2[] lower, Func<float, float> high, Func<float, float> low, Substance steel, bool roof = false)
    {
        var stops = Fractions(upper).Concat(Fractions(lower)).Order()
            .Aggregate(new List<float>(), (kept, f) => { if (kept.Count == 0 || f - kept[^1] > 1e-4f) kept.Add(f); return kept; });
        var surface = new Surface();
        for (var i = 1; i < stops.Count; i++)
        {
            Point A = At(upper, stops[i - 1], high), B = At(lower, stops[i - 1], low), C = At(lower, stops[i], low), D = At(upper, stops[i], high);
            surface.Quad(A, B, C, D);
            if (!roof) surface.Quad(Mirrored(D), Mirrored(C), Mirrored(B), Mirrored(A));
        }
        p.Add(surface, steel, 30);

        static Point At(Vector2[] line, float f, Func<float, float> half) => new(new(Along(line, f), half(f)), f is < 0.001f or > 0.999f ? 0.7f : 0);
        static Point Mirrored(Point q) => q with { Position = q.Position with { Z = -q.Position.Z } };
    }

    private static float Length(Vector2[] line) => line.Zip(line.Skip(1), Vector2.Distance).Sum();

    private static IEnumerable<float> Fractions(Vector2[] line)
    {
        float length = Length(line), distance = 0;
        yield return 0;
        for (var i = 1; i < line.Length; i++) yield return MathF.Min(1, (distance += Vector2.Distance(line[i - 1], line[i])) / length);
    }

    private static Vector2 Along(Vector2[] line, float fraction)
    {
        var rest = fraction * Length(line);
        for (var i = 1; i < line.Length; i++)
        {
            var step = Vector2.Distance(line[i - 1], line[i]);
            if (rest <= step || i == line.Length - 1) return step == 0 ? line[i] : Vector2.Lerp(line[i - 1], line[i], MathF.Min(1, rest / step));
            rest -= step;
        }
        return line[0];
    }
}
