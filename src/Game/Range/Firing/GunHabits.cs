using Tolerance.Game.Guns;

namespace Tolerance.Game;

/// <summary>What sets single guns apart for whoever fires them.</summary>
/// <param name="IsThrown">Leaves the hand with each throw; the next one is drawn at once.</param>
/// <param name="IsFedByHand">Cartridges go in one by one, as the gun's own clips tell.</param>
/// <param name="TurnsWhenEmpty">A pull of the trigger works the gun even with nothing to fire.</param>
/// <param name="LoadsAlikeWhenEmpty">Has no reload of its own for an empty magazine.</param>
public sealed record GunHabits(bool IsThrown = false, bool IsFedByHand = false, bool TurnsWhenEmpty = false, bool LoadsAlikeWhenEmpty = false)
{
    private static readonly GunHabits Usual = new(), Blade = new(IsThrown: true);
    private static readonly Dictionary<GunID, GunHabits> Special = new()
    {
        [GunID.COMBATKNIFE] = Blade,
        [GunID.TOMAHAWK] = Blade,
        [GunID.GP100] = new(TurnsWhenEmpty: true),
        [GunID.MB590] = new(IsFedByHand: true),
        [GunID.MARLIN] = new(IsFedByHand: true, LoadsAlikeWhenEmpty: true),
        [GunID.M249] = new(LoadsAlikeWhenEmpty: true),
        [GunID.CROSSBOW] = new(LoadsAlikeWhenEmpty: true),
    };

    public static GunHabits Of(GunID gun) => Special.GetValueOrDefault(gun, Usual);
}
