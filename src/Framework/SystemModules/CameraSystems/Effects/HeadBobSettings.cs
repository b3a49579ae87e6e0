/*
 * Stores the tuning values for a head bob: amplitude, frequency and curve for each axis of
 * position and rotation, plus a table of multipliers keyed by movement state. It computes no bob
 * itself; a consumer reads the values and looks up the multiplier for its current state. The
 * fields are plain and the accessors check nothing, so a change is seen at once by whoever holds
 * the same asset.
 */
using VantorFPSRuntime.CoreModules;
using VantorFPSRuntime.CoreModules.Serialization.Collections;
using VantorFPSRuntime.SystemModules.ControllerSystems;

namespace VantorFPSRuntime.SystemModules.CameraSystems.Effects;

/// <summary>Head bob amplitudes, in metres and degrees, and frequencies.</summary>
public class HeadBobSettings : DataAsset
{
    public struct Multiplier(float amplitude, float frequency)
    {
        public static readonly Multiplier none = new(0, 0);
        /// <summary>
        /// The initializers copy the constructor parameters of the same names. A default Multiplier
        /// skips them and holds 0 and 0, the same as none.
        /// </summary>
        private float amplitude = amplitude, frequency = frequency;
        public readonly float GetAmplitude() => amplitude;
        /// <summary>
        /// Multiplier is a struct, so this alters just the copy it is called on.
        /// </summary>
        public void SetAmplitude(float value) => amplitude = value;
        public readonly float GetFrequency() => frequency;
        public void SetFrequency(float value) => frequency = value;
    }

    /// <summary>Multipliers by exact state: crouching while walking needs an entry with both flags.</summary>
    public class Multipliers : SerializableDictionary<ControllerState, Multiplier>
    {
        /// <summary>
        /// Array form of the entries, exchanged with the base class through the four overrides
        /// below. Both stay null until SetKeys and SetValues are called, hence the nullable
        /// returns.
        /// </summary>
        private ControllerState[]? keys;
        private Multiplier[]? values;
        protected override ControllerState[]? GetKeys() => keys;
        protected override Multiplier[]? GetValues() => values;
        protected override void SetKeys(ControllerState[]? keys) => this.keys = keys;
        protected override void SetValues(Multiplier[]? values) => this.values = values;
    }

    public float speed = 10;
    public Multipliers multipliers = new();
    public float xPositionAmplitude = 0.05f;
    /// <summary>
    /// By default the vertical axis has twice the amplitude (0.1 against 0.05) and twice the
    /// frequency (4 against 2) of the horizontal one; the rotation defaults keep the same ratio.
    /// </summary>
    public float yPositionAmplitude = 0.1f;
    public float xPositionFrequency = 2;
    public float yPositionFrequency = 4;
    /// <summary>
    /// Each curve field makes its own call to Bob, which rises to 1 at 0.5, crosses 0 at 1, falls
    /// to -1 at 1.5 and is back at 0 at 2.
    /// </summary>
    public Curve xPositionCurve = Bob();
    public Curve yPositionCurve = Bob();
    /// <summary>
    /// Starts false, as does rotationBobEnabled. The getters return amplitudes and frequencies
    /// whatever the switches say, so the reader has to check them.
    /// </summary>
    public bool positionBobEnabled;
    public float xRotationAmplitude = 0.05f;
    public float yRotationAmplitude = 0.1f;
    public float xRotationFrequency = 2;
    public float yRotationFrequency = 4;
    public Curve xRotationCurve = Bob();
    public Curve yRotationCurve = Bob();
    public bool rotationBobEnabled;

    public float GetSpeed() => speed;
    public void SetSpeed(float value) => speed = value;
    public float GetPositionAmplitudeX() => xPositionAmplitude;
    public void SetPositionAmplitudeX(float value) => xPositionAmplitude = value;
    public float GetPositionAmplitudeY() => yPositionAmplitude;
    public void SetPositionAmplitudeY(float value) => yPositionAmplitude = value;
    public float GetPositionFrequencyX() => xPositionFrequency;
    public void SetPositionFrequencyX(float value) => xPositionFrequency = value;
    public float GetPositionFrequencyY() => yPositionFrequency;
    public void SetPositionFrequencyY(float value) => yPositionFrequency = value;
    public Curve GetPositionCurveX() => xPositionCurve;
    public void SetPositionCurveX(Curve value) => xPositionCurve = value;
    public Curve GetPositionCurveY() => yPositionCurve;
    public void SetPositionCurveY(Curve value) => yPositionCurve = value;
    public bool PositionBobEnabled() => positionBobEnabled;
    public void PositionBobEnabled(bool value) => positionBobEnabled = value;
    public float GetRotationAmplitudeX() => xRotationAmplitude;
    public void SetRotationAmplitudeX(float value) => xRotationAmplitude = value;
    public float GetRotationAmplitudeY() => yRotationAmplitude;
    public void SetRotationAmplitudeY(float value) => yRotationAmplitude = value;
    public float GetRotationFrequencyX() => xRotationFrequency;
    public void SetRotationFrequencyX(float value) => xRotationFrequency = value;
    public float GetRotationFrequencyY() => yRotationFrequency;
    public void SetRotationFrequencyY(float value) => yRotationFrequency = value;
    public Curve GetRotationCurveX() => xRotationCurve;
    public void SetRotationCurveX(Curve value) => xRotationCurve = value;
    public Curve GetRotationCurveY() => yRotationCurve;
    public void SetRotationCurveY(Curve value) => yRotationCurve = value;
    public bool RotationBobEnabled() => rotationBobEnabled;
    public void RotationBobEnabled(bool value) => rotationBobEnabled = value;

    /// <summary>
    /// The result is a copy of the stored entry. To change an entry, alter the copy and put it back
    /// into multipliers under the same state.
    /// </summary>
    public bool TryGetMultiplier(ControllerState state, out Multiplier multiplier) => multipliers.TryGetValue(state, out multiplier);

    /// <summary>A looping wave with a period of 2.</summary>
    private static Curve Bob() => new(
        new CurveKey(0, 0, 3.633036f, 3.633036f), new CurveKey(0.5f, 1, 0.0062866509f, 0.0062866509f), new CurveKey(1, 0, 14.999999f, 14.999999f),
        new CurveKey(1.5f, -1), new CurveKey(2, 0, 3.835659f, 3.835659f)) { WrapMode = CurveWrapMode.Loop };
}
