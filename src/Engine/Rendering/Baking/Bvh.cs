/*
 * Finds which triangle a ray hits, either the nearest or just any within a distance. The
 * constructor boxes each triangle, then BuildNode divides the range of triangles with Split until
 * a node has up to four parts, and each part becomes a child node or, with four triangles or
 * fewer, a leaf. Splitting reorders only a list of indices, so hits are reported by the caller's
 * own triangle numbers. Trace then walks the finished arrays, which it only reads, with a stack of
 * its own.
 */
using System.Numerics;
using System.Runtime.CompilerServices;
using System.Runtime.Intrinsics;

namespace Tolerance.Engine.Baking;

/// <summary>A four-wide bounding volume hierarchy for ray casts, built with the binned surface area heuristic and traversed with SIMD.</summary>
internal sealed class Bvh
{
    /// <summary>
    /// Width matches the four floats of a Vector128 and is also the most triangles a leaf holds. A
    /// visit to a node pops one stack entry and pushes up to four, so each level adds at most
    /// three: 256 entries last for 85 levels.
    /// </summary>
    private const int Bins = 12, Width = 4, StackSize = 256;

    /// <summary>Four child boxes. A child is a node index, or if negative a leaf: -1 is the first.</summary>
    private struct Node
    {
        /// <summary>
        /// Lane i of each vector belongs to child i, so one pass of arithmetic tests all four
        /// boxes.
        /// </summary>
        public Vector128<float> MinX, MinY, MinZ, MaxX, MaxY, MaxZ;
        public Int4 Children;
    }

    /// <summary>Four triangles as one vertex and two edges each, with their original indices.</summary>
    private struct Leaf
    {
        /// <summary>
        /// A is a corner; B and C are the edges from it to the other two corners. Lanes left unused
        /// stay zero, and their zero edges give a zero determinant, which Trace rejects.
        /// </summary>
        public Vector128<float> AX, AY, AZ, BX, BY, BZ, CX, CY, CZ;
        public Int4 Triangles;
    }

    /// <summary>
    /// Four ints stored inside the struct itself and reached by index, so a node or leaf needs no
    /// array on the heap.
    /// </summary>
    [InlineArray(Width)]
    private struct Int4 { private int first; }

    private readonly Vector3[] vertices;
    /// <summary>
    /// Boxes are indexed by original triangle number. Nodes and leaves cover ranges of order, which
    /// holds those numbers and is the only thing that Split rearranges.
    /// </summary>
    private readonly Bounds[] boxes;
    private readonly int[] order;
    private readonly List<Node> building = [];
    private readonly List<Leaf> leaves = [];
    private readonly Node[] nodes;
    private readonly Leaf[] triangles;

    /// <param name="vertices">Three per triangle.</param>
    public Bvh(Vector3[] vertices)
    {
        this.vertices = vertices;
        order = [.. Enumerable.Range(0, vertices.Length / 3)];
        boxes = new Bounds[order.Length];
        for (var i = 0; i < boxes.Length; i++)
        {
            Vector3 a = vertices[i * 3], b = vertices[i * 3 + 1], c = vertices[i * 3 + 2];
            boxes[i] = new(Vector3.Min(a, Vector3.Min(b, c)), Vector3.Max(a, Vector3.Max(b, c)));
        }
        // With no triangles there is no root, and Trace answers -1 at once.
        if (order.Length > 0) BuildNode(0, order.Length);
        (nodes, triangles) = ([.. building], [.. leaves]);
    }

    /// <summary>The index of the nearest triangle within the distance, or -1.</summary>
    public int ClosestHit(Vector3 origin, Vector3 direction, ref float distance) => Trace(origin, direction, ref distance, any: false);

    /// <summary>
    /// The distance is a copy here, so the shortening done by Trace does not reach the caller.
    /// </summary>
    public bool AnyHit(Vector3 origin, Vector3 direction, float distance) => Trace(origin, direction, ref distance, any: true) >= 0;

    private int BuildNode(int first, int count)
    {
        // The slot is reserved before any child is built, which puts the root at index 0, where
        // Trace starts.
        var index = building.Count;
        building.Add(default);
        // Split the largest range until there are four.
        Span<(int First, int Count)> ranges = [(first, count), default, default, default];
        var used = 1;
        while (used < Width)
        {
            var largest = 0;
            for (var i = 1; i < used; i++) if (ranges[i].Count > ranges[largest].Count) largest = i;
            var (start, length) = ranges[largest];
            // If the largest range fits a leaf, so do the others. With even halves, 6 triangles
            // stop at 3 and 3 and leave two slots unused, while 20 become four ranges of 5, each
            // of which turns into a node of its own.
            if (length <= Width) break;
            var left = Split(start, length);
            (ranges[largest], ranges[used++]) = ((start, left - start), (left, start + length - left));
        }
        var node = new Node();
        for (var i = 0; i < Width; i++)
        {
            // An unused slot is a point that no ray reaches.
            Vector3 min = new(1e30f), max = min;
            if (i < used)
            {
                var box = BoundsOf(ranges[i].First, ranges[i].Count);
                (min, max) = (box.Min, box.Max);
                node.Children[i] = ranges[i].Count > Width ? BuildNode(ranges[i].First, ranges[i].Count) : AddLeaf(ranges[i].First, ranges[i].Count);
            }
            (node.MinX, node.MinY, node.MinZ) = (node.MinX.WithElement(i, min.X), node.MinY.WithElement(i, min.Y), node.MinZ.WithElement(i, min.Z));
            (node.MaxX, node.MaxY, node.MaxZ) = (node.MaxX.WithElement(i, max.X), node.MaxY.WithElement(i, max.Y), node.MaxZ.WithElement(i, max.Z));
        }
        // Stored only now, because the list hands out structs by copy and the recursion above has
        // been adding to it.
        building[index] = node;
        return index;
    }

    private int AddLeaf(int first, int count)
    {
        var leaf = new Leaf();
        for (var i = 0; i < count; i++)
        {
            var triangle = leaf.Triangles[i] = order[first + i];
            Vector3 a = vertices[triangle * 3], b = vertices[triangle * 3 + 1] - a, c = vertices[triangle * 3 + 2] - a;
            (leaf.AX, leaf.AY, leaf.AZ) = (leaf.AX.WithElement(i, a.X), leaf.AY.WithElement(i, a.Y), leaf.AZ.WithElement(i, a.Z));
            (leaf.BX, leaf.BY, leaf.BZ) = (leaf.BX.WithElement(i, b.X), leaf.BY.WithElement(i, b.Y), leaf.BZ.WithElement(i, b.Z));
            (leaf.CX, leaf.CY, leaf.CZ) = (leaf.CX.WithElement(i, c.X), leaf.CY.WithElement(i, c.Y), leaf.CZ.WithElement(i, c.Z));
        }
        leaves.Add(leaf);
        // Counted after the add, so the first leaf gives -1 and the third -3. Zero never comes
        // out; it would mean the root node.
        return -leaves.Count;
    }

    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    private Bounds BoundsOf(int first, int count)
    {
        // The range must hold at least one triangle, as its first box is the starting value.
        var all = boxes[order[first]];
        for (var i = first + 1; i < first + count; i++) all = new(Vector3.Min(all.Min, boxes[order[i]].Min), Vector3.Max(all.Max, boxes[order[i]].Max));
        return all;
    }

    /// <summary>Partitions a range of triangles and returns where the second half starts.</summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    private int Split(int first, int count)
    {
        Vector3 low = new(float.MaxValue), high = new(float.MinValue);
        for (var i = first; i < first + count; i++)
        {
            var centroid = boxes[order[i]].Center;
            (low, high) = (Vector3.Min(low, centroid), Vector3.Max(high, centroid));
        }
        var extent = high - low;
        // The longest axis wins: 2, 5, 3 gives Y. Ties fall to the later axis, so a cube gives Z.
        var axis = extent.X > extent.Y && extent.X > extent.Z ? 0 : extent.Y > extent.Z ? 1 : 2;
        // The centres all but coincide, so no plane divides them and the scale below would divide
        // by almost nothing. Halving by count still makes progress.
        if (extent[axis] < 1e-6f) return first + count / 2;

        // The factor just under one keeps the farthest centre in the last bin: it lands at 11.9988
        // and so in bin 11, where exactly 12 would be out of range.
        var scale = Bins / extent[axis] * 0.9999f;
        var cut = BestSplit(first, count, axis, low[axis], scale);
        int left = first, right = first + count - 1;
        // Partitions in place with the same bin formula as BestSplit, so the halves match the
        // costs it compared. A triangle swapped in from the right is not yet tested, so left stays
        // where it is for the next turn.
        while (left <= right)
            if ((int)((boxes[order[left]].Center[axis] - low[axis]) * scale) < cut) left++;
            else (order[left], order[right]) = (order[right--], order[left]);
        // Neither half may be empty, or BuildNode would be given the same range again without end.
        return left == first || left == first + count ? first + count / 2 : left;
    }

    /// <summary>The bin boundary with the lowest surface area heuristic cost.</summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    private int BestSplit(int first, int count, int axis, float start, float scale)
    {
        Span<Vector3> min = stackalloc Vector3[Bins], max = stackalloc Vector3[Bins];
        Span<int> counts = stackalloc int[Bins];
        Span<float> leftCosts = stackalloc float[Bins];
        // Inverted bounds, so that the first box put into a bin replaces them whole.
        min.Fill(new(float.MaxValue));
        max.Fill(new(float.MinValue));
        counts.Clear();
        for (var i = first; i < first + count; i++)
        {
            ref readonly var box = ref boxes[order[i]];
            var bin = (int)((box.Center[axis] - start) * scale);
            (min[bin], max[bin]) = (Vector3.Min(min[bin], box.Min), Vector3.Max(max[bin], box.Max));
            counts[bin]++;
        }
        Vector3 low = new(float.MaxValue), high = new(float.MinValue);
        // A boundary i puts bins 0 to i - 1 on the left, and leftCosts[i] is their cost. Only 1 to
        // 11 leave bins on both sides, so this loop stops one bin early.
        for (int i = 0, sum = 0; i < Bins - 1; i++)
        {
            (low, high, sum) = (Vector3.Min(low, min[i]), Vector3.Max(high, max[i]), sum + counts[i]);
            leftCosts[i + 1] = Cost(low, high, sum);
        }
        var (best, minCost) = (Bins / 2, float.MaxValue);
        (low, high) = (new(float.MaxValue), new(float.MinValue));
        // The sweep from the other end adds the cost of bins i to 11, so each boundary is priced
        // without going through the triangles again. On equal costs the higher boundary stays.
        for (int i = Bins - 1, sum = 0; i > 0; i--)
        {
            (low, high, sum) = (Vector3.Min(low, min[i]), Vector3.Max(high, max[i]), sum + counts[i]);
            var cost = leftCosts[i] + Cost(low, high, sum);
            if (cost < minCost) (best, minCost) = (i, cost);
        }
        return best;

        static float Cost(Vector3 low, Vector3 high, int count)
        {
            // Without boxes the bounds are still inverted; their product would be infinite, and
            // infinity times zero is not a number, which would spoil the comparisons.
            if (count == 0) return 0;
            var size = high - low;
            // Half the surface area times the count: a box of 2 by 1 by 1 with 3 triangles costs 5
            // * 3 = 15. Factors common to all boundaries are left out, since costs are only
            // compared with each other.
            return (size.X * size.Y + size.Y * size.Z + size.Z * size.X) * count;
        }
    }

    /// <summary>
    /// Distances are in multiples of the direction's length, so they are metres only for a unit
    /// direction in metres. The stack is not zeroed on entry, so only entries below count may be
    /// read.
    /// </summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization), SkipLocalsInit]
    private int Trace(Vector3 origin, Vector3 direction, ref float distance, bool any)
    {
        var found = -1;
        if (nodes.Length == 0) return found;
        Vector128<float> originX = Vector128.Create(origin.X), originY = Vector128.Create(origin.Y), originZ = Vector128.Create(origin.Z);
        Vector128<float> dirX = Vector128.Create(direction.X), dirY = Vector128.Create(direction.Y), dirZ = Vector128.Create(direction.Z);
        // A zero component gives an infinite inverse. Between the two planes of that axis the slab
        // then runs from minus to plus infinity and sets no limit; outside them both ends have the
        // same sign and the box is missed.
        Vector128<float> invX = Vector128.Create(1 / direction.X), invY = Vector128.Create(1 / direction.Y), invZ = Vector128.Create(1 / direction.Z);
        Span<(int Child, float Enter)> stack = stackalloc (int, float)[StackSize];
        stack[0] = (0, 0);
        var count = 1;
        while (count > 0)
        {
            var (child, entry) = stack[--count];
            // A nearer hit may have been found since this entry was pushed.
            if (entry > distance) continue;
            if (child >= 0)
            {
                ref readonly var node = ref nodes[child];
                Vector128<float> x1 = (node.MinX - originX) * invX, x2 = (node.MaxX - originX) * invX;
                Vector128<float> y1 = (node.MinY - originY) * invY, y2 = (node.MaxY - originY) * invY;
                Vector128<float> z1 = (node.MinZ - originZ) * invZ, z2 = (node.MaxZ - originZ) * invZ;
                // Entry is held at zero or more, so a box around the origin counts as entered at
                // once. Exit is held to the current distance, which drops boxes beyond the best
                // hit so far.
                var enter = Vector128.MaxNative(
                    Vector128.MaxNative(Vector128.MinNative(x1, x2), Vector128.MinNative(y1, y2)),
                    Vector128.MaxNative(Vector128.MinNative(z1, z2), Vector128<float>.Zero));
                var exit = Vector128.MinNative(
                    Vector128.MinNative(Vector128.MaxNative(x1, x2), Vector128.MaxNative(y1, y2)),
                    Vector128.MinNative(Vector128.MaxNative(z1, z2), Vector128.Create(distance)));
                // Push the nearest child last, so that it is visited first.
                var first = count;
                // Each turn takes the lowest set bit and clears it: 1011 visits lanes 0, 1 and 3.
                for (var hits = Vector128.LessThanOrEqual(enter, exit).ExtractMostSignificantBits(); hits != 0; hits &= hits - 1)
                {
                    var i = BitOperations.TrailingZeroCount(hits);
                    var at = enter.GetElement(i);
                    var slot = count++;
                    // An insertion sort that stops at first, so entries of earlier nodes stay put.
                    // Entries at 5, 2 and 7 end up as 7, 5, 2, with 2 on top.
                    for (; slot > first && stack[slot - 1].Enter < at; slot--) stack[slot] = stack[slot - 1];
                    stack[slot] = (node.Children[i], at);
                }
                continue;
            }

            ref readonly var leaf = ref triangles[-1 - child];
            // The Möller–Trumbore test on four triangles at once: u and v are the hit's weights
            // along edges B and C, and t is its distance.
            Vector128<float> pX = dirY * leaf.CZ - dirZ * leaf.CY, pY = dirZ * leaf.CX - dirX * leaf.CZ, pZ = dirX * leaf.CY - dirY * leaf.CX;
            var det = leaf.BX * pX + leaf.BY * pY + leaf.BZ * pZ;
            var invDet = Vector128<float>.One / det;
            Vector128<float> sX = originX - leaf.AX, sY = originY - leaf.AY, sZ = originZ - leaf.AZ;
            var u = (sX * pX + sY * pY + sZ * pZ) * invDet;
            Vector128<float> qX = sY * leaf.BZ - sZ * leaf.BY, qY = sZ * leaf.BX - sX * leaf.BZ, qZ = sX * leaf.BY - sY * leaf.BX;
            var v = (dirX * qX + dirY * qY + dirZ * qZ) * invDet;
            var t = (leaf.CX * qX + leaf.CY * qY + leaf.CZ * qZ) * invDet;
            // Inside means u and v are not negative and sum to at most one. The lower limit on t
            // keeps a ray that starts on a triangle from hitting it there. The determinant is
            // compared without its sign, so both faces count, and rays parallel to the triangle
            // drop out along with their useless quotients.
            var crossed = Vector128.GreaterThanOrEqual(Vector128.MinNative(u, v), Vector128<float>.Zero)
                & Vector128.LessThanOrEqual(u + v, Vector128<float>.One)
                & Vector128.GreaterThanOrEqual(t, Vector128.Create(1e-4f)) & Vector128.LessThan(t, Vector128.Create(distance))
                & Vector128.GreaterThan(Vector128.Abs(det), Vector128.Create(1e-12f));
            for (var hits = crossed.ExtractMostSignificantBits(); hits != 0; hits &= hits - 1)
            {
                var i = BitOperations.TrailingZeroCount(hits);
                // The mask was made with the old distance. If lanes at 4 and 6 both passed for a
                // distance of 10, the first sets it to 4 and the second must be skipped.
                if (t.GetElement(i) >= distance) continue;
                (distance, found) = (t.GetElement(i), leaf.Triangles[i]);
                if (any) return found;
            }
        }
        return found;
    }
}
