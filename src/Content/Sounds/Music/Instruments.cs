using System.Collections.Concurrent;
using Tolerance.Content.Sounds.Synthesis;
using static Tolerance.Content.Sounds.Synthesis.AcousticMaterial;

namespace Tolerance.Content.Sounds.Music;

/// <summary>Synthesised instruments: guitar, bass, tuned brass bars, a pad and workshop percussion.</summary>
public static class Instruments
{
    private static readonly ConcurrentDictionary<(string, int, int), SampleBuffer> Cache = new();
    private static readonly Resonator Bench = Resonator.FreePlate(Wood, 600, 240, 26, 80);
    private static readonly Resonator Pawl = Resonator.Plate(Steel, 60, 30, 1.3f, 14);
    private static readonly Resonator Case = Resonator.Cup(Brass, 6.5f, 0.5f, 160);

    /// <summary>Round-robin variations of a note.</summary>
    public const int Versions = 3;

    /// <summary>Renders and caches a note.</summary>
    public static SampleBuffer Play(string instrument, int note, int version) =>
        Cache.GetOrAdd((instrument, note, version % Versions), key =>
        {
            var buffer = Make(key.Item1, key.Item2, new SoundRandom(SoundRandom.Seed(key.Item1, key.Item2 * Versions + key.Item3)));
            var tail = buffer.Samples.AsSpan(buffer.Samples.Length * 3 / 4); // fade out over the last quarter
            for (var i = 0; i < tail.Length; i++) tail[i] *= 1 - i / (float)tail.Length;
            return buffer;
        });

    public static void ClearCache() => Cache.Clear();

    private static SampleBuffer Make(string instrument, int note, SoundRandom random)
    {
        var hertz = Notes.Hertz(note);
        switch (instrument)
        {
            case "guitar":
                var guitar = new SampleBuffer(3600);
                float plucked = random.Between(0.17f, 0.22f), ring = 4200 * MathF.Pow(220 / hertz, 0.5f);
                var finger = random.Between(0.06f, 0.15f); // contact time, from fingernail to fingertip
                // Two slightly detuned polarisations; the one parallel to the soundboard is quieter and decays more slowly.
                Resonator.String(hertz, plucked, ring * 0.7f).Strike(guitar, random, 0, 0.7f, finger);
                Resonator.String(hertz, plucked, ring * 2, 2000).Strike(guitar, random, 0, 0.3f, finger, 1.0008f);
                guitar.NoiseBurst(random, 0, 0.05f, 0.3f, 12, Biquad.BandPass(2600, 0.6f)).NoiseBurst(random, 0, 0.12f, 0.3f, 60, Biquad.BandPass(210, 2));
                // Body resonances: air cavity, top and back.
                foreach (var (pitch, gain) in new[] { (104f, 0.35f), (208f, 0.4f), (395f, 0.3f), (2300f, 0.4f) })
                {
                    var wood = Biquad.BandPass(pitch, 2.5f);
                    foreach (ref var x in guitar.Samples.AsSpan()) x += gain * wood.Next(x);
                }
                return guitar.Filter(Biquad.HighPass(80), Biquad.HighShelf(1500, 6));
            case "bass":
                var bass = new SampleBuffer(2600);
                Resonator.String(hertz, 0.28f, 2600, 2400).Strike(bass, random, 0, 0.9f, 0.6f);
                return bass.Filter(Biquad.HighPass(38), Biquad.LowPass(1400));
            case "bar":
                var bar = new SampleBuffer(3200);
                Resonator.TunedBar(hertz, 2600).Strike(bar, random, 0, 0.45f, 0.1f);
                return bar;
            default:
                return Percussion(instrument, random);
        }
    }

    private static SampleBuffer Percussion(string name, SoundRandom random)
    {
        var foley = new Foley(400, (int)(random.Unit() * 9999));
        return name switch
        {
            "mallet" => foley.Knock(0, 62, 1, 170).Knock(0, 130, 0.25f, 40).Buffer, // leather mallet on the bench
            "tap" => foley.Hit(2, Bench, 0.9f, 0.25f, 1.3f).Buffer, // knuckles on wood
            "file" => foley.Whoosh(0, 120, 1900, 2700, 0.5f, 1.1f).Buffer, // one short stroke
            "ratchet" => foley.Hit(2, Pawl, 0.5f).Buffer.Filter(Biquad.LowPass(6500)),
            "case" => foley.Hit(2, Case, 0.4f, 0, 0.9f).Buffer.Filter(Biquad.LowPass(7000)),
            _ => throw new ArgumentException($"No such instrument: {name}"),
        };
    }

    /// <summary>One stereo pad voice. Detuned oscillators give it width; the centre pair keeps it mono-compatible.</summary>
    public static (SampleBuffer Left, SampleBuffer Right) Pad(int note, float milliseconds, float rise, float fall, SoundRandom random)
    {
        var hertz = Notes.Hertz(note);
        var wave = new float[2049];
        for (var n = 1; n <= 14 && n * hertz < 3600; n++)
            for (var i = 0; i < wave.Length; i++)
                wave[i] += MathF.Sin(2 * MathF.PI * n * i / 2048) * MathF.Pow(n, -1.5f);
        SampleBuffer Copies(params ReadOnlySpan<float> tuning) // in cents
        {
            var buffer = new SampleBuffer(milliseconds + fall);
            foreach (var cents in tuning)
            {
                float at = random.Unit() * 2048, step = hertz * MathF.Pow(2, (cents + random.Noise()) / 1200) * 2048 / SampleBuffer.SampleRate;
                for (var i = 0; i < buffer.Samples.Length; i++, at = (at + step) % 2048)
                    buffer.Samples[i] += wave[(int)at] + (wave[(int)at + 1] - wave[(int)at]) * (at - (int)at);
            }
            for (var i = 0; i < buffer.Samples.Length; i++)
            {
                var time = i * 1000f / SampleBuffer.SampleRate;
                var shape = Math.Min(1, Math.Min(time / rise, (milliseconds + fall - time) / fall));
                buffer.Samples[i] *= shape * shape * (3 - 2 * shape);
            }
            return buffer;
        }
        var middle = Copies(-3, 3);
        return (Copies(-7).Add(middle), Copies(7).Add(middle));
    }
}
