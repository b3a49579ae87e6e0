/*
 * Turns a GunBuild into the record that is stored, and back. Save fills one entry for every part
 * category. TryRead starts from the gun's default build and replaces what the record holds,
 * checking each piece first, so a bad record gives a reason and no build. Slides decides for both
 * directions whether a rail position counts.
 */
using System.Diagnostics.CodeAnalysis;

namespace Tolerance;

/// <summary>Converts builds to and from their stored records.</summary>
public static class SavedBuild
{
    private const float MinReticleSize = 0.1f;

    /// <param name="slotIndex">The record's index in its rack.</param>
    public static GunSlotData Save(this GunBuild build, int slotIndex)
    {
        var record = new GunSlotData
        {
            gunSaveData = new() { gunID = build.Gun.ToString(), slotIndex = slotIndex },
            recticleSavePack = new() { activeReticleIndex = build.Reticle.Reticle, reticleColorHex = build.Reticle.Color, reticleSize = build.Reticle.Size },
        };
        // The new record already has an entry per category; one the gun lacks gets index -1 and no
        // finishes.
        foreach (GunPartSavePack entry in record.gunPartData!.partData)
        {
            // The rail is stored as 0 unless a fitted part can slide. Read turns that back into 1,
            // the value an unfitted or fixed part has in a default build.
            PartBuild part = build[entry.partCategory];
            (entry.activeIndex, entry.railSliderValue) = (part.Index, part.Index >= 0 && Slides(entry.partCategory) ? part.Rail : 0);
            entry.cosmesticsSaveList.AddRange(part.Finishes.Select(finish => new GunPartCosmeticSavePack
            {
                colorHex = finish.Color, camoIndex = finish.Camo, camoVariantIndex = finish.Variant,
            }));
        }
        return record;
    }

    /// <summary>The record's gun, or null. Names are case-insensitive; numeric values are rejected.</summary>
    public static GunID? GunOf(GunSlotData? record) =>
        record?.gunSaveData?.gunID is { } name && Enum.TryParse(name, ignoreCase: true, out GunID gun) && gun >= 0 && Enum.IsDefined(gun)
            && name.Equals(gun.ToString(), StringComparison.OrdinalIgnoreCase) ? gun : null;

    /// <summary>Converts a record without modifying it. False, with the reason, if it is not a valid build.</summary>
    public static bool TryRead(GunSlotData record, [NotNullWhen(true)] out GunBuild? build, out string problem)
    {
        build = null;
        // The reason is set ahead of each check, so that every early return carries the right one;
        // it is cleared at the end.
        problem = "the record is damaged";
        if (record.damagedText is not null || record.gunPartData?.partData is not { } saved) return false;
        problem = "it names no gun";
        if (GunOf(record) is not { } gun) return false;
        problem = "its reticle is unknown";
        GunBuild read = GunBuild.Default(gun);
        if (record.recticleSavePack is { } reticle)
        {
            if (!IsColor(reticle.reticleColorHex) || !Enum.IsDefined(reticle.activeReticleIndex)) return false;
            read = read with { Reticle = new(reticle.activeReticleIndex, reticle.reticleColorHex!, Math.Clamp(reticle.reticleSize, MinReticleSize, 1)) };
        }
        foreach (PartCategoryEntry category in GameTables.Shipped.PartKits[gun].Categories)
        {
            // A category missing from the record keeps its default part. Entries for categories
            // the gun lacks are not looked at.
            if (saved.Find(entry => entry?.partCategory == category.PartCategory) is not { } entry) continue;
            problem = $"there is no {entry.partCategory} {entry.activeIndex}";
            // Only the upper end is checked: with three parts, 3 is refused, while -1 passes and
            // is settled by Read.
            if (entry.activeIndex >= category.GunParts.Count) return false;
            problem = $"the finish of {entry.partCategory} is unknown";
            if (entry.cosmesticsSaveList is not { } finishes) return false;
            // One bad finish refuses the whole record. A null finish fails the colour test, so its
            // camo is not read.
            if (finishes.Exists(finish => !IsColor(finish?.colorHex) || !Enum.IsDefined(finish!.camoIndex))) return false;
            read = read.With(entry.partCategory, Read(entry, category, read[entry.partCategory]));
        }
        problem = "";
        build = read;
        return true;
    }

    private static PartBuild Read(GunPartSavePack entry, PartCategoryEntry category, PartBuild asNew) => new(
        // Only removable parts can be absent; the others fall back to their default.
        entry.activeIndex >= 0 ? entry.activeIndex : category.Removable ? -1 : asNew.Index,
        Slides(entry.partCategory) && entry.activeIndex >= 0 ? Math.Clamp(entry.railSliderValue, 0, 1) : 1,
        // A piece missing from the record keeps the default finish.
        [.. asNew.Finishes.Select((plain, piece) => piece < entry.cosmesticsSaveList.Count && entry.cosmesticsSaveList[piece] is { } finish
            ? new(finish.camoIndex, finish.colorHex!, finish.camoVariantIndex) : plain)]);

    private static bool Slides(PART_CATEGORY category) => category.IsRail() || category == PART_CATEGORY.SLIDE;

    /// <summary>
    /// Exactly six hex digits, without a leading #.
    /// </summary>
    private static bool IsColor(string? hex) => hex is { Length: 6 } && hex.All(char.IsAsciiHexDigit);
}
