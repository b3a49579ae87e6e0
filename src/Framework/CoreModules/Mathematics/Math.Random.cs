using Tolerance.Engine.Navigation;

namespace VantorFPSRuntime.CoreModules.Mathematics;

public static partial class Math
{
    /// <summary>Attempts after which rejection sampling gives up.</summary>
    private const int MaxAttempts = 100;

    public static Vector3 RandomPositionInCircle(Vector3 center, float radius)
    {
        Vector2 offset = Rng.InsideUnitCircle * radius;
        return center + new Vector3(offset.X, 0, offset.Y);
    }

    /// <param name="length">The extent along z.</param>
    /// <param name="weight">The extent along x.</param>
    public static Vector3 RandomPositionInRectangle(Vector3 center, float length, float weight) =>
        center + new Vector3(Rng.Range(-weight / 2, weight / 2), 0, Rng.Range(-length / 2, length / 2));

    /// <summary>The NavMesh point nearest to a random point in a sphere; the centre if there is none.</summary>
    public static Vector3 GetRandomDestination(Vector3 center, float maxDistance) =>
        NavMeshVolume.FindNearest(center + Rng.InsideUnitSphere * maxDistance, maxDistance, out Vector3 position) ? position : center;

    /// <summary>A random value at least the tolerance away from the given one; the farther bound if none is found.</summary>
    public static float RandomValue(float value, float min, float max, float tollerance)
    {
        if (tollerance <= 0) return value;
        for (int draw = 0; draw < MaxAttempts; draw++)
            if (Rng.Range(min, max) is var drawn && MathF.Abs(drawn - value) >= tollerance) return drawn;
        return MathF.Abs(min - value) > MathF.Abs(max - value) ? min : max;
    }

    /// <summary>A random value other than the given one, if the range has any. The maximum is exclusive.</summary>
    public static int RandomValue(int value, int min, int max)
    {
        if (min == max) return min;
        for (int draw = 0; draw < MaxAttempts; draw++)
            if (Rng.Range(min, max) is var drawn && drawn != value) return drawn;
        return min;
    }
}
