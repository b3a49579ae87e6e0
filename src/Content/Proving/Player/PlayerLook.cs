using System.Numerics;
using Tolerance.Content.Screens.Shell;
using Tolerance.Engine;
using Tolerance.Game;
using VantorFPSRuntime.SystemModules.CameraSystems;

namespace Tolerance.Content.Proving;

/// <summary>A mouse look that a strong scope slows down further, or each movement of the mouse would throw the aim off the target.</summary>
internal interface IScopedLook { float ScopeMultiplier { get; set; } }

/// <summary>Frame-rate independent mouse look with the ranges' sensitivity, scaled by the proving ground's own sensitivity settings.</summary>
internal sealed class PlayerLook : FirstPersonCamera, IScopedLook
{
    private const float DegreesPerPixel = 1f / 60;
    public const float AimMultiplier = 0.6f;

    public float ScopeMultiplier { get; set; } = 1;

    protected override Vector2 CalculateSensitivity() => DegreesPerSecond(sensitivity, IsZooming() ? AimMultiplier * ScopeMultiplier : 1);

    /// <param name="wanted">The proving ground's horizontal and vertical sensitivity.</param>
    /// <param name="multiplier">1 at the hip.</param>
    public static Vector2 DegreesPerSecond(Vector2 wanted, float multiplier)
    {
        if (Time.deltaTime <= 0) return default;
        float force = ShootingRangeManager.current?.fpsController.swipeDetector.swipeForce ?? 5;
        return wanted / GameplayPage.DefaultSensitivity * (force * DegreesPerPixel * multiplier / Time.deltaTime);
    }
}
