using System.Numerics;
using Tolerance.Content.Screens.Shell;
using Tolerance.Engine;
using Tolerance.Game;
using VantorFPSRuntime.SystemModules.CameraSystems;

namespace Tolerance.Content.Proving;

/// <summary>Frame-rate independent mouse look with the ranges' sensitivity, scaled by the proving ground's own sensitivity settings.</summary>
internal sealed class PlayerLook : FirstPersonCamera
{
    private const float DegreesPerPixel = 1f / 60, AimMultiplier = 0.6f;

    protected override Vector2 CalculateSensitivity() => DegreesPerSecond(sensitivity, IsZooming());

    /// <param name="wanted">The proving ground's horizontal and vertical sensitivity.</param>
    public static Vector2 DegreesPerSecond(Vector2 wanted, bool aims)
    {
        if (Time.deltaTime <= 0) return default;
        float force = ShootingRangeManager.Exists ? ShootingRangeManager.instance.fpsController.swipeDetector.swipeForce : 5;
        return wanted / GameplayPage.DefaultSensitivity * (force * DegreesPerPixel * (aims ? AimMultiplier : 1) / Time.deltaTime);
    }
}
