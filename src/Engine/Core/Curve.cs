/*
 * Keys are sorted by time once, on construction, and Evaluate relies on that order to clamp or
 * wrap the time, find the two keys around it and blend between them.
 */
namespace Tolerance.Engine;

public readonly record struct CurveKey(float time, float value, float inTangent = 0, float outTangent = 0);
public enum CurveWrapMode { Hold, Loop }

/// <summary>A cubic Hermite curve. Outside its keys it clamps or loops.</summary>
public sealed class Curve(params CurveKey[] keys) : IAsset
{
    public CurveKey[] Keys { get; } = [.. keys.OrderBy(k => k.time)];
    public CurveWrapMode WrapMode { get; init; } = CurveWrapMode.Hold;

    public static Curve Linear(float fromTime = 0, float from = 0, float toTime = 1, float to = 1)
    {
        // Two keys at the same time would divide by zero, so they get a flat slope.
        float slope = toTime == fromTime ? 0 : (to - from) / (toTime - fromTime);
        return new(new CurveKey(fromTime, from, slope, slope), new CurveKey(toTime, to, slope, slope));
    }
    public static Curve EaseInOut() => new(new CurveKey(0, 0), new CurveKey(1, 1));

    public float Evaluate(float time)
    {
        if (Keys.Length == 0) return 0;
        CurveKey first = Keys[0], last = Keys[^1];
        if (WrapMode == CurveWrapMode.Loop && last.time > first.time && (time < first.time || time > last.time))
        {
            // With keys from 1 to 3, time 0 leaves a remainder of -1; adding the span of 2 makes
            // it 1, so the curve is read at 2.
            float span = last.time - first.time, wrapped = (time - first.time) % span;
            time = first.time + (wrapped < 0 ? wrapped + span : wrapped);
        }
        if (time <= first.time) return first.value;
        if (time >= last.time) return last.value;
        // The time is now strictly between the first and last keys, so the search ends in range
        // and the segment found has a length above zero.
        int next = 1;
        while (Keys[next].time < time) next++;
        CurveKey a = Keys[next - 1], b = Keys[next];
        float length = b.time - a.time, t = (time - a.time) / length, t2 = t * t, t3 = t2 * t;
        if (float.IsInfinity(a.outTangent) || float.IsInfinity(b.inTangent)) return a.value; // a step
        // Tangents are slopes per unit of time, while t runs from 0 to 1, hence the factor length.
        return (2 * t3 - 3 * t2 + 1) * a.value + (t3 - 2 * t2 + t) * length * a.outTangent
            + (3 * t2 - 2 * t3) * b.value + (t3 - t2) * length * b.inTangent;
    }
}
