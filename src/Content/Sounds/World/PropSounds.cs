using Tolerance.Content.Sounds.Synthesis;
using static Tolerance.Content.Sounds.Synthesis.AcousticMaterial;

namespace Tolerance.Content.Sounds.World;

/// <summary>Doors, and things that are thrown or dropped. Mono, for positional playback.</summary>
public static class PropSounds
{
    private static readonly Resonator Leaf = Resonator.FreePlate(Wood, 2000, 850, 38, 130), Latch = Resonator.Plate(Steel, 140, 60, 1.4f, 30),
        Hinge = Resonator.Plate(Steel, 260, 70, 2.5f, 60), Lump = Resonator.Plate(Steel, 150, 60, 4, 45), Ring = Resonator.Plate(Steel, 90, 40, 1, 60);

    /// <summary>The latch, then the hinges for as long as the leaf swings.</summary>
    public static SoundRecipe DoorOpens(int take) => Foley.Play("dooropens", take, 900, -23, f => f
        .Hit(4, Latch, 0.8f, 0.2f, 0.9f).Hit(62, Latch, 0.6f, 0.1f, 1.1f).Knock(66, 150, 0.35f, 70)
        .Slide(90, 560, Hinge, 0.22f, 1.6f).Whoosh(110, 560, 260, 420, 0.35f));

    public static SoundRecipe DoorShuts(int take) => Foley.Play("doorshuts", take, 1150, -21, f => f
        .Slide(10, 600, Hinge, 0.14f, 1.8f).Whoosh(60, 620, 300, 480, 0.25f)
        .Hit(690, Leaf, 1.1f, 0.9f).Knock(691, 105, 0.7f, 120).Hit(699, Latch, 0.9f, 0.2f, 0.85f));

    /// <summary>A gun or a grenade that hits the ground.</summary>
    public static SoundRecipe MetalLands(int take) => Foley.Play("metallands", take, 420, -23, f => f
        .Knock(1, f.Random.Vary(165, 0.08f), 0.6f, 60).Hit(2, Lump, 0.7f, 0.5f, f.Random.Vary(0.9f, 0.06f)).Hit(118, Lump, 0.25f, 0.2f));

    /// <summary>The pin comes out, and then the arm swings.</summary>
    public static SoundRecipe GrenadeThrow(int take) => Foley.Play("grenadethrow", take, 980, -24, f => f
        .Slide(0, 90, Ring, 0.35f).Hit(96, Ring, 0.9f, 0.1f).Hit(150, Ring, 0.3f, 0, 1.2f).Whoosh(610, 260, 420, 1300, 1));

    /// <summary>A fist cuts through the air, and its sleeve snaps.</summary>
    public static SoundRecipe Punch(int take) => Foley.Play("punch", take, 260, -19, f =>
    {
        f.Whoosh(0, 120, 500, 1900, 0.9f, 1.2f).Knock(62, f.Random.Vary(210, 0.1f), 0.3f, 45);
        f.Buffer.NoiseBurst(f.Random, 62, 0.9f, 0.2f, 28, Biquad.BandPass(1500, 0.7f));
    });
}
