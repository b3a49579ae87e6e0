using Tolerance.Content.Sounds.Synthesis;
using static Tolerance.Content.Sounds.Synthesis.AcousticMaterial;

namespace Tolerance.Content.Sounds.Guns;

/// <summary>Sounds of the crossbow, knife and tomahawk.</summary>
public static class BladeSounds
{
    private static readonly Resonator Limb = Resonator.FreePlate(Wood, 330, 30, 9, 120);
    private static readonly Resonator Cord = Resonator.FreePlate(Steel, 420, 8, 0.1f, 160);
    private static readonly Resonator Pawl = Resonator.Plate(Steel, 70, 32, 1.6f, 30);
    private static readonly Resonator Knife = Resonator.FreePlate(Steel, 180, 30, 2, 160);

    public static SoundRecipe Crossbow(int take) => Foley.Play("crossbow", take, 520, -19, f => f
        .Hit(2, Pawl, 0.5f).Knock(3, 165, 0.9f, 90).Hit(4, Limb, 1.3f, 0.6f).Hit(6, Cord, 0.5f).Whoosh(4, 210, 2600, 700, 0.5f, 1.2f));

    public static SoundRecipe CrossbowLoad(int take) => Foley.Play("crossbowload", take, 850, -26, f =>
    {
        for (var i = 0; i < 9; i++) f.Hit(5 + i * 52, Pawl, 0.55f + i * 0.03f, 0.06f, 0.9f + i * 0.02f).Slide(15 + i * 52, 32, Cord, 0.1f);
        f.Hit(500, Pawl, 1, 0.5f, 0.75f).Hit(503, Limb, 0.5f);
    });

    public static SoundRecipe Slash(int take) => Foley.Play("knife", take, 320, -23, f => f
        .Whoosh(0, 190, 900, 3200, 0.8f, 1.6f).Whoosh(20, 150, 2500, 5200, 0.25f, 2).Hit(95, Knife, 0.06f));

    public static SoundRecipe Throw(int take) => Foley.Play("tomahawk", take, 620, -22, f =>
    {
        for (var turn = 0; turn < 4; turn++) f.Whoosh(turn * 115, 150, 380, 1100 - turn * 90, 0.9f - turn * 0.18f, 1.5f);
    });
}
