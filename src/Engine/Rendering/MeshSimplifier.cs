using System.Numerics;
using System.Runtime.InteropServices;

namespace Tolerance.Engine;

/// <summary>One level of detail: an index range and its geometric error in metres.</summary>
/// <param name="ShadowOnly">Only its silhouette is right, not its shading.</param>
internal readonly record struct MeshLod(int First, int Count, float Error, bool ShadowOnly = false);

/// <summary>A mesh and its LODs in shared vertex and index arrays.</summary>
/// <param name="Origins">For each vertex, the original vertex at its position, whose bone weights it takes.</param>
internal sealed record LodChain(Vertex[] Vertices, int[] Indices, MeshLod[] Lods, int[] Origins);

/// <summary>
/// Builds LODs by edge collapse with quadric error metrics, cheapest edge first. A collapsed vertex takes the attributes of its target where both lie on
/// one smooth surface; across a crease or a bevel it keeps its own.
/// </summary>
internal sealed class MeshSimplifier
{
    /// <summary>
    /// The mean squared distance to a set of planes. Coplanar triangles at a point count once, so that dense detail such as lettering doesn't outweigh
    /// the outline.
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

    /// <summary>Area-weighted sums of normals and baked occlusion.</summary>
    private record struct Shading(Vector3 Normal, float Light, float Area)
    {
        public void Add(in Shading other) => this = new(Normal + other.Normal, Light + other.Light, Area + other.Area);
    }

    private const float Millimetres = 1000;
    /// <summary>Fewer than these can't keep a shape.</summary>
    private const int MinTriangles = 8;
    /// <summary>Cosine above which two triangles count as one face.</summary>
    private const float SameSide = 0.9f;
    /// <summary>Cosines between a face and its vertex normals: above the first it is flat; below the second a flat face would be shaded like a bevel.</summary>
    private const float Flat = 0.999f, SameLight = 0.9f;
    /// <summary>Twice the area of an invisible sliver, in units of the error squared.</summary>
    private const float SliverArea = 0.3f;
    /// <summary>How much curvature the normals may suggest, in units of the error.</summary>
    private const float MaxBulge = 2;
    /// <summary>Largest difference per channel between colours that may be merged.</summary>
    private const int SameColor = 24;
    /// <summary>The same for level geometry and terrain, where patches of the ground would shift ahead of whoever walks towards them.</summary>
    private const int SameGroundColor = 3;
    /// <summary>Largest difference in baked occlusion. The floor of a groove would otherwise darken the face around it.</summary>
    private const float SameShade = 0.25f;

    private readonly List<Vertex> vertices;
    private readonly List<int> pointOf, nextAt; // linked lists of the vertices at each point
    private readonly List<int> origins;  // see LodChain
    private readonly Vector3[] points;   // welded positions, in millimetres
    private readonly int[] firstAt;
    private readonly bool hasUv, hardSurface;
    private readonly Quadric[] quadrics;
    private readonly Shading[] shading; // summed over everything collapsed into a point
    private readonly Vector3[] flatNormals; // area-scaled normal of the largest flat triangle collapsed into a point
    private readonly int[] movedTo;
    private readonly bool[] locked, fixedPoints;
    private readonly List<(int Corner, int Vertex)> changes = []; // of the collapse being tested
    private readonly List<(int From, int To)> joined = [];        // vertex pairs that it merges
    private int[] indices;

    /// <param name="hasUv">Only vertices joined by an edge may merge, which preserves UV seams.</param>
    /// <param name="soft">An organic mesh such as cloth. One that is neither soft nor has UVs is hard-surface, and its flat faces stay flat-shaded.</param>
    /// <param name="seams">See <see cref="Mesh.Seams"/>.</param>
    /// <param name="origins">See <see cref="LodChain"/>.</param>
    private MeshSimplifier(IReadOnlyList<Vertex> vertices, ReadOnlySpan<int> indices, bool hasUv, bool soft, IReadOnlySet<Vector3>? seams,
        IEnumerable<int> origins)
    {
        (this.vertices, this.indices, this.hasUv, this.origins) = ([.. vertices], indices.ToArray(), hasUv, [.. origins]);
        hardSurface = !hasUv && !soft;
        (pointOf, nextAt) = (new(vertices.Count), new(vertices.Count));
        var lookup = new Dictionary<Vector3, int>(vertices.Count);
        var heads = new List<int>();
        var positions = new List<Vector3>();
        for (var i = 0; i < vertices.Count; i++)
        {
            var position = vertices[i].Position;
            if (!lookup.TryGetValue(position, out var point))
            {
                lookup[position] = point = heads.Count;
                heads.Add(-1);
                positions.Add(position * Millimetres);
            }
            pointOf.Add(point);
            nextAt.Add(heads[point]);
            heads[point] = i;
        }
        (firstAt, points) = ([.. heads], [.. positions]);
        fixedPoints = [.. heads.Select(vertex => seams?.Contains(vertices[vertex].Position) ?? false)];
        quadrics = new Quadric[points.Length];
        shading = new Shading[points.Length];
        flatNormals = new Vector3[points.Length];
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
            if (MinNormalCosine(t, normal) > Flat)
                foreach (var point in (ReadOnlySpan<int>)[a, b, c]) KeepFlat(point, cross);
            for (var i = t; i < t + 3; i++) shading[pointOf[indices[i]]].Add(new(vertices[indices[i]].Normal * size, vertices[indices[i]].Light * size, size));
            var d = -Vector3.Dot(normal, points[a]);
            Add(a, normal, d);
            Add(b, normal, d);
            Add(c, normal, d);
            KeepBoundary(a, b, normal);
            KeepBoundary(b, c, normal);
            KeepBoundary(c, a, normal);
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

        // A perpendicular plane at each boundary edge keeps open surfaces from shrinking.
        void KeepBoundary(int from, int to, Vector3 normal)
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

    /// <summary>In place of a step's minimum cosine: only the silhouette counts.</summary>
    public const float ShadowOnly = -1;

    /// <summary>Builds the LOD chain, starting with the mesh itself. Shadow-only LODs come last, whatever their error.</summary>
    /// <param name="hasUv">Only vertices joined by an edge may merge, which preserves UV seams.</param>
    /// <param name="soft">An organic, smooth-shaded mesh such as cloth.</param>
    /// <param name="seams">See <see cref="Mesh.Seams"/>.</param>
    public static LodChain BuildLods(Vertex[] vertices, int[] indices, bool hasUv, bool soft, IReadOnlySet<Vector3>? seams,
        params ReadOnlySpan<(float Error, float MinCosine)> steps)
    {
        var simplifier = new MeshSimplifier(vertices, indices, hasUv, soft, seams, Enumerable.Range(0, vertices.Length));
        var all = new List<int>(indices);
        var lods = new List<MeshLod> { new(0, indices.Length, 0) };
        foreach (var (error, minCosine) in steps)
        {
            var shadowOnly = minCosine == ShadowOnly;
            if (shadowOnly && !lods[^1].ShadowOnly)
            {
                // Start the shadow-only LODs from one with a much smaller error.
                var begin = lods.FindLast(level => level.Error * 4 <= error);
                simplifier = new MeshSimplifier(simplifier.vertices,
                    CollectionsMarshal.AsSpan(all).Slice(begin.First, begin.Count), hasUv, soft, seams, simplifier.origins);
            }
            simplifier.RemoveSmallIslands(error * Millimetres);
            simplifier.CollapseUpTo(error * Millimetres, minCosine);
            if (shadowOnly == lods[^1].ShadowOnly && simplifier.indices.Length > lods[^1].Count * 0.85f
                || !hasUv && simplifier.indices.Length < MinTriangles * 3) continue;
            lods.Add(new(all.Count, simplifier.indices.Length, error, shadowOnly));
            all.AddRange(shadowOnly || hasUv ? simplifier.indices : soft ? simplifier.AverageShading() : simplifier.FlattenNormals());
        }
        return new([.. simplifier.vertices], [.. all], [.. lods], [.. simplifier.origins]);
    }

    /// <param name="minCosine">Between a vertex's old and new normal: shading errors show more than shape errors.</param>
    private void CollapseUpTo(float error, float minCosine)
    {
        var limit = error * error;
        while (true)
        {
            var (touching, starts) = TrianglesByPoint();
            var (costs, collapses) = Candidates(limit);
            Array.Sort(costs, collapses);
            for (var i = 0; i < movedTo.Length; i++) movedTo[i] = i;
            Array.Clear(locked);
            var moved = 0;
            foreach (var (from, to) in collapses)
            {
                if (locked[from] || locked[to]
                    || IsInvalidCollapse(from, to, touching.AsSpan(starts[from], starts[from + 1] - starts[from]), error, minCosine)) continue;
                foreach (var (corner, vertex) in changes) indices[corner] = vertex >= 0 ? vertex : CopyTo(indices[corner], to);
                movedTo[from] = to;
                quadrics[to].Add(quadrics[from]);
                shading[to].Add(shading[from]);
                KeepFlat(to, flatNormals[from]);
                locked[from] = locked[to] = true;
                moved++;
            }
            if (moved == 0) return;
            Rebuild();
            if (moved < indices.Length / 300) return;
        }
    }

    /// <summary>Removes connected components smaller than the error, such as screws seen from afar.</summary>
    private void RemoveSmallIslands(float error)
    {
        var island = new int[points.Length];
        for (var i = 0; i < island.Length; i++) island[i] = i;
        for (var t = 0; t < indices.Length; t += 3)
        {
            var first = IslandOf(pointOf[indices[t]]);
            island[IslandOf(pointOf[indices[t + 1]])] = first;
            island[IslandOf(pointOf[indices[t + 2]])] = first;
        }
        var low = new Vector3[points.Length];
        var high = new Vector3[points.Length];
        Array.Fill(low, new(float.MaxValue));
        Array.Fill(high, new(float.MinValue));
        foreach (var index in indices)
        {
            int point = pointOf[index], root = IslandOf(point);
            (low[root], high[root]) = (Vector3.Min(low[root], points[point]), Vector3.Max(high[root], points[point]));
        }
        var kept = new List<int>(indices.Length);
        for (var t = 0; t < indices.Length; t += 3)
        {
            var root = IslandOf(pointOf[indices[t]]);
            if (Vector3.DistanceSquared(low[root], high[root]) > error * error) kept.AddRange(indices.AsSpan(t, 3));
        }
        if (kept.Count > 0) indices = [.. kept];

        int IslandOf(int point)
        {
            while (island[point] != point) point = island[point] = island[island[point]];
            return point;
        }
    }

    /// <summary>
    /// The current LOD with each vertex shaded like the average of the surface it replaces. Otherwise a survivor from a crease or a ridge would darken or
    /// brighten a whole area.
    /// </summary>
    private int[] AverageShading()
    {
        var result = new int[indices.Length];
        var lookup = new Dictionary<int, int>();
        for (var i = 0; i < result.Length; i++)
        {
            if (lookup.TryGetValue(indices[i], out result[i])) continue;
            var own = vertices[indices[i]];
            var sum = shading[pointOf[indices[i]]];
            if (sum.Area > 0)
            {
                var normal = sum.Normal / sum.Area;
                own = own.WithShading(Vector3.Dot(normal, own.Normal) > 0.3f ? Vector3.Normalize(normal) : own.Normal, sum.Light / sum.Area);
            }
            lookup[indices[i]] = result[i] = Add(own, indices[i]);
        }
        return result;
    }

    /// <summary>The current LOD with face normals on flat faces. Otherwise a simplified rib would keep its bevels' normals and glint at random.</summary>
    private int[] FlattenNormals()
    {
        var result = new int[indices.Length];
        var lookup = new Dictionary<(int, Vector3), int>();
        for (var t = 0; t < result.Length; t += 3)
        {
            indices.AsSpan(t, 3).CopyTo(result.AsSpan(t));
            Vector3 a = points[pointOf[indices[t]]], b = points[pointOf[indices[t + 1]]], c = points[pointOf[indices[t + 2]]],
                faceNormal = Vector3.Normalize(Vector3.Cross(b - a, c - a)), flat = default;
            if (MinNormalCosine(t, faceNormal) > SameLight) continue;
            for (var i = t; i < t + 3; i++)
                if (flatNormals[pointOf[indices[i]]] is var direction && Vector3.Dot(direction, faceNormal) > SameSide * direction.Length())
                    flat = Vector3.Normalize(direction);
            if (flat == default) continue;
            for (var i = t; i < t + 3; i++)
                if (!lookup.TryGetValue((indices[i], flat), out result[i]))
                    lookup[(indices[i], flat)] = result[i] = Add(vertices[indices[i]].WithShading(flat, vertices[indices[i]].Light), indices[i]);
        }
        return result;
    }

    private void KeepFlat(int point, Vector3 direction)
    {
        if (direction.LengthSquared() > flatNormals[point].LengthSquared()) flatNormals[point] = direction;
    }

    /// <summary>The smallest cosine between a face normal and the triangle's vertex normals.</summary>
    private float MinNormalCosine(int triangle, Vector3 faceNormal) => MathF.Min(Vector3.Dot(vertices[indices[triangle]].Normal, faceNormal),
        MathF.Min(Vector3.Dot(vertices[indices[triangle + 1]].Normal, faceNormal), Vector3.Dot(vertices[indices[triangle + 2]].Normal, faceNormal)));

    /// <summary>Adds a vertex at another's position, excluded from later merges.</summary>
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
        var collapses = new List<(int, int)>(indices.Length / 2);
        for (var i = 0; i < indices.Length; i++)
        {
            int a = pointOf[indices[i]], b = pointOf[indices[i % 3 == 2 ? i - 2 : i + 1]];
            if (a >= b) continue; // the neighbouring triangle has the same edge reversed
            float there = fixedPoints[a] ? float.MaxValue : quadrics[a].At(points[b]), back = fixedPoints[b] ? float.MaxValue : quadrics[b].At(points[a]);
            if (MathF.Min(there, back) > limit) continue;
            costs.Add(MathF.Min(there, back));
            collapses.Add(there <= back ? (a, b) : (b, a));
        }
        return ([.. costs], [.. collapses]);
    }

    /// <summary>Whether the collapse would flip a triangle or change its shading too much. If not, its index changes have been recorded.</summary>
    private bool IsInvalidCollapse(int from, int to, ReadOnlySpan<int> triangles, float error, float minCosine)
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
        // A vertex that keeps its own attributes may move no further than the error.
        var near = Vector3.DistanceSquared(points[from], points[to]) < error * error;
        foreach (var triangle in triangles)
        {
            int a = movedTo[pointOf[indices[triangle * 3]]], b = movedTo[pointOf[indices[triangle * 3 + 1]]], c = movedTo[pointOf[indices[triangle * 3 + 2]]];
            if (a == to || b == to || c == to || a == b || b == c || a == c) continue;
            var corner = triangle * 3 + (a == from ? 0 : b == from ? 1 : 2);
            var normal = vertices[indices[corner]].Normal;
            var match = minCosine == ShadowOnly ? BestMatch(indices[corner], to) : FindContinuation(indices[corner], to, minCosine);
            var before = Vector3.Cross(points[b] - points[a], points[c] - points[a]);
            Vector3 a2 = points[a == from ? to : a], b2 = points[b == from ? to : b], c2 = points[c == from ? to : c];
            var after = Vector3.Cross(b2 - a2, c2 - a2);
            if (hardSurface && match >= 0 && minCosine > ShadowOnly && Bulge(after, a2, b2, c2, vertices[match].Normal) > error * MaxBulge) match = -1;
            if (match >= 0 ? minCosine > ShadowOnly && Vector3.Dot(normal, vertices[match].Normal) < minCosine : !near) return true;
            // A sliver's orientation is invisible, and must not block the collapses around it.
            if ((before.Length() > error * error * SliverArea || after.Length() > error * error * SliverArea)
                && (Vector3.Dot(before, after) < (match >= 0 ? 0.25f : MathF.Max(minCosine, 0.25f)) * before.Length() * after.Length()
                || minCosine > ShadowOnly && Vector3.Dot(after, normal) <= 0)) return true;
            changes.Add((corner, match));
        }
        return false;
    }

    /// <summary>How far the surface would rise above a triangle if it were as curved as a vertex normal suggests.</summary>
    private static float Bulge(Vector3 cross, Vector3 a, Vector3 b, Vector3 c, Vector3 normal)
    {
        var size = cross.Length();
        var lean = Vector3.Cross(cross, normal).Length() / MathF.Max(size, 1e-9f);
        return lean * size
            / MathF.Sqrt(MathF.Max(Vector3.DistanceSquared(a, b), MathF.Max(Vector3.DistanceSquared(b, c), Vector3.DistanceSquared(c, a))) + 1e-9f);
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

    /// <summary>The vertex at a point that continues the same smooth surface, or -1.</summary>
    private int FindContinuation(int vertex, int point, float minCosine)
    {
        var best = -1;
        var fit = minCosine;
        Vertex own = vertices[vertex];
        foreach (var (from, to) in joined)
            if (from == vertex) Try(to);
        if (best < 0 && !hasUv)
            for (var other = firstAt[point]; other >= 0; other = nextAt[other]) Try(other);
        return best;

        void Try(int other)
        {
            Vertex there = vertices[other];
            var alike = Vector3.Dot(own.Normal, there.Normal);
            if (alike >= fit && own.BlendsInto(there, hasUv ? SameGroundColor : SameColor, hasUv) && (!hardSurface || MathF.Abs(own.Light - there.Light) <= SameShade))
                (best, fit) = (other, alike);
        }
    }

    /// <summary>A vertex with the same attributes at another point.</summary>
    private int CopyTo(int vertex, int point)
    {
        var moved = vertices[vertex] with { Position = points[point] / Millimetres };
        for (var other = firstAt[point]; other >= 0; other = nextAt[other])
            if (moved.HasSameAttributes(vertices[other])) return other;
        vertices.Add(moved);
        origins.Add(origins[firstAt[point]]);
        pointOf.Add(point);
        nextAt.Add(firstAt[point]);
        return firstAt[point] = vertices.Count - 1;
    }

    /// <summary>The vertex at a point whose normal and colour match best.</summary>
    private int BestMatch(int vertex, int point)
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
