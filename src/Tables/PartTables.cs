namespace Tolerance;

/// <summary>parts/GUN.json: the parts available for one gun. Saved builds store indices into these lists.</summary>
public sealed record PartKit(GunID Gun, IReadOnlyList<PartCategoryEntry> Categories) : Table
{
    public PartCategoryEntry? Category(PART_CATEGORY category) => Categories.FirstOrDefault(c => c.PartCategory == category);
}

/// <param name="Rails">The rail categories that every part of this category carries.</param>
/// <param name="IncompatibleCategories">Categories whose parts are repositioned when this one changes.</param>
/// <param name="SeperateObjNames">Names of the two separately finished pieces, if there are two.</param>
public sealed record PartCategoryEntry(
    PART_CATEGORY PartCategory,
    bool Removable,
    int DefaultActivePartIndex,
    IReadOnlyList<PartEntry> GunParts,
    IReadOnlyList<PART_CATEGORY>? Rails = null,
    IReadOnlyList<PART_CATEGORY>? IncompatibleCategories = null,
    bool HasSeperateParts = false,
    IReadOnlyList<string>? SeperateObjNames = null);

/// <summary>One part. After loading, shared parts are resolved and the material is always set.</summary>
/// <param name="Shared">Id of the shared part that this entry refers to.</param>
/// <param name="Shape">The modeller's description, in millimetres.</param>
/// <param name="Quiet">Suppresses the shot.</param>
public sealed record PartEntry(
    string Id = "",
    string Name = "",
    string Shape = "",
    int UnlocksAtLevel = 1,
    GunStats? StatsBonus = null,
    string? MatKey = null,
    bool Quiet = false,
    string? Shared = null,
    PART_CATEGORY? PartCategory = null,
    ReticleType? CustomizeType = null,
    float? ScopeCameraFOV = null,
    SightExtraInteractionType? ExtraInteractionType = null,
    float? ZoomSliderMaxVal = null,
    IReadOnlyList<GunAccessoryType>? Accessories = null);

/// <summary>parts/_shared.json: parts used by several guns, and each category's default material.</summary>
public sealed record SharedPartTable(
    IReadOnlyDictionary<PART_CATEGORY, string> MatKeys,
    IReadOnlyDictionary<string, PartEntry> Parts) : Table
{
    /// <summary>The kit with shared parts resolved and default materials filled in.</summary>
    public PartKit Resolve(PartKit kit) => kit with
    {
        Categories = [.. kit.Categories.Select(category => category with
        {
            GunParts = [.. category.GunParts.Select(part => Resolve(part, category.PartCategory))],
        })],
    };

    private PartEntry Resolve(PartEntry part, PART_CATEGORY category)
    {
        // An unknown id is left for validation to report.
        if (part.Shared is { } id && Parts.TryGetValue(id, out PartEntry? shared))
            part = shared with { Id = id, Shared = id, UnlocksAtLevel = part.UnlocksAtLevel };
        return part with { MatKey = part.MatKey ?? MatKeys.GetValueOrDefault(category) };
    }
}
