using System.Numerics;
using System.Runtime.CompilerServices;

namespace Tolerance.Engine.Baking;

/// <summary>Triangles sorted into nested boxes, to ask quickly what a ray of light meets.</summary>
internal sealed class TriangleTree
{
    private struct Node
    {
        public Vector3 Min, Max;
        public int First, Count; // a leaf holds triangles; otherwise First is the second child, the first one follows
    }

    private readonly Vector3[] corners; // three to a triangle
    private readonly int[] order;
    private readonly Node[] nodes;
    private int used;

    public TriangleTree(Vector3[] corners)
    {
        this.corners = corners;
        var count = corners.Length / 3;
        order = [.. Enumerable.Range(0, count)];
        nodes = new Node[Math.Max(1, count * 2)];
        var middles = new Vector3[count];
        for (var i = 0; i < count; i++) middles[i] = (corners[i * 3] + corners[i * 3 + 1] + corners[i * 3 + 2]) / 3;
        if (count > 0) Split(0, count, middles);
    }

    /// <summary>The nearest triangle within a distance, or -1.</summary>
    public int Hit(Vector3 from, Vector3 way, ref float distance) => Trace(from, way, ref distance, any: false);

    public bool Blocked(Vector3 from, Vector3 way, float distance) => Trace(from, way, ref distance, any: true) >= 0;

    private int Split(int first, int count, Vector3[] middles)
    {
        var index = used++;
        Vector3 min = new(float.MaxValue), max = new(float.MinValue), low = min, high = max;
        for (var i = first; i < first + count; i++)
        {
            var t = order[i] * 3;
            for (var k = 0; k < 3; k++) (min, max) = (Vector3.Min(min, corners[t + k]), Vector3.Max(max, corners[t + k]));
            (low, high) = (Vector3.Min(low, middles[order[i]]), Vector3.Max(high, middles[order[i]]));
        }
        nodes[index] = new() { Min = min, Max = max, First = first, Count = count };
        var spread = high - low;
        var axis = spread.X > spread.Y && spread.X > spread.Z ? 0 : spread.Y > spread.Z ? 1 : 2;
        if (count <= 4 || spread[axis] < 1e-6f) return index;

        var cut = (low[axis] + high[axis]) / 2;
        int left = first, right = first + count - 1;
        while (left <= right)
            if (middles[order[left]][axis] < cut) left++;
            else (order[left], order[right]) = (order[right--], order[left]);
        if (left == first || left == first + count) left = first + count / 2;
        Split(first, left - first, middles);
        nodes[index].First = Split(left, first + count - left, middles);
        nodes[index].Count = 0;
        return index;
    }

    // Rooms are lit while the player waits, before the runtime would come to improve what it runs.
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    private int Trace(Vector3 from, Vector3 way, ref float distance, bool any)
    {
        var found = -1;
        if (order.Length == 0) return found;
        var inverse = Vector3.One / way;
        Span<int> waiting = stackalloc int[64];
        var count = 1;
        waiting[0] = 0;
        while (count > 0)
        {
            var index = waiting[--count];
            ref readonly var node = ref nodes[index];
            Vector3 a = (node.Min - from) * inverse, b = (node.Max - from) * inverse, near = Vector3.Min(a, b), far = Vector3.Max(a, b);
            var enter = MathF.Max(MathF.Max(near.X, near.Y), MathF.Max(near.Z, 0));
            if (enter > MathF.Min(MathF.Min(far.X, far.Y), MathF.Min(far.Z, distance))) continue;
            if (node.Count == 0)
            {
                waiting[count++] = node.First;
                waiting[count++] = index + 1;
                continue;
            }
            for (var i = node.First; i < node.First + node.Count; i++)
            {
                if (!Crosses(order[i], from, way, ref distance)) continue;
                found = order[i];
                if (any) return found;
            }
        }
        return found;
    }

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    private bool Crosses(int triangle, Vector3 from, Vector3 way, ref float distance)
    {
        Vector3 a = corners[triangle * 3], ab = corners[triangle * 3 + 1] - a, ac = corners[triangle * 3 + 2] - a;
        var p = Vector3.Cross(way, ac);
        var size = Vector3.Dot(ab, p);
        if (MathF.Abs(size) < 1e-12f) return false;
        var s = from - a;
        var u = Vector3.Dot(s, p) / size;
        if (u is < 0 or > 1) return false;
        var q = Vector3.Cross(s, ab);
        var v = Vector3.Dot(way, q) / size;
        if (v < 0 || u + v > 1) return false;
        var t = Vector3.Dot(ac, q) / size;
        if (t < 1e-4f || t >= distance) return false;
        distance = t;
        return true;
    }
}
