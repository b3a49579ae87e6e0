using Tolerance.Game.Guns;

namespace Tolerance.Game;

/// <summary>What sets single guns apart for whoever fires them.</summary>
/// <param name="IsThrown">Leaves the hand with each throw; the next one is drawn at once.</param>
/// <param name="IsFedByHand">Cartridges go in one by one, as the gun's own clips tell.</param>
/// <param name="TurnsWhenEmpty">A pull of the trigger works the gun even with nothing to fire.</param>
/// <param name="LoadsAlikeWhenEmpty">Has no reload of its own for an empty magazine.</param>
/// <param name="Icon">What its trigger button shows.</param>
public sealed record GunHabits(bool IsThrown = false, bool IsFedByHand = false, bool TurnsWhenEmpty = false, bool LoadsAlikeWhenEmpty = false,
    string Icon = GunHabits.Cartridge)
{
    private const string Cartridge = "fire";

    /// <summary>Only a firearm has fire modes to show.</summary>
    public bool IsFirearm => Icon == Cartridge;

    private static readonly GunHabits Usual = new();
    private static readonly Dictionary<GunID, GunHabits> Special = new()
    {
        [GunID.COMBATKNIFE] = new(IsThrown: true, Icon: "knife"),
        [GunID.TOMAHAWK] = new(IsThrown: true, Icon: "tomahawk"),
        [GunID.GP100] = new(TurnsWhenEmpty: true),
        [GunID.MB590] = new(IsFedByHand: true),
        [GunID.MARLIN] = new(IsFedByHand: true, LoadsAlikeWhenEmpty: true),
        [GunID.M249] = new(LoadsAlikeWhenEmpty: true),
        [GunID.CROSSBOW] = new(LoadsAlikeWhenEmpty: true, Icon: "arrow"),
    };

    public static GunHabits Of(GunID gun) => Special.GetValueOrDefault(gun, Usual);
}
