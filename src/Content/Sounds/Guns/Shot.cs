using Tolerance.Content.Sounds.Synthesis;

namespace Tolerance.Content.Sounds.Guns;

/// <summary>The sound of one shot as the shooter hears it, built from cartridge, barrel, muzzle device and action.</summary>
public static class Shot
{
    public static Recipe Fire(Gun gun, Muzzle muzzle, Place place, int take) => new(1.5f, () =>
    {
        var dice = new Dice(Dice.Seed(gun.Name + muzzle, take));      // varies per take
        var round = gun.Round;

        // Blast waves of different charges have the same shape; their length grows with the cube root of the energy.
        var positive = 0.42f * MathF.Cbrt(round.Powder / 2.9f) * dice.Vary(1, 0.05f);
        // Muzzle pressure: a large charge in a short, narrow barrel cracks; a small one in a wide barrel booms.
        var pressure = MathF.Sqrt(round.Powder / (round.Bore * round.Bore * 0.785f * gun.Barrel) * 10000);
        var quiet = muzzle == Muzzle.Suppressor;
        var brake = muzzle == Muzzle.Brake;

        var dry = new Track(330);
        Blast(dry, 0.4f, quiet ? 0.16f : 1, quiet ? positive * 2.6f : positive);
        if (brake) Blast(dry, 0.4f + positive * 0.8f, 0.6f, positive * 0.7f);      // the side ports, a little later
        GasJet(dry, dice, Own(gun, 1), pressure, positive, muzzle);
        BarrelPipe(dry, Own(gun, 2), gun.Barrel, quiet ? 0.1f : 0.7f);
        dry.Saturate(quiet ? 1.2f : brake ? 3.4f : 2.8f);
        Boom(dry, Own(gun, 3), positive, quiet ? 0.1f : 0.65f);
        Colour(dry, Own(gun, gun.Accents), MathF.Sqrt(0.3f / positive));
        if (round.Speed > 343) BulletCrack(dry, dice, round, quiet ? 0.025f : 0.09f);
        ActionNoise(dry, gun, take, quiet ? 0.075f : 0.085f);

        float[] left = new float[Track.Index(1500)], right = new float[left.Length];
        dry.Samples.CopyTo(left, 0);
        dry.Samples.CopyTo(right, 0);
        place.Answer(dry.Samples, left, right, quiet ? 0.8f : 1);
        Mastering.Compress(quiet ? 10 : 20, 2.5f, 180, left, right);
        return Mastering.Finish(Loudness(round, muzzle), left, right);
    });

    /// <summary>A random source that is the same for every take of a gun, separate for each layer.</summary>
    private static Dice Own(Gun gun, int layer) => new(Dice.Seed(gun.Name, 100 + layer));

    /// <summary>Target loudness in dB. Real shots differ by 25 dB and more; this keeps their order but compresses the range.</summary>
    public static float Loudness(Cartridge round, Muzzle muzzle) =>
        -13 + 1.3f * MathF.Log2(round.Powder / 1.7f) + muzzle switch { Muzzle.Suppressor => -9, Muzzle.Brake => 1, _ => 0 };

    /// <summary>A Friedlander blast wave: an instant pressure rise, then a decay through a negative phase.</summary>
    public static void Blast(Track track, float at, float level, float positive)
    {
        int start = Track.Index(at), end = Math.Min(track.Samples.Length, start + Track.Index(positive * 12));
        for (var i = start; i < end; i++)
        {
            var t = (i - start + 0.5f) * 1000 / Track.Rate / positive;
            track.Samples[i] += level * (1 - t) * MathF.Exp(-t);
        }
    }

    private static void GasJet(Track dry, Dice dice, Dice own, float pressure, float positive, Muzzle muzzle)
    {
        if (muzzle == Muzzle.Suppressor)      // the baffles release the gas slowly
        {
            dry.Burst(dice, 0.5f, 0.4f, 1.5f, 60, Filter.Band(900, 0.6f));
            dry.Burst(dice, 0.8f, 0.06f, 6, 130, Filter.Band(3200, 0.7f));
            return;
        }
        var loud = muzzle == Muzzle.Brake ? 1.5f : 1;
        dry.Burst(dice, 0.4f, 0.5f * pressure * loud, 0.2f, 8 + 16 * positive, Filter.Low(2600 + 1900 * pressure));
        // One noise layer is fixed per gun and one varies per take: identical noise on every shot makes automatic fire stutter.
        foreach (var roar in new[] { own, dice })
            dry.Burst(roar, 1, (roar == own ? 1.1f : 0.7f) * loud, 1, 30 + 70 * positive, Filter.Band(300 / positive, 0.5f));
    }

    /// <summary>Barrel resonance: the odd harmonics of a pipe closed at one end.</summary>
    private static void BarrelPipe(Track dry, Dice own, float barrel, float level)
    {
        for (var overtone = 1; overtone <= 5; overtone += 2)
            dry.Burst(own, 0.5f, level * 3 / overtone, 0.3f, 40f / overtone, Filter.Band(overtone * 700000 / (4 * barrel), 5));
    }

    private static void Boom(Track dry, Dice own, float positive, float level)
    {
        dry.Burst(own, 1.5f, level * 2.7f, 4, 90 + 230 * positive, Filter.Low(190 / positive), Filter.High(70));
        double phase = 0;
        float envelope = level * 0.4f, fall = Track.Fall60(80 + 150 * positive), hertz = 68 * MathF.Pow(positive, -0.6f);
        for (var i = Track.Index(0.6f); i < dry.Samples.Length; i++)
        {
            dry.Samples[i] += (float)Math.Sin(phase) * envelope;
            phase += 2 * Math.PI * hertz * (0.75 + 0.6 * envelope / level) / Track.Rate;
            envelope *= fall;
        }
    }

    /// <summary>
    /// Three random peaking EQ bands per gun, standing in for the resonances of stock and shooter. Without them, guns with the same cartridge and barrel length
    /// are hard to tell apart.
    /// </summary>
    private static void Colour(Track dry, Dice own, float pitch)
    {
        foreach (var (low, high) in new[] { (220f, 520f), (600f, 1500f), (1900f, 3800f) })
        {
            var band = Filter.Band(pitch * low * MathF.Pow(high / low, own.Unit()), 1.4f);
            var gain = low > 1800 ? own.Between(-0.6f, 0.6f) : own.Unit() < 0.4f ? -0.55f : own.Between(0.6f, 1.5f);
            foreach (ref var x in dry.Samples.AsSpan()) x += gain * band.Next(x);
        }
    }

    /// <summary>The supersonic crack, whose reflections from downrange are heard as a hiss.</summary>
    private static void BulletCrack(Track dry, Dice dice, Cartridge round, float level) =>
        dry.Burst(dice, 7, level * MathF.Sqrt(round.Speed / 343 - 1), 9, 110, Filter.High(1800), Filter.Low(7500));

    private static void ActionNoise(Track dry, Gun gun, int take, float level)
    {
        var foley = new Foley(330, Dice.Seed(gun.Name + "action", take));
        foley.Hit(0.3f, gun.Action, 0.8f);                              // hammer or striker
        if (gun.Stroke > 0)
            foley.Hit(gun.Stroke * 0.42f, gun.Action, 1, 0.3f, 0.94f)   // bolt at the rear
                .Hit(gun.Stroke, gun.Action, 1.2f, 0.2f)                // bolt closes
                .Hit(gun.Stroke + 3, gun.Magazine, 0.5f);
        dry.Add(foley.Track, 0, level);
    }
}
