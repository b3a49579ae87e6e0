/*
 * Assembles a random gun build from the game tables, limited by the owner's level and optionally
 * by a contest theme. The theme overload picks the gun and passes control to the main Build, which
 * draws the finishes, then walks the gun's part categories with Choose, and picks a reticle to fit
 * the chosen sight last. The generator is passed by reference throughout, so each draw moves the
 * caller's sequence on, and adding or reordering draws changes the builds that follow.
 */
namespace Tolerance.Backend.Population;

/// <summary>Generates plausible builds for simulated players: a few unlocked parts, a main finish and sometimes a second.</summary>
internal sealed class BuildGenerator(GameTables tables)
{
    /// <summary>
    /// An entry that misses OnThemeChance ignores the theme entirely: gun, camos and colors then
    /// come from the general lists.
    /// </summary>
    private const double EmptyChance = 0.35, DefaultPartChance = 0.4, SecondFinishChance = 0.3, OnThemeChance = 0.85;
    private static readonly string[] colors = ["FFFFFF", "2B2D30", "8C1C13", "1F4E79", "3F6B35", "D9A530", "6A4C93", "C9C2B0"];
    private static readonly string[] reticleColors = ["FF0000", "00FF3C", "FFB000", "00C6FF"];

    /// <summary>A contest entry; most follow the theme.</summary>
    public GunBuild Build(ref StableRandom random, ThemeEntry theme, double level) =>
        random.Chance(OnThemeChance) ? Build(ref random, random.Pick(theme.Guns ?? GameTables.GunIds), level, theme)
            : Build(ref random, random.Pick(GameTables.GunIds), level);

    /// <param name="level">The owner's gun level as a fraction of the maximum.</param>
    public GunBuild Build(ref StableRandom random, GunID gun, double level, ThemeEntry? theme = null)
    {
        // Level 0 still counts as 1. With 30 levels, 0.5 gives 15.
        int reached = Math.Max(1, (int)Math.Round(level * tables.Levels(gun).Count));
        PartFinish main = Finish(ref random, theme), second = random.Chance(SecondFinishChance) ? Finish(ref random, theme) : main;
        ReticleType? sight = null;
        var build = new GunBuild(gun, ReticleBuild.Default);
        foreach (PartCategoryEntry category in tables.PartKits[gun].Categories)
        {
            // A negative index means the category stays empty, and index is only assigned when the
            // pattern matches.
            if (Choose(ref random, category, reached) is not (>= 0 and var index)) continue;
            var finishes = new PartFinish[category.HasSeperateParts ? 2 : 1];
            for (int piece = 0; piece < finishes.Length; piece++)
            {
                PartFinish finish = random.Chance(0.7) ? main : second;
                // The variant is drawn per piece, so two pieces with the same camo can still
                // differ.
                finishes[piece] = finish with { Variant = random.NextInt(tables.Camo(finish.Camo).Variants?.Count ?? 1) };
            }
            sight = category.GunParts[index].CustomizeType ?? sight;
            build = build.With(category.PartCategory, new(index, category.PartCategory.IsRail() ? MathF.Round((float)random.NextDouble(), 2) : 1, finishes));
        }
        // The last chosen part with a CustomizeType decides the sight; without one, red dot
        // reticles are used.
        ReticleID[] fitting = [.. tables.Reticles.Reticles.Where(r => r.Type == (sight ?? ReticleType.RED_DOT)).Select(r => r.ReticleID)];
        return build with { Reticle = new(random.Pick(fitting), random.Pick(reticleColors), 0.5f) };
    }

    private static int Choose(ref StableRandom random, PartCategoryEntry category, int level)
    {
        if (category.Removable && random.Chance(EmptyChance)) return -1;
        if (category.DefaultActivePartIndex >= 0 && random.Chance(DefaultPartChance)) return category.DefaultActivePartIndex;
        // Because of that order the count doubles as an index limit: unlock levels 1, 1, 5 and 9
        // at level 5 give 3, so indexes 0 to 2 can be drawn.
        int open = category.GunParts.Count(part => part.UnlocksAtLevel <= level); // parts are sorted by unlock level
        return open > 0 ? random.NextInt(open) : -1;
    }

    private PartFinish Finish(ref StableRandom random, ThemeEntry? theme)
    {
        CamoEntry camo = theme is null ? random.Pick(tables.Camos.Camos) : tables.Camo(random.Pick(theme.Finishes));
        return new(camo.CamoID, camo.Type == CAMO_TYPE.COLOR ? random.Pick(theme?.Colors ?? colors) : PartFinish.White);
    }
}
