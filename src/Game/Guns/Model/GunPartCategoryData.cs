using System.Numerics;

namespace Tolerance.Game.Guns;

/// <summary>One kind of part on a gun: the parts to choose from, the chosen one, and how it is finished.</summary>
public sealed class GunPartCategoryData
{
    public PART_CATEGORY partCategory;
    /// <summary>The player may leave it empty.</summary>
    public bool removable;
    /// <summary>Its parts have pieces that are finished on their own.</summary>
    public bool hasSeperateParts;
    public List<string> seperateObjNames = [];
    public bool useHandguardAsSight;
    public List<GunPartData> gunParts = [];
    public int defaultActivePartIndex = -1, currentActivePartIndex = -1;

    /// <summary>One entry for each separately finished piece, or a single one. Colours are RRGGBB.</summary>
    public List<string> currentCategoryColorHex = [White];
    public List<CamoID> currentActiveCamoIndex = [CamoID.DEFAULT];
    public List<int> currentActiveCamoVariantIndex = [0];

    /// <summary>Where the gun is held to aim over it when it has no sight.</summary>
    public Vector3 aimDownNoSightGunPos, aimDownNoSightGunRot, aimDownNoSight2GunPos, aimDownNoSight2GunRot;
    public WorkshopGunSettingsData workshopSettings = new();

    public const string White = "FFFFFF";

    /// <summary>The chosen part, or none.</summary>
    public GunPartData? activePart => currentActivePartIndex >= 0 && currentActivePartIndex < gunParts.Count ? gunParts[currentActivePartIndex] : null;
    public bool isRail => partCategory is PART_CATEGORY.TOP_RAIL or PART_CATEGORY.SIDE_RAIL or PART_CATEGORY.BOTTOM_RAIL;
}

/// <summary>How the workshop shows and takes apart one kind of part.</summary>
public sealed class WorkshopGunSettingsData
{
    /// <summary>The close-up, beside the gun at rest.</summary>
    public Vector3 basicBuildModeCamPos, basicBuildModeCamRot;
    public float savedRailConfig = 1;
    /// <summary>What quick build moves away: the part with everything that is mounted on it.</summary>
    public SceneObject? quickBuildDetachableObj;
    public Vector3 quickBuildOriPos;
}
