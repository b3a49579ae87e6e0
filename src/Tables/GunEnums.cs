namespace Tolerance;

/// <summary>The guns, by item id. Saved builds and the inventory store the name.</summary>
public enum GunID
{
    UNASSIGNED = -1, MPX, M4, M1911, APC, M2010, M249, MB590, SCAR, KRV, TEC9, AK, SVD, UZI, MK47, CROSSBOW, MP5, MCX,
    GLOCK, DEAGLE, COMBATKNIFE, BANSHEE, G3, TOMAHAWK, MARLIN, GP100,
}

/// <summary>How rare a gun, finish or reticle is.</summary>
public enum RARITY
{
    COMMON, RARE, EPIC, LEGENDARY,
}

/// <summary>The part categories. Saved builds store the numeric value.</summary>
public enum PART_CATEGORY
{
    BODY, BUTTSTOCK, BARREL, TOP_RAIL, SIDE_RAIL, BOTTOM_RAIL, HANDGUARD, MAGAZINE, SIGHT, MUZZLE, GRIP, IRON_SIGHT,
    FRAME, SLIDE, TRIGGER, QUIVER, LIMB, GEAR, ARROW, BLADE, HILT, HAMMER, CYLINDER, HEAD, HAFT,
}

public static class PartCategories
{
    /// <summary>Whether parts of this category can slide along a rail.</summary>
    public static bool IsRail(this PART_CATEGORY category) => category is PART_CATEGORY.TOP_RAIL or PART_CATEGORY.SIDE_RAIL or PART_CATEGORY.BOTTOM_RAIL;
}

/// <summary>The gun classes.</summary>
public enum GUN_CATEGORY
{
    ASSAULT_RIFLE, PISTOL, SUB_MG, SNIPER_RIFLE, SHOTGUN, MACHINE_GUN,
}

public enum FIRING_MODE { AUTO, BURST, SEMI }

public enum ReticleType { RED_DOT, SCOPED_STYLE }

/// <summary>The extra control that some sights have.</summary>
public enum SightExtraInteractionType
{
    ZOOM_SLIDER, MOVE, LOCAL_MOVE, ROTATE, LOCAL_ROTATE, ADS3, FLASHLIGHT, LASER,
}

public enum GunAccessoryType { FLASHLIGHT, LASER, LAUNCHER }

/// <summary>The five roles that a build is rated for.</summary>
public enum EngagementProfileType { CQC, Assault, Marksman, Sniper, Support }
