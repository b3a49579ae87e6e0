using VantorFPSRuntime.CoreModules.ValueTypes;

namespace VantorFPSRuntime.CoreModules.Mathematics;

/// <summary>The framework's small sums. Clamps look at the lower bound first, so that it wins in a range that is upside down.</summary>
public static partial class Math
{
    /// <summary>Keeps a look's pitch within degrees. The result is not of unit length.</summary>
    public static Quaternion ClampRotation(Quaternion q, float min, float max)
    {
        float pitch = Clamp(114.59156f * MathF.Atan(q.X / q.W), min, max);
        return new(MathF.Tan(pitch * 0.008726646f), q.Y / q.W, q.Z / q.W, 1);
    }

    /// <summary>Brings each angle one turn nearer to zero if it is beyond half a turn.</summary>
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

    /// <summary>Goes round to the far end when a bound is passed.</summary>
    public static float Loop(float value, float min, float max) => value < min ? max : value > max ? min : value;
    public static int Loop(int value, int min, int max) => value < min ? max : value > max ? min : value;

    /// <summary>The nearest of the steps that cut one into so many parts.</summary>
    public static float AllocatePart(float value, float part) => MathF.Round(value * part, MidpointRounding.ToEven) / part;

    public static bool InRange(float value, float min, float max) => min <= value && value <= max;
    public static bool InRange(int value, int min, int max) => min <= value && value <= max;
    public static bool InRange(float value, Vector2 range) => range.X <= value && value <= range.Y;
    public static bool IsDivisble(int x, int n) => n switch { 0 => x == 0, -1 => true, _ => x % n == 0 };
    public static int GetSettedBitCount(long value) => BitOperations.PopCount((ulong)value);
}
