using System.Numerics;
using Tolerance.Engine;
using Tolerance.Game;
using VantorFPSRuntime.SystemModules.CameraSystems;

namespace Tolerance.Content.Proving;

/// <summary>Looks around as the mouse does on the ranges, by the same setting: a way of the mouse turns the view, however long the frame took.</summary>
internal sealed class WalkerEye : FirstPersonCamera
{
    private const float DegreesPerPixel = 1f / 60, WhenAiming = 0.6f;

    protected override void ReadInput()
    {
        InvertRotation(false, SettingsManager.Exists && SettingsManager.instance.invertsLook);
        base.ReadInput();
    }

    protected override Vector2 CalculateSensitivity()
    {
        if (Time.deltaTime <= 0) return default;
        float force = ShootingRangeManager.Exists ? ShootingRangeManager.instance.fpsController.swipeDetector.swipeForce : 5;
        return new(force * DegreesPerPixel * (IsZooming() ? WhenAiming : 1) / Time.deltaTime);
    }
}
