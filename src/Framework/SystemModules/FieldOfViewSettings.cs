/*
 * Describes a change of field of view as a target or an offset, plus a duration and a curve.
 * CalculateFieldOfView gives the end value and EvaluateCurve the progress; the caller runs the
 * transition.
 */
namespace VantorFPSRuntime.SystemModules;

/// <summary>A target field of view, with the duration and curve of the transition to it.</summary>
public class FieldOfViewSettings
{
    private const float MinFov = 0.01f, MaxFov = 179, MinDuration = 0.01f;

    private float value = 85, duration = 0.25f;
    private Curve curve = Curve.EaseInOut();
    private bool additive;

    public FieldOfViewSettings() { }
    /// <summary>
    /// Copies the fields without clamping, so a negative offset survives.
    /// </summary>
    public FieldOfViewSettings(FieldOfViewSettings other) => (value, duration, curve, additive) = (other.value, other.duration, other.curve, other.additive);
    /// <summary>
    /// Clamping turns a negative value into 0.01, so offsets that narrow the view have to go
    /// through SetValue.
    /// </summary>
    public FieldOfViewSettings(float value, float duration) =>
        (this.value, this.duration) = (Math.Clamp(value, MinFov, MaxFov), MathF.Max(duration, MinDuration));
    public FieldOfViewSettings(float value, float duration, Curve curve) : this(value, duration) => this.curve = curve;
    public FieldOfViewSettings(float value, float duration, Curve curve, bool additive) : this(value, duration, curve) => this.additive = additive;

    /// <summary>The default aiming zoom: 10 degrees narrower.</summary>
    public static FieldOfViewSettings DefaultZoom()
    {
        var settings = new FieldOfViewSettings(10, 0.25f, Curve.Linear(), additive: true);
        // Replaces the 10 given to the constructor, which would have clamped -10.
        settings.SetValue(-10);
        return settings;
    }

    /// <summary>In degrees; an offset if the settings are additive.</summary>
    public float GetValue() => value;
    public void SetValue(float value) => this.value = value;
    public float GetDuration() => duration;
    public void SetDuration(float value) => duration = value;
    public Curve GetCurve() => curve;
    public void SetCurve(Curve value) => curve = value;
    public bool Additive { get => additive; set => additive = value; }

    /// <summary>
    /// With an offset of -10, 85 becomes 75 and 5 becomes 0.01. Without additive, the argument is
    /// ignored and the value returned unclamped.
    /// </summary>
    public float CalculateFieldOfView(float fieldOfView) => additive ? Math.Clamp(value + fieldOfView, MinFov, MaxFov) : value;
    public float EvaluateCurve(float time) => curve.Evaluate(time);
}
