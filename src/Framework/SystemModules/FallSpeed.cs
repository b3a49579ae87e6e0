namespace VantorFPSRuntime.SystemModules;

/// <summary>
/// Compares a controller's requested vertical speed with its actual one. The ground probe is narrower than the capsule, so it can miss a rail or ledge that
/// supports the body.
/// </summary>
internal static class FallSpeed
{
    private const float MinPush = 0.25f, Resting = 0.05f;

    public static bool IsSupported(float requested, float actual) => requested < -MinPush && actual > -Resting;

    /// <summary>Keeps a blocked fall from accumulating speed that the body doesn't have.</summary>
    public static float Limit(float requested, float actual) => requested < 0 ? Math.Clamp(actual, requested, 0) : requested;
}
