using Tolerance.Content.Sounds.Synthesis;

namespace Tolerance.Content.Sounds.Guns;

/// <summary>The sound of one shot as the shooter hears it, built from cartridge, barrel, muzzle device and action.</summary>
public static class Shot
{
    public static Recipe Fire(Gun gun, Muzzle muzzle, Place place, int take) => new(1.5f, () =>
    {
        var dice = new Dice(Dice.Seed(gun.Name + muzzle, take));      // what changes from shot to shot
        var round = gun.Round;

        // Blast waves of different charges have the same shape; their length grows with the cube root of the energy.
        var positive = 0.42f * MathF.Cbrt(round.Powder / 2.9f) * dice.Vary(1, 0.05f);
        // Gas left at the muzzle: much powder in a thin, short barrel leaves with a crack, little in a wide one with a boom.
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

    /// <summary>Randomness that stays with the gun from shot to shot, separate for each layer.</summary>
    private static Dice Own(Gun gun, int layer) => new(Dice.Seed(gun.Name, 100 + layer));

    /// <summary>Real shots differ by 25 dB and more. Here the order is kept and the distance is made bearable.</summary>
    public static float Loudness(Cartridge round, Muzzle muzzle) =>
        -13 + 1.3f * MathF.Log2(round.Powder / 1.7f) + muzzle switch { Muzzle.Suppressor => -9, Muzzle.Brake => 1, _ => 0 };

    /// <summary>The pressure jumps, falls below the air around it, and comes back: a Friedlander wave.</summary>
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
        if (muzzle == Muzzle.Suppressor)      // the gas trickles out through the baffles
        {
            dry.Burst(dice, 0.5f, 0.4f, 1.5f, 60, Filter.Band(900, 0.6f));
            dry.Burst(dice, 0.8f, 0.06f, 6, 130, Filter.Band(3200, 0.7f));
            return;
        }
        var loud = muzzle == Muzzle.Brake ? 1.5f : 1;
        dry.Burst(dice, 0.4f, 0.5f * pressure * loud, 0.2f, 8 + 16 * positive, Filter.Low(2600 + 1900 * pressure));
        // Half of the roar belongs to the gun and half to the shot: the same roar every time makes fast fire stutter.
        foreach (var roar in new[] { own, dice })
            dry.Burst(roar, 1, (roar == own ? 1.1f : 0.7f) * loud, 1, 30 + 70 * positive, Filter.Band(300 / positive, 0.5f));
    }

    /// <summary>The hot gas in the barrel rings like the air in a pipe closed at one end.</summary>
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
    /// Stock, hands and cheek colour the sound too. Nobody can list that from a drawing, so each gun has three accents of its own,
    /// drawn by its number in the arsenal. Without them two guns of one cartridge and length are hard to tell apart.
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

    /// <summary>A bullet faster than sound drags a cone of sharp waves along the range; its reflections come back as a hiss.</summary>
    private static void BulletCrack(Track dry, Dice dice, Cartridge round, float level) =>
        dry.Burst(dice, 7, level * MathF.Sqrt(round.Speed / 343 - 1), 9, 110, Filter.High(1800), Filter.Low(7500));

    private static void ActionNoise(Track dry, Gun gun, int take, float level)
    {
        var foley = new Foley(330, Dice.Seed(gun.Name + "action", take));
        foley.Hit(0.3f, gun.Action, 0.8f);                              // hammer or striker, felt more than heard
        if (gun.Stroke > 0)
            foley.Hit(gun.Stroke * 0.42f, gun.Action, 1, 0.3f, 0.94f)   // bolt at the rear
                .Hit(gun.Stroke, gun.Action, 1.2f, 0.2f)                // and home
                .Hit(gun.Stroke + 3, gun.Magazine, 0.5f);
        dry.Add(foley.Track, 0, level);
    }
}
