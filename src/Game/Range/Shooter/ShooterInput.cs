using VantorFPSRuntime.CoreModules.InputSystem;

namespace Tolerance.Game;

/// <summary>Mouse input on a range: fire, aim and wheel zoom. The mouse is captured except while a menu is open or Alt is held.</summary>
public sealed class ShooterInput : Component
{
    /// <summary>A longer press of the aim button is hold-to-aim; a shorter one toggles.</summary>
    private const float HoldSeconds = 0.25f;
    /// <summary>A semi-automatic gun that is clicked up to this much too early fires as soon as it is ready.</summary>
    private const float EarlyClickSeconds = 0.25f;

    public FPSController shooter = null!;
    private bool fires, aims, holdsAim;
    private float pulledSince;
    /// <summary>An aim request that was refused, such as during a reload or while the bolt cycles. It is retried as soon as possible.</summary>
    private bool? pendingAim;
    private float aimedSince;

    private bool WantsMouse => shooter.fpsMainCam.enabled && shooter.fpsCanvas.enabled && !Input.touching && !Input.GetKey(KeyCode.LeftAlt)
        && ShootingRangeManager.instance.isPlaying && InputReceiver.AttackAction.enabled; // the open console disables it

    protected override void Start() => shooter.aimDownSightButton1.onClick.AddListener(() => RequestAim(!(pendingAim ?? shooter.isZooming)));

    protected override void Update()
    {
        bool wanted = WantsMouse;
        if (Input.captureMouse != wanted && (wanted || hasMouse)) Input.captureMouse = wanted;
        hasMouse = wanted;
        bool isEarly = fires && shooter is { currentFiringMode: FIRING_MODE.SEMI, isShootingButtonPressed: true }
            && Time.time - pulledSince < EarlyClickSeconds;
        // A trigger pulled during the countdown fires at its end.
        Fire(wanted && shooter.controls.canShoot && (InputReceiver.AttackAction.IsPressed() || isEarly));
        Aim(wanted && InputReceiver.ZoomAction.IsPressed(), interrupted: !wanted);
        if (wanted) shooter.ScrollZoom(Input.scroll.Y);
    }
    private bool hasMouse;

    protected override void OnDisable()
    {
        Fire(false);
        (aims, pendingAim) = (false, null);
        if (hasMouse) Input.captureMouse = hasMouse = false;
    }

    private void Fire(bool pressed)
    {
        if (pressed == fires) return;
        (fires, pulledSince) = (pressed, Time.time);
        if (pressed) shooter.OnShootButtonDown(); else shooter.OnShootButtonUp();
    }

    // A short press toggles; a long one, or one that is interrupted, aims until it ends.
    private void Aim(bool pressed, bool interrupted)
    {
        if (pressed != aims)
        {
            aims = pressed;
            if (pressed) (aimedSince, holdsAim) = (Time.time, !(pendingAim ?? shooter.isZooming));
            if (pressed || interrupted || Time.time - aimedSince > HoldSeconds) RequestAim(pressed && holdsAim);
        }
        // A reload lowers the gun; it comes back up if the button is still down.
        if (aims && holdsAim && shooter.isReloading && !shooter.isZooming) pendingAim = true;
        if (pendingAim is { } wanted && !shooter.isReloading) RequestAim(wanted);
    }

    private void RequestAim(bool wanted)
    {
        if (shooter.isZooming != wanted) shooter.OnADSButton();
        pendingAim = shooter.isZooming != wanted && (aims || !wanted || shooter.isReloading) ? wanted : null;
    }
}
