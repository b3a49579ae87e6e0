/*
 * Holds a range whose ends are clamped against their own outer limits when set through SetMin and
 * SetMax. The constructors and the limit setters store values as given, so changing a limit does
 * not move an end that is already stored. Equality and hashing use the two ends alone.
 */
namespace VantorFPSRuntime.CoreModules.ValueTypes;

/// <summary>A min/max range with an outer limit for each end.</summary>
public struct RangedFloat(float min, float max, float minLimit, float maxLimit) : IEquatable<RangedFloat>
{
    public float min = min, max = max, minLimit = minLimit, maxLimit = maxLimit;

    /// <summary>
    /// Places the limits one unit outside the range: 2 to 5 gets the limits 1 and 6.
    /// </summary>
    public RangedFloat(float min, float max) : this(min, max, min - 1, max + 1) { }

    public readonly float GetMin() => min;
    public readonly float GetMax() => max;
    public readonly float GetMinLimit() => minLimit;
    public readonly float GetMaxLimit() => maxLimit;
    /// <summary>
    /// Compares with minLimit, not with max: with a limit of 1, setting 0 stores 1.
    /// </summary>
    public void SetMin(float value) => min = MathF.Max(minLimit, value);
    public void SetMax(float value) => max = MathF.Min(value, maxLimit);
    public void SetMinLimit(float value) => minLimit = value;
    public void SetMaxLimit(float value) => maxLimit = value;

    /// <summary>Ignores the limits.</summary>
    public readonly bool Equals(RangedFloat other) => min == other.min && max == other.max;
    public override readonly bool Equals(object? obj) => obj is RangedFloat other && Equals(other);
    public override readonly int GetHashCode() => HashCode.Combine(min, max);
    public static bool operator ==(RangedFloat a, RangedFloat b) => a.Equals(b);
    public static bool operator !=(RangedFloat a, RangedFloat b) => !a.Equals(b);
    public override readonly string ToString() => $"Min: {min}, Max: {max}, Min Limit: {minLimit}, Max Limit: {maxLimit}";
}
