using System.Numerics;
using Clipper2Lib;

namespace Tolerance.Engine.Geometry;

/// <summary>A recess in the face of a plate. Side 1 is the near face (+z), -1 the far face, 0 both.</summary>
public sealed record Pocket(Shape Shape, float Depth, int Side = 1);

/// <summary>The four solid generators of which all parts are made: plate, wrap, lathe and loft.</summary>
public static class Solids
{
    /// <summary>An extrusion from z = from to z = to, with every edge (holes and pockets too) bevelled.</summary>
    public static Surface Plate(Shape shape, float from, float to, float bevel, IReadOnlyList<Pocket>? pockets = null, int steps = 2, bool sharpBack = false)
    {
        var surface = new Surface();
        bevel = MathF.Min(bevel, (to - from) * 0.49f);
        if (Detail.Coarse)
        {
            shape = shape.WithoutGaps(Detail.MinFeatureSize);
            pockets = pockets?.Where(p => p.Depth > 1.5f).Select(p => p with { Shape = p.Shape.WithoutFiner(Detail.MinFeatureSize) })
                .Where(p => !p.Shape.IsEmpty).ToArray();
            (steps, bevel) = (1, bevel < 1.1f ? 0 : bevel);
        }
        var outline = shape.Soften(bevel);
        var middle = (from + to) / 2;

        foreach (var path in outline.Paths)
            Wall(path, sharpBack ? from : from + bevel, to - bevel, 1, 1);

        var sides = pockets is { Count: > 0 } || sharpBack ? new[] { 1, -1 } : [0];
        foreach (var side in sides)
        {
            var ring = outline.Paths;
            if (sharpBack && side < 0) { Fill(ring, [], to, to, side, 0, 0, 0.6f, 0.6f); continue; }
            for (var k = 1; k <= steps && bevel > 0; k++)
            {
                var inner = Inset(outline, k);
                Fill(ring, inner, Height(k - 1), Height(k), side, Wear(k - 1), Wear(k), 1, 1);
                ring = inner;
            }
            var holes = new Paths64();
            foreach (var pocket in pockets ?? [])
            {
                if (pocket.Side != 0 && pocket.Side != side) continue;
                var lip = MathF.Min(MathF.Min(bevel, 0.5f), pocket.Depth * 0.4f);
                var edge = pocket.Shape & new Shape(outline.Grow(-bevel - lip - 0.1f).Paths);
                var wide = edge.Grow(lip).Paths;
                holes.AddRange(wide);
                Fill(wide, edge.Paths, to, to - lip, side, 0.3f, 0.8f, 1, 0.8f);
                float top = to - lip, floor = to - pocket.Depth;
                foreach (var path in edge.Paths)
                    Wall(Clipper.ReversePath(path), side > 0 ? floor : 2 * middle - top, side > 0 ? top : 2 * middle - floor,
                        side > 0 ? 0.4f : 0.8f, side > 0 ? 0.8f : 0.4f);
                Fill(edge.Paths, [], floor, floor, side, 0, 0, 0.55f, 0.55f);
            }
            Fill(ring, holes, to, to, side, 0, 0, 1, 1); // the face itself
        }
        // Weighted normals: faces and walls stay flat up to their edges, and only the bevel is shaded round.
        surface.Weights = new float[surface.Vertices.Count / 3];
        for (var i = 0; i < surface.Weights.Length; i++)
        {
            Vector3 a = surface.Vertices[i * 3].Position, b = surface.Vertices[i * 3 + 1].Position, c = surface.Vertices[i * 3 + 2].Position;
            var cross = Vector3.Cross(b - a, c - a);
            var area = cross.Length();
            var lean = MathF.Abs(cross.Z) / MathF.Max(area, 1e-9f);
            surface.Weights[i] = area * (lean is > 0.02f and < 0.98f ? 0.02f : 1);
        }
        return surface;

        float Height(int k) => to - bevel + bevel * MathF.Sin(MathF.PI / 2 * k / steps);
        float Wear(int k) => steps == 1 ? 0.5f * k : k == 0 || k == steps ? 0 : 1;
        Paths64 Inset(Shape s, int k) =>
            s.Grow(-bevel * (1 - MathF.Cos(MathF.PI / 2 * k / steps))).Paths;

        void Wall(Path64 path, float low, float high, float lowLight, float highLight)
        {
            for (var i = 0; i < path.Count; i++)
            {
                Vector2 a = Shape.ToVector(path[i]), b = Shape.ToVector(path[(i + 1) % path.Count]);
                surface.Quad(new(new(a, low), 0, lowLight), new(new(b, low), 0, lowLight),
                    new(new(b, high), 0, highLight), new(new(a, high), 0, highLight));
            }
        }

        // Triangulates the band between two outlines at two heights; side 0 makes the near and the far face at once.
        void Fill(Paths64 outer, Paths64 inner, float outerZ, float innerZ, int side, float wear0, float wear1, float light0, float light1)
        {
            if (outer.Count == 0) return;
            var paths = new Paths64(outer);
            var isInner = new HashSet<Point64>();
            foreach (var path in inner)
            {
                paths.Add(Clipper.ReversePath(path));
                foreach (var p in path) isInner.Add(p);
            }
            foreach (var t in Triangulation.Fill(paths))
            {
                if (t.Count != 3) continue;
                Point a = Lift(t[0]), b = Lift(t[1]), c = Lift(t[2]);
                if (!Clipper.IsPositive(t)) (b, c) = (c, b);
                if (side >= 0) surface.Triangle(a, b, c);
                if (side <= 0) surface.Triangle(Mirror(a), Mirror(c), Mirror(b));
            }
            Point Lift(Point64 p) => isInner.Contains(p)
                ? new(new(Shape.ToVector(p), innerZ), wear1, light1) : new(new(Shape.ToVector(p), outerZ), wear0, light0);
            Point Mirror(Point p) => p with { Position = p.Position with { Z = 2 * middle - p.Position.Z } };
        }
    }

    /// <summary>
    /// A sheet of the given thickness folded around a closed cross-section (seen along the forward axis: x right, y up) and running from x = 0 to length.
    /// Openings are drawn as seen from the direction in which they are cut.
    /// </summary>
    public static Surface Wrap(Shape section, float length, float thickness, float bevel,
        IReadOnlyList<(float FromDegrees, Shape Opening)> openings)
    {
        var path = section.Paths.MaxBy(Clipper.Area)!.Select(Shape.ToVector).ToArray();
        var seam = Array.IndexOf(path, path.MinBy(p => p.Y * 1000 + MathF.Abs(p.X))); // the seam goes underneath
        path = [.. path[seam..], .. path[..seam]];
        var n = path.Length;
        var arc = new float[n + 1];
        var corner = new Vector2[n + 1]; // offset of the inner skin's corner per millimetre of depth
        for (var i = 0; i < n; i++) arc[i + 1] = arc[i] + Vector2.Distance(path[i], path[(i + 1) % n]);
        for (var i = 0; i <= n; i++)
        {
            Vector2 a = Normal(path[(i + n - 1) % n], path[i % n]), b = Normal(path[i % n], path[(i + 1) % n]);
            corner[i] = (a + b) / (1 + Vector2.Dot(a, b));
        }
        var around = arc[n];
        const float Overlap = 4;
        var cuts = new Paths64();
        foreach (var (degrees, opening) in openings)
        {
            var facing = Outline.Direction(degrees * MathF.PI / 180); // 0 right, 90 top
            var across = new Vector2(-facing.Y, facing.X);
            if (across.Y < -0.01f) across = -across; // up stays up on the left side
            float lowest = path.Min(p => Vector2.Dot(p, across)), highest = path.Max(p => Vector2.Dot(p, across));
            float? first = null;
            var cut = opening.Map(p =>
            {
                var at = Unroll(p.Y);
                first ??= at;
                return new(p.X, at - around * MathF.Round((at - first.Value) / around)); // an opening over the seam stays in one piece
            }, Detail.Coarse ? 40 : 12);
            foreach (var turn in new[] { 0, around, -around }) cuts.AddRange(cut.Move(0, turn).Paths);

            float Unroll(float t) // the arc length at which this line of sight first hits the section
            {
                t = Math.Clamp(t, lowest + 0.01f, highest - 0.01f); // clamp openings to the section
                float best = float.MinValue, at = 0;
                for (var i = 0; i < n; i++)
                {
                    Vector2 p = path[i], q = path[(i + 1) % n];
                    float tp = Vector2.Dot(p, across), tq = Vector2.Dot(q, across);
                    if (t < MathF.Min(tp, tq) - 1e-3f || t > MathF.Max(tp, tq) + 1e-3f || MathF.Abs(tq - tp) < 1e-4f) continue;
                    var f = (t - tp) / (tq - tp);
                    var depth = Vector2.Dot(Vector2.Lerp(p, q, f), facing);
                    if (depth > best) (best, at) = (depth, float.Lerp(arc[i], arc[i + 1], f));
                }
                return at;
            }
        }

        if (Detail.Coarse)
            cuts = Clipper.SimplifyPaths(new Shape(Clipper.Union(cuts, FillRule.NonZero)).WithoutFiner(Detail.MinFeatureSize).Paths, 0.8 * Shape.Scale);
        var sheet = Shape.Rect(0, -Overlap, length, around + 2 * Overlap);
        var skin = (Detail.Coarse ? CoarseSheet(sheet, cuts, thickness) : Plate(sheet - new Shape(cuts), -thickness, 0, bevel, steps: 1, sharpBack: true))
            .SliceY(arc, 0, around);
        // Weight the normals by strip width, so that they don't depend on the triangulation.
        skin.Weights = new float[skin.Vertices.Count / 3];
        for (var t = 0; t < skin.Weights.Length; t++)
        {
            Vector3 a = skin.Vertices[t * 3].Position, b = skin.Vertices[t * 3 + 1].Position, c = skin.Vertices[t * 3 + 2].Position;
            var flat = a.Z == b.Z && b.Z == c.Z;
            var i = Math.Clamp(~Array.BinarySearch(arc, (a.Y + b.Y + c.Y) / 3) - 1, 0, n - 1);
            skin.Weights[t] = flat ? 1 + 10 * (arc[i + 1] - arc[i]) : 0.1f;
        }
        return skin.Map(p =>
        {
            var i = Array.BinarySearch(arc, Math.Clamp(p.Y, 0, around));
            if (i < 0) i = ~i - 1;
            i = Math.Min(i, n - 1);
            var f = Math.Clamp((p.Y - arc[i]) / (arc[i + 1] - arc[i]), 0, 1);
            var at = Vector2.Lerp(path[i] + corner[i] * p.Z, path[(i + 1) % n] + corner[i + 1] * p.Z, f);
            return new Vector3(p.X, at.Y, at.X);
        });

        // Coarse LOD: narrow slots become dark patches, and the inner side is omitted.
        static Surface CoarseSheet(Shape sheet, Paths64 cuts, float thickness)
        {
            var closed = Clipper.InflatePaths(cuts, -4.6 * Shape.Scale, JoinType.Miter, EndType.Polygon);
            var wide = new Shape(Clipper.InflatePaths(closed, 4.6 * Shape.Scale, JoinType.Miter, EndType.Polygon));
            var narrow = new Shape(cuts) - wide.Grow(0.2f);
            var skin = new Surface();
            Flat(sheet - wide - narrow, 0, 1);
            Flat(narrow, -MathF.Min(thickness, 0.5f), 0.1f);
            return skin;

            void Flat(Shape shape, float z, float light)
            {
                foreach (var t in Triangulation.Fill(shape.Paths))
                {
                    if (t.Count != 3) continue;
                    if (!Clipper.IsPositive(t)) t.Reverse();
                    skin.Triangle(At(t[0]), At(t[1]), At(t[2]));
                }
                Point At(Point64 p) => new(new(Shape.ToVector(p), z), 0, light);
            }
        }

        static Vector2 Normal(Vector2 a, Vector2 b) => Vector2.Normalize(new(b.Y - a.Y, a.X - b.X));
    }

    /// <summary>A solid of revolution around x. Corners are "position,radius" from back to front, rounded as in a shape.</summary>
    /// <param name="bore">Takes the inner walls, where the profile turns back into itself. May be the same surface.</param>
    public static void Lathe(string corners, int sides, Surface outside, Surface bore)
    {
        var profile = Outline.Parse(corners, closed: false);
        var tip = profile.FindIndex(p => p.Position.X == profile.Max(q => q.Position.X));
        if (sides == 0) sides = Math.Clamp(Outline.ArcSteps(profile.Max(p => p.Position.Y), MathF.Tau), Detail.Coarse ? 8 : 12, Detail.Coarse ? 14 : 40);
        for (var i = 1; i < profile.Count; i++)
        {
            var surface = IsInBore(i) ? bore : outside;
            for (var k = 0; k < sides; k++)
            {
                Point a = At(i - 1, k), b = At(i, k), c = At(i, k + 1), d = At(i - 1, k + 1);
                if (profile[i - 1].Position.Y < 1e-4f) surface.Triangle(a, b, c);
                else if (profile[i].Position.Y < 1e-4f) surface.Triangle(a, b, d);
                else surface.Quad(a, b, c, d);
            }
        }

        bool IsInBore(int i) => i > tip && profile[i].Position.X < profile[tip].Position.X - 2;

        Point At(int i, int k)
        {
            var (p, edge) = profile[i];
            var d = Outline.Direction(MathF.Tau * (k % sides + 0.5f) / sides);
            return new(new(p.X, d.Y * p.Y, d.X * p.Y), edge ? 1 : 0, IsInBore(i) ? 0.15f : 1);
        }
    }

    /// <summary>A smooth body through cross-sections perpendicular to the xy plane, for handles and other organic shapes.</summary>
    public static Surface Loft(IReadOnlyList<Ring> keys, float endRound = 3, int between = 4, int sides = 28)
    {
        if (Detail.Coarse) (between, sides) = (2, 12);
        var rings = new List<Ring>();
        for (var i = 0; i < keys.Count - 1; i++)
            for (var k = 0; k < between; k++) rings.Add(Ring.Interpolate(keys, i, (float)k / between));
        rings.Add(keys[^1]);
        var turns = Detail.Coarse ? 2 : 4;
        for (var k = 1; k <= turns; k++) // round off both ends
        {
            rings.Insert(0, keys[0].Rolled(Ring.Path(keys), -1, endRound, (float)k / turns));
            rings.Add(keys[^1].Rolled(Ring.Path(keys), 1, endRound, (float)k / turns));
        }
        var surface = new Surface();
        for (var i = 1; i < rings.Count; i++)
            for (var k = 0; k < sides; k++)
                surface.Quad(At(rings[i - 1], k), At(rings[i - 1], k + 1), At(rings[i], k + 1), At(rings[i], k));
        for (var k = 1; k < sides - 1; k++)
        {
            surface.Triangle(At(rings[0], 0), At(rings[0], k + 1), At(rings[0], k));
            surface.Triangle(At(rings[^1], 0), At(rings[^1], k), At(rings[^1], k + 1));
        }
        return surface.Map(p => p, flip: Ring.IsInsideOut(keys));

        Point At(Ring r, int k) => new(r.At(Outline.Direction(MathF.Tau * (k % sides) / sides)));
    }
}
