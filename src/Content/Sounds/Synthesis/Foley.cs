namespace Tolerance.Content.Sounds.Synthesis;

/// <summary>Builds mechanical sounds from hits, slides, bounces and whooshes. Times are in milliseconds.</summary>
public sealed class Foley(float length, int seed)
{
    public readonly SampleBuffer Buffer = new(length);
    public readonly SoundRandom Random = new(seed);

    /// <summary>A recipe that runs the sequence and masters the result. The same name and take always sound the same.</summary>
    public static SoundRecipe Play(string name, int take, float length, float loudness, Action<Foley> scene) => new(length / 1000, () =>
    {
        var foley = new Foley(length, SoundRandom.Seed(name, take));
        scene(foley);
        float[] sound = [.. foley.Buffer.Samples], unused = new float[sound.Length];
        Reverb.Bench.AddWet(foley.Buffer.Samples, sound, unused, 1); // a little room reverb, or it sounds unnaturally dry
        return Mastering.Finish(loudness, sound);
    });

    /// <summary>An impact between two parts. Weight adds a low thud.</summary>
    public Foley Hit(float at, Resonator body, float level = 1, float weight = 0, float pitch = 1)
    {
        at = Math.Max(0, at + Random.Noise() * 1.5f);
        // Micro-bounces a few milliseconds apart, heard as texture rather than as separate hits.
        for (float after = 0, gap = Random.Between(2, 6), left = 1; left > 0.1f; after += gap, gap *= 0.75f, left *= Random.Between(0.25f, 0.6f))
            body.Strike(Buffer, Random, at + after, level * left, 0, Random.Vary(pitch, 0.008f));
        Buffer.NoiseBurst(Random, at, level * 0.45f, 0.1f, 6 + body.Contact * 30, Biquad.BandPass(Math.Min(4500, 350 / body.Contact), 0.6f));
        return weight > 0 ? Knock(at, 330 - 130 * weight, level * weight * 0.32f, 26 + 26 * weight) : this;
    }

    /// <summary>A dull thud, as of a hand, leather or a bench. It has three inharmonic partials, since a single one sounds like a drum.</summary>
    public Foley Knock(float at, float hertz, float level, float t60)
    {
        foreach (var (ratio, share) in new[] { (1f, 0.75f), (1.62f, 0.5f), (2.57f, 0.3f) })
            Tone(Random.Vary(hertz * ratio, 0.06f), level * Random.Vary(share, 0.3f), t60 / MathF.Sqrt(ratio));
        Buffer.NoiseBurst(Random, at, level * 0.5f, 0.4f, t60 * 0.5f, Biquad.LowPass(hertz * 5));
        return this;

        void Tone(float pitch, float loud, float length)
        {
            double phase = 0;
            float envelope = loud, fall = SampleBuffer.DecayPerSample(length);
            int start = SampleBuffer.Index(at), end = Math.Min(Buffer.Samples.Length, start + SampleBuffer.Index(length * 1.3f));
            for (var i = start; i < end; i++)
            {
                phase += 2 * Math.PI * pitch * (0.85 + 0.3 * envelope / loud) / SampleBuffer.SampleRate; // pitch falls with the envelope
                Buffer.Samples[i] += (float)Math.Sin(phase) * envelope;
                envelope *= fall;
            }
        }
    }

    /// <summary>Friction: a run of tiny impacts, loudest in the middle of the movement.</summary>
    public Foley Slide(float from, float length, Resonator body, float level, float roughness = 0.5f)
    {
        var gap = 2.2f + 5 * roughness;
        for (float at = from; at < from + length; at += gap * Random.Between(0.3f, 1.2f))
        {
            var speed = MathF.Sin(MathF.PI * (at - from) / length);
            body.Strike(Buffer, Random, at, level * (0.15f + 0.85f * speed) * Random.Between(0.15f, 0.6f), body.Contact * 2.5f);
        }
        return Whoosh(from, length, 1500, 2300, level * 0.3f);
    }

    /// <summary>Moving air or cloth: band-pass noise swept from one frequency to another.</summary>
    public Foley Whoosh(float from, float length, float startHertz, float endHertz, float level, float q = 0.8f)
    {
        int start = SampleBuffer.Index(from), count = Math.Min(SampleBuffer.Index(length), Buffer.Samples.Length - start);
        float low = 0, band = 0, soft = 0;
        for (var i = 0; i < count; i++)
        {
            var t = i / (float)count;
            var tuning = 2 * MathF.Sin(MathF.PI * startHertz * MathF.Pow(endHertz / startHertz, t) / SampleBuffer.SampleRate);
            low += tuning * band;
            band += tuning * (Random.Noise() - low - band / q);
            soft += Math.Min(1, tuning * 1.5f) * (band - soft); // one-pole low-pass against hiss
            var swell = MathF.Sin(MathF.PI * MathF.Pow(t, 0.8f));
            Buffer.Samples[start + i] += soft * level * swell * swell;
        }
        return this;
    }

    /// <summary>A small object that bounces to rest.</summary>
    public Foley Bounce(float at, Resonator body, Resonator floor, float level, float gap, float keeps = 0.58f, float floorLevel = 0.5f)
    {
        for (; level > 0.02f && gap > 3; at += gap, gap *= Random.Vary(keeps, 0.12f), level *= Random.Vary(keeps * 1.08f, 0.15f))
        {
            body.Strike(Buffer, Random, at, level, Math.Max(body.Contact, floor.Contact * 0.6f), Random.Vary(1, 0.01f));
            floor.Strike(Buffer, Random, at, level * floorLevel, floor.Contact);
            Buffer.NoiseBurst(Random, at, level * 0.5f, 0.05f, 5 + floor.Contact * 25, Biquad.BandPass(Math.Min(6000, 700 / floor.Contact), 0.5f));
        }
        return this;
    }
}
