/*
 * Carries a camera offset as a value, so that shakes can weight and sum offsets with plain
 * arithmetic before CameraShaker applies the total to its transform. Position and angles go
 * through the same operations but never mix. The operators return new values and leave their
 * operands unchanged.
 */
namespace VantorFPSRuntime.SystemModules;

/// <summary>A camera offset: position in metres, Euler angles in degrees.</summary>
public struct Displacement(Vector3 position, Vector3 eulerAngles)
{
    private const float Epsilon = 1e-5f;
    public static readonly Displacement zero = default;

    public Vector3 position = position, eulerAngles = eulerAngles;

    public Displacement(Vector3 position) : this(position, Vector3.Zero) { }

    public readonly Vector3 GetPosition() => position;
    public void SetPosition(Vector3 value) => position = value;
    public readonly Vector3 GetEulerAngles() => eulerAngles;
    public void SetEulerAngles(Vector3 value) => eulerAngles = value;
    public void SetEulerAngles(float x, float y, float z) => eulerAngles = new(x, y, z);

    public static Displacement operator +(Displacement a, Displacement b) => new(a.position + b.position, a.eulerAngles + b.eulerAngles);
    public static Displacement operator -(Displacement a, Displacement b) => new(a.position - b.position, a.eulerAngles - b.eulerAngles);
    public static Displacement operator -(Displacement a) => new(-a.position, -a.eulerAngles);
    public static Displacement operator *(Displacement a, float number) => new(a.position * number, a.eulerAngles * number);
    public static Displacement operator *(float number, Displacement a) => a * number;
    public static Displacement operator /(Displacement a, float number) => new(a.position / number, a.eulerAngles / number);

    /// <summary>
    /// Multiplies axis by axis, so a direction selects how much of each axis of a strength comes
    /// through: (0, 1, 0) with (2, 2, 0.8) gives (0, 2, 0).
    /// </summary>
    public static Displacement Scale(Displacement a, Displacement b) => new(a.position * b.position, a.eulerAngles * b.eulerAngles);
    /// <summary>
    /// The clamp keeps the result between a and b even if a curve overshoots: from 0 to 2, t = 1.5
    /// gives 2, not 3.
    /// </summary>
    public static Displacement Lerp(Displacement a, Displacement b, float t) => a + (b - a) * Math.Clamp(t, 0, 1);
    public readonly Displacement ScaledBy(float posScale, float rotScale) => new(position * posScale, eulerAngles * rotScale);

    /// <summary>Normalises position and angles separately.</summary>
    public readonly Displacement Normalized => new(Unit(position), Unit(eulerAngles));
    /// <summary>
    /// A vector no longer than Epsilon becomes zero, which avoids dividing by a length at or near
    /// zero.
    /// </summary>
    internal static Vector3 Unit(Vector3 vector) => vector.Length() is > Epsilon and var length ? vector / length : Vector3.Zero;

    public static Displacement InsideUnitSpheres() => new(Rng.InsideUnitSphere, Rng.InsideUnitSphere);
}
