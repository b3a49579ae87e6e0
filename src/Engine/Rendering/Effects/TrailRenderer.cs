using System.Numerics;

namespace Tolerance.Engine;

/// <summary>A fading ribbon along the object's recent path.</summary>
public sealed class TrailRenderer : SpriteRenderer
{
    private const int MaxPoints = 64;

    [NotCloned] private readonly Vector3[] points = new Vector3[MaxPoints + 1];
    [NotCloned] private readonly float[] birthTimes = new float[MaxPoints];
    [NotCloned] private int count, version;

    /// <summary>Lifetime of a point in seconds.</summary>
    public float time = 0.3f;
    public float minVertexDistance = 0.05f, startWidth = 0.02f, endWidth;
    public Color startColor = Color.white, endColor = Color.white.WithAlpha(0);
    public float intensity = 1;
    /// <summary>Whether new points are added.</summary>
    public bool emitting = true;

    /// <summary>Removes all points. Call it after teleporting the object.</summary>
    public void Clear() { count = 0; version++; }

    public override Bounds bounds
    {
        get
        {
            Vector3 min = transform.position, max = min;
            for (var i = 0; i < count; i++) (min, max) = (Vector3.Min(min, points[i + 1]), Vector3.Max(max, points[i + 1]));
            return new(min, max);
        }
    }

    internal override int Version => version;

    protected override void OnDisable()
    {
        base.OnDisable();
        Clear();
    }

    protected override void LateUpdate()
    {
        var now = Time.time;
        while (count > 0 && now - birthTimes[count - 1] > time) { count--; version++; }
        if (!emitting) return;
        var here = transform.position;
        if (count > 0 && Vector3.DistanceSquared(here, points[1]) < minVertexDistance * minVertexDistance) return;
        count = Math.Min(count + 1, MaxPoints);
        for (var i = count - 1; i > 0; i--) (points[i + 1], birthTimes[i]) = (points[i], birthTimes[i - 1]);
        (points[1], birthTimes[0]) = (here, now);
        version++;
    }

    internal override void Write(SpriteBatch list)
    {
        if (count == 0) return;
        points[0] = transform.position;
        list.Ribbon(points.AsSpan(0, count + 1), startWidth, endWidth, startColor, endColor, intensity);
    }
}
