using System.Numerics;

namespace Tolerance.Engine;

/// <summary>An additive ribbon between two points, such as a laser.</summary>
public sealed class LineRenderer : SpriteRenderer
{
    private readonly Vector3[] points = new Vector3[2];
    [NotCloned] private readonly Vector3[] worldPoints = new Vector3[2];
    [NotCloned] private int version;

    public float startWidth = 0.01f, endWidth = 0.01f;
    public Color startColor = Color.white, endColor = Color.white;
    /// <summary>HDR multiplier: above 1 it blooms.</summary>
    public float intensity = 1;
    /// <summary>Whether the points are in world space or in the object's local space.</summary>
    public bool useWorldSpace = true;

    public void SetPosition(int index, Vector3 position) { points[index] = position; version++; }

    public override Bounds bounds
    {
        get
        {
            ReadOnlySpan<Vector3> ends = WorldPoints();
            return new(Vector3.Min(ends[0], ends[1]), Vector3.Max(ends[0], ends[1]));
        }
    }

    internal override int Version => HashCode.Combine(version, startWidth, endWidth, startColor, endColor, intensity);

    internal override void Write(SpriteBatch list) => list.Ribbon(WorldPoints(), startWidth, endWidth, startColor, endColor, intensity);

    private ReadOnlySpan<Vector3> WorldPoints()
    {
        if (useWorldSpace) return points;
        for (int i = 0; i < points.Length; i++) worldPoints[i] = transform.TransformPoint(points[i]);
        return worldPoints;
    }
}
