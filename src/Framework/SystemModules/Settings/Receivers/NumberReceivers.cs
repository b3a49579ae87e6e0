using System.Globalization;
using Tolerance.Engine.Audio;
using Tolerance.Engine.UI;
using VantorFPSRuntime.SystemModules.CameraSystems;

namespace VantorFPSRuntime.SystemModules.Settings;

/// <summary>Follows an option that is a number.</summary>
public abstract class NumberSettingsReceiver(float defaultValue) : SettingsReceiver
{
    public float defaultValue = defaultValue;

    protected abstract void Apply(float value);
    protected sealed override void OnLoad(object value) => Apply(Convert.ToSingle(value, CultureInfo.InvariantCulture));
    protected sealed override object GetDefaultValue() => defaultValue;
}

/// <summary>The loudness of one source.</summary>
public sealed class VolumeSettingsReceiver() : NumberSettingsReceiver(1)
{
    public AudioSource audioSource = null!;
    protected override void Apply(float value) => audioSource.volume = value;
}

/// <summary>The size of an interface: the larger the number, the smaller everything in it.</summary>
public sealed class CanvasScaleSettingsReceiver() : NumberSettingsReceiver(1)
{
    public CanvasScaler canvasScaler = null!;
    public Vector2 referenceResolution = new(1920, 1080);
    public float amplifier = 0.35f;
    protected override void Apply(float value) => canvasScaler.referenceResolution = referenceResolution * (amplifier + value);
}

public sealed class FOVSettingsReceiver() : NumberSettingsReceiver(85)
{
    public PlayerCamera playerCamera = null!;
    protected override void Apply(float value)
    {
        playerCamera.defaultFOVSettings.SetValue(value);
        if (!playerCamera.IsZooming()) playerCamera.camera.fieldOfView = value;
    }
}

/// <summary>How far the view turns sideways for a movement of the hand.</summary>
public sealed class XSensInputReceiver() : NumberSettingsReceiver(15)
{
    public PawnCamera pawnCamera = null!;
    protected override void Apply(float value) => pawnCamera.sensitivity.X = value;
}
public sealed class YSensInputReceiver() : NumberSettingsReceiver(15)
{
    public PlayerCamera playerCamera = null!;
    protected override void Apply(float value) => playerCamera.sensitivity.Y = value;
}

/// <summary>How softly the view follows. The option counts softness, the camera quickness: one is the other's mirror image.</summary>
public abstract class SmoothInputReceiver() : NumberSettingsReceiver(0)
{
    public FirstPersonCamera firstPersonCamera = null!;
    public bool invertValue = true;
    public float minValue, maxValue = 100;

    protected abstract void Set(float quickness);
    protected sealed override void Apply(float value)
    {
        if (invertValue) value = minValue == maxValue ? minValue : minValue + maxValue - Math.Clamp(value, minValue, maxValue);
        Set(value);
    }
}
public sealed class XSmoothInputReceiver : SmoothInputReceiver
{
    protected override void Set(float quickness) => firstPersonCamera.rotationSmooth.X = quickness;
}
public sealed class YSmoothInputReceiver : SmoothInputReceiver
{
    protected override void Set(float quickness) => firstPersonCamera.rotationSmooth.Y = quickness;
}

/// <summary>Whether pulling down looks up.</summary>
public sealed class InvertVerticalRotationSettingsReceiver : SettingsReceiver
{
    public PawnCamera pawnCamera = null!;
    public bool defaultValue;
    protected override void OnLoad(object value) => pawnCamera.InvertRotation(pawnCamera.IsHorizontalRotationInverted(), (bool)value);
    protected override object GetDefaultValue() => defaultValue;
}
