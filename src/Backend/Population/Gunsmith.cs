/*
 * Builds guns for simulated players from Dice, so the same seeds and tables give the same gun
 * again. Crowd relies on this: on later passes it rebuilds a contest entry to work out its votes
 * instead of reading the saved gun. Dice is a mutable struct and has to travel by reference, since
 * a copy would repeat throws already used. Any change to the number or order of throws changes the
 * guns that existing seeds produce.
 */
namespace Tolerance.Backend.Population;

/// <summary>Generates plausible builds for simulated players: a few unlocked parts, a main finish and sometimes a second.</summary>
internal sealed class Gunsmith(GameTables tables)
{
    private const double LeaveEmpty = 0.35, KeepDefault = 0.4, SecondFinish = 0.3, KeepToTheme = 0.85;
    private static readonly string[] colors = ["FFFFFF", "2B2D30", "8C1C13", "1F4E79", "3F6B35", "D9A530", "6A4C93", "C9C2B0"];
    private static readonly string[] reticleColors = ["FF0000", "00FF3C", "FFB000", "00C6FF"];

    /// <summary>A contest entry; most follow the theme.</summary>
    public GunBuild Build(ref Dice dice, ThemeEntry theme, double level) =>
        dice.Chance(KeepToTheme) ? Build(ref dice, dice.Pick(theme.Guns ?? GameTables.GunIds), level, theme)
            : Build(ref dice, dice.Pick(GameTables.GunIds), level);

    /// <param name="level">The owner's gun level as a fraction of the maximum.</param>
    public GunBuild Build(ref Dice dice, GunID gun, double level, ThemeEntry? theme = null)
    {
        int reached = Math.Max(1, (int)Math.Round(level * tables.Levels(gun).Count));
        // Main is thrown before second. If the second throw fails, both are the same finish and
        // the choice per piece below only uses up a throw.
        PartFinish main = Finish(ref dice, theme), second = dice.Chance(SecondFinish) ? Finish(ref dice, theme) : main;
        ReticleType? sight = null;
        var build = new GunBuild(gun, ReticleBuild.Usual);
        foreach (PartCategoryEntry category in tables.PartKits[gun].Categories)
        {
            if (Choose(ref dice, category, reached) is not (>= 0 and var index)) continue;
            var finishes = new PartFinish[category.HasSeperateParts ? 2 : 1];
            for (int piece = 0; piece < finishes.Length; piece++)
            {
                PartFinish finish = dice.Chance(0.7) ? main : second;
                finishes[piece] = finish with { Variant = dice.Below(tables.Camo(finish.Camo).Variants?.Count ?? 1) };
            }
            sight = category.GunParts[index].CustomizeType ?? sight;
            // Only rail parts get a random position, rounded to hundredths from 0 to 1; the others
            // get 1.
            build = build.With(category.PartCategory, new(index, category.PartCategory.IsRail() ? MathF.Round((float)dice.Share(), 2) : 1, finishes));
        }
        ReticleID[] fitting = [.. tables.Reticles.Reticles.Where(r => r.Type == (sight ?? ReticleType.RED_DOT)).Select(r => r.ReticleID)];
        // Pick indexes the list directly, so each sight type in use needs at least one reticle in
        // the tables, or this throws.
        return build with { Reticle = new(dice.Pick(fitting), dice.Pick(reticleColors), 0.5f) };
    }

    private static int Choose(ref Dice dice, PartCategoryEntry category, int level)
    {
        // For a removable category with a default part, this gives 35% empty, 0.65 * 0.4 = 26%
        // default and 39% a throw among the unlocked parts. The default is returned without a
        // level check.
        if (category.Removable && dice.Chance(LeaveEmpty)) return -1;
        if (category.DefaultActivePartIndex >= 0 && dice.Chance(KeepDefault)) return category.DefaultActivePartIndex;
        int open = category.GunParts.Count(part => part.UnlocksAtLevel <= level);             // parts are sorted by unlock level
        return open > 0 ? dice.Below(open) : -1;
    }

    private PartFinish Finish(ref Dice dice, ThemeEntry? theme)
    {
        CamoEntry camo = theme is null ? dice.Pick(tables.Camos.Camos) : tables.Camo(dice.Pick(theme.Finishes));
        // Only camos of type COLOR take a color, from the theme if it has its own list; the rest
        // stay white.
        return new(camo.CamoID, camo.Type == CAMO_TYPE.COLOR ? dice.Pick(theme?.Colors ?? colors) : PartFinish.White);
    }
}
