using System.Numerics;

namespace Tolerance.Game.Guns;

/// <summary>One kind of part on a gun: the parts to choose from, and how the gun's build fits and finishes them.</summary>
public sealed class GunPartCategoryData
{
    public GunObject gun = null!;
    public PART_CATEGORY partCategory;
    /// <summary>The player may leave it empty.</summary>
    public bool removable;
    /// <summary>Its parts have pieces that are finished on their own.</summary>
    public bool hasSeperateParts;
    public List<string> seperateObjNames = [];
    public bool useHandguardAsSight;
    public List<GunPartData> gunParts = [];
    public int defaultActivePartIndex = -1;

    /// <summary>What the gun's build says about it.</summary>
    public PartBuild built => gun.build[partCategory];
    public int currentActivePartIndex => built.Index;
    /// <summary>One entry for each separately finished piece, or a single one. Colours are RRGGBB.</summary>
    public IReadOnlyList<string> currentCategoryColorHex => [.. built.Finishes.Select(finish => finish.Color)];
    public IReadOnlyList<CamoID> currentActiveCamoIndex => [.. built.Finishes.Select(finish => finish.Camo)];
    public IReadOnlyList<int> currentActiveCamoVariantIndex => [.. built.Finishes.Select(finish => finish.Variant)];

    /// <summary>Where the gun is held to aim over it when it has no sight.</summary>
    public Vector3 aimDownNoSightGunPos, aimDownNoSightGunRot, aimDownNoSight2GunPos, aimDownNoSight2GunRot;
    public WorkshopGunSettingsData workshopSettings = new();

    /// <summary>The chosen part, or none.</summary>
    public GunPartData? activePart => currentActivePartIndex >= 0 && currentActivePartIndex < gunParts.Count ? gunParts[currentActivePartIndex] : null;
    public bool isRail => partCategory.IsRail();
    public string displayName => partCategory.ToString().Replace('_', ' ');

    /// <summary>The indices of its parts, in the order in which they unlock.</summary>
    public IEnumerable<int> PartsByLevel() => Enumerable.Range(0, gunParts.Count).OrderBy(i => gunParts[i].unlocksAtLevel);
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
