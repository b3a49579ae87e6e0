/*
 * Validates the gun data: the gun list with its level tables, and each gun's kit of parts.
 * CheckGuns covers the list and the level tables. CheckKit takes one kit and hands every category
 * in it to CheckCategory, together with the kit's category list and the number of levels. All
 * three read the shared tables and pass each rule to the Require helpers with the place of the
 * entry and a message. CheckKit needs the gun's level table and skips the whole kit without one,
 * since CheckGuns tests for that.
 */
namespace Tolerance;

internal sealed partial class TableCheck
{
    /// <summary>
    /// The sequence matters: CheckKit filters this list by the rails a kit has and compares the
    /// result with the Rails entries in order.
    /// </summary>
    private static readonly PART_CATEGORY[] rails = [PART_CATEGORY.TOP_RAIL, PART_CATEGORY.SIDE_RAIL, PART_CATEGORY.BOTTOM_RAIL];

    /// <summary>Required category order: in a kit, the later one overrides the firing point or the active sight.</summary>
    private static readonly (PART_CATEGORY First, PART_CATEGORY Then)[] order =
    [
        (PART_CATEGORY.BARREL, PART_CATEGORY.MUZZLE), (PART_CATEGORY.SLIDE, PART_CATEGORY.MUZZLE),
        (PART_CATEGORY.HANDGUARD, PART_CATEGORY.MUZZLE), (PART_CATEGORY.IRON_SIGHT, PART_CATEGORY.SIGHT),
        (PART_CATEGORY.SLIDE, PART_CATEGORY.SIGHT),
    ];

    private void CheckGuns()
    {
        GunTable sheet = tables.Guns;
        Require(sheet.Guns.Select(g => g.ItemID).SequenceEqual(GameTables.GunIds), "guns.json", "the guns must be all ids in their order");
        // Sorting first leaves the selection order free, while a missing or repeated gun still
        // fails.
        Require(sheet.SelectionGunOrder.Order().SequenceEqual(GameTables.GunIds), "guns.json", "selectionGunOrder must hold every gun once");

        foreach ((string name, IReadOnlyList<LevelStep> steps) in tables.GunLevels.Tables)
        {
            string where = $"gun-levels.json {name}";
            RequireAscending(where + " cards", steps.Select(s => s.Cards));
            RequireAscending(where + " cash", steps.Select(s => s.Cash), strictly: true);
            Require(steps.All(s => s.Cards > 0), where, "a step needs at least one card");
        }

        foreach (GunEntry gun in sheet.Guns)
        {
            string where = $"guns.json {gun.ItemID}";
            GunStats stats = gun.BaseStats;
            bool thrown = sheet.Thrown.Contains(gun.ItemID);
            Require(tables.GunLevels.Tables.ContainsKey(gun.LevelTable), where, $"no level table {gun.LevelTable}");
            // The else branch runs only when limits were found, so null limits are not read.
            // Thrown weapons are exempt from them and get the rule below.
            if (!sheet.ClassBorders.TryGetValue(gun.Category, out ClassLimits? limits)) Require(false, where, "its class has no stat limits");
            else if (!thrown)
            {
                Require(limits.Damage.Contains(stats.Damage) && limits.Recoil.Contains(stats.Recoil) && limits.Range.Contains(stats.Range)
                    && limits.FireRate.Contains(stats.FireRate) && limits.Magazine.Contains(stats.Magazine), where, "a stat is outside its class limits");
            }
            Require(!thrown || stats is { Magazine: 1, ReducedHipFireSpread: true }, where, "a thrown weapon has one round and cannot aim");
            Require(gun.FiringModes.Count > 0, where, "has no firing mode");
            foreach (FiringModeEntry mode in gun.FiringModes)
            {
                // Comparing two conditions tests both directions: BURST with a count of 0 fails,
                // and so does another mode with a count of 3.
                Require((mode.FiringMode == FIRING_MODE.BURST) == (mode.BurstCount > 0), where, "a burst, and only a burst, has a count");
                Require((gun.Category == GUN_CATEGORY.SHOTGUN) == (mode.PelletCount > 0), where, "shotguns, and only they, have pellets");
            }
            // The cast drops fractions, so distances of 10.2 and 10.8 count as equal and fail the
            // strict order.
            RequireAscending(where + " fall-off", gun.DamageFallOffData.Select(f => (int)f.Distance), strictly: true);
        }
    }

    private void CheckKit(PartKit kit)
    {
        string file = $"parts/{kit.Gun}.json";
        if (!tables.GunLevels.Tables.TryGetValue(tables.Gun(kit.Gun).LevelTable, out IReadOnlyList<LevelStep>? levels)) return; // already reported
        List<PART_CATEGORY> categories = [.. kit.Categories.Select(c => c.PartCategory)];
        // The kit's own Gun must lead back to this same object; a kit that names another gun finds
        // that gun's kit instead.
        Require(ReferenceEquals(tables.PartKits[kit.Gun], kit), file, "names another gun");
        RequireUnique(file, categories);
        foreach (PartCategoryEntry category in kit.Categories) CheckCategory($"{file} {category.PartCategory}", category, categories, levels.Count);

        // The level-up screen lists what each level from 2 on unlocks.
        var unlocks = kit.Categories.SelectMany(c => c.GunParts).ToLookup(p => p.UnlocksAtLevel, p => p.Name);
        // A lookup yields an empty sequence for a level without parts, so the gap is reported
        // instead of throwing. Names must differ across all categories here, because one level's
        // unlocks are pooled.
        for (int level = 2; level <= levels.Count; level++)
        {
            Require(unlocks[level].Any(), file, $"level {level} unlocks nothing");
            RequireUnique($"{file} level {level}", unlocks[level]);
        }

        // IndexOf gives -1 for an absent first category, which passes. With MUZZLE at 0 and BARREL
        // at 1, the test 1 < 0 fails.
        foreach ((PART_CATEGORY first, PART_CATEGORY then) in order)
            Require(!categories.Contains(then) || categories.IndexOf(first) < categories.IndexOf(then), file, $"{first} must come before {then}");

        // Joining the Rails of all categories exposes a rail that is carried twice, not at all, or
        // out of sequence. A gun without rails compares two empty lists and passes.
        PART_CATEGORY[] carried = [.. rails.Where(categories.Contains)];
        PART_CATEGORY[] hosted = [.. kit.Categories.SelectMany(c => c.Rails ?? [])];
        Require(carried.SequenceEqual(hosted), file, "exactly one category carries all rails of the gun");
    }

    private void CheckCategory(string where, PartCategoryEntry category, List<PART_CATEGORY> present, int topLevel)
    {
        IReadOnlyList<PartEntry> parts = category.GunParts;
        Require(parts.Count > 1, where, "offers no choice");
        RequireUnique(where, parts.Select(p => p.Id));
        RequireUnique(where, parts.Select(p => p.Name));
        RequireAscending(where + " unlock levels", parts.Select(p => p.UnlocksAtLevel));
        foreach (PartEntry part in parts)
        {
            string entry = $"{where} {part.Id}";
            Require(part.Shared == null || tables.SharedParts.Parts.ContainsKey(part.Shared), entry, $"no shared part {part.Shared}");
            Require(part.PartCategory is null || part.PartCategory == category.PartCategory, entry, $"belongs to {part.PartCategory}");
            Require(part.Name.Length > 0 && part.Shape.Length > 0, entry, "lacks a name or shape");
            Require(part.UnlocksAtLevel >= 1 && part.UnlocksAtLevel <= topLevel, entry, $"unlocks at level {part.UnlocksAtLevel} of {topLevel}");
            Require(tables.Camos.BaseMaterials.ContainsKey(part.MatKey ?? ""), entry, $"unknown material {part.MatKey}");
            // The comparisons group from the left: being a scope must equal having a field of
            // view.
            Require(category.PartCategory != PART_CATEGORY.SIGHT || part.CustomizeType == ReticleType.SCOPED_STYLE == part.ScopeCameraFOV.HasValue,
                entry, "a scope, and only a scope, has a field of view");
        }

        // An index of -1 means no part is fitted, which only a removable category allows. With
        // five parts the range is 0 to 4, or -1 to 4 if removable. The bounds are tested first so
        // that parts[standard] cannot go out of range.
        int standard = category.DefaultActivePartIndex;
        if (standard < (category.Removable ? -1 : 0) || standard >= parts.Count) Require(false, where, "the default part does not exist");
        else if (standard >= 0) Require(parts[standard].UnlocksAtLevel == 1, where, "the default part is locked");
        Require(category.HasSeperateParts == (category.SeperateObjNames?.Count == 2), where, "a category in two pieces has exactly two names");
        foreach (PART_CATEGORY other in category.IncompatibleCategories ?? [])
            Require(present.Contains(other), where, $"places {other}, which the gun lacks");
    }
}
