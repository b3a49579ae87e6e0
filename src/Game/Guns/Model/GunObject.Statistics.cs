using System.Numerics;

namespace Tolerance.Game.Guns;

/// <summary>What a build can do, and which parts open at which level.</summary>
public sealed partial class GunObject
{
    private const float LeastKick = 0.1f, LongestKick = 0.6f;

    /// <summary>The gun without the parts' bonuses, and with them.</summary>
    public GunStatsData baseStats = new(), liveStats = new();

    /// <summary>Brings the live statistics in line with the fitted parts; call it after changing them.</summary>
    public void ReCalculateGunStats()
    {
        liveStats.Set(baseStats);
        foreach (GunPartCategoryData category in partsCategories)
            if (category.activePart is { } part) liveStats.Add(part.statsBonus);
        recoilMapping = kicks is null ? null : GunRecoil.Of(kicks, liveStats.recoil);
    }

    /// <summary>Seconds of one kick: the better the accuracy, the longer and softer.</summary>
    public float CalculateRecoilStatForGameplay() => Math.Clamp(Math.Clamp(liveStats.recoil, 0, 100) / 100 * LongestKick, LeastKick, LongestKick);

    /// <summary>The bullet's speed.</summary>
    public float CalculateRangeStatForGameplay() => Math.Clamp(Math.Clamp(liveStats.range, 0, 100) * 10, 10, 1000);

    public float GetDamageFallOffMultiplier(float distance)
    {
        float multiplier = 1;
        foreach (Vector2 step in damageFallOffData) if (distance >= step.X) multiplier = step.Y;
        return multiplier;
    }

    /// <summary>The parts that have to be earned, by level.</summary>
    public GunRefPartUnlocks GetPartUnlocks()
    {
        var levels = new SortedDictionary<int, UnlockPartData>();
        var unlocks = new GunRefPartUnlocks();
        foreach (GunPartCategoryData category in partsCategories)
            foreach (GunPartData part in category.gunParts)
            {
                if (part.unlocksAtLevel <= 1) continue;
                unlocks.totalPartUnlock++;
                if (!levels.TryGetValue(part.unlocksAtLevel, out UnlockPartData? level))
                    levels[part.unlocksAtLevel] = level = new() { level = part.unlocksAtLevel };
                level.partUnlockDatas.Add(new() { partCategory = category.partCategory, part = part });
            }
        unlocks.partUnlockData.AddRange(levels.Values);
        return unlocks;
    }

    public sealed class UnlockPartData
    {
        public int level;
        public List<PartUnlockData> partUnlockDatas = [];
    }

    public sealed class PartUnlockData
    {
        public PART_CATEGORY partCategory;
        public GunPartData part = null!;
    }
}

/// <summary>Which parts of a gun open above level 1.</summary>
public sealed class GunRefPartUnlocks
{
    public int totalPartUnlock;
    /// <summary>Lowest level first.</summary>
    public List<GunObject.UnlockPartData> partUnlockData = [];
}
