using VantorFPSRuntime.SystemModules.ControllerSystems;

namespace VantorFPSRuntime.SystemModules;

/// <summary>What weapons and equipment need from a player controller, so that they work with both controller families.</summary>
public interface IPlayerMotor : IPlayerState
{
    IAimCamera View { get; }
    /// <summary>Movement input, right and forward.</summary>
    Vector2 MoveInput { get; }
    float GetSpeed();
    Vector3 GetVelocity();
    bool IsMoving();
    bool IsGrounded();
    bool IsCrouched();
    /// <summary>Suspends or resumes the controller's movement.</summary>
    void SetSuspended(bool value);
    event Action? OnJumpCallback, OnBecomeAirCallback, OnGroundedCallback;
}

/// <summary>What weapons need from the player's camera.</summary>
public interface IAimCamera
{
    Camera GetCamera();
    /// <summary>The current look input.</summary>
    Vector2 GetControlInput();
    void AddRotation(Vector2 rotation);
    /// <summary>Where the view is turning to, in degrees above the horizon.</summary>
    float Pitch { get; }
    /// <summary>The field of view while aiming.</summary>
    FieldOfViewSettings AimSettings { get; set; }
    FieldOfViewSettings GetDefaultFOVSettings();
    bool IsZooming();
    void ZoomIn();
    void ZoomOut();
    event Action? OnStartZoomCallback, OnStopZoomCallback;
    event Action<float>? OnFOVProgressCallback;
    event Func<bool>? ZoomConditionCallback;
}
