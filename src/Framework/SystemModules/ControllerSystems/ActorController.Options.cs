/*
 * Holds the settings for jumping, air control and crouching. They are read at the point of use, so
 * a change takes effect with the next jump, crouch or physics step, except crouchHeightPercent,
 * which is read once when the bounds are measured.
 */
namespace VantorFPSRuntime.SystemModules.ControllerSystems;

public abstract partial class ActorController
{
    /// <summary>Initial upward speed of a jump.</summary>
    public float jumpForce = 8.5f;
    /// <summary>Coyote time: seconds after walking off a ledge in which a jump is still allowed.</summary>
    public float jumpIndulgenceTime = 0.5f;
    public bool jumpInAir;
    /// <summary>Jumps allowed between landings, if air jumps are on.</summary>
    public int jumpCount = 2;
    public bool airControl;
    /// <summary>
    /// Multiplied by 5 to give the air steering, so 0.5 yields 2.5; ignored while airControl is
    /// off.
    /// </summary>
    public float airControlPercent = 1;
    /// <summary>Hold to crouch; otherwise each press toggles.</summary>
    public bool crouchHoldInteraction;
    public float crouchHeightPercent = 0.6f;
    /// <summary>
    /// In seconds; at zero or below, the transition runs at a rate of 100, which takes one frame at
    /// 60 frames per second.
    /// </summary>
    public float crouchDuration = 0.5f;
    /// <summary>
    /// Should reach 1 at time 1, because the capsule stops short of its wanted bounds if the last
    /// value is lower. Values outside 0 to 1 reach the callback but not the capsule.
    /// </summary>
    public Curve crouchCurve = Curve.EaseInOut();
    /// <summary>
    /// Serves both the roof probe and the headroom test before standing up.
    /// </summary>
    public int roofCullingLayer = 1;
    public float roofCheckRadius = 0.1f;

    public float GetJumpForce() => jumpForce;
    public void SetJumpForce(float value) => jumpForce = value;
    public float GetJumpIndulgenceTime() => jumpIndulgenceTime;
    public void SetJumpIndulgenceTime(float value) => jumpIndulgenceTime = value;
    public bool JumpInAir() => jumpInAir;
    public void JumpInAir(bool value) => jumpInAir = value;
    public int GetJumpCount() => jumpCount;
    public void SetJumpCount(int value) => jumpCount = value;
    public bool AirControl() => airControl;
    public void AirControl(bool value) => airControl = value;
    public float GetAirControlPercent() => airControlPercent;
    public void SetAirControlPercent(float value) => airControlPercent = value;
    public bool CrouchHoldInteraction() => crouchHoldInteraction;
    public void CrouchHoldInteraction(bool value) => crouchHoldInteraction = value;
    public float GetCrouchHeightPercent() => crouchHeightPercent;
    public void SetCrouchHeightPercent(float value) => crouchHeightPercent = value;
    public float GetCrouchDuration() => crouchDuration;
    public void SetCrouchDuration(float value) => crouchDuration = value;
    public Curve GetCrouchCurve() => crouchCurve;
    public void SetCrouchCurve(Curve value) => crouchCurve = value;
    public int GetRoofCullingLayer() => roofCullingLayer;
    public void SetRoofCullingLayer(int value) => roofCullingLayer = value;
    public float GetRoofCheckRadius() => roofCheckRadius;
    public void SetRoofCheckRadius(float value) => roofCheckRadius = value;
}
