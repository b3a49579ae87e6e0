/*
 * Finds places where two differently finished surfaces of a gun lie in nearly the same plane and
 * overlap. The constructor flattens the assembled gun into triangles in gun space, each with the
 * index of its piece. Find groups them by plane so that only likely pairs are clipped against each
 * other, then adds up the overlap per pair of pieces and direction. Totals that are large enough
 * are reported if a ray from one of their sample points leaves the gun without hitting a face. The
 * two lists are filled once and only read afterwards.
 */
using System.Numerics;
using Tolerance.Content.Guns;
using Tolerance.Engine.Geometry;

namespace Tolerance.Content.Tests.Guns;

/// <summary>Finds z-fighting: overlapping coplanar faces that have the same normal but different materials or finishes.</summary>
internal sealed class CoplanarFaces
{
    private const float MaxGap = 0.03f, MinArea = 1.5f, Grid = 1 / 20f; // distances in mm, areas in mm²
    private const int VisibilitySamples = 8;
    private readonly record struct Face(Vector3 A, Vector3 B, Vector3 C, Vector3 Normal, int Piece, Substance Material);

    private readonly List<Face> faces = [];
    private readonly List<(string Name, string Finish)> pieces = [];

    public CoplanarFaces(GunAssembly gun, Func<string, float>? moved = null)
    {
        foreach (FittedPart fitted in gun.Parts)
            foreach (Piece piece in fitted.Part.Pieces)
            {
                // The finish is identified by category and cover, so pieces of one category with
                // the same cover count as alike in Differ.
                pieces.Add(($"{fitted.Category} {fitted.Part.Name} {piece.Name}".Trim(), fitted.Category + piece.Cover));
                Matrix4x4 place = fitted.TransformOf(piece, moved);
                List<Vector3> points = piece.Mesh.Positions.ConvertAll(p => Vector3.Transform(p, place));
                List<int> corners = piece.Mesh.Indices;
                for (int i = 0; i < corners.Count; i += 3)
                {
                    Vector3 a = points[corners[i]], b = points[corners[i + 1]], c = points[corners[i + 2]];
                    Vector3 across = Vector3.Cross(b - a, c - a);
                    // The cross product is twice the triangle's area, so triangles up to 0.01 mm²
                    // are dropped; their normals would be unreliable or undefined. The piece index
                    // is that of the entry just added.
                    if (across.Length() > 0.02f) faces.Add(new(a, b, c, Vector3.Normalize(across), pieces.Count - 1, piece.Mesh.Materials[corners[i]]));
                }
            }
    }

    /// <summary>Describes each visible overlap: the two pieces, its area and its position.</summary>
    public IEnumerable<string> Find()
    {
        var found = new Dictionary<(int, int, Vector3), List<(float Area, Vector3 At)>>();
        var planes = faces.Select((face, i) => (face, i)).ToLookup(entry => Key(entry.face, 0), entry => entry.i);
        // Cutting a triangle by three edges adds at most one corner per cut, so six are expected
        // and twelve leave room.
        Span<Vector3> overlap = stackalloc Vector3[12];
        for (int i = 0; i < faces.Count; i++)
            for (int step = -1; step <= 1; step++)
                foreach (int k in planes[Key(faces[i], step)])
                {
                    // Handles each pair once, from its lower index, and keeps a face from meeting
                    // itself.
                    if (k <= i || !Differ(faces[i], faces[k])) continue;
                    int vertexCount = Overlap(faces[i], faces[k], overlap);
                    float area = 0;
                    Vector3 middle = default;
                    for (int c = 0; c < vertexCount; c++) middle += overlap[c] / vertexCount;
                    // The overlap is convex, so a fan of triangles from its first corner covers it
                    // exactly.
                    for (int c = 2; c < vertexCount; c++) area += Vector3.Cross(overlap[c - 1] - overlap[0], overlap[c] - overlap[0]).Length() / 2;
                    if (area < 0.02f) continue;
                    // The normal is rounded to tenths so that patches facing nearly the same way
                    // add up, while other sides of the same two pieces are judged separately.
                    var pair = (faces[i].Piece, faces[k].Piece, Vector3.Round(faces[i].Normal * 10) / 10);
                    if (!found.TryGetValue(pair, out List<(float, Vector3)>? overlaps)) found[pair] = overlaps = [];
                    overlaps.Add((area, middle));
                }
        foreach (var (key, overlaps) in found.OrderByDescending(static pair => pair.Value.Sum(static patch => patch.Area)))
        {
            (int one, int other, Vector3 normal) = key;
            float area = overlaps.Sum(static patch => patch.Area);
            if (area < MinArea) continue;
            IEnumerable<Vector3> largest = overlaps.OrderByDescending(static patch => patch.Area).Take(VisibilitySamples).Select(static patch => patch.At);
            // Gives the zero vector when none of the samples can be seen, which the next line
            // takes as hidden.
            Vector3 seen = largest.FirstOrDefault(at => IsVisible(at, normal));
            if (seen != default) yield return $"{pieces[one].Name} and {pieces[other].Name} share {area:0.0} mm² at {seen:0.0}, facing {normal:0.0}";
        }
    }

    private static (int, int, int, int) Key(Face face, int step)
    {
        Vector3 n = face.Normal / Grid;
        return ((int)MathF.Round(n.X), (int)MathF.Round(n.Y), (int)MathF.Round(n.Z), (int)MathF.Floor(Vector3.Dot(face.Normal, face.A) / MaxGap / 4) + step);
    }

    private bool Differ(Face one, Face other) => one.Material != other.Material || pieces[one.Piece].Finish != pieces[other.Piece].Finish;

    /// <summary>Clips one triangle against the edges of the other and returns the vertex count.</summary>
    private static int Overlap(Face one, Face by, Span<Vector3> left)
    {
        // The normals may differ by about 1.1 degrees at most. Faces that look in opposite
        // directions have a negative product and are rejected too.
        if (Vector3.Dot(one.Normal, by.Normal) < 0.9998f) return 0;
        foreach (Vector3 vertex in (ReadOnlySpan<Vector3>)[by.A, by.B, by.C]) if (MathF.Abs(Vector3.Dot(vertex - one.A, one.Normal)) > MaxGap) return 0;
        (left[0], left[1], left[2]) = (one.A, one.B, one.C);
        int count = 3;
        Span<Vector3> rest = stackalloc Vector3[12];
        foreach ((Vector3 from, Vector3 to) in (ReadOnlySpan<(Vector3, Vector3)>)[(by.A, by.B), (by.B, by.C), (by.C, by.A)])
        {
            // Points into the triangle because the normal was computed from the same corner order;
            // a non-negative product with it therefore means inside.
            Vector3 inwards = Vector3.Cross(by.Normal, to - from);
            int kept = 0;
            for (int i = 0; i < count; i++)
            {
                Vector3 p = left[i], q = left[(i + 1) % count];
                float atP = Vector3.Dot(p - from, inwards), atQ = Vector3.Dot(q - from, inwards);
                if (atP >= 0) rest[kept++] = p;
                // Adds the crossing only when the two ends lie strictly on opposite sides. With
                // distances 3 and -1 it is 3 / 4 of the way from p to q.
                if (atP * atQ < 0) rest[kept++] = Vector3.Lerp(p, q, atP / (atP - atQ));
            }
            if (kept < 3) return 0;
            // The next edge must cut what this one left, so the result becomes the input and the
            // buffer is free again.
            rest[..kept].CopyTo(left);
            count = kept;
        }
        return count;
    }

    /// <summary>Whether a point is visible from outside the gun.</summary>
    private bool IsVisible(Vector3 at, Vector3 normal)
    {
        // Starts 0.045 mm above the surface, beyond the 0.03 mm allowed between the two faces, so
        // that neither blocks its own view.
        at += normal * (MaxGap * 1.5f);
        for (float x = -1; x <= 1; x += 0.5f)
            for (float y = -1; y <= 1; y += 0.5f)
                for (float z = -1; z <= 1; z += 0.5f)
                {
                    // Keeps only the outer shell of the 5 × 5 × 5 grid, which leaves 98 directions
                    // out of 125.
                    if (MathF.Max(MathF.Abs(x), MathF.Max(MathF.Abs(y), MathF.Abs(z))) < 1) continue;
                    // The small offsets turn the rays away from the axes, so they do not run
                    // exactly along faces parallel to these.
                    Vector3 from = new(x + 0.013f, y + 0.007f, z + 0.003f);
                    if (Vector3.Dot(from, normal) > 0.4f && IsFree(at, from)) return true;
                }
        return false;
    }

    private bool IsFree(Vector3 at, Vector3 direction)
    {
        foreach (Face face in faces)
        {
            float towards = Vector3.Dot(direction, face.Normal);
            // A ray parallel to the face has no single crossing, and the division below would blow
            // up.
            if (MathF.Abs(towards) < 1e-4f) continue;
            float distance = Vector3.Dot(face.A - at, face.Normal) / towards;
            if (distance < 0) continue;
            Vector3 hit = at + direction * distance;
            // A hit on the inner side of all three edges blocks the ray, whichever way the face
            // looks and whichever piece it belongs to.
            if (IsInside(face.A, face.B) && IsInside(face.B, face.C) && IsInside(face.C, face.A)) return false;

            bool IsInside(Vector3 from, Vector3 to) => Vector3.Dot(Vector3.Cross(to - from, hit - from), face.Normal) >= 0;
        }
        return true;
    }
}
