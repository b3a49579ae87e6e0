using VantorFPSRuntime.CoreModules.InputSystem;

namespace Tolerance.Game;

/// <summary>
/// Mouse and keyboard on a range. The mouse looks while the range has it: left fires, right aims, the wheel zooms. It is free as soon as
/// something else than the range wants it, and while Alt is held.
/// </summary>
public sealed class ShooterInput : Component
{
    /// <summary>A press of the aiming button that lasts longer ends with the aiming.</summary>
    private const float HoldSeconds = 0.25f;

    public FPSController shooter = null!;
    private bool fires, aims;
    private float aimedSince;

    private bool WantsMouse => shooter.fpsMainCam.enabled && shooter.fpsCanvas.enabled && !Input.touching && !Input.GetKey(KeyCode.LeftAlt)
        && ShootingRangeManager.instance.isPlaying;

    protected override void Update()
    {
        bool wanted = WantsMouse;
        if (Input.captureMouse != wanted && (wanted || hasMouse)) Input.captureMouse = wanted;
        hasMouse = wanted;
        Fire(wanted && InputReceiver.AttackAction.IsPressed());
        Aim(wanted && InputReceiver.ZoomAction.IsPressed());
        if (wanted) shooter.TurnZoom(Input.scroll.Y);
    }
    private bool hasMouse;

    protected override void OnDisable()
    {
        Fire(false);
        if (hasMouse) Input.captureMouse = hasMouse = false;
    }

    private void Fire(bool pressed)
    {
        if (pressed == fires) return;
        fires = pressed;
        if (pressed) shooter.OnShootButtonDown(); else shooter.OnShootButtonUp();
    }

    // A short press aims until the next one.
    private void Aim(bool pressed)
    {
        if (pressed == aims) return;
        aims = pressed;
        if (pressed) aimedSince = Time.time;
        if (pressed || shooter.isZooming && Time.time - aimedSince > HoldSeconds) shooter.OnADSButton();
    }
}
