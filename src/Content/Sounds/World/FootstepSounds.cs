using Tolerance.Content.Sounds.Synthesis;
using static Tolerance.Content.Sounds.Synthesis.AcousticMaterial;

namespace Tolerance.Content.Sounds.World;

/// <summary>Footsteps for each ground type: a heel strike followed by the sole.</summary>
public static class FootstepSounds
{
    private static readonly Resonator Board = Resonator.FreePlate(Wood, 1200, 180, 25, 60), Grating = Resonator.Plate(Steel, 420, 300, 4, 240),
        Slab = Resonator.Plate(Stone, 500, 400, 80, 20), Pebble = Resonator.Plate(Stone, 58, 42, 3.5f, 9);
    public static readonly string[] Grounds = ["Grass", "Gravel", "Mud", "Concrete", "Wood", "Metal"];

    /// <param name="weight">1 for a step; more for a landing on both feet.</param>
    public static SoundRecipe On(string ground, float weight, int take) => Foley.Play("step" + ground + weight, take, 420, weight > 1 ? -23 : -28, f =>
    {
        float roll = 70 / weight;
        foreach ((float at, float level) in new[] { (2f, 1f), (2 + roll, 0.55f) })
        {
            f.Knock(at, f.Random.Vary(ground is "Concrete" or "Metal" ? 170 : 120, 0.1f), 0.2f * level * weight, 45);
            switch (ground)
            {
                case "Grass": f.Whoosh(at, 120, 1400, 2600, 0.5f * level); Rustle(f, at, 16, 110, 0.16f * level, 3200, 7); break;
                case "Gravel": Crunch(f, at, 34, 130, 0.5f * level); f.Buffer.NoiseBurst(f.Random, at, 0.3f * level, 6, 90, Biquad.BandPass(2600, 0.6f)); break;
                case "Mud": f.Whoosh(at, 150, 380, 900, 1.1f * level, 1.6f); Rustle(f, at + 30, 14, 130, 0.3f * level, 900, 12); break;
                case "Wood": Board.Strike(f.Buffer, f.Random, at, 0.6f * level, 0.25f, f.Random.Vary(1, 0.05f)); break;
                case "Metal": Grating.Strike(f.Buffer, f.Random, at, 0.5f * level, 0.2f, f.Random.Vary(1, 0.03f)); break;
                default:
                    Slab.Strike(f.Buffer, f.Random, at, 0.35f * level, 0.2f);
                    f.Buffer.NoiseBurst(f.Random, at, 0.6f * level, 0.5f, 20, Biquad.BandPass(1500, 0.6f));
                    break;
            }
        }
    });

    private static void Rustle(Foley f, float from, int count, float length, float level, float hertz, float each)
    {
        for (int i = 0; i < count; i++)
            f.Buffer.NoiseBurst(f.Random, from + length * f.Random.Unit(), level * f.Random.Between(0.3f, 1), 0.6f, f.Random.Between(0.5f, 1.4f) * each,
                Biquad.BandPass(f.Random.Vary(hertz, 0.4f), 1.2f));
    }

    private static void Crunch(Foley f, float from, int stones, float length, float level)
    {
        for (int i = 0; i < stones; i++)
            Pebble.Strike(f.Buffer, f.Random, from + length * MathF.Pow(f.Random.Unit(), 1.4f), level * f.Random.Between(0.15f, 0.8f), 0.1f,
                f.Random.Vary(1, 0.35f));
    }
}
