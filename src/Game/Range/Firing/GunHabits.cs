using Tolerance.Game.Guns;

namespace Tolerance.Game;

/// <summary>Per-gun exceptions to the usual firing and reloading behaviour.</summary>
/// <param name="IsThrown">Leaves the hand with each throw; the next one is drawn at once.</param>
/// <param name="IsFedByHand">Reloads round by round, driven by the gun's animation events.</param>
/// <param name="TurnsWhenEmpty">The trigger cycles the action even when empty.</param>
/// <param name="LoadsAlikeWhenEmpty">Has no separate empty reload animation.</param>
/// <param name="Icon">The fire button's icon.</param>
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
