/*
 * Filters and sorts finishes and reticles for display. IsListed is a separate test that neither
 * sort applies, so unlisted items stay in the result unless the caller removes them. Both sorts
 * return a new list, and full ties keep their input order because OrderBy is stable.
 */
using Tolerance.Game.Guns;

namespace Tolerance.Game;

/// <summary>Which finishes and reticles are listed, and in which order.</summary>
public static class ItemOrder
{
    /// <summary>Discontinued items are listed only if owned.</summary>
    public static bool IsListed(ItemUnlockMethod method, bool owned) =>
        method != ItemUnlockMethod.NOT_ASSIGNED && (method != ItemUnlockMethod.NO_LONGER_AVAILABLE || owned);

    /// <summary>
    /// Defaults come first, then FDE, then the rest; within each group owned finishes lead, as
    /// false sorts before true. With sold at 2, package finishes tie with gold ones, so rarity
    /// alone orders the two together.
    /// </summary>
    public static List<CamoData> Of(IEnumerable<CamoData> camos, IReadOnlySet<CamoID> owned) =>
    [
        .. camos.OrderBy(camo => camo.itemUnlockMethod == ItemUnlockMethod.DEFAULT ? 0 : camo.camoID == CamoID.FDE ? 1 : 2)
            .ThenBy(camo => !owned.Contains(camo.camoID)).ThenBy(camo => Rank(camo.itemUnlockMethod, sold: 2)).ThenBy(camo => camo.rarity),
    ];

    /// <summary>
    /// Here sold is int.MaxValue, so among equally owned reticles the package ones follow even
    /// NOT_ASSIGNED, which ranks 7.
    /// </summary>
    public static List<ReticleData> Of(IEnumerable<ReticleData> reticles, IReadOnlySet<ReticleID> owned) =>
    [
        .. reticles.OrderBy(reticle => reticle.itemUnlockMethod != ItemUnlockMethod.DEFAULT)
            .ThenBy(reticle => !owned.Contains(reticle.reticleID)).ThenBy(reticle => Rank(reticle.itemUnlockMethod, sold: int.MaxValue))
                .ThenBy(reticle => reticle.rarity).ThenBy(reticle => reticle.type),
    ];

    /// <param name="sold">The rank of items sold in packages.</param>
    private static int Rank(ItemUnlockMethod method, int sold) => method switch
    {
        ItemUnlockMethod.DEFAULT => 0,
        ItemUnlockMethod.BUY_WITH_CASH => 1,
        ItemUnlockMethod.BUY_WITH_GOLD => 2,
        ItemUnlockMethod.BUY_WITH_IAP => sold,
        ItemUnlockMethod.DAILY_REWARD => 4,
        ItemUnlockMethod.MEDAL_SHOP => 5,
        ItemUnlockMethod.NO_LONGER_AVAILABLE => 6,
        ItemUnlockMethod.NOT_ASSIGNED => 7,
        _ => int.MaxValue,
    };
}
