using Tolerance.Game.Guns;
using Tolerance.Game.Online;

namespace Tolerance.Game;

/// <summary>One card pulled from a crate, with the state of its badges.</summary>
/// <param name="Refund">Gold refunded for a surplus card; otherwise 0.</param>
public sealed record CrateCard(GunObject Gun, bool IsNew, bool CanUpgrade, int Refund)
{
    /// <param name="newGunIDs">Guns that the player did not own before the pull.</param>
    /// <param name="owned">Looks up a gun's level and card count after the pull.</param>
    public static List<CrateCard> Read(CratePull pull, IReadOnlySet<GunID> newGunIDs, GunCrateID crate, Func<GunID, GunReferenceData> owned)
    {
        int refund = GameTables.Shipped.Crates.RefundOf(crate);
        var shown = new HashSet<GunID>();
        var surplus = new Dictionary<GunID, int>(pull.RefundedCards);
        var cards = new List<CrateCard>();
        foreach (GunID id in pull.Guns)
        {
            GunReferenceData gun = owned(id);
            bool first = shown.Add(id), isNew = first && newGunIDs.Contains(id);
            cards.Add(new(gun.gunRef, isNew, !isNew && HasCardsToUpgrade(gun), 0));
        }
        // The last copies are the surplus ones.
        for (int i = cards.Count - 1; i >= 0; i--)
            if (surplus.GetValueOrDefault(pull.Guns[i]) is > 0 and var left)
            {
                surplus[pull.Guns[i]] = left - 1;
                cards[i] = cards[i] with { CanUpgrade = false, Refund = refund };
            }
        return cards;
    }

    private static bool HasCardsToUpgrade(GunReferenceData gun) =>
        gun.gunLevel < gun.gunRef.levelXPReqAndUpgradeCost.Count && gun.itemCount >= gun.gunRef.levelXPReqAndUpgradeCost[gun.gunLevel].x;
}
