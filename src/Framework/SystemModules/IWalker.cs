using VantorFPSRuntime.SystemModules.ControllerSystems;

namespace VantorFPSRuntime.SystemModules;

/// <summary>A player on foot, as what he carries and wears sees him: whichever family of controllers moves him, the same weapons serve.</summary>
public interface IWalker : IPlayerState
{
    IWalkerView View { get; }
    /// <summary>Where his keys send him: to the right and ahead.</summary>
    Vector2 Wish { get; }
    float GetSpeed();
    Vector3 GetVelocity();
    bool IsMoving();
    bool IsGrounded();
    bool IsCrouched();
    /// <summary>Takes his legs from him, or gives them back.</summary>
    void Rest(bool value);
    event Action? OnJumpCallback, OnBecomeAirCallback, OnGroundedCallback;
}

/// <summary>A walker's eye, as far as a weapon has to do with it.</summary>
public interface IWalkerView
{
    Camera GetCamera();
    /// <summary>How the player wants to turn it now.</summary>
    Vector2 GetControlInput();
    void AddRotation(Vector2 rotation);
    /// <summary>What it sees while he aims.</summary>
    FieldOfViewSettings Aimed { get; set; }
    FieldOfViewSettings GetDefaultFOVSettings();
    bool IsZooming();
    void ZoomOut();
    event Action? OnStartZoomCallback, OnStopZoomCallback;
    event Action<float>? OnFOVProgressCallback;
    event Func<bool>? ZoomConditionCallback;
}
