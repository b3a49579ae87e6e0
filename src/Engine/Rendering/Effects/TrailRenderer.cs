using System.Numerics;

namespace Tolerance.Engine;

/// <summary>The way that its object has just come, fading away behind it.</summary>
public sealed class TrailRenderer : SpriteRenderer
{
    private const int Most = 64;

    [NotCloned] private readonly Vector3[] points = new Vector3[Most + 1];
    [NotCloned] private readonly float[] born = new float[Most];
    [NotCloned] private int count, version;

    /// <summary>Seconds that a point lasts.</summary>
    public float time = 0.3f;
    public float minVertexDistance = 0.05f, startWidth = 0.02f, endWidth;
    public Color startColor = Color.white, endColor = Color.white.WithAlpha(0);
    public float intensity = 1;
    /// <summary>Whether new points are added.</summary>
    public bool emitting = true;

    /// <summary>Forgets the way so far: call it after the object was put somewhere else.</summary>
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
        while (count > 0 && now - born[count - 1] > time) { count--; version++; }
        if (!emitting) return;
        var here = transform.position;
        if (count > 0 && Vector3.DistanceSquared(here, points[1]) < minVertexDistance * minVertexDistance) return;
        count = Math.Min(count + 1, Most);
        for (var i = count - 1; i > 0; i--) (points[i + 1], born[i]) = (points[i], born[i - 1]);
        (points[1], born[0]) = (here, now);
        version++;
    }

    internal override void Write(SpriteList list)
    {
        if (count == 0) return;
        points[0] = transform.position;
        list.Ribbon(points.AsSpan(0, count + 1), startWidth, endWidth, startColor, endColor, intensity, 1);
    }
}
