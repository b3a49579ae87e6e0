using System.Numerics;
using System.Runtime.InteropServices;

namespace Tolerance.Engine;

/// <summary>One way of drawing a mesh: a run of its indices, and how far its surface strays from the true one in metres.</summary>
/// <param name="Shape">Only its outline is right, which is all that a shadow shows; light would fall on it wrongly.</param>
internal readonly record struct MeshLevel(int First, int Count, float Error, bool Shape = false);

/// <summary>A mesh with its coarser forms: the vertices of all, and their indices one after another.</summary>
/// <param name="Origins">For each vertex the one of the mesh that stands at its place, whose bones it follows.</param>
internal sealed record CoarserForms(Vertex[] Vertices, int[] Indices, MeshLevel[] Levels, int[] Origins);

/// <summary>
/// Makes coarser forms of a mesh for when it is small on the screen: points slide onto their neighbours, cheapest first. A corner takes on
/// the look of the one it joins where both belong to one smooth surface; elsewhere, as at an edge that was rounded, it keeps its own.
/// </summary>
internal sealed class MeshReducer
{
    /// <summary>
    /// Squared distances to the planes of some points, summed up in one form. Of the sides that meet at a point each counts once, however many
    /// triangles it has there: a letter's strokes must not outweigh its rim.
    /// </summary>
    private struct Quadric
    {
        private double xx, xy, xz, yy, yz, zz, x, y, z, c;
        private int points;

        public void Begin() => points = 1;

        public void AddPlane(Vector3 n, double d, double weight)
        {
            xx += n.X * n.X * weight; xy += n.X * n.Y * weight; xz += n.X * n.Z * weight;
            yy += n.Y * n.Y * weight; yz += n.Y * n.Z * weight; zz += n.Z * n.Z * weight;
            x += n.X * d * weight; y += n.Y * d * weight; z += n.Z * d * weight; c += d * d * weight;
        }

        public void Add(in Quadric q)
        {
            xx += q.xx; xy += q.xy; xz += q.xz; yy += q.yy; yz += q.yz; zz += q.zz;
            x += q.x; y += q.y; z += q.z; c += q.c;
            points += q.points;
        }

        public readonly float At(Vector3 p) =>
            (float)Math.Abs(p.X * (xx * p.X + 2 * (xy * p.Y + xz * p.Z + x)) + p.Y * (yy * p.Y + 2 * (yz * p.Z + y)) + p.Z * (zz * p.Z + 2 * z) + c) / points;
    }

    /// <summary>How a stretch of surface faces and how much light reaches it, summed up by its area.</summary>
    private record struct Look(Vector3 Normal, float Light, float Area)
    {
        public void Add(in Look other) => this = new(Normal + other.Normal, Light + other.Light, Area + other.Area);
    }

    private const float Millimetres = 1000;
    /// <summary>Triangles without which a thing has no shape left.</summary>
    private const int Fewest = 8;
    /// <summary>Cosine between triangles that belong to one side of a thing.</summary>
    private const float SameSide = 0.9f;
    /// <summary>Cosine between a triangle and its corners' normals from which on it is flat, and below which a flat side would shine like a rounded edge.</summary>
    private const float Flat = 0.999f, SameLight = 0.9f;
    /// <summary>Twice the area of a triangle too small to be seen, in squares of the error.</summary>
    private const float Splinter = 0.3f;
    /// <summary>How round the light may make a triangle look, in errors.</summary>
    private const float MostBulge = 2;
    /// <summary>Steps of a channel by which colours may differ that blend into each other.</summary>
    private const int SameColor = 24;

    private readonly List<Vertex> vertices;
    private readonly List<int> pointOf, nextAt; // chains of the vertices at a point
    private readonly List<int> origins;  // for each vertex the one of the mesh that stands there
    private readonly Vector3[] points;   // places that vertices share, in millimetres
    private readonly int[] firstAt;
    private readonly bool pictured, machined;
    private readonly Quadric[] quadrics;
    private readonly Look[] looks; // of all that was joined to a point
    private readonly Vector3[] flats; // across the largest flat triangle that was joined to a point, as long as that is large
    private readonly int[] movedTo;
    private readonly bool[] locked;
    private readonly List<(int Corner, int Vertex)> changes = []; // of the move that is tried
    private readonly List<(int From, int To)> joined = [];        // vertices that it lays on each other
    private int[] indices;

    /// <param name="pictured">Corners have places on a picture, which only neighbours on one stretch of surface share.</param>
    /// <param name="soft">It is cloth and the like; what is neither pictured nor soft is machined, with sides on which light falls evenly.</param>
    /// <param name="origins">See <see cref="CoarserForms"/>.</param>
    private MeshReducer(IReadOnlyList<Vertex> vertices, ReadOnlySpan<int> indices, bool pictured, bool soft, IEnumerable<int> origins)
    {
        (this.vertices, this.indices, this.pictured, this.origins) = ([.. vertices], indices.ToArray(), pictured, [.. origins]);
        machined = !pictured && !soft;
        (pointOf, nextAt) = (new(vertices.Count), new(vertices.Count));
        var known = new Dictionary<Vector3, int>(vertices.Count);
        var heads = new List<int>();
        var places = new List<Vector3>();
        for (var i = 0; i < vertices.Count; i++)
        {
            var place = vertices[i].Position;
            if (!known.TryGetValue(place, out var point))
            {
                known[place] = point = heads.Count;
                heads.Add(-1);
                places.Add(place * Millimetres);
            }
            pointOf.Add(point);
            nextAt.Add(heads[point]);
            heads[point] = i;
        }
        (firstAt, points) = ([.. heads], [.. places]);
        quadrics = new Quadric[points.Length];
        looks = new Look[points.Length];
        flats = new Vector3[points.Length];
        movedTo = new int[points.Length];
        locked = new bool[points.Length];
        var edges = new HashSet<(int, int)>(indices.Length);
        for (var i = 0; i < indices.Length; i++) edges.Add((pointOf[indices[i]], pointOf[indices[i % 3 == 2 ? i - 2 : i + 1]]));
        var planes = new List<(Vector3 Normal, double Distance, int Next)>(indices.Length);
        var planesAt = new int[points.Length];
        Array.Fill(planesAt, -1);
        for (var t = 0; t < indices.Length; t += 3)
        {
            int a = pointOf[indices[t]], b = pointOf[indices[t + 1]], c = pointOf[indices[t + 2]];
            var cross = Vector3.Cross(points[b] - points[a], points[c] - points[a]);
            var size = cross.Length();
            if (size < 1e-9f) continue;
            var normal = cross / size;
            if (LeastLike(t, normal) > Flat)
                foreach (var point in (ReadOnlySpan<int>)[a, b, c]) KeepFlat(point, cross);
            for (var i = t; i < t + 3; i++) looks[pointOf[indices[i]]].Add(new(vertices[indices[i]].Normal * size, vertices[indices[i]].Light * size, size));
            var d = -Vector3.Dot(normal, points[a]);
            Add(a, normal, d);
            Add(b, normal, d);
            Add(c, normal, d);
            KeepRim(a, b, normal);
            KeepRim(b, c, normal);
            KeepRim(c, a, normal);
        }
        for (var i = 0; i < quadrics.Length; i++)
        {
            quadrics[i].Begin();
            for (var plane = planesAt[i]; plane >= 0; plane = planes[plane].Next)
            {
                var alike = 0;
                for (var other = planesAt[i]; other >= 0; other = planes[other].Next)
                    if (Vector3.Dot(planes[plane].Normal, planes[other].Normal) > SameSide) alike++;
                quadrics[i].AddPlane(planes[plane].Normal, planes[plane].Distance, 1.0 / alike);
            }
        }

        // Where a surface ends, nothing else would keep its corners from sliding along it.
        void KeepRim(int from, int to, Vector3 normal)
        {
            if (edges.Contains((to, from))) return;
            var across = Vector3.Normalize(Vector3.Cross(points[to] - points[from], normal));
            var d = -Vector3.Dot(across, points[from]);
            Add(from, across, d);
            Add(to, across, d);
        }

        void Add(int point, Vector3 normal, double distance)
        {
            planes.Add((normal, distance, planesAt[point]));
            planesAt[point] = planes.Count - 1;
        }
    }

    /// <summary>As a step's likeness: only the shape counts.</summary>
    public const float AnyLight = -1;

    /// <summary>
    /// Ever coarser forms behind the mesh itself, some with vertices of their own. Those that only keep the shape come last, whatever their error.
    /// </summary>
    /// <param name="pictured">Corners have places on a picture, which only neighbours on one stretch of surface share.</param>
    /// <param name="soft">It is cloth and the like, where light blends from corner to corner.</param>
    public static CoarserForms Reduce(Vertex[] vertices, int[] indices, bool pictured, bool soft, params ReadOnlySpan<(float Error, float Likeness)> steps)
    {
        var reducer = new MeshReducer(vertices, indices, pictured, soft, Enumerable.Range(0, vertices.Length));
        var all = new List<int>(indices);
        var levels = new List<MeshLevel> { new(0, indices.Length, 0) };
        foreach (var (error, likeness) in steps)
        {
            var shape = likeness == AnyLight;
            if (shape && !levels[^1].Shape)
            {
                // An outline needs no more than a form that strays much less.
                var begin = levels.FindLast(level => level.Error * 4 <= error);
                reducer = new MeshReducer(reducer.vertices, CollectionsMarshal.AsSpan(all).Slice(begin.First, begin.Count), pictured, soft, reducer.origins);
            }
            reducer.LeaveOut(error * Millimetres);
            reducer.CollapseUpTo(error * Millimetres, likeness);
            if (shape == levels[^1].Shape && reducer.indices.Length > levels[^1].Count * 0.85f || !pictured && reducer.indices.Length < Fewest * 3) continue;
            levels.Add(new(all.Count, reducer.indices.Length, error, shape));
            all.AddRange(shape || pictured ? reducer.indices : soft ? reducer.Blend() : reducer.Straighten());
        }
        return new([.. reducer.vertices], [.. all], [.. levels], [.. reducer.origins]);
    }

    /// <param name="likeness">How well a corner's normal must be kept, as a cosine: light shows more than shape.</param>
    private void CollapseUpTo(float error, float likeness)
    {
        var limit = error * error;
        while (true)
        {
            var (touching, starts) = TrianglesByPoint();
            var (costs, moves) = Candidates(limit);
            Array.Sort(costs, moves);
            for (var i = 0; i < movedTo.Length; i++) movedTo[i] = i;
            Array.Clear(locked);
            var moved = 0;
            foreach (var (from, to) in moves)
            {
                if (locked[from] || locked[to] || Spoils(from, to, touching.AsSpan(starts[from], starts[from + 1] - starts[from]), error, likeness)) continue;
                foreach (var (corner, vertex) in changes) indices[corner] = vertex >= 0 ? vertex : Carry(indices[corner], to);
                movedTo[from] = to;
                quadrics[to].Add(quadrics[from]);
                looks[to].Add(looks[from]);
                KeepFlat(to, flats[from]);
                locked[from] = locked[to] = true;
                moved++;
            }
            if (moved == 0) return;
            Rebuild();
            if (moved < indices.Length / 300) return;
        }
    }

    /// <summary>Drops pieces that hang together with nothing else and are smaller than the allowed error, like screws seen from afar.</summary>
    private void LeaveOut(float error)
    {
        var piece = new int[points.Length];
        for (var i = 0; i < piece.Length; i++) piece[i] = i;
        for (var t = 0; t < indices.Length; t += 3)
        {
            var first = PieceOf(pointOf[indices[t]]);
            piece[PieceOf(pointOf[indices[t + 1]])] = first;
            piece[PieceOf(pointOf[indices[t + 2]])] = first;
        }
        var low = new Vector3[points.Length];
        var high = new Vector3[points.Length];
        Array.Fill(low, new(float.MaxValue));
        Array.Fill(high, new(float.MinValue));
        foreach (var index in indices)
        {
            int point = pointOf[index], whole = PieceOf(point);
            (low[whole], high[whole]) = (Vector3.Min(low[whole], points[point]), Vector3.Max(high[whole], points[point]));
        }
        var kept = new List<int>(indices.Length);
        for (var t = 0; t < indices.Length; t += 3)
        {
            var whole = PieceOf(pointOf[indices[t]]);
            if (Vector3.DistanceSquared(low[whole], high[whole]) > error * error) kept.AddRange(indices.AsSpan(t, 3));
        }
        if (kept.Count > 0) indices = [.. kept];

        int PieceOf(int point)
        {
            while (piece[point] != point) point = piece[point] = piece[piece[point]];
            return point;
        }
    }

    /// <summary>
    /// The present form with corners that look like all the surface they stand for: what is left of folds and pouches would else be as dark as a
    /// crease or as bright as a ridge, by chance.
    /// </summary>
    private int[] Blend()
    {
        var made = new int[indices.Length];
        var known = new Dictionary<int, int>();
        for (var i = 0; i < made.Length; i++)
        {
            if (known.TryGetValue(indices[i], out made[i])) continue;
            var own = vertices[indices[i]];
            var look = looks[pointOf[indices[i]]];
            if (look.Area > 0)
            {
                var normal = look.Normal / look.Area;
                own = own.Lit(Vector3.Dot(normal, own.Normal) > 0.3f ? Vector3.Normalize(normal) : own.Normal, look.Light / look.Area);
            }
            known[indices[i]] = made[i] = Add(own, indices[i]);
        }
        return made;
    }

    /// <summary>
    /// The present form with flat light on flat sides: what is left of a rib has the corners of its rounded edges, and would shine like them, each
    /// rib by chance.
    /// </summary>
    private int[] Straighten()
    {
        var made = new int[indices.Length];
        var known = new Dictionary<(int, Vector3), int>();
        for (var t = 0; t < made.Length; t += 3)
        {
            indices.AsSpan(t, 3).CopyTo(made.AsSpan(t));
            Vector3 a = points[pointOf[indices[t]]], b = points[pointOf[indices[t + 1]]], c = points[pointOf[indices[t + 2]]],
                facing = Vector3.Normalize(Vector3.Cross(b - a, c - a)), flat = default;
            if (LeastLike(t, facing) > SameLight) continue;
            for (var i = t; i < t + 3; i++)
                if (flats[pointOf[indices[i]]] is var way && Vector3.Dot(way, facing) > SameSide * way.Length()) flat = Vector3.Normalize(way);
            if (flat == default) continue;
            for (var i = t; i < t + 3; i++)
                if (!known.TryGetValue((indices[i], flat), out made[i]))
                    known[(indices[i], flat)] = made[i] = Add(vertices[indices[i]].Lit(flat, vertices[indices[i]].Light), indices[i]);
        }
        return made;
    }

    private void KeepFlat(int point, Vector3 way)
    {
        if (way.LengthSquared() > flats[point].LengthSquared()) flats[point] = way;
    }

    /// <summary>The cosine between where a triangle faces and that of its corners' normals which leans most.</summary>
    private float LeastLike(int triangle, Vector3 facing) => MathF.Min(Vector3.Dot(vertices[indices[triangle]].Normal, facing),
        MathF.Min(Vector3.Dot(vertices[indices[triangle + 1]].Normal, facing), Vector3.Dot(vertices[indices[triangle + 2]].Normal, facing)));

    /// <summary>A vertex that stands where another does, and that no others may take on.</summary>
    private int Add(Vertex vertex, int at)
    {
        vertices.Add(vertex);
        origins.Add(origins[at]);
        pointOf.Add(pointOf[at]);
        nextAt.Add(-1);
        return vertices.Count - 1;
    }

    private (int[] Touching, int[] Starts) TrianglesByPoint()
    {
        var starts = new int[points.Length + 1];
        foreach (var index in indices) starts[pointOf[index] + 1]++;
        for (var i = 0; i < points.Length; i++) starts[i + 1] += starts[i];
        var next = starts.AsSpan(0, points.Length).ToArray();
        var touching = new int[indices.Length];
        for (var i = 0; i < indices.Length; i++) touching[next[pointOf[indices[i]]]++] = i / 3;
        return (touching, starts);
    }

    private (float[] Costs, (int From, int To)[] Moves) Candidates(float limit)
    {
        var costs = new List<float>(indices.Length / 2);
        var moves = new List<(int, int)>(indices.Length / 2);
        for (var i = 0; i < indices.Length; i++)
        {
            int a = pointOf[indices[i]], b = pointOf[indices[i % 3 == 2 ? i - 2 : i + 1]];
            if (a >= b) continue; // the triangle on the other side has the same edge the other way round
            float there = quadrics[a].At(points[b]), back = quadrics[b].At(points[a]);
            if (MathF.Min(there, back) > limit) continue;
            costs.Add(MathF.Min(there, back));
            moves.Add(there <= back ? (a, b) : (b, a));
        }
        return ([.. costs], [.. moves]);
    }

    /// <summary>Whether a triangle around the point would turn over, or catch the light quite differently. Else all its corners' changes are known.</summary>
    private bool Spoils(int from, int to, ReadOnlySpan<int> triangles, float error, float likeness)
    {
        changes.Clear();
        joined.Clear();
        foreach (var triangle in triangles)
        {
            int there = -1, here = -1;
            for (var i = triangle * 3; i < triangle * 3 + 3; i++)
                if (pointOf[indices[i]] is var point && point == from) here = indices[i];
                else if (point == to) there = indices[i];
            if (there >= 0) joined.Add((here, there));
        }
        // What keeps its look may go no further than one can see.
        var near = Vector3.DistanceSquared(points[from], points[to]) < error * error;
        foreach (var triangle in triangles)
        {
            int a = movedTo[pointOf[indices[triangle * 3]]], b = movedTo[pointOf[indices[triangle * 3 + 1]]], c = movedTo[pointOf[indices[triangle * 3 + 2]]];
            if (a == to || b == to || c == to || a == b || b == c || a == c) continue;
            var corner = triangle * 3 + (a == from ? 0 : b == from ? 1 : 2);
            var normal = vertices[indices[corner]].Normal;
            var like = likeness == AnyLight ? Likest(indices[corner], to) : Alike(indices[corner], to, likeness);
            var before = Vector3.Cross(points[b] - points[a], points[c] - points[a]);
            Vector3 a2 = points[a == from ? to : a], b2 = points[b == from ? to : b], c2 = points[c == from ? to : c];
            var after = Vector3.Cross(b2 - a2, c2 - a2);
            if (machined && like >= 0 && likeness > AnyLight && Bulge(after, a2, b2, c2, vertices[like].Normal) > error * MostBulge) like = -1;
            if (like >= 0 ? likeness > AnyLight && Vector3.Dot(normal, vertices[like].Normal) < likeness : !near) return true;
            // Which way a splinter faces nobody sees, and it must not keep all around it as it is.
            if ((before.Length() > error * error * Splinter || after.Length() > error * error * Splinter)
                && (Vector3.Dot(before, after) < (like >= 0 ? 0.25f : MathF.Max(likeness, 0.25f)) * before.Length() * after.Length()
                || likeness > AnyLight && Vector3.Dot(after, normal) <= 0)) return true;
            changes.Add((corner, like));
        }
        return false;
    }

    /// <summary>
    /// How far a surface would stand out of a triangle if it were as round as a corner's normal makes it look: what is flat must not shine like
    /// a barrel.
    /// </summary>
    private static float Bulge(Vector3 cross, Vector3 a, Vector3 b, Vector3 c, Vector3 normal)
    {
        var size = cross.Length();
        var lean = Vector3.Cross(cross, normal).Length() / MathF.Max(size, 1e-9f);
        return lean * size / MathF.Sqrt(MathF.Max(Vector3.DistanceSquared(a, b), MathF.Max(Vector3.DistanceSquared(b, c), Vector3.DistanceSquared(c, a))) + 1e-9f);
    }

    private void Rebuild()
    {
        var kept = 0;
        for (var t = 0; t < indices.Length; t += 3)
        {
            int a = movedTo[pointOf[indices[t]]], b = movedTo[pointOf[indices[t + 1]]], c = movedTo[pointOf[indices[t + 2]]];
            if (a == b || b == c || a == c) continue;
            for (var i = 0; i < 3; i++) indices[kept++] = indices[t + i];
        }
        Array.Resize(ref indices, kept);
    }

    /// <summary>The vertex at a point that goes on with the same surface, or -1.</summary>
    private int Alike(int vertex, int point, float likeness)
    {
        var best = -1;
        var fit = likeness;
        Vertex own = vertices[vertex];
        foreach (var (from, to) in joined)
            if (from == vertex) Try(to);
        if (best < 0 && !pictured)
            for (var other = firstAt[point]; other >= 0; other = nextAt[other]) Try(other);
        return best;

        void Try(int other)
        {
            Vertex there = vertices[other];
            var alike = Vector3.Dot(own.Normal, there.Normal);
            if (alike >= fit && own.BlendsInto(there, SameColor, pictured)) (best, fit) = (other, alike);
        }
    }

    /// <summary>A vertex with its own look at another point.</summary>
    private int Carry(int vertex, int point)
    {
        var moved = vertices[vertex] with { Position = points[point] / Millimetres };
        for (var other = firstAt[point]; other >= 0; other = nextAt[other])
            if (moved.LooksLike(vertices[other])) return other;
        vertices.Add(moved);
        origins.Add(origins[firstAt[point]]);
        pointOf.Add(point);
        nextAt.Add(firstAt[point]);
        return firstAt[point] = vertices.Count - 1;
    }

    /// <summary>Of the vertices at a point, the one whose normal and material fit best.</summary>
    private int Likest(int vertex, int point)
    {
        var best = firstAt[point];
        var fit = float.MinValue;
        var normal = vertices[vertex].Normal;
        for (var other = firstAt[point]; other >= 0; other = nextAt[other])
        {
            var score = Vector3.Dot(normal, vertices[other].Normal) + (vertices[other].Color == vertices[vertex].Color ? 1 : 0);
            if (score > fit) (best, fit) = (other, score);
        }
        return best;
    }
}
