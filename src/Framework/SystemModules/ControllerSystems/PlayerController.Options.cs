/*
 * Holds the player's speed settings, sprint conditions and camera, with plain accessors. The
 * speeds are gathered into a new MoveSpeeds value at each use, so changes apply at the next
 * calculation. The setters check nothing.
 */
using VantorFPSRuntime.SystemModules.CameraSystems;

namespace VantorFPSRuntime.SystemModules.ControllerSystems;

public abstract partial class PlayerController
{
    /// <summary>The gait when no modifier key is held.</summary>
    public enum DefaultSpeed { Walk, Run }
    /// <summary>
    /// Values combine as bits: Forward with Side is 3, and All has every bit set.
    /// </summary>
    [Flags] public enum AccelerationDirection { Disabled = 0, Forward = 1, Side = 2, Backword = 4, All = -1 }

    /// <summary>
    /// Also selects the threshold that CanAccelerate tests: sprintVelocityThreshold for Run,
    /// runVelocityThreshold for Walk.
    /// </summary>
    public DefaultSpeed defaultSpeed = DefaultSpeed.Run;
    /// <summary>
    /// Must be assigned before the first update, because the speed and state calculations use it
    /// without a null check.
    /// </summary>
    public PlayerCamera playerCamera = null!;
    public float runSpeed = 7.5f;
    public float sprintSpeed = 8.5f;
    public float crouchSpeed = 3.25f;
    public float zoomSpeed = 4;
    public float crouchZoomSpeed = 2.5f;
    public float backwardSpeedPercent = 0.5f;
    public float sideSpeedPercent = 0.75f;
    /// <summary>The directions in which the player can sprint.</summary>
    public AccelerationDirection accelerationDirection = AccelerationDirection.Forward;
    /// <summary>Minimum squared speed for going from walking to running.</summary>
    public float runVelocityThreshold;
    /// <summary>Minimum squared speed for going from running to sprinting.</summary>
    public float sprintVelocityThreshold;
    /// <summary>
    /// Shapes the speed only while sprinting, and only if smoothSpeed is on, as it is applied
    /// inside SmoothingSpeed.
    /// </summary>
    public Curve accelerationCurve = Curve.EaseInOut();

    public DefaultSpeed GetMovementType() => defaultSpeed;
    public void SetMovementType(DefaultSpeed value) => defaultSpeed = value;
    public PlayerCamera GetPlayerCamera() => playerCamera;
    public void SetPlayerCamera(PlayerCamera value) => playerCamera = value;
    public float GetRunSpeed() => runSpeed;
    public void SetRunSpeed(float value) => runSpeed = value;
    public float GetSprintSpeed() => sprintSpeed;
    public void SetSprintSpeed(float value) => sprintSpeed = value;
    public float GetCrouchSpeed() => crouchSpeed;
    public void SetCrouchSpeed(float value) => crouchSpeed = value;
    public float GetZoomSpeed() => zoomSpeed;
    public void SetZoomSpeed(float value) => zoomSpeed = value;
    public float GetCrouchZoomSpeed() => crouchZoomSpeed;
    public void SetCrouchZoomSpeed(float value) => crouchZoomSpeed = value;
    public float GetBackwardSpeedPercent() => backwardSpeedPercent;
    public void SetBackwardSpeedPercent(float value) => backwardSpeedPercent = value;
    public float GetSideSpeedPercent() => sideSpeedPercent;
    public void SetSideSpeedPercent(float value) => sideSpeedPercent = value;
    public AccelerationDirection GetAccelerationDirection() => accelerationDirection;
    public void SetAccelerationDirection(AccelerationDirection value) => accelerationDirection = value;
    public float GetRunVelocityThreshold() => runVelocityThreshold;
    /// <summary>
    /// Compared with the squared speed: to require 3 units per second, pass 9. The default of 0
    /// lets a standing player pass.
    /// </summary>
    public void SetRunVelocityThreshold(float value) => runVelocityThreshold = value;
    public float GetSprintVelocityThreshold() => sprintVelocityThreshold;
    /// <summary>
    /// Squared like the run threshold, so 5 units per second is 25; it counts only when the default
    /// gait is Run.
    /// </summary>
    public void SetSprintVelocityThreshold(float value) => sprintVelocityThreshold = value;
    public Curve GetAccelerationCurve() => accelerationCurve;
    public void SetAccelerationCurve(Curve value) => accelerationCurve = value;
}
