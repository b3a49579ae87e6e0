/*
 * Shakes the camera with noise until its envelope finishes. Initialize draws a random seed for
 * each noise mode and adds up the mode amplitudes; each Update advances the envelope, mixes the
 * modes and scales the mix by the strength, the intensity and, if there is a source position, the
 * attenuation. ShakeMixer and ShakeSum call Initialize when a shake is added, then Update on each
 * Advance until it has finished. In manual mode the shake lasts until a caller ends it through
 * AmplitudeController.
 */
namespace VantorFPSRuntime.SystemModules;

using StrengthAttenuationSettings = Attenuator.StrengthAttenuationSettings;

/// <summary>Perlin noise scaled by an envelope. Used for explosions.</summary>
public class PerlinShake : ICameraShake
{
    public struct NoiseMode(float frequency, float amplitude)
    {
        private float frequency = frequency, amplitude = amplitude;
        public readonly float GetFrequency() => frequency;
        public void SetFrequency(float value) => frequency = value;
        public readonly float GetAmplitude() => amplitude;
        public void SetAmplitude(float value) => amplitude = value;
    }

    public class Settings
    {
        /// <summary>
        /// The position part is zero, so the default shake only rotates the camera.
        /// </summary>
        private Displacement strength = new(Vector3.Zero, new(2, 2, 0.8f));
        private NoiseMode[] noiseModes = [new(12, 1)];
        private Envelope.EnvelopeSettings envelope = new();
        private StrengthAttenuationSettings? attenuation;

        public Settings() { }
        public Settings(Displacement strength, NoiseMode[] noiseModes, Envelope.EnvelopeSettings envelope, StrengthAttenuationSettings? attenuation) =>
            (this.strength, this.noiseModes, this.envelope, this.attenuation) = (strength, noiseModes, envelope, attenuation);

        public Displacement GetStrength() => strength;
        public void SetStrength(Displacement value) => strength = value;
        public int GetNoiseModesCount() => noiseModes.Length;
        /// <summary>
        /// NoiseMode is a struct, so the caller gets a copy and must pass it to SetNoiseMode for a
        /// change to count.
        /// </summary>
        public NoiseMode GetNoiseMode(int index) => noiseModes[index];
        public void SetNoiseMode(int index, NoiseMode value) => noiseModes[index] = value;
        public Envelope.EnvelopeSettings GetEnvelope() => envelope;
        public void SetEnvelope(Envelope.EnvelopeSettings value) => envelope = value;
        public StrengthAttenuationSettings? GetAttenuation() => attenuation;
        public void SetAttenuation(StrengthAttenuationSettings? value) => attenuation = value;
    }

    private readonly Settings settings;
    private readonly Envelope envelope;
    private readonly Vector3? sourcePosition;
    private Displacement currentDisplacement;
    /// <summary>
    /// Holds one seed per noise mode. It is empty until Initialize, and an empty array makes the
    /// noise sum zero.
    /// </summary>
    private Vector2[] seeds = [];
    private float time, norm;
    private bool isFinished;

    public IAmplitudeController AmplitudeController => envelope;

    public PerlinShake(Settings settings, float maxAmplitude = 1, Vector3? sourcePosition = null, bool manualStrengthControl = false)
    {
        (this.settings, this.sourcePosition) = (settings, sourcePosition);
        envelope = new(settings.GetEnvelope(), maxAmplitude, manualStrengthControl ? Envelope.EnvelopeControlMode.Manual : Envelope.EnvelopeControlMode.Auto);
    }

    public void Initialize(Vector3 cameraPosition, Quaternion cameraRotation)
    {
        seeds = new Vector2[settings.GetNoiseModesCount()];
        norm = 0;
        for (int i = 0; i < seeds.Length; i++)
        {
            // A random starting point gives each mode its own stretch of noise, so modes of equal
            // frequency don't simply repeat each other.
            seeds[i] = Rng.InsideUnitCircle * 20;
            norm += settings.GetNoiseMode(i).GetAmplitude();
        }
    }

    public void Update(float deltaTime, Vector3 cameraPosition, Quaternion cameraRotation)
    {
        // The last displacement stays in place: the mixer adds it once more in this frame and
        // removes the shake on its next Advance.
        if (envelope.IsFinished()) { isFinished = true; return; }
        time += deltaTime;
        envelope.Update(deltaTime);
        Displacement sum = Displacement.zero;
        for (int i = 0; i < seeds.Length; i++)
        {
            NoiseMode mode = settings.GetNoiseMode(i);
            // Dividing by the sum of the amplitudes keeps the total weight at 1, so extra modes
            // add detail, not size: amplitudes 1 and 3 weigh 0.25 and 0.75.
            sum += mode.GetAmplitude() / norm * SampleNoise(seeds[i], mode.GetFrequency());
        }
        currentDisplacement = envelope.GetIntensity() * Displacement.Scale(sum, settings.GetStrength());
        // Attenuation follows the camera's present position, unlike in KickShake, where it is
        // fixed at the start. A shake with a source position needs an attenuation in its settings.
        if (sourcePosition is { } source) currentDisplacement *= Attenuator.Strength(settings.GetAttenuation()!, source, cameraPosition);
    }

    private Displacement SampleNoise(Vector2 seed, float freq)
    {
        // Position and angles start from mirrored seeds and travel in opposite directions, so that
        // they don't move in step. Subtracting 0.5 lets the offset go both ways. At frequency 12,
        // a second covers 12 units of noise.
        return new(At(seed.X, seed.Y, time * freq), At(-seed.X, -seed.Y, -time * freq));
        static Vector3 At(float x, float y, float offset) =>
            new Vector3(Noise.Perlin(x + offset, y), Noise.Perlin(x, y + offset), Noise.Perlin(x + offset, y + offset)) - new Vector3(0.5f);
    }

    public bool IsFinished() => isFinished;
    public Displacement GetCurrentDisplacement() => currentDisplacement;
}
