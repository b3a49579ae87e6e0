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

    /// <summary>A line is never thinner than this, or it would break up into dashes: it gets fainter instead.</summary>
    private const float MinPixels = 2;

    /// <summary>In pieces that get longer with distance, since width and colour don't change evenly along the line.</summary>
    internal override void Write(SpriteBatch list)
    {
        const int Pieces = 8;
        ReadOnlySpan<Vector3> ends = WorldPoints();
        Span<Vector3> piece = [ends[0], ends[0]];
        (float width, Color color) = At(ends[0], 0, list);
        for (int i = 1; i <= Pieces; i++)
        {
            float along = MathF.Pow((float)i / Pieces, 3);
            piece[1] = Vector3.Lerp(ends[0], ends[1], along);
            (float nextWidth, Color nextColor) = At(piece[1], along, list);
            list.Ribbon(piece, width, nextWidth, color, nextColor, intensity);
            (piece[0], width, color) = (piece[1], nextWidth, nextColor);
        }
    }

    private (float Width, Color Color) At(Vector3 point, float along, SpriteBatch list)
    {
        float width = float.Lerp(startWidth, endWidth, along), drawn = MathF.Max(width, MinPixels * list.PixelSize(point));
        Color color = Color.Lerp(startColor, endColor, along);
        return (drawn, color.WithAlpha(color.a * width / drawn));
    }

    private ReadOnlySpan<Vector3> WorldPoints()
    {
        if (useWorldSpace) return points;
        for (int i = 0; i < points.Length; i++) worldPoints[i] = transform.TransformPoint(points[i]);
        return worldPoints;
    }
}
