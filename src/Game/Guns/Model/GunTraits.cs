namespace Tolerance.Game.Guns;

/// <summary>Per-gun exceptions to the usual firing and reloading behaviour.</summary>
/// <param name="IsThrown">Leaves the hand with each throw; the reload draws the next one.</param>
/// <param name="LoadsSingleRounds">Reloads round by round, driven by the gun's animation events.</param>
/// <param name="CyclesWhenEmpty">The trigger cycles the action even when empty.</param>
/// <param name="HasNoEmptyReload">Has no separate empty reload animation.</param>
/// <param name="Icon">The fire button's icon.</param>
public sealed record GunTraits(bool IsThrown = false, bool LoadsSingleRounds = false, bool CyclesWhenEmpty = false, bool HasNoEmptyReload = false,
    string Icon = GunTraits.Cartridge)
{
    private const string Cartridge = "fire";

    /// <summary>A blade and a bow have no fire modes, muzzle flash or cases.</summary>
    public bool IsFirearm => Icon == Cartridge;

    private static readonly GunTraits Default = new();
    private static readonly Dictionary<GunID, GunTraits> Special = new()
    {
        [GunID.COMBATKNIFE] = new(IsThrown: true, HasNoEmptyReload: true, Icon: "knife"),
        [GunID.TOMAHAWK] = new(IsThrown: true, HasNoEmptyReload: true, Icon: "tomahawk"),
        [GunID.GP100] = new(CyclesWhenEmpty: true),
        [GunID.MB590] = new(LoadsSingleRounds: true),
        [GunID.MARLIN] = new(LoadsSingleRounds: true, HasNoEmptyReload: true),
        [GunID.M249] = new(HasNoEmptyReload: true),
        [GunID.CROSSBOW] = new(HasNoEmptyReload: true, Icon: "arrow"),
    };

    public static GunTraits Of(GunID gun) => Special.GetValueOrDefault(gun, Default);
}
