using System.Numerics;
using System.Runtime.CompilerServices;
using System.Runtime.Intrinsics;

namespace Tolerance.Engine.Baking;

/// <summary>
/// Triangles sorted into nested boxes, to ask quickly what a ray of light meets. Every box holds up to four smaller ones or four triangles,
/// which the processor tries all at once.
/// </summary>
internal sealed class TriangleTree
{
    private const int Slices = 12, Wide = 4, Deepest = 256;

    /// <summary>Four boxes. What is in them: another node, or if negative the triangles -1, -2 and so on.</summary>
    private struct Node
    {
        public Vector128<float> MinX, MinY, MinZ, MaxX, MaxY, MaxZ;
        public Four Inside;
    }

    /// <summary>Four triangles: a corner of each, the two sides that leave it, and which one it was when handed in.</summary>
    private struct Leaf
    {
        public Vector128<float> AX, AY, AZ, BX, BY, BZ, CX, CY, CZ;
        public Four Numbers;
    }

    [InlineArray(Wide)]
    private struct Four { private int first; }

    private readonly Vector3[] corners;
    private readonly Bounds[] boxes;
    private readonly int[] order;
    private readonly List<Node> growing = [];
    private readonly List<Leaf> leaves = [];
    private readonly Node[] nodes;
    private readonly Leaf[] triangles;

    /// <param name="corners">Three to a triangle.</param>
    public TriangleTree(Vector3[] corners)
    {
        this.corners = corners;
        order = [.. Enumerable.Range(0, corners.Length / 3)];
        boxes = new Bounds[order.Length];
        for (var i = 0; i < boxes.Length; i++)
        {
            Vector3 a = corners[i * 3], b = corners[i * 3 + 1], c = corners[i * 3 + 2];
            boxes[i] = new(Vector3.Min(a, Vector3.Min(b, c)), Vector3.Max(a, Vector3.Max(b, c)));
        }
        if (order.Length > 0) Grow(0, order.Length);
        (nodes, triangles) = ([.. growing], [.. leaves]);
    }

    /// <summary>The nearest triangle within a distance, or -1.</summary>
    public int Hit(Vector3 from, Vector3 way, ref float distance) => Trace(from, way, ref distance, any: false);

    public bool Blocked(Vector3 from, Vector3 way, float distance) => Trace(from, way, ref distance, any: true) >= 0;

    private int Grow(int first, int count)
    {
        var index = growing.Count;
        growing.Add(default);
        // Halves the largest box until there are four.
        Span<(int First, int Count)> parts = [(first, count), default, default, default];
        var used = 1;
        while (used < Wide)
        {
            var largest = 0;
            for (var i = 1; i < used; i++) if (parts[i].Count > parts[largest].Count) largest = i;
            var (start, length) = parts[largest];
            if (length <= Wide) break;
            var left = Split(start, length);
            (parts[largest], parts[used++]) = ((start, left - start), (left, start + length - left));
        }
        var node = new Node();
        for (var i = 0; i < Wide; i++)
        {
            // An empty place is a point that no ray reaches.
            Vector3 min = new(1e30f), max = min;
            if (i < used)
            {
                var box = Around(parts[i].First, parts[i].Count);
                (min, max) = (box.Min, box.Max);
                node.Inside[i] = parts[i].Count > Wide ? Grow(parts[i].First, parts[i].Count) : AddLeaf(parts[i].First, parts[i].Count);
            }
            (node.MinX, node.MinY, node.MinZ) = (node.MinX.WithElement(i, min.X), node.MinY.WithElement(i, min.Y), node.MinZ.WithElement(i, min.Z));
            (node.MaxX, node.MaxY, node.MaxZ) = (node.MaxX.WithElement(i, max.X), node.MaxY.WithElement(i, max.Y), node.MaxZ.WithElement(i, max.Z));
        }
        growing[index] = node;
        return index;
    }

    private int AddLeaf(int first, int count)
    {
        var leaf = new Leaf();
        for (var i = 0; i < count; i++)
        {
            var number = leaf.Numbers[i] = order[first + i];
            Vector3 a = corners[number * 3], b = corners[number * 3 + 1] - a, c = corners[number * 3 + 2] - a;
            (leaf.AX, leaf.AY, leaf.AZ) = (leaf.AX.WithElement(i, a.X), leaf.AY.WithElement(i, a.Y), leaf.AZ.WithElement(i, a.Z));
            (leaf.BX, leaf.BY, leaf.BZ) = (leaf.BX.WithElement(i, b.X), leaf.BY.WithElement(i, b.Y), leaf.BZ.WithElement(i, b.Z));
            (leaf.CX, leaf.CY, leaf.CZ) = (leaf.CX.WithElement(i, c.X), leaf.CY.WithElement(i, c.Y), leaf.CZ.WithElement(i, c.Z));
        }
        leaves.Add(leaf);
        return -leaves.Count;
    }

    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    private Bounds Around(int first, int count)
    {
        var all = boxes[order[first]];
        for (var i = first + 1; i < first + count; i++) all = new(Vector3.Min(all.Min, boxes[order[i]].Min), Vector3.Max(all.Max, boxes[order[i]].Max));
        return all;
    }

    /// <summary>Sorts a stretch of the order into two, and tells where the second begins.</summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    private int Split(int first, int count)
    {
        Vector3 low = new(float.MaxValue), high = new(float.MinValue);
        for (var i = first; i < first + count; i++)
        {
            var middle = boxes[order[i]].Center;
            (low, high) = (Vector3.Min(low, middle), Vector3.Max(high, middle));
        }
        var spread = high - low;
        var axis = spread.X > spread.Y && spread.X > spread.Z ? 0 : spread.Y > spread.Z ? 1 : 2;
        if (spread[axis] < 1e-6f) return first + count / 2;

        var scale = Slices / spread[axis] * 0.9999f;
        var cut = BestCut(first, count, axis, low[axis], scale);
        int left = first, right = first + count - 1;
        while (left <= right)
            if ((int)((boxes[order[left]].Center[axis] - low[axis]) * scale) < cut) left++;
            else (order[left], order[right]) = (order[right--], order[left]);
        return left == first || left == first + count ? first + count / 2 : left;
    }

    /// <summary>The slice before which to cut, so that rays meet as few triangles as possible: their chance to meet a box grows with its surface.</summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    private int BestCut(int first, int count, int axis, float start, float scale)
    {
        Span<Vector3> min = stackalloc Vector3[Slices], max = stackalloc Vector3[Slices];
        Span<int> counts = stackalloc int[Slices];
        Span<float> before = stackalloc float[Slices];
        min.Fill(new(float.MaxValue));
        max.Fill(new(float.MinValue));
        counts.Clear();
        for (var i = first; i < first + count; i++)
        {
            ref readonly var box = ref boxes[order[i]];
            var slice = (int)((box.Center[axis] - start) * scale);
            (min[slice], max[slice]) = (Vector3.Min(min[slice], box.Min), Vector3.Max(max[slice], box.Max));
            counts[slice]++;
        }
        Vector3 low = new(float.MaxValue), high = new(float.MinValue);
        for (int i = 0, sum = 0; i < Slices - 1; i++)
        {
            (low, high, sum) = (Vector3.Min(low, min[i]), Vector3.Max(high, max[i]), sum + counts[i]);
            before[i + 1] = Cost(low, high, sum);
        }
        var (best, least) = (Slices / 2, float.MaxValue);
        (low, high) = (new(float.MaxValue), new(float.MinValue));
        for (int i = Slices - 1, sum = 0; i > 0; i--)
        {
            (low, high, sum) = (Vector3.Min(low, min[i]), Vector3.Max(high, max[i]), sum + counts[i]);
            var cost = before[i] + Cost(low, high, sum);
            if (cost < least) (best, least) = (i, cost);
        }
        return best;

        static float Cost(Vector3 low, Vector3 high, int count)
        {
            if (count == 0) return 0;
            var size = high - low;
            return (size.X * size.Y + size.Y * size.Z + size.Z * size.X) * count;
        }
    }

    [MethodImpl(MethodImplOptions.AggressiveOptimization), SkipLocalsInit]
    private int Trace(Vector3 from, Vector3 way, ref float distance, bool any)
    {
        var found = -1;
        if (nodes.Length == 0) return found;
        Vector128<float> fromX = Vector128.Create(from.X), fromY = Vector128.Create(from.Y), fromZ = Vector128.Create(from.Z);
        Vector128<float> wayX = Vector128.Create(way.X), wayY = Vector128.Create(way.Y), wayZ = Vector128.Create(way.Z);
        Vector128<float> perX = Vector128.Create(1 / way.X), perY = Vector128.Create(1 / way.Y), perZ = Vector128.Create(1 / way.Z);
        Span<(int Inside, float Enter)> waiting = stackalloc (int, float)[Deepest];
        waiting[0] = (0, 0);
        var count = 1;
        while (count > 0)
        {
            var (inside, begins) = waiting[--count];
            if (begins > distance) continue;
            if (inside >= 0)
            {
                ref readonly var node = ref nodes[inside];
                Vector128<float> x1 = (node.MinX - fromX) * perX, x2 = (node.MaxX - fromX) * perX;
                Vector128<float> y1 = (node.MinY - fromY) * perY, y2 = (node.MaxY - fromY) * perY;
                Vector128<float> z1 = (node.MinZ - fromZ) * perZ, z2 = (node.MaxZ - fromZ) * perZ;
                var enter = Vector128.MaxNative(
                    Vector128.MaxNative(Vector128.MinNative(x1, x2), Vector128.MinNative(y1, y2)),
                    Vector128.MaxNative(Vector128.MinNative(z1, z2), Vector128<float>.Zero));
                var leave = Vector128.MinNative(
                    Vector128.MinNative(Vector128.MaxNative(x1, x2), Vector128.MaxNative(y1, y2)),
                    Vector128.MinNative(Vector128.MaxNative(z1, z2), Vector128.Create(distance)));
                // The nearest box is put down last, to be looked into first.
                var first = count;
                for (var hits = Vector128.LessThanOrEqual(enter, leave).ExtractMostSignificantBits(); hits != 0; hits &= hits - 1)
                {
                    var i = BitOperations.TrailingZeroCount(hits);
                    var at = enter.GetElement(i);
                    var place = count++;
                    for (; place > first && waiting[place - 1].Enter < at; place--) waiting[place] = waiting[place - 1];
                    waiting[place] = (node.Inside[i], at);
                }
                continue;
            }

            ref readonly var leaf = ref triangles[-1 - inside];
            Vector128<float> pX = wayY * leaf.CZ - wayZ * leaf.CY, pY = wayZ * leaf.CX - wayX * leaf.CZ, pZ = wayX * leaf.CY - wayY * leaf.CX;
            var size = leaf.BX * pX + leaf.BY * pY + leaf.BZ * pZ;
            var per = Vector128<float>.One / size;
            Vector128<float> sX = fromX - leaf.AX, sY = fromY - leaf.AY, sZ = fromZ - leaf.AZ;
            var u = (sX * pX + sY * pY + sZ * pZ) * per;
            Vector128<float> qX = sY * leaf.BZ - sZ * leaf.BY, qY = sZ * leaf.BX - sX * leaf.BZ, qZ = sX * leaf.BY - sY * leaf.BX;
            var v = (wayX * qX + wayY * qY + wayZ * qZ) * per;
            var t = (leaf.CX * qX + leaf.CY * qY + leaf.CZ * qZ) * per;
            var crossed = Vector128.GreaterThanOrEqual(Vector128.MinNative(u, v), Vector128<float>.Zero)
                & Vector128.LessThanOrEqual(u + v, Vector128<float>.One)
                & Vector128.GreaterThanOrEqual(t, Vector128.Create(1e-4f)) & Vector128.LessThan(t, Vector128.Create(distance))
                & Vector128.GreaterThan(Vector128.Abs(size), Vector128.Create(1e-12f));
            for (var hits = crossed.ExtractMostSignificantBits(); hits != 0; hits &= hits - 1)
            {
                var i = BitOperations.TrailingZeroCount(hits);
                if (t.GetElement(i) >= distance) continue;
                (distance, found) = (t.GetElement(i), leaf.Numbers[i]);
                if (any) return found;
            }
        }
        return found;
    }
}
