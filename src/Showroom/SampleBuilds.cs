namespace Tolerance.Showroom;

/// <summary>Sample gun builds.</summary>
internal static class SampleBuilds
{
    /// <summary>A gun with non-default parts, a main finish, and a second one on magazine, grip, sight and muzzle.</summary>
    public static GunBuild Make(GunID gun, int taste, CamoID main = CamoID.DEFAULT, CamoID? second = null)
    {
        GunBuild build = GunBuild.Default(gun) with { Reticle = ReticleBuild.Default with { Color = "FF3B30" } };
        foreach (PartCategoryEntry category in GameTables.Shipped.PartKits[gun].Categories)
        {
            PART_CATEGORY kind = category.PartCategory;
            // Side and top rails keep their defaults, or the gun would look cluttered.
            bool left = category.Removable && kind is PART_CATEGORY.SIDE_RAIL or PART_CATEGORY.TOP_RAIL;
            int usual = category.DefaultActivePartIndex, index = left ? usual : (Math.Max(0, usual) + taste * (1 + (int)kind % 3)) % category.GunParts.Count;
            bool held = kind is PART_CATEGORY.MAGAZINE or PART_CATEGORY.GRIP or PART_CATEGORY.SIGHT or PART_CATEGORY.MUZZLE;
            build = build.With(kind, (build[kind] with { Index = index, Rail = 0.5f }).WithFinish(-1, _ => new(held ? second ?? CamoID.DEFAULT : main)));
        }
        return build;
    }
}
