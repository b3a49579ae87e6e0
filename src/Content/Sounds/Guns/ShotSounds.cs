using Tolerance.Content.Guns;
using Tolerance.Content.Sounds.Synthesis;

namespace Tolerance.Content.Sounds.Guns;

/// <summary>The sound of one shot as the shooter hears it, built from cartridge, barrel, muzzle device and action.</summary>
public static class ShotSounds
{
    public static SoundRecipe Fire(GunAcoustics gun, Muzzle muzzle, Reverb reverb, int take) => new(1.5f, () =>
    {
        var random = new SoundRandom(SoundRandom.Seed(gun.Name + muzzle, take)); // varies per take
        var round = gun.Round;

        // Blast waves of different charges have the same shape; their length grows with the cube root of the energy.
        var positive = 0.42f * MathF.Cbrt(round.Powder / 2.9f) * random.Vary(1, 0.05f);
        // Muzzle pressure: a large charge in a short, narrow barrel cracks; a small one in a wide barrel booms.
        var bore = round.Bullet * 2;
        var pressure = MathF.Sqrt(round.Powder / (bore * bore * 0.785f * gun.Barrel) * 10000);
        var quiet = muzzle == Muzzle.Suppressor;
        var brake = muzzle == Muzzle.Brake;

        var dry = new SampleBuffer(330);
        Blast(dry, 0.4f, quiet ? 0.16f : 1, quiet ? positive * 2.6f : positive);
        if (brake) Blast(dry, 0.4f + positive * 0.8f, 0.6f, positive * 0.7f); // the side ports, a little later
        GasJet(dry, random, GunRandom(gun, 1), pressure, positive, muzzle);
        BarrelResonance(dry, GunRandom(gun, 2), gun.Barrel, quiet ? 0.1f : 0.7f);
        dry.Saturate(quiet ? 1.2f : brake ? 3.4f : 2.8f);
        Equalise(dry, GunRandom(gun, gun.EqSeed), MathF.Sqrt(0.3f / positive));
        Boom(dry, GunRandom(gun, 3), positive, MathF.Sqrt(positive) * (quiet ? 0.35f : 2.4f));
        if (round.Speed > 343) BulletCrack(dry, random, round, quiet ? 0.025f : 0.09f);
        ActionNoise(dry, gun, take, quiet ? 0.075f : 0.085f);

        float[] left = new float[SampleBuffer.Index(1500)], right = new float[left.Length];
        dry.Samples.CopyTo(left, 0);
        dry.Samples.CopyTo(right, 0);
        reverb.AddWet(dry.Samples, left, right, quiet ? 0.8f : 1);
        Mastering.Compress(quiet ? 10 : 20, 2.5f, 180, left, right);
        return Mastering.Finish(Loudness(round, muzzle), left, right);
    });

    /// <summary>A random source that is the same for every take of a gun, separate for each layer.</summary>
    private static SoundRandom GunRandom(GunAcoustics gun, int layer) => new(SoundRandom.Seed(gun.Name, 100 + layer));

    /// <summary>Target loudness in dB. Real shots differ by 25 dB and more; this keeps their order but compresses the range.</summary>
    public static float Loudness(Calibre round, Muzzle muzzle) =>
        -13 + 1.3f * MathF.Log2(round.Powder / 1.7f) + muzzle switch { Muzzle.Suppressor => -9, Muzzle.Brake => 1, _ => 0 };

    /// <summary>A Friedlander blast wave: an instant pressure rise, then a decay through a negative phase.</summary>
    public static void Blast(SampleBuffer buffer, float at, float level, float positive)
    {
        int start = SampleBuffer.Index(at), end = Math.Min(buffer.Samples.Length, start + SampleBuffer.Index(positive * 12));
        for (var i = start; i < end; i++)
        {
            var t = (i - start + 0.5f) * 1000 / SampleBuffer.SampleRate / positive;
            buffer.Samples[i] += level * (1 - t) * MathF.Exp(-t);
        }
    }

    private static void GasJet(SampleBuffer dry, SoundRandom random, SoundRandom gunRandom, float pressure, float positive, Muzzle muzzle)
    {
        if (muzzle == Muzzle.Suppressor) // the baffles release the gas slowly
        {
            dry.NoiseBurst(random, 0.5f, 0.4f, 1.5f, 60, Biquad.BandPass(900, 0.6f));
            dry.NoiseBurst(random, 0.8f, 0.06f, 6, 130, Biquad.BandPass(3200, 0.7f));
            return;
        }
        var loud = muzzle == Muzzle.Brake ? 1.5f : 1;
        dry.NoiseBurst(random, 0.4f, 0.5f * pressure * loud, 0.2f, 8 + 16 * positive, Biquad.LowPass(2600 + 1900 * pressure));
        // One noise layer is fixed per gun and one varies per take: identical noise on every shot makes automatic fire stutter.
        foreach (var roar in new[] { gunRandom, random })
            dry.NoiseBurst(roar, 1, (roar == gunRandom ? 1.1f : 0.7f) * loud, 1, 30 + 70 * positive, Biquad.BandPass(300 / positive, 0.5f));
    }

    /// <summary>Barrel resonance: the odd harmonics of a pipe closed at one end.</summary>
    private static void BarrelResonance(SampleBuffer dry, SoundRandom gunRandom, float barrel, float level)
    {
        for (var overtone = 1; overtone <= 5; overtone += 2)
            dry.NoiseBurst(gunRandom, 0.5f, level * 3 / overtone, 0.3f, 40f / overtone, Biquad.BandPass(overtone * 700000 / (4 * barrel), 5));
    }

    private static void Boom(SampleBuffer dry, SoundRandom gunRandom, float positive, float level)
    {
        dry.NoiseBurst(gunRandom, 1.5f, level * 2.7f, 4, 90 + 230 * positive, Biquad.LowPass(190 / positive), Biquad.HighPass(70));
        double phase = 0;
        float envelope = level * 0.4f, fall = SampleBuffer.DecayPerSample(80 + 150 * positive);
        float hertz = gunRandom.Vary(68, 0.2f) * MathF.Pow(positive, -0.6f);
        for (var i = SampleBuffer.Index(0.6f); i < dry.Samples.Length; i++)
        {
            dry.Samples[i] += (float)Math.Sin(phase) * envelope;
            phase += 2 * Math.PI * hertz * (0.75 + 0.6 * envelope / level) / SampleBuffer.SampleRate;
            envelope *= fall;
        }
    }

    /// <summary>
    /// Three random peaking EQ bands per gun, standing in for the resonances of stock and shooter. Without them, guns with the same cartridge and barrel length
    /// are hard to tell apart.
    /// </summary>
    private static void Equalise(SampleBuffer dry, SoundRandom gunRandom, float pitch)
    {
        foreach (var (low, high) in new[] { (220f, 520f), (600f, 1500f), (1900f, 3800f) })
        {
            var band = Biquad.BandPass(pitch * low * MathF.Pow(high / low, gunRandom.Unit()), 1.4f);
            var gain = low > 1800 ? gunRandom.Between(-0.6f, 0.6f) : gunRandom.Unit() < 0.4f ? -0.55f : gunRandom.Between(0.6f, 1.5f);
            foreach (ref var x in dry.Samples.AsSpan()) x += gain * band.Next(x);
        }
    }

    /// <summary>The supersonic crack, whose reflections from downrange are heard as a hiss.</summary>
    private static void BulletCrack(SampleBuffer dry, SoundRandom random, Calibre round, float level) =>
        dry.NoiseBurst(random, 7, level * MathF.Sqrt(round.Speed / 343 - 1), 9, 110, Biquad.HighPass(1800), Biquad.LowPass(7500));

    private static void ActionNoise(SampleBuffer dry, GunAcoustics gun, int take, float level)
    {
        var foley = new Foley(330, SoundRandom.Seed(gun.Name + "action", take));
        foley.Hit(0.3f, gun.Action, 0.8f); // hammer or striker
        if (gun.CycleTime > 0)
            foley.Hit(gun.CycleTime * 0.42f, gun.Action, 1, 0.3f, 0.94f)   // bolt at the rear
                .Hit(gun.CycleTime, gun.Action, 1.2f, 0.2f)                // bolt closes
                .Hit(gun.CycleTime + 3, gun.Magazine, 0.5f);
        dry.Add(foley.Buffer, 0, level);
    }
}
