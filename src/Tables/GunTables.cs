namespace Tolerance;

/// <summary>guns.json: every gun in <see cref="GunID"/> order, and the stat limits of each class.</summary>
public sealed record GunTable(
    IReadOnlyDictionary<GUN_CATEGORY, ClassLimits> ClassBorders,
    IReadOnlyList<GunID> Thrown,
    IReadOnlyList<GunID> SelectionGunOrder,
    IReadOnlyList<GunEntry> Guns) : Table;

/// <summary>The allowed range of each base stat within a gun class.</summary>
public sealed record ClassLimits(FloatRange Damage, FloatRange Recoil, FloatRange Range, FloatRange FireRate, FloatRange Magazine);

/// <param name="RecoilPattern">View kick and spread per shot.</param>
public sealed record GunEntry(
    GunID ItemID,
    string DisplayName,
    GUN_CATEGORY Category,
    RARITY Rarity,
    GunCrateID Crate,
    string LevelTable,
    GunStats BaseStats,
    IReadOnlyList<FiringModeEntry> FiringModes,
    IReadOnlyList<FallOff> DamageFallOffData,
    [property: JsonPropertyName("recoil")] RecoilEntry RecoilPattern,
    float GunADSSpeed,
    float BulletAliveDuration,
    string Description);

/// <summary>A gun's stats, or a part's modifiers. Recoil is the accuracy rating: higher is better.</summary>
public sealed record GunStats(
    float Damage = 0, float Recoil = 0, float Range = 0, float FireRate = 0, int Magazine = 0, bool ReducedHipFireSpread = false);

/// <param name="PelletSpreadRange">Pellet spread of one shot; null for guns that fire a single bullet.</param>
public sealed record FiringModeEntry(FIRING_MODE FiringMode, int BurstCount = 0, int PelletCount = 0, FloatRange? PelletSpreadRange = null);

/// <param name="Kick">View kick of each shot of a burst, in degrees sideways and up.</param>
/// <param name="HipSpread">Hip-fire spread radius at the target, in metres.</param>
public sealed record RecoilEntry(IReadOnlyList<Kick> Kick, float HipSpread);

/// <summary>The damage multiplier from this distance on, in metres.</summary>
[JsonConverter(typeof(PairConverter<FallOff>))]
public sealed record FallOff(float Distance, float Multiplier) : IPair<FallOff>
{
    public static FallOff From(JsonElement distance, JsonElement multiplier) => new(distance.GetSingle(), multiplier.GetSingle());
}

[JsonConverter(typeof(PairConverter<Kick>))]
public sealed record Kick(float Sideways, float Up) : IPair<Kick>
{
    public static Kick From(JsonElement sideways, JsonElement up) => new(sideways.GetSingle(), up.GetSingle());
}

[JsonConverter(typeof(PairConverter<FloatRange>))]
public sealed record FloatRange(float Low, float High) : IPair<FloatRange>
{
    public static FloatRange From(JsonElement low, JsonElement high) => new(low.GetSingle(), high.GetSingle());
    public bool Contains(float value) => value >= Low && value <= High;
}

/// <summary>gun-levels.json: the steps of each level table. Step k leads from level k to level k + 1.</summary>
public sealed record GunLevelTable(IReadOnlyDictionary<string, IReadOnlyList<LevelStep>> Tables) : Table;

[JsonConverter(typeof(PairConverter<LevelStep>))]
public sealed record LevelStep(int Cards, int Cash) : IPair<LevelStep>
{
    public static LevelStep From(JsonElement cards, JsonElement cash) => new(cards.GetInt32(), cash.GetInt32());
}

/// <summary>engagement-profiles.json: the five axes of the radar chart.</summary>
public sealed record EngagementTable(
    IReadOnlyList<EngagementProfileEntry> EngagementProfileDatas,
    IReadOnlyDictionary<string, string> TierListColor,
    IReadOnlyDictionary<GunID, EngagementProfileType> Leads) : Table;

public sealed record EngagementProfileEntry(string ProfileName, EngagementProfileType ProfileType, float ProfileMaxValue);
