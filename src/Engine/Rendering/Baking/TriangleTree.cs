using System.Numerics;
using System.Runtime.CompilerServices;

namespace Tolerance.Engine.Baking;

/// <summary>Triangles sorted into nested boxes, to ask quickly what a ray of light meets.</summary>
internal sealed class TriangleTree
{
    private const int Slices = 12, LeafSize = 4;

    private struct Node
    {
        public Vector3 Min, Max;
        public int First, Count; // a leaf holds triangles; otherwise First is the second child, the first one follows
    }

    /// <summary>A corner and the two sides that leave it.</summary>
    private readonly record struct Triangle(Vector3 A, Vector3 AB, Vector3 AC);

    private readonly Triangle[] triangles; // in the order of the leaves
    private readonly int[] order;          // which of the triangles handed in each of them was
    private readonly Node[] nodes;
    private int used;

    /// <param name="corners">Three to a triangle.</param>
    public TriangleTree(Vector3[] corners)
    {
        var count = corners.Length / 3;
        order = [.. Enumerable.Range(0, count)];
        nodes = new Node[Math.Max(1, count * 2)];
        var boxes = new Bounds[count];
        for (var i = 0; i < count; i++)
        {
            Vector3 a = corners[i * 3], b = corners[i * 3 + 1], c = corners[i * 3 + 2];
            boxes[i] = new(Vector3.Min(a, Vector3.Min(b, c)), Vector3.Max(a, Vector3.Max(b, c)));
        }
        if (count > 0) Split(0, count, boxes);
        triangles = Array.ConvertAll(order, i => new Triangle(corners[i * 3], corners[i * 3 + 1] - corners[i * 3], corners[i * 3 + 2] - corners[i * 3]));
    }

    /// <summary>The nearest triangle within a distance, or -1.</summary>
    public int Hit(Vector3 from, Vector3 way, ref float distance) => Trace(from, way, ref distance, any: false);

    public bool Blocked(Vector3 from, Vector3 way, float distance) => Trace(from, way, ref distance, any: true) >= 0;

    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    private int Split(int first, int count, Bounds[] boxes)
    {
        var index = used++;
        Vector3 min = new(float.MaxValue), max = new(float.MinValue), low = min, high = max;
        for (var i = first; i < first + count; i++)
        {
            ref readonly var box = ref boxes[order[i]];
            (min, max) = (Vector3.Min(min, box.Min), Vector3.Max(max, box.Max));
            var middle = box.Center;
            (low, high) = (Vector3.Min(low, middle), Vector3.Max(high, middle));
        }
        nodes[index] = new() { Min = min, Max = max, First = first, Count = count };
        var spread = high - low;
        var axis = spread.X > spread.Y && spread.X > spread.Z ? 0 : spread.Y > spread.Z ? 1 : 2;
        if (count <= LeafSize || spread[axis] < 1e-6f) return index;

        var scale = Slices / spread[axis] * 0.9999f;
        var cut = BestCut(first, count, boxes, axis, low[axis], scale);
        int left = first, right = first + count - 1;
        while (left <= right)
            if ((int)((boxes[order[left]].Center[axis] - low[axis]) * scale) < cut) left++;
            else (order[left], order[right]) = (order[right--], order[left]);
        if (left == first || left == first + count) left = first + count / 2;
        Split(first, left - first, boxes);
        nodes[index].First = Split(left, first + count - left, boxes);
        nodes[index].Count = 0;
        return index;
    }

    /// <summary>The slice before which to cut, so that rays meet as few triangles as possible: their chance to meet a box grows with its surface.</summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    private int BestCut(int first, int count, Bounds[] boxes, int axis, float start, float scale)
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

    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    private int Trace(Vector3 from, Vector3 way, ref float distance, bool any)
    {
        var found = -1;
        if (triangles.Length == 0) return found;
        var inverse = Vector3.One / way;
        Span<(int Node, float Enter)> waiting = stackalloc (int, float)[64];
        var count = 0;
        var index = 0;
        if (Enter(0, from, inverse, distance) == float.MaxValue) return found;
        while (true)
        {
            ref readonly var node = ref nodes[index];
            if (node.Count == 0)
            {
                int near = index + 1, far = node.First;
                float nearEnter = Enter(near, from, inverse, distance), farEnter = Enter(far, from, inverse, distance);
                if (farEnter < nearEnter) (near, far, nearEnter, farEnter) = (far, near, farEnter, nearEnter);
                if (farEnter < float.MaxValue) waiting[count++] = (far, farEnter);
                if (nearEnter < float.MaxValue) { index = near; continue; }
            }
            else
            {
                for (var i = node.First; i < node.First + node.Count; i++)
                {
                    if (!Crosses(triangles[i], from, way, ref distance)) continue;
                    found = order[i];
                    if (any) return found;
                }
            }
            do
            {
                if (count == 0) return found;
                index = waiting[--count].Node;
            }
            while (waiting[count].Enter > distance);
        }
    }

    /// <summary>How far along a ray its way through a box begins; the largest number if it misses the box.</summary>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    private float Enter(int index, Vector3 from, Vector3 inverse, float distance)
    {
        ref readonly var node = ref nodes[index];
        Vector3 a = (node.Min - from) * inverse, b = (node.Max - from) * inverse, near = Vector3.MinNative(a, b), far = Vector3.MaxNative(a, b);
        var enter = MathF.Max(MathF.Max(near.X, near.Y), MathF.Max(near.Z, 0));
        return enter > MathF.Min(MathF.Min(far.X, far.Y), MathF.Min(far.Z, distance)) ? float.MaxValue : enter;
    }

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    private static bool Crosses(in Triangle triangle, Vector3 from, Vector3 way, ref float distance)
    {
        var p = Vector3.Cross(way, triangle.AC);
        var size = Vector3.Dot(triangle.AB, p);
        if (MathF.Abs(size) < 1e-12f) return false;
        var s = from - triangle.A;
        var u = Vector3.Dot(s, p) / size;
        if (u is < 0 or > 1) return false;
        var q = Vector3.Cross(s, triangle.AB);
        var v = Vector3.Dot(way, q) / size;
        if (v < 0 || u + v > 1) return false;
        var t = Vector3.Dot(triangle.AC, q) / size;
        if (t < 1e-4f || t >= distance) return false;
        distance = t;
        return true;
    }
}
