using System.Numerics;

namespace Tolerance.Game;

public enum TypeScroll { horizontal, vertical }

/// <summary>The path of a carousel's items: a loop that is 2 units long, with the item in front at 0. Later items lie at larger positions.</summary>
public sealed class CurveConfig : Component
{
    private const float Gap = 0.02f, Margin = 1.12f, MinDepth = 0.16f;
    /// <summary>How far the loop reaches back, relative to its width.</summary>
    private const float DepthRatio = 1.1f;
    /// <summary>A loop of more items is seen in part, or they would all be tiny.</summary>
    private const int MaxFramed = 5;

    /// <summary>One curve for each view axis: right, up and away from the camera.</summary>
    public Curve position_x = new(), position_y = new(), position_z = new();
    public float amplitud_x, amplitud_y, amplitud_z;
    /// <summary>What the camera frames: the place in front, where the largest item fits, and those of the other items or of its neighbours.</summary>
    public Bounds[] places { get; private set; } = [];
    public TypeScroll typeScroll;
    /// <summary>The items lie against the scroll axis: dragging towards larger coordinates brings the next item, not the previous one.</summary>
    public bool invertir;

    /// <summary>Lets the curves repeat, so that the path is a loop.</summary>
    public void Setting() => (position_x, position_y, position_z) = (Looped(position_x), Looped(position_y), Looped(position_z));

    private static Curve Looped(Curve curve) => new(curve.Keys) { WrapMode = CurveWrapMode.Loop };

    /// <summary>Sets the amplitudes so that neighbours don't touch.</summary>
    public void Fit(IReadOnlyList<Vector3> sizes)
    {
        Vector3 largest = sizes.Aggregate(Vector3.Max) * Margin, between = default;
        for (int i = 0; i < sizes.Count; i++) between = Vector3.Max(between, (sizes[i] + sizes[(i + 1) % sizes.Count]) / 2 * Margin);
        // A quarter of the loop holds a quarter of the items.
        float row = MathF.Max(sizes.Count, 2) / 4f;
        (amplitud_x, amplitud_y) = typeScroll == TypeScroll.horizontal
            ? ((between.X + Gap) * row, largest.Y + Gap) : (largest.X + Gap, (between.Y + Gap) * row);
        amplitud_z = MathF.Max(MinDepth, MathF.Max(amplitud_x, amplitud_y) * DepthRatio + largest.Z);
        places = [.. Enumerable.Range(0, sizes.Count).Where(i => sizes.Count <= MaxFramed || i <= 1 || i == sizes.Count - 1)
            .Select(i => Around(At(2f * i / sizes.Count), i == 0 ? largest : between))];

        static Bounds Around(Vector3 center, Vector3 size) => new(center - size / 2, center + size / 2);
    }

    /// <summary>Places an item.</summary>
    /// <param name="position">Where on the path, in its own units.</param>
    public void EvaluatePosition(float position, Transform item) => item.localPosition = At(position);

    private Vector3 At(float position) =>
        new(position_x.Evaluate(position) * amplitud_x, position_y.Evaluate(position) * amplitud_y, position_z.Evaluate(position) * amplitud_z);
}
