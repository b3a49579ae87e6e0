using Clipper2Lib;

namespace Tolerance.Engine.Geometry;

internal static class Triangulation
{
    /// <summary>Fills outlines with triangles. Holes run the other way round.</summary>
    public static Paths64 Fill(Paths64 outlines)
    {
        if (TryFill(outlines, out Paths64 triangles)) return triangles;
        // Outlines that touch, or merely lie unluckily, can defeat the sweep. Merged and in another direction, it succeeds.
        TryFill(Map(Clipper.Union(outlines, FillRule.NonZero), static p => new(-p.Y, p.X)), out triangles);
        return Map(triangles, static p => new(p.Y, -p.X));
    }

    /// <summary>False if the triangles don't cover the outlines' area: the library also reports success when it has covered holes.</summary>
    public static bool TryFill(Paths64 outlines, out Paths64 triangles)
    {
        double wanted = Clipper.Area(outlines);
        return Clipper.Triangulate(outlines, out triangles, true) == TriangulateResult.success
            && Math.Abs(triangles.Sum(static t => Math.Abs(Clipper.Area(t))) - wanted) <= wanted * 0.02;
    }

    private static Paths64 Map(Paths64 paths, Func<Point64, Point64> change) => [.. paths.Select(path => new Path64(path.Select(change)))];
}
