namespace Tolerance.Engine;

/// <summary>Ways from one value to another, for shapes and colours.</summary>
public static class Steps
{
    /// <summary>Rises from 0 to 1 between two values, gently at both ends.</summary>
    public static float Smooth(float from, float to, float x)
    {
        float part = Math.Clamp((x - from) / (to - from), 0, 1);
        return part * part * (3 - 2 * part);
    }
}
