namespace Tolerance.Content.Sounds.Synthesis;

/// <summary>The acoustic environment that shots are heard in.</summary>
public enum Surroundings { OpenRange, Hall, Room, Street }

/// <summary>
/// Convolution reverb with a synthetic impulse response: a few early reflections and a tail whose highs decay first. Convolving each shot gives its echo that
/// gun's timbre.
/// </summary>
public sealed class Reverb
{
    /// <summary>An early reflection: delay (ms), level, diffusion time (ms) and low-pass cutoff (Hz).</summary>
    public readonly record struct Reflection(float Delay, float Level, float Diffusion, float Cutoff);

    private static readonly float[] Bands = [90, 180, 360, 720, 1440, 2880, 5760, 11000];
    private static readonly Fft Long = new(1 << 17), Short = new(1 << 15);
    private readonly Fft transform;
    private readonly int length;
    private readonly Lazy<(float[] Re, float[] Im)> spectrum; // of the impulse response, packed as left + i * right

    /// <summary>The tail has an RT60 (ms) for its lowest and its highest band, interpolated in between, and an attack time.</summary>
    private Reverb(int seed, float tailLevel, float lowT60, float highT60, float attack, params Reflection[] echoes)
    {
        length = Math.Min(SampleBuffer.Index(lowT60 * 0.9f), Long.Size / 2);
        transform = length < Short.Size / 2 ? Short : Long;
        spectrum = new(() =>
        {
            var random = new SoundRandom(seed);
            float[] left = ImpulseResponse(random), right = ImpulseResponse(random);
            transform.Forward(left, right);
            return (left, right);
        });

        float[] ImpulseResponse(SoundRandom random)
        {
            var buffer = new SampleBuffer(transform.Size * 1000f / SampleBuffer.SampleRate + 1);
            for (var band = 0; band < Bands.Length; band++)
            {
                var t60 = lowT60 * MathF.Pow(highT60 / lowT60, band / (Bands.Length - 1f));
                buffer.NoiseBurst(random, 0, tailLevel, attack, t60, Biquad.BandPass(Bands[band], 1.2f));
            }
            foreach (var echo in echoes) // delays vary per channel, for stereo width
                buffer.NoiseBurst(random, random.Vary(echo.Delay, 0.03f), echo.Level / MathF.Sqrt(1 + echo.Diffusion * 8),
                    0.05f, echo.Diffusion + 0.1f, Biquad.LowPass(echo.Cutoff));
            buffer.Samples.AsSpan(length).Clear();
            return buffer.Samples[..transform.Size];
        }
    }

    /// <summary>Three variations of an environment's reverb, so that the takes of a shot differ in their tails too.</summary>
    public static Reverb[] Of(Surroundings surroundings) => surroundings switch
    {
        Surroundings.Hall => Hall,
        Surroundings.Room => Room,
        Surroundings.Street => Street,
        _ => OpenRange,
    };

    /// <summary>An outdoor range: ground, side walls, the bank behind the targets, then trees.</summary>
    private static readonly Reverb[] OpenRange = Make(3, seed => new(seed, 0.011f, 1900, 420, 35,
        new(5.5f, 0.5f, 0.3f, 5000), new(17, 0.22f, 2, 3800), new(31, 0.2f, 3, 3200), new(74, 0.2f, 9, 2400), new(148, 0.17f, 18, 1700),
        new(262, 0.1f, 35, 1100)));

    /// <summary>A covered range with concrete walls.</summary>
    private static readonly Reverb[] Hall = Make(3, seed => new(seed, 0.017f, 1250, 380, 4,
        new(5.5f, 0.5f, 0.3f, 6000), new(9, 0.36f, 1, 5500), new(14, 0.3f, 1.5f, 5000), new(23, 0.26f, 3, 4200), new(41, 0.2f, 5, 3500)));

    /// <summary>A small furnished room: short and dull.</summary>
    private static readonly Reverb[] Room = Make(3, seed => new(seed + 10, 0.03f, 420, 170, 1.5f,
        new(3.5f, 0.5f, 0.3f, 5500), new(6, 0.42f, 0.8f, 4800), new(9.5f, 0.34f, 1.2f, 4200), new(15, 0.26f, 2, 3600)));

    /// <summary>A street between tall buildings: hard flutter echoes and a long tail.</summary>
    private static readonly Reverb[] Street = Make(3, seed => new(seed + 20, 0.009f, 2300, 520, 60,
        new(5.5f, 0.4f, 0.3f, 5000), new(58, 0.3f, 1.5f, 4200), new(116, 0.25f, 3, 3400), new(171, 0.24f, 4, 3000), new(232, 0.15f, 8, 2400),
        new(345, 0.11f, 16, 1700)));

    /// <summary>A faint ambience for close-up foley: the bench top and a furnished room.</summary>
    public static readonly Reverb Bench = new(51, 0.008f, 300, 130, 2, new(0.9f, 0.4f, 0.2f, 6000), new(2.3f, 0.3f, 0.5f, 5000),
        new(4.1f, 0.22f, 0.8f, 4500), new(7.6f, 0.15f, 1.5f, 4000));

    /// <summary>A wide wooden room, for music.</summary>
    public static readonly Reverb Studio = new(77, 0.009f, 2300, 800, 18, new(13, 0.12f, 2, 4000), new(21, 0.1f, 3, 3500), new(34, 0.08f, 5, 3000));

    private static Reverb[] Make(int count, Func<int, Reverb> make) => [.. Enumerable.Range(1, count).Select(make)];

    /// <summary>Adds the wet signal to both channels by overlap-add. The tail past the end is dropped, or wraps around to the start for a loop.</summary>
    public void AddWet(float[] dry, float[] left, float[] right, float level, bool loop = false)
    {
        var (re, im) = spectrum.Value;
        var step = transform.Size - length;
        var scale = level / transform.Size;
        for (var from = 0; from < dry.Length; from += step)
        {
            float[] r = new float[transform.Size], i = new float[transform.Size];
            var taken = Math.Min(step, dry.Length - from);
            Array.Copy(dry, from, r, 0, taken);
            transform.Forward(r, i);
            for (var k = 0; k < r.Length; k++) (r[k], i[k]) = (r[k] * re[k] - i[k] * im[k], r[k] * im[k] + i[k] * re[k]);
            transform.Inverse(r, i);
            for (int k = 0, at = from; k < taken + length; k++, at++)
            {
                if (at >= left.Length)
                {
                    if (!loop) break;
                    at -= left.Length;
                }
                left[at] += r[k] * scale;
                right[at] += i[k] * scale;
            }
        }
    }
}
