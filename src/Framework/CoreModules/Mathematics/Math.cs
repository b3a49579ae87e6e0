using VantorFPSRuntime.CoreModules.ValueTypes;

namespace VantorFPSRuntime.CoreModules.Mathematics;

/// <summary>Math helpers. Clamps test the minimum first, which decides the result for an inverted range.</summary>
public static partial class Math
{
    /// <summary>Clamps a rotation's pitch, in degrees. The result is not normalised.</summary>
    public static Quaternion ClampRotation(Quaternion q, float min, float max)
    {
        float pitch = Clamp(114.59156f * MathF.Atan(q.X / q.W), min, max);
        return new(MathF.Tan(pitch * 0.008726646f), q.Y / q.W, q.Z / q.W, 1);
    }

    /// <summary>Wraps each angle beyond ±180° by one full turn.</summary>
    public static Vector3 NormalizeAngle(Vector3 eulerAngle)
    {
        return new(One(eulerAngle.X), One(eulerAngle.Y), One(eulerAngle.Z));
        static float One(float angle) => angle > 180 ? angle - 360 : angle < -180 ? angle + 360 : angle;
    }

    public static float ClampAngle(float angle, float min, float max)
    {
        while (angle < -360) angle += 360;
        while (angle > 360) angle -= 360;
        return Clamp(angle, min, max);
    }

    private static float Clamp(float value, float min, float max) => value < min ? min : value > max ? max : value;
    public static float Clamp(float value, RangedFloat range) => Clamp(value, range.min, range.max);
    public static float Clamp(float value, Vector2 range) => Clamp(value, range.X, range.Y);
    public static bool Approximately(float a, float b, float tolerance) => MathF.Abs(a - b) < tolerance;

    public static float GetPersent(float value, float maxValue) => 100 / maxValue * value;
    public static int GetPersent(int value, int maxValue) => (int)decimal.Round((decimal)value / maxValue * 100, MidpointRounding.ToEven);

    /// <summary>Jumps to the opposite bound when a bound is exceeded.</summary>
    public static float Loop(float value, float min, float max) => value < min ? max : value > max ? min : value;
    public static int Loop(int value, int min, int max) => value < min ? max : value > max ? min : value;

    /// <summary>Rounds to the nearest multiple of 1 / part.</summary>
    public static float AllocatePart(float value, float part) => MathF.Round(value * part, MidpointRounding.ToEven) / part;

    public static bool InRange(float value, float min, float max) => min <= value && value <= max;
    public static bool InRange(int value, int min, int max) => min <= value && value <= max;
    public static bool InRange(float value, Vector2 range) => range.X <= value && value <= range.Y;
    public static bool IsDivisble(int x, int n) => n switch { 0 => x == 0, -1 => true, _ => x % n == 0 };
    public static int GetSettedBitCount(long value) => BitOperations.PopCount((ulong)value);
}
