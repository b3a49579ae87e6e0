using System.Text.Json.Nodes;
using Tolerance.Backend.Data;

namespace Tolerance.Backend.Population;

/// <summary>Builds guns the way players do: a few parts they have opened, one main finish, perhaps a second.</summary>
internal sealed class Gunsmith(GameTables tables)
{
    private const double LeaveEmpty = 0.35, KeepDefault = 0.4, SecondFinish = 0.3;
    private static readonly string[] colors = ["FFFFFF", "2B2D30", "8C1C13", "1F4E79", "3F6B35", "D9A530", "6A4C93", "C9C2B0"];
    private static readonly string[] reticleColors = ["FF0000", "00FF3C", "FFB000", "00C6FF"];
    private static readonly PART_CATEGORY[] sliding = [PART_CATEGORY.TOP_RAIL, PART_CATEGORY.SIDE_RAIL, PART_CATEGORY.BOTTOM_RAIL, PART_CATEGORY.SLIDE];

    /// <param name="level">Share of the gun's top level that its owner has reached.</param>
    public JsonObject Build(ref Dice dice, GunID gun, double level)
    {
        int reached = Math.Max(1, (int)Math.Round(level * tables.Levels(gun).Count));
        (CamoEntry, string) main = Finish(ref dice), second = dice.Chance(SecondFinish) ? Finish(ref dice) : main;
        ReticleType? sight = null;
        var parts = new JsonArray();
        foreach (PART_CATEGORY category in Enum.GetValues<PART_CATEGORY>())
        {
            if (tables.PartKits[gun].Category(category) is not { } options || Choose(ref dice, options, reached) is not (>= 0 and var index))
            {
                parts.Add((JsonNode)SavedGun.Part((int)category));
                continue;
            }
            var finishes = new JsonArray();
            for (int piece = 0; piece < (options.HasSeperateParts ? 2 : 1); piece++)
            {
                (CamoEntry camo, string color) = dice.Chance(0.7) ? main : second;
                finishes.Add((JsonNode)SavedGun.Finish(color, camo.CamoID, dice.Below(camo.Variants?.Count ?? 1)));
            }
            sight = options.GunParts[index].CustomizeType ?? sight;
            parts.Add((JsonNode)SavedGun.Part((int)category, index, sliding.Contains(category) ? Math.Round(dice.Share(), 2) : 0, finishes));
        }
        ReticleID[] fitting = [.. tables.Reticles.Reticles.Where(r => r.Type == (sight ?? ReticleType.RED_DOT)).Select(r => r.ReticleID)];
        return SavedGun.Slot(gun.ToString(), 0, parts, SavedGun.Reticle(dice.Pick(fitting), dice.Pick(reticleColors), 0.5));
    }

    private static int Choose(ref Dice dice, PartCategoryEntry category, int level)
    {
        if (category.Removable && dice.Chance(LeaveEmpty)) return -1;
        if (category.DefaultActivePartIndex >= 0 && dice.Chance(KeepDefault)) return category.DefaultActivePartIndex;
        int open = category.GunParts.Count(part => part.UnlocksAtLevel <= level);             // parts stand in the order of their levels
        return open > 0 ? dice.Below(open) : -1;
    }

    private (CamoEntry Camo, string Color) Finish(ref Dice dice)
    {
        CamoEntry camo = dice.Pick(tables.Camos.Camos);
        return (camo, camo.Type == CAMO_TYPE.COLOR ? dice.Pick(colors) : colors[0]);
    }
}
