/*
 * Turns elapsed time into an intensity by which a shake scales its movement. SetTarget picks the
 * direction, Update moves the linear amplitude to the target at the attack or decay rate, and the
 * degree then shapes it into the intensity. In Auto mode the path is Increase, Sustain, Decrease
 * and finished; in Manual mode the amplitude stays at its target until SetTargetAmplitude or
 * Finish is called. PerlinShake owns one envelope, checks IsFinished before each Update and reads
 * the intensity after it.
 */
namespace VantorFPSRuntime.SystemModules;

/// <summary>The attack-sustain-decay envelope of a continuous shake.</summary>
public class Envelope : IAmplitudeController
{
    public class EnvelopeSettings
    {
        /// <summary>
        /// With these values the amplitude climbs to 1 in 0.1 s (1 / 10), is held for no extra time
        /// and falls back to 0 in 1 s.
        /// </summary>
        private float attack = 10, sustain, decay = 1;
        private Degree degree = Degree.Cubic;

        public EnvelopeSettings() { }
        public EnvelopeSettings(float attack, float sustain, float decay, Degree degree) =>
            (this.attack, this.sustain, this.decay, this.degree) = (attack, sustain, decay, degree);

        /// <summary>Amplitude gained per second.</summary>
        public float GetAttack() => attack;
        public void SetAttack(float value) => attack = value;
        /// <summary>Seconds at full amplitude.</summary>
        public float GetSustain() => sustain;
        public void SetSustain(float value) => sustain = value;
        /// <summary>Amplitude lost per second.</summary>
        public float GetDecay() => decay;
        public void SetDecay(float value) => decay = value;
        public Degree GetDegree() => degree;
        public void SetDegree(Degree value) => degree = value;
    }

    public enum EnvelopeControlMode
    {
        /// <summary>Decays automatically after the sustain.</summary>
        Auto,
        Manual,
    }
    public enum EnvelopeState { Sustain, Increase, Decrease }

    private readonly EnvelopeSettings settings;
    private readonly EnvelopeControlMode controlMode;
    private float amplitude, intensity, targetAmplitude, sustainEndTime;
    private bool finishWhenAmplitudeZero, finishImmediately;
    private EnvelopeState state;

    public Envelope(EnvelopeSettings settings, float initialTargetAmplitude, EnvelopeControlMode controlMode)
    {
        (this.settings, this.controlMode) = (settings, controlMode);
        SetTarget(initialTargetAmplitude);
    }

    public float GetIntensity() => intensity;
    public void SetIntensity(float value) => intensity = value;

    /// <summary>
    /// Both values must be zero: a new envelope has amplitude 0 but usually a positive target, and
    /// without the target test it would end before it had risen.
    /// </summary>
    public bool IsFinished() => finishImmediately
        || (finishWhenAmplitudeZero || controlMode == EnvelopeControlMode.Auto) && amplitude <= 0 && targetAmplitude <= 0;

    private void SetTarget(float value)
    {
        targetAmplitude = Math.Clamp(value, 0, 1);
        state = amplitude < targetAmplitude ? EnvelopeState.Increase : EnvelopeState.Decrease;
    }
    /// <summary>
    /// Ignored in Auto mode, and after Finish, so that a fade-out under way can't be turned back.
    /// </summary>
    public void SetTargetAmplitude(float value) { if (controlMode == EnvelopeControlMode.Manual && !finishWhenAmplitudeZero) SetTarget(value); }
    public void Finish() => (targetAmplitude, finishWhenAmplitudeZero, state) = (0, true, EnvelopeState.Decrease);
    public void FinishImmediately() => finishImmediately = true;

    public void Update(float deltaTime)
    {
        if (IsFinished()) return;
        switch (state)
        {
            case EnvelopeState.Decrease:
                if (settings.GetDecay() > 0) amplitude -= settings.GetDecay() * deltaTime;
                // Without a positive decay the amplitude jumps to the target at once. Otherwise
                // Arrive removes the overshoot: with target 0.5, a step from 0.52 to 0.48 ends at
                // 0.5.
                if (settings.GetDecay() <= 0 || amplitude < targetAmplitude) Arrive();
                break;
            case EnvelopeState.Increase:
                if (settings.GetAttack() > 0) amplitude += settings.GetAttack() * deltaTime;
                if (settings.GetAttack() > 0 && amplitude <= targetAmplitude) break;
                Arrive();
                // The sustain is timed from the arrival at the target, so a slow attack doesn't
                // shorten it.
                if (controlMode == EnvelopeControlMode.Auto) sustainEndTime = Time.time + settings.GetSustain();
                break;
            case EnvelopeState.Sustain when controlMode == EnvelopeControlMode.Auto && Time.time > sustainEndTime:
                SetTarget(0);
                break;
        }
        amplitude = Math.Clamp(amplitude, 0, 1);
        intensity = DegreeMath.Power(amplitude, settings.GetDegree());

        void Arrive() => (amplitude, state) = (targetAmplitude, EnvelopeState.Sustain);
    }
}
