namespace Tolerance.Engine;

/// <summary>Interpolation helpers for shapes and colours.</summary>
public static class Steps
{
    /// <summary>Rises from 0 to 1 between two edges, with zero slope at both.</summary>
    public static float Smooth(float from, float to, float x) => Smooth((x - from) / (to - from));
    public static float Smooth(float part)
    {
        part = Math.Clamp(part, 0, 1);
        return part * part * (3 - 2 * part);
    }
}
