using System.Globalization;
using System.Numerics;
using Clipper2Lib;

namespace Tolerance.Engine.Geometry;

/// <summary>A 2D region in millimetres, possibly with holes: the raw material of every plate and panel.</summary>
public sealed class Shape
{
    internal const double Scale = 10000; // Clipper works in integers: one unit is a tenth of a micrometre
    internal readonly Paths64 Paths;

    internal Shape(Paths64 paths) => Paths = paths;

    /// <summary>A polygon of corners written "x,y"; "x,y:3" fillets the corner with a radius of 3 mm, "x,y/2" chamfers it by 2 mm.</summary>
    public static Shape Poly(string corners) => Of(Outline.Parse(corners, closed: true).Select(p => p.Position));

    public static Shape Of(IEnumerable<Vector2> points)
    {
        var path = new Path64(points.Select(ToPoint));
        return new Shape(Clipper.Union([path], FillRule.NonZero));
    }

    /// <summary>A rectangle from its lower left corner.</summary>
    public static Shape Rect(float x, float y, float width, float height, float radius = 0) =>
        Poly(
            $"{x},{y}:{radius} {x + width},{y}:{radius} {x + width},{y + height}:{radius} {x},{y + height}:{radius}");

    /// <summary>A rectangle with round ends around its centre.</summary>
    public static Shape Slot(float x, float y, float length, float height, float degrees = 0) =>
        Rect(-length / 2, -height / 2, length, height, MathF.Min(length, height) * 0.499f).Turn(degrees).Move(x, y);

    public static Shape Circle(float x, float y, float radius, int sides = 0)
    {
        if (sides == 0) sides = Outline.ArcSteps(radius, MathF.Tau) / 4 * 4 + 4;
        if (Detail.Coarse) sides = Math.Min(sides, radius < 4 ? 6 : radius < 30 ? 12 : 24);
        return Of(Enumerable.Range(0, sides).Select(i => new Vector2(x, y) + radius * Outline.Direction(MathF.Tau * i / sides)));
    }

    public static Shape operator +(Shape a, Shape b) => new(Clipper.Union(a.Paths, b.Paths, FillRule.NonZero));
    public static Shape operator -(Shape a, Shape b) => new(Clipper.Difference(a.Paths, b.Paths, FillRule.NonZero));
    public static Shape operator &(Shape a, Shape b) => new(Clipper.Intersect(a.Paths, b.Paths, FillRule.NonZero));

    /// <summary>Grows the region outwards, or shrinks it when <paramref name="distance"/> is negative.</summary>
    public Shape Grow(float distance) => new(Clipper.InflatePaths(Paths, distance * Scale, JoinType.Miter, EndType.Polygon, 3));

    /// <summary>Rounds every convex corner.</summary>
    public Shape Soften(float radius)
    {
        if (radius <= 0 || Detail.Coarse) return this;
        var round = Clipper.InflatePaths(Grow(-radius).Paths, radius * Scale, JoinType.Round, EndType.Polygon, 3, radius * 0.08f * Scale);
        return new(Clipper.SimplifyPaths(round, 0.03 * Scale));
    }

    internal bool IsEmpty => Paths.Count == 0;

    /// <summary>Morphological opening: removes bridges and spikes narrower than this.</summary>
    internal Shape WithoutFiner(float width) => Grow(-width / 2).Grow(width / 2);

    /// <summary>Morphological closing: fills holes and gaps narrower than this.</summary>
    internal Shape WithoutGaps(float width) => Grow(width / 2).Grow(-width / 2);

    public Shape Move(float x, float y) => Map(p => p + new Vector2(x, y));
    public Shape Turn(float degrees)
    {
        var d = Outline.Direction(degrees * MathF.PI / 180);
        return degrees == 0 ? this : Map(p => new Vector2(p.X * d.X - p.Y * d.Y, p.X * d.Y + p.Y * d.X));
    }

    /// <summary>Mirrored in x, for the opposite side of a model.</summary>
    public Shape Flip() => new(Clipper.ReversePaths(Map(p => new(-p.X, p.Y)).Paths));

    /// <summary>Copies at equal steps: vents, serrations, slots.</summary>
    public Shape Repeat(int count, float stepX, float stepY = 0)
    {
        var all = new Paths64();
        for (var i = 0; i < count; i++) all.AddRange(Move(i * stepX, i * stepY).Paths);
        return new Shape(Clipper.Union(all, FillRule.NonZero));
    }

    /// <summary>Transforms every point by a function. Long edges are subdivided first, so that they can curve.</summary>
    public Shape Map(Func<Vector2, Vector2> rule, float longestEdge = 0)
    {
        var result = new Paths64();
        foreach (var path in Paths)
        {
            var moved = new Path64();
            for (var i = 0; i < path.Count; i++)
            {
                Vector2 a = ToVector(path[i]), b = ToVector(path[(i + 1) % path.Count]);
                var parts = longestEdge > 0 ? Math.Max(1, (int)MathF.Ceiling(Vector2.Distance(a, b) / longestEdge)) : 1;
                for (var k = 0; k < parts; k++) moved.Add(ToPoint(rule(Vector2.Lerp(a, b, (float)k / parts))));
            }
            result.Add(moved);
        }
        return new Shape(result);
    }

    internal static Vector2 ToVector(Point64 p) => new((float)(p.X / Scale), (float)(p.Y / Scale));
    internal static Point64 ToPoint(Vector2 v) => new(Math.Round(v.X * Scale), Math.Round(v.Y * Scale));
}

/// <summary>Level of detail: distant models are built from the same definitions with fewer triangles.</summary>
public static class Detail
{
    [ThreadStatic] internal static bool Coarse;

    /// <summary>The coarse LOD drops holes and grooves narrower than this, and raised detail of up to twice the width: they would only alias.</summary>
    internal const float MinFeatureSize = 3;

    /// <summary>Whether the coarse LOD is being built, so that a definition can skip details.</summary>
    public static bool IsCoarse => Coarse;

    public static Part Draw(string name, Action<Part> draw, bool coarse)
    {
        var part = new Part(name, hasBareBores: true);
        Coarse = coarse;
        try { draw(part); }
        finally { Coarse = false; }
        return part;
    }
}

/// <summary>Parses corner lists, expanding ":radius" fillets and "/size" chamfers into points.</summary>
public static class Outline
{
    /// <param name="Edge">True on a small fillet or chamfer, where the finish wears off.</param>
    public readonly record struct Point(Vector2 Position, bool Edge);

    public static List<Point> Parse(string text, bool closed)
    {
        var corners = text.Split(' ', StringSplitOptions.RemoveEmptyEntries).Select(token =>
        {
            var kind = token.IndexOfAny([':', '/']);
            var xy = (kind < 0 ? token : token[..kind]).Split(',');
            return (At: new Vector2(Number(xy[0]), Number(xy[1])), Size: kind < 0 ? 0 : Number(token[(kind + 1)..]), Round: kind >= 0 && token[kind] == ':');
        }).ToArray();

        var points = new List<Point>();
        for (var i = 0; i < corners.Length; i++)
        {
            var (at, size, round) = corners[i];
            if (size <= 0 || (!closed && (i == 0 || i == corners.Length - 1))) { points.Add(new(at, false)); continue; }
            var toLast = corners[(i + corners.Length - 1) % corners.Length].At - at;
            var toNext = corners[(i + 1) % corners.Length].At - at;
            Vector2 d0 = Vector2.Normalize(toLast), d1 = Vector2.Normalize(toNext);
            var half = MathF.Acos(Math.Clamp(Vector2.Dot(d0, d1), -1, 1)) / 2;
            if (half > 1.56f) { points.Add(new(at, false)); continue; } // nearly straight
            var reach = round ? size / MathF.Tan(half) : size;
            reach = MathF.Min(reach, 0.499f * MathF.Min(toLast.Length(), toNext.Length()));
            Vector2 from = at + d0 * reach, to = at + d1 * reach;
            if (!round) { points.Add(new(from, size < 2)); points.Add(new(to, size < 2)); continue; }
            var radius = reach * MathF.Tan(half);
            var centre = at + Vector2.Normalize(d0 + d1) * (radius / MathF.Sin(half));
            var sweep = MathF.PI - 2 * half;
            var steps = Math.Max(Detail.Coarse ? 1 : 2, ArcSteps(radius, sweep));
            float start = MathF.Atan2(from.Y - centre.Y, from.X - centre.X);
            var turn = MathF.Sign((to.X - from.X) * (centre.Y - from.Y) - (to.Y - from.Y) * (centre.X - from.X));
            for (var k = 0; k <= steps; k++)
                points.Add(new(centre + radius * Direction(start + turn * sweep * k / steps), size < 2 && k > 0 && k < steps));
        }
        return points;

        static float Number(string text) => float.Parse(text, CultureInfo.InvariantCulture);
    }

    /// <summary>The number of segments that keeps an arc within a few hundredths of a millimetre.</summary>
    public static int ArcSteps(float radius, float sweep) =>
        (int)MathF.Ceiling(sweep / (2 * MathF.Acos(1 - MathF.Min(0.5f, (Detail.Coarse ? 0.5f : 0.07f) / MathF.Max(radius, 0.1f)))));

    public static Vector2 Direction(float angle) => new(MathF.Cos(angle), MathF.Sin(angle));
}
