namespace Tolerance;

/// <summary>camos.json: every finish in <see cref="CamoID"/> order, with the recipe for its textures.</summary>
public sealed record CamoTable(
    string Guns,
    IReadOnlyDictionary<string, BaseMaterialEntry> BaseMaterials,
    IReadOnlyList<CamoEntry> Camos) : Table;

/// <summary>The material of an unpainted part.</summary>
public sealed record BaseMaterialEntry(string Color, float Metallic, float Smoothness);

/// <summary>What finishes and reticles have in common: how they are obtained.</summary>
public interface ICollectable
{
    string ItemId { get; }
    string Name { get; }
    RARITY Rarity { get; }
    ItemUnlockMethod ItemUnlockMethod { get; }
    int UnlockPrice { get; }
    string? Offer { get; }
}

/// <param name="Offer">The featured offer that holds this finish, if it is sold that way.</param>
/// <param name="IapPackage">The text shown on such a finish while it is locked.</param>
public sealed record CamoEntry(
    CamoID CamoID,
    string CamoName,
    CAMO_TYPE Type,
    RARITY Rarity,
    ItemUnlockMethod ItemUnlockMethod,
    IReadOnlyList<string> Colors,
    string Pattern,
    float Metallic,
    float Smoothness,
    int UnlockPrice = 0,
    string? Offer = null,
    string? IapPackage = null,
    IReadOnlyList<CamoVariantEntry>? Variants = null,
    Emission? Emission = null) : ICollectable
{
    string ICollectable.ItemId => CamoID.ToString();
    string ICollectable.Name => CamoName;
}

public sealed record CamoVariantEntry(string Name, IReadOnlyList<string> Colors);

[JsonConverter(typeof(PairConverter<Emission>))]
public sealed record Emission(string Color, float Strength) : IPair<Emission>
{
    public static Emission From(JsonElement color, JsonElement strength) => new(color.GetString()!, strength.GetSingle());
}

/// <summary>reticles.json: every reticle in <see cref="ReticleID"/> order, with the strokes that draw it.</summary>
public sealed record ReticleTable(IReadOnlyList<string> DrawRules, IReadOnlyList<ReticleEntry> Reticles) : Table;

public sealed record ReticleEntry(
    ReticleID ReticleID,
    string ReticleName,
    ReticleType Type,
    RARITY Rarity,
    ItemUnlockMethod ItemUnlockMethod,
    string Draw,
    int UnlockPrice = 0,
    string? Offer = null,
    string? IapPackage = null) : ICollectable
{
    string ICollectable.ItemId => ReticleID.ToString();
    string ICollectable.Name => ReticleName;
}
