using Tolerance.Content.Sounds.Guns;
using Tolerance.Content.Sounds.Synthesis;
using static Tolerance.Content.Sounds.Synthesis.AcousticMaterial;

namespace Tolerance.Content.Sounds.World;

/// <summary>
/// UI sounds, made from gun and workshop noises. Confirming sounds are higher and tighter, going back is lower and softer, and only rewards are pitched.
/// </summary>
public static class InterfaceSounds
{
    private const float Level = -25; // 12 dB below a rifle shot
    // These model the mounting plate, since a part as small as a latch is inaudible by itself.
    private static readonly Resonator Selector = Resonator.Plate(Steel, 150, 58, 1.2f, 26);
    private static readonly Resonator Ratchet = Resonator.Plate(Steel, 110, 48, 1.2f, 14);
    private static readonly Resonator Receiver = Resonator.Plate(Aluminium, 200, 60, 3, 60);
    private static readonly Resonator Magazine = Resonator.Plate(Aluminium, 180, 62, 1, 38);
    private static readonly Resonator Grip = Resonator.Plate(Polymer, 110, 40, 3, 24);
    private static readonly Resonator Bench = Resonator.FreePlate(Wood, 700, 260, 30, 70);
    private static readonly Resonator Pad = Resonator.Plate(Rubber, 60, 60, 12, 30);
    private static readonly Resonator Case = Resonator.Cup(Brass, 6.5f, 0.5f, 300);
    private static readonly Resonator Bar = Resonator.TunedBar(1046.5f, 1100); // C6, so that rewards are in key with the music
    private static readonly Resonator Crate = Resonator.FreePlate(Wood, 520, 300, 14, 110);

    public static readonly Dictionary<string, Func<SoundRecipe>> Noises = new()
    {
        ["button1SFX"] = () => Play("b1", 90, 0, f => f.Hit(2, Selector, 1, 0.2f).Hit(14, Grip, 0.35f)),
        ["button2SFX"] = () => Play("b2", 100, 0, f => f.Hit(2, Selector, 0.9f, 0.25f, 1.12f).Hit(24, Selector, 0.6f, 0, 1.25f)),
        ["button3SFX"] = () => Play("b3", 90, -1, f => f.Hit(2, Magazine, 0.7f, 0.3f, 1.1f).Hit(9, Ratchet, 0.5f)),
        ["button4SFX"] = () => Play("b4", 110, -1, f => f.Hit(2, Grip, 0.9f, 0.3f, 1.15f).Hit(20, Selector, 0.45f, 0, 1.1f)),
        ["buttonBackSFX"] = () => Play("back", 120, -1.5f, f => f.Hit(2, Grip, 0.9f, 0.4f, 0.85f).Hit(26, Selector, 0.3f, 0.1f, 0.74f)),
        ["rubberButtonSFX"] = () => Play("rubber", 100, -1, f => f.Hit(2, Pad, 1, 0.5f).Hit(16, Grip, 0.5f, 0.1f)),
        ["lockedSFX"] = () => Play("locked", 120, 0, f => f.Hit(2, Receiver, 0.5f, 0.9f, 0.62f).Hit(30, Grip, 0.5f, 0.3f, 0.7f)),
        ["tickSFX"] = () => Play("tick", 45, -4, f => f.Hit(1, Ratchet, 1)),
        ["timerTickSFX"] = () => Play("timertick", 80, 0, f => f.Hit(1, Selector, 1, 0.35f, 0.82f)),
        ["timerBeepSFX"] = () => Play("timergo", 260, 3, f => f.Hit(1, Receiver, 1, 0.5f, 1.3f).Hit(5, Selector, 1, 0, 1.2f)),
        ["trialsTickSFX"] = () => Play("trialstick", 70, -2, f => f.Hit(1, Ratchet, 1, 0.2f, 0.8f)),

        ["wooshSFX"] = () => Play("woosh", 240, -3, f => f.Whoosh(0, 210, 450, 1500, 1)),
        ["woosh2SFX"] = () => Play("woosh2", 270, -3, f => f.Whoosh(0, 240, 1400, 420, 1)),
        ["wooshFastSFX"] = () => Play("wooshfast", 140, -3, f => f.Whoosh(0, 115, 700, 2300, 1)),
        ["zoominSFX"] = () => Play("zoomin", 170, -2, f => Turn(f, 5, 1.0f, 0.04f)),
        ["zoomOutFX"] = () => Play("zoomout", 170, -2, f => Turn(f, 5, 1.16f, -0.04f)),
        ["popUpSFX"] = () => Play("popup", 150, -1, f => f.Whoosh(0, 70, 500, 1200, 0.3f).Hit(58, Bench, 1, 0.4f).Hit(61, Grip, 0.4f)),
        ["shopTabSFX"] = () => Play("tab", 110, -1, f => f.Slide(0, 38, Grip, 0.3f).Hit(40, Selector, 0.8f, 0.2f, 0.95f)),
        ["pickUpSFX"] = () => Play("pickup", 170, -1, f => f.Hit(2, Bench, 0.5f).Slide(8, 60, Grip, 0.3f).Hit(72, Magazine, 0.4f, 0.1f, 1.1f)),

        ["fireSelectorSFX"] = () => Play("selector", 90, 0, f => f.Slide(0, 16, Ratchet, 0.3f, 0).Hit(18, Selector, 1, 0.15f, 0.92f)),
        ["scopeSFX"] = () => Play("scope", 200, -2, f => f.Whoosh(0, 120, 600, 1100, 0.35f).Hit(110, Receiver, 0.3f, 0.15f, 1.2f)),
        ["highlightGunSFX"] = () => Play("highlight", 150, -1, f => f.Hit(2, Receiver, 0.5f, 0.3f, 1.1f).Hit(34, Selector, 0.6f, 0, 1.1f)),
        ["saveGunSFX"] = () => Play("save", 300, 1, f => f.Hit(3, Magazine, 0.6f, 0.6f).Hit(7, Selector, 0.5f)
            .Hit(120, Receiver, 0.8f, 0.4f, 1.05f).Hit(124, Selector, 0.6f)),
        ["rangeButtonSFX"] = () => Play("range", 330, 1.5f, f => f.Slide(0, 90, Receiver, 0.3f, 0.1f)
            .Hit(92, Receiver, 0.7f, 0.3f, 0.94f).Hit(205, Receiver, 1.1f, 0.6f).Hit(209, Selector, 0.5f)),
        ["camoSFX"] = () => Play("camo", 130, -2, f => f.Whoosh(0, 100, 1500, 2300, 0.6f).Hit(84, Grip, 0.4f, 0.1f)),
        ["camoApplySFX"] = () => Play("camoapply", 340, 0, f => f.Whoosh(0, 120, 1400, 2100, 0.5f)
            .Whoosh(125, 130, 1600, 2400, 0.5f).Hit(270, Receiver, 0.6f, 0.3f)),
        ["reticleSFX"] = () => Play("reticle", 80, -2, f => f.Hit(1, Ratchet, 0.8f, 0.1f, 0.9f).Hit(19, Ratchet, 0.6f, 0, 1.05f)),
        ["reticleApplySFX"] = () => Play("reticleapply", 170, -0.5f, f => { Turn(f, 3, 0.95f, 0.05f); f.Hit(100, Selector, 1, 0.25f); }),

        ["headshotHitSFX"] = () => Play("headshot", 240, 3, f => f.Hit(1, Case, 0.8f, 0.5f, 0.5f).Hit(3, Selector, 0.9f)),
        ["endGameSFX"] = () => Play("end", 750, 4, f => f.Hit(2, Receiver, 1, 0.8f, 0.8f).Hit(190, Receiver, 0.9f, 0.7f, 0.72f)
            .Knock(195, 80, 0.5f, 200)),
        ["grenadeFireSFX"] = () => Play("launcher", 420, 9, f =>
        {
            ShotSounds.Blast(f.Buffer, 1, 0.9f, 1.6f);
            f.Knock(2, 130, 0.4f, 90).Hit(2, Receiver, 0.35f, 0.3f, 0.8f);
            f.Buffer.NoiseBurst(f.Random, 1, 2.4f, 0.5f, 130, Biquad.BandPass(290, 1.6f)) // the short wide tube
                .NoiseBurst(f.Random, 1, 1.4f, 0.5f, 80, Biquad.BandPass(800, 0.6f)).NoiseBurst(f.Random, 3, 0.35f, 6, 190, Biquad.BandPass(1900, 0.5f));
        }),
        ["voteStartSFX"] = () => Play("votestart", 320, 1, f => f.Whoosh(0, 90, 500, 1400, 0.3f).Hit(80, Bench, 1, 0.5f)
            .Hit(180, Bench, 0.9f, 0.4f, 1.15f)),
        ["voteSFX"] = () => Play("vote", 160, 1, f => f.Hit(2, Bench, 1, 0.6f, 1.1f).Hit(5, Grip, 0.5f)),
        ["startMatchmakingSFX"] = () => Play("matchmaking", 420, 1, f => f.Slide(0, 110, Receiver, 0.3f, 0.1f)
            .Hit(112, Receiver, 0.7f, 0.4f, 0.95f).Hit(300, Selector, 0.7f, 0.2f)),
        ["opponentFoundSFX"] = () => Play("opponent", 520, 4, f => f.Hit(2, Receiver, 1, 0.7f, 0.9f)
            .Hit(130, Receiver, 1.1f, 0.7f, 1.05f).Hit(134, Case, 0.3f)),
        ["trialsNewWaveSFX"] = () => Play("wave", 520, 3, f => f.Hit(2, Bench, 1, 0.8f, 0.8f).Hit(150, Bench, 1, 0.8f, 0.95f)
            .Hit(154, Selector, 0.5f)),

        ["openCrate1SFX"] = () => Play("crate1", 420, 2, f => f.Hit(3, Selector, 0.8f, 0.2f, 0.8f)
            .Hit(90, Selector, 0.9f, 0.3f, 0.85f).Hit(94, Crate, 0.5f)),
        ["openCrate2SFX"] = () => Play("crate2", 620, 2.5f, f => f.Slide(0, 330, Crate, 0.6f, 1.6f).Hit(345, Crate, 1, 0.7f, 0.9f)),
        ["openCrate3SFX"] = () => Play("crate3", 700, 4, f => f.Hit(3, Crate, 1.3f, 1, 0.85f).Whoosh(5, 330, 420, 1500, 0.4f)
            .Hit(120, Crate, 0.4f, 0.2f, 1.1f)),
        ["luckyDrawSFX"] = () => Play("draw", 420, 1, f => f.Whoosh(0, 130, 600, 1700, 0.4f).Hit(115, Bench, 0.8f, 0.4f, 1.1f).Hit(119, Case, 0.3f)),
        ["luckySpinSFX"] = () => Play("spin", 120, 0, f => f.Hit(4, Ratchet, 0.9f, 0.12f, 0.85f)),
    };

    /// <summary>Rewards: a case set down on wood, then brass in key with the music.</summary>
    public static readonly Dictionary<string, Func<SoundRecipe>> Chimes = new()
    {
        ["bonusKillSFX"] = () => Play("bonus", 600, 3, f =>
        {
            f.Knock(1, 120, 0.4f, 70);
            Ring(f, 2, 5, 0.8f);
            Ring(f, 85, 9, 0.9f);
        }),
        ["levelUp1SFX"] = () => Reward("level1", 1000, 2, [0]),
        ["levelUp2SFX"] = () => Reward("level2", 1300, 3, [0, 5]),
        ["levelUp3SFX"] = () => Reward("level3", 1700, 4, [0, 5, 9]),
        ["cratePrizeSFX"] = () => Reward("prize", 1800, 5, [0, 4, 7, 12]),
        ["luckyRewardSFX"] = () => Reward("lucky", 1700, 4, [0, 7, 12]),
        ["achievementPopupSFX"] = () => Reward("achievement", 1300, 2, [5, 9]),
        ["supplyClaimSFX"] = () => Reward("supply", 1000, 2, [4]),
        ["supplyDoubleSFX"] = () => Reward("supply2", 1300, 3, [4, 9]),
        ["trialsResultSFX"] = () => Reward("result", 1700, 4, [-3, 2, 5]),
    };

    /// <summary>One per step of the bonus multiplier, rising through a pentatonic scale.</summary>
    public static SoundRecipe BonusStep(int step) => Play("multiplier", 420, 1 + step * 0.4f, f =>
    {
        f.Hit(2, Selector, 0.6f, 0.25f);
        Ring(f, 4, new[] { -3, 0, 2, 5, 7, 9 }[step], 0.8f);
    });

    /// <summary>A chime: a brass bar with its octave and the clink of a case, pitched in semitones above C.</summary>
    private static void Ring(Foley f, float at, int semitones, float level)
    {
        var pitch = MathF.Pow(2, semitones / 12f);
        Bar.Strike(f.Buffer, f.Random, at, level, 0.05f, pitch);
        Bar.Strike(f.Buffer, f.Random, at, level * 0.4f, 0.03f, pitch * 2);
        Case.Strike(f.Buffer, f.Random, at, level * 0.35f);
    }

    private static void Turn(Foley f, int clicks, float pitch, float rise)
    {
        for (var i = 0; i < clicks; i++) f.Hit(2 + i * 21, Ratchet, 0.6f + 0.08f * i, 0.06f, pitch + i * rise);
    }

    private static SoundRecipe Reward(string name, float length, float louder, int[] semitones) => Play(name, length, louder, f =>
    {
        f.Hit(2, Bench, 1.2f, 0.9f, 0.9f).Hit(6, Case, 0.15f);
        for (var i = 0; i < semitones.Length; i++)
            Ring(f, 95 + i * 105, semitones[i], 0.9f);
    });

    private static SoundRecipe Play(string name, float length, float louder, Action<Foley> scene) =>
        Foley.Play(name, 0, length, Level + louder, scene);
}
