using System.Numerics;

namespace Tolerance.Engine;

/// <summary>An additive ribbon through a list of points, such as a laser.</summary>
public sealed class LineRenderer : SpriteRenderer
{
    private Vector3[] points = new Vector3[2];
    [NotCloned] private Vector3[] worldPoints = [];
    private int count = 2;
    [NotCloned] private int version;

    public float startWidth = 0.01f, endWidth = 0.01f;
    public Color startColor = Color.white, endColor = Color.white;
    /// <summary>HDR multiplier: above 1 it blooms.</summary>
    public float intensity = 1;
    /// <summary>Whether the points are in world space or in the object's local space.</summary>
    public bool useWorldSpace = true;

    public int positionCount
    {
        get => count;
        set
        {
            if (value > points.Length) Array.Resize(ref points, value);
            count = value;
            version++;
        }
    }

    public Vector3 GetPosition(int index) => points[index];
    public void SetPosition(int index, Vector3 position) { points[index] = position; version++; }

    public override Bounds bounds
    {
        get
        {
            if (count == 0) return new(transform.position, transform.position);
            Vector3 min = new(float.MaxValue), max = new(float.MinValue);
            foreach (var point in WorldPoints()) (min, max) = (Vector3.Min(min, point), Vector3.Max(max, point));
            return new(min, max);
        }
    }

    internal override int Version => HashCode.Combine(version, startWidth, endWidth, startColor, endColor, intensity);

    internal override void Write(SpriteBatch list) => list.Ribbon(WorldPoints(), startWidth, endWidth, startColor, endColor, intensity, 1);

    private ReadOnlySpan<Vector3> WorldPoints()
    {
        if (useWorldSpace) return points.AsSpan(0, count);
        if (worldPoints.Length < count) worldPoints = new Vector3[count];
        for (var i = 0; i < count; i++) worldPoints[i] = transform.TransformPoint(points[i]);
        return worldPoints.AsSpan(0, count);
    }
}
