/*
 * Holds the values a gun's card and details panel display, copied from the gun's definition and
 * the player's entry by CopyStats. The derived properties turn level and cards into progress
 * towards the next upgrade.
 */
using Tolerance.Engine.UI;
using Tolerance.Game.Guns;

namespace Tolerance.Game;

/// <summary>The data shown on a gun's card.</summary>
public sealed class GunSelectionData
{
    public string displayName = "", itemIdString = "";
    public Sprite? icon;
    public GUN_CATEGORY category;
    public RARITY rarity;
    public GunStatsData baseStats = new();
    public bool unlocked;
    public int level;
    /// <summary>Unspent cards.</summary>
    public int currentXP;
    /// <summary>
    /// Index i holds the cards (x) and cash (y) for going from level i to i + 1. With 10 entries,
    /// level 3 pays entry 3, and level 10 is the maximum, where nextStep stays at entry 9. An empty
    /// list counts as max level, but nextStep then throws.
    /// </summary>
    public IReadOnlyList<(int x, int y)> levelXPReqAndUpgradeCost = [];
    public GunID itemID = GunID.UNASSIGNED;
    public GunReferenceData? gunReferenceData;

    public bool isMaxLevel => level >= levelXPReqAndUpgradeCost.Count;
    public int shownLevel => Math.Min(level, levelXPReqAndUpgradeCost.Count);
    /// <summary>Cost of the next level; at max level, that of the last upgrade.</summary>
    public (int cards, int cash) nextStep => levelXPReqAndUpgradeCost[Math.Clamp(level, 0, levelXPReqAndUpgradeCost.Count - 1)];
    /// <summary>Fraction of the next level's cards collected.</summary>
    public float progress => isMaxLevel ? 1 : Math.Clamp((float)currentXP / nextStep.cards, 0, 1);

    /// <summary>
    /// Level, cards and lock state are a snapshot, so call this again after the entry changes.
    /// </summary>
    public void CopyStats(GunReferenceData entry)
    {
        GunObject gun = entry.gunRef;
        (displayName, icon, category, rarity, baseStats, levelXPReqAndUpgradeCost) =
            (gun.displayName, gun.icon, gun.category, gun.rarity, gun.baseStats, gun.levelXPReqAndUpgradeCost);
        Log.Info($"GUN DISPLAY NAME :{displayName}");
        (unlocked, level, currentXP, itemID, itemIdString, gunReferenceData) =
            (entry.unlocked, entry.gunLevel, entry.itemCount, entry.gunID, entry.gunID.ToString(), entry);
    }
}
