/*
 * Maps a finish's id to the function that paints it and the size of the square over which it
 * repeats. FinishMaps.Generate looks up the entry, divides the tile by the texture size to get
 * millimetres per texel, and calls Evaluate for each texel; an id with no entry makes that lookup
 * throw. Finishes that share a function, such as the four platinum ones, differ through their
 * CamoEntry's colours and surface values.
 */
using Tolerance.Content.Finishes.Patterns;

namespace Tolerance.Content.Finishes;

/// <summary>The pattern of each textured finish, and its tile size in millimetres.</summary>
internal static class PatternCatalogue
{
    /// <param name="OffsetY">Height of the tile's lower edge above the bore.</param>
    public sealed record Entry(float Tile, Pattern Evaluate, float OffsetY = 0);

    /// <summary>
    /// The tile sets both detail and fit. At 512 pixels, 64 mm gives 0.125 mm per texel and 320 mm
    /// gives 0.625. Noise rounds to whole cells per tile, so changing a tile also shifts feature
    /// sizes. Patterns on a fixed grid need an exact multiple: 256 holds 64 squares of 4 mm for
    /// MARPAT, 230.4 holds 72 of 3.2 mm for RECON. A negative Bore offset puts the tile's lower
    /// edge 210 mm below the bore, matching the height that the BoreAligned functions subtract.
    /// </summary>
    public static readonly IReadOnlyDictionary<CamoID, Entry> Entries = new Dictionary<CamoID, Entry>
    {
        [CamoID.CERAMIC_COAT] = new(64, Metals.Coat),
        [CamoID.FDE] = new(64, Metals.Coat),
        [CamoID.CHROME] = new(64, Metals.Mirror),
        [CamoID.AIR_BRUSH] = new(BoreAligned.Tile, Metals.Fade, -BoreAligned.Bore),
        [CamoID.COPPER] = new(170, Metals.Brushed),
        [CamoID.PLATINUM_RED] = new(204, Metals.Panels),
        [CamoID.PLATINUM_BLUE] = new(204, Metals.Panels),
        [CamoID.PLATINUM_PURPLE] = new(204, Metals.Panels),
        [CamoID.PLATINUM_BRONZE] = new(204, Metals.Panels),
        [CamoID.DAMASCUS] = new(190, Metals.Damascus),
        [CamoID.RAW_GOLD] = new(150, Metals.Hammered),
        [CamoID.BLUE_GEM] = new(250, Metals.CaseHardened),
        [CamoID.PATINA] = new(220, Metals.Patina),

        [CamoID.WOODLAND] = new(280, Camouflages.Woodland),
        [CamoID.MARPAT] = new(256, Camouflages.Digital),
        [CamoID.SPETSNAZ] = new(220, Camouflages.Torn),
        [CamoID.FLECKTARN] = new(190, Camouflages.Flecks),
        [CamoID.AUSTRIAN_PEA] = new(210, Camouflages.Peas),
        [CamoID.CHOCO] = new(240, Camouflages.Desert),
        [CamoID.TIGERA] = new(240, Camouflages.Tiger),
        [CamoID.URBAN_TIGER] = new(240, Camouflages.Tiger),
        [CamoID.DUCK_HUNTER] = new(230, Camouflages.Blotches),
        [CamoID.RECON] = new(230.4f, Camouflages.Recon),
        [CamoID.KRYPTEK] = new(220, Camouflages.ScaledClouds),

        [CamoID.AQUA] = new(200, Nature.Water),
        [CamoID.TOXIC] = new(230, Nature.Drips),
        [CamoID.FLAME] = new(240, Nature.Flames),
        [CamoID.BLOODVEINS] = new(200, Nature.Veins),
        [CamoID.REPTILE] = new(160, Nature.Scales),
        [CamoID.ANACONDA] = new(200, Nature.Snake),
        [CamoID.AMAZON] = new(240, Nature.Jungle),
        [CamoID.HUNTING] = new(230, Nature.Forest),
        [CamoID.BONE] = new(180, Nature.Bone),
        [CamoID.FIERCE_PIGMENTS] = new(230, Nature.Powder),
        [CamoID.RED_ONYX] = new(230, Nature.Onyx),
        [CamoID.HADES] = new(200, Nature.Lava),

        [CamoID.GEOMETRIC] = new(192, Ornaments.Facets),
        [CamoID.SKULLS] = new(162, Ornaments.Skulls),
        [CamoID.PEACOCK] = new(170, Ornaments.Feathers),
        [CamoID.FLORAL] = new(190, Ornaments.Blossoms),
        [CamoID.GREEK_LIZARD] = new(200, Ornaments.Lizards),
        [CamoID.ARTEMIS] = new(184, Ornaments.Moons),
        [CamoID.SPRITES] = new(160, Ornaments.Creatures),
        [CamoID.CIRCUIT] = new(156, Ornaments.Circuit),

        [CamoID.JAWS] = new(BoreAligned.Tile, BoreAligned.Jaws, -BoreAligned.Bore),
        [CamoID.WATERMELON] = new(BoreAligned.Tile, BoreAligned.Melon, -BoreAligned.Bore),
    };
}
