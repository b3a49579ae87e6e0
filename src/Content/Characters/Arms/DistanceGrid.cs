using System.Numerics;
using System.Runtime.CompilerServices;
using System.Runtime.Intrinsics;
using Tolerance.Engine;

namespace Tolerance.Content.Characters.Arms;

// Skips tiered compilation: the grid is built in one burst while the player waits, and would finish before the JIT optimised it.
/// <summary>An unsigned distance grid of the meshes near a hand, for finger collision tests.</summary>
internal sealed class DistanceGrid
{
    private const float Cell = 0.004f, SampleSpacing = 0.003f;
    private const int Reach = 6; // radius in cells that a sample updates

    private readonly Bounds area;
    private readonly int wide, high, deep;
    /// <summary>Row stride in cells, padded because rows are written eight at a time.</summary>
    private readonly int stride;
    private readonly float[] squaredDistances; // squared distances, in cells
    private readonly bool[] sampled;

    /// <summary>Above this height all counts as solid: it keeps fingers out of the sight picture.</summary>
    public float Ceiling = float.MaxValue;

    private DistanceGrid(Bounds area)
    {
        this.area = area;
        (wide, high, deep) = ((int)(area.Size.X / Cell) + 2, (int)(area.Size.Y / Cell) + 2, (int)(area.Size.Z / Cell) + 2);
        stride = wide + Vector256<float>.Count;
        squaredDistances = new float[stride * high * deep];
        Array.Fill(squaredDistances, Reach * Reach);
        sampled = new bool[squaredDistances.Length];
    }

    /// <param name="frame">The space of the grid and its queries.</param>
    /// <param name="without">A piece to leave out, such as a removable magazine.</param>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    public static DistanceGrid Of(Transform model, Transform frame, Bounds area, Transform? without = null)
    {
        var grid = new DistanceGrid(area);
        var into = frame.worldToLocal;
        foreach (var renderer in model.sceneObject.GetComponentsInChildren<MeshRenderer>())
        {
            if (renderer.mesh is not { } mesh || !renderer.castShadows || without is not null && renderer.transform.IsChildOf(without)) continue;
            var position = renderer.transform.localToWorld * into;
            var size = mesh.bounds.Transform(position);
            if (!Overlaps(size.Min, size.Max, area)) continue;
            var vertices = mesh.Vertices;
            var order = mesh.Indices;
            for (var i = 0; i < order.Length; i += 3)
            {
                Vector3 a = Vector3.Transform(vertices[order[i]].Position, position), b = Vector3.Transform(vertices[order[i + 1]].Position, position),
                    c = Vector3.Transform(vertices[order[i + 2]].Position, position);
                if (Overlaps(Vector3.Min(a, Vector3.Min(b, c)), Vector3.Max(a, Vector3.Max(b, c)), area)) grid.Add(a, b, c);
            }
        }
        return grid;
    }

    private static bool Overlaps(Vector3 low, Vector3 high, Bounds area) =>
        low.X <= area.Max.X && low.Y <= area.Max.Y && low.Z <= area.Max.Z && high.X >= area.Min.X && high.Y >= area.Min.Y && high.Z >= area.Min.Z;

    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    private void Add(Vector3 a, Vector3 b, Vector3 c)
    {
        // Samples in rows parallel to the shortest edge, so that a barrel's long slivers need few points per row.
        float ab = Vector3.DistanceSquared(a, b), bc = Vector3.DistanceSquared(b, c), ca = Vector3.DistanceSquared(c, a);
        if (ab < bc && ab < ca) (a, b, c, ab, bc, ca) = (c, a, b, ca, ab, bc);
        else if (ca < bc) (a, b, c, ab, bc, ca) = (b, c, a, bc, ca, ab);
        int rows = (int)(MathF.Sqrt(MathF.Max(ab, ca)) / SampleSpacing) + 1;
        Vector3 alongB = (b - a) / rows, alongC = (c - a) / rows;
        float widening = MathF.Sqrt(bc) / SampleSpacing / rows;
        for (int i = 0; i <= rows; i++)
        {
            Vector3 from = a + alongB * i, to = a + alongC * i;
            if (!Overlaps(Vector3.Min(from, to), Vector3.Max(from, to), area)) continue;
            int count = (int)(widening * i) + 1;
            Vector3 step = (to - from) / count;
            for (int k = 0; k <= count; k++) Add(from + step * k);
        }
    }

    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    private void Add(Vector3 point)
    {
        var p = (point - area.Min) / Cell;
        // One sample per cell is precise enough for fingers.
        if (p.X < 0 || p.Y < 0 || p.Z < 0 || p.X >= wide || p.Y >= high || p.Z >= deep) return;
        ref var seen = ref sampled[((int)p.Z * high + (int)p.Y) * stride + (int)p.X];
        if (seen) return;
        seen = true;
        int x0 = Math.Max((int)p.X - Reach + 1, 0), x1 = Math.Min((int)p.X + Reach, wide - 1), y0 = Math.Max((int)p.Y - Reach + 1, 0),
            y1 = Math.Min((int)p.Y + Reach, high - 1), z0 = Math.Max((int)p.Z - Reach + 1, 0), z1 = Math.Min((int)p.Z + Reach, deep - 1);
        for (var z = z0; z <= z1; z++)
            for (var y = y0; y <= y1; y++)
            {
                float beside = (z - p.Z) * (z - p.Z) + (y - p.Y) * (y - p.Y);
                if (beside >= Reach * Reach) continue;
                ref var cells = ref squaredDistances[(z * high + y) * stride];
                for (var x = x0; x <= x1; x += Vector256<float>.Count)
                {
                    var away = Vector256.Create(x - p.X) + Vector256.Create(0f, 1, 2, 3, 4, 5, 6, 7);
                    Vector256.Min(away * away + Vector256.Create(beside), Vector256.LoadUnsafe(ref cells, (nuint)x)).StoreUnsafe(ref cells, (nuint)x);
                }
            }
    }

    /// <summary>Whether a sphere overlaps any surface.</summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    public bool Overlaps(Vector3 position, float within)
    {
        var p = (position - area.Min) / Cell;
        int x = (int)p.X, y = (int)p.Y, z = (int)p.Z;
        if (p.X < 0 || p.Y < 0 || p.Z < 0 || x >= wide - 1 || y >= high - 1 || z >= deep - 1) return false;
        float u = p.X - x, v = p.Y - y, w = p.Z - z;
        var at = (z * high + y) * stride + x;
        var above = at + high * stride;
        // Early out: most queries are far from any surface.
        var clear = within / Cell + 1;
        if (squaredDistances[at] > clear * clear * 3) return false;
        var distance =
            float.Lerp(float.Lerp(float.Lerp(DistanceAt(at), DistanceAt(at + 1), u), float.Lerp(DistanceAt(at + stride), DistanceAt(at + stride + 1), u), v),
            float.Lerp(float.Lerp(DistanceAt(above), DistanceAt(above + 1), u), float.Lerp(DistanceAt(above + stride), DistanceAt(above + stride + 1), u), v),
                w);
        return distance * Cell < within;
    }

    /// <summary>The approximate distance to the nearest surface, clamped to the sample radius.</summary>
    public float Distance(Vector3 position)
    {
        var p = (position - area.Min) / Cell + new Vector3(0.5f);
        if (p.X < 0 || p.Y < 0 || p.Z < 0 || p.X >= wide || p.Y >= high || p.Z >= deep) return Reach * Cell;
        return DistanceAt(((int)p.Z * high + (int)p.Y) * stride + (int)p.X) * Cell;
    }

    private float DistanceAt(int cell) => MathF.Sqrt(squaredDistances[cell]);

    public bool Overlaps(Vector3 from, Vector3 to, float radius, float endRadius)
    {
        if (to.Y + endRadius > Ceiling) return true;
        for (var i = 0; i <= 4; i++) if (Overlaps(Vector3.Lerp(from, to, i / 4f), float.Lerp(radius, endRadius, i / 4f))) return true;
        return false;
    }
}
