namespace VantorFPSRuntime.SystemModules;

/// <summary>
/// Compares the vertical speed that a controller asked for with what its body really did. The ground probe is narrower than the capsule, so it
/// misses a rail or a ledge that carries the body all the same.
/// </summary>
internal static class Falling
{
    private const float MinPush = 0.25f, Resting = 0.05f;

    public static bool IsCarried(float wanted, float actual) => wanted < -MinPush && actual > -Resting;

    /// <summary>A fall that something slows gathers no speed that the body doesn't have.</summary>
    public static float Limit(float wanted, float actual) => wanted < 0 ? Math.Clamp(actual, wanted, 0) : wanted;
}
