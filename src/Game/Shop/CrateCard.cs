using Tolerance.Game.Guns;
using Tolerance.Game.Online;

namespace Tolerance.Game;

/// <summary>One card out of a crate, and what it means to the player.</summary>
/// <param name="Refund">Gold paid back because the gun can't use the card any more; 0 for a card of use.</param>
public sealed record CrateCard(GunObject Gun, bool IsNew, bool CanUpgrade, int Refund)
{
    /// <param name="unowned">Guns that the player did not have before.</param>
    /// <param name="owned">What he has of a gun now: its level and its cards.</param>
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
            cards.Add(new(gun.gunRef, isNew, !isNew && CanRise(gun), 0));
        }
        // The last copies are the ones too many.
        for (int i = cards.Count - 1; i >= 0; i--)
            if (surplus.GetValueOrDefault(pull.Guns[i]) is > 0 and var left)
            {
                surplus[pull.Guns[i]] = left - 1;
                cards[i] = cards[i] with { CanUpgrade = false, Refund = refund };
            }
        return cards;
    }

    private static bool CanRise(GunReferenceData gun) =>
        gun.gunLevel < gun.gunRef.levelXPReqAndUpgradeCost.Count && gun.itemCount >= gun.gunRef.levelXPReqAndUpgradeCost[gun.gunLevel].x;
}
