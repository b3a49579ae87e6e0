/*
 * Checks a saved build against the gun's template and returns the first problem as text that reads
 * on after a colon or "because". Record-level faults are tested before the parts, since the loop
 * relies on a non-null part list.
 */
namespace Tolerance.Game.Guns;

/// <summary>Whether a saved build can be put together.</summary>
public static class SavedBuildCheck
{
    /// <returns>What is wrong, or null.</returns>
    public static string? FindProblem(GunSlotData record, GunObject template)
    {
        if (record.damagedText is not null || record.gunPartData?.partData is not { } parts) return "the record is damaged";
        if (record.recticleSavePack is { } reticle && (!IsColor(reticle.reticleColorHex) || !Enum.IsDefined(reticle.activeReticleIndex))) return "its reticle is unknown";
        foreach (GunPartSavePack? entry in parts)
        {
            if (entry is null) return "one of its parts is missing";
            // A category that the template lacks is skipped whole, so its index and finishes
            // aren't checked either.
            if (template.GetGunPartCategoryData(entry.partCategory) is not { } category) continue;
            // With three gunParts, index 2 passes and index 3 is reported.
            if (entry.activeIndex >= category.gunParts.Count) return $"there is no {entry.partCategory} {entry.activeIndex}";
            // A null finish yields a null colour, which IsColor rejects, so the right-hand test
            // never dereferences it.
            if (entry.cosmesticsSaveList is not { } finishes || finishes.Exists(finish => !IsColor(finish?.colorHex) || !Enum.IsDefined(finish!.camoIndex)))
                return $"the finish of {entry.partCategory} is unknown";
        }
        return null;
    }

    /// <summary>
    /// The length is tested first, so null or a colour in another notation fails without being
    /// parsed.
    /// </summary>
    private static bool IsColor(string? hex) => hex is { Length: 6 } && Color.TryParse(hex, out _);
}
