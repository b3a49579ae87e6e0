/*
 * Applies stored settings to audio, canvas and camera components. NumberSettingsReceiver converts
 * the stored object to a float and leaves only Apply to its subclasses; the smoothing receivers
 * add a mirroring step before Set. The same path runs at start-up, after each save of the section
 * and for the default, so an Apply must set its target outright and not accumulate.
 */
using System.Globalization;
using Tolerance.Engine.Audio;
using Tolerance.Engine.UI;
using VantorFPSRuntime.SystemModules.CameraSystems;

namespace VantorFPSRuntime.SystemModules.Settings;

/// <summary>Receives a numeric setting.</summary>
public abstract class NumberSettingsReceiver(float defaultValue) : SettingsReceiver
{
    /// <summary>
    /// Starts from the constructor's value but can be changed per component; it applies when
    /// nothing valid is stored.
    /// </summary>
    public float defaultValue = defaultValue;

    protected abstract void Apply(float value);
    /// <summary>
    /// Convert also accepts a boxed int, which a cast to float would reject. Text that isn't a
    /// number throws FormatException, and ApplyStored then uses the default.
    /// </summary>
    protected sealed override void OnLoad(object value) => Apply(Convert.ToSingle(value, CultureInfo.InvariantCulture));
    protected sealed override object GetDefaultValue() => defaultValue;
}

/// <summary>The volume of one audio source.</summary>
public sealed class VolumeSettingsReceiver() : NumberSettingsReceiver(1)
{
    public AudioSource audioSource = null!;
    protected override void Apply(float value) => audioSource.volume = value;
}

/// <summary>Scales a canvas's reference resolution: a larger value makes the UI smaller.</summary>
public sealed class CanvasScaleSettingsReceiver() : NumberSettingsReceiver(1)
{
    public CanvasScaler canvasScaler = null!;
    public Vector2 referenceResolution = new(1920, 1080);
    public float amplifier = 0.35f;
    /// <summary>
    /// The amplifier is added to the setting, so 1 gives 1.35 times the reference, 2592 by 1458,
    /// and 0 still leaves 672 by 378 instead of nothing.
    /// </summary>
    protected override void Apply(float value) => canvasScaler.referenceResolution = referenceResolution * (amplifier + value);
}

public sealed class FOVSettingsReceiver() : NumberSettingsReceiver(85)
{
    public PlayerCamera playerCamera = null!;
    protected override void Apply(float value)
    {
        playerCamera.defaultFOVSettings.SetValue(value);
        // While zooming, the camera's current field of view is left alone and only the default
        // changes.
        if (!playerCamera.IsZooming()) playerCamera.camera.fieldOfView = value;
    }
}

/// <summary>Horizontal mouse sensitivity.</summary>
public sealed class XSensInputReceiver() : NumberSettingsReceiver(15)
{
    public PawnCamera pawnCamera = null!;
    /// <summary>
    /// Writes X only, because the vertical value has its own receiver.
    /// </summary>
    protected override void Apply(float value) => pawnCamera.sensitivity.X = value;
}
public sealed class YSensInputReceiver() : NumberSettingsReceiver(15)
{
    public PlayerCamera playerCamera = null!;
    protected override void Apply(float value) => playerCamera.sensitivity.Y = value;
}

/// <summary>Mouse smoothing. The camera takes a follow rate, so the setting is mirrored within its range.</summary>
public abstract class SmoothInputReceiver() : NumberSettingsReceiver(0)
{
    public FirstPersonCamera firstPersonCamera = null!;
    public bool invertValue = true;
    public float minValue, maxValue = 100;

    protected abstract void Set(float rate);
    protected sealed override void Apply(float value)
    {
        // With the range 0 to 100, a setting of 30 gives a rate of 70, and 130 is clamped to 100
        // and gives 0. Clamp throws if minValue exceeds maxValue. Without inversion the value
        // passes through unclamped.
        if (invertValue) value = minValue == maxValue ? minValue : minValue + maxValue - Math.Clamp(value, minValue, maxValue);
        Set(value);
    }
}
public sealed class XSmoothInputReceiver : SmoothInputReceiver
{
    protected override void Set(float rate) => firstPersonCamera.rotationSmooth.X = rate;
}
public sealed class YSmoothInputReceiver : SmoothInputReceiver
{
    protected override void Set(float rate) => firstPersonCamera.rotationSmooth.Y = rate;
}

/// <summary>Inverts the Y axis.</summary>
public sealed class InvertVerticalRotationSettingsReceiver : SettingsReceiver
{
    public PawnCamera pawnCamera = null!;
    public bool defaultValue;
    /// <summary>
    /// InvertRotation takes both axes, so the current horizontal flag is passed back to keep it. A
    /// stored value that isn't a bool fails the cast, and ApplyStored falls back to the default.
    /// </summary>
    protected override void OnLoad(object value) => pawnCamera.InvertRotation(pawnCamera.IsHorizontalRotationInverted(), (bool)value);
    protected override object GetDefaultValue() => defaultValue;
}
