namespace Tolerance.Engine;

/// <summary>Interpolation helpers for shapes and colours.</summary>
public static class Interpolation
{
    /// <summary>Rises from 0 to 1 between two edges, with zero slope at both.</summary>
    public static float SmoothStep(float from, float to, float x) => SmoothStep((x - from) / (to - from));
    public static float SmoothStep(float t)
    {
        t = Math.Clamp(t, 0, 1);
        return t * t * (3 - 2 * t);
    }
}
