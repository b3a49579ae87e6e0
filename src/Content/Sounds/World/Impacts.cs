using Tolerance.Content.Sounds.Guns;
using Tolerance.Content.Sounds.Synthesis;
using static Tolerance.Content.Sounds.Synthesis.Material;

namespace Tolerance.Content.Sounds.World;

/// <summary>Bullet impacts, falling cases and explosions. All but the explosions are mono, for positional playback.</summary>
public static class Impacts
{
    // A hanging plate has little damping at any frequency, which gives it a full ring instead of a single note.
    private static readonly Body SteelTarget = Body.Plate(Steel with { Loss = 0.0007f }, 230, 200, 10, 800);
    private static readonly Body Plank = Body.Loose(Wood, 900, 240, 20, 90);
    private static readonly Body Splinter = Body.Plate(Wood, 110, 42, 3, 40);
    private static readonly Body Slab = Body.Plate(Stone, 500, 400, 80, 45);
    private static readonly Body Chip = Body.Plate(Stone, 62, 46, 3.5f, 14);
    private static readonly Body Pane = Body.Plate(Glass, 300, 200, 4, 160);
    private static readonly Body[] Shards = [.. new[] { 130f, 105, 85, 70, 58, 48 }.Select(size => Body.Plate(Glass, size, size * 0.6f, 3, 110))];

    public static Recipe OnSteel(int take) => Foley.Play("steel", take, 1300, -19, f =>
    {
        f.Track.Burst(f.Dice, 0, 1.1f, 0.1f, 16, Filter.High(1500));      // bullet splash
        var pitch = f.Dice.Vary(1, 0.03f);
        f.Hit(1, SteelTarget, 1.6f, 0.5f, pitch);
        SteelTarget.Strike(f.Track, f.Dice, 1, 0.9f, 0.04f, pitch * 1.004f);      // a detuned copy makes the modes beat
    });

    /// <summary>The board cracks in several places at once, then the splinters fly.</summary>
    public static Recipe OnWood(int take) => Foley.Play("wood", take, 480, -21, f =>
    {
        f.Hit(1, Plank, 0.9f, 0.5f, f.Dice.Vary(1, 0.06f));
        for (var i = 0; i < 7; i++)
        {
            float late = f.Dice.Unit(), at = 1 + 42 * late * late;
            f.Track.Burst(f.Dice, at, 1.5f - late, 0.05f, f.Dice.Between(7, 20), Filter.Band(f.Dice.Between(1100, 3400), 0.8f));
            Plank.Strike(f.Track, f.Dice, at, 0.8f * (1 - late), 0.08f, f.Dice.Between(1.4f, 2.6f));
        }
        Scatter(f, 34, 8, 260, 1.1f, Splinter);
    });

    public static Recipe OnConcrete(int take) => Foley.Play("concrete", take, 800, -21, f =>
    {
        f.Hit(1, Slab, 1.4f, 0.7f, f.Dice.Vary(1, 0.06f));
        f.Track.Burst(f.Dice, 1, 1.1f, 0.1f, 40, Filter.Band(2300, 0.5f)).Burst(f.Dice, 6, 0.25f, 12, 300, Filter.Band(3300, 0.5f));
        Scatter(f, 70, 30, 480, 0.5f, Chip);
    });

    public static Recipe OnGlass(int take) => Foley.Play("glass", take, 1300, -20, f =>
    {
        f.Hit(1, Pane, 1.4f, 0.3f, f.Dice.Vary(1, 0.05f));
        f.Track.Burst(f.Dice, 1, 0.9f, 0.1f, 70, Filter.High(2600)).Burst(f.Dice, 8, 0.12f, 15, 420, Filter.High(4200));
        Scatter(f, 110, 3, 260, 0.75f, Shards);
        Scatter(f, 130, 210, 780, 0.42f, Shards);      // and again when they reach the floor
    });

    /// <summary>Bursting fruit: a thud, a squelch, then drops.</summary>
    public static Recipe OnFruit(int take) => Foley.Play("fruit", take, 800, -20, f =>
    {
        f.Knock(1, f.Dice.Vary(120, 0.1f), 1.1f, 80);
        f.Track.Burst(f.Dice, 0.5f, 1.3f, 0.3f, 55, Filter.Band(850, 0.6f)).Burst(f.Dice, 12, 0.45f, 22, 170, Filter.Band(1500, 0.8f));
        for (var i = 0; i < 60; i++)
        {
            var late = MathF.Pow(f.Dice.Unit(), 1.6f);
            f.Track.Burst(f.Dice, 5 + 230 * late, f.Dice.Between(0.3f, 1.3f) * (1 - 0.8f * late), f.Dice.Between(0.5f, 4), f.Dice.Between(6, 22),
                Filter.Band(f.Dice.Between(450, 2600), 2));
        }
        for (var i = 0; i < 14; i++) Bubble(f, 8 + 240 * MathF.Pow(f.Dice.Unit(), 1.6f), f.Dice.Between(420, 1500), f.Dice.Between(0.04f, 0.16f));
        for (var i = 0; i < 22; i++)      // drops on the ground
            f.Track.Burst(f.Dice, f.Dice.Between(240, 640), f.Dice.Between(0.04f, 0.3f), 0.2f, f.Dice.Between(5, 14),
                Filter.Band(f.Dice.Between(1300, 3800), 1.2f));
    });

    /// <summary>A hit on body armour: a thud and a rustle of gear.</summary>
    public static Recipe OnBody(int take) => Foley.Play("body", take, 420, -20, f =>
    {
        f.Knock(1, f.Dice.Vary(95, 0.1f), 1.3f, 70);
        f.Track.Burst(f.Dice, 0.5f, 0.9f, 0.3f, 40, Filter.Band(620, 0.6f)).Burst(f.Dice, 14, 0.22f, 10, 150, Filter.Band(2100, 0.6f));
    });

    /// <summary>A body with its gear hitting the ground.</summary>
    public static Recipe BodyLands(int take, float weight) => Foley.Play("lands" + weight, take, 800, -21, f =>
    {
        f.Knock(1, f.Dice.Vary(70, 0.08f), 1.2f, 110).Knock(120 + 60 * weight, f.Dice.Vary(88, 0.08f), 0.7f * weight, 90);
        for (var i = 0; i < 9; i++)
            f.Track.Burst(f.Dice, 4 + 300 * weight * f.Dice.Unit(), f.Dice.Between(0.1f, 0.4f), 4, f.Dice.Between(30, 110),
                Filter.Band(f.Dice.Between(500, 2400), 0.7f));
    });

    /// <summary>An empty case dropped from ejection height.</summary>
    public static Recipe Casing(Cartridge round, Body floor, float floorLevel, int take) => Foley.Play($"case{round.Length}{floorLevel}", take, 1100, -31, f =>
    {
        var shell = round == Cartridge.Gauge12
            ? Body.Plate(Polymer, 62, 22, 1, 24)
            : Body.Cup(Brass, round.Radius, 0.08f * round.Radius, 260);
        f.Bounce(2, shell, floor, 1, 150 + round.Length, 0.56f, floorLevel);
        for (float at = 330, gap = 34; at < 700; at += gap *= 1.07f)      // it rolls to a stop
            shell.Strike(f.Track, f.Dice, at, 0.05f * (1 - at / 720), 0.1f, 1.02f);
    });

    public static readonly (string Name, Body Body, float Level)[] Floors =
    [
        ("Concrete", Body.Plate(Stone, 500, 400, 80, 20), 0.25f),
        ("Wood", Body.Loose(Wood, 600, 140, 22, 50), 0.5f),
        ("Steel", Body.Plate(Steel, 500, 400, 10, 90), 0.2f),
    ];

    public static Recipe Explosion(float kilograms, Place place, int take) => new(2.6f, () =>
    {
        var dice = new Dice(Dice.Seed("explosion" + kilograms, take));
        var positive = 4.2f * MathF.Cbrt(kilograms);
        var dry = new Track(1100);
        Shot.Blast(dry, 0.4f, 1.2f, positive);
        dry.Burst(dice, 0.6f, 1.4f, 0.5f, 160, Filter.Low(2400)).Burst(dice, 3, 2.6f, 12, 520, Filter.Low(380)).Saturate(3.2f);
        dry.Burst(dice, 8, 2.4f, 30, 950, Filter.Low(110), Filter.High(32));
        var rubble = new Foley(1100, Dice.Seed("rubble", take));
        Scatter(rubble, 60, 260, 800, 0.5f, Chip, Splinter);
        dry.Add(rubble.Track, 0, 0.16f);
        float[] left = new float[Track.Index(2600)], right = new float[left.Length];
        dry.Samples.CopyTo(left, 0);
        dry.Samples.CopyTo(right, 0);
        place.Answer(dry.Samples, left, right, 0.9f);
        Mastering.Compress(20, 2.5f, 350, left, right);
        return Mastering.Finish(-10 + MathF.Log2(kilograms / 0.2f), left, right);
    });

    private static void Scatter(Foley f, int count, float from, float to, float level, params Body[] pieces)
    {
        for (var i = 0; i < count; i++)
        {
            var late = MathF.Pow(f.Dice.Unit(), 1.7f);
            pieces[(int)(f.Dice.Unit() * pieces.Length)]
                .Strike(f.Track, f.Dice, from + (to - from) * late, level * (1 - 0.8f * late) * f.Dice.Between(0.2f, 1), 0, f.Dice.Vary(1, 0.25f));
        }
    }

    /// <summary>A bubble: a short, decaying tone with rising pitch.</summary>
    private static void Bubble(Foley f, float at, float hertz, float level)
    {
        double phase = 0;
        int start = Track.Index(at), count = Track.Index(26000 / hertz);
        for (var i = 0; i < count && start + i < f.Track.Samples.Length; i++)
        {
            var t = i / (float)count;
            phase += 2 * Math.PI * hertz * (1 + 0.45 * t) / Track.Rate;
            f.Track.Samples[start + i] += (float)Math.Sin(phase) * level * MathF.Exp(-5 * t) * (1 - t);
        }
    }
}
