using Tolerance.Content.Guns;
using Tolerance.Content.Sounds.Guns;
using Tolerance.Content.Sounds.Synthesis;
using static Tolerance.Content.Sounds.Synthesis.AcousticMaterial;

namespace Tolerance.Content.Sounds.World;

/// <summary>Bullet impacts, falling cases and explosions. All but the explosions are mono, for positional playback.</summary>
public static class ImpactSounds
{
    // A hanging plate has little damping at any frequency, which gives it a full ring instead of a single note.
    private static readonly Resonator SteelTarget = Resonator.Plate(Steel with { Loss = 0.0007f }, 230, 200, 10, 800);
    private static readonly Resonator Plank = Resonator.FreePlate(Wood, 900, 240, 20, 90);
    private static readonly Resonator Splinter = Resonator.Plate(Wood, 110, 42, 3, 40);
    private static readonly Resonator Slab = Resonator.Plate(Stone, 500, 400, 80, 45);
    private static readonly Resonator Chip = Resonator.Plate(Stone, 62, 46, 3.5f, 14);
    private static readonly Resonator Pane = Resonator.Plate(Glass, 300, 200, 4, 160);
    private static readonly Resonator[] Shards = [.. new[] { 130f, 105, 85, 70, 58, 48 }.Select(size => Resonator.Plate(Glass, size, size * 0.6f, 3, 110))];

    public static SoundRecipe OnSteel(int take) => Foley.Play("steel", take, 1300, -19, f =>
    {
        f.Buffer.NoiseBurst(f.Random, 0, 1.1f, 0.1f, 16, Biquad.HighPass(1500)); // bullet splash
        var pitch = f.Random.Vary(1, 0.03f);
        f.Hit(1, SteelTarget, 1.6f, 0.5f, pitch);
        SteelTarget.Strike(f.Buffer, f.Random, 1, 0.9f, 0.04f, pitch * 1.004f); // a detuned copy makes the modes beat
    });

    /// <summary>The board cracks in several places at once, then the splinters fly.</summary>
    public static SoundRecipe OnWood(int take) => Foley.Play("wood", take, 480, -21, f =>
    {
        f.Hit(1, Plank, 0.9f, 0.5f, f.Random.Vary(1, 0.06f));
        for (var i = 0; i < 7; i++)
        {
            float late = f.Random.Unit(), at = 1 + 42 * late * late;
            f.Buffer.NoiseBurst(f.Random, at, 1.5f - late, 0.05f, f.Random.Between(7, 20), Biquad.BandPass(f.Random.Between(1100, 3400), 0.8f));
            Plank.Strike(f.Buffer, f.Random, at, 0.8f * (1 - late), 0.08f, f.Random.Between(1.4f, 2.6f));
        }
        Scatter(f, 34, 8, 260, 1.1f, Splinter);
    });

    public static SoundRecipe OnConcrete(int take) => Foley.Play("concrete", take, 800, -21, f =>
    {
        f.Hit(1, Slab, 1.4f, 0.7f, f.Random.Vary(1, 0.06f));
        f.Buffer.NoiseBurst(f.Random, 1, 1.1f, 0.1f, 40, Biquad.BandPass(2300, 0.5f)).NoiseBurst(f.Random, 6, 0.25f, 12, 300, Biquad.BandPass(3300, 0.5f));
        Scatter(f, 70, 30, 480, 0.5f, Chip);
    });

    /// <summary>A thud, and soil that patters back down.</summary>
    public static SoundRecipe OnDirt(int take) => Foley.Play("dirt", take, 520, -22, f =>
    {
        f.Knock(1, f.Random.Vary(115, 0.1f), 0.7f, 75);
        f.Buffer.NoiseBurst(f.Random, 0.5f, 1.5f, 0.2f, 45, Biquad.BandPass(560, 0.5f)).NoiseBurst(f.Random, 6, 0.4f, 12, 170, Biquad.BandPass(1500, 0.5f));
        for (var i = 0; i < 34; i++)
            f.Buffer.NoiseBurst(f.Random, 40 + 400 * MathF.Pow(f.Random.Unit(), 1.5f), f.Random.Between(0.06f, 0.4f), 0.3f, f.Random.Between(4, 14),
                Biquad.BandPass(f.Random.Between(800, 3000), 1.2f));
    });

    /// <summary>A slap, then drops and bubbles as the water closes.</summary>
    public static SoundRecipe OnWater(int take) => Foley.Play("water", take, 700, -22, f =>
    {
        f.Knock(1, f.Random.Vary(150, 0.1f), 0.5f, 60);
        f.Buffer.NoiseBurst(f.Random, 0.5f, 1.4f, 0.3f, 50, Biquad.BandPass(1100, 0.5f)).NoiseBurst(f.Random, 10, 0.5f, 25, 240, Biquad.BandPass(2600, 0.5f));
        for (var i = 0; i < 30; i++) Bubble(f, 60 + 420 * MathF.Pow(f.Random.Unit(), 1.4f), f.Random.Between(500, 2200), f.Random.Between(0.03f, 0.14f));
    });

    /// <summary>A sheet that is punched through: a snap and a short flutter.</summary>
    public static SoundRecipe OnPaper(int take) => Foley.Play("paper", take, 180, -25, f => f.Buffer
        .NoiseBurst(f.Random, 0.5f, 1.2f, 0.05f, 10, Biquad.BandPass(f.Random.Vary(2500, 0.1f), 0.6f))
        .NoiseBurst(f.Random, 4, 0.5f, 2, 70, Biquad.BandPass(f.Random.Vary(1300, 0.1f), 0.8f)));

    public static SoundRecipe OnGlass(int take) => Foley.Play("glass", take, 1300, -20, f =>
    {
        f.Hit(1, Pane, 1.4f, 0.3f, f.Random.Vary(1, 0.05f));
        f.Buffer.NoiseBurst(f.Random, 1, 0.9f, 0.1f, 70, Biquad.HighPass(2600)).NoiseBurst(f.Random, 8, 0.12f, 15, 420, Biquad.HighPass(4200));
        Scatter(f, 110, 3, 260, 0.75f, Shards);
        Scatter(f, 130, 210, 780, 0.42f, Shards); // and again when they reach the floor
    });

    /// <summary>Bursting fruit: a thud, a squelch, then drops.</summary>
    public static SoundRecipe OnFruit(int take) => Foley.Play("fruit", take, 800, -20, f =>
    {
        f.Knock(1, f.Random.Vary(120, 0.1f), 1.1f, 80);
        f.Buffer.NoiseBurst(f.Random, 0.5f, 1.3f, 0.3f, 55, Biquad.BandPass(850, 0.6f)).NoiseBurst(f.Random, 12, 0.45f, 22, 170, Biquad.BandPass(1500, 0.8f));
        for (var i = 0; i < 60; i++)
        {
            var late = MathF.Pow(f.Random.Unit(), 1.6f);
            f.Buffer.NoiseBurst(f.Random, 5 + 230 * late, f.Random.Between(0.3f, 1.3f) * (1 - 0.8f * late), f.Random.Between(0.5f, 4), f.Random.Between(6, 22),
                Biquad.BandPass(f.Random.Between(450, 2600), 2));
        }
        for (var i = 0; i < 14; i++) Bubble(f, 8 + 240 * MathF.Pow(f.Random.Unit(), 1.6f), f.Random.Between(420, 1500), f.Random.Between(0.04f, 0.16f));
        for (var i = 0; i < 22; i++) // drops on the ground
            f.Buffer.NoiseBurst(f.Random, f.Random.Between(240, 640), f.Random.Between(0.04f, 0.3f), 0.2f, f.Random.Between(5, 14),
                Biquad.BandPass(f.Random.Between(1300, 3800), 1.2f));
    });

    /// <summary>A hit on body armour: a thud and a rustle of gear.</summary>
    public static SoundRecipe OnBody(int take) => Foley.Play("body", take, 420, -20, f =>
    {
        f.Knock(1, f.Random.Vary(130, 0.1f), 0.5f, 70);
        f.Buffer.NoiseBurst(f.Random, 0.5f, 1.8f, 0.3f, 40, Biquad.BandPass(620, 0.6f)).NoiseBurst(f.Random, 14, 0.4f, 10, 150, Biquad.BandPass(2100, 0.6f));
    });

    /// <summary>A body with its gear hitting the ground.</summary>
    public static SoundRecipe BodyLands(int take, float weight) => Foley.Play("lands" + weight, take, 800, -21, f =>
    {
        f.Knock(1, f.Random.Vary(85, 0.08f), 0.5f, 110).Knock(120 + 60 * weight, f.Random.Vary(105, 0.08f), 0.3f * weight, 90);
        for (var i = 0; i < 9; i++)
            f.Buffer.NoiseBurst(f.Random, 4 + 300 * weight * f.Random.Unit(), f.Random.Between(0.2f, 0.7f), 4, f.Random.Between(30, 110),
                Biquad.BandPass(f.Random.Between(500, 2400), 0.7f));
    });

    /// <summary>An empty case dropped from ejection height.</summary>
    public static SoundRecipe Casing(Calibre round, Resonator floor, float floorLevel, int take) =>
        Foley.Play($"case{round.CaseLength}{floorLevel}", take, 1100, -31, f =>
    {
        var shell = round == Calibre.Gauge12
            ? Resonator.Plate(Polymer, 62, 22, 1, 24)
            : Resonator.Cup(Brass, round.Case, 0.08f * round.Case, 140);
        f.Bounce(2, shell, floor, 1, 150 + round.CaseLength, 0.56f, floorLevel);
        for (float at = 330, gap = 34; at < 700; at += gap *= 1.07f) // it rolls to a stop
            shell.Strike(f.Buffer, f.Random, at, 0.05f * (1 - at / 720), 0.1f, 1.02f);
    });

    public static readonly (string Name, Resonator Body, float Level)[] Floors =
    [
        ("Concrete", Resonator.Plate(Stone, 500, 400, 80, 20), 0.9f),
        ("Wood", Resonator.FreePlate(Wood, 600, 140, 22, 50), 0.5f),
        ("Steel", Resonator.Plate(Steel, 500, 400, 10, 90), 0.6f),
    ];

    public static SoundRecipe Explosion(float kilograms, Reverb reverb, int take) => new(2.6f, () =>
    {
        var random = new SoundRandom(SoundRandom.Seed("explosion" + kilograms, take));
        var positive = 4.2f * MathF.Cbrt(kilograms);
        var dry = new SampleBuffer(1100);
        ShotSounds.Blast(dry, 0.4f, 1.2f, positive);
        dry.NoiseBurst(random, 0.6f, 1.4f, 0.5f, 160, Biquad.LowPass(2400)).NoiseBurst(random, 3, 2.6f, 12, 520, Biquad.LowPass(380)).Saturate(3.2f);
        dry.NoiseBurst(random, 8, 2.4f, 30, 950, Biquad.LowPass(110), Biquad.HighPass(32));
        var rubble = new Foley(1100, SoundRandom.Seed("rubble", take));
        Scatter(rubble, 60, 260, 800, 0.5f, Chip, Splinter);
        dry.Add(rubble.Buffer, 0, 0.16f);
        float[] left = new float[SampleBuffer.Index(2600)], right = new float[left.Length];
        dry.Samples.CopyTo(left, 0);
        dry.Samples.CopyTo(right, 0);
        reverb.AddWet(dry.Samples, left, right, 0.9f);
        Mastering.Compress(20, 2.5f, 350, left, right);
        return Mastering.Finish(-10 + MathF.Log2(kilograms / 0.2f), left, right);
    });

    private static void Scatter(Foley f, int count, float from, float to, float level, params Resonator[] pieces)
    {
        for (var i = 0; i < count; i++)
        {
            var late = MathF.Pow(f.Random.Unit(), 1.7f);
            pieces[(int)(f.Random.Unit() * pieces.Length)]
                .Strike(f.Buffer, f.Random, from + (to - from) * late, level * (1 - 0.8f * late) * f.Random.Between(0.2f, 1), 0, f.Random.Vary(1, 0.25f));
        }
    }

    /// <summary>A bubble: a short, decaying tone with rising pitch.</summary>
    private static void Bubble(Foley f, float at, float hertz, float level)
    {
        double phase = 0;
        int start = SampleBuffer.Index(at), count = SampleBuffer.Index(26000 / hertz);
        for (var i = 0; i < count && start + i < f.Buffer.Samples.Length; i++)
        {
            var t = i / (float)count;
            phase += 2 * Math.PI * hertz * (1 + 0.45 * t) / SampleBuffer.SampleRate;
            f.Buffer.Samples[start + i] += (float)Math.Sin(phase) * level * MathF.Exp(-5 * t) * (1 - t);
        }
    }
}
