namespace Tolerance.Game.Guns;

/// <summary>Per-gun exceptions to the usual firing and reloading behaviour.</summary>
/// <param name="LoadsSingleRounds">Reloads round by round, driven by the gun's animation events.</param>
/// <param name="TriggerEndsReload">Pulling the trigger ends such a reload early.</param>
/// <param name="CyclesWhenEmpty">The trigger cycles the action even when empty.</param>
/// <param name="CyclesOnLastRound">The last round cycles the action like any other.</param>
/// <param name="HasNoEmptyReload">Has no separate empty reload animation.</param>
/// <param name="Icon">The fire button's icon.</param>
public sealed record GunTraits(bool LoadsSingleRounds = false, bool TriggerEndsReload = false, bool CyclesWhenEmpty = false, bool CyclesOnLastRound = false,
    bool HasNoEmptyReload = false, string Icon = GunTraits.Cartridge)
{
    private const string Cartridge = "fire";

    /// <summary>Leaves the hand with each throw; the reload draws the next one.</summary>
    public bool IsThrown { get; private init; }
    /// <summary>A blade and a bow have no fire modes, muzzle flash or cases.</summary>
    public bool IsFirearm => Icon == Cartridge;

    private static readonly GunTraits Default = new();
    private static readonly Dictionary<GunID, GunTraits> Special = new()
    {
        [GunID.COMBATKNIFE] = new(HasNoEmptyReload: true, Icon: "knife"),
        [GunID.TOMAHAWK] = new(HasNoEmptyReload: true, Icon: "tomahawk"),
        [GunID.GP100] = new(CyclesWhenEmpty: true, CyclesOnLastRound: true),
        [GunID.G3] = new(CyclesOnLastRound: true),
        [GunID.MB590] = new(LoadsSingleRounds: true, TriggerEndsReload: true),
        [GunID.MARLIN] = new(LoadsSingleRounds: true, HasNoEmptyReload: true),
        [GunID.M249] = new(HasNoEmptyReload: true),
        [GunID.CROSSBOW] = new(HasNoEmptyReload: true, Icon: "arrow"),
    };
    private static readonly Dictionary<GunID, GunTraits> All = GameTables.GunIds.ToDictionary(static gun => gun,
        static gun => Special.GetValueOrDefault(gun, Default) with { IsThrown = GameTables.Shipped.Guns.Thrown.Contains(gun) });

    public static GunTraits Of(GunID gun) => All.GetValueOrDefault(gun, Default);
}
