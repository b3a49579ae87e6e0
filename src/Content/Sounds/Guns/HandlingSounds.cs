using Tolerance.Content.Guns;
using Tolerance.Content.Sounds.Synthesis;
using static Tolerance.Content.Sounds.Synthesis.AcousticMaterial;

namespace Tolerance.Content.Sounds.Guns;

/// <summary>Gun handling sounds, one clip per method. They excite the gun's own resonators, so each gun sounds different.</summary>
public static class HandlingSounds
{
    private const float Level = -25; // dB, for seating a magazine; shots are around -12
    private static readonly Resonator Catch = Resonator.Plate(Steel, 130, 52, 1.2f, 28); // includes its mounting plate; the catch alone would be inaudible
    private static readonly Resonator Spring = Resonator.Plate(Steel, 190, 12, 0.25f, 90);
    private static readonly Resonator Brass = Resonator.Cup(AcousticMaterial.Brass, 5.5f, 0.4f, 220);
    private static readonly Resonator Hull = Resonator.Plate(Polymer, 68, 20, 1.2f, 20);

    /// <summary>Cloth rustle and a light rattle for drawing or holstering.</summary>
    public static SoundRecipe DrawOrHolster(int take, bool up) => Foley.Play(up ? "draw" : "putaway", take, 460, Level - 7, f =>
    {
        f.Buffer.NoiseBurst(f.Random, 8, 0.5f, 50, 150, Biquad.BandPass(up ? 1500 : 1100, 0.5f))
            .NoiseBurst(f.Random, 130, 0.35f, 40, 130, Biquad.BandPass(up ? 2100 : 800, 0.5f));
        f.Hit(up ? 210 : 60, Catch, 0.22f, 0.1f, 0.8f).Hit(up ? 262 : 96, Spring, 0.1f);
    });

    public static SoundRecipe DryFire(GunAcoustics gun, int take) => Foley.Play(gun.Name + "dry", take, 160, -30, f => f
        .Hit(2, Catch, 0.25f, 0, 0.8f).Hit(9, gun.Action, 0.9f, 0.15f).Hit(10.5f, Catch, 0.8f));

    public static SoundRecipe Unload(GunAcoustics gun, int take) => Foley.Play(gun.Name + "unload", take, 480, Level - 1.5f, f => f
        .Hit(4, Catch, 0.9f, 0.1f).Hit(22, gun.Magazine, 0.5f, 0.2f)
        .Slide(28, 130, gun.Magazine, 0.3f).Hit(168, gun.Magazine, 0.6f, 0.2f, 1.06f).Whoosh(150, 190, 700, 420, 0.08f));

    /// <summary>Inserts and seats a magazine.</summary>
    public static SoundRecipe Load(GunAcoustics gun, int take) => Foley.Play(gun.Name + "load", take, 480, Level, f => f
        .Hit(5, gun.Magazine, 0.3f).Slide(12, 105, gun.Magazine, 0.5f)
        .Hit(122, gun.Magazine, 1, 0.75f).Hit(126, Catch, 0.8f).Hit(131, gun.Action, 0.35f));

    /// <summary>Pulls and releases the charging handle.</summary>
    public static SoundRecipe Bolt(GunAcoustics gun, int take) => Foley.Play(gun.Name + "bolt", take, 640, Level + 1, f =>
    {
        PullBolt(f, gun, 0);
        Close(f, gun, 235);
    });

    public static SoundRecipe BoltPull(GunAcoustics gun, int take) => Foley.Play(gun.Name + "pull", take, 420, Level, f => PullBolt(f, gun, 0));
    public static SoundRecipe BoltRelease(GunAcoustics gun, int take) => Foley.Play(gun.Name + "release", take, 360, Level + 1.5f, f => Close(f, gun, 3));

    /// <summary>Handle up, back, forward, down: four separate sounds with the hand's pauses between them.</summary>
    public static SoundRecipe TurnBolt(GunAcoustics gun, int take) => Foley.Play(gun.Name + "turn", take, 1000, Level, f => f
        .Hit(4, gun.Action, 0.5f, 0.1f, 1.1f).Slide(60, 150, gun.Action, 0.3f, 0.2f).Hit(212, gun.Action, 0.9f, 0.35f, 0.93f)
        .Slide(380, 140, gun.Action, 0.32f, 0.2f).Hit(522, gun.Action, 0.7f, 0.3f).Hit(610, gun.Action, 0.8f, 0.4f, 1.05f).Hit(613, Catch, 0.5f));

    public static SoundRecipe PumpBack(GunAcoustics gun, int take) => Foley.Play(gun.Name + "pumpback", take, 420, Level + 2, f => f
        .Hit(3, Catch, 0.5f, 0, 0.7f).Slide(8, 95, gun.Magazine, 0.55f, 0.3f).Hit(106, gun.Action, 1.1f, 0.6f, 0.92f).Hit(111, gun.Magazine, 0.5f));

    public static SoundRecipe PumpForward(GunAcoustics gun, int take) => Foley.Play(gun.Name + "pumpforward", take, 420, Level + 2, f => f
        .Slide(3, 85, gun.Magazine, 0.5f, 0.3f).Hit(92, gun.Action, 1.2f, 0.65f, 1.05f).Hit(97, Catch, 0.9f, 0, 0.8f));

    /// <summary>One shell pushed past the gate into the tube.</summary>
    public static SoundRecipe Shell(GunAcoustics gun, int take) => Foley.Play(gun.Name + "shell", take, 380, Level - 1, f => f
        .Hit(3, gun.Round == Calibre.Gauge12 ? Hull : Brass, 0.4f, 0.1f, 0.8f).Slide(14, 110, Spring, 0.25f, 0.2f)
        .Hit(126, Catch, 0.9f, 0, 0.75f).Hit(129, gun.Magazine, 0.5f, 0.25f));

    public static SoundRecipe CylinderOpen(GunAcoustics gun, int take) => Foley.Play(gun.Name + "open", take, 380, Level - 1, f =>
    {
        f.Hit(3, Catch, 0.7f).Hit(48, gun.Action, 0.7f, 0.3f, 0.95f);
        for (var i = 0; i < 5; i++) f.Hit(85 + i * (20 + i * 5), Catch, 0.28f - i * 0.04f, 0, 1.25f); // the cylinder spins briefly
    });

    public static SoundRecipe CylinderClose(GunAcoustics gun, int take) => Foley.Play(gun.Name + "close", take, 300, Level, f => f
        .Whoosh(0, 60, 500, 900, 0.1f).Hit(52, gun.Action, 1.1f, 0.5f).Hit(57, Catch, 0.8f).Hit(60, gun.Magazine, 0.4f));

    public static SoundRecipe CasesOut(GunAcoustics gun, int take) => Foley.Play(gun.Name + "cases", take, 620, Level, f =>
    {
        f.Slide(3, 45, gun.Magazine, 0.35f, 0.2f).Hit(50, gun.Magazine, 0.7f, 0.2f);
        for (var i = 0; i < 6; i++) f.Hit(62 + i * 17 + f.Random.Between(0, 22), Brass, f.Random.Between(0.2f, 0.5f), 0, f.Random.Vary(1, 0.05f));
    });

    public static SoundRecipe CasesIn(GunAcoustics gun, int take) => Foley.Play(gun.Name + "rounds", take, 560, Level, f =>
    {
        for (var i = 0; i < 6; i++) f.Hit(6 + i * 11, gun.Magazine, 0.25f, 0.05f, f.Random.Vary(1.1f, 0.05f));
        f.Hit(140, gun.Magazine, 0.7f, 0.4f);
    });

    // A belt-fed gun's reload takes seconds, so each of its movements has a clip of its own.
    public static SoundRecipe CoverOpen(GunAcoustics gun, int take) => Foley.Play(gun.Name + "cover", take, 520, Level, f => f
        .Hit(5, Catch, 0.8f).Hit(330, gun.Action, 0.6f, 0.2f, 1.08f));

    /// <summary>The belt is laid in, and the cover shuts.</summary>
    public static SoundRecipe BeltReload(GunAcoustics gun, int take) => Foley.Play(gun.Name + "belt", take, 1400, Level + 1, f =>
    {
        f.Slide(20, 620, Brass, 0.16f, 1.2f);
        for (var i = 0; i < 9; i++) f.Hit(70 + i * 60 + f.Random.Between(0, 25), Brass, f.Random.Between(0.08f, 0.2f), 0, 0.8f);
        f.Hit(1080, gun.Action, 1.2f, 0.8f, 0.9f).Hit(1086, Catch, 0.9f);
    });

    public static SoundRecipe BoxReload(GunAcoustics gun, int take) => Foley.Play(gun.Name + "box", take, 560, Level + 1, f => f
        .Hit(5, gun.Magazine, 0.4f, 0.2f).Slide(10, 230, gun.Magazine, 0.4f).Hit(262, gun.Magazine, 1, 0.8f).Hit(268, Catch, 0.9f));

    private static void PullBolt(Foley f, GunAcoustics gun, float at) => f
        .Hit(at + 3, Catch, 0.35f).Slide(at + 8, 125, gun.Action, 0.28f, 0.1f).Slide(at + 10, 130, Spring, 0.2f, 0.3f)
        .Hit(at + 142, gun.Action, 0.75f, 0.3f, 0.94f);

    private static void Close(Foley f, GunAcoustics gun, float at) => f
        .Slide(at, 38, Spring, 0.3f, 0.1f).Hit(at + 40, gun.Action, 1.25f, 0.55f).Hit(at + 43, Catch, 0.5f).Hit(at + 52, Spring, 0.25f);
}
