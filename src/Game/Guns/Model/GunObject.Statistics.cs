using System.Numerics;

namespace Tolerance.Game.Guns;

/// <summary>A build's stats, and part unlocks by level.</summary>
public sealed partial class GunObject
{
    private const float MinKickSeconds = 0.1f, MaxKickSeconds = 0.6f;

    /// <summary>Stats without and with part bonuses.</summary>
    public GunStatsData baseStats = new(), liveStats = new();

    /// <summary>Recomputes the live stats; call it after changing parts.</summary>
    public void ReCalculateGunStats()
    {
        liveStats.Set(baseStats);
        foreach (GunPartCategoryData category in partsCategories)
            if (category.activePart is { } part) liveStats.Add(part.statsBonus);
        recoilMapping = kicks is null ? null : GunRecoil.Of(kicks, liveStats.recoil);
    }

    /// <summary>Duration of one recoil kick in seconds: higher accuracy makes it longer and softer.</summary>
    public float CalculateRecoilStatForGameplay() => Math.Clamp(Math.Clamp(liveStats.recoil, 0, 100) / 100 * MaxKickSeconds, MinKickSeconds, MaxKickSeconds);

    /// <summary>The bullet's speed.</summary>
    public float CalculateRangeStatForGameplay() => Math.Clamp(Math.Clamp(liveStats.range, 0, 100) * 10, 10, 1000);

    public float GetDamageFallOffMultiplier(float distance)
    {
        float multiplier = 1;
        foreach (Vector2 step in damageFallOffData) if (distance >= step.X) multiplier = step.Y;
        return multiplier;
    }

    /// <summary>The parts that have to be unlocked, grouped by level.</summary>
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

/// <summary>A gun's parts that unlock above level 1.</summary>
public sealed class GunRefPartUnlocks
{
    public int totalPartUnlock;
    /// <summary>Lowest level first.</summary>
    public List<GunObject.UnlockPartData> partUnlockData = [];
}
