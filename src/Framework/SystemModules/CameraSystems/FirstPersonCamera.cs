using FMath = VantorFPSRuntime.CoreModules.Mathematics.Math;

namespace VantorFPSRuntime.SystemModules.CameraSystems;

/// <summary>A first-person camera that lowers when the player crouches.</summary>
public class FirstPersonCamera : PlayerCamera
{
    /// <summary>Smoothing rates of yaw and pitch, per second.</summary>
    public Vector2 rotationSmooth = new(20, 20);
    public bool clampVerticalRotation = true;
    /// <summary>Minimum and maximum pitch, in degrees.</summary>
    public Vector2 verticalRotationLimits = new(-90, 90);
    public float crouchHeightPercent = 0.6f;
    /// <summary>In degrees: this frame's smoothed yaw, and the pitch above the horizon.</summary>
    [NotCloned] private float yawDelta, pitch;
    [NotCloned] private Quaternion pitchRotation = Quaternion.Identity;
    [NotCloned] private float defaultCameraHeight, crouchCameraHeight;

    public override float Pitch => pitch + customRotation.Y;

    protected override void Start()
    {
        controller.OnCrouchingCallback += CameraCrouchProcessing;
        controller.CopyBounds(out _, out float standing);
        defaultCameraHeight = hinge.localPosition.Y;
        crouchCameraHeight = defaultCameraHeight - standing * (1 - crouchHeightPercent);
    }

    private void CameraCrouchProcessing(bool crouch, float time)
    {
        Vector3 position = hinge.localPosition;
        hinge.localPosition = position with { Y = float.Lerp(position.Y, crouch ? crouchCameraHeight : defaultCameraHeight, Math.Clamp(time, 0, 1)) };
    }

    protected override void ApplyCameraRotation(Transform hinge)
    {
        pitch += customRotation.Y + inputVector.Y * Time.deltaTime;
        if (clampVerticalRotation) pitch = FMath.Clamp(pitch, verticalRotationLimits);
        pitchRotation = Quaternion.Slerp(pitchRotation, Angles.ToRotation(-pitch, 0, 0), Math.Clamp(rotationSmooth.Y * Time.deltaTime, 0, 1));
        hinge.localRotation = pitchRotation;
        customRotation.Y = 0;
    }
    protected override void ApplyTargetRotation(Transform target)
    {
        if (Time.deltaTime == 0) return; // a turn that the pause caught half-way would go on for as long as it lasts
        yawDelta += (customRotation.X + inputVector.X * Time.deltaTime - yawDelta) * Math.Clamp(rotationSmooth.X * Time.deltaTime, 0, 1);
        customRotation.X = 0;
        target.localRotation *= Angles.ToRotation(0, yawDelta, 0);
    }

    public override void Restore()
    {
        base.Restore();
        (yawDelta, pitchRotation) = (0, Quaternion.Identity); // looks ahead for a moment, then eases back to the pitch
        if (defaultCameraHeight != 0) hinge.localPosition = hinge.localPosition with { Y = defaultCameraHeight };
    }

    public float GetVerticalRotationMin() => verticalRotationLimits.X;
    public float GetVerticalRotationMax() => verticalRotationLimits.Y;
    public void SetVerticalRotationLimits(float min, float max) => verticalRotationLimits = new(min, max);
    public bool ClampVerticalRotation() => clampVerticalRotation;
    public void ClampVerticalRotation(bool value) => clampVerticalRotation = value;
    public Vector2 GetRotationSmooth() => rotationSmooth;
    public void SetRotationSmooth(Vector2 value) => rotationSmooth = value;
    public float GetCrouchHeightPercent() => crouchHeightPercent;
    public void SetCrouchHeightPercent(float value) => crouchHeightPercent = value;
}
